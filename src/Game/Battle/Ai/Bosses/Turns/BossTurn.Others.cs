using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

// Those who come with a turn, as the row that begins it says, and go with it.
internal abstract partial class BossTurn
{
    /// <summary>They are of this share of his level.</summary>
    private const float Level = 0.4f;

    protected readonly List<CharacterState> others = [];

    /// <summary>How many come.</summary>
    protected int InAll => act.brings[0][1];

    /// <summary>All have come, and none of them is left.</summary>
    protected bool AreCalm => others.Count == InAll && others.TrueForAll(static one => !one.IsStanding());

    /// <param name="bears">What each bears, as a share of his health.</param>
    /// <param name="apart">Seconds from one to the next.</param>
    protected void Call(float bears, Func<int, Vector3> place, float apart = Boss_AI.BetweenGuests) =>
        mind.Summon(act.brings[0][0], InAll, MathF.Max(1, guest.CharData!.lvl * Level), bears, place, one =>
        {
            others.Add(one);
            one.OnDead += Leave;
            Join(one);
        }, apart);

    protected virtual void Join(CharacterState one) { }

    protected virtual void Lose(CharacterState one) { }

    private void SendAway()
    {
        foreach (var one in others)
        {
            one.OnDead -= Leave;
            if (one.IsStanding())
                one.GetComponent<Monster_AI>()?.StopMonsterAI();
        }
    }

    private void Leave(CharacterState one)
    {
        one.OnDead -= Leave;
        Lose(one);
    }
}
