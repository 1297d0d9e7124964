using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Opens the screen of the update when its scene begins.</summary>
public sealed class HotUpdateScreen : Component
{
    protected override void OnStarted() =>
        Resources.Load<SceneObject>("Prefab/HotUpdate_Loading")?.Copy(UiRoot.Current.Alive()?.Object);
}
