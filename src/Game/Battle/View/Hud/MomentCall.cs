using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// What can't wait is called out where the player looks: at their own hero, large, in a word or three, and only for as long as it is true. What there is to do stays in its corner meanwhile (<see cref="DeedLine"/>).
/// Over the hero's head, or beside them: where it hides no face, nothing that there is to strike, and as little as can be of a guest who winds up and of the red ground that one reads.
/// Who is called off red ground reads it where they have to go: beyond its green step, or at least on that side of them.
/// </summary>
public sealed class MomentCall : Component
{
    private const float Border = 16, Edge = 7, Gap = 6, Widest = 400;

    /// <summary>Whoever is off red ground sooner has needed no words. Off it they read none: a word too many sends them on, onto the next.</summary>
    private const float Comes = 0.15f;

    /// <summary>What there is to strike is so large.</summary>
    private const float HalfThing = 50;

    /// <summary>Seen from the hero, as a share of both: over their head, beside it, beside them, below.</summary>
    private static readonly Vector2[] Places = [new(0, 1), new(1, 1), new(-1, 1), new(1, 0), new(-1, 0), new(0, -1)];

    /// <summary>How bad it is to lie on something.</summary>
    private const int OnScreen = 16, OnFace = 8, OnThing = 4, OnGuest = 2, OnRed = 1;

    /// <summary>Towards the way out, as a cosine; and how fast it follows that.</summary>
    private const float SameSide = 0.35f, Follows = 12;

    private float trueSince = float.MaxValue;
    private int place;
    private bool isInTheWay;
    private string shouted = "";
    private float shoutsUntil;

    public Widget plate;
    public Label words;

    /// <summary>Wherever it stood it would hide a face: the red ground says it alone.</summary>
    internal static bool IsInTheWay => SceneUIManager.instance.Alive()?.Calls.Alive() is { isInTheWay: true };

    /// <summary>Where words lie at the hero just now, a call or a new order: nothing else is written there.</summary>
    internal static (Vector2 Middle, Vector2 Size) Room => SceneUIManager.instance.Alive()?.Calls.Alive() is { plate: { Object.ActiveInTree: true } plate }
        ? (ScreenSpace.FromWorld(plate.Object.Position), new Vector2(plate.Width, plate.Height))
        : DeedLine.AtHero is { } order ? (ScreenSpace.FromWorld(order.Object.Position) - new Vector2(0, order.Height / 2), new Vector2(order.Width, order.Height)) : default;

    /// <summary>Something happens to the hero that no order is about.</summary>
    internal static void Shout(string text, float seconds)
    {
        if (SceneUIManager.instance.Alive()?.Calls.Alive() is { } place)
            (place.shouted, place.shoutsUntil) = (text, Time.Seconds + seconds);
    }

    protected override void OnLateFrame()
    {
        var hero = CharacterManager.Steered;
        if (hero == null || (DeedLine.CalledOut ?? (Time.Seconds < shoutsUntil ? (shouted, false) : null)) is not var (text, isRed))
        {
            (trueSince, isInTheWay) = (float.MaxValue, false);
            plate.Object.Active = false;
            return;
        }

        trueSince = Math.Min(trueSince, Time.Seconds);
        if (isRed && Time.Seconds < trueSince + Comes && !plate.Object.Active)
            return;
        if (!plate.Object.Active || words.Text != text)
        {
            plate.Object.Active = false; // each comes anew
            place = 0;
            FightWords.Write(words, text, Widest);
            plate.Resize(words.PrintedSize.X + 2 * Border, words.Height + 2 * Edge);
            ((Sprite)plate).SpriteName = isRed ? DeedLine.Red : DeedLine.Plain;
        }

        isInTheWay = Put(hero) is >= OnFace and < OnScreen && isRed;
        plate.Object.Active = !isInTheWay;
    }

    /// <summary>It stays where it is as long as nowhere else is clearly better: a little more red below it moves it nowhere.</summary>
    /// <returns>What it lies on there.</returns>
    private int Put(CharacterState hero)
    {
        var body = PlateRoom.BodyOf(hero.Object);
        var (middle, size, half) = ((body.Low + body.High) / 2, body.High - body.Low, new Vector2(plate.Width, plate.Height) / 2);
        var (first, least) = (place, int.MaxValue);
        if (WayOut(hero) is var (edge, way))
        {
            var beyond = edge + way * (MathF.Abs(way.X) * half.X + MathF.Abs(way.Y) * half.Y + Gap);
            while (new PlateRoom.Area(beyond - half, beyond + half).Meets(body, 0))
                beyond += way * Gap; // they stand before it
            if (LiesOn(beyond, half, hero) < OnFace)
            {
                Stand(beyond);
                return 0;
            }
        }
        else
        {
            way = default;
        }

        for (var i = 0; i < Places.Length && least > 0; i++)
        {
            var next = (first + i) % Places.Length;
            if (way != default && Vector2.Dot(Vector2.Normalize(Places[next]), way) < SameSide)
                continue;
            if (LiesOn(At(Places[next]), half, hero) - (i == 0 && plate.Object.Active ? OnRed : 0) is var lies && lies < least)
                (place, least) = (next, lies);
        }

        Stand(At(Places[place]));
        return least;

        Vector2 At(Vector2 side) => middle + side * (size / 2 + half + new Vector2(Gap));

        void Stand(Vector2 at)
        {
            var (low, high) = (half + new Vector2(Gap), new Vector2(Input.ScreenWidth, Input.ScreenHeight) - half - new Vector2(Gap));
            var goal = ScreenSpace.ToWorld(Vector2.Clamp(at, low, Vector2.Max(low, high))) with { Z = plate.Object.Position.Z };
            plate.Object.Position = plate.Object.Active ? Vector3.Lerp(plate.Object.Position, goal, 1 - MathF.Exp(-Follows * Time.Delta)) : goal;
        }
    }

    /// <summary>Where red ground ends soonest, as one sees it, and which way that is.</summary>
    private static (Vector2 Edge, Vector2 Way)? WayOut(CharacterState hero)
    {
        if (Camera.Main is not { WayOff: { W: > 0 } way } camera)
            return null;
        var seen = camera.ToScreen(new Vector3(way.X, way.Y, way.Z));
        var (edge, foot) = (new Vector2(seen.X, seen.Y), camera.ToScreen(hero.Object.Position));
        return edge - new Vector2(foot.X, foot.Y) is var off && off.Length() > 1 ? (edge, Vector2.Normalize(off)) : null;
    }

    /// <summary>Beside the hero, where something so large hides no face and nothing that there is to strike; nothing if there is no such place.</summary>
    /// <param name="side">Where it stood last: it stays there while it can.</param>
    internal static Vector2? FreePlace(CharacterState hero, Vector2 half, ref int side)
    {
        var body = PlateRoom.BodyOf(hero.Object);
        var (middle, reach) = ((body.Low + body.High) / 2, (body.High - body.Low) / 2 + half + new Vector2(Gap));
        if (Hides(side) >= OnGuest)
            side = Enumerable.Range(0, Places.Length).MinBy(Hides);
        return Hides(side) < OnThing ? At(side) : null;

        Vector2 At(int which) => middle + Places[which] * reach;

        int Hides(int which) => LiesOn(At(which), half, hero) + (PlateRoom.HidesGoal(At(which) - half, At(which) + half, hero.Object) || IsOnBubble(At(which)) ? OnThing : 0);

        bool IsOnBubble(Vector2 at) => FightBubble.Room is { Size.Y: > 0 } said && new PlateRoom.Area(at - half, at + half).Meets(new PlateRoom.Area(said.Middle - said.Size / 2, said.Middle + said.Size / 2), 0);
    }

    private static int LiesOn(Vector2 middle, Vector2 half, CharacterState hero)
    {
        var room = new PlateRoom.Area(middle - half, middle + half);
        var lies = room.Low.X < 0 || room.Low.Y < FightTouch.BandHeight || room.High.X > Input.ScreenWidth || room.High.Y > Input.ScreenHeight || SceneUIManager.instance.Alive()?.Plates.IsTaken(room) == true ? OnScreen : 0;
        if (Camera.Main is not { } camera)
            return lies;
        if (IsRed(middle) || IsRed(middle - half with { Y = 0 }) || IsRed(middle + half with { Y = 0 }))
            lies += OnRed;
        if (PlateRoom.HidesFace(room))
            lies += OnFace;
        if (GameLibrary.bossBlood.Alive()?.Boss.Alive() is not { isDie: false } guest)
            return lies;
        var body = PlateRoom.BodyOf(guest.Object);
        lies += lies < OnFace && room.Meets(body, 0) ? OnGuest : 0;
        if (guest.GetComponent<Boss_AI>()?.Turn?.BlowsAt(hero) is not { } thing)
            return lies;
        var seen = camera.ToScreen(thing);
        return lies + (room.Meets(new PlateRoom.Area(new Vector2(seen.X - HalfThing, seen.Y - HalfThing), new Vector2(seen.X + HalfThing, seen.Y + HalfThing)), 0) ? OnThing : 0);

        bool IsRed(Vector2 point)
        {
            var (from, way) = (camera.RayAt(point).Origin, camera.RayAt(point).Direction);
            return way.Y < 0 && EffectBossWarn.IsMarkedFor(hero, from + way * ((hero.Object.Position.Y - from.Y) / way.Y), isSeen: true);
        }
    }
}
