/*
 * Switches a panel and the visibility bindings below it on and off together, and resizes a widget
 * by moving two sides of its anchor. The base class stores each request in m_visible and calls
 * UpdateVisibility, which acts only when that differs from m_lastVisibleState. The expand and
 * shrink calls go through Stretch, which keeps the wanted size for UpdateStretch to write into the
 * anchor. OnCreated must run first: it finds the panel and measures the size that shrinking
 * returns to.
 */
using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Shows and hides a drawing panel with all that it holds, while its objects stay alive; also makes it larger.</summary>
public sealed class Anim_ShowPanel : Anim_ShowObject
{
    /// <summary>Stretches the panel's widget over a share of something else.</summary>
    public Anchor? m_stretch;

    /// <summary>The share when expanded.</summary>
    public Vector2 m_expandedRelativeSize;

    private readonly List<KestroVisibilityBindingExt> m_visibilityBindings = [];
    private Vector2 m_originalRelativeSize;
    private Vector2 m_currentRelativeSize;
    private Panel? m_panel;
    private bool m_updateVisibilityReady;

    /// <summary>Raised when the panel was hidden.</summary>
    public event Action<Anim_ShowPanel>? OnVisibilityChanged;

    public void ExpandPanel() => Stretch(m_expandedRelativeSize);

    public void ShrinkPanel() => Stretch(m_originalRelativeSize);

    /// <summary>
    /// Y comes from the current size, so a height that was expanded before stays as it is.
    /// </summary>
    public void ExpandHorizontalPanel() => Stretch(m_currentRelativeSize with { X = m_expandedRelativeSize.X });

    public void ShrinkHorizontalPanel() => Stretch(m_currentRelativeSize with { X = m_originalRelativeSize.X });

    public void ExpandVerticalPanel() => Stretch(m_currentRelativeSize with { Y = m_expandedRelativeSize.Y });

    public void ShrinkVerticalPanel() => Stretch(m_currentRelativeSize with { Y = m_originalRelativeSize.Y });

    /// <summary>Takes the first size again with the next stretch.</summary>
    public void Reset() => m_currentRelativeSize = m_originalRelativeSize;

    public void UpdateStretch()
    {
        if (m_stretch == null)
            return;
        // The left side stays and the right one moves: left at 0.25 and a width of 0.5 put right
        // at 0.75. An axis that lacks a side is skipped.
        if (m_stretch.Left is { } left && m_stretch.Right is { } right)
            right.share = left.share + m_currentRelativeSize.X;
        if (m_stretch.Bottom is { } bottom && m_stretch.Top is { } top)
            top.share = bottom.share + m_currentRelativeSize.Y;
        m_stretch.Follow();
    }

    public override void UpdateComponents()
    {
        foreach (var binding in Object.GetComponentsBelow<KestroVisibilityBindingExt>(withInactive: true))
        {
            // The search runs at creation and again before each hide, so known bindings turn up
            // repeatedly.
            if (!m_visibilityBindings.Contains(binding))
                m_visibilityBindings.Add(binding);
        }
    }

    public override void UpdateVisibility()
    {
        // The base makes both states equal and returns nothing, so the test has to be made here,
        // before calling it.
        if (m_panel == null || m_lastVisibleState == m_visible)
            return;
        base.UpdateVisibility();
        m_panel.Enabled = m_visible;
        VisibilityWalk.Run(Object, m_visible);
        foreach (var binding in m_visibilityBindings.Where(static b => b != null))
        {
            binding.SetDisabled(!m_visible);
            binding.Enabled = m_visible;
        }

        // The first pass runs inside base.OnCreated, before the flag is set, so a panel that
        // starts hidden raises no event.
        if (!m_visible && m_updateVisibilityReady)
            OnVisibilityChanged?.Invoke(this);
    }

    protected override void OnCreated()
    {
        // Needed before base.OnCreated, whose first UpdateVisibility does nothing while m_panel is
        // null.
        m_panel = GetComponent<Panel>();
        m_originalRelativeSize = m_currentRelativeSize = SizeOf(m_stretch);
        base.OnCreated();
        m_updateVisibilityReady = true;
    }

    private void Stretch(Vector2 size)
    {
        if (!m_active)
            return;
        m_currentRelativeSize = size;
        UpdateStretch();
    }

    /// <summary>
    /// A missing side makes its axis 0, which UpdateStretch does not apply as long as that side is
    /// missing.
    /// </summary>
    private static Vector2 SizeOf(Anchor? stretch) => stretch == null
        ? Vector2.Zero
        : new Vector2((stretch.Right?.share - stretch.Left?.share) ?? 0, (stretch.Top?.share - stretch.Bottom?.share) ?? 0);
}
