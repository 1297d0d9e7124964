/*
 * Notes changes in OnLateFrame and acts on them in OnGui, with the dirty flags between the two. A
 * dirty layout goes to ActivateContainer; when the grid or table reports Done, ResetScrollView
 * renews the bounds and marks the anchor, which OnGui then lets follow. A changed label text calls
 * ResetScrollView directly as well.
 */
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// Watches the children of a grid or table, or the text of a label, and brings layout, scroll view and anchor in line when
/// they change.
/// </summary>
public class UIGridTableRefresher : Component, IWorksWhileSeen
{
    /// <summary>Works out an anchor again that does so only once by itself.</summary>
    public bool m_ReAnchor = true;

    /// <summary>Goes back to the list's beginning at every change.</summary>
    public bool m_ScrollToTopOnChange;

    public Table? m_Table;
    public Grid? m_Grid;
    public Anchor? m_Anchor;
    public ScrollView? m_ScrollView;
    public Label? m_Label;

    /// <summary>
    /// Starts at 0, so children that are there from the beginning count as a first change.
    /// </summary>
    private int m_ChildCount;
    private int m_ActiveChildCount;
    private bool m_Dirty = true;
    private bool m_AnchorDirty = true;
    private bool m_ScrollDirty = true;
    private string m_CachedText = "";

    /// <summary>Brings the scroll view in line with what it holds now.</summary>
    public void ResetScrollView()
    {
        if (m_ScrollView == null)
            return;
        // Kept to tell whether the content's size or place really changed; if not, the reader's
        // position is left alone unless m_ScrollToTopOnChange is set.
        var before = m_ScrollView.bounds;
        m_ScrollView.InvalidateBounds();
        if (m_ScrollDirty)
        {
            // Used up here, so a further layout without a noted change doesn't move the list.
            m_ScrollDirty = false;
            if (m_ScrollToTopOnChange || m_ScrollView.bounds != before)
                m_ScrollView.ResetPosition();
        }

        m_ScrollView.UpdateScrollbars(true);
        m_AnchorDirty = true;
    }

    public void ActivateContainer()
    {
        if (!Object.ActiveInTree)
            return;
        if (m_Grid != null)
            m_Grid.LayOutLater();
        if (m_Table != null)
            m_Table.LayOut();
    }

    /// <summary>
    /// Leaves m_ScrollDirty as it is: a new layout for another resolution is no reason to go back
    /// to the beginning.
    /// </summary>
    public void OnResolutionChange() => (m_Dirty, m_AnchorDirty) = (true, true);

    protected override void OnEnabled() => OnResolutionChange();

    protected override void OnStarted()
    {
        if (m_Grid == null)
            m_Grid = GetComponent<Grid>();
        if (m_Table == null)
            m_Table = GetComponent<Table>();
        if (m_Anchor == null)
            m_Anchor = GetComponent<Anchor>();
        if (m_ScrollView == null)
            m_ScrollView = Object.GetComponentAbove<ScrollView>();
        // The label is looked for only where there is no grid or table; one set beforehand is
        // watched beside them.
        if (m_Grid == null && m_Table == null && m_Label == null)
            m_Label = GetComponent<Label>();
        if (m_Grid == null && m_Table == null && m_Label == null)
        {
            Enabled = false;
            return;
        }

        if (m_Grid != null)
            m_Grid.Done += ResetScrollView;
        if (m_Table != null)
            m_Table.Done += ResetScrollView;
        if (m_Label == null)
            return;
        m_Label.Resized += ResetScrollView;
        // Without this the first OnLateFrame would take the label's present text for a change.
        m_CachedText = m_Label.Text;
    }

    protected override void OnDestroyed()
    {
        if (m_Grid != null)
            m_Grid.Done -= ResetScrollView;
        if (m_Table != null)
            m_Table.Done -= ResetScrollView;
        if (m_Label != null)
            m_Label.Resized -= ResetScrollView;
    }

    protected override void OnLateFrame()
    {
        if (Object.ChildCount != m_ChildCount)
        {
            // The active children wait for the next frame. Going from 3 to 4 active children
            // therefore marks the layout twice: first for the child count, then for the active
            // count.
            m_ChildCount = Object.ChildCount;
            (m_ScrollDirty, m_Dirty) = (true, true);
            m_AnchorDirty |= m_ChildCount < 2;
            return;
        }

        var active = 0;
        foreach (var child in Object.Children)
            active += child.ActiveInTree ? 1 : 0;
        if (active != m_ActiveChildCount)
        {
            m_ActiveChildCount = active;
            (m_ScrollDirty, m_Dirty) = (true, true);
        }
        else if (m_Label != null && m_Label.Text != m_CachedText)
        {
            m_CachedText = m_Label.Text;
            (m_ScrollDirty, m_Dirty) = (true, true);
            // Called here too, since a label without a grid or table has no Done to bring the
            // scroll view in line.
            ResetScrollView();
        }
    }

    protected override void OnGui()
    {
        if (m_Dirty)
        {
            m_Dirty = false;
            ActivateContainer();
        }

        // The flag stays set while m_ReAnchor is off, so turning it on later still makes up for
        // the missed change.
        if (!m_AnchorDirty || !m_ReAnchor || m_Anchor == null || m_Anchor.Update != AnchorUpdate.Start)
            return;
        m_AnchorDirty = false;
        m_Anchor.Follow();
        if (m_ScrollView != null)
            m_ScrollView.UpdateScrollbars(true);
    }
}
