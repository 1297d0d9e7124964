using System.Globalization;
using System.Numerics;
using Harbour.Engine;
using Harbour.Game;

namespace Harbour.Client;

/// <summary>
/// Film strips of casts as fights play them: movement, effect, numbers of the struck, and white outlines where the rules look for
/// targets. What is seen and what hits must agree. Skills that help have a wounded friend at hand.
/// </summary>
internal static class CastPictures
{
    private const float Turn = 90, Pitch = 42, Distance = 3.4f, BattleDistance = 6.2f, Apart = 0.8f, ApartInBlows = 0.2f,
        Closer = 0.6f;
    private const int Health = 100_000, OwnHeroes = 1;

    /// <summary>"skill202" is pressed so many seconds after "skill2".</summary>
    private const float BeforeSecond = 1.3f;
    private const int FirstPart = 6;

    /// <summary>"attack1" and the others are one order: the first blow of the row is shown.</summary>
    private const string Blow = "attack";

    /// <summary>Seconds after the order: close together while it strikes, then far apart, to see what stays.</summary>
    private static readonly float[] Moments = [0.15f, 0.3f, 0.45f, 0.6f, 0.8f, 1.1f, 1.6f, 2.6f];

    /// <summary>The same around the end of a foe's warning.</summary>
    private static readonly float[] AroundBlow = [-1.3f, -0.5f, -0.05f, 0.05f, 0.2f, 0.4f, 0.8f, 1.6f];

    private static readonly Vector3 Place = new(0, 0, -0.7f), Beside = new(-0.8f, 0, -0.3f);
    private static readonly string[] Party = ["yx_010", "yx_007", "yx_036"];
    private static readonly Vector3[] Foes = [new(0, 0, 0.5f), new(0.9f, 0, 0.3f), new(-0.6f, 0, 1.3f)];

    /// <summary>
    /// "row" is the whole row of blows as whoever holds the button sees it, twenty pictures a second; "row-skill1" that skill, as
    /// near and as often.
    /// </summary>
    private const string Row = "row", RowOf = "row-";
    private static readonly Frame OfCast = new(1280, 720, 4, Distance, 4, 0.9f), OfRow = new(640, 360, 6, 2.7f, 2.7f, 0.45f);
    private static readonly float[] RowMoments = [.. Enumerable.Range(1, 66).Select(static picture => picture * 0.05f)];

    /// <param name="casts">"yx_010/skill4", several with commas between them: two rows for each. "yx_010/row/0" looks over the
    /// hero's shoulder, "yx_010/row" from the side.</param>
    public static void Save(string pack, string casts, string file)
    {
        Resources.Use(new PackIndex(pack));
        var frame = casts.Contains("/" + Row, StringComparison.Ordinal) ? OfRow : OfCast;
        using var window = new Window("Silver Harbour", frame.Width, frame.Height, visible: false);
        var rows = casts.Split(',').SelectMany(cast => Film(window, cast.Split('/')).Chunk(frame.Abreast)).Select(Pixels.Strip)
            .ToArray();
        new Pixels(rows[0].Width, rows[0].Height * rows.Length, [.. rows.SelectMany(row => row.Rgba)]).Save(file);
    }

    private static Pixels[] Film(Window window, string[] cast)
    {
        const int shrink = 2;
        using var host = new Host(
            new HostOptions(), [.. EngineRoom.ForUnits, new SceneRenderer(), new WidgetRenderer()]);
        ChangeLanguage.Begin();
        UiRoot.Make();
        using var fight = new Fight(running: host);
        var camera = new SceneObject("Camera") { Tag = Camera.MainTag }.AddComponent<Camera>();
        camera.Object.AddComponent<HitShapes>();
        var (isRow, isNear) = (cast[1] == Row, cast[1].StartsWith(Row, StringComparison.Ordinal));
        var frame = isNear ? OfRow : OfCast;
        camera.Object.Angles = new Vector3(Pitch, cast.Length > 2 ? float.Parse(cast[2], CultureInfo.InvariantCulture) : Turn, 0);
        if (isRow)
            cast = [cast[0], Blow + 1];
        else if (isNear)
            cast = [cast[0], cast[1][RowOf.Length..]];
        var isFoe = !cast[0].StartsWith("yx_", StringComparison.Ordinal);
        var isBlow = cast[1].StartsWith(Blow, StringComparison.Ordinal);
        var caster = Stand(fight, cast[0], isFoe ? 0u : 1, Place);
        var foes = Foes.Select((place, i) => Stand(fight, isFoe ? Party[i] : "gw_001", isFoe ? 1u : 0, place)).ToArray();
        var row = EffectEmission.GetSkillNodeByKey(cast[1], caster);
        var apart = isBlow ? MathF.Max(ApartInBlows, (row?.dist ?? 0) - Closer) : Apart; // so that one sees fly what is thrown
        if (isFoe || isBlow)
            Fight.Put(caster, Foes[0] with { Z = Foes[0].Z - apart - (caster.cc.Alive()?.Radius ?? 0) });
        CharacterManager.playerCS = isFoe ? foes[0] : caster;
        var moments = isRow ? RowMoments : isNear ? RowMoments[..24] : row is { warn_time: > 0 }
            ? [.. AroundBlow.Select(moment => row.warn_time + moment)] : Moments;
        if (row?.influence_type?.Contains(OwnHeroes) == true)
        {
            var friend = Stand(fight, "yx_010", 1, Beside);
            friend.currentHp = Health * 3 / 10;
            fight.Scene.players.Add(friend);
        }

        camera.Object.Position = caster.Object.Position + new Vector3(0, 0.3f, frame.Ahead)
            - camera.Object.Forward * (isFoe && !isBlow ? BattleDistance
                : MathF.Max(frame.Near, frame.Heights * (caster.cc.Alive()?.Height ?? 0)));
        caster.Object.FaceTo(foes[0].Object.Position);
        Draw();
        var key = isBlow ? Blow : cast[1];
        if (key.Length > FirstPart)
        {
            var (first, place) = (key[..FirstPart], key[FirstPart - 1] - '0');
            host.IsDrawing = false;
            fight.Cast(caster, first, foes[0], BeforeSecond);
            caster.SaveMultiSegmentSkill(place);
            key = EffectEmission.GetSkillNodeByKey(key, caster)?.site == place ? key : first;
        }

        fight.Order(caster, key, foes[0]);
        var begun = Time.Seconds;
        var shots = new Pixels[moments.Length];
        for (var i = 0; i < shots.Length;)
        {
            if (isRow)
                fight.Order(caster, key, foes[0]);
            host.IsDrawing = Time.Seconds + Time.FrameTicks / (float)Time.TicksPerSecond >= begun + moments[i];
            Draw();
            if (!host.IsDrawing)
                continue;
            var (width, height, rgba) = window.Capture();
            shots[i++] = new Pixels(width, height, rgba).Shrink(shrink);
        }

        Console.WriteLine($"{string.Join('/', cast)}, ordered at {begun:0.00}\n"
            + string.Join('\n', fight.Story.Concat(fight.Scene.agents.Select(StatesOf))));
        return shots;

        void Draw()
        {
            window.Begin();
            host.Frame();
            window.End();
        }
    }

    private static string StatesOf(CharacterState unit) =>
        $"  in the end {unit.GetMobaName()}: {string.Join(", ", SkillBuffManager.GetInst().GetSkillBuffListByCs(unit).Select(state => state.node?.buffName))}";

    private static CharacterState Stand(Fight fight, string model, uint side, Vector3 place)
    {
        var unit = fight.Add(model, side, isLeader: side == 0);
        unit.DisableScripts(false);
        Fight.Put(unit, place);
        unit.maxHp = unit.currentHp = Health;
        return unit;
    }

    /// <param name="Abreast">So many pictures lie beside each other.</param>
    /// <param name="Near">From no nearer one looks at the caster,</param>
    /// <param name="Heights">nor from fewer of their heights away,</param>
    /// <param name="Ahead">and at a point so far before them.</param>
    private sealed record Frame(int Width, int Height, int Abreast, float Near, float Heights, float Ahead);
}
