/*
 * Draws one player as a row and passes touches on to the host panel. Show keeps the model, its id
 * and a copy of its friendState, and a later touch uses that copy to choose between the shut-out
 * page, the line-up and the conversation or news. The highlight is shared by all rows through the
 * host's currDestId and currSelect, so a row has to keep those in step whenever it is filled or
 * touched.
 */
using System.Globalization;
using Harbour.Engine;
using PB_Datas;

namespace Harbour.Game;

/// <summary>
/// A player in a list of the friends panel. A touch opens what the list is for: the conversation, the news, or the line-up.
/// </summary>
public sealed class UiFriendItemView : Component
{
    private const int Friend = 102250, Stranger = 100698, Shut = 100699;
    private const int DeleteHint = 100715, Myself = 100714;

    public Label level, nameLabel, friendType, vip;
    public Sprite icon, iconFram;
    public SceneObject isSelect, disBtn, red;

    /// <summary>
    /// Kept apart from data because lists share one model and overwrite its friendState; a row must
    /// go on opening what its own list is for.
    /// </summary>
    private FriendState state;

    /// <summary>0: nobody is shown.</summary>
    [NotContent] public long id;

    [NotContent] public FriendModel? data;

    private static UIFriendPanelMgr Host => UIFriendPanelMgr.Instance!;

    public void Show(FriendModel? data)
    {
        // With null the row stays as it was, including its earlier id and click handlers.
        if (data == null)
        {
            GameDebug.Log("数据为空", DebugLevel.None);
            return;
        }

        (this.data, id, state) = (data, data.friendId, data.friendState);
        level.Text = data.friendLevel.ToString(CultureInfo.InvariantCulture);
        nameLabel.Text = ChatText.Name(data.friendName);
        vip.Object.Active = data.vipLevel > 0;
        vip.Text = data.vipLevel.ToString(CultureInfo.InvariantCulture);
        FerrowUtil.GetIconAtlasBySindId(icon, data.friendSkinId);
        iconFram.SpriteName = FerrowUtil.GetHeroFrameNameByHeroNode(DatasManager.Instance.GetData<HeroPbData>(data.friendHeroId));
        var known = Global.FriendMgrModel;
        // The line-up shows closeness here. Elsewhere the relation is looked up at this moment,
        // friends before the black list, and a player in neither counts as a stranger.
        friendType.Text = state == FriendState.Pk ? Global.GetFriendCloseVlaue(data.friendCloseValue)
            : TI18N.GetLang(known.friendList.ContainsKey(id) ? Friend : known.blackList.ContainsKey(id) ? Shut : Stranger);
        // A row may be filled again for another player, so the mark is set both ways. When it is
        // lit, the host must hold this very mark to be able to put it out later.
        isSelect.Active = id == Host.currDestId;
        if (isSelect.Active)
            Host.currSelect = isSelect;
        ChangeOnlineState(data.isOnLine);
        Notices.Of(Object).Click = _ => OnItemClick();
        Notices.Of(icon.Object).Click = Notices.Of(disBtn).Click = _ => OnIconBtnClick();
    }

    /// <summary>
    /// Only the icon turns grey for somebody offline; the row can still be touched.
    /// </summary>
    public void ChangeOnlineState(bool isOnLine) => icon.Colour = isOnLine ? Colour.White : new Colour(0.5f, 0.5f, 0.5f, 1);

    public void OnItemClick()
    {
        // The unread mark goes out on the touch itself, before it is known whether there is
        // anything to open.
        red.Active = false;
        if (data == null || id == 0)
        {
            GameDebug.Log("数据为空", DebugLevel.None);
            return;
        }

        // The host has to know the new id before the conversation opens, since ShowLine refuses
        // lines for anybody but currDestId. The highlight is lit after the call, so that clearing
        // the old one can't put it out.
        Host.CancelSelect(isSelect, id);
        isSelect.Active = true;
        switch (state)
        {
            case FriendState.BlackList:
                Host.contectPanelCtrl.HideTalk();
                Host.contectPanelCtrl.ShowBlackPanel();
                break;
            case FriendState.Pk:
                Host.friendPkCtrl.Select(id);
                break;
            // Friends, strangers, followed players, recent talks and news all go this way, and the
            // panel itself separates the news. With None the row is highlighted and nothing opens.
            case not FriendState.None:
                Host.contectPanelCtrl.OnItemClick(state, id, data.friendName, data.friendCloseValue);
                break;
        }
    }

    public void OnDeleteBtnClick()
    {
        if (id == playerData.GetInstance().selfData.playerId)
        {
            Control.Tip(Myself);
            return;
        }

        if (id == 0)
        {
            GameDebug.Log("不应该显示", DebugLevel.None);
            return;
        }

        // Nothing is sent before the confirmation. The details window then closes right after the
        // request, without waiting for the answer.
        FerrowUtil.SecondaryConfirmation(HintBox.Instance, TI18N.GetLang(DeleteHint), () =>
        {
            ClientSendDataMgr.GetSingle().GetFriendSend().FriendsDelete(id);
            Control.HideGUI(UIPanelID.FriendItemInfoTips);
        }, null, "取消", "确定");
    }

    private void OnIconBtnClick()
    {
        if (id != 0)
            Control.ShowGUI(UIPanelID.FriendItemInfoTips, [id]);
    }
}
