namespace Harbour.Game;

/// <summary>Listens, unseen, while the player is brought back; then puts them where they were.</summary>
public sealed class ReloadEnterGame : GUIBase
{
    protected override uint[] HearsOf => [MessageID.g2c_player_enter_game_ret];

    public override UIPanelID GetUIKey() => UIPanelID.ReloadEnterGame;

    public override void ReceiveData(uint messageID)
    {
        if (messageID == MessageID.g2c_player_enter_game_ret)
            PlayerEnterGame();
    }

    public void PlayerEnterGame()
    {
        ReloadGame.Instance.ReStart();
        playerData.GetInstance().selfData.mapID = ServerMaps.City;
        var (map, isField) = Place();
        var senders = ClientSendDataMgr.GetSingle();
        if (map != 0)
            senders.GetLoginSend().SendChengeScene(ServerMaps.City, map, ServerMaps.ByChoice);
        if (isField)
            senders.GetWalkSend().SendInitializePosInfo();
    }

    protected override void OnLoadData() => Show();

    /// <summary>
    /// The map to ask for, 0 when the server has the player there already; and whether others see the player on it.
    /// </summary>
    private static (int Map, bool IsField) Place() => (SceneManage.Instance.SceneID, SceneManage.Instance.SceneType) switch
    {
        _ when ReloadGame.Instance.Destination is not 0 and var map =>
            (map, map is not (ServerMaps.Battle or ServerMaps.Arena or ServerMaps.Match)),
        (EnumSceneID.UI_MajorCity01, _) => (0, true),
        (EnumSceneID.LGhuangyuan or EnumSceneID.Shiguangsenlin_YW, _) => (ServerMaps.SaltHeath, true),
        (_, EnumSceneType.Jingjichang) => (ServerMaps.Match, false),
        (_, EnumSceneType.Juedouchang) => (ServerMaps.Arena, false),
        (_, EnumSceneType.Dungeons) => (ServerMaps.Battle, false),
        _ => (ServerMaps.City, true),
    };
}
