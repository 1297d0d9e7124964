using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// Grandad Boom has told them to hold still, and they do, whatever comes down. He aims at whoever steers, so whoever stands beside them and steps away has it fall on them.
/// </summary>
/// <param name="hidesBehind">They have learned: he never hits what he aims at. So they stand behind the player's hero, wherever that is.</param>
internal sealed class StandsAtAttention(bool hidesBehind) : CrowdAct
{
    /// <summary>In ranks of so many, so far apart; behind somebody only two have room.</summary>
    private const int Rank = 4, Pair = 2;

    private const float Gap = 1.05f, Close = 0.65f, Begins = 0.95f, SaysEvery = 3.6f;

    private Vector3 middle, way;

    protected override SceneObject? Goal => null;

    protected override string? Tip => hidesBehind ? null : "MeetsEverybody";

    protected override void Begin()
    {
        (middle, way) = (Middle, Ahead);
        foreach (var one in Crowd)
            one.Keeps = 0;
        if (!hidesBehind)
            Stand(Put);
    }

    protected override void Play(CharacterState hero)
    {
        if (hidesBehind && IsSeen)
            middle = hero.Object.Position;
        if (!hidesBehind || IsSeen)
            Stand(Station);
        foreach (var one in Crowd)
            one.pm?.RotateTo(one.Object.Position + (hidesBehind ? way : -way));
        if (Speaks(SaysEvery))
            Say(Nearest(Crowd), (hidesBehind ? "SafestPlace" : "HoldStill") + Spoken % 2);
    }

    /// <summary>Who is left closes the ranks.</summary>
    private void Stand(Action<CharacterState, Vector3> at)
    {
        var (wide, gap, begins) = hidesBehind ? (Pair, -Close, -Begins) : (Rank, Gap, -Gap);
        for (var n = 0; n < Crowd.Count; n++)
            at(Crowd[n], middle + Maths.RightOf(way) * ((n % wide - (wide - 1) / 2f) * MathF.Abs(gap)) + way * (begins + n / wide * gap));
    }
}
