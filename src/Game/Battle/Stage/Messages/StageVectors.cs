using System.Numerics;
using PB_StageDatas;

namespace Harbour.Game;

/// <summary>Turns the vectors of a stage file into the engine's. An absent one is zero.</summary>
public static class MapEditConfigExt
{
    public static Vector3 ToVector3(this MP_Vector3? vector) => vector == null ? default : new(vector.x, vector.y, vector.z);
}

/// <summary>Turns the vectors of a stage file into those of the battle's geometry. An absent one is zero.</summary>
public static class Vector3MapVector3Ex
{
    public static SMath.Vector3 ToSVector3(this MP_Vector3? vector) =>
        vector == null ? default : new(vector.x, vector.y, vector.z);
}

/// <summary>Turns the vectors of battle notices into the engine's.</summary>
public static class PBVector3Ext
{
    public static Vector3 GetVector3(this PB_Vector3 vector) => new(vector.x, vector.y, vector.z);

    /// <summary>The three numbers as they stand, with w 1: neither angles nor of length 1.</summary>
    public static Quaternion GetQuaternion(this PB_Vector3 vector) => new(vector.x, vector.y, vector.z, 1);
}
