using Harbour.Engine;
using Oremond;

namespace Harbour.Game;

// The end: of a login, of the game, and of what only takes room.
public partial class Game
{
    /// <summary>
    /// Logs the player out. Whoever calls this shows the login scene next; nothing of the account is left there.
    /// </summary>
    public void ReLogin()
    {
        ChangeTodayRecordOnlineTime();
        SayGoodbye();
        ClientNetMgr.GetSingle().Close();
        ClientNetMgr.GetSingle().ResetConnectValue();
        GameRedDot.RedDotMgr.Alive()?.ForgetAccount();
        serverMgr.GetInstance().ForgetAccount();
        Statics.ResetAccount();
        State = EnumObjectState.Initial;
    }

    /// <summary>Lets go of what can be made or loaded again. What the player sees stays.</summary>
    public void ClearMemory()
    {
        AudioController.Instance.ClearEffectSound();
        EffectPool.Instance.Destroy();
        ResourceManager.Instance.Clear();
        GC.Collect(GC.MaxGeneration, GCCollectionMode.Forced, blocking: false); // the loading screen goes on meanwhile
    }

    protected override void OnLowMemory() => ClearMemory();

    protected override void OnQuit()
    {
        ChangeTodayRecordOnlineTime();
        SayGoodbye();
        BuriedPointMgr.BuriedPointCall(ModuleType.Basic, ModuleInstructType.CloseGame, false);
    }

    protected override void OnFocus(bool focused)
    {
        if (!focused)
            BuriedPointMgr.BuriedPointCall(ModuleType.Basic, ModuleInstructType.Backstage, false);
    }

    protected override void OnDestroyed()
    {
        if (ReferenceEquals(gameInstance, this))
            gameInstance = null;
    }

    /// <summary>The connection closes right after this, so the word has to leave now.</summary>
    private static void SayGoodbye()
    {
        if (!ClientNetMgr.GetSingle().IsConnect())
            return;
        ClientSendDataMgr.GetSingle().GetMessageSend()
            .SendAllMessage(MessageID.login_player_quit_game_notify, C2SMessageType.Active);
        ClientNetMgr.GetSingle().SendWaiting();
    }
}
