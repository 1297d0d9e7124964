/*
 * Works out the geometry of the table: which line the window starts at, where an index stands, and
 * how long the content is. MakeRow runs SetUpSizes and then UpdateContentSize when there is no
 * template yet; a count that changes later needs UpdateContentSize alone. Validate picks the rows
 * from FirstLine and m_MaxLineCount, and CreateRow puts them at PlaceOf.
 */
using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Where the rows of the table stand, and how long all of them are.</summary>
public partial class UIFantasticTable
{
    private bool IsVertical => m_Movement == Movement.Vertical;

    private int Columns => Math.Max(1, m_Columns);

    /// <summary>From line to line.</summary>
    private float LineStep => IsVertical ? m_Padding.Y + m_ItemHeight : m_Padding.X + m_ItemWidth;

    /// <summary>From item to item within a line.</summary>
    private float CrossStep => IsVertical ? m_Padding.X + m_ItemWidth : m_Padding.Y + m_ItemHeight;

    private Vector2 View => new(m_Panel!.Region.Z, m_Panel.Region.W);

    private float ViewLength => IsVertical ? View.Y : View.X;

    /// <summary>The first line in the window; negative when the list was pulled beyond its beginning sideways.</summary>
    private int FirstLine()
    {
        if (LineStep <= 0)
            return 0;
        var soft = (m_Panel!.Clip == Clip.Soft ? m_Panel.Softness : Vector2.Zero) + new Vector2(0.01f);
        return IsVertical
            ? (int)MathF.Floor(Math.Max(0, soft.Y - m_Panel.ClipOffset.Y) / LineStep)
            : (int)MathF.Floor((m_Panel.ClipOffset.X + soft.X) / LineStep);
    }

    private Vector3 PlaceOf(int index)
    {
        var (line, slot) = (index / Columns, index % Columns);
        var along = m_TopSpace + line * LineStep + (IsVertical ? m_ItemHeight : m_ItemWidth) / 2;
        var across = CrossStep * (slot - (Columns - 1) * 0.5f);
        return IsVertical ? new Vector3(across, -along, 0) : new Vector3(along, -across, 0);
    }

    private void SetUpSizes()
    {
        if (m_ItemTemplete != null && m_IsResetHeightOrWidth)
        {
            // A width or height of 0 stays 0, because FitColumns tests for it.
            var size = Bounds2.Of(m_ItemTemplete, m_ItemTemplete, withInactive: true).Size;
            m_ItemWidth = m_ItemWidth == 0 ? 0 : (int)MathF.Ceiling(size.X);
            m_ItemHeight = m_ItemHeight == 0 ? 0 : (int)MathF.Ceiling(size.Y);
        }

        // Has to follow the measuring, since CrossStep is built from the item's size.
        if (m_FitType == FitType.Autoregulation)
            FitColumns();
        var place = Object.LocalPosition;
        Object.LocalPosition = IsVertical ? new Vector3(place.X, View.Y / 2, 0) : new Vector3(-View.X / 2, place.Y, 0);
        // One line more than fits, as a window between two lines shows parts of both: 450 by steps
        // of 100 gives 6.
        m_MaxLineCount = LineStep > 0 ? (int)MathF.Ceiling(ViewLength / LineStep) + 1 : 1;
    }

    private void FitColumns()
    {
        // The last item needs no gap, so one gap is added to the room: (320 + 10) / 110 gives 3
        // items of 100.
        if (IsVertical && m_ItemWidth != 0)
            m_Columns = (int)((View.X + m_Padding.X) / CrossStep);
        else if (IsVertical)
            Log.Error("Autoregulation 类型适配 m_ItemWidth只能为Item的Width");
        else if (m_ItemHeight != 0)
            m_Columns = (int)((View.Y + m_Padding.Y) / CrossStep);
        else
            Log.Error("Autoregulation 类型适配 m_ItemHeight 只能为 Item的 Width");
    }

    private void Fit(UIFitItemBase row)
    {
        if (IsVertical)
            row.SetFitBgWidth((int)MathF.Ceiling(View.X / Columns - m_Padding.X));
        else
            row.SetFitBgHeight((int)MathF.Ceiling(View.Y / Columns - m_Padding.Y));
    }

    /// <summary>Tells the scroll view how far it can go.</summary>
    private void UpdateContentSize()
    {
        if (m_ScrollView == null)
            return;
        var lines = (m_TableDataCount + Columns - 1) / Columns;
        // Takes off the gap after the last line: 10 items in 3 columns are 4 lines, and with
        // height 100 and gap 10 that makes 440 - 10 = 430.
        var length = MathF.Ceiling(lines * LineStep - (lines > 0 ? LineStep - (IsVertical ? m_ItemHeight : m_ItemWidth) : 0));
        length += m_TopSpace + m_BottomAddLength;
        var start = Object.LocalPosition;
        var end = new Vector2(start.X, start.Y) + (IsVertical ? new Vector2(0, -length) : new Vector2(length, 0));
        m_ScrollView.bounds = new Bounds2(end - new Vector2(0.5f), end + new Vector2(0.5f)).With(start);
        m_ScrollView.DisableSpring();
        m_ScrollView.RestrictWithinBounds(true, true, true);
    }
}
