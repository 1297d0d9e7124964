namespace Corvane;

/// <summary>
/// Turns, scales and moves points, in fixed-point numbers. The first three rows are the images of the axes, the fourth is the
/// move. Vectors are rows: p · M. The setup members write the whole matrix.
/// </summary>
public struct IMatrix4x3
{
    public FInt m11, m12, m13;
    public FInt m21, m22, m23;
    public FInt m31, m32, m33;
    public FInt m41, m42, m43;

    public static IVector3 operator *(IVector3 p, IMatrix4x3 m) => new(
        p.X * m.m11 + p.Y * m.m21 + p.Z * m.m31 + m.m41,
        p.X * m.m12 + p.Y * m.m22 + p.Z * m.m32 + m.m42,
        p.X * m.m13 + p.Y * m.m23 + p.Z * m.m33 + m.m43);

    /// <summary>Does what the left one does, then what the right one does.</summary>
    public static IMatrix4x3 operator *(IMatrix4x3 a, IMatrix4x3 b)
    {
        var rows = b;
        rows.zeroTranslation();
        var result = new IMatrix4x3();
        result.SetRows(
            new IVector3(a.m11, a.m12, a.m13) * rows,
            new IVector3(a.m21, a.m22, a.m23) * rows,
            new IVector3(a.m31, a.m32, a.m33) * rows);
        result.setTranslation(getTranslation(a) * b);
        return result;
    }

    public static FInt determinant(IMatrix4x3 m) =>
        m.m11 * (m.m22 * m.m33 - m.m23 * m.m32)
        + m.m12 * (m.m23 * m.m31 - m.m21 * m.m33)
        + m.m13 * (m.m21 * m.m32 - m.m22 * m.m31);

    /// <summary>The way back; all zeros when there is none.</summary>
    public static IMatrix4x3 inverse(IMatrix4x3 m)
    {
        var scale = 1 / determinant(m);
        var r = new IMatrix4x3
        {
            m11 = (m.m22 * m.m33 - m.m23 * m.m32) * scale,
            m12 = (m.m13 * m.m32 - m.m12 * m.m33) * scale,
            m13 = (m.m12 * m.m23 - m.m13 * m.m22) * scale,
            m21 = (m.m23 * m.m31 - m.m21 * m.m33) * scale,
            m22 = (m.m11 * m.m33 - m.m13 * m.m31) * scale,
            m23 = (m.m13 * m.m21 - m.m11 * m.m23) * scale,
            m31 = (m.m21 * m.m32 - m.m22 * m.m31) * scale,
            m32 = (m.m12 * m.m31 - m.m11 * m.m32) * scale,
            m33 = (m.m11 * m.m22 - m.m12 * m.m21) * scale,
        };
        r.setTranslation(Negative(getTranslation(m) * r));
        return r;
    }

    public static IVector3 getTranslation(IMatrix4x3 m) => new(m.m41, m.m42, m.m43);

    /// <summary>Where the object stands, from the matrix that brings the world to it.</summary>
    public static IVector3 getPositionFromParentToLocalMatrix(IMatrix4x3 m) => new(
        -(m.m41 * m.m11 + m.m42 * m.m12 + m.m43 * m.m13),
        -(m.m41 * m.m21 + m.m42 * m.m22 + m.m43 * m.m23),
        -(m.m41 * m.m31 + m.m42 * m.m32 + m.m43 * m.m33));

    public static IVector3 getPositionFromLocalToParentMatrix(IMatrix4x3 m) => getTranslation(m);

    public void identity() => this = new IMatrix4x3 { m11 = 1, m22 = 1, m33 = 1 };

    public void zeroTranslation() => setTranslation(IVector3.zero);

    public void setTranslation(IVector3 d) => (m41, m42, m43) = (d.X, d.Y, d.Z);

    public void setupTranslation(IVector3 d)
    {
        identity();
        setTranslation(d);
    }

    public void setupLocalToParent(IVector3 pos, IEulerAngles orient) => setupLocalToParent(pos, MatrixOf(orient));

    public void setupLocalToParent(IVector3 pos, IRotationMatrix orient)
    {
        SetRows(orient.Transposed());
        setTranslation(pos);
    }

    public void setupParentToLocal(IVector3 pos, IEulerAngles orient) => setupParentToLocal(pos, MatrixOf(orient));

    public void setupParentToLocal(IVector3 pos, IRotationMatrix orient)
    {
        SetRows(orient);
        setTranslation(Negative(orient.inertialToObject(pos)));
    }

    /// <summary>Turns about axis 1, 2 or 3. Another number only clears the move.</summary>
    public void setupRotate(int axis, FInt theta)
    {
        var (s, c) = FixedRules.SineCosine(theta);
        var (x, y, z) = (new IVector3(1f, 0f, 0f), new IVector3(0f, 1f, 0f), new IVector3(0f, 0f, 1f));
        if (axis == 1)
            SetRows(x, new IVector3(0, c, s), new IVector3(0, -s, c));
        else if (axis == 2)
            SetRows(new IVector3(c, 0, -s), y, new IVector3(s, 0, c));
        else if (axis == 3)
            SetRows(new IVector3(c, s, 0), new IVector3(-s, c, 0), z);
        zeroTranslation();
    }

    /// <summary>Turns about an axis of length 1; another changes nothing.</summary>
    public void setupRotate(IVector3 axis, FInt theta)
    {
        if (!FixedRules.IsUnit(axis.sqrMagnitudeFInt))
            return;
        var (s, c) = FixedRules.SineCosine(theta);
        var (x, y, z) = (axis.X, axis.Y, axis.Z);
        var (ax, ay, az) = ((1 - c) * x, (1 - c) * y, (1 - c) * z);
        this = new IMatrix4x3
        {
            m11 = ax * x + c, m12 = ax * y + z * s, m13 = ax * z - y * s,
            m21 = ay * x - z * s, m22 = ay * y + c, m23 = ay * z + x * s,
            m31 = az * x + y * s, m32 = az * y - x * s, m33 = az * z + c,
        };
    }

    public void fromQuaternion(IQuaternion q)
    {
        var (ww, xx, yy, zz) = (2 * q.w, 2 * q.x, 2 * q.y, 2 * q.z);
        this = new IMatrix4x3
        {
            m11 = 1 - yy * q.y - zz * q.z, m12 = xx * q.y + ww * q.z, m13 = xx * q.z - ww * q.y,
            m21 = xx * q.y - ww * q.z, m22 = 1 - xx * q.x - zz * q.z, m23 = yy * q.z + ww * q.x,
            m31 = xx * q.z + ww * q.y, m32 = yy * q.z - ww * q.x, m33 = 1 - xx * q.x - yy * q.y,
        };
    }

    public void setupScale(IVector3 s) => this = new IMatrix4x3 { m11 = s.X, m22 = s.Y, m33 = s.Z };

    /// <summary>Stretches along an axis of length 1; another changes nothing.</summary>
    public void setupScaleAlongAxis(IVector3 axis, FInt k)
    {
        if (FixedRules.IsUnit(axis.sqrMagnitudeFInt))
            StretchAlong(axis, k - 1);
    }

    /// <summary>Slants the points along axis 1, 2 or 3. Another number only clears the move.</summary>
    public void setupShear(int axis, FInt s, FInt t)
    {
        if (axis is >= 1 and <= 3)
            identity();
        if (axis == 1)
            (m12, m13) = (s, t);
        else if (axis == 2)
            (m21, m23) = (s, t);
        else if (axis == 3)
            (m31, m32) = (s, t);
        zeroTranslation();
    }

    /// <summary>Flattens onto the plane through the origin across a normal of length 1; another changes nothing.</summary>
    public void setupProject(IVector3 n)
    {
        if (!FixedRules.IsUnit(n.sqrMagnitudeFInt))
            return;
        this = new IMatrix4x3 { m11 = 1 - n.X * n.X, m22 = 1 - n.Y * n.Y, m33 = 1 - n.Z * n.Z };
        m12 = m21 = -n.X * n.Y;
        m13 = m31 = -n.X * n.Z;
        m23 = m32 = -n.Y * n.Z;
    }

    /// <summary>Mirrors at the plane across axis 1, 2 or 3 at a distance k. Another number changes nothing.</summary>
    public void setupReflect(int axis, int k)
    {
        if (axis is < 1 or > 3)
            return;
        identity();
        var move = FInt.Create(2f) * FInt.Create((float)k);
        if (axis == 1)
            (m11, m41) = (-1, move);
        else if (axis == 2)
            (m22, m42) = (-1, move);
        else
            (m33, m43) = (-1, move);
    }

    /// <summary>Mirrors at the plane through the origin across a normal of length 1; another changes nothing.</summary>
    public void setupReflect(IVector3 n)
    {
        if (FixedRules.IsUnit(n.sqrMagnitudeFInt))
            StretchAlong(n, -2);
    }

    private static IVector3 Negative(IVector3 v) => new(-v.X, -v.Y, -v.Z);

    private static IRotationMatrix MatrixOf(IEulerAngles orient)
    {
        var matrix = new IRotationMatrix();
        matrix.setup(orient);
        return matrix;
    }

    private void SetRows(IVector3 x, IVector3 y, IVector3 z)
    {
        (m11, m12, m13) = (x.X, x.Y, x.Z);
        (m21, m22, m23) = (y.X, y.Y, y.Z);
        (m31, m32, m33) = (z.X, z.Y, z.Z);
    }

    private void SetRows(IRotationMatrix m) => SetRows(
        new IVector3(m.m11, m.m12, m.m13), new IVector3(m.m21, m.m22, m.m23), new IVector3(m.m31, m.m32, m.m33));

    /// <summary>Adds a multiple of what points have along an axis.</summary>
    private void StretchAlong(IVector3 axis, FInt by)
    {
        var (ax, ay, az) = (by * axis.X, by * axis.Y, by * axis.Z);
        this = new IMatrix4x3 { m11 = ax * axis.X + 1, m22 = ay * axis.Y + 1, m33 = az * axis.Z + 1 };
        m12 = m21 = ax * axis.Y;
        m13 = m31 = ax * axis.Z;
        m23 = m32 = ay * axis.Z;
    }
}
