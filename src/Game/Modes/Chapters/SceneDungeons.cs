using System.Collections;
using BattleCore;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>A level of the chapter map: guests come in waves, and the last of them with some ceremony.</summary>
public partial class SceneDungeons : HeroTeamScene
{
    private const float ArmSeconds = 0.1f, BetweenPlaces = 0.1f, WarningSeconds = 1.5f;

    public static new SceneDungeons? instance;

    /// <summary>The present wave, and the last.</summary>
    public int indexSpawn, endSpawn;

    /// <summary>Further waves may come.</summary>
    public bool isBrushStrange = true;

    private bool isHaveBoss, isStartedCor;

    /// <summary>Whoever steers sees the last of a crowd run home, and this long after that the guest.</summary>
    private const float Breath = 0.7f;

    /// <summary>They come up to him on their own feet, so near. Nobody runs through empty ground: so long after their last blow he comes. Whoever waits half-way is met first, and what they are asked to find is fetched, but not for ever.</summary>
    private const float ComesUp = 6, Runs = 1.6f, RunsAfter = 0.9f, WaitsHalfway = 12, Fetches = 6;

    protected override SceneType OwnType => SceneType.KM;

    public override void InitScene()
    {
        instance = this;
        RememberTheWay();
        ReadTask(0);
        effectList = Object.GetComponentsBelow<EffectBlock>();
        foreach (var place in Object.GetComponentsBelow<SpawnMonster>())
        {
            place.isKM = false;
            place.OnCreatMonster += WatchBoss;
            spwanList.Add(place);
            isHaveBoss |= place.Object.Tag == "Boss";
            endSpawn = Math.Max(endSpawn, place.distance);
        }

        if (spwanList.Count > 0)
        {
            isBrushStrange = false;
            CDTimer.GetInstance().AddCD(ArmSeconds, (_, _) => isBrushStrange = true);
        }

        CreateTeam();
        BeginBeforeTheFirst();
        TimingBrush();
        base.InitScene();
        CreateBoxMonster();
        PutPlaythings();
        if (StoryRules.HasWetPrints && !knowsTheWay && CharacterManager.GetOrCreate().autos is { } way)
            WetPrints.Lay(Object, Array.ConvertAll(way, static point => point.Position), [.. spwanList.Where(static place => !CrowdActs.IsLeftOut(GameLibrary.dungeonId, place.distance)).Select(static place => place.Object.Position)]);
        distant = [.. RowsOf<BossActNode>(static row => row.wave > 0 && row.level == GameLibrary.dungeonId).OrderBy(static row => row.wave)];
        SkillLesson.Begin(Object, GameLibrary.dungeonId);
    }

    protected override bool ChoiceEndsAuto => false;

    protected override void OnFrame()
    {
        base.OnFrame();
        LookForFallen();
        FollowCrowd();
        if (StoryRules.HasHaste && Steered is { isDie: false } leader)
            KeepPace(mCurHero, leader);
    }

    protected override void OnFixedStep()
    {
        base.OnFixedStep();
        KeepPaceOfWaves();
        FollowLastOnes();
        HearGuest();
        if (IsOnlyGuestLeft)
            effectList.ForEach(static gate => gate.Alive()?.LeaveOpen()); // one sees the way to him before he comes
        if (isBrushStrange && !isStartedCor && !isTaskDialoging && !isDungeonsEnd && enemy.TrueForAll(IsRunner))
            StartRoutine(BrushStrange());
    }

    /// <summary>Lets the next wave come.</summary>
    private IEnumerator BrushStrange()
    {
        isStartedCor = true;
        if (Steered is not null && crowd is { Lingers: > 0 and var seconds })
            yield return Wait.Seconds(seconds);
        indexSpawn++;
        LeaveOut();
        if (!isHaveBoss && indexSpawn == endSpawn)
        {
            isBrushStrange = false;
            LetBossEnter();
            yield return null;
        }

        var started = 0;
        var crowds = Steered is not null && IsCrowdDue ? CrowdActs.Of(GameLibrary.dungeonId, indexSpawn) : null;
        for (var i = 0; i < spwanList.Count - (isHaveBoss ? 0 : 1); i++)
        {
            if (spwanList[i].distance != indexSpawn)
                continue;
            started++;
            if (crowds is not null)
                continue;
            spwanList[i].StartSpawn();
            yield return Wait.Seconds(BetweenPlaces);
        }

        if (crowds is var (act, who))
        {
            LetStand([.. spwanList.Take(spwanList.Count - (isHaveBoss ? 0 : 1)).Where(place => place.distance == indexSpawn)], act, who);
            yield return Wait.Seconds(BetweenPlaces);
        }

        if (started == 0)
        {
            isBrushStrange = false;
            if (StoryRules.IsEarlyOrdinary && Steered is { isDie: false } walker)
                MeetHalfway(walker);
            // Whoever waits at the end comes as soon as the way to him is open; later, when somebody steps into his hall.
            if (StoryRules.IsEarly && sceneNode is { BossMeets: true })
            {
                if (Steered is not null)
                {
                    if (AreLeaving)
                    {
                        yield return Wait.For(() => !AreLeaving);
                        yield return Wait.Seconds(Breath);
                    }

                    isGuestOnHisWay = true;
                    var (hall, met, since) = (spwanList[^1].Object.Position, 0f, Time.Seconds);
                    yield return Wait.For(() =>
                    {
                        if (halfway.Alive() is { HasLeft: false } && Time.Seconds < since + WaitsHalfway)
                            met = Time.Seconds;
                        if (Steered is { } finder && LostNearby(finder.Object.Position) != null && Time.Seconds < Math.Max(since, CharacterManager.SteppedAt) + Fetches)
                            met = Time.Seconds; // they are asked to fetch it, and on their way
                        return Math.Min(SinceBlow, Time.Seconds - met) > (halfway.Alive() is { HasLeft: true } ? RunsAfter : Runs) || Steered is not { } hero || BattleUtil.ReachPos(hero.Object.Position, hall, ComesUp);
                    });
                }

                LetBossEnter();
            }
        }

        isStartedCor = false;
    }

    private bool isGuestOnHisWay;

    internal override bool IsGuestOnHisWay => (isGuestOnHisWay || IsOnlyGuestLeft) && halfway.Alive() is not { HasLeft: false };

    /// <summary>He comes by himself as soon as the last of those before him has gone: nobody is led to his hall.</summary>
    private bool IsOnlyGuestLeft => StoryRules.IsEarly && Steered is not null && sceneNode is { BossMeets: true }
        && spwanList.TrueForAll(place => place == null || place.spawnOver || place.Object.Tag == "Boss" || StaysEmpty(place)) && !enemy.Exists(foe => foe.IsStanding() && !IsLeaving(foe));

    private bool AreLeaving => enemy.Exists(static foe => foe.GetComponent<GoesHome>() is { Enabled: true });

    private void LetBossEnter()
    {
        if (bossChuChang.Alive() is { } entrance && entrance.bossobj != null)
        {
            entrance.Await();
            return;
        }

        if (StoryRules.GuestsAreShown)
        {
            ShowBossWinning();
            return;
        }

        if (SceneUIManager.instance.Alive()?.bossWarning is { } banner && banner != null)
            banner.ShowWarning(WarningSeconds);
        CallLater(ShowBossWinning, WarningSeconds);
    }

    private void ShowBossWinning()
    {
        if (spwanList is not [.., var last])
            return;
        var entrance = Object.GetOrAddComponent<BossChuChang>();
        (entrance.bossobj, entrance.isWarning) = (last.Object, true);
        var name = QvDataNodeTable<MonsterAttrNode>.GetSingleton().FindDataByType(last.spawnQueue)?.name ?? "";
        entrance.Await(sceneNode?.needAnimation ?? 0, name);
    }

    /// <summary>The battle is won as the boss falls.</summary>
    private void WatchBoss(SceneObject go, CharacterData data)
    {
        if (!BattleUtil.IsBoss(data) || go.GetComponent<CharacterState>() is not { } boss)
            return;
        if (bossCs == null)
            NoteArrival();
        NoteBoss(go, data);
        boss.OnDead += EndWithFall;
    }
}
