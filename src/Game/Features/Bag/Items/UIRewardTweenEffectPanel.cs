/*
 * Plays rewards flying towards the bag button, then closes itself. SetUI filters the items and
 * notes where they start, and CraeteAllRewardItem makes an icon for each. The routine ContiniuShow
 * starts the flights one by one, waits for the last, clears the icons and leaves. ShowEffect and
 * OnFrame both ask IsCovered, so flights are neither begun nor left visible under the next fight's
 * card.
 */
using System.Collections;
using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Lets rewards fly into the bag, one after another. What isn't to be found there doesn't.</summary>
public sealed class UIRewardTweenEffectPanel : GUIBase
{
    private const float Pause = 0.2f;
    private const float FlightSeconds = 0.8f;

    /// <summary>Where the bag would be, seen from the middle of the screen, when the city doesn't show it.</summary>
    private static readonly Vector3 NoBag = new(500, -300, 0);

    private SceneObject taskRewardItem;
    private List<SceneObject> itemGo = [];
    private List<ItemData> cacheRewardDataList = [];

    /// <summary>Where they lie; else in the middle of the screen.</summary>
    private Vector3? source;

    public override UIPanelID GetUIKey() => UIPanelID.UIRewardTweenEffectPanel;

    protected override void SetUI(object?[]? uiParams)
    {
        base.SetUI(uiParams);
        // FindAll builds a new list, so the caller's keeps its items. Anything but a list becomes
        // an empty one, and the panel then leaves at once.
        cacheRewardDataList = uiParams?.ElementAtOrDefault(0) is List<ItemData> items ? items.FindAll(UIBagSystemMgr.Shows) : [];
        source = uiParams?.ElementAtOrDefault(1) as Vector3?;
    }

    protected override void Init()
    {
        taskRewardItem = Object.Find("RewardEffectItem")!;
        // Copies of a template that is off start off as well, and stay unseen until ShowEffect.
        taskRewardItem.Active = false;
    }

    protected override void OnLoadData() => CraeteAllRewardItem();

    /// <summary>The next fight's card is open: nothing flies across it.</summary>
    private static bool IsCovered => UISceneEntry.Instance != null;

    protected override void OnFrame()
    {
        base.OnFrame();
        foreach (var icon in itemGo)
        {
            if (IsCovered && icon.Alive() is { Active: true })
                icon.Active = false;
        }
    }

    private void CraeteAllRewardItem()
    {
        ClearAllItem();
        foreach (var item in cacheRewardDataList)
        {
            var icon = taskRewardItem.Copy(Object);
            ItemLook.DrawIcon(icon.Find<Sprite>("Itemicon"), item);
            icon.Find<Sprite>("Qualityframe").SpriteName = ItemData.GetFrameByGradeType(item.GradeTYPE);
            icon.Name = $"{itemGo.Count}";
            itemGo.Add(icon);
        }

        // Leaving goes through Leave even when nothing flies, because LeaveFirstMaps has to be
        // called either way.
        if (itemGo.Count > 0)
            StartRoutine(ContiniuShow());
        else
            Leave();
    }

    private void Leave()
    {
        Control.HideGUI(GetUIKey());
        UIRewardHandle.LeaveFirstMaps();
    }

    private IEnumerator ContiniuShow()
    {
        foreach (var icon in itemGo)
        {
            ShowEffect(icon);
            yield return Wait.Seconds(Pause);
        }

        // The loop has already paused 0.2 seconds after the last start, so the last icon has a
        // full second. Three icons take 3 × 0.2 + 0.8 = 1.4 seconds.
        yield return Wait.Seconds(FlightSeconds);
        ClearAllItem();
        Leave();
    }

    private void ShowEffect(SceneObject icon)
    {
        // A covered icon is skipped, but its pause in the routine still passes.
        if (IsCovered)
            return;
        icon.Active = true;
        var way = icon.GetComponent<MoveTween>()!;
        // The source is turned into the parent's own coordinates, in which the tween moves, and z
        // is flattened to keep the flight in one plane.
        way.From = source is { } from ? icon.Parent!.ToLocal(from) with { Z = 0 } : Vector3.Zero;
        // The bag button counts only while it is active in the tree; otherwise the icon flies to
        // NoBag.
        way.To = UI_Setting.GetInstance()?.bagBtn is { Object: { ActiveInTree: true } bag } ? icon.Parent!.ToLocal(TownDrawer.PlaceOf(bag).Position) with { Z = 0 } : NoBag;
        way.Finished = () => Land(icon);
        way.PlayForward();
        icon.GetComponent<GrowTween>()?.PlayForward();
    }

    private static void Land(SceneObject icon)
    {
        icon.Active = false;
        AudioController.Instance.PlayUISound("item", false, false);
        if (UI_Setting.GetInstance() is { } city)
            city.ShowBagTweenScale();
    }

    private void ClearAllItem()
    {
        foreach (var icon in itemGo.Where(static icon => icon != null))
            icon.Destroy();
        // The list is replaced, not emptied: a foreach still walking the old one would throw on
        // its next step if that list itself changed.
        itemGo = [];
    }
}
