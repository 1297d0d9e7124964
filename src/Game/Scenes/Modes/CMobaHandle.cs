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

    public static void Clear() => (IsMatchSuccess, IsMatchCancled, IsMatchCancling, MatchData) = (false, false, false, null);
}

/// <summary>Takes the server's messages about matches on the Sand Courts.</summary>
public sealed class CMobaHandle(CHandleMgr? mgr) : CHandleBase(mgr)
{
    private const int OneASide = 1;
    private const int Places = 6;

    public override void RegistAllHandle()
    {
        RegistHandle(MessageID.pve_search_moba_list_ret, static packet => OnGetMobaMatch(packet.data ?? []));
        RegistHandle(MessageID.pve_moba_settlement_ret, Succeeded);
        RegistHandle(MessageID.pve_moba_fight_times_ret, GetMobaNumber);
        RegistNotBuilt(MessageID.pve_draw_moba_reward_ret);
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

        if (AscertainUtil.TryGetInt(data, "types", 0) != OneASide)
            return false;
        (MobaModule.IsMatchSuccess, Global.isFB, Global.mCurSceneType) = (true, false, SceneType.MB1);
        Global.mobaMyTeam = HeroData.GetHeroDatasFromDict(data.GetValueOrDefault("mh1") as JsonMap ?? [], Places);
        Global.mobaEnemyTeam = [.. HeroData.GetHeroDatasFromDict(data.GetValueOrDefault("dh1") as JsonMap ?? [], Places)];
        if (Global.mobaEnemyTeam[0] is { } opponent)
            opponent.fakeMobaPlayerName = AscertainUtil.TryGetString(data, "name", "");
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
