/*
 * Pairs up the crowd so that two share one coat, the second hidden at the place of the first, and
 * has the pairs come apart one by one after a blow. Begin fills gentlemen, Play sways the pairs in
 * their row, and Struck sorts them, sets how long the ending lasts and opens the first. GoOn opens
 * the others as opensAt passes, or sends the last one at the hero through Leap. Open takes each
 * pair off the list, so OnEnd clears away only the coats still closed.
 */
using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Crabs stand on each other's shoulders, two in one coat, and hope to pass for gentlemen. Whoever knocks at one coat has them all tumble out, one pair after the other: the last one denies it, and leaps at them, coat and all.</summary>
internal sealed class WearsOneCoat : CrowdAct
{
    private const float Gap = 1.5f, Stroll = 0.35f, StrollPace = 0.9f, Sways = 7, SwayPace = 3.5f, Lifted = 0.2f, Larger = 1.15f;
    private const float Apart = 0.3f, FliesHigh = 0.9f, FliesSeconds = 0.7f, Far = 1.6f, LiesSeconds = 2.5f, SaysEvery = 3.5f, Costs = 0.5f;

    /// <summary>So soon the next coat opens, and so long the last one holds out, shaking.</summary>
    private const float Next = 0.45f, HoldsOut = 2, Shakes = 4, Lies = 1;

    /// <summary>The ground is red where it comes down.</summary>
    private const float LeapsHigh = 1.9f, Wide = 1.15f;

    /// <summary>
    /// Holds the pairs whose coat is still closed; once Struck has sorted it, index 0 is the next
    /// to open.
    /// </summary>
    private readonly List<(CharacterState Legs, CharacterState Head, SceneObject Coat)> gentlemen = [];
    private Vector3 middle, way;
    private float opensAt;
    private bool isLeaping;

    /// <summary>Those who do the same elsewhere only fall.</summary>
    private bool Leaps => Own.Length == 0;

    /// <summary>At those who still stand.</summary>
    public override Vector3 Place => gentlemen.Count == 0 ? Middle : gentlemen.Aggregate(Vector3.Zero, static (sum, one) => sum + one.Legs.Object.Position) / gentlemen.Count;

    protected override SceneObject? Goal => Beside(Nearest(gentlemen.Select(static one => one.Legs)));

    protected override string Tip => "KnockAtTheCoat";

    protected override void Begin()
    {
        way = Maths.RightOf(Ahead);
        middle = Nearer;
        Grow(Crowd, Larger);
        for (var n = 0; n + 1 < Crowd.Count; n += 2)
        {
            gentlemen.Add((Crowd[n], Crowd[n + 1], Show("long_coat", Crowd[n].Object.Position, Larger)));
            Hide(Crowd[n + 1], true);
        }

        // Placed in a second loop because PlaceOf centres the row on the full count.
        for (var n = 0; n < gentlemen.Count; n++)
        {
            Put(gentlemen[n].Legs, PlaceOf(n));
            Put(gentlemen[n].Head, PlaceOf(n));
        }

        // Five make two pairs, and the fifth, having no partner, is let go.
        if (Crowd.Count % 2 == 1)
            LetGo(Crowd[^1]);
    }

    protected override void Play(CharacterState hero)
    {
        if (gentlemen.Count == 0)
        {
            End();
            return;
        }

        for (var n = 0; n < gentlemen.Count; n++)
            Stand(n, PlaceOf(n) + way * (Stroll * MathF.Sin(Time.Seconds * StrollPace + n)), hero, 1);
        if (Speaks(SaysEvery))
            Say(gentlemen[gentlemen.Count / 2].Legs, "OneAdult", over: gentlemen[gentlemen.Count / 2].Coat);
    }

    protected override void Struck(CharacterState one, CharacterState hero)
    {
        // Find gives a tuple of nulls if the one struck isn't the legs of a pair.
        var first = gentlemen.Find(other => other.Legs == one);
        if (first.Legs == null)
            return;
        // Open takes index 0, so the pair struck, at distance 0, goes first and the farthest is
        // left for last.
        gentlemen.Sort((left, right) => BattleUtil.V3ToV2Dis(left.Legs.Object.Position, one.Object.Position).CompareTo(BattleUtil.V3ToV2Dis(right.Legs.Object.Position, one.Object.Position)));
        // Four pairs: three open at 0, 0.45 and 0.9 seconds and the last holds out 2 more, which
        // is (4 - 2) * 0.45 + 2 = 2.9. The leap, if there is one, and Lies come on top.
        Decide((gentlemen.Count - 2) * Next + HoldsOut + (Leaps ? RedFor : 0) + Lies);
        Open(hero);
        Say(first.Head, "StandStill", 1.2f);
    }

    /// <summary>Each pair that falls gives the next away.</summary>
    protected override void GoOn(CharacterState hero)
    {
        // Stand would set legs and coat back in place and spoil their flight.
        if (isLeaping)
            return;
        // Each is held where it already is: PlaceOf would shift it, since sorting and removing
        // change index and count.
        for (var n = 0; n < gentlemen.Count; n++)
            Stand(n, gentlemen[n].Legs.Object.Position, hero, Shakes);
        if (gentlemen.Count == 0 || Time.Seconds < opensAt)
            return;
        if (gentlemen.Count == 1 && Leaps)
            Leap(hero);
        else
            Open(hero);
    }

    private void Leap(CharacterState hero)
    {
        isLeaping = true;
        var (legs, _, coat) = gentlemen[0];
        // Read once, so legs, coat and red ground share one spot even if the hero walks on. All
        // three take RedFor, and Open follows whether or not the hero is met.
        var place = hero.Object.Position;
        Free(legs);
        Lofted.Begin(legs, place - legs.Object.Position, LeapsHigh, RedFor, 1);
        Tossed.Begin(coat, () => place, LeapsHigh, RedFor, 1);
        AimAt(hero, legs, place, RedFor, _ => Open(hero), new Vector2(Wide)).Flies = RedFor;
    }

    protected override void OnEnd()
    {
        foreach (var (_, head, coat) in gentlemen)
        {
            if (head != null)
                Reveal(head, head.Object.Position);
            Drop(coat, coat.Position);
        }

        gentlemen.Clear();
    }

    /// <summary>
    /// Three pairs stand at -1.5, 0 and 1.5 along the row, two at -0.75 and 0.75.
    /// </summary>
    private Vector3 PlaceOf(int n) => middle + way * ((n - (gentlemen.Count - 1) / 2f) * Gap);

    private void Stand(int n, Vector3 place, CharacterState hero, float shakes)
    {
        var (legs, head, coat) = gentlemen[n];
        Station(legs, place);
        Station(head, place);
        legs.pm?.RotateTo(hero.Object.Position);
        coat.Position = ThirdCamera.FootOf(legs.Object) + Vector3.UnitY * Lifted;
        coat.LookAt(coat.Position + BattleUtil.Flat(hero.Object.Position - coat.Position));
        // Set after LookAt, which turns the coat anew and would undo the sway. The pace is 3.5 in
        // Play and 14 with Shakes.
        coat.LocalAngles = coat.LocalAngles with { Z = Sways * MathF.Sin(Time.Seconds * SwayPace * shakes + n * 2) };
    }

    private void Open(CharacterState hero)
    {
        var (legs, head, coat) = gentlemen[0];
        gentlemen.RemoveAt(0);
        // Counted after the removal: with one pair left the wait is 2 seconds, otherwise 0.45.
        opensAt = Time.Seconds + (gentlemen.Count == 1 ? HoldsOut : Next);
        if (gentlemen.Count == 1)
            Say(gentlemen[0].Legs, "NeverSeenHim", HoldsOut, gentlemen[0].Coat);
        var place = legs.Object.Position;
        Drop(coat, place - Ahead * Far);
        Reveal(head, place);
        foreach (var (crab, side) in new[] { (legs, way), (head, -way) })
        {
            LetGo(crab);
            // Each is struck from its inner side, so the two fly apart along the row.
            Rolling.Strike(crab, hero, Rolling.Bowled, crab.Object.Position - side - Ahead * Apart);
            crab.Hp((int)(crab.maxHp * Costs), HUDType.DamagePlayer, false, hero, false);
        }

        FightSounds.Tell("open", legs);
        ThirdCamera.Shake(1);
    }

    /// <summary>Nobody is in it now, and one sees that among all who still fight.</summary>
    private void Drop(SceneObject coat, Vector3 place)
    {
        coat.GetComponent<ModelRenderer>()!.Model = Resources.Load<Model>("models/empty_coat");
        Tossed.Begin(coat, () => place, FliesHigh, FliesSeconds, 0.75f);
        // Counted from the toss: 0.7 seconds in the air and 2.5 on the ground.
        Leave(coat, FliesSeconds + LiesSeconds);
    }

    private static void Reveal(CharacterState head, Vector3 place)
    {
        Hide(head, false);
        // If no ground is found near the place, it stays where it was while hidden.
        if (Navigation.Nearest(place, out var ground, 1))
            head.Object.Position = ground;
    }
}
