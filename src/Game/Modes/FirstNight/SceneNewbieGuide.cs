using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// The first night, which a new player fights before they have a name: one thing is taught after the other, nobody can lose, and at its
/// end the name is asked for. This file has who comes and how it ends; the lessons, the thief and the Doorman lie beside it.
/// </summary>
public partial class SceneNewbieGuide : HeroTeamScene
{
    /// <summary>Between two looks whether the hero has got away from marked ground.</summary>
    private const float UntilSafe = 0.1f;

    private const int Task = 500;
    private const int LastTalk = 44;
    private const int Berit = 201000300, Emmeline = 201001900, Fenno = 201001100;
    private const int Ada = 102;
    private const int HeroLevel = 10;

    /// <summary>Below this share of health the hero can't be hurt.</summary>
    private const float Safe = 0.8f, SafeInHands = 0.2f;

    /// <summary>What red ground costs whoever steers. The third time they are nearly beaten: the little bell rings harder, and gives them back so much, once.</summary>
    private const float NightBite = 0.3f, RingsBack = 0.6f;

    private bool isRungBack;

    private const float SlowMotion = 0.2f;

    private const float NearRing = 1.5f, AfterRing = 1, BetweenWaves = 0.3f;

    /// <summary>The little bell makes one hero as strong as the whole town, for as long as it rings.</summary>
    private const string Lends = "Effect/Prefabs/Team/lends-strength", Lent = "Effect/Prefabs/Team/lent-strength";

    private const float StrengthSeconds = 3, RingEvery = 1.3f;

    /// <summary>The running one; null outside of it.</summary>
    public static new SceneNewbieGuide? instance;

    /// <summary>For scripts: new players get their name without the night.</summary>
    public static bool IsTold;

    /// <summary>The last wave that came, and how many of it are left.</summary>
    public int indexSpawn, count;

    private readonly List<CharacterState> elite = [];
    private ModelRenderer? ada;
    private Held? bell;
    private Vector3 start;
    private bool isWalking = true, isWaveDue;

    /// <summary>The wave that is a crowd, and that of somebody with a trick.</summary>
    protected virtual int CrowdWave => 2;

    protected virtual int TrickWave => 3;

    /// <summary>Who fights, and behind them the three who can be called.</summary>
    protected virtual int[] LineUp => [(int)GameLibrary.player, 0, 0, .. Callable];

    protected static int[] Callable => [Berit, Emmeline, Fenno];

    /// <summary>What has happened, and what there is to do about it.</summary>
    protected virtual int OpeningTalk => 47;

    /// <summary>Back to the choice of a hero; the night begins anew from there.</summary>
    public static void ChooseAgain() => SceneManage.Instance.ChangeScene(EnumSceneID.Selcetrole, 3, false, null, null);

    public override bool IsLesson => instance == this;

    /// <summary>Nobody has to hurry.</summary>
    public override void StartCD() => Global.isFightGuide = true;

    protected override SceneType OwnType => SceneType.KM;

    public override void InitScene()
    {
        instance = this;
        Global.minifightHero = LineUp;
        foreach (var id in Global.minifightHero)
            playerData.GetInstance().RefreshHeroToList(id, 1, HeroLevel, 0);
        CreateTeam();
        start = player!.Object.Position;
        player.OnDeadDmg += StayUp;
        foreach (var place in Object.GetComponentsBelow<SpawnMonster>())
        {
            place.isKM = false;
            spwanList.Add(place);
            if (place.Object.Tag == "Boss")
                place.OnCreatMonster += WelcomeBoss;
            else
                place.OnCreatMonster += Welcome;
        }

        ReadTask(Task);
        EnterDungensTask();
        if (ThirdCamera.instance.Alive() is { } camera && sceneNode is { flatAngle: not 0 } row)
            camera._flatAngle = row.flatAngle;
        BeginLessons();
        Open();
    }

    /// <summary>The night is never lost: whoever leaves it chooses again.</summary>
    public override void WinCondition(bool isWin, bool isBackMajor)
    {
        if (isDungeonsEnd)
            return;
        (isDungeonsEnd, this.isWin) = (true, isWin);
        if (!isWin)
            ChooseAgain();
    }

    protected override void OnFixedStep()
    {
        base.OnFixedStep();
        if (isDungeonsEnd || player is not { isDie: false } hero)
            return;
        if (!isRungBack && CharacterManager.IsSteered && hero.hpPercent < SafeInHands)
            RingBack(hero);
        hero.DamagePercent = hero.currentHp < (CharacterManager.IsSteered ? SafeInHands : Safe) * hero.maxHp ? 0 : 1;
        if (hasArrived && hero.DamagePercent == 0)
            hero.SetCurrentHp(hero.currentHp + (int)MathF.Ceiling(hero.maxHp * Recovers * Time.FixedDelta));
        if (isWalking && HasReachedRing(hero.Object.Position))
        {
            isWalking = false;
            ReachRing();
            if (indexSpawn == 0)
                CallLater(RefreshSpawn, AfterRing);
        }

        if (indexSpawn > 0 && !isWaveDue && count <= 0 && enemy.Count == 0 && spwanList.Exists(place => place.distance > indexSpawn))
        {
            isWaveDue = true;
            TellWayAtOnce();
            CallLater(RefreshSpawn, BetweenWaves);
        }

        SpareWhoCasts(hero);
        KeepOnStreet();
        Teach(hero);
    }

    protected override void OnDestroyed()
    {
        if (instance == this)
            instance = null;
        base.OnDestroyed();
    }

    /// <summary>Ada has come out into the street, and comes along, behind the fights.</summary>
    private void Open()
    {
        CreatTaskNPC(Ada, keepsOut: true);
        ada = npcList.GetValueOrDefault(Ada).Alive()?.GetComponent<ModelRenderer>();
        FaceEachOther();
        if (ThirdCamera.instance.Alive() is { } camera)
            camera.CutsToTalk = true;
        PutToBed();
        Talk(OpeningTalk, () =>
        {
            if (ThirdCamera.instance.Alive() is { } picture)
                picture.Partners = [];
            ShowStrength(Lends, "bells");
            if (ada != null)
                bell = Held.Show("bell", ada);
            CallEvery(Ring, 0, RingEvery);
        });
    }

    /// <summary>Ada comes along and rings it all night.</summary>
    private void Ring() => ada.Alive()?.Act("wave");

    /// <summary>Whoever walks past the ring has reached it, too.</summary>
    private bool HasReachedRing(Vector3 at) =>
        ring is not { } goal || Vector3.Distance(at, goal) <= NearRing || Vector3.Distance(at, start) >= Vector3.Distance(goal, start);

    private void RefreshSpawn()
    {
        isWaveDue = false;
        indexSpawn++;
        count = 0;
        if (indexSpawn == TrickWave)
            LineUpNeighbours();
        TeachWave();
        foreach (var place in spwanList.Where(place => place.distance == indexSpawn && place.Object.Tag != "Boss"))
        {
            count++;
            place.StartSpawn();
        }
    }

    /// <summary>What red ground costs one learns tonight: whoever steers sees it on their bar. They can't fall by it.</summary>
    public override int CostOfWarned(CharacterState struck, CharacterState attacker, int damage, bool isFirst) =>
        struck == CharacterManager.Steered && attacker.Alive() is { } foe && foe.groupIndex != struck.groupIndex ? isFirst ? (int)(NightBite * struck.maxHp) : 0 : damage;

    /// <summary>A plain blow is felt, and no more: whoever steers reads it for the first time.</summary>
    public override float WorthOf(CharacterState struck, CharacterState? attacker, SkillNode blow) =>
        base.WorthOf(struck, attacker, blow) * (struck == CharacterManager.Steered && blow.alertedType == 0 && attacker.Alive() is { state: Modestatus.Monster } ? Softly : 1);

    private const float Softly = 0.4f;

    private void Welcome(SceneObject go, CharacterData data)
    {
        if (go.GetComponent<CharacterState>() is not { } guest)
            return;
        guest.OnDead += _ => count--;
        guest.OnBeAttack += _ => Met();
        if (indexSpawn != TrickWave)
            return;
        elite.Add(guest);
        guest.OwnHealth = new ThiefHealth(this);
        if (CharacterManager.IsSteered)
            guest.ScaleHealth(Finer);
        GameLibrary.bossBlood.Alive()?.ShowBlood(guest);
        guest.OnHit += Endure;
        Endure(guest);
        if (CharacterManager.IsSteered)
        {
            CallLater(() => LeapIn(guest), 0);
            TryHats(guest);
            if (guest.pm is { } hands)
                hands.canAttackSwitch++; // they are full of hats: what is red under the hero is a hat's, and costs what a hat does
            guest.FallsWhereHeStands = true; // he has something to say
            guest.OnDeadDmg += Bury;
        }

        if (HasSleepers && guest.pm is { } motion)
            motion.canSkillSwitch++; // marked ground is for those who are worth it
        CallLater(AskOnceNear, TrickSeconds);
        guest.OnDead += SayLast;
        guest.OnDead += _ => EndCalls();
    }

    private void ShowCreateNamePanel()
    {
        Time.Factor = 1;
        if (SceneUIManager.instance.Alive() is { } screen)
            screen.SetMaskPanel(false);
        PlayersPlayVictoryMov();
        CancelCalls(Ring);
        bell.Alive()?.Leave();
        queue.Alive()?.Object.Destroy();
        Talk(LastTalk, Leave);
        ShowStrength(Lent, "bell-fades");
    }

    /// <summary>One breath in which all seems lost, and then it isn't.</summary>
    private void RingBack(CharacterState hero)
    {
        isRungBack = true;
        hero.CallLater(() =>
        {
            hero.Hp(-(int)(RingsBack * hero.maxHp), HUDType.Cure, true, hero, false);
            ShowStrength(Lends, "bells");
            FightWords.Warn(TI18N.GetLang("NightRingsBack"), StrengthSeconds);
        }, AfterRing);
    }

    private void ShowStrength(string looks, string sound)
    {
        if (player is not { } hero)
            return;
        EffectPool.Instance.Show(looks, hero.Object.Position, StrengthSeconds, hero.Object);
        FightSounds.Tell(sound, hero);
    }

    /// <summary>The heroes of the night were only borrowed, as their strength was.</summary>
    protected virtual void Leave()
    {
        WinCondition(true, false);
        if (SceneUIManager.instance.Alive() is { } screen)
            screen.HideUI();
        Global.isNightOver = true;
        playerData.GetInstance().herodataList.Clear();
        if (UiRoot.Current != null)
            Control.ShowGUI(UIPanelID.UICreateName);
    }

    /// <summary>People talk in the panel; where nobody watches, nobody has to read.</summary>
    protected static void Talk(int line, Action then)
    {
        if (UiRoot.Current != null)
            Control.ShowGUI(UIPanelID.UIFubenTaskDialogue, [line]);
        if (UiRoot.Current != null && UIFubenTaskDialogue.instance.Alive() is { } panel)
            panel.DialogEnd = then;
        else
            then();
    }
}
