using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

// A guest's fall is what one has fought for: hero and guest are seen side by side, until somebody talks or cheers.
public sealed partial class ThirdCamera
{
    /// <summary>One looks at it from so low, and from no nearer.</summary>
    private const float FallHeight = 17, FallNear = 3.4f;

    /// <summary>The shares of half the picture that they take, across and up.</summary>
    private const float FallWide = 0.55f, FallHigh = 0.8f;

    /// <summary>He may be thrown far: the picture keeps up, also in slow motion.</summary>
    private const float FallSeconds = 0.1f;

    /// <summary>From so many degrees beside the hero's back one may look, by steps; from the first of them one sees most of his face. Who stands further apart than that is beside them from fewer degrees.</summary>
    private const float LeastBesideBack = 25, MostBesideBack = 125, BesideBackStep = 15, SideBySide = 1.9f;

    /// <summary>What speaks against a side: each degree that the picture turns, and whatever stands there.</summary>
    private const float TurnsAtFall = 0.5f, BehindWall = 200;

    /// <summary>Nothing may lie so far between the eye and their middle.</summary>
    private const float FallView = 5;

    private CharacterState? fallen;
    private float fallsAside;

    /// <summary>The guest whose fall one sees.</summary>
    internal CharacterState? Fallen => fallen.Alive() is { isDie: true } guest ? guest : null;

    /// <summary>By how many degrees one looks from another side because of a fall.</summary>
    private float FallsAside => Fallen == null ? 0 : fallsAside;

    /// <summary>A guest has taken the last blow.</summary>
    public void WatchFall(CharacterState guest)
    {
        if (_MainPlayer.Alive() is not { } player || FootOf(guest.Object) - FootOf(player) is var way && way.Length() > BossNear)
            return;
        (fallen, fallsAside) = (guest, SideOfFall(player, guest));
        Cut(); // in slow motion one would wait for it
    }

    private bool LookAtFall(SceneObject player)
    {
        if (fallen.Alive() is not { isDie: true } guest)
            return false;
        var (here, there) = (FootOf(player), FootOf(guest.Object));
        var tall = Math.Max(HeightOf(guest.Object), HeightOf(player));
        var (middle, into) = ((here + there) / 2, Vector3.Transform(IntoPicture, Maths.Turn(-fallsAside, Vector3.UnitY)));
        var (deep, wide) = (Math.Abs(Vector3.Dot(there - here, into)) / 2, Math.Abs(Vector3.Dot(there - here, Vector3.Cross(Vector3.UnitY, into))) / 2 + tall / 2);
        var far = Math.Max(FallNear, deep + Math.Max(wide / (HalfHeight * Input.ScreenWidth / Input.ScreenHeight * FallWide), tall / 2 / (HalfHeight * FallHigh)));
        Go(middle + Vector3.UnitY * (tall / 2 - _heightOfSet) - player.Position, far - _distanceToPlayer, Math.Min(FallHeight - _angle, 0), FallSeconds);
        return true;
    }

    /// <summary>From where one sees both, his face and no wall, with as small a turn as possible.</summary>
    private float SideOfFall(SceneObject player, CharacterState guest)
    {
        var (way, face) = (FootOf(guest.Object) - FootOf(player), guest.Object.Forward);
        var (back, front) = (MathF.Atan2(-way.Z, -way.X) / Maths.Radians, MathF.Atan2(face.Z, face.X) / Maths.Radians);
        var (middle, best, lowest) = (FootOf(player) + way / 2 + Vector3.UnitY, 0f, float.MaxValue);
        var least = Math.Max(LeastBesideBack, MathF.Asin(Math.Min(SideBySide / Math.Max(way.Length(), SideBySide), 0.85f)) / Maths.Radians);
        for (var beside = least; beside <= MostBesideBack; beside += BesideBackStep)
        {
            foreach (var from in (ReadOnlySpan<float>)[back + beside, back - beside])
            {
                var eye = new Vector3(MathF.Cos(from * Maths.Radians), MathF.Tan(FallHeight * Maths.Radians), MathF.Sin(from * Maths.Radians)) * FallView;
                var turn = Maths.DeltaAngle(Facing, from);
                var cost = Math.Abs(turn) * TurnsAtFall + Math.Abs(Maths.DeltaAngle(front, from))
                    + (Scenery.Current.IsBehindHill(middle, eye) || Scenery.Current.Reach(middle, eye) < 1 ? BehindWall : 0);
                if (cost < lowest)
                    (best, lowest) = (turn, cost);
            }
        }

        return best;
    }
}
