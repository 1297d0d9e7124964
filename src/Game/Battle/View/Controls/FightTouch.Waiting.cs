using System.Globalization;
using Harbour.Engine;

namespace Harbour.Game;

// A press is done now, or answered now. What comes a moment too early is kept for that moment, and what follows the hero's own deed until that has ended: its button shines meanwhile. All else is refused at once, and forgotten. On marked ground those shine that get one off it, and great ones while a boss is out of breath.
public sealed partial class FightTouch
{
    /// <summary>What can't be done within so many seconds is forgotten: by then the fight is another one.</summary>
    internal const float KeepsOrders = 0.8f;

    /// <summary>The same for a blow: that key is pressed again and again.</summary>
    private const float KeepsBlows = 0.35f;

    /// <summary>So few seconds short of ready a great skill doesn't miss its chance. Whoever steers in the first chapters has one for each.</summary>
    private const float NearlyReady = 9, AtOnce = 0.1f, ChanceSeconds = 3;

    /// <summary>Which keys are for such a moment is said so often. The sign over him says to strike.</summary>
    private const string Chance = "OffGuardSkills";
    private const int ChanceTold = 4;

    /// <summary>With so little left of such a moment a skill would miss it: none shines any more.</summary>
    private const float ComesTooLate = 0.6f;

    /// <summary>Within so many seconds whoever steps off red ground stands beside it, and whoever runs up to somebody is near enough.</summary>
    private const float GetsThere = 1.5f;

    /// <summary>Skills that were pressed and are still to come, by place and in their order.</summary>
    private readonly List<int> orders = [];

    private CharacterState? ordered;

    /// <summary>The one that a step off red ground has broken off.</summary>
    private int brokenOff;
    private bool hadChance, wasAway;
    private float keptUntil, blowKeptUntil, orderedAt = float.MinValue;

    /// <summary>The blow of a tap that is still to come.</summary>
    private bool strikesLater;

    /// <summary>The key is held, or a tap hasn't had its blow yet: for both the hero runs to whom they strike.</summary>
    internal static bool WantsBlow => IsPressing || _instance.Alive() is { strikesLater: true };

    /// <summary>Takes a press that comes while the hero is stunned.</summary>
    internal void KeepForLater(SkillBtnCD button)
    {
        if (isLock || !CanCommand || button.isCD || button.skillNode is null || Array.IndexOf(skillBtns, button) is not (>= 0 and < Skills)
            || CharacterManager.playerCS!.pm is not { IsControlFree: false })
        {
            button.Refuse();
            return;
        }

        FightSounds.Say("waits");
        StickOf(button).Alive()?.Forget();
        Order(button.skillNode.site);
    }

    /// <summary>When the player last pressed a skill that could go off.</summary>
    internal float OrderedAt => orderedAt;

    /// <summary>Another skill than this one waits for the hero's hands.</summary>
    internal bool WantsAnother(int site) => orders.Exists(next => next != site && CanCast(next));

    /// <summary>Takes a blow that is wanted while the hero is stunned.</summary>
    internal void KeepBlow()
    {
        if (!isLock && CanCommand)
            (pressedAttackAt, strikesLater) = (Time.Seconds, true);
    }

    /// <summary>The ground under the hero is red, and what waits carries them off it: that breaks off whatever they are about.</summary>
    internal bool IsDodging => CharacterManager.Steered is { } hero && orders.Exists(next => SkillOf(next) is { IsWayOut: true } && CanCast(next)) && EffectBossWarn.IsMarkedFor(hero, hero.Object.Position);

    /// <summary>It has got the player off red ground, unhurt: it is ready again in half of its time, so that whoever is good at it does it again.</summary>
    internal void ReturnDodge()
    {
        for (var site = 1; site <= Skills; site++)
        {
            if (SkillOf(site) is { IsWayOut: true })
                GetSkillBtn(site).Alive()?.Halve();
        }
    }

    private void Order(int site)
    {
        StopOtherWork();
        if (SkillOf(site) is { IsWayOut: true } && CharacterManager.Steered is { } hero)
            EffectBossWarn.Save(hero);

        if (ordered != CharacterManager.playerCS)
            orders.Clear();
        if (!orders.Contains(site))
            orders.Add(site);
        (ordered, orderedAt, keptUntil, brokenOff) = (CharacterManager.playerCS, Time.Seconds, Time.Seconds + KeepsOrders, 0);
    }

    /// <summary>Casts the next skill that was pressed as soon as the hero has their hands free. What can be done from here goes before what they have to come near for.</summary>
    internal void CastNext()
    {
        if (orders.Count == 0)
            return;
        var hub = CharacterManager.GetOrCreate();
        var isLate = Time.Seconds > keptUntil;
        var getsThere = Time.Seconds < orderedAt + GetsThere;
        if (ordered != CharacterManager.playerCS || ordered!.isDie || ordered.pm is not { isAutoMode: false } motion || isLate)
        {
            if (ordered == CharacterManager.Steered)
                orders.ToList().ForEach(GiveUp);
            orders.Clear();
            return;
        }

        orders.RemoveAll(site => GetSkillBtn(site) is not { IsSoonReady: true });
        orders.FindAll(HasNobodyToReach).ForEach(GiveUp);
        if (hub.IsComingToCast || motion.IsControlFree && motion.canSkill && !motion.CanSkillState() || getsThere && orders.Exists(IsLeavingMarks))
            keptUntil = Time.Seconds + KeepsOrders;
        if (!motion.CanSkillState() || !CanCommand || allSkillCD)
            return;
        var next = orders.Find(IsAtHand);
        if (next == 0 && !hub.IsComingToCast)
            next = orders.Find(CanCast);
        if (next == 0 || OnSkill(next) || hub.ComingToCast == next)
            return;
        orders.Remove(next);
        GetSkillBtn(next)!.Refuse(); // a tip says why
    }

    /// <summary>A step off red ground has broken it off before anything came of it: it goes off beside it.</summary>
    internal void GoOnBesideMarks(int site)
    {
        if (CharacterManager.Steered is not { pm.IsControlFree: true } hero || ordered != hero || orders.Contains(site) || EasyTouchMove.instance.Alive() is not { isPress: true } stick || stick.PushedAt < orderedAt)
            return;
        orders.Add(site);
        (brokenOff, keptUntil) = (site, Time.Seconds + KeepsOrders);
    }

    /// <summary>Whoever steps off marked ground does that first, and casts then.</summary>
    private bool IsLeavingMarks(int site) => brokenOff == site ? EffectBossWarn.IsMarkedFor(ordered!, ordered!.Object.Position) : CharacterManager.StepsOffMarks(ordered!, orderedAt);

    /// <summary>Its moment hasn't come, or the hero hasn't come near enough for it: it isn't spent, and one hears why.</summary>
    internal void GiveUp(int site)
    {
        orders.Remove(site);
        if (GetSkillBtn(site) is not { isCD: false } button || CharacterManager.Steered is not { } hero)
            return;
        if (hero.pm is { IsControlFree: true }) // else one sees why
            CharacterManager.SayWhy(hero);
        button.Refuse();
    }

    /// <summary>It has gone off where nobody was in reach any more: it isn't spent.</summary>
    internal void GiveBack(int site, CharacterState hero)
    {
        const float justNow = 3;
        GetSkillBtn(site).Alive()?.GiveBack(justNow);
        if (SkillOf(site) is { } skill && !CharacterManager.IsAtAThing(hero, skill))
            CharacterManager.ShowWhom(hero);
    }

    /// <summary>A skill for foes that has met nobody isn't spent: neither one for a guest who flies off or hides before it comes down, nor one from which all have stepped aside.</summary>
    private void ReturnMissed()
    {
        const float works = 3.5f;
        var isAway = CharacterManager.IsSteered && GameLibrary.bossBlood.Alive()?.Boss.Alive() is { Invincible: true };
        if (CharacterManager.Steered is { } hero)
        {
            for (var site = 1; site <= Skills; site++)
            {
                if (SkillOf(site) is not { } skill || GetSkillBtn(site) is not { isCD: true } button || !CharacterManager.IsOnlyForFoes(skill))
                    continue;
                if (isAway && !wasAway)
                    button.GiveBack(MathF.Min(works, Time.Seconds - hero.MetAt));
                else if (button.HasJustWorked && button.UsedAt > CharacterManager.GetOrCreate().TookOverAt && CharacterManager.HasMetNobody(hero, skill, button.UsedAt))
                    button.ComeBack();
            }
        }

        wasAway = isAway;
    }

    private static bool HasNobodyToReach(int site) => SkillOf(site) is { } skill && CharacterManager.HasNobodyToReach(skill);

    private bool CanCast(int site) => CanSkill(site) && (SkillOf(site) is { IsWayOut: true } || !IsLeavingMarks(site));

    private bool IsAtHand(int site) => CanCast(site) && SkillOf(site) is { } skill && !CharacterManager.GetOrCreate().HasToCome(skill);

    /// <summary>A tap during another deed, or on the way to a foe, is a blow as soon as the hero can strike.</summary>
    private void StrikeNext()
    {
        if (!strikesLater)
            return;
        var hub = CharacterManager.GetOrCreate();
        if (hub.IsComingToStrike || hub.IsComingToAThing || orders.Count > 0 || CharacterManager.playerCS.Alive()?.pm is { IsControlFree: true } own && own.CheckPlayerSkillState())
            blowKeptUntil = Time.Seconds + KeepsBlows;
        strikesLater = !isPressedAttack && CanCommand && CharacterManager.playerCS!.pm is { isAutoMode: false } motion && !(HasStruck(motion) && motion.HasBlowBegun)
            && Time.Seconds < MathF.Max(blowKeptUntil, pressedAttackAt + KeepsBlows);
        if (!strikesLater)
        {
            ReleaseAttack();
            if (!isPressedAttack && CharacterManager.playerCS.Alive()?.pm is { IsControlFree: false })
                Refusal.Begin(attack!);
        }
        else if (!hub.IsComingToStrike && !HasStruck(CharacterManager.playerCS!.pm!)) // else each picture would be a new press, and a tap a long way
            Strike();
    }

    private IEnumerable<SkillBtnCD> GreatSkills => skillBtns[(Cheer.FirstGreatSkill - 1)..Skills].OfType<SkillBtnCD>()
        .Where(button => button != null && button.skillNode is not null && !comesLater[button.index - 1]);

    /// <summary>The steered hero could cast a great skill now.</summary>
    internal static bool HasGreatSkill => _instance.Alive() is { } controls && controls.GreatSkills.Any(static button => button.CD < AtOnce);

    /// <summary>There is a skill to press.</summary>
    internal static bool HasReadySkill => _instance.Alive() is { } controls && controls.skillBtns.Take(Skills).Any(button => button.Alive() is { skillNode: not null, isCD: false } && !controls.comesLater[button!.index - 1]);

    /// <summary>A boss is off guard. If no great skill is ready, the one that nearly is becomes so. Who hasn't used such a moment yet, or has a star to win by it, is told what it is for.</summary>
    private void TakeChance()
    {
        var great = GreatSkills.ToArray();
        if (Array.TrueForAll(great, static button => button.isCD) && great.MinBy(static button => button.CD) is { } next && (next.CD <= NearlyReady || StoryRules.IsPlayed))
            next.ResetCD(0, GameLibrary.bossBlood.Alive()?.Boss);
        var ready = Ready();
        var isForStar = SceneBaseManager.instance.Alive() is { WantsSpot: true };
        if (ready.Length > 0 && CharacterManager.IsSteered && (isForStar || !DeedLine.IsShown && !SceneBaseManager.GuestBeginsWithTrick && !SceneBaseManager.GuestLiesLow && FirstTimes.Wants(Chance) && FirstTimes.IsNew(Chance, ChanceTold)))
            DeedLine.Begin(new ShortDeed(string.Format(CultureInfo.InvariantCulture, TI18N.GetLang(isForStar ? "OffGuardStar" : Chance), ready), ChanceSeconds, () => IsUsed() || hadChance && Ready() == ready, isDone: IsUsed));

        bool IsUsed() => Array.Exists(great, static button => button != null && Time.Seconds < button.UsedAt + AtOnce);

        string Ready() => string.Join(" / ", GreatSkills.Where(static button => button.CD < AtOnce).Select(static button => button.index)); // as it was said: whoever has used one reads no more of it
    }

    private void CarryOutWaiting()
    {
        var hero = CharacterManager.playerCS.Alive();
        ReturnMissed();
        CastNext();
        StrikeNext();
        ShowWaiting(hero);
    }

    /// <summary>A boss gathers strength for a blow that is to be broken off.</summary>
    private static bool IsToBreak => CharacterManager.IsSteered && GameLibrary.bossBlood.Alive()?.Boss.Alive() is { IsWindingUp: true };

    /// <summary>Something forbids it, or it flies to somebody and nobody is there. While the hero is only knocked about it stays as it is: a press waits for them.</summary>
    private static bool IsOff(SkillBtnCD button) => (!button.IsEnabled || button.skillNode is { } skill && HasNobodyToReach(skill.site)) && CharacterManager.playerCS.Alive()?.pm is not { IsControlFree: false };

    /// <summary>Until then a skill is what is asked for.</summary>
    private float offeredUntil = float.MinValue;

    /// <summary>What only carries the hero off opens nothing.</summary>
    private bool IsOffered(SkillNode skill) => Time.Seconds < offeredUntil && !skill.IsWayOut;

    /// <summary>The key that is the answer shines, until one gives it, and never while a press would come too soon: a pink arrow stands over it while one stands over somebody in reach.</summary>
    private static void ShowBlow(AttackBtn attack, bool hasToWait)
    {
        const float given = 0.8f;
        var isGuestOpen = GameLibrary.bossBlood.Alive()?.Boss.Alive() is { isDie: false, IsOpen: true };
        var asks = !hasToWait && !GameLibrary.isBossChuChang && Time.Seconds > PressedAt + given && (isGuestOpen || !SceneBaseManager.IsBlowTooSoon);
        var isOpen = asks && CharacterManager.Steered is { } hero && (isGuestOpen || Opening.Next(hero, hero.TargetRange) != null);
        attack.ShowAsked(asks && (isOpen || CharacterManager.IsBlowAsked), isOpen);
        attack.StepBack(Camera.Main is { WayOff.IsWanted: true } && !DeedLine.IsAboutRed);
    }

    private void ShowWaiting(CharacterState? hero)
    {
        var isOnMark = CharacterManager.Steered is { } steered && EffectBossWarn.Awaits(steered);
        var isChance = CharacterManager.IsSteered && GameLibrary.bossBlood.Alive()?.Boss.Alive() is { IsOpen: true } open && open.GetComponent<Boss_AI>() is not { OpenFor: < ComesTooLate };
        (var isNew, hadChance) = (isChance && !hadChance, isChance);
        if (isNew)
            TakeChance();
        var isToBreak = IsToBreak;
        var isWatched = GameLibrary.bossBlood.Alive()?.Boss.Alive()?.GetComponent<Boss_AI>().Alive() is { IsWatching: true }; // what waits mustn't ask for a press that goes wrong
        var canLeave = isOnMark && CharacterManager.Steered is { pm.IsControlFree: true } free && EffectBossWarn.CanBeLeft(free); // who lies there is told nothing that can't be done yet
        var sockets = Object.Find("Sockets").Alive()?.Children;
        for (var i = 0; i < Skills; i++)
        {
            if (skillBtns[i].Alive() is not { skillNode: { } skill } button)
                continue;
            var saves = !button.isCD && canLeave && skill.IsWayOut;
            ChangeColorGray.Instance.ChangeSpriteColor(button.IconSprite, !IsOff(button));
            if (sockets?.ElementAtOrDefault(i)?.GetComponent<Sprite>() is { } socket && socket.Grey != IsOff(button))
                ChangeColorGray.Instance.ChangeUIToGray(socket.Object, !IsOff(button));
            button.IsComing = button.isCD && IsStillToCome(skill.site);
            var waits = orders.Contains(skill.site);
            button.IsOrdered = button.IsComing || waits;
            button.ShowWaiting(!IsTaken(button.index) && (waits && !isWatched || saves || !button.isCD && (isChance && skill.site >= Cheer.FirstGreatSkill || isToBreak || IsOffered(skill))));
        }

        if (attack != null)
            ShowBlow(attack, isOnMark || isWatched);
        if (skillRestore != null)
            skillRestore.ShowWaiting(hero != null && hero.HasBreather && hero.canRestore());
        for (var i = FirstSummon; i < FirstSummon + Summons; i++)
        {
            if (GetSummonSlot(i).Alive() is not { } button)
                continue;
            button.ShowWaiting(isToBreak && !button.isCD);
            ChangeColorGray.Instance.ChangeSpriteColor(button.IconSprite, HeroToCall(i) is not { } friend || Comes(friend));
        }
    }
}
