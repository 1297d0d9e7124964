using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// The strip below the upper edge through which news run, one after the other. Once all have gone by, it closes.
/// </summary>
public sealed class UIMarquee : GUIBase
{
    /// <summary>Here somebody speaks through a horn.</summary>
    private const int Calls = 1;

    public static UIMarquee? Instance;

    public Panel m_Panel, ScrollView;
    public Label m_Label, m_CopyLabel;
    public Sprite horbSp, bgSP, mainBg;

    /// <summary>Way in a fixed step.</summary>
    public float m_Speed;

    /// <summary>Way behind a text before the next one comes.</summary>
    public float m_SpaceGap = 250;

    public bool isPlay;

    private Vector3 start;
    private float end;

    private static OrderedDictionary<int, List<MarqueeData>> Queues => playerData.GetInstance().marqueeListDic;

    public override UIPanelID GetUIKey() => UIPanelID.UIMarquee;

    /// <summary>Begins with the next text, unless one is on its way.</summary>
    public void UIShow()
    {
        if (isPlay)
            return;
        if (Queues.Where(static queue => queue.Value.Count > 0).OrderBy(static queue => queue.Key)
            .Select(static queue => queue.Value).FirstOrDefault() is not { } queue)
        {
            Control.HideGUI(GetUIKey());
            return;
        }

        var next = queue[0];
        queue.RemoveAt(0);
        if (queue.Count == 0)
            Queues.Remove(next.opt3);
        var isCall = next is { opt3: Calls, user2.Length: > 0 };
        horbSp.Object.Active = bgSP.Object.Active = isCall;
        mainBg.Object.Active = !isCall;
        InitRolling(isCall ? $"[6bd3ff]{ChatText.Name(next.user2)}:[-] {ChatText.Plain(next.user1)}" : next.user1);
    }

    public void InitRolling(string text)
    {
        m_Label.Text = text;
        m_Label.Object.LocalPosition = start;
        end = start.X - m_Label.Width - m_SpaceGap;
        isPlay = true;
    }

    protected override void OnLoad()
    {
        base.OnLoad();
        Instance = this;
    }

    protected override void Init()
    {
        base.Init();
        start = m_Label.Object.LocalPosition;
        m_Speed = m_Speed <= 0 ? 1 : m_Speed;
        m_SpaceGap = m_SpaceGap <= 0 ? m_Panel.Region.Z : m_SpaceGap;
        UIShow();
    }

    protected override void OnFixedStep()
    {
        if (!isPlay)
            return;
        m_Label.Object.LocalPosition -= new Vector3(m_Speed, 0, 0);
        if (m_Label.Object.LocalPosition.X >= end)
            return;
        isPlay = false;
        UIShow();
    }
}
