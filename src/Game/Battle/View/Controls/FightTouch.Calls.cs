using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

// Heroes who are called for a moment, and healing.
public sealed partial class FightTouch
{
    private const float UsedSummonSeconds = 40, OtherSummonSeconds = 5, InNeedSeconds = 2;

    public void OnSummon(SkillBtnCD? skillBtn, int index, bool b, bool fromKeyboard, Vector2 pos)
    {
        if (CharacterManager.instance.Alive() is not { canControl: true })
            return;
        var hero = HeroToCall(index);
        if (b)
        {
            CancelTp();
            CharacterManager.OrderGiven?.Invoke();
            CancelRiding();
            if (hero is not null)
                Note(ModuleInstructType.Level_ReleaseSummonCli, $"heroIndex: {index}");
        }

        if (hero is null)
            return;
        var key = GetSkillStatusByIndex(index + hero.summonHeroSkillIndex);
        if (b)
            TouchHandler.GetInstance().Touch(key);
        else
            TouchHandler.GetInstance().Release(key);
        if (b)
            DoSummon(index, hero);
    }

    /// <summary>Presses the button of a call.</summary>
    public void InvokeSummon(int index) => OnSummon(null, index, true, false, Vector2.Zero);

    /// <summary>Calls a hero, if the button is ready.</summary>
    public void DoSummon(int index, HeroData? hd)
    {
        if (!IsSummonCanUse(index, hd) || CharacterManager.playerCS.Alive() is not { isDie: false } caller || IsStillHere(caller, hd!))
        {
            GetSummonBtn(index).Alive()?.Refuse();
            return;
        }

        OnTouchBtn?.Invoke(GetSkillStatusByIndex(index));
        caller.Object.GetOrAddComponent<SummonHero>().Summon(hd!, index);
        if (Global.isFightGuide)
        {
            for (var i = FirstSummon; i < FirstSummon + Summons; i++)
                GetSummonBtn(i).Alive()?.StartCd();
            return;
        }

        ReappearSetSummonCD(index);
    }

    /// <summary>They would come, whatever goes on there: else their button is grey.</summary>
    private static bool Comes(HeroData friend) => CanCommand && !IsStillHere(CharacterManager.playerCS!, friend);

    /// <summary>They came, and there was nobody to whom they could do anything: they would come again at once.</summary>
    internal static void OfferCall(int index) => _instance.Alive()?.GetSummonBtn(index).Alive()?.ResetCD(0);

    /// <summary>The first friend would come at once.</summary>
    internal static bool CanCall => _instance.Alive() is { } controls && controls.IsSummonCanUse(FirstSummon, HeroToCall(FirstSummon));

    /// <summary>On the first night buttons are ready again before the guest has left.</summary>
    private static bool IsStillHere(CharacterState caller, HeroData hero) => caller.Summon.Alive() is { Object.Active: true } guest && guest.heroId == hero.id;

    public bool IsSummonCanUse(int index, HeroData? hd) => hd is { id: > 0 } && GetSummonBtn(index) is { isCD: false };

    public void OnRestore(SkillBtnCD? skillBtn, int i, bool b, bool fromKeyboard, Vector2 pos)
    {
        if (b)
            Note(ModuleInstructType.CombatBtn);
        if (CharacterManager.instance.Alive() is { canControl: false } || !CharacterManager.PlayerAlive
            || skillRestore.Alive() is not { } button)
            return;
        if (!Heal(CharacterManager.playerCS!) && b)
            button.Refuse(); // nobody is hurt, or one reads on it until when it waits
    }

    private bool Heal(CharacterState hero)
    {
        if (skillRestore.Alive() is not { isCD: false } button || !hero.Restore(false))
            return false;
        button.StartCd();
        return true;
    }

    /// <summary>The first skills, or all of them, can be used at once.</summary>
    internal void ReadySkills(int count = Skills)
    {
        for (var site = 1; site <= count; site++)
            GetSkillBtn(site).Alive()?.ResetCD(0);
    }

    /// <summary>All that can be pressed is needed at once: skills are ready, and whoever was called before can come again.</summary>
    internal void OfferAll()
    {
        ReadySkills();
        for (var i = FirstSummon; i < FirstSummon + Summons; i++)
        {
            if (GetSummonSlot(i).Alive() is not { IsActiveAndEnabled: true } button || HeroToCall(i) is not { } friend)
                continue;
            var stays = IsStillHere(CharacterManager.playerCS!, friend) ? SummonHero.SecondsOf(friend) - (Time.Seconds - button.UsedAt) : 0;
            button.ResetCD(stays > 0 ? button.CD - stays : 0);
            button.Object.GetOrAddComponent<NewButton>();
        }
    }

    /// <summary>The hero is in need, and has a moment: healing is ready, and one is told.</summary>
    internal void OfferHealing()
    {
        skillRestore.Alive()?.ResetCD(0);
        skillRestore.Alive()?.Object.GetOrAddComponent<NewButton>();
        FirstTimes.Remind("HealNow", static () => _instance.Alive() is { OffersHealing: true });
    }

    /// <summary>After a call its button waits long, and the others that were ready for a moment: a shorter one where every second counts.</summary>
    private void ReappearSetSummonCD(int index)
    {
        for (var i = FirstSummon; i < FirstSummon + Summons; i++)
        {
            if (GetSummonBtn(i).Alive() is not { isCD: false } button || button._jiesuoSprite.Alive() is { Object.Active: true })
                continue;
            button.SetCd(i == index ? UsedSummonSeconds : IsToBreak || HomeBell.IsDance ? InNeedSeconds : OtherSummonSeconds);
            button.StartCd();
        }
    }
}
