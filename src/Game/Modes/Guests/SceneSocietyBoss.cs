using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// The fight with the guild's guest. First she receives; then everybody in the guild does what they can, one after the other, and
/// the server keeps count.
/// </summary>
public sealed class SceneSocietyBoss : GuestScene
{
    private const int UsualSeconds = 180;
    private const float ReceptionSeconds = 3.7f;

    /// <summary>What is reported each second after she has fallen asleep here, until the server knows.</summary>
    private const int LastTouch = 10000;

    /// <summary>Seconds between two reports.</summary>
    public static float TimeScale = 2;

    public static new SceneSocietyBoss? instance;

    private SceneObject? BossShow;
    private SceneNode? level;
    private float Timer;
    private int AllDamage, limit = UsualSeconds;

    /// <summary>How much of the visit is left.</summary>
    public float ShareOfTime => (float)SecondsLeft / limit;

    private static SocietyBossData State => SocietyManager.Single().SocietyBossData;

    /// <summary>The clock begins with the fight.</summary>
    public override void StartCD() { }

    protected override SceneType OwnType => SceneType.SocietyBoss;

    public override void InitScene()
    {
        instance = this;
        Global.isFB = true;
        level = Tables.Row<SceneNode>(GameLibrary.dungeonId);
        CDTimer.GetInstance().CDRunOrStop(false);
        ShowScreen(false);
        if ((BossShow = Object.Find("BossShow")) != null)
            BossShow.Active = true;
        CallLater(StopAni, ReceptionSeconds);
    }

    /// <summary>The server has told how she is.</summary>
    public void Refresh() => Lower(State.curhp);

    /// <summary>The server says that she sleeps.</summary>
    public void BossEndNotify()
    {
        CancelCalls(SendH);
        Finish(true);
    }

    /// <summary>Time is up, nobody stands, or the player has had enough.</summary>
    public override void WinCondition(bool isWin, bool isBackMajor)
    {
        if (isDungeonsEnd)
            return;
        SendHarm(false);
        if (isBackMajor)
        {
            Stop(false);
            GoHome();
        }
        else
        {
            Finish(isWin);
        }
    }

    /// <summary>She sleeps here. The result waits for the server.</summary>
    protected override void BossOverHandle(CharacterState bCs)
    {
        if (isDungeonsEnd)
            return;
        SendHarm(true);
        StopCountdown();
        CallEvery(SendH, 1, 1);
    }

    protected override void RecordDamage(CharacterState cs, CharacterState? attackCs, float damage)
    {
        base.RecordDamage(cs, attackCs, damage);
        AllDamage += (int)damage;
    }

    protected override void OnFrame()
    {
        base.OnFrame();
        Timer -= Time.Delta;
        if (Timer <= 0 && AllDamage > 0 && !isDungeonsEnd)
            SendHarm(false);
    }

    protected override void OnDestroyed()
    {
        if (instance == this)
            instance = null;
        base.OnDestroyed();
    }

    private static void ShowScreen(bool isShown)
    {
        if (SceneUIManager.instance.Alive() is { } screen)
            screen.Object.Active = isShown;
    }

    private static void Report(int damage, bool isAsleep)
    {
        if (GameLibrary.isNetworkVersion)
            MessageController.Instance.Send(MessageID.union_boss_damage_report,
                new JsonMap { ["damage"] = damage, ["die"] = isAsleep }, C2SMessageType.Active);
    }

    private static void SendH() => Report(LastTouch, false);

    /// <summary>The reception is over, and the fight begins.</summary>
    private void StopAni()
    {
        if (BossShow != null)
            BossShow.Active = false;
        ShowScreen(true);
        var rows = Tables.Rows<GuildBossNode>().Where(row => row.sence == level?.SceneId).ToArray();
        var places = rows.Where(static row => row.ishero != 0).Select(static row => (row.modelPos, row.rotation)).ToArray();
        // The last place is the second hero's.
        CreateTeam(places is [var first, var third, var second, ..] ? [first, second, third] : places);
        base.InitScene();
        foreach (var row in rows.Where(static row => row.ishero == 0))
            Invite(row.modelPos, static place =>
                place.PropCreatMonster((int)State.bossid, State.level, 1, 1, (long)State.maxhp, (long)State.curhp, ""));
        Refresh();
        Control.ShowGUI(UIPanelID.EmptyPanel);
        SecondsLeft = limit = level?.time_limit is > 0 and var seconds ? (int)seconds : UsualSeconds;
        BeginCountdown();
        SceneUIManager.instance.Alive()?.gamePrompt.Alive()?.StartGamePrompt((int)sceneType);
        CDTimer.GetInstance().CDRunOrStop(true);
        if (GameLibrary.autoMode)
            CharacterManager.GetOrCreate().SwitchAutoMode(true);
    }

    private void SendHarm(bool isAsleep)
    {
        if (AllDamage > 0 || isAsleep)
            Report(AllDamage, isAsleep);
        (AllDamage, Timer) = (0, TimeScale);
    }

    private void Finish(bool isWin)
    {
        if (isDungeonsEnd)
            return;
        Stop(isWin);
        if (GameLibrary.isNetworkVersion)
            CityWays.OpenBeside(UIPanelID.SocietyBossResultPanel, damageList, mCurHero, BossResultType.Society);
    }
}

/// <summary>Whose guest a result is about.</summary>
public enum BossResultType { None, Society, Team }
