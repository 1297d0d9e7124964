using System.Collections;
using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Shows all cells of a texture one after the other, line by line from the top, whenever it is enabled.</summary>
public sealed class Anim_MeshTextureSheet : Component
{
    public int Columns = 5;
    public int Rows = 5;
    public float FramesPerSecond = 10;
    public bool RunOnce = true;
    public bool Reverse;

    public float RunTimeInSeconds => 1 / FramesPerSecond * Columns * Rows;

    protected override void OnEnabled()
    {
        if (Surface.Of(Object) is { } look)
            StartRoutine(Play(look));
    }

    private IEnumerator Play(Surface look)
    {
        look.Scale = new Vector2(1f / Columns, 1f / Rows);
        do
        {
            for (var i = 0; i < Columns * Rows; i++)
            {
                var cell = Reverse ? Columns * Rows - 1 - i : i;
                look.Offset = new Vector2((float)(cell % Columns) / Columns, (float)(Rows - 1 - cell / Columns) / Rows);
                yield return Wait.Seconds(1 / FramesPerSecond);
            }
        }
        while (!RunOnce);
    }
}

/// <summary>A wheel with six wedges, three before and three behind, each showing an icon of one sheet.</summary>
public sealed class Anim_SlotWheel : Component
{
    private const int Front = 3;

    public int m_FinalIcon;
    public int m_iconRows = 8;
    public int m_iconCols = 4;
    public int m_iconCount = 9;
    public SceneObject[] m_slotWedges = [];

    public void Initialise()
    {
        AdvanceIcons(0);
        AdvanceIcons(1);
    }

    /// <summary>New icons by chance: on the front for 1, else behind. The first icon never comes.</summary>
    public void AdvanceIcons(int swapFront)
    {
        var first = swapFront == 1 ? 0 : Front;
        for (var side = first; side < first + Front; side++)
            SetWedgeIcon(side, m_iconCount > 0 ? Math.Max(1, Looks.Range(0, m_iconCount)) : 0);
    }

    public void SetFinal() => SetWedgeIcon(0, m_FinalIcon);

    public void SetWedgeIcon(int side, int icon)
    {
        if (side < m_slotWedges.Length && Surface.Of(m_slotWedges[side]) is { } look)
            look.Offset = new Vector2((float)(icon % m_iconCols) / m_iconCols, -(float)(icon / m_iconCols) / m_iconRows);
    }
}
