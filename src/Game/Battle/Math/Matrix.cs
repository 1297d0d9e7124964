namespace SMath;

/// <summary>
/// A 3x3 matrix of floats: rotations, and small systems of equations. Element (row, column) lies at row + 3 * column.
/// </summary>
public sealed class Matrix3x3f
{
    public const float EPSILON = 0.000001f;

    private readonly float[] m_Data = new float[9];

    public Matrix3x3f() { }

    /// <summary>Takes the upper left block.</summary>
    public Matrix3x3f(Matrix4x4f other)
    {
        for (var row = 0; row < 3; row++)
        {
            for (var column = 0; column < 3; column++)
                Set(row, column, other.Get(row, column));
        }
    }

    /// <summary>Divides the matrix itself and returns it.</summary>
    public static Matrix3x3f operator /(Matrix3x3f m, float f)
    {
        var factor = 1 / f;
        for (var i = 0; i < 9; i++)
            m.m_Data[i] *= factor;
        return m;
    }

    /// <summary>
    /// Writes the rotation that looks along a view with an up vector. False when the two leave no such rotation; a view
    /// without length or along the up vector makes the matrix the identity.
    /// </summary>
    public static bool LookRotationToMatrix(Vector3 viewVec, Vector3 upVec, Matrix3x3f m)
    {
        var length = viewVec.magnitude;
        var z = viewVec / length;
        var x = Vector3.Cross(upVec, z);
        var width = x.magnitude;
        if (length < EPSILON || width < EPSILON)
        {
            m.SetIdentity();
            return false;
        }

        x /= width;
        var y = Vector3.Cross(z, x);
        if (!Mathf.EqualAbs(y.sqrMagnitude, 1, EPSILON))
            return false;
        m.SetOrthoNormalBasis(x, y, z);
        return true;
    }

    public float Get(int row, int column) => m_Data[row + 3 * column];

    public float Set(int row, int column, float value) => m_Data[row + 3 * column] = value;

    /// <summary>
    /// Writes one equation for <see cref="SolveAxb"/>; <see cref="Get"/> reads it as a column. Other rows are ignored.
    /// </summary>
    public void SetRow(int row, float x, float y, float z)
    {
        if (row is < 0 or > 2)
            return;
        m_Data[3 * row] = x;
        m_Data[3 * row + 1] = y;
        m_Data[3 * row + 2] = z;
    }

    public void SetRow(int row, Vector3 rowVector) => SetRow(row, rowVector.x, rowVector.y, rowVector.z);

    public Matrix3x3f SetIdentity() => SetOrthoNormalBasis(Vector3.right, Vector3.up, Vector3.forward);

    public Matrix3x3f SetZero() => SetOrthoNormalBasis(Vector3.zero, Vector3.zero, Vector3.zero);

    /// <summary>The three become the matrix's columns.</summary>
    public Matrix3x3f SetOrthoNormalBasis(Vector3 inX, Vector3 inY, Vector3 inZ)
    {
        SetRow(0, inX);
        SetRow(1, inY);
        SetRow(2, inZ);
        return this;
    }

    /// <summary>The rotation that turns one unit vector onto another, after Möller and Hughes (1999).</summary>
    public Matrix3x3f SetFromToRotation(Vector3 from, Vector3 to)
    {
        var v = Vector3.Cross(from, to);
        var e = Vector3.Dot(from, to);
        if (e > 1.0 - EPSILON)
            return SetIdentity();
        if (e < -(1.0 - EPSILON))
            return SetHalfTurn(from);
        var h = (1 - e) / Vector3.Dot(v, v);
        return SetOrthoNormalBasis(
            new Vector3(e + h * v.x * v.x, h * v.x * v.y + v.z, h * v.x * v.z - v.y),
            new Vector3(h * v.x * v.y - v.z, e + h * v.y * v.y, h * v.z * v.y + v.x),
            new Vector3(h * v.x * v.z + v.y, h * v.z * v.y - v.x, e + h * v.z * v.z));
    }

    /// <summary>Turns the matrix into its inverse, or into zeros when it has none. Returns a copy of the result.</summary>
    public Matrix3x3f Invert()
    {
        var inverse = new Matrix3x3f();
        for (var row = 0; row < 3; row++)
        {
            for (var column = 0; column < 3; column++)
                inverse.Set(row, column, Cofactor(column, row));
        }

        var determinant = Get(0, 0) * inverse.Get(0, 0) + Get(0, 1) * inverse.Get(1, 0) + Get(0, 2) * inverse.Get(2, 0);
        if (Mathf.Abs(determinant) > EPSILON)
            inverse /= determinant;
        else
            inverse.SetZero();
        inverse.m_Data.CopyTo(m_Data, 0);
        return inverse;
    }

    /// <summary>
    /// Solves the three equations written with <see cref="SetRow(int, Vector3)"/>. False, with x as it was, when they have no
    /// single solution.
    /// </summary>
    public bool SolveAxb(Vector3 b, ref Vector3 x)
    {
        Span<Vector4> rows = [Equation(0, b.x), Equation(1, b.y), Equation(2, b.z)];

        if (Mathf.Abs(rows[1].x) >= Mathf.Abs(rows[0].x) && Mathf.Abs(rows[1].x) >= Mathf.Abs(rows[2].x))
            Mathf.Swap(ref rows[0], ref rows[1]);
        else if (Mathf.Abs(rows[2].x) >= Mathf.Abs(rows[0].x))
            Mathf.Swap(ref rows[0], ref rows[2]);
        if (Mathf.EqualAbs(rows[0].x, 0, 0.0001f))
            return false;
        rows[0] *= 1 / rows[0].x;
        rows[1] -= rows[1].x * rows[0];
        rows[2] -= rows[2].x * rows[0];

        if (Mathf.Abs(rows[2].y) > Mathf.Abs(rows[1].y))
            Mathf.Swap(ref rows[1], ref rows[2]);
        if (Mathf.EqualAbs(rows[1].y, 0, 0.0001f))
            return false;
        rows[1] *= 1 / rows[1].y;
        rows[2] -= rows[2].y * rows[1];
        if (Mathf.EqualAbs(rows[2].z, 0, 0.0001f))
            return false;

        x.z = rows[2].w / rows[2].z;
        x.y = rows[1].w - rows[1].z * x.z;
        x.x = rows[0].w - rows[0].z * x.z - rows[0].y * x.y;
        return true;
    }

    /// <summary>Opposite vectors: half a turn about any axis across them.</summary>
    private Matrix3x3f SetHalfTurn(Vector3 from)
    {
        var left = new Vector3(0, from.z, -from.y);
        if (left.sqrMagnitude < EPSILON)
            left = new Vector3(-from.z, 0, from.x);
        left *= 1 / left.magnitude;
        var up = Vector3.Cross(left, from);
        for (var i = 0; i < 3; i++)
        {
            for (var j = 0; j < 3; j++)
                Set(i, j, up[i] * up[j] - from[i] * from[j] - left[i] * left[j]);
        }

        return this;
    }

    private Vector4 Equation(int row, float b) => new(m_Data[3 * row], m_Data[3 * row + 1], m_Data[3 * row + 2], b);

    /// <summary>
    /// Determinant of what remains without a row and a column, with its sign: the wrapped indices bring it along.
    /// </summary>
    private float Cofactor(int row, int column)
    {
        var (r1, r2) = ((row + 1) % 3, (row + 2) % 3);
        var (c1, c2) = ((column + 1) % 3, (column + 2) % 3);
        return Get(r1, c1) * Get(r2, c2) - Get(r1, c2) * Get(r2, c1);
    }
}

/// <summary>Sixteen floats read by row and column. Element (row, column) lies at row + 4 * column.</summary>
public sealed class Matrix4x4f
{
    private readonly float[] m_Data = new float[16];

    public Matrix4x4f() { }

    /// <summary>Puts the block in the upper left; the rest is that of the identity.</summary>
    public Matrix4x4f(Matrix3x3f other)
    {
        for (var row = 0; row < 3; row++)
        {
            for (var column = 0; column < 3; column++)
                m_Data[row + 4 * column] = other.Get(row, column);
        }

        m_Data[15] = 1;
    }

    /// <summary>Copies sixteen elements in their order of storage.</summary>
    public Matrix4x4f(float[] data) => data.AsSpan(0, 16).CopyTo(m_Data);

    public float this[int index] => m_Data[index];

    public float Get(int row, int column) => m_Data[row + 4 * column];

    /// <summary>The elements themselves, not a copy.</summary>
    public float[] GetPtr() => m_Data;
}
