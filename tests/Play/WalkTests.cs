/*
 * Drives the town scene through a simulated input device and checks where the hero ends up. The
 * constructor starts a host, waits for the data, opens the town and waits for a living player;
 * xUnit builds a new instance for each test, so each begins with a freshly placed hero. The tests
 * press keys or tap, let game time pass on the host, then read position, facing and animation from
 * the scene objects.
 */
using System.Numerics;
using Harbour.Engine;
using Harbour.Game;

namespace Harbour.Play.Tests;

/// <summary>The player's hero in the town.</summary>
public sealed class WalkTests : IDisposable
{
    private readonly InputDevice hands = new();
    private readonly Host host;
    private readonly SceneObject hero;

    public WalkTests()
    {
        host = TestGame.Start([hands, new TouchRouter(), .. EngineRoom.ForUnits]);
        TestGame.AddFlow();
        Assert.True(host.RunUntil(() => JsonDataLoadManager.Instance.LoadFinish));
        Harbour.Engine.Scenes.Load("UI_MajorCity01");
        Assert.True(host.RunUntil(() => CharacterManager.PlayerAlive, 5));
        host.Run(0.5f);
        hero = CharacterManager.player!;
    }

    public void Dispose() => host.Dispose();

    [Fact]
    public void Keys_walk_the_hero_as_the_camera_sees_it()
    {
        var (start, camera) = (hero.Position, Camera.Main!);
        var away = camera.Object.Position - start;
        // Y is dropped so that the camera's tilt doesn't count; normalised, the dot product below
        // measures distance walked along it, about 2 units in a second.
        var ahead = Vector3.Normalize(camera.Object.Forward with { Y = 0 });
        hands.Press(Key.W);
        host.Run(1);
        Assert.Equal("Run", Playing());
        hands.Release(Key.W);
        host.Run(1);
        Assert.Equal("Idle", Playing());
        var way = hero.Position - start;
        Assert.InRange(Vector3.Dot(way, ahead), 1.7f, 2.3f);
        Assert.True(Vector3.Distance(hero.Forward, ahead) < 0.1f);
        host.Run(4); // whoever stands about shows their face, from as near as before
        Assert.True(Vector3.Distance(hero.Forward, -ahead) < 0.1f);
        Assert.True(Vector3.Distance(camera.Object.Position - hero.Position, away) < 0.1f);
    }

    [Fact]
    public void The_hero_goes_where_the_ground_is_tapped_until_a_key_takes_over()
    {
        var goal = hero.Position + new Vector3(1.2f, 0, 0.4f);
        Tap(goal);
        host.Run(0.3f);
        Assert.Equal("Run", Playing());
        host.Run(2);
        Assert.True(Vector3.Distance(hero.Position, goal) < 0.11f);
        Assert.Equal("Idle", Playing());

        // This goal lies two units back along X and is abandoned halfway: after the key is let go
        // the hero must stand still, which shows the tap was forgotten.
        Tap(goal + new Vector3(-2, 0, 0));
        host.Run(0.2f);
        hands.Press(Key.D);
        host.Run(0.2f);
        hands.Release(Key.D);
        host.Run(0.1f);
        var stop = hero.Position;
        host.Run(1);
        Assert.Equal(stop, hero.Position);
    }

    private string Playing() => hero.GetComponent<Animator>()!.Current().State!.Name;

    private void Tap(Vector3 place)
    {
        var point = Camera.Main!.ToScreen(place);
        while (TouchRouter.Find(new Vector2(point.X, point.Y)) is { } cover)
            cover.Active = false; // without a server the game asks for patience
        hands.MovePointer(new Vector2(point.X, point.Y));
        hands.Press();
        // Press and release each get a frame, so the game can see the button down before it is up.
        host.Frame();
        hands.Release();
        host.Frame();
    }
}
