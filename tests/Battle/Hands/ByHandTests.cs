/*
 * Plays the first level from start to end three times, each time with another kind of input. Play
 * holds the one plan of the fight: it picks a goal, leans towards it or stops, casts and strikes,
 * and it gets the three actions as delegates. Each test supplies delegates that turn them into
 * keys, pad or pointer on the shared InputDevice. OnScreen turns a way in the world into the
 * direction that a player would give, seen from the camera.
 */
using System.Numerics;
using Harbour.Client;
using Harbour.Engine;
using Harbour.Game;

namespace Harbour.Battle.Tests;

/// <summary>The first level is fought from its entrance to its end by keys alone, by the mouse alone and by a gamepad alone.</summary>
public sealed class ByHandTests : IDisposable
{
    /// <summary>
    /// Reach is the gap at which he stops to strike, to which the foe's own extent is added.
    /// Patience is counted in real seconds and ends a fight that gets nowhere.
    /// </summary>
    private const float Reach = 0.8f, Patience = 150;

    private readonly InputDevice hands = new();
    private readonly Host host;
    private readonly LevelTrial level;

    public ByHandTests()
    {
        host = TestGame.Start([hands, new TouchRouter(), .. EngineRoom.ForUnits]);
        level = new LevelTrial(host, 101, "yx_010 8");
        host.Run(0.5f);
    }

    public void Dispose()
    {
        level.Dispose();
        host.Dispose();
    }

    private static SceneObject Hero => CharacterManager.playerCS!.Object;

    [Fact]
    public void By_keys()
    {
        Key[] steps = [Key.W, Key.A, Key.S, Key.D];
        Play(
            way =>
            {
                // All four are let go first, so no key of an earlier direction stays down, and a
                // way of zero leaves him standing.
                foreach (var key in steps)
                    hands.Release(key);
                // The way has length 1, so at least one axis is above 0.7 and some key is pressed.
                // (0.6, 0.8) gives W and D together, (0.3, 0.95) only W.
                if (MathF.Abs(way.Y) > 0.4f)
                    hands.Press(way.Y > 0 ? Key.W : Key.S);
                if (MathF.Abs(way.X) > 0.4f)
                    hands.Press(way.X > 0 ? Key.D : Key.A);
            },
            isHeld => Hold(Key.Space, isHeld), () => host.Tap(hands, Key.D1));
    }

    [Fact]
    public void By_gamepad() => Play(hands.Lean, isHeld => Hold(Key.Pad1, isHeld), () => host.Tap(hands, Key.Pad0));

    [Fact]
    public void By_mouse()
    {
        var stick = ScreenSpace.FromWorld(EasyTouch.instance!.Object.Position);
        Play(
            way =>
            {
                if (way == Vector2.Zero)
                {
                    hands.Release();
                    return;
                }

                // The press has to be seen in the middle of the stick before the pointer is
                // dragged 70 away from it, hence the frame between.
                hands.MovePointer(stick);
                hands.Press();
                host.Frame();
                hands.MovePointer(stick + way * 70);
            },
            isHeld => Press(FightTouch._instance!.attack!, isHeld),
            () =>
            {
                Press(FightTouch._instance!.skill1!, true);
                // The button needs a frame in which it is held, or press and release would fall
                // together.
                host.Frame();
                Press(FightTouch._instance.skill1!, false);
            });
    }

    /// <summary>Walks to the nearest foe, else on to the end, casts and strikes, until the battle is over.</summary>
    private void Play(Action<Vector2> lean, Action<bool> strike, Action cast)
    {
        for (var end = Time.RealSeconds + Patience; !level.Scene.isDungeonsEnd && Time.RealSeconds < end;)
        {
            var foe = level.Scene.enemy.Where(static unit => unit != null && !unit.isDie)
                .MinBy(static unit => Vector3.Distance(unit.Object.Position, Hero.Position));
            // With no foe left he heads for the last entry of spwanList, the end of the level.
            var way = (foe is null ? level.Scene.spwanList[^1].Object : foe.Object).Position - Hero.Position;
            // The test for null comes first, so GetExtendDis is asked only about a foe that is
            // there.
            if (foe is null || way.Length() > Reach + GameLibrary.GetExtendDis(foe))
            {
                lean(OnScreen(way));
                host.Run(0.1f);
                continue;
            }

            // He stops before he casts. For the mouse this also lets go of the stick, as the same
            // pointer has to press the buttons next.
            lean(Vector2.Zero);
            host.Run(0.05f);
            cast();
            strike(true);
            host.Run(1);
            strike(false);
            host.Run(0.05f);
        }

        // The loop also ends when patience runs out, and then this fails and tells where the hero
        // got stuck.
        Assert.True(level.Scene is { isDungeonsEnd: true, isWin: true }, $"{level.Scene.enemy.Count} foes are left, the hero stands at {Hero.Position}, the end is at {level.Scene.spwanList[^1].Object.Position}");
    }

    private static Vector2 OnScreen(Vector3 way)
    {
        // Both axes are laid flat, so the camera's tilt and any height in the way drop out. With
        // ahead along Z and right along X, a way of (3, 0, 4) becomes (0.6, 0.8). The way must
        // have some length on the ground, since a zero vector can't be normalised.
        var ahead = Vector3.Normalize(Camera.Main!.Object.Forward with { Y = 0 });
        var right = Vector3.Normalize((Camera.Main.Object.ToWorld(Vector3.UnitX) - Camera.Main.Object.Position) with { Y = 0 });
        return Vector2.Normalize(new Vector2(Vector3.Dot(way, right), Vector3.Dot(way, ahead)));
    }

    private void Hold(Key key, bool isHeld)
    {
        if (isHeld)
            hands.Press(key);
        else
            hands.Release(key);
    }

    private void Press(Component on, bool isHeld)
    {
        // The pointer goes to the button for the release too, so that it is let go over the same
        // button on which it was pressed.
        hands.MovePointer(ScreenSpace.FromWorld(on.Object.Position));
        if (isHeld)
            hands.Press();
        else
            hands.Release();
    }
}
