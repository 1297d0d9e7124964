using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>They have made peace, and all pull at one end. The other end they throw to whoever steers, and heave. Whoever runs at them or strikes has let go, and off they fly.</summary>
internal sealed class PullsAtTheHero : CrowdAct
{
    /// <summary>They stand in two files, so far apart, and one behind the other.</summary>
    private const float Tall = 1.7f, Aside = 0.65f, Behind = 1;

    /// <summary>To whoever is so near the rope flies, in so long. Then one sees them pull for a moment.</summary>
    private const float Near = 5.2f, Throws = 0.5f, Shows = 1.1f;

    /// <summary>So much nearer, and there is nothing to pull at.</summary>
    private const float Slackens = 1.1f;

    /// <summary>They lean back so far, as shares of a turn, and heave so quickly.</summary>
    private const float Leans = 0.075f, Heaves = 0.035f, Pace = 5, Sways = 0.22f;

    private const float Next = 0.12f, Ends = 2, Backwards = 0.35f, Slack = 0.05f, Loose = 0.9f, High = 1.6f, HeaveEvery = 2.2f, Before = 1.5f;
    private const int Stretches = 12;

    private Tether rope = null!;
    private SceneObject end = null!;
    private Vector3 middle, ahead;
    private float far, thrownAt = float.MaxValue;

    protected override SceneObject? Goal => Beside(Crowd[0]);

    protected override string Tip => "RunAtThem";

    protected override int Least => 3;

    public override int AtMost => 6;

    private float Thrown => Time.Seconds - thrownAt;

    private bool IsCaught => Thrown > Throws;

    protected override void Begin()
    {
        (middle, ahead) = (Middle, Ahead);
        Grow(Crowd, Tall);
        WearColours();
        rope = new Tether(SceneBaseManager.instance!.Object, "tug_rope", Stretches);
        end = Mark(middle);
    }

    protected override void Play(CharacterState hero)
    {
        if (thrownAt == float.MaxValue && BattleUtil.ReachPos(hero.Object.Position, middle, Near))
        {
            thrownAt = Time.Seconds;
            Say(Crowd[^1], "CatchTheEnd", 1.4f);
        }

        var heave = IsCaught ? MathF.Sin(Time.Seconds * Pace) : 0;
        var files = Maths.RightOf(ahead);
        var rows = (Crowd.Count + 1) / 2;
        for (var n = 0; n < Crowd.Count; n++)
        {
            Station(Crowd[n], middle + ahead * ((n / 2 - (rows - 1) / 2f) * Behind + Sways * heave) + files * (n % 2 == 0 ? Aside : -Aside));
            Crowd[n].pm?.RotateTo(hero.Object.Position);
            Lean(Crowd[n], ahead, IsCaught ? Leans + Heaves * heave : 0);
        }

        var from = HandsOf(Crowd[0]);
        var ground = middle - ahead * (rows * Behind / 2 + Before);
        end.Position = IsCaught ? HandsOf(hero) : Thrown > 0 ? Maths.Arc(ground, HandsOf(hero), High, Thrown / Throws) : ground;
        rope.Span(from, end.Position, IsCaught ? Slack : Loose, middle.Y);
        if (!IsCaught)
            return;
        var gap = BattleUtil.V3ToV2Dis(hero.Object.Position, middle);
        far = Math.Max(far, gap);
        if (Thrown > Throws + Shows && gap < far - Slackens)
        {
            FallOver(hero);
            return;
        }

        if (!Speaks(HeaveEvery))
            return;
        FightSounds.Tell("haul", Crowd[0]);
        Say(Crowd[0], "HeaveTogether", HeaveEvery * 0.7f);
    }

    protected override void Struck(CharacterState one, CharacterState hero)
    {
        if (Thrown > Throws + Shows)
            FallOver(hero);
    }

    protected override void OnEnd()
    {
        foreach (var one in Crowd)
            Lean(one, ahead, 0);
        rope?.LetGo();
    }

    /// <summary>All that they have pulled with throws them off to both sides.</summary>
    private void FallOver(CharacterState hero)
    {
        var (falling, files) = (Crowd.ToArray(), Maths.RightOf(ahead));
        Decide(falling.Length * Next + Ends);
        rope.Span(middle, middle - ahead * Before, Loose, middle.Y);
        ThirdCamera.instance.Alive()?.DoShake(1);
        for (var n = 0; n < falling.Length; n++)
        {
            var (one, way) = (falling[n], files * (n % 2 == 0 ? 1 : -1) + ahead * Backwards);
            one.CallLater(() => SendOff(one, hero, way), n * Next);
        }

        Say(falling[^1], "YouLetGo", 2);
    }
}
