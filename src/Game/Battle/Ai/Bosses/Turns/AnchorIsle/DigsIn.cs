using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// One long tug of war. He has dug himself in, and friends pull at the end of his chain in vain: whoever takes it before them and walks away from him pulls with them. Then he pulls back with all he has: who runs to him leaves him
/// nothing to pull at, and he jerks himself a piece out of the ground. Who doesn't lies in a heap with all who hold the chain, and whoever only stands beside him has him leap in his hole. Later more take hold, first one of his own people,
/// and at last a mouse: that was all it took.
/// </summary>
internal sealed class DigsIn(Boss_AI mind, CharacterState guest, BossActNode act) : WholeFight(mind, guest, act)
{
    private const int Jerks = 2;

    /// <summary>He is as large as he thinks, and stands so far to one side: all who pull have room on the other.</summary>
    private const float Larger = 1.4f, Aside = 1.3f;

    /// <summary>How deep he sits, how far from him the end of his chain lies, how long it is, and from where one takes it.</summary>
    private const float Deep = 1, Lies = 1.9f, Long = 2.3f, Near = 0.8f, Takes = 1;

    /// <summary>While one pulls he gives that much: one gets so far back, and so much of him is seen to come out; and it crumbles so often, which costs him a little.</summary>
    private const float Stretches = 0.5f, ComesOut = 0.3f, Crumbles = 0.4f, CrumbCosts = 0.01f;

    /// <summary>So long one pulls until he has enough of it. Whoever doesn't pull at all waits no longer than this for him; then the ground beside him is red for so long.</summary>
    private const float PullSeconds = 1.2f, Patience = 6, LeapsIn = 1.6f;

    /// <summary>So long he draws himself up before he pulls, sooner each time, but longer for whoever has fallen for it more than once; and so much nearer one has to be by then.</summary>
    private const float Draws = 1.5f, Sooner = 0.2f, Longer = 0.5f, LongestDraw = 2.5f, Gives = 0.5f, Far = 5.5f;

    /// <summary>A skill is a great heave: one leaps back with the chain as far as it goes, and it is worth so much pulling.</summary>
    private const float Heaves = 0.6f;

    /// <summary>Who presses just as all pull adds so much; how far they have to be back for that, from 0 to 1.</summary>
    private const float InTime = 0.35f, AsAllPull = 0.6f;

    /// <summary>His jerk, and how long everybody lies there.</summary>
    private const float JerkSeconds = 0.55f, JerkHigh = 0.7f, HeapSeconds = 1.3f;

    private const float Strains = 0.6f, Slack = 0.7f;

    /// <summary>So far behind whoever holds the chain the arrow leads: he, they and all who pull with them are in one picture.</summary>
    private const float Leads = 2.6f;

    /// <summary>Whoever is called drops in so far beyond him, and strikes him after so long.</summary>
    private const float CalledFar = 1.3f, CalledStrikes = 0.7f;

    /// <summary>He bends so far to them with each heave.</summary>
    private const float Bends = 0.075f;

    /// <summary>Out he goes, so high, and comes down on his head so far before his hole; so long one sees him there.</summary>
    private const float FlySeconds = 1.1f, High = 1.7f, Lands = 1.1f, Turns = 1.5f, LiesSeconds = 0.6f;

    /// <summary>His ship lies so far beyond the middle of his floor, and to the left: in the last picture she is beside him.</summary>
    private const float ShipFar = 3.6f, ShipAside = 1.1f, ShipSize = 1.35f;

    private const float WordsSeconds = 1.8f, Reads = 0.8f;

    private static readonly Vector3 Hot = new(1, 0.2f, 0.05f);

    /// <summary>What he says to each jerk, and to each heap.</summary>
    private readonly string[] jerkWords = TI18N.GetLang("AnchorJerks").Split('|'), heapWords = TI18N.GetLang("AnchorHeaps").Split('|');

    private SceneObject goal = null!, ring = null!, hole = null!;
    private Haulers haulers = null!;
    private Vector3 outwards;
    private float strain, rises, calmSince, drawsSince, crumbledAt, jerkedAt, fallenUntil, flewAt, pressedAt = FightTouch.PressedAt;
    private int jerks;
    private bool isHeld, isTaut, hasHeldOn, hasLanded;
    private EffectBossWarn? jerk, leap;

    public override (float Done, int All) Progress => (jerks, Jerks + 1);

    public override bool ShowsFace => flewAt == 0;

    protected override bool IsDone => hasLanded && Time.Seconds > flewAt + FlySeconds + LiesSeconds;

    /// <summary>Whoever lies there because they haven't run to him still reads that they should have.</summary>
    protected override string? Tip => flewAt > 0 ? "" : drawsSince > 0 || hasHeldOn && Time.Seconds < fallenUntil ? "TurnGiveWay" : !isHeld ? "TurnTakeChain" : jerks == Jerks ? "TurnAllPull" : "TurnTugOfWar";

    public override string? OffRed => drawsSince > 0 ? "AnchorOffRed" : null;

    /// <summary>Pulling is hard work; back to him one runs, and with a slack chain away from him, too.</summary>
    public override bool HoldsHero => true;

    public override float? HeroesPace => isTaut && drawsSince == 0 && flewAt == 0 ? Strains : null;

    public override Vector3? PulledBy(SceneObject who) => flewAt == 0 && Time.Seconds > fallenUntil && (haulers.All.Contains(who) || strain > 0 && drawsSince == 0 && who == CharacterManager.Steered?.Object) ? Middle : null;

    public override SceneObject? Beckons => flewAt > 0 || Time.Seconds < fallenUntil ? null : goal;

    /// <summary>All who pull: that is the joke.</summary>
    public override IEnumerable<SceneObject> Company => flewAt > 0 ? [] : haulers.All;

    /// <summary>He flies up and comes down again: the picture stands still for it.</summary>
    public override (Vector3 Middle, float Far)? Circles => flewAt > 0 ? (Middle + outwards * (Lands / 2), Lands / 2) : null;

    /// <summary>A press beside the chain takes it.</summary>
    public override SceneObject? ToStrike => isHeld ? null : goal;

    /// <summary>From 0 to 1, how far they have pulled him.</summary>
    private float Strained => Math.Min(1, strain / PullSeconds);

    /// <summary>He gives link by link, with a jerk each.</summary>
    private float Given => Math.Min(1, MathF.Ceiling(strain / Crumbles) * Crumbles / PullSeconds);

    public override bool GivesSkillsBack => true;

    /// <summary>One heaves with it.</summary>
    public override bool TakesSkills => isHeld && drawsSince == 0 && flewAt == 0 && Time.Seconds > fallenUntil;

    public override bool TakesCalled => isHeld && flewAt == 0 && Time.Seconds > fallenUntil;

    /// <summary>Once he is out a good blow or two see him off: the pulling was his fight.</summary>
    protected override float ForBlows => GuestHealth.BeforeStand;

    /// <summary>He has come down on his head, and stays there, kicking: twice as long as the clip.</summary>
    protected override (string Clip, float Seconds, float Turns) InTheEnd => ("headlong", 6, 0.5f);

    public override void Begin()
    {
        base.Begin();
        outwards = HerosSide;
        Middle = Ground(Mind.MiddleOfFloor - outwards * Aside, 1, Mind.MiddleOfFloor);
        Mind.PutUp(Middle - Vector3.UnitY * Deep);
        Mind.Grow(Larger);
        ThirdCamera.Shake(2);
        FightSounds.Tell("quake", Guest);
        hole = Show("dug_hole", Middle, Larger);
        if (CharacterManager.IsSteered)
            ShowHisShip();
        goal = Goal(Middle + outwards * Lies);
        ring = ShowRing(goal.Position);
        haulers = new Haulers(Guest, Middle, outwards);
        haulers.All.AddRange(FriendsAtRest());

        calmSince = Time.Seconds;
    }

    /// <summary>What he is about in the end: she lies there, and stays.</summary>
    private void ShowHisShip()
    {
        var ship = Show("sleeping_ship", Beyond(ShipFar, -ShipAside), ShipSize);
        ship.LookAt(ship.Position - IntoPicture);
    }

    public override void Play()
    {
        if (flewAt > 0)
        {
            Fly();
            return;
        }

        Stand();
        if (CharacterManager.Steered is not { isDie: false } hero)
            return;
        haulers.All.Remove(hero.Object); // who pulled behind them pulls on for them
        if (!isHeld)
        {
            haulers.Stand(goal.Position, null);
            haulers.Span(null, goal.Position, haulers.All.Count > 0 ? 0 : Slack);
            if (Since > Reads && BattleUtil.ReachPos(hero.Object.Position, goal.Position, Takes) || Time.Seconds > calmSince + Patience)
                Take(hero);
            return;
        }

        var far = haulers.Hold(hero);
        if (Time.Seconds > fallenUntil)
            Pull(hero, far);
        BringCalled(hero);
        haulers.Stand(hero.Object.Position, hero, drawsSince > 0, Time.Seconds < fallenUntil);
        haulers.Span(hero, goal.Position, Slack * Math.Clamp((Long - far) / Long, 0, 1));
    }

    public override void End()
    {
        Dye(Hot, 0);
        Rolling.Dust(Middle);
        foreach (var thing in (SceneObject[])[goal, ring, hole])
            thing.Destroy();
        haulers.LetGo(hasLanded ? aside => Beyond(ShipFar - 0.5f, ShipAside + aside) : null); // beside his ship
        Mind.Move(hasLanded ? Middle + outwards * Lands : Middle);
        base.End();
    }

    /// <summary>With each jerk more of him is to be seen. He leans away from them, and trembles before he pulls.</summary>
    private void Stand()
    {
        rises = Maths.Lerp(rises, jerks * Deep / (Jerks + 1) + ComesOut * Given, Math.Min(1, 12 * Time.Delta));
        var jerk = jerkedAt > 0 ? Math.Min(1, (Time.Seconds - jerkedAt) / JerkSeconds) : 1;
        var drawn = drawsSince > 0 ? Math.Min(1, (Time.Seconds - drawsSince) / DrawSeconds) : 0;
        var heaved = jerk < 1 ? 0 : haulers.Heaved;
        haulers.DrawOut(rises - Deep + JerkHigh * MathF.Sin(MathF.PI * jerk), heaved);
        Mind.Roll(-outwards, jerk < 1 ? jerk : 0.05f * Strained - Bends * heaved + 0.07f * drawn + 0.012f * drawn * MathF.Sin(Since * 40) + 0.0001f);
        Dye(Hot, 0.5f * drawn);
    }

    private float DrawSeconds => Math.Min(LongestDraw, Draws - Sooner * jerks + Longer * Math.Max(0, Slips - 1));

    private void Take(CharacterState hero)
    {
        (isHeld, calmSince, ring.Active) = (true, Time.Seconds, false);
        HopTo(hero, goal.Position);
        FightSounds.Tell("haul", hero);
        FightWords.Say(hero.Object, TI18N.GetLang("Heave"), WordsSeconds);
    }

    private void Pull(CharacterState hero, float far)
    {
        goal.Position = Middle + outwards * (drawsSince > 0 ? Near : Lies + Leads);
        var reach = Long + Stretches * Strained;
        isTaut = far > Long - Slack / 2;
        if (far > reach)
        {
            hero.pm!.FastMove(-outwards * (far - reach), false);
            if (drawsSince == 0)
                Strain(hero);
        }

        hero.Object.FaceTo(Middle);
        if (drawsSince > 0)
            Repeat(hero.Object, "hauls", isQuick: true);

        if (StrikesAnew(hero) && drawsSince == 0 && hero.mCurSkillStatus >= SkillStatus.skill1)
            Heave(hero, far, Heaves);
        else if (FightTouch.PressedAt != pressedAt && drawsSince == 0 && haulers.Heaved > AsAllPull)
            Heave(hero, far, InTime);
        pressedAt = FightTouch.PressedAt;

        if (drawsSince > 0)
        {
            if (Time.Seconds > drawsSince + DrawSeconds)
                PullBack(hero, far);
        }
        else if (leap.Alive() is { IsFree: false })
        {
            // first he comes down
        }
        else if (far <= Long - Gives && Time.Seconds > calmSince + Patience)
        {
            LeapUp(hero);
        }
        else if (jerks == Jerks)
        {
            if (strain > PullSeconds)
                PopOut(hero);
        }
        else if (strain > PullSeconds || Time.Seconds > calmSince + Patience)
        {
            drawsSince = Time.Seconds;
            goal.Position = Middle + outwards * Near; // the way off the red leads there from its first moment on
            jerk = jerk.Alive() ?? goal.AddComponent<EffectBossWarn>();
            jerk.Init(AISkillHandler.GetNode(RedRing)!, Guest, Middle, DrawSeconds, size: new Vector2(Far, Long - Gives)); // beside him it isn't red
            Say("AnchorDraws", DrawSeconds);
            FightSounds.Tell("haul", Guest);
        }
    }

    /// <summary>Nobody pulls: beside him they all fall over, and whoever walks away from him to be safe is pulling.</summary>
    private void LeapUp(CharacterState hero)
    {
        leap = leap.Alive() ?? hole.AddComponent<EffectBossWarn>();
        leap.Init(AISkillHandler.GetNode(RedCircle)!, Guest, Middle, LeapsIn, size: new Vector2(Long - Gives), lands: mark =>
        {
            (calmSince, hasHeldOn) = (Time.Seconds, false);
            Rolling.Dust(Middle);
            ThirdCamera.Shake(2);
            if (!mark.Meets(hero))
                return;
            fallenUntil = Time.Seconds + HeapSeconds;
            Slip(hero);
            Topple(hero);
            Mind.Speak(heapWords[Slips % heapWords.Length], WordsSeconds);
        });
        Mind.CallLater(() => jerkedAt = Time.Seconds, LeapsIn - JerkSeconds);
        Say("AnchorIsBored", LeapsIn);
    }

    private void Strain(CharacterState hero)
    {
        strain += Time.Delta;
        if (Time.Seconds < crumbledAt + Crumbles)
            return;
        crumbledAt = Time.Seconds;
        CostPlainly(CrumbCosts);
        FightSounds.Tell("bump", Guest);
        ThirdCamera.Shake(1);
    }

    /// <summary>They drop in beyond him, and their blow has a piece of him come out, whoever is pulling just then.</summary>
    private void BringCalled(CharacterState hero)
    {
        if (!HasDroppedIn(hero, Middle + Vector3.Normalize(IntoPicture - outwards) * CalledFar))
            return;
        Mind.CallLater(() =>
        {
            if (IsOver || !TakesCalled)
                return;
            jerk.Alive()?.Cancel();
            leap.Alive()?.Cancel();
            if (jerks == Jerks)
                PopOut(hero);
            else
                PullBack(hero, 0);
        }, CalledStrikes);
    }

    private void Heave(CharacterState hero, float far, float worth)
    {
        strain += worth;
        var from = hero.Object.Position;
        hero.pm!.FastMove(outwards * Math.Max(0, Long - far), false);
        hero.HopFrom(from);
        FightWords.Say(hero.Object, TI18N.GetLang("Heave"), WordsSeconds / 2);
        FightSounds.Tell("haul", hero);
        Rolling.Dust(Middle);
        ThirdCamera.Shake(1);
    }

    /// <summary>With nobody at the other end he pulls himself out, also if he has only lost patience: who runs to him in time is always right.</summary>
    private void PullBack(CharacterState hero, float far)
    {
        (strain, drawsSince, calmSince) = (0, 0, Time.Seconds);
        Rolling.Dust(Middle);
        hasHeldOn = far > Long - Gives;
        if (hasHeldOn)
        {
            fallenUntil = Time.Seconds + HeapSeconds;
            Slip(hero);
            hero.pm!.FastMove(-outwards * (far / 2), false);
            Topple(hero);
            Mind.Speak(heapWords[Slips % heapWords.Length], WordsSeconds);
            return;
        }

        jerkedAt = Time.Seconds;
        Gain(Jerks + 1 - jerks);
        Mind.Speak(jerkWords[jerks++], WordsSeconds);
        ThirdCamera.Shake(jerks);
        FightSounds.Tell("shield-breaks", Guest);
        Fetch(hero);
    }

    /// <summary>First whoever is curious, and at last somebody very small.</summary>
    private void Fetch(CharacterState hero)
    {
        var one = haulers.Join(hero.Object.Position, jerks == Jerks);
        if (jerks == Jerks)
            Mind.CallLater(() => FightWords.Say(one.Alive(), TI18N.GetLang("Squeak"), WordsSeconds), 0.6f);
    }

    /// <summary>All who hold the chain fly up, and lie over each other.</summary>
    private void Topple(CharacterState hero)
    {
        hero.AddStatesOf(Thrown, Guest);
        haulers.Topple(HeapSeconds / 2);
    }

    private void PopOut(CharacterState hero)
    {
        flewAt = Time.Seconds;
        jerks++;
        Dye(Hot, 0);
        haulers.DropChain();
        Topple(hero);
        FightSounds.Tell("shield-breaks", Guest);
        FightSounds.Say("big-one");
        Bang.At(Middle, 4);
    }

    private void Fly()
    {
        var gone = Math.Min(1, (Time.Seconds - flewAt) / FlySeconds);
        Fling(Middle, Middle + outwards * Lands, High, Turns, gone);
        Guest.Object.LookAt(Guest.Object.Position + Vector3.Lerp(outwards, -IntoPicture, gone)); // he comes down with his face to us
        if (gone < 1 || hasLanded)
            return;
        hasLanded = true;
        Gain(1);
        Mind.Crash(5);
        Say("LetThemLift", 2 * WordsSeconds);
        Pose("headlong");
    }
}
