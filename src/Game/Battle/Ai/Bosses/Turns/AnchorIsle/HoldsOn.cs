using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// He takes the hand of whoever steers and never lets go. So he is the weapon: a held key swings him round, and as it is let go he flies at his own people (HoldsOn.Throws.cs). Each row of them takes it in another way, and
/// at last they come from everywhere, hand in hand: whoever meets one of them there has all of them fly, and him with them, and that is his end. A great skill pays out his chain, and he sweeps all who stand around. They want a hand, too: one after another leaps at whoever
/// has stopped swinging, or never lets go of him, and is batted away, or hugs them to the ground. In the end he lies there, and is the player's own to strike.
/// </summary>
internal sealed partial class HoldsOn(Boss_AI mind, CharacterState guest, BossActNode act) : WholeFight(mind, guest, act)
{
    /// <summary>What they do as he comes flying, and how many they are, or how many throws the one who stands takes.</summary>
    private enum Kind { Falls, HoldsHim, Ducks, Stands, ClosesIn }

    private static readonly int[] Rows = [4, 4, 5, 3, 9];

    /// <summary>Each blow makes him so much faster, in degrees a second, up to the most, and he slows down by so much a second.</summary>
    private const float Faster = 150, Fastest = 520, Slows = 70, Bowls = 110;

    /// <summary>How far he is from the hero, and how high he hangs, at rest and at his fastest; by then he lies in the air, his heels outwards.</summary>
    private const float Near = 1.25f, Far = 2.1f, High = 0.55f, Flat = 0.21f;

    /// <summary>Where he passes between the hero and whoever looks on he swings out so much further, and low, so that he hides nobody.</summary>
    private const float Wider = 0.45f, Lower = 0.9f;

    /// <summary>Whoever is so near to him or his chain is bowled over: also those in whose midst one stands.</summary>
    private const float Meets = 1.1f, Ducks = 6;

    /// <summary>From where they come. Around the hero they come from so far, to so near.</summary>
    private const float Tall = 1.3f, Comes = 4, ComesHigh = 1.2f, ComesSeconds = 0.6f, Breath = 0.4f, Ring = 3.5f, Closes = 0.6f, Least = 2.5f;

    /// <summary>How they fly, and how he does.</summary>
    private const float FliesFar = 9, LandsFar = 2.6f, FliesHigh = 2.6f, FlySeconds = 1.2f, Sky = 2.6f, Turns = 2.5f, Whirls = 0.7f;

    /// <summary>Whom one of them has hugged lies there for so long.</summary>
    private const float LiesSeconds = 1;

    /// <summary>He hangs there soon unless the key is held. Whoever hasn't swung him for so long has stopped. At first one has longer, to see what it is about.</summary>
    private const float Stops = 1.5f, Halts = 400, Reads = 1, Misses = 1.6f;

    /// <summary>A held key is a blow so often: whoever walks or has just got up swings him, too.</summary>
    private const float Held = 0.6f;

    /// <summary>Then one of them leaps where the hero stands, and the next one after so long; at whoever lies there as soon as they could get away. Whoever swings him has so much longer to let go of him, and nobody calls them off red ground just as they should: only who never does
    /// is leapt at, too. Who stands on the red pays for it.</summary>
    private const float Waiting = 2.6f, Swinging = 1.5f, LeapSeconds = 1.2f, GetsAway = 0.9f, LeapsHigh = 1.7f, Hugs = 1;

    /// <summary>So long after its neighbour the next one goes.</summary>
    private const float Pulls = 0.13f;

    private const string Stars = "Effect/Prefabs/Item/xianjing_yun_eat";

    /// <summary>So far a chain hangs.</summary>
    private const float Slack = 0.25f;
    private const int Stretches = 32, AllAround = 90;

    /// <summary>Whoever swings nobody for so long sees him begin by himself, so fast. Who swings him walks on all the while, at so many paces a second.</summary>
    private const float Shows = 5, Begins = 330, WalksOn = 3.6f;

    /// <summary>So far from the hero friends stand, so many degrees beside the way into the picture: he comes round before them, not through them.</summary>
    private const float Clear = 3.3f, BesideWay = 42;

    private const float WordsSeconds = 1.8f;
    internal const string HisPeople = "gw_020";

    private readonly List<SceneObject> people = [];

    /// <summary>What he calls: SwungInto.</summary>
    private readonly string[] words = TI18N.GetLang("SwungInto").Split('|');

    /// <summary>Each time he flies over those who duck.</summary>
    private readonly string[] ducks = TI18N.GetLang("SwungOver").Split('|');
    private Tether? chain, hands;
    private SceneObject spot = null!, aim = null!;
    private SceneObject? leaper;
    private EffectBossWarn? red;
    private bool isOnRed;
    private Vector3 from, to, leaptFrom;
    private float turn, pace, stretched, rowSince, wonAt = float.MinValue, swungAt = Time.Seconds, strikesAt, upAt, nextLeap, emptyAt = float.MaxValue, flewAt = float.MaxValue;
    private int row = -1, bowled;

    /// <summary>What each hug says.</summary>
    private readonly string[] hugs = TI18N.GetLang("SwungHugs").Split('|');

    /// <summary>Only what whoever reads it isn't doing yet.</summary>
    protected override string? Tip => !AreAway ? "TurnHoldsOnRing" : FightTouch.HeldFor > 0 || isLetGo || isThrown ? null : "TurnHoldsOnHold";

    protected override float ForBlows => GuestHealth.BeforeStand;

    public override bool TakesBlows => !HasFlown;

    /// <summary>Those all around are for him alone.</summary>
    public override bool TakesCalled => AreAway && !HasFlown && hanging.Count == 0 && people.Exists(one => one != leaper);

    /// <summary>He takes the blow along: it never rings.</summary>
    public override bool CountsFor(CharacterState hero) => !HasFlown;

    public override bool LooksAway => true;

    public override bool IsUp => HasFlown;

    public override float? HeroesPace => 1;

    /// <summary>Whoever swings him has him before them, and no hand for anything else.</summary>
    public override Vector3? PulledBy(SceneObject who) => !HasFlown && Time.Seconds > upAt && who == CharacterManager.Steered?.Object ? Guest.Object.Position : null;

    public override float? GoesRound => HasFlown || isThrown ? null : Far;

    /// <summary>It is called out while who reads it and lets go meets them. Who has done so a few times goes by the ring, until they miss a moment.</summary>
    protected override string? Cry => WouldMeet && FightTouch.HeldFor > (met < Known ? 0 : Misses) ? "LetGoOfIt" : null;

    public override bool? WantsBlow => !WouldMeet && !isLetGo;

    /// <summary>He will fly there.</summary>
    public override IEnumerable<SceneObject> Company => AreAway && hanging.Count == 0 ? people : [];

    /// <summary>One sees at whom one throws him.</summary>
    public override Vector3? ReachesTo => AreAway && people.Count > hanging.Count && aim.Alive() is { } there ? there.Position : null;

    /// <summary>Each whom a throw meets is seen at once; whoever hangs on to him then has gone half of the way.</summary>
    public override (float Done, int All) Progress => (bowled + hanging.Count / 2f, Rows.Sum());

    protected override bool IsDone => Time.Seconds > flewAt + FlySeconds;

    /// <summary>What the row does that is there.</summary>
    private Kind Does => (Kind)Math.Clamp(row, 0, (int)Kind.ClosesIn);

    private bool HasFlown => flewAt < float.MaxValue;

    /// <summary>Whoever holds the key swings him, even between two blows; and nobody has to before there is somebody to swing him at.</summary>
    private bool HasStopped => Time.Seconds > Math.Max(Math.Max(upAt, rowSince + ComesSeconds), Math.Max(swungAt, strikesAt)) + Stops;

    /// <summary>So fast he goes by now, as a share. He lies in the air accordingly a moment later.</summary>
    private float Share => Math.Min(1, pace / Fastest);

    private Vector3 Out => Maths.Towards(turn);

    public override void Begin()
    {
        base.Begin();
        Middle = Mind.MiddleOfFloor;
        spot = Goal(Middle);
        aim = Show(Signs.Thing, Middle, AimSize);
        aim.Active = false;
        chain = new Tether(Guest.Object.Parent!, "chain_links", Stretches);
        if (CharacterManager.Steered is { } hero)
            turn = Maths.Bearing(Guest.Object.Position - hero.Object.Position);
        Mind.PutUp(CharacterManager.Steered is { } near ? At(near) : Middle);
        FightSounds.Tell("haul", Guest);
    }

    public override void Play()
    {
        if (HasFlown)
        {
            Fling(from, to, Sky, Turns, Math.Min(1, (Time.Seconds - flewAt) / FlySeconds));
            if (CharacterManager.Steered is { } thrower)
                HoldHands(thrower);
            return;
        }

        if (CharacterManager.Steered is not { isDie: false } hero)
            return;
        LookOn(hero);
        BringCalled(hero);
        ShowAim(hero);
        if (isThrown)
        {
            Fly(hero, Guest.Object.Position);
            return;
        }

        if (people.Count == 0 && row < Rows.Length - 1 && Time.Seconds > wonAt + Breath)
            Call(hero);
        ReadKeys(hero);
        KeepTurning(hero);
        ComeAlong(hero);
        Hang(hero);
        if (AreAway)
        {
            KeepAway(hero);
            ComeAfter(hero);
        }
        else
        {
            CloseIn(hero);
        }

        WatchKey(hero);
        if (isThrown)
            return;

        if (leaper == null && hanging.Count == 0 && !(AreAway && WouldMeet) && Time.Seconds > Math.Max(nextLeap + (HasStopped || Time.Seconds < upAt ? 0 : Swinging), rowSince + ComesSeconds))
            Leap(hero);
        if (pace > Bowls && (AreAway || IsPaidOut))
            people.FindAll(one => one != leaper && !hanging.Contains(one) && Time.Seconds > rowSince + ComesSeconds && Between(one.Position, OnChain(hero, one)) < Meets).ForEach(one => Bowl(one, hero));
        if (Time.Seconds > emptyAt + (isLetGo ? 0 : Whirls))
            Fly(hero);
    }

    /// <summary>Each press swings him, and so does a held key; until somebody has, he does it himself.</summary>
    private void ReadKeys(CharacterState hero)
    {
        if (Strikes(hero) || FightTouch.HeldFor > 0)
            strikesAt = Time.Seconds;
        if (StrikesAnew(hero) && Time.Seconds > upAt)
        {
            Swing(hero.mCurSkillStatus >= SkillStatus.skill1 ? Fastest : Faster);
            if (hero.mCurSkillStatus >= SkillStatus.skill3)
                PayOut(hero);
        }
        else if (FightTouch.HeldFor > 0 && Time.Seconds > Math.Max(upAt, swungAt + Held))
            Swing(Faster);
        else if (bowled == 0 && Time.Seconds > Math.Max(swungAt + Shows, upAt))
            SwingHimself();
        if (Strikes(hero) && Time.Seconds > upAt && EasyTouchMove.instance.Alive() is { isPress: true } stick)
            hero.pm!.FastMove(stick.Meant * (WalksOn * Time.Delta), false);
    }

    /// <summary>He slows down by himself, and before those whom one throws him at he can be aimed.</summary>
    private void KeepTurning(CharacterState hero)
    {
        pace = Math.Max(0, pace - (FightTouch.IsPressing || bowled == 0 && !HasStopped ? Slows : Halts) * Time.Delta);
        paidOut = Maths.MoveTowards(paidOut, IsPaidOut ? Longer : 0, PaysOut * Time.Delta);
        if (IsPaidOut)
            pace = Sweeping;
        else if (isLetGo)
            pace = Whips;
        else if (AreAway)
            pace = Math.Min(pace, Aims);
        turn += pace * Time.Delta * (AreAway && IsAiming && ToGo(hero, Pins) is > -Late / 2 and < Soon ? Lingers : 1);
    }

    public override void End()
    {
        chain?.LetGo();
        hands?.LetGo();
        Guest.Object.GetComponent<Tossed>().Alive()?.Destroy();
        spot.Destroy();
        aim.Destroy();
        CharacterManager.Steered?.Lean(Vector3.UnitZ, 0);
        red.Alive()?.Cancel();
        people.ForEach(static one => one.Destroy());
        Mind.Move(HasFlown ? to : Ground(Guest.Object.Position, 2, Middle));
        if (HasFlown)
            Rolling.Dust(to);
        base.End();
    }

    /// <summary>Friends cheer from where he doesn't reach them.</summary>
    private void LookOn(CharacterState hero)
    {
        var side = BesideWay;
        foreach (var friend in Friends)
        {
            var place = Ground(hero.Object.Position + Maths.Towards(Maths.Bearing(IntoPicture) + side, Clear), 1, friend.Object.Position);
            if (Between(friend.Object.Position, hero.Object.Position) < Far)
                HopTo(friend, place); // out of his way
            Await(friend, place, does: null);
            side = -side;
        }
    }

    private SceneObject? Next(CharacterState hero) => people.MinBy(one => Between(one.Position, hero.Object.Position));

    /// <summary>A longer chain takes him further to the sides, where there is room in the picture.</summary>
    private Vector3 At(CharacterState hero) => hero.Object.Position + Out * (Maths.Lerp(Near, Far, stretched) * (1 + Wider * Before) + paidOut * MathF.Abs(Vector3.Dot(Out, Maths.RightOf(IntoPicture))));

    /// <summary>So much he is before the hero now, as one sees it.</summary>
    private float Before => stretched * Math.Max(0, -Vector3.Dot(Out, IntoPicture));

    /// <summary>The next of them leap in.</summary>
    private void Call(CharacterState hero)
    {
        row++;
        rowSince = Time.Seconds;
        nextLeap = rowSince + Waiting;
        if (row == 0)
            (strikesAt, nextLeap) = (rowSince + Reads, rowSince + Waiting + Reads);
        stands = Does == Kind.ClosesIn ? Middle : Stand(hero);
        for (var n = 0; n < (Does == Kind.Stands ? 1 : Rows[row]); n++)
        {
            var place = Does == Kind.ClosesIn ? InRing(hero, n) : Pin(hero, n);
            var one = Show(HisPeople, place + Vector3.Normalize(BattleUtil.Flat(place - hero.Object.Position)) * Comes, Size);
            if (Does == Kind.Stands)
                one.GetComponent<ModelRenderer>()!.Tint = OldIron;
            one.LookAt(hero.Object.Position);
            Tossed.Begin(one, () => place, ComesHigh, ComesSeconds);
            people.Add(one);
        }

        FightWords.Say(people[0], TI18N.GetLang(Does switch { Kind.ClosesIn => "SwungRing", Kind.Ducks => "SwungFarAway", Kind.Stands => "SwungGranny", _ => "MeToo" }), WordsSeconds);
    }

    /// <summary>From all sides on which there is ground: nobody stands in the water, or in a boat.</summary>
    private Vector3 InRing(CharacterState hero, int n)
    {
        const int sides = 36;
        var here = hero.Object.Position;
        var free = Enumerable.Range(0, sides).Select(static side => Maths.Towards(side * 360f / sides, Ring)).Where(way => !Navigation.Ray(here, here + way, out _)).ToList();
        return free.Count > 0 ? here + free[n * free.Count / Rows[row]] : Middle;
    }

    /// <summary>All want a hand: they come nearer, wherever one goes, and duck one after the other as he is swung over them.</summary>
    private void CloseIn(CharacterState hero)
    {
        if (Time.Seconds < rowSince + ComesSeconds)
            return;
        foreach (var one in people.Where(one => one != leaper))
        {
            one.Position = Maths.MoveTowards(one.Position, Maths.MoveTowards(hero.Object.Position, one.Position, Least), Closes * Time.Delta);
            one.LookAt(hero.Object.Position);
            var tall = pace > Bowls && Between(one.Position, OnChain(hero, one)) < Meets ? Ducked : 1;
            one.LocalScale = new Vector3(Tall, Maths.MoveTowards(one.LocalScale.Y, Tall * tall, Ducks * Time.Delta), Tall);
        }

        HoldHands(hero);
    }

    /// <summary>All the way round, but for the widest gap: their chain never lies across the hero.</summary>
    private void HoldHands(CharacterState hero)
    {
        var ring = people.Where(one => one != leaper).Select(one => (One: one, At: Maths.Bearing(BattleUtil.Flat(one.Position - hero.Object.Position)))).OrderBy(static one => one.At).ToArray();
        hands ??= new Tether(Guest.Object.Parent!, "chain_links", AllAround);
        if (ring.Length < 2)
        {
            hands.LetGo(); // nobody is left to hold one
            return;
        }

        var first = Enumerable.Range(0, ring.Length).MaxBy(n => (ring[n].At - ring[(n + ring.Length - 1) % ring.Length].At + 360) % 360);
        var held = ring[first..].Concat(ring[..first]).Select(static one => Tether.InRing(one.One)).ToList();
        hands.Thread(held[0], held[1..], Slack, Middle.Y);
    }

    /// <summary>A skill makes him as fast as he can be.</summary>
    private void Swing(float faster)
    {
        (pace, swungAt) = (Math.Min(Fastest, pace + faster), Time.Seconds);
        FightSounds.Tell("rush", Guest);
    }

    /// <summary>Nobody has found out what a hand is for.</summary>
    private void SwingHimself()
    {
        Say("SwungLikeThis", 2 * WordsSeconds);
        Swing(Begins);
    }

    private void Fall(CharacterState hero)
    {
        (pace, upAt) = (0, Time.Seconds + LiesSeconds);
        hero.AddStatesOf(Thrown, Guest);
        EffectPool.Instance.Show(Stars, hero.Object.Position, LiesSeconds);
        Rolling.Dust(hero.Object.Position);
    }

    /// <summary>Whoever is nearest wants a hand, too. One sees where they come down.</summary>
    private void Leap(CharacterState hero)
    {
        if (Next(hero) is not { } one)
            return;
        hanging.Remove(one);
        leaptFrom = one.Position;
        var (place, seconds) = (hero.Object.Position, Math.Max(LeapSeconds, upAt + GetsAway - Time.Seconds));
        (leaper, nextLeap) = (one, Time.Seconds + seconds + Waiting * Size / Tall); // who is larger has to get her breath back
        red = red.Alive() ?? spot.AddComponent<EffectBossWarn>();
        red.Init(AISkillHandler.GetNode(RedCircle)!, Guest, place, seconds, lands: mark => isOnRed = mark.Meets(hero), size: new Vector2(Hugs * Size / Tall));
        FightWords.Say(one, TI18N.GetLang(Does == Kind.Stands ? "SwungGranny" : "MeToo"), seconds);
        Tossed.Begin(one, () => place, LeapsHigh, seconds, 0, () => Arrive(one, hero));
    }

    private void Arrive(SceneObject one, CharacterState hero)
    {
        leaper = null;
        if (IsOver || HasFlown || !people.Contains(one))
            return;
        Rolling.Dust(one.Position);
        if (Mind.IsDancing)
        {
            red!.Cancel(); // the bell was quicker
            GoBack(one, hero);
            return;
        }

        if (!(red!.IsFree ? isOnRed : red.Meets(hero)))
        {
            if (!HasStopped && Time.Seconds > upAt)
                Bowl(one, hero);
            return;
        }

        Slip(hero);
        FightWords.Say(hero.Object, hugs[Math.Min(Slips, hugs.Length) - 1], 2 * WordsSeconds);
        Fall(hero);
        GoBack(one, hero);
    }

    /// <summary>To its own place among the others: there is one thing to aim at.</summary>
    private void GoBack(SceneObject one, CharacterState hero)
    {
        var back = !AreAway || IsAtSide(hero, leaptFrom) ? leaptFrom : stands = Stand(hero);
        rowSince = Time.Seconds;
        Tossed.Begin(one, () => back, ComesHigh, ComesSeconds);
    }

    /// <summary>Whoever has rung the bell has time to swing him again.</summary>
    public override void GoOnAfterDance() => nextLeap = Time.Seconds + Waiting;

    private void Bowl(SceneObject one, CharacterState hero, bool isPulled = false)
    {
        if (Does == Kind.ClosesIn && !isPulled && people.Count < Rows[row])
            return; // all of them are on their way
        if (Does == Kind.Stands && (one == leaper || !Topples(one, hero)))
            return; // nothing stops her leap
        people.Remove(one);
        hanging.Remove(one);
        if (one == leaper)
            red!.Cancel(); // nobody comes down there any more
        nextLeap = Math.Max(nextLeap, Time.Seconds + Reads);
        if (people.Count == Rows[row] - 1)
        {
            if (Does != Kind.Ducks)
                Mind.Speak(words[Does switch { Kind.Falls => 0, Kind.HoldsHim => 1, _ => 3 }], WordsSeconds);
            ThirdCamera.Shake(2);
        }

        var way = Vector3.Normalize(BattleUtil.Flat(one.Position - hero.Object.Position) + Maths.RightOf(Out));
        var lands = one.Position + way * FliesFar;
        Tossed.Begin(one, () => lands, FliesHigh, FlySeconds, 2, () => one.Destroy());
        Rolling.Dust(one.Position);
        FightSounds.Tell("bowled", hero);
        bowled++;
        Gain(people.Count + 1 + (Rows.Length - 1 - row) * Rows[row]); // each row is worth the same
        if (Does == Kind.ClosesIn)
            Mind.CallLater(() => PullAlong(one.Position, hero), Pulls);
        if (people.Count > 0)
            return;
        wonAt = Time.Seconds;
        if (row == Rows.Length - 1)
            emptyAt = Time.Seconds;
    }

    /// <summary>They hold hands all around: as one goes all go, each after its neighbour.</summary>
    private void PullAlong(Vector3 beside, CharacterState hero)
    {
        if (!IsOver && people.MinBy(one => Between(one.Position, beside)) is { } next)
            Bowl(next, hero, isPulled: true);
    }

    /// <summary>Whoever walks pulls him along once he hardly goes round. He stands ashore then, and not before whoever looks on.</summary>
    private void ComeAlong(CharacterState hero)
    {
        const float slow = 60, aside = 80, steps = 360, look = 10, near = 0.2f;
        if (pace > slow)
            return;
        var pulled = Maths.Bearing(BattleUtil.Flat(Guest.Object.Position - hero.Object.Position));
        var best = Enumerable.Range(0, 36).Select(n => pulled + (n % 2 == 0 ? n : -n - 1) / 2 * look).FirstOrDefault(
            way => MathF.Abs(Maths.DeltaAngle(Maths.Bearing(-IntoPicture), way)) >= aside && Navigation.Nearest(hero.Object.Position + Maths.Towards(way, Near), out _, near), pulled);
        turn = pulled + Math.Clamp(Maths.DeltaAngle(pulled, best), -steps * Time.Delta, steps * Time.Delta);
    }

    private Vector3 OnChain(CharacterState hero, SceneObject one) =>
        hero.Object.Position + Out * Math.Clamp(Vector3.Dot(one.Position - hero.Object.Position, Out), 0, Between(hero.Object.Position, Guest.Object.Position));

    /// <summary>Hand in hand, around whoever steers.</summary>
    private void Hang(CharacterState hero)
    {
        const float settles = 2.5f;
        stretched = Maths.MoveTowards(stretched, Share, settles * Time.Delta);
        hero.Object.LookAt(hero.Object.Position + Out);
        Guest.Object.Position = At(hero);
        Guest.Object.LookAt(hero.Object.Position);
        var high = High * stretched * (1 - Lower * Before);
        Mind.Roll(-Out, Flat * stretched + 0.0001f, high);
        if (pace > Bowls)
            Repeat(Guest.Object, "swung");
        if (Time.Seconds > upAt)
            Repeat(hero.Object, pace > Bowls ? "pulls" : "hauls", isQuick: true);
        HangOn(hero);
        Thread(hero, Slack * (1 - stretched));
    }

    private void Fly(CharacterState hero)
    {
        flewAt = Time.Seconds;
        (from, to) = (Guest.Object.Position, FreeBeside(hero, LandsFar));
        chain!.LetGo();
        Say("SwungTogether", 2 * WordsSeconds);
        Bang.HoldFrame();
        FightSounds.Say("big-one");
        ThirdCamera.Shake(3);
    }
}
