/*
 * Draws units, places and whole galleries of them into picture files for the words of a render
 * command. Handles tells whether the words fit, and Run then hands them to another picture class,
 * to SaveGrounds, or to Save and SaveAll with one Studio. Save picks a Show method by the kind,
 * which begins a scene in that studio and stands units in it, and writes the file afterwards.
 * SaveAll goes through Save again and again with the same studio, so each Show method here calls
 * Begin before it stands anything.
 */
using System.Numerics;
using Harbour.Engine;
using Harbour.Game;

namespace Harbour.Client;

/// <summary>
/// Pictures of units and places: a unit in its movements, a place from its most telling side, or a gallery of all.
/// </summary>
internal static class WorldPictures
{
    /// <summary>
    /// NAME depends on the kind: weapons, faces, walk and grounds split it at commas, while unit
    /// and scene take a single name. For things it is either one wearer, or a list such as
    /// "yx_010/a+b,yx_015/c" of heroes with what each puts on.
    /// </summary>
    public const string Usage =
        "--render unit|weapons|things|faces|miens|moves|walk|scene|grounds|effect|fight|cast NAME FILE   or   --render gallery FOLDER";

    /// <summary>What a unit shows from left to right: a clip at a time, and how it is turned.</summary>
    private static readonly (string Clip, float Time, float Turn)[] Movements =
    [
        ("idle", 0, 165), ("idle", 1.2f, 20), ("run", 0.05f, 120), ("attack", 0.08f, 130), ("attack", 0.2f, 130),
        ("hurt", 0.1f, 200),
        ("victory", 1, 180), ("die", 1, 110),
    ];

    /// <summary>
    /// Keep these kinds in step with Run and Save. Neither refuses a kind it doesn't know: Save
    /// would look it up as a place.
    /// </summary>
    public static bool Handles(string[] words) => words
        is ["unit" or "weapons" or "things" or "faces" or "miens" or "moves" or "walk" or "scene" or "grounds" or "effect" or "fight" or "cast", _, _]
        or ["gallery", _];

    public static int Run(string[] words, string pack, int width, int height)
    {
        try
        {
            // The kinds that are handed on return before the shared studio is made, and width and
            // height don't reach them.
            if (words is ["effect", var effect, var strip])
            {
                EffectPictures.Save(pack, effect, strip);
                return 0;
            }

            if (words is ["miens", var talkers, var faces])
            {
                MienPictures.Save(pack, talkers, faces);
                return 0;
            }

            if (words is ["cast", var casts, var rows])
            {
                CastPictures.Save(pack, casts, rows);
                return 0;
            }

            if (words is ["walk", var units, var steps])
            {
                MovePictures.Walk(pack, units.Split(','), steps);
                return 0;
            }

            if (words is ["fight", var place, var film])
            {
                FightPictures.Save(pack, place, film);
                return 0;
            }

            if (words is ["grounds", var places, var sheet])
            {
                SaveGrounds(pack, places.Split(','), sheet);
                return 0;
            }

            // Three words ask for one picture. Anything else is taken for a gallery with its
            // folder in the second word, which holds only for words that Handles has accepted.
            using var studio = new Studio(pack, width, height);
            if (words is [var kind, var name, var file])
                Save(studio, kind, name, file);
            else
                SaveAll(studio, words[1]);
            return 0;
        }
        catch (IOException mistake)
        {
            // Only input and output errors end as a message and exit code 1; other exceptions go
            // on to the caller.
            Console.Error.WriteLine(mistake.Message);
            return 1;
        }
    }

    /// <summary>A row for each place: where its first fight is, and where its last, as the battle's camera sees them.</summary>
    private static void SaveGrounds(string pack, string[] names, string file)
    {
        using var studio = new Studio(pack, 1280, 720, smoothing: 1); // as sharp as the game, so that seams show
        var rows = new List<Pixels>();
        foreach (var name in names)
        {
            var place = studio.Place(name);
            // Without a spot named "fight", the point that the view looks at stands in, at height
            // 0, so the array has at least one entry and both ends exist. With a single fight,
            // both pictures of the row show the same ground.
            var fights = place.Spots.Where(spot => spot.Name == "fight").Select(spot => spot.Position)
                .DefaultIfEmpty(place.View.Target with { Y = 0 }).ToArray();
            Pixels[] row = [.. new[] { fights[0], fights[^1] }.Select(ground =>
            {
                // The camera aims 0.22 above the ground, and AddFighters takes 0.22 off the target
                // again when the pitch is 20 or more, which brings the fighters back to the
                // ground's height.
                var view = place.View with { Target = ground + new Vector3(0, 0.22f, 0) };
                studio.Begin(place, view, view.Distance * 2.2f, shadowTop: ground.Y + ThirdCamera.HighestShade);
                // AddFighters keeps the order of its table, so the last one is the foe gw_030, or
                // the lone hero yx_010 if the view is level.
                var foe = AddFighters(studio, view)[^1];
                var red = Resources.Load<SceneObject>("Effect/Prefabs/Monsters/quan_1")!;
                Studio.PlayOn(red, foe).GetComponent<EffectPlayer>()!.Foretell(new Vector3(2), 0.1f); // one has to see it on any ground, and how much time is left
                return studio.TakeAfter(0.05f);
            })];
            rows.Add(Pixels.Strip(row));
        }

        // Joining the bytes stacks the rows, which needs them all equally large: each holds two
        // pictures from the same studio. Three places make an image three rows high.
        new Pixels(rows[0].Width, rows[0].Height * rows.Count, [.. rows.SelectMany(row => row.Rgba)]).Save(file);
        Console.WriteLine(file);
    }

    private static void SaveAll(Studio studio, string folder)
    {
        Directory.CreateDirectory(folder);
        foreach (var path in studio.Paths)
        {
            // Only paths of exactly two parts count: "models/gw_001" is drawn as a unit into
            // gw_001.png, and "places/..." as a scene. After this match the first letter is enough
            // to tell them apart.
            if (path.Split('/') is ["models" or "places", var name])
                Save(studio, path[0] == 'm' ? "unit" : "scene", name, Path.Combine(folder, name + ".png"));
        }
    }

    private static void Save(Studio studio, string kind, string name, string file)
    {
        // The test for a slash has to come before plain "things", which would otherwise look up
        // the whole list as the name of one wearer.
        if (kind == "unit")
            ShowUnit(studio, name);
        else if (kind == "weapons")
            ShowWeapons(studio, [.. name.Split(',').Select(studio.Unit)]);
        else if (kind == "things" && name.Contains('/'))
            ShowDressed(studio, [.. name.Split(',')]);
        else if (kind == "things")
            ShowThings(studio, studio.Unit(name));
        else if (kind == "faces")
            ShowFaces(studio, [.. name.Split(',').Select(studio.Unit)]);
        else if (kind == "moves")
            MovePictures.Show(studio, name);
        else
            ShowPlace(studio, name);
        studio.Save(file);
        Console.WriteLine(file);
    }

    private static void ShowUnit(Studio studio, string name)
    {
        var unit = studio.Unit(name);
        Vector3 low = unit.Plain.Low, high = unit.Plain.High;
        // The greatest of the height, 0.8 of the wider side and 0.5. A unit 1 high and 2 long
        // counts as 1.6. Camera distance and spacing are multiples of this, so small and huge
        // units fill the picture alike.
        var size = MathF.Max(0.5f, MathF.Max(high.Y, MathF.Max(high.X - low.X, high.Z - low.Z) * 0.8f));
        studio.Begin(studio.Place("poses"), new Viewpoint(new Vector3(0, size * 0.35f, 0), 0, 32, size * 8, 26), size * 9,
            MathF.Max(1, size));
        for (var i = 0; i < Movements.Length; i++)
        {
            var (clip, time, turn) = Movements[i];
            // Four to a row, centred: the factors for x run from -1.5 to 1.5, and the first four
            // movements stand at -0.8 sizes in depth, the others at 0.9. A ninth movement would
            // land in the second row on top of the fifth.
            var at = new Vector3((i % 4 - 1.5f) * size * 1.4f, 0.04f * size, (i < 4 ? -0.8f : 0.9f) * size);
            studio.Stand(unit, clip, time, at, turn);
        }
    }

    /// <summary>A row for each unit, and another one from behind: with each of the weapons that one can tell apart.</summary>
    private static void ShowWeapons(Studio studio, Model[] units)
    {
        const float apart = 1.05f, high = 2;
        var looks = Model.Weapons.Length;
        var rows = 2 * units.Length;
        Overlook(studio, MathF.Max(looks * apart * 0.64f, rows * high * 0.75f));
        for (var i = 0; i < rows; i++)
        {
            // All units come first from the front, then all again from behind. With two units,
            // rows 0 and 1 are their fronts and rows 2 and 3 their backs.
            var (unit, turn) = (units[i % units.Length], i < units.Length ? 165 : 0);
            for (var look = 0; look < looks; look++)
                studio.Stand(unit, "idle", 0, new Vector3((look - (looks - 1) / 2f) * apart, 0.2f, ((rows - 1) / 2f - i) * high), turn).Weapon = look;
        }
    }

    /// <summary>Each thing that one puts on: as its card shows it, on somebody, and on them from behind.</summary>
    private static void ShowThings(Studio studio, Model wearer)
    {
        const int columns = 6;
        const float apart = 0.95f, high = 2;
        // Rounds up, so that 13 things take three rows.
        var rows = (Model.Things.Length + columns - 1) / columns;
        Overlook(studio, columns * 3 * apart * 0.56f);
        foreach (var (i, thing) in Model.Things.Index())
        {
            for (var n = 0; n < 3; n++)
            {
                // Each thing takes three neighbouring stands, 18 to a row. Thing 7 is in row 1 and
                // begins at stand 3, so its x is (3 - 8.5) * 0.95, about -5.2.
                var at = new Vector3((i % columns * 3 + n - (columns * 3 - 1) / 2f) * apart, 0.2f, ((rows - 1) / 2f - i / columns) * high);
                if (n == 0)
                    studio.Stand(studio.Unit(thing), "idle", 0, at + new Vector3(0.15f, 0.2f, 0), 160);
                else
                    studio.Stand(wearer, "idle", 0, at, n == 1 ? 165 : 0).Worn = [i];
            }
        }
    }

    /// <summary>Each of them with all that they are to wear, from the front and from behind.</summary>
    private static void ShowDressed(Studio studio, string[] heroes)
    {
        const int columns = 4;
        const float apart = 0.95f, high = 1.35f, up = 3;
        float[] turns = [155, 15];
        // Each hero takes two stands. Five heroes make two rows, 8 stands wide, and the second row
        // fills from the left.
        var (rows, wide) = ((heroes.Length + columns - 1) / columns, Math.Min(columns, heroes.Length) * turns.Length);
        var view = MathF.Max(rows * high, wide * apart * 0.56f);
        studio.Begin(studio.Place("poses"), new Viewpoint(new Vector3(0, up + rows * high / 2, 0), 0, 8, 30, 2 * MathF.Atan(view / 60) * 180 / MathF.PI), 30, 20);
        for (var i = 0; i < heroes.Length * turns.Length; i++)
        {
            var (hero, row) = (heroes[i / turns.Length].Split('/'), i / (columns * turns.Length));
            // Two successive numbers belong to one hero: 8 and 9 are the fifth, front and back, at
            // the start of row 1. Each entry of the list needs its own slash, as the part behind
            // it is read below, where names missing from Model.Things are dropped silently.
            var shown = studio.Stand(studio.Unit(hero[0]), "idle-look", 0, new Vector3((i % (columns * turns.Length) - (wide - 1) / 2f) * apart, up + (rows - 1 - row) * high + 0.1f, 0), turns[i % turns.Length]);
            (shown.Weapon, shown.Worn) = (2, [.. hero[1].Split('+').Select(static thing => Array.IndexOf(Model.Things, thing)).Where(static thing => thing >= 0)]);
        }
    }

    /// <summary>
    /// The field of view is worked out so that at distance 20 the camera takes in just the given
    /// span: for 10 it is 2 * atan(10 / 40), about 28 degrees.
    /// </summary>
    private static void Overlook(Studio studio, float wide) => studio.Begin(studio.Place("poses"),
        new Viewpoint(new Vector3(0, 0.4f, 0), 0, 40, 20, 2 * MathF.Atan(wide / 40) * 180 / MathF.PI), 20, 6);

    /// <summary>Each of those whom one fights as they fight, and below it once they have made peace.</summary>
    private static void ShowFaces(Studio studio, Model[] units)
    {
        const int columns = 6;
        const float apart = 1.15f, high = 1.1f, tall = 0.95f, up = 3;
        var rows = 2 * ((units.Length + columns - 1) / columns);
        var view = MathF.Max(columns * apart * 0.58f, rows * high);
        studio.Begin(studio.Place("poses"), new Viewpoint(new Vector3(0, up + rows * high / 2, 0), 0, 0, 30, 2 * MathF.Atan(view / 60) * 180 / MathF.PI), 30, 20);
        for (var i = 0; i < units.Length * 2; i++)
        {
            // Each unit fills one column of a pair of rows, fighting above and at peace below.
            // Unit 7, numbers 14 and 15, gets column 1 in rows 2 and 3.
            var (column, row) = (i / 2 % columns, i / 2 / columns * 2 + i % 2);
            var (low, top) = (units[i / 2].Plain.Low, units[i / 2].Plain.High);
            var shown = studio.Stand(units[i / 2], "idle", 0, new Vector3((column - (columns - 1) / 2f) * apart, up + (rows - 1 - row) * high, 0), 175);
            // Shrinks or enlarges each unit to at most 0.95 high and 1 wide, which fits the
            // spacing. One 2 high and 1 wide is scaled by 0.475, one 1 high and 2 wide by 0.5.
            shown.Object.LocalScale = new Vector3(tall / MathF.Max(top.Y, (top.X - low.X) * tall));
            shown.Peace = i % 2;
        }

        studio.TakeAfter(0.3f); // all but a few have their eyes open
    }

    private static void ShowPlace(Studio studio, string name)
    {
        var place = studio.Place(name);
        // Such a spot is called "stand UNIT CLIP", and the clip may be missing. Its size isn't a
        // size here but the time within the clip.
        var stands = place.Spots.Where(spot => spot.Name.StartsWith("stand ", StringComparison.Ordinal)).ToList();
        studio.Begin(place, place.View, place.View.Distance * 2.2f);
        foreach (var stand in stands)
        {
            var words = stand.Name.Split(' ');
            studio.Stand(studio.Unit(words[1]), words.ElementAtOrDefault(2) ?? "", stand.Size, stand.Position, stand.Turn);
        }

        if (stands.Count == 0)
            AddFighters(studio, place.View);
    }

    /// <summary>
    /// A few fighters give the measure: the three heroes one can begin with, whom no ground may swallow, and three foes.
    /// </summary>
    private static ModelRenderer[] AddFighters(Studio studio, Viewpoint view)
    {
        (string Unit, float X, float Z, float Turn)[] fighters =
        [
            ("yx_010", -0.42f, -0.24f, 40), ("yx_015", -1.08f, -0.9f, 30), ("yx_014", 0.75f, -1.1f, -10),
            ("gw_001", 0.24f, 0.6f, 210), ("gw_010", -0.7f, 1.3f, 170), ("gw_030", 1.04f, 1.1f, 200),
        ];
        // A view with a pitch under 20 gets only the first hero and a ground 1.26 below its target
        // instead of 0.22.
        var isLevel = view.Pitch < 20;
        var ground = view.Target - new Vector3(0, isLevel ? 1.26f : 0.22f, 0);
        // Places and turns in the table are relative to the camera, so both are turned with the
        // view and the group looks the same from any side.
        return [.. fighters.Take(isLevel ? 1 : fighters.Length).Select(one =>
            studio.Stand(studio.Unit(one.Unit), "", 0, ground + Vector3.Transform(new Vector3(one.X, 0, one.Z), Maths.Turn(view.Turn, Vector3.UnitY)), one.Turn + view.Turn))];
    }
}
