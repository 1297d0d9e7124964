using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>He goes wherever the player's hero went two seconds ago, in their very footprints. Who stands still has him on their heels; who turns round in time comes up behind him.</summary>
internal sealed class IsLate(Boss_AI mind, CharacterState guest, BossActNode act) : Riddle(mind, guest, act)
{
    /// <summary>So much later he is where the hero was.</summary>
    private const float Late = 2;

    /// <summary>For so long one only sees what he does: the arrow leads round his floor, so far from its middle, and so many degrees ahead.</summary>
    private const float Follows = 5, Wide = 2.3f, AheadOf = 55;

    /// <summary>So close behind him one has caught up; so close he has caught up with who didn't move, which costs so much of what they have left and throws them so far.</summary>
    private const float Behind = 1.8f, OnHeels = 0.45f, Costs = 0.1f, Shove = 1.3f, BumpSeconds = 2;

    private const float Step = 0.6f, OverFloor = 0.05f, PrintSize = 1.3f, AtBack = 0.8f, Aside = 0.9f;

    private const float FrightSeconds = 0.9f, High = 1.2f, Falls = 0.5f, Turns = 1.25f, OnHisFace = 0.25f, LiesSeconds = 5, WordsSeconds = 1.8f;

    private readonly Queue<(Vector3 Place, float At)> trail = [];
    private readonly Queue<(SceneObject Print, float At)> prints = [];
    private SceneObject goal = null!;
    private Vector3 from, last, ahead = Vector3.UnitZ;
    private float caughtAt, bumpedAt = float.MinValue;

    protected override string? Tip => Since < Follows ? null : "TurnIsLate";

    public override SceneObject? Beckons => caughtAt > 0 ? null : goal;

    protected override float Waits => 18;

    protected override bool IsDone => caughtAt > 0 && Time.Seconds > caughtAt + FrightSeconds;

    public override void Begin()
    {
        base.Begin();
        (from, Middle) = (Guest.Object.Position, Mind.MiddleOfFloor);
        Mind.PutUp(from);
        goal = Goal(from);
        last = CharacterManager.Steered?.Object.Position ?? from;
    }

    public override void Play()
    {
        if (caughtAt > 0)
        {
            Fling(from, from + ahead * Falls, High, Turns, Math.Min(1, (Time.Seconds - caughtAt) / FrightSeconds));
            return;
        }

        if (CharacterManager.Steered is not { isDie: false } hero)
            return;
        var here = hero.Object.Position;
        Leave(here);
        Follow();
        var way = BattleUtil.Flat(here - Guest.Object.Position);
        var isBehind = Vector3.Dot(way, ahead) < 0;
        var back = Guest.Object.Position - ahead * AtBack;
        goal.Position = isBehind ? back : back + Maths.RightOf(ahead) * (Vector3.Dot(way, Maths.RightOf(ahead)) < 0 ? -Aside : Aside); // round him
        if (Since < Follows)
        {
            goal.Position = Around(Maths.Bearing(BattleUtil.Flat(here - Middle)) + AheadOf, Wide);
            return;
        }

        if (isBehind && way.Length() < Behind)
            Surprise(hero);
        else if (way.Length() < OnHeels && Time.Seconds > bumpedAt + BumpSeconds)
            Bump(hero);
    }

    public override void End()
    {
        base.End();
        goal.Destroy();
        foreach (var (print, _) in prints)
            print.Destroy();
        Mind.Move(Ground(Guest.Object.Position, 2, Middle));
        if (IsDone)
            Mind.Outwit(null, LiesSeconds, ahead, OnHisFace);
        else
            Boast("StillYesterday", WordsSeconds);
    }

    /// <summary>One sees where he will come.</summary>
    private void Leave(Vector3 here)
    {
        trail.Enqueue((here, Time.Seconds));
        var step = BattleUtil.Flat(here - last);
        if (step.Length() < Step)
            return;
        var print = Show("boot_print", here + Vector3.UnitY * OverFloor, PrintSize);
        print.Angles = new Vector3(0, Maths.Bearing(step), 0);
        prints.Enqueue((print, Time.Seconds));
        last = here;
    }

    private void Follow()
    {
        var then = Time.Seconds - Late;
        while (trail.Count > 1 && trail.Peek().At < then)
            trail.Dequeue();
        while (prints.TryPeek(out var old) && old.At < then)
            prints.Dequeue().Print.Destroy();
        var (place, now) = (trail.Peek().Place, Guest.Object.Position);
        var next = Since < Late ? Vector3.Lerp(from, place, Maths.Smooth(Since / Late)) : place;
        var step = BattleUtil.Flat(next - now);
        Guest.Object.Position = next;
        if (step.Length() < 0.001f)
            return;
        ahead = Vector3.Normalize(Vector3.Lerp(ahead, Vector3.Normalize(step), Math.Min(1, 10 * Time.Delta)));
        Guest.Object.LookAt(next + ahead);
    }

    private void Surprise(CharacterState hero)
    {
        (caughtAt, from) = (Time.Seconds, Guest.Object.Position);
        Mind.Hush();
        FightWords.Say(hero.Object, TI18N.GetLang("Boo"), WordsSeconds);
        Say("CaughtUp", 2 * WordsSeconds);
        FightSounds.Say("big-one");
        ThirdCamera.Shake(2);
    }

    private void Bump(CharacterState hero)
    {
        bumpedAt = Time.Seconds;
        hero.pm!.FastMove(ahead * Shove, false);
        Hurt(hero, hero.currentHp * Costs);
        FightSounds.Tell("bowled", hero);
        Say("YesterdayBump", WordsSeconds);
    }
}
