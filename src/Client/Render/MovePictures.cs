using System.Numerics;
using Harbour.Engine;

namespace Harbour.Client;

/// <summary>Film strips: each clip of some units in a row, from its beginning to its end.</summary>
internal static class MovePictures
{
    private const int Columns = 8;

    /// <summary>After its last blow a clip only settles.</summary>
    private const float Settling = 0.45f;

    /// <param name="names">"yx_010,yx_011/attack1,skill4"; without clips all of them.</param>
    public static void Show(Studio studio, string names)
    {
        var words = names.Split('/');
        var units = words[0].Split(',').Select(studio.Unit).ToList();
        var rows = (from unit in units
                    from clip in words.Length > 1 ? words[1].Split(',').Select(unit.Clip).OfType<PoseClip>() : unit.Clips.Values
                    select (unit, clip)).ToList();
        var size = units.Max(unit => MathF.Max(unit.Plain.High.Y, 0.5f));
        var high = size * MathF.Max(6.6f, rows.Count * 1.3f);
        var away = MathF.Min(high * 5.7f, 60);
        var view = new Viewpoint(new Vector3(0, size * 0.4f, high * -0.04f), 0, 40, away, 2 * MathF.Atan(high / 2 / away) * 180 / MathF.PI);
        studio.Begin(studio.Place("poses"), view, high * 2, high);
        for (var row = 0; row < rows.Count; row++)
        {
            var (unit, clip) = rows[row];
            var blow = clip.Moments.Where(moment => moment.Deed == PoseDeed.Hit).Select(moment => moment.Time).DefaultIfEmpty(9).Max();
            var until = MathF.Min(clip.Length, blow + Settling);
            for (var column = 0; column < Columns; column++)
            {
                var at = new Vector3((column - (Columns - 1) / 2f) * size * 1.15f, high * 0.035f, ((rows.Count - 1) / 2f - row) * size * 1.85f);
                studio.Stand(unit, clip.Name, until * column / (Columns - 1), at, 115);
            }
        }
    }
}
