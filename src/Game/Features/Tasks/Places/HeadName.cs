using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>The name over somebody or something in town, with a sign above it if there is any. It makes way for the screen's buttons.</summary>
public sealed class HeadName : Component
{
    private const string Template = "Prefab/UIPanel/NpcHeadTip", SignTemplate = "Prefab/UIPanel/NpcTaskState";
    private const float LookPeriod = 0.2f, SignAboveName = 34, LineHeight = 26;

    private SceneObject? label, sign;
    private float height;
    private bool isCovered, isMarked;

    /// <summary>Something else stands in its place.</summary>
    public bool IsHidden { get; set; }

    /// <summary>From how far it can be read.</summary>
    public float Sight { get; set; } = float.PositiveInfinity;

    private bool IsNear => Sight == float.PositiveInfinity
        || CharacterManager.player is { } hero && Vector3.Distance(hero.Position, Object.Position) < Sight;

    private Vector3 Place => BattleUtil.WorldToScreenPoint(Object.Position + new Vector3(0, height, 0));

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
            sign.Find("Icon")!.GetComponent<Sprite>()!.SpriteName = sprite;
    }

    protected override void OnCreated() => CallEvery(LookForButtons, LookPeriod, LookPeriod);

    protected override void OnLateFrame()
    {
        if (label == null)
            return;
        var isSeen = !isCovered && IsNear && BattleUtil.IsInView(Object.Position);
        if (isSeen)
        {
            label.Position = Place;
            MakeWay(label);
        }

        isSeen = isSeen && !HeadBubble.Covers(label.LocalPosition);
        label.Active = isSeen && !IsHidden;
        if (sign == null)
            return;
        sign.Active = isSeen && isMarked && !IsHidden;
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
        if (SetMainHeroName.Instance.Alive()?.objSocietyName.Alive() is not { ActiveInTree: true } own
            || own.GetComponent<Widget>() is not { } ownName || label.GetComponent<Widget>() is not { } name || own.Parent != label.Parent)
            return;
        var between = label.LocalPosition - own.LocalPosition;
        if (MathF.Abs(between.X) < (PrintedWidth(name) + PrintedWidth(ownName)) / 2 && MathF.Abs(between.Y) < LineHeight)
            label.LocalPosition = label.LocalPosition with { Y = own.LocalPosition.Y + LineHeight };
    }

    private static float PrintedWidth(Widget name) => name is Label text ? text.PrintedSize.X : name.Width;

    private void LookForButtons() => isCovered = CharacterManager.IsHeadCovered(Place);
}
