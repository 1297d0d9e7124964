using Harbour.Engine;
using Harbour.Game;
using Harbour.Server;
using Oremond;

namespace Harbour.Tests;

// The ways from the town to what can be fought, each up to its lobby.
public abstract partial class Journey
{
    protected const string ToTheStage = """
        tap ArenaABtn
        wait UIPvP/AbattoirBtn
        pass 1
        tap UIPvP/AbattoirBtn
        wait UIAbattiorList/OtherPlayer/PlayerHero3
        pass 1

        """;

    protected const string ToTheCourts = """
        tap ArenaABtn
        wait UIPvP/ArenaBtn
        pass 1
        tap UIPvP/ArenaBtn
        wait UIArenaModePanel/SoloBtn
        pass 1

        """;

    protected const string ToSupplies = """
        tap EnchantBtn
        wait SuppliesPanel/WelfareActivity_Drug
        pass 1

        """;

    protected const string ToTrials = ToSupplies + """
        tap UIExpeditionEnterPanel/BtnTypePanel/PVEBtn
        pass 1

        """;

    protected const string ToTheTeamsGuest = ToTrials + """
        tap PvpPanel/teamBossBtn
        wait UIActivityTeam 5
        pass 1

        """;

    /// <summary>From a lobby into the fight: the best stand there already.</summary>
    protected const string SendTheBest = """

        wait UIEmbattle/HeroListScrollView/Grid/0
        pass 1
        tap UIEmbattle/ConfirmBtn
        wait BattleHud 60
        pass 1

        """;

    /// <summary>From the town's page of a road to supplies to its entry.</summary>
    protected static string ToSupply(string road) => ToSupplies + $"""
        tap SuppliesPanel/WelfareActivity_{road}
        wait UITreasurePanel/ChallengeBtn
        pass 1
        tap UITreasurePanel/ChallengeBtn
        wait SceneEntry/BtnBattle
        pass 1

        """;

    /// <summary>The player has won the story's ordinary levels up to one, all with three stars.</summary>
    protected void HaveWon(int last) => Server.Do(playerData.GetInstance().selfData.playerId, turn =>
    {
        foreach (var level in QvDataNodeTable<SceneNode>.GetSingleton().DataNodeList!.Values.Select(static row => row.SceneId))
        {
            if (level > 100 && level <= last && level % 2 == 1)
                turn.Of<Server.Progress>().Stars[level] = [1, 1, 1];
        }
    });

    /// <summary>Opens the page of a level on the map of the chapters, and sets off.</summary>
    protected void EnterLevel(int level)
    {
        UIMapContainer.instance!.ShowSceneEntry(QvDataNodeTable<SceneNode>.GetSingleton().FindDataByType(level)!);
        Play("wait SceneEntry/BtnBattle\npass 1\ntap SceneEntry/BtnBattle");
    }
}
