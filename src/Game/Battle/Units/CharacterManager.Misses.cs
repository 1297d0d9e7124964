using Harbour.Engine;

namespace Harbour.Game;

// A press that achieves nothing has an answer: whoever strikes short of somebody hears so.
public sealed partial class CharacterManager
{
    /// <summary>By then a blow has met somebody, or nobody. Foes so near are meant. Whoever has met one so lately sees by themselves why the next one doesn't, and nobody hears it more often than this.</summary>
    private const float HasLandedAfter = 0.6f, MeantWithin = 5, Lately = 1.5f, BetweenMisses = 5;

    /// <summary>So soon after it begins a plain blow arrives.</summary>
    private const float Arrives = 0.35f;

    private float judgedBlowAt = float.MinValue, missToldAt = float.MinValue, vainBlowAt = float.MinValue;
    private CharacterState? struckInVain;

    /// <summary>For who looks it has struck the guest, who is at a game of his own in which it does nothing: it rings on him as it arrives.</summary>
    private void RingInVain(CharacterState hero)
    {
        if (hero.pm!.BlowAt is var blowAt && blowAt > vainBlowAt)
            (vainBlowAt, struckInVain) = (blowAt, StoryRules.IsStory ? SceneBaseManager.GuestStruckInVain(hero) : null);
        if (struckInVain == null || Time.Seconds < blowAt + Arrives)
            return;
        if (hero.MetAt < blowAt && struckInVain.IsStanding())
            struckInVain.Ring(hero);
        struckInVain = null;
    }

    private void TellOfMiss(CharacterState hero)
    {
        if (!StoryRules.IsStory || hero.IsShooter || hero.pm!.BlowAt is var blowAt && (blowAt <= judgedBlowAt || Time.Seconds < blowAt + HasLandedAfter))
            return;
        judgedBlowAt = blowAt;
        if (DeedLine.IsUrgent || hero.MetAt >= blowAt - Lately || Time.Seconds < missToldAt + BetweenMisses || hero.mCurSkillNode is not { site: 0 } blow || IsAtAThing(hero, blow))
            return;
        if (GetAttackTarget(MeantWithin, hero) is { } foe && !BattleUtil.ReachPos(hero, foe, hero.AttackRange + GameLibrary.GetExtendDis(foe)))
            Signs.PointOut(foe.Object);
        else if (GuestInHisTrick(hero, CommandSight) == null || !DeedLine.Remind())
            return;
        missToldAt = Time.Seconds;
    }
}
