/*
 * Fills one row with a player's data and turns its buttons into requests to the server. Show
 * copies the two ids out of the model, writes the labels, icon and frame, and ends with ShowGifts,
 * which sets the energy buttons and can also be called alone. The click handlers are bound in
 * OnCreated and read the id field only when they run, so a row that is filled again acts on the
 * player shown last.
 */
using System.Globalization;
using Harbour.Engine;
using PB_Datas;

namespace Harbour.Game;

/// <summary>A player with whom there is something to do: ask, accept, refuse, shut out, or send and collect energy.</summary>
public sealed class UiAddFriendItemView : Component
{
    private const int Power = 100704, Guild = 100705, Myself = 100706;

    public Sprite icon, iconFrame;
    public Label levelLabel, nameLabel;
    public Label? societyLabel, fightLabel, closeValueLabel;
    public GUISingleButton addBtn;
    public SceneObject noGreenBtn, greenBtn, getBtn, giveBtn;

    [NotContent] public long id, accountId;

    private static CFriendSend Sender => ClientSendDataMgr.GetSingle().GetFriendSend();

    public void Show(FriendModel data)
    {
        (id, accountId) = (data.friendId, data.friendAccountId);
        levelLabel.Text = data.friendLevel.ToString(CultureInfo.InvariantCulture);
        nameLabel.Text = ChatText.Name(data.friendName);
        Write(closeValueLabel, data.friendCloseValue.ToString(CultureInfo.InvariantCulture));
        Write(fightLabel, TI18N.GetLang(Power) + FerrowUtil.Amount(data.fightValue));
        Write(societyLabel, data.societyName.Length == 0 ? "" : TI18N.GetLang(Guild) + ChatText.Name(data.societyName));
        FerrowUtil.GetIconAtlasBySindId(icon, data.friendSkinId);
        iconFrame.SpriteName =
            FerrowUtil.GetHeroFrameNameByHeroNode(DatasManager.Instance.GetData<HeroPbData>(data.friendHeroId));
        ShowGifts(data);

        static void Write(Label? label, string text)
        {
            // Three of the labels may be missing from a layout; their text is then dropped, and
            // the rest of the row is still filled.
            if (label != null)
                label.Text = text;
        }
    }

    /// <summary>What can still be done with this friend's energy. The list has these buttons or not.</summary>
    public void ShowGifts(FriendModel data)
    {
        // A layout without a Widget on getBtn has no gift buttons, so neither of them is touched.
        if (getBtn.GetComponent<Widget>() == null)
            return;
        (getBtn.Active, giveBtn.Active) = (data.canGet, data.canSend);
        // Collecting depends on two things: canGet decides whether the button is seen, the day's
        // count whether it can be pressed. With canGet true and a count of 0 it is visible but
        // disabled.
        getBtn.GetComponent<GUISingleButton>()!.state = Global.FriendMgrModel.todayStrengthCollectedCount > 0 ? ButtonState.Normal
            : ButtonState.Disabled;
    }

    protected override void OnCreated()
    {
        addBtn.onClick = OnAddBtnClcik;
        Notices.Of(iconFrame.Object).Click = _ => OnIconClcik();
        Bind(noGreenBtn, () => Sender.FriendsAgreeOrRefuse(id, 2));
        Bind(greenBtn, () => Sender.FriendsAgreeOrRefuse(id, 1));
        Bind(getBtn, () => Sender.GetOrGivePower(CFriendSend.Collect, id));
        Bind(giveBtn, () => Sender.GetOrGivePower(CFriendSend.Give, id));

        static void Bind(SceneObject button, GUISingleButton.VoidSingleButton action)
        {
            if (button.GetComponent<GUISingleButton>() is { } live)
                live.onClick = action;
        }
    }

    private void OnAddBtnClcik()
    {
        if (id == playerData.GetInstance().selfData.playerId)
        {
            Control.Tip(Myself);
            return;
        }

        // The button object's name in the scene chooses the list: "black" asks for the black list,
        // and another name sends a friend request. Renaming the object changes what is sent.
        var isBlack = addBtn.Object.Name == "black";
        Sender.FriendsAdd1(id, isBlack ? CFriendSend.BlackList : CFriendSend.Friend);
        // A friend request takes the row out of the open search panel at once, without waiting for
        // the server's answer.
        if (!isBlack && UIFriendPanelMgr.Instance?.addFriendPanelCtrl.Alive() is { IsActiveAndEnabled: true } view)
            view.DeleteItem(id);
        SublineTaskManager.Instance.DestroyAllGuideHand();
    }

    private void OnIconClcik()
    {
        // The id is 0 until Show has run, and there is no player to give details of.
        if (id != 0)
            Control.ShowGUI(UIPanelID.FriendItemInfoTips, [id]);
    }
}
