using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>A belt with luggage that has stood still for years, and at its end somebody who wants all of it. Whoever strikes the belt, or him, starts it: he has all of it at once. Past whoever only walks by it starts by itself: nobody misses what comes of it.</summary>
internal sealed class LuggageBelt : Component
{
    private const string Belt = "luggage_belt", Case = "suitcase";

    /// <summary>How large its model is, half of what it measures then, and where its cases lie on it.</summary>
    private const float Size = 1.25f, HalfLong = 1.1f * Size, HalfWide = 0.36f * Size, High = 0.16f * Size;

    /// <summary>He stands so far beside the way, and it ends before him. It lies across the picture: one sees who gets it all.</summary>
    private const float BesideWay = 1.1f, EndsBefore = 0.8f, Slants = 0.35f, ToEdge = 3;

    private const int Cases = 3;
    private const float RingSize = 2.6f;

    /// <summary>So far a sword reaches, and an arrow; a swing counts for so long.</summary>
    private const float Sword = 1.5f, Bow = 5, Swings = 0.5f;

    /// <summary>The line in the corner comes from so near, for so long.</summary>
    private const float Seen = 8, Reads = 8, Ticked = 0.5f;

    /// <summary>So fast it runs, and so each case flies on from its end.</summary>
    private const float Pace = 5.5f, FliesHigh = 1, FliesFor = 0.4f, Aside = 0.4f, Far = 2.4f;

    private readonly List<SceneObject> cases = [];
    private RunsAhead guest = null!;
    private float startedAt, seenAt;
    private bool isStruck;

    /// <summary>What is to be struck now: the arrow leads there.</summary>
    public SceneObject? Beckons => startedAt == 0 && seenAt > 0 && Time.Seconds < seenAt + Reads ? Object : Errand;

    /// <summary>Whoever has struck it stays for what comes of it: a held blow leads nobody on while he lies under the heap.</summary>
    public SceneObject? Errand => isStruck && guest.Alive() is { IsBusy: true } buried ? buried.Object : null;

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
        // It reaches as far as the edge: the way on leads past him, and nobody squeezes through behind it.
        var barrier = belt.AddComponent<NavigationObstacle>();
        (barrier.Centre, barrier.Size) = (new Vector3(0, 0, -ToEdge / 2 / Size), new Vector3(2 * HalfWide, 1, 2 * HalfLong + ToEdge) / Size);
        new SceneObject(Signs.Thing, belt) { LocalScale = new Vector3(RingSize / Size) }.LookLike(Signs.Thing);
        var made = belt.AddComponent<LuggageBelt>();
        made.guest = guest;
        for (var n = 0; n < Cases; n++)
        {
            made.cases.Add(new SceneObject(Case, guest.Object.Parent)
            {
                Position = belt.Position + Vector3.UnitY * High + way * (HalfLong * (0.6f - 0.6f * n)), Angles = new Vector3(0, belt.Angles.Y + 20 - n * 25, 0), LocalScale = new Vector3(guest.PieceSize),
            }.LookLike(Case));
        }

        DeedLine.Begin(new ShortDeed(TI18N.GetLang("StrikeTheBelt"), Reads, () => made.Alive() is { } belt && (belt.startedAt == 0 || belt.isStruck && Time.Seconds < belt.startedAt + Ticked), () => made.seenAt > 0, () => made.isStruck));
        return made;
    }

    protected override void OnFrame()
    {
        if (startedAt == 0)
        {
            if (CharacterManager.Steered is not { isDie: false } hero)
                return;
            if (seenAt == 0 && Off(hero) < Seen)
                seenAt = Time.Seconds;
            isStruck = Time.Seconds - hero.LastCast.At < Swings && Off(hero) < (hero.IsShooter ? Bow : Sword) || guest.Alive()?.IsStruckBy(hero) == true;
            if (isStruck || !IsBefore(hero))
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
        Object.Find(Signs.Thing)!.Active = false;
        if (isStruck)
            hero.Object.FaceTo(Object.Position);
        Rolling.Dust(Object.Position - Object.Forward * HalfLong);
        FightSounds.Tell("rush", hero);
        ThirdCamera.Shake(2);
    }

    /// <summary>They haven't passed it yet.</summary>
    private bool IsBefore(CharacterState hero) => Vector3.Dot(hero.Object.Position - Object.Position, ThirdCamera.instance.Alive()?.IntoPicture ?? Vector3.UnitZ) < HalfWide;

    /// <summary>How far somebody stands from it.</summary>
    private float Off(CharacterState hero)
    {
        var (off, way) = (BattleUtil.Flat(hero.Object.Position - Object.Position), Object.Forward);
        var along = Math.Clamp(Vector3.Dot(off, way), -HalfLong, HalfLong);
        return (off - way * along).Length() - HalfWide;
    }
}
