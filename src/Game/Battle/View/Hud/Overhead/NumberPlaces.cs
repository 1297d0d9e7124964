using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// A number belongs to whom it speaks of, which one sees by its place, colour and way. What the player deals springs from where the blow has met a body, and stays on it, ivory or gold; what their own hero loses is red, and falls
/// from them, on the side away from whoever struck; what helps rises over a head. Each begins where it hides least, and goes along with its body: it is never further from it than that. Who comes under it later shines through.
/// </summary>
internal sealed class NumberPlaces
{
    /// <summary>Whoever looks taller than this has numbers at their edge, all others over their head, and so far above it.</summary>
    private const float Large = 170, Gap = 4;

    /// <summary>Between these shares of a body's height a blow meets it, so much of a number lies on the body from which it falls, and so much on a large one that was struck.</summary>
    private const float Hip = 0.25f, Chest = 0.45f, Overlap = 0.15f, OnLarge = 0.3f;

    /// <summary>Half a guest's face, as a share of his height.</summary>
    private const float HalfFace = 0.2f;

    /// <summary>Between the edges, as shares of the picture; high up at the right stands what the level asks for. Below lie buttons and hints.</summary>
    private const float Left = 0.02f, Right = 0.98f, Asked = 0.64f, AskedBottom = 600, Top = 640, Bottom = FightTouch.BandHeight + 6;

    /// <summary>Who is so far below the picture still has their head in it.</summary>
    private const float BelowPicture = 20;

    /// <summary>Half of somebody small, as a share of their height, and the room of their bar.</summary>
    private const float HalfBody = 0.35f, Bar = 10;

    /// <summary>A number that has nearly gone covers none.</summary>
    private const float Faint = 0.3f;

    /// <summary>So much of their room two numbers share out: side by side they would read as one.</summary>
    private static readonly Vector2 Touching = new(1.15f, 0.8f);

    /// <summary>How bad it is to lie on something, and where there is no room at all.</summary>
    private const int OnNumber = 1, OnWords = 2, OnFace = 4, OnHero = 8, AtEdge = 16;

    private readonly List<Label> flying = [];

    /// <summary>Where the label stands, and where it springs from, in pixels from the unit's chest.</summary>
    /// <param name="by">Whoever struck.</param>
    public (Vector2 Place, Vector2 From) Find(SceneObject? unit, Vector2 chest, Label label, HUDType kind, CharacterState? by)
    {
        flying.RemoveAll(other => other == null || other == label || !other.Object.ActiveInTree);
        flying.Add(label);
        if (unit == null || unit.GetComponent<ModelRenderer>() is null)
            return default;
        var (body, size) = (RoomOf(unit, chest), label.PrintedSize);
        var (middle, tall) = ((body.Low + body.High) / 2, body.High.Y - body.Low.Y);
        var striker = by.Alive() is { } other && other.Object != unit ? RoomOf(other.Object, Seen(BattleUtil.ChestOf(other))) : new PlateRoom.Area(middle, middle);
        var met = Vector2.Clamp((striker.Low + striker.High) / 2, body.Low + new Vector2(0, Hip * tall), body.High - new Vector2(0, (1 - Chest) * tall));
        var side = (striker.Low.X + striker.High.X) / 2 > middle.X ? -1 : 1; // away from whoever struck
        var (half, over) = ((body.High.X - body.Low.X) / 2, body.High.Y + Gap + size.Y / 2);
        var isLarge = unit.GetComponent<CharacterState>() is { state: not Modestatus.Player } one && (one.state == Modestatus.Boss || tall > Large);
        var (beside, edge) = (half + size.X * (0.5f - Overlap), Math.Max(0, half - size.X * (OnLarge - 0.5f)));
        ReadOnlySpan<Vector2> places = kind == HUDType.DamageEnemy ? [new(middle.X + side * beside, middle.Y), new(middle.X - side * beside, middle.Y)]
            : isLarge ? [new(middle.X - side * edge, met.Y), new(middle.X - side * edge, body.Low.Y + Hip * tall), new(middle.X + side * edge, met.Y), new(middle.X, body.Low.Y + Hip * tall), new(middle.X, over)]
            : [new(middle.X, over), new(middle.X + side * size.X / 2, over), new(middle.X, over + size.Y), new(middle.X + side * beside, middle.Y), new(middle.X + side * size.X / 2, over + size.Y)];
        var (best, least) = (places[0], int.MaxValue);
        foreach (var place in places)
        {
            if (LiesOn(place, size, unit, label) is var lies && lies < least)
                (best, least) = (place, lies);
        }

        return (best - chest, (kind is HUDType.DamagePlayer or HUDType.Crit ? met : best) - chest);
    }

    /// <summary>However its body has turned, lain down or flown since, a number touches it, or stands right over it, or over a neighbour's.</summary>
    public static Vector2 AtBody(SceneObject unit, Vector2 chest, Vector2 seen, Vector2 size)
    {
        var (body, half) = (RoomOf(unit, chest), size / 2);
        var (low, high) = (body.Low - half, body.High + half + new Vector2(0, 2 * Gap + size.Y));
        return Vector2.Clamp(seen, low + new Vector2(Overlap * size.X, half.Y), high - new Vector2(Overlap * size.X, 0));
    }

    /// <summary>Numbers rise at different paces: whether a larger one has come over this one, or a newer one of its size.</summary>
    public bool IsCovered(Label label) => flying.Exists(other => other != null && (other.FontSize > label.FontSize || other.FontSize == label.FontSize && flying.IndexOf(other) > flying.IndexOf(label)) && Meets(other, label, ScreenSpace.FromWorld(label.Object.Position), label.PrintedSize));

    public bool IsTaken(PlateRoom.Area room) => flying.Exists(other => other != null && other.Object.ActiveInTree && ScreenSpace.FromWorld(other.Object.Position) is var middle && room.Meets(new PlateRoom.Area(middle - other.PrintedSize / 2, middle + other.PrintedSize / 2), 0));

    /// <summary>Whether it lies on the player's hero, or on the face of the guest.</summary>
    public static bool Hides(SceneObject? unit, Vector2 seen, Vector2 size)
    {
        var room = new PlateRoom.Area(seen - size / 2, seen + size / 2);
        return CharacterManager.playerCS.Alive() is { isDie: false } hero && hero.Object != unit && PlateRoom.HidesHero(room.Low, room.High) || room.Meets(GuestsFace(), 0);
    }

    /// <summary>Right over the guest's face, if it would lie on that: one reads how hard he was struck, and sees how he takes it.</summary>
    public static Vector2 OffFace(Vector2 seen, Vector2 size) =>
        GuestsFace() is var face && face.Meets(new PlateRoom.Area(seen - size / 2, seen + size / 2), 0) ? seen with { Y = face.High.Y + size.Y / 2 + 1 } : seen;

    /// <summary>Numbers of somebody who isn't seen tell nothing.</summary>
    public static bool IsSeen(Vector2 chest) => chest.X >= 0 && chest.X <= Input.ScreenWidth && chest.Y >= -BelowPicture && chest.Y <= Input.ScreenHeight;

    /// <summary>The nearest place at which a number lies on no portrait, button or counter, wherever its unit and the picture have gone.</summary>
    public static Vector2 Keep(Vector2 seen, Vector2 size)
    {
        var half = size / 2;
        var isAsked = seen.X + half.X > Input.ScreenWidth * Asked && seen.X + half.X - Input.ScreenWidth * Asked > seen.Y + half.Y - AskedBottom; // below what stands there it is nearer than beside it
        return new Vector2(Math.Clamp(seen.X, Input.ScreenWidth * Left + half.X, Input.ScreenWidth * (seen.Y + half.Y > AskedBottom && !isAsked ? Asked : Right) - half.X),
            Math.Clamp(seen.Y, Bottom + half.Y, (isAsked ? AskedBottom : Top) - half.Y));
    }

    internal static Vector2 Seen(Vector3 place) => Camera.Main.Alive()?.ToScreen(place) is { } seen ? new Vector2(seen.X, seen.Y) : default;

    /// <summary>What somebody takes of the picture, wherever they fly just now.</summary>
    private static PlateRoom.Area RoomOf(SceneObject unit, Vector2 chest)
    {
        var tall = Seen(unit.Position + new Vector3(0, ThirdCamera.HeightOf(unit), 0)).Y - Seen(unit.Position).Y;
        return new PlateRoom.Area(chest - new Vector2(HalfBody, 0.5f) * tall, chest + new Vector2(HalfBody, 0.5f) * tall + new Vector2(0, Bar));
    }

    private int LiesOn(Vector2 middle, Vector2 size, SceneObject unit, Label label)
    {
        var room = new PlateRoom.Area(middle - size / 2, middle + size / 2);
        return (Keep(middle, size) != middle ? AtEdge : 0) + (CharacterManager.playerCS.Alive()?.Object != unit && PlateRoom.HidesHero(room.Low, room.High) ? OnHero : 0) + (room.Meets(GuestsFace(), 0) ? OnFace : 0)
            + (IsOn(FightBubble.Room) || IsOn(MomentCall.Room) ? OnWords : 0) + (flying.Exists(other => Meets(other, label, middle, size)) ? OnNumber : 0);

        bool IsOn((Vector2 Middle, Vector2 Size) words) => words.Size.Y > 0 && room.Meets(new PlateRoom.Area(words.Middle - words.Size / 2, words.Middle + words.Size / 2), 0);
    }

    private static bool Meets(Label other, Label label, Vector2 middle, Vector2 size)
    {
        if (other == null || other == label || !other.Object.ActiveInTree || other.Alpha < Faint)
            return false;
        var (way, room) = (Vector2.Abs(ScreenSpace.FromWorld(other.Object.Position) - middle), (size + other.PrintedSize) / 2 * Touching);
        return way.X < room.X && way.Y < room.Y;
    }

    /// <summary>It tells how he takes it.</summary>
    private static PlateRoom.Area GuestsFace()
    {
        if (GameLibrary.bossBlood.Alive()?.Boss.Alive() is not { isDie: false } guest || guest.GetComponent<ModelRenderer>() is not { IsActiveAndEnabled: true } body || Camera.Main is not { } camera)
            return new PlateRoom.Area(new Vector2(float.MinValue), new Vector2(float.MinValue));
        var (eyes, crown) = (camera.ToScreen(body.Eyes.At), camera.ToScreen(body.Eyes.At + camera.Object.Up * (ThirdCamera.HeightOf(guest.Object) * HalfFace)));
        var half = new Vector2(crown.Y - eyes.Y);
        return new PlateRoom.Area(new Vector2(eyes.X, eyes.Y) - half, new Vector2(eyes.X, eyes.Y) + half);
    }
}
