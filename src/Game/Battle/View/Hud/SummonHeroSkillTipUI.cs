using System.Globalization;
using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>What the player's called hero has done so far: slides in beside the button that called, counts up and leaves.</summary>
public sealed class SummonHeroSkillTipUI : Component
{
    private const int FirstButton = 5;
    private const float ShortestCount = 0.05f;

    public Sprite m_SkillIcon;
    public Label m_SkillName, m_SkillResultNum;
    public Colour m_HurtTopColor, m_HurtBottomColor, m_HurtOutLineColor;
    public Colour m_HealingColor, m_HealingOutLineColor;
    public Colour m_AbsorbingColor, m_AbsorbingOutLineColor;
    public MoveTween m_TweenInOut;

    /// <summary>The way of each button's tip.</summary>
    public Vector3[] m_TweenFromValue, m_TweenToValue;

    /// <summary>Seconds that the whole sum stays.</summary>
    public int m_HideDelay;

    private int slot = -1, total;
    private float shown, perSecond, stay, presence;
    private bool isLeaving;

    /// <summary>Another hero comes, called by this button, for so many seconds. What the one before did is told.</summary>
    public void SetSummonIndex(int index, float during)
    {
        Object.Active = false;
        (slot, presence) = (index - FirstButton, during);
    }

    /// <summary>The fight is over: what still hits isn't counted.</summary>
    public void End()
    {
        Object.Active = false;
        slot = -1;
    }

    /// <summary>One more hit; healing is below 0.</summary>
    public void RefreshSkillTips(string skillAtals, string skillIconName, string SkillName, int skillValue, int type)
    {
        if (slot < 0 || slot >= m_TweenFromValue.Length || skillValue == 0)
            return;
        if (!Object.Active)
            Begin(skillAtals, skillIconName, SkillName, skillValue < 0);
        total += Math.Abs(skillValue);
        perSecond = (total - shown) / Math.Max(presence, ShortestCount);
    }

    /// <summary>Slides in or out.</summary>
    public void InOut(bool isPlayIn)
    {
        isLeaving = !isPlayIn;
        m_TweenInOut.Play(backwards: !isPlayIn);
    }

    protected override void OnFrame()
    {
        presence -= Time.Delta;
        if (isLeaving)
        {
            if (m_TweenInOut.Share <= 0)
                Object.Active = false;
            return;
        }

        if (shown >= total)
            stay -= Time.Delta;
        if (stay <= 0 && presence <= 0)
        {
            InOut(false);
            return;
        }

        shown = Math.Min(total, shown + perSecond * Time.Delta);
        m_SkillResultNum.Text = FerrowUtil.Amount((long)MathF.Round(shown));
    }

    private void Begin(string atlas, string icon, string name, bool isHealing)
    {
        GUIManager.Instance.Set2Top(Object);
        (total, shown, stay) = (0, 0, m_HideDelay);
        (m_SkillIcon.Atlas, m_SkillIcon.SpriteName) = (ResourceManager.Instance.GetUIAtlas(atlas), icon);
        (m_SkillName.Text, m_SkillResultNum.Text) = (name, "0");
        m_SkillResultNum.HasGradient = !isHealing;
        m_SkillResultNum.Colour = isHealing ? m_HealingColor : Colour.White;
        (m_SkillResultNum.GradientTop, m_SkillResultNum.GradientBottom) = (m_HurtTopColor, m_HurtBottomColor);
        m_SkillResultNum.OutlineColour = isHealing ? m_HealingOutLineColor : m_HurtOutLineColor;
        (m_TweenInOut.From, m_TweenInOut.To) = (m_TweenFromValue[slot], m_TweenToValue[slot]);
        InOut(true);
        m_TweenInOut.ResetToStart();
        Object.Active = true;
    }
}
