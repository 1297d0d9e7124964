/*
 * Runs the forge panel, from the list of drawings to the server's answer. Choosing a kind sets
 * currForgeType and rebuilds the list; the first row is then touched in code, and the recipe of
 * the target fills the slots in iconViews. The forge button checks gold and materials and sends a
 * request, but changes no counts itself. OnForgeEquip handles the reply: on success it plays the
 * effect, shows the reward and takes one drawing off the list. Recipes are tables of id and amount
 * whose materials begin at row 1, and several methods rely on that.
 */
using System.Globalization;
using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>What is forged: equipment or enchantments.</summary>
public enum SmithType { EquipType = 0, EnchatType = 1 }

/// <summary>The forge: a drawing, gold and materials become what the drawing shows.</summary>
public partial class UIForgeCtrl : GUIBase
{
    // What opens the two kinds.
    private const int GearFunction = 72;
    private const int StoneFunction = 73;

    private const int GuideTask = 12901;
    private const float TouchPause = 1;
    private const float RewardDelay = 0.5f;

    /// <summary>
    /// IconView reaches the current kind through this, so it must be set before a slot is shown.
    /// </summary>
    public static UIForgeCtrl? Instance;

    public SceneObject forgeEquipToggleMark, forgeMetarilToggleMark;
    public Label emptyLabel, goldLabel, titleLabel;
    public DrawingOffers offers;

    /// <summary>The pattern of the list's rows; stays hidden.</summary>
    public ForgeItemPrefabView view;

    public Grid grid;
    [NotContent] public SmithType currForgeType;

    /// <summary>The slots for materials. The first takes what the thing is forged from.</summary>
    public IconView[] iconViews = [];

    public RewardEquipView rewardEquipView;
    public GUISingleButton forgeEquipToggle, forgeMetarilToggle, forgeBtn;

    /// <summary>The chosen drawing.</summary>
    [NotContent] public ForgeItemPrefabView? currSelectView;

    public SceneObject effect;
    public SceneObject nameButtomObj;

    /// <summary>The first material that was missing.</summary>
    [NotContent] public string emptyMaterialName = "";

    private static OrderedDictionary<long, ItemNodeState> Items => GameLibrary.Instance().ItemStateList;

    /// <summary>
    /// The pattern is left out because it is inactive: CreateItem would otherwise take it for a
    /// free row and fill it.
    /// </summary>
    private IEnumerable<ForgeItemPrefabView> Rows =>
        grid.Object.Children.Select(static row => row.GetComponent<ForgeItemPrefabView>()).OfType<ForgeItemPrefabView>()
            .Where(row => row != view);

    public override UIPanelID GetUIKey() => UIPanelID.UIForgeCtrl;

    /// <summary>Touches one of the two kinds in the player's place.</summary>
    public void CheckBoxsOnClick(int index, bool selected)
    {
        if (!selected)
            return;
        if (index == 0)
            OnForgeEquipToggleClick();
        else if (index == 1)
            OnForgeMetarilToggleClick();
    }

    /// <summary>Lists the drawings of the kind: first those that can be forged now.</summary>
    public void RefreshItems()
    {
        // Rows are reused rather than destroyed: CreateItem takes an inactive one before it makes
        // a copy.
        FerrowUtil.HideItem(grid);
        var isGear = currForgeType == SmithType.EquipType;
        var kind = (int)(isGear ? ItemType.EquipMentDrawing : ItemType.EnchantDrawing);
        // True sorts after false, hence the descending order to bring forgeable drawings to the
        // front; within each half the lower grade comes first.
        var drawings = playerData.GetInstance().baginfo.itemlist.Where(item => item?.Count > 0 && item.Node.types == kind)
            .OrderByDescending(item => CanDrawing(item.Node.correspond_id)).ThenBy(static item => item.Node.grade).ToList();
        foreach (var drawing in drawings)
            CreateItem(drawing);
        ShowOrHideEmpty();
        // Must come before the choice below: it empties the slots, which the touched row fills
        // again, and it enables the button, which an empty list then disables.
        ResetAllIcon();
        if (Rows.FirstOrDefault(static row => row.Object.Active) is { } first)
            first.OnItemBtnClick();
        else
            Workshop.Enable(forgeBtn, false);
    }

    public void CreateItem(ItemData? data)
    {
        if (data is null)
            return;
        var row = Rows.FirstOrDefault(static row => !row.Object.Active);
        if (row == null)
        {
            row = view.Object.Copy(grid.Object).GetComponent<ForgeItemPrefabView>()!;
            (row.Object.LocalPosition, row.Object.LocalScale) = (Vector3.Zero, Vector3.One);
        }

        row.Object.Name = data.Id.ToString(CultureInfo.InvariantCulture);
        // Being active is what marks a row as taken, so without this the next drawing would
        // overwrite it.
        row.Object.Active = true;
        row.Show(data);
        RefreshGrid();
    }

    public void ShowOrHideEmpty()
    {
        // The label's parent is switched, so whatever lies beside the label appears and vanishes
        // with it. The offers are filled only while no drawing is listed.
        emptyLabel.Object.Parent!.Active = !Rows.Any(static row => row.Object.Active);
        if (currForgeType == SmithType.EquipType)
            FerrowUtil.SetLabelConfig(emptyLabel, 101466);
        emptyLabel.Text = TI18N.GetLang(currForgeType == SmithType.EquipType ? 101466 : 101467);
        if (emptyLabel.Object.Parent!.Active)
            offers.Show(currForgeType == SmithType.EquipType ? ItemType.EquipMentDrawing : ItemType.EnchantDrawing);
    }

    /// <summary>Nothing is chosen.</summary>
    public void ResetAllIcon()
    {
        Workshop.Enable(forgeBtn, true);
        rewardEquipView.HideIcon();
        foreach (var slot in iconViews)
        {
            slot.HideIcon();
            // Forgets the wearer chosen for the last target, or its id would be sent along with
            // the next one.
            slot.heroId = 0;
        }

        goldLabel.Object.Parent!.Active = false;
    }

    public void ShowGoldNum(int num)
    {
        goldLabel.Object.Parent!.Active = true;
        goldLabel.Text = FerrowUtil.Amount(num);
    }

    public void RefreshGrid() => grid.LayOutLater();

    /// <summary>Shows what a thing is forged from.</summary>
    internal void ShowMaterials(ItemNodeState target)
    {
        if (target.syn_condition is not { } recipe)
            return;
        // Recipe row 1 goes to slot 0, row 2 to slot 1 and so on; a recipe of 4 rows fills 3
        // slots. Rows beyond the last slot are not drawn, yet CanDrawing and IsAllMaterialHave
        // still count them.
        for (var i = 1; i < recipe.GetLength(0) && i <= iconViews.Length; i++)
            iconViews[i - 1].Show(Items.GetValueOrDefault(recipe[i, 0]), recipe[i, 1]);
    }

    /// <summary>Whether the bag holds all that a thing is forged from.</summary>
    public bool CanDrawing(long targetId) =>
        Items.GetValueOrDefault(targetId)?.syn_condition is { } recipe && recipe.GetLength(0) > 1
        && Enumerable.Range(1, recipe.GetLength(0) - 1)
            .All(row => GoodsDataOperation.Instance.GetItemCountById(recipe[row, 0]) >= recipe[row, 1]);

    /// <summary>Whether all is at hand; if not, what lacks first.</summary>
    public bool IsAllMaterialHave(out string missing)
    {
        missing = "";
        var slot = iconViews[0];
        // With no target, a recipe without materials or an unknown first material, the answer is
        // false and the name stays empty.
        if (rewardEquipView.data?.Node.syn_condition is not { } recipe || recipe.GetLength(0) < 2
            || Items.GetValueOrDefault(recipe[1, 0]) is not { } origin)
            return false;

        // What somebody wears was chosen piece by piece.
        var have = currForgeType == SmithType.EquipType
            ? EquipBagModel.Instance.GetCountById(origin.props_id, 0) + (slot.heroId == 0 ? 0 : 1)
            : GoodsDataOperation.Instance.GetItemCountById(origin.props_id);
        // A visible plus means the gear slot still waits for a choice, or the material slot is
        // short, so it blocks even when the count would do. With a worn piece chosen, 0 in the bag
        // gives 0 + 1, enough for a need of 1.
        if (slot.plusBtn.Active || have < recipe[1, 1])
        {
            missing = origin.name ?? "";
            return false;
        }

        // Row 1 was settled above by its own rules; the rest are plain goods, and the first one
        // short ends the search.
        for (var row = 2; row < recipe.GetLength(0); row++)
        {
            if (GoodsDataOperation.Instance.GetItemCountById(recipe[row, 0]) >= recipe[row, 1])
                continue;
            missing = Items.GetValueOrDefault(recipe[row, 0])?.name ?? "";
            return false;
        }

        return true;
    }

    /// <summary>The button takes touches again.</summary>
    public void SetLightColor()
    {
        // Runs a while after the touch, when the list may have become empty. The button must then
        // stay off, as RefreshItems left it.
        if (this != null && Rows.Any(static row => row.Object.Active))
            Workshop.Enable(forgeBtn, true);
    }

    public void ShowReward(List<ItemData> list, int result) => CallLater(() => FerrowUtil.ShowReward(list, result), RewardDelay);

    /// <summary>One drawing less, and the materials with it.</summary>
    public void ClearIcon()
    {
        // While copies of the drawing remain, the choice is kept and only the numbers change. With
        // the last one used up, or no row alive, the whole list is built again and its first row
        // chosen.
        if (currSelectView.Alive() is { data.Count: > 1 } row)
        {
            row.DecCount();
            ShowAgain();
        }
        else
        {
            RefreshItems();
        }
    }

    /// <summary>The server's answer.</summary>
    public void OnForgeEquip(CSmithHandle.SmithMsg msg)
    {
        // Zero is success; other codes are shown as an error. Gear and bag are asked for in both
        // cases, so the counts follow the server even after a refusal.
        var code = msg.packet.GetInt("ret");
        if (code != 0)
            ServerErrorCode.ShowServerErrorTip(code);
        else if (rewardEquipView.data is { } made)
            Celebrate(made);
        Workshop.AskForGear();
        Workshop.AskForBag();
    }

    protected override void OnLoad()
    {
        Instance = this;
        view.Object.Active = false;
        var pieces = Object.Find("CompoundDebris")!.GetComponent<CompoundDebrisCtrl>();
        // Without this panel a touch on the plus in State1 does nothing.
        foreach (var slot in iconViews)
            slot.compoundDebrisCtrl = pieces;
        forgeEquipToggle.onClick = OnForgeEquipToggleClick;
        forgeMetarilToggle.onClick = OnForgeMetarilToggleClick;
        forgeBtn.onClick = OnForgeBtnClick;
        base.OnLoad();
    }

    protected override void ShowHandler()
    {
        base.ShowHandler();
        nameButtomObj.Active = rewardEquipView.data != null;
        if (SublineTaskManager.Instance.startTaskId == GuideTask)
            SublineTaskManager.Instance.GoOn(3);
        // Removing before adding keeps one handler of each kind even if the panel is shown twice
        // without being hidden; a second OnForgeEquip would reward the same answer twice. For the
        // gear list only this panel's own handler is removed, so other listeners keep theirs.
        MessageMediator.RemoveAllListener(MessageMediatType.new_equip_forge_suit_ret);
        MessageMediator.AddListener<CSmithHandle.SmithMsg>(MessageMediatType.new_equip_forge_suit_ret, OnForgeEquip);
        MessageMediator.RemoveListener(MessageMediatType.new_equip_list_ret, ShowAgain);
        MessageMediator.AddListener(MessageMediatType.new_equip_list_ret, ShowAgain);
    }

    protected override void HideHandler()
    {
        base.HideHandler();
        effect.Active = false;
        // Mirrors ShowHandler: a hidden panel no longer answers these messages.
        MessageMediator.RemoveAllListener(MessageMediatType.new_equip_forge_suit_ret);
        MessageMediator.RemoveListener(MessageMediatType.new_equip_list_ret, ShowAgain);
    }

    private void OnForgeEquipToggleClick()
    {
        // Nothing changes, not even the marked toggle, unless Enter returns true.
        if (CityWays.Enter(GearFunction))
            ChangeKind(SmithType.EquipType, 101463);
    }

    private void OnForgeMetarilToggleClick()
    {
        if (CityWays.Enter(StoneFunction))
            ChangeKind(SmithType.EnchatType, 101464);
    }

    private void ChangeKind(SmithType kind, int title)
    {
        Workshop.Choose(forgeEquipToggle, forgeEquipToggleMark, kind == SmithType.EquipType);
        Workshop.Choose(forgeMetarilToggle, forgeMetarilToggleMark, kind == SmithType.EnchatType);
        // Set before RefreshItems, since the filter, the empty text and the slots all read it.
        currForgeType = kind;
        titleLabel.Text = TI18N.GetLang(title);
        RefreshItems();
        Workshop.AskForGear();
    }

    /// <summary>Counts again what the chosen drawing takes.</summary>
    private void ShowAgain()
    {
        // Does nothing while no target is chosen, as the gear list may arrive at any time.
        if (rewardEquipView.data is { } target)
            ShowMaterials(target.Node);
    }

    private void OnForgeBtnClick()
    {
        // Disabled at once and enabled by a timer, so that every way out of this method gets the
        // button back and quick touches cannot send the request twice within the pause.
        Workshop.Enable(forgeBtn, false);
        CallLater(SetLightColor, TouchPause);
        if (rewardEquipView.data is not { } target || currSelectView.Alive()?.data is not { } drawing)
            return;
        if (SublineTaskManager.Instance.startTaskId == GuideTask)
            SublineTaskManager.Instance.Leave();
        // Gold is checked first, so a player short of both hears about gold alone. The materials
        // check also yields the name used in the tip below.
        if (Workshop.Gold < target.Node.syn_cost)
            FerrowUtil.ShowNeedGold(null);
        else if (IsAllMaterialHave(out emptyMaterialName))
            ClientSendDataMgr.GetSingle().GetSmithSend().SendSmithCmd(currForgeType, drawing.Id, iconViews[0].heroId, target.Id);
        else
            Control.Tip("[ffbc17]" + emptyMaterialName + TI18N.GetLang(101462));
    }

    private void Celebrate(ItemData made)
    {
        // Hidden first, so that it begins anew.
        effect.Active = false;
        effect.Active = true;
        // Shows a fresh item with a count of 1, whatever count the target itself carries.
        ShowReward([new ItemData(made.Id) { Count = 1 }], 0);
        ClearIcon();
    }
}
