using Harbour.Engine;

namespace Harbour.Game;

// In the story friends follow a lead: what their player does decides how much they do.
public abstract partial class HeroTeamScene
{
    /// <summary>What the steered hero's own blows count on auto in the ordinary levels of the first two chapters: no hand that has just learnt to play should be slower than none.</summary>
    private const float OnAuto = 0.85f;

    /// <summary>An only friend there does nearly the work of two, on auto a little more.</summary>
    private const int Pair = 2;
    private static readonly (float Auto, float Steered) ForTwo = (2.4f, 1.8f);

    protected const int BeforeStory = 100, AfterFirstTwo = 300;
    private const int FirstOnFoot = 400, ChapterStep = 100, LastGuest = 19;

    private float cheeredUntil;

    /// <summary>The team strikes harder after a great skill at a tender spot.</summary>
    protected virtual bool IsCheeredOn => true;

    /// <summary>
    /// So many foes whom one great skill meets within so many seconds are a crowd: that cheers, too, in the whole story. In its first two chapters
    /// two are enough, whatever the skill.
    /// </summary>
    private const int Crowd = 3, EarlyCrowd = 2, FirstWithCrowds = 100;
    private const float AtOnce = 1.5f;

    /// <summary>What a skill's stroke leaves of a shield on auto.</summary>
    private const float Loosened = 0.75f;

    /// <summary>Patches others up, so far around it.</summary>
    private const string Healer = "gw_047";
    private const float HealerReach = 8;

    private readonly HashSet<CharacterState> crowd = [];
    private int crowdSite;
    private float crowdSince;

    /// <summary>The row with the wind that they then have behind them.</summary>
    internal const long Rush = 306000026;

    /// <summary>On auto nothing drags on in the first two chapters: the team rests less, and a drum doesn't make foes last longer.</summary>
    internal static bool IsEasedOnAuto => GameLibrary.dungeonId < AfterFirstTwo && !CharacterManager.IsSteered;

    protected static bool IsEarly => GameLibrary.dungeonId is > BeforeStory and < AfterFirstTwo;

    /// <summary>An ordinary level from the fourth chapter on: a walk or a chase with somebody at its end.</summary>
    internal static bool IsLaterOrdinary => GameLibrary.dungeonId is > FirstOnFoot and < AfterStory and var level && level % 2 == 1 && level % ChapterStep < LastGuest
        && SceneBaseManager.instance.Alive()?.sceneType is SceneType.KM or SceneType.ES;

    private static bool HasCrowds => GameLibrary.dungeonId is > FirstWithCrowds and < AfterStory;

    /// <summary>What friends' blows count beside a player who steers, outside the story.</summary>
    protected virtual float HelpElsewhere => 1;

    protected override bool IsInFight => breakoffAttack > 0;

    private GearDeeds Deeds => field ??= new GearDeeds(this);

    private GrownSkills Grown => field ??= new GrownSkills(this);

    /// <summary>The player has used a skill, by its place.</summary>
    internal void NoteCast(int site) => Grown.OnCast(site);

    public override float WorthOf(CharacterState struck, CharacterState? attacker, SkillNode blow) => Deeds.WorthOf(attacker, blow);

    /// <summary>The player's own hero is down: nobody else wins for them.</summary>
    protected virtual bool IsHoldingOut => false;

    protected override void OnLead() => ShareForce(!CharacterManager.IsSteered);

    public override void AddCs(CharacterState cs)
    {
        base.AddCs(cs);
        if (cs.groupIndex != CharacterManager.playerGroupIndex)
        {
            cs.OnDamageBy += Deeds.OnBlow;
            cs.OnDamageBy += Grown.OnBlow;
            cs.OnDamageBy += LookForChance;
            cs.OnDamageBy += HoldDown;
            cs.OnDead += Deeds.OnFall;
            cs.OnBeAttack += attacker => OpenShield(cs, attacker);
            if (BattleUtil.IsBoss(cs.CharData) && BattleKind.Running.GuestsLast is not 1 and var times)
                cs.ScaleHealth(times);
            if (IsEarly && cs.GetMobaName() == Healer)
                cs.OnDead += LeaveUnhealed;
        }
    }

    /// <summary>Whoever has gone past the others to calm their healer finds them at a loss.</summary>
    private void LeaveUnhealed(CharacterState healer)
    {
        foreach (var other in enemy.Where(other => other != null && other != healer && !other.isDie && BattleUtil.ReachPos(other.Object.Position, healer.Object.Position, HealerReach)))
            Rolling.Startle(other);
    }

    private void ShareForce(bool isAuto)
    {
        var (help, own) = (HelpIn(GameLibrary.dungeonId, isAuto), OwnForce);
        if (isAuto && GameLibrary.dungeonId is > BeforeStory and < AfterFirstTwo and var level && level % 2 == 1)
            own *= OnAuto;
        if (!isAuto && isLed && AreTogether && Shares is [_, _, var steered]) // who goes alone needs no more than auto has
            own *= steered;
        if (!isAuto && IsHoldingOut)
            (help, own) = (Company, HeavyForce);
        foreach (var hero in mCurHero)
            hero.Force = hero == Steered ? (own, own) : (help, help);
    }

    /// <summary>Each level of the story has its own numbers: what friends' blows count on auto, theirs beside a player who steers, and the player's own then.</summary>
    private static float[]? Shares => QvDataNodeTable<SceneNode>.GetSingleton().FindDataByType(GameLibrary.dungeonId)?.friends;

    private float HelpIn(int level, bool isAuto)
    {
        if (Shares is not [var auto, var steered, _])
            return isAuto ? 1 : HelpElsewhere;
        if (level >= FirstToLead && !isLed)
            return Company;
        return (isAuto ? auto : steered) * (IsEarly && mCurHero.Count == Pair ? isAuto ? ForTwo.Auto : ForTwo.Steered : 1);
    }

    /// <summary>
    /// In the first two chapters a skill in the player's hand opens whatever a foe has buttoned up, as the level's page says: plain blows have to wear it down.
    /// On auto each stroke of a skill loosens it.
    /// </summary>
    private void OpenShield(CharacterState foe, CharacterState attacker)
    {
        if (foe.MagicShields <= 0 || !IsEarly || foe.LastBlow is not { site: > 0 })
            return;
        if (!CharacterManager.IsSteered)
            foe.MagicShields *= Loosened;
        if (CharacterManager.Steered is not { } hero || hero != attacker)
            return;
        Unbutton(foe);
    }

    /// <summary>Nothing is left of their shield.</summary>
    protected void Unbutton(CharacterState foe)
    {
        foe.OnShieldOff?.Invoke(foe);
        foe.MagicShields = 0;
        FightSounds.Tell("shield-breaks", foe);
        OnFeat(Feats.Shield);
    }

    /// <summary>What only a hand does, never auto.</summary>
    protected enum Feats { Spot = 1, Crowd, Shield }

    /// <summary>The player has done something clever.</summary>
    protected virtual void OnFeat(Feats feat) { }

    /// <summary>Somebody has struck one of the team.</summary>
    protected virtual void OnStruck(CharacterState hero, CharacterState attacker) { }

    private void LookForChance(CharacterState foe, CharacterState? attacker)
    {
        var isBoss = BattleUtil.IsBoss(foe.CharData);
        var isNew = Time.Seconds >= cheeredUntil;
        if (isBoss ? !IsCheeredOn || !Cheer.IsEarned(foe, attacker) : !HasCrowds || !Cheer.IsSkill(foe, attacker, IsEarly ? 1 : Cheer.FirstGreatSkill) || !IsInCrowd(foe) && !(isNew && HasTeamwork && foe.IsOpen))
            return;
        var friends = mCurHero.Where(static friend => !friend.isDie).ToArray();
        cheeredUntil = Cheer.Give(attacker!, friends);
        if (isBoss || crowd.Count > 1)
            OnFeat(isBoss ? Feats.Spot : Feats.Crowd);
        if (isNew && HasTeamwork)
            FallIn(foe);
        if (isBoss)
        {
            FirstTimes.Learn("OffGuard");
            return;
        }

        Deeds.OnCrowd(attacker!);
        RushOn(attacker!);
        FirstTimes.Tell("SkillMetSeveral");
    }

    /// <summary>In the first two chapters whoever has done something clever runs on with the wind behind them, and friends keep up.</summary>
    protected void RushOn(CharacterState hero)
    {
        if (!IsEarly)
            return;
        FightSounds.Tell("rush", hero);
        foreach (var friend in mCurHero.Where(static friend => !friend.isDie))
            friend.AddStatesOf(Rush, hero);
    }

    /// <summary>The same skill has just met others, too.</summary>
    private bool IsInCrowd(CharacterState foe)
    {
        if (foe.LastBlow!.site != crowdSite || Time.Seconds > crowdSince + AtOnce)
        {
            (crowdSite, crowdSince) = (foe.LastBlow.site, Time.Seconds);
            crowd.Clear();
        }

        return crowd.Add(foe) && crowd.Count == (IsEarly ? EarlyCrowd : Crowd);
    }

    /// <summary>Who takes over has heard the cheers, too.</summary>
    private void CheerOn(CharacterState next)
    {
        if (cheeredUntil > Time.Seconds)
            Cheer.Give(next, [next], cheeredUntil - Time.Seconds);
    }
}
