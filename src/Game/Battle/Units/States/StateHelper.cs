using Harbour.Engine;

namespace Harbour.Game;

/// <summary>What a unit does in one status, and which comes next.</summary>
public interface IStatus
{
    void Init(IActorController controller, StateHelper helper);

    /// <summary><see cref="STATUS.NONE"/> to stay.</summary>
    STATUS GetNextStatus();

    void UpdateLogic();

    void OnLeave(STATUS next);

    /// <summary>False refuses the change.</summary>
    bool OnEnter(STATUS last);
}

/// <summary>Makes what a status does; none for those that it doesn't know.</summary>
public interface IStatusFactory
{
    IStatus? CreateLogicByStatus(STATUS st);
}

/// <summary>
/// Takes a unit from status to status: for units that are driven by conditions. Those of battles are driven by their movements.
/// </summary>
public sealed class StateHelper(IActorController controller)
{
    private const int FirstHero = 101, LastHero = 199;

    /// <summary>Heroes decide in every frame, all others in every fourth.</summary>
    private const int SlowFrames = 4;

    private readonly Dictionary<STATUS, IStatus> statusMap = [];

    /// <summary>Stops all of them but those who are down.</summary>
    public static bool GlobalPause { get; set; }

    public bool IgnoreGlobalPause { get; set; }

    public STATUS CurStatus { get; private set; }

    public bool IsPlayer => controller.GetRoleType() is >= FirstHero and <= LastHero;

    public bool ContainsStatus(STATUS status) => statusMap.ContainsKey(status);

    public IStatus? GetStatus(STATUS status) => statusMap.GetValueOrDefault(status);

    public void AddStatus(STATUS st, IStatusFactory factory)
    {
        if (ContainsStatus(st) || factory.CreateLogicByStatus(st) is not { } status)
            return;
        status.Init(controller, this);
        statusMap.Add(st, status);
    }

    /// <summary>Changes, if there is such a status and it takes the unit. Either way the unit is free to change again.</summary>
    public bool ChangeStatusTo(STATUS st)
    {
        controller.IsLockedPosition = false;
        if (GetStatus(st) is not { } next || !next.OnEnter(CurStatus) || GetStatus(CurStatus) is not { } current)
            return false;
        current.OnLeave(st);
        var last = CurStatus;
        CurStatus = st;
        controller.OnNewStatus(last, st);
        return true;
    }

    /// <summary>Once a frame.</summary>
    /// <param name="server">Whoever has to agree to a change first; the unit waits where it is until that changes it.</param>
    public void Update(IStatusHandler? server = null)
    {
        if (GlobalPause && !IgnoreGlobalPause && CurStatus != STATUS.DEAD || !IsPlayer && Time.Frame % SlowFrames != 0
            || GetStatus(CurStatus) is not { } current)
            return;
        current.UpdateLogic();
        if (controller.IsLockedPosition || !controller.IsUnderControl() || current.GetNextStatus() is not (not STATUS.NONE and var next))
            return;
        if (next == STATUS.IDLE && !GameLibrary.CheckPlayIdel())
            next = STATUS.PREPARE;
        if (server is null)
        {
            ChangeStatusTo(next);
            return;
        }

        controller.IsLockedPosition = true;
        server.ChangeStatusTo(next);
    }
}
