using System.Collections;
using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// Something large runs after the hero, who can't fight it: only run, and pick up what lies on the way. Behind a gate the others
/// wait, and somebody with whom one can get even.
/// </summary>
public partial class SceneToEscape : HeroTeamScene
{
    private const float ChasersSight = 100;
    private const float RunSeconds = 2;

    /// <summary>What waits at the end falls soon: who only strikes has less time than elsewhere.</summary>
    private const float ShortFight = 1;

    /// <summary>Whoever chases lets the player read that it's time to run.</summary>
    private const float HeadStart = 1.6f;

    /// <summary>First one sees who it is, and hears what they want.</summary>
    private const float Introduction = 1.3f;

    /// <summary>It waits for whoever hasn't understood, but not for ever. Who is so far from where they stood runs.</summary>
    private const float Patience = 5, Runs = 0.5f, LookForRun = 0.1f;

    /// <summary>From so far behind the hero the others leap to them, and for so long.</summary>
    private const float OutOfPicture = 7, LeapSeconds = 0.6f;

    private const string Arrivals = "Effect/Prefabs/NPC/shuaxin/";

    public static new SceneToEscape? instance;

    public ToEscapeTrigger? teTigger;

    /// <summary>Shuts the way back.</summary>
    public NavigationObstacle? bossBlocker;

    /// <summary>Where the chaser comes from, and who waits at the end.</summary>
    public SpawnMonster? bossSmStar, bossSmEnd;

    public float playerSpeed = 1, bossSpeed = 1;

    /// <summary>Who runs behind, as long as it does.</summary>
    [NotContent] public SceneObject? StarBoss;

    /// <summary>Whoever runs has to see who is behind: further back than this it hurries, so many times faster; once it is lost
    /// from the picture, far faster.
    /// Of somebody broad one sees enough from further away, and they reach further.</summary>
    private const float Behind = 2.45f, ForGirth = 1.5f, Hurry = 1.6f, Lost = 0.8f, Sprint = 2.8f;

    /// <summary>Whoever steers has it so much nearer, where one sees all of it, and it is back as fast as that.</summary>
    private const float OnOnesHeels = 0.5f, InTales = 1, BackAgain = 4.2f;

    private const float RowSeconds = 1.1f;

    /// <summary>In half tones.</summary>
    private static readonly int[] Scale = [0, 2, 4, 5, 7, 9, 11, 12, 14, 16];

    private ChaseTale? tale;
    private int inARow;
    private float lastFind;
    private float behind, waited;
    private Vector3 stood;
    private bool canFight;

    private static GamePrompt? Prompt => SceneUIManager.instance.Alive()?.gamePrompt.Alive();

    protected override SceneType OwnType => SceneType.ES;

    protected override bool IsOnlyOnTheWay => !canFight;

    public override void InitScene()
    {
        instance = this;
        Global.isFB = true;
        if (teTigger == null || bossSmStar == null || bossSmEnd == null)
        {
            GameDebug.LogError("An escape needs its gate and two bosses", DebugLevel.Exception);
            base.InitScene();
            return;
        }

        ReadTask(0);
        UseRunCamera(true);
        CreateTeam();
        escortNPC = Steered;
        LockButtons(true);
        LockIcons(true);
        bossSmStar.OnCreatMonster += BeginChase;
        bossSmEnd.OnCreatMonster += BeginFight;
        teTigger.OnExitT += OnExit;
        spwanList.Add(bossSmEnd); // the arrow points there
        if (Steered is { } hero)
        {
            hero.OnBeAttack += CountHit;
            hero.moveSpeed = hero.moveInitSpeed = playerSpeed;
            hero.pm!.canMove = false;
        }

        base.InitScene();
    }

    /// <summary>Picked up on the way.</summary>
    public override void CollectItems(int count)
    {
        Glod += count;
        (inARow, lastFind) = (Time.Seconds - lastFind < RowSeconds ? inARow + 1 : 0, Time.Seconds);
        UIESGold.instance.Alive()?.GoldChange(Glod);
    }

    public override Vector3? RunsTo =>
        FirstCamera.instance.Alive() is { IsActiveAndEnabled: true, IsAcross: true } ? Along ?? FirstCamera.Onwards : null;

    /// <summary>The way winds, and so does a key that is held: it leads on beside the gold, not off the way.</summary>
    private Vector3? Along
    {
        get
        {
            if (Steered is not { } hero || CharacterManager.GetOrCreate().autos is not { Length: > 2 } way)
                return null;
            var near = 0;
            for (var i = 1; i < way.Length; i++)
            {
                if (Vector3.Distance(way[i].Position, hero.Object.Position) < Vector3.Distance(way[near].Position, hero.Object.Position))
                    near = i;
            }

            var along = BattleUtil.Flat(way[Math.Min(near + 1, way.Length - 1)].Position - way[Math.Max(near - 1, 0)].Position);
            return along.LengthSquared() > 0.01f ? Vector3.Normalize(along) : null;
        }
    }

    /// <summary>Whoever takes one after the other hears a scale.</summary>
    public override float PitchOfFind => MathF.Pow(2, Scale[Math.Min(inARow, Scale.Length - 1)] / 12f);

    /// <summary>The others join the hero. They were right behind all the while: one sees them leap into the picture.</summary>
    public override void ReachTrigger()
    {
        if (Steered is not { } leader)
            return;
        var before = leader.Object.Position + Vector3.Transform(Vector3.UnitZ, leader.Object.Rotation);
        foreach (var hero in mCurHero)
        {
            if (hero == leader || hero.isDie)
                continue;
            Join(hero, before + new Vector3(Chance.Range(-1f, 1f), 0, Chance.Range(-1f, 1f)));
            hero.HopFrom(hero.Object.Position - (RunsTo ?? leader.Object.Forward) * OutOfPicture, LeapSeconds); // along the way, and not past the eye
        }
    }

    /// <summary>Who steers to the side runs on as fast as ever, and is over there the sooner.</summary>
    private float PaceAside => StarBoss != null && RunsTo is { } way && EasyTouchMove.instance.Alive() is { isPress: true, Meant: var meant }
        && Vector3.Dot(way, meant) is > 0.5f and var onwards ? 1 / onwards : 1;

    protected override void OnFrame()
    {
        base.OnFrame();
        if (CharacterManager.Steered is { } steered)
            steered.Haste = PaceAside;
        FlyOn();
        KeepOnWay();
        SpillAhead();
        Charge();
        if (StarBoss != null && GameLibrary.bossBlood.Alive() is { Boss: { } shown } bar && shown.Object == StarBoss)
            bar.HideBlood(); // nobody can hurt them
        if (StarBoss != null && Steered is { isDie: false } runner
            && (LeftFrom(runner.Object) < LeftFrom(teTigger!.Object) + LastPaces && Time.Seconds > caughtAt + EnjoysIt || tale.Alive() is { HasNothingToHit: true }))
            tale.Alive()?.Slide();

        if (StarBoss.Alive()?.GetComponent<CharacterState>() is { moveSpeed: > 0 } chaser && Steered is { } hero)
            chaser.moveSpeed = bossSpeed * Haste(Vector3.Distance(hero.Object.Position, StarBoss!.Position) - behind
                + (CharacterManager.IsSteered ? tale != null ? InTales : OnOnesHeels : 0));
    }

    protected override BasePlayerAI MindOf(CharacterState hero)
    {
        var mind = hero.Object.GetOrAddComponent<Player_EscapeAI>();
        mind.isAttack = canFight;
        return mind;
    }

    protected override string HowToStand(CharacterState dead) =>
        StarBoss != null ? TI18N.GetLang("CaughtByChaser") : base.HowToStand(dead);

    /// <summary>Who is caught has lost.</summary>
    protected override void HeroDeadHandle(CharacterState dead)
    {
        if (StarBoss != null)
            WinCondition(false, false);
        else
            base.HeroDeadHandle(dead);
    }

    protected override void OnDestroyed()
    {
        if (instance == this)
            instance = null;
        base.OnDestroyed();
    }

    private static float Haste(float tooFar) =>
        tooFar > Lost ? CharacterManager.IsSteered ? BackAgain : Sprint : tooFar > 0 ? Hurry : 1;

    private static void LockButtons(bool isLocked)
    {
        if (FightTouch._instance.Alive() is { } controls)
            controls.SetAllBtnLockStatus(isLocked);
    }

    private static void UseRunCamera(bool isRunning)
    {
        if (Camera.Main.Alive()?.Object is not { } eye)
            return;
        eye.GetOrAddComponent<ThirdCamera>().Enabled = !isRunning;
        eye.GetOrAddComponent<FirstCamera>().Enabled = isRunning;
    }

    private void LockIcons(bool isLocked)
    {
        if (heroFightType != DungeonHeroFightType.Single)
            return;
        foreach (var hero in mCurHero.Skip(1))
            IconOf(hero).Alive()?.HeroLock(isLocked);
    }

    private void BeginChase(SceneObject go, CharacterData data)
    {
        if (go.GetComponent<CharacterState>() is not { } chaser)
            return;
        StarBoss = go;
        behind = Behind + ForGirth * (go.GetComponent<ModelRenderer>() is { } body
            ? (body.Model.Alive()?.Girth ?? 0) * go.LocalScale.X : 0);
        chaser.moveSpeed = 0;
        stood = Steered?.Object.Position ?? default;
        CallEvery(WaitForRunner, LookForRun, LookForRun);
        chaser.Invincible = true;
        data.sight = ChasersSight;
        RemoveCs(chaser);
        if (Steered is { } hero)
            tale = ChaseTale.Begin(chaser, hero, bossSmEnd!.Object);
        if (tale != null && CharacterManager.IsSteered)
            ClearWay();
        LetRun(tale == null);
        if (go.GetComponent<Boss_AI>() is { } mind)
            (mind.IsChasing, mind.Enabled) = (true, !isTaskDialoging);
        go.AddComponent<HeavySteps>();
        if (Steered?.GetComponent<ModelRenderer>() is { } runner)
            (runner.Outline, runner.ComesFirst) = (ThirdCamera.Edge, true); // whoever is behind them comes between them and the camera
        FightSounds.Say("big-one");
        PutStacks();
        CallEvery(TellOfStack, LookPeriod, LookPeriod);
    }

    /// <summary>Gold, stacks and whoever is behind are enough to look at: nothing else lies there for one to step into.</summary>
    private void ClearWay()
    {
        foreach (var trap in Object.GetComponentsBelow<BuffPoint>().Where(static find => !find.IsWelcome))
            trap.Object.Active = false;
    }

    private void LetRun(bool mayRun)
    {
        if (Steered?.pm is { } motion)
            motion.canMove = mayRun;
    }

    /// <summary>"Run!" stands there until the player does.</summary>
    private void WaitForRunner()
    {
        if (isTaskDialoging)
            return;
        if (waited == 0 && tale != null)
            tale.Open(); // "Run!" comes once one has seen from whom
        else if (waited == 0)
            Prompt?.ShowRun(Patience);
        LetRun(tale == null || waited >= Introduction || !CharacterManager.IsSteered);
        waited += LookForRun;
        var isRunning = Steered is { } hero && Vector3.Distance(hero.Object.Position, stood) > Runs;
        if (waited < (tale == null ? HeadStart : Introduction + LookForRun))
            return;
        if (!isRunning && waited < Patience)
        {
            Prompt?.ShowRun(Patience - waited);
            return;
        }

        CancelCalls(WaitForRunner);
        Prompt?.ShowRun(isRunning ? 0 : RunSeconds);
        SetOut();
    }

    private float LeftFrom(SceneObject thing) => Vector3.Distance(thing.Position, bossSmEnd!.Object.Position);

    private void HoldUp(float seconds)
    {
        if (StarBoss.Alive()?.GetComponent<CharacterState>() is not { } chaser)
            return;
        chaser.moveSpeed = 0;
        CancelCalls(WaitForRunner);
        CancelCalls(SetOut);
        CallLater(SetOut, seconds);
    }

    private void SetOut()
    {
        if (tale.Alive() is not { IsSliding: true } && StarBoss.Alive()?.GetComponent<CharacterState>() is { } chaser)
            chaser.moveSpeed = chaser.moveInitSpeed = bossSpeed;
    }

    /// <summary>The gate has shut behind the hero.</summary>
    private void OnExit()
    {
        if (StarBoss.Alive() is { } chaser)
        {
            if (chaser.GetComponent<CharacterState>()
                is { CharData.attrNode: MonsterAttrNode { effect_sign: { Length: > 0 } sign } } unit)
            {
                RemoveCs(unit);
                Resource.CreateByPool(sign, Object, Object.ToLocal(chaser.Position), Arrivals);
            }

            chaser.Destroy();
            StarBoss = null;
        }

        GameLibrary.bossBlood.Alive()?.HideBlood();
        UIESGold.instance.Alive()?.Object.Active = false; // what the run has brought is told by the result
        bossSmEnd!.Object.Active = true;
        if (CharacterManager.IsSteered)
            ShowLast();
        else
            bossSmEnd.StartSpawn();
        Steered?.SetAttackTargetTo(null);
    }

    /// <summary>One sees who waits there before the fight begins.</summary>
    private void ShowLast()
    {
        var entrance = Object.GetOrAddComponent<BossChuChang>();
        entrance.bossobj = bossSmEnd!.Object;
        entrance.TriggerBoss(BossChuChang.RowsOwnShow, "", 0);
    }

    private void BeginFight(SceneObject go, CharacterData data)
    {
        StarBoss = null;
        canFight = true;
        ExpectLead(ShortFight);
        bossSmStar!.Object.Active = false;
        if (bossBlocker != null)
            bossBlocker.Object.Active = true;
        foreach (var hero in mCurHero)
        {
            if (hero.GetComponent<Player_EscapeAI>() is { } mind)
                mind.isAttack = true;
        }

        LockButtons(false);
        LockIcons(false);
        UseRunCamera(false);
        Steered?.SetHpBarEnable(true);
        NoteBoss(go, data);
        if (go.GetComponent<CharacterState>() is { } last)
        {
            last.OnDead += GetEven;
            if (bruises > 0)
                StartRoutine(ShowBruises(last));
        }
    }

    private void GetEven(CharacterState last)
    {
        isFinish = true;
        EndWithFall(last);
    }
}
