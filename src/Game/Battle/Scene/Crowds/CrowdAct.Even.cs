using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

// One blow has answered them, and they want to get even: they stand around whoever it was, and leap at them one after another, each kind in its way. Whoever steps off the red has them stick
// in the ground, where a blow sends them off.
internal abstract partial class CrowdAct
{
    /// <summary>They come up to here, and after a moment the first of them leaps.</summary>
    private const float EvenRing = 2.5f, EvenWait = 1.1f;

    /// <summary>A leap is marked for so long, and the flight is the last of that. Then the next one has its turn, and it all lasts so long at most.</summary>
    private const float LeapAims = 1.15f, LeapFlies = 0.6f, LeapWide = 0.85f, LeapEvery = 0.8f, LeapCosts = 0.09f, EvenLongest = 12;

    /// <summary>So many want to; the others have had enough.</summary>
    private const int MostGetEven = 4;

    /// <summary>Whoever is sent off takes along who stands so near.</summary>
    private const float TakesAlong = 2.2f;

    /// <summary>Who has missed sticks there for so long.</summary>
    private const float Sticks = 2.4f, EvenKeeps = 0.2f, Wobbles = 0.03f, WobblePace = 15;

    /// <summary>How high each kind leaps, how often it turns over, and how it sticks, as a share of a turn.</summary>
    private static readonly Dictionary<string, (float High, float Turns, float Sticks)> Leaps = new()
    {
        ["gw_002"] = (2.4f, 0.5f, 0.5f), // tip first
        ["gw_003"] = (2.8f, 0, 0.2f),
        ["gw_001"] = (1.3f, 1, 0.5f),
        ["gw_073"] = (1.1f, 1, 0.5f),
    };

    /// <summary>Who has leapt has its turn again then; until that it sticks in the ground, unless it has met somebody.</summary>
    private readonly Dictionary<CharacterState, float> leapt = [];
    private readonly HashSet<CharacterState> stuck = [];
    private float backAt, leapsAt;

    /// <summary>They don't leave it at that.</summary>
    public bool GetsEven { get; init; }

    private void BeginToGetEven(CharacterState hero)
    {
        ComeBack();
        (backAt, leapsAt) = (Time.Seconds, Time.Seconds + EvenWait);
        foreach (var other in crowd.OrderBy(one => BattleUtil.V3ToV2Dis(one.Object.Position, hero.Object.Position)).Skip(MostGetEven).ToArray())
        {
            Free(other);
            crowd.Remove(other);
            GoesHome.Begin(other, hero);
        }

        foreach (var one in crowd)
            one.Keeps = EvenKeeps;
        if (Nearest(crowd) is { } first && FirstTimes.IsNew($"{nameof(GetsEven)} {GameLibrary.dungeonId}"))
            FightWords.Say(first.Object, TI18N.GetLang("GetsEven_" + first.GetMobaName()), 1.8f);
    }

    private void LeapAt(CharacterState hero)
    {
        if (crowd.Count == 0 || Time.Seconds > backAt + EvenLongest)
        {
            Decide(0);
            return;
        }

        var (here, n) = (hero.Object.Position, 0);
        foreach (var one in crowd)
        {
            n++;
            if (Time.Seconds < leapt.GetValueOrDefault(one))
            {
                if (stuck.Contains(one))
                    one.Pose(one.Object.Forward, Leap(one).Sticks + Wobbles * MathF.Sin(Time.Seconds * WobblePace), 0);
                continue;
            }

            if (stuck.Remove(one))
                one.Lean(Vector3.UnitZ, 0);
            Station(one, here + Around(n * MathF.Tau / crowd.Count) * EvenRing);
            one.pm?.RotateTo(here);
        }

        if (Time.Seconds < leapsAt || Nearest(crowd.Where(one => Time.Seconds > leapt.GetValueOrDefault(one)), hero) is not { } next)
            return;
        leapsAt = Time.Seconds + LeapEvery;
        leapt[next] = Time.Seconds + LeapAims + Sticks;
        Station(next, next.Object.Position);
        AimAt(hero, next, here, LeapAims, isMet => Land(next, isMet), new Vector2(LeapWide), costs: LeapCosts);
        next.CallLater(() =>
        {
            if (IsOver || !next.IsStanding() || !crowd.Contains(next))
                return;
            Station(next, here);
            Lofted.Begin(next, here - next.Object.Position, Leap(next).High, LeapFlies, Leap(next).Turns);
        }, LeapAims - LeapFlies);
    }

    private static (float High, float Turns, float Sticks) Leap(CharacterState one) => Leaps.GetValueOrDefault(one.GetMobaName(), (1.2f, 1, 0.25f));

    private void Land(CharacterState one, bool isMet)
    {
        if (!one.IsStanding() || !crowd.Contains(one))
            return;
        Station(one, one.Object.Position);
        if (isMet)
            (leapt[one], leapsAt) = (0, Time.Seconds + EvenWait); // a moment to get away from the next one
        else
            stuck.Add(one);
    }

    /// <summary>First one sees what they do.</summary>
    private void SendOffForGood(CharacterState one, CharacterState hero)
    {
        if (Time.Seconds < backAt + EvenWait + LeapAims)
            return;
        var isStuck = stuck.Contains(one);
        if (hero.mCurSkillStatus < SkillStatus.skill1 ? !IsNewBlow() : !isStuck)
            return; // a skill reaches all of them: it is for those who have missed
        var way = Way(hero.Object.Position, one.Object.Position, Ahead);
        if ((isStuck || !StoryRules.MustLead) && Nearest(crowd, one) is { } next && BattleUtil.ReachPos(next, one, TakesAlong))
            SendOff(next, hero, way);
        SendOff(one, hero, way);
    }
}
