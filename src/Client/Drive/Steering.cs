using System.Numerics;
using Harbour.Engine;
using Harbour.Game;

namespace Harbour.Client;

/// <summary>
/// A player who steers a fight with the keys alone, neither well nor badly: walks where the arrow or the nearest foe in the picture is, strikes
/// what is near, presses one skill after another, and leaves marked ground a moment after it was marked.
/// </summary>
internal sealed class Steering(Driver driver, InputDevice hands)
{
    private const float LookPeriod = 0.1f, Seen = 0.4f, SkillPeriod = 1.2f, Pace = 0.5f, Arm = 0.15f;
    private const int Ways = 8, Paces = 8, EnoughForAll = 3;

    private static readonly Key[] Skills = [Key.D1, Key.D2, Key.D3, Key.D4];

    /// <summary>The keys of each way, from ahead on to the right.</summary>
    private static readonly Key[][] WayKeys = [[Key.W], [Key.W, Key.D], [Key.D], [Key.D, Key.S], [Key.S], [Key.S, Key.A], [Key.A], [Key.A, Key.W]];

    private readonly NavigationPath path = new();
    private Key[] held = [];
    private float markedSince = float.MaxValue, nextSkill;
    private int skill;

    /// <summary>Until the fight is over, or so long.</summary>
    public void Fight(float seconds)
    {
        var waves = new WaveCount();
        for (var end = Time.RealSeconds + seconds; Time.RealSeconds < end && SceneBaseManager.instance.Alive() is { isDungeonsEnd: false } scene;)
        {
            if (CharacterManager.playerCS.Alive() is { isDie: false } hero)
            {
                waves.Look(scene, hero);
                Press(Decide(scene, hero));
            }
            else
            {
                Press([]);
            }

            driver.Pass(LookPeriod);
        }

        Press([]);
        waves.End();
        waves.Lines.ForEach(Console.WriteLine);
        if (SceneBaseManager.instance.Alive() is { isDungeonsEnd: true } over)
            Console.WriteLine($"{(over.isWin ? "Won" : "Lost")} after {over.battleTime} s");
    }

    private Key[] Decide(SceneBaseManager scene, CharacterState hero)
    {
        var here = hero.Object.Position;
        if (!IsMarked(hero, here))
            markedSince = Time.Seconds;
        else if (Time.Seconds - markedSince > Seen && Refuge(hero, here) is { } refuge)
            return Towards(here, refuge);
        var seen = scene.agents.Where(unit => BattleUtil.IsTargeted(hero, unit, float.MaxValue) && BattleUtil.IsInView(unit.Object.Position)).ToList();
        if (seen.MinBy(unit => Vector3.Distance(unit.Object.Position, here)) is { } foe)
        {
            if (Vector3.Distance(foe.Object.Position, here) > hero.AttackRange + GameLibrary.GetExtendDis(foe) + Arm)
                return Towards(here, foe.Object.Position);
            if (Time.Seconds < nextSkill)
                return [Key.Space];
            nextSkill = Time.Seconds + SkillPeriod;
            var isWorthAll = seen.Count >= EnoughForAll || BattleUtil.IsBoss(foe.CharData);
            driver.Hold(Skills[skill++ % (isWorthAll ? Skills.Length : Skills.Length - 1)], LookPeriod);
            return [Key.Space];
        }

        if (Wanted(scene, here) is { } thing)
            return Towards(here, thing);
        var places = scene.spwanList.Where(static place => place != null && !place.spawnOver).Select(static place => place.Object.Position)
            .Concat(scene.enemy.Where(static unit => unit != null && !unit.isDie).Select(static unit => unit.Object.Position)).ToList();
        return places.Count == 0 ? [] : Towards(here, places.MinBy(place => Vector3.Distance(place, here)));
    }

    /// <summary>What lies ahead to be run over, the nearest first.</summary>
    private static Vector3? Wanted(SceneBaseManager scene, Vector3 here)
    {
        const float far = 4;
        if (Camera.Main is not { } camera)
            return null;
        var ahead = Vector3.Transform(Vector3.UnitZ, camera.Object.Rotation) with { Y = 0 };
        return scene.Object.GetComponentsBelow<BuffPoint>().Where(static thing => thing.Object.ActiveInTree && thing.IsWelcome).Select(static thing => thing.Object.Position)
            .Where(place => Vector3.Dot(place - here, ahead) > 0 && Vector3.Distance(place, here) < far).OrderBy(place => Vector3.Distance(place, here))
            .Select(static place => (Vector3?)place).FirstOrDefault();
    }

    /// <summary>The keys that lead along the ground to a place, as the camera sees it.</summary>
    private Key[] Towards(Vector3 here, Vector3 place)
    {
        Navigation.FindPath(here, place, Navigation.WalkMask, path);
        var way = path.Corners.FirstOrDefault(corner => Vector3.Distance(corner with { Y = 0 }, here with { Y = 0 }) > Arm, place) - here;
        var turn = MathF.Atan2(way.X, way.Z) - (Camera.Main is { } camera ? camera.Object.Angles.Y * MathF.PI / 180 : 0);
        return WayKeys[((int)MathF.Round(turn / MathF.Tau * Ways) % Ways + Ways) % Ways];
    }

    private static bool IsMarked(CharacterState hero, Vector3 place) => EffectBossWarn.Shown.Any(shown => shown.Threatens(hero) && shown.Covers(place));

    private static Vector3? Refuge(CharacterState hero, Vector3 here)
    {
        for (var paces = 1; paces <= Paces; paces++)
        {
            for (var way = 0; way < Ways; way++)
            {
                var (sine, cosine) = MathF.SinCos(way * MathF.Tau / Ways);
                var place = here + new Vector3(sine, 0, cosine) * (paces * Pace);
                if (!IsMarked(hero, place) && !Navigation.Ray(here, place, out _, Navigation.WalkMask))
                    return place;
            }
        }

        return null;
    }

    private void Press(Key[] keys)
    {
        foreach (var key in held.Except(keys))
            hands.Release(key);
        foreach (var key in keys.Except(held))
            hands.Press(key);
        held = keys;
    }
}
