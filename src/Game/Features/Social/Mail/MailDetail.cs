/*
 * Shows one letter beside the mail list and turns taps on its buttons into requests to the server.
 * UIMailPanel and MailItem reach SetData through the static Instance, which OnCreated fills, so
 * they skip the call until then. SetData keeps the letter in mailItem, and the click handlers act
 * on that field later. The handlers only send: the view changes when UIMailPanel hears the answer
 * and sets a letter again.
 */
using System.Numerics;
using System.Text.RegularExpressions;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>The open letter: its words, and what is inside.</summary>
public sealed partial class MailDetail : Component
{
    private const string Ink = "[222f3d]";
    private const int ThingsInRow = 5;

    /// <summary>What the paper takes more where nothing lies in the envelope.</summary>
    private const float Room = 128;

    /// <summary>Texts can name others so deep.</summary>
    private const int MostNested = 4;

    private static MailDetail? instance;

    private Label mailTitle, mailSenderNick, mailSendDate, contentLabel, AccessoryLabel;
    private GUISingleButton deleteMailBtn, cDeleteMailBtn, getMailGoods;
    private GUISingleMultList goodsMultist;
    private ScrollView goodsScrollView, characterScrollView;
    private Sprite paper;
    /// <summary>
    /// Height of the paper and region of the text as OnCreated found them. Fit reckons from these,
    /// so repeated calls don't add up.
    /// </summary>
    private float paperHeight;
    private Vector4 words;
    private MailItemData? mailItem;

    public static MailDetail? Instance => instance.Alive();

    /// <summary>Opens a letter. From then on it counts as read.</summary>
    public void SetData(MailItemData mail, int index)
    {
        mailItem = mail;
        if (mail.NewMailFlag == 1)
        {
            // Only an unread letter is reported, and its flag is cleared without waiting for the
            // answer, so opening it again sends nothing.
            ClientSendDataMgr.GetSingle().GetMailSend().SendGetSingleMailInfo(mail.Id, C2SMessageType.Active);
            mail.NewMailFlag = 0;
        }

        mailTitle.Text = mail.Title;
        var (hasThings, isFull) = (mail.accessoryDataList.Count > 0, mail.IsHaveGetGoods == 1);
        Fit(hasThings ? 0 : Room);
        goodsScrollView.ResetPosition();
        (goodsScrollView.Object.Active, AccessoryLabel.Object.Active, getMailGoods.Object.Active) =
            (hasThings, hasThings, hasThings && isFull);
        getMailGoods.SetState(mail.CanBeEmptied ? ButtonState.Normal : ButtonState.CanClickDisabled);
        goodsMultist.InSize(mail.accessoryDataList.Count, ThingsInRow);
        goodsMultist.Info([.. mail.accessoryDataList]);
        (deleteMailBtn.Object.Active, cDeleteMailBtn.Object.Active) = (isFull, !isFull);
        deleteMailBtn.SetState(isFull ? ButtonState.Disabled : ButtonState.Normal);
        // The content goes in unescaped, so colour codes in it can work like Ink before it; the
        // sender's name is escaped below and is shown as plain text.
        contentLabel.Text = Ink + ReplayStr(mail.Content);
        characterScrollView.ResetPosition();
        mailSenderNick.Text = Label.Escape(mail.NiceName);
        mailSendDate.Text = TimeManager.Instance.GetAllTimeClockText(mail.CreatTime);
    }

    protected override void OnCreated()
    {
        instance = this;
        mailTitle = Find<Label>("MailTitile");
        mailSenderNick = Find<Label>("MailSenderNick");
        mailSendDate = Find<Label>("MailSendDate");
        deleteMailBtn = Find<GUISingleButton>("DeleteMailBtn");
        cDeleteMailBtn = Find<GUISingleButton>("CDeleteMailBtn");
        getMailGoods = Find<GUISingleButton>("GetMailGoods");
        goodsScrollView = Find<ScrollView>("GoodsScrollView");
        goodsMultist = Find<GUISingleMultList>("GoodsScrollView/goodsMultList");
        AccessoryLabel = Find<Label>("AccessoryLabel");
        characterScrollView = Find<ScrollView>("CharacterScrollView");
        contentLabel = Find<Label>("CharacterScrollView/MailContent");
        paper = Find<Sprite>("Paper");
        // With the pivot on the upper edge, the height that Fit adds goes downwards.
        paper.MovePivot(Pivot.Top);
        (paperHeight, words) = (paper.Height, characterScrollView.GetComponent<Panel>()!.Region);
        Object.Find("DeletePrompt")!.Active = false;
        deleteMailBtn.onClick = cDeleteMailBtn.onClick = OnDeleteMailClick;
        getMailGoods.onClick = OnGetMailGoodsClick;
    }

    /// <summary>Line breaks, and texts of the game that the letter names by "&lt;?key&gt;".</summary>
    private static string ReplayStr(string str)
    {
        // A text that was put in may itself hold names, so the search runs again until none is
        // left. The limit ends it after four rounds when a text names itself, or when "<?" has no
        // closing ">".
        for (var depth = 0; depth < MostNested && str.Contains("<?", StringComparison.Ordinal); depth++)
            str = TextName().Replace(str, static name => FerrowUtil.GetLanguageConfigValue(name.Groups[1].Value));
        // Comes last, so that a backslash and n in the inserted texts become line breaks too.
        return str.Replace("\\n", "\n", StringComparison.Ordinal);
    }

    [GeneratedRegex(@"<\?([^<>]*)>")]
    private static partial Regex TextName();

    /// <summary>Makes paper and text so much longer than they were made.</summary>
    private void Fit(float more)
    {
        paper.Height = paperHeight + more;
        // Y is the centre of the region and W its height: with more = 128 the centre drops by 64
        // and the height grows by 128, so the upper edge stays where it was.
        characterScrollView.GetComponent<Panel>()!.Region = words with { Y = words.Y - more / 2, W = words.W + more };
    }

    private T Find<T>(string path) where T : Component => Object.Find<T>(path);

    private void OnGetMailGoodsClick()
    {
        if (mailItem is { IsHaveGetGoods: 1, accessoryDataList.Count: > 0 } mail)
            ClientSendDataMgr.GetSingle().GetMailSend().SendGetSingleMailGoods(mail.Id, C2SMessageType.ActiveWait);
    }

    private void OnDeleteMailClick()
    {
        // While something is inside, Delete runs only as the callback of the question; an emptied
        // letter is deleted without asking.
        if (mailItem is { IsHaveGetGoods: 1 })
            UIPopUp.Instance.InitUI(TI18N.GetLang(100779), UIPopupType.EnSureAndCancel, TI18N.GetLang(100780),
                TI18N.GetLang(100781), Delete, null, 0);
        else
            Delete();
    }

    private void Delete()
    {
        if (mailItem is { } mail)
            ClientSendDataMgr.GetSingle().GetMailSend().SendDeleteSingleMail(mail.Id, C2SMessageType.ActiveWait);
    }
}
