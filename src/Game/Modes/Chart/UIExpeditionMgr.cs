/*
 * Talks to the server about the expedition and keeps its state in static fields and Global, where
 * the map and the panels read it. LoadData asks for the chart list or the progress of the chosen
 * chart; the info reply stores the progress and calls Enter, which builds a new map. Pressing a
 * gate leads through the ready and start replies into a fight, and the finish reply hands the loot
 * to the result panel. Ending sends the exit request, whose reply shows the end and, after a
 * pause, asks for the charts again. The handlers return false for a reply that reports failure.
 */
using System.Globalization;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>What the player does with the expedition's map.</summary>
public interface IExpeditionCall
{
    void OnShopBtn();

    void OnBackBtn();

    void OnResetBtn();

    void OnPreBtn();

    void OnNexBtn();

    void OnRuleBtn();
}

/// <summary>
/// Beyond the Chart: asks where the player's expedition stands, shows its map, and sends them to fight at the next gate. Also
/// takes how the ways to supplies stand.
/// </summary>
[PerAccount]
public sealed class UIExpeditionMgr(CHandleMgr? mgr) : CHandleBase(mgr), IExpeditionCall
{
    private const int Function = 18, ShopFunction = 22;
    /// <summary>
    /// Counted from 1: it is the key "6" in the server's team and index 5 in the local line-up.
    /// </summary>
    private const int FormPlace = 6;
    private const int Help = 7, ShopOfShells = 5;
    private const int LeftToday = 100608, EmptyChest = 100653, EndIt = 100656, SailOn = 100657;
    private const string ReallyEnd = "UI_YZ_021", EndTitle = "yuanzhengjieshuTitle",
        EndEffect = "Effect/Prefabs/UI/yuanzhengjieshu";
    private const float SecondsOfEnd = 1.5f;

    /// <summary>Each chart has a court of its own.</summary>
    private static readonly Dictionary<int, EnumSceneID> Courts = new()
    {
        [40102] = EnumSceneID.Expedition, [40112] = EnumSceneID.yuanzheng_senlin, [40122] = EnumSceneID.yuanzheng_bingxue,
        [40132] = EnumSceneID.yuanzheng_huoshan,
    };

    /// <summary>The chart that is chosen or being sailed; 0 for none.</summary>
    public static int fightingDungeonID;

    /// <summary>The last fight was won: its gate burns once.</summary>
    public static bool isWin;

    /// <summary>Expeditions that are left today.</summary>
    public static int rtime;

    /// <summary>The open map.</summary>
    public UIExpeditionCall? view { get; private set; }

    public static UIExpeditionMgr Instance => CHandleMgr.GetSingle().m_UIExpeditionMgr;

    /// <summary>
    /// The map reads this only when it is built, so rtime has to be set before Enter.
    /// </summary>
    internal static string TimesLeft => string.Format(CultureInfo.InvariantCulture, TI18N.GetLang(LeftToday), rtime);

    /// <summary>The player stands on one of the courts, not in town.</summary>
    internal static bool IsOnCourt => Courts.ContainsValue(SceneManage.Instance.SceneID);

    private static playerData Player => playerData.GetInstance();

    public override void RegistAllHandle()
    {
        RegistHandle(MessageID.pve_eventdungeon_list_ret, GetEventdungeonListHandle);
        RegistHandle(MessageID.pve_expedition_info_ret, GetExpeditionInfoResultHandle);
        RegistHandle(MessageID.pve_expedition_ready_fight_ret, GetExpeditionReadyFightResultHandle);
        RegistHandle(MessageID.pve_update_current_gate_ret, GetUpdateCurrentResultHandle);
        RegistHandle(MessageID.pve_expedition_start_ret, GetExpeditionStartResultHandle);
        RegistHandle(MessageID.pve_expedition_finish_ret, GetExpeditionFinishResultHandle);
        RegistHandle(MessageID.pve_expedition_box_reward_ret, GetExpeditionBoxRewardResultHandle);
        RegistHandle(MessageID.expedition_buff_select_ret, GetBuffExpedition);
        RegistHandle(MessageID.pve_expedition_exit_ret, GetExitExpedition);
        RegistHandle(MessageID.pve_expedition_dungeon_info_ret, GetExpeditionDungeonInfoResultHandle);
    }

    /// <summary>Asks how the ways to supplies stand.</summary>
    public static void RequesrDungonList() =>
        MessageController.Instance.Send(MessageID.pve_eventdungeon_list_req, C2SMessageType.ActiveWait);

    /// <summary>Asks which charts there are to choose from, and whether one is being sailed.</summary>
    public static void RequestCharts() =>
        MessageController.Instance.Send(MessageID.pve_expedition_dungeon_info_req, C2SMessageType.ActiveWait);

    /// <summary>Opens the map of the chosen chart. Whoever hasn't chosen one does so first.</summary>
    public void LoadData()
    {
        // The reply to the first opens the choice of charts, the reply to the second opens the
        // map.
        if (fightingDungeonID == 0)
            RequestCharts();
        else
            Ask(MessageID.pve_expedition_info_req, "dungeon_id", fightingDungeonID);
    }

    /// <summary>Shows the map anew.</summary>
    public void Enter()
    {
        // The old map is destroyed before the new one is built, so two never lie over each other.
        // The new one picks its page by the next gate, whichever page was open before.
        view?.CloseUI();
        view = new UIExpeditionCall(this);
        view.SetUI();
        SublineTaskManager.Instance.GoOn(6);
    }

    /// <summary>Ends the expedition.</summary>
    public void EnsureReset()
    {
        SublineTaskManager.Instance.Leave();
        Ask(MessageID.pve_expedition_exit_req, "dungeon_id", fightingDungeonID);
        // Done at once, without waiting for the reply. The -1 replaces whatever health the heroes
        // had left from this expedition.
        ResetHeroCehp();
    }

    public void OnShopBtn()
    {
        // With isSkipFunction set, CityWays.Enter isn't called at all.
        if (!DataDefine.isSkipFunction && !CityWays.Enter(ShopFunction))
            return;
        SublineTaskManager.Instance.Leave();
        CityWays.Open(UIPanelID.UIShopPanel, ShopOfShells);
    }

    /// <summary>From a court to town; in town to the charts.</summary>
    public void OnBackBtn()
    {
        SublineTaskManager.Instance.Leave();
        Global.mCurSceneType = SceneType.NONE;
        // On a court the way back is a change of scene; only in town is the map itself closed.
        if (IsOnCourt)
        {
            GoHome();
            return;
        }

        Close();
        CityWays.OpenBeside(UIPanelID.UIExpeditionSelectLvl);
    }

    /// <summary>
    /// Only asks. EnsureReset is handed over as the callback, and nothing is sent from here.
    /// </summary>
    public void OnResetBtn() => UIPopUp.Instance.InitUI(
        FerrowUtil.GetLanguageConfigValue(ReallyEnd), UIPopupType.EnSureAndCancel, TI18N.GetLang(EndIt), TI18N.GetLang(SailOn),
        EnsureReset, null, 0);

    public void OnPreBtn() => view?.TurnTo(0);

    public void OnNexBtn() => view?.TurnTo(1);

    public void OnRuleBtn() => CityWays.OpenBeside(UIPanelID.UIPlayerHelp, Help);

    internal static void GoHome()
    {
        // The city opens the panel named here on arrival, so null means that the player comes home
        // to none.
        Global.backPanelParameter = null;
        ClientSendDataMgr.GetSingle().GetLoginSend().SendChengeScene(Player.selfData.mapID, ServerMaps.City, ServerMaps.ByChoice);
    }

    internal static void Ask(uint request, string key, object value) =>
        MessageController.Instance.Send(request, new JsonMap { [key] = value }, C2SMessageType.ActiveWait);

    private static void ResetHeroCehp()
    {
        foreach (var hero in Player.herodataList)
            hero.currentExpeditionHp = -1;
    }

    private void Close()
    {
        view?.CloseUI();
        view = null;
    }

    private static bool GetEventdungeonListHandle(CReadPacket packet)
    {
        // A missing "ret" counts as success, but a reply without "edi" is refused.
        if (packet.data is not { } told || AscertainUtil.TryGetInt(told, "ret", 0) != 0 || !told.ContainsKey("edi"))
            return false;
        UIActivtityModel.Take(told);
        return true;
    }

    private bool GetExpeditionInfoResultHandle(CReadPacket packet)
    {
        if (!Succeeded(packet))
            return false;
        var told = packet.data!;
        // For these numbers the present value is the fallback, so a key the server leaves out
        // changes nothing. The winds below differ: without their keys they become empty.
        Global.expeditionChallengeEnemy = AscertainUtil.TryGetInt(told, "ngt", Global.expeditionChallengeEnemy);
        Global.expeditionChallengeState = AscertainUtil.TryGetInt(told, "is_end", Global.expeditionChallengeState);
        rtime = AscertainUtil.TryGetInt(told, "rtm", rtime);
        Global.buffFlag = AscertainUtil.TryGetInt(told, "sel_flag", Global.buffFlag);
        (Global.curBuff, Global.buffArr) =
            (told.GetValueOrDefault("curr_skills") as int[] ?? [], told.GetValueOrDefault("select_skills") as int[] ?? []);
        // Take stops at the length of the array, so a longer list from the server can't run past
        // its end.
        foreach (var (gate, who) in (told.GetValueOrDefault("tar") as JsonMap[] ?? []).Take(Global.expeditionEnmey.Length)
            .Index())
            Global.expeditionEnmey[gate] = new ExpeditionEnmey(gate, who);
        // Comes last, because building the map reads everything stored above, and SetUI acts at
        // once on buffFlag and the end state.
        Enter();
        return true;
    }

    /// <summary>Who stands at the next gate, and how the own heroes are.</summary>
    private bool GetExpeditionReadyFightResultHandle(CReadPacket packet)
    {
        if (!Succeeded(packet))
            return false;
        var told = packet.data!;
        // Current health is cut to whole points, 250.7 to 250, while the maximum below is kept as
        // told.
        foreach (var (hero, health) in HeroesOf(told, "mh"))
            hero.currentExpeditionHp = (int)MathF.Floor(health);
        foreach (var (hero, health) in HeroesOf(told, "maxMh"))
            hero.finalAttrs[(int)AttrType.hp] = health;
        // A gate outside the array, or one with nobody known, still counts as success: the health
        // has been taken, only no panel opens.
        if (Global.expeditionEnmey.ElementAtOrDefault(GateOf(told)) is not { } opponent)
            return true;
        opponent.TakeTeam(told.GetValueOrDefault("tHero"), told);
        view?.ShowOpponent(opponent);
        return true;
    }

    /// <summary>Somebody else stands at the gate.</summary>
    private bool GetUpdateCurrentResultHandle(CReadPacket packet)
    {
        if (!Succeeded(packet))
            return false;
        var told = packet.data!;
        var gate = GateOf(told);
        // GateOf never gives less than 0, so only the upper bound needs a check.
        if (told.GetValueOrDefault("tar") is not JsonMap who || gate >= Global.expeditionEnmey.Length)
            return true;
        var opponent = Global.expeditionEnmey[gate] = new ExpeditionEnmey(gate, who);
        opponent.TakeTeam(who.GetValueOrDefault("hero"), told);
        // The gate is laid out anew because its picture and click handler still belong to the
        // former opponent. The panel follows, so that it ends up on top.
        view?.SetUI();
        view?.ShowOpponent(opponent);
        return true;
    }

    /// <summary>
    /// Turns the server's count from 1 into an index: 3 gives 2. A missing number gives 0, and a 0
    /// or less is held at 0.
    /// </summary>
    private static int GateOf(JsonMap told) => Math.Max(0, AscertainUtil.TryGetInt(told, "gt", 1) - 1);

    /// <summary>The player's heroes among those of whom something is told.</summary>
    private static IEnumerable<(HeroData Hero, float Value)> HeroesOf(JsonMap told, string key)
    {
        // Entries are keyed by hero id as text. Those for heroes the player doesn't own, or whose
        // value is no number, are passed over. Nothing is read until the caller loops over the
        // result.
        foreach (var (id, value) in told.GetValueOrDefault(key) as JsonMap ?? [])
        {
            if (Player.GetHeroDataByID(FerrowUtil.StringToLong(id)) is { } hero && Json.TryNumber<float>(value, out var number))
                yield return (hero, number);
        }
    }

    /// <summary>The fight may begin. Heroes bring the health that the server knows of.</summary>
    private static bool GetExpeditionStartResultHandle(CReadPacket packet)
    {
        if (!Succeeded(packet))
            return false;
        var line = Global.expeditionFightHero;
        // Checked before anything is cleared, so a reply without heroes leaves the former line-up
        // as it was.
        if (packet.data!.GetValueOrDefault("mh") is not JsonMap team || !CBattleHandle.Places(team).Any())
        {
            GameDebug.LogError("服务器数据有误", DebugLevel.None);
            return false;
        }

        // Seats the server doesn't mention must end up as 0 and not keep a hero of an earlier
        // fight.
        Array.Clear(line);
        foreach (var (seat, hero) in CBattleHandle.Places(team))
        {
            var id = AscertainUtil.TryGetLong(hero, "id", 0);
            Player.ReplaceHeroData(id, hero);
            line[seat] = (int)id;
        }

        // This entry is a plain number and not a hero, 0 if missing. It is written after the
        // clearing, which would wipe it, and needs a line-up of at least six places.
        line[FormPlace - 1] = AscertainUtil.TryGetInt(team, FormPlace.ToString(CultureInfo.InvariantCulture), 0);
        UnsettledFight.Forget();
        (GameLibrary.dungeonId, Global.mCurSceneType) = (fightingDungeonID, SceneType.Expedition);
        // The place is noted only in the main city, and before the scene changes, while the unit
        // still stands there. A fight begun on a court leaves the noted place alone.
        if (SceneManage.Instance.SceneID == EnumSceneID.UI_MajorCity01 && CharacterManager.player.Alive() is { } unit)
            Player.selfData.SetPos(unit.LocalPosition);
        // A chart without a court of its own is fought on the common one.
        SceneManage.Instance.ChangeScene(Courts.GetValueOrDefault(fightingDungeonID, EnumSceneID.Expedition), 1, false,
            null, null);
        ClientSendDataMgr.GetSingle().GetLoginSend().SendChengeScene(ServerMaps.City, ServerMaps.Battle, ServerMaps.ByChoice);
        return true;
    }

    private bool GetExpeditionFinishResultHandle(CReadPacket packet)
    {
        // While the fight isn't settled, the reply goes no further: no listener, no loot, no
        // change to the map.
        if (!UnsettledFight.IsSettled(packet))
            return Succeeded(packet);
        // Sent out before the check for success, so listeners hear of a failed finish as well.
        MessageMediator.Dispatch(MessageMediatType.pve_expedition_finish_ret, packet);
        if (!Succeeded(packet))
            return false;
        // The next gate isn't moved on here. Its number comes as "ngt" with the info reply, which
        // the result panel asks for through LoadData.
        Global.expeditionChallengeState = packet.GetInt("is_end");
        UIExpeditionWinPanel.Take(Found(packet));
        if (view is { IsOpen: true })
            view.SetUI();
        return true;
    }

    /// <summary>
    /// Entries without an id and those for which no item can be made are left out; a missing count
    /// is taken as 0.
    /// </summary>
    private static List<ItemData> Found(CReadPacket packet) =>
        [.. (packet.data!.GetValueOrDefault("item") as JsonMap[] ?? []).Where(static thing => thing.ContainsKey("id"))
        .Select(static thing =>
            GoodsDataOperation.Instance.SetItemDataByIdAndCount(AscertainUtil.TryGetInt(thing, "id", 0),
                AscertainUtil.TryGetInt(thing, "num", 0), "")).OfType<ItemData>()];

    /// <summary>What was in the chest. The last one's expedition ends when the player has seen it.</summary>
    private bool GetExpeditionBoxRewardResultHandle(CReadPacket packet)
    {
        if (!Succeeded(packet))
            return false;
        Global.expeditionChallengeState = packet.GetInt("is_end");
        // A chest is counted as passed here at once, without a new info reply.
        Global.expeditionChallengeEnemy++;
        var things = Found(packet);
        // Not SetUI, which would end the expedition right away if this was the last chest. After
        // the chest at gate 7, next is 8 but the first page stays, with the chest open, until
        // OnRewardsSeen turns it.
        view?.ShowGates();
        if (things.Count > 0)
        {
            Control.ShowGUI(UIPanelID.UITaskRewardPanel, [things]);
            return true;
        }

        Control.ShowGUI(UIPanelID.UIPromptBox, [TI18N.GetLang(EmptyChest)]);
        // An empty chest has no rewards to look at, so the map goes on immediately. With rewards
        // this call is left until they have been seen.
        OnRewardsSeen();
        return true;
    }

    /// <summary>The player has seen what a chest held, and goes on: to the next page, or home.</summary>
    internal void OnRewardsSeen()
    {
        if (view is { IsOpen: true })
            view.TurnToNext();
    }

    private bool GetBuffExpedition(CReadPacket packet)
    {
        if (!Succeeded(packet))
            return false;
        // Without the key the present winds stay, and only their row on the map is drawn again.
        Global.curBuff = packet.data!.GetValueOrDefault("curr_skills") as int[] ?? Global.curBuff;
        view?.ShowBuffItem();
        return true;
    }

    /// <summary>The expedition is over. The charts follow when that has been seen.</summary>
    private bool GetExitExpedition(CReadPacket packet)
    {
        if (!Succeeded(packet))
            return false;
        (rtime, fightingDungeonID, Global.expeditionChallengeState, Global.isEnd) = (packet.GetInt("rtm"), 0, -1, true);
        view?.ShowEnd(EndEffect, FerrowUtil.GetLanguageConfigValue(EndTitle));
        // The end stays in view for a second and a half before the charts are asked for.
        CDTimer.GetInstance().AddCD(SecondsOfEnd, OpenExpeditionPanel);
        return true;
    }

    private static void OpenExpeditionPanel(int count, long id)
    {
        if (DataDefine.isSkipFunction || CityWays.Enter(Function))
            RequestCharts();
    }

    private bool GetExpeditionDungeonInfoResultHandle(CReadPacket packet)
    {
        if (!Succeeded(packet))
            return false;
        (rtime, fightingDungeonID) = (packet.GetInt("rtm"), packet.GetInt("dungeon_id"));
        CityWays.OpenBeside(UIPanelID.UIExpeditionSelectLvl);
        Close();
        return true;
    }
}

public sealed partial class CHandleMgr
{
    public UIExpeditionMgr m_UIExpeditionMgr => Of<UIExpeditionMgr>();
}
