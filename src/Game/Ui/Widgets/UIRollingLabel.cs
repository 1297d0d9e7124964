using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>A line of news that is wider than its place: it runs to the left, followed by a copy of itself.</summary>
public sealed class UIRollingLabel : Component
{
    private const int FirstText = 100977;

    public Panel m_Panel;
    public Label m_Label;
    public Label m_CopyLabel;

    /// <summary>Way in a fixed step.</summary>
    public float m_Speed;

    /// <summary>Between the text and its copy.</summary>
    public float m_SpaceGap;

    public float m_TimeGap;

    private float m_fClipSize;
    private float m_fTargetPositionX;
    private Vector3 m_v3StartPosition;
    private Vector3 m_v3SecondStartPosition;
    private bool m_bRolling;

    /// <summary>Shows a text, or the one that is there, from its beginning.</summary>
    public void InitRolling(string? name)
    {
        if (!string.IsNullOrEmpty(name))
            m_Label.Text = name;
        m_CopyLabel.Text = m_Label.Text;
        var way = m_Label.Width + m_SpaceGap;
        m_fTargetPositionX = m_v3StartPosition.X - way;
        m_v3SecondStartPosition = m_v3StartPosition + new Vector3(way, 0, 0);
        m_Label.Object.LocalPosition = m_v3StartPosition;
        m_CopyLabel.Object.LocalPosition = m_v3SecondStartPosition;
        m_CopyLabel.Enabled = m_Label.Width > m_fClipSize;
        m_bRolling = true;
    }

    /// <summary>Lets the text run once more: it rests when one of the two has gone by.</summary>
    public void StartMove() => m_bRolling = true;

    public void m_Labelopen() => m_Label.Enabled = true;

    protected override void OnStarted()
    {
        if (Object.Parent is { } parent)
            Object.Layer = parent.Layer;
        m_v3StartPosition = m_Label.Object.LocalPosition;
        m_fClipSize = m_Panel.Region.Z;
        if (m_Speed <= 0)
            m_Speed = 1;
        if (m_SpaceGap <= 0)
            m_SpaceGap = 2 * m_Label.FontSize;
        InitRolling(TI18N.GetLang(FirstText));
    }

    protected override void OnFixedStep()
    {
        if (!m_bRolling || m_Label.Width <= m_fClipSize)
            return;
        Move(m_Label.Object);
        Move(m_CopyLabel.Object);
    }

    private void Move(SceneObject label)
    {
        label.LocalPosition -= new Vector3(m_Speed, 0, 0);
        if (label.LocalPosition.X >= m_fTargetPositionX)
            return;
        label.LocalPosition = m_v3SecondStartPosition;
        m_bRolling = false;
    }
}
