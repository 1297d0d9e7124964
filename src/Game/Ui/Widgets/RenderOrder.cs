using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Keeps what it shows in the order of a panel.</summary>
public abstract class PanelFollower : Component
{
    /// <summary>The panel; the nearest one above unless given.</summary>
    public Panel? m_Panel;

    public void AttachPanel(Panel panel)
    {
        m_Panel = panel;
        Follow();
    }

    protected override void OnStarted()
    {
        if (m_Panel == null)
            m_Panel = Object.GetComponentAbove<Panel>();
        Follow();
    }

    protected abstract void Follow();
}

/// <summary>Gives what its object shows a place in a panel: among its widgets, or above them all.</summary>
public sealed class SetRenderQueue : PanelFollower
{
    public bool m_OnTopOfPanel;

    /// <summary>Place after the panel's first widgets.</summary>
    public int m_Depth;

    /// <summary>The object takes the panel's layer too.</summary>
    public bool m_UsePanelLayer = true;

    /// <summary>Place without a panel.</summary>
    public int m_queue = 3000;

    private int shown;

    protected override void OnFixedStep()
    {
        if (m_Panel != null && Place(m_Panel) != shown)
            Follow();
    }

    protected override void Follow()
    {
        if (GetComponent<IQueued>() is not { } drawn)
            return;
        if (m_Panel != null && m_UsePanelLayer)
            Object.Layer = m_Panel.Object.Layer;
        drawn.RenderQueue = shown = m_Panel == null ? m_queue : Place(m_Panel);
    }

    private int Place(Panel panel) => m_OnTopOfPanel ? panel.LastQueue + 1 : panel.FirstQueue + m_Depth;
}

/// <summary>Keeps what its object shows in one place, whatever panels do.</summary>
public sealed class SZUIRenderQueue : Component
{
    public int renderQueue = 3000;
    public bool runOnlyOnce;

    protected override void OnFrame()
    {
        if (GetComponent<IQueued>() is { } drawn)
            drawn.RenderQueue = renderQueue;
        Enabled = !runOnlyOnce;
    }
}

/// <summary>Moves what its object shows some places on.</summary>
public sealed class RenderOffset : Component
{
    public int m_RenderOffset = 1;

    protected override void OnCreated()
    {
        if (GetComponent<IQueued>() is { } drawn)
            drawn.RenderQueue += m_RenderOffset;
    }
}

/// <summary>Draws everything below its object one after the other.</summary>
public sealed class Layer3D : Component
{
    public int StartRenderQueue;

    protected override void OnCreated()
    {
        var queue = StartRenderQueue;
        foreach (var drawn in Object.GetComponentsBelow<IQueued>())
            drawn.RenderQueue = queue++;
    }
}

/// <summary>Keeps the first effects below its object in one place.</summary>
public sealed class SetRenderQueue1 : PanelFollower
{
    /// <summary>So many effects.</summary>
    public int[] m_queues = [3000];

    public int queue = 8000;

    protected override void OnFixedStep()
    {
        if (m_Panel != null)
            Follow();
    }

    protected override void Follow()
    {
        foreach (var drawn in Object.GetComponentsBelow<IQueued>().Take(m_queues.Length))
            drawn.RenderQueue = queue;
    }
}

/// <summary>Gives the picture of its object, or of the object with a tag, a texture.</summary>
public sealed class SetMaterial : Component
{
    public Picture? MaterialRenderer;
    public string MaterialGOTag = "";
    public Texture? Texture;

    protected override void OnCreated()
    {
        if (MaterialRenderer == null && MaterialGOTag.Length > 0)
            MaterialRenderer = World.FindByTag(MaterialGOTag).Alive()?.GetComponent<Picture>();
        if (MaterialRenderer == null)
            Enabled = false;
        else if (Texture != null)
            MaterialRenderer.Texture = Texture;
    }
}

/// <summary>An animator beside a diamond begins a little later.</summary>
public sealed class CrtlEffects : Component
{
    public SceneObject? ani;

    protected override void OnStarted()
    {
        if (Object.Parent.Alive()?.GetComponent<Sprite>() is not { SpriteName: "zuanshi" }
            || ani.Alive()?.GetComponent<Animator>() is not { } animator)
            return;
        CallLater(() => animator.Enabled = false, 0.5f);
        CallLater(() => animator.Enabled = true, 2);
    }
}
