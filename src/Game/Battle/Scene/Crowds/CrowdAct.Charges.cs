using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

// They get even by charging: one rolls at the player's hero, and the others look on, in a row. Who stands between them and steps aside has it roll into its own friends: into how many, one sees before.
internal abstract partial class CrowdAct
{
    /// <summary>It comes from so far before the middle of the row. The first who looks on stands so far behind that, and the next ones behind each other.</summary>
    private const float ChargesFrom = 3, LooksOnFrom = 0.9f, LookersGap = 0.85f;

    /// <summary>So long one has to get between them, and then to step aside.</summary>
    private const float ChargeWaits = 1;

    private const float ChargePace = 9, ChargeWide = 0.55f, ChargeBeyond = 4.5f, ChargeHigh = 0.25f, Bowls = 0.9f;

    private static float ChargeCosts => StoryRules.MustLead ? 0.19f : 0.12f;
    private const int ChargeTurns = 3;

    /// <summary>After so many charges whoever is left has had enough.</summary>
    private const int MostCharges = 2;

    private (Vector3 Middle, Vector3 Way) row;
    private CharacterState? charger;
    private Vector3 charges;
    private bool isCharging, hasMetHero, hasBowled;
    private int turns;

    private void ChargeAt(CharacterState hero)
    {
        if (crowd.Count == 0 || Time.Seconds > backAt + EvenLongest * (Insists ? Longer : 1))
        {
            Decide(0);
            return;
        }

        if (row.Way == default)
            row = RowAt(ChargesFrom);
        var n = 0;
        foreach (var one in crowd.Where(one => one != charger))
            Station(one, row.Middle + row.Way * (LooksOnFrom + n++ * LookersGap));
        if (isCharging)
        {
            Bowl(hero);
            return;
        }

        if (charger.Alive() is { } last && stuck.Contains(last) && last.IsOpen)
        {
            ShowMeant(OnTheWay(last, Way(hero.Object.Position, last.Object.Position, Ahead)).Append(last));
            last.Pose(last.Object.Forward, Leap(last).Sticks + Wobbles * MathF.Sin(Time.Seconds * WobblePace), 0);
            return;
        }

        if (!charger.IsStanding() || !crowd.Contains(charger) || leapt.Remove(charger))
        {
            if (!(Insists && hasMetHero) && turns++ == MostCharges)
            {
                GiveIn(hero);
                Decide(0);
                return;
            }

            TakeTurn();
        }

        var way = Way(charger!.Object.Position, hero.Object.Position, row.Way);
        ShowMeant(OnTheWay(charger, way, BattleUtil.V3ToV2Dis(charger.Object.Position, hero.Object.Position) + ChargeBeyond));
        charger.pm?.RotateTo(hero.Object.Position);
        if (Time.Seconds > leapsAt)
            Charge(charger, hero, way);
    }

    private void TakeTurn()
    {
        if (charger != null && stuck.Remove(charger))
            charger.Lean(Vector3.UnitZ, 0);
        var start = row.Middle - row.Way * ChargesFrom;
        charger = crowd.OrderBy(one => one == charger).ThenBy(one => BattleUtil.V3ToV2Dis(one.Object.Position, start)).First();
        leapsAt = Time.Seconds + ChargeWaits;
        Station(charger, start);
    }

    private void Charge(CharacterState one, CharacterState hero, Vector3 way)
    {
        var (from, near) = (one.Object.Position, BattleUtil.V3ToV2Dis(one.Object.Position, hero.Object.Position));
        var far = near + ChargeBeyond;
        var (aims, pace) = (RedFor, ChargePace * Warns / RedFor);
        if (Navigation.Ray(from, from + way * far, out var edge))
            far = Math.Max(near, BattleUtil.V3ToV2Dis(edge.Position, from));
        (isCharging, hasMetHero, hasBowled, charges) = (true, false, false, way);
        Station(one, from);
        AimAt(hero, one, from, aims, isMet => hasMetHero = isMet, new Vector2(ChargeWide, far), Maths.Bearing(way), ChargeCosts).Flies = Math.Min(aims, near / pace);
        one.CallLater(() =>
        {
            if (!IsOver && one.IsStanding())
                Lofted.Begin(one, way * far, ChargeHigh, far / pace, ChargeTurns, () => Stop(one, hero));
        }, Math.Max(0, aims - near / pace));
    }

    private void Bowl(CharacterState hero)
    {
        if (!charger.IsStanding())
        {
            isCharging = false;
            return;
        }

        if (hasMetHero)
            return;
        foreach (var other in crowd.Where(other => other != charger && BattleUtil.ReachPos(other, charger, Bowls)).ToArray())
        {
            hasBowled = true;
            ThirdCamera.Shake(1);
            OneStep.Note(other, charger);
            SendOff(other, hero, charges);
        }
    }

    /// <summary>Whoever has met friends flies off with them.</summary>
    private void Stop(CharacterState one, CharacterState hero)
    {
        isCharging = false;
        if (IsOver || !crowd.Contains(one))
            return;
        Station(one, one.Object.Position);
        leapt[one] = Time.Seconds + (hasMetHero ? 0 : Sticks);
        if (hasBowled)
        {
            SendOff(one, hero, charges);
            GiveIn(hero);
        }
        else if (!hasMetHero)
            Stick(one);
    }
}
