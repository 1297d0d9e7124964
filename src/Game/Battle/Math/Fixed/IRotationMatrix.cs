/*
 * Turns vectors between upright axes and an object's own, with a matrix that is set from Euler
 * angles or a quaternion. Whichever setter is used, the matrix kept is the one from upright to
 * object; the way back is its transpose, which undoes it only while the matrix is a pure rotation.
 * A new value is all zeros and turns every vector into zero, so call a setter first.
 */
namespace Corvane;

/// <summary>A rotation between an object's own axes and upright ones, in fixed-point numbers. Vectors are rows: p · M.</summary>
public struct IRotationMatrix
{
    public FInt m11, m12, m13;
    public FInt m21, m22, m23;
    public FInt m31, m32, m33;

    /// <summary>The matrix of an orientation.</summary>
    public void setup(IEulerAngles orientation)
    {
        // With a heading of π/2 and no pitch or bank, m13 = 1 and m31 = -1, so inertialToObject
        // takes (1, 0, 0) to (0, 0, 1): the object faces along the upright X.
        var (sh, ch) = FixedRules.SineCosine(orientation.heading);
        var (sp, cp) = FixedRules.SineCosine(orientation.pitch);
        var (sb, cb) = FixedRules.SineCosine(orientation.bank);
        m11 = ch * cb + sh * sp * sb;
        m12 = -ch * sb + sh * sp * cb;
        m13 = sh * cp;
        m21 = sb * cp;
        m22 = cb * cp;
        m23 = -sp;
        m31 = -sh * cb + ch * sp * sb;
        m32 = sb * sh + ch * sp * cb;
        m33 = ch * cp;
    }

    /// <summary>
    /// Needs a quaternion of length 1, or the result also scales.
    /// </summary>
    public void fromInertialToObjectQuaternion(IQuaternion q)
    {
        m11 = 1 - 2 * (q.y * q.y + q.z * q.z);
        m12 = 2 * (q.x * q.y + q.w * q.z);
        m13 = 2 * (q.x * q.z - q.w * q.y);
        m21 = 2 * (q.x * q.y - q.w * q.z);
        m22 = 1 - 2 * (q.x * q.x + q.z * q.z);
        m23 = 2 * (q.y * q.z + q.w * q.x);
        m31 = 2 * (q.x * q.z + q.w * q.y);
        m32 = 2 * (q.y * q.z - q.w * q.x);
        m33 = 1 - 2 * (q.x * q.x + q.y * q.y);
    }

    public void fromObjectToInertialQuaternion(IQuaternion q)
    {
        fromInertialToObjectQuaternion(q);
        // The opposite quaternion gives the opposite matrix, so transposing brings back the
        // direction this type keeps.
        this = Transposed();
    }

    public readonly IVector3 inertialToObject(IVector3 v) => new(
        m11 * v.X + m21 * v.Y + m31 * v.Z,
        m12 * v.X + m22 * v.Y + m32 * v.Z,
        m13 * v.X + m23 * v.Y + m33 * v.Z);

    public readonly IVector3 objectToInertial(IVector3 v) => Transposed().inertialToObject(v);

    internal readonly IRotationMatrix Transposed() => new()
    {
        m11 = m11, m12 = m21, m13 = m31,
        m21 = m12, m22 = m22, m23 = m32,
        m31 = m13, m32 = m23, m33 = m33,
    };
}
