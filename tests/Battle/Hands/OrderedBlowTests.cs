/*
 * Plays each level with Steering and breaks in from the frame callback whenever the order on
 * screen matches AsksForABlow. Look finds the hero, the order, an untried key and a free place
 * near the goal, then Try puts the hero there, presses that key and waits for a blow to land. What
 * didn't land is gathered in lost, which has to be empty after the fight. Look and Try share
 * hasMet, tried and nextAt, so Try has to clear hasMet just before its press.
 */
using System.Globalization;
using System.Numerics;
using System.Text.RegularExpressions;
using Harbour.Client;
using Harbour.Engine;
using Harbour.Game;

namespace Harbour.Battle.Tests;

/// <summary>Whoever is told to strike somebody or something presses one key, a step or two before them, and it is done: no blow and no skill ends in the air.</summary>
public sealed partial class OrderedBlowTests
{
    /// <summary>
    /// Off is how far from the goal the hero is put, and Goes how far he may get from there before
    /// the try ends. Pause and Done are seconds: the wait between two tries, and the time a press
    /// has to land.
    /// </summary>
    private const float Off = 2.4f, Pause = 0.6f, Done = 2.5f, Goes = 0.6f;

    private const int Steps = 10;

    private static readonly Key[] Walk = [Key.W, Key.A, Key.S, Key.D];

    public static TheoryData<int> Levels => [.. LessonTests.FirstTwoChapters];

    /// <summary>What is struck where one stands anyway is left out, and so is what one has to creep up to, and a hat or cup that one has to choose: that takes a step of one's own.</summary>
    [GeneratedRegex("^(?!Space|Strike, and|Strike as|Which cup|.*(Off guard|slice|hat he)).*(Strike|Hit |Knock|Fire |Blow |Push her|Touch )")]
    private static partial Regex AsksForABlow { get; }

    [Theory]
    [MemberData(nameof(Levels))]
    public void What_the_line_asks_to_strike_is_struck_with_one_press(int which)
    {
        var hands = new InputDevice();
        using var host = TestGame.Start([hands, new TouchRouter(), .. EngineRoom.ForUnits]);
        UiRoot.Make();
        using var level = new LevelTrial(host, which, "yx_010, yx_007, yx_009");
        level.Scene.RunTime();
        var line = World.FindComponents<DeedLine>().First();
        var (tried, struck, lost, nextAt) = (new HashSet<(string, Key)>(), new HashSet<CharacterState>(), new List<string>(), 0f);
        var hasMet = false;
        new Steering(new Driver(new InputDevice(), Look, null), hands).Fight(150, isTold: false);
        Assert.Empty(lost);

        void Look()
        {
            host.Frame();
            // struck.Add is true only the first time, so a foe gets one handler, also one who
            // joins late.
            foreach (var foe in level.Scene.enemy.Where(foe => foe != null && struck.Add(foe)))
                foe.OnBeAttack += by => hasMet |= by == CharacterManager.Steered;
            // An order is tried once with Space and once with D1. Array.Find gives default(Key)
            // when both are used up, which ends the matter for that order.
            if (Time.Seconds < nextAt || CharacterManager.Steered is not { } hero || GameLibrary.isBossChuChang || !GameLibrary.CanControlSwitch(hero.pm) || IsRed(hero, hero.Object.Position)
                || line.Due is not { } order || !AsksForABlow.IsMatch(order) || Array.Find([Key.Space, Key.D1], key => !tried.Contains((order, key))) is not (not default(Key) and var key) || Goal(hero) is not { } goal)
                return;
            // The places lie all around the goal, 22.5 degrees apart, nearest to 180 first: n = 0,
            // 1, 2, 3 gives 180, 157.5, 202.5, 135, and n = 15 gives 0. The first that passes is
            // taken.
            var places = Enumerable.Range(0, 16).Select(n => goal + Maths.Towards(180 + (n % 2 == 0 ? n : -n - 1) * 11.25f, Off)).Where(place => !Navigation.Ray(goal, place, out _, Navigation.WalkMask) && !Enumerable.Range(0, Steps).Any(n => IsRed(hero, Vector3.Lerp(place, goal, n / (float)Steps)))).ToArray(); // no press leads across red ground
            if (places.Length > 0)
                Try(hero, order, key, places[0] with { Y = hero.Object.Position.Y }, goal);
        }

        // What the level names to strike comes first, then what beckons if the order begins with
        // "Blow ", then the guest, then the hero's own target. Without ground within 3 of it there
        // is no goal and no try.
        Vector3? Goal(CharacterState hero) =>
            (level.Scene.ToStrike.Alive() ?? (line.Due?.StartsWith("Blow ", StringComparison.Ordinal) == true ? level.Scene.Beckons.Alive() : null) ?? GameLibrary.bossBlood.Alive()?.Boss.Alive()?.Object ?? hero.attackTarget.Alive()?.Object) is { } meant && Navigation.Nearest(meant.Position, out var ground, 3) ? ground : null;

        void Try(CharacterState hero, string order, Key key, Vector3 place, Vector3 goal)
        {
            tried.Add((order, key));
            Array.ForEach([.. Walk, Key.Space], hands.Release);
            FightTouch._instance!.GetSkillBtn(1)!.ResetCD(0);
            Fight.Put(hero, place);
            hero.Object.FaceTo(goal);
            host.Frame();
            // Cleared after the frame in which he was put there, so that an earlier blow doesn't
            // count for this press.
            hasMet = false;
            host.Tap(hands, key);
            // A try also counts as done when the level ends, the order changes, or the hero leaves
            // his place or stands on red ground. Only a press after which nothing of this happens
            // in time is lost.
            var isDone = host.RunUntil(() => hasMet || level.Scene.isDungeonsEnd || line.Due != order || BattleUtil.V3ToV2Dis(place, hero.Object.Position) > Goes || IsRed(hero, hero.Object.Position), Done);
            if (!isDone)
                lost.Add(string.Create(CultureInfo.InvariantCulture, $"{order} with {key} at {Time.Seconds:0.0}"));
            nextAt = Time.Seconds + Pause;
        }
    }

    private static bool IsRed(CharacterState hero, Vector3 place) => EffectBossWarn.IsMarkedFor(hero, place, isSeen: true);
}
