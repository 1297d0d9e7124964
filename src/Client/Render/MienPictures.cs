using System.Numerics;
using Harbour.Engine;

namespace Harbour.Client;

/// <summary>Faces as talks show them: for each unit from ahead, from three quarters and from the side, with one feeling after the other.</summary>
internal static class MienPictures
{
    private const int Size = 180;

    /// <summary>One sees so many times the way from eye to eye, and this share of a body's height at least.</summary>
    private const float OfEyes = 4.6f, OfBody = 0.3f;

    private const float Distance = 12;

    private static readonly string[] Feelings = ["calm", "glad", "warm", "sad", "shy", "cross", "afraid", "amazed", "sly", "curious"];

    /// <summary>So far they are turned away, and so far the mouth is open with the words.</summary>
    private static readonly (float Turn, float Speech)[] Sides = [(0, 0), (45, 0.7f), (85, 0)];

    /// <param name="units">Several with commas between them. Those whom one fights have made peace.</param>
    public static void Save(string pack, string units, string file)
    {
        using var studio = new Studio(pack, Size, Size);
        var rows = units.Split(',').Select(studio.Unit).SelectMany(unit => Sides.Select(side =>
            Pixels.Strip([.. Feelings.Select(feeling => FaceOf(studio, unit, feeling, side.Turn, side.Speech))]))).ToArray();
        new Pixels(rows[0].Width, rows[0].Height * rows.Length, [.. rows.SelectMany(static row => row.Rgba)]).Save(file);
        Console.WriteLine(file);
    }

    private static Pixels FaceOf(Studio studio, Model unit, string feeling, float turn, float speech)
    {
        var (face, foot) = (unit.Skeleton.Face, new Vector3(0, 3, 0));
        var wide = MathF.Max(Vector3.Distance(face.LeftEye, face.RightEye) * OfEyes, unit.Plain.High.Y * OfBody);
        studio.Begin(studio.Place("poses"), new Viewpoint(foot, 0, 4, Distance, 2 * MathF.Atan(wide / 2 / Distance) / Maths.Radians), Distance * 2, 20);
        var shown = studio.Stand(unit, "idle", 0, foot, 180 - turn);
        (shown.Peace, shown.Speech, shown.Mien) = (1, speech, Mien.Named(feeling));
        studio.Run();
        studio.Follow(Vector3.Transform((face.LeftEye + face.RightEye) / 2, shown.PlaceOf(face.On)) - foot);
        return studio.TakeAfter(0.05f);
    }
}
