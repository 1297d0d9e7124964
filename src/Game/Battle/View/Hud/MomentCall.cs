using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// What can't wait is called out where the player looks: at their own hero, large, in a word or three, and only for as long as it is true. What there is to do stays in its corner meanwhile (<see cref="DeedLine"/>).
/// Over the hero's head, or beside them where that would hide a guest's face or what there is to strike.
/// </summary>
public sealed class MomentCall : Component
{
    private const float Border = 16, Edge = 7, Gap = 6, Widest = 400;

    /// <summary>Whoever is off red ground sooner has needed no words. Off it they read none: a word too many sends them on, onto the next.</summary>
    private const float Comes = 0.15f;

    /// <summary>What there is to strike is so large.</summary>
    private const float HalfThing = 50;

    /// <summary>Seen from the hero, as a share of both: over their head, beside them, below.</summary>
    private static readonly Vector2[] Places = [new(0, 1), new(1, 0), new(-1, 0), new(0, -1)];

    private float trueSince = float.MaxValue;
    private int place;

    public Widget plate;
    public Label words;

    /// <summary>What is called out just now, and where it lies: nothing else is written there.</summary>
    internal static (Vector2 Middle, Vector2 Size) Room => SceneUIManager.instance.Alive()?.Calls.Alive() is { plate: { Object.ActiveInTree: true } plate }
        ? (ScreenSpace.FromWorld(plate.Object.Position), new Vector2(plate.Width, plate.Height)) : default;

    protected override void OnLateFrame()
    {
        var hero = CharacterManager.Steered;
        if (hero == null || DeedLine.CalledOut is not var (text, isRed) || text is null)
        {
            trueSince = float.MaxValue;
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

        Put(hero);
        plate.Object.Active = true;
    }

    /// <summary>It stays where it is as long as it can.</summary>
    private void Put(CharacterState hero)
    {
        var body = PlateRoom.BodyOf(hero.Object);
        var (middle, size, half) = ((body.Low + body.High) / 2, body.High - body.Low, new Vector2(plate.Width, plate.Height) / 2);
        for (var i = 0; i < Places.Length; i++)
        {
            var next = (place + i) % Places.Length;
            if (!IsFree(At(Places[next]), half, hero))
                continue;
            place = next;
            break;
        }

        var (low, high) = (half + new Vector2(Gap), new Vector2(Input.ScreenWidth, Input.ScreenHeight) - half - new Vector2(Gap));
        plate.Object.Position = ScreenSpace.ToWorld(Vector2.Clamp(At(Places[place]), low, Vector2.Max(low, high))) with { Z = plate.Object.Position.Z };

        Vector2 At(Vector2 way) => middle + way * (size / 2 + half + new Vector2(Gap));
    }

    private static bool IsFree(Vector2 middle, Vector2 half, CharacterState hero)
    {
        var room = new PlateRoom.Area(middle - half, middle + half);
        if (room.Low.X < 0 || room.Low.Y < 0 || room.High.X > Input.ScreenWidth || room.High.Y > Input.ScreenHeight || SceneUIManager.instance.Alive()?.Plates.IsTaken(room) == true)
            return false;
        if (GameLibrary.bossBlood.Alive()?.Boss.Alive() is not { isDie: false } guest)
            return true;
        if (room.Meets(PlateRoom.FaceOf(guest.Object, PlateRoom.BodyOf(guest.Object)), 0))
            return false;
        if (guest.GetComponent<Boss_AI>()?.Turn?.BlowsAt(hero) is not { } thing || Camera.Main is not { } camera)
            return true;
        var seen = camera.ToScreen(thing);
        return !room.Meets(new PlateRoom.Area(new Vector2(seen.X - HalfThing, seen.Y - HalfThing), new Vector2(seen.X + HalfThing, seen.Y + HalfThing)), 0);
    }
}
