using System.Globalization;
using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// A battle with the player's team of up to three. They fight together, one steered and the others by themselves; or one at a time,
/// the others waiting off the field.
/// </summary>
public abstract partial class HeroTeamScene : SceneBaseManager
{
    private const int WaitsText = 102010, RestsText = 102012;

    /// <summary>The team in the order of the line-up.</summary>
    public List<CharacterState> mCurHero = [];

    /// <summary>The place of the hero whom the player steers.</summary>
    public int mControPlayert;
    public DungeonHeroFightType heroFightType;

    /// <summary>Seconds until nobody is fighting any more.</summary>
    public float breakoffAttack;

    /// <summary>Somebody has just been struck.</summary>
    internal void NoteFight() => breakoffAttack = CharacterState.SecondsOfFight;

    /// <summary>Seconds since anybody was struck; five at most.</summary>
    internal float SinceBlow => CharacterState.SecondsOfFight - breakoffAttack;

    /// <summary>The icon at the edge of the screen; none where nobody watches.</summary>
    public UIDungeonHeroIcon? IconOf(CharacterState unit) =>
        UIManyPeople.instance.Alive() is { } strip && mCurHero.IndexOf(unit) is >= 0 and var at ? strip.mAllHeroIcon.ElementAtOrDefault(at) : null;

    public int GetMCurHeroNotDieCount() => mCurHero.Count(static hero => !hero.isDie);

    public int GetIndex(long heroId)
    {
        for (var i = 0; i < mCurHero.Count; i++)
        {
            if (mCurHero[i].heroId == heroId)
                return i;
        }

        return 0;
    }

    public override void ShowHealth(CharacterState unit)
    {
        base.ShowHealth(unit);
        IconOf(unit).Alive()?.RefreshHPBar(unit.hpPercent);
    }

    public override void SetMainPlayerAutoFight(bool isAuto)
    {
        ShareForce(isAuto);
        if (Steered?.GetComponent<BasePlayerAI>() is not { } mind)
            return;
        mind.Enabled = isAuto;
        Steered.GetComponent<ITeamMind>()?.SetMainPlayerAutoFight(isAuto);
    }

    /// <summary>All on whom the player's hero fights.</summary>
    public override void SetAISetFire()
    {
        if (Steered?.attackTarget is { } target && target != null)
            ForCompanions(mind => mind.SetTarget(target));
    }

    /// <summary>All to the player's hero.</summary>
    public override void SetClump()
    {
        CharacterManager.GetOrCreate().SetAssembleOrderState(mCurHero, true);
        ForCompanions(static mind => mind.Assemble());
    }

    protected override bool HasTeam => true;

    protected override bool IsInFight => breakoffAttack > 0;

    private GearDeeds Deeds => field ??= new GearDeeds(this);

    private GrownSkills Grown => field ??= new GrownSkills(this);

    internal HelpingHand Hand => field ??= new HelpingHand(this);

    internal HomeBell Bell => field ??= new HomeBell(this);

    private HeroWays Ways => field ??= new HeroWays();

    /// <summary>The player has used a skill, by its place.</summary>
    internal void NoteCast(int site)
    {
        Grown.OnCast(site);
        Deeds.OnCast(site);
    }

    internal override bool Shelters(SkillNode skill) => Deeds.Shelters(skill);

    public override float WorthOf(CharacterState struck, CharacterState? attacker, SkillNode blow) => Deeds.WorthOf(attacker, struck, blow) * Ways.WorthOf(struck, attacker, blow);

    /// <summary>All of the team are on the field; else those wait whom the player doesn't steer.</summary>
    protected bool AreTogether { get; private set; }

    /// <summary>How this battle's heroes keep together: an <see cref="ITeamMind"/>.</summary>
    protected virtual BasePlayerAI MindOf(CharacterState hero) => hero.Object.GetOrAddComponent<Player_ManyPeopleAI>();

    protected CharacterState? Steered => mCurHero.ElementAtOrDefault(mControPlayert);

    /// <summary>Brings the line-up onto the field.</summary>
    protected void CreateTeam()
    {
        heroFightType = Global.heroFightType;
        AreTogether = heroFightType == DungeonHeroFightType.Three;
        mCurHero = CreateMainHeros(-1);
        if (mCurHero is not [var first, ..])
            return;
        for (var i = 1; i < mCurHero.Count; i++)
        {
            mCurHero[i].Object.Position = Near(first.Object.Position + new Vector3(i == 1 ? 0.5f : -0.5f, 0, -1));
            if (!AreTogether)
                SendToBench(mCurHero[i]);
        }

        Muster();
        if (CharacterManager.GetOrCreate().autos is [var way, ..])
            first.Object.FaceTo(way.Position);
    }

    /// <summary>All of <see cref="mCurHero"/> fight together, wherever they stand.</summary>
    protected void MusterTogether()
    {
        (heroFightType, AreTogether) = (DungeonHeroFightType.Three, true);
        Muster();
    }

    /// <summary>One more joins a fight.</summary>
    protected void Enlist(CharacterState hero)
    {
        mCurHero.Add(hero);
        Watch(hero);
        ShowHero(mCurHero.Count - 1);
        ShareRoles();
    }

    protected override void OnFrame()
    {
        LookForLead();
        ShareTurns();
        SendSomebody();
        LookForCalls();
        Deeds.Look();
        Grown.Look();
        Ways.Look();
        Hand.Look();
        Bell.Look();
        if (breakoffAttack > 0)
            breakoffAttack -= Time.Delta;
        if (SecondsUntilReturn > 0 && UIManyPeople.instance.Alive() is { } strip && strip.IsCanReborn != IsQuiet)
            strip.IsCanReborn = IsQuiet;
    }

    private static Vector3 Near(Vector3 place) => Navigation.Nearest(place, out var ground, 3, Navigation.WalkMask) ? ground : place;

    /// <summary>The place in the line-up that the unit came from.</summary>
    private static int SlotOf(CharacterState unit) => Math.Max(0, Array.FindIndex(Global.Heros(0), hero => hero?.id == unit.heroId));

    /// <summary>All that hears of a hero's blows, wounds and fall.</summary>
    private void Watch(CharacterState hero)
    {
        hero.OnHit += _ => NoteFight();
        hero.OnBeAttack += attacker => ChargeHero(hero, attacker);
        hero.OnBeAttack += attacker => ChargeFriend(hero, attacker);
        hero.OnBeAttack += attacker => OnStruck(hero, attacker);
        hero.OnBeAttack += attacker => Deeds.OnStruck(hero, attacker);
        hero.OnDeadDmg += Deeds.OnLast;
        hero.OnAttact += Ways.OnShot;
        hero.HitActionDelegate += skill => Ways.OnStroke(hero, skill);
        hero.OnDead += dead => Advice = Explain(dead);
        hero.OnDead += HeroDeadHandle;
    }

    /// <summary>What foes do and suffer is heard in as many places.</summary>
    public override void AddCs(CharacterState cs)
    {
        base.AddCs(cs);
        if (cs.groupIndex == CharacterManager.playerGroupIndex)
            return;
        Deeds.OnCome();
        cs.OnDamageBy += Deeds.OnBlow;
        cs.OnDamageBy += Debut.OnBlow;
        cs.OnDamageBy += Grown.OnBlow;
        cs.OnDamageBy += Ways.OnBlow;
        cs.OnDamageBy += LookForChance;
        cs.OnDamageBy += HoldDown;
        cs.OnDamageBy += Tumble.OnBlow;
        cs.OnDead += Deeds.OnFall;
        cs.OnBeAttack += attacker => OpenShield(cs, attacker);
        if (BattleUtil.IsBoss(cs.CharData) && BattleKind.Running.GuestsLast is not 1 and var times)
            cs.ScaleHealth(times);
        if (StoryRules.IsEarly && cs.GetMobaName() == Healer)
            cs.OnDead += LeaveUnhealed;
        if (StoryRules.IsEarly && cs.GetMobaName() == CoatStand)
            cs.Object.AddComponent<ButtonedCoat>();
        if (StoryRules.IsEarly && BattleUtil.IsBoss(cs.CharData))
            GuestsOwn.PutOn(cs);
    }

    /// <summary>The steered hero listens to the player, the others to themselves.</summary>
    private void ShareRoles()
    {
        var leader = Steered;
        ShareForce(GameLibrary.autoMode);
        for (var i = 0; i < mCurHero.Count; i++)
        {
            var hero = mCurHero[i];
            ShowDirectionArrow(hero, i == mControPlayert && !hero.isDie);
            if (hero.isDie)
                continue;
            var mind = MindOf(hero);
            mind.autoPoints ??= CharacterManager.GetOrCreate().autos;
            var isLed = i == mControPlayert;
            mind.Enabled = !isLed && AreTogether;
            hero.ChangeHPBarColor(isLed);
            if (isLed)
            {
                hero.pm!.Stop(true);
                hero.pm.isAutoMode = false;
                continue;
            }

            hero.pm!.isAutoMode = true;
            mind.targetCs = null;
            if (mind is not ITeamMind member)
                continue;
            member.SetMainPlayerAutoFight(false);
            member.SetOtherPlayer(leader, mCurHero.Find(other => other != hero && other != leader));
        }
    }

    private void Muster()
    {
        foreach (var hero in mCurHero)
            Watch(hero);
        for (var i = 0; i < mCurHero.Count; i++)
            ShowHero(i);
        ShareRoles();
    }

    private void ShowHero(int index)
    {
        if (UIManyPeople.instance.Alive() is not { } strip || index >= strip.mAllHeroIcon.Length)
            return;
        var (hero, icon) = (mCurHero[index], strip.mAllHeroIcon[index]);
        icon.RefreshIcon((hero.CharData as HeroData)?.heroSkin?.iconName ?? "", index, hero.heroId, true, hero);
        if (!AreTogether && index != mControPlayert && !StoryRules.IsStory) // there they come by themselves
            icon.ShowPromptText(true, TI18N.GetLang(WaitsText));
        strip.mAllBuffIcon.ElementAtOrDefault(index).Alive()?.GetCharacterState(hero);
        strip.SetMainPlayer(mControPlayert, false);
    }

    protected void ForCompanions(Action<ITeamMind> order)
    {
        foreach (var hero in mCurHero)
        {
            if (hero != Steered && !hero.isDie && hero.GetComponent<ITeamMind>() is { } mind)
                order(mind);
        }
    }
}
