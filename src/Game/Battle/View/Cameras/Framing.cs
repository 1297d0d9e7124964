using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>From where one sees all of a body, whatever its shape and whatever it holds.</summary>
internal static class Framing
{
    /// <summary>The place nearest to all these places from which none of them is cut.</summary>
    /// <param name="wide">How far the picture reaches to either side, upwards and downwards, a pace before the eye.</param>
    public static Vector3 Eye(IReadOnlyList<Vector3> places, Vector3 ahead, Vector3 up, float wide, float above, float below)
    {
        // How far the eye lies at least from each edge of the picture, measured along the others.
        var (right, rightmost, leftmost, highest, lowest) = (Vector3.Normalize(Maths.RightOf(ahead)), float.MinValue, float.MinValue, float.MinValue, float.MinValue);
        for (var i = 0; i < places.Count; i++)
        {
            var at = places[i] - places[0];
            var (x, y, z) = (Vector3.Dot(at, right), Vector3.Dot(at, up), Vector3.Dot(at, ahead));
            (rightmost, leftmost) = (MathF.Max(rightmost, x - wide * z), MathF.Max(leftmost, -x - wide * z));
            (highest, lowest) = (MathF.Max(highest, y - above * z), MathF.Max(lowest, -y - below * z));
        }

        var back = MathF.Max((rightmost + leftmost) / (2 * wide), (highest + lowest) / (above + below));
        return places[0] + right * ((rightmost - leftmost) / 2) + up * ((highest - lowest + (below - above) * back) / 2) - ahead * back;
    }

    /// <summary>Where a body will be seen in a moment of a movement.</summary>
    public static IEnumerable<(Bone Bone, Vector3 At)> Corners(ModelRenderer body, PoseClip? clip, float time, Vector3 foot)
    {
        var (pose, place) = (new Pose(), Matrix4x4.CreateFromQuaternion(Maths.Turn(body.Turned, Vector3.UnitY)) * body.Object.Matrix);
        place.Translation = foot;
        pose.CopyFrom(body.Model!.Stance);
        clip?.Sample(time, pose);
        foreach (var (bone, at) in body.Model.CornersIn(pose))
            yield return (bone, Vector3.Transform(at, place));
    }

    /// <summary>The edges of a body's surface in a moment of a movement, from its foot. Arms, wings and what they hold are no place to strike it.</summary>
    public static IEnumerable<(Vector3 From, Vector3 To)> Trunk(ModelRenderer body, PoseClip? clip, float time)
    {
        var (corners, sides) = (Corners(body, clip, time, Vector3.Zero).ToArray(), body.Model!.Plain.Triangles);
        for (var i = 0; i < sides.Length; i++)
        {
            var (from, to) = (corners[sides[i]], corners[sides[i % 3 == 2 ? i - 2 : i + 1]]);
            if (from.Bone is < Bone.ArmR or > Bone.HandL && to.Bone is < Bone.ArmR or > Bone.HandL)
                yield return (from.At, to.At);
        }
    }
}
