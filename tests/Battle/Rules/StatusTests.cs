/*
 * Tests how StateHelper picks a unit's status. The helper asks the stub Unit for its condition,
 * gets each status from the stub Factory, and reports a change through OnNewStatus. Update moves
 * by conditions, while ChangeStatusTo asks for one status directly and answers whether it was
 * entered.
 */
using Harbour.Engine;
using Harbour.Game;

namespace Harbour.Battle.Tests;

/// <summary>Units that go from status to status by conditions.</summary>
public sealed class StatusTests : IDisposable
{
    private readonly Host host = TestGame.Start();

    public void Dispose() => host.Dispose();

    [Fact]
    public void The_first_condition_that_holds_leads_on_unless_the_next_status_refuses()
    {
        var unit = new Unit();
        var helper = new StateHelper(unit);
        var factory = new Factory();
        foreach (var status in new[] { STATUS.IDLE, STATUS.HIT, STATUS.CANNOTCONTROL })
            helper.AddStatus(status, factory);
        // With no status yet, the first Update enters IDLE.
        helper.Update();
        Assert.Equal(STATUS.IDLE, helper.CurStatus);

        (unit.UnderAttack, unit.Buff) = (true, STATUS.CANNOTCONTROL);
        // The pause is static and would outlive this test, so it has to be set back. While it
        // holds, Update ignores the waiting hit.
        StateHelper.GlobalPause = true;
        helper.Update();
        Assert.Equal(STATUS.IDLE, helper.CurStatus);
        StateHelper.GlobalPause = false;
        helper.Update();
        // Both the hit and the buff call for a change here, and HIT wins. Told shows that the unit
        // heard of it.
        Assert.Equal((STATUS.HIT, STATUS.HIT), (helper.CurStatus, unit.Told));

        factory.Refuses = true;
        // IDLE is refused by OnEnter and DEAD was never added. Both calls run, because || goes on
        // only after a false.
        Assert.False(helper.ChangeStatusTo(STATUS.IDLE) || helper.ChangeStatusTo(STATUS.DEAD));
        Assert.Equal(STATUS.HIT, helper.CurStatus);
    }

    private sealed class Factory : IStatusFactory
    {
        public bool Refuses { get; set; }

        /// <summary>
        /// Each status keeps the factory itself, so setting Refuses later also affects statuses
        /// already made.
        /// </summary>
        public IStatus CreateLogicByStatus(STATUS st) => new Plain(this);
    }

    private sealed class Plain(Factory factory) : BaseStatus
    {
        public override bool OnEnter(STATUS last) => !factory.Refuses;
    }

    private sealed class Unit : IActorController
    {
        public STATUS Buff { get; set; } = STATUS.NONE;

        public STATUS Told { get; private set; }

        public bool IsLockedPosition { get; set; }

        public bool UnderAttack { get; set; }

        public bool IsDead() => false;

        public bool IsUnderControl() => true;

        public STATUS GetEffectOfBuff() => Buff;

        public short GetRoleType() => 110;

        public void OnNewStatus(STATUS lastStatus, STATUS newStatus) => Told = newStatus;
    }
}
