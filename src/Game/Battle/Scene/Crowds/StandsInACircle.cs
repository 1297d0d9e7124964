using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// They have learned: in a circle nobody is the last one. There they march, each behind the next. Whoever pushes one has them all fall over, and the last falls on the first, who has only
/// just got up again: so it goes round and round.
/// </summary>
internal sealed class StandsInACircle : CrowdAct
{
    /// <summary>Between two of them, and how far they march in a second.</summary>
    private const float Gap = 1.35f, Pace = 0.8f;

    /// <summary>Each knocks over the next after so long. They are up again before it comes round, but for the last time.</summary>
    private const float Next = 0.15f, Lies = 0.7f, LiesAtLast = 3.2f, Costs = 0.2f, Left = 0.15f;

    private const int Rounds = 3;
    private const float SaysEvery = 3.4f, Tall = 1.45f;

    private Vector3 middle;
    private float turned;

    protected override string Tip => "NobodyIsLast";

    protected override int Least => 4;

    private float Wide => Crowd.Count * Gap / (2 * MathF.PI);

    protected override void Begin()
    {
        middle = Middle;
        Grow(Crowd, Tall);
        WearOak(Crowd);
        for (var n = 0; n < Crowd.Count; n++)
            Put(Crowd[n], middle + Out(n) * Wide);
    }

    protected override void Play(CharacterState hero)
    {
        turned += Pace / Wide * Time.Delta;
        for (var n = 0; n < Crowd.Count; n++)
        {
            Station(Crowd[n], middle + Out(n) * Wide);
            Crowd[n].pm?.RotateTo(Crowd[n].Object.Position + Along(n));
        }

        if (Speaks(SaysEvery))
            Say(Nearest(Crowd), "NowNobodyIsLast");
    }

    protected override void Struck(CharacterState one, CharacterState hero)
    {
        var first = Crowd.ToList().IndexOf(one);
        // Each falls on the one before.
        CharacterState[] falling = [.. Crowd.Take(first + 1).Reverse(), .. Crowd.Skip(first + 1).Reverse()];
        Decide((Rounds - 1) * falling.Length * Next + LiesAtLast); // before the first of them would get up
        for (var n = 0; n < falling.Length; n++)
        {
            var (next, to) = (falling[n], Along(first - n));
            Station(next, next.Object.Position);
            next.Keeps = Left;
            next.CallLater(() => Rolling.Startle(next), n * Next);
            for (var round = 1; round <= Rounds; round++)
            {
                var isLast = round == Rounds;
                next.CallLater(() => Toppled.Begin(next, to, isLast ? LiesAtLast : Lies, () => Land(next, hero, isLast)), ((round - 1) * falling.Length + n) * Next);
            }
        }

        one.CallLater(() => Say(one, "NotAgain", 2), falling.Length * Next);
        one.CallLater(() => Say(falling[^1], "WhoBeganThis", 2.5f), Rounds * falling.Length * Next);
    }

    /// <summary>Nobody has to go round after them once more.</summary>
    protected override void Finish(CharacterState hero)
    {
        foreach (var one in Crowd.ToArray())
            Calm(one, hero);
        End();
    }

    private static void Land(CharacterState one, CharacterState hero, bool isLast)
    {
        if (!one.IsStanding())
            return;
        one.Hp((int)(one.maxHp * Costs), HUDType.DamagePlayer, true, hero, false);
        if (!isLast)
            return;
        one.Keeps = 0;
        one.AddStatesOf(Rolling.Covered, hero);
    }

    private Vector3 Out(int n) => Around(turned - n * 2 * MathF.PI / Crowd.Count);

    /// <summary>Where that one looks: at the back of the one before.</summary>
    private Vector3 Along(int n) => Vector3.Cross(Vector3.UnitY, Out(n));
}
