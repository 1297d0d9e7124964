/*
 * Lets the player choose how many of a material to make from its pieces and sends that order to
 * the server. Init works out from the bag how many are possible and puts the slider at its end; a
 * move of the slider goes through OnSliderValueChange to Choose, which writes count and cost into
 * info and the labels. The done button sends what info holds, and CompoundResult takes the answer,
 * shows the reward and updates the forge slot. Init has to come first, since info, price and
 * canCompoundCount are filled there.
 */
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>A material that is to be made out of its pieces.</summary>
public sealed class CompoundDebrisInfo
{
    /// <summary>The slot of the forge that lacks it.</summary>
    public int posId;

    /// <summary>
    /// Gold for the whole order. Choose rewrites it whenever the count changes, and OnDoneBtnClick
    /// holds it against the player's gold.
    /// </summary>
    public int needGold;

    /// <summary>Pieces for one.</summary>
    public int needDebris;

    public long materialsId;

    /// <summary>So many are to be made.</summary>
    public long maxCount;

    public string targetName = "";
}

/// <summary>Makes a material that the forge lacks out of its pieces. The player says how many.</summary>
public sealed class CompoundDebrisCtrl : GUIBase
{
    /// <summary>
    /// This answer code has its own tip; the other codes except 0 go to ServerErrorCode.
    /// </summary>
    private const int Refused = 1;
    private const float ResultDelay = 0.5f;
    private const string Makes = "UI_ZB_DL_002";

    public IconShowView sourceIconView;
    public IconShowView targetIconView;
    public Label compoundTipLabel;
    public Label canCompoundLabel;
    public Label goldNumLabel;
    public Slider slider;
    public GUISingleButton decBtn, addBtn, cancelBtn, doneBtn;

    /// <summary>So many can be made, and what they cost.</summary>
    [NotContent] public int canCompoundCount;
    [NotContent] public int maxGoldNum;

    /// <summary>
    /// Replaced by a new one at each Init. CompoundResult still reads maxCount and needDebris from
    /// it after the order was sent.
    /// </summary>
    [NotContent] public CompoundDebrisInfo info = new();

    /// <summary>Gold for one.</summary>
    private int price;

    public override UIPanelID GetUIKey() => UIPanelID.CompoundDebris;

    /// <summary>Opens for a slot of the forge.</summary>
    public void Init(long materialId, int haveCount, int needCount, int posId)
    {
        info = new CompoundDebrisInfo { materialsId = materialId, posId = posId };
        Object.Active = true;
        SetDepthToTop();
        var items = GameLibrary.Instance().ItemStateList;
        if (!items.TryGetValue(materialId, out var material))
            return;
        info.targetName = material.icon_name ?? "";
        targetIconView.Show(material, $"{haveCount}/{needCount}");
        // The first row of the recipe is read as the id of the piece, then how many pieces go into
        // one.
        if (material.syn_condition is not { Length: > 1 } recipe)
            return;
        var have = GoodsDataOperation.Instance.GetItemCountById(recipe[0, 0]);
        info.needDebris = (int)recipe[0, 1];
        price = material.syn_cost;
        // Whole division drops the rest: 23 pieces at 5 for one make 4. A need of 0 gives 0
        // instead of a division by zero.
        canCompoundCount = info.needDebris > 0 ? have / info.needDebris : 0;
        maxGoldNum = canCompoundCount * price;
        compoundTipLabel.Text = info.needDebris + TI18N.GetLang(101460);
        sourceIconView.Show(items.GetValueOrDefault(recipe[0, 0]), FerrowUtil.Amount(have));
        // One step more than can be made, because 0 is a choice too: 4 possible gives 5 steps, a
        // quarter apart.
        slider.Steps = canCompoundCount + 1;
        slider.Value = 1;
        // Called directly, so that labels and buttons are right even if the slider already stood
        // at 1 and reports no change.
        Choose(canCompoundCount);
    }

    /// <summary>The player has moved the slider.</summary>
    public void OnSliderValueChange() => Choose((int)MathF.Round(slider.Value * canCompoundCount));

    /// <summary>The server's answer.</summary>
    public void CompoundResult(CCompoundHandle.CompoundMsg msg)
    {
        var code = msg.packet.GetInt("ret");
        // Asked for before the code is looked at, so a refusal refreshes the bag as well.
        Workshop.AskForBag();
        if (code != 0)
        {
            if (code == Refused)
                Control.Tip(101457);
            else
                ServerErrorCode.ShowServerErrorTip(code);
            Hide();
            return;
        }

        // The count is the one that was ordered, taken from info; from the answer come the item's
        // id and the slot.
        var made = new ItemData(AscertainUtil.TryGetLong(msg.packet.data, "itemId", 0)) { Count = (int)info.maxCount };
        CallLater(() =>
        {
            FerrowUtil.ShowReward([made], 1);
            Hide();
        }, ResultDelay);
        // If the forge is gone or has no slot at that position, this step is passed over.
        if (UIForgeCtrl.Instance.Alive()?.iconViews.ElementAtOrDefault(msg.packet.GetInt("pos")) is { } slot)
            slot.AddMaterialCount(made.Count);
        // Takes off the pieces for the whole order: 3 made at 5 pieces each are 15.
        sourceIconView.DecCount(info.needDebris * made.Count);
    }

    protected override void OnLoad()
    {
        base.OnLoad();
        decBtn.onClick = OnDecBtnClick;
        addBtn.onClick = OnAddBtnClick;
        cancelBtn.onClick = OnCancelBtnClick;
        doneBtn.onClick = OnDoneBtnClick;
        MessageMediator.AddListener<CCompoundHandle.CompoundMsg>(MessageMediatType.new_equip_composite_materials_ret,
            CompoundResult);
    }

    protected override void OnDoDestroy()
    {
        base.OnDoDestroy();
        MessageMediator.RemoveAllListener(MessageMediatType.new_equip_composite_materials_ret);
    }

    private void OnDecBtnClick() => Move(-1);

    private void OnAddBtnClick() => Move(1);

    private void OnCancelBtnClick() => Hide();

    private void OnDoneBtnClick()
    {
        if (Workshop.Gold < info.needGold)
        {
            FerrowUtil.ShowNeedGold(null);
            return;
        }

        // Until the answer is there, a second touch would make as many again.
        Workshop.Enable(doneBtn, false);
        ClientSendDataMgr.GetSingle().GetCompoundSend().SendCompoundMat(info.materialsId, info.maxCount, info.posId);
    }

    private void Move(int by)
    {
        // Turns the wanted count into a share of the slider: with 4 possible, one down from 3
        // gives 2 / 4 = 0.5, which OnSliderValueChange turns back into 2. With 0 possible there is
        // no share to work out.
        if (canCompoundCount > 0)
            slider.Value = (info.maxCount + by) / (float)canCompoundCount;
    }

    /// <summary>
    /// Keeps info, the labels and the buttons in step. At 0 the done and minus buttons go off, at
    /// canCompoundCount the plus goes off, so Move is not asked to leave that range.
    /// </summary>
    private void Choose(int count)
    {
        info.maxCount = count;
        info.needGold = count * price;
        goldNumLabel.Text = FerrowUtil.Amount(info.needGold);
        canCompoundLabel.Text = $"{TI18N.GetLang(Makes)}{count}/{canCompoundCount}";
        Workshop.Enable(doneBtn, count > 0);
        Workshop.Enable(decBtn, count > 0);
        Workshop.Enable(addBtn, count < canCompoundCount);
    }
}
