/*
 * Runs the mail screen: it asks the server for letters, lists those held in MailData and opens one
 * in MailDetail. ShowHandler asks for a page if no letters are held; the answers named in HearsOf
 * are handled in ReceiveData, which settles the open letter and then redraws the table. The table
 * calls OnReposition for its rows, and drawing the last one can ask for the next page. The
 * selected id lies in Global.selectMailId, shared with MailItem. The buttons for all letters note
 * their request in Sendtype before sending, because taking and deleting are answered by the same
 * message.
 */
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>The player's letters: a list, and the one that is open beside it.</summary>
public sealed class UIMailPanel : GUIBase
{
    /// <summary>Between two pages that scrolling asks for, in seconds.</summary>
    private const float PageWait = 1;

    private const string NoRoomForAll = "mail_no_room_for_all";

    private static UIMailPanel? instance;

    public GUISingleButton m_BackBtn, m_AllDeletBtn, m_AllGetBtn, m_EnsureBtn, m_CancelBtn;
    public UIFantasticScrollView m_MailScrollView;
    public UIFantasticTable m_Table;
    public SceneObject m_MailDetailObj, m_NotMail, m_DeletePromptObj;
    public GUISingleLabel m_CurrentAndMaxCount, m_DeletpromptLabel;

    /// <summary>The rows that the table has made, by their own numbers.</summary>
    private readonly List<MailItem> m_ItemList = [];

    private float m_LastReqMailDataTime;

    /// <summary>
    /// What was asked for all letters last: <see cref="CMailHandle.TakeAll"/>, <see cref="CMailHandle.DeleteAll"/> or nothing.
    /// </summary>
    private int Sendtype;

    /// <summary>The panel on the screen.</summary>
    public static UIMailPanel? Instance => instance.Alive();

    private static MailData Box => playerData.GetInstance().mailData;

    private static CMailSend Sender => ClientSendDataMgr.GetSingle().GetMailSend();

    protected override uint[] HearsOf =>
    [
        MessageID.common_player_mail_list_ret, MessageID.common_distill_mail_item_ret, MessageID.common_delete_mail_ret,
        MessageID.common_read_mail_ret, MessageID.common_change_mail_newf_ret,
    ];

    public override UIPanelID GetUIKey() => UIPanelID.UIMailPanel;

    public override void ReceiveData(uint messageID)
    {
        base.ReceiveData(messageID);
        // common_read_mail_ret has no case of its own and goes straight on to the redraw below.
        switch (messageID)
        {
            case MessageID.common_player_mail_list_ret:
                // False keeps the selection, since a further page mustn't take the reader away
                // from the open letter.
                InitMailItemData(false);
                break;
            case MessageID.common_distill_mail_item_ret:
                ShowEmptied();
                break;
            case MessageID.common_delete_mail_ret:
                Control.Tip(100787);
                InitMailItemData(true);
                break;
            // Must stand before the plain case for the same message, which takes up the rest.
            // Whether some letters still hold something decides between the two tips.
            case MessageID.common_change_mail_newf_ret when Sendtype == CMailHandle.TakeAll:
                Control.Tip(GetAllIsHas(true).Length == 0 ? TI18N.GetLang(100786) : TI18N.GetLang(NoRoomForAll));
                ShowEmptied();
                break;
            case MessageID.common_change_mail_newf_ret:
                Control.Tip(100787);
                InitMailItemData(true);
                break;
        }

        // Follows the switch, because rows read the selection and the read flags that opening a
        // letter has just changed. The list answer is left out of the request below: an empty one
        // could otherwise ask again without end.
        RefreshTable();

        // All that were fetched are gone, but there are others.
        if (Box is { mailItemList.Count: 0, CurrentCount: > 0 } && messageID != MessageID.common_player_mail_list_ret)
            Sender.SendGetMailList(C2SMessageType.ActiveWait);
    }

    /// <summary>Marks the row of a letter.</summary>
    public void RefreshItemSelectState(long clickId) => m_ItemList.ForEach(row => row.SetSelectionState(clickId));

    protected override void Init()
    {
        base.Init();
        instance = this;
        m_DeletePromptObj.Active = false;
        m_DeletpromptLabel.text = FerrowUtil.GetLanguageConfigValue("UI_YJ_ts_003");
        (m_EnsureBtn.text, m_CancelBtn.text) = (TI18N.GetLang(88888), TI18N.GetLang(88889));
        m_BackBtn.onClick = OnBackBtnClick;
        m_AllGetBtn.onClick = OnGetAllBtnClick;
        m_AllDeletBtn.onClick = OnDeletAllBtnClick;
        m_EnsureBtn.onClick = SureOnclick;
        m_CancelBtn.onClick = NoOnclick;
        GUIManager.Instance.Set2Top(Object);
        Control.CreatPrefab(UIPanelID.UIMoney, Object, [MoneyType.Energy, MoneyType.Gold, MoneyType.Diamond]);
        // Rows are added in the order in which they are made, and OnReposition looks them up by
        // childIndex.
        m_Table.onChildrenComponent = row => m_ItemList.Add(row.GetComponent<MailItem>()!);
        m_Table.onReposition = OnReposition;

        // Nothing is known yet: neither letters nor that there are none.
        (m_MailDetailObj.Active, m_NotMail.Active, m_AllGetBtn.Object.Active, m_AllDeletBtn.Object.Active) =
            (false, false, false, false);
    }

    protected override void ShowHandler()
    {
        base.ShowHandler();
        if (Box.mailItemList.Count == 0)
        {
            Sender.SendGetMailList(C2SMessageType.ActiveWait);
            return;
        }

        InitMailItemData(true);
        RefreshTable();
    }

    protected override void OnRelease()
    {
        base.OnRelease();
        // The next opening thus starts from the newest letters, as NextReqMailId is 0 while the
        // list is empty.
        Box.mailItemList.Clear();
    }

    /// <summary>
    /// Compares the test for 1 with type: of letters 7, 8 and 9 with the flags 1, 0 and 1, true
    /// gives 7 and 9, and false gives 8.
    /// </summary>
    private static long[] GetAllIsHas(bool type) =>
        [.. Box.mailItemList.Where(mail => mail.IsHaveGetGoods == 1 == type).Select(static mail => mail.Id)];

    private static void OnBackBtnClick()
    {
        Control.HideGUI(false);
        RedPointManager.Instance.FreshPerObjRPointState(EnumRedPoint.RP_NEW_MAIL);
    }

    /// <summary>Shows what there is; on request the first letter is opened.</summary>
    private void InitMailItemData(bool isSetDefaultSelect)
    {
        var hasMails = Box.mailItemList.Count > 0;
        (m_NotMail.Active, m_MailDetailObj.Active) = (!hasMails, hasMails);
        (m_AllGetBtn.Object.Active, m_AllDeletBtn.Object.Active) = (hasMails, hasMails);
        ShowWhatIsLeft();
        if (!hasMails)
            return;
        if (Global.isFirstInitMailData)
            CMailHandle.SortMailList();
        // Keeps the selection while its letter is in the list. The first letter is opened instead
        // on the very first fill, on request, or when the selected one is gone.
        if (!Global.isFirstInitMailData && !isSetDefaultSelect && Box.Find(Global.selectMailId) != null)
            return;
        Global.isFirstInitMailData = false;
        Global.selectMailId = Box.mailItemList[0].Id;
        MailDetail.Instance?.SetData(Box.mailItemList[0], 0);
    }

    private void ShowEmptied()
    {
        AudioController.Instance.PlayUISound("reward", false, true);
        InitMailItemData(false);
        // InitMailItemData can return without drawing the open letter, so it is set again here to
        // show that its things were taken.
        if (Box.Find(Global.selectMailId) is { } mail)
            MailDetail.Instance?.SetData(mail, 0);
    }

    private void RefreshTable()
    {
        m_Table.TableDataCount = Box.mailItemList.Count;
        m_Table.RefreshData();
        m_CurrentAndMaxCount.text = FerrowUtil.Amount(Box.CurrentCount);
        ShowWhatIsLeft();
    }

    /// <summary>
    /// Normal when at least one letter can be emptied, CanClickDisabled when there are things but
    /// no letter's whole content fits, Disabled when nothing is inside. Each letter is measured
    /// alone, so Normal doesn't mean that all fit together.
    /// </summary>
    private void ShowWhatIsLeft() =>
        m_AllGetBtn.state = Box.mailItemList.Exists(static mail => mail.CanBeEmptied) ? ButtonState.Normal
        : GetAllIsHas(true).Length > 0 ? ButtonState.CanClickDisabled : ButtonState.Disabled;

    private void OnReposition(SceneObject row, int dataIndex, int childIndex)
    {
        if (dataIndex >= Box.mailItemList.Count)
            return;
        m_ItemList[childIndex].Info(Box.mailItemList[dataIndex], RefreshItemSelectState);
        // Only the last row asks, and only while the server holds more: with 20 of 35 letters
        // here, row 19 asks and row 18 doesn't. The wait keeps quick redraws of that row from
        // asking for the same page again.
        if (dataIndex < Box.mailItemList.Count - 1 || Box.mailItemList.Count >= Box.CurrentCount
            || Time.RealSeconds - m_LastReqMailDataTime <= PageWait)
            return;
        m_LastReqMailDataTime = (float)Time.RealSeconds;
        Sender.SendGetMailList(C2SMessageType.ActiveWait);
    }

    private void OnGetAllBtnClick()
    {
        if (GetAllIsHas(true) is not { Length: > 0 } ids)
        {
            Control.Tip(FerrowUtil.GetLanguageConfigValue("UI_YJ_ts_002"));
            return;
        }

        Sendtype = CMailHandle.TakeAll;
        Sender.SendBatchChangeMailState(ids, Sendtype, C2SMessageType.ActiveWait);
    }

    private void OnDeletAllBtnClick()
    {
        if (GetAllIsHas(false).Length == 0)
            Control.Tip(FerrowUtil.GetLanguageConfigValue("UI_YJ_ts_001"));
        else
            m_DeletePromptObj.Active = true;
    }

    private void SureOnclick()
    {
        NoOnclick();
        Sendtype = CMailHandle.DeleteAll;
        // Collected on confirmation, not when the prompt opened. Letters that still hold something
        // are spared.
        Sender.SendBatchChangeMailState(GetAllIsHas(false), Sendtype, C2SMessageType.ActiveWait);
    }

    private void NoOnclick() => m_DeletePromptObj.Active = false;
}
