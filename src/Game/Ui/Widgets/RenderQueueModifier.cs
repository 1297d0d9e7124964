using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Keeps the effects below its object directly before or behind a widget, wherever its panel lies.</summary>
public sealed class RenderQueueModifier : Component
{
    public Widget? m_target;
    public RenderType m_type;

    /// <summary>Each effect lies before the one above it, instead of all in one place.</summary>
    public bool isAccumule;

    private IQueued[] _renderers = [];
    private int _lastQueue;

    public enum RenderType { FRONT = 0, BACK = 1 }

    /// <summary>Looks for the effects anew: some came or went.</summary>
    public void GetRender()
    {
        _lastQueue = 0;
        _renderers = [.. Object.GetComponentsBelow<IQueued>()];
    }

    protected override void OnStarted() => GetRender();

    protected override void OnFrame()
    {
        if (m_target == null || _renderers.Length == 0)
            return;
        m_target.StandsAlone = true;
        var queue = m_target.RenderQueue + (m_type == RenderType.FRONT ? 1 : -1);
        if (m_target.RenderQueue == 0 || queue == _lastQueue)
            return;
        _lastQueue = queue;
        for (var i = 0; i < _renderers.Length; i++)
            _renderers[i].RenderQueue = queue + (isAccumule ? i : 0);
    }
}
