using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Where the search for an opponent stands.</summary>
[PerAccount]
public static class MobaModule
{
    public static bool IsMatchSuccess, IsMatchCancled;

    /// <summary>The player is asked whether to go on: an opponent who is found meanwhile waits.</summary>
    public static bool IsMatchCancling;
    public static JsonMap? MatchData;

    /// <summary>The search is for a live match, before which everybody still chooses a hero.</summary>
    public static bool IsLive;

    public static void Clear() =>
        (IsMatchSuccess, IsMatchCancled, IsMatchCancling, MatchData, IsLive) = (false, false, false, null, false);

    /// <summary>Begins the match that was found.</summary>
    public static void Begin(int aSide)
    {
        ClientSendDataMgr.GetSingle().GetBattleSend().Sendpve_init_moba_fight_req(aSide);
        ClientSendDataMgr.GetSingle().GetLoginSend().SendChengeScene(ServerMaps.City, ServerMaps.Match, ServerMaps.ByChoice);
    }
}

/// <summary>Takes the server's messages about matches on the Sand Courts.</summary>
public sealed class CMobaHandle(CHandleMgr? mgr) : CHandleBase(mgr)
{
    private const int OneASide = 1, ThreeASide = 2;
    private const int Places = 6, PlacesOfMates = 4;
    private const int NotFound = 101952;

    public override void RegistAllHandle()
    {
        RegistHandle(MessageID.pve_search_moba_list_ret, static packet => OnGetMobaMatch(packet.data ?? []));
        RegistHandle(MessageID.pve_moba_settlement_ret, GetMobaResult);
        RegistHandle(MessageID.pve_moba_fight_times_ret, GetMobaNumber);
        RegistHandle(MessageID.pve_draw_moba_reward_ret, GetFlopResult);
    }

    /// <summary>An opponent was found. False when nobody is waiting for one any more, or not yet.</summary>
    public static bool OnGetMobaMatch(JsonMap data)
    {
        if (AscertainUtil.TryGetInt(data, "ret", 0) is not 0 and var code)
        {
            Control.HideGUI(UIPanelID.UIMobaMatchTimePanel);
            ServerErrorCode.ShowServerErrorTip(code);
            return false;
        }

        if (MobaModule.IsMatchCancled)
            return false;
        if (MobaModule.IsMatchCancling)
        {
            MobaModule.MatchData = data;
            return false;
        }

        var isTaken = AscertainUtil.TryGetInt(data, "types", 0) switch
        {
            OneASide => TakeDuel(data),
            ThreeASide => TakeTeams(data),
            _ => false,
        };
        if (isTaken)
        {
            (MobaModule.IsMatchSuccess, Global.isFB) = (true, false);
            return true;
        }

        Control.HideGUI(UIPanelID.UIMobaMatchTimePanel);
        Control.Tip(NotFound);
        return false;
    }

    private static bool TakeDuel(JsonMap data)
    {
        var (own, other) = (TeamOf(data, "mh1", Places), TeamOf(data, "dh1", Places));
        if (own[0] is null || other[0] is null)
            return false;
        (Global.mCurSceneType, Global.mobaMyTeam, Global.mobaEnemyTeam) = (SceneType.MB1, own, [.. other]);
        return true;
    }

    /// <summary>Six come, each with a team of their own. Where one is missing there is no match.</summary>
    private static bool TakeTeams(JsonMap data)
    {
        HeroData?[][] teams =
        [
            TeamOf(data, "mh1", Places), TeamOf(data, "mh2", PlacesOfMates), TeamOf(data, "mh3", PlacesOfMates),
            TeamOf(data, "dh1", PlacesOfMates), TeamOf(data, "dh2", PlacesOfMates), TeamOf(data, "dh3", PlacesOfMates),
        ];
        if (Array.Exists(teams, static team => team[0] is null))
            return false;
        Global.mCurSceneType = SceneType.MB3;
        (Global.moba3v3MyTeam1, Global.moba3v3MyTeam2, Global.moba3v3MyTeam3) = (teams[0], teams[1], teams[2]);
        (Global.moba3v3EnemyTeam1, Global.moba3v3EnemyTeam2, Global.moba3v3EnemyTeam3) = (teams[3], teams[4], teams[5]);
        return true;
    }

    /// <summary>Heroes as the server sends them, with the name of whose they are.</summary>
    private static HeroData?[] TeamOf(JsonMap data, string key, int places)
    {
        var heroes = HeroData.GetHeroDatasFromDict(data.GetValueOrDefault(key) as JsonMap ?? [], places);
        if (heroes[0] is { } first && data.GetValueOrDefault("names") is JsonMap names)
            first.fakeMobaPlayerName = AscertainUtil.TryGetString(names, key, "");
        return heroes;
    }

    /// <summary>The match counts. A victory deals cards, which wait until the player has seen the result.</summary>
    private static bool GetMobaResult(CReadPacket packet)
    {
        if (!Succeeded(packet) || SceneUIManager.instance.Alive() is not { } screen)
            return false;
        screen.KeepPoints(new MatchPoints(packet.GetInt("change"), packet.GetInt("score"), packet.GetInt("rose") != 0));
        if (packet.data!.GetValueOrDefault("item") is JsonMap { Count: > 0 } cards)
            screen.KeepCards(cards, $"{packet.data!.GetValueOrDefault("arenaCoin")}");
        return true;
    }

    private static bool GetFlopResult(CReadPacket packet)
    {
        var turned = Succeeded(packet) ? AscertainUtil.TryGetIntArr(packet.data, "dn", null) : null;
        SceneUIManager.instance.Alive()?.FlopCardPanel.Alive()?.Flopped(turned ?? []);
        return true;
    }

    private static bool GetMobaNumber(CReadPacket packet)
    {
        if (!Succeeded(packet))
            return true;
        playerData.GetInstance().MaxMobaDare = packet.GetInt("bat");
        UIArenaMode.instance.Alive()?.Refresh(packet);
        return true;
    }
}
