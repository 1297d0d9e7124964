using System.Globalization;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Counts the seconds until the own hero stands again. Meanwhile the player may drag the camera over the court.</summary>
public sealed class RebornPanel : Component
{
    private const float DragScale = 0.01f;

    public Label laRebornCD;
    public Sprite spRebornCD;

    private CDTimer.CD? cd;
    private GroundDrag? drag;

    public void ShowRebornCD(int rebornCD)
    {
        HideRevornCD();
        Object.Active = true;
        foreach (var part in spRebornCD.Object.GetComponents<Tween>())
            part.Replay();

        LetDrag();
        cd = CDTimer.GetInstance().AddCD(
            1, (left, _) => laRebornCD.Text = left.ToString(CultureInfo.InvariantCulture), rebornCD + 1, doInstant: true);
        cd.OnRemove = (_, _) =>
        {
            if (drag != null)
                drag.Handle = null;
            if (this != null)
                Object.Active = false;
        };
    }

    /// <summary>The hero stands again, or the battle is over.</summary>
    public void HideRevornCD()
    {
        CDTimer.GetInstance().RemoveCD(cd);
        cd = null;
    }

    /// <summary>Whoever looks around by hand follows no mate any more.</summary>
    private static void StopFollowing(SceneObject dragged)
    {
        if (ThirdCamera.instance.Alive() is { } camera)
            camera._MainPlayer = null;
    }

    private void LetDrag()
    {
        if (Camera.Main is not { } camera)
            return;
        drag = camera.Object.GetOrAddComponent<GroundDrag>();
        Notices.Of(Object).DragStart = StopFollowing;
        (drag.Handle, drag.Scale) = (Object, new System.Numerics.Vector2(DragScale));
        if (BattleKind.Running.Outlook is var (right, left, up, down))
            drag.SetDragBounds(right, left, up, down, 0);
    }
}

/// <summary>A fallen hero on the small map, and the seconds until they stand again.</summary>
public sealed class HeroRebornThumb : Component
{
    public Sprite SpHeadIcon;
    public Label LaRebornCD;
}
