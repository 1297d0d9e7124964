using Harbour.Engine;

namespace Harbour.Game;

/// <summary>The newest lines of the town's talk, and the ways to friends and mail.</summary>
public abstract partial class UIChat : GUIBase
{
    protected static UIChat? instance;

    public static UIChat? Instance => instance.Alive();

    public void SetFriendBtnShow() => NotYet.Built("UIChat.SetFriendBtnShow");
}
