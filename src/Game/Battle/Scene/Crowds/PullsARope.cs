using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Two sides pull at one rope. Whoever strikes somebody on one side has them all let go, and the others fly into the sea.</summary>
internal sealed class PullsARope : CrowdAct
{
    /// <summary>From the middle to the first, and from one to the next; how far they pull to and fro, and how quickly.</summary>
    private const float Tall = 1.6f, First = 1.5f, Gap = 0.85f, Sway = 0.3f, Pace = 3;

    /// <summary>Whoever gains lies nearly on the ground, as a share of a turn.</summary>
    private const float LeansBack = 0.045f;

    /// <summary>They stand on both sides of a hatch, right before whoever comes.</summary>
    private const float Before = 2.5f;

    private const int Stretches = 10;

    /// <summary>They fly one after another.</summary>
    private const float Next = 0.16f, Ends = 0.7f;

    private const float Slack = 0.05f, HeaveEvery = 2.4f, FlagSize = 1.5f;

    private Tether rope = null!;
    private SceneObject flag = null!, goal = null!;
    private Vector3 middle, way;

    protected override SceneObject Goal => goal;

    protected override float Reads => 1.3f;

    protected override string Tip => "HitOneEnd";

    /// <summary>The heavier ones pull to the right.</summary>
    private IEnumerable<CharacterState> Left => Crowd.Where((_, n) => n % 2 == 0);

    private IEnumerable<CharacterState> Right => Crowd.Where((_, n) => n % 2 == 1);

    protected override void Begin()
    {
        Grow(Crowd, Tall);
        WearColours();
        (middle, way) = (Middle - Ahead * Before, Maths.RightOf(Ahead));
        rope = new Tether(SceneBaseManager.instance!.Object, "tug_rope", Stretches);
        (flag, goal) = (Show("tug_flag", middle, FlagSize), Mark(middle));
        Stand(Put);
    }

    protected override void Play(CharacterState hero)
    {
        if (!Left.Any() || !Right.Any())
        {
            End();
            return;
        }

        var pulled = Stand(Station);
        foreach (var one in Crowd)
        {
            one.pm?.RotateTo(middle + pulled);
            Lean(one, BattleUtil.Flat(one.Object.Position - middle), LeansBack * (1 + Vector3.Dot(Vector3.Normalize(BattleUtil.Flat(one.Object.Position - middle)), pulled) / Sway));
        }

        var (from, to) = (Left.Last(), Right.Last());
        rope.Span(HandsOf(from), HandsOf(to), Slack, middle.Y);
        flag.Position = (HandsOf(Left.First()) + HandsOf(Right.First())) / 2;
        goal.Position = Left.First().Object.Position;
        if (!Speaks(HeaveEvery))
            return;
        FightSounds.Tell("haul", from);
        Say(Spoken % 2 == 0 ? from : to, Spoken % 2 == 0 ? "HeaveLeft" : "HeaveRight", HeaveEvery / 2);
    }

    protected override void Struck(CharacterState one, CharacterState hero)
    {
        var others = (Left.Contains(one) ? Right : Left).ToArray();
        Decide(others.Length * Next + Ends); // the picture stays with those who fly
        ThirdCamera.instance.Alive()?.DoShake(1);
        foreach (var friend in Crowd)
            Lean(friend, way, 0);
        rope.LetGo();
        foreach (var (n, other) in others.Index())
            other.CallLater(() => SendOff(other, hero, other.Object.Position - middle), n * Next);
        foreach (var friend in Crowd.Except(others))
            Rolling.Startle(friend);
        Say(one, "LetGoOfTheRope", 2.5f);
    }

    protected override void OnEnd()
    {
        foreach (var one in Crowd)
            Lean(one, way, 0);
        rope?.LetGo();
    }

    /// <summary>Now one side gains, now the other.</summary>
    private Vector3 Stand(Action<CharacterState, Vector3> at)
    {
        var pulled = way * (Sway * MathF.Sin(Time.Seconds * Pace));
        for (var n = 0; n < Crowd.Count; n++)
            at(Crowd[n], middle + pulled + way * ((n % 2 == 0 ? -1 : 1) * (First + n / 2 * Gap)));
        return pulled;
    }
}
