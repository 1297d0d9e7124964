using Harbour.Engine;

namespace Harbour.Game;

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
