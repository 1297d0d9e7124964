/*
 * Picks the keys to hold on a tower map by going down a list of cases, where the first that
 * applies returns and so outranks the rest. DecideOnCourt handles the idle hand first, passes a
 * SceneMoba1 outside its dungeon mode to DecideInDuel, and otherwise weighs retreat, tower fire,
 * foes, raiders and the advance. Both deciders share isGoingHome, which carries a retreat over
 * from one call to the next. CastOrStrike doesn't only return keys: it also holds a skill key
 * through the driver and moves nextSkill on.
 */
using System.Numerics;
using Harbour.Engine;
using Harbour.Game;

namespace Harbour.Client;

// On a court: beside the company against the next tower, home when badly hurt, and away from a tower that has nobody else to shoot at.
public sealed partial class Steering
{
    /// <summary>
    /// Rested and WellEnough are compared with hpPercent, so they are shares of health; the others
    /// are distances.
    /// </summary>
    private const float Rested = 0.9f, AtHome = 1, Beside = 0.5f, Sight = 6, Ahead = 1, Quiet = 8, WellEnough = 0.5f;

    /// <summary>A good hand keeps greater skills than this one while a sack is coming down: whoever has sand in the eyes is worth them.</summary>
    private const int Kept = 2;

    /// <summary>
    /// Stays set between the health that starts a retreat and Rested, so that a hero healed just
    /// past the lower bound doesn't turn round at once.
    /// </summary>
    private bool isGoingHome;

    private Key[] DecideOnCourt(SceneMobaBase match, CharacterState hero, Vector3 here)
    {
        // Without a home the hero's own place stands in, so a retreat then ends in no keys instead
        // of a walk.
        var home = match.HomeBlue.Alive()?.Position ?? here;
        if (isIdle)
        {
            return match.agents.Exists(unit => BattleUtil.IsTargeted(hero, unit, Sight)) || (match.TowerRed.Alive() ?? match.CampRed).Alive() is not { } ahead
                ? [Key.Space] : Towards(here, ahead.Object.Position);
        }

        if (match is SceneMoba1 { isDungeons: false })
            return DecideInDuel(match, hero, here, home);
        // Who is hurt goes at once when nobody is after them, and later when somebody is.
        var isQuiet = !match.herosRed.Exists(rival => rival is { isDie: false } && Vector3.Distance(rival.Object.Position, here) < Quiet);
        // With no rival within Quiet, 0.6 of health starts the retreat outside SceneMoba1; with
        // one near, a good hand stays until below 0.45 and others until below 0.35. Once begun it
        // lasts up to 0.9.
        isGoingHome = hero.hpPercent < (isQuiet && match is not SceneMoba1 ? 0.7f : isGood ? 0.45f : 0.35f) || isGoingHome && hero.hpPercent < Rested;
        if (isGoingHome)
            return Vector3.Distance(home, here) > AtHome ? Towards(here, home) : [];

        // Group 0 is the other side; OfType drops towers that are gone.
        var towers = match.TowerList.Select(static tower => tower.Alive()?.GetComponent<CharacterState>()).OfType<CharacterState>()
            .Where(static tower => tower is { isDie: false, groupIndex: 0 }).ToList();
        // The hero is left out, so he never counts as his own shield in IsShielded.
        var company = match.agents.Where(unit => unit != hero && !unit.isDie && unit.groupIndex == hero.groupIndex && unit.state == Modestatus.Monster).ToList();
        // A shielded tower may be stood under only until it picks the hero; this comes before the
        // choice of a foe, so he breaks off a fight for it.
        if (towers.Exists(tower => Reaches(tower, here) && (tower.attackTarget == hero || !IsShielded(tower))))
            return Towards(here, home);

        if (match.Beckons.Alive() is { } stack && hero.hpPercent > WellEnough && towers.TrueForAll(tower => !Reaches(tower, stack.Position) || IsShielded(tower)))
            return Towards(here, stack.Position);

        // A hero who is about as hurt as oneself is worth more than creeps, as long as the company is near.
        var foes = match.agents.Where(unit => BattleUtil.IsTargeted(hero, unit, Sight) && !Minds.IsCamp(unit.groupIndex)
            && !towers.Exists(tower => tower != unit && Reaches(tower, unit.Object.Position) && !IsShielded(tower)) && (!towers.Contains(unit) || IsShielded(unit))).ToList();
        // At 0.5 of health, rivals below 0.65 qualify and the weakest is taken; with none, the
        // nearest foe is.
        var rival = foes.Where(unit => BattleUtil.IsHeroTarget(unit) && unit.hpPercent < hero.hpPercent + 0.15f).MinBy(static unit => unit.hpPercent);
        if ((rival ?? foes.MinBy(unit => Vector3.Distance(unit.Object.Position, here))) is { } foe)
        {
            CharacterManager.GetOrCreate().lockedTarget = foe; // a touch
            return match is SceneMoba3 ? CastOrStrike(hero, here, foe) : StrikeOrFollow(hero, here, foe, BattleUtil.IsHeroTarget(foe));
        }

        // Whoever strikes an own building is met there.
        var raider = match.TowerList.Select(static tower => tower.Alive()?.GetComponent<CharacterState>()).OfType<CharacterState>()
            .Where(own => !own.isDie && own.groupIndex == hero.groupIndex)
            .SelectMany(own => match.agents.Where(unit => !unit.isDie && unit.groupIndex == 0 && Vector3.Distance(unit.Object.Position, own.Object.Position) < Sight && !towers.Contains(unit)))
            .MinBy(unit => Vector3.Distance(unit.Object.Position, here));
        if (raider != null)
            return Towards(here, raider.Object.Position);

        var goal = towers.Where(static tower => !tower.Invincible).MinBy(tower => Vector3.Distance(tower.Object.Position, here));
        if (goal == null)
            return [];
        // The company goes first.
        var front = company.MinBy(unit => Vector3.Distance(unit.Object.Position, goal.Object.Position));
        // With the front creep 10 from the goal, a hero at 10.5 counts as first and waits, or
        // walks back if that creep is over 6 away; at 12 he advances.
        var isFirst = front == null || Vector3.Distance(front.Object.Position, goal.Object.Position) + Ahead > Vector3.Distance(here, goal.Object.Position);
        return !isFirst ? Towards(here, goal.Object.Position) : front != null && Vector3.Distance(front.Object.Position, here) > Sight ? Towards(here, front.Object.Position) : [];

        bool IsShielded(CharacterState tower) => company.Exists(unit => Reaches(tower, unit.Object.Position));
    }

    /// <summary>One against one: home when half down, at the rival when there, else behind the company against the next building.</summary>
    private Key[] DecideInDuel(SceneMobaBase match, CharacterState hero, Vector3 here, Vector3 home)
    {
        isGoingHome = hero.hpPercent < WellEnough || isGoingHome && hero.hpPercent < Rested;
        if (isGoingHome)
            return Vector3.Distance(home, here) > AtHome ? Towards(here, home) : [];
        var foes = match.agents.Where(unit => BattleUtil.IsTargeted(hero, unit, hero.TargetRange)).ToList();
        // A hero goes before any creep; among creeps the one with the least health left is taken,
        // not the nearest.
        if ((foes.Find(BattleUtil.IsHeroTarget) ?? foes.MinBy(static unit => unit.currentHp)) is { } foe)
        {
            CharacterManager.GetOrCreate().lockedTarget = foe; // a touch
            return CastOrStrike(hero, here, foe);
        }

        if ((match.TowerRed.Alive() is { isDie: false } tower ? tower : match.CampRed).Alive() is not { } goal)
            return [];
        var isLed = match.agents.Exists(unit => unit.state == Modestatus.Monster && unit.groupIndex == hero.groupIndex && unit.Object.Position.X - here.X > Ahead);
        // Works along X alone, with the goal towards greater X. For a goal at 20 with range 6 and
        // a hero with range 3, he stands at 17 behind creeps, but at 13.5 when alone or aimed at.
        var place = goal.Object.Position.X - (isLed && goal.attackTarget != hero ? hero.AttackRange : goal.AttackRange + Beside);
        return MathF.Abs(place - here.X) > Arm ? Towards(here, goal.Object.Position with { X = place }) : [];
    }

    /// <summary>Casts from as far as a skill reaches; in between comes near and strikes.</summary>
    private Key[] CastOrStrike(CharacterState hero, Vector3 here, CharacterState foe)
    {
        var away = Vector3.Distance(foe.Object.Position, here);
        if (CharacterManager.GetOrCreate().IsComingToCast)
            return [];
        if (Time.Seconds >= nextSkill && FightTouch._instance.Alive() is { } controls)
        {
            var isChance = isGood && foe.DamagePercent > 1;
            // Equal sort keys keep the order of GetSkills, while a chance puts the highest site
            // first. Sites count from 1, and a dist of 0 skips the range check.
            var ready = hero.GetSkills().Select(AISkillHandler.GetNode).OrderBy(skill => isChance ? -skill?.site : 0).FirstOrDefault(skill => skill is { site: > 0 } && skill.site <= Skills.Length
                && (skill.site <= Kept || !isGood || !BattleUtil.IsHeroTarget(foe) || foe.DamagePercent > 1 || !EffectBossWarn.Shown.Any(shown => shown.Threatens(hero)))
                && controls.GetSkillBtn(skill.site).Alive() is { isCD: false, IsEnabled: true, IsActiveAndEnabled: true }
                && (skill.dist == 0 || away < GameLibrary.GetSkillDistBySkillAndTarget(hero, skill)));
            if (ready != null)
            {
                // The skill key is held besides the keys returned below, so he goes on walking or
                // striking meanwhile.
                nextSkill = Time.Seconds + (isGood ? seen : 2 * seen);
                driver.Hold(Skills[ready.site - 1], LookPeriod);
            }
        }

        if (isGood && IsNearMark(hero, here, foe))
            return [];
        return away > hero.AttackRange + GameLibrary.GetExtendDis(foe) + Arm ? Towards(here, foe.Object.Position) : [Key.Space];
    }

    /// <summary>
    /// Height is ignored, and the margin counts him as reached half a unit early. The tower must
    /// carry a Tower_AI.
    /// </summary>
    private static bool Reaches(CharacterState tower, Vector3 place) =>
        Vector3.Distance(tower.Object.Position with { Y = 0 }, place with { Y = 0 }) < tower.GetComponent<Tower_AI>()!.GetAtkRange() + Beside;
}
