/*
 * Keeps what the server tells of the guests and leads the player from the lobby into a fight.
 * SendInfo asks for the list; the answer fills openList and usedHeroIDDic and then calls Show,
 * where InitData joins it with the map and scene tables. The battle button puts a rested team
 * together, opens the line-up and, once confirmed, sends the request to enter. The answer to that
 * changes the scene, and StarEventFight then reports the start. Health, ranks and honours have
 * handlers of their own, which draw on the lobby's view and return false when they turn an answer
 * down.
 */
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// The lobby of the large guests: who is in town, how tired they are, and the way to them. This file talks to the server; what
/// the lobby shows lies beside it.
/// </summary>
[PerAccount]
public sealed partial class UIChallengeBossPanelMgr : CHandleBase
{
    /// <summary>
    /// Both ends belong to the range; InitData passes over maps outside it.
    /// </summary>
    private const int FirstGuest = 20001, LastGuest = 29999;

    /// <summary>Which ranking the lobby shows.</summary>
    public enum BossRankType { None, DamageRankPanel_Person, DamageRankPanel_Guild }

    /// <summary>The heroes who have been to a guest today, by the guest's map.</summary>
    public static Dictionary<int, List<int>> usedHeroIDDic = [];

    /// <summary>The guest who is chosen.</summary>
    public static BossLevelData? currentData;

    /// <summary>The player is at a guest's: from the lobby they go home, not back.</summary>
    public static bool isInBossScene;

    /// <summary>
    /// None after a page is drawn. Its number must also equal the label of a rank answer for that
    /// answer to be shown.
    /// </summary>
    public static BossRankType curBossRankType;

    /// <summary>
    /// The instance constructed last. Instance makes one without a manager if none exists yet.
    /// </summary>
    private static UIChallengeBossPanelMgr? _instance;

    /// <summary>What the server said of each guest, by their map.</summary>
    private static Dictionary<int, BossLevelData> openList = [];

    /// <summary>
    /// Rebuilt by InitData at each Show. Its order gives the rows of the lobby and the index sent
    /// to the ranking panel.
    /// </summary>
    private static List<BossLevelData> bsLevelDataList = [];

    public UIChallengeBossPanelMgr(CHandleMgr? mgr) : base(mgr) => _instance = this;

    private static MessageController Server => MessageController.Instance;

    public static UIChallengeBossPanelMgr Instance() => _instance ??= new UIChallengeBossPanelMgr(null);

    public override void RegistAllHandle()
    {
        RegistHandle(MessageID.pve_query_worldboss_list_ret, GetBossLevelListResultHandle);
        RegistHandle(MessageID.pve_init_worldboss_fight_ret, IntoBossLevelResultHandle);
        // The start of the fight needs no work of its own, so the inherited check serves as the
        // whole handler.
        RegistHandle(MessageID.pve_start_worldboss_fight_ret, Succeeded);
        RegistHandle(MessageID.pve_worldboss_sync_hp_ret, SyncWorldBossHpResultHandle);
        RegistHandle(MessageID.pve_worldboss_sync_rank_ret, WorldBossRankHandle);
        RegistHandle(MessageID.pve_worldboss_spec_reward_ret, WorldBossRewardHandle);
    }

    /// <summary>Opens the lobby, once the server has told how the guests are.</summary>
    public void SendInfo() => Server.Send(MessageID.pve_query_worldboss_list_req, [], C2SMessageType.ActiveWait);

    /// <summary>Asks to be let in to a guest of the town.</summary>
    public void SendIntoBossDungeon(int dungeonId, object hero) =>
        Server.Send(MessageID.pve_init_worldboss_fight_req, new JsonMap { ["arg1"] = dungeonId, ["arg2"] = hero },
            C2SMessageType.ActiveWait);

    /// <summary>Asks how the chosen guest is.</summary>
    public void SendSyncHpInfo(int damage)
    {
        // Nothing is sent for a guest who is Dead or NotOpen, or while nobody is chosen.
        if (currentData is { isOpen: WorldBossState.Opened, mapNode: { } map })
            WorldBossBattleHandle.Instance.SendSyncHpInfo(map.MapId, damage);
    }

    /// <summary>Asks who has helped most; when the guest sleeps, who is honoured for it.</summary>
    /// <param name="repeatCalled">Asked every few seconds: honours don't change any more.</param>
    public void SendRequestRankList(bool repeatCalled)
    {
        if (currentData is not { mapNode: { } map })
            return;
        if (currentData.isOpen == WorldBossState.Opened)
        {
            // Only the guild ranking asks for 2; None asks for 1, just as the personal ranking
            // does.
            var kind = curBossRankType == BossRankType.DamageRankPanel_Guild ? 2 : 1;
            Server.Send(MessageID.pve_worldboss_sync_rank_req, new JsonMap { ["arg1"] = map.MapId, ["arg2"] = kind },
                C2SMessageType.ActiveWait);
        }
        else if (currentData.isOpen == WorldBossState.Dead && !repeatCalled)
        {
            Server.Send(MessageID.pve_worldboss_spec_reward_req, new JsonMap { ["arg1"] = map.MapId }, C2SMessageType.ActiveWait);
        }
    }

    /// <summary>
    /// Joins the heroes listed as used with those seated in both teams. A 0 is an empty seat and is
    /// dropped, while duplicates stay: used_hero [7] with seats 7 and 0 in team one gives [7, 7].
    /// </summary>
    private static List<int> HeroesIn(JsonMap told) =>
    [
        .. (AscertainUtil.TryGetIntArr(told, "used_hero", null) ?? []).Concat(Seats(told, "one")).Concat(Seats(told, "two"))
        .Where(static hero => hero != 0),
    ];

    /// <summary>
    /// Seats are keyed "1" to "6". A missing seat reads as 0, a missing team gives no seats at all.
    /// </summary>
    private static IEnumerable<int> Seats(JsonMap told, string team) =>
        told.GetValueOrDefault(team) is JsonMap seats
        ? Enumerable.Range(1, 6).Select(seat => AscertainUtil.TryGetInt(seats, $"{seat}", 0)) : [];

    /// <summary>
    /// Each pair is a thing's id and its count. Null or shorter entries are skipped, and so are ids
    /// for which no item comes back.
    /// </summary>
    private static List<ItemData> ThingsOf(IEnumerable<int[]?> pairs) =>
    [
        .. pairs.Where(static pair => pair is { Length: > 1 })
            .Select(static pair => GoodsDataOperation.Instance.SetItemDataByIdAndCount(pair![0], pair[1], "")).OfType<ItemData>(),
    ];

    /// <summary>
    /// An answer without "ret" counts as accepted.
    /// </summary>
    private static bool IsRefused(CReadPacket packet) => AscertainUtil.TryGetInt(packet.data, "ret", 0) != 0;

    private bool GetBossLevelListResultHandle(CReadPacket packet)
    {
        if (!Succeeded(packet))
            return false;
        // Without a list the earlier knowledge stays, and the lobby opens all the same.
        if (packet.data!.GetValueOrDefault("map_list") is Array guests)
        {
            // Only the tired heroes are forgotten as a whole; openList is overwritten guest by
            // guest, so one the answer doesn't name keeps the last known state.
            usedHeroIDDic.Clear();
            foreach (var told in guests.OfType<JsonMap>())
            {
                var id = AscertainUtil.TryGetInt(told, "id", 0);
                usedHeroIDDic[id] = HeroesIn(told);
                // A new object for each answer, still without map or scene. InitData adds those,
                // and Show then finds the chosen guest again by map number.
                openList[id] = new BossLevelData
                {
                    isOpen = (WorldBossState)AscertainUtil.TryGetInt(told, "state", 0),
                    leftTimes = AscertainUtil.TryGetInt(told, "left_times", 0),
                    totalTimes = AscertainUtil.TryGetInt(told, "max_times", 0),
                    openSceneId = AscertainUtil.TryGetLong(told, "difficulty", 0),
                    bossRewardList = ThingsOf(AscertainUtil.TryGetTwoIntArray(told, "it", null) ?? []),
                };
            }
        }

        // Comes after the loop because the rows and the page are drawn from what it stored.
        Show();
        return true;
    }

    /// <summary>
    /// The guests in the order of the maps. Grades beyond the hardest open one wait until the guest was put to bed more often.
    /// </summary>
    private static void InitData()
    {
        bsLevelDataList = [];
        var scenes = QvDataNodeTable<SceneNode>.GetSingleton();
        foreach (var map in Tables.Rows<MapNode>())
        {
            if (map.MapId is < FirstGuest or > LastGuest)
                continue;
            // Scene ids that the table doesn't know drop out; the others keep the map's order.
            var grades = map.ordinary.Select(scenes.FindDataByType).OfType<SceneNode>().ToArray();
            // A guest the server didn't mention gets a blank entry, which isn't put into openList.
            // The scene preselected is the one named by openSceneId, or the first grade when the
            // table has no such scene.
            var known = openList.GetValueOrDefault(map.MapId) ?? new BossLevelData();
            (known.mapNode, known.sceneNode) = (map, scenes.FindDataByType(known.openSceneId) ?? grades.FirstOrDefault());
            // A grade is open when the guest is Opened and its scene number isn't above
            // openSceneId. With 203 open, scenes 201 to 203 can be chosen and 204 can't; for a
            // guest in another state all are closed. This relies on harder grades having higher
            // numbers.
            known.littleLevelData =
            [
                .. grades.Select(scene => new BossLittleLevelData
                {
                    sceneNode = scene, isOpen = known.isOpen == WorldBossState.Opened && scene.SceneId <= known.openSceneId
                        ? WorldBossState.Opened : WorldBossState.NotOpen,
                }),
            ];
            bsLevelDataList.Add(known);
        }
    }

    /// <summary>Who goes there? Those who have been to this guest today rest.</summary>
    private void OnBattleClick()
    {
        if (currentData is not { sceneNode: { } scene, mapNode: { } map } || view is null)
            return;
        // Stays set while the line-up is open; the answer to the request puts it back to 0.
        Global.openSceenID = scene.SceneId;
        var tired = usedHeroIDDic.GetValueOrDefault(map.MapId) ?? [];
        // This is the shared array itself, not a copy: what is written here is what
        // IntoWorldBossBattle sends later. If CheckArr turns it down, it is first filled from the
        // last guest team, or from the usual team when that one holds only zeros.
        var team = Global.worldBossFightTeam;
        if (!Global.CheckArr(team))
            Global.GetDatasFromLocalDict(Array.Exists(Global.worldBossFightHero, static hero => hero != 0)
                ? Global.worldBossFightHero : Global.fightHero).CopyTo(team, 0);

        // The strongest of the others go in their place.
        HeroData[] rested =
        [
            .. team.OfType<HeroData>().Concat(playerData.GetInstance().herodataList.OrderByDescending(static hero => hero.fc))
            .DistinctBy(static hero => hero.id)
                .Where(hero => !tired.Contains((int)hero.id)).Take(team.Count(static hero => hero is not null)),
        ];
        // The new team already stands in its own array, so the old places can be emptied,
        // including those left over when too few heroes are rested. Current members come first,
        // then the others by falling fc, up to the former number: from A, B, C with B tired and D
        // the strongest other, the team becomes A, C, D.
        Array.Clear(team);
        rested.CopyTo(team, 0);
        CityWays.Open(UIPanelID.UIEmbattle, OpenSourceType.worldBoss, true, tired);
        // The confirmation can only be attached once the line-up exists, so the panel is opened
        // first and looked up afterwards.
        if (Control.GetUI<UIEmbattle>(UIPanelID.UIEmbattle) is not { } choice)
            return;
        choice.OnConfirm = isConfirmed =>
        {
            // Taken off before anything else, so one opening of the line-up can lead to one
            // request at most.
            choice.OnConfirm = null;
            if (isConfirmed)
                IntoWorldBossBattle(scene);
        };
    }

    private void IntoWorldBossBattle(SceneNode scene)
    {
        // Set before the server has agreed; a refusal takes it back. The names and numbers stored
        // next are needed after the answer, chooseFB to find the scene and dungeonId to report the
        // start.
        Global.isFB = true;
        (GameLibrary.mapId, GameLibrary.dungeonId, GameLibrary.dungeonType, GameLibrary.chooseFB) =
            (scene.bigmap_id, scene.SceneId, scene.Type, scene.MapName);
        // Notes where the player stands while their unit still exists, ahead of the change of
        // scene.
        if (CharacterManager.player.Alive() is { } unit)
            playerData.GetInstance().selfData.SetPos(unit.LocalPosition);
        SendIntoBossDungeon(scene.SceneId, playerData.GetHeroList(Global.worldBossFightTeam));
    }

    private bool IntoBossLevelResultHandle(CReadPacket packet)
    {
        // Cleared before the check, so that a refusal resets it too.
        Global.openSceenID = 0;
        if (!Succeeded(packet))
        {
            Global.isFB = false;
            return false;
        }

        // The server's version of the heroes replaces the local one before the scene is changed.
        // An answer without "hero" replaces none.
        foreach (var (id, hero) in packet.data!.GetValueOrDefault("hero") as JsonMap ?? [])
            playerData.GetInstance().ReplaceHeroData(FerrowUtil.StringToLong(id), hero);
        SceneManage.Instance.SceneType = EnumSceneType.Dungeons;
        // StarEventFight is handed over as a callback, so the start isn't reported at this point.
        SceneManage.Instance.ChangeScene(SceneManage.Instance.GetSceneID(GameLibrary.chooseFB), 3, false, null, StarEventFight);
        ClientSendDataMgr.GetSingle().GetLoginSend()
            .SendChengeScene(playerData.GetInstance().selfData.mapID, ServerMaps.Battle, ServerMaps.ByChoice);
        return true;
    }

    /// <summary>The guest's home has loaded: the fight counts from now on.</summary>
    private static void StarEventFight() =>
        Server.Send(MessageID.pve_start_worldboss_fight_req, new JsonMap { ["arg1"] = GameLibrary.dungeonId },
            C2SMessageType.ActiveWait);

    private bool SyncWorldBossHpResultHandle(CReadPacket packet)
    {
        if (IsRefused(packet))
            return false;
        // The most is at least 1, since ShowHealth divides by it. A missing "hp" reads as 0 and is
        // shown like a guest who has none left.
        var (most, left) = (Math.Max(1, AscertainUtil.TryGetInt(packet.data, "max_hp", 1)),
            AscertainUtil.TryGetInt(packet.data, "hp", 0));
        ShowHealth(left, most);
        // The help is shown only while that display exists; the event goes out in either case.
        PlayerToBossDamage.instance.Alive()?.ShowHelp(AscertainUtil.TryGetString(packet.data, "rival", ""),
            AscertainUtil.TryGetLong(packet.data, "ahead", 0));
        EventManager.Instance.Trigger(new Evt_WorldBossSyncHp(most, left));
        return true;
    }

    private bool WorldBossRankHandle(CReadPacket packet)
    {
        // The label tells which ranking was answered. After a switch between persons and guilds, a
        // late answer for the other one is dropped here instead of filling the wrong list.
        if (IsRefused(packet) || AscertainUtil.TryGetInt(packet.data, "label", 0) != (int)curBossRankType || view is null)
            return false;
        // May be missing for a player without a place; rank and damage are then 0.
        var mine = packet.data!.GetValueOrDefault("mine") as JsonMap;
        var (rank, damage) = (AscertainUtil.TryGetInt(mine, "rank", 0), AscertainUtil.TryGetInt(mine, "damage", 0));
        var rows = (packet.data!.GetValueOrDefault("data") as Array)?.OfType<JsonMap>()
            .Where(static row => row.ContainsKey("name")).ToArray() ?? [];
        view.ShowRanks(true);
        // One panel shows both rankings, and the type of the rows it is given differs, so the rows
        // are built to suit the current kind.
        if (curBossRankType == BossRankType.DamageRankPanel_Guild)
        {
            view.damageRankPanel.ResetData(
                rows.Select(static row => new GuildRandData
                {
                    guildId = AscertainUtil.TryGetInt(row, "guild_id", 0), name = AscertainUtil.TryGetString(row, "name", ""),
                    icon = AscertainUtil.TryGetString(row, "icon", ""), damage = AscertainUtil.TryGetInt(row, "damage", 0),
                    rank = AscertainUtil.TryGetInt(row, "rank", 0),
                }).ToList(), rank, damage);
        }
        else
        {
            view.damageRankPanel.ResetData(
                rows.Select(static row => new PersonRandData
                {
                    name = AscertainUtil.TryGetString(row, "name", ""), skinId = AscertainUtil.TryGetInt(row, "skin_id", 0),
                    heroId = AscertainUtil.TryGetInt(row, "hero_id", 0), damage = AscertainUtil.TryGetInt(row, "damage", 0),
                    rank = AscertainUtil.TryGetInt(row, "rank", 0),
                }).ToList(), rank, damage);
        }

        return true;
    }

    private bool WorldBossRewardHandle(CReadPacket packet)
    {
        if (packet.data is not { } told || IsRefused(packet) || view is null)
            return false;
        var panel = view.damageRankRewardPanel;
        // The four honours have the same shape, so each key is paired with the method that shows
        // it. A missing honour is still shown, with an empty name and zeros, which overwrites what
        // stood there. Of its things only the first counts.
        foreach (var (key, show) in (ReadOnlySpan<(string, Action<string, int, (int, int)>)>)
        [
            ("first_person", panel.SetFirstPerson), ("first_guild", panel.SetFirstGuild),
            ("favorit_person", panel.SetFavoritPerson), ("favorit_guild", panel.SetFavoritGuild),
        ])
        {
            var honour = told.GetValueOrDefault(key) as JsonMap;
            var thing = (honour?.GetValueOrDefault("item_list") as Array)?.OfType<JsonMap>().FirstOrDefault();
            show(AscertainUtil.TryGetString(honour, "name", ""), AscertainUtil.TryGetInt(honour, "damage", 0),
                (AscertainUtil.TryGetInt(thing, "id", 0), AscertainUtil.TryGetInt(thing, "at", 0)));
        }

        // The view switches over only after all four places are filled.
        view.ShowRanks(false);
        return true;
    }
}
