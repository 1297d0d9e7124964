/*
 * Builds a table of groups, each with its own table of items. SetUI stores the group numbers and
 * Init builds everything through CreatTitleItem, so the numbers have to be set by then.
 * CreatTitleItem copies a title for each group and lets CreatItem fill the table inside it. Each
 * item's PreviewItem keeps its ItemData and passes it to the tip on a tap.
 */
using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>What may come out of a draw, in groups.</summary>
public sealed class UIPreviewPanel : GUIBase
{
    public GUISingleButton breakBtn;
    public SceneObject panelMask;
    public Table table;
    public Label titlelb;

    /// <summary>Templates of a group and of a thing in it.</summary>
    public SceneObject titleClone;
    public SceneObject itemClone;

    private int[] jackpotArr = [];

    public override UIPanelID GetUIKey() => UIPanelID.UIPreviewPanel;

    public void CreatTitleItem()
    {
        foreach (var id in jackpotArr)
        {
            // A number without a row is skipped, while a group without contents still gets its
            // title.
            if (Tables.Row<PreviewDetailsNode>(id) is not { } group)
                continue;
            var made = Make(titleClone, table.Object);
            made.Find<Label>("TitleName").Text = TI18N.GetLang(group.title ?? "");
            CreatItem(made.Find("Table")!, group.RewardContent_id ?? []);
        }

        // Done last, because the room a group takes depends on the things already laid out in it.
        table.LayOut();
    }

    public void CreatItem(SceneObject parent, int[] itemIds)
    {
        foreach (var id in itemIds)
        {
            // Checked before the copy is made, so an unknown item leaves no empty entry.
            if (!GameLibrary.Instance().ItemStateList.TryGetValue(id, out var row))
                continue;
            var made = Make(itemClone, parent);
            var icon = made.GetComponent<Sprite>()!;
            (icon.Atlas, icon.SpriteName) = (ResourceManager.Instance.GetUIAtlas(row.icon_atlas ?? ""), row.icon_name ?? "");
            var frame = made.Find<Sprite>("Frame");
            // A hero card's frame follows the hero's rarity, not the item's grade. The player's
            // own hero is used if there is one, otherwise a new HeroData made from target_id.
            if (row.types == (int)ItemType.HeroCard)
                GameLibrary.ChangeHeroRarityIcon(frame,
                    playerData.GetInstance().GetHeroDataByID(row.target_id) ?? new HeroData(row.target_id));
            else
                frame.SpriteName = ItemData.GetFrameByGradeType(row.grade);
            made.GetComponent<PreviewItem>()?.SetData(new ItemData(row.props_id));
        }

        parent.GetComponent<Table>()?.LayOut();
    }

    /// <summary>The numbers of the groups.</summary>
    protected override void SetUI(object?[]? uiParams)
    {
        // Anything but an int array keeps the groups set before.
        if (uiParams?.ElementAtOrDefault(0) is int[] groups)
            jackpotArr = groups;
        base.SetUI(null);
    }

    protected override void Init()
    {
        FerrowUtil.ToLocalization(titlelb, nameof(UIPreviewPanel));
        breakBtn.onClick = OnbreakClick;
        Notices.Of(panelMask).Click = _ => OnMaskClick();
        CreatTitleItem();
    }

    private static SceneObject Make(SceneObject template, SceneObject parent)
    {
        var made = template.Copy(parent);
        FerrowUtil.SetParent(made, parent);
        return made;
    }

    private void OnMaskClick() => Control.HideGUI(GetUIKey());

    private void OnbreakClick() => Control.HideGUI(GetUIKey());
}

/// <summary>Something that may come out of a draw. A tap tells what it is.</summary>
public sealed class PreviewItem : Component
{
    /// <summary>
    /// Null until SetData has run; a tap before that passes null on to the tip.
    /// </summary>
    private ItemData? item;

    public void SetData(ItemData item) => this.item = item;

    public void OnItemClick(SceneObject sender) => ItemLook.Tip(item);

    protected override void OnCreated() => Notices.Of(Object).Click = OnItemClick;
}
