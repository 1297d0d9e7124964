using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Tells the player that the connection is lost. A touch shows that the game still tries.</summary>
public sealed class ReloadTips : Singleton<ReloadTips>
{
    /// <summary>The open notice.</summary>
    public SceneObject? objPanle;

    public void InitUI()
    {
        if (objPanle != null || SceneManage.Instance.SceneID is EnumSceneID.UILoading or EnumSceneID.UI_Login)
            return;
        objPanle = Box.Open(GameLibrary.PATH_UIPrefab + nameof(ReloadTips));
        if (objPanle != null && objPanle.Find("Mask") is { } button)
            Notices.Of(button).Click = ButtonOnClick;
    }

    public void ClosePanle()
    {
        if (objPanle != null)
            Box.Close(objPanle);
        objPanle = null;
    }

    private static void ButtonOnClick(SceneObject button) =>
        UIWaitForSever.Open(ReloadGame.Instance.NetWorkIsOK() ? ReloadUse.SendMessage : ReloadUse.Reload);
}
