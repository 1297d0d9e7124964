using Harbour.Engine;

namespace Harbour.Game;

// Nobody waits for ever for a hero who has walked away.
internal abstract partial class BossTurn
{
    /// <summary>So far from the middle of his floor they have left him, unless the turn itself wants them there.</summary>
    private const float Gone = 6.5f, Wanted = 3;

    /// <summary>So soon a friend calls them, for he isn't in the picture; then he throws a rock after them every few seconds until they come.</summary>
    private const float Calls = 1.5f, Throws = 4, CallSeconds = 2, RockSize = 0.8f, RockCosts = 0.1f;

    private float goneSince, throwsAt;

    /// <summary>Whoever plays has left him alone: he does nothing that nobody sees.</summary>
    protected bool IsLeft => goneSince > 0;

    /// <summary>Asked in each picture.</summary>
    internal void CallBack()
    {
        if (mind.IsChasing || !StoryRules.IsStory || CharacterManager.Steered is not { isDie: false } hero || Between(hero.Object.Position, mind.MiddleOfFloor) < Gone
            || Between(hero.Object.Position, guest.Object.Position) < Gone || Beckons.Alive() is { } wanted && Between(hero.Object.Position, wanted.Position) < Wanted)
        {
            goneSince = 0;
            return;
        }

        if (goneSince == 0)
            (goneSince, throwsAt) = (Time.Seconds, Time.Seconds + Calls);
        if (Time.Seconds < throwsAt)
            return;
        throwsAt = Time.Seconds + Throws;
        if (Time.Seconds > goneSince + Throws)
            ComeBackAt(hero, hero.maxHp * RockCosts, "plain_rock", RockSize);
        else if (Friends.MinBy(friend => Between(friend.Object.Position, hero.Object.Position)) is { } nearest)
            FightWords.Say(nearest.Object, TI18N.GetLang("GuestIsLeft"), CallSeconds);
    }
}
