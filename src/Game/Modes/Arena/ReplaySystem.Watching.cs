using System.Collections;
using Harbour.Engine;

namespace Harbour.Game;

// The way to a fight that is watched again, and what it needs there.
public sealed partial class ReplaySystem
{
    private const int Seats = 7;
    private const int BrokenText = 101814, EmptyText = 101815;

    private string recordData = "";

    /// <summary>Shows a duel again, from its row or card.</summary>
    public static void Watch(Component row, BattleLogData fight)
    {
        const int firstFace = 100; // portraits are numbered as heroes are
        Watch(row, fight.recordUrl, (fight.targetName, fight.lv, firstFace + (int)(fight.iconId / 100 % 1000)));
    }

    public static void Watch(Component row, string recordUrl, (string Name, int Level, int Face) opponent)
    {
        var replay = Create();
        replay.opponent = opponent;
        row.StartRoutine(replay.LoadRecordData(recordUrl));
    }

    /// <summary>Fetches a record and goes to where it is shown.</summary>
    public IEnumerator LoadRecordData(string recordUrl)
    {
        WebReply? reply = null;
        yield return ReplayNetManager.Download(recordUrl, done => reply = done);
        if (reply is not { Error: null })
            Tell(BrokenText);
        else
            LoadRecord(reply.Text);
    }

    /// <summary>Goes to where the record is shown, or says what is wrong with it.</summary>
    public void LoadRecord(string text)
    {
        if (text.Length == 0)
        {
            Tell(EmptyText);
            return;
        }

        try
        {
            allData = RecordAllData.Read(text);
            Global.OwnerArenahero = TeamOf(allData.init!.oh, ("", 0, 0));
            Global.EnemyArenahero = TeamOf(allData.init.eh, opponent);
        }
        catch (Exception broken) when (broken is FormatException or OverflowException or InvalidCastException)
        {
            GameDebug.LogError("The replay can't be read: " + broken.Message, DebugLevel.None);
            Tell(BrokenText);
            return;
        }

        (recordData, isReplayMode, isReplaying, isAwaited) = (text, true, false, true);
        elementDict.Clear();
        early.Clear();

        // Where it took place, and where whoever has watched it comes back to.
        var type = (OpenSourceType)allData.init.ty;
        GameLibrary.fromPanel = type == OpenSourceType.Arena ? UIPanelID.UIAbattiorList : (UIPanelID)(-1);
        Global.backPanelParameter = type switch
        {
            OpenSourceType.throneTeam => [UIPanelID.UIThronePanel, 1],
            OpenSourceType.friendTeam => [UIPanelID.UIFriendPanel, 3],
            _ => [UIPanelID.UIPvP, UIPVPType.Abattoir],
        };
        Global.abattoirBattleType = type == OpenSourceType.friendTeam ? AbattoirBattleType.FriendHandle
            : AbattoirBattleType.Reply;
        (Global.mCurSceneType, Global.isFriendPk) = (SceneType.PVP3, false);
        Global.dPhoto = opponent.Face;
        Global.mrk = Global.drk = Global.maxRk = Global.diamond = Global.juedoubi = Global.upRank = 0;
        CBattleHandle.GoToArena(type == OpenSourceType.throneTeam ? EnumSceneID.Pata : EnumSceneID.Juedouchang);
    }

    public void ShowAgain() => LoadRecord(recordData);

    private ArenaHero TeamOf(JsonMap told, (string Name, int Level, int Face) who) => new()
    {
        nm = who.Name, lvl = who.Level, formation_type = AscertainUtil.TryGetInt(told, "formation_type", 0),
        herolist = convert.GetHerosDataByDict(told, Seats),
    };

    private static void Tell(int text) =>
        Control.ShowGUI(UIPanelID.UIPromptBox, [TI18N.GetLang(text)]);
}
