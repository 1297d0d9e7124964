using System.Numerics;
using Harbour.Engine;
using Harbour.Game;

namespace Harbour.Client;

/// <summary>For how long heroes are seen standing in somebody or in a thing, and in whom, and the player's hero at the edge of the picture, or friends over each other.</summary>
internal sealed class BodyCount
{
    /// <summary>Who is nearer to somebody than this share of both bodies stands in them.</summary>
    private const float In = 0.75f;

    /// <summary>Longer than this it is seen, and told of from this share of the fight on.</summary>
    private const float Worth = 0.01f;

    /// <summary>The player's hero stands whole within these edges: from side to side, above the buttons and below the upper one.</summary>
    private const float Aside = 0.07f, Buttons = 0.12f, Top = 0.97f;

    /// <summary>Two heroes cover each other who are so near to each other from side to side, and so deep.</summary>
    private const float Side = 0.5f, Deep = 1.2f;

    private readonly Dictionary<string, float> within = [];
    private readonly List<ModelRenderer> near = [];
    private float seconds, lookedAt, any, covered, atEdge, edgeSince, longest;

    public void Look(SceneBaseManager scene, CharacterState steered)
    {
        var passed = Math.Clamp(Time.Seconds - lookedAt, 0, 0.3f);
        lookedAt = Time.Seconds;
        if (Camera.Main is null || UIFubenTaskDialogue.IsOpen || GameLibrary.isBossChuChang)
            return;
        seconds += passed;
        var (isAny, isCovered) = (false, false);
        Judge(steered, passed);
        foreach (var hero in scene.players)
        {
            if (!hero.IsStanding() || hero.GetComponent<ModelRenderer>() is not { IsActiveAndEnabled: true } body || SceneBaseManager.IsCarried(hero.Object) || !BattleUtil.IsInView(body.Foot))
                continue;
            foreach (var friend in scene.players)
            {
                if (friend != hero && friend.IsStanding() && friend.GetComponent<ModelRenderer>() is { IsActiveAndEnabled: true } its && BattleUtil.Flat(its.Foot - body.Foot) is var way)
                    isCovered |= Math.Abs(Vector3.Dot(way, ThirdCamera.Into)) < Deep && Math.Abs(Vector3.Dot(way, Maths.RightOf(ThirdCamera.Into))) < Side;
            }

            ModelRenderer.FindNear(body.Foot, 3, near);
            foreach (var other in near)
            {
                if (other == body || !Bodies.IsSolid(other) || BattleUtil.Flat(other.Foot - body.Foot).Length() > (Bodies.GirthOf(other) + Bodies.GirthOf(body)) * In)
                    continue;
                if (other.GetComponent<CharacterState>().Alive() is { CharData: HeroData } friend && scene.players.IndexOf(friend) is var turn && turn >= 0 && turn < scene.players.IndexOf(hero))
                    continue; // once for each two
                isAny = true;
                var name = $"{(hero == steered ? "hero" : "friend")} in {Name(other, steered)}";
                within[name] = within.GetValueOrDefault(name) + passed;
            }
        }

        any += isAny ? passed : 0;
        covered += isCovered ? passed : 0;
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

    private static string Name(ModelRenderer body, CharacterState steered) => body.GetComponent<CharacterState>().Alive() is not { } unit ? body.Model!.Name : unit == steered ? "hero" : unit.CharData is HeroData ? "friend" : unit.state == Modestatus.Boss ? "guest" : "foe";

    public override string ToString() =>
        $"in each other {any / Math.Max(seconds, 1):P0} ({string.Join(", ", within.Where(one => one.Value > seconds * Worth).OrderByDescending(static one => one.Value).Select(one => $"{one.Key} {one.Value:0.0} s"))}), heroes over each other {covered / Math.Max(seconds, 1):P0}, the player's at the edge {atEdge / Math.Max(seconds, 1):P1} (up to {longest:0.0} s)";
}
