using Harbour.Engine;

namespace Harbour.Game;

// Friends hold foes off from a player who strikes from afar. So now and then one of them comes for her, each kind in its own way (Approaches): he glares, the ground shows where, and there he is, past
// everybody. One steps aside, and he is stuck; or a skill stops him before.
public partial class Monster_AI
{
    private const float RushWordsSeconds = 1.6f;

    private Approach? approach;
    private bool isStuck;

    /// <summary>He minds nobody but the hero whom he comes for.</summary>
    internal bool IsRushing => approach != null && !isStuck;

    internal void RushAt(CharacterState hero)
    {
        EndRush();
        TakeTarget(hero);
        thisCs.pm?.Stop(true);
        approach = Approach.Of(thisCs, hero);
        if (hero.IsShooter && FirstTimes.IsNew(nameof(RushAt) + thisCs.GetMobaName()))
            FightWords.Say(Object, TI18N.GetLang("ComesForYou_" + thisCs.GetMobaName()) is { Length: > 0 } own ? own : TI18N.GetLang("ComesForYou"), RushWordsSeconds);
    }

    /// <summary>Once a frame. Tells whether he has no time for anything else.</summary>
    private bool FollowRush()
    {
        if (approach == null)
            return false;
        var canMove = !thisCs.isDie && thisCs.pm is { } motion && GameLibrary.CanControlSwitch(motion);
        if (isStuck ? canMove : !canMove || !IsInCompany)
        {
            EndRush();
            return false;
        }

        if (isStuck)
            return true;
        thisCs.Dye(Hot, 0.5f);
        if (!approach.Play())
            return true;
        if (approach.HasMet)
        {
            EndRush();
            return false;
        }

        LieOpen(thisCs);
        isStuck = true;
        return true;
    }

    /// <summary>The player's bell: he comes for nobody now.</summary>
    internal void HearBell()
    {
        EndRush();
        aiSkillHandler.Stand(true);
    }

    private void EndRush()
    {
        approach?.End();
        (approach, isStuck) = (null, false);
    }

    /// <summary>A skill of whom he comes for stops him, and leaves him stunned.</summary>
    private void StopRush(CharacterState attacker)
    {
        if (!IsRushing || attacker != CharacterManager.Steered || thisCs.LastBlow is not { site: > 0 })
            return;
        EndRush();
        LieOpen(attacker);
    }
}
