using System.Numerics;
using Harbour.Engine;

namespace Harbour.Pack;

/// <summary>
/// Finds the eyes of whatever is described: the largest two alike beside each other, dark or shining, with a pupil or a glint in them. They and what is
/// painted as a mouth go to a <see cref="Countenance"/>.
/// </summary>
internal static class Features
{
    public const string MouthTone = "mouth", HairTone = "hair";

    /// <summary>How exactly the two are alike, as a share of their size, and how dark or light they may be.</summary>
    private const float Alike = 0.2f, Dark = 0.2f, Light = 0.75f, Contrast = 0.3f;

    /// <summary>What belongs to an eye lies over it and is hardly larger; lids and glasses stay.</summary>
    private const float Within = 1.15f, Behind = 0.03f;

    /// <summary>Brows are so far above the middle of an eye, so wide and so thick at most, in sizes of the eye.</summary>
    private const float BrowAbove = 1.5f, BrowWide = 2.6f, BrowThick = 0.6f;

    /// <summary>Where eyes are that are always shut.</summary>
    private static readonly Vector3 OverMouth = new(0, 0.11f, 0);

    private static readonly Bone[] Faces = [Bone.Head, Bone.Chest, Bone.Hips];

    /// <summary>Lets a face carry its parts.</summary>
    /// <param name="on">Only a face of this bone.</param>
    /// <returns>Null without eyes and mouth.</returns>
    public static Countenance? Free(List<PlacedShape> parts, Bone? on = null)
    {
        var boxes = parts.ConvertAll(static part => new Box(part));
        foreach (var bone in Faces)
        {
            if (on is { } only && only != bone)
                continue;
            var own = boxes.FindAll(box => box.Part.Bone == (int)bone);
            var eyes = own.FindAll(box => box.Middle.X > box.Size.X * 0.3f && box.Middle.Z > 0 && IsEye(box, own));
            var mouth = own.FindAll(static box => box.Part.IsMouth);
            if (eyes.Count == 0 && mouth.Count == 0)
                continue;
            foreach (var box in mouth)
                box.Part.Carrier = Countenance.Speaks;
            var says = mouth.Count == 0 ? default : mouth[0].Middle;
            if (eyes.Count == 0)
                return new Countenance(bone, says + OverMouth, says + OverMouth, says);
            // White hair lies in pairs, too.
            var eye = eyes.OrderBy(static box => LightOf(box.Part.Tone) > Dark && box.Part.Tone.Gloss >= 0).ThenByDescending(static box => box.Size.X * box.Size.Y).First();
            foreach (var box in own)
            {
                var side = MathF.Sign(box.Middle.X);
                if (box.LiesOver(eye, side) && box.Size.X <= eye.Size.X * Within && box.Size.Y <= eye.Size.Y * Within)
                    box.Part.Carrier = side > 0 ? Countenance.Left : Countenance.Right;
            }

            var scowls = own.Exists(static box => box.Part.IsBrow);
            foreach (var brow in own.Where(box => scowls ? box.Part.IsBrow : box.IsBrowOf(eye)))
                brow.Part.Carrier = brow.Middle.X > 0 ? Countenance.LeftBrow : Countenance.RightBrow;
            foreach (var mouthOfFoe in own.Where(static box => box.Part.IsFrown))
                mouthOfFoe.Part.Carrier = Countenance.Frowns;
            var left = own.Find(static box => box.Part.Carrier == Countenance.LeftBrow);
            return new Countenance(bone, eye.Middle * new Vector3(-1, 1, 1), eye.Middle, says) { Brow = left?.Middle ?? default, Scowl = left?.Tilt ?? 0, IsFriendly = !scowls };
        }

        return null;
    }

    private static bool IsEye(Box one, List<Box> all)
    {
        var (tone, size) = (one.Part.Tone, one.Size);
        var light = LightOf(tone);
        if (one.Part.IsHair || tone.Gloss >= 0 && light is > Dark and < Light)
            return false; // locks lie in pairs, too, and dark ones are as dark as eyes
        return all.Exists(other => (other.Middle - one.Middle * new Vector3(-1, 1, 1)).Length() < size.X * Alike && (other.Size - size).Length() < size.X * Alike)
            && all.Exists(other => other != one && other.LiesOver(one, 1) && other.Size.X < size.X && other.Size.Y < size.Y && MathF.Abs(LightOf(other.Part.Tone) - light) > Contrast);
    }

    private static float LightOf(Tone tone) => Vector3.Dot(tone.Colour, new Vector3(0.3f, 0.59f, 0.11f));

    private sealed class Box
    {
        public Box(PlacedShape part)
        {
            Part = part;
            Vector3 low = new(float.MaxValue), high = new(float.MinValue);
            foreach (var point in part.Shape.Points)
            {
                var at = Vector3.Transform(point, part.Place);
                (low, high) = (Vector3.Min(low, at), Vector3.Max(high, at));
            }

            (Middle, Size) = ((low + high) / 2, high - low);
        }

        public PlacedShape Part { get; }

        public Vector3 Middle { get; }

        public Vector3 Size { get; }

        /// <summary>By how many degrees its outer end is higher.</summary>
        public float Tilt
        {
            get
            {
                var along = Vector3.TransformNormal(Vector3.UnitX, Part.Place);
                return MathF.Atan2(along.Y, MathF.Abs(along.X)) / Maths.Radians;
            }
        }

        /// <summary>A thin piece of hair close above this eye, or above the other one.</summary>
        public bool IsBrowOf(Box eye) => Part.IsHair && MathF.Abs(MathF.Abs(Middle.X) - eye.Middle.X) < eye.Size.X / 2 && Middle.Y - eye.Middle.Y is > 0 and var above && above < eye.Size.Y * BrowAbove
            && Size.X < eye.Size.X * BrowWide && Size.Y < eye.Size.Y * BrowThick;

        /// <summary>It lies on this eye, or on the one at the other side.</summary>
        public bool LiesOver(Box eye, int side) => MathF.Abs(Middle.X * side - eye.Middle.X) <= eye.Size.X / 2 && MathF.Abs(Middle.Y - eye.Middle.Y) <= eye.Size.Y / 2
            && Middle.Z > eye.Middle.Z - MathF.Max(Behind, eye.Size.Z);
    }
}
