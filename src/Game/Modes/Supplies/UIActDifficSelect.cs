/*
 * Fills the page where a difficulty is picked and fought. RefreshUI comes first: it stores the map
 * and the way, lists the steps of one level and calls SetInfo for the step to start on. A click on
 * a DifficultyItem comes back to SetInfo through UIActivity.instance. SetInfo keeps the chosen row
 * in currentSceneNode, which the battle button passes on to the entry panel.
 */
using System.Numerics;
using Harbour.Engine;
using PB_Datas;

namespace Harbour.Game;

/// <summary>The difficulties of a way to supplies: what each asks for and brings.</summary>
public sealed class UIActDifficSelect : Component
{
    private const int TimesLeft = 100502;

    public UIActivity activity;
    public GUISingleButton battleBtn;
    public Label PromptLabel;
    public GUISingleMultList DifficMultList, goodsMultList;
    public SceneObject selectEffect;
    public Label name, time, limit, count;

    private static readonly string[] NameColours = ["2dd740", "3e9dff", "c371ff", "ff6317"];

    private List<ActivtityLevelDungeonInfo> steps = [];
    private MapNode? curentMapNode;
    private SceneNode? currentSceneNode;
    private ActivityIndex way;

    /// <summary>Shows the difficulties of the highest level that the player has reached on a way.</summary>
    public void RefreshUI(MapNode map, ActivityIndex activity)
    {
        (curentMapNode, way) = (map, activity);
        // Texts lie in consecutive blocks by way: value 1 reads 100485 here and 100490 for the
        // limit. A value of 6 would run into the limit's block.
        PromptLabel.Text = TI18N.GetLang(100484 + (int)activity);
        limit.Text = TI18N.GetLang(100489 + (int)activity);
        time.Text = ActivityItem.DaysOf(map);
        var levels = UIActivtityModel.GoldDungonLevelInfos(activity);
        // Relies on the levels being listed in ascending order. With none unlocked the first is
        // shown, and an empty list leaves no steps.
        var level = levels.FindLast(static level => level.UnLocked) ?? levels.FirstOrDefault();
        steps = level == null ? [] : UIActivtityModel.GoldDungonLevelDifffcultyInfos(activity)[level.Level].levelStates;
        DifficMultList.InSize(steps.Count, steps.Count);
        DifficMultList.Info([.. steps]);
        // Starts on the last step that is not locked: passed, open, locked gives 1. When all are
        // locked the search returns -1, which is raised to 0.
        SetInfo(Math.Max(0, steps.FindLastIndex(static step => step.state != LevelState.Locked)));
    }

    /// <summary>Chooses a difficulty. A locked one can be looked at.</summary>
    public void SetInfo(int step)
    {
        // A step outside the list, or one without a level row, leaves the page as it was.
        if (curentMapNode == null || steps.ElementAtOrDefault(step) is not { } chosen
            || Tables.Row<SceneNode>(chosen.dungeonId) is not { } row)
            return;
        currentSceneNode = row;
        // Steps past the fourth share the last colour: step 5 becomes index 3.
        name.Text = $"[ffc956]{curentMapNode.MapName}[-] [{NameColours[Math.Min(step, NameColours.Length - 1)]}]{row.SceneName}[-]";
        var times = UIActivtityModel.TimesInfo(way);
        var canGo = chosen.state != LevelState.Locked && UIActivtityModel.IsOpen(way);
        // The count shows for an open way even when no turns are left; only the button then turns
        // disabled.
        count.Object.Active = canGo;
        count.Text = $"{TI18N.GetLang(TimesLeft)}{times.LeftTimes}/{times.TotalTimes}";
        battleBtn.SetState(canGo && times.LeftTimes > 0 ? ButtonState.Normal : ButtonState.Disabled);
        if (DifficMultList.ItemList()?.ElementAtOrDefault(step)?.GetComponent<DifficultyItem>() is { } item)
        {
            selectEffect.SetParent(item.ItemBtn.Object, Keep.Nothing);
            // Set after the new parent, because the offset is measured from the chosen item's
            // button.
            selectEffect.LocalPosition = new Vector3(0, 90, 0);
        }

        // Entries without values are dropped first, since the icon is made from value[0].
        var drops = DatasManager.Instance.GetData<LootData>(row.drop)?.show.Where(static thing => thing.value.Count > 0)
            .Select(static thing => new ItemData(thing.value[0])).ToArray() ?? [];
        goodsMultList.InSize(drops.Length, Math.Max(1, drops.Length));
        // Each cell indexes drops by its own place, so the list has to be sized to the drops
        // beforehand.
        foreach (var (i, cell) in (goodsMultList.ItemList() ?? []).Index())
            cell.GetComponent<IconPrefabView>()!.Show(drops[i], false, default);
    }

    protected override void OnStarted() => battleBtn.onClick = () =>
    {
        if (currentSceneNode != null)
            Control.ShowGUI(UIPanelID.SceneEntry, [currentSceneNode, activity.type, false]);
    };
}

/// <summary>One difficulty of a way, lower and higher in turn.</summary>
public sealed class DifficultyItem : GUISingleItemList
{
    private const int Stars = 3;

    /// <summary>For each difficulty its picture.</summary>
    private static readonly string[] Pictures = ["jiandan", "putong", "kunnan", "dashi"];

    public Label DesLabel, DifficLabel;
    public Sprite[] starList;
    public GUISingleButton ItemBtn;
    public Sprite Icon, titleBg, lockSptire;

    public override void Info(object? obj)
    {
        if (obj is not ActivtityLevelDungeonInfo step || Tables.Row<SceneNode>(step.dungeonId) is not { } row)
            return;
        var (isOpen, picture) = (step.state != LevelState.Locked, Pictures[Math.Min(index, Pictures.Length - 1)]);
        // Even places sit at -136 and odd ones at 25, which makes the row zigzag.
        ItemBtn.Object.LocalPosition = ItemBtn.Object.LocalPosition with { Y = index % 2 == 0 ? -136 : 25 };
        // The index is read at the click, not when the cell is filled.
        ItemBtn.onClick = () => UIActivity.instance?.ActDifficSelect.SetInfo(index);
        DifficLabel.Text = row.SceneName;
        (Icon.SpriteName, titleBg.SpriteName) = (picture, picture + "di");
        Icon.Grey = !isOpen;
        lockSptire.Object.Active = DesLabel.Object.Active = !isOpen;
        DesLabel.Text = TI18N.GetLang(100475) + row.pass_lv + TI18N.GetLang(100476);
        // Stars are all or nothing: a passed step lights the first three. Each one is set either
        // way, so a refilled cell keeps no old stars.
        for (var i = 0; i < starList.Length; i++)
            starList[i].SpriteName = step.state == LevelState.Passed && i < Stars ? "xing" : "xing-hui";
    }
}
