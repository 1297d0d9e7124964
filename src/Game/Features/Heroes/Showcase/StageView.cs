using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Puts the showcase on a page: its camera's picture on this object, the place behind the hero on another.</summary>
public sealed class StageView : Component
{
    /// <summary>Shows the place.</summary>
    public Picture? back;

    /// <summary>Path of another camera on the stage, for a set of its own; without it the camera that follows the unit.</summary>
    public string film = "";

    private Camera? own;

    protected override void OnEnabled() => Show();

    protected override void OnFrame() => Show();

    private void Show()
    {
        if (HeroPosEmbattle.instance.Alive() is not { } stage)
            return;
        if (film.Length > 0 && own == null)
            own = stage.Object.Find(film).Alive()?.GetComponent<Camera>();
        if (GetComponent<CameraPicture>() is { } picture)
            picture.Camera = own.Alive() ?? stage.showCamera;
        if (back != null && stage.Backdrop != null)
            back.Texture = stage.Backdrop;
    }
}
