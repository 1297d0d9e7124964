using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>How those who have been made fools of want to get even. No two waves that follow each other do it alike.</summary>
internal enum Revenge
{
    None,

    /// <summary>One after another leaps, and sticks in the ground if it has missed: a blow knocks it into whoever stands beyond it. After three of them all who are left leap at once.</summary>
    Leaps,

    /// <summary>All leap at once. Whoever has stepped aside has them in one heap, and a skill meets all.</summary>
    Heap,

    /// <summary>One charges while the others look on: it runs into those who stand behind whoever steps aside.</summary>
    Charges,
}

// One blow has answered them, and they want to get even. Whoever steps off the red has them stick in the ground, where a blow sends them off.
internal abstract partial class CrowdAct
{
    /// <summary>They come up to here, and after a moment the first of them leaps. They stand beyond the hero, in an arc, so far from each other: one sees all their faces, and nobody waits behind one's back.</summary>
    private const float EvenRing = 2.5f, EvenWait = 1.1f, EvenArc = 210, EvenApart = 45;

    /// <summary>So long all of them wait for whoever hasn't come up yet; else it would leap from out of the picture.</summary>
    private const float Arrives = 5;

    /// <summary>The flight is the last of the time for which a leap is marked. Then the next one has its turn, and it all lasts so long at most.</summary>
    private const float LeapFlies = 0.35f, LeapWide = 0.85f, LeapEvery = 0.8f, EvenLongest = 12;

    /// <summary>Whoever stays on the red pays this share of all health: from 1-3 on more than a bite of cake gives back.</summary>
    private static float LeapCosts => StoryRules.WavesBite ? 0.16f : 0.09f;

    /// <summary>So many want to; the others have had enough. A heap takes more of them.</summary>
    private const int MostGetEven = 4, MostInHeap = 6, OneByOne = 3;

    /// <summary>A heap is so wide, and so is the red where it comes down; one has so much longer to leave that.</summary>
    private const float HeapWide = 0.95f, HeapMarked = 1.15f, HeapLonger = 0.2f;

    /// <summary>As they go home one of them says for so long that they give in.</summary>
    private const float GivesInFor = 1.2f;

    /// <summary>They don't get up before one has seen what has become of them all.</summary>
    private const float SeenFor = 1.8f;

    /// <summary>So many have to be left for it, however hard one strikes. Those who have to dance may all be sent off.</summary>
    protected virtual int LeastGetEven => GetsEven == Revenge.None ? int.MaxValue : StoryRules.BellIsTasted && HomeBell.IsDance ? 0 : 3;

    /// <summary>Whoever is sent off takes along who stands so far beyond them, and so near to their way.</summary>
    private const float TakesAlong = 3.5f, OnItsWay = 0.85f;
    private const int TakesAlongInHeap = 2;

    /// <summary>So long whoever taps on may strike in vain, also if they are knocked down meanwhile.</summary>
    private const float InVain = 2.5f, GetsUp = 3;

    private static readonly Colour Meant = new(1, 0.8f, 0.15f);

    /// <summary>Who has missed sticks there for so long.</summary>
    private const float Sticks = 2.4f, SeenToStick = 0.3f, EvenKeeps = 0.2f, Wobbles = 0.03f, WobblePace = 15;

    /// <summary>How high each kind leaps, how often it turns over, and how it sticks, as a share of a turn.</summary>
    private static readonly Dictionary<string, (float High, float Turns, float Sticks)> Leaps = new()
    {
        ["gw_002"] = (1.5f, 0.5f, 0.5f), // tip first
        ["gw_003"] = (1.5f, 0, 0.2f),
        ["gw_001"] = (1.3f, 1, 0.5f),
        ["gw_073"] = (1.1f, 1, 0.5f),
    };

    /// <summary>Who has leapt has its turn again then; until that it sticks in the ground, unless it has met somebody.</summary>
    private readonly Dictionary<CharacterState, float> leapt = [];
    private readonly HashSet<CharacterState> stuck = [];
    private CharacterState[] meant = [];
    private float backAt, leapsAt, pressedAt = float.MinValue, tappedAt = float.MinValue, vainSince;
    private int leapsSoFar;

    /// <summary>A blow sends them off now; who flies already doesn't count.</summary>
    private IEnumerable<CharacterState> Stuck => stuck.Where(crowd.Contains);

    /// <summary>They don't leave it at that.</summary>
    public Revenge GetsEven { get; init; }

    /// <summary>Whoever strikes one who can't be met yet has the next of them set off at once.</summary>
    private void Provoke()
    {
        if (GetsEven != Revenge.Charges || charger.Alive() is { } next && posts.TryGetValue(next, out var post) && BattleUtil.ReachPos(next.Object.Position, post.Position, AtPlace))
            leapsAt = MathF.Min(leapsAt, Time.Seconds);
    }

    private void BeginToGetEven(CharacterState hero)
    {
        ComeBack();
        (backAt, leapsAt) = (Time.Seconds, Time.Seconds + EvenWait);
        foreach (var other in crowd.OrderBy(one => BattleUtil.V3ToV2Dis(one.Object.Position, hero.Object.Position)).Skip(HomeBell.Current is { IsToBeTasted: true } ? crowd.Count : GetsEven == Revenge.Heap ? MostInHeap : MostGetEven).ToArray())
            Dismiss(other, hero);

        foreach (var one in crowd)
        {
            one.Keeps = EvenKeeps;
            one.GetComponent<Toppled>().Alive()?.GetUp();
        }

        if (Nearest(crowd) is { } first && FirstTimes.IsNew($"{nameof(GetsEven)} {GameLibrary.dungeonId}"))
            FightWords.Say(first.Object, FirstTimes.Another(OwnOf("GetsEven_" + first.GetMobaName())), 1.8f);
    }

    /// <summary>Nobody sees the same leap for long.</summary>
    private bool AreTogether => GetsEven == Revenge.Heap || leapsSoFar >= OneByOne;

    private void LeapAt(CharacterState hero)
    {
        if (crowd.Count == 0 || Time.Seconds > backAt + EvenLongest * (Insists ? Longer : 1))
        {
            Decide(0);
            return;
        }

        var (here, n, apart) = (Around(hero), 0, Math.Min(EvenApart, EvenArc / crowd.Count));
        foreach (var one in crowd)
        {
            var turn = (n++ - (crowd.Count - 1) / 2f) * apart;
            if (Time.Seconds < leapt.GetValueOrDefault(one) || one.IsOpen)
            {
                if (stuck.Contains(one))
                    one.Pose(one.Object.Forward, Leap(one).Sticks + Wobbles * MathF.Sin(Time.Seconds * WobblePace), 0);
                continue;
            }

            if (stuck.Remove(one))
                one.Lean(Vector3.UnitZ, 0);
            Station(one, here + Vector3.Transform(ThirdCamera.Into, Maths.Turn(turn, Vector3.UnitY)) * EvenRing);
            one.pm?.RotateTo(here);
        }

        ShowMeant(Nearest(Stuck, hero) is { } first ? OnTheWay(first, Way(here, first.Object.Position, Ahead)).Append(first) : []);
        var ready = crowd.Where(one => Time.Seconds > leapt.GetValueOrDefault(one) && !one.IsOpen && (Time.Seconds > backAt + Arrives || BattleUtil.ReachPos(one.Object.Position, here, EvenRing + 1))) // one sees whose red it is
            .OrderByDescending(one => BattleUtil.V3ToV2Dis(one.Object.Position, here)).ToArray(); // whoever stands before the hero stays there
        if (Time.Seconds < leapsAt || !EffectBossWarn.MayAim || ready.Length == 0 || AreTogether && ready.Length < crowd.Count)
            return;
        var isHeap = AreTogether && ready.Length > 1;
        leapsSoFar++;
        var (next, aims) = isHeap ? (ready, RedFor + HeapLonger) : (ready[..1], RedFor);
        leapsAt = Time.Seconds + LeapEvery;
        var since = Engine.Time.Seconds;
        // Whoever has tried to step aside has them lie there, too.
        var mark = AimOnwards(hero, next[0], aims, isMet => Array.ForEach(next, one => Land(one, isMet && !(Insists && CharacterManager.SteppedAt > since))), isHeap ? HeapMarked : LeapWide, LeapCosts);
        (mark.Together, mark.Flies) = (next, LeapFlies);
        foreach (var (i, one) in next.Index())
        {
            leapt[one] = Time.Seconds + aims + Sticks;
            Station(one, one.Object.Position);
            one.CallLater(() =>
            {
                if (IsOver || !one.IsStanding() || !crowd.Contains(one))
                    return;
                var to = (mark.Covers(hero.Object.Position) ? hero.Object.Position : here) + (isHeap ? Around(i * MathF.Tau / next.Length) * HeapWide : Vector3.Zero);
                Station(one, to);
                Lofted.Begin(one, to - one.Object.Position, Leap(one).High, LeapFlies, Leap(one).Turns);
            }, aims - LeapFlies);
        }
    }

    /// <summary>That one has had enough, or has no part in it.</summary>
    /// <param name="says">First it has something to say, for so long.</param>
    protected void Dismiss(CharacterState one, CharacterState hero, float says = 0)
    {
        crowd.Remove(one);
        one.CallLater(() =>
        {
            Free(one);
            if (one.GetComponent<FliesOff>() == null)
                GoesHome.Begin(one, hero);
        }, says);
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
            Stick(one);
    }

    private void Stick(CharacterState one)
    {
        stuck.Add(one);
        Opening.Begin(one, Sticks);
    }

    /// <summary>First one sees what they do.</summary>
    private void SendOffForGood(CharacterState one, CharacterState hero)
    {
        var isStuck = stuck.Contains(one);
        if (isStuck ? Time.Seconds < leapt[one] - Sticks + SeenToStick : Time.Seconds < backAt + EvenWait + Warns)
            return;
        var isBlow = hero.mCurSkillStatus < SkillStatus.skill1;
        if (isBlow && !IsNewBlow())
            return;
        if (!isStuck && (Insists ? !WearsOut(one, hero) : !isBlow)) // a skill reaches all of them: it is for those who have missed
        {
            one.Stumble(BattleUtil.Flat(one.Object.Position - hero.Object.Position));
            DeedLine.Remind();
            return;
        }

        var way = Way(hero.Object.Position, one.Object.Position, Ahead);
        // In a heap all lie in each other's way: a blow takes only a few along, and a skill meets all.
        foreach (var other in isStuck || !StoryRules.MustLead ? OnTheWay(one, way).Take(GetsEven == Revenge.Heap ? TakesAlongInHeap : crowd.Count) : [])
            SendOff(other, hero, way);
        SendOff(one, hero, way);
        GiveIn(hero);
    }

    /// <summary>One of them has flown off for it: the others have seen enough, and nobody has to chop at them.</summary>
    private void GiveIn(CharacterState hero)
    {
        if (Nearest(crowd) is { } speaker && FirstTimes.IsNew($"{nameof(GiveIn)} {GameLibrary.dungeonId}"))
            FightWords.Say(speaker.Object, FirstTimes.Another(OwnOf("WeAreEven_" + speaker.GetMobaName())), GivesInFor);
        foreach (var other in crowd.ToArray())
            Dismiss(other, hero);
    }

    /// <summary>Who strikes on of their own accord gets somewhere soon, one foe at a time.</summary>
    protected bool WearsOut(CharacterState one, CharacterState hero)
    {
        var pressed = hero.mCurSkillStatus >= SkillStatus.skill1 ? hero.LastCast.At : FightTouch.PressedAt;
        if (pressed == pressedAt)
            return false;
        if (Time.Seconds > tappedAt + GetsUp)
            vainSince = Time.Seconds; // they had something else to do than to get up
        (pressedAt, tappedAt) = (pressed, Time.Seconds);
        if (Time.Seconds < vainSince + InVain || isCharging && one == charger)
            return false;
        vainSince = Time.Seconds;
        return true;
    }

    /// <summary>Something else is asked for: a blow only has it wobble. Whoever taps on sends off one after another.</summary>
    protected void StruckInVain(CharacterState one, CharacterState hero)
    {
        if (WearsOut(one, hero))
        {
            SendOff(one, hero, Way(hero.Object.Position, one.Object.Position, Ahead));
            return;
        }

        if (!IsNewBlow())
            return;
        FightSounds.Tell("bump", one);
        Rolling.Startle(one);
        DeedLine.Remind();
    }

    /// <summary>Whom it meets if it flies off that way.</summary>
    protected CharacterState[] OnTheWay(CharacterState one, Vector3 way, float far = TakesAlong) => [.. crowd.Where(other =>
    {
        var off = BattleUtil.Flat(other.Object.Position - one.Object.Position);
        var along = Vector3.Dot(off, way);
        return other != one && along > -OnItsWay && along < far && (off - way * along).Length() < OnItsWay;
    })];

    /// <summary>One sees who would fly.</summary>
    private void ShowMeant(IEnumerable<CharacterState> now)
    {
        var before = meant;
        meant = [.. now];
        foreach (var (one, colour) in before.Except(meant).Select(static one => (one, Colour.Clear)).Concat(meant.Select(static one => (one, Meant))))
        {
            foreach (var skin in one.Alive()?.GetSkins() ?? [])
                skin.Outline = colour;
        }
    }
}
