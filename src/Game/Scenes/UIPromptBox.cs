using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// Tells the player something that they confirm. A few texts do more than that when confirmed: back to the login, out into
/// the field, the server list again.
/// </summary>
public sealed class UIPromptBox : GUIBase
{
    /// <summary>Texts that leave no choice.</summary>
    private static readonly int[] OnlyCancel = [101855, 101856, 101857, 101858];

    private static readonly int[] ThrownOut = [101860, 101986];
    private static readonly int[] ToTheField = [101864];
    private static readonly int[] NoServerList = [101869];

    private static UIPromptBox? instance;

    public GUISingleButton cancelBtn;
    public GUISingleButton ensureBtn;
    public GUISingleLabel label;

    private string str = "";
    private GUISingleButton.VoidSingleButton? ensureClickAction;

    /// <summary>Where the button that confirms stands beside the other one.</summary>
    private Vector3 place;

    /// <summary>This box has asked for the field.</summary>
    private bool isLeaving;

    public static UIPromptBox? Instance => instance.Alive();

    protected override uint[] HearsOf => [MessageID.player_enter_scene_ret];

    public override UIPanelID GetUIKey() => UIPanelID.UIPromptBox;

    protected override bool Decides => true;

    public void ShowLabel(string str)
    {
        this.str = str;
        Show();
    }

    public void RefreshData(string str) => label.text = str;

    public override void ReceiveData(uint messageID)
    {
        base.ReceiveData(messageID);
        if (messageID != MessageID.player_enter_scene_ret || !isLeaving)
            return;
        SceneManage.Instance.ChangeScene(EnumSceneID.LGhuangyuan, 3, false, null, null);
        Close();
    }

    protected override void OnCreated()
    {
        instance = this;
        base.OnCreated();
        place = ensureBtn.Object.LocalPosition;
    }

    protected override void SetUI(object?[]? uiParams)
    {
        if (uiParams != null)
        {
            str = uiParams.ElementAtOrDefault(0) as string ?? "";
            ensureClickAction = uiParams.ElementAtOrDefault(1) as GUISingleButton.VoidSingleButton;
        }

        isLeaving = false;
        base.SetUI([]);
    }

    protected override void OnLoadData()
    {
        if (SceneManage.Instance.SceneID == EnumSceneID.UILoading || str.Length == 0)
            Close();
        else
            Show();
    }

    protected override void ShowHandler()
    {
        label.text = str;
        ensureBtn.ShowOrHide(!Says(OnlyCancel));

        // What is only to be read needs one button.
        var isQuestion = ensureClickAction != null || Says([.. OnlyCancel, .. ThrownOut, .. ToTheField, .. NoServerList]);
        cancelBtn.Object.Active = isQuestion;
        ensureBtn.Object.LocalPosition = isQuestion ? place : place with { X = 0 };
        cancelBtn.onClick = Close;
        ensureBtn.onClick = ensureClickAction ?? OnEnsure;
    }

    protected override void HideHandler() => ensureBtn.Object.Active = true;

    private bool Says(int[] keys) => str.Length > 0 && Array.Exists(keys, key => str == TI18N.GetLang(key));

    private void Close() => Control.HideGUI(GetUIKey());

    private void OnEnsure()
    {
        if (Says(ToTheField))
        {
            // The box stays until the server has answered.
            isLeaving = true;
            var senders = ClientSendDataMgr.GetSingle();
            senders.GetBattleSend().SendGetHerosBattleAttr([GameLibrary.mainPlayer]);
            senders.GetLoginSend().SendChengeScene(ServerMaps.City, ServerMaps.SaltHeath, ServerMaps.ByChoice);
            return;
        }

        Close();
        if (Says(ThrownOut))
        {
            if (Game.Instance is { } game)
                game.ReLogin();
            SceneManage.Instance.ChangeScene(EnumSceneID.UI_Login, 0, false, null, null);
        }
        else if (Says(NoServerList) && StartLoadData.GetInstance() is { } start)
        {
            start.ServerList();
        }
    }
}

/// <summary>Catches all touches while something is on its way.</summary>
public sealed class UIMask : GUIBase
{
    public override UIPanelID GetUIKey() => UIPanelID.UIMask;

    protected override void OnLoadData() => Show();
}
