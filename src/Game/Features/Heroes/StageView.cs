using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Puts the showcase on a page: its camera's picture on this object, the place behind the hero on another.</summary>
public sealed class StageView : Component
{
    /// <summary>Shows the place.</summary>
    public Picture? back;

    protected override void OnEnabled() => Show();

    protected override void OnFrame() => Show();

    private void Show()
    {
        if (HeroPosEmbattle.instance.Alive() is not { } stage)
            return;
        if (GetComponent<CameraPicture>() is { } film)
            film.Camera = stage.showCamera;
        if (back != null && stage.Backdrop != null)
            back.Texture = stage.Backdrop;
    }
}
