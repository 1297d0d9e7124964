namespace Harbour.Engine;

/// <summary>
/// Something from the 3D world that stands among the widgets: particles, a model. It is drawn in the order of queue numbers,
/// as panels and their widgets are.
/// </summary>
public interface IQueued
{
    int RenderQueue { get; set; }
}
