using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// The name over somebody or something in town, with a sign above it if there is any. It makes way for the screen's buttons, and
/// for a fight.
/// </summary>
public sealed class HeadName : Component
{
    private const string Template = "Prefab/UIPanel/NpcHeadTip", SignTemplate = "Prefab/UIPanel/NpcTaskState", Marked = "Marked";
    internal const float LookPeriod = 0.2f;
    private const float SignAboveName = 34, SecondLine = 26;

    /// <summary>Names stand so far apart at least, above and beside each other, or one of them isn't shown.</summary>
    private const float Between = 6, Beside = 18;

    /// <summary>A name stands so far from a button beside it, whose caption is wider.</summary>
    internal const float BesideButtons = 34;

    /// <summary>Who is hardly seen any more has no name: it would hang over empty ground.</summary>
    private const float Faint = 0.3f;

    /// <summary>In town they have a name to whom the hero has come, and who is pointed at: a picture full of names is none.</summary>
    internal const float InTown = 1.8f;

    private SceneObject? label, sign;
    private float height;
    private bool isCovered, isMarked, isOverAnother, isPointedAt;

    /// <summary>A name above somebody's head is taken for theirs up to so many pixels over it, and so near to the owner others are looked for.</summary>
    private const float OverHead = 80, Neighbourhood = 5;

    private static readonly List<ModelRenderer> near = [];

    /// <summary>Something else stands in its place.</summary>
    public bool IsHidden { get; set; }

    /// <summary>From how far it can be read. Who has a sign is named from everywhere.</summary>
    public float Sight { get; set; } = float.PositiveInfinity;

    private bool IsNear => isMarked || isPointedAt || Sight == float.PositiveInfinity
        || CharacterManager.player is { } hero
        && Vector3.Distance(hero.Position, Object.Position) < (GameLibrary.IsMajorScene() ? Math.Min(Sight, InTown) : Sight);

    /// <summary>Whoever stood right before the camera has left the picture, and their name with them.</summary>
    private bool HasFaded => Object.GetComponent<ModelRenderer>() is { Presence: < Faint };

    /// <summary>The player's name.</summary>
    private static SceneObject? Own =>
        SetMainHeroName.Instance.Alive()?.objSocietyName.Alive() is { ActiveInTree: true } own ? own : null;

    /// <summary>Over where one sees them: in a blow the body may be a step before its place.</summary>
    private Vector3 Place =>
        BattleUtil.WorldToScreenPoint((Object.GetComponent<ModelRenderer>() is { } body ? body.Foot : Object.Position)
            + new Vector3(0, height, 0));

    /// <summary>Shows a name so high above the object's feet.</summary>
    public void Show(string name, float above)
    {
        height = above;
        if (label == null)
            label = CharacterManager.MakeHead(Template, Object.Name + "_Name");
        if (label != null)
            (label.Active, label.GetComponent<Label>()!.Text) = (false, name);
    }

    /// <summary>Puts a sign above the name, or takes it away.</summary>
    public void Mark(string? sprite)
    {
        if (sign == null && sprite is not null)
            sign = CharacterManager.MakeHead(SignTemplate, Object.Name + "_Sign");
        if (sign == null)
            return;
        isMarked = sprite is not null;
        sign.Active = false;
        if (sprite is not null)
            sign.Find<Sprite>("Icon").SpriteName = sprite;
    }

    protected override void OnCreated() => CallEvery(LookForButtons, LookPeriod, LookPeriod);

    protected override void OnLateFrame()
    {
        if (label == null)
            return;
        var isSeen = IsNear && BattleUtil.IsInView(Object.Position);
        if (isSeen)
        {
            label.Position = Place;
            MakeWay(label);
        }

        isSeen = isSeen && !isCovered && !HeadBubble.Covers(label);
        isSeen = isSeen && !IsHidden && !HasFaded;
        label.Active = isSeen && (isMarked || !isOverAnother && !IsInTheWay(label));
        label.Tag = isMarked ? Marked : "";
        if (sign == null)
            return;
        sign.Active = isSeen && isMarked;
        sign.LocalPosition = label.LocalPosition + new Vector3(0, SignAboveName, 0);
    }

    protected override void OnReturnedToPool()
    {
        foreach (var part in (ReadOnlySpan<SceneObject?>)[label, sign])
        {
            if (part != null)
                part.Active = false;
        }
    }

    protected override void OnDestroyed()
    {
        foreach (var part in (ReadOnlySpan<SceneObject?>)[label, sign])
        {
            if (part != null)
                part.Destroy();
        }
    }

    /// <summary>Whoever stands beside the player has their name above the player's.</summary>
    private static void MakeWay(SceneObject label)
    {
        if (Own is { } own && own.Parent == label.Parent && Touch(own, label) is > 0 and var room)
            label.LocalPosition = label.LocalPosition with { Y = own.LocalPosition.Y + room };
    }

    /// <summary>A name that nobody looks for makes way for a fight, for other names and for the hero.</summary>
    private static bool IsInTheWay(SceneObject label) => FightTouch.IsInTheThick || IsOverAnother(label) || HidesHero(label);

    /// <summary>Of two names in one place the one with a sign is read, else the one nearer to the player's; of several on one spot the first.</summary>
    private static bool IsOverAnother(SceneObject label)
    {
        var middle = Own?.LocalPosition ?? Vector3.Zero;
        var distance = Vector3.Distance(middle, label.LocalPosition);
        var isFirst = false;
        foreach (var other in label.Parent!.Children)
        {
            isFirst |= other == label;
            if (other.Active && other != label && Touch(other, label) > 0
                && (other.Tag == Marked || Vector3.Distance(middle, other.LocalPosition) is var theirs && (theirs < distance || !isFirst && theirs == distance)))
                return true;
        }

        return false;
    }

    private static bool HidesHero(SceneObject label)
    {
        var (middle, half) = (ScreenSpace.FromWorld(label.Position), label.GetComponent<Label>()!.PrintedSize / 2);
        return PlateRoom.HidesHero(middle - half, middle + half);
    }

    /// <summary>How far apart two names must stand that are in each other's way; 0 when they aren't.</summary>
    private static float Touch(SceneObject one, SceneObject other)
    {
        if (one.GetComponent<Label>() is not { Text.Length: > 0 } first || other.GetComponent<Label>() is not { } second)
            return 0;
        var between = Vector3.Abs(one.LocalPosition - other.LocalPosition);
        var room = (first.PrintedSize + second.PrintedSize) / 2;
        return between.X < room.X + Beside && between.Y < room.Y + Between ? room.Y + Between : 0;
    }

    /// <summary>Whether somebody stands before the owner, and the name right over that one's head.</summary>
    private bool IsTakenForAnothers()
    {
        if (Camera.Main is not { } camera)
            return false;
        var (point, depth) = (ScreenSpace.FromWorld(Place), camera.ToScreen(Object.Position).Z);
        ModelRenderer.FindNear(Object.Position, Neighbourhood, near);
        foreach (var other in near)
        {
            if (other.Object == Object || other.Presence < Faint || other.GetComponent<CharacterState>() == null && other.GetComponent<NPCMotion>() == null || camera.ToScreen(other.Foot).Z >= depth)
                continue;
            var body = PlateRoom.BodyOf(other.Object);
            if (body.Meets(new PlateRoom.Area(point, point), 0) || body.Meets(new PlateRoom.Area(point - new Vector2(0, OverHead), point), 0))
                return true;
        }

        return false;
    }

    /// <summary>Whoever isn't seen has no name to show: a crowded town would look for buttons all the time.</summary>
    private void LookForButtons()
    {
        isPointedAt = GameLibrary.IsMajorScene() && BattleUtil.IsInView(Object.Position) && !TouchRouter.IsOverWidget
            && PlateRoom.BodyOf(Object).Meets(new PlateRoom.Area(Input.Pointer, Input.Pointer), 0);
        var text = label == null ? null : label.GetComponent<Label>();
        var hasTwoLines = text != null && text.Text.Contains('\n');
        isCovered = !IsNear || !BattleUtil.IsInView(Object.Position)
            || CharacterManager.IsHeadCovered(label == null ? Place : label.Position, hasTwoLines ? SecondLine : 0,
            text == null ? 0 : text.PrintedSize.X / 2 + BesideButtons);
        isOverAnother = !isCovered && !isMarked && GameLibrary.IsMajorScene() && IsTakenForAnothers();
    }
}
