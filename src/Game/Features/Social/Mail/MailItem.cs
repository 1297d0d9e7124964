/*
 * Fills the two kinds of cell on the mail screen: rows of the list, and the framed things inside
 * the open letter. Info can be called again with other data, so a tap works on what the last call
 * left in the fields. A tap on a row stores its id in Global.selectMailId, opens the letter in
 * MailDetail and calls back to the panel, which then marks the rows.
 */
using System.Globalization;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>A letter in the list.</summary>
public sealed class MailItem : Component
{
    private const string Unread = "weidu", Read = "yidu";

    public SceneObject m_Select, m_Bg, m_ImportanceIcon, m_AccessoryIcon, m_RedDot;
    public Sprite m_MailStateIcon;
    public Label m_DeleteDate, m_MailTitle;

    private MailItemData? mailItem;
    private ClickCallback? clickCallback;

    public delegate void ClickCallback(long id);

    public void Info(MailItemData mail, ClickCallback callback)
    {
        (mailItem, clickCallback) = (mail, callback);
        SetSelectionState(Global.selectMailId);
        m_MailTitle.Text = mail.Title;
        ShowState(mail);
        // Days counts whole days: with 47 hours left it is 1, with 23 hours it is 0 and the label
        // is hidden.
        var days = (TimeManager.Instance.ConvertIntDateTime(mail.EndTime)
            - TimeManager.Instance.ConvertIntDateTime(Auxiliary.GetNowTime())).Days;
        m_DeleteDate.Object.Active = days >= 1;
        m_DeleteDate.Text = days + TI18N.GetLang(100783);
        Notices.Of(m_Bg).Click = _ => OnItemClick();
    }

    /// <summary>
    /// A row that has no letter yet matches no id, since null equals no number.
    /// </summary>
    public void SetSelectionState(long selectId) => m_Select.Active = mailItem?.Id == selectId;

    private void OnItemClick()
    {
        if (mailItem is not { } mail)
            return;
        AudioController.Instance.PlayUISound("mail", false, true);
        Global.selectMailId = mail.Id;
        MailDetail.Instance?.SetData(mail, 0);
        // Comes after SetData, which clears NewMailFlag, so that the row changes to the read
        // picture at once.
        ShowState(mail);
        clickCallback?.Invoke(mail.Id);
    }

    private void ShowState(MailItemData mail)
    {
        var isFull = mail is { accessoryDataList.Count: > 0, IsHaveGetGoods: 1 };
        m_AccessoryIcon.Active = isFull;
        // A read letter whose things don't fit into the bag keeps its accessory icon but gets no
        // dot.
        m_RedDot.Active = mail.CanBeEmptied || mail.NewMailFlag == 1;
        m_MailStateIcon.SpriteName = mail.NewMailFlag == 1 ? Unread : Read;
    }
}

/// <summary>Something that came with a letter, in its frame; a tap tells about it.</summary>
public sealed class MailGoodsItem : GUISingleItemList
{
    private const int DuelMarks = 114000500;

    private GUISingleButton icon;
    private Label count;
    private SceneObject getMask;
    private Sprite debris;
    private ItemData? data;

    public override void Info(object? obj)
    {
        // A tap reads this field, so the thing of an earlier call must not stay when obj is
        // something else.
        data = null;
        if (obj is not MailAccessoryData thing)
            return;
        (long id, long many) = thing.Type switch
        {
            MailGoodsType.GoldType => (GoodsDataOperation.Instance.GetMoneyId(MoneyType.Gold), (long)thing.Gold),
            MailGoodsType.DiamomdType => (GoodsDataOperation.Instance.GetMoneyId(MoneyType.Diamond), thing.Diamond),
            _ => (thing.Id, thing.Count),
        };
        // Count is an int: 3,000,000,000 is cut to 2,147,483,647, where a bare cast could turn
        // negative. The label below gets the full amount.
        data = new ItemData(id) { Count = (int)Math.Min(many, int.MaxValue), GoodsType = thing.Type };
        // The icon's name or the id can overrule the letter's own type, and this has to happen
        // before the icon is drawn from data.
        if (data.IconName.Contains("dj_tl_", StringComparison.Ordinal))
            data.GoodsType = MailGoodsType.PowerType;
        else if (id == DuelMarks)
            data.GoodsType = MailGoodsType.AbattoirGold;
        count.Text = FerrowUtil.Amount(many);
        getMask.Active = thing.IsHaveGet;
        ItemLook.DrawIcon(icon.Sprite, data);
        ItemData.ShowCorner(debris, DataHelp.CheckCorner(data.Node.types));
        A_Sprite!.SpriteName = ItemData.GetFrameByGradeType(data.GradeTYPE);
    }

    protected override void InitItem()
    {
        icon = Object.Find<GUISingleButton>("Icon");
        count = Object.Find<Label>("Count");
        getMask = Object.Find("GetMask")!;
        debris = Object.Find<Sprite>("Debris");
        icon.onClick = () => ItemLook.Tip(data);
        if (index == 0)
            Object.Active = true;
    }
}
