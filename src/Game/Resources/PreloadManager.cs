using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Loads effects and sounds of the next scene before it is entered.</summary>
public sealed partial class PreloadManager : MonoSingleton<PreloadManager>
{
    /// <summary>Nothing is on its way any more.</summary>
    public bool IsLoaded { get; private set; }

    /// <summary>Begins anew: another scene is on its way.</summary>
    public new void Init() => IsLoaded = false;

    protected override void OnCreated()
    {
        base.OnCreated();
        EventManager.Instance.AddListener<EventLoadSceneProgressBiggerThan50>(OnHalfLoaded);
    }

    /// <summary>Scenes without a battle need nothing beside themselves.</summary>
    private void OnHalfLoaded(EventLoadSceneProgressBiggerThan50 e) => IsLoaded = true;
}
