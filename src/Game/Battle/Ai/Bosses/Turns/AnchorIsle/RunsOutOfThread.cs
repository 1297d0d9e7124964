using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// He is all one thread, and its end has caught on a post. He runs after whoever plays; as they run round the post he winds himself up on it: the post gets fat, and he gets small. Once he has an idea and leaps
/// to where they are about to be, and comes from there; whoever runs at him all the same is followed again. Who stops has him leap at them, and sees where. Each skill kicks a ball of wool to his feet, over which he trips and drops a stitch: that is half a round, too.
/// While none is ready one lies on the way now and then, to be kicked by whoever gets there.
/// When nothing is left of him but an S, one blow spins him off again.
/// </summary>
internal sealed class RunsOutOfThread(Boss_AI mind, CharacterState guest, BossActNode act) : WholeFight(mind, guest, act)
{
    private const int Stretches = 8;

    /// <summary>So many half rounds wind all of him up. After the first and the third he is a size smaller, and after this one he has an idea: none is like the last.</summary>
    private const int Halves = 4, ThinksAfter = 2;

    /// <summary>So long the thread is at first and in the end, and so much is left of him.</summary>
    private const float Long = 2.4f, Short = 1.6f, Left = 0.5f;

    /// <summary>How fast he runs at first and in the end, and heroes before him. He begins when one has seen him tug.</summary>
    private const float Slow = 2.7f, Fast = 3.7f, HeroRuns = 1.15f, Tugs = 1.2f;

    /// <summary>Whoever runs he hardly gets nearer to, and nearer than so many degrees not at all: only who stops or turns is caught.</summary>
    private const float KeepsOff = 50;

    /// <summary>Further behind than so many degrees he never falls: nobody laps him.</summary>
    private const float KeepsUp = 130;

    /// <summary>Whoever he reaches he hugs where they stand, himself so far from the middle of the red, comes undone by what he has wound since his last half round, and lets them go further on after a moment. Then he has to get his breath.</summary>
    private const float InArms = 0.45f, Hugs = 0.6f, LetsGo = 1.4f, HugSeconds = 2;

    /// <summary>From so near he leaps at them, from a little further at who stands still. The ground where they stood is red for so long, so wide, and stays where it is; he is in the air for the last of it, and then gets up.</summary>
    private const float LeapsFrom = 0.8f, AtIdle = 0.5f, LeapSeconds = 1.1f, Wide = 1.1f, InAir = 0.45f, GetsUp = 0.4f;

    /// <summary>Whoever runs towards him for so long, faster than so many degrees a second, has him turn round after a moment: he is there to run after them. His own ideas he keeps to for longer.</summary>
    private const float Against = 0.35f, Runs = 15, TurnsRound = 0.5f, Insists = 1.2f;

    /// <summary>With an idea he comes down so many degrees before whoever runs, and looks round for a moment.</summary>
    private const float CutsOff = 80, Thinks = 0.4f;

    /// <summary>What a skill has kicked at him is there so soon. Over it he spins at first, so fast, and stops.</summary>
    private const float KickSeconds = 0.45f, KickHigh = 1.3f, WoolSize = 2.1f, Stumbles = 1.6f, TripSeconds = 0.7f, TripSpins = 1000;

    /// <summary>One that he has dropped lies so far ahead, in degrees, and so far outside of his reach; who is so near kicks it, or strikes it from a little further. The next one comes after so long.</summary>
    private const float DroppedAhead = 120, DroppedOutside = 0.5f, Kicks = 0.6f, Swats = 1.3f, BetweenBalls = 5;

    /// <summary>The arrow leads so far round the post, so far outside of his reach.</summary>
    private const float AheadOf = 50, Outside = 0.35f;

    /// <summary>Whom his thread doesn't reach he throws wool at, so much further away, once they have stood there for so long and then so often; it costs so much of all health.</summary>
    private const float OutOfReach = 1, Throws = 1.5f, ThrowsEvery = 2.6f, Ball = 0.6f, BallCosts = 0.1f;

    /// <summary>Whoever strikes is carried up to him so fast as soon as he is tied.</summary>
    private const float Comes = 9;

    /// <summary>The post stands on a stone so high, and so does he as soon as he is tied to it.</summary>
    private const float Stone = 0.15f;

    /// <summary>One sees it until the picture changes after his last blow.</summary>
    private const float FallSeconds = 0.5f;

    private const float Post = 1.25f, Coil = 0.62f, Layer = 0.11f, Wider = 0.3f, FirstCoil = 0.35f;
    private const int InLayer = 4;

    /// <summary>Tied to the post he stands so far from it. From so near one strikes him, or with a bow, and a blow that only swings past him counts after this; he spins so fast, and flies off.</summary>
    private const float AtPost = 0.62f, Reach = 1.3f, Misses = 0.3f, Shoots = 6, SpinSeconds = 1.2f, Spins = 1500, FlySeconds = 0.9f, Lands = 2.1f, High = 1.2f, Turns = 2;

    private const float Slack = 0.3f, KnotHigh = 0.7f, WordsSeconds = 1.8f, RunsAhead = 45, RunsOutside = 0.8f, Tightens = 6;

    private readonly Vector3 size = guest.Object.LocalScale;
    private readonly List<SceneObject> coils = [];
    private SceneObject post = null!, goal = null!;
    private Tether thread = null!;
    private Vector3 flewFrom, flewTo;
    private float angle, far = 2, wound, heroWas = float.NaN, stopsUntil, tripsUntil, tiedAt, spunAt, throwsAt, against, misses, leapsAt = float.MaxValue;
    private Vector3 leapsTo;
    private EffectBossWarn? red;
    private (SceneObject Ball, Vector3 From, float At)? kicked;
    private SceneObject? dropped;
    private float dropsAt;
    private float insistsUntil;
    private bool hasIdea, cutsOff;
    private int way, turned;

    protected override string? Tip => spunAt > 0 ? "" : IsTied ? "TurnSpinHim" : null;

    /// <summary>Nobody chops at an S for long.</summary>
    protected override float ForBlows => 0.36f;

    /// <summary>Whoever runs on would run right under him: that is called until they have turned.</summary>
    public override string? OffRed => cutsOff && red.Alive() is { IsFree: false } ? "KnotOffRed" : null;

    protected override string? Cry => OffRed;

    public override (float Done, int All) Progress => IsTied ? default : (Math.Min(1, wound / (Halves * 180)), 1);

    public override bool TakesBlows => IsTied || CharacterManager.Steered is { } hero && IsAtBall(hero, Swats);

    public override bool NeedsThePlace => true;

    public override bool TakesSkills => true;

    public override bool LooksAway => !IsTied;

    public override float? HeroesPace => HeroRuns;

    public override SceneObject? Beckons => spunAt > 0 || IsTied && CharacterManager.Steered is { } hero && Reaches(hero) ? null : goal;

    public override SceneObject? ToStrike => IsTied ? Beckons : null;

    protected override bool IsDone => spunAt > 0 && Time.Seconds > spunAt + SpinSeconds + FlySeconds;

    private bool IsTied => tiedAt > 0;

    private float Share => (float)coils.Count / Halves;

    /// <summary>Who hops on one spot with a thread on a post winds himself up: each few blows turn him, and each skill.</summary>
    public override string? InDance => IsTied ? null : "BellUnravels";

    /// <summary>He is giddy: whoever stands before him has time to run.</summary>
    public override void GoOnAfterDance()
    {
        EndLeap();
        stopsUntil = Math.Max(stopsUntil, Time.Seconds + Stumbles);
    }

    protected override void Struck(CharacterState hero)
    {
        const int turnHim = 3;
        const float apart = 0.3f;
        if (IsTied && spunAt == 0 && Time.Seconds >= tiedAt + Thinks)
            SpinOff(hero);
        if (!Mind.IsDancing || IsTied || coils.Count >= Halves - 1 || !IsNewBlow(apart))
            return;
        turned += hero.mCurSkillStatus >= SkillStatus.skill1 ? turnHim : 1;
        if (turned < turnHim)
            return;
        turned = 0;
        wound = (coils.Count + 1) * 180;
        Wind();
    }

    public override void Begin()
    {
        base.Begin();
        Middle = Mind.MiddleOfFloor;
        post = Show("mooring_post", Middle + Vector3.UnitY * Stone, Post);
        Guest.OnDead += _ => post.Alive()?.Destroy(FallSeconds); // until then it stays: nobody can stand there
        goal = Goal(Middle);
        thread = new Tether(Guest.Object.Parent!, "yarn_thread", Stretches);
        angle = Maths.Bearing(Maths.RightOf(IntoPicture)); // there one sees all of him, wherever one comes from
        Mind.PutUp(At(angle, far));
        stopsUntil = Time.Seconds + Tugs;
    }

    public override void Play()
    {
        var hero = CharacterManager.Steered is { isDie: false } steered ? steered : null;
        RunAlong(hero);
        if (hero != null && IsTied && Strikes(hero))
            hero.Object.FaceTo(Guest.Object.Position); // it is him that they strike, whichever way they ran
        if (spunAt > 0)
            Spin();
        else if (hero != null && IsTied)
            Wait(hero);
        else if (hero != null)
            RunAfter(hero);
        Guest.Object.LocalScale = Vector3.Lerp(Guest.Object.LocalScale, size * Maths.Lerp(1, Left, Share), Math.Min(1, Tightens * Time.Delta));
        thread.Span(() => Middle + Vector3.UnitY * KnotHigh, Tether.On(Guest.Object, Bone.Chest), Time.Seconds < stopsUntil ? 0 : Slack, Middle.Y);
    }

    /// <summary>Whoever has an arm to be hugged with runs, too: friends before the hero, one after the other.</summary>
    private void RunAlong(CharacterState? hero)
    {
        foreach (var (n, friend) in Friends.Index())
        {
            if (hero != null && !IsTied && way != 0)
                Await(friend, Ground(At(Maths.Bearing(BattleUtil.Flat(hero.Object.Position - Middle)) + way * RunsAhead * (n + 1), Length + RunsOutside), 1, friend.Object.Position), null);
            else
                Rest(friend, false);
        }
    }

    public override void End()
    {
        var isSpun = IsDone;
        EndLeap();
        kicked?.Ball.Destroy();
        dropped.Alive()?.Destroy();
        thread.LetGo();
        foreach (var thing in coils.Append(goal))
            thing.Destroy();
        ComeBack();
        Mind.Move(Ground(Guest.Object.Position, 2, Middle));
        if (!isSpun)
        {
            Guest.Object.LocalScale = size;
            Wear(Guest, Guest.GetMobaName());
        }

        base.End();
    }

    private Vector3 At(float degrees, float off) => Middle + Maths.Towards(degrees) * off;

    /// <summary>Tied to the post he feels what meets it, too: whoever stands beyond it needn't go round.</summary>
    private bool Reaches(CharacterState hero) =>
        Math.Min(Between(hero.Object.Position, Guest.Object.Position), Between(hero.Object.Position, Middle)) < (hero.IsShooter ? Shoots : Reach);

    private void RunAfter(CharacterState hero)
    {
        var off = BattleUtil.Flat(hero.Object.Position - Middle);
        var (heroFar, ahead) = (off.Length(), MathF.IEEERemainder(Maths.Bearing(off) - angle, 360));
        if (heroFar < AtPost)
            hero.pm!.FastMove((heroFar > 0.01f ? off / heroFar : IntoPicture) * (AtPost - heroFar), false);
        var ran = float.IsNaN(heroWas) ? 0 : MathF.IEEERemainder(Maths.Bearing(off) - heroWas, 360) * way;
        heroWas = Maths.Bearing(off);
        cutsOff &= ran <= 0;
        var isBeside = MathF.Abs(ahead) < 20;
        if (way == 0)
            way = ahead < 0 ? -1 : 1;
        else if (isBeside && ran < -Runs * Time.Delta)
            (way, ran) = (-way, -ran); // whichever way they run from him
        goal.Position = Ground(At(Maths.Bearing(off) + way * AheadOf, Length + Outside), 1, Middle);
        var pace = Maths.Lerp(Slow, Fast, Share);
        var runs = Time.Seconds < insistsUntil ? MathF.Abs(ran) : ran; // he has cut them off, and goes the other way: on or back, both are right
        if (runs > 0)
            wound += Math.Min(runs, pace / far * Time.Delta / Maths.Radians); // whoever runs sees the bar go, whatever he is about
        Drop(Maths.Bearing(off));
        if (StrikesAnew(hero) && (hero.mCurSkillStatus >= SkillStatus.skill1 || IsAtBall(hero, Swats)) || IsAtBall(hero, Kicks))
            Kick(hero); // wool rolls across all of the ring
        if (kicked is var (ball, from, at))
            Roll(ball, from, (Time.Seconds - at) / KickSeconds, hero);
        while (!IsTied && wound >= Halves * 180)
            Wind(); // whoever sees their bar full has done it, whatever he is about
        if (IsTied)
            return;
        if (heroFar < Length + OutOfReach || ran > 0)
            throwsAt = Time.Seconds + Throws;
        if (Time.Seconds > throwsAt)
            Throw(hero);
        if (Time.Seconds > leapsAt)
            Leap(hero);
        against = ran < -Runs * Time.Delta && Time.Seconds > insistsUntil ? against + Time.Delta : 0;
        if (Time.Seconds < stopsUntil)
        {
            if (Time.Seconds < tripsUntil)
                Guest.Object.Angles = new Vector3(0, TripSpins * Time.Seconds % 360, 0);
            else
                Guest.Object.FaceTo(hero.Object.Position);
            return;
        }

        if (hasIdea)
        {
            hasIdea = false;
            CutOff(hero);
            return;
        }

        if (against > Against)
        {
            (way, against, heroWas, stopsUntil) = (-way, 0, float.NaN, Time.Seconds + TurnsRound);
            Say(coils.Count > ThinksAfter ? "KnotThinks2" : "KnotThinks1", WordsSeconds);
            return;
        }

        var toGo = way * ahead < -20 ? 360 + way * ahead : MathF.Abs(ahead);
        far += Math.Clamp(Math.Clamp(heroFar, AtPost + 0.3f, Length) - far, -pace * Time.Delta, pace * Time.Delta);
        var step = Math.Min(toGo, pace / far * Time.Delta / Maths.Radians);
        if (ran > 0 && toGo < KeepsOff)
            step = Math.Min(step, ran);
        if (toGo > KeepsUp)
            step = Math.Max(step, ran);
        angle += way * step;
        Guest.Object.Position = At(angle, far);
        if (step > 0.05f)
            Guest.Object.FaceTo(At(angle + way * 20, far));
        else
            Guest.Object.FaceTo(hero.Object.Position);
        Repeat(Guest.Object, "run");
        if (Between(hero.Object.Position, Guest.Object.Position) < LeapsFrom + (ran > 0 ? 0 : AtIdle))
            LeapAt(hero, hero.Object.Position);
        else if (wound > (coils.Count + 1) * 180)
            Wind();
    }

    /// <summary>Nobody is out of his reach for long.</summary>
    private void Throw(CharacterState hero)
    {
        throwsAt = Time.Seconds + ThrowsEvery;
        Pose("victory");
        Say("KnotThrows", WordsSeconds);
        ComeBackAt(hero, hero.maxHp * BallCosts, "yarn_coil", Ball);
    }

    private float Length => Maths.Lerp(Long, Short, Share);

    private void LeapAt(CharacterState hero, Vector3 place)
    {
        (leapsTo, leapsAt, stopsUntil, cutsOff) = (place, Time.Seconds + LeapSeconds - InAir, Time.Seconds + LeapSeconds + GetsUp, false);
        Pose("victory");
        red = red.Alive() ?? goal.AddComponent<EffectBossWarn>();
        red.Init(AISkillHandler.GetNode(RedCircle)!, Guest, leapsTo, LeapSeconds, size: new Vector2(Wide), lands: mark =>
        {
            if (IsOver || IsTied)
                return;
            Rolling.Dust(leapsTo);
            if (mark.Meets(hero))
                Hug(hero);
        });
    }

    /// <summary>One sees him come, and come down as it hurts: his thread gives for that, and he has an arm free for whoever is there.</summary>
    private void Leap(CharacterState hero)
    {
        var side = BattleUtil.Flat(hero.Object.Position - leapsTo);
        var (from, off) = (Guest.Object.Position, BattleUtil.Flat(leapsTo - (side.Length() > 0.1f ? Vector3.Normalize(side) : On) * InArms - Middle));
        (leapsAt, angle, far) = (float.MaxValue, Maths.Bearing(off), Math.Max(off.Length(), AtPost + 0.3f));
        Guest.Object.Position = At(angle, far);
        Guest.HopFrom(from, InOwnTime(red!.Lands) - Time.Seconds);
    }

    private void EndLeap()
    {
        leapsAt = float.MaxValue;
        red.Alive()?.Cancel();
    }

    private void Hug(CharacterState hero)
    {
        stopsUntil = Time.Seconds + HugSeconds;
        Slip(hero);
        wound = coils.Count * 180;
        Pose("victory");
        Say("KnotHugs", WordsSeconds);
        Mind.CallLater(() =>
        {
            if (!IsOver && !IsTied && !hero.isDie && Between(hero.Object.Position, Guest.Object.Position) < LetsGo)
                hero.pm!.FastMove(On * LetsGo, false);
        }, Hugs);
    }

    /// <summary>Further round the post.</summary>
    private Vector3 On => Vector3.Normalize(BattleUtil.Flat(At(angle + way * 40, Length) - leapsTo));

    /// <summary>One sees what trips him.</summary>
    private void Kick(CharacterState hero)
    {
        if (kicked is not null)
            return;
        var ball = IsAtBall(hero, Swats) ? dropped! : Show("wool_ball", hero.Object.Position, WoolSize);
        if (ball == dropped)
        {
            (dropped, dropsAt) = (null, Time.Seconds + BetweenBalls);
            hero.Does("kicks");
            FightSounds.Tell("bump", hero);
        }

        kicked = (ball, ball.Position, Time.Seconds);
    }

    private bool IsAtBall(CharacterState hero, float near) => dropped.Alive() is { } ball && Between(ball.Position, hero.Object.Position) < near;

    /// <summary>Nobody only runs.</summary>
    private void Drop(float hero)
    {
        if (dropped != null || kicked is not null || Time.Seconds < dropsAt || coils.Count == 0 || FightTouch.HasReadySkill)
            return;
        dropped = Show("wool_ball", Ground(At(hero + way * DroppedAhead, Length + DroppedOutside), 1, Middle), WoolSize);
        Rolling.Dust(dropped.Position);
    }

    private void Roll(SceneObject ball, Vector3 from, float gone, CharacterState hero)
    {
        ball.Position = Maths.Arc(from, Guest.Object.Position, KickHigh, Math.Min(1, gone));
        if (gone < 1)
            return;
        kicked = null;
        Mind.CallLater(() => ball.Alive()?.Destroy(), Stumbles); // it lies at his feet
        Stumble(hero);
    }

    /// <summary>Nobody can chop up a thread, but over a ball of it he trips, and spins: that winds up as much as half a round.</summary>
    private void Stumble(CharacterState hero)
    {
        EndLeap();
        Rolling.Dust(Guest.Object.Position);
        Guest.FeelFrom(hero);
        FightSounds.Tell("critical", hero);
        Pose("stagger");
        Say("KnotTrips", WordsSeconds);
        wound = (coils.Count + 1) * 180;
        Wind(HUDType.Crit); // what he has to say to that goes before
        (stopsUntil, tripsUntil) = (Time.Seconds + Stumbles, Time.Seconds + TripSeconds);
    }

    /// <summary>Once more half round the post.</summary>
    private void Wind(HUDType number = HUDType.DamagePlayer)
    {
        var (layer, n) = (coils.Count / InLayer, coils.Count % InLayer);
        var coil = Show("yarn_coil", Middle + Vector3.UnitY * (FirstCoil + n * Layer * 1.6f));
        coil.LocalScale = new Vector3(Coil + layer * Wider, 1, Coil + layer * Wider);
        coils.Add(coil);
        Gain(Halves - coils.Count + 1, number);
        FightSounds.Tell("haul", Guest);
        ThirdCamera.Shake(1);
        if (coils.Count == Halves)
        {
            Tie();
        }
        else if (coils.Count == ThinksAfter)
        {
            hasIdea = true;
        }
        else
        {
            Wear(Guest, coils.Count < ThinksAfter ? "jumper_l" : "jumper_m");
            Say(coils.Count < ThinksAfter ? "SizeLess1" : "SizeLess2", WordsSeconds);
        }
    }

    /// <summary>To where they are about to be: from there he comes at them.</summary>
    private void CutOff(CharacterState hero)
    {
        var off = BattleUtil.Flat(hero.Object.Position - Middle);
        LeapAt(hero, Ground(At(Maths.Bearing(off) + way * CutsOff, Math.Clamp(off.Length(), AtPost + Wide, Length + Outside)), 1, Guest.Object.Position));
        Say("KnotThinks1", WordsSeconds);
        (way, cutsOff) = (-way, true);
        stopsUntil += Thinks;
        insistsUntil = stopsUntil + Insists;
    }

    private void Tie()
    {
        EndLeap();
        tiedAt = Time.Seconds;
        dropped.Alive()?.Destroy();
        Mind.PutUp(Middle - IntoPicture * AtPost + Vector3.UnitY * Stone);
        FaceUs();
        goal.Position = Middle - IntoPicture * (AtPost + 1);
        Wear(Guest, "jumper_s");
        Say("SizeSmall", 2 * WordsSeconds);
        FightSounds.Say("big-one");
    }

    /// <summary>What he is by now stands on his chest in place of the XL, and stays there with what is left of him.</summary>
    internal static void Wear(CharacterState guest, string size)
    {
        if (guest.GetComponent<ModelRenderer>() is { } body && Resources.Load<Model>("models/" + size) is { } looks)
            body.Model = looks;
    }

    private void Wait(CharacterState hero)
    {
        Repeat(Guest.Object, "tied");
        if (Time.Seconds < tiedAt + Thinks || !Strikes(hero))
            return;
        if (!Reaches(hero))
        {
            hero.pm!.Glide(Vector3.Normalize(BattleUtil.Flat(Guest.Object.Position - hero.Object.Position)) * (Comes * Time.Delta));
            misses = 0;
            return;
        }

        misses += Time.Delta;
        if (misses > Misses)
            SpinOff(hero);
    }

    /// <summary>It takes a blow that one sees land.</summary>
    private void SpinOff(CharacterState hero)
    {
        spunAt = Time.Seconds;
        (angle, far) = (Maths.Bearing(-IntoPicture), AtPost);
        FightSounds.Tell("critical", hero);
        Bang.HoldFrame();
        Say("KnotSpins", 2 * WordsSeconds);
    }

    /// <summary>Off the post again, faster and faster, and away.</summary>
    private void Spin()
    {
        var gone = (Time.Seconds - spunAt) / SpinSeconds;
        if (gone < 1)
        {
            angle += Spins * gone * Time.Delta;
            Guest.Object.Position = At(angle, Maths.Lerp(AtPost, Short, gone)) + Vector3.UnitY * Maths.Lerp(Stone, 0.5f, gone);
            Guest.Object.Angles = new Vector3(0, angle * 2, 0);
            for (var n = (int)(coils.Count * (1 - gone)); n < coils.Count; n++)
                coils[n].Active = false;
            (flewFrom, flewTo) = (Guest.Object.Position, Middle + HerosSide * -Lands);
            return;
        }

        Fling(flewFrom, flewTo, High, Turns, Math.Min(1, (Time.Seconds - spunAt - SpinSeconds) / FlySeconds));
    }
}
