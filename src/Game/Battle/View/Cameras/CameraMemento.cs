using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Where the main camera was before somebody borrowed it.</summary>
public sealed record CameraMemento(ThirdCamera ThirdCameraData, float MainCameraFieldView, SceneObject? MainCameraParent);

/// <summary>Keeps one of them.</summary>
public sealed class MementoCaretaker
{
    private CameraMemento? kept;

    public void SaveCameraMemento(CameraMemento? memento) => kept = memento;

    public CameraMemento? GetCameraMemento() => kept;
}
