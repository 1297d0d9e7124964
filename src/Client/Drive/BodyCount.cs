using System.Numerics;
using Harbour.Engine;
using Harbour.Game;

namespace Harbour.Client;

/// <summary>For how long any two bodies or things are seen in each other, and which, and the player's hero at the edge of the picture, or friends over each other.</summary>
internal sealed class BodyCount
{
    /// <summary>Who is deeper in somebody or something than this stands in them: nobody sees less.</summary>
    private const float In = 0.04f;

    /// <summary>So far around the player's hero one looks, and so far around each for what belongs to the place.</summary>
    private const float Around = 9, Beside = 1;

    /// <summary>Who has gone no further than this since the last look stands.</summary>
    private const float Rests = 0.01f;

    private static readonly float[] Heights = [0.2f, 0.45f, 0.7f];

    /// <summary>Who is in each other for longer is named.</summary>
    private const float Worth = 0.2f;

    /// <summary>The player's hero stands whole within these edges: from side to side, above the buttons and below the upper one.</summary>
    private const float Aside = 0.07f, Buttons = 0.12f, Top = 0.97f;

    /// <summary>Two heroes cover each other who are so near to each other from side to side, and so deep.</summary>
    private const float Side = 0.5f, Deep = 1.2f;

    private readonly Dictionary<string, (float Seconds, float Since)> within = [];
    private readonly List<ModelRenderer> near = [];
    private readonly Dictionary<CharacterState, (Vector3 Own, Vector3 Seen)> stood = [];
    private float seconds, lookedAt, any, covered, atEdge, edgeSince, longest, slid;

    public void Look(SceneBaseManager scene, CharacterState steered)
    {
        var passed = Math.Clamp(Time.Seconds - lookedAt, 0, 0.3f);
        lookedAt = Time.Seconds;
        if (Camera.Main is null || GameLibrary.isBossChuChang)
            return;
        CountBodies(steered, passed);
        if (UIFubenTaskDialogue.IsOpen)
            return;
        seconds += passed;
        Judge(steered, passed);
        CountSlides(scene);
        var standing = scene.players.Where(static hero => hero.IsStanding() && hero.GetComponent<ModelRenderer>() is { IsActiveAndEnabled: true }).Select(static hero => hero.GetComponent<ModelRenderer>()!.Foot).ToList();
        var right = Maths.RightOf(ThirdCamera.Into);
        if (standing.Exists(one => standing.Exists(other => other != one && Math.Abs(Vector3.Dot(one - other, ThirdCamera.Into)) < Deep && Math.Abs(Vector3.Dot(one - other, right)) < Side)))
            covered += passed;
    }

    private void CountBodies(CharacterState steered, float passed)
    {
        ModelRenderer.FindNear(steered.GetComponent<ModelRenderer>().Alive()?.Foot ?? steered.Object.Position, Around, near);
        var isAny = false;
        foreach (var pair in InEachOther(near, steered.Object.Position.Y))
        {
            isAny = true;
            var name = UIFubenTaskDialogue.IsOpen ? pair + " (talk)" : pair;
            var (before, since) = within.GetValueOrDefault(name, (0, Time.RealSeconds));
            within[name] = (before + passed / Heights.Length, since);
        }

        any += isAny ? passed : 0;
    }

    /// <summary>Each two that are seen in each other, whoever or whatever they are, by what their surfaces cover at the height of shins, hips and chest: once for each of these.</summary>
    internal static IEnumerable<string> InEachOther(IEnumerable<ModelRenderer> near, float ground)
    {
        var levels = Array.ConvertAll(Heights, high => ground + high);
        var bodies = near.Where(IsSeen).Select(body => (Body: body, Cuts: body.SectionsAt(levels))).ToList();
        for (var n = 0; n < levels.Length; n++)
        {
            for (var i = 0; i < bodies.Count; i++)
            {
                var (body, cut) = (bodies[i].Body, bodies[i].Cuts[n]);
                if (cut.IsEmpty)
                    continue;
                for (var k = 0; k < i; k++)
                {
                    var (other, others) = (bodies[k].Body, bodies[k].Cuts[n]);
                    if (!Carries(body, other) && !Carries(other, body) && cut.Holds(others, In) && others.Holds(cut, In))
                        yield return string.Join(" in ", new[] { Name(body), Name(other) }.Order());
                }

                if (Scenery.Current.ThingsAt(body.Foot with { Y = levels[n] }, Beside).Any(thing => cut.Holds(thing, In)))
                    yield return $"{Name(body)} in the place";
            }
        }
    }

    /// <summary>Foes hold what they came with, a guest what he plays with, ropes lead to whoever pulls, and what stands in one place is one thing.</summary>
    private static bool Carries(ModelRenderer body, ModelRenderer thing) =>
        thing.GetComponent<CharacterState>() == null && (body.GetComponent<CharacterState>().Alive() is { CharData: not HeroData } || thing.Object.LocalScale.X != thing.Object.LocalScale.Z
            || body.GetComponent<CharacterState>() == null && Vector3.Distance(body.Foot, thing.Foot) < In);

    /// <summary>What casts no shadow is rain, light or water; signs lie on the ground; what sticks to somebody or is carried belongs there, and who has fallen lies where they fell.</summary>
    private static bool IsSeen(ModelRenderer body)
    {
        if (!body.IsActiveAndEnabled || !body.CastsShadow || body.Presence < 1 || body.Tint.A < 1 || !BattleUtil.IsInView(body.Foot) || body.GetComponent<Stuck>() != null || SceneBaseManager.IsCarried(body.Object)
            || body.Model is not { } looks || looks.Name.StartsWith("sign_", StringComparison.Ordinal) || body.GetComponent<CharacterState>().Alive() is { isDie: true, state: not Modestatus.Boss } or { Invisible: true })
            return false;
        for (var above = body.Object.Parent; above != null; above = above.Parent)
        {
            if (above.GetComponent<ModelRenderer>() != null)
                return false;
        }

        return true;
    }

    /// <summary>Who stands, and is drawn elsewhere than just now, slides.</summary>
    private void CountSlides(SceneBaseManager scene)
    {
        foreach (var unit in scene.agents)
        {
            if (unit.GetComponent<ModelRenderer>() is not { } body)
                continue;
            if (stood.TryGetValue(unit, out var before) && unit.IsStanding() && BattleUtil.Flat(unit.Object.Position - before.Own).Length() < Rests)
                slid += BattleUtil.Flat(body.Foot - before.Seen).Length();
            stood[unit] = (unit.Object.Position, body.Foot);
        }
    }

    private void Judge(CharacterState hero, float passed)
    {
        var (low, high, _) = CrowdCount.BoxOf(hero, Camera.Main!);
        if ((low.X + high.X) / 2 is > Aside and < 1 - Aside && low.Y > Buttons && high.Y < Top)
        {
            edgeSince = Time.Seconds;
            return;
        }

        atEdge += passed;
        longest = Math.Max(longest, Time.Seconds - edgeSince);
    }

    private static string Name(ModelRenderer body) => body.GetComponent<CharacterState>().Alive() is not { } unit ? body.Model!.Name : unit == CharacterManager.playerCS ? "hero" : unit.CharData is HeroData ? "friend" : unit.state == Modestatus.Boss ? "guest" : "foe";

    public override string ToString() =>
        $"in each other {any:0.0} s ({string.Join(", ", within.Where(static one => one.Value.Seconds > Worth).OrderByDescending(static one => one.Value.Seconds).Select(static one => $"{one.Key} {one.Value.Seconds:0.0} s from {one.Value.Since * 100:000000} on"))}), slid {slid:0} m as they stood, heroes over each other {covered / Math.Max(seconds, 1):P0}, the player's at the edge {atEdge / Math.Max(seconds, 1):P1} (up to {longest:0.0} s)";
}
