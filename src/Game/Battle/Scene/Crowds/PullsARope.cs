using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Two sides pull at one rope. Whoever strikes somebody on one side has them all let go, and the others fly into the sea. Whoever is left has the rope then, and finds somebody who has to skip.</summary>
/// <param name="guest">Or at somebody whom they take for one: it is the guest of the level, and he has long sleeves.</param>
internal sealed partial class PullsARope(string? guest = null) : CrowdAct
{
    /// <summary>From the middle to the first, and from one to the next; how far they pull to and fro, and how quickly.</summary>
    private const float Tall = 1.6f, First = 1.5f, Gap = 0.85f, Sway = 0.3f, Pace = 3;

    /// <summary>Whoever gains lies nearly on the ground, as a share of a turn.</summary>
    private const float LeansBack = 0.045f;

    /// <summary>They stand on both sides of a hatch, right before whoever comes.</summary>
    private const float Before = 2.5f;

    private const int Stretches = 10;

    /// <summary>They fly one after another, and one looks after them: so far to their side.</summary>
    private const float Next = 0.25f, Ends = 1.2f, Aside = 2;

    private const float Slack = 0.05f, HeaveEvery = 2.4f, FlagSize = 1.5f;

    /// <summary>He is so large, hangs so high, and holds out his sleeves as he does at that moment of his entrance. Once they have let go he sits there for a moment, and is off.</summary>
    private const string Enters = "enters";
    private const float GuestsSize = 1.25f, Hangs = 0.25f, ArmsOut = 1.7f, ArmsPull = 0.35f, Sits = 1.8f;

    private Tether rope = null!;
    private Tether? otherRope;
    private SceneObject flag = null!, goal = null!;
    private Vector3 middle, way, fliesTo;

    public override Vector3 Place => base.Place + fliesTo;

    protected override SceneObject? Goal => AreBack ? null : goal;

    protected override float Reads => 1.3f;

    protected override string Tip => AreBack ? "TurnStepAside" : "HitOneEnd";

    public override float Lingers => guest == null ? 0 : 1.6f;

    public override float RoomAbove => guest == null ? base.RoomAbove : 2.3f;

    public override int AtMost => guest == null ? int.MaxValue : 4;

    /// <summary>The heavier ones pull to the right.</summary>
    private IEnumerable<CharacterState> Left => Crowd.Where((_, n) => n % 2 == 0);

    private IEnumerable<CharacterState> Right => Crowd.Where((_, n) => n % 2 == 1);

    protected override void Begin()
    {
        Grow(Crowd, Tall);
        WearColours();
        (middle, way) = guest == null ? (Middle - Ahead * Before, Maths.RightOf(Ahead)) : Across(Middle);
        rope = new Tether(SceneBaseManager.instance!.Object, "tug_rope", Stretches);
        (flag, goal) = (guest == null ? Show("tug_flag", middle, FlagSize) : ShowGuest(guest, middle, GuestsSize), Mark(middle));
        if (guest != null)
        {
            flag.LookAt(middle + Vector3.Cross(Vector3.UnitY, way)); // with a sleeve to each side, and his face to whoever comes
            otherRope = new Tether(SceneBaseManager.instance!.Object, "tug_rope", Stretches / 2);
        }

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
            one.GetComponent<ModelRenderer>().Alive()?.Keep("pulls");
            one.Lean(BattleUtil.Flat(one.Object.Position - middle), LeansBack * (1 + Vector3.Dot(Vector3.Normalize(BattleUtil.Flat(one.Object.Position - middle)), pulled) / Sway));
        }

        var (from, to) = (Left.Last(), Right.Last());
        if (guest == null)
        {
            rope.Span(Tether.InHands(from.Object), Tether.InHands(to.Object), Slack, middle.Y);
            flag.Position = (Tether.InHands(Left.First().Object)() + Tether.InHands(Right.First().Object)()) / 2;
        }
        else
        {
            Stretch(middle + pulled, from, to);
        }

        goal.Position = (hero.attackTarget.Alive() is { } aimed && Crowd.Contains(aimed) ? aimed : Left.First()).Object.Position;
        if (!Speaks(HeaveEvery))
            return;
        FightSounds.Tell("haul", from);
        Say(Spoken % 2 == 0 ? from : to, Spoken % 2 == 0 ? "HeaveLeft" : "HeaveRight", HeaveEvery / 2);
    }

    protected override void Struck(CharacterState one, CharacterState hero)
    {
        var others = (Left.Contains(one) ? Right : Left).ToArray();
        fliesTo = way * (Left.Contains(one) ? Aside : -Aside);
        Decide(others.Length * Next + Ends); // the picture stays with those who fly
        ThirdCamera.Shake(1);
        foreach (var friend in Crowd)
            Rest(friend);
        DropRopes();
        foreach (var (n, other) in others.Index())
            other.CallLater(() => SendOff(other, hero, other.Object.Position - middle), n * Next);
        foreach (var friend in Crowd.Except(others))
            Rolling.Startle(friend);
        if (guest == null)
        {
            Say(one, "LetGoOfTheRope", 2.5f);
            return;
        }

        flag.Position = middle;
        flag.GetComponent<ModelRenderer>()!.Staged = null;
        Rolling.Dust(middle);
        FightSounds.Tell("spring", one);
        FightWords.Say(flag, TI18N.GetLang("IsNoRope"), 3);
        LetRunAhead(flag, Sits);
    }

    /// <summary>Each side has one of his sleeves.</summary>
    private void Stretch(Vector3 place, CharacterState from, CharacterState to)
    {
        rope.Span(Tether.InHands(from.Object), () => Sleeve(-way), Slack, middle.Y);
        otherRope!.Span(() => Sleeve(way), Tether.InHands(to.Object), Slack, middle.Y);
        flag.Position = place + Vector3.UnitY * Hangs;
        var looks = flag.GetComponent<ModelRenderer>()!;
        if (looks.Model.Alive()?.Clip(Enters) is { } clip)
            looks.Staged = (clip, ArmsOut + ArmsPull * MathF.Sin(Time.Seconds * Pace));
    }

    private Vector3 Sleeve(Vector3 side) => new[] { Tether.On(flag, Bone.HandR)(), Tether.On(flag, Bone.HandL)() }.MaxBy(hand => Vector3.Dot(hand, side));

    protected override void OnEnd()
    {
        foreach (var one in Crowd)
        {
            Rest(one);
            one.Invincible = false;
        }

        DropRopes();
        skips?.LetGo();
    }

    /// <summary>The middle of the ground there, from one side of the picture to the other.</summary>
    private static (Vector3 Middle, Vector3 Way) Across(Vector3 place)
    {
        const float far = 6;
        var right = Maths.RightOf(ThirdCamera.Into);
        return ((Edge(right) + Edge(-right)) / 2, right);

        Vector3 Edge(Vector3 side) => Navigation.Ray(place, place + side * far, out var edge) ? edge.Position : place + side * far;
    }

    private void Rest(CharacterState one)
    {
        one.Lean(way, 0);
        one.GetComponent<ModelRenderer>().Alive()?.StopActing("pulls");
    }

    private void DropRopes()
    {
        rope?.LetGo();
        otherRope?.LetGo();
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
