using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Grandad Boom has told them to hold still, and they do, whatever comes down. He aims at whoever steers, so whoever stands among them and steps away has it fall on them.</summary>
internal sealed class StandsAtAttention : CrowdAct
{
    /// <summary>In ranks of so many, so far apart.</summary>
    private const int Rank = 4;

    private const float Tall = 1.75f, Gap = 1.5f, SaysEvery = 3.6f;

    private Vector3 middle, way;

    /// <summary>One steps aside anyway, and sees whom it meets.</summary>
    protected override string? Tip => null;

    public override int AtMost => 8;

    protected override void Begin()
    {
        (middle, way) = (Middle, Ahead);
        Grow(Crowd, Tall);
        WearColours();
        foreach (var one in Crowd)
            one.Keeps = 0;
        Stand(Put);
    }

    protected override void Play(CharacterState hero)
    {
        Stand(Station);
        foreach (var one in Crowd)
            one.pm?.RotateTo(one.Object.Position - way);
        if (Speaks(SaysEvery))
            Say(Nearest(Crowd), "HoldStill" + Spoken % 2);
    }

    /// <summary>Who is left closes the ranks.</summary>
    private void Stand(Action<CharacterState, Vector3> at)
    {
        for (var n = 0; n < Crowd.Count; n++)
            at(Crowd[n], middle + InRanks(n, Rank, Gap, way));
    }
}
