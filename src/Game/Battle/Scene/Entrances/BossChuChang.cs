using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// The entrance of a boss: the battle holds its breath, a camera of the boss's own shows it, dark bars close in and its name slides past.
/// How it enters stands in the level's row. Whatever fails on the way, the show ends and gives back what it took.
/// </summary>
[PerAccount]
public partial class BossChuChang : Component, ITriggerListener
{
    public const int RowsOwnShow = -1;

    private const int EntranceCamera = 1, BossCamera = 2, ShowEffect = 3;
    private const float BeforeOthers = 0.8f;
    private const string NoName = "0";

    /// <summary>The warning is shown, and for how long; a boss without a show comes as it ends.</summary>
    public bool isWarning;
    public float warningTime = 1.5f;

    /// <summary>The place from which the boss comes.</summary>
    public SceneObject? bossobj;

    /// <summary>Places that begin a little after the boss has come out of its effect.</summary>
    public List<SpawnMonster> enemyList = [];

    private SpawnMonster? bossSpawnMonster;
    private CharacterState? mCurBoss, hiddenHero;
    private SceneNode? mCurSceneNode;
    private Boss_AI? mBossAI;
    private string bossName = "";
    private bool isAwaited, hasEntered;

    /// <summary>The battle stands still for the boss.</summary>
    private bool isShowing, holdsCooldowns;

    /// <summary>Lets him enter as the level's row says. Whoever steers sees first what their last blow has done, reads what was said, and comes down from wherever they were: so long after it, and never longer than this.
    /// Nobody of a wave is left then.</summary>
    public void Await(int type = RowsOwnShow, string name = "")
    {
        const float seen = 1.1f, longest = 3, whoeverFlies = 5, whoeverWaits = 12, blowLands = 0.9f, arrives = 3.2f;
        if (isAwaited || hasEntered)
            return;
        isAwaited = true;
        if (!IsQuick)
        {
            TriggerBoss(type, name, 0);
            return;
        }

        if (bossobj != null)
            SceneBaseManager.instance.Alive()?.Awaited = bossobj.Position + Vector3.UnitY;
        StartRoutine(Enter());

        System.Collections.IEnumerator Enter()
        {
            // The last before a cart are met first, and may still be in the air.
            var met = Time.Seconds + whoeverWaits;
            yield return Wait.For(() => Time.Seconds > met || SceneBaseManager.instance.Alive() is not { IsRoadLeft: true });
            var (until, landed) = (Time.Seconds + longest, Time.Seconds + whoeverFlies);
            yield return Wait.For(() => !BattleKind.Running.WaitsForCart || Time.Seconds > landed || SceneBaseManager.instance.Alive()?.Sight is not { IsAnsweredNow: true });
            yield return Wait.For(() => Time.Seconds > until || CharacterManager.Steered is not { } hero || SceneBaseManager.instance is HeroTeamScene { SinceBlow: >= seen } && StandsAtEase(hero) && FightBubble.Standing is not { IsUnread: true });
            until = Time.Seconds + longest;
            yield return Wait.For(() => Time.Seconds > until || SceneBaseManager.instance.Alive()?.enemy.Exists(static foe => foe.Alive()?.GetComponent<Lofted>() is { Enabled: true }) != true); // whom a cart has met on its last steps
            if (SceneBaseManager.instance.Alive() is not { isDungeonsEnd: false } scene)
                yield break;
            scene.IsGuestAtDoor = true;
            yield return Wait.For(() => Time.Seconds > until || CharacterManager.Steered is not { } hero || Time.Seconds > hero.BegunAt + blowLands && StandsAtEase(hero)); // who strikes on at nobody sees that blow end
            yield return Wait.For(() => !scene.IsCatching);
            yield return Wait.For(() => scene is not HeroTeamScene { SinceBlow: < arrives } || !IsComingUp());
            if (scene.isDungeonsEnd)
                yield break;
            foreach (var foe in scene.enemy.Where(static foe => StoryRules.IsEarlyOrdinary && foe.IsStanding() && foe.state == Modestatus.Monster && foe.GetComponent<Monster_AI>() is { Enabled: true }).ToArray())
                GoesHome.AtOnce(foe);
            TriggerBoss(type, name, 0);
        }
    }

    /// <summary>Whoever is on their way to him gets there on their own feet: nobody is cut off in mid-run.</summary>
    private bool IsComingUp()
    {
        const float justNow = 0.3f, near = 3;
        return bossobj.Alive() is { } his && CharacterManager.Steered is { } hero && Time.Seconds < CharacterManager.WalkedAt + justNow
            && BattleUtil.Flat(his.Position - hero.Object.Position) is var way && way.Length() > near && Vector3.Dot(hero.Object.Forward, way) > 0;
    }

    private static bool StandsAtEase(CharacterState hero) =>
        hero.GetComponent<Lofted>() is not { Enabled: true } && GameLibrary.CanControlSwitch(hero.pm) && hero.mCurSkillStatus is not (>= SkillStatus.skill1 and <= SkillStatus.skill4);

    /// <summary>Lets the boss enter at once, and only once.</summary>
    /// <param name="type">How; -1 as the level's row says.</param>
    /// <param name="name">What it is called; empty as the level's row says.</param>
    public void TriggerBoss(int type, string name, float distance)
    {
        if (hasEntered)
            return;
        hasEntered = true;
        if (SceneBaseManager.instance.Alive() is { } battle)
            (battle.Awaited, battle.IsGuestAtDoor) = (null, false);
        if (GetComponent<BoxCollider>() is { } edge)
            edge.Enabled = false;
        mCurSceneNode = QvDataNodeTable<SceneNode>.GetSingleton().FindDataByType(GameLibrary.dungeonId);
        bossSpawnMonster = bossobj.Alive()?.GetComponent<SpawnMonster>();
        if (bossSpawnMonster != null)
            (bossSpawnMonster.distance, bossSpawnMonster.isKM) = (0, false); // it comes when it is called, not with a wave
        if (mCurSceneNode is { animationTime: > 0 } timed)
            BossAniTime = timed.animationTime;
        bossName = NameOf(name);
        var how = !CharacterManager.PlayerAlive ? 0 : type == RowsOwnShow ? mCurSceneNode?.needAnimation ?? 0 : type;
        if (how == 0 && CharacterManager.PlayerAlive && StoryRules.GuestsAreShown)
            how = SceneNode.ShownAndMeets;
        if (how == 0 && isWarning && bossobj != null && SceneUIManager.instance.Alive()?.bossWarning is { } warning && warning != null)
            warning.ShowWarning(warningTime);
        switch (how)
        {
            case EntranceCamera or SceneNode.ShownAndMeets when bossSpawnMonster != null:
                PlayEntranceAnimation();
                break;
            case BossCamera when bossSpawnMonster != null:
                PlaySpecialAnimation();
                break;
            case ShowEffect:
                ShowBoos();
                break;
            default:
                CallLater(ShowBossSpawn, warningTime);
                break;
        }
    }

    /// <summary>The entrance of the guild's boss, who stands in its arena already.</summary>
    public void TriggerBoss(bool SocietyBoss, string name)
    {
        if (World.Find("SceneCtrl_SocietyBoss(Clone)/Spawn_Monster(Clone)/boss")?.GetComponent<CharacterState>() is not { } boss)
            return;
        mCurSceneNode = QvDataNodeTable<SceneNode>.GetSingleton().FindDataByType(GameLibrary.dungeonId);
        Begin();
        ShowGuildBoss(boss);
    }

    /// <summary>Ends the show at once.</summary>
    public void StopAni()
    {
        EndShow();
        EndBanner();
    }

    void ITriggerListener.OnTriggerEnter(Collider other)
    {
        if (!BattleKind.Running.WaitsForCart)
        {
            if (other.Object.Tag == "Player" && other.GetComponent<CharacterState>() is { state: Modestatus.Player })
                Await();
        }
        else if (BattleUtil.IsCart(other.Object))
        {
            if (other.GetComponent<BullockCarts>() is { } cart)
                cart.isMove = false;
            Await();
        }
    }

    /// <summary>Who has seen it presses anything. Whoever still strikes at those before him has to see him first.</summary>
    protected override void OnFrame()
    {
        if (isShowing && mCamera != null && banner != null && (!IsQuick || Time.Seconds > actsSince + (MustDance ? Hears + DancesHere - 0.2f : isKnown ? KnownSeen : LeastSeen)) && (Input.PointerWentDown || Input.KeysWentDown.Count > 0))
            StopAni();
    }

    protected override void OnLateFrame() => Act();

    protected override void OnDestroyed()
    {
        if (isShowing)
            GameLibrary.isBossChuChang = false;
        ClearScreen();
    }

    /// <summary>Everybody and every cooldown waits, and the screen belongs to the boss.</summary>
    private void Begin()
    {
        (isShowing, holdsCooldowns, GameLibrary.isBossChuChang) = (true, true, true);
        FightTouch.OfferAgain();
        Scenery.Current.Melt();
        if (IsQuick)
            Bang.LetGo(); // what would end it waits with all cooldowns
        CDTimer.GetInstance().CDRunOrStop(false);
        CharacterManager.instance.Alive()?.PlayerStop();
    }

    /// <summary>One sees where one stands before he marks the ground, and before the very first guest one strikes a blow or two.</summary>
    private const float Looks = 1.2f, LooksFirst = 2.6f;

    /// <summary>The battle goes on. Its screen and cooldowns come back with the end of the name, if that is still being shown.</summary>
    private void EndShow()
    {
        if (!isShowing)
            return;
        (isShowing, GameLibrary.isBossChuChang) = (false, false);
        EffectBossWarn.GiveTime(StoryRules.IsFirstLevel ? LooksFirst : Looks);
        if (mBossAI != null)
            mBossAI.Enabled = true;
        if (mBossAI != null && MustDance)
            mBossAI.Dance(StoryRules.NewBell, DancesOn);
        if (hiddenHero != null)
            GameLibrary.SetCsInvisible(hiddenHero, false);
        hiddenHero = null;
        ComeNear();
        TakeCamerasAway();
        Rest();
        if (IsQuick)
            CancelCalls(AddBossName);
        if (IsQuick || banner == null && !IsCallDue(nameof(AddBossName)))
            EndBanner();
    }

    /// <summary>Whoever steers stands before him as the fight begins: from the other end of the place he would be a speck. Where something is guarded he has come for that, and they stand between the two.</summary>
    private void ComeNear()
    {
        const float around = 1.5f;
        if (!StoryRules.IsStory && SceneBaseManager.instance.Alive() is not { IsLesson: true } || !CharacterManager.IsSteered || mCurBoss == null || CharacterManager.Steered is not { isDie: false } hero)
            return;
        var (from, at) = (hero.Object.Position, mCurBoss.Object.Position);
        var (way, before) = (BattleUtil.Flat(from - at), 3f);
        if (SceneBaseManager.instance.Alive()?.Guarded.Alive() is { } guarded && BattleUtil.Flat(guarded.Position - at) is var there && BattleUtil.Flat(guarded.Position - from).Length() > there.Length())
            (way, before) = (there, there.Length() / 2);
        if (way.Length() <= before || !Navigation.Nearest(at + way * (before / way.Length()), out var place, before, Navigation.WalkMask))
            return;
        foreach (var one in SceneBaseManager.instance.Alive()?.players ?? [])
        {
            if (!one.IsStanding() || !one.Enabled || one.pm is not { } motion) // who waits for their turn stays where they are
                continue;
            var beside = BattleUtil.Flat(one.Object.Position - from);
            motion.nav.Enabled = false; // also for who was in the midst of a leap
            one.Object.Position = place;
            motion.nav.Enabled = true;
            motion.nav.Move(beside * Math.Min(1, around / Math.Max(beside.Length(), 0.01f)));
        }
    }

    private void ShowBossSpawn()
    {
        if (bossSpawnMonster != null)
            bossSpawnMonster.StartSpawn();
    }

    private void ShowMonster()
    {
        foreach (var place in enemyList)
        {
            if (place != null)
                place.Enabled = true;
        }
    }

    /// <summary>The name that it was given, else the one in the level's row, else its own.</summary>
    private string NameOf(string given)
    {
        if (given.Length > 0)
            return given;
        if (mCurSceneNode is { animationName: { Length: > 0 } told } && told != NoName)
            return told;
        return bossSpawnMonster == null ? ""
            : QvDataNodeTable<MonsterAttrNode>.GetSingleton().FindDataByType(bossSpawnMonster.spawnQueue)?.name ?? "";
    }
}
