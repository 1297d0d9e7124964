using System.Globalization;
using Harbour.Engine;

namespace Harbour.Game;

// Commands that can't be carried out yet wait for their moment, and their buttons show it: healing for a quiet moment, a skill for the
// end of a stun or of the movement in which the hero is, or until the hero is near enough. On marked ground those shine that get one off it, and great ones while a boss is out of breath.
public sealed partial class FightTouch
{
    /// <summary>A skill that was pressed during a stun is forgotten after so many seconds: by then the fight is another one.</summary>
    private const float KeepsSkill = 2;

    /// <summary>In the midst of another skill it is kept for that one's end; the longest take about as long.</summary>
    private const float KeepsNext = 6;

    /// <summary>So few seconds short of ready a great skill doesn't miss its chance.</summary>
    private const float NearlyReady = 6, AtOnce = 0.1f, ChanceSeconds = 3;

    private CharacterState? healsLater, castsLater;
    private int keptSkill;
    private bool hadChance;
    private float keptUntil;
    private Label? whenToHeal;
    private FightLine? chanceTold;

    /// <summary>Takes a press that comes while the hero is stunned.</summary>
    internal void KeepForLater(SkillBtnCD button)
    {
        if (isLock || !CanCommand || button.isCD || button.skillNode is null || Array.IndexOf(skillBtns, button) is not (>= 0 and < Skills)
            || CharacterManager.playerCS!.pm is not { IsControlFree: false })
            return;
        FightSounds.Say("waits");
        (castsLater, keptSkill, keptUntil) = (CharacterManager.playerCS, button.skillNode.site, Time.Seconds + KeepsSkill);
    }

    /// <summary>A skill was pressed that can't follow yet.</summary>
    private void KeepNext(int index)
    {
        if (CanSkill(index) && CharacterManager.playerCS.Alive() is { pm: { isRiding: false } motion } hero && !motion.CanSkillState())
            (castsLater, keptSkill, keptUntil) = (hero, index, Time.Seconds + KeepsNext);
    }

    /// <summary>A boss is off guard. If no great skill is ready, the one that nearly is becomes so. Who hasn't used such a moment yet is told what it is for.</summary>
    private void TakeChance()
    {
        var great = skillBtns[(Cheer.FirstGreatSkill - 1)..Skills].OfType<SkillBtnCD>().Where(button => button != null && button.skillNode is not null && !comesLater[button.index - 1]).ToArray();
        if (Array.TrueForAll(great, static button => button.isCD) && great.MinBy(static button => button.CD) is { CD: <= NearlyReady } next)
            next.ResetCD(0);
        var ready = string.Join(" / ", great.Where(static button => button.CD < AtOnce).Select(static button => button.index));
        var lesson = ready.Length == 0 ? "OffGuard" : "OffGuardSkills";
        chanceTold = FirstTimes.Remind(lesson, string.Format(CultureInfo.InvariantCulture, TI18N.GetLang(lesson), ready), ChanceSeconds);
    }

    private void CarryOutWaiting()
    {
        var hero = CharacterManager.playerCS.Alive();
        if (healsLater != null && (healsLater != hero || hero.isDie || hero.currentHp >= hero.maxHp || Heal(hero)))
            healsLater = null;
        if (castsLater != null && (castsLater != hero || hero.isDie || Time.Seconds > keptUntil))
            castsLater = null;
        if (castsLater != null && CanSkill(keptSkill) && hero!.pm?.CanSkillState() == true)
        {
            castsLater = null;
            OnSkill(keptSkill);
        }

        ShowWaiting(hero);
    }

    /// <summary>Healing needs five quiet seconds: the cover runs out with them, and says how many are left once they have begun or the player waits for them.</summary>
    private void ShowQuiet(float left)
    {
        const float begun = 0.5f;
        if (whenToHeal != null)
            whenToHeal.Text = healsLater != null || left < CharacterState.SecondsOfFight - begun ? NumberText.Of(Math.Max(1, (int)MathF.Ceiling(left))) : "";
        if (skillRestore.Alive()?.CantUseSprite is { } cover && cover != null)
            cover.Fill = left > 0 ? left / CharacterState.SecondsOfFight : 1;
    }

    /// <summary>A boss gathers strength for a blow that skills and friends break off.</summary>
    private static bool IsToBreak => CharacterManager.IsSteered && GameLibrary.bossBlood.Alive()?.Boss.Alive() is { IsWindingUp: true };

    private void ShowWaiting(CharacterState? hero)
    {
        var coming = CharacterManager.instance.Alive()?.ComingToCast ?? 0;
        var isOnMark = CharacterManager.Steered is { } steered && EffectBossWarn.IsMarkedFor(steered, steered.Object.Position);
        var isChance = CharacterManager.IsSteered && GameLibrary.bossBlood.Alive()?.Boss.Alive() is { IsOpen: true };
        if (isChance && !hadChance)
            TakeChance();
        if (!isChance || isOnMark)
            chanceTold?.End(); // to strike now would be the wrong advice
        hadChance = isChance;
        var isToBreak = IsToBreak;
        for (var i = 0; i < Skills; i++)
        {
            if (skillBtns[i].Alive() is { skillNode: { } skill } button)
                button.ShowWaiting(skill.site == coming || castsLater != null && skill.site == keptSkill
                    || !button.isCD && (isOnMark && skill.IsWayOut || isChance && skill.site >= Cheer.FirstGreatSkill || isToBreak));
        }

        if (skillRestore != null)
            skillRestore.ShowWaiting(healsLater != null || hero != null && hero.HasBreather && hero.canRestore());
        for (var i = FirstSummon; i < FirstSummon + Summons; i++)
            GetSummonSlot(i).Alive()?.ShowWaiting(isToBreak && GetSummonSlot(i) is { isCD: false });
        ShowQuiet(QuietIn);
    }
}
