using System.Numerics;
using Harbour.Engine;
using Harbour.Game;

namespace Harbour.Client;

/// <summary>
/// Film strips of casts as fights play them: movement, effect, numbers of the struck, and white outlines where the rules look for
/// targets. What is seen and what hits must agree.
/// </summary>
internal static class CastPictures
{
    private const int Columns = 6;
    private const float Between = 0.25f, Turn = 90, Pitch = 42, Distance = 3.4f;

    private static readonly Vector3 Place = new(0, 0, -0.7f);
    private static readonly Vector3[] Foes = [new(0, 0, 0.5f), new(0.9f, 0, 0.3f), new(-0.6f, 0, 1.3f)];

    /// <param name="casts">"yx_010/skill4", several with commas between them: a row for each.</param>
    public static void Save(string pack, string casts, string file)
    {
        Resources.Use(new PackIndex(pack));
        using var window = new Window("Silver Harbour", 1280, 720, visible: false);
        var rows = casts.Split(',').Select(cast => Pixels.Strip(Film(window, cast.Split('/')))).ToArray();
        new Pixels(rows[0].Width, rows[0].Height * rows.Length, [.. rows.SelectMany(row => row.Rgba)]).Save(file);
    }

    private static Pixels[] Film(Window window, string[] cast)
    {
        const int shrink = 2;
        using var host = new Host(
            new HostOptions(), new PhysicsRoom(), new NavigationRoom(), new AnimationRoom(), new SceneRenderer(), new WidgetRenderer());
        ChangeLanguage.Begin();
        UiRoot.Make();
        using var fight = new Fight(running: host);
        var camera = new SceneObject("Camera") { Tag = Camera.MainTag }.AddComponent<Camera>();
        camera.Object.AddComponent<HitShapes>();
        camera.Object.Angles = new Vector3(Pitch, Turn, 0);
        var caster = Stand(fight, cast[0], 1, Place);
        var foes = Foes.Select(place => Stand(fight, "gw_001", 0, place)).ToArray();
        camera.Object.Position = caster.Object.Position + new Vector3(0, 0.3f, 0.9f) - camera.Object.Forward * MathF.Max(Distance, 4 * (caster.cc.Alive()?.Height ?? 0));
        caster.Object.LookAt(foes[0].Object.Position with { Y = caster.Object.Position.Y });
        Draw();
        fight.Order(caster, cast[1], foes[0]);
        var shots = new Pixels[Columns];
        for (var (i, next) = (0, Time.Seconds + Between); i < Columns;)
        {
            Draw();
            if (Time.Seconds < next)
                continue;
            var (width, height, rgba) = window.Capture();
            shots[i++] = new Pixels(width, height, rgba).Shrink(shrink);
            next += Between;
        }

        Console.WriteLine(string.Join('/', cast) + "\n" + string.Join('\n', fight.Story));
        return shots;

        void Draw()
        {
            window.Begin();
            host.Frame();
            window.End();
        }
    }

    private static CharacterState Stand(Fight fight, string model, uint side, Vector3 place)
    {
        var unit = fight.Add(model, side);
        unit.DisableScripts(false);
        Fight.Put(unit, place);
        unit.maxHp = unit.currentHp = 100_000;
        return unit;
    }
}
