using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// He is tied up already, and nobody can tie him twice. But a bow has an end: whoever takes it and runs has him whirl like a top and come undone, from size XL to an S.
/// </summary>
internal sealed class ComesUndone(Boss_AI mind, CharacterState guest, BossActNode act) : Riddle(mind, guest, act)
{
    private const int Sizes = 3, Stretches = 8;

    /// <summary>So far one runs for each size, and with each metre he turns so far. In the end so much is left of him. One pull is enough for all of it.</summary>
    private const float ForSize = 1.6f, Whirls = 420, Left = 0.52f;

    /// <summary>Where the end of his bow lies, how close one has to come, how long it is at first and in the end, and how far ahead the arrow leads.</summary>
    private const float Lies = 1.7f, Near = 0.75f, Short = 3.4f, Long = 5.2f, AheadOf = 45;

    /// <summary>What he was made of piles up around his feet: each loop is so much smaller than the one below it, and so high.</summary>
    private const float Loop = 1.9f, Smaller = 0.45f, Flat = 0.8f, Layer = 0.13f;

    private const float FlySeconds = 0.9f, High = 1.5f, Lands = 1.5f, Turns = 2, LiesSeconds = 5;
    private const float Slack = 0.35f, Hands = 0.45f, Belly = 0.4f, WordsSeconds = 1.8f, Reads = 0.8f, Quick = 1.4f;

    private readonly List<SceneObject> coils = [.. mind.Left], loops = [];
    private readonly Vector3 size = guest.Object.LocalScale;
    private SceneObject goal = null!, ring = null!;
    private Tether thread = null!;
    private Vector3 last, outwards;
    private float run, whirled, flewAt;
    private bool isHeld;

    protected override string? Tip => "TurnComesUndone";

    public override (float Done, int All) Progress => (run / (Sizes * ForSize), 1);

    public override bool LooksAway => true;

    protected override float Waits => 17;

    protected override bool IsDone => flewAt > 0 && Time.Seconds > flewAt + FlySeconds;

    public override SceneObject? Beckons => flewAt > 0 ? null : goal;

    public override float? HeroesPace => isHeld ? Quick : null;

    public override void Begin()
    {
        base.Begin();
        Middle = Mind.MiddleOfFloor;
        outwards = HerosSide;
        Mind.PutUp(Middle);
        Guest.Object.LookAt(Middle - IntoPicture);
        whirled = Guest.Object.Angles.Y;
        goal = Goal(Middle + outwards * Lies);
        ring = ShowRing(goal.Position);
        thread = new Tether(Guest.Object.Parent!, "yarn_thread", Stretches);
    }

    public override void Play()
    {
        if (flewAt > 0)
        {
            Fling(Middle, Middle + outwards * Lands, High, Turns, Math.Min(1, (Time.Seconds - flewAt) / FlySeconds));
            return;
        }

        StandBack();
        if (Guest.GetComponent<ModelRenderer>() is { IsActing: false } body)
            body.Act("tied");
        if (CharacterManager.Steered is not { isDie: false } hero)
            return;
        var here = hero.Object.Position;
        if (isHeld)
            Pull(hero);
        else if (Since > Reads && BattleUtil.ReachPos(here, ring.Position, Near))
            Take(hero);
        thread.Span(Middle + Vector3.UnitY * (ThirdCamera.HeightOf(Guest.Object) * Belly), isHeld ? here + Vector3.UnitY * Hands : ring.Position, Slack, Middle.Y);
    }

    public override void End()
    {
        base.End();
        ComeBack();
        goal.Destroy();
        ring.Destroy();
        thread.LetGo();
        coils.ForEach(static coil => coil.Alive()?.Destroy());
        if (!IsDone)
        {
            Tidy();
            Guest.Object.LocalScale = size;
            Mind.Move(Middle);
            Boast("StillInOnePiece", WordsSeconds);
            return;
        }

        Mind.Move(Middle + outwards * Lands);
        Mind.Grow(Left, stays: true);
        Say("SizeSmall", 2 * WordsSeconds);
        Mind.Outwit(null, LiesSeconds);
        Mind.AfterRest(Tidy);
    }

    private void Take(CharacterState hero)
    {
        (isHeld, last) = (true, hero.Object.Position);
        ring.Active = false;
        FightSounds.Tell("haul", hero);
        Say("NotTheBow", WordsSeconds);
    }

    /// <summary>Wherever one runs with it, there is less of him with each step.</summary>
    private void Pull(CharacterState hero)
    {
        var step = Between(hero.Object.Position, last);
        last = hero.Object.Position;
        run += step;
        whirled += step * Whirls;
        var gone = Math.Min(1, run / (Sizes * ForSize));
        Guest.Object.Angles = new Vector3(0, whirled, 0);
        Guest.Object.LocalScale = size * Maths.Lerp(1, Left, gone);
        var off = BattleUtil.Flat(last - Middle);
        var far = off.Length();
        outwards = far > 0.1f ? off / far : outwards;
        if (Maths.Lerp(Short, Long, gone) is var length && far > length)
            hero.pm!.FastMove(-outwards * (far - length), false);
        goal.Position = Middle + Vector3.Transform(outwards * (length - Near / 2), Maths.Turn(AheadOf, Vector3.UnitY));
        if (run > ForSize * (loops.Count + 1))
            Lose();
    }

    /// <summary>One size less.</summary>
    private void Lose()
    {
        var loop = Show("yarn_coil", Middle + Vector3.UnitY * (Layer * loops.Count));
        loop.LocalScale = new Vector3(Loop - Smaller * loops.Count, Flat, Loop - Smaller * loops.Count);
        loops.Add(loop);
        if (coils.Count > 0)
        {
            coils[^1].Alive()?.Destroy();
            coils.RemoveAt(coils.Count - 1);
        }

        FightSounds.Tell("haul", Guest);
        ThirdCamera.instance.Alive()?.DoShake(loops.Count);
        if (loops.Count < Sizes)
        {
            Say("SizeLess" + loops.Count, WordsSeconds);
            return;
        }

        flewAt = Time.Seconds;
        FightSounds.Say("big-one");
    }

    private void Tidy() => loops.ForEach(static loop => loop.Alive()?.Destroy());
}
