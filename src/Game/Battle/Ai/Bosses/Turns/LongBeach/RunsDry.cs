using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// He is full of bath water, and that is what his bar goes by. A large plug keeps it in, past which it squirts. A blow of the player's knocks that out: he slams his shutters, it drips, the ground shows where all of it will shoot out, and as soon as the player is off that it does.
/// Whoever still stands there in the end is the plug, and nothing is lost. Else it drives him across the beach and leaves him dizzy, and smaller. The first leak is in front, the next spins him round.
/// Whoever runs after him meanwhile makes more holes: each blow is one, and it runs the longer. Without any he is a doll's house, and each blow sends him over the grass like a ball.
/// </summary>
internal sealed class RunsDry(Boss_AI mind, CharacterState guest, BossActNode act) : Riddle(mind, guest, act)
{
    private const int Leaks = 2;

    /// <summary>So many times as large as usual he is with all his water, and without any: never so large that one loses one's own hero beside him.</summary>
    private const float Full = 1, Empty = 0.5f;

    /// <summary>One reads what to do, and sees him shut. Then it drips for so long at most, longer for whoever has been the plug, and then it shoots for so long. One blow makes one leak, once one has seen the plug for a moment.</summary>
    private const float DripsAtLeast = 0.9f, Drips = 1.35f, ForPlugs = 0.25f, ForAllRound = 0.4f, Shoots = 1.3f, Holds = 0.8f;

    /// <summary>So long each hole has it run on, and all of them at most; one blow in so long is one. Each costs him so much, and squirts so far, to this side and to that: nobody is in its way.</summary>
    private const float RunsOn = 0.6f, RunsAtMost = 2f, BetweenHoles = 0.3f, HoleCosts = 0.01f, Squirts = 1, FirstTurn = 75, NextTurn = 25;

    /// <summary>His shutters are before his face, and fly off with the first of the water.</summary>
    private const string Shutters = "bath_shutters", Cork = "bath_plug";
    private const float ShuttersHigh = 1.6f, ShuttersFly = 0.6f, ShuttersFar = 2;
    private static readonly Vector3 AtWindow = new(0, 0.84f, 0.64f), AtDoor = new(0, 0.22f, 0.62f);

    /// <summary>It squirts past the plug, so far and so strongly. The plug flies out like a shot.</summary>
    private const float SquirtsPast = 0.9f, SquirtsStrongly = 0.4f, PlugHigh = 2.2f, PlugFlies = 0.8f, PlugFar = 2.6f;

    /// <summary>He has so many: among more one wouldn't find him.</summary>
    private const int Ducks = 9;

    /// <summary>The doll's house is there for blows for so long at most, and until he has so much left; each sends it so far, one in so long, no nearer to the rim of his floor.</summary>
    private const float SmallSeconds = 8, SmallUntil = 0.28f, SentFar = 1.7f, SentEvery = 0.3f, SentWithin = 2.4f;

    /// <summary>How far the water reaches at least, less where it goes all round, how wide its mark is to each side, and how far outside one stands well. Whoever shoots is reached, too: last he comes so near to them.</summary>
    private const float Long = 2.9f, AllRound = 1.55f, Wide = 0.65f, Outside = 0.55f, Beside = 1.1f;

    /// <summary>How much of its strength and of its way one sees as it begins to drip, and just before it shoots.</summary>
    private const float Trickle = 0.35f, Gushes = 0.75f, Near = 0.2f, Halfway = 0.4f;

    /// <summary>It comes out so high, in shares of his height, and so far from his middle.</summary>
    private const float Hole = 0.3f, Wall = 0.25f;

    /// <summary>It drives him so fast, the lighter the faster, as far as the rim, and last he spins.</summary>
    private const float Slow = 1.6f, Fast = 2.4f, Rim = 2.1f, Spins = 520;

    /// <summary>What the water costs whoever is the plug, of all health, and so much more each time.</summary>
    private const float Costs = 0.11f, Dearer = 0.03f;

    /// <summary>A leak costs him so much, and at least what brings him down to a share of all: that is for blows at the doll's house. Until then they bring him no further than this.</summary>
    private const float LeakCosts = 0.04f, ForBlows = GuestHealth.BeforeStand;

    /// <summary>The plug is for the player to knock out. Until then it squirts past it at them, so long after they have seen it, and again.</summary>
    private const float SquirtsAfter = 3.4f;

    /// <summary>While he is dizzy he goes round on his edge like a coin, and each blow sets him going anew: so far, so fast, for so long.</summary>
    private const float Teeters = 0.022f, Further = 0.045f, StruckSeconds = 0.6f, TeetersPace = 400;

    private const float WordsSeconds = 1.8f, DizzySeconds = 2.4f, SmallAfter = 0.6f, DrySeconds = 0.8f, ProudSeconds = 2, DuckSize = 0.55f, DuckFlies = 0.7f, DuckHigh = 1.5f, DuckFar = 1.9f, DuckAside = 35, SplashEvery = 0.2f, SplashSeconds = 1;
    private const string Splash = "Effect/Prefabs/Monster/overboard", Steam = "Effect/Prefabs/Item/bath-steam";

    /// <summary>It is hot: it steams from where it comes out to where it comes down.</summary>
    private const float SteamSeconds = 1.5f, SteamsAt = 0.55f;

    /// <summary>What he says at each leak and when it has run out, and if there is water left; to the plug he has three things to say.</summary>
    private const int Plug = 5, Dry = 4, Plugs = 3;

    private readonly string[] words = TI18N.GetLang("RunsDryWords").Split('|');
    private Jet[] jets = [];
    private readonly List<(Jet Jet, float Turn)> holes = [];
    private readonly List<(SceneObject Duck, Vector3 From, Vector3 To, float Since)> ducks = [];
    private EffectBossWarn mark = null!;
    private SceneObject aside = null!;
    private SceneObject? shutters, plug;
    private EffectBossWarn? squirt;
    private Vector3 source, way, squirtsTo;
    private float squirtsAt, leaksAt, shootsAt, endsAt, dryAt, nextSplash, struckAt, reaches, pluggedAt;
    private int lost, plugged;
    private bool isPlugged, isTeetering, isAtRim;

    public override bool IsThere => true;

    public override bool IsFelt => true;

    /// <summary>What the next leak is worth stays for it.</summary>
    public override float LeftByBlows => lost == Leaks ? 0 : ShareAfter(lost + 1) + LeakCosts;

    public override bool ShowsFace => leaksAt == 0;

    /// <summary>He can't hold it any more, and nobody is in its way.</summary>
    private bool IsRunningOut => leaksAt > 0 && endsAt > 0 && !isPlugged;

    /// <summary>As long as it shoots out of him.</summary>
    public override float? OpenLeft => IsRunningOut ? Math.Clamp((endsAt - Time.Seconds) / RunsAtMost, 0.01f, 1) : null;

    /// <summary>Out of the water, until it has run out.</summary>
    public override SceneObject? Beckons => leaksAt > 0 && endsAt == 0 ? aside : null;

    /// <summary>It is a warm day, and a shower.</summary>
    public override string[] Along => ["phew", "laugh", "startle", "jig"];

    /// <summary>Whoever is out of the water sees at once that it counts.</summary>
    public override (float Done, int All) Progress => (lost + (IsRunningOut ? 1 : 0), Leaks);

    protected override float Waits => 60;

    protected override float Glance => 0; // it is all he has

    protected override bool IsDone => lost == Leaks && Time.Seconds > dryAt + DuckFlies && !Mind.IsLyingOpen;

    /// <summary>Until it drips the plug is what there is to strike. Then the ground says what to do.</summary>
    protected override string? Tip => leaksAt == 0 && lost < Leaks ? null : "";

    private bool IsLast => lost == Leaks - 1;

    /// <summary>The first time it comes out in front only, then on both sides.</summary>
    private int Holes => IsLast ? 2 : 1;

    private float Height => ThirdCamera.HeightOf(Guest.Object);

    private static float ShareAfter(int leaks) => Maths.Lerp(1, ForBlows, (float)leaks / Leaks);

    public override void Begin()
    {
        base.Begin();
        Middle = Mind.MiddleOfFloor;
        Mind.Grow(Full, stays: true);
        aside = Goal(Middle);
        mark = aside.AddComponent<EffectBossWarn>();
        jets = [MakeJet(), MakeJet()];
        Guest.OnBeAttack += Leak;
    }

    public override void Play()
    {
        if (CharacterManager.Steered is not { isDie: false } hero)
            return;
        FlyDucks();
        Teeter();
        if (Mind.IsLyingOpen || lost == Leaks)
            return;
        if (leaksAt == 0)
        {
            ComeBack(); // until it drips, friends strike him, too
            Guest.Object.LookAt(Guest.Object.Position + FromTheSide(Way(Guest.Object.Position, hero.Object.Position, -IntoPicture)));
            if (plug == null)
                (plug, pluggedAt, squirtsAt) = (PutOn(Cork, Bone.Chest, AtDoor), Time.Seconds, Time.Seconds + SquirtsAfter);
            SquirtPast(plug, hero);
            return;
        }

        StandBack();
        if (Time.Seconds < shootsAt && Time.Seconds > leaksAt + DripsAtLeast && mark.HasBeenLeft && !mark.Meets(hero))
        {
            shootsAt = Time.Seconds; // nobody waits for what they have understood
            mark.Land();
        }

        var isOut = Time.Seconds >= shootsAt;
        if (!isOut)
            KeepNear(hero);
        if (isOut && endsAt == 0)
            Burst(hero);
        if (isOut && !isPlugged)
            Drive();
        Spout(isOut);
        if (endsAt > 0 && Time.Seconds >= endsAt)
            Close(hero);
    }

    public override void End()
    {
        base.End();
        Guest.OnBeAttack -= Leak;
        ComeBack();
        Open();
        plug.Alive()?.Destroy();
        squirt.Alive()?.Object.Destroy();
        aside.Destroy();
        foreach (var jet in jets.Concat(holes.Select(static one => one.Jet)))
            jet.Clear();
        Mind.Move(Guest.Object.Position with { Y = Middle.Y });
        if (IsDone)
        {
            Mind.Left.AddRange(ducks.Select(static one => one.Duck));
            Mind.LieLow("spent", DrySeconds, Vector3.UnitZ, 0);
            return;
        }

        ducks.ForEach(static one => one.Duck.Alive()?.Destroy());
        if (!Guest.isDie)
            Mind.Grow(1, stays: true);
        Mind.Speak(words[Dry], WordsSeconds);
        Mind.Gloat(ProudSeconds);
    }

    private Jet MakeJet() => new(() => Show("bath_drop", Guest.Object.Position));

    private void Teeter()
    {
        var teeters = Mind.IsLyingOpen && !Mind.IsGettingUp;
        if (!teeters && !isTeetering)
            return;
        isTeetering = teeters;
        var fresh = Math.Max(0, 1 - (Time.Seconds - struckAt) / StruckSeconds);
        Mind.Roll(Maths.Towards(TeetersPace * Time.Seconds % 360), isTeetering ? Teeters + Further * fresh : 0);
    }

    /// <summary>There the water will come out, and there only: the ground shows it.</summary>
    private void Leak(CharacterState attacker)
    {
        if (Mind.IsLyingOpen && Time.Seconds > struckAt + StruckSeconds / 2)
        {
            struckAt = Time.Seconds;
            EffectPool.Instance.Show(Splash, Guest.Object.Position, SplashSeconds); // there is always some left
            if (FightBubble.Standing == null)
                Say("BathIsStruck", WordsSeconds);
        }

        if (lost == Leaks && Mind.IsLyingOpen && attacker == CharacterManager.Steered && IsNewBlow(SentEvery))
            SendOver(attacker);
        if (IsRunningOut && attacker == CharacterManager.Steered && IsNewBlow(BetweenHoles))
            Pierce();
        if (attacker != CharacterManager.Steered || leaksAt > 0 || plug == null || Time.Seconds < pluggedAt + Holds || attacker.LastCast is { Skill.site: > 0 } cast && InOwnTime(cast.At) < pluggedAt || lost == Leaks || Mind.IsLyingOpen || AISkillHandler.GetNode(IsLast ? RedCircle : RedLane) is not { } row)
            return;
        source = Guest.Object.Position;
        way = Way(source, attacker.Object.Position, -IntoPicture);
        var off = Between(source, attacker.Object.Position);
        if (IsLast && off > AllRound)
            Mind.Move(source = Ground(attacker.Object.Position - way * Beside, 1, source)); // who shoots has him beside them
        reaches = IsLast ? AllRound : MathF.Max(Long, off + Outside);
        var drips = Drips + ForPlugs * Math.Min(plugged, Leaks) + (IsLast ? ForAllRound : 0);
        (leaksAt, shootsAt, endsAt, isPlugged, isAtRim) = (Time.Seconds, Time.Seconds + drips, 0, false, false);
        mark.Init(row, Guest, Guest.Object.Position, drips, Maths.Bearing(way), size: new Vector2(IsLast ? AllRound : Wide, reaches));
        aside.Position = DryPlace(attacker.Object.Position);
        Pose("startle");
        LosePlug();
        FightSounds.Tell("steam", Guest);
        Guest.Invincible = true;
        shutters = PutOn(Shutters, Bone.Chest, AtWindow);
    }

    /// <summary>It can't wait: from time to time it reaches whoever hasn't come for the plug.</summary>
    private void SquirtPast(SceneObject cork, CharacterState hero)
    {
        if (Time.Seconds > squirtsAt && EffectBossWarn.IsFreeToAim)
        {
            (squirtsAt, squirtsTo) = (Time.Seconds + SquirtsAfter, hero.Object.Position);
            squirt = ComeBackAt(hero, hero.maxHp * Costs, reachesHim: true, ends: _ =>
            {
                EffectPool.Instance.Show(Splash, squirtsTo, SplashSeconds);
                FightSounds.Tell("slips", Guest);
            });
        }

        var near = cork.Position + Guest.Object.Forward * SquirtsPast - Vector3.UnitY * cork.Position.Y;
        var gone = squirt.Alive() == null ? 0 : Math.Clamp(1 - (squirtsAt - SquirtsAfter + ComesBackIn - Time.Seconds) / ComesBackIn, 0, 1);
        jets[0].Flow(cork.Position, Vector3.Lerp(near, squirtsTo, gone * gone), Maths.Lerp(SquirtsStrongly, 1, gone));
    }

    /// <summary>One more, and it is a fountain.</summary>
    private void Pierce()
    {
        holes.Add((MakeJet(), holes.Count % 2 == 0 ? FirstTurn + NextTurn * holes.Count : -FirstTurn - NextTurn * (holes.Count - 1)));
        endsAt = MathF.Max(endsAt, MathF.Min(Time.Seconds + RunsOn, shootsAt + RunsAtMost));
        Cost(MathF.Min(HoleCosts * CharacterState.Vigour, MathF.Max(0, Guest.hpPercent - ShareAfter(lost + 1))));
        FightSounds.Tell("slips", Guest);
        ThirdCamera.Shake(1);
        LoseDuck(holes[^1].Turn);
    }

    private void LosePlug()
    {
        squirt.Alive()?.Object.Destroy();
        if (plug == null)
            return;
        var (flying, lands) = (plug, source + way * PlugFar);
        flying.GetComponent<Stuck>()?.Destroy();
        Tossed.Begin(flying, () => lands, PlugHigh, PlugFlies, 3, flying.Destroy);
        plug = null;
    }

    /// <summary>He weighs next to nothing now.</summary>
    private void SendOver(CharacterState hero)
    {
        var here = Guest.Object.Position;
        var to = here + Way(hero.Object.Position, here, IntoPicture) * SentFar;
        if (Between(to, Middle) > SentWithin)
            to = Middle + Way(Middle, to, IntoPicture) * -SentWithin / 2; // over their head, back to the middle
        Mind.Move(Ground(to, 1, Middle));
        FightSounds.Tell("bump", Guest);
        ThirdCamera.Shake(1);
    }

    private void Open()
    {
        Guest.Invincible = false;
        if (shutters == null)
            return;
        var lands = Guest.Object.Position + way * ShuttersFar;
        shutters.GetComponent<Stuck>()?.Destroy();
        Tossed.Begin(shutters, () => lands, ShuttersHigh, ShuttersFly, 2, shutters.Destroy);
        shutters = null;
    }

    /// <summary>Whoever has moved over to the other side is nearer to a dry place there.</summary>
    private void KeepNear(CharacterState hero)
    {
        const float clearly = 0.2f;
        var place = DryPlace(hero.Object.Position);
        if (Between(place, hero.Object.Position) <= Between(aside.Position, hero.Object.Position) - clearly)
            aside.Position = place;
    }

    /// <summary>The nearest place where one stays dry.</summary>
    private Vector3 DryPlace(Vector3 from)
    {
        var right = Maths.RightOf(way);
        var inLane = Guest.Object.Position + way * Vector3.Dot(from - Guest.Object.Position, way);
        Vector3[] places = IsLast
            ? [.. new[] { 0, 45, -45, 90, -90, 135, -135, 180 }.Select(turn => Guest.Object.Position + Vector3.Transform(way * (AllRound + Outside), Maths.Turn(turn, Vector3.UnitY)))]
            : [inLane + right * (Wide + Outside), inLane - right * (Wide + Outside)];
        return places.Select(place => Ground(place, Wall, Middle)).OrderBy(place => Between(place, from) + Between(place, Middle) / (IsLast ? 4 : 20)).First();
    }

    private void Burst(CharacterState hero)
    {
        endsAt = Time.Seconds + Shoots;
        Open();
        FightSounds.Say("big-one");
        ThirdCamera.Shake(1);
        if (Engine.Time.Seconds >= hero.SavedUntil && (mark.Meets(hero) || IsWet(hero.Object.Position)))
        {
            BePlug(hero);
            return;
        }

        Pose("stagger");
        Mind.Speak(words[2 * lost], WordsSeconds);
        FightSounds.Tell("slips", Guest);
    }

    /// <summary>Its mark goes in the moment in which it comes. A foot outside is outside.</summary>
    private bool IsWet(Vector3 place)
    {
        var to = BattleUtil.Flat(place - Guest.Object.Position);
        return IsLast ? to.Length() < AllRound - EffectBossWarn.Foot
            : Vector3.Dot(to, way) > EffectBossWarn.Foot && to.Length() < reaches - EffectBossWarn.Foot && (to - way * Vector3.Dot(to, way)).Length() < Wide - EffectBossWarn.Foot;
    }

    /// <summary>Away from what comes out, as far as the rim: there he rocks against it.</summary>
    private void Drive()
    {
        var here = Guest.Object.Position;
        if (IsLast)
        {
            way = Vector3.Transform(way, Maths.Turn(Spins * Time.Delta, Vector3.UnitY));
            Guest.Object.LookAt(here + way);
            if (Between(here, Middle) > Wall)
                Guest.pm?.FastMove(Way(here, Middle, way) * (Fast * Time.Delta), false); // where one finds him, small as he is
            return;
        }

        var step = -way * (Maths.Lerp(Slow, Fast, (float)lost / Leaks) * Time.Delta);
        var off = BattleUtil.Flat(here - Middle);
        if ((off.Length() <= Rim || Vector3.Dot(off, way) > 0) && !Navigation.Ray(here, here + step - way * Wall, out _, Navigation.WalkMask))
        {
            Guest.pm?.FastMove(step, false);
        }
        else if (!isAtRim)
        {
            isAtRim = true;
            Rolling.Dust(here);
            FightSounds.Tell("bump", Guest);
        }
    }

    /// <summary>It comes down where the ground was red, wherever it has driven him.</summary>
    private void Spout(bool isOut)
    {
        var share = isOut ? 1 : (Time.Seconds - leaksAt) / (shootsAt - leaksAt);
        for (var i = 0; i < Holes; i++)
        {
            var to = i == 0 ? way : -way;
            var mouth = Guest.Object.Position + to * (Height * Wall) + Vector3.UnitY * (Height * Hole);
            var far = isOut ? IsLast ? AllRound - Between(source, Guest.Object.Position) : Vector3.Dot(source + to * reaches - Guest.Object.Position, to) : reaches * Maths.Lerp(Near, Halfway, share);
            if (isPlugged && i == 0 && CharacterManager.Steered is { } plug)
                far = Between(plug.Object.Position, Guest.Object.Position);
            jets[i].Flow(mouth, Guest.Object.Position + to * far, isOut ? 1 : Maths.Lerp(Trickle, Gushes, share));
        }

        foreach (var (jet, turn) in holes)
        {
            var aslant = Vector3.Transform(way, Maths.Turn(turn, Vector3.UnitY));
            jet.Flow(Guest.Object.Position + aslant * (Height * Wall) + Vector3.UnitY * (Height * Hole * 2), Guest.Object.Position + aslant * Squirts, Gushes);
        }

        if (Time.Seconds < nextSplash)
            return;
        nextSplash = Time.Seconds + SplashEvery;
        foreach (var jet in jets.Take(Holes))
        {
            EffectPool.Instance.Show(Steam, Vector3.Lerp(Guest.Object.Position, jet.Ends, SteamsAt + Looks.Range(-SteamsAt, SteamsAt) / 2), SteamSeconds);
            if (isOut)
                EffectPool.Instance.Show(Splash, jet.Ends, SplashSeconds);
        }
    }

    /// <summary>What is stopped up doesn't run out.</summary>
    private void BePlug(CharacterState hero)
    {
        isPlugged = true;
        endsAt = Time.Seconds + Shoots / 2;
        hero.AddStatesOf(Thrown, Guest);
        Hurt(hero, hero.maxHp * (Costs + Dearer * plugged));
        FightSounds.Tell("bowled", hero);
        Pose("laugh");
        Mind.Speak(words[Plug + plugged++ % Plugs], WordsSeconds);
    }

    private void Close(CharacterState hero)
    {
        (leaksAt, dryAt) = (0, Time.Seconds);
        holes.ForEach(static one => one.Jet.Clear());
        holes.Clear();
        if (isPlugged)
            return;
        lost++;
        Mind.Grow(Maths.Lerp(Full, Empty, (float)lost / Leaks), stays: true);
        Cost(Math.Max(LeakCosts, Guest.hpPercent - ShareAfter(lost)));
        LoseDucks();
        ComeBack();
        if (lost == Leaks)
        {
            Mind.CallLater(() => Mind.Speak(words[Dry - 1], WordsSeconds), SmallAfter);
            Mind.LieOpen("spent", SmallSeconds, SmallUntil);
            return;
        }

        Mind.Speak(words[2 * lost - 1], WordsSeconds);
        Mind.LieOpen("stagger", DizzySeconds, ShareAfter(lost + 1) + LeakCosts);
    }

    /// <summary>One the first time, and each time twice as many: they stay on the beach.</summary>
    private void LoseDucks()
    {
        const float apart = 75;
        for (var n = 0; n < 1 << (lost - 1); n++)
            LoseDuck(DuckAside + apart * n);
    }

    private void LoseDuck(float turn)
    {
        if (ducks.Count == Ducks)
            return;
        var to = Ground(Guest.Object.Position + Vector3.Transform(way * DuckFar, Maths.Turn(turn, Vector3.UnitY)), 1, Middle);
        ducks.Add((Show("rubber_duck", Guest.Object.Position, DuckSize), Guest.Object.Position + Vector3.UnitY * (Height * Hole), to, Time.Seconds));
    }

    private void FlyDucks()
    {
        foreach (var (duck, from, to, since) in ducks)
        {
            var gone = Math.Min(1, (Time.Seconds - since) / DuckFlies);
            (duck.Position, duck.Angles) = (Maths.Arc(from, to, DuckHigh, gone), new Vector3(0, 360 * gone, 0));
        }
    }
}
