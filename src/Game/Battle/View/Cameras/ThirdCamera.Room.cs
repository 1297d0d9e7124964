using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

// A boss who stands before the hero is in the picture with his head, not half under the bar with his name.
public sealed partial class ThirdCamera
{
    private const float RoomSeconds = 0.5f, Near = 12;

    /// <summary>How far the picture moves towards a boss: a share of the way there, up to so many metres.</summary>
    private const float WayShare = 0.35f, Furthest = 1.2f;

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
            var (depth, height) = (Vector3.Dot(way, IntoPicture), HeightOf(boss.Object));
            if (depth > 0 && way.Length() < Near)
                (goal, away) = (IntoPicture * Math.Min(depth * WayShare, Furthest), Math.Min(height * BackShare, FurthestBack));
        }

        room = Maths.SmoothDamp(room, goal, ref roomPace, RoomSeconds, Time.Delta);
        back = Maths.SmoothDamp(back, away, ref backPace, RoomSeconds, Time.Delta);
    }
}
