/*
 * Shows the catalogue's runes for one type and one level, and keeps the rows in step with the
 * server's replies. The fields type and level hold the choice; RefreshData turns them into
 * _itemlist, the rows and the level dots. Clicks on the boxes and level buttons change the choice
 * through SetLevelAndType, recolour the labels and then call RefreshData. A touched row is
 * remembered in selectItem, so that a purchase has to redraw only that row. InscriptionItem draws
 * the single row.
 */
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>All runes there are, by what they give and by level. A touch on one leads to its counter.</summary>
public sealed class InscriptionBagPanle : GUIBase
{
    private static readonly Colour ChosenLevel = Colour.FromBytes(0x6E, 0x44, 0x23);
    private static readonly Colour OtherLevel = Colour.FromBytes(0xFF, 0xE3, 0xC2);
    private static readonly Colour ChosenType = Colour.FromBytes(0xFF, 0xF6, 0xDB);
    private static readonly Colour OtherType = Colour.FromBytes(0xC2, 0xB9, 0xE6);

    public GUISingleButton batchSellBtn;
    public GUISingleCheckBoxGroup checkBoxs;
    public GUISingleSpriteGroup inscriptionLevel;
    public Label[] checkLabel = [];
    public Label[] levelLabel = [];

    private readonly RuneRows rows = new("Prefab/UIPanel/InscriptionItem", InscriptionItem.Instance.InitUI);
    private readonly List<InscriptionData> _itemlist = [];
    /// <summary>
    /// Level and type count from 1, while boxes, buttons and labels count from 0; hence the "- 1"
    /// and "+ 1" wherever the two meet.
    /// </summary>
    private int level = 1;
    private int type = 1;

    /// <summary>The row that was touched last.</summary>
    private int selectItem = -1;

    /// <summary>The reply shows the panel, which then needn't ask again.</summary>
    private bool isOpenFromNetMsg;

    private static InscriptionModel Model => InscriptionModel.Instance;

    protected override uint[] HearsOf => [MessageID.runes_buy_ret, MessageID.runes_sell_ret, MessageID.runes_backpack_list_ret];

    public override UIPanelID GetUIKey() => UIPanelID.InscriptionBagPanle;

    public override void ReceiveData(uint messageID)
    {
        if (messageID == MessageID.runes_backpack_list_ret && IsShow())
        {
            // ShowHandler asks for the list unless this flag is up. Without it each reply would
            // show the panel, which would ask again, without end.
            isOpenFromNetMsg = true;
            Show();
            isOpenFromNetMsg = false;
        }
        else if (messageID == MessageID.runes_sell_ret)
        {
            RefreshData();
        }
        else if (messageID == MessageID.runes_buy_ret && selectItem >= 0 && selectItem < _itemlist.Count)
        {
            // The list holds the same objects as the model's m_BagDataList, so the row can be
            // drawn from it without a new search. The bounds are checked because selectItem
            // outlives a change of type or level, and the new list may be shorter.
            rows.Refill(selectItem, _itemlist[selectItem]);
            ShowDots();
        }
    }

    /// <summary>Shows other runes; 0 leaves a choice as it is.</summary>
    public void SetLevelAndType(int level, int type)
    {
        // Only the fields change here. Whoever calls this has to redraw, as OnTypeClick and
        // OnLevelClick do.
        this.level = level == 0 ? this.level : level;
        this.type = type == 0 ? this.type : type;
    }

    public void RefreshData()
    {
        GetDataList();
        rows.Show(_itemlist, OnRowClick);
        ShowDots();
    }

    protected override void OnLoadData() => AskForRunes();

    protected override void Init()
    {
        rows.Find(Object);
        checkBoxs.onClick = OnTypeClick;
        foreach (var button in inscriptionLevel.Sprites)
            button.groupOnClick = OnLevelClick;
        batchSellBtn.onClick = static () => InscriptionBatchPanle.Instance.InitUI();
        checkBoxs.setMaskState(type - 1);
        ColourTypes();
        DrawLevels();
    }

    protected override void ShowHandler()
    {
        if (!isOpenFromNetMsg)
            AskForRunes();
        RefreshData();
    }

    private static void AskForRunes() => RunePanels.Send(MessageID.runes_backpack_list_req, []);

    private void GetDataList()
    {
        // Cleared first, so that a type and level without runes give an empty list. Ids that the
        // model doesn't know come back as null and are dropped by OfType.
        _itemlist.Clear();
        int[]? ids = null;
        if (HeroAttributeData.Instance.GetInscriptionTypeID(type, level, ref ids))
            _itemlist.AddRange(ids!.Select(static id => Model.GetInscriptionDataByID(id)).OfType<InscriptionData>());
    }

    private void OnTypeClick(int index, bool isSelected)
    {
        // The box that loses its mark reports too; only the one that gains it sets the type.
        if (!isSelected)
            return;
        SetLevelAndType(0, index + 1);
        ColourTypes();
        RefreshData();
    }

    private void OnLevelClick(int index)
    {
        // A touch on the level already shown would only build the same list again.
        if (index == level - 1)
            return;
        SetLevelAndType(index + 1, 0);
        DrawLevels();
        RefreshData();
    }

    private void ColourTypes()
    {
        foreach (var (index, label) in checkLabel.Index())
            label.Colour = index == type - 1 ? ChosenType : OtherType;
    }

    private void DrawLevels()
    {
        foreach (var button in inscriptionLevel.Sprites)
        {
            button.uiAtlas = Control.GetUIAtlas("RuneIcon");
            button.spriteName = button.index == level - 1 ? "fw_fenlei_down" : "fw_fenlei_up";
        }

        foreach (var (index, label) in levelLabel.Index())
            label.Colour = index == level - 1 ? ChosenLevel : OtherLevel;
    }

    /// <summary>The tab's dot leads on to the level of what the dust is enough for.</summary>
    private void ShowDots()
    {
        // LevelToBuy gives 0 when nothing is worth buying, which matches no button. A 3 lights the
        // button with index 2.
        var wanted = Model.LevelToBuy();
        foreach (var button in inscriptionLevel.Sprites)
            button.Object.Find("RedDot")!.Active = button.index + 1 == wanted;
    }

    private void OnRowClick(int index)
    {
        selectItem = index;
        // No second counter is opened over one that is still there.
        if (index < _itemlist.Count && InscriptionBuyPanle.Instance.objPanle == null)
            InscriptionBuyPanle.Instance.InitUI(_itemlist[index]);
    }
}

/// <summary>Shows a rune, what it gives and how many the player has on its row.</summary>
public sealed class InscriptionItem : Singleton<InscriptionItem>
{
    private const int Owned = 100315;
    private const int NoneYet = 100316;
    private const int LinesOfRow = 2;

    public void InitUI(SceneObject? row, InscriptionData? rune)
    {
        if (row == null || rune is null)
            return;
        if (BrevikUtil.FindComponent<Sprite>(row, "Icon") is { } icon)
            ItemLook.DrawIcon(icon, rune);
        InscriptionAttributeBagItem.SetText(row, "Name", rune.Name);
        InscriptionAttributeBagItem.SetText(row, "HaveStateLabel",
            rune.Count < 1 ? TI18N.GetLang(NoneYet) : TI18N.GetLang(Owned) + FerrowUtil.Amount(rune.Count));
        // The mask covers runes of which the player has no copy, by the same test that picks the
        // NoneYet text.
        if (row.Find("Mask") is { } mask)
            mask.Active = rune.Count < 1;
        // Up to two gifts stand on lines of their own, without the last line break; from three on
        // they run together to fit the row.
        InscriptionAttributeBagItem.SetText(row, "AttributeNameLabel",
            RunePanels.Gifts(rune).Count() > LinesOfRow ? RunePanels.Flowing(rune) : RunePanels.Lines(rune).TrimEnd('\n'));
    }
}
