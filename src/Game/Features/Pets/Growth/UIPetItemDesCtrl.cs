/*
 * Compares a pet before and after awakening and starts the next awakening. SetUI takes both states
 * and ShowHandler passes them to ReFresh, which fills the two columns, looks up the cost for the
 * new grade and has ShowConsume store it in da. The buy button leads to CheckAwaken, which relies
 * on that stored cost and either sends the request or shows how to get what is lacking. ReFresh
 * can also be called directly to show another pair.
 */
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>A pet before and after its awakening, and the way to the next one.</summary>
public sealed class UIPetItemDesCtrl : GUIBase
{
    private const string Same = "[ffffff]", Worse = "[FF8F82]", Better = "[3FCF34]";

    public static UIPetItemDesCtrl? instacnce;

    public GUISingleLabel fightTip, hpTip, wuGongTip, wuFangTip, moGongTip, moFangTip, fightTip1, hpTip1, wuGongTip1, wuFangTip1,
        moGongTip1,
        moFangTip1, costTip, titleLabel, leftTitle, rightTitle, diamondTip, needLabel;
    public GUISingleLabel fightLabel, hpLabel, wuGongLabel, wuFangLabel, moGongLabel, moFangLabel;
    public GUISingleSprite hpFillLeft, attackFillLeft, defenseFillLeft, magicFillLeft, magicDefenseFillLeft;
    public GUISingleLabel fightLabel1, hpLabel1, wuGongLabel1, wuFangLabel1, moGongLabel1, moFangLabel1;
    public GUISingleSprite hpFillRight, attackFillRight, defenseFillRight, magicFillRight, magicDefenseFillRight;
    public GUISingleSprite fightUpSp, costIcon;
    public GUISingleButton buyBtn, cancelBtn;

    public PetInfo? infoOld, infoNew;

    /// <summary>What awakening costs a pet of this grade.</summary>
    public PetAwkenNode? info;
    public ItemData? da;

    /// <summary>In the order of <see cref="PetInfo.Attributes"/>.</summary>
    private (GUISingleSprite Bar, GUISingleLabel Label)[] Left =>
    [
        (hpFillLeft, hpLabel), (attackFillLeft, wuGongLabel), (magicFillLeft, moGongLabel), (defenseFillLeft, wuFangLabel),
        (magicDefenseFillLeft, moFangLabel),
    ];

    /// <summary>
    /// Has to keep the same order as Left, because ReFresh uses one index for both columns and for
    /// the attributes. The magic bar comes before the defense bar here, unlike in the field
    /// declarations.
    /// </summary>
    private (GUISingleSprite Bar, GUISingleLabel Label)[] Right =>
    [
        (hpFillRight, hpLabel1), (attackFillRight, wuGongLabel1), (magicFillRight, moGongLabel1),
        (defenseFillRight, wuFangLabel1), (magicDefenseFillRight, moFangLabel1),
    ];

    public override UIPanelID GetUIKey() => UIPanelID.UIPetItemDes;

    public void ReFresh(PetInfo? old, PetInfo? now)
    {
        (infoOld, infoNew) = (old, now);
        // With either state missing, the labels, info and da stay as they were.
        if (old == null || now == null)
            return;
        fightLabel.text = FerrowUtil.Amount(old.fightScore);
        fightLabel1.text = Compared(old.fightScore, now.fightScore);
        // The arrow is hidden when the scores are equal, so the sprite name chosen next matters
        // just for a rise or a fall.
        fightUpSp.Object.Active = old.fightScore != now.fightScore;
        fightUpSp.spriteName = now.fightScore > old.fightScore ? "shengjiantou" : "jiangjiantou";
        for (var i = 0; i < Left.Length; i++)
        {
            var (before, after) = (old.Attributes[i], now.Attributes[i]);
            Left[i].Label.text = $"{FerrowUtil.Amount(before.Talent)}/{FerrowUtil.Amount(before.Limit)}";
            Left[i].Bar.fillAmount = PetInfo.Share(before.Talent, before.Limit);
            // Compared opens a colour without closing it, so the [-] ends it before the limit gets
            // its own. A talent that goes from 80 to 95 is thus green, while the limit after the
            // slash stays white.
            Right[i].Label.text = $"{Compared(before.Talent, after.Talent)}[-]/{Same}{FerrowUtil.Amount(after.Limit)}";
            Right[i].Bar.fillAmount = PetInfo.Share(after.Talent, after.Limit);
        }

        // The cost follows the grade after the awakening, as it is the next one that the button
        // buys.
        info = Tables.Row<PetAwkenNode>(now.Grade);
        ShowConsume();
    }

    public void ShowConsume()
    {
        // Takes the first pair of item and amount and ignores further ones. Without such a pair,
        // da and the cost shown don't change.
        if (info?.petAwakenExpend is not [[var item, var need, ..], ..])
            return;
        // Not a thing the player owns but a price: Count holds the amount needed, and CheckAwaken
        // compares the bag against it.
        da = new ItemData(item) { Count = need };
        PetLook.ShowIcon(costIcon, item);
        needLabel.text = PetLook.HaveAndNeed(item, need);
    }

    public void CheckAwaken(PetAwkenNode? row)
    {
        // The row is just tested for presence; the price comes from da, so ShowConsume must have
        // stored one before.
        if (row == null || da == null)
            Log.Error("宠物升星表中没有此ID");
        else if (PetLook.Goods.GetItemCountById(da.Id) >= da.Count)
            PetLook.Send.SendPets_awake_req(infoNew?.serverId ?? "");
        else if (da.Node.types == (int)ItemType.Money)
            FerrowUtil.ShowNeedDiamond(HintBox.Instance, "您的[ffbc17]钻石不足[-]，是否需要前往充值？");
        else
            PetLook.ShowWay(da.Id);
    }

    /// <summary>
    /// Passes true whatever the caller asked for.
    /// </summary>
    protected override void InitComponent(bool isFindChild) => base.InitComponent(true);

    protected override void OnLoad()
    {
        base.OnLoad();
        instacnce = this;
        cancelBtn.onClick = () => Control.HideGUI(GetUIKey());
        // Reads info at the click, so the button follows each ReFresh without being wired again.
        buyBtn.onClick = () => CheckAwaken(info);
    }

    protected override void Init()
    {
        foreach (var (label, key) in ((GUISingleLabel, string)[])
        [
            (fightTip, "CW_CW_033"), (fightTip1, "CW_CW_033"), (hpTip, "CW_CW_034"), (hpTip1, "CW_CW_034"),
            (wuGongTip, "CW_CW_035"), (wuGongTip1, "CW_CW_035"), (wuFangTip, "CW_CW_036"), (wuFangTip1, "CW_CW_036"),
            (moGongTip, "CW_CW_037"), (moGongTip1, "CW_CW_037"), (moFangTip, "CW_CW_038"), (moFangTip1, "CW_CW_038"),
            (costTip, "CW_CW_030"), (titleLabel, "CW_CW_029"), (leftTitle, "CW_CW_031"), (rightTitle, "CW_CW_032"),
            (diamondTip, "CW_CW_039"),
        ])
            label.text = PetLook.Words(key);
        buyBtn.text = PetLook.Words("CW_CW_040");
    }

    protected override void SetUI(object?[]? uiParams)
    {
        // Both states are replaced even by null, so nothing of an earlier pair is left over for
        // ReFresh.
        base.SetUI(uiParams);
        (infoOld, infoNew) = (uiParams?.ElementAtOrDefault(0) as PetInfo, uiParams?.ElementAtOrDefault(1) as PetInfo);
    }

    protected override void ShowHandler()
    {
        base.ShowHandler();
        ReFresh(infoOld, infoNew);
    }

    private static string Compared(int before, int after) =>
        (after == before ? Same : after < before ? Worse : Better) + FerrowUtil.Amount(after);
}
