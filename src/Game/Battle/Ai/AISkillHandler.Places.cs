using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

// Where a unit stands to strike: fighters surround whom they fight, each at a place of its own.
public partial class AISkillHandler
{
    /// <summary>Who strikes from further away has room enough where it comes from.</summary>
    private const float CloseCombat = 1.5f;

    /// <summary>So much nearer than its weapon reaches a unit wants to stand.</summary>
    private const float Margin = 0.15f;
    private const float AtPlace = 0.12f, BetweenBodies = 0.1f;

    /// <summary>Degrees that one goes around a target in a straight line.</summary>
    private const float Bend = 50;

    /// <summary>Who finds no room in the first row waits in the second.</summary>
    private const int Rows = 2;

    /// <summary>It walks no further than this from a place.</summary>
    internal (Vector3 Middle, float Far)? Bounds { get; set; }

    private float Room => 2 * GameLibrary.GetExtendDis(thisCs) + BetweenBodies;

    /// <summary>It could strike from here, but stands in somebody else: it goes on to a place of its own.</summary>
    private bool IsPassing(CharacterState target)
    {
        if (thisCs.mCurSkillStatus != SkillStatus.run || thisCs.AttackRange > CloseCombat || SceneBaseManager.instance.Alive() is not { } scene)
            return false;
        foreach (var other in scene.agents)
        {
            if (MakesRoomFor(other, target) && other.mCurSkillStatus != SkillStatus.run && DistanceTo(other) < Room / 2)
                return true;
        }

        return false;
    }

    private void ComeUpTo(CharacterState target, float reach)
    {
        reach += GameLibrary.GetExtendDis(target) - Margin;
        if (reach > CloseCombat || DistanceTo(target) > reach + CloseCombat || SceneBaseManager.instance.Alive() is not { } scene)
        {
            WalkTo(target.Object.Position);
            return;
        }

        var place = Around(target.Object.Position, FindPlace(scene.agents, target, reach), reach);
        if (!BattleUtil.ReachPos(thisCs.Object.Position, place, AtPlace))
            WalkTo(place);
        else if (thisCs.mCurSkillStatus == SkillStatus.run)
            Stand(true);
    }

    /// <summary>True where its bounds let it go no further that way: there it waits for whom it is after.</summary>
    private bool IsHeldBack(ref Vector3 place)
    {
        if (Bounds is not var (middle, far) || (place - middle) with { Y = 0 } is var way && way.Length() <= far)
            return false;
        place = middle + Vector3.Normalize(way) * far;
        if (!BattleUtil.ReachPos(thisCs.Object.Position, place, AtPlace))
            return false;
        Stand(true);
        if (thisCs.attackTarget.Alive() is { } target)
            thisCs.pm!.RotateTo(target.Object.Position);
        return true;
    }

    /// <summary>The free place around the target that is nearest to where the unit comes from.</summary>
    private Vector3 FindPlace(List<CharacterState> units, CharacterState target, float reach)
    {
        var room = Room;
        var middle = target.Object.Position;
        var angle = Maths.Bearing(thisCs.Object.Position - middle);
        for (var row = 0; row < Rows; row++, reach += room)
        {
            var turn = 2 * MathF.Asin(Math.Min(1, room / (2 * reach))) / Maths.Radians;
            var places = (int)(360 / turn);
            for (var i = 0; i < places; i++)
            {
                var at = angle + (i % 2 == 0 ? i / 2 : -(i + 1) / 2) * turn;
                var place = middle + WayOf(at) * reach;
                if (IsFree(units, target, place))
                    return place;
            }
        }

        return thisCs.Object.Position;
    }

    /// <summary>Whoever has to go to the other side walks around the target, not through it.</summary>
    private Vector3 Around(Vector3 middle, Vector3 place, float reach)
    {
        var from = Maths.Bearing(thisCs.Object.Position - middle);
        var turn = Maths.DeltaAngle(from, Maths.Bearing(place - middle));
        return MathF.Abs(turn) <= Bend ? place : middle + WayOf(from + MathF.CopySign(Bend, turn)) * (reach + Room / 2);
    }

    private static Vector3 WayOf(float angle) => new(MathF.Sin(angle * Maths.Radians), 0, MathF.Cos(angle * Maths.Radians));

    /// <summary>Nobody stands there or is on the way there.</summary>
    private bool IsFree(List<CharacterState> units, CharacterState target, Vector3 place)
    {
        foreach (var other in units)
        {
            if (!MakesRoomFor(other, target))
                continue;
            var its = other.mCurSkillStatus == SkillStatus.run && other.attackTarget == target ? other.pm!.nav.Destination : other.Object.Position;
            if (BattleUtil.ReachPos(its, place, Room - BetweenBodies / 2))
                return false;
        }

        return true;
    }

    /// <summary>Its place counts. Heroes and bosses only make room for their own side.</summary>
    private bool MakesRoomFor(CharacterState other, CharacterState target) => other != null && other != thisCs && other != target && !other.isDie
        && (other.groupIndex == thisCs.groupIndex || thisCs.pm!.nav.Avoidance != Avoidance.None);

    private float DistanceTo(CharacterState other) => BattleUtil.V3ToV2Dis(thisCs.Object.Position, other.Object.Position);
}
