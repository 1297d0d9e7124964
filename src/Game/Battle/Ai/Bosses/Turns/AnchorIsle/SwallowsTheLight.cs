using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// Light can't be caught, so he has swallowed it. Now he shines himself, and moths are after him as he was after the lamp: round and round. He only has eyes for them: whoever steps in his way stops him, and all of them run into him.
/// Then he flees the other way round, nearer to the lamp or further from it, where nobody stands, until the light comes up again.
/// </summary>
internal sealed class SwallowsTheLight(Boss_AI mind, CharacterState guest, BossActNode act) : Riddle(mind, guest, act)
{
    private const int Stops = 3;

    /// <summary>Nobody waits for him: as soon as they stand in his way he is so many times as fast, and gets there so soon.</summary>
    private const float Hurries = 3, HurriesBy = 7;
    private const string Light = "stolen_light", Moth = "little_moth";

    /// <summary>So long one sees what he has done; then he flees round the lamp at so many degrees a second, after each stop faster by such a share. He begins so far from the hero, as seen from the lamp, and changes his way so fast.</summary>
    private const float Gulps = 1.5f, Pace = 80, Faster = 0.2f, Begins = 150, Changes = 5;

    /// <summary>His ways, so far from the lamp: he takes the one on which nobody stands, and a step leads from each to the other.</summary>
    private const float Near = 1.5f, Far = 2.9f;

    /// <summary>The soles lie on his way, where whoever steers is nearest to it, give or take so many degrees: anywhere else on it counts, too.</summary>
    private const float RingSize = 1.4f, OverGround = 0.1f, Lane = RingSize / 2, Stays = 25;

    /// <summary>He runs into them from so near, and is thrown back so far.</summary>
    private const float Touches = 1.7f, Recoils = 0.8f, RecoilSeconds = 0.12f;

    /// <summary>They run into him one after the other, each of them for so much of all health, and push him back to whom he has met. Then he turns round.</summary>
    private const float FirstBump = 0.25f, NextBump = 0.13f, Costs = 0.02f, Marvels = 0.9f;

    /// <summary>Some moths miss him: they come down on whoever stands about, so soon and so often, for so much of all health. Nobody waits longer than this: then he looks round at them, and runs into the lamp.</summary>
    private const float Strays = 0.06f, FirstStray = 4, StraysEvery = 4, Patience = 13;

    /// <summary>The light shines before him, so high and so large, and at last flies back to the lamp.</summary>
    private const float High = 0.9f, Belly = 1.1f, Before = 0.6f, Shines = 2.4f, FliesSeconds = 0.6f, LampHigh = 1.7f;

    private const float WordsSeconds = 1.6f, InLamp = 5, SettleSeconds = 1.2f, SeesWho = 1.2f, OutSeconds = 0.5f, OutHigh = 1.1f;

    /// <summary>So many moths are after him, after each stop; one so many degrees behind the other, and at last all of them sit on the lamp, beside each other.</summary>
    private static readonly int[] Moths = [5, 7, 9, 9];
    private const float MothSize = 2.5f, Seated = 0.95f, Comes = 6, First = 24, Next = 9, Wavers = 0.45f;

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
    private float turn, far, soles, hurry = 1, way = 1, stoppedAt = float.MinValue, lastStop, nextStray;
    private int stops, bumps;
    private bool isHelped, isFar;

    /// <summary>Into his way, until one is there.</summary>
    public override SceneObject? Beckons => IsFleeing && CharacterManager.Steered is { } hero && !IsInLane(hero) ? goal.Alive() : null;

    protected override string Tip => IsFleeing ? "TurnSwallowsTheLight" : "";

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

    private bool IsFleeing => Since > Gulps && !IsOut && !IsStopped;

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
        lamp = ChasesLight.LampAt(Middle);
        lastStop = Time.Seconds + Gulps;
        far = Near;
        ChooseWay();
        belly = Show(Light, Middle + Vector3.UnitY * LampHigh, Shines);
        shine = belly.AddComponent<LampLight>();
        (shine.Colour, shine.Reach) = (Warm, LightsFar);
        Mind.PutUp(At(turn));
        FightSounds.Tell("flare-up", Guest);
    }

    public override void Play()
    {
        if (CharacterManager.Steered is not { isDie: false } hero)
            return;
        if (IsOut)
            ComeDown();
        else if (IsStopped)
            TakeBumps();
        else if (IsFleeing)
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

    private Vector3 At(float degrees) => Middle + Maths.Towards(degrees, far);

    private float Haste => 1 + Faster * stops;

    private float BearingOf(CharacterState hero) => Maths.Bearing(BattleUtil.Flat(hero.Object.Position - Middle));

    private bool IsInLane(CharacterState hero) => MathF.Abs(Between(hero.Object.Position, Middle) - HisWay) < Lane;

    private float HisWay => isFar ? Far : Near;

    /// <summary>Nobody is to be in it yet.</summary>
    private void ChooseWay()
    {
        if (CharacterManager.Steered is not { } hero)
            return;
        isFar = Between(hero.Object.Position, Middle) < (Near + Far) / 2;
        soles = BearingOf(hero);
        nextStray = Time.Seconds + FirstStray;
    }

    /// <summary>Round and round, as fast as he can.</summary>
    private void Flee(CharacterState hero)
    {
        var isInLane = IsInLane(hero);
        hurry = Maths.MoveTowards(hurry, isInLane ? Hurries : 1, HurriesBy * Time.Delta);
        far = Maths.MoveTowards(far, HisWay, Changes * Time.Delta);
        turn += way * Pace * Haste * hurry * Time.Delta;
        Guest.Object.Position = At(turn);
        Guest.Object.FaceTo(At(turn + way * First));
        if (Time.Seconds > Math.Max(lastStop, stoppedAt) + Patience)
        {
            isHelped = true;
            Stop();
        }
        else if (isInLane && Between(hero.Object.Position, Guest.Object.Position) < Touches)
        {
            hero.Object.FaceTo(Guest.Object.Position);
            Bang.At((hero.Object.Position + Guest.Object.Position) / 2 + Vector3.UnitY * High, 2);
            Stop();
        }
        else if (!isInLane && Time.Seconds > nextStray && EffectBossWarn.MayAim)
        {
            nextStray = Time.Seconds + StraysEvery;
            ComeBackAt(hero, Strays * hero.maxHp, Moth, MothSize);
        }
    }

    private void Stop()
    {
        (stops, bumps, stoppedAt, hurry) = (stops + 1, 0, Time.Seconds, 1);
        FightSounds.Tell("slips", Guest);
        Rolling.Dust(Guest.Object.Position);
        Pose("startle");
    }

    /// <summary>They can't brake.</summary>
    private void TakeBumps()
    {
        var since = Time.Seconds - stoppedAt;
        var back = Recoils * Math.Min(1, since / RecoilSeconds) * (1 - (float)bumps / Moths[stops - 1]);
        Guest.Object.Position = Vector3.Lerp(Guest.Object.Position, At(turn - way * back / far / Maths.Radians), Math.Min(1, 20 * Time.Delta));
        while (bumps < Moths[stops - 1] && since > FirstBump + bumps * NextBump)
        {
            bumps++;
            CostPlainly(isHelped ? Costs / 2 : Costs);
            FightSounds.Tell("bump", Guest);
            ThirdCamera.Shake(1);
            Rolling.Dust(Guest.Object.Position);
            if (bumps < Moths[stops - 1])
                continue;
            Say("LightHiccup" + stops, WordsSeconds);
            way = -way; // away from whoever stands there
            if (stops < Stops)
            {
                ChooseWay();
                continue;
            }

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

        var here = BearingOf(hero);
        soles = here + Math.Clamp(MathF.IEEERemainder(soles - here, 360), -Stays, Stays);
        goal.Position = Middle + Maths.Towards(soles, HisWay) + Vector3.UnitY * OverGround;
        goal.Active = IsFleeing;
        while (moths.Count < Moths[IsStopped ? Math.Max(0, stops - 1) : stops] && Since > Gulps / 2)
            moths.Add(Show(Moth, Middle + Maths.Towards(turn - way * 60, Far + Comes) + Vector3.UnitY * High, MothSize));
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
        var place = Middle + Maths.Towards(turn - way * (First + n * Next), far + Wavers * MathF.Sin(beat / 5 + n)) + Vector3.UnitY * (High * (1.1f + 0.5f * MathF.Sin(beat / 9 + n)));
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
