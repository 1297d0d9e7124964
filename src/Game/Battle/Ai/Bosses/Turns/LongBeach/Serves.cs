using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// Mister Tongs has a cup on his back, throws sugar, and finds that one can play with it. From then on it is a match to four points, and a gull calls the score. A lump comes down where the ring closes, and whoever
/// strikes at that moment sends it back; he hops after it and returns it, until he misses and has it in his tea. A blow at the very last moment he doesn't get at all.
/// The last one is as large as he is: with it in his cup he tips over, and the rest is for the player's own blows. Whoever only holds the key stands there with their arms out, and is hit on the head, harder each time; after
/// the first miss he plays it to them, more slowly, and the gull calls out when. The last guest of the chapter has learnt it from him: there each return is a point, and whoever misses has a second ball, which is played to them.
/// He is as tall as the picture is high, so they play across it: his face and the ring are both in it.
/// </summary>
internal sealed class Serves(Boss_AI mind, CharacterState guest, BossActNode act) : Riddle(mind, guest, act)
{
    private const int Points = 4;

    /// <summary>As one counts at tennis.</summary>
    private static readonly string[] Count = ["0", "15", "30", "40"];

    /// <summary>How long a lump is in the air when he serves, and when he returns it, at first and in the last game.</summary>
    private const float ServeSeconds = 1.5f, Slowest = 1.5f, Fastest = 1.15f;

    /// <summary>He holds it up first. Between two points everybody has a breath, to read the score.</summary>
    private const float ShowsSeconds = 0.6f, Begins = 1.4f, Pause = 1.2f, EndSeconds = 0.7f;

    /// <summary>A match gets faster: before the last point all of that takes this part of it.</summary>
    private const float AtMatchBall = 0.65f;

    /// <summary>Whoever has got so far from their place on the court, or so near to him, is back there before the next one: nobody stands on what lies half under him.</summary>
    private const float OffCourt = 2.4f, ClearOfHim = 2.3f;

    /// <summary>It is met by whoever strikes so soon before it lands; from so much earlier on that is too soon, and so late it is a winner. It hangs there for a moment.</summary>
    private const float Window = 0.6f, Wider = 0.3f, Slower = 0.35f, Hasty = 0.3f, Winner = 0.2f, Swing = 0.1f, Late = 0.28f;

    /// <summary>It meets the weapon so far before whoever swings it, as the blow lands, which is so soon at the latest. By then they stand on the soles, no further from their middle than this.</summary>
    private const float AtWeapon = 0.8f, SwungBy = 0.35f, OnSoles = 0.35f;

    /// <summary>Whoever reads "now" strikes so much later, as the rings meet.</summary>
    private const float Reads = 0.3f;

    /// <summary>Whoever strikes only then, so soon after it has landed, hears that it was too late.</summary>
    private const float JustMissed = 0.7f;

    /// <summary>Nobody is told to go where they are on their way by themselves, so soon after they have seen the ring.</summary>
    private const float SeesRing = 0.4f;

    /// <summary>So long it flies back to him, and as a winner.</summary>
    private const float BackSeconds = 0.6f, WinnerSeconds = 0.35f;

    /// <summary>He stands so far beyond the middle, the hero before it; so far aside both have to go for it. So near to where it lands one reaches it.</summary>
    private const float Back = 1.1f, Before = -1.4f, Aside = 1.1f, HopsAside = 0.8f, Reach = 1.3f, LeapsHigh = 1.2f, HopsHigh = 0.45f;

    /// <summary>How much further aside than into the picture they play who play across it; so far towards the player and away from them the ball goes then, and from so much further in: below lie his name and bar.</summary>
    private const float Slant = 4, Deep = 0.7f, Inwards = 0.4f;

    /// <summary>It leaves the weapon so much faster than it arrives.</summary>
    private const float Springs = 1.6f;

    private const float Breast = 0.7f, High = 1.1f, Low = 0.9f, Flat = 0.25f, Large = 1.35f, Great = 2, InCup = 0.8f, OfBall = 0.45f, HalfBall = 0.25f;

    /// <summary>What the first lump on one's head costs, of all health, and each one more than the one before; what the match ball costs, of what is left.</summary>
    private const float Costs = 0.08f, Dearer = 0.03f, LastCosts = 0.35f;

    /// <summary>So much of him is left when he has lost, for the player's own blows, and for so long he lies on his back. The four returns of the last ball take this share of what he has, each its part.</summary>
    private const float ForBlows = 0.25f, OpenSeconds = 10, OfLast = 0.35f;

    /// <summary>One that was missed rolls off the court after it has come down, so far and for so long: there the next one lands.</summary>
    private const float RollsFar = 4, RollsFor = 0.7f;

    /// <summary>After the last point it flies on over his head, so far beyond him.</summary>
    private const float OutFar = 7, OutHigh = 3, OutSeconds = 1;

    /// <summary>What a point is worth from a full bar.</summary>
    private const float EachPoint = (1 - ForBlows) / Points, Rounds = 0.1f;

    /// <summary>Whoever has missed so often is shown when to strike, at their own feet, and one return is a point from then on.</summary>
    private const int Shown = 1;

    private const float Spins = 500, WordsSeconds = 1.7f;

    /// <summary>The gull sits on sugar, beside the court.</summary>
    private const float ChairFar = 1.3f, ChairRight = 2.2f, BesideGreatOne = 3.3f, ChairSize = 1.5f, ChairHigh = 0.42f, GullSize = 0.75f;

    /// <summary>First one hears how it stands, then what he thinks of it.</summary>
    private const float ScoreSeconds = 0.9f;

    private const string Splash = "Effect/Prefabs/monster/gw_001/act", Sugar = "sugar_lump", Gull = "gw_003";

    /// <summary>Where they lie in his cup.</summary>
    private static readonly (Vector3 At, Vector3 Angles)[] Places =
        [(new(-0.14f, 0, -0.2f), new(20, 30, 10)), (new(0.19f, 0.06f, -0.15f), new(-12, 70, 24)), (new(0, 0.2f, -0.2f), new(8, 20, 0)), (new(0, 0.27f, -0.2f), new(6, 25, 9))];

    private static readonly string[] Words = ["LumpsOne", "LumpsTwo", "LumpsThree"];

    /// <summary>Who has no tea plays with a ball.</summary>
    private string Lump => isLastBall ? "beach_ball" : Sugar;

    private float Size => (IsMatchBall ? Great : Large) * (isLastBall ? OfBall : 1);

    /// <summary>Only the last ball is played, and much hangs on it.</summary>
    private readonly bool isLastBall = StoryRules.IsSummit;

    /// <summary>So often one may miss.</summary>
    private int Lives => isLastBall ? 2 : Points;

    private enum Ball { None, Held, Comes, Struck, Goes }

    private readonly List<SceneObject> sunk = [];

    private Ball ball;
    private SceneObject? lump, chair, gull;
    private ClosingRing? ring;
    private Vector3 from, to;
    private float nextAt = Begins, sentAt, begins, lands, worth, pressedAt = float.MinValue, missedAt = float.MinValue, struckAt, meetsAt, overAt = float.MaxValue, bouncesUntil;
    private int mine, his, returns, side = 1;
    private bool isWinner, isTooSoon, isServed, hasReturned, wasSentBack;

    public override bool TakesBlows => true;

    public override bool IsFelt => true;

    public override bool IsTrick => !isLastBall;

    public override bool? WantsBlow => ball == Ball.Comes && !isTooSoon && !IsAside && lands - Time.Seconds < MetFrom - Swing;

    /// <summary>Nothing rings on him while a lump is on its way: whoever strikes means that, and sees whether it was too soon.</summary>
    public override bool IsInVain(CharacterState hero) => ball == Ball.None && base.IsInVain(hero);

    /// <summary>Who only holds the key swings again and again, and mostly too soon.</summary>
    private static bool IsHeld => FightTouch.HeldFor > 1;

    public override SceneObject? Beckons => ball is Ball.Held or Ball.Comes ? ring?.Place : null;

    public override SceneObject? ToStrike => IsAside ? ring?.Place : null;

    public override SceneObject? HasAnEyeOn => lump.Alive();

    public override bool IsAtHand => true;

    public override (float Done, int All) Progress => (isLastBall && !IsAnswered ? returns : mine, Points);

    /// <summary>Until there is a ring to speak of, and while one that was missed comes back at them nobody is told to strike.</summary>
    protected override string? Tip => begins == 0 || bouncesUntil > Since ? "" : IsAside && Time.Seconds > sentAt + SeesRing ? "IntoTheRing" : "TurnServes";

    protected override string? Cry => isTooSoon && ball == Ball.Comes ? "CallTooSoon" : IsHeld && ball is Ball.Held or Ball.Comes ? "LetGoOfIt" : IsShown && WantsBlow == true && lands - Time.Seconds < Winner + Reads ? "CallNow" : ball == Ball.Comes && !isServed && mine < Points - 1 && !isLastBall ? "CallAgain" : null;

    protected override float Waits => 90;

    protected override bool IsDone => Since > overAt;

    public override bool IsAnswered => mine == Points;

    /// <summary>It comes down where nobody stands who could return it.</summary>
    private bool IsAside => ball is Ball.Held or Ball.Comes && CharacterManager.Steered is { } hero && Between(hero.Object.Position, to) > Reach;

    private bool IsMatchBall => mine == Points - 1;

    private bool IsShown => his >= Shown;

    private float Pace => isLastBall ? 1 : Maths.Lerp(1, AtMatchBall, mine / (Points - 1f));

    private float MetFrom => IsShown ? Window + Wider : Window;

    /// <summary>So often it goes to and fro for a point: first once, then twice.</summary>
    private int Rally => isLastBall ? Points : IsShown ? 1 : 1 + mine / 2;

    public override void Begin()
    {
        base.Begin();
        var left = Math.Max(0, Guest.hpPercent - ForBlows);
        mine = isLastBall ? Points - 1 : Points - Math.Clamp((int)MathF.Ceiling(left / EachPoint - Rounds), 1, Points); // a second match goes on where the first has ended: a point takes as much as before
        (worth, pressedAt) = (isLastBall ? Guest.hpPercent * OfLast / Points : left / (Points - mine), FightTouch.SwungAt);
        Mind.LeapTo(OnCourt(Back), LeapsHigh);
        if (CharacterManager.Steered is { isDie: false } hero)
            HopTo(hero, OnCourt(Before));
        chair = Show(Sugar, Beyond(ChairFar, isLastBall ? BesideGreatOne : ChairRight), ChairSize);
        gull = Show(Gull, chair.Position + Vector3.UnitY * ChairHigh, GullSize);
        gull.LookAt(gull.Position - IntoPicture - Maths.RightOf(IntoPicture));
        gull.GetComponent<ModelRenderer>()!.Play("idle");
        if (mine > 0)
            TellScore();
    }

    public override void Play()
    {
        StandBack();
        if (CharacterManager.Steered is not { isDie: false } hero)
            return;
        Guest.Object.FaceTo(hero.Object.Position);
        if (Strikes(hero))
            hero.Object.FaceTo(Guest.Object.Position); // an arrow goes where the lump goes
        if (ball == Ball.None)
        {
            if (FightTouch.PressedAt > missedAt && FightTouch.PressedAt < missedAt + JustMissed) // a skill is for getting off the red
            {
                missedAt = float.MinValue;
                DeedLine.Remind();
            }

            if (Since >= nextAt && overAt == float.MaxValue && !ComesBackToCourt(hero))
                Serve(hero);
            return;
        }

        var gone = Math.Clamp((Time.Seconds - begins) / (lands - begins), 0, 1);
        if (ball == Ball.Held)
        {
            from = lump!.Position = Tongs;
            if (gone > 0)
                ball = Ball.Comes;
            return;
        }

        lump!.Angles = new Vector3(Time.Seconds * Spins, Time.Seconds * Spins / 3, 0);
        if (ball == Ball.Struck)
        {
            MeetWeapon(hero);
            return;
        }

        lump.Position = ball == Ball.Goes
            ? Maths.Arc(from, AtHim(hero), isWinner ? Flat : Low, 1 - MathF.Pow(1 - gone, Springs))
            : Maths.Arc(from, to + Vector3.UnitY * Breast, isServed ? High : Low, gone);
        if (ball == Ball.Goes)
        {
            if (gone >= 1)
                Arrive(hero);
            return;
        }

        if (!isTooSoon) // else it stays where it was: one sees by how much
            ring?.Close((Time.Seconds - begins) / (lands - Winner - begins));
        if (ball == Ball.Comes)
            Watch(hero);
        if (ball == Ball.Comes && Time.Seconds > lands + Late)
            Miss(hero);
    }

    public override void End()
    {
        base.End();
        ring?.End();
        foreach (var thing in new[] { lump, chair, gull })
            thing.Alive()?.Destroy();
        ComeBack();
        if (!IsAnswered || CharacterManager.Steered is not { } hero)
        {
            sunk.ForEach(static one => one.Alive()?.Destroy());
            Boast(isLastBall ? "LumpsPractice" : "LumpsNone", WordsSeconds);
        }
        else if (isLastBall)
        {
            Mind.Lose(worth, hero);
        }
        else
        {
            Mind.ShowNoMore();
            Mind.LieLow("outwitted", OpenSeconds, Vector3.UnitZ, 0);
        }
    }

    /// <summary>Beside his face, however large it is.</summary>
    private Vector3 Tongs => Guest.GetComponent<ModelRenderer>() is { } body
        ? body.DrawnAt(Bone.HandL).Translation is var hand && IsMatchBall ? hand + Vector3.Normalize(BattleUtil.Flat(hand - body.Face)) * 0.6f + Vector3.UnitY * 0.3f : hand + Vector3.UnitY * 0.5f
        : Guest.Object.Position;

    /// <summary>There it comes to him: into his cup, or to the outside of who is large.</summary>
    private Vector3 AtHim(CharacterState hero)
    {
        var at = Guest.Object.Position + Vector3.UnitY * Breast;
        return isLastBall ? at + Way(at, hero.Object.Position, -IntoPicture) * (Bodies.GirthOf(Guest) + HalfBall) : at;
    }

    /// <summary>The first comes down at the hero's feet, and the one for the match is as large as he is.</summary>
    private void Serve(CharacterState hero)
    {
        (ball, returns, isWinner, isTooSoon, isServed, wasSentBack, pressedAt) = (Ball.Held, isLastBall ? returns : 0, false, false, true, false, FightTouch.SwungAt);
        lump = Show(Lump, Tongs, Size);
        Send(mine + his == 0 || isLastBall || IsShown ? InReach(hero) : OnCourt(Before, isLastBall ? side * Deep - Inwards : side * Aside), ShowsSeconds * Pace, ServeSeconds * Pace + (IsShown ? Slower : 0));
        Pose("exclaim");
        FightSounds.Tell("rush", Guest);
        if (isLastBall && his > 0)
            TellScore(); // as they were hit nobody could read it
    }

    private void Send(Vector3 place, float waits, float seconds)
    {
        var off = Between(place, Guest.Object.Position);
        to = Ground(off < ClearOfHim ? place + Way(Guest.Object.Position, place, -IntoPicture) * (ClearOfHim - off) : place, Reach, OnCourt(Before));
        side = -side;
        (sentAt, begins, lands) = (Time.Seconds, Time.Seconds + waits, Time.Seconds + waits + seconds);
        ring = ShowClosing(to);
    }

    /// <summary>A blow or a skill counts when its key goes down, and each lump has only one.</summary>
    private void Watch(CharacterState hero)
    {
        var left = lands - Time.Seconds;
        if (FightTouch.SwungAt == pressedAt)
            return;
        pressedAt = FightTouch.SwungAt;
        if (IsAside)
            DeedLine.Remind();
        if (isTooSoon || IsAside || left > MetFrom + Hasty)
            return;
        isTooSoon = left > MetFrom;
        if (isTooSoon)
        {
            ring!.Stay();
            return;
        }

        isWinner = left < Winner && !isLastBall; // each return of the last one is a point, and one sees all four
        (ball, from, struckAt, meetsAt) = (Ball.Struck, lump!.Position, Time.Seconds, Time.Seconds + SwungBy);
    }

    /// <summary>It comes to the weapon as the blow lands, however early that was: nothing turns round in the air by itself.</summary>
    private void MeetWeapon(CharacterState hero)
    {
        meetsAt = MathF.Min(meetsAt, Time.Seconds + hero.LandsWithin(SwungBy));
        if (BattleUtil.Flat(to - hero.Object.Position) is var off && off.Length() > OnSoles)
            hero.pm!.Glide(Vector3.Normalize(off) * ((off.Length() - OnSoles) * Math.Min(1, Time.Delta / Math.Max(Time.Delta, meetsAt - Time.Seconds))));
        var place = hero.Object.Position + Way(hero.Object.Position, Guest.Object.Position, IntoPicture) * AtWeapon + Vector3.UnitY * Breast;
        lump!.Position = Vector3.Lerp(from, place, Math.Clamp((Time.Seconds - struckAt) / (meetsAt - struckAt), 0, 1));
        if (Time.Seconds >= meetsAt)
            Return(hero);
    }

    /// <summary>A skill has carried them off, or they have run from what came back at them. Once for each lump: whoever runs at him all the time is served where they are.</summary>
    private bool ComesBackToCourt(CharacterState hero)
    {
        if (wasSentBack || Between(hero.Object.Position, OnCourt(Before)) < OffCourt && Between(hero.Object.Position, Guest.Object.Position) > ClearOfHim || !GameLibrary.CanControlSwitch(hero.pm))
            return false;
        HopTo(hero, OnCourt(Before));
        (nextAt, wasSentBack) = (Since + ShowsSeconds, true);
        return true;
    }

    private void Return(CharacterState hero)
    {
        ring?.End();
        hero.Object.FaceTo(Guest.Object.Position);
        returns++;
        (ball, from, begins, lands) = (Ball.Goes, lump!.Position, Time.Seconds, Time.Seconds + (isWinner ? WinnerSeconds : BackSeconds));
        Bang.SendBack(hero, from, isWinner ? 3 : 2);
        if (!isWinner && !(returns >= Rally && IsMatchBall))
            Mind.LeapTo(OnCourt(Back, isLastBall ? 0 : side * HopsAside), HopsHigh);
    }

    private void Arrive(CharacterState hero)
    {
        if (isWinner || returns >= Rally)
        {
            Sink(hero);
            return;
        }

        (ball, from, isServed) = (Ball.Comes, lump!.Position, false);
        if (isLastBall)
        {
            Mind.Lose(worth, hero);
            TellScore();
        }

        Send(IsShown ? InReach(hero) : OnCourt(Before, isLastBall ? side * Deep - Inwards : side * Aside), 0, Maths.Lerp(Slowest, Fastest, mine / (Points - 1f)) + (IsShown ? Slower : 0));
        if (!isLastBall && !hasReturned)
            Say("LumpsBack", WordsSeconds); // whoever has met one rightly sees it come again, and might think they had missed
        hasReturned = true;
        Pose("attack1");
        Rolling.Dust(from);
        FightSounds.Tell("critical", Guest);
    }

    /// <summary>It falls into his tea.</summary>
    private void Sink(CharacterState hero)
    {
        EffectPool.Instance.Show(Splash, Guest.Object.Position, WordsSeconds);
        FightSounds.Tell("gear-soup", Guest);
        Bang.Flatten(Guest);
        if (IsMatchBall || isLastBall)
            Mind.Crash(4);
        else
            ThirdCamera.Shake(2);
        Pose("stagger");
        if (!isLastBall)
        {
            lump!.LocalScale = new Vector3(IsMatchBall ? Large : InCup);
            Stuck.On(Guest, Bone.Hips, lump, Places[mine].At, Places[mine].Angles);
            sunk.Add(lump);
        }
        else if (lump.Alive() is { } ball)
        {
            Tossed.Begin(ball, () => OnCourt(Back) + Way(hero.Object.Position, OnCourt(Back), IntoPicture) * OutFar, OutHigh, OutSeconds, 2, ball.Destroy); // off his nose and off the court: nobody fights round it
        }

        lump = null;
        if (!isLastBall)
            Mind.Lose(worth, hero);
        var words = Words.ElementAtOrDefault(mine++); // to the last one he says something as he falls
        Call();
        if (!isLastBall && words != null)
            Mind.CallLater(() => Say(words, WordsSeconds), ScoreSeconds);
    }

    private void Miss(CharacterState hero)
    {
        ring?.End();
        Rolling.Dust(to);
        var costs = isLastBall ? hero.currentHp * (his == 0 ? LastCosts / 2 : LastCosts) : hero.maxHp * (Costs + Dearer * his);
        lump!.Destroy();
        Mind.Judge(false);
        ComeBackAt(hero, costs); // it bounces, and finds them
        Falling.Begin(Guest.Object.Parent!, Lump, Size, hero.Object.Position, hangs: ComesBackIn - Falling.Seconds, liesFor: RollsFor, rolls: Way(Guest.Object.Position, hero.Object.Position, -IntoPicture) * RollsFar);
        bouncesUntil = Since + ComesBackIn;
        his++;
        missedAt = isTooSoon ? float.MinValue : Time.Seconds;
        Pose("laugh");
        Call();
        nextAt = MathF.Max(nextAt, bouncesUntil + Pause); // never a ring to stay in on red ground to leave, nor before one has read what it has cost
    }

    /// <summary>The gull knows how it stands, and everybody who looks on is glad.</summary>
    private void Call()
    {
        (ball, nextAt) = (Ball.None, Since + Pause * Pace);
        if (mine == Points || his == Lives)
            overAt = Since + EndSeconds + (isLastBall && his == Lives ? ComesBackIn : 0); // what comes after it waits until the last one is down
        TellScore();
        Bystanders.Applaud();
    }

    private void TellScore()
    {
        gull!.GetComponent<ModelRenderer>()!.Act("flaps");
        var score = $"{Count[Math.Min(isLastBall ? returns : mine, Points - 1)]} : {Count[Math.Min(his, Points - 1)]}";
        FightWords.Say(gull, mine == Points || his == Lives ? TI18N.GetLang(isLastBall ? "LumpsGameAtTable" : "LumpsGame") : isLastBall && ball == Ball.Held ? $"{score}\n{TI18N.GetLang("LumpsLast")}" : score, Pause);
    }

    /// <summary>Where they are; on a court that lies across the picture in the middle of their side: there nothing hides the ring.</summary>
    private Vector3 InReach(CharacterState hero) => isLastBall ? OnCourt(Before, -Inwards) : hero.Object.Position;

    /// <summary>So far from the middle to his side of it, and to the right of that.</summary>
    private Vector3 OnCourt(float far, float right = 0)
    {
        var way = isLastBall ? Vector3.Normalize(IntoPicture + Maths.RightOf(IntoPicture) * Slant) : IntoPicture;
        return Ground(Mind.MiddleOfFloor + way * far + Maths.RightOf(way) * right, 1, Mind.MiddleOfFloor);
    }
}
