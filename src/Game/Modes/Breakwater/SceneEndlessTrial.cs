using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// The breakwater: three heroes hold it against wave after wave, each of which comes in parts. Health is kept from one to the
/// next; who fell gets up again with what they had before. The run is over when all three are down.
/// </summary>
public sealed class SceneEndlessTrial : HeroTeamScene
{
    private const int LastWave = 100;
    private const float SlowMotion = 0.3f, SecondsToBreak = 1, SecondsToNextPart = 3;
    private const float WaveScore = 1000, LastScore = 500;
    private const int Tries = 5, TrySeconds = 2;

    /// <summary>Whoever comes here sees the whole breakwater.</summary>
    private const float WholeRoom = 100;

    /// <summary>They climb so much further up than others, and are fought there, not among the breakers.</summary>
    private const float Ashore = 0.55f;

    public static new SceneEndlessTrial? instance;

    /// <summary>Pattern of the places from which the sea sends somebody.</summary>
    public SceneObject? spawnMonsterPrefab;

    /// <summary>The wave that is fought, or was held last, and how many of its parts have come.</summary>
    public int currentWaveId = 1, currentSWaveId;

    /// <summary>Damage in this wave, by the number of who did it.</summary>
    [NotContent] public Dictionary<long, float> heroDamageDict = [];

    /// <summary>The run is over; and the last wave was held.</summary>
    public bool isEnd, isEndWaveFinished;

    private static readonly (Vector3 Place, float Turn)[] Posts =
        [(new(0, 0, -1), 180), (new(-0.66f, 0, 0), -60), (new(0.66f, -0.1f, 0), 60)];

    /// <summary>The last wave that was held today, and with it all before.</summary>
    public int Held { get; private set; }

    /// <summary>The strongest who still stands of those whom the sea has sent.</summary>
    public CharacterState? Strongest =>
        enemyCharacterStateList.Where(static unit => unit.IsStanding()).MaxBy(static unit => unit.maxHp);

    private readonly List<CharacterState> enemyCharacterStateList = [];
    private EndlessTrialConfigNode? currentSWaveData;
    private bool isWaveOver;
    private Routine? opening;

    private static UIEndlessTrialBattleMgr Screen => UIEndlessTrialBattleMgr.Instance;

    protected override SceneType OwnType => SceneType.EndlessTrial;

    /// <summary>As in the story's later chapters: who steers holds more waves than who looks on.</summary>
    protected override float HelpElsewhere => 1.45f;

    public override void InitScene()
    {
        instance = this;
        Screen.Enter();
        Global.heroFightType = DungeonHeroFightType.Three;
        Held = UIEndlessTrialMgr.nextWave - 1;
        CreateTeam();
        base.InitScene();
        StartWave(UIEndlessTrialMgr.nextWave, false);
        SceneUIManager.instance.Alive()?.gamePrompt.Alive()?.StartGamePrompt((int)sceneType);
    }

    /// <summary>A wave comes. The heroes are back at their posts.</summary>
    public void StartWave(int waveId, bool first)
    {
        Time.Factor = 1;
        (currentWaveId, currentSWaveId, isWaveOver) = (waveId, 0, false);
        heroDamageDict.Clear();
        Screen.SetWave(waveId);
        RunTime();
        (currntTime, playerDeadNum) = (0, 0);
        for (var place = 0; place < mCurHero.Count; place++)
        {
            if (mCurHero[place] == null || mCurHero[place].isDie)
                HeroReborn(place);
            StandAtPost(place);
        }

        CreateEnemys(waveId);
    }

    /// <summary>Everybody can do everything again.</summary>
    public void RestorCd()
    {
        if (FightTouch._instance.Alive() is { } controls)
        {
            for (var i = 1; i <= 7; i++)
                (i <= 4 ? controls.GetSkillBtn(i) : controls.GetSummonBtn(i)).Alive()?.ResetCD(0);
        }

        foreach (var hero in mCurHero)
        {
            if (hero != null && hero.GetComponent<EndlessTrialHeroAI>() is { } mind)
                mind.aiSkillHandler.SetSkills(hero.GetSkills(), null);
        }
    }

    public float GetAllDamage() => heroDamageDict.Values.Sum();

    public override void Timing()
    {
        base.Timing();
        Screen.SetTime(currntTime);
    }

    /// <summary>Nobody is left, or the player goes: between two waves that ends nothing.</summary>
    public override void SendEndMessage(bool isWin, bool isBackMajor)
    {
        if (isBackMajor)
            GoHome();
        else
            EndRun();
    }

    /// <summary>The run is over, and the server tells what it has brought.</summary>
    public void EndRun()
    {
        if (isEnd)
            return;
        isEnd = true;
        StopTime();
        SendBattleResult(false);
    }

    protected override BasePlayerAI MindOf(CharacterState hero)
    {
        var mind = hero.Object.GetOrAddComponent<EndlessTrialHeroAI>();
        mind.bornPosition = PostOf(mCurHero.IndexOf(hero));
        return mind;
    }

    protected override void PlaceReborn(CharacterState back, int index) => StandAtPost(index);

    protected override void OnDestroyed()
    {
        if (instance == this)
        {
            instance = null;
            CoroutineUtil.Instance.Stop(opening);
            Screen.Exit();
        }

        base.OnDestroyed();
    }

    private static Vector3 PostOf(int place) =>
        CharacterManager.GetOrCreate().Object.ToWorld(Posts[Math.Clamp(place, 0, Posts.Length - 1)].Place);

    private void StandAtPost(int place)
    {
        var hero = mCurHero[place].Object;
        (hero.Position, hero.LocalAngles) = (PostOf(place), new Vector3(0, Posts[Math.Min(place, Posts.Length - 1)].Turn, 0));
    }

    private void CreateEnemys(int waveId)
    {
        enemyCharacterStateList.Clear();
        currentSWaveData = QvDataNodeTable<EndlessTrialConfigNode>.GetSingleton().DataNodeList?.Values.FirstOrDefault(row =>
            row.waveId == waveId);
        foreach (var (before, part) in (currentSWaveData?.swaveDataList ?? []).Index())
            SendPart(before + 1, part.time);
    }

    /// <summary>A part of the wave comes after a while, unless it has come before.</summary>
    private void SendPart(int number, float seconds)
    {
        var wave = currentWaveId;
        CallLater(() =>
        {
            if (wave != currentWaveId || isWaveOver || isDungeonsEnd || currentSWaveId >= number)
                return;
            currentSWaveId = number;
            CreateEnemysFun(currentSWaveData!.swaveDataList[number - 1].enemyDataList);
        }, seconds);
    }

    private void CreateEnemysFun(List<EndlessTrialEnemyData> enemies)
    {
        var places = Tables.Row<EndlessTrialPosNode>(enemies.Count)?.monsterPosList ?? [];
        foreach (var (at, enemy) in enemies.Index())
        {
            var spot = FreeSpot();
            spot.Object.LocalPosition = places.Count > 0 ? places[at % places.Count] : new Vector3(at % 5 - 2, 0, 6);
            if (BattleUtil.IsBossRow(enemy.id))
                spot.Object.LocalPosition *= Ashore;
            spot.PropCreatMonster((int)enemy.id, enemy.lv, 1, 1, "");
        }
    }

    /// <summary>A place on which nobody stands any more: whoever was made there moves along with it.</summary>
    private SpawnMonster FreeSpot()
    {
        if (spawnMonsterList.Find(static spot => spot.Object.ChildCount == 0) is { } free)
            return free;
        var spot = spawnMonsterPrefab != null
            ? spawnMonsterPrefab.Copy(Object).GetComponent<SpawnMonster>()!
            : new SceneObject("Spawn", Object).AddComponent<SpawnMonster>();
        spot.OnCreatMonster = Welcome;
        spawnMonsterList.Add(spot);
        return spot;
    }

    private void Welcome(SceneObject made, CharacterData data)
    {
        data.sight = WholeRoom;
        if (made.GetComponent<EndlessTrialMonsterAI>() is { } mind)
            mind.targetCs = player;
        var unit = made.GetComponent<CharacterState>()!;

        enemyCharacterStateList.Add(unit);
        unit.OnDead += EnemyDeadHandle;
        unit.OnAttackDmg += RecordDamage;
    }

    private void RecordDamage(CharacterState struck, CharacterState? attacker, float damage)
    {
        if (attacker.Alive()?.CharData is { } who)
            heroDamageDict[who.id] = heroDamageDict.GetValueOrDefault(who.id) + damage;
    }

    private void EnemyDeadHandle(CharacterState dead)
    {
        if (isWaveOver || isDungeonsEnd || enemyCharacterStateList.Exists(static unit => unit.IsStanding()))
            return;
        if (currentSWaveId < currentSWaveData!.swaveDataList.Count)
            SendPart(currentSWaveId + 1, SecondsToNextPart);
        else
            EnemyAllDead();
    }

    private void EnemyAllDead()
    {
        (isWaveOver, Time.Factor) = (true, SlowMotion);
        StopTime();
        var (wave, seconds) = (Held = currentWaveId, (int)currntTime);
        isEndWaveFinished = wave >= LastWave;
        opening = CoroutineUtil.Instance.WaitTime(SecondsToBreak, true, () =>
        {
            if (isEndWaveFinished)
                Screen.ShowTheEndUI(LastScore, wave, seconds);
            else
                Screen.ShowWinPanel(WaveScore, wave, seconds);
        });
        SendBattleResult(true);
    }

    /// <summary>Tells the server until it has heard it: always the same wave, and the health of that moment.</summary>
    private void SendBattleResult(bool isWin)
    {
        foreach (var unit in mCurHero)
        {
            if (!unit.IsStanding() || unit.CharData is not HeroData hero)
                continue;
            hero.currentHp = unit.currentHp;
            if (Global.endlessTrialHeroData.Values.OfType<JsonMap>()
                .FirstOrDefault(told => AscertainUtil.TryGetLong(told, "id", 0) == hero.id) is { } known)
                known["chp"] = unit.currentHp;
        }

        if (!GameLibrary.isNetworkVersion)
            return;
        var (wave, result, heroes) = (currentWaveId, isWin ? 1 : -1, Global.endlessTrialHeroData);
        Send();
        MessageResend.Execute(MessageMediatType.common_endless_trial_settlement_ret, Send,
            static () => GameDebug.LogError("重发无尽试练副本结算消息失败", DebugLevel.None), TrySeconds, Tries);

        void Send() => ClientSendDataMgr.GetSingle().GetBattleSend().SendEndlessTrialSettlement(wave, result, heroes);
    }
}
