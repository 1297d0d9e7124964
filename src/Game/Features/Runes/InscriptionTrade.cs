/*
 * Holds two boxes for trading runes, one for a single rune and one for whole levels. Each is a
 * singleton whose objPanle tells whether its box is open: InitUI opens the box and wires its
 * buttons, OnLoadData redraws it from current data, and Close clears the field. Buying and selling
 * send requests through RunePanels.Send and change no counts here, so OnLoadData has to be called
 * again once the data has changed.
 */
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>The counter for one rune: the player buys another one, or sells one.</summary>
public sealed class InscriptionBuyPanle : Singleton<InscriptionBuyPanle>
{
    /// <summary>What runes are paid in.</summary>
    public const long inscriptionDebris = 114001200;

    /// <summary>Nobody needs more.</summary>
    private const int Most = 8;

    private const int SellFree = 100308;
    private const int SellMounted = 100310;
    private const int TooPoor = 100312;
    private const int Owned = 100313;
    private const int NoneYet = 100314;

    /// <summary>The open counter; none when it is closed.</summary>
    public SceneObject? objPanle;

    private InscriptionData? data;
    private GUISingleButton buyBtn;
    private GUISingleButton sellBtn;

    public void InitUI(InscriptionData? rune)
    {
        // Null is a request to close the counter, even when none is open.
        if (rune is null)
        {
            Close();
            return;
        }

        if (Box.Open(GUIManager.GetPrefabPathFromKey(UIPanelID.InscriptionBuyPanle)) is not { } box)
            return;
        // This must be set before OnLoadData, which does nothing while the field is null.
        objPanle = box;
        buyBtn = box.Find<GUISingleButton>("BuyBtn");
        sellBtn = box.Find<GUISingleButton>("SellBtn");
        box.Find<GUISingleButton>("BackBtn").onClick = Close;
        buyBtn.onClick = OnBuy;
        sellBtn.onClick = OnSell;
        OnLoadData(rune);
    }

    /// <summary>Shows the rune as it is now, if the counter is open.</summary>
    public void OnLoadData(InscriptionData rune)
    {
        if (objPanle == null)
            return;
        data = rune;
        ItemLook.DrawIcon(objPanle.Find<Sprite>("Icon"), rune);
        sellBtn.state = rune.Count < 1 ? ButtonState.Disabled : ButtonState.Normal;
        // With 7 copies one more can be bought, with 8 none. A price of 0 or less marks a rune
        // that is not for sale.
        buyBtn.state = rune.Count >= Most || rune.Cprice <= 0 ? ButtonState.Disabled : ButtonState.Normal;
        Set("HaveStateLabel", rune.Count < 1 ? TI18N.GetLang(NoneYet) : TI18N.GetLang(Owned) + FerrowUtil.Amount(rune.Count));
        Set("BuyDes", FerrowUtil.Amount(rune.Cprice));
        Set("SellDes", FerrowUtil.Amount(rune.Node.sprice));
        Set("Name", rune.Name);
        Set("AttributeNameLabel", RunePanels.Lines(rune));
    }

    private void Set(string name, string text) => objPanle!.Find<Label>(name).Text = text;

    private void OnBuy()
    {
        // The buy button's state doesn't depend on money, so the price is compared here. The hint
        // opens if no other hint is open.
        if (playerData.GetInstance().baginfo.rnmk >= data!.Cprice)
            RunePanels.Send(MessageID.runes_buy_req, new JsonMap { ["arg1"] = data.Id, ["arg2"] = (int)MoneyType.Rnmk });
        else if (HintBox.Instance.objPanle == null)
            HintBox.Instance.InitUI(TI18N.GetLang(TooPoor), null, null, "确认", "取消");
    }

    private void OnSell()
    {
        // Free copies decide the question: with 2 free and 1 mounted the player is asked SellFree,
        // and SellMounted when all copies are mounted. With neither kind nothing happens.
        if (data is { IsNotAssemble: > 0 } or { IsAssemble: > 0 })
            HintBox.Instance.InitUI(TI18N.GetLang(data.IsNotAssemble > 0 ? SellFree : SellMounted), Sell, null, "确认", "取消");
    }

    private void Sell() =>
        RunePanels.Send(MessageID.runes_sell_req, new JsonMap { ["arg1"] = 1, ["arg2"] = new[] { data!.Id } });

    private void Close()
    {
        // InitUI with null can come here while no box is open.
        if (objPanle != null)
            Box.Close(objPanle);
        objPanle = null;
    }
}

/// <summary>Sells all free runes of the levels that the player ticks.</summary>
public sealed class InscriptionBatchPanle : Singleton<InscriptionBatchPanle>
{
    private const int Levels = 4;
    private const int NothingToSell = 100307;

    /// <summary>The open box; none when it is closed.</summary>
    public SceneObject? objPanle;

    /// <summary>Which levels are ticked, from level 1.</summary>
    private readonly bool[] indexArr = new bool[Levels];

    private Label sellDes;

    /// <summary>
    /// The query runs anew at each use, so counts and sales follow the model's present list.
    /// </summary>
    private static IEnumerable<InscriptionData> Free(int level) =>
        InscriptionModel.Instance.m_BagDataList.Where(rune => rune.Level == level && rune.IsNotAssemble > 0);

    /// <summary>
    /// Levels start at 1 and the array at 0: ticks at indexes 0 and 2 choose the runes of levels 1
    /// and 3.
    /// </summary>
    private IEnumerable<InscriptionData> Chosen =>
        Enumerable.Range(1, Levels).Where(level => indexArr[level - 1]).SelectMany(Free);

    public void InitUI()
    {
        if (objPanle != null || Box.Open(GUIManager.GetPrefabPathFromKey(UIPanelID.InscriptionBatchPanle)) is not { } box)
            return;
        objPanle = box;
        sellDes = box.Find<Label>("SellDes");
        var boxes = box.Find<GUISingleCheckBoxGroup>("CheckBoxs");
        boxes.State = CheckBoxGroupState.Mult;
        boxes.onClick = OnTick;
        // OnTick hears of later changes, so the ticks that the boxes start with are copied first.
        // This has to precede OnLoadData, which already sums up the ticked levels.
        foreach (var (index, isTicked) in boxes.GetIndexList().Index())
            indexArr[index] = isTicked != 0;
        box.Find<GUISingleButton>("BackBtn").onClick = Close;
        box.Find<GUISingleButton>("SellBtn").onClick = OnSell;
        OnLoadData();
    }

    /// <summary>Counts anew, if the box is open.</summary>
    public void OnLoadData()
    {
        if (objPanle == null)
            return;
        // Adds up free copies, not kinds of rune: two runes with 3 and 1 free copies show 4.
        for (var level = 1; level <= Levels; level++)
            objPanle.Find<Label>("Count" + level).Text = FerrowUtil.Amount(Free(level).Sum(static rune => rune.IsNotAssemble));
        ShowDust();
    }

    private void OnTick(int index, bool isTicked)
    {
        indexArr[index] = isTicked;
        ShowDust();
    }

    /// <summary>
    /// Mounted copies are left out: 3 free copies at 20 and 1 at 50 give 110.
    /// </summary>
    private void ShowDust() => sellDes.Text = FerrowUtil.Amount(Chosen.Sum(static rune => rune.IsNotAssemble * rune.Node.sprice));

    private void OnSell()
    {
        // A rune's Id is sent once, however many free copies it has. If the ticked levels hold no
        // free runes the player is told so; without a tick nothing happens.
        var sold = Chosen.Select(static rune => rune.Id).ToArray();
        if (sold.Length > 0)
            RunePanels.Send(MessageID.runes_sell_req, new JsonMap { ["arg1"] = 2, ["arg2"] = sold });
        else if (indexArr.Contains(true))
            Control.Tip(NothingToSell);
    }

    private void Close()
    {
        Box.Close(objPanle!);
        objPanle = null;
        // The singleton outlives its box, so the ticks are cleared with it.
        Array.Clear(indexArr);
    }
}
