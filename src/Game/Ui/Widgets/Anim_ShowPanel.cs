using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Shows and hides a drawing panel with all that it holds, while its objects stay alive.</summary>
public sealed class Anim_ShowPanel : Anim_ShowObject
{
    /// <summary>Raised when the panel was hidden.</summary>
    public event Action<Anim_ShowPanel>? OnVisibilityChanged;

    private Panel? m_panel;
    private bool m_updateVisibilityReady;

    public override void UpdateVisibility()
    {
        if (m_panel == null || m_lastVisibleState == m_visible)
            return;
        base.UpdateVisibility();
        m_panel.Enabled = m_visible;
        VisibilityWalk.Run(Object, m_visible);
        if (!m_visible && m_updateVisibilityReady)
            OnVisibilityChanged?.Invoke(this);
    }

    protected override void OnCreated()
    {
        m_panel = GetComponent<Panel>();
        base.OnCreated();
        m_updateVisibilityReady = true;
    }
}
