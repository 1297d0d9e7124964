using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// A live match on its way. The player gathers whoever comes along, opponents are looked for, everybody chooses a hero, both
/// sides are shown, and the match begins. Each step has a page of its own over the lobby of the Sand Courts.
/// </summary>
[PerAccount]
internal static class LiveMatch
{
    private const int OneASide = 1, ThreeASide = 3;

    /// <summary>So long somebody is still looked for after they were found, and the swords cross.</summary>
    private const float FoundSeconds = 1;

    /// <summary>Which way the player takes into matches. The lobby remembers it.</summary>
    public static ArenaBattleType ArenaType = ArenaBattleType.Machine;

    /// <summary>The page of the present step.</summary>
    public static MatchPage? Page;

    private static SceneType town, court;

    /// <summary>Who fights on the player's side, the player first.</summary>
    public static HeroData[] Own => [.. (IsTeam ? Global.moba3v3Blue : Global.mobaMyTeam[..1]).OfType<HeroData>()];

    public static HeroData[] Others => [.. (IsTeam ? Global.moba3v3Red : Global.mobaEnemyTeam[..1]).OfType<HeroData>()];

    private static bool IsTeam => court == SceneType.MB3;

    /// <summary>Looks for opponents. Whom the player brings is settled afterwards; until then it's who fought last.</summary>
    public static void Search(OpenSourceType match)
    {
        CityWays.OpenBeside(UIPanelID.UIMobaMatchTimePanel);
        (MobaModule.IsLive, town) = (true, Global.mCurSceneType);
        var player = playerData.GetInstance();
        var last = playerData.GetHeroFormationIds(match)?.FirstOrDefault() ?? 0;
        MessageController.Instance.Send(MessageID.pve_search_moba_list_req, new JsonMap
        {
            ["arg1"] = match == OpenSourceType.Moba ? 1 : 2,
            ["arg2"] = new[] { player.GetHeroDataByID(last) is null ? player.selfData.heroId : last },
        }, C2SMessageType.ActiveWait);
    }

    /// <summary>Opponents are there. As long as heroes are chosen the game is still in town.</summary>
    public static void Found()
    {
        if (!MobaModule.IsLive)
            return;
        (MobaModule.IsLive, court, Global.mCurSceneType) = (false, Global.mCurSceneType, town);
        CDTimer.GetInstance().AddCD(FoundSeconds, static (_, _) =>
        {
            Control.HideGUI(UIPanelID.UIMobaMatchTimePanel);
            CityWays.OpenBeside(UIPanelID.UIMobaMatchSuccess);
            CDTimer.GetInstance().AddCD(FoundSeconds, static (_, _) =>
            {
                Control.HideGUI(UIPanelID.UIMobaMatchSuccess);
                UICombatReadinessMgr.Instance.ShowCombatReadinessPanel(playerData.GetInstance().herodataList.Index()
                    .ToDictionary());
            });
        });
    }

    /// <summary>The player goes with this hero, as the server knows it.</summary>
    public static void Bring(HeroData hero)
    {
        var team = IsTeam ? Global.moba3v3MyTeam1 : Global.mobaMyTeam;
        Array.Clear(team);
        (team[0], hero.fakeMobaPlayerName) = (hero, playerData.GetInstance().selfData.playeName);
        MessageController.Instance.Send(MessageID.common_query_hero_attrib_req, new JsonMap { ["arg1"] = hero.id },
            C2SMessageType.Active);
    }

    public static void Begin()
    {
        Global.mCurSceneType = court;
        MobaModule.Begin(IsTeam ? ThreeASide : OneASide);
    }
}
