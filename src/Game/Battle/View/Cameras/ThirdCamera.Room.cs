using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

// A boss is in the picture wherever he stands: with his head, not half under the bar with his name, and not half under the buttons.
public sealed partial class ThirdCamera
{
    private const float RoomSeconds = 0.5f, Near = 12;

    /// <summary>How far the picture moves towards a boss: a share of the way there, up to so many metres.</summary>
    private const float WayShare = 0.35f, Furthest = 1.3f;

    /// <summary>How much further away one looks, by his height.</summary>
    private const float BackShare = 0.5f, FurthestBack = 2;

    private Vector3 room, roomPace;
    private float back, backPace;

    /// <summary>Into the picture, along the ground.</summary>
    public Vector3 IntoPicture => -new Vector3(MathF.Cos(_flatAngle * Maths.Radians), 0, MathF.Sin(_flatAngle * Maths.Radians));

    private void MakeRoom(SceneObject player)
    {
        var (goal, away) = (Vector3.Zero, 0f);
        if (GameLibrary.bossBlood.Alive()?.Boss.Alive() is { isDie: false } boss)
        {
            var way = (boss.Object.Position - player.Position) with { Y = 0 };
            var far = way.Length();
            if (far is > 0 and < Near)
                (goal, away) = (way / far * Math.Min(far * WayShare, Furthest), Math.Min(HeightOf(boss.Object) * BackShare, FurthestBack));
        }

        room = Maths.SmoothDamp(room, goal, ref roomPace, RoomSeconds, Time.Delta);
        back = Maths.SmoothDamp(back, away, ref backPace, RoomSeconds, Time.Delta);
    }
}
