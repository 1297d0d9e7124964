using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>On which side of a face a number has found room.</summary>
internal enum FaceSide
{
    None, Left, Right, Above, Below,
}

/// <summary>
/// Finds room for numbers: over the head of who is small, beside who is large, so that none covers a face or a bar, and none another number.
/// </summary>
internal sealed class NumberPlaces
{
    /// <summary>Whoever looks taller than this has their numbers beside them.</summary>
    private const float Large = 170;

    /// <summary>So far above a bar a number begins, and above a head without one; what the hero loses begins clear of shield, hair and bar.</summary>
    private const float OverBar = 9, OverHead = 20, Clear = 16, BesideBar = 84;

    /// <summary>So much stays free around each number.</summary>
    private const float Gap = 3;

    /// <summary>So far numbers rise, and so high they may come: above lie the name and the bar of a large guest.</summary>
    private const float Rise = 45, Top = 640;

    /// <summary>Height at which numbers beside a body begin, and how far beside its middle, as shares of its height.</summary>
    private const float Chest = 0.75f, Broad = 0.4f;

    /// <summary>Numbers begin on the side of a large body on which the player's hero strikes it, unless the edge of the picture is as near as this.</summary>
    private const float NearEdge = 0.3f;

    /// <summary>Where else a number over a head may begin, in its own widths and heights; the first is best. In a corner of the picture there is only room along its edge.</summary>
    private static readonly Vector2[] OverHeads =
        [Vector2.Zero, new(1, 0), new(-1, 0), new(0, 1), new(1, 1), new(-1, 1), new(2, 0), new(-2, 0), new(2, 1), new(-2, 1), new(3, 0), new(-3, 0), new(0, 2), new(4, 0), new(-4, 0), new(5, 0), new(-5, 0)];

    /// <summary>The same at the right of a body: never back onto it. At the left they are mirrored.</summary>
    private static readonly Vector2[] Beside =
        [Vector2.Zero, new(0, 1), new(1, 0), new(1, 1), new(0, -1), new(1, -1), new(2, 0), new(2, 1), new(0, 2), new(1, 2), new(2, 2)];

    /// <summary>Between the edges, as shares of the picture; high up at the right stands what the level asks for.</summary>
    private const float Left = 0.02f, Right = 0.98f, Asked = 0.64f, AskedBottom = 600;

    /// <summary>Below lie buttons and hints.</summary>
    private const float Bottom = FightTouch.BandHeight + 6;

    /// <summary>Who stands so far below the picture still has their head in it.</summary>
    private const float BelowPicture = 60;

    /// <summary>Letters fill so much of their room; a number that has nearly gone covers none.</summary>
    private const float Touching = 0.8f, Faint = 0.3f;

    /// <summary>Half the width of the player's hero with their bar, and what is above it.</summary>
    private const float HeroHalf = 60, OverHerosBar = 10;

    /// <summary>Where a face is, and how large, as shares of somebody's height.</summary>
    private const float FaceHeight = 0.72f, FaceSize = 0.5f;

    private readonly List<Label> flying = [];

    /// <summary>Of all others who are fought: a number begins on none, if there is room elsewhere.</summary>
    private readonly List<(Vector2 Middle, Vector2 Size)> faces = [];

    /// <summary>Where the player's hero and their bar are seen while a number of somebody else looks for its place.</summary>
    private (Vector2 Middle, Vector2 Size) hero;

    /// <summary>Where they are seen in this frame.</summary>
    private (Vector2 Middle, Vector2 Size) heroNow;
    private int heroFrame = -1;

    /// <summary>How tall a unit is in the picture, in pixels.</summary>
    public static float TallOf(SceneObject? unit) => unit.Alive() is { } one && one.GetComponent<ModelRenderer>() is { } body && Camera.Main is { } camera
        ? Seen(camera, body.Foot + new Vector3(0, ThirdCamera.HeightOf(one), 0)).Y - Seen(camera, body.Foot).Y : 0;

    /// <summary>Where the label begins, in pixels from the unit's feet.</summary>
    public Vector2 Find(SceneObject? unit, Label label, HUDType kind)
    {
        if (unit == null || unit.GetComponent<ModelRenderer>() is not { } body || Camera.Main is not { } camera)
            return Vector2.Zero;
        var feet = Seen(camera, body.Foot);
        var tall = TallOf(unit);
        var wide = (Seen(camera, body.Foot + camera.Object.Right * (body.Model.Alive()?.Girth ?? 0) * unit.LocalScale.X) - feet).Length();
        var size = label.PrintedSize + new Vector2(Gap);
        var across = feet.X / Input.ScreenWidth;
        var side = across > 1 - NearEdge || across > NearEdge && CharacterManager.playerCS.Alive() is { } striker && Seen(camera, ThirdCamera.FootOf(striker.Object)).X < feet.X ? -1 : 1;
        var beside = Math.Max(wide, tall * Broad) + size.X / 2 + Math.Max(0, (Seen(camera, body.Foot + body.Thrown).X - feet.X) * side); // blows push him there
        var isLarge = tall > Large && unit.GetComponent<CharacterState>() is not { state: Modestatus.Player } || unit.GetComponent<CharacterState>() is { state: Modestatus.Boss } || feet.Y + tall + OverHead + Rise > Top || unit.GetComponent<CharacterState>() is { IsOpen: true }; // over his head stands the arrow
        var best = kind == HUDType.DamageEnemy ? new Vector2(-Math.Max(wide + Clear, BesideBar) - size.X / 2, tall * Chest)
            : isLarge ? new Vector2(side * beside, Math.Min(tall * Chest, Top - Rise - feet.Y))
            : new Vector2(0, Math.Max(tall + OverHead, BarOf(unit) - feet.Y + OverBar) + size.Y / 2);
        hero = CharacterManager.playerCS.Alive() is { isDie: false } player && player.Object != unit ? RoomOf(player.Object, camera) : default;
        faces.Clear();
        foreach (var foe in SceneBaseManager.instance.Alive()?.enemy ?? [])
        {
            if (!foe.IsStanding() || foe.Object == unit || foe.Object.GetComponent<ModelRenderer>() is not { } other)
                continue;
            var (foot, top) = (Seen(camera, other.Foot), Seen(camera, other.Foot + new Vector3(0, ThirdCamera.HeightOf(foe.Object), 0)).Y);
            faces.Add((foot + new Vector2(0, (top - foot.Y) * FaceHeight), new Vector2((top - foot.Y) * FaceSize)));
        }

        return Free(feet, Inside(feet, best, size), size, label);
    }

    /// <summary>Numbers rise at different paces: whether a larger one has come over this one.</summary>
    public bool IsCovered(Label label)
    {
        var (middle, size) = (ScreenSpace.FromWorld(label.Object.Position), label.PrintedSize);
        foreach (var other in flying)
        {
            if (other == null || other == label || !other.Object.ActiveInTree || other.Alpha < Faint || other.FontSize <= label.FontSize)
                continue;
            var way = Vector2.Abs(ScreenSpace.FromWorld(other.Object.Position) - middle);
            var room = (size + other.PrintedSize) / 2 * Touching;
            if (way.X < room.X && way.Y < room.Y)
                return true;
        }

        return false;
    }

    /// <summary>Who is looked for is never under a number, wherever both have gone since it began: it gives way to the nearer side, or upwards.</summary>
    public Vector2 OffHero(SceneObject? unit, Vector2 seen, Vector2 size)
    {
        if (heroFrame != Time.Frame)
            (heroFrame, heroNow) = (Time.Frame, CharacterManager.playerCS.Alive() is { isDie: false } player && Camera.Main is { } camera ? RoomOf(player.Object, camera) : default);
        seen = OffWords(OffWords(seen, size, FightBubble.Room), size, MomentCall.Room);
        if (heroNow.Size.Y <= 0 || unit == CharacterManager.playerCS.Alive()?.Object)
            return seen;
        var (off, room) = (seen - heroNow.Middle, (size + heroNow.Size) / 2);
        if (Math.Abs(off.X) >= room.X || Math.Abs(off.Y) >= room.Y)
            return seen;
        var aside = seen with { X = heroNow.Middle.X + (off.X < 0 ? -room.X : room.X) };
        return room.Y - off.Y < room.X - Math.Abs(off.X) || Keep(aside, size) != Keep(seen, size) with { X = aside.X } ? seen with { Y = heroNow.Middle.Y + room.Y } : aside;
    }

    /// <summary>A guest's face tells how he takes it, and is never under a number, however he turns, falls or grows: it gives way to where it hides neither the hero nor words, if it can.</summary>
    /// <param name="way">Where to: it stays there.</param>
    public Vector2 OffFace(SceneObject? unit, Vector2 seen, Vector2 size, ref FaceSide way)
    {
        const float share = 0.6f;
        if (!StoryRules.IsStory || unit == null || unit.GetComponent<CharacterState>() is not { state: Modestatus.Boss } || unit.GetComponent<ModelRenderer>() is not { } body || Camera.Main is not { } camera)
            return seen;
        var middle = Seen(camera, body.Face);
        var half = (Seen(camera, body.Face + camera.Object.Up * (ThirdCamera.HeightOf(unit) * share / 2)) - middle).Length();
        var face = (middle, new Vector2(2 * half));
        if (!Meets(face, seen, size))
            return seen;
        var room = size / 2 + new Vector2(half + 1);
        if (way == FaceSide.None)
        {
            var (near, far) = seen.X < middle.X ? (FaceSide.Left, FaceSide.Right) : (FaceSide.Right, FaceSide.Left);
            way = near;
            foreach (var side in (ReadOnlySpan<FaceSide>)[near, FaceSide.Above, far, FaceSide.Below])
            {
                if (At(side) is var place && (Keep(place, size) != place || Meets(heroNow, place, size) || Meets(FightBubble.Room, place, size)))
                    continue;
                way = side;
                break;
            }
        }

        return At(way);

        Vector2 At(FaceSide side) => side switch
        {
            FaceSide.Left => seen with { X = middle.X - room.X },
            FaceSide.Right => seen with { X = middle.X + room.X },
            FaceSide.Above => seen with { Y = middle.Y + room.Y },
            _ => seen with { Y = middle.Y - room.Y },
        };
    }

    /// <summary>What somebody says is read whole: a number stands beside it.</summary>
    private static Vector2 OffWords(Vector2 seen, Vector2 size, (Vector2 Middle, Vector2 Size) where)
    {
        var (middle, words) = where;
        var (off, room) = (seen - middle, (size + words) / 2);
        if (words.Y <= 0 || Math.Abs(off.X) >= room.X || Math.Abs(off.Y) >= room.Y)
            return seen;
        var aside = seen with { X = middle.X + (off.X < 0 ? -room.X : room.X) };
        return Keep(aside, size).X == aside.X ? aside : seen with { X = middle.X + (off.X < 0 ? room.X : -room.X) };
    }

    private static (Vector2 Middle, Vector2 Size) RoomOf(SceneObject unit, Camera camera)
    {
        if (unit.GetComponent<ModelRenderer>() is not { } body)
            return default;
        var (feet, top) = (Seen(camera, body.Foot), BarOf(unit) + OverHerosBar);
        return (new Vector2(feet.X, (feet.Y + top) / 2), new Vector2(HeroHalf * 2, Math.Max(0, top - feet.Y)));
    }

    /// <summary>The height of the unit's bar in the picture; 0 without one.</summary>
    private static float BarOf(SceneObject unit) =>
        unit.GetComponent<CharacterState>().Alive()?.hpBar.Alive() is { Object.ActiveInTree: true } bar ? ScreenSpace.FromWorld(bar.Object.Position).Y : 0;

    /// <summary>Numbers of somebody who isn't seen tell nothing.</summary>
    public static bool IsSeen(Vector2 feet) => feet.X >= 0 && feet.X <= Input.ScreenWidth && feet.Y >= -BelowPicture && feet.Y <= Input.ScreenHeight;

    /// <summary>The nearest place at which a number lies on no portrait, button, counter or name, wherever its unit and the picture have gone.</summary>
    public static Vector2 Keep(Vector2 seen, Vector2 size)
    {
        var y = Math.Clamp(seen.Y, Bottom + size.Y / 2, Top - size.Y / 2);
        var high = y + size.Y / 2;
        var right = high > AskedBottom ? Asked : Right;
        return new Vector2(Math.Clamp(seen.X, Input.ScreenWidth * Left + size.X / 2, Math.Max(Input.ScreenWidth * right - size.X / 2, Input.ScreenWidth * Left + size.X / 2)), y);
    }

    /// <summary>Where a number begins has to leave room for its way up.</summary>
    private static Vector2 Inside(Vector2 feet, Vector2 place, Vector2 size)
    {
        var seen = feet + place;
        return Keep(seen with { Y = Math.Min(seen.Y, Top - Rise - size.Y / 2) }, size) - feet;
    }

    private static Vector2 Seen(Camera camera, Vector3 place)
    {
        var seen = camera.ToViewport(place);
        return new Vector2(seen.X * Input.ScreenWidth, seen.Y * Input.ScreenHeight);
    }

    private Vector2 Free(Vector2 feet, Vector2 best, Vector2 size, Label label)
    {
        flying.RemoveAll(other => other == null || other == label || !other.Object.ActiveInTree);
        var found = best;
        var step = size * new Vector2(best.X < 0 ? -1 : 1, 1);
        var places = best.X == 0 ? OverHeads : Beside;
        if (!Find(true))
            Find(false);
        flying.Add(label);
        return found;

        bool Find(bool isInside)
        {
            foreach (var other in places)
            {
                var wanted = best + other * step;
                var place = Inside(feet, wanted, size);
                if (!IsFree(feet + place, size) || isInside && (Vector2.Distance(place, wanted) > 1 || faces.Exists(face => Meets(face, feet + place, size))))
                    continue;
                found = place;
                return true;
            }

            return false;
        }
    }

    private static bool Meets((Vector2 Middle, Vector2 Size) other, Vector2 middle, Vector2 size) =>
        Vector2.Abs(other.Middle - middle) is var off && off.X < (size.X + other.Size.X) / 2 && off.Y < (size.Y + other.Size.Y) / 2;

    private bool IsFree(Vector2 middle, Vector2 size)
    {
        if (hero.Size.Y > 0 && Meets(hero, middle, size))
            return false;
        foreach (var other in flying)
        {
            var way = Vector2.Abs(ScreenSpace.FromWorld(other.Object.Position) - middle);
            var room = (size + other.PrintedSize) / 2;
            if (way.X < room.X && way.Y < room.Y)
                return false;
        }

        return true;
    }
}
