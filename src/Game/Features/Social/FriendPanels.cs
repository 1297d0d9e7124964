using Harbour.Engine;

namespace Harbour.Game;

/// <summary>The chat at the edge of the screen.</summary>
public abstract partial class UIChat : GUIBase
{
    public static UIChat? Instance;

    /// <summary>Tells that friends want something.</summary>
    public SceneObject? friendBtnRed;

    /// <summary>Shows the way to the friends once it is open.</summary>
    public void SetFriendBtnShow() => NotYet.Built("UIChat.SetFriendBtnShow");
}

/// <summary>The friends panel.</summary>
public abstract partial class UIFriendPanelMgr : GUIBase
{
    public static UIFriendPanelMgr? instance;

    public UiContectPanelCtrl? contectPanelCtrl;
    public List<SceneObject> redObjs = [];
}

/// <summary>The conversations of the friends panel.</summary>
public abstract partial class UiContectPanelCtrl : Component
{
    /// <summary>Adds a line to the conversation with a player.</summary>
    public void CreateChatItem(long id, FriendChatData data) => NotYet.Built("UiContectPanelCtrl.CreateChatItem");
}
