using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

// Whom the hero fights stands beyond them or beside them, never between them and the player. The eye chooses a side for that, walks there once, and stays as long as it serves.
public sealed partial class ThirdCamera
{
    /// <summary>So far aside from the middle of the picture, in degrees and as the hero sees them, a guest or a crowd may come before the eye moves, and so far they are where it goes to.</summary>
    private const float MostAside = 68, CrowdMostAside = 95, Aside = 45;

    /// <summary>Right beside the hero a guest is on another side with each step: there he may stand anywhere but before them.</summary>
    private const float AtHand = 1, Apart = 3;

    /// <summary>On the way there are walls and dunes: there it never turns further than this from where the place looks.</summary>
    private const float CrowdFurthest = 75;

    /// <summary>A guest doesn't stand behind the hero's back: so many paces beside it, which are no more degrees than this.</summary>
    private const float PastShoulder = 1.1f, MostPastShoulder = 30;

    /// <summary>A crowd on all sides of the hero is nowhere: its middle has to be so far away.</summary>
    private const float Somewhere = 1.2f;

    /// <summary>So long one waits for them to walk on by themselves, and so long after a fight one still looks at it as before.</summary>
    private const float AroundPatience = 0.4f, AfterFight = 1.5f;

    /// <summary>What speaks against a side: each degree from where the place looks, each in which they stand further aside, most to the right, where the buttons are. A degree that the eye has to walk is 1.</summary>
    private const float FromPlace = 0.3f, ToTheRight = 0.5f, TooFarAside = 3, AroundStep = 15;

    /// <summary>How far the eye is from the hero, how low it may lie, in degrees, and how much of the ground has to be seen.</summary>
    private const float View = 5, LowestView = 17, BesideHero = 0.9f, OverGround = 0.12f;

    /// <summary>How fast it walks, in degrees a second, and how gently it sets off and arrives.</summary>
    private const float AroundPace = 46, AroundEase = 90, Arriving = 1.6f;

    private float around, aroundPace, side, servedAt;

    /// <summary>From where one looks, in degrees: as the place has it, and walked around from there.</summary>
    private float Facing => _flatAngle + around;

    /// <summary>How far it has walked around, in degrees.</summary>
    internal float Around => around;

    /// <summary>One looks again as the place is made to be seen. The next picture is another one.</summary>
    public void LookAhead() => around = aroundPace = side = 0;

    private void WalkAround(SceneObject player, IReadOnlyList<CharacterState> foes)
    {
        if (GameLibrary.bossBlood.Alive()?.Boss.Alive() is { isDie: false } boss && Way(player, boss) is var way && way.Length() < Near)
        {
            way = FootOf(boss.Object) - FootOf(player); // who stands in him is drawn beside him
            Serve(player, way, MathF.Asin(Math.Min(PastShoulder / MathF.Max(way.Length(), PastShoulder), 1)) / Maths.Radians,
                Maths.Lerp(CrowdMostAside, MostAside, Math.Clamp((way.Length() - AtHand) / (Apart - AtHand), 0, 1)), 180);
        }
        else if (MiddleOf(player, foes) is { } middle)
        {
            Serve(player, middle, 0, middle.Length() > Somewhere ? CrowdMostAside : 180, CrowdFurthest);
        }
        else if (Time.Seconds - servedAt > AfterFight)
        {
            side = 0;
        }

        var left = Maths.DeltaAngle(around, side);
        aroundPace = Maths.MoveTowards(aroundPace, Math.Clamp(left * Arriving, -AroundPace, AroundPace), AroundEase * Time.Delta);
        around += aroundPace * Time.Delta;
    }

    /// <summary>Chooses another side if somebody hasn't stood well in the picture for a while.</summary>
    private void Serve(SceneObject player, Vector3 way, float least, float most, float furthest)
    {
        least = Math.Min(least, MostPastShoulder);
        var where = MathF.Atan2(way.Z, way.X) / Maths.Radians - _flatAngle - 180; // the side from which they stand right behind the hero
        var aside = Math.Abs(Maths.DeltaAngle(side, where));
        if (aside <= most && aside >= least / 2)
            servedAt = Time.Seconds;
        if (Time.Seconds - servedAt < AroundPatience && (side == 0 || IsOpen(player.Position, side)))
            return;
        var (best, lowest) = (0f, float.MaxValue);
        for (var turn = -furthest; turn <= furthest; turn += AroundStep)
        {
            if (turn != 0 && !IsOpen(player.Position, turn))
                continue;
            var left = Maths.DeltaAngle(turn, where);
            aside = Math.Abs(left);
            var cost = Math.Abs(Maths.DeltaAngle(around, turn)) + Math.Abs(turn) * FromPlace + Math.Max(-left, 0) * ToTheRight + (Math.Max(aside - Aside, 0) + Math.Max(least - aside, 0)) * TooFarAside;
            if (cost < lowest)
                (best, lowest) = (turn, cost);
        }

        servedAt = Time.Seconds; // if no side is better, it is sought again only after a while
        side = best;
    }

    /// <summary>Whether one would see the hero from there, and the ground beside them: dunes and banks don't make way.</summary>
    private bool IsOpen(Vector3 from, float turn)
    {
        var (flat, up) = ((_flatAngle + turn) * Maths.Radians, LowestView * Maths.Radians);
        var way = new Vector3(MathF.Cos(flat), MathF.Tan(up), MathF.Sin(flat)) * View;
        var aside = new Vector3(way.Z, 0, -way.X) * (BesideHero / View);
        from.Y += OverGround;
        return !Scenery.Current.IsBehindHill(from, way) && !Scenery.Current.IsBehindHill(from + aside, way) && !Scenery.Current.IsBehindHill(from - aside, way);
    }

    /// <summary>From the hero to the middle of those around them; nothing when nobody is there.</summary>
    private static Vector3? MiddleOf(SceneObject player, IReadOnlyList<CharacterState> foes)
    {
        var (sum, count) = (Vector3.Zero, 0);
        for (var i = 0; i < foes.Count; i++)
        {
            if (foes[i] != null && !foes[i].isDie && Way(player, foes[i]) is var way && way.Length() < FrameFar)
                (sum, count) = (sum + way, count + 1);
        }

        return count == 0 ? null : sum / count;
    }
}
