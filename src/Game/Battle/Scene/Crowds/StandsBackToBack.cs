using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Nobody shall get behind them again: they stand in a ring, back to back, and lean on each other. Whoever pushes one has all of them fall outwards, like a flower that opens. Then they have had enough of school.</summary>
internal sealed class StandsBackToBack : CrowdAct
{
    private const float Tall = 1.7f, Room = 0.25f, Close = 0.14f, Leans = 0.035f, Next = 0.07f, Lies = 2.6f, Costs = 0.4f, SaysEvery = 3.5f;

    /// <summary>Nobody goes home before the end of a break.</summary>
    private const float Break = 4.2f;

    private readonly List<CharacterState> ring = [];
    private Vector3 middle;
    private bool isOut;

    protected override string Tip => "PushOneOfTheRing";

    protected override int Least => 3;

    private float Wide => Room + Close * ring.Count;

    /// <summary>At break time nobody leans on anybody, nor goes home by himself.</summary>
    public override void Use(Vector3 place)
    {
        if (!IsDecided && CharacterManager.Steered is { } hero && Crowd.Count > 0)
            Struck(Nearest(Crowd)!, hero);
        Decide(Break);
    }

    protected override void Begin()
    {
        middle = Middle;
        ring.AddRange(Crowd);
        Grow(ring, Tall);
        foreach (var one in Crowd)
            Put(one, middle + WayOf(one) * Wide);
    }

    protected override void Play(CharacterState hero)
    {
        foreach (var one in Crowd)
        {
            one.pm?.RotateTo(one.Object.Position + WayOf(one));
            Lean(one, WayOf(one), -Leans);
        }

        if (Speaks(SaysEvery))
            Say(Nearest(Crowd), Spoken == 0 ? "NobodyBehindUs" : "LeanOnMe");
    }

    protected override void Struck(CharacterState one, CharacterState hero)
    {
        var first = ring.IndexOf(one);
        Decide(ring.Count / 2 * Next + Lies);
        ThirdCamera.instance.Alive()?.DoShake(1);
        foreach (var other in Crowd.ToArray())
        {
            // Round both ways, until the last ones lie opposite.
            var far = Math.Abs(ring.IndexOf(other) - first);
            other.CallLater(() => Toppled.Begin(other, WayOf(other), Lies, () => Daze(other, hero, Costs)), Math.Min(far, ring.Count - far) * Next);
        }

        Say(one, "WhoHeldUs", 2.5f);
    }

    /// <summary>Nobody has to run after the last of them.</summary>
    protected override void Finish(CharacterState hero)
    {
        if (isOut)
            return;
        isOut = true;
        Say(Nearest(Crowd), "SchoolIsOut", 2.5f);
        foreach (var one in Crowd)
        {
            Free(one);
            GoesHome.Begin(one, hero);
        }
    }

    protected override void OnEnd()
    {
        if (IsDecided)
            return;
        foreach (var one in Crowd)
            Lean(one, WayOf(one), 0);
    }

    private Vector3 WayOf(CharacterState one) => Around(2 * MathF.PI * ring.IndexOf(one) / ring.Count);
}
