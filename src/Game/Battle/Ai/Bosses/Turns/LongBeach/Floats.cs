using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// Nobody beats him: he wishes for the tide, and it is given to him. Whoever blows the great shell brings it; now he floats, and each blow of the player's sends him across the pool until he
/// bumps into its rim, and comes back from there along a marked lane: step aside, or strike him as he comes. All of it takes from what he still fights for, and then he is a pier again
/// (<see cref="Ferries"/>). On dry land no blow means anything to him, and whoever has nothing better to do has an ice cream on their head, as people had at his time.
/// </summary>
internal sealed class Floats(Boss_AI mind, CharacterState guest, BossActNode act) : Riddle(mind, guest, act)
{
    private const int Enough = 3;

    /// <summary>Whoever hasn't blown the shell by then has something on their head, so often again, and each costs this share of all health more. There it stays for so long.</summary>
    private const float Melts = 8, MeltsAgain = 4.5f, ConeSize = 1.1f, ConeSeconds = 3;
    private const string Cone = "ice_cream";

    /// <summary>After so many a friend can't watch any longer, and blows it.</summary>
    private const int Pities = 3;

    /// <summary>A blow sends him off so fast, and the water holds him back, but at this pace it carries him on to the rim. Only so far from where that was, or from who has sent him, has he crossed it: off the near rim he bounces, and goes on. He spins then; back he comes face first, and turns to whom he means before.</summary>
    private const float Kick = 5.2f, Fastest = 6.5f, Drag = 0.9f, Glides = 2.2f, Crosses = 2.1f, Across = 5, Spins = 150, Turns = 4, Body = 0.5f;

    /// <summary>A bump dazes him for so long and sends him all the way back, at whoever steers: so long one sees his lane before, and then he is on it so long at most. Nobody holds him up until he has been so far from there. Whom nobody sends off for so long comes by himself.</summary>
    private const float Dazed = 0.9f, AimSeconds = 1.3f, BouncesFor = 1.2f, Away = 1.4f, LaneHalf = 0.6f, Bores = 4;

    /// <summary>Whoever is in his way then, so near, is bowled over, and loses this share of all health, each time so much more.</summary>
    private const float Bowls = 0.85f, Costs = 0.1f, Dearer = 0.05f;

    /// <summary>The shell stands where one sees it: so far to the side of his floor, and before him. Who is nearer to that than so has to cross over.</summary>
    private const float ShellAside = 2.4f, ShellBefore = 0.1f, TooNear = 1.5f;

    /// <summary>Of what he fights for so much is gone with the tide, and with each bump.</summary>
    private const float OfTide = 0.1f, OfBump = 0.15f;

    /// <summary>So far beyond the rim friends wait: he bumps into that. They look so many seconds ahead, run so many degrees along it to each side, and kick him from so near.</summary>
    private const float OffTheRim = 1, Ahead = 0.4f, OfShore = 60, Kicks = 2.2f;

    private const float WordsSeconds = 2, ProudSeconds = 2;

    /// <summary>What he says as the tide comes, at each bump but the last, while it doesn't come, if it went for nothing, to whom he bowls over, to who strikes him on dry land, and what the friend says who blows the shell.</summary>
    private const int Never = Enough, Over = Never + 1, Sorry = Over + 1, OnLand = Sorry + 1, LikeThis = OnLand + 1;

    private readonly string[] words = TI18N.GetLang("FloatsWords").Split('|');
    private Plaything? shell;
    private Tide? tide;
    private SceneObject? aim;
    private Vector3 pace, back, bumpedFrom, sentFrom, side;
    private (Vector3 From, Vector3 To) ashore;
    private bool hasLeft = true, isAiming, isSent;
    private float afloatAt, bumpedAt, comesAt, aimedAt, meltsAt = Melts, toldAt = float.MinValue, yaw, worth;
    private int bumps, bowled, cones;

    public override bool IsThere => tide != null;

    public override bool IsAtHand => tide != null;

    /// <summary>He wants to be a pier in the end, not beaten.</summary>
    public override float LeftInDance => LeftAfter(Enough);

    /// <summary>The water is the stage: all of it is seen, and the picture stands still while he goes to and fro.</summary>
    public override (Vector3 Middle, float Far)? Circles => tide == null ? null : (Middle, Tide.Rim);

    public override bool StaysInSight => true;

    public override bool ShowsFace => tide != null && !ComesBack;

    public override bool LooksAway => ComesBack;

    public override bool IsFelt => true;

    public override float RoomBeside => ShellAside;

    public override SceneObject? Beckons => tide == null ? shell.Alive()?.Object : null;

    public override float LeftByBlows => tide == null ? 0 : LeftAfter(bumps + 1);

    /// <summary>Whoever wants the sea feels nothing else.</summary>
    public override bool FendsOff(CharacterState hero) => tide == null && !Mind.IsDancing;

    /// <summary>He goes on with it as soon as somebody steers again.</summary>
    public override bool ComesAgain => !IsDone;

    protected override string? Tip => tide == null ? null : "TurnFloatsOff";

    /// <summary>Until he floats, and at the rim that he has just bumped into, a blow only rings. Who turns round out there to set off can still be sent elsewhere.</summary>
    public override bool Works => tide == null || Since >= afloatAt + Tide.RisesFor / 2 && hasLeft;

    public override (float Done, int All) Progress => tide == null ? default : (bumps, Enough);

    /// <summary>He has waited for it for years.</summary>
    protected override float Waits => float.MaxValue;

    protected override float Glance => 0;

    protected override bool IsDone => bumps == Enough;

    internal override BossTurn? Then => new Ferries(Mind, Guest, Act, tide!);

    public override void Begin()
    {
        base.Begin();
        Middle = Mind.MiddleOfFloor;
        side = HerosSide;
        Guest.Invincible = false; // a wave reaches him
        Pose("stagger");
        Guest.Glanced += Shrug;
        shell = SceneBaseManager.instance.Alive()?.Object.GetComponentsBelow<Plaything>().MinBy(thing => Between(thing.Object.Position, Middle));
        if (shell.Alive()?.Object is not { } thing || CharacterManager.Steered is not { } hero)
            return;
        var isHere = Between(Beyond(ShellBefore, ShellAside), hero.Object.Position) < TooNear;
        thing.Position = Beyond(ShellBefore, isHere ? -ShellAside : ShellAside);
        Rolling.Dust(thing.Position);
    }

    /// <summary>The wave that somebody has called is the first of many.</summary>
    public override void Meet()
    {
        if (tide != null)
            return;
        (afloatAt, comesAt, yaw) = (Since, Time.Seconds + Bores, Guest.Object.Angles.Y);
        Guest.Invisible = false;
        tide = new Tide(Show("tide_water", Middle), Middle);
        if (shell.Alive()?.Object is { } thing)
            ashore = (thing.Position, Middle + Vector3.Normalize(BattleUtil.Flat(thing.Position - Middle) + IntoPicture * Tide.Rim) * (Tide.Rim + OffTheRim));
        worth = Guest.hpPercent;
        CostPlainly(OfTide * worth);
        Mind.Speak(words[0], WordsSeconds);
    }

    public override void Play()
    {
        if (tide == null)
        {
            StandBack();
            if (cones >= Pities)
                HaveItBlown();
            else if (Since > meltsAt && EffectBossWarn.MayAim && CharacterManager.Steered is { isDie: false } idle)
                DropCone(idle);
            return;
        }

        tide.Rise();
        if (shell.Alive()?.Object is { } thing)
            thing.Position = Vector3.Lerp(ashore.From, ashore.To, Maths.Smooth(Math.Min(1, (Since - afloatAt) / Tide.RisesFor))); // it gives way to whoever floats there
        Drift();
        tide.Float(Guest);
        Receive();
    }

    private void Shrug(CharacterState hero)
    {
        if (tide != null || Time.Seconds < toldAt + 2 * WordsSeconds)
            return;
        toldAt = Time.Seconds;
        Mind.Speak(words[OnLand], WordsSeconds);
    }

    /// <summary>The gull on his head has kept one.</summary>
    private void DropCone(CharacterState hero)
    {
        meltsAt = Since + MeltsAgain;
        Mind.Speak(words[Never], WordsSeconds);
        DeedLine.Remind();
        var place = hero.Object.Position;
        Falling.Begin(Guest.Object.Parent!, Cone, ConeSize, place, hangs: ComesBackIn - Falling.Seconds, liesFor: 0);
        ComeBackAt(hero, hero.maxHp * (Costs + Dearer * cones++), ends: isMet =>
        {
            var cone = Show(Cone, place, ConeSize);
            if (isMet)
                Stuck.Atop(hero, cone);
            cone.Destroy(ConeSeconds);
        });
    }

    private void HaveItBlown()
    {
        if (shell.Alive() is not { IsBusy: false } waits || Friends.FirstOrDefault(static friend => friend.IsStanding()) is not { } friend)
            return;
        Await(friend, waits.Object.Position, does: null);
        if (Between(friend.Object.Position, waits.Object.Position) > TooNear)
            return;
        FightWords.Say(friend.Object, words[LikeThis], WordsSeconds);
        waits.Push(friend);
    }

    /// <summary>Friends have a shore each. They run along it to where he will bump, and kick him back.</summary>
    private void Receive()
    {
        var (comes, shore) = (Maths.Bearing(BattleUtil.Flat(Guest.Object.Position + pace * Ahead - Middle)), Maths.Bearing(side));
        foreach (var friend in Friends)
        {
            var way = shore + Math.Clamp(Maths.DeltaAngle(shore, comes), -OfShore, OfShore);
            Await(friend, Ground(Middle + Maths.Towards(way, Tide.Rim + OffTheRim), 1, Middle), does: null);
            if (Time.Seconds == bumpedAt && Between(friend.Object.Position, Guest.Object.Position) < Kicks)
                friend.GetComponent<ModelRenderer>().Alive()?.Act("attack1", isQuick: true);
            shore += 180;
        }
    }

    public override void End()
    {
        base.End();
        Guest.Glanced -= Shrug;
        ComeBack();
        aim.Alive()?.Destroy();
        if (IsDone)
            return;
        tide?.Ebb(0);
        Mind.Speak(words[tide == null ? Never : Over], WordsSeconds);
        Mind.Gloat(ProudSeconds);
    }

    /// <summary>What blows have taken from him while he danced he has already crossed the water for.</summary>
    public override void GoOnAfterDance()
    {
        while (tide != null && bumps < Enough && Guest.hpPercent <= LeftAfter(bumps + 1))
            bumps++;
    }

    /// <summary>Only the player's own hero sends him off.</summary>
    protected override void Struck(CharacterState hero)
    {
        if (Mind.IsDancing)
            return;
        if (tide == null || !Works)
        {
            Guest.Ring(hero);
            return;
        }

        var way = Way(hero.Object.Position, Guest.Object.Position, hero.Object.Forward);
        if (Lane != null && Vector3.Dot(pace, way) < 0)
        {
            pace = way * (Fastest - Kick); // met as he came
            Bang.SendBack(hero, Guest.Object.Position, 2);
        }

        if (!isSent)
            sentFrom = Guest.Object.Position;
        (isSent, isAiming, comesAt) = (true, false, Time.Seconds + Bores);
        aim.Alive()?.GetComponent<EffectBossWarn>()?.Cancel(); // he goes another way now
        pace += way * (Kick - Math.Min(0, Vector3.Dot(pace, way))); // however he came, he goes
        if (pace.Length() > Fastest)
            pace = Vector3.Normalize(pace) * Fastest;
    }

    private float LeftAfter(int bumped) => worth * (1 - OfTide - OfBump * bumped);

    /// <summary>He is on his way back: his lane is red until he has met the player's hero, or left them behind. So long the water doesn't hold him up, and he reaches whoever stands there.</summary>
    private EffectBossWarn? Lane => !isAiming && aim.Alive()?.GetComponent<EffectBossWarn>() is { IsFree: false } red ? red : null;

    /// <summary>Nobody has sent him: he looks where he goes, also away from the player.</summary>
    private bool ComesBack => isAiming || !isSent && pace.Length() > Away;

    /// <summary>He can't brake.</summary>
    private void BowlOver()
    {
        if (Lane is not { } red || CharacterManager.Steered is not { isDie: false } hero)
            return;
        var way = BattleUtil.Flat(hero.Object.Position - Guest.Object.Position);
        var isMet = way.Length() < Bowls && red.Meets(hero);
        if (isMet || hasLeft && Vector3.Dot(way, pace) <= 0)
            red.Land();
        if (!isMet)
            return;
        hero.AddStatesOf(Thrown, Guest);
        Hurt(hero, hero.maxHp * (Costs + Dearer * bowled++));
        FightSounds.Tell("bowled", hero);
        Mind.Speak(words[Sorry], WordsSeconds);
    }

    private void Drift()
    {
        if (isAiming && Time.Seconds > aimedAt + AimSeconds)
            (pace, isAiming) = (back, false);
        else if (!isAiming && Time.Seconds > comesAt && EffectBossWarn.MayAim)
            Aim();
        var here = Guest.Object.Position;
        if (Lane == null && !(isSent && pace.Length() < Glides))
            pace *= MathF.Exp(-Drag * Time.Delta);
        yaw += isAiming ? Maths.DeltaAngle(yaw, Maths.Bearing(back)) * Math.Min(1, Turns * Time.Delta) : isSent ? pace.Length() * Spins * Time.Delta : 0;
        Guest.Object.Angles = new Vector3(0, yaw, 0);
        var off = BattleUtil.Flat(here - Middle);
        var way = pace.Length() > 0.05f ? Vector3.Normalize(pace) : Vector3.Zero;
        if (off.Length() > Tide.Rim - Body && Vector3.Dot(off, way) > 0)
            Bump(-Vector3.Normalize(off));
        else if (way != Vector3.Zero && Navigation.Ray(here, here + way * (Body + pace.Length() * Time.Delta), out var edge, Navigation.WalkMask))
            Bump(edge.Normal);
        var step = pace * Time.Delta;
        if (off.Length() > Tide.Rim) // a skill has thrown him ashore
            step -= Vector3.Normalize(off) * (Fastest * Time.Delta);
        Guest.pm?.FastMove(step, false);
        hasLeft |= Vector3.Distance(here, bumpedFrom) > Away;
        BowlOver();
    }

    private void Bump(Vector3 inwards)
    {
        inwards = BattleUtil.Flat(inwards) is var flat && flat.LengthSquared() > 0.01f ? Vector3.Normalize(flat) : -Vector3.Normalize(pace);
        if (Vector3.Dot(pace, inwards) >= 0)
            return;
        pace = Vector3.Reflect(pace, inwards);
        if (!isSent || Between(sentFrom, Guest.Object.Position) < Crosses && CharacterManager.Steered is { } hero && Between(hero.Object.Position, Guest.Object.Position) < Crosses)
            return; // what he does by himself is nobody's blow
        (bumpedAt, bumpedFrom, hasLeft, isSent) = (Time.Seconds, Guest.Object.Position, false, false);
        (pace, comesAt) = (Vector3.Zero, Time.Seconds + Dazed);
        bumps++;
        CostPlainly(Math.Max(0, Guest.hpPercent - LeftAfter(bumps)));
        Rolling.Dust(Guest.Object.Position);
        FightSounds.Tell("bump", Guest);
        ThirdCamera.Shake(1);
        if (!IsDone)
            Mind.Speak(words[bumps], WordsSeconds);
    }

    /// <summary>He comes back at whoever has sent him, and one sees where.</summary>
    private void Aim()
    {
        if (AISkillHandler.GetNode(RedLane) is not { } row || CharacterManager.Steered is not { } hero)
            return;
        var (here, inwards) = (Guest.Object.Position, Middle - Guest.Object.Position);
        var way = Way(here, hero.Object.Position, Guest.Object.Forward);
        if (Vector3.Dot(way, inwards) <= 0 && inwards.Length() > Away)
            way = Way(here, Middle, way); // they stand ashore
        (pace, back, isAiming, isSent, aimedAt) = (Vector3.Zero, way * Across, true, false, Time.Seconds);
        comesAt = aimedAt + AimSeconds + BouncesFor + Bores;
        if (aim == null)
            aim = Goal(Middle);
        var lane = aim.GetOrAddComponent<EffectBossWarn>();
        lane.Init(row, Guest, here, AimSeconds + BouncesFor, Maths.Bearing(way), size: new Vector2(LaneHalf, 2 * Tide.Rim - Body));
        lane.FillIn(AimSeconds);
    }
}
