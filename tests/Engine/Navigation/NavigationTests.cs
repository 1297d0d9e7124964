/*
 * Checks path finding, rays, obstacles and walking agents on one small court. The constructor
 * shows a place whose outline, holes and floors become the surface that the static Navigation
 * calls answer from. The first tests ask for paths and rays without running a frame. The later
 * ones put agents on the ground, give them a destination and run the host until their path is gone
 * or a time limit has passed. At, Box, Show and Agent keep the coordinates short: x runs along the
 * court and z across it.
 */
using System.Numerics;

namespace Harbour.Engine.Tests;

/// <summary>A court of 20 by 10 paces with a house of 2 by 6 in its middle, open on both sides.</summary>
public sealed class NavigationTests : IDisposable
{
    private readonly Host host = new(null, new NavigationRoom());

    /// <summary>
    /// The house leaves a strip two paces wide on either side, z from 0 to 2 and from 8 to 10. The
    /// ground is level up to x = 14, climbs to 1 at x = 16 and stays there.
    /// </summary>
    public NavigationTests() => Show(new Place
    {
        Meshes = [],
        Outline = Box(0, 0, 20, 10),
        Holes = [Box(9, 2, 11, 8)],
        Floors = [new Floor([new(14, 10), new(16, 10), new(16, 0), new(14, 0)], 0, 1), new Floor(Box(16, 0, 20, 10), 1, 1)],
    });

    public void Dispose() => host.Dispose();

    [Fact]
    public void The_shortest_way_bends_around_the_house()
    {
        var path = new NavigationPath();
        Assert.True(Navigation.FindPath(At(5, 4), At(13, 4), 1, path));
        Assert.Equal(PathState.Complete, path.State);
        // Round the side at z = 2 the way is 4.47 + 2 + 2.83 = 9.3 paces; round the other it would
        // be 12.1. The path touches the corners of the house themselves.
        Assert.Equal([At(5, 4), At(9, 2), At(11, 2), At(13, 4)], path.Corners, (a, b) => Vector3.Distance(a, b) < 0.05f);
    }

    [Theory]
    [InlineData(10, 5)] // inside the house
    [InlineData(5, 14)] // beyond the edge
    public void A_goal_beside_the_surface_gives_a_partial_way_to_its_nearest_point(float x, float z)
    {
        var path = new NavigationPath();
        Navigation.FindPath(At(5, 5), At(x, z), 1, path);
        Assert.Equal(PathState.Partial, path.State);
        // The middle of the house is as far from x = 9 as from x = 11, so the expected end is
        // asked for rather than written down.
        Assert.True(Navigation.Nearest(At(x, z), out var nearest, 10, 1));
        Assert.True(Vector3.Distance(path.Corners[^1], nearest) < 0.01f);
        // Only the goal may lie off the surface. A start there gives no path at all.
        Assert.False(Navigation.FindPath(At(x, z), At(5, 5), 1, path));
    }

    [Fact]
    public void An_obstacle_that_closes_the_court_leaves_a_partial_way_and_goes_with_its_object()
    {
        var path = new NavigationPath();
        // Turned by 90 degrees, the 12 paces of the wall lie across the court, z from -1 to 11,
        // and its thickness covers x from 6.75 to 7.25. The way therefore ends just before 6.75.
        var wall = new SceneObject("Wall") { Position = At(7, 5), LocalAngles = new Vector3(0, 90, 0) };
        wall.AddComponent<NavigationObstacle>().Size = new Vector3(12, 1, 0.5f);
        Navigation.FindPath(At(5, 5), At(15, 5), 1, path);
        Assert.Equal(PathState.Partial, path.State);
        Assert.InRange(path.Corners[^1].X, 6.7f, 6.75f);

        // Now the wall is ground of area 9. Ray returns true when it is stopped: the walking mask
        // is, while 513, which is bit 9 and bit 0, passes.
        wall.GetComponent<NavigationObstacle>()!.Areas = 1 << 9;
        Assert.True(Navigation.Ray(At(5, 5), At(8, 5), out _, Navigation.WalkMask));
        Assert.False(Navigation.Ray(At(5, 5), At(8, 5), out _, 513));
        wall.GetComponent<NavigationObstacle>()!.Areas = 0;

        // Here the wall covers z from 2 to 14 and leaves the strip below 2 open. The move counts
        // at once, without a frame.
        wall.Position = At(7, 8);
        Navigation.FindPath(At(5, 5), At(15, 5), 1, path);
        Assert.Equal(PathState.Complete, path.State);
        wall.Position = At(7, 5);
        // Back in the closing place but inactive, the wall must not block anything.
        wall.Active = false;
        Navigation.FindPath(At(5, 5), At(15, 5), 1, path);
        Assert.Equal(PathState.Complete, path.State);
    }

    [Fact]
    public void Areas_let_in_only_who_may_enter()
    {
        var surface = new Surface(Box(0, 0, 10, 10), [new GroundCut(Box(4, 0, 6, 10), 1 << 9)], []);
        Assert.True(surface.Ray(At(1, 5), At(9, 5), 1).IsBlocked);
        Assert.False(surface.Ray(At(1, 5), At(9, 5), 513).IsBlocked);
        // -1 has all bits set and may enter every area.
        Assert.False(surface.Ray(At(1, 5), At(9, 5), -1).IsBlocked);
        Assert.True(surface.Ray(At(1, 5), At(9, 5), 1 << 18).IsBlocked);
        // The cut reaches from x = 4 to 6, so ground for mask 1 is a whole pace away, beyond the
        // half pace allowed. With 513 the point itself is ground.
        Assert.False(surface.Nearest(At(5, 5), 0.5f, 1, out _));
        Assert.True(surface.Nearest(At(5, 5), 0.01f, 513, out _));
    }

    [Fact]
    public void Slopes_rise_from_their_first_edge()
    {
        // 13 lies before the slope, 15 halfway up and 18 on the raised floor.
        Assert.Equal([0, 0.5f, 1], new[] { 13f, 15, 18 }.Select(x => MathF.Round(Navigation.Surface!.HeightAt(At(x, 5)), 3)));
    }

    [Theory]
    [InlineData(0.1f)]
    [InlineData(0.8f)]
    [InlineData(0)]
    public void An_agent_comes_nearer_than_its_stopping_distance(float stopping)
    {
        var agent = Agent(5, 4);
        agent.StoppingDistance = stopping;
        Assert.True(agent.SetDestination(At(13, 4)));
        Assert.InRange(agent.RemainingDistance, 9.3f, 9.4f);
        Assert.True(host.RunUntil(() => !agent.HasPath, 8));
        var away = Vector3.Distance(agent.Object.Position, At(13, 4));
        // The agent must stop inside its distance but not much inside: 0.8 allows 0.65 to 0.8. For
        // 0 it has to stand on the goal to within a thousandth.
        Assert.InRange(away, MathF.Max(0, stopping - 0.15f), MathF.Max(stopping, 0.001f));
        // Angles from 0 to 180 look towards growing x, the way it went.
        Assert.InRange(agent.Object.Angles.Y, 0, 180);
    }

    [Fact]
    public void The_same_goal_each_frame_costs_nothing_and_keeps_the_pace()
    {
        var agent = Agent(1, 1);
        var steps = 0;
        host.Run(0.1f);
        agent.SetDestination(At(18, 9));
        // The first second stays outside the measurement, so that what is set up once isn't
        // counted.
        host.Run(1);
        var before = GC.GetAllocatedBytesForCurrentThread();
        while (agent.HasPath)
        {
            // If naming the same goal again made the agent start anew, it would need more frames
            // than the range allows.
            agent.SetDestination(At(18, 9));
            host.Frame();
            steps++;
        }

        // Naming a goal that is already reached must not start a path either.
        agent.SetDestination(At(18, 9));
        var allocated = GC.GetAllocatedBytesForCurrentThread() - before;
        Assert.False(agent.HasPath);
        Assert.InRange(steps, 200, 300);
        Assert.InRange(allocated, 0, 12 * steps); // the smallest object has 24 bytes: none each frame, though the runtime may need one for itself
    }

    [Fact]
    public void Writing_the_position_moves_the_agent_and_off_and_on_drops_its_path()
    {
        var agent = Agent(1, 5);
        agent.SetDestination(At(7, 5));
        host.Run(0.5f);
        agent.Object.Position = At(12, 5);
        host.Frame();
        // Put down beyond the house, the agent keeps its goal and goes on from the new place
        // instead of being drawn back.
        Assert.True(agent.HasPath);
        Assert.True(agent.Object.Position.X > 11);

        agent.Enabled = false;
        Assert.False(agent.SetDestination(At(1, 1)));
        agent.Object.Position = new Vector3(12, 7, 5);
        host.Run(0.5f);
        // While disabled, the agent leaves even a height of 7 alone.
        Assert.Equal(new Vector3(12, 7, 5), agent.Object.Position);
        agent.Enabled = true;
        // Switched on again, it has forgotten its goal, and 7 above the ground is not on the
        // surface.
        Assert.False(agent.HasPath || agent.IsOnSurface);
    }

    [Fact]
    public void Steps_slide_along_edges_and_never_leave_the_surface()
    {
        var agent = Agent(8, 5);
        // The push meets the house at x = 9 after about 10 steps and slides along it until z = 8,
        // after about 100. The remaining 200 are more than enough for the 11 paces to the far
        // edge, where the ground is 1 high.
        for (var i = 0; i < 300; i++)
        {
            agent.Move(new Vector3(0.1f, 0, 0.03f));
            Assert.True(Navigation.Surface!.Contains(agent.Object.Position));
        }

        Assert.True(agent.Object.Position.X > 19.9f, agent.Object.Position.ToString());
        Assert.Equal(1, agent.Object.Position.Y, 3);
    }

    [Fact]
    public void Two_who_meet_pass_each_other()
    {
        // Each one's goal is the other's start, so they meet head on along one line.
        var (one, other) = (Agent(2, 1), Agent(8, 1));
        one.SetDestination(At(8, 1));
        other.SetDestination(At(2, 1));
        var nearest = float.MaxValue;
        Assert.True(host.RunUntil(() =>
        {
            // Measured in each frame, since only the closest moment shows whether they walked
            // through each other.
            nearest = MathF.Min(nearest, Vector3.Distance(one.Object.Position, other.Object.Position));
            return !one.HasPath && !other.HasPath;
        }, 6));
        Assert.True(nearest > 0.3f, nearest.ToString());
    }

    [Fact]
    public void A_goal_that_walks_is_caught_and_a_wall_that_rises_is_walked_around()
    {
        var (hunter, prey) = (Agent(1, 1), Agent(8, 5));
        (hunter.Speed, hunter.StoppingDistance) = (4, 0.5f);
        prey.SetDestination(At(19, 9));
        host.Run(1);
        // Appears when both are already under way and covers x from 12.5 to 13.5 and z from 4.5 to
        // 9.5. Neither may step into it.
        var wall = new SceneObject("Wall") { Position = At(13, 7) }.AddComponent<NavigationObstacle>();
        wall.Size = new Vector3(1, 1, 5);
        Assert.True(host.RunUntil(() =>
        {
            Assert.True(Navigation.Surface!.Contains(hunter.Object.Position) && Navigation.Surface.Contains(prey.Object.Position));
            hunter.SetDestination(prey.Object.Position);
            return !hunter.HasPath;
        }, 8));
        Assert.True(Vector3.Distance(hunter.Object.Position, prey.Object.Position) < 0.5f);
    }

    [Fact]
    public void Crowds_that_meet_in_a_narrow_place_all_get_through()
    {
        var walkers = new List<NavigationAgent>();
        for (var i = 0; i < 24; i++)
        {
            // Even numbers start on the left, odd ones on the right, twelve a side in three rows
            // of four. Number 0 goes from (1, 1) to (18, 8) and number 1 from (19, 1) to (2, 8),
            // so both crowds need the strips beside the house.
            var (x, z) = (i / 2 % 4 + 1, i / 8 + 1);
            walkers.Add(i % 2 == 0 ? Agent(x, z) : Agent(20 - x, z));
            walkers[i].StoppingDistance = 0.5f;
            walkers[i].SetDestination(i % 2 == 0 ? At(19 - x, 9 - z) : At(1 + x, 9 - z));
        }

        Assert.True(host.RunUntil(() => !walkers.Exists(w => w.HasPath), 25), $"{walkers.Count(w => w.HasPath)} are stuck");
    }

    /// <summary>
    /// The height stays 0 even over the raised end, where goals such as At(18, 9) still have to be
    /// found.
    /// </summary>
    private static Vector3 At(float x, float z) => new(x, 0, z);

    private static Vector2[] Box(float left, float back, float right, float front) =>
        [new(left, back), new(right, back), new(right, front), new(left, front)];

    private static void Show(Place place) => new SceneObject("Place").AddComponent<PlaceRenderer>().Place = place;

    /// <summary>
    /// The place is set before the component is added, so the agent begins on the ground meant for
    /// it.
    /// </summary>
    private static NavigationAgent Agent(float x, float z) => new SceneObject("Walker") { Position = At(x, z) }.AddComponent<NavigationAgent>();
}
