using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// Light can't be caught, so he has swallowed it. Now he shines himself, and moths are after him as he was after the lamp: round and round. Whoever steps out in front of him has him brake, and all of them
/// run into him, until the light comes up again. Whoever stands there all the time is seen from afar, and he hops over them.
/// </summary>
internal sealed class SwallowsTheLight(Boss_AI mind, CharacterState guest, BossActNode act) : Riddle(mind, guest, act)
{
    private const int Stops = 2;

    /// <summary>While whoever waits for him at the lamp has to wait he is so many times as fast, and slows down in time: a moment that one has missed comes again soon.</summary>
    private const float Hurries = 2.2f, HurriesBy = 5, SlowsDown = 25;
    private const string Light = "stolen_light", Moth = "little_moth";

    /// <summary>So long one sees what he has done; then he flees round the lamp, so far from it, at so many degrees a second, after each stop faster by such a share, and one waits for him so near to it. He begins so far from the hero, as seen from the lamp.</summary>
    private const float Gulps = 1.5f, Near = 1.5f, Far = 2.6f, Waiting = 1.6f, Pace = 80, Faster = 0.2f, Begins = 150;

    /// <summary>The soles show where one waits, and then where one steps out.</summary>
    private const float RingSize = 1.5f, OverGround = 0.1f;

    /// <summary>Whoever stands so near to his way, and so many degrees before him, is in it, or just beside him; from so many degrees before that until so many one sets off in time. Whom he sees there for so long he hops over, so high, for so many degrees.</summary>
    private const float Lane = RingSize / 2, Nearly = 140, Brakes = 35, TooLate = 38, Passes = -12, SeesThem = 1.5f, HopsHigh = 1.9f, Hops = 75;

    /// <summary>They run into him one after the other, each of them for so much of all health, and he is pushed a little. Then he turns round.</summary>
    private const float FirstBump = 0.25f, NextBump = 0.13f, Costs = 0.03f, Pushed = 5, Marvels = 0.9f;

    /// <summary>Who is hopped over pays so much of all health. Nobody waits longer than this: then he looks round at them, and runs into the lamp.</summary>
    private const float Kicks = 0.06f, Patience = 13;

    /// <summary>The light shines before him, so high and so large, and at last flies back to the lamp.</summary>
    private const float High = 0.9f, Belly = 1.1f, Before = 0.6f, Shines = 2.4f, FliesSeconds = 0.6f, LampHigh = 1.7f;

    private const float WordsSeconds = 1.6f, InLamp = 5, SettleSeconds = 1.2f, SeesWho = 1.2f, OutSeconds = 0.5f, OutHigh = 1.1f;

    /// <summary>So many moths are after him, after each stop; one so many degrees behind the other, and at last all of them sit on the lamp, beside each other.</summary>
    private static readonly int[] Moths = [5, 8, 8];
    private const float MothSize = 2.5f, Seated = 0.95f, Comes = 6, First = 24, Next = 9, Strays = 0.45f;

    /// <summary>Where they sit, seen from whoever looks on, so far from its middle and so high; he lies so far beside it.</summary>
    private const float Apart = 40, Shade = 0.55f, Top = 1.55f, Under = 0.28f, Beside = 1.5f;

    /// <summary>It is the only light there is: it falls so far around him.</summary>
    private const float LightsFar = 5.5f, Bright = 7;

    private static readonly Colour Warm = new(1, 0.68f, 0.3f);

    private static readonly Vector3 Glow = new(1, 0.85f, 0.3f), Night = new(0.1f, 0.09f, 0.2f);

    private readonly List<SceneObject> moths = [];
    private SceneObject goal = null!, belly = null!;
    private LampLight shine = null!;
    private CharacterState? lamp;
    private Vector3 from, to;
    private float turn, soles, hurry = 1, way = 1, stoppedAt = float.MinValue, hopsFrom = float.NaN, inLaneSince = float.MaxValue, lastStop;
    private int stops, bumps;
    private bool isHelped, isCalledOut;

    /// <summary>Out of his way until he comes, and then into it.</summary>
    public override SceneObject? Beckons => !IsOut && !IsStopped && CharacterManager.Steered is { } hero && (IsSeen(hero) || IsInLane(hero) != IsNear(hero)) ? goal.Alive() : null;

    /// <summary>First the one, then the other, in its moment.</summary>
    protected override string Tip => IsOut || IsStopped || !float.IsNaN(hopsFrom) ? "" : CharacterManager.Steered is { } hero && IsNear(hero) && !IsSeen(hero) ? "TurnSwallowsNow" : "TurnSwallowsTheLight";

    protected override string? Cry => Tip == "TurnSwallowsNow" && CharacterManager.Steered is { } hero && !IsInLane(hero) ? Tip : null;

    public override (Vector3, float)? Circles => IsOut ? null : (Middle, Far);

    public override bool IsWonAtLast => true;

    public override bool ShowsFace => true;

    public override bool TakesBlows => true;

    public override bool IsFelt => true;

    public override (float Done, int All) Progress => (stops, Stops);

    protected override float Waits => Stops * (Patience + 4);

    protected override bool IsDone => IsOut && Time.Seconds > stoppedAt + StopSeconds + SettleSeconds;

    public override bool IsAnswered => IsDone && !isHelped;

    /// <summary>It has come up again.</summary>
    private bool IsOut => stops == Stops && Time.Seconds > stoppedAt + StopSeconds;

    private bool IsStopped => Time.Seconds < stoppedAt + StopSeconds + (stops < Stops ? Marvels : 0);

    /// <summary>Until the last of them has run into him.</summary>
    private float StopSeconds => FirstBump + NextBump * Moths[Math.Max(0, stops - 1)];

    public override bool GivesSkillsBack => true;

    public override void Begin()
    {
        base.Begin();
        Middle = Mind.Place;
        var hero = Maths.Bearing(BattleUtil.Flat((CharacterManager.Steered?.Object.Position ?? Guest.Object.Position) - Middle));
        var here = Maths.Bearing(BattleUtil.Flat(Guest.Object.Position - Middle));
        way = MathF.IEEERemainder(hero - here, 360) < 0 ? -1 : 1;
        turn = hero - way * Begins;
        goal = ShowRing(Middle, RingSize);
        soles = Hidden(hero);
        lamp = ChasesLight.LampAt(Middle);
        lastStop = Time.Seconds + Gulps;
        belly = Show(Light, Middle + Vector3.UnitY * LampHigh, Shines);
        shine = belly.AddComponent<LampLight>();
        (shine.Colour, shine.Reach) = (Warm, LightsFar);
        Mind.PutUp(At(turn, Near));
        FightSounds.Tell("flare-up", Guest);
    }

    public override void Play()
    {
        if (CharacterManager.Steered is not { isDie: false } hero)
            return;
        if (!IsInLane(hero))
            inLaneSince = float.MaxValue;
        else if (inLaneSince == float.MaxValue)
            inLaneSince = Time.Seconds;
        if (IsOut)
            ComeDown();
        else if (IsStopped)
            TakeBumps();
        else if (Since > Gulps)
            Flee(hero);
        Draw(hero);
    }

    public override void End()
    {
        base.End();
        goal.Destroy();
        belly.Destroy();
        Mind.Move(Ground(Guest.Object.Position, 2, Middle));
        Mind.Left.AddRange(moths);
        if (!IsDone)
            return;
        Mind.LieLow("laugh", InLamp, Middle - Guest.Object.Position, 0.2f);
        Mind.CallLater(() => Say("MothsCome", 2 * WordsSeconds), SeesWho);
    }

    /// <summary>Where one waits for him, on this side of the lamp: beyond it nobody would see them.</summary>
    private static float Hidden(float hero) => Maths.Bearing(FromTheSide(Maths.Towards(hero)));

    private Vector3 At(float degrees, float far = Far) => Middle + Maths.Towards(degrees, far);

    /// <summary>He is so near that one has to step out now.</summary>
    private bool IsNear(CharacterState hero) => Since > Gulps && Ahead(hero) is var left && left < Nearly * Haste && left > (IsInLane(hero) ? Passes : TooLate);

    private float Haste => 1 + Faster * stops;

    /// <summary>So many degrees he still has to go until he is where the hero stands, as seen from the lamp.</summary>
    private float Ahead(CharacterState hero) => MathF.IEEERemainder(Maths.Bearing(BattleUtil.Flat(hero.Object.Position - Middle)) - turn, 360) * way;

    private bool IsInLane(CharacterState hero) => MathF.Abs(Between(hero.Object.Position, Middle) - Far) < Lane;

    /// <summary>They stand in his way as they have all the time: whoever isn't back at the lamp when he comes surprises nobody.</summary>
    private bool IsSeen(CharacterState hero) => IsInLane(hero) && Time.Seconds > inLaneSince + SeesThem;

    /// <summary>Round and round, as fast as he can.</summary>
    private void Flee(CharacterState hero)
    {
        var isWaitedFor = !IsInLane(hero) && Between(hero.Object.Position, Middle) < Far && Ahead(hero) is var left && (left < Passes || left > Nearly * Haste + SlowsDown);
        hurry = Maths.MoveTowards(hurry, isWaitedFor ? Hurries : 1, HurriesBy * Time.Delta);
        turn += way * Pace * Haste * hurry * Time.Delta;
        var hopped = float.IsNaN(hopsFrom) ? 1 : (turn - hopsFrom) * way / Hops;
        if (hopped >= 1)
            hopsFrom = float.NaN;
        Guest.Object.Position = Vector3.Lerp(Guest.Object.Position, At(turn) + Vector3.UnitY * (HopsHigh * MathF.Sin(MathF.PI * Math.Clamp(hopped, 0, 1))), Math.Min(1, 12 * Time.Delta));
        Guest.Object.FaceTo(At(turn + way * First));
        if (!float.IsNaN(hopsFrom))
            return;
        if (Time.Seconds > Math.Max(lastStop, stoppedAt) + Patience)
        {
            isHelped = true;
            Stop();
        }
        else if (IsInLane(hero) && Ahead(hero) is > Passes and < Brakes)
        {
            if (IsSeen(hero))
                HopOver(hero);
            else
                Stop();
        }
    }

    private void Stop()
    {
        (stops, bumps, stoppedAt) = (stops + 1, 0, Time.Seconds);
        FightSounds.Tell("slips", Guest);
        Rolling.Dust(Guest.Object.Position);
        Pose("startle");
    }

    /// <summary>They can't brake.</summary>
    private void TakeBumps()
    {
        var since = Time.Seconds - stoppedAt;
        Guest.Object.Position = Vector3.Lerp(Guest.Object.Position, At(turn), Math.Min(1, 15 * Time.Delta));
        while (bumps < Moths[stops - 1] && since > FirstBump + bumps * NextBump)
        {
            bumps++;
            turn += way * Pushed;
            CostPlainly(isHelped ? Costs / 2 : Costs);
            FightSounds.Tell("bump", Guest);
            ThirdCamera.Shake(1);
            Rolling.Dust(Guest.Object.Position);
            if (bumps < Moths[stops - 1])
                continue;
            Say("LightHiccup" + stops, WordsSeconds);
            way = -way; // away from whoever stands there
            if (stops < Stops)
                continue;
            (from, to) = (Guest.Object.Position, Ground(Middle - HerosSide * Beside, 1, At(turn))); // where one sees him
            Bang.HoldFrame();
            FightSounds.Tell("flare-up", Guest);
        }
    }

    private void ComeDown()
    {
        Fling(from, to, OutHigh, 0, Math.Min(1, (Time.Seconds - stoppedAt - StopSeconds) / OutSeconds));
        FaceUs();
    }

    private void HopOver(CharacterState hero)
    {
        hopsFrom = turn;
        ComeBackAt(hero, Math.Min(hero.currentHp - 1, Kicks * hero.maxHp));
        FightSounds.Tell("bowled", hero);
        Say("OutOfHisWay", WordsSeconds);
    }

    /// <summary>What shines in him, and who is after it.</summary>
    private void Draw(CharacterState hero)
    {
        var (inHim, inLamp) = (Guest.Object.Position + Vector3.UnitY * Belly - IntoPicture * Before, Middle + Vector3.UnitY * LampHigh);
        belly.Position = IsOut ? Maths.Arc(inHim, inLamp, 1, Math.Min(1, (Time.Seconds - stoppedAt - StopSeconds) / FliesSeconds)) : Vector3.Lerp(inLamp, inHim, Math.Min(1, Since / FliesSeconds));
        belly.LocalScale = new Vector3(Shines * (1 + 0.15f * MathF.Sin(Time.Seconds * 9)));
        shine.Strength = Bright * (1 + 0.1f * MathF.Sin(Time.Seconds * 9));
        if (!IsOut)
        {
            ThirdCamera.LetNightFall(1, Maths.Bearing(BattleUtil.Flat(belly.Position - Middle)));
            Dye(Glow, 0.45f);
            lamp.Alive()?.Dye(Night, 0.7f);
        }

        if (isCalledOut != (IsNear(hero) && !IsSeen(hero))) // they lie still until something else is wanted
        {
            isCalledOut = !isCalledOut;
            var here = Maths.Bearing(BattleUtil.Flat(hero.Object.Position - Middle));
            soles = isCalledOut ? here : Hidden(here);
        }

        goal.Position = At(soles, isCalledOut ? Far : Waiting) + Vector3.UnitY * OverGround;
        goal.Active = !IsOut && !IsStopped && float.IsNaN(hopsFrom);
        while (moths.Count < Moths[IsStopped ? Math.Max(0, stops - 1) : stops] && Since > Gulps / 2)
            moths.Add(Show(Moth, At(turn - way * 60, Far + Comes) + Vector3.UnitY * High, MothSize));
        for (var n = 0; n < moths.Count; n++)
        {
            if (IsOut)
                Settle(moths[n], n);
            else
                Flutter(moths[n], n);
        }
    }

    /// <summary>They can't help it.</summary>
    private void Flutter(SceneObject moth, int n)
    {
        var beat = Time.Seconds * 21 + n * 2;
        var place = At(turn - way * (First + n * Next), Far + Strays * MathF.Sin(beat / 5 + n)) + Vector3.UnitY * (High * (1.1f + 0.5f * MathF.Sin(beat / 9 + n)));
        if (IsStopped && n < bumps)
            place = Guest.Object.Position + Vector3.Transform(new Vector3(0, High + 0.35f * MathF.Sin(n * 2), 0.55f), Maths.Turn(turn - way * 90 + 25 * MathF.Sin(n * 3), Vector3.UnitY)); // flat on his back
        moth.LookAt(Guest.Object.Position + Vector3.UnitY * High);
        moth.Position = Vector3.Lerp(moth.Position, place, Math.Min(1, (IsStopped ? 14 : 5) * Time.Delta));
        moth.LocalScale = new Vector3(MothSize * (0.7f + 0.3f * MathF.Sin(beat)), MothSize, MothSize);
    }

    private void Settle(SceneObject moth, int n)
    {
        var side = Vector3.Transform(-IntoPicture, Maths.Turn(Apart * (n - (moths.Count - 1) / 2f), Vector3.UnitY));
        moth.Position = Vector3.Lerp(moth.Position, Middle + side * Shade + Vector3.UnitY * (Top - n % 2 * Under), Math.Min(1, 5 * Time.Delta));
        moth.LookAt(moth.Position + Vector3.UnitY - side * 0.3f);
        moth.LocalScale = new Vector3(Seated);
    }
}
