/*
 * Stages a fight with fixed places and a timed plan, saves six moments of it as one picture and
 * measures what its frames cost. Save runs Play three times, each in a studio of its own: once for
 * the pictures, then without and with effects for the processor time. Play sets up monsters and
 * heroes, fills the plan with what has to start when, and goes through time in steps of a
 * thirtieth of a second. In each step it first does what is due and then either takes a picture or
 * just runs on.
 */
using System.Diagnostics;
using System.Numerics;
using Harbour.Engine;

namespace Harbour.Client;

/// <summary>
/// The thick of a fight as the battle camera sees it: ten heroes cast at twenty monsters at once, plain blows land, foes warn,
/// states hang on some. Who writes effects looks here whether one still sees who does what.
/// </summary>
internal static class FightPictures
{
    private const string Heroes = "Effect/Prefabs/Heros/";
    private const string Monsters = "Effect/Prefabs/Monsters/";

    /// <summary>Seconds of the pictures.</summary>
    private static readonly float[] Moments = [0.2f, 0.35f, 0.5f, 0.7f, 1.03f, 1.5f];

    /// <summary>Who casts what, and when. A skill's hits land with it.</summary>
    private static readonly (string Hero, string Skill, float At)[] Casts =
    [
        ("yx_010", "skill4", 0.1f), ("yx_014", "skill3", 0.2f), ("yx_001", "skill2", 0), ("yx_002", "skill4", 0.1f),
        ("yx_003", "skill1", 0.3f), ("yx_017", "skill1", 0.2f), ("yx_021", "skill2", 0.15f), ("yx_030", "skill1", 0.25f),
        ("yx_039", "skill2", 0.3f), ("yx_042", "skill1", 0.1f),
    ];

    /// <summary>
    /// Handed out in turn to the twenty monsters, so the first model is back at index 6.
    /// </summary>
    private static readonly string[] Foes = ["gw_001", "gw_002", "gw_003", "gw_004", "gw_005", "gw_006"];

    /// <summary>
    /// Each hangs on one monster, counted from the last: "frozen" on 19, "invincible" on 14. All
    /// six stand in the outer ring.
    /// </summary>
    private static readonly string[] States = ["frozen", "burning", "poison", "stun", "silence", "invincible"];

    /// <summary>Saves six moments, and says what a frame costs with its effects and without.</summary>
    public static void Save(string pack, string place, string file)
    {
        Pixels[] shots;
        using (var studio = new Studio(pack, 1280, 720))
            shots = Play(studio, place, true, out _);
        var rows = shots.Chunk(2).Select(row => Pixels.Strip(row)).ToArray();
        // Rows of equal width can be stacked by joining their bytes. Two pictures a row need an
        // even number of moments, or the last row would be narrower.
        new Pixels(rows[0].Width, rows[0].Height * rows.Length, [.. rows.SelectMany(row => row.Rgba)]).Save(file);
        double[] costs = new double[2];
        // Index 0 is the run without effects and index 1 the one with them; the message below
        // relies on that.
        for (var i = 0; i < costs.Length; i++)
        {
            using var studio = new Studio(pack, 1280, 720, smoothing: 1);
            Play(studio, place, i == 1, out costs[i]);
        }

        Console.WriteLine($"{file}: a frame takes {costs[1]:0.0} ms of the processors, {costs[0]:0.0} without effects");
    }

    private static Pixels[] Play(Studio studio, string name, bool hasEffects, out double cost)
    {
        var place = studio.Place(name);
        // The fight takes place at the first spot whose name begins with "fight", or else on the
        // ground below the point the place's own view looks at.
        var middle = place.Spots.Where(spot => spot.Name.StartsWith("fight", StringComparison.Ordinal))
            .Select(spot => spot.Position)
            .FirstOrDefault(place.View.Target with { Y = 0 });
        studio.Begin(place, new Viewpoint(middle + new Vector3(0, 0.55f, 0), 0, 42, 5.6f, 40), 13);
        var foes = new List<ModelRenderer>();
        for (var i = 0; i < 20; i++)
        {
            // Eight monsters stand in the inner ring and twelve in the outer. Taking off 7.5
            // instead of 8 turns the outer ring by half a gap: monster 8 stands at 15 degrees, not
            // at 0.
            var (ring, turn) = (i < 8 ? 1.25f : 2.25f, (i < 8 ? i / 8f : (i - 7.5f) / 12) * MathF.Tau);
            var at = middle + new Vector3(MathF.Sin(turn) * ring * 1.25f, 0, MathF.Cos(turn) * ring * 0.85f);
            // Half a turn is added to the direction in which the monster stands, so it looks back
            // towards the middle.
            foes.Add(studio.Stand(studio.Unit(Foes[i % Foes.Length]), "idle", i * 0.3f, at, turn * 180 / MathF.PI + 180));
        }

        var heroes = new List<ModelRenderer>();
        for (var i = 0; i < Casts.Length; i++)
        {
            // Heroes alternate between a near and a far oval, those with even numbers inside.
            var turn = (i + 0.5f) / Casts.Length * MathF.Tau;
            var at = middle + new Vector3(MathF.Sin(turn) * (i % 2 == 0 ? 0.7f : 2.1f), 0,
                MathF.Cos(turn) * (i % 2 == 0 ? 0.5f : 1.4f));
            // Hero i aims at monster 2i and also strikes 2i + 1. Ten casts use up all twenty
            // monsters, so an eleventh would need more of them.
            var target = foes[i * 2].Object.Position;
            var hero = studio.Stand(studio.Unit(Casts[i].Hero), "", 0, at,
                MathF.Atan2(target.X - at.X, target.Z - at.Z) * 180 / MathF.PI);
            hero.Play("attack");
            heroes.Add(hero);
        }

        studio.TakeAfter(0.05f);
        var plan = new List<(float At, Action Do)>();
        if (hasEffects)
        {
            for (var i = 0; i < Casts.Length; i++)
            {
                var (hero, skill, at) = Casts[i];
                var (caster, near, far) = (heroes[i], foes[i * 2], foes[i * 2 + 1]);
                plan.Add((at, () => studio.Play(Load($"{Heroes}{hero}/{skill}"), caster, near)));
                foreach (var struck in new[] { near, far })
                {
                    // A cast at 0.1 hits at 0.4 and turns both monsters white, and the step below
                    // clears them at 0.46. That is longer than one frame, so the white can be
                    // seen.
                    plan.Add((at + 0.3f, () => Strike($"{Heroes}{hero}/{skill}_hit", caster, struck)));
                    plan.Add((at + 0.36f, () => struck.Flash = Colour.Clear));
                }
            }

            for (var i = 0; i < States.Length; i++)
            {
                var (state, on) = (States[i], foes[19 - i]);
                plan.Add((0, () => { Studio.PlayOn(Load("Effect/Prefabs/Buff/" + state), on); }));
            }

            foreach (var (foe, shape, size) in new[] { (8, "quan_1", new Vector3(1.4f)),
                (12, "chang_1", new Vector3(1.4f, 1, 1.9f)) })
                plan.Add((0, () =>
                    Studio.PlayOn(Load(Monsters + shape), foes[foe]).GetComponent<EffectPlayer>()!.Foretell(size, 1.1f)));
        }

        void Strike(string effect, ModelRenderer caster, ModelRenderer struck)
        {
            struck.Flash = new Colour(1, 1, 1, 0.5f);
            studio.Play(Load(effect), caster, struck);
        }

        var shots = new List<Pixels>();
        // Processor time of the whole process, over all its threads, not time on the clock. Taking
        // the pictures is part of it.
        var before = Process.GetCurrentProcess().TotalProcessorTime;
        var frames = 0;
        for (float now = 0; shots.Count < Moments.Length; now += 1 / 30f, frames++)
        {
            // The array is a copy, because the loop takes steps out of the plan while it goes
            // through them.
            foreach (var step in plan.Where(step => step.At <= now).ToArray())
            {
                step.Do();
                plan.Remove(step);
            }

            // The small addition makes up for rounding: 0.2 is six steps of 1/30, whose sum may
            // fall just short, and the picture would come a frame late.
            if (now + 0.001f >= Moments[shots.Count])
                shots.Add(studio.TakeAfter(1 / 30f));
            else
                studio.Run();
        }

        cost = (Process.GetCurrentProcess().TotalProcessorTime - before).TotalMilliseconds / frames;
        return [.. shots];
    }

    private static SceneObject Load(string path) =>
        Resources.Load<SceneObject>(path) ?? throw new FileNotFoundException($"There is no \"{path}\" in the pack");
}
