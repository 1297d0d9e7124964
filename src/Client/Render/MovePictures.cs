using System.Numerics;
using Harbour.Engine;
using Harbour.Game;

namespace Harbour.Client;

/// <summary>Film strips: each clip of some units in a row, from its beginning to its end.</summary>
internal static class MovePictures
{
    private const int Columns = 8;

    /// <summary>After its last blow a clip only settles.</summary>
    private const float Settling = 0.45f;

    /// <summary>
    /// What a unit in "--render walk" does from a second on: how fast it goes, where it faces, and what it does there.
    /// </summary>
    private static readonly (float From, float Pace, float Turn, string Deed)[] Way =
        [(0, 0, 90, ""), (0.3f, 3.4f, 90, ""), (1.1f, 0, 90, ""), (1.7f, 0, -60, ""), (2.3f, 0, -60, "strike"),
            (3.1f, 0, -60, "struck"), (3.6f, 3.4f, -90, ""), (4.1f, 3.4f, 90, ""), (4.6f, 0, 90, "")];

    /// <summary>
    /// How units move as the game moves them, fifteen pictures a second: they set off, stop, turn on the spot, strike, are
    /// struck, and turn back as they run.
    /// </summary>
    /// <param name="names">"yx_010/ready" moves as in a fight.</param>
    public static void Walk(string pack, string[] names, string file)
    {
        const int side = 150, columns = 8, pictures = 80;
        const float ground = 0.29f;
        using var studio = new Studio(pack, side, side);
        var rows = new List<Pixels>();
        foreach (var name in names)
        {
            var model = studio.Unit(name.Split('/')[0]);
            var size = MathF.Max(0.7f, model.Plain.High.Y);
            studio.Begin(studio.Place("poses"), new Viewpoint(new Vector3(0, ground + size * 0.5f, 0), 0, 14, size * 5, 17),
                size * 9, 8);
            var unit = studio.Stand(model, "idle", 0, new Vector3(0, ground, 0), 90);
            var moves = unit.Object.AddComponent<UnitAnimator>();
            moves.IsReady = name.Contains('/');
            studio.Run();
            var at = -1;
            var row = new List<Pixels>();
            for (var (picture, start) = (0, Time.Seconds); picture < pictures; picture++)
            {
                while (Time.Seconds - start < picture / 15f)
                {
                    if (at + 1 < Way.Length && Time.Seconds - start >= Way[at + 1].From)
                        Do(Way[++at]);
                    var way = unit.Object.Forward * (Way[at].Pace * Time.Delta);
                    unit.Object.Position += way;
                    studio.Follow(way);
                    studio.Run();
                }

                row.Add(studio.Take());
                if (row.Count == columns)
                {
                    rows.Add(Pixels.Strip([.. row]));
                    row.Clear();
                }
            }

            void Do((float From, float Pace, float Turn, string Deed) step)
            {
                unit.Object.Angles = new Vector3(0, step.Turn, 0);
                moves.SetBool("Speed", step.Pace > 0);
                moves.SetInt("Attack", step.Deed == "strike" ? 3 : 0);
                if (step.Deed == "struck")
                    unit.Shake(unit.Object.Forward * -0.46f, up: 0.2f);
            }
        }

        new Pixels(rows[0].Width, rows[0].Height * rows.Count, [.. rows.SelectMany(row => row.Rgba)]).Save(file);
    }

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
        var view = new Viewpoint(new Vector3(0, size * 0.4f, high * -0.04f), 0, 40, away,
            2 * MathF.Atan(high / 2 / away) * 180 / MathF.PI);
        studio.Begin(studio.Place("poses"), view, high * 2, high);
        for (var row = 0; row < rows.Count; row++)
        {
            var (unit, clip) = rows[row];
            var blow = clip.Moments.Where(moment => moment.Deed == PoseDeed.Hit).Select(moment => moment.Time).DefaultIfEmpty(9)
                .Max();
            var until = MathF.Min(clip.Length, blow + Settling);
            for (var column = 0; column < Columns; column++)
            {
                var at = new Vector3((column - (Columns - 1) / 2f) * size * 1.15f, high * 0.035f,
                    ((rows.Count - 1) / 2f - row) * size * 1.85f);
                studio.Stand(unit, clip.Name, until * column / (Columns - 1), at, 115);
            }
        }
    }
}
