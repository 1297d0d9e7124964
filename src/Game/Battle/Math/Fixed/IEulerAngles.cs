namespace Corvane;

/// <summary>A rotation as heading, pitch and bank in radians, in fixed-point numbers.</summary>
public struct IEulerAngles(FInt h, FInt p, FInt b)
{
    public FInt heading = h;
    public FInt pitch = p;
    public FInt bank = b;

    public void identity() => this = default;

    /// <summary>The same angle between -π and π.</summary>
    public readonly FInt wrapPi(FInt theta)
    {
        theta += CorvaneRegularValue.kPi;
        return theta - (theta * CorvaneRegularValue.k1Over2Pi).Floor() * CorvaneRegularValue.k2Pi - CorvaneRegularValue.kPi;
    }

    /// <summary>Of all angles that mean the same rotation, takes those with the smallest pitch.</summary>
    public void canonize()
    {
        var (pi, piOver2) = (CorvaneRegularValue.kPi, CorvaneRegularValue.kPiOver2);
        pitch = wrapPi(pitch);
        if (FInt.Abs(pitch) > piOver2)
        {
            pitch = (pitch < 0 ? -pi : pi) - pitch;
            heading += pi;
            bank += pi;
        }

        if (FInt.Abs(pitch) > piOver2)
        {
            heading += bank;
            bank = 0;
        }
        else
        {
            bank = wrapPi(bank);
        }

        heading = wrapPi(heading);
    }

    public void fromObjectToInertialQuaternion(IQuaternion q) => FromQuaternion(-2 * (q.y * q.z - q.w * q.x), q.w.ToFloat(), q);

    public void fromInertialToObjectQuaternion(IQuaternion q) => FromQuaternion(-2 * (q.y * q.z + q.w * q.x), -q.w.ToFloat(), q);

    public void fromObjectToWorldMatrix(IMatrix4x3 m) => FromMatrix(-m.m32, (m.m31, m.m33), (m.m12, m.m22), (-m.m13, m.m11));

    public void fromWorldToObjectMatrix(IMatrix4x3 m) => FromMatrix(-m.m23, (m.m13, m.m33), (m.m21, m.m22), (-m.m31, m.m11));

    public void fromRotationMatrix(IRotationMatrix m) => FromMatrix(-m.m23, (m.m13, m.m33), (m.m21, m.m22), (-m.m31, m.m11));

    private static bool IsUpright(FInt sinPitch) => FInt.Abs(sinPitch) >= 1;

    /// <summary>Looking straight up or down, heading and bank are one turn: all of it is called heading.</summary>
    private static IEulerAngles Upright(FInt sinPitch, float y, float x) =>
        new(FixedRules.Angle(y, x), CorvaneRegularValue.kPiOver2 * sinPitch, 0);

    private void FromQuaternion(FInt sinPitch, float w, IQuaternion q)
    {
        var (x, y, z) = (q.x.ToFloat(), q.y.ToFloat(), q.z.ToFloat());
        this = IsUpright(sinPitch)
            ? Upright(sinPitch, w * y - x * z, 0.5f - y * y - z * z)
            : new IEulerAngles(
                FixedRules.Angle(x * z + w * y, 0.5f - x * x - y * y),
                FInt.Create(SteadyTrig.Asin(sinPitch.ToFloat())),
                FixedRules.Angle(x * y + w * z, 0.5f - x * x - z * z));
    }

    /// <summary>Each angle comes from two elements of the matrix, its sine and cosine times the same number.</summary>
    private void FromMatrix(
        FInt sinPitch, (FInt Sine, FInt Cosine) h, (FInt Sine, FInt Cosine) b, (FInt Sine, FInt Cosine) upright) =>
        this = IsUpright(sinPitch)
            ? Upright(sinPitch, upright.Sine.ToFloat(), upright.Cosine.ToFloat())
            : new IEulerAngles(
                FixedRules.Angle(h.Sine.ToFloat(), h.Cosine.ToFloat()),
                FInt.Create(SteadyTrig.Asin(sinPitch.ToFloat())),
                FixedRules.Angle(b.Sine.ToFloat(), b.Cosine.ToFloat()));
}
