/*
 * Plays a short animation of up to four material icons. SetUI must store the items before
 * ShowHandler fills the slots and starts their tweens; Merge then hides the icons after
 * FlightSeconds, turns on the light and has the panel closed after LightSeconds.
 */
using System.Collections;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>The materials of a promotion fly together and become light. It closes by itself.</summary>
public sealed class UIBreakEffectPanel : GUIBase
{
    private const int Shown = 4;
    private const float FlightSeconds = 1;
    private const float LightSeconds = 0.5f;

    public static UIBreakEffectPanel? instance;

    /// <summary>One for each material; the first carries the light.</summary>
    public List<SceneObject> itemGo = [];
    public List<ItemData> cacheRewardDataList = [];

    public override UIPanelID GetUIKey() => UIPanelID.UIBreakTweenEffectPanel;

    public void OnTweenFinished() => Control.HideGUI(GetUIKey());

    protected override void SetUI(object?[]? uiParams)
    {
        base.SetUI(uiParams);
        // Anything but a list of items in first place gives an empty list, and the animation then
        // runs without icons.
        cacheRewardDataList = uiParams is [List<ItemData> items, ..] ? items : [];
    }

    protected override void Init()
    {
        instance = this;
        GUIManager.Instance.Set2Top(Object);
    }

    protected override void ShowHandler()
    {
        for (var i = 0; i < Math.Min(Shown, Math.Min(cacheRewardDataList.Count, itemGo.Count)); i++)
        {
            var item = cacheRewardDataList[i];
            var icon = itemGo[i].Find<Sprite>("Itemicon");
            icon.Atlas = item.UiAtlas;
            icon.SpriteName = item.IconName;
            itemGo[i].Find<Sprite>("Qualityframe").SpriteName = ItemData.GetFrameByGradeType((int)item.GradeTYPE);
        }

        // Goes through all slots, not just the filled ones: icons that Merge hid at the last
        // showing come back, and slots without an item have theirs hidden.
        foreach (var (i, item) in itemGo.Index())
        {
            ShowItem(item, i < cacheRewardDataList.Count);
            item.Active = true;
            foreach (var tween in item.GetComponents<Tween>())
                tween.PlayForward();
        }

        StartRoutine(Merge());
    }

    private static void ShowItem(SceneObject item, bool isShown)
    {
        foreach (var part in (string[])["Itemicon", "Qualityframe"])
            item.Find(part)!.Active = isShown;
    }

    private IEnumerator Merge()
    {
        yield return Wait.Seconds(FlightSeconds);
        foreach (var item in itemGo)
            ShowItem(item, false);
        // The light is a child of the first slot, so that slot has to stay active. That is why
        // ShowItem hides only the icon and its frame.
        if (itemGo is [var first, ..] && first.Find("UI_tuopo_guang") is { } light)
            light.Active = true;
        CallLater(OnTweenFinished, LightSeconds);
    }
}
