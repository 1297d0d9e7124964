using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>They hold on to each other, and together hardly feel a blow. The one at the end is very small: whoever strikes that one has it fly into the sea, and since nobody lets go, all go after it. Only the last link stays where it is: that is the guest of the level.</summary>
internal sealed class HoldsHands : CrowdAct
{
    private const int Stretches = 8;
    private const float Gap = 1.35f, Slack = 0.35f;

    private const float Tiny = 0.85f, Bears = 0.2f, Shivers = 0.05f, ShiverPace = 40, ProudEvery = 5;

    /// <summary>Each is pulled along after so long, and the last holds on for longer.</summary>
    private const float Next = 0.4f, HoldsOn = 1.3f, FliesHigh = 2.2f, Ends = 2.2f;

    /// <summary>The others are so much larger than the small one. He is that large, and looks for a hand before he is off.</summary>
    private const string Guest = "gw_012";
    private const float Huge = 2.6f, GuestsSize = 1.6f, Behind = 1.9f, Stays = 2;

    /// <summary>First the chain is taut for so long. Then the others are dragged along their row, and past whoever has done that: so wide the ground is red, so far beyond the small one, and so much it costs.</summary>
    private const float Taut = 1.3f, DragWide = 1.15f, DragsOn = 1.2f, DragCosts = 0.28f;

    private static readonly Vector3 Gold = new(1, 0.8f, 0.2f);

    private readonly List<Tether> chains = [];
    private CharacterState[] row = [];
    private Func<Vector3>[] hands = [];
    private Vector3 middle, way;
    private float size;
    private SceneObject guest = null!;
    private bool isAlone;

    protected override SceneObject? Goal => row[0].Alive()?.Object;

    public override float RoomAbove => 2.4f;

    public override int AtMost => 4;

    public override float Lingers => 2;

    protected override string Tip => "WeakestLink";

    protected override float Patience => 6;

    protected override void Begin()
    {
        var half = (Crowd.Count - 1) / 2f * Gap;
        Grow(Crowd.Skip(1), Huge);
        (middle, way) = RowAt(half, isNear: true);
        if (ToTheEdge(way) > ToTheEdge(-way))
            way = -way;
        row = [.. Crowd.OrderBy(static one => one.Object.LocalScale.X)];
        size = row[0].Object.LocalScale.X * Tiny;
        Show(Signs.Thing, Vector3.Zero, parent: row[0].Object);
        for (var n = 0; n < row.Length; n++)
            chains.Add(new Tether(SceneBaseManager.instance!.Object, "chain_links", Stretches));
        for (var n = 0; n < row.Length; n++)
        {
            row[n].Braced = n == 0 ? 1 : Bears;
            Put(row[n], middle + way * (half - n * Gap));
        }

        // He stands behind their middle: once they are gone one sees him.
        guest = ShowGuest(Guest, Navigation.Nearest(middle + Ahead * Behind, out var behind, 1) ? behind : middle, GuestsSize);
        guest.LookAt(guest.Position - Ahead);
        hands = [.. row.Select(static one => Tether.InRing(one.Object)), Tether.On(guest, Bone.HandL)];
    }

    protected override void Play(CharacterState hero)
    {
        HoldOn();
        foreach (var one in row)
            one.pm?.RotateTo(hero.Object.Position);
        row[0].Object.LocalScale = new Vector3(size * (1 + Shivers * MathF.Sin(Time.Seconds * ShiverPace)));
        row[0].Dye(Gold, 0.4f);
        if (Since > 0.8f && Spoken < 0 && Speaks(ProudEvery))
            Say(row[0], "DontLookAtMe", 2.5f);
    }

    protected override void Struck(CharacterState one, CharacterState hero)
    {
        if (one != row[0])
        {
            if (Speaks(ProudEvery))
                Say(one, "ChainHolds");
            return;
        }

        var last = row[^1];
        var taut = Insists ? Taut - Next : 0;
        Decide(taut + (row.Length - 2) * Next + HoldsOn + Ends);
        last.CallLater(() => isAlone = true, taut + (row.Length - 2) * Next + HoldsOn);
        if (Insists)
        {
            var from = last.Object.Position;
            var mark = AimAt(hero, last, from, Taut, static _ => { }, new Vector2(DragWide, BattleUtil.V3ToV2Dis(from, one.Object.Position) + DragsOn), Maths.Bearing(way), DragCosts);
            mark.Together = row[1..];
        }

        for (var n = 0; n < row.Length; n++)
        {
            var next = row[n];
            next.CallLater(() => SendOff(next, hero, way, FliesHigh), n * Next + (n > 0 ? taut : 0) + (next == last ? HoldsOn - Next : 0));
        }

        Say(one, "DontLetGo", 1.2f);
        last.CallLater(() => Say(last, "NotLettingGo", 2), Next * 2);
    }

    protected override void GoOn(CharacterState hero)
    {
        HoldOn();
        if (!isAlone || chains.Count < row.Length)
            return;
        chains[^1].LetGo();
        chains.RemoveAt(chains.Count - 1);
        FightWords.Say(guest, TI18N.GetLang("WhoHoldsMyHand"), 3);
        LetRunAhead(guest, Stays);
    }

    protected override void OnEnd()
    {
        chains.ForEach(static chain => chain.LetGo());
        chains.Clear();
        if (row.Length > 0 && row[0] != null)
            row[0].Object.LocalScale = new Vector3(size);
    }

    private float ToTheEdge(Vector3 side) => Navigation.Ray(middle, middle + side * 20, out var edge) ? BattleUtil.V3ToV2Dis(edge.Position, middle) : float.MaxValue;

    /// <summary>Also in the air, and the next one's end of the chain pulls.</summary>
    private void HoldOn()
    {
        for (var n = 0; n < chains.Count; n++)
        {
            if (n + 1 < row.Length && IsGone(row[n]) && IsGone(row[n + 1]))
                chains[n].LetGo(); // it has gone down with them
            else
                chains[n].Span(n + 1 < row.Length && IsGone(row[n]) ? TornFrom(hands[n + 1], hands[n]) : hands[n], hands[n + 1], IsDecided ? 0 : Slack, middle.Y - FieldSight.Below);
        }

        Func<Vector3> TornFrom(Func<Vector3> hand, Func<Vector3> gone) => () => Maths.MoveTowards(hand() with { Y = middle.Y }, gone() with { Y = middle.Y }, Gap); // it lies there

        static bool IsGone(CharacterState? one) => one.Alive() is not { isDie: false };
    }
}
