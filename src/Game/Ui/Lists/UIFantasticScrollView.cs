using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>A scroll view whose owner says how long the content is: lists that show thousands of items with a few rows.</summary>
public class UIFantasticScrollView : ScrollView
{
    /// <summary>Axes of templates that set no movement.</summary>
    public Vector3 scale;

    /// <summary>Where a reset brings the content, for templates that set no pivot.</summary>
    public Vector2 relativePositionOnReset;

    public UIFantasticScrollView() => bounds = default;

    protected override bool AlwaysSprings => true;

    /// <summary>Does nothing: the bounds stay as the owner wrote them.</summary>
    public override void InvalidateBounds()
    {
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        if (movement != Movement.Custom && scale.LengthSquared() > 0.001f)
        {
            movement = (scale.X, scale.Y) switch
            {
                (1, 0) => Movement.Horizontal,
                (0, 1) => Movement.Vertical,
                (1, 1) => Movement.Unrestricted,
                _ => Movement.Custom,
            };
            if (movement == Movement.Custom)
                customMovement = new Vector2(scale.X, scale.Y);
            scale = Vector3.Zero;
        }

        if (contentPivot != Pivot.TopLeft || relativePositionOnReset == Vector2.Zero)
            return;
        contentPivot = (Pivot)(3 * Third(relativePositionOnReset.Y) + Third(relativePositionOnReset.X));
        relativePositionOnReset = Vector2.Zero;

        static int Third(float share) => Math.Clamp((int)MathF.Round(share * 2), 0, 2);
    }
}

/// <summary>Lets drags on its object scroll such a view.</summary>
public class UIDragFantasticScrollView : DragForwarder
{
    /// <summary>The view, in templates that name it so.</summary>
    public ScrollView? draggablePanel;

    protected override void OnEnabled()
    {
        if (scrollView == null)
            scrollView = draggablePanel;
        draggablePanel = null;
    }
}
