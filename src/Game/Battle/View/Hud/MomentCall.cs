using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// What can't wait is called out where the player looks: beside their own hero, large, in a word or three, and only for as long as it is true. What there is to do is silent meanwhile (<see cref="DeedLine"/>).
/// As it comes it chooses its side of them, right at their head or beside them, and goes along with them there, so that nobody else seems to be meant: on no hero, bubble or face, on nothing that there is to strike, never on the way off red ground, and on no guest who winds up if it can. Where it gets in somebody's way later it goes, once one has read it. What calls them off red ground is always said, if need be across whoever is there.
/// </summary>
public sealed class MomentCall : Component
{
    private const float Border = 16, Edge = 7, Gap = 12, Widest = 400;

    /// <summary>Whoever is off red ground sooner has needed no words. Off it they read none: a word too many sends them on, onto the next.</summary>
    private const float Comes = 0.15f;

    /// <summary>What there is to strike is so large.</summary>
    private const float HalfThing = 50;

    /// <summary>Seen from the hero, as a share of both: over their head, beside it, beside them, and below.</summary>
    private static readonly Vector2[] Places = [new(0, 1), new(1, 1), new(-1, 1), new(1, 0), new(-1, 0), new(0, -1), new(1, -1), new(-1, -1)];

    /// <summary>How bad it is to lie on something.</summary>
    private const int OnWay = 8, OnThing = 4, OnGuest = 2;

    /// <summary>So long one takes to read it.</summary>
    private const float Reads = 0.6f;

    private float trueSince = float.MaxValue, shownAt;
    private bool hasYielded;

    /// <summary>Where it stands, seen from the hero.</summary>
    private Vector2 side;

    private string shouted = "", shoutedOn = DeedLine.Plain;
    private float shoutsUntil;
    private Func<bool>? isTrue;

    public Widget plate;
    public Label words;

    /// <summary>Where it stands just now: nothing else is written there.</summary>
    internal static (Vector2 Middle, Vector2 Size) Room => SceneUIManager.instance.Alive()?.Calls.Alive() is { plate: { Object.ActiveInTree: true } plate }
        ? (ScreenSpace.FromWorld(plate.Object.Position), new Vector2(plate.Width, plate.Height)) : default;

    /// <summary>Something happens to the hero that no order is about.</summary>
    /// <param name="look">Its plate.</param>
    internal static void Shout(string text, float seconds, Func<bool> isTrue, string look = DeedLine.Plain)
    {
        if (SceneUIManager.instance.Alive()?.Calls.Alive() is { } place)
            (place.shouted, place.shoutedOn, place.shoutsUntil, place.isTrue) = (text, look, Time.Seconds + seconds, isTrue);
    }

    /// <summary>The player has pressed something else, and it did nothing.</summary>
    /// <returns>Something is called out.</returns>
    internal static bool Leap()
    {
        const float leaps = 1.25f, seconds = 0.3f;
        if (SceneUIManager.instance.Alive()?.Calls.Alive() is not { plate.Object: { ActiveInTree: true } shown })
            return false;
        GrowTween.Begin(shown, new Vector3(leaps), Vector3.One, seconds);
        return true;
    }

    protected override void OnLateFrame()
    {
        var hero = CharacterManager.Steered;
        if (Time.Seconds < shoutsUntil && !isTrue!())
            shoutsUntil = 0; // whoever has once done it isn't told again
        var call = DeedLine.CalledOut;
        if (hero == null || (call ?? (Time.Seconds < shoutsUntil ? (shouted, shoutedOn) : null)) is not var (text, look))
        {
            (trueSince, hasYielded) = (float.MaxValue, false);
            plate.Object.Active = false;
            return;
        }

        var isRed = call is { Plate: not DeedLine.Plain };
        trueSince = Math.Min(trueSince, Time.Seconds);
        if (words.Text != text)
        {
            (plate.Object.Active, hasYielded) = (false, false); // each comes anew
            FightWords.Write(words, text, Widest);
            plate.Resize(words.PrintedSize.X + 2 * Border, words.Height + 2 * Edge);
            ((Sprite)plate).SpriteName = look;
        }

        var half = new Vector2(plate.Width, plate.Height) / 2;
        if (plate.Object.Active)
        {
            var at = At(hero, half, side);
            hasYielded = Time.Seconds > shownAt + Reads && (isRed ? PlateRoom.HidesGoal(at - half, at + half, hero.Object) : IsInTheWay(at, half, hero)); // who is about to be safe sees where
            plate.Object.Active = !hasYielded;
        }
        else if (!hasYielded && !(isRed && Time.Seconds < trueSince + Comes) && FreeSide(hero, half, isRed) is { } free)
        {
            (side, shownAt) = (free, Time.Seconds);
            plate.Object.Active = true;
        }

        if (plate.Object.Active)
            plate.Object.Position = ScreenSpace.ToWorld(At(hero, half, side)) with { Z = plate.Object.Position.Z };
    }

    /// <summary>On that side of the hero, as near as it gets, and within the picture.</summary>
    private static Vector2 At(CharacterState hero, Vector2 half, Vector2 side)
    {
        var body = PlateRoom.BodyOf(hero.Object);
        var (low, high) = (half + new Vector2(Gap, FightTouch.BandHeight), new Vector2(Input.ScreenWidth, Input.ScreenHeight) - half - new Vector2(Gap));
        return Vector2.Clamp((body.Low + body.High) / 2 + side * ((body.High - body.Low) / 2 + half + new Vector2(Gap)), low, Vector2.Max(low, high));
    }

    /// <summary>Where it hides least; nothing if it would lie on somebody everywhere, and can wait.</summary>
    private static Vector2? FreeSide(CharacterState hero, Vector2 half, bool isRed)
    {
        var thing = isRed ? null : ToStrike(hero);
        return Least(Places.Where(side => !IsInTheWay(At(hero, half, side), half, hero))) ?? (isRed ? Least(Places) : null);

        Vector2? Least(IEnumerable<Vector2> sides) => sides.Select(static side => (Vector2?)side).MinBy(side => (LiesOn(At(hero, half, side!.Value), half, hero), FarFrom(At(hero, half, side.Value))));

        float FarFrom(Vector2 at) => thing is { } seen ? Vector2.Distance(at, seen) : 0; // of two slices it is said at the golden one
    }

    /// <summary>Whether it would lie on what one reads, or on somebody whom one looks at.</summary>
    private static bool IsInTheWay(Vector2 middle, Vector2 half, CharacterState hero)
    {
        var room = new PlateRoom.Area(middle - half, middle + half);
        var (said, size) = FightBubble.Room;
        return room.Meets(PlateRoom.BodyOf(hero.Object), 0) || PlateRoom.HidesGoal(room.Low, room.High, hero.Object) || size.Y > 0 && room.Meets(new PlateRoom.Area(said - size / 2, said + size / 2), 0) || PlateRoom.HidesFace(room)
            || SceneUIManager.instance.Alive()?.Plates.IsTaken(room) == true;
    }

    /// <summary>Where one sees what there is to strike in a guest's game.</summary>
    private static Vector2? ToStrike(CharacterState hero) => Camera.Main is { } camera && GameLibrary.bossBlood.Alive()?.Boss.Alive() is { isDie: false } guest && guest.GetComponent<Boss_AI>()?.Turn?.BlowsAt(hero) is { } thing
        ? new Vector2(camera.ToScreen(thing).X, camera.ToScreen(thing).Y) : null;

    private static int LiesOn(Vector2 middle, Vector2 half, CharacterState hero)
    {
        var room = new PlateRoom.Area(middle - half, middle + half);
        var lies = PlateRoom.HidesWayOff(room) ? OnWay : 0;
        if (Camera.Main == null || GameLibrary.bossBlood.Alive()?.Boss.Alive() is not { isDie: false } guest)
            return lies;
        lies += room.Meets(PlateRoom.BodyOf(guest.Object), 0) ? OnGuest : 0;
        return ToStrike(hero) is not { } seen ? lies : lies + (room.Meets(new PlateRoom.Area(new Vector2(seen.X - HalfThing, seen.Y - HalfThing), new Vector2(seen.X + HalfThing, seen.Y + HalfThing)), 0) ? OnThing : 0);
    }
}
