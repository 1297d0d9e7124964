using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// What of the picture is taken: by the screen's own parts, over which no bar lies, and by bodies.
/// </summary>
internal sealed class PlateRoom : Component
{
    private const float LookPeriod = 0.25f, Gap = 6;

    /// <summary>What covers more of the picture than this is a veil or a red edge: words may lie on it.</summary>
    private const float MostOfPicture = 0.2f;

    /// <summary>What has faded as far as this is hardly seen any more.</summary>
    private const float Clear = 0.16f;

    /// <summary>One looks at who was struck for so long.</summary>
    private const float BlowIsSeen = 0.5f;

    /// <summary>Half the width of somebody with their bar, and of a thing.</summary>
    private const float HalfBody = 46, HalfThing = 36;

    /// <summary>The face of somebody large, as shares of what they take of the picture.</summary>
    private const float FaceHigh = 0.45f, FaceHalf = 0.3f;

    /// <summary>A guest's face reaches so many times as far around his eyes as what is above them, and at least so far: he runs, and words come after him.</summary>
    private const float AroundEyes = 1.3f, LeastFace = 28;

    /// <summary>What follows somebody itself.</summary>
    private static readonly string[] Moving = ["Panel", "ArenaDragCam", "MaskPanel", "Speech"];

    /// <summary>The waves of a camp lie beside the screen.</summary>
    private const string Camp = "TowerDefencePanel/Widget1";

    private readonly List<Area> standing = [];
    private readonly List<Widget> widgets = [];
    private float lookedAt = float.MinValue;

    /// <summary>The next who asks is told of what has just come, too.</summary>
    public void LookAgain() => lookedAt = float.MinValue;

    /// <summary>Whether something of the screen lies there.</summary>
    public bool IsTaken(Vector2 point) => IsTaken(new Area(point, point));

    public bool IsTaken(Area room)
    {
        LookAtScreen();
        foreach (var other in standing)
        {
            if (other.Meets(room, 0))
                return true;
        }

        return false;
    }

    /// <summary>Whether something from one corner to the other would lie over the player's hero.</summary>
    public static bool HidesHero(Vector2 low, Vector2 high) =>
        CharacterManager.playerCS.Alive() is { isDie: false } hero && BodyOf(hero.Object).Meets(new Area(low, high), 0);

    /// <summary>The nearest place beside or above the player's hero for something that would lie over them, on the side of whom it speaks of.</summary>
    public static Vector2 OffHero(Vector2 middle, Vector2 size, float about)
    {
        if (CharacterManager.playerCS.Alive() is not { isDie: false } hero || BodyOf(hero.Object) is var body && !body.Meets(new Area(middle - size / 2, middle + size / 2), 0))
            return middle;
        var (beside, above) = (about < (body.Low.X + body.High.X) / 2 ? body.Low.X - size.X / 2 : body.High.X + size.X / 2, body.High.Y + size.Y / 2);
        return Math.Abs(beside - middle.X) < above - middle.Y ? middle with { X = beside } : middle with { Y = above };
    }

    /// <summary>The same over the ordinary foe whom they strike just now or have just struck, and over those who are about to strike them: one sees blows land, and come.</summary>
    public static bool HidesBlow(Vector2 low, Vector2 high)
    {
        if (CharacterManager.playerCS.Alive() is not { isDie: false } hero)
            return false;
        var room = new Area(low, high);
        if ((hero.mCurSkillStatus is >= SkillStatus.attack1 and <= SkillStatus.skill4 || Time.Seconds < hero.MetAt + BlowIsSeen) && hero.attackTarget.Alive() is { state: Modestatus.Monster } struck && Hides(struck))
            return true;
        foreach (var foe in SceneBaseManager.instance.Alive()?.enemy ?? [])
        {
            if (foe.IsStanding() && foe.GetComponent<Monster_AI>() is { IsAboutToStrike: true } mind && mind.targetCs == hero && Hides(foe))
                return true;
        }

        return false;

        bool Hides(CharacterState foe) => BodyOf(foe.Object).Meets(room, 0);
    }

    /// <summary>The same over red ground: one sees where it ends, and what comes down there.</summary>
    public static bool HidesRed(Area room)
    {
        if (Camera.Main is not { } camera || CharacterManager.playerCS.Alive() is not { isDie: false } hero || EffectBossWarn.Shown.Count == 0)
            return false;
        var middle = (room.Low + room.High) / 2;
        ReadOnlySpan<Vector2> points = [middle, room.Low, room.High, new(room.Low.X, room.High.Y), new(room.High.X, room.Low.Y)];
        foreach (var point in points)
        {
            var sight = camera.RayAt(point);
            if (EffectBossWarn.IsMarkedFor(hero, sight.Origin + sight.Direction * ((hero.Object.Position.Y - sight.Origin.Y) / sight.Direction.Y), isSeen: true))
                return true;
        }

        return false;
    }

    /// <summary>The same over the green step beside red ground, or the arrows that run there from the hero's feet.</summary>
    public static bool HidesWayOff(Area room)
    {
        if (Camera.Main is not { WayOff: { IsWanted: true } step } camera)
            return false;
        var (from, to) = (camera.ToScreen(step.From), camera.ToScreen(step.At));
        var half = new Vector2(MathF.Abs(camera.ToScreen(step.At + camera.Object.Right * step.Half).X - to.X));
        var (feet, middle) = (new Vector2(from.X, from.Y), new Vector2(to.X, to.Y));
        return room.Meets(new Area(Vector2.Min(feet, middle - half), Vector2.Max(feet, middle + half)), 0);
    }

    /// <summary>The same over what there is to go for, to strike, or to keep one's eyes on.</summary>
    /// <param name="speaker">Whoever speaks of it may be that themselves.</param>
    public static bool HidesGoal(Vector2 low, Vector2 high, SceneObject speaker)
    {
        if (HidesWayOff(new Area(low, high)))
            return true;
        foreach (var thing in SceneBaseManager.GuestsWatched)
        {
            if (thing != speaker && ThingsRoom(thing).Meets(new Area(low, high), 0))
                return true;
        }

        if (Camera.Main is not { } camera)
            return false;
        if (SceneUIManager.instance.Alive()?.guideArrow.Alive() is { IsShown: true, arrow: { } arrow } && Around(arrow.Position).Meets(new Area(low, high), 0))
            return true;
        if (SceneBaseManager.instance.Alive()?.Beckons.Alive() is not { } goal || goal == speaker)
            return false;
        if (goal.GetComponent<CharacterState>() is { } one)
            return one.state != Modestatus.Boss && BodyOf(goal).Meets(new Area(low, high), 0);
        return Around(goal.Position).Meets(new Area(low, high), 0);

        Area Around(Vector3 place)
        {
            var (seen, half) = (camera.ToScreen(place), new Vector2(HalfThing));
            return new Area(new Vector2(seen.X, seen.Y) - half, new Vector2(seen.X, seen.Y) + half);
        }
    }

    /// <summary>Whether somebody's face is there who fights the player: one looks at it to know what comes.</summary>
    public static bool HidesFace(Area room)
    {
        foreach (var foe in SceneBaseManager.instance.Alive()?.enemy ?? [])
        {
            if (foe.IsStanding() && (!foe.Invisible || foe == BossBlood.Seen) && FaceOf(foe.Object, BodyOf(foe.Object)).Meets(room, 0))
                return true;
        }

        return false;
    }

    /// <summary>Whether a part of the screen does.</summary>
    public static bool HidesFace(Widget part) => HidesFace(RoomOf(part));

    /// <summary>Whether a part of the screen lies on the player's hero, on the guest's face, on what he carries, or on what one has to keep one's eyes on.</summary>
    public static bool HidesLead(Widget part)
    {
        if (GameLibrary.isBossChuChang)
            return false;
        var room = RoomOf(part);
        if (HidesHero(room.Low, room.High))
            return true;
        return GameLibrary.bossBlood.Alive()?.Boss.Alive() is { isDie: false, Invisible: false } guest && (FaceOf(guest.Object, BodyOf(guest.Object)).Meets(room, 0) || SceneBaseManager.GuestsWatched.Any(thing => ThingsRoom(thing).Meets(room, 0)));
    }

    /// <summary>Whether other parts of the screen lie where this one is about to stand.</summary>
    public static bool IsTaken(Widget part) => SceneUIManager.instance.Alive()?.Plates.IsTaken(RoomOf(part)) == true;

    private static Area RoomOf(Widget part)
    {
        Span<Vector3> corners = stackalloc Vector3[4];
        part.WorldCorners(corners);
        var (low, high) = (ScreenSpace.FromWorld(corners[0]), ScreenSpace.FromWorld(corners[0]));
        foreach (var corner in corners)
            (low, high) = (Vector2.Min(low, ScreenSpace.FromWorld(corner)), Vector2.Max(high, ScreenSpace.FromWorld(corner)));
        return new Area(low, high);
    }

    /// <summary>All that a thing takes of the picture.</summary>
    private static Area ThingsRoom(SceneObject thing)
    {
        if (Camera.Main is not { } camera || thing.GetComponent<ModelRenderer>() is not { } body)
            return default;
        var right = camera.Object.Right;
        var (least, most) = body.Fill(right, Vector3.Cross(right, Vector3.UnitY));
        var (at, middle) = (thing.Position, Vector3.Dot(thing.Position, right));
        var (low, high) = (camera.ToScreen(at with { Y = least.Y } + right * (least.X - middle)), camera.ToScreen(at with { Y = most.Y } + right * (most.X - middle)));
        return new Area(new Vector2(low.X, low.Y), new Vector2(high.X, high.Y));
    }

    private void LookAtScreen()
    {
        if (Time.RealSeconds - lookedAt < LookPeriod)
            return;
        lookedAt = Time.RealSeconds;
        standing.Clear();
        Span<Vector3> corners = stackalloc Vector3[4];
        IEnumerable<SceneObject> parts = Object.Children;
        if (Object.Parent.Alive()?.Find(Camp).Alive() is { } camp)
            parts = parts.Concat(camp.Children);
        foreach (var part in parts)
        {
            if (!part.Active || Moving.Contains(part.Name))
                continue;
            part.GetComponentsBelow(widgets);
            foreach (var widget in widgets)
            {
                if (!widget.IsVisible || !widget.Object.ActiveInTree || widget is not (Sprite or Label))
                    continue;
                widget.WorldCorners(corners);
                var (low, high) = (new Vector2(float.MaxValue), new Vector2(float.MinValue));
                foreach (var corner in corners)
                    (low, high) = (Vector2.Min(low, ScreenSpace.FromWorld(corner)), Vector2.Max(high, ScreenSpace.FromWorld(corner)));
                var size = high - low;
                if (size.X * size.Y < Input.ScreenWidth * Input.ScreenHeight * MostOfPicture && !HasFaded(widget.Object, part))
                    standing.Add(new Area(low, high));
            }
        }
    }

    /// <summary>News that have passed stay where they were, wholly transparent, until the next ones come.</summary>
    private static bool HasFaded(SceneObject shown, SceneObject part)
    {
        for (var at = shown; at != null; at = at == part ? null : at.Parent)
        {
            if (at.GetComponent<Widget>() is { Alpha: < Clear } || at.GetComponent<Panel>() is { Alpha: < Clear })
                return true;
        }

        return false;
    }

    /// <summary>What somebody takes of the picture, with their bar.</summary>
    internal static Area BodyOf(SceneObject unit)
    {
        if (Camera.Main is not { } camera)
            return default;
        var body = unit.GetComponent<ModelRenderer>();
        var foot = body != null ? body.Foot : unit.Position; // where one sees them stand
        if (body != null && unit.GetComponent<CharacterState>() is { state: Modestatus.Boss })
        {
            // They rear up, lie down and grow: all of them counts as it is now, with what is on their head.
            var right = camera.Object.Right;
            var into = Vector3.Cross(right, Vector3.UnitY);
            var (least, most) = body.Fill(right, into);
            (foot.Y, most.Y) = (foot.Y + body.High, most.Y + body.High);
            foreach (var thing in Stuck.WornBy(body))
            {
                var (from, to) = thing.Fill(right, into);
                (least, most) = (Vector3.Min(least, from), Vector3.Max(most, to));
            }

            var middle = Vector3.Dot(foot, right);
            return new Area(new Vector2(camera.ToScreen(foot + right * (least.X - middle)).X, camera.ToScreen(foot).Y),
                new Vector2(camera.ToScreen(foot + right * (most.X - middle)).X, camera.ToScreen(foot with { Y = most.Y }).Y));
        }

        var high = body != null ? body.High : 0; // who is thrown up takes all from the ground to their hat
        var (feet, head) = (camera.ToScreen(foot), camera.ToScreen(foot + new Vector3(0, ThirdCamera.HeightOf(unit) + high, 0)));
        var bar = unit.GetComponent<CharacterState>().Alive()?.hpBar.Alive() is { Object.ActiveInTree: true } shown ? ScreenSpace.FromWorld(shown.Object.Position).Y + Gap : 0;
        return new Area(new Vector2(feet.X - HalfBody, feet.Y), new Vector2(feet.X + HalfBody, Math.Max(head.Y, bar)));
    }

    /// <summary>Where somebody's face is seen, however they lie, hang or stretch, and what they have on their head. A mast is no hat, and no face is wider than its body.</summary>
    internal static Area FaceOf(SceneObject unit, Area body)
    {
        var (middle, high) = ((body.Low.X + body.High.X) / 2, body.High.Y - body.Low.Y);
        var half = Math.Min((body.High.X - body.Low.X) / 2, high * FaceHalf);
        if (Camera.Main is not { } camera || unit.GetComponent<ModelRenderer>() is not { Model: { } model } seen || seen.TurnedOver == 0 && unit.GetComponent<CharacterState>() is not { state: Modestatus.Boss })
            return new Area(new Vector2(middle - half, body.High.Y - high * FaceHigh), new Vector2(middle + half, body.High.Y));
        var (at, _) = seen.Eyes;
        var eyes = camera.ToScreen(at);
        half = Math.Max(LeastFace, AroundEyes * (camera.ToScreen(at + camera.Object.Up * (model.Brow * unit.LocalScale.Y)).Y - eyes.Y));
        return new Area(new Vector2(Math.Max(eyes.X - half, Math.Min(body.Low.X, eyes.X - LeastFace)), eyes.Y - half), new Vector2(Math.Min(eyes.X + half, Math.Max(body.High.X, eyes.X + LeastFace)), seen.TurnedOver == 0 ? Math.Max(eyes.Y + half, Math.Min(body.High.Y, eyes.Y - half + high * FaceHigh)) : eyes.Y + half));
    }

    internal readonly record struct Area(Vector2 Low, Vector2 High)
    {
        public bool Meets(Area other, float gap) =>
            Low.X - gap < other.High.X && High.X + gap > other.Low.X && Low.Y - gap < other.High.Y && High.Y + gap > other.Low.Y;
    }
}
