using System.Globalization;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// Takes the server's messages about climbing the lighthouse: how far the player is, the way onto a floor, and what it paid.
/// </summary>
public sealed class CThroneHandle(CHandleMgr? mgr) : CHandleBase(mgr)
{
    /// <summary>Heroes of the player are told with all that they are.</summary>
    private const int LeastOfOwn = 6;

    /// <summary>Tells how many stand in front; no hero has this place.</summary>
    private const int RowsEntry = 5;

    private static playerData Player => playerData.GetInstance();

    public override void RegistAllHandle()
    {
        RegistHandle(MessageID.pve_throne_list_ret, TakeState);
        RegistHandle(MessageID.pve_init_throne_fight_ret, BeginFight);
        RegistHandle(MessageID.pve_throne_settlement_ret, EndFight);
        RegistHandle(MessageID.pve_draw_throne_reward_ret, TakeRent);
    }

    private static bool TakeState(CReadPacket packet)
    {
        if (packet.data is not { } told || packet.GetInt("ret") != 0)
            return false;
        var state = Player.throneData;
        state.layer = AscertainUtil.TryGetInt(told, "bft", state.layer);
        state.receive = AscertainUtil.TryGetInt(told, "bht", state.receive);
        state.residueCount = AscertainUtil.TryGetInt(told, "bat", state.residueCount);
        state.nextRefresh = AscertainUtil.TryGetInt(told, "next_refresh", state.nextRefresh);
        UIIceTowerMgr.Current?.GetUserCurIceTowerData();
        return true;
    }

    /// <summary>Without anybody to fight against the player stays where they are.</summary>
    private static bool BeginFight(CReadPacket packet)
    {
        if (!Succeeded(packet) || packet.data?.GetValueOrDefault("dh") is not JsonMap { Count: > 0 } theirs)
        {
            Control.HideGUI(false);
            return false;
        }

        Global.ArenaEnemy = new HeroData?[Global.ArenaEnemy.Length];
        foreach (var (place, hero) in Places(theirs, 1))
            Global.ArenaEnemy[place] = new HeroData(hero);
        Global.ArenaState = AscertainUtil.TryGetInt(theirs, "formation_type", Global.ArenaState);

        var rows = Global.throneFightHero[RowsEntry];
        Array.Clear(Global.throneFightHero);
        foreach (var (place, hero) in Places(packet.data.GetValueOrDefault("mh") as JsonMap ?? [], LeastOfOwn))
        {
            var id = AscertainUtil.TryGetLong(hero, "id", 0);
            Player.ReplaceHeroData(id, hero);
            Global.throneFightHero[place] = (int)id;
        }

        Global.throneFightHero[RowsEntry] = rows;
        if (packet.data.GetValueOrDefault("mh") is JsonMap own)
            ReplaySystem.Record(OpenSourceType.throneTeam, own, rows, theirs);
        Global.mCurSceneType = SceneType.Throne;
        Global.backPanelParameter = [UIPanelID.UIThronePanel, 1];
        CBattleHandle.GoToArena(EnumSceneID.Pata);
        return true;
    }

    /// <summary>Heroes by their place, from 0, as far as so much is told of them.</summary>
    private static IEnumerable<(int Place, JsonMap Hero)> Places(JsonMap told, int least)
    {
        foreach (var (place, hero) in told)
        {
            if (int.TryParse(place, CultureInfo.InvariantCulture, out var number) && number >= 1
                && number <= Global.ArenaEnemy.Length
                && hero is JsonMap one && one.Count >= least)
                yield return (number - 1, one);
        }
    }

    /// <summary>Who can't be told what a fight has brought goes home.</summary>
    private static bool EndFight(CReadPacket packet)
    {
        MessageMediator.Dispatch(MessageMediatType.pve_throne_settlement_req, packet);
        if (!Succeeded(packet))
        {
            TeamFightScene.Leave();
            return false;
        }

        if (SceneBaseManager.instance.Alive() is SceneArena battle)
        {
            battle.UISetReward(packet.data!);
            battle.UIShowResult();
        }

        return true;
    }

    private static bool TakeRent(CReadPacket packet)
    {
        if (!Succeeded(packet))
            return false;
        Player.throneData.receive = 1;
        UIIceTowerMgr.Current?.GetIceDailyRewards();
        return true;
    }
}
