/*
 * Shows the applicants and sends an officer's answer about each of them. The panel asks for the
 * list when it loads its data, and draws what SocietyManager holds once the reply comes. A button
 * on a SocietyApplicationItem sends the decision; its reply makes the panel ask for the list
 * again, and the next reply redraws the rows. SocietyManager's list therefore has to be up to date
 * before ReceiveData is called.
 */
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Who wants to join the guild, for its officers to answer.</summary>
public sealed class UIApplyforSocietyPanel : GUIBase
{
    protected override uint[] HearsOf =>
        [MessageID.union_query_application_list_ret, MessageID.union_approve_application_ret, MessageID.union_apply_list_notify];

    public override UIPanelID GetUIKey() => UIPanelID.UIApplyforSocietyPanel;

    public override void ReceiveData(uint messageID)
    {
        // The reply to a decision leads to a new request and not to a redraw: the rows change when
        // the fresh list arrives. The other two messages draw what is already stored.
        if (messageID == MessageID.union_approve_application_ret)
            Ask();
        else
            ShowApplicants();
    }

    protected override void Init()
    {
        base.Init();
        // Closing asks for the members again, because applicants who were accepted here may have
        // joined them.
        Notices.Of(Object.Find("Mask")!).Click = _ =>
        {
            Control.HideGUI(GetUIKey());
            CSocietySend.Ask(MessageID.union_query_all_member_req);
        };
    }

    protected override void OnLoadData() => Ask();

    protected override void ShowHandler()
    {
        base.ShowHandler();
        ShowApplicants();
    }

    private static void Ask() =>
        MessageController.Instance.Send(MessageID.union_query_application_list_req, C2SMessageType.ActiveWait);

    private void ShowApplicants()
    {
        var applicants = SocietyManager.Single().SocietyApplicationList;
        var isEmpty = applicants.Count == 0;
        (Object.Find("NotApplyfor")!.Active, Object.Find("ApplyforScrollView")!.Active) = (isEmpty, !isEmpty);
        // The red point follows the list: flag 1 under RD_Guild goes when nobody waits and is set
        // when somebody does. With no applicants the rows aren't rebuilt, as their view is hidden.
        if (isEmpty)
        {
            RedPointManager.Instance.DeletChildFlag(EnumRedPoint.RD_Guild, 1);
            return;
        }

        RedPointManager.Instance.AddChildFlag(EnumRedPoint.RD_Guild, 1);
        var list = Object.Find<GUISingleMultList>("ApplyforScrollView/ApplyforMultList");
        list.InSize(applicants.Count, 1);
        list.Info([.. applicants]);
    }
}

/// <summary>Somebody who wants to join.</summary>
public sealed class SocietyApplicationItem : GUISingleItemList
{
    /// <summary>
    /// Power is the number of a text; Accept and Refuse are sent to the server as "arg2", so their
    /// values are part of the message.
    /// </summary>
    private const int Power = 101216, Accept = 1, Refuse = 2;

    public GUISingleSprite icon;
    public GUISingleLabel playerName, power1, power, level;
    public GUISingleButton sureBtn, refuseBtn;
    public SocietyApplicationData? applicationData;

    /// <summary>
    /// Anything but an applicant becomes null, and then ShowHandler draws nothing and Answer sends
    /// nothing.
    /// </summary>
    public override void Info(object? obj) => applicationData = obj as SocietyApplicationData;

    protected override void InitItem()
    {
        sureBtn.onClick = () => Answer(Accept);
        refuseBtn.onClick = () => Answer(Refuse);
    }

    protected override void ShowHandler()
    {
        if (applicationData is not { } applicant)
            return;
        (icon.Sprite.Atlas, icon.spriteName) = (ResourceManager.Instance.GetUIAtlas("UIHeroHead"), applicant.icon);
        (playerName.text, level.text) = (ChatText.Name(applicant.playeName), $"{applicant.playerLevel}");
        (power1.text, power.text) = (TI18N.GetLang(Power), SocietyTexts.Count(applicant.playerPower));
    }

    /// <summary>
    /// Leaves the row as it is; it goes when the list is drawn without this applicant.
    /// </summary>
    private void Answer(int answer)
    {
        if (applicationData is { } applicant)
            MessageController.Instance.Send(MessageID.union_approve_application_req,
                new JsonMap { ["arg1"] = applicant.playerId, ["arg2"] = answer }, C2SMessageType.ActiveWait);
    }
}
