/*
 * Turns the ids of winds into things a list can show, draws their rows and those of rewards, and
 * lets the player choose one of the winds on offer. WindItem looks each id up in the tables and
 * words its effect; BuffItemTips shows the finished item, while UIBlessingPanel reads
 * Global.buffArr and uses only the wording. The choice goes to the server as an id, and the panel
 * then closes.
 */
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>A wind that blows for all heroes of an expedition: how it is listed, and what it does.</summary>
internal static class WindItem
{
    public const string Pictures = "Buffs";

    /// <summary>
    /// Null gives an empty list. An id without a table row is dropped, so the result can be shorter
    /// than what came in, and places in the two needn't agree.
    /// </summary>
    public static ItemData[] Of(IEnumerable<int>? winds) =>
        [.. (winds ?? []).Select(static wind => (Id: wind, Row: Tables.Row<SkillBuffNode>(wind)))
            .Where(static wind => wind.Row != null)
            .Select(static wind =>
                new ItemData(wind.Id) { IconName = wind.Row!.buffIcon, Name = wind.Row.buffName, Describe = Tell(wind.Row) })];

    /// <summary>
    /// The strength is the same for every wind and isn't read from the row. With a strength of 20,
    /// "More attack." becomes "More attack", a line break and "+20%".
    /// </summary>
    public static string Tell(SkillBuffNode row) => $"{row.desc?.TrimEnd('.', '。')}\n+{SceneExpedition.WindStrength}%";
}

/// <summary>A wind in a list. A click tells what it does.</summary>
public sealed class BuffItemTips : GUISingleItemList
{
    public GUISingleSprite icon;

    private ItemData? item;

    public override void Info(object? obj)
    {
        // Anything but an ItemData empties the row: the old picture stays, but a click then tells
        // nothing.
        item = obj as ItemData;
        if (item != null)
            (icon.Sprite.Atlas, icon.Sprite.SpriteName) = (ResourceManager.Instance.GetUIAtlas(WindItem.Pictures), item.IconName);
    }

    protected override void OnComponentClick()
    {
        base.OnComponentClick();
        if (item == null)
            return;
        // Without an open map a tip is shown instead, and the line break that Tell put in becomes
        // a space.
        if (UIExpeditionMgr.Instance.view is { IsOpen: true } map)
            map.ShowBuffDes(true, item);
        else
            Control.Tip($"{item.Name}{FerrowUtil.Colon}{item.Describe.ReplaceLineEndings(" ")}");
    }
}

/// <summary>A thing that a chart can bring. A click tells what it is.</summary>
public sealed class ExpeditionRewardItem : GUISingleItemList
{
    public Sprite icon, iconFrame;
    public Label count;

    private ItemData? item;

    public override void Info(object? obj)
    {
        item = obj as ItemData;
        count.Object.Active = false;
        if (item != null)
            IconPrefabView.Draw(item.Node, icon, iconFrame);
    }

    protected override void OnComponentClick()
    {
        base.OnComponentClick();
        ItemLook.Tip(item);
    }
}

/// <summary>Up to three winds are offered, one is chosen.</summary>
public sealed class UIBlessingPanel : GUIBase
{
    public Label decLabel, titleLabel, sureLabel, wishLabel;
    public Label[] buffDes = [];
    public Sprite[] buffIcon = [];
    public GUISingleCheckBoxGroup checkBoxGroup;
    public GUISingleButton sureBtn;

    private int index;

    public override UIPanelID GetUIKey() => UIPanelID.UIBlessingPanel;

    protected override void Init()
    {
        base.Init();
        var offered = Global.buffArr ?? [];
        for (var i = 0; i < buffDes.Length; i++)
        {
            // Slots and offers share their places. With two offers and three slots, the third gets
            // no row and its parent is hidden; an unknown id hides its slot likewise.
            var row = i < offered.Length ? Tables.Row<SkillBuffNode>(offered[i]) : null;
            buffDes[i].Object.Parent!.Active = row != null;
            if (row != null)
                (buffDes[i].Text, buffIcon[i].Atlas, buffIcon[i].SpriteName) =
                    (WindItem.Tell(row), ResourceManager.Instance.GetUIAtlas(WindItem.Pictures), row.buffIcon);
        }

        checkBoxGroup.onClick = (chosen, _) =>
        {
            index = chosen;
            checkBoxGroup.setMaskState(chosen);
        };
        sureBtn.onClick = OnSureBtn;
    }

    private void OnSureBtn()
    {
        // The index starts at 0, so confirming without a click takes the first offer. A missing
        // list, a place beyond its end or an id of 0 sends nothing, yet the panel still closes.
        if (Global.buffArr?.ElementAtOrDefault(index) is > 0 and var wind)
            UIExpeditionMgr.Ask(MessageID.expedition_buff_select_req, "skill_id", wind);
        Object.Destroy();
    }
}
