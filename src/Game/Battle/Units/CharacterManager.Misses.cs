using Harbour.Engine;

namespace Harbour.Game;

// A press that achieves nothing has an answer: whoever strikes short of somebody hears so.
public sealed partial class CharacterManager
{
    /// <summary>By then a blow has met somebody, or nobody, and what was shot a little later. Whoever is so far beyond its reach is meant. One sign has been seen before the next comes.</summary>
    private const float HasLandedAfter = 0.45f, Flies = 0.3f, MeantBeyond = 4, BetweenMisses = 1.1f;

    /// <summary>So soon after it begins a plain blow arrives.</summary>
    private const float Arrives = 0.35f;

    private float judgedBlowAt = float.MinValue, nextBlowAt = float.MinValue, missToldAt = float.MinValue, vainBlowAt = float.MinValue;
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

    /// <summary>It has met nobody: a ring closes on whom it was meant for, or on what there is to do, and where nobody is the way on leaps to the eye. Each blow is judged, also where the next has begun by then.</summary>
    private void TellOfMiss(CharacterState hero)
    {
        if (!StoryRules.IsStory)
            return;
        if (nextBlowAt <= judgedBlowAt)
            nextBlowAt = hero.pm!.BlowAt;
        if (nextBlowAt <= judgedBlowAt || Time.Seconds < nextBlowAt + HasLandedAfter + (hero.IsShooter ? Flies : 0))
            return;
        judgedBlowAt = nextBlowAt;
        if (DeedLine.IsUrgent || hero.MetAt >= judgedBlowAt || Time.Seconds < missToldAt + BetweenMisses || hero.mCurSkillNode is not { site: 0 } blow || SceneBaseManager.GuestWantsBlowOf(hero) || ThingFor(hero, blow) != null)
            return;
        missToldAt = Time.Seconds;
        if (GetAttackTarget(hero.AttackRange + MeantBeyond, hero) is { } foe && foe.GetComponent<ModelRenderer>() is { IsActiveAndEnabled: true }
            && SceneBaseManager.instance.Alive()?.Sight?.AwaitsAnswerOf(foe) != true)
            Signs.PointOut(foe.Object);
        else if (!DeedLine.Remind())
            SceneUIManager.instance.Alive()?.guideArrow.Alive()?.Leap();
    }
}
