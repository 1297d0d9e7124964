/*
 * Fills the game's table singletons from raw texts and bytes. LoadAllJsonDatas reads some tables
 * on the calling thread, then hands three parts to Start; LoadAllPbDatas hands over all the
 * protobuf tables as one more job. Start counts a job until its completion callback has run, and
 * that count together with the three flags decides whether loading is over. Found picks a table's
 * raw data by name, and the rows end up in a QvDataNodeTable singleton or, for protobuf, go
 * through Store. Some steps read tables filled earlier in the same job, so the order of calls
 * within a job matters.
 */
using System.Text;
using Harbour.Engine;
using PB_Datas;

namespace Harbour.Game;

/// <summary>
/// Reads all tables of the game, beside the game itself. A table or row that can't be read is logged and left out.
/// </summary>
public partial class DatasManager
{
    /// <summary>
    /// One flag for each JSON part, raised by the completion callback of that part. The protobuf
    /// job has no flag and shows only in the counter below.
    /// </summary>
    public bool jsonPrat1LoadOver, jsonPrat2LoadOver, jsonPrat3LoadOver;
    /// <summary>
    /// Jobs that were started and whose callback hasn't run yet. The protobuf job counts too, so
    /// one JSON load and one protobuf load together bring it to 4.
    /// </summary>
    private int partsUnderWay;

    /// <summary>All tables are read. Writing it sets the flags of the three parts.</summary>
    public bool JsonDataIsLoadOver
    {
        // Flags alone aren't enough. If a second load starts while the first still runs, the
        // counter reaches 6, and the first load's callbacks may raise all three flags while three
        // parts are still being read; the counter is then 3 and this stays false. A protobuf job
        // under way holds it at false as well.
        get => jsonPrat1LoadOver && jsonPrat2LoadOver && jsonPrat3LoadOver && !IsLoading;
        // Writing true doesn't end a load: the getter goes on giving false until the counter is
        // back at 0. After writing false, a part that is still running raises its own flag again
        // when it ends.
        set => jsonPrat1LoadOver = jsonPrat2LoadOver = jsonPrat3LoadOver = value;
    }

    /// <summary>Some part is under way, also when the flags were reset meanwhile.</summary>
    internal bool IsLoading => partsUnderWay > 0;

    /// <summary>Reads the protobuf tables. The order counts: heroes' grades look up heroes and skins.</summary>
    public void LoadAllPbDatas(Dictionary<string, byte[]> bytes) => Start(() => LoadPbDatas(bytes));

    /// <summary>Reads the JSON tables: a few at once, the others in three parts at the same time.</summary>
    public void LoadAllJsonDatas(Dictionary<string, string> allTexts)
    {
        // Comes first, so that flags left from an earlier load can't count for this one.
        JsonDataIsLoadOver = false;
        Load<SceneCameraConfigNode>("scenceCameraConfig", allTexts);
        Load<RecordNode>("Record", allTexts);
        // Needs the "Record" table from the line before; without rows the loop does nothing. When
        // two records share a messaID_req the first one stays, and a later load doesn't replace
        // entries that are already there.
        foreach (var record in (QvDataNodeTable<RecordNode>.GetSingleton().DataNodeList ?? []).Values)
            Game.recordNodeDic.TryAdd(record.messaID_req, record);
        // These four don't come from allTexts but are read as resources of their own, and they are
        // done before any part starts.
        LoadAlone<MusicNode>("music");
        LoadAlone<Loading_ConfigurationNode>("loading_configuration");
        LoadAlone<ResetLaterNode>("buyReset");
        LoadAlone<VipNode>("vip");

        // All three parts read the same dictionary at the same time. They only look things up in
        // it, which is fine as long as the caller doesn't change it before the load is over.
        Start(() => LoadPart1(allTexts), () => jsonPrat1LoadOver = true);
        Start(() => LoadPart2(allTexts), () => jsonPrat2LoadOver = true);
        Start(() => LoadPart3(allTexts), () => jsonPrat3LoadOver = true);
    }

    private void Start(Action part, Action? done = null)
    {
        // Counted before the job is handed over, so IsLoading is already true when Start returns,
        // even if the job hasn't begun.
        partsUnderWay++;
        Jobs.Run(part, () =>
        {
            // With flags 1 and 2 set and part 3 ending, the counter falls from 1 to 0 while flag 3
            // is still false, so loading counts as over only once done has run.
            partsUnderWay--;
            done?.Invoke();
        });
    }

    private void LoadPbDatas(Dictionary<string, byte[]> bytes)
    {
        Load<FormationDatatable, FormationData>(bytes);
        Load<BattleConfigDatatable, BattleConfigData>(bytes);
        Load<AltarLotteryDatatable, AltarLotteryData>(bytes);
        Load<LootDatatable, LootData>(bytes);
        Load<ActivityConfigDatatable, ActivityConfigData>(bytes);
        Load<WorldBossRewardPreviewDatatable, WorldBossRewardPreviewData>(bytes);
        Load<WorldBossRewardDatatable, WorldBossRewardData>(bytes);
        Load<SkinDatatable, SkinData>(bytes);
        Load<NpcDatatable, NpcData>(bytes);
        Load<CarnivalTargettable, CarnivalTarget>(bytes);
        Load<CarnivalTargetDetailtable, CarnivalTargetDetail>(bytes);
        Load<HeroPbDatatable, HeroPbData>(bytes);
        // Besides being stored, each row is turned into a node of its own by Init. This has to
        // stay behind the skin and hero tables above, which the lookups need.
        Load<HeroAttrDatatable, HeroAttrData>(bytes, static row => AddRow<HeroAttrNode>(row.ID, node => node.Init(row)));
        Load<MonsterAttrDatatable, MonsterAttrData>(bytes, static row => AddRow<MonsterAttrNode>(row.ID, node => node.Init(row)));
        Load<Noob66Datatable, Noob66Data>(bytes);
        Load<TimeLimitBagDatatable, TimeLimitBagData>(bytes);
        Load<ItemFromDatatable, ItemFromData>(bytes);
    }

    private static void LoadPart1(Dictionary<string, string> texts)
    {
        Load<ItemGiftsNode>("item_gifts", texts);
        Load<ItemNode>("item", texts);
        Load<Item_petPassivityNode>("item_petPassivity", texts);
        Load<MaterialNode>("material", texts);
        Load<Enchant_materialNode>("enchant_material", texts);
        Load<DebrisNode>("item_debris", texts);
        Load<ItemEquipNode>("equipment", texts);
        Load<RuneNode>("rune", texts);
        Load<SkinItemNode>("skin_card", texts);
        Load<GiftNode>("gift", texts);
        Load<EnchantNode>("enchant", texts);
        Load<DrawingAttrNode>("drawing", texts);
        Load<SkillNode>("skill_hero", texts);
        Load<SkillBuffNode>("skillBuffs", texts);
        Load<MonsterSkillNode>("skill_monster", texts);
        // Merges two tables, so both "skill_hero" and "skill_monster" must have been read above.
        AddMonsterSkills();
        Load<LanguageInfoNode>("languageInfo", texts);
        Load<ArenaRewardNode>("arenaReward", texts);
        Load<MessRewardNode>("messReward", texts);
        Load<ModelNode>("model", texts);
        Load<EquipPostionLvNode>("equipPosition_lvFactor", texts);
        Load<HeroNode>("hero", texts);
        Load<IntensifyResonanceNode>("intensify_resonance", texts);
        Load<ModelParameterNode>("model_parameter", texts);
        Load<RoleIconAttrNode>("headicon", texts);
        Load<MapNode>("worldMap", texts);
        Load<SceneNode>("dungeons", texts);
        Load<ExpeditionNode>("expedition", texts);
    }

    private static void LoadPart2(Dictionary<string, string> texts)
    {
        Load<WorldbossItemNode>("worldboss_AwardsPreview", texts);
        Load<LevelConfigsNode>("LevelConfigs", texts);
        Load<LevelConfigNode>("LevelConfig", texts);
        Load<AirWallConfig>("AirWallConfig", texts);
        Load<MapInfoNode>("ScenceConfigureTable", texts);
        Load<TaskDataNode>("taskDetails", texts);
        Load<PlotLinesNode>("plot_lines", texts);
        Load<DailyTasksNode>("Daily_tasks", texts);
        Load<RewardTaskNode>("Reward_tasks", texts);
        Load<PlayerLevelUpNode>("playerLevelUp", texts);
        Load<PetLevelNode>("petLevelUp", texts);
        Load<UnLockFunctionNode>("unlockFunction", texts);
        Load<PlayerNameNode>("playerName", texts);
        Load<GuideNode>("guide", texts);
        Load<EquipPositionAddNode>("equipPosition_Add", texts);
        Load<IntimacyNode>("intimacy", texts);
        Load<ParameterNode>("parameter", texts);
        Load<TrapAttrNode>("trapAttr", texts);
        Load<TrapConfigNode>("trapConfig", texts);
        Load<PreviewNode>("Preview_details", texts);
        Load<PreviewDetailsNode>("preview", texts);
        // With sharing off the two tables are neither read nor logged as missing.
        if (Global.IsOpenShare)
        {
            Load<ShareRewardsNode>("shareRewards", texts);
            Load<LikeRewardsNode>("likeRewards", texts);
        }

        Load<ResolveNode>("equipment_breakdown", texts);
        Load<UpGradeSkillConsume>("upgradeSkillConsume", texts);
        Load<Altar_lotteryNode>("altar_lottery", texts);
        Load<UpgradeRarityConsumeNode>("upgradeRarityConsume", texts);
        Load<EquipUpgradeNode>("upgradeEquipmentConsume", texts);
        Load<HeroUpGradeNode>("heroLevelUp", texts);
        Load<MobaLevelConfigNode>("MobaLevelConfig", texts);
        Load<TPLevelConfigNode>("TPLevelConfig", texts);
        Load<TDLevelConfigNode>("TDLevelConfig", texts);
        Load<TowerDefenceMonsterNode>("TowerDefenceMonster", texts);
        Load<ActivityPropsNode>("ActivityProps", texts);
        Load<ScenceElementFileIndexTableNode>("ScenceElementFileIndexTable", texts);
        // Joins the tables "ScenceConfigureTable" and "ScenceElementFileIndexTable", so it must
        // come after both.
        LoadMaps(texts);
        Load<TaskPropsNode>("Useprops", texts);
        Load<CollectNode>("Collect", texts);
        Load<DayActiveNode>("day_active", texts);
        Load<TaskRewardNode>("taskReward", texts);
        Load<NPCNode>("npc", texts);
        Load<RuneTypeNode>("runeType", texts);
        Load<RuneOpen>("runeOpen", texts);
        Load<TitleNode>("title", texts);
        Load<LevelRewardNode>("upgradeReward", texts);
        Load<OnlineRewardNode>("onlineReward", texts);
        Load<UISign_inNode>("signIn", texts);
    }

    /// <summary>
    /// Unlike the other two parts, this one has no step of its own that reads an earlier table.
    /// Table names are written out by hand and often differ from the type, as with "frozenTower"
    /// for ThroneNode. A row type that looks up a table of another part while it is being read
    /// can't count on finding it, since the parts run side by side.
    /// </summary>
    private static void LoadPart3(Dictionary<string, string> texts)
    {
        Load<NewPlayerRewardNode>("newbieReward", texts);
        Load<MealAttrNode>("meal", texts);
        Load<SoulDrawNode>("soulDraw", texts);
        Load<GoldHandNode>("luckyDraw", texts);
        Load<NpcTableNode>("NpcTable", texts);
        Load<TransferTableNode>("TransferTable", texts);
        Load<ReChargeNode>("recharge", texts);
        Load<ActivityStartRewardNode>("activityStartReward", texts);
        Load<GrowthFundNode>("growth_fund", texts);
        Load<RechargeBonusNode>("rechargeBonus", texts);
        Load<VIPEffectNode>("vipEffect", texts);
        Load<UIMountNode>("mount", texts);
        Load<PetNode>("pet", texts);
        Load<PetUpstarNode>("petStarUp", texts);
        Load<PetAwkenNode>("petAwaken", texts);
        Load<PetSkillNode>("skill_pet", texts);
        Load<PetPositionUnlockNode>("petPositionUnlock", texts);
        Load<ShopNode>("shop", texts);
        Load<Moba3SceneConfigNode>("Moba3v3ConfigTable", texts);
        Load<Moba3v3NaviNode>("Moba3v3NaviNode", texts);
        Load<MobaRobotNode>("arena_robot", texts);
        Load<AfcNode>("afc", texts);
        Load<AttributeParticularsNode>("attributeParticulars", texts);
        Load<FunctionNode>("gongnengyukaiqi_renwu", texts);
        Load<RuledesNode>("rule", texts);
        Load<ThroneNode>("frozenTower", texts);
        Load<GuildNode>("guild", texts);
        Load<NastyWordsNode>("NastyWordsNode", texts);
        Load<StrongerNode>("stronger", texts);
        Load<WorldBossConfigNode>("WorldBossConfig", texts);
        Load<EndlessTrialConfigNode>("EndlessTrialConfig", texts);
        Load<EndlessTrialRewardNode>("endlessTrials", texts);
        Load<TDNewSkillNode>("TDNewSkill", texts);
        Load<EscortConfigNode>("husongTimeCreeps", texts);
        Load<BoxMonsterNode>("boxMonster", texts);
        Load<PVPQuickTalkTipsNode>("PVPQuickTalkTips", texts);
        Load<SublineNode>("sub_line", texts);
        Load<SublineGuideStepNode>("subline_guide_step", texts);
        Load<CompoundNode>("compose", texts);
        Load<EquipPositionNode>("equipPosition", texts);
        Load<EndlessTrialPosNode>("endlessTrialsPos", texts);
        Load<EndlessTrialBossSizeNode>("EndlessBossSizeConfig", texts);
        Load<RedPointNode>("redpoint", texts);
        Load<AchieveAllNode>("achieve", texts);
        Load<ExpressionNode>("expression", texts);
        Load<Achieve_rewardNode>("achieve_reward", texts);
        Load<EightDayRewardNode>("8day_activity", texts);
        Load<UIShoppingMallNode>("mall", texts);
        Load<MajorCityNode>("MajorCityTable", texts);
        Load<GrandNode>("jjc_level", texts);
        Load<CityhintsNode>("city_hints", texts);
        Load<ShowTipNode>("showTip", texts);
        Load<MonsterDialogNode>("monsterDialog", texts);
        Load<BossActNode>("bossActs", texts);
        Load<PlaythingNode>("playthings", texts);
        Load<ActivityopentimeNode>("Activity_opentime", texts);
        Load<GuildbossawardNode>("guildboss_monster", texts);
        Load<WineNode>("guild_alcohol", texts);
        Load<GuildBossNode>("guildboss", texts);
        Load<RedPackNode>("guild_red", texts);
        Load<DonateNode>("guild_donate", texts);
        Load<GuildTreeNode>("parameter_array", texts);
        Load<GuildTreeNode1>("guild_tree", texts);
        Load<HeroPassiveAttrNode>("heroPassiveAttr", texts);
        Load<HeroPassiveAttrlevelNode>("heroPassiveAttr_level", texts);
        Load<teamBossscenesNode>("teamBoss_scenes", texts);
        Load<teamBossmonsterNode>("teamBoss_monster", texts);
    }

    /// <summary>Skills are looked up in one table; a hero's skill goes before a monster's of the same id.</summary>
    private static void AddMonsterSkills()
    {
        var skills = QvDataNodeTable<SkillNode>.GetSingleton();
        foreach (var (id, skill) in QvDataNodeTable<MonsterSkillNode>.GetSingleton().DataNodeList ?? [])
        {
            // If heroes have skill 100 and monsters have 100 and 200, only the monsters' 200 is
            // added, and 100 stays the hero's.
            if (skills.FindDataByType(id) == null)
                skills.AddData(id, skill);
        }
    }

    /// <summary>Each map's table of people and things.</summary>
    private static void LoadMaps(Dictionary<string, string> texts)
    {
        var indices = QvDataNodeTable<ScenceElementFileIndexTableNode>.GetSingleton().DataNodeList ?? [];
        foreach (var map in (QvDataNodeTable<MapInfoNode>.GetSingleton().DataNodeList ?? []).Values)
        {
            // One map may match several index rows, and each of their files is read into the same
            // SceneMapNode table. A map without a match adds nothing.
            foreach (var file in indices.Values.Where(index => index.key == map.map_info))
            {
                // A file that is missing is logged by Found, and the loop goes on with the next.
                if (Found(file.filename, texts) is { } text)
                    QvDataNodeTable<SceneMapNode>.GetSingleton().LoadJsons(text, file.filename);
            }
        }
    }

    /// <summary>
    /// Only a missing table is dealt with here; its singleton is then left as it was. What to do
    /// about bad text is up to LoadJson.
    /// </summary>
    private static void Load<T>(string name, Dictionary<string, string> texts) where T : QvDataNodeBase, new()
    {
        if (Found(name, texts) is { } text)
            QvDataNodeTable<T>.GetSingleton().LoadJson(text);
    }

    /// <summary>A table that lies outside of the bundle.</summary>
    private static void LoadAlone<T>(string name) where T : QvDataNodeBase, new()
    {
        // The name gets the folder put before it, so "vip" is read from "jsondata/vip". The bytes
        // are taken as UTF-8.
        if (Resources.Bytes("jsondata/" + name) is { } text)
            QvDataNodeTable<T>.GetSingleton().LoadJson(Encoding.UTF8.GetString(text));
        else
            Log.Error($"There is no table \"{name}\"");
    }

    /// <summary>
    /// Serves both texts and byte arrays; the class constraint lets null stand for "not there".
    /// Callers just skip the table on null, as the log entry is already written here.
    /// </summary>
    private static TTable? Found<TTable>(string name, Dictionary<string, TTable> tables) where TTable : class
    {
        if (tables.TryGetValue(name, out var table))
            return table;
        Log.Error($"There is no table \"{name}\"");
        return null;
    }

    private void Load<TTable, TRow>(Dictionary<string, byte[]> bytes, Action<TRow>? use = null) where TTable
        : ConfigTable<TRow> where TRow : ConfigRow
    {
        // The key is the name of the row class, not of the table class: SkinDatatable is looked up
        // as "SkinData". Renaming a row class therefore changes which entry is read.
        var name = typeof(TRow).Name;
        if (Found(name, bytes) is not { } table)
            return;
        // A failure ends only this table, and the caller goes on with the next one. Rows are
        // stored before use runs, so a failure in use doesn't undo the storing.
        try
        {
            var rows = Deserialize<TTable>(new MemoryStream(table))!;
            Store(rows);
            if (use != null)
                rows.tlist.ForEach(use);
        }
        catch (Exception e)
        {
            Log.Error($"The table \"{name}\" can't be read: {e.Message}");
        }
    }

    private static void AddRow<T>(long id, Action<T> fill) where T : QvDataNodeBase, new()
    {
        // Caught for each row because the catch in Load would end the whole ForEach. If the second
        // of three rows fails, it is logged with its id, and the first and third still get in.
        try
        {
            var row = new T();
            // Filled before it is added, so a row whose fill throws never reaches the table half
            // done.
            fill(row);
            QvDataNodeTable<T>.GetSingleton().AddData(id, row);
        }
        catch (Exception e)
        {
            Log.Error($"{typeof(T).Name} {id}: {e.Message}");
        }
    }
}
