/*
 * Lists friends who can be given an outfit, or be asked for it. SetUI keeps the mode and the
 * outfit, ShowHandler draws the outfit and lists all friends, and Search narrows them by name.
 * Both fill the list through SetFriends, which stores the array that the wrapping list reads
 * whenever it shows a row. A row sends its own request and notes the success in the friend's
 * record, so the mark outlasts the row's reuse during scrolling.
 */
using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>A friend who could get an outfit, or give one.</summary>
public sealed record SkinGrantAndAcquisitionData(int type, long playerId, string playerName, string playerIcon)
{
    /// <summary>They were asked, or have got it.</summary>
    public bool isHavedAskFor { get; set; }
}

/// <summary>An outfit for a friend, or from one.</summary>
public sealed class UISkinGrantAndAcquisitionModel : GUIBase
{
    private const int Give = 1;

    public ScrollView scroview;
    public WrapList wrap;
    public GUISingleButton searchBtn;
    public SceneObject maskBtn;
    public TextInput input;
    public Label titleName, skinDescribe, labelTip;
    public UIShopMallSKinItem[] skinItemList = [];
    public UIShopMallHeroSkinItemUI skinItemUI;

    private SkinGrantAndAcquisitionData[] shown = [];
    private int titleType = Give;
    private ShopMallCommodityData? skinData;

    public override UIPanelID GetUIKey() => UIPanelID.UIShopMallHeroSkinGivePanel;

    /// <summary>1 to give, 2 to ask; and the outfit.</summary>
    protected override void SetUI(object?[]? uiParams)
    {
        base.SetUI(uiParams);
        // Both parameters must be there, in this order and of these types. Otherwise the mode and
        // outfit held so far stay, which at first are giving and none.
        if (uiParams is [int kind, ShopMallCommodityData outfit, ..])
            (titleType, skinData) = (kind, outfit);
    }

    protected override void Init()
    {
        Notices.Of(maskBtn).Click = _ => Control.HideGUI(GetUIKey());
        searchBtn.onClick = Search;
        // List indices run downwards from 0, so index -3 stands for the friend at place 3. A place
        // past the end yields null, which hides the row.
        wrap.ShowItem = (row, _, index) =>
            row.GetComponent<UIShopMallSKinItem>()!.SetFriendPlayerUIData(shown.ElementAtOrDefault(Math.Abs(index)), skinData);
    }

    protected override void ShowHandler()
    {
        titleName.Text = TI18N.GetLang(titleType == Give ? 101127 : 101128);
        labelTip.Text = TI18N.GetLang(titleType == Give ? 101129 : 101130);
        if (skinData is { } outfit)
        {
            skinItemUI.SetUIData(outfit);
            // The outfit is on display only here; giving and asking go through the buttons of the
            // friends' rows.
            skinItemUI.buyBtn.Object.Active = false;
            skinDescribe.Text = UIShopMallHeroSkinBuyModel.BonusOf(outfit);
        }

        // Every string contains the empty one, so this lists all friends.
        SetFriends(FriendsCalled(""));
    }

    /// <summary>
    /// Matches any part of a name, with regard to case: "an" finds "Dan" but not "Anna". The
    /// current mode is written into each record, and the row later decides by it.
    /// </summary>
    private SkinGrantAndAcquisitionData[] FriendsCalled(string name) =>
        [.. Global.FriendMgrModel.friendList.Values.Where(friend => friend.friendName.Contains(name, StringComparison.Ordinal))
            .Select(friend =>
                new SkinGrantAndAcquisitionData(titleType, friend.friendId, friend.friendName,
                    FerrowUtil.GetIconSpriteNameBySindId(friend.friendSkinId)))];

    private void Search()
    {
        // With nothing typed, or nobody found, only a tip appears and the list stays as it was.
        var friends = FriendsCalled(input.Value);
        if (input.Value.Length == 0)
            Control.Tip(100686);
        else if (friends.Length == 0)
            Control.Tip(102207);
        else
            SetFriends(friends);
    }

    private void SetFriends(SkinGrantAndAcquisitionData[] friends)
    {
        // Stored first, because ShowItem reads it. The lowest index is 1 minus the number of
        // friends: five friends give -4 to 0. For none or one it is held at -1, and the surplus
        // place has no friend, so its row is hidden.
        shown = friends;
        (wrap.LowestIndex, wrap.HighestIndex) = (Math.Min(-1, 1 - friends.Length), 0);
        // Puts the rows back in their starting places from the top, each one ItemSize lower, since
        // scrolling may have moved them. Rows without a friend hide themselves.
        foreach (var (place, row) in skinItemList.Index())
        {
            row.Object.LocalPosition = new Vector3(0, -place * wrap.ItemSize, 0);
            row.SetFriendPlayerUIData(friends.ElementAtOrDefault(place), skinData);
        }

        scroview.ResetPosition();
    }
}

/// <summary>A friend in the list, who can be given the outfit, or asked for it.</summary>
public sealed class UIShopMallSKinItem : Component
{
    /// <summary>
    /// Has to equal the window's own constant, as the window writes the mode into the record and
    /// the row compares it with this.
    /// </summary>
    private const int Give = 1;

    public Sprite skinIcon;
    public Label playerName;
    public GUISingleButton askForSkinBtn;

    private SkinGrantAndAcquisitionData? skinAskForData;
    private ShopMallCommodityData? skinData;

    /// <summary>
    /// Also clears a row: with a null friend the row is hidden and its click handler finds nothing
    /// to act on.
    /// </summary>
    public void SetFriendPlayerUIData(SkinGrantAndAcquisitionData? friend, ShopMallCommodityData? outfit)
    {
        (skinAskForData, skinData, Object.Active) = (friend, outfit, friend != null);
        if (friend == null)
            return;
        (skinIcon.Atlas, skinIcon.SpriteName) = (ResourceManager.Instance.GetUIAtlas("UIHeroHead"), friend.playerIcon);
        // Escaped so that markup characters in a player's name are shown as text; the confirmation
        // question does the same.
        playerName.Text = Label.Escape(friend.playerName);
        askForSkinBtn.text = TI18N.GetLang(friend.type == Give ? 101121 : 101122);
        askForSkinBtn.state = friend.isHavedAskFor ? ButtonState.Disabled : ButtonState.Normal;
    }

    protected override void OnCreated() => askForSkinBtn.onClick = () =>
    {
        // Friend and outfit are held in locals from here on. The row may show someone else before
        // the question is confirmed, and the request must still go to the friend who was clicked.
        if (skinAskForData is not { } friend || skinData is not { } outfit)
            return;
        // Asking goes out at once, without a look at the player's money. Giving needs the price of
        // one outfit and then a confirmation.
        if (friend.type != Give)
            SendMsg(MessageID.common_mall_goods_askfor_req, friend, outfit);
        else if (!MallWays.CanPay(outfit, outfit.presentPrice))
            MallWays.TellPoor(outfit);
        else
            FerrowUtil.SecondaryConfirmation(HintBox.Instance,
                string.Format(FerrowUtil.GetLanguageConfigValue("UI_GIFT_001"), outfit.commodityName,
                    Label.Escape(friend.playerName), outfit.presentPrice),
                () => SendMsg(MessageID.common_mall_goods_give_req, friend, outfit), null, TI18N.GetLang(102521),
                    TI18N.GetLang(102522));
    };

    private void SendMsg(uint request, SkinGrantAndAcquisitionData friend, ShopMallCommodityData outfit) =>
        RewardClaim.Ask(request, new JsonMap { ["id"] = outfit.commodityId, ["label"] = outfit.commodityType, ["count"] = 1,
            ["friendId"] = friend.playerId, ["index"] = 0 }, _ =>
        {
            // The record is marked in any case, but the button is disabled only if the row still
            // holds this friend. Otherwise the answer would disable the button of whoever took the
            // row over.
            friend.isHavedAskFor = true;
            if (this != null && skinAskForData == friend)
                askForSkinBtn.state = ButtonState.Disabled;
        });
}
