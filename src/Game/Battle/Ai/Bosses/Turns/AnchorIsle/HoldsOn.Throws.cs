using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

// He is thrown at his people: he flies as the player lets go of the key, on his chain, for he doesn't let go himself, and comes back on it. The first row falls like pins, the second holds on to him and comes back, too,
// the third ducks: he meets them from behind. Then Granny comes, who is cast iron, and takes three throws. Those all around him he takes along, wherever he is thrown.
internal sealed partial class HoldsOn
{
    /// <summary>They stand so far from the hero, so far apart, and keep as far away if there is room behind them: they go back so fast.</summary>
    private const float FarAside = 3.3f, Apart = 0.8f, KeepsAway = 3.2f, GoBackwards = 1.9f;

    /// <summary>Whoever walks off has them so far away at most, and so far up or down in the picture: then they hop after them.</summary>
    private const float FarthestOff = 4.3f, UpOrDown = 1.7f;

    /// <summary>He goes round no faster than this then, and slower from so many degrees before he points at them: there one lets go. Who does so sooner whips him on to there, and who is a little late meets them, too: one is told until so many degrees before it, and still has time to do it.</summary>
    private const float Aims = 250, Lingers = 0.65f, Soon = 40, Late = 45, InTime = 20, Whips = 900;
    private const int Known = 2;

    /// <summary>How he flies, whom he meets on the way, and how he comes back: at once, or where the hero stands, and one sees that. Over those who duck he flies on for so far.</summary>
    private const float AimSize = 3, ThrownHigh = 0.7f, ThrownSeconds = 0.4f, Sweeps = 1.5f, AllOfThem = 2.6f, BackHigh = 1.3f, BackSeconds = 0.55f, CaughtSeconds = 0.2f, Astray = 0.1f, FliesOver = 1.5f, LowBack = 0.2f, Ducked = 0.5f;

    /// <summary>Those who hold on to him hang so far behind each other. Once they have gone round for so long one can let go.</summary>
    private const float HangsApart = 0.75f, GoRound = 1.9f;

    /// <summary>A great skill: his chain is so much longer for so long, and he goes round so fast.</summary>
    private const float Longer = 2.3f, PaysOut = 9, PaidSeconds = 0.9f, Sweeping = 640;

    /// <summary>Granny is so large, and so grey. What meets her rocks her for so long, back by so much, and so high.</summary>
    private const float Huge = 2.5f, Rocks = 1, RocksBack = 0.35f, RocksHigh = 0.5f, RocksSeconds = 0.45f;
    private static readonly Colour OldIron = new(0.75f, 0.85f, 1.1f);

    private readonly List<SceneObject> hanging = [];
    private Vector3 stands;
    private bool isThrown, wasHeld, isLetGo, hasMet, isBack, haveHeld;
    private int strayed, met, ducked, rocked;
    private float paidOut, paidUntil, caughtAt, rockedAt;

    /// <summary>What he calls as he meets Granny: SwungAtGranny.</summary>
    private readonly string[] atGranny = TI18N.GetLang("SwungAtGranny").Split('|');

    /// <summary>One aims at them.</summary>
    private bool AreAway => Does != Kind.ClosesIn;

    private float Size => Does == Kind.Stands ? Huge : Tall;

    private bool IsPaidOut => Time.Seconds < paidUntil;

    /// <summary>At whom he is to be thrown: at the middle of them, or at the first if nobody is left there. Of those all around it is whoever he comes to next.</summary>
    private Vector3 Pins
    {
        get
        {
            if (!AreAway && CharacterManager.Steered is { } hero)
                return people.Where(one => one != leaper).Select(static one => one.Position).MinBy(place => (ToGo(hero, place) + 360) % 360);
            var middle = people.Aggregate(Vector3.Zero, static (sum, one) => sum + one.Position) / people.Count;
            return people.Exists(one => one != leaper && Between(one.Position, middle) < Apart + 0.1f) ? middle : (people.Find(one => one != leaper) ?? people[0]).Position;
        }
    }

    /// <summary>So many degrees he still has to go until he points there.</summary>
    private float ToGo(CharacterState hero, Vector3 place) => MathF.IEEERemainder(Maths.Bearing(BattleUtil.Flat(place - hero.Object.Position)) - turn, 360);

    private bool IsAiming => !isThrown && !isLetGo && !IsPaidOut && people.Exists(one => one != leaper) && pace > Bowls && Time.Seconds > rowSince + ComesSeconds;

    /// <summary>Whoever lets go now meets them.</summary>
    private bool WouldMeet => IsAiming && CharacterManager.Steered is { } hero && (hanging.Count > 0 ? Time.Seconds > caughtAt + GoRound : !AreAway || ToGo(hero, Pins) > InTime);

    /// <summary>Beside the hero as one sees them, all on the side with more room, so that the picture stays: never below, where the buttons are, and up there, where clock and orders are, only if there is no other ground.</summary>
    private Vector3 Stand(CharacterState hero)
    {
        const float near = 0.3f;
        var (here, into) = (hero.Object.Position, Maths.Bearing(IntoPicture));
        var side = Vector3.Dot(here - Middle, Maths.RightOf(IntoPicture)) > 0 ? -1 : 1;
        foreach (var way in (float[])[95, 85, 105, 75, -95, -85, -105, -75, 60, -60, 20, -20])
        {
            if (Navigation.Nearest(here + Maths.Towards(into + side * way, FarAside), out var ground, near))
                return ground;
        }

        return Middle;
    }

    /// <summary>Like pins, in a row behind each other, alone, or side by side.</summary>
    private Vector3 Pin(CharacterState hero, int n)
    {
        var way = Vector3.Normalize(BattleUtil.Flat(stands - hero.Object.Position));
        var (far, aside) = Does switch
        {
            Kind.Falls => n switch { 0 => (0, 0), 3 => (1.2f, 0), _ => (0.8f, n == 1 ? 1f : -1f) },
            Kind.HoldsHim => ((n - 1) * 0.8f, 0),
            Kind.Ducks => (0, n - (Rows[row] - 1) / 2f),
            _ => (0, 0)
        };
        return Ground(stands + (way * far + Maths.RightOf(way) * aside) * Apart, 1, stands);
    }

    private void KeepAway(CharacterState hero)
    {
        if (Time.Seconds < rowSince + ComesSeconds)
            return;
        foreach (var one in people.Where(one => one != leaper && !hanging.Contains(one)))
        {
            var way = BattleUtil.Flat(one.Position - hero.Object.Position);
            if (way.Length() is > 0.1f and < KeepsAway)
                one.Position = Ground(one.Position + Vector3.Normalize(way) * (GoBackwards * Time.Delta), 0.1f, one.Position);
            one.LookAt(hero.Object.Position);
            one.LocalScale = new Vector3(Size);
        }
    }

    private bool IsAtSide(CharacterState hero, Vector3 place)
    {
        var way = BattleUtil.Flat(place - hero.Object.Position);
        return way.Length() < FarthestOff && MathF.Abs(Vector3.Dot(way, IntoPicture)) < UpOrDown;
    }

    /// <summary>One always sees at whom one throws him: whoever has walked off has all of them come after.</summary>
    private void ComeAfter(CharacterState hero)
    {
        if (leaper != null || isLetGo || hanging.Count > 0 || people.Count == 0 || Time.Seconds < rowSince + ComesSeconds || IsAtSide(hero, Pins))
            return;
        var there = Stand(hero);
        if (Between(there, Pins) < Sweeps)
            return; // there is no better ground
        (stands, rowSince) = (there, Time.Seconds);
        foreach (var (n, one) in people.Index())
        {
            var place = Pin(hero, n);
            Tossed.Begin(one, () => place, ComesHigh, ComesSeconds);
        }
    }

    /// <summary>The player lets go of the key, and so of him: he flies at once, whoever is there. The first times he meets them whenever it is.</summary>
    private void WatchKey(CharacterState hero)
    {
        isLetGo = !FightTouch.IsPressing && Time.Seconds > upAt && (isLetGo || wasHeld);
        wasHeld = FightTouch.IsPressing;
        if (!isLetGo || IsPaidOut || emptyAt < float.MaxValue)
            return;
        var isAlone = !people.Exists(one => one != leaper);
        if (isAlone || hanging.Count > 0)
        {
            if (Vector3.Dot(Out, IntoPicture) >= 0) // never below the buttons
                Throw(hero, hero.Object.Position + Out * FarAside);
            return;
        }

        var ahead = ToGo(hero, Pins);
        if (ahead is > -Late and < Soon)
            Throw(hero, Does == Kind.Ducks ? Pins + Out * FliesOver : Pins);
        else if (ahead < 0 && met >= Known && AreAway)
            Throw(hero, hero.Object.Position + Out * FarAside, isAstray: true);
    }

    /// <summary>One sees at whom he will fly, for as long as letting go sends him there.</summary>
    private void ShowAim(CharacterState hero)
    {
        if (AreAway && people.Count > 0)
            aim.Position = Ground(Pins, 1, Middle);
        aim.Active = AreAway && (WouldMeet || isLetGo && people.Exists(one => one != leaper)) && hanging.Count == 0;
    }

    private void Throw(CharacterState hero, Vector3 to, bool isAstray = false)
    {
        (isThrown, isLetGo, isBack, hasMet) = (true, false, false, !isAstray);
        if (isAstray)
            met = 0; // one is told anew when it is, and has it easier
        else if (people.Count > 0)
            met++;
        FightSounds.Tell("rush", Guest);
        if (!isAstray && hanging.Count == 0 && Does is Kind.HoldsHim or Kind.Ducks)
            Mind.Speak(Does == Kind.Ducks ? ducks[Math.Min(ducked++, ducks.Length - 1)] : words[2], WordsSeconds);
        Tossed.Begin(Guest.Object, () => to, ThrownHigh, ThrownSeconds, 0, () => ComeDown(hero, to));
    }

    private void Fly(CharacterState hero, Vector3 there)
    {
        foreach (var one in people.FindAll(one => !hanging.Contains(one) && Between(one.Position, there) < (Does == Kind.Ducks ? AllOfThem : Sweeps)))
        {
            if (Does == Kind.Ducks && !isBack)
                one.LocalScale = new Vector3(1, Ducked, 1) * Tall;
            else if (Does != Kind.HoldsHim || haveHeld)
                Bowl(one, hero);
        }

        hero.Object.LookAt(there with { Y = hero.Object.Position.Y });
        HangOn(hero);
        Thread(hero, 0);
    }

    /// <summary>He hasn't let go. Where he has met nobody he comes back at who threw him.</summary>
    private void ComeDown(CharacterState hero, Vector3 there)
    {
        if (IsOver)
            return;
        isBack = true;
        Bang.At(there, hasMet ? 3 : 1);
        FightSounds.Tell("bowled", Guest);
        if (!AreAway)
        {
            isThrown = false;
            Fly(hero);
            return;
        }

        var place = hero.Object.Position;
        if (!hasMet)
        {
            Say("SwungAstray", strayed++, WordsSeconds);
            if (leaper == null)
                ComeBackAt(hero, Forfeit(hero, Astray)); // else they are on red ground already
            nextLeap = Math.Max(nextLeap, Time.Seconds + ComesBackIn + Waiting);
        }
        else if (hanging.Count > 0)
            SendOff(hero);
        else if (Does == Kind.HoldsHim && !haveHeld)
        {
            haveHeld = true;
            hanging.AddRange(people.Where(one => one != leaper));
            if (hanging.Count > 0)
            {
                Gain((people.Count + (Rows.Length - 1 - row) * Rows[row]) * 2f / people.Count); // half of what they are worth
                FightWords.Say(hanging[^1], TI18N.GetLang("MeToo"), WordsSeconds);
            }
        }

        Tossed.Begin(Guest.Object, () => hasMet ? At(hero) : place, Does == Kind.Ducks ? LowBack : BackHigh, hasMet ? BackSeconds : ComesBackIn, Does == Kind.Ducks || hanging.Count > 0 ? 0 : 1,
            () => Tossed.Begin(Guest.Object, () => At(hero), 0, CaughtSeconds, 0, () => (isThrown, pace, swungAt, caughtAt) = (false, FightTouch.IsPressing ? Bowls + Faster : Bowls, Time.Seconds, Time.Seconds)));
    }

    /// <summary>Two throws only rock her, and she hops back to where she stood. The third is her turn to fly.</summary>
    private bool Topples(SceneObject granny, CharacterState hero)
    {
        if (Time.Seconds < rockedAt + Rocks)
            return false;
        rockedAt = Time.Seconds;
        Mind.Speak(atGranny[rocked++], WordsSeconds);
        if (rocked == Rows[row])
            return true;
        bowled++;
        Gain(Rows[row] - rocked + 1 + (Rows.Length - 1 - row) * Rows[row]);
        var back = Ground(stands + Vector3.Normalize(BattleUtil.Flat(stands - hero.Object.Position)) * (rocked * RocksBack), 1, stands);
        Tossed.Begin(granny, () => back, RocksHigh, RocksSeconds);
        FightSounds.Tell("blocked", hero);
        ThirdCamera.Shake(2);
        return false;
    }

    /// <summary>His chain is at its end, and they fly on, the last one first.</summary>
    private void SendOff(CharacterState hero)
    {
        const float apart = 0.12f;
        foreach (var (n, one) in Enumerable.Reverse(hanging).Index())
        {
            Mind.CallLater(() =>
            {
                if (!IsOver && people.Contains(one))
                    Bowl(one, hero);
            }, n * apart);
        }
    }

    /// <summary>Who holds on to him goes where he goes, one behind the other.</summary>
    private void HangOn(CharacterState hero)
    {
        var way = Vector3.Normalize(BattleUtil.Flat(Guest.Object.Position - hero.Object.Position) + Out * 0.01f);
        foreach (var (n, one) in hanging.Index())
        {
            one.Position = Guest.Object.Position + way * ((n + 1) * HangsApart) + Vector3.UnitY * (High * stretched);
            one.LookAt(hero.Object.Position with { Y = one.Position.Y });
        }
    }

    private void Thread(CharacterState hero, float slack) =>
        chain!.Thread(Tether.InHands(hero.Object), [Tether.On(Guest.Object, Bone.HandL), .. hanging.Select(Tether.InRing)], slack, Middle.Y);

    /// <summary>Whoever is called drops in beside them, and knocks some of them over.</summary>
    private void BringCalled(CharacterState hero)
    {
        const float beside = 1.2f, strikes = 0.7f;
        const int most = 2;
        if (!HasDroppedIn(hero, people.Count > 0 ? Maths.MoveTowards(Pins, hero.Object.Position, beside) : Stand(hero)))
            return;
        Mind.CallLater(() =>
        {
            if (!IsOver && TakesCalled)
                people.Where(one => one != leaper).Take(most).ToList().ForEach(one => Bowl(one, hero));
        }, strikes);
    }

    private void PayOut(CharacterState hero)
    {
        paidUntil = Time.Seconds + PaidSeconds;
        SendOff(hero);
        FightSounds.Say("big-one");
        ThirdCamera.Shake(2);
    }
}
