/*
 * Holds small components that show and hide things, play a sprite sheet and send messages.
 * Anim_ShowObject turns requests into m_visible and has UpdateVisibility apply it; subclasses
 * override that method and UpdateComponents, which gathers what is affected. Anim_ShowGameObject
 * does this for child objects. Anim_SpriteSheet, driven by OnFrame, and Anim_SendMultiMessage,
 * called with a message name, work independently of them.
 */
using System.Globalization;
using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Something that others show and hide. Work is done only when what is seen differs from what is asked for.</summary>
public class Anim_ShowObject : Component, IVisibility
{
    /// <summary>Takes requests.</summary>
    public bool m_active = true;

    public bool m_visible = true;

    /// <summary>
    /// The state last applied, while m_visible is the one asked for. Overrides of UpdateVisibility
    /// compare the two before they call the base, which makes them equal.
    /// </summary>
    protected bool m_lastVisibleState;

    private readonly List<object> m_reference = [];

    bool IVisibility.IsShown => m_visible;

    public void Show() => Ask(true);

    public virtual void Hide() => Ask(false);

    /// <summary>
    /// m_active is tested when the delay is over, not now, and a Show in between does not cancel
    /// the hide.
    /// </summary>
    public void HideDelayed(float delay) => CallLater(Hide, delay);

    public void ToggleVisibility() => Ask(!m_visible);

    public void Activate() => m_active = true;

    public void Deactivate() => m_active = false;

    /// <summary>Somebody uses this component. It goes with the last one.</summary>
    public void AddReference(object user) => m_reference.Add(user);

    /// <summary>
    /// Takes out one entry per call, so a user that was added twice must be removed twice.
    /// </summary>
    public void RemoveReference(object user)
    {
        m_reference.Remove(user);
        if (m_reference.Count == 0)
            DestroyNow();
    }

    public virtual void UpdateVisibility()
    {
        if (m_lastVisibleState == m_visible)
            return;
        // Gathers before hiding only, while the targets are still active; showing reuses the list
        // from then.
        if (!m_visible)
            UpdateComponents();
        m_lastVisibleState = m_visible;
    }

    /// <summary>Looks for what is to be shown and hidden.</summary>
    public virtual void UpdateComponents()
    {
    }

    protected override void OnCreated()
    {
        m_visible &= m_active;
        UpdateComponents();
        // The opposite of the wanted state, so that the first UpdateVisibility is not skipped and
        // applies it.
        m_lastVisibleState = !m_visible;
        UpdateVisibility();
    }

    private void Ask(bool visible)
    {
        if (!m_active)
            return;
        m_visible = visible;
        UpdateVisibility();
    }
}

/// <summary>Hides the children that are to be seen, and later shows exactly these again.</summary>
public sealed class Anim_ShowGameObject : Anim_ShowObject
{
    public bool m_autoAddChildren = true;
    public List<SceneObject> m_includeObjects = [];
    public List<SceneObject> m_excludeObjects = [];

    private List<SceneObject> m_affectedObjects = [];

    public override void UpdateComponents()
    {
        // A child that is inactive already stays out, so a later show does not switch it on.
        if (m_autoAddChildren)
            m_affectedObjects = Object.Children.Where(c => c.Active && !m_excludeObjects.Contains(c)).ToList();
    }

    public override void UpdateVisibility()
    {
        if (m_lastVisibleState == m_visible)
            return;
        // Must come before the loop: on hiding it collects the active children, and none would be
        // found once they are switched off.
        base.UpdateVisibility();
        foreach (var one in m_affectedObjects.Concat(m_includeObjects).Where(o => o != null))
            one.Active = m_visible;
    }
}

/// <summary>Shows the cells of a texture one after the other: a row of it, from left to right.</summary>
public sealed class Anim_SpriteSheet : Component
{
    public bool m_active;
    public float m_FPS = 12;
    public bool m_loop;
    public bool m_pingPong;
    public int m_rows = 1;
    public int m_cols = 1;

    /// <summary>The row that plays, from the top.</summary>
    public int m_animIndex;

    public Picture? m_Texture;

    private float m_delta;
    private int m_direction = 1;
    private int m_index;

    protected override void OnCreated()
    {
        if (m_Texture == null)
            m_active = false;
        else
            Show(m_Texture);
    }

    protected override void OnFrame()
    {
        if (!m_active || m_FPS <= 0 || m_Texture == null)
            return;
        m_delta += Time.Delta;
        if (m_delta <= 1 / m_FPS)
            return;
        // Keeps the remainder, so the rate holds on average. A long frame still moves one cell
        // only, and later frames catch up.
        m_delta -= 1 / m_FPS;
        var next = m_index + m_direction;
        if (next >= 0 && next < m_cols)
        {
            m_index = next;
            Show(m_Texture);
            return;
        }

        // At an end it stops there, turns round or begins anew.
        m_active = m_loop;
        if (!m_loop)
            return;
        if (m_pingPong)
            m_direction = -m_direction;
        // With 4 columns, running right from cell 3 turns round to cell 2, so the end cell is not
        // played twice; without ping-pong it goes to cell 0. The clamp keeps a single column at 0.
        m_index = m_pingPong ? Math.Clamp(m_index + m_direction, 0, m_cols - 1) : 0;
        Show(m_Texture);
    }

    private void Show(Picture on)
    {
        var size = new Vector2(1f / m_cols, 1f / m_rows);
        on.TextureScale = size;
        // The offset counts from the lower edge but rows from the top: with 4 rows, row 1 gives 1
        // - 0.25 * 2 = 0.5. m_rows must be at least 1, or the clamp throws.
        on.TextureOffset = new Vector2(size.X * m_index, 1 - size.Y * (Math.Clamp(m_animIndex, 0, m_rows - 1) + 1));
    }
}

/// <summary>Named calls that an animation makes.</summary>
public sealed class Anim_SendMultiMessage : Component
{
    public List<MultiMessageObject> m_Messages = [];

    public void TriggerMessage(string messageName)
    {
        // The first entry with the name counts. An unknown name, a target that is gone or an empty
        // function ends the call silently, whereas an unreadable argument is logged.
        if (messageName.Length == 0 || m_Messages.Find(m => m.Name == messageName) is not { } message
            || message.Target.Alive() is not { } target || message.Function.Length == 0)
            return;
        if (!TryRead(message, out var argument))
        {
            Log.Error($"{this}: \"{message.Variable}\" is no {message.VariableType}");
            return;
        }

        if (message.Type == MultiMessageType.SendMessageUpwards)
            target.SendUpwards(message.Function, argument);
        else if (message.Type == MultiMessageType.BroadCast)
            target.SendDownwards(message.Function, argument);
        else
            target.Send(message.Function, argument);
    }

    private static bool TryRead(MultiMessageObject message, out object? argument)
    {
        // Invariant culture reads "0.5" alike under any system language. Text that does not fit
        // its type, such as "1.5" for Integer, clears isRead; a type not listed counts as read and
        // passes null.
        var (text, isRead) = (message.Variable, true);
        argument = message.VariableType switch
        {
            MultiMessageVariableType.Float =>
                (isRead = float.TryParse(text, CultureInfo.InvariantCulture, out var number)) ? number : null,
            MultiMessageVariableType.Integer =>
                (isRead = int.TryParse(text, CultureInfo.InvariantCulture, out var whole)) ? whole : null,
            MultiMessageVariableType.Bool => (isRead = bool.TryParse(text, out var flag)) ? flag : null,
            MultiMessageVariableType.String => text,
            _ => null,
        };
        return isRead;
    }
}
