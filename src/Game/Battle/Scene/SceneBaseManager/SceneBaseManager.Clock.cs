using Harbour.Engine;

namespace Harbour.Game;

// How long the battle has lasted, and when it is too long.
public partial class SceneBaseManager
{
    private const int UsualLimit = 300;

    /// <summary>Seconds since the scene began, without those in which the battle rests.</summary>
    public int battleTime;

    /// <summary>The battle's clock, in the server's seconds.</summary>
    public long currntTime;

    private CDTimer.CD? countdown;

    /// <summary>Seconds that are left, for whoever shows them; -1 without a limit.</summary>
    public int SecondsLeft { get; protected set; } = -1;

    /// <summary>Runs are over after a time; story levels go by the server's clock.</summary>
    public virtual void StartCD()
    {
        if (GameLibrary.dungeonId < LevelNumbers.Supplies)
            return;
        var limit = (int)(RowOf(GameLibrary.dungeonId)?.time_limit ?? 0);
        SecondsLeft = limit > 0 ? limit : UsualLimit;
        BeginCountdown();
    }

    /// <summary>The battle ends when <see cref="SecondsLeft"/> have passed.</summary>
    protected void BeginCountdown() => countdown = CDTimer.GetInstance().AddCD(1, (_, _) => CountDown(), SecondsLeft);

    /// <summary>The server has begun to count. Heroes who fought by themselves last time do so again.</summary>
    public void RunTime()
    {
        StopTime();
        if (GameLibrary.autoMode)
            CharacterManager.GetOrCreate().SwitchAutoMode(true);
        currntTime = GameLibrary.starTime;
        CallEvery(Timing, 0, 1);
    }

    /// <summary>A second has passed. Talks don't count for which the battle rests, nor does a guest's entrance for whoever steers, nor what follows the last blow; what people call out in its midst does.</summary>
    public virtual void Timing()
    {
        if (isHeld || IsDecided || isLastWord || GameLibrary.isBossChuChang && CharacterManager.IsSteered)
            return;
        currntTime++;
        if (!Kind.HasServerClock)
            return;
        SecondsLeft = (int)Math.Max(0, GameLibrary.endTime - currntTime);
        if (SecondsLeft > 0)
            return;
        StopTime();
        WinCondition(false, false);
    }

    public void StopTime() => CancelCalls(Timing);

    /// <summary>The player reads or chooses, and nobody fights.</summary>
    protected virtual bool IsWaiting => isHeld;

    private void RecordBattleTime() => battleTime += IsWaiting ? 0 : 1;

    private void CountDown()
    {
        if (this == null || isDungeonsEnd || --SecondsLeft > 0)
            return;
        TimeIsUp();
    }

    /// <summary>Whoever needs longer than <see cref="SecondsLeft"/> has lost.</summary>
    protected virtual void TimeIsUp() => WinCondition(false, false);

    protected void StopCountdown()
    {
        if (countdown is not null)
            CDTimer.GetInstance().RemoveCD(countdown);
        countdown = null;
    }
}
