using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

// A boss stands beyond the hero or beside them, never between them and the player: the eye walks around both until it is so. His floor is open; on the way there are walls and dunes.
public sealed partial class ThirdCamera
{
    /// <summary>So far aside from the middle of the picture he may stand, as the hero sees him. In degrees.</summary>
    private const float Aside = 58;

    /// <summary>Gently: so long it takes, and never faster than so many degrees a second.</summary>
    private const float AroundSeconds = 0.8f, AroundPace = 48;

    /// <summary>Whoever stands in him is drawn beside him: then he may stand there, as one sees him.</summary>
    private const float InHim = 0.5f, BesideHim = 95;

    /// <summary>Right behind the hero he is on neither side: one goes on as before.</summary>
    private const float RightBehind = 150;

    /// <summary>Nor does he stand behind the hero's back: so many paces beside it, which are no more degrees than this.</summary>
    private const float PastShoulder = 1.1f, MostPastShoulder = 30;

    /// <summary>He is seen to the nearer side; if he stands further than this from where the place looks, to that from which one looks more as it does.</summary>
    private const float EitherSide = 20;

    private float around, aroundPace;

    /// <summary>From where one looks, in degrees: as the place has it, and walked around from there.</summary>
    private float Facing => _flatAngle + around;

    /// <summary>One looks again as the place is made to be seen. The next picture is another one.</summary>
    public void LookAhead() => around = aroundPace = 0;

    private void WalkAround(SceneObject player)
    {
        around = MathF.IEEERemainder(around, 360); // back again by the shorter way
        var goal = 0f;
        if (GameLibrary.bossBlood.Alive()?.Boss.Alive() is { isDie: false } boss && Way(player, boss) is var way && way.Length() < Near)
            goal = way.Length() < InHim ? Beyond(FootOf(boss.Object) - FootOf(player), BesideHim) : Beyond(way, Aside);
        around = Maths.MoveTowards(around, Maths.SmoothDamp(around, goal, ref aroundPace, AroundSeconds, Time.Delta), AroundPace * Time.Delta);
    }

    /// <summary>How far one has walked when somebody stands no further aside than this.</summary>
    private float Beyond(Vector3 way, float aside)
    {
        var into = IntoPicture;
        var off = MathF.Atan2(into.X * way.Z - into.Z * way.X, Vector3.Dot(into, way)) / Maths.Radians;
        if (Math.Abs(off) > RightBehind && aroundPace != 0)
            off = MathF.CopySign(off, aroundPace);
        var least = Math.Min(MathF.Asin(Math.Min(PastShoulder / way.Length(), 1)) / Maths.Radians, MostPastShoulder);
        if (Math.Abs(off) < least)
            return around + off - MathF.CopySign(least, Math.Abs(around + off) < EitherSide ? off : around + off);
        return around + off - Math.Clamp(off, -aside, aside);
    }
}
