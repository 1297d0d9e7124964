using Harbour.Engine;

namespace Harbour.Game;

// Whoever leaves red ground at the last moment, unhurt, has their skills ready sooner: a spark flies from the hero to each that still rests. So who dodges late strikes back hard.
public sealed partial class FightTouch
{
    /// <summary>So many seconds sooner. Several marks that come down together are left with one step.</summary>
    private const float Sooner = 5, OneDodge = 1;

    /// <summary>Whoever is hit so shortly after it hasn't got away.</summary>
    private const float IsUnhurt = 0.2f;

    private float dodgedAt = float.MinValue;

    /// <param name="health">What the hero had before it came down.</param>
    internal void WakeSkills(int health)
    {
        if (Time.Seconds < dodgedAt + OneDodge || CharacterManager.Steered is not { } hero)
            return;
        dodgedAt = Time.Seconds;
        CallLater(() =>
        {
            if (hero != CharacterManager.Steered || hero.isDie || hero.currentHp < health || HUDAndHPBarManager.IsHeroStruck || !GameLibrary.CanControlSwitch(hero.pm)) // a bite of cake hides what a hit has cost, and who is thrown pays a moment later
                return;
            if (!OneStep.IsCounting && !SceneBaseManager.GuestWantsSteps(hero)) // who isn't where they are wanted hasn't got away yet
                HUDAndHPBarManager.PraiseStep(hero, TI18N.GetLang("JustInTime"));
            SceneBaseManager.instance.Alive()?.NoteDodge(hero);
            var resting = skillBtns.Take(Skills).OfType<SkillBtnCD>().Where(button => button.isCD && button.skillNode is { IsWayOut: false } && !IsTaken(button.index)).ToArray();
            foreach (var button in resting)
                button.Wake(Sooner, hero);
            if (resting.Length > 0)
                FightSounds.Say("skill-wakes");
        }, IsUnhurt);
    }
}
