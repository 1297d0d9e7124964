/*
 * Tests two kinds of trap against one hero on a fixed timetable. The constructor places the hero
 * outside before a trap is laid, and each test then calls Lay and moves the hero with Step. Every
 * Step costs a tenth of a second, which counts towards the trap's waiting, working and resting.
 */
using System.Numerics;
using Harbour.Client;
using Harbour.Engine;
using Harbour.Game;

namespace Harbour.Battle.Tests;

/// <summary>Traps work and rest by turns, and let go of those who leave.</summary>
public sealed class TrapTests : IDisposable
{
    private const long Slow = 401000200;
    private static readonly Vector3 Outside = new(0, 0, 3);

    private readonly Host host = TestGame.Start(EngineRoom.ForUnits);
    private readonly Fight fight;
    private readonly CharacterState hero;

    public TrapTests()
    {
        fight = new Fight(running: host);
        hero = fight.Add("yx_010", side: 1, level: 10);
        hero.Object.Position = Outside;
        host.Run(0.2f);
    }

    public void Dispose()
    {
        // The fight runs on the host, so it goes first.
        fight.Dispose();
        host.Dispose();
    }

    private bool IsSlow => SkillBuffManager.GetInst().GetSkillBuffListByCs(hero).Exists(static buff => buff.id == Slow);

    [Fact]
    public void Darts_cost_a_share_of_the_health_only_while_they_fly()
    {
        // Seconds since laying: the first step ends at 0.1, while the trap waits. The second entry
        // ends at 1.8, within the working time from 1 to 3, and the last at 4.0, within the rest
        // that lasts until 8.
        Lay(3);
        var full = hero.currentHp;
        Step(Vector3.Zero);
        Assert.Equal(full, hero.currentHp); // it still waits
        Step(Outside);
        host.Run(1.5f);
        Step(Vector3.Zero);
        Assert.Equal(0.9f, hero.hpPercent, 0.005f); // some of it heals at once
        Step(Outside);
        host.Run(2);
        var left = hero.currentHp;
        Step(Vector3.Zero);
        Assert.Equal(left, hero.currentHp); // it rests
    }

    [Fact]
    public void Soft_ground_slows_and_draws_in_until_one_is_out()
    {
        Lay(1);
        // The trap works from second 1 to 3. The hero leaves at about 1.7, so the slowing ends
        // because of leaving and not because the trap rests, and the pull must have stopped by
        // 2.0.
        host.Run(1.2f);
        Step(new Vector3(0, 0, 0.9f));
        host.Run(0.3f);
        Assert.True(IsSlow && hero.Object.Position.Z < 0.8f, $"{IsSlow} {hero.Object.Position}");
        Step(Outside);
        Assert.False(IsSlow);
        host.Run(0.3f);
        Assert.Equal(Outside.Z, hero.Object.Position.Z, 0.05f);
    }

    /// <summary>Waits a second, works for two, rests for five.</summary>
    private static void Lay(int kind)
    {
        var place = new SceneObject("Trap");
        var body = place.AddComponent<ColliderDetect>();
        body.AddBoxCollider(true, Vector3.Zero, new Vector3(2));
        TrapBaseScript.Make(kind, place)!.Init(body, [(Slow, 3)], 5, 2, 10, 1);
    }

    private void Step(Vector3 to)
    {
        hero.Object.Position = to;
        host.Run(0.1f);
    }
}
