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
    private const int WaitsText = 102010, BusyText = 102011, RestsText = 102012;

    /// <summary>Where those who wait are.</summary>
    private static readonly Vector3 Bench = new(10000, 10000, 10000);

    /// <summary>The team in the order of the line-up.</summary>
    public List<CharacterState> mCurHero = [];

    /// <summary>The place of the hero whom the player steers.</summary>
    public int mControPlayert;
    public DungeonHeroFightType heroFightType;

    /// <summary>Seconds until nobody is fighting any more.</summary>
    public float breakoffAttack;

    /// <summary>What struck down the last hero who fell, and what they could have done; empty while all stand.</summary>
    public string Advice { get; private set; } = "";

    /// <summary>The hero whom the player steered until they fell, by their place; none before the first fall.</summary>
    private int? lost;

    /// <summary>The cooldowns with which heroes left the field.</summary>
    private readonly Dictionary<CharacterState, float[]> heroSkillCdDict = [];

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

    /// <summary>One at a time, a hero first ends their blow.</summary>
    public override bool CanChangeControllerPlayer(int index)
    {
        if (heroFightType == DungeonHeroFightType.Three || Steered is not { isDie: false } hero || hero.pm?.CheckPlayerSkillState() != true)
            return true;
        CharacterManager.GetOrCreate().ShowTip(TI18N.GetLang(BusyText));
        return false;
    }

    public override void ChangeControllerPlayer(int index, bool isControl)
    {
        if (index == mControPlayert || mCurHero.ElementAtOrDefault(index) is not { isDie: false } next || Steered is not { } old)
            return;
        if (isControl && !old.isDie && ChoiceEndsAuto)
            CharacterManager.GetOrCreate().SwitchAutoMode(false);
        var wasAuto = old.pm is { isAutoMode: true } && !old.isDie || GameLibrary.autoMode;
        var controls = FightTouch._instance;
        var left = controls == null ? [] : controls.GetPlayerSkillCd();
        float[]? ready;
        if (heroFightType == DungeonHeroFightType.Single)
        {
            heroSkillCdDict[old] = left;
            ready = heroSkillCdDict.GetValueOrDefault(next);
            Swap(old, next);
        }
        else
        {
            ready = next.GetComponent<ITeamMind>()?.GetSkillCd().ToArray();
            if (left.Length > 0 && old.GetComponent<BasePlayerAI>() is { aiSkillHandler: { } skills })
            {
                skills.SetSkills(old.GetSkills(), [.. left[1..]]);
                skills.SetRestore(left[0]);
            }
        }

        TakeControl(index, ready);
        if (wasAuto)
            CharacterManager.GetOrCreate().SwitchAutoMode(true);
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

    /// <summary>A fallen hero comes back, as a new unit.</summary>
    public override void HeroReborn(int index)
    {
        if (mCurHero.ElementAtOrDefault(index) is not { } dead || CreateMainHeros(SlotOf(dead)) is not [var back, ..])
            return;
        mCurHero[index] = back;
        Watch(back);
        OnReborn(back);
        if (!AreTogether)
            SendToBench(back);
        else
            PlaceReborn(back, index);
        if (index == mControPlayert || Steered is not { isDie: false })
            TakeControl(index, null); // nobody else was left to steer
        else
            ShareRoles();
        ShowHero(index);
        if (GameLibrary.autoMode)
            CharacterManager.GetOrCreate().SwitchAutoMode(true);
    }

    /// <summary>They come back only to be seen: nobody fights any more, and stars go by who fell.</summary>
    protected override void RaiseFallen()
    {
        if (!AreTogether || GameLibrary.dungeonId >= AfterStory)
            return;
        for (var i = 0; i < mCurHero.Count; i++)
        {
            var dead = mCurHero[i];
            var slot = Array.FindIndex(Global.Heros(0), hero => hero?.id == dead.heroId);
            if (!dead.isDie || slot < 0 || CreateMainHeros(slot) is not [var back, ..])
                continue;
            if (dead != null)
            {
                back.Object.Position = dead.Object.Position;
                dead.Object.Active = false;
            }
            else
            {
                PlaceReborn(back, i);
            }

            back.SetHpBarEnable(false);
            mCurHero[i] = back;
            if (i != (lost ?? mControPlayert))
                continue;
            mControPlayert = i;
            CharacterManager.GetOrCreate().ChangePlayer(back);
            ThirdCamera.instance.Alive()?.Turn(back.Object);
        }
    }

    protected override bool HasTeam => true;

    /// <summary>Who chooses a hero wants to play them.</summary>
    protected virtual bool ChoiceEndsAuto => true;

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
            first.Object.LookAt(way.Position with { Y = first.Object.Position.Y });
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

    /// <summary>Seconds after which the fallen may be called back, once nobody fights; 0 for never.</summary>
    protected virtual float SecondsUntilReturn => 0;

    /// <summary>Whether nobody is fighting, so that the fallen may come back.</summary>
    protected virtual bool IsQuiet => breakoffAttack <= 0;

    protected override void OnFrame()
    {
        LookForLead();
        if (breakoffAttack > 0)
            breakoffAttack -= Time.Delta;
        if (SecondsUntilReturn > 0 && UIManyPeople.instance.Alive() is { } strip && strip.IsCanReborn != IsQuiet)
            strip.IsCanReborn = IsQuiet;
    }

    /// <summary>A hero has fallen. The next one takes over; without one the battle is lost.</summary>
    protected virtual void HeroDeadHandle(CharacterState dead)
    {
        if (SecondsUntilReturn > 0)
            IconOf(dead).Alive()?.HeroDead(SecondsUntilReturn);
        else
            IconOf(dead).Alive()?.HeroDeadCantReborn();
        playerDeadNum++;
        var next = mCurHero.FindIndex(static hero => !hero.isDie);
        if (next < 0)
            WinCondition(false, false);
        else if (dead == Steered)
            GoOnAs(next, dead);
    }

    /// <summary>Whoever loses their hero is somebody else from now on, and has to notice; and what would have helped still does.</summary>
    private void GoOnAs(int index, CharacterState dead)
    {
        lost ??= mCurHero.IndexOf(dead);
        Steer(index);
        if (Steered is { isDie: false } next)
            SceneUIManager.instance.Alive()?.gamePrompt.Alive()?.ShowChange(dead, next);
        CharacterManager.GetOrCreate().ShowTip(HowToStand(dead));
    }

    /// <summary>What to tell of a hero's fall.</summary>
    protected virtual string Explain(CharacterState dead) => dead.LastAttackBy.Alive()?.CharData?.attrNode?.name is not { Length: > 0 } by ? ""
        : string.Format(CultureInfo.InvariantCulture, TI18N.GetLang("HeroFell"), dead.CharData?.attrNode?.name ?? "", by) + (mCurHero.Count > 1 || !isLed || dead.LastBlow is { warn_time: > 0 } ? " " + HowToStand(dead) : "");

    protected virtual string HowToStand(CharacterState dead) => TI18N.GetLang(!isLed && GameLibrary.dungeonId < AfterStory ? "FriendsWantLead" : dead.LastBlow is { warn_time: > 0 } ? "GuestFellMarked" : "GuestFellPlain");

    /// <summary>A fallen hero has come back as another unit.</summary>
    protected virtual void OnReborn(CharacterState back) { }

    /// <summary>Who comes back stands beside the steered hero.</summary>
    protected virtual void PlaceReborn(CharacterState back, int index)
    {
        if (Steered is { } leader)
            back.Object.Position = Near(leader.Object.Position + new Vector3(Chance.Range(-1f, 1f), 0, Chance.Range(-1f, 1f)));
    }

    /// <summary>The player steers the hero of this place from now on.</summary>
    /// <param name="ready">Seconds until their skills are ready.</param>
    private void TakeControl(int index, float[]? ready)
    {
        var next = mCurHero[index];
        mControPlayert = index;
        CharacterManager.GetOrCreate().ChangePlayer(next);
        if (ThirdCamera.instance.Alive() is { } camera)
            camera.Turn(next.Object);
        ShareRoles();
        if (FightTouch._instance.Alive() is { } controls)
            controls.ChangeSkill(next, SlotOf(next), ready);
    }

    private static Vector3 Near(Vector3 place) => Navigation.Nearest(place, out var ground, 3, Navigation.WalkMask) ? ground : place;

    /// <summary>The place in the line-up that the unit came from.</summary>
    private static int SlotOf(CharacterState unit) => Math.Max(0, Array.FindIndex(Global.Heros(0), hero => hero?.id == unit.heroId));

    protected void Steer(int index)
    {
        if (UIManyPeople.instance.Alive() is { } strip)
            strip.SetMainPlayer(index, true);
        else
            ChangeControllerPlayer(index, true);
    }

    private void Watch(CharacterState hero)
    {
        hero.OnHit += _ => breakoffAttack = CharacterState.SecondsOfFight;
        hero.OnDead += dead => Advice = Explain(dead);
        hero.OnDead += HeroDeadHandle;
    }

    /// <summary>The steered hero listens to the player, the others to themselves.</summary>
    private void ShareRoles()
    {
        var leader = Steered;
        ShareForce(GameLibrary.autoMode);
        for (var i = 0; i < mCurHero.Count; i++)
        {
            var hero = mCurHero[i];
            if (hero.isDie)
                continue;
            var mind = MindOf(hero);
            mind.autoPoints ??= CharacterManager.GetOrCreate().autos;
            var isLed = i == mControPlayert;
            mind.Enabled = !isLed && AreTogether;
            hero.ChangeHPBarColor(isLed);
            if (hero.Object.Find(DirectionArrow) is { } arrow)
                arrow.Active = isLed;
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
        if (!AreTogether && index != mControPlayert)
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

    private void Swap(CharacterState old, CharacterState next)
    {
        SkillBuffManager.GetInst().ClearBuffsDungeon(old);
        SkillBuffManager.GetInst().ClearBuffsDungeon(next);
        if (!AreTogether)
        {
            var (place, turn) = (old.Object.Position, old.Object.Angles);
            SendToBench(old);
            ComeFromBench(next, place, turn);
        }

        CheerOn(next);
        IconOf(next).Alive()?.ShowPromptText(false, "");
        if (old.isDie || IconOf(old) is not { } icon)
            return;
        icon.ShowPromptText(true, TI18N.GetLang(RestsText));
        icon.SwitchHeroCd();
    }

    /// <summary>A hero who has waited comes and fights along.</summary>
    protected void Join(CharacterState hero, Vector3 place)
    {
        AreTogether = true;
        ComeFromBench(hero, Near(place), Steered is { } leader ? leader.Object.Angles : default);
        hero.Invincible = false;
        MindOf(hero).Enabled = true;
    }

    private static void ComeFromBench(CharacterState hero, Vector3 place, Vector3 turn)
    {
        (hero.Object.Position, hero.Object.Angles) = (place, turn);
        (hero.Enabled, hero.Invisible) = (true, false);
        hero.SetHpBarEnable(true);
        hero.pm!.nav.Enabled = true;
    }

    private static void SendToBench(CharacterState hero)
    {
        hero.pm!.nav.Enabled = false;
        hero.Object.Position = Bench;
        hero.SetHpBarEnable(false);
        (hero.Enabled, hero.Invisible) = (false, true);
        if (hero.GetComponent<BasePlayerAI>() is { } mind)
            mind.Enabled = false;
    }
}
