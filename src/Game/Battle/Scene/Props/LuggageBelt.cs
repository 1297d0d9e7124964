using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>A belt with luggage that has stood still for years, and at its end somebody who wants all of it. What he has already sorted bars the way. Whoever strikes the belt, or him, starts it: he has all of it at once. If nobody does it starts by itself after a while: nobody misses what comes of it.</summary>
internal sealed class LuggageBelt : Component
{
    private const string Belt = "luggage_belt", Case = "suitcase";

    /// <summary>How large its model is, half of what it measures then, and where its cases lie on it.</summary>
    private const float Size = 1.25f, HalfLong = 1.1f * Size, HalfWide = 0.36f * Size, High = 0.16f * Size;

    /// <summary>He stands so far beside the way, and it ends before him. It lies across the picture: one sees who gets it all.</summary>
    private const float BesideWay = 1.1f, EndsBefore = 0.8f, Slants = 0.35f, ToEdge = 3, Stands = 0.5f;

    private const int Cases = 3;
    private const float RingSize = 2.6f;

    /// <summary>So far a sword reaches, and an arrow; a swing counts for so long.</summary>
    private const float Sword = 2, Bow = 5, Swings = 0.5f;

    /// <summary>The line in the corner comes from so near, and whoever doesn't heed it for so long sees it start by itself.</summary>
    private const float Seen = 8, Waits = 12, Ticked = 0.5f;

    /// <summary>The cases across the way stand side by side; so far it is to its other edge at most. He has them from there so fast, one after the other.</summary>
    private const float BarGap = 0.62f, Widest = 12, BarWide = 0.35f, BarFlies = 0.35f, BarBetween = 0.04f;

    /// <summary>So fast it runs, and so each case flies on from its end.</summary>
    private const float Pace = 5.5f, FliesHigh = 1, FliesFor = 0.4f, Aside = 0.4f, Far = 2.4f;

    private readonly List<SceneObject> cases = [], bar = [];
    private SceneObject barrier = null!, before = null!;
    private Vector3 on;
    private RunsAhead guest = null!;
    private float startedAt, seenAt;
    private bool isStruck;

    private bool IsWaiting => startedAt == 0 && seenAt > 0;

    /// <summary>What is to be struck now: the arrow leads there.</summary>
    public SceneObject? Beckons => IsWaiting ? Object : ToStrike;

    /// <summary>Where one stands for it: before the belt, and then at him, while he lies under the heap.</summary>
    public SceneObject? ToStrike => IsWaiting ? before : isStruck && guest.Alive() is { IsBusy: true } buried ? buried.Object : null;

    /// <param name="guest">Who waits at its end; he stands on the way until now.</param>
    /// <param name="on">Where that leads.</param>
    public static LuggageBelt Put(RunsAhead guest, Vector3 on)
    {
        var (here, side) = (guest.Object.Position, Maths.RightOf(on));
        if (Navigation.Ray(here, here + side * (BesideWay + EndsBefore + 2 * HalfLong), out _, Navigation.WalkMask))
            side = -side;
        var way = Vector3.Normalize(on * Slants - side);
        guest.IsBusy = true;
        guest.Object.Position += side * BesideWay;
        var belt = new SceneObject(Belt, guest.Object.Parent) { Position = guest.Object.Position - way * (EndsBefore + HalfLong), LocalScale = new Vector3(Size) }.LookLike(Belt);
        belt.LookAt(belt.Position + way);
        // It reaches as far as the edge: nobody squeezes through behind it.
        var edge = belt.AddComponent<NavigationObstacle>();
        (edge.Centre, edge.Size) = (new Vector3(0, 0, -ToEdge / 2 / Size), new Vector3(2 * HalfWide, 1, 2 * HalfLong + ToEdge) / Size);
        new SceneObject(Signs.Thing, belt) { LocalScale = new Vector3(RingSize / Size) }.LookLike(Signs.Thing);
        var made = belt.AddComponent<LuggageBelt>();
        (made.guest, made.on) = (guest, on);
        made.before = new SceneObject("Before", belt) { Position = belt.Position - on * (HalfWide + Stands) };
        made.Bar(guest.Object.Position + side * EndsBefore, -side);
        for (var n = 0; n < Cases; n++)
        {
            made.cases.Add(new SceneObject(Case, guest.Object.Parent)
            {
                Position = belt.Position + Vector3.UnitY * High + way * (HalfLong * (0.6f - 0.6f * n)), Angles = new Vector3(0, belt.Angles.Y + 20 - n * 25, 0), LocalScale = new Vector3(guest.PieceSize),
            }.LookLike(Case));
        }

        DeedLine.Begin(new ShortDeed(TI18N.GetLang("StrikeTheBelt"), Waits, () => made.Alive() is { } belt && (belt.startedAt == 0 || belt.isStruck && Time.Seconds < belt.startedAt + Ticked), () => made.seenAt > 0, () => made.isStruck));
        return made;
    }

    protected override void OnFrame()
    {
        if (startedAt == 0)
        {
            if (CharacterManager.Steered is not { } hero)
            {
                Open(); // nobody strikes it then
                return;
            }

            if (seenAt == 0 && Off(hero) < Seen)
                seenAt = Time.Seconds;
            isStruck = Time.Seconds - hero.LastCast.At < Swings && Off(hero) < (hero.IsShooter ? Bow : Sword) || guest.Alive()?.IsStruckBy(hero) == true;
            if (isStruck || IsPast(hero) || seenAt > 0 && Time.Seconds > seenAt + Waits)
                Start(hero);
            return;
        }

        if (cases.Count == 0)
            return;
        var way = Object.Forward;
        foreach (var one in cases)
            one.Position += way * (Pace * Time.Delta);
        if (Vector3.Dot(cases[0].Position - Object.Position, way) < HalfLong)
            return;
        var first = cases[0];
        cases.RemoveAt(0);
        FightSounds.Tell("bump", CharacterManager.Steered);
        if (guest.Alive() is { HasLeft: false })
            Tossed.Begin(first, () => guest.Alive()?.Top ?? first.Position, FliesHigh, FliesFor, 1, () => guest.Alive()?.Take(first, isLast: cases.Count == 0));
        else
            Flung.Begin(first, Object.Position + way * (HalfLong + Far) + Maths.RightOf(way) * (cases.Count % 2 == 0 ? Aside : -Aside), High);
    }

    private void Start(CharacterState hero)
    {
        startedAt = Time.Seconds;
        Open();
        Object.Find(Signs.Thing)!.Active = false;
        if (isStruck)
        {
            hero.Object.FaceTo(Object.Position);
            hero.Does("kicks", Object); // that is how one starts a belt
        }

        Rolling.Dust(Object.Position - Object.Forward * HalfLong);
        FightSounds.Tell("rush", hero);
        ThirdCamera.Shake(2);
    }

    /// <summary>From his place to the other edge of the way.</summary>
    private void Bar(Vector3 from, Vector3 way)
    {
        var far = Navigation.Ray(guest.Object.Position, guest.Object.Position + way * Widest, out var edge, Navigation.WalkMask) ? Vector3.Distance(from, edge.Position) : Widest;
        barrier = new SceneObject("Bar", Object.Parent) { Position = from + way * (far / 2) };
        barrier.LookAt(barrier.Position + way);
        barrier.AddComponent<NavigationObstacle>().Size = new Vector3(2 * BarWide, 1, far + BarGap);
        for (var at = EndsBefore + BarGap; at < far; at += BarGap)
            bar.Add(new SceneObject(Case, Object.Parent) { Position = from + way * at, Angles = new Vector3(0, Maths.Bearing(way) + 90 + bar.Count * 37 % 30 - 15, 0), LocalScale = new Vector3(guest.PieceSize) }.LookLike(Case));
    }

    /// <summary>He has those, too.</summary>
    private void Open()
    {
        if (barrier == null)
            return;
        barrier.Destroy();
        for (var n = 0; n < bar.Count; n++)
        {
            var one = bar[n];
            Tossed.Begin(one, () => guest.Alive()?.Top ?? one.Position, High, BarFlies + n * BarBetween, 1, () =>
            {
                if (guest.Alive() is { HasLeft: false } has)
                    has.Take(one, isLast: false);
                else
                    one.Destroy();
            });
        }

        bar.Clear();
    }

    /// <summary>A leap has carried them over the cases.</summary>
    private bool IsPast(CharacterState hero) => guest.Alive() is { } there && Vector3.Dot(hero.Object.Position - there.Object.Position, on) > EndsBefore;

    /// <summary>How far somebody stands from it.</summary>
    private float Off(CharacterState hero)
    {
        var (off, way) = (BattleUtil.Flat(hero.Object.Position - Object.Position), Object.Forward);
        var along = Math.Clamp(Vector3.Dot(off, way), -HalfLong, HalfLong);
        return (off - way * along).Length() - HalfWide;
    }
}
