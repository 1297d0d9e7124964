using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// Rolling is his hobby, and he beats himself with it. Little anchors stand like pins at one end of his lane, and he at the other: he rolls at whoever steers, and who stands before the pins
/// and steps aside has him crash into them. He counts them out loud. Then the pins run to the other end, because it was such fun. The second time he is so pleased that he
/// comes straight back, and is dizzy only then; later they run from him, and back again, before he is there.
/// </summary>
internal sealed class Bowls(Boss_AI mind, CharacterState guest, BossActNode act) : WholeFight(mind, guest, act)
{
    internal const string Pin = "gw_020";

    /// <summary>So many stand there, in rows of one, two and three.</summary>
    private const int Pins = 6;

    /// <summary>What each of them costs him, of all health. Then he is dizzy for so long that one gets there and strikes, and one's own blows take up to so much.</summary>
    private const float EachPin = 0.02f, Dizzy = 5.5f, WhileDizzy = 0.07f;

    /// <summary>The lane comes to whoever steers, so far from the middle of his floor and no further: the ring is always in the picture.</summary>
    private const float Deep = 1.3f, Shallow = 0.8f, Across = 0.8f;

    /// <summary>From the middle of the lane, where one is wanted: where he waits, and where the first pin stands. So far their rows are from each other, and so far they stand from each other in a row; he knocks over what is so near.</summary>
    private const float Waits = 2.6f, First = 1.1f, InRow = 1.1f, Catches = 1.4f, RingSize = 1.6f, OverGround = 0.05f;
    internal const float Gap = 0.9f, PinSize = 1.2f;

    /// <summary>Anywhere between him and the pins one stands before them, so far to either side. He takes aim then: so far he sidles, and so fast, for so long at most.</summary>
    private const float Wide = 1.8f, BeforePin = 0.4f, Sidles = 2, SidlePace = 5, AimsAtMost = 4;

    /// <summary>What his way leads over shines, before he sets out.</summary>
    private static readonly Colour Meant = new(1, 0.8f, 0.15f);

    /// <summary>So near he is at his place, and one has to be before the pins for so long. Whoever doesn't come is rolled at anywhere after a while. The first time one has to read it first.</summary>
    private const float Near = 1.1f, Reads = 0.7f, Ready = 0.3f, Patience = 4, ReadsFirst = 1.8f;

    /// <summary>As he comes one is safe so far beside his lane: the arrow leads there, and the ring is gone. Whoever has been a pin twice sees him coming longer, and longer still after each time, but no more than this.</summary>
    private const float Beside = 2, Longer = 0.6f, AtMost = 1.8f;

    /// <summary>Once so many have been down the next see him coming, and run: so far, and back again, for so long.</summary>
    private const int Restless = Pins;
    private const float Runs = 0.9f, RunSeconds = 1.9f;

    private const float FliesFar = 2.2f, FliesHigh = 1.4f, FliesSeconds = 0.6f, Lie = 1.25f, Returns = 0.7f, HopsOff = 7, HopsOffIn = 1.1f;

    /// <summary>Each comes down so far from the others, in the nearest of these ways, in degrees from its own, or further off.</summary>
    private const float Apart = 1.25f;
    private static readonly float[] Fan = [0, 25, -25, 50, -50, 75, -75];

    /// <summary>So soon he comes straight back, after this hit. Whoever doesn't stand before the pins yet has so long to get there.</summary>
    private const float Back = 0.3f, WaitsForThem = 2.5f;
    private const int ThereAndBack = 2;

    /// <summary>Between a throw that hit nothing and the next; so long he turns on the spot in the end.</summary>
    private const float Pause = 1.9f, DizzySeconds = 1, Spins = 2;

    /// <summary>What it costs to be a pin.</summary>
    private const float Costs = 0.12f;

    /// <summary>Blows don't hurt a rock: whoever strikes him from so near bounces off him, a step back. Where they are wanted they go on their own feet.</summary>
    private const float Reach = 2.3f, Bounces = 0.6f, BounceSeconds = 0.35f;

    /// <summary>He is where the hero stands when the red is full, and at the pins so much later.</summary>
    private const float Passes = 0.35f;

    internal const float Hit = 1.25f;
    private const float WordsSeconds = 1.8f;

    private readonly string[] scores = TI18N.GetLang("BallastScores").Split('|'), calls = TI18N.GetLang("BallastRolls").Split('|');
    private readonly List<ModelRenderer> pins = [];
    private readonly HashSet<ModelRenderer> fallen = [];
    private readonly List<Vector3> landed = [];
    private SceneObject ring = null!, free = null!;

    /// <summary>From him to the pins.</summary>
    private Vector3 along;
    private int down, throws, hits;
    private Vector3 bounces;
    private float readySince, nearSince, rollsSince = float.MinValue, doneAt, bouncesUntil, ticklesUntil;
    private bool isRolling, comesBack, isWorn;

    /// <summary>His pins still stand: just now one wants to read what was to be done.</summary>
    private bool hasMissed;

    /// <summary>Each of his rolls has met all pins so far.</summary>
    private bool isPerfect = true;

    private string LastWords => isPerfect && hits > 0 ? "BallastDizzy" : "BallastLosesCount";

    /// <summary>He has been through his pins, and they don't stand there again yet: those that do are bowled over first, whatever blows in a dance have taken from him.</summary>
    private bool HasBowled => readySince == float.MaxValue && fallen.Count > 0;

    /// <summary>Either the pins have done for him, or whoever struck him while he was dizzy: he doesn't get up for another throw then.</summary>
    protected override bool IsDone => doneAt > 0 && Time.Seconds > doneAt + DizzySeconds || isWorn;

    /// <summary>Without one the line says what his trick is.</summary>
    protected override string? Tip => isRolling ? null : Guest.IsOpen ? "TurnNowYou" : doneAt > 0 || Time.Seconds < readySince && !hasMissed ? "" : null;

    public override bool ShowsFace => !isRolling;

    public override bool TakesFeet => !Guest.IsOpen;

    public override SceneObject? Beckons => doneAt > 0 || Time.Seconds < readySince ? null : !isRolling ? ring
        : CharacterManager.Steered is { } hero && EffectBossWarn.IsMarkedFor(hero, hero.Object.Position) ? free : null; // whoever has left the lane is right where they are

    /// <summary>One sees whom he is to meet, all of them.</summary>
    public override IEnumerable<SceneObject> Company => Guest.IsOpen || doneAt > 0 ? [] : pins.Select(static pin => pin.Object);

    private Vector3 Start => Ground(Middle - along * Waits, 1, Middle);

    public override bool GivesSkillsBack => !Guest.IsOpen;

    /// <summary>Whoever is a pin again and again has seen all of it by then.</summary>
    protected override float LosesPatienceAfter => 35;

    protected override float ForBlows => GuestHealth.BeforeStand;

    public override void Begin()
    {
        base.Begin();
        Middle = Mind.MiddleOfFloor;
        along = -HerosSide;
        (ring, free) = (ShowRing(Middle, RingSize), Goal(Middle));
        for (var n = 0; n < Pins; n++)
        {
            var pin = Show(Pin, Middle + along * (First + 2), PinSize).GetComponent<ModelRenderer>()!;
            pin.Play("idle");
            pins.Add(pin);
        }

        Mind.Move(Start);
        SetUp();
    }

    public override void Play()
    {
        if (doneAt == 0 && !isRolling && IsWorn && HasBowled)
        {
            isWorn = true;
            Say(LastWords, 2 * WordsSeconds);
            return;
        }

        if (doneAt > 0)
        {
            Mind.Roll(Maths.RightOf(IntoPicture), 0.04f * MathF.Sin(Since * 9));
            Guest.Object.Angles += new Vector3(0, 360 * Spins / DizzySeconds * Time.Delta, 0);
            return;
        }

        foreach (var pin in pins)
        {
            if (!fallen.Contains(pin) && Time.Seconds >= readySince)
                Stand(pin);
        }

        if (CharacterManager.Steered is not { isDie: false } hero)
            return;
        if (Time.Seconds < bouncesUntil)
            hero.pm!.FastMove(bounces * (Time.Delta / BounceSeconds), false);
        if (StrikesAnew(hero) && !isRolling && !Guest.IsOpen)
            BounceOff(hero);
        if (isRolling)
            Roll(hero);
        else if (Time.Seconds >= readySince && !IsLeft)
            Await(hero);
    }

    /// <summary>All foes do what a bell asks for.</summary>
    public override void BeginDance()
    {
        var bell = HomeBell.Current!.Next;
        foreach (var pin in pins.Where(pin => !fallen.Contains(pin)))
            BellDeed.Show(bell, pin.Object, BellDeed.SecondsOf(bell), place: 1, isInEarnest: true);
    }

    public override void GoOnAfterDance() => pins.ForEach(static pin => BellDeed.End(pin.Object));

    public override void End()
    {
        ring.Destroy();
        free.Destroy();
        pins.ForEach(SendOff);
        Mind.Move(Ground(Guest.Object.Position, 1, Middle));
        base.End();
    }

    /// <summary>They have had enough of it, and hop out of the picture.</summary>
    private void SendOff(ModelRenderer pin)
    {
        if (!IsDone)
        {
            pin.Object.Destroy();
            return;
        }

        var lands = pin.Object.Position + Vector3.Normalize(BattleUtil.Flat(pin.Object.Position - Guest.Object.Position) + along * 0.01f) * HopsOff;
        Tossed.Begin(pin.Object, () => lands, FliesHigh, HopsOffIn, 0, () => pin.Object.Destroy());
    }

    /// <summary>All stand there once more, at the end at which he isn't.</summary>
    private void SetUp()
    {
        down += fallen.Count;
        fallen.Clear();
        landed.Clear();
        if (CharacterManager.Steered is { } hero)
        {
            var (off, into) = (hero.Object.Position - Mind.MiddleOfFloor, IntoPicture);
            var right = Maths.RightOf(into);
            Middle = Ground(Mind.MiddleOfFloor + into * Math.Clamp(Vector3.Dot(off, into), -Shallow, Deep) + right * Math.Clamp(Vector3.Dot(off, right), -Across, Across), 1, Mind.MiddleOfFloor);
        }

        (readySince, nearSince) = (Time.Seconds + Returns, 0);
        Call(Middle);
        foreach (var pin in pins)
        {
            pin.Object.LookAt(pin.Object.Position - along);
            Tossed.Begin(pin.Object, () => PlaceOf(pin), FliesHigh, Returns, 1);
        }
    }

    /// <summary>Where a pin stands, from the first one: a row behind each has one more.</summary>
    internal static Vector3 InRack(int pin, Vector3 along, Vector3 across)
    {
        var row = RowOf(pin);
        return along * (row * Gap) + across * ((pin - row * (row + 1) / 2 - row / 2f) * InRow);
    }

    internal static int RowOf(int pin)
    {
        var row = 0;
        while (pin > row)
            pin -= ++row;
        return row;
    }

    private Vector3 PlaceOf(ModelRenderer pin)
    {
        var runs = AreRunning ? Runs * MathF.Sin((Time.Seconds - rollsSince) * MathF.PI / RunSeconds) : 0;
        return Middle + along * First + InRack(pins.IndexOf(pin), along, IntoPicture) + IntoPicture * runs;
    }

    private bool AreRunning => down >= Restless && Time.Seconds < rollsSince + RunSeconds;

    private void Stand(ModelRenderer pin)
    {
        pin.Object.Position = PlaceOf(pin);
        pin.Object.FaceTo(Guest.Object.Position);
        if (!isRolling)
            pin.Outline = CharacterManager.Steered is { } hero && IsBeforePins(hero.Object.Position) && IsOnHisWay(pin.Object.Position, hero.Object.Position) ? Meant : Colour.Clear;
        if (AreRunning)
            pin.Keep("run");
    }

    private bool IsBeforePins(Vector3 place) =>
        Vector3.Dot(place - Middle, along) is > Near - Waits and < First - BeforePin && MathF.Abs(Vector3.Dot(place - Middle, IntoPicture)) < Wide;

    private bool IsOnHisWay(Vector3 place, Vector3 hero)
    {
        var way = Vector3.Normalize(BattleUtil.Flat(hero - Guest.Object.Position) + along * 0.01f);
        var off = BattleUtil.Flat(place - Guest.Object.Position);
        return (off - way * Vector3.Dot(off, way)).Length() < Catches;
    }

    /// <summary>He sidles until whoever stands before the pins is in one line with him and their middle.</summary>
    /// <returns>He has them in one line.</returns>
    private bool TakeAim(Vector3 hero)
    {
        const float middleOfPins = First + Gap;
        var (far, aside) = (Vector3.Dot(hero - Middle, along), Vector3.Dot(hero - Middle, IntoPicture));
        var sidles = IsBeforePins(hero) ? Math.Clamp(aside * (Waits + middleOfPins) / (middleOfPins - far), -Sidles, Sidles) : 0;
        var step = BattleUtil.Flat(Start + IntoPicture * sidles - Guest.Object.Position);
        if (step.Length() < BeforePin)
            return true;
        Guest.pm!.FastMove(Vector3.Normalize(step) * (SidlePace * Time.Delta), false);
        Repeat(Guest.Object, "run");
        return false;
    }

    private void BounceOff(CharacterState hero)
    {
        var isNear = Between(hero.Object.Position, Guest.Object.Position) < Reach;
        if (isNear && Time.Seconds >= bouncesUntil)
        {
            var off = BattleUtil.Flat(hero.Object.Position - Guest.Object.Position) + along * 0.01f;
            (bounces, bouncesUntil) = (Vector3.Normalize(off) * Bounces, Time.Seconds + BounceSeconds);
            FightSounds.Tell("bump", Guest);
            Rolling.Dust(hero.Object.Position);
        }

        if (Time.Seconds < ticklesUntil || !isNear && !hero.IsShooter)
            return;
        ticklesUntil = Time.Seconds + 2 * WordsSeconds;
        Say("BallastTickles", WordsSeconds);
    }

    /// <summary>He waits until somebody stands there, and then can't wait any more.</summary>
    private void Await(CharacterState hero)
    {
        Guest.Object.FaceTo(hero.Object.Position);
        var isThere = IsBeforePins(hero.Object.Position);
        if (isThere && nearSince == 0)
            nearSince = Time.Seconds; // nobody has to stand still there: a step too far begins nothing anew
        if (Mind.LandsAt == null && !TakeAim(hero.Object.Position) && isThere && Time.Seconds < nearSince + AimsAtMost)
            return; // whoever stands there rightly has him meet the pins
        if (comesBack && Mind.LandsAt != null || Time.Seconds < (isThere ? nearSince + (throws == 0 ? ReadsFirst : SteeringKeys.Way == Vector2.Zero ? Ready : Reads) : Math.Max(readySince, nearSince) + (comesBack ? WaitsForThem : Patience)))
            return;
        (isRolling, ring.Active, rollsSince) = (true, false, Time.Seconds); // it says "stand here", and nothing else
        var here = hero.Object.Position;
        var aside = Maths.RightOf(Vector3.Normalize(BattleUtil.Flat(here - Guest.Object.Position) + along * 0.01f)) * Beside;
        aside *= Vector3.Dot(aside, IntoPicture) * Vector3.Dot(Mind.MiddleOfFloor - here, IntoPicture) < 0 ? -1 : 1; // where more of his floor is there is room in the picture
        free.Position = Ground(here + aside, 0.5f, here - aside);
        if (!comesBack)
            Mind.Speak(calls[throws++ % calls.Length], WordsSeconds);
        comesBack = false;
        Mind.LayMarks(Act, longer: Math.Clamp((Slips - 1) * Longer, 0, AtMost), comesLater: Passes);
    }

    private void Roll(CharacterState hero)
    {
        if (EffectBossWarn.Shown.FirstOrDefault(mark => mark.IsBy(Guest)) is { HasBeenLeft: true } lane)
            Mind.SetOff(lane); // before whoever steps aside has gone so far that they don't see him meet the pins
        var here = Mind.OnLane;
        if (Mind.IsOnTheWay && Between(hero.Object.Position, here) < Hit && (Mind.HasStruck(hero) || EffectBossWarn.Exposes(hero)))
        {
            if (Mind.HasStruck(hero))
                Forfeit(hero, 0); // it was one blow
            else
                Slip(hero, Costs);
            Mind.Spare(hero);
            hasMissed = true;
            hero.AddStatesOf(Thrown, Guest);
            Say("BallastHitsYou", WordsSeconds);
            (isRolling, ring.Active, readySince, nearSince) = (false, true, Time.Seconds + Pause, 0);
            Call(Middle);
            Mind.Roll(Vector3.UnitZ, 0);
            Mind.LeapTo(Start, FliesHigh); // and once more: whoever is hit instead of the pins has them stand
            return;
        }

        foreach (var pin in pins)
        {
            if (Mind.IsOnTheWay && Between(pin.Object.Position, here) < Catches && fallen.Add(pin))
                Fell(pin, here);
        }

        if (Mind.LandsAt == null)
            Count();
    }

    private void Fell(ModelRenderer pin, Vector3 by)
    {
        pin.Outline = Colour.Clear;
        var way = BattleUtil.Flat(pin.Object.Position - by) + along;
        way = Vector3.Normalize(way);
        var places = new[] { FliesFar, FliesFar + Apart }.SelectMany(far => Fan.Select(turn => Ground(pin.Object.Position + InSight(Vector3.Transform(way, Maths.Turn(turn, Vector3.UnitY))) * far, FliesFar, pin.Object.Position)));
        var to = places.MaxBy(place => Math.Min(Apart, landed.Select(other => Between(other, place)).DefaultIfEmpty(Apart).Min()));
        landed.Add(to);
        Tossed.Begin(pin.Object, () => to, FliesHigh, FliesSeconds, Lie);
        Rolling.Dust(pin.Object.Position);
        FightSounds.Tell("bump", Guest);
        ThirdCamera.Shake(1);
    }

    /// <summary>None lies between the eye and whoever comes to strike him.</summary>
    private Vector3 InSight(Vector3 way) => way - IntoPicture * (2 * Math.Min(0, Vector3.Dot(way, IntoPicture)));

    private void Count()
    {
        isRolling = false;
        var fell = fallen.Count;
        hasMissed = fell == 0;
        isPerfect &= fell == Pins;
        if (fell > 0)
        {
            along = -along;
            if (IsWorn)
                Gain(1); // blows in a dance have brought him there, and he feels it all the same
            else
                GainShare(fell * EachPin);
            FightSounds.Tell(fell == Pins ? "shield-breaks" : "bowled", Guest);
            ThirdCamera.Shake(fell / 2 + 1);
        }

        if (fell == Pins)
            Mind.Crash(4, Wreck.None); // he is to be heard at once: his next ball is on its way
        else if (fell > 0)
            ShowWhoStands();
        if (Guest.hpPercent <= ForBlows + EachPin)
        {
            doneAt = Time.Seconds;
            Say(LastWords, 2 * WordsSeconds);
            return;
        }

        readySince = float.MaxValue;
        Mind.Speak(scores[fell], WordsSeconds);
        if (fell == 0)
        {
            Mind.CallLater(Again, Pause - Returns);
            return;
        }

        LieOpen(Dizzy, WhileDizzy);
        Mind.AfterRest(++hits == ThereAndBack ? ComeBackAtOnce : Again); // nobody stands before him while he is up and does nothing
    }

    /// <summary>Whom he has missed hops out from behind him, to where one sees it beyond whoever strikes him, and is proud of it.</summary>
    private void ShowWhoStands()
    {
        const float beside = 1.7f, beyond = 1.5f, apart = 0.9f;
        var far = beside;
        foreach (var pin in pins.Where(pin => !fallen.Contains(pin)))
        {
            var to = Ground(Guest.Object.Position + along * far + IntoPicture * beyond, 1, pin.Object.Position);
            far += apart;
            Tossed.Begin(pin.Object, () => to, FliesHigh, FliesSeconds, 0);
            pin.Object.LookAt(pin.Object.Position - IntoPicture);
            pin.Act("victory", hold: Dizzy);
        }
    }

    private void ComeBackAtOnce()
    {
        if (IsOver)
            return;
        comesBack = true;
        Say("BallastBack", WordsSeconds);
        Mind.CallLater(Again, Back);
    }

    private void Again()
    {
        if (IsOver)
            return;
        ring.Active = true;
        SetUp();
        if (Between(Guest.Object.Position, Start) > Near)
            Mind.LeapTo(Start, FliesHigh); // he, the ring and the pins are one line
    }

    private void Call(Vector3 place) => ring.Position = place + Vector3.UnitY * OverGround;
}
