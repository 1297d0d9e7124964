/*
 * Runs a friendly fight from the server's go-ahead to its settlement. FriendPk puts both teams
 * into the Global arena fields, keeps the player's usual stage team in stageTeam, and enters the
 * arena. EndFriendPk reports the outcome and puts that team back, so it has to follow each fight
 * that was begun. FriendPkResult then takes the server's new counts and closeness for the friend.
 */
using Harbour.Engine;

namespace Harbour.Game;

// Friendly fights. They take place on the Gladiators' Stage, where nothing is at stake.
public sealed partial class CFriendHandle
{
    /// <summary>Who stands for the player on the stage when it matters: a friendly fight lends their places.</summary>
    private static int[]? stageTeam;

    /// <summary>The fight may begin: both teams as the server knows them.</summary>
    private static bool FriendPk(CReadPacket packet)
    {
        // A refusal or an empty packet ends here, before any Global field or the stage team is
        // touched.
        if (!Succeeded(packet) || packet.data is not { } data)
        {
            Control.HideGUI(false);
            return true;
        }

        var (player, theirs) = (playerData.GetInstance(), data.GetValueOrDefault("dh") as JsonMap);
        Global.abattoirBattleType = AbattoirBattleType.FriendHandle;
        Global.EnemyArenahero = new ArenaHero { nm = AscertainUtil.TryGetString(data, "destName", ""),
            lvl = AscertainUtil.TryGetInt(data, "destLv", 0) };
        Global.dPhoto = AscertainUtil.TryGetInt(data, "destFace", 0);
        Global.ArenaState = AscertainUtil.TryGetInt(theirs, "formation_type", 1);
        Global.ArenaEnemy = new HeroData?[CBattleHandle.Seats];
        foreach (var (seat, hero) in CBattleHandle.Places(theirs))
            Global.ArenaEnemy[seat] = new HeroData(hero);

        // The copy is made only while none is held. If a second fight starts before EndFriendPk
        // ran, the first copy stays, and the lent team isn't mistaken for the real one.
        stageTeam ??= [.. Global.arenaFightHero];
        Array.Clear(Global.arenaFightHero);
        foreach (var (seat, hero) in CBattleHandle.Places(data.GetValueOrDefault("mh")))
        {
            var id = AscertainUtil.TryGetLong(hero, "id", 0);
            player.ReplaceHeroData(id, hero);
            Global.arenaFightHero[seat] = (int)id;
        }

        // The front entry lies in the same array as the seats, so it is written after Array.Clear,
        // which would wipe it.
        Global.arenaFightHero[LineUps.FrontEntry] = AscertainUtil.TryGetInt(data, "front", 0);
        if (data.GetValueOrDefault("mh") is JsonMap own && theirs != null)
            ReplaySystem.Record(OpenSourceType.friendTeam, own, Global.arenaFightHero[LineUps.FrontEntry], theirs);
        (Global.ArenaPlaterID, Global.mCurSceneType) = (AscertainUtil.TryGetInt(data, "destId", 0), SceneType.PVP3);
        // The way back depends on the opponent: a friend leads to the friends panel with parameter
        // 3, anybody else to the society's door.
        Global.backPanelParameter = Model.friendList.ContainsKey(Global.ArenaPlaterID) ? [UIPanelID.UIFriendPanel, 3]
            : [SocietyManager.Single().Door];
        CBattleHandle.GoToArena(EnumSceneID.Juedouchang);
        return true;
    }

    private static bool FriendPkResult(JsonMap data)
    {
        if (!Model.friendList.TryGetValue(AscertainUtil.TryGetLong(data, "destId", 0), out var friend))
            return true;
        friend.daily = AscertainUtil.TryGetInt(data, "daily", 0);
        friend.fightCount = AscertainUtil.TryGetInt(data, "fightcount", 0);
        // The old value is kept for the comparison: from 40 to 45 tells of a rise, while 40 to 40
        // or a fall doesn't.
        var before = friend.friendCloseValue;
        friend.friendCloseValue = AscertainUtil.TryGetInt(data, "relation", 0);
        UIAbattoirWinPanel.TellCloseness((int)friend.friendCloseValue, friend.friendCloseValue > before);
        return true;
    }

    /// <summary>A friendly fight is over: tells the server, and gives the stage's team its places back.</summary>
    public static void EndFriendPk(bool isWin, string record)
    {
        ClientSendDataMgr.GetSingle().GetBattleSend().SendFriendPkResult(Global.ArenaPlaterID, isWin ? 1 : -1, record);
        // Copying into the existing array keeps other references to it valid. With no team held
        // nothing is copied, and clearing the field lets the next fight take a fresh copy.
        stageTeam?.CopyTo(Global.arenaFightHero, 0);
        stageTeam = null;
    }
}
