using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// He comes down on whoever pulled him out, with all his weight, and now he is stuck as nobody ever was: he, whom nobody may lift, asks for somebody to pull. Everybody comes, with each heave more of them, and at last he
/// pulls with them. Out he flies, beyond the picture, and nobody has let go: that is his end.
/// </summary>
internal sealed class DigsInOnceMore(Boss_AI mind, CharacterState guest, BossActNode act) : TakesHisStand(mind, guest, act)
{
    /// <summary>So much of him is in the ground, as a share of his height, and so much comes out with each heave. There are so many, and each takes so long.</summary>
    private const float Deep = 0.42f, HeaveSeconds = 0.9f;
    private const int Heaves = 4;

    /// <summary>So large he is for it. Where his chain ends, how long it is, and from where one takes it.</summary>
    private const float Larger = 1.5f, Lies = 2.1f, Long = 2.5f, Takes = 1, Leads = 2.6f, Slack = 0.6f, HoleSize = 1.5f;

    /// <summary>It is hard work. Who presses pulls so much more, and a skill is worth this. Whoever does nothing for so long has him come again.</summary>
    private const float Strains = 0.6f, Press = 0.3f, Skill = 0.8f, Patience = 9;

    /// <summary>He flies so high and so long, comes down on his feet so far before his hole, and bends so far to them before.</summary>
    private const float High = 9, FlySeconds = 1.9f, Lands = 0.9f, Turns = 2, Bends = 0.09f, Rises = 9, WordsSeconds = 2, Reads = 0.5f;

    private Haulers? haulers;
    private SceneObject goal = null!, ring = null!, hole = null!;
    private Vector3 outwards;
    private float tall, sunk, strain, calmSince, flewAt, pressedAt, left;
    private int heaves;
    private bool isHeld, isTaut, hasLanded;

    protected override bool IsDone => hasLanded;

    /// <summary>So much of his bar is for pulling him out, whatever he was struck with before.</summary>
    private const float ForHeaves = 0.13f;

    protected override bool IsForTheEnd => true;

    /// <summary>Each heave takes as much of it, and his landing twice that.</summary>
    public override float LeftByBlows => haulers == null ? MathF.Max(base.LeftByBlows, ForHeaves) : left;

    /// <summary>Only until he is stuck.</summary>
    public override bool IsThere => haulers == null;

    protected override string? Tip => haulers == null ? base.Tip : flewAt > 0 ? "" : isHeld ? "TurnAllPull" : "TurnTakeChain";

    public override (float Done, int All) Progress => isHeld ? (heaves, Heaves) : default;

    public override bool IsFelt => haulers != null;

    public override bool ShowsFace => haulers == null && base.ShowsFace;

    public override float? HeroesPace => isTaut && flewAt == 0 ? Strains : null;

    public override Vector3? PulledBy(SceneObject who) => haulers != null && flewAt == 0 && (haulers.All.Contains(who) || isTaut && who == CharacterManager.Steered?.Object) ? Middle : null;

    public override SceneObject? Beckons => haulers == null || flewAt > 0 ? null : goal;

    public override IEnumerable<SceneObject> Company => haulers == null || flewAt > 0 ? [] : haulers.All;

    /// <summary>He comes back to where he was: the picture waits for him.</summary>
    public override (Vector3 Middle, float Far)? Circles => flewAt > 0 ? (Middle + outwards * (Lands / 2), Lands / 2) : null;

    public override SceneObject? ToStrike => haulers == null || isHeld ? null : goal;

    public override bool TakesSkills => isHeld && flewAt == 0;

    public override bool GivesSkillsBack => haulers != null;

    internal override bool IsHisEnd => flewAt > 0;

    public override void Play()
    {
        if (haulers == null && !HasShownAll)
            base.Play();
        else if (CharacterManager.Steered is not { isDie: false } hero)
            return;
        else if (haulers == null)
            Stick();
        else if (flewAt > 0)
            Fly();
        else
            PullAt(haulers, hero);
    }

    protected override void GiveAll()
    {
        if (CharacterManager.Steered is { } hero)
            Mind.GoContent(hero);
    }

    public override void End()
    {
        GetOut();
        base.End();
    }

    private void Stick()
    {
        Mind.Fizzle();
        Middle = Ground(Guest.Object.Position, 1, Mind.MiddleOfFloor);
        var right = Maths.RightOf(IntoPicture);
        outwards = Vector3.Dot(Mind.MiddleOfFloor - Middle, right) < 0 ? -right : right; // there is room for all of them
        Mind.Grow(Larger);
        (tall, calmSince, pressedAt, sunk, left) = (ThirdCamera.HeightOf(Guest.Object), Time.Seconds, FightTouch.PressedAt, 0, Guest.hpPercent);
        (Guest.Invincible, Guest.Invisible) = (true, true);
        Mind.PutUp(Middle);
        hole = Show("dug_hole", Middle, HoleSize);
        goal = Goal(Middle + outwards * Lies);
        ring = ShowRing(goal.Position);
        haulers = new Haulers(Guest, Middle, outwards);
        haulers.All.AddRange(FriendsAtRest());

        haulers.CallBack();
        Bang.At(Middle, 4);
        FightSounds.Tell("quake", Guest);
        Say("AnchorStuck", 2 * WordsSeconds);
    }

    private void PullAt(Haulers all, CharacterState hero)
    {
        sunk = Maths.Lerp(sunk, Deep * tall * (1 - (heaves + Math.Min(1, strain / HeaveSeconds)) / (Heaves + 1)), Math.Min(1, Rises * Time.Delta));
        all.DrawOut(-sunk, all.Heaved);
        Mind.Roll(-outwards, 0.0001f - Bends * all.Heaved);
        all.All.Remove(hero.Object);
        if (!isHeld)
        {
            all.Stand(goal.Position, null);
            all.Span(null, goal.Position, all.All.Count > 0 ? 0 : Slack);
            if (Time.Seconds > calmSince + Reads && BattleUtil.ReachPos(hero.Object.Position, goal.Position, Takes))
                Take(hero);
        }
        else
        {
            var far = all.Hold(hero);
            Pull(hero, far);
            all.Stand(hero.Object.Position, hero);
            all.Span(hero, goal.Position, Slack * Math.Clamp((Long - far) / Long, 0, 1));
        }

        if (flewAt == 0 && Time.Seconds > calmSince + Patience)
        {
            GetOut();
            ComeAgain();
        }
    }

    private void Take(CharacterState hero)
    {
        (isHeld, ring.Active, calmSince) = (true, false, Time.Seconds);
        goal.Position = Middle + outwards * (Lies + Leads);
        HopTo(hero, Middle + outwards * Lies);
        FightSounds.Tell("haul", hero);
        FightWords.Say(hero.Object, TI18N.GetLang("Heave"), WordsSeconds);
    }

    private void Pull(CharacterState hero, float far)
    {
        isTaut = far > Long - Slack / 2;
        hero.Object.FaceTo(Middle);
        var before = strain;
        if (far > Long)
        {
            hero.pm!.FastMove(-outwards * (far - Long), false);
            strain += Time.Delta;
        }

        if (StrikesAnew(hero) && hero.mCurSkillStatus >= SkillStatus.skill1)
            strain += Skill;
        else if (FightTouch.PressedAt != pressedAt)
            strain += Press;
        pressedAt = FightTouch.PressedAt;
        if (strain > before)
            calmSince = Time.Seconds;
        if (strain > HeaveSeconds)
            Heave(hero);
    }

    /// <summary>A piece of him is out, and more take hold.</summary>
    private void Heave(CharacterState hero)
    {
        strain = 0;
        var worth = Guest.hpPercent / (Heaves + 2 - heaves++);
        left = Guest.hpPercent - worth;
        CostPlainly(worth);
        Rolling.Dust(Middle);
        ThirdCamera.Shake(heaves);
        FightSounds.Tell("shield-breaks", Guest);
        if (heaves == Heaves)
        {
            PopOut(hero);
            return;
        }

        haulers!.Join(hero.Object.Position);
        if (heaves == Heaves - 1)
            Say("AnchorHelps", WordsSeconds);
    }

    private void PopOut(CharacterState hero)
    {
        flewAt = Time.Seconds;
        haulers!.DropChain();
        haulers.Topple(FlySeconds / 2);
        hero.AddStatesOf(Thrown, Guest);
        FightSounds.Say("big-one");
        Bang.At(Middle, 5);
    }

    private void Fly()
    {
        var gone = Math.Min(1, (Time.Seconds - flewAt) / FlySeconds);
        Fling(Middle, Middle + outwards * Lands, High, Turns, gone);
        Guest.Object.LookAt(Guest.Object.Position + Vector3.Lerp(outwards, -IntoPicture, gone));
        if (gone < 1 || hasLanded)
            return;
        hasLanded = true;
        Mind.Crash(5);
    }

    /// <summary>Nothing of it is left over.</summary>
    private void GetOut()
    {
        if (haulers == null)
            return;
        haulers.LetGo(hasLanded ? aside => Beyond(3.1f, 1.1f + aside) : null);
        foreach (var thing in (SceneObject[])[goal, ring, hole])
            thing.Destroy();
        ComeBack();
        Mind.Roll(Vector3.UnitZ, 0);
        Mind.Move(hasLanded ? Middle + outwards * Lands : Middle);
        (Guest.Invincible, Guest.Invisible) = (false, false);
        (haulers, isHeld, isTaut, strain, heaves) = (null, false, false, 0, 0);
    }
}
