/*
 * Takes the server's answers about heroes and writes them into playerData. RegistAllHandle ties
 * each message id to a handler, which checks the result, changes the stored heroes or the player's
 * totals, and then refreshes what shows them, such as the figure in town, the portrait or the
 * strength. A handler returns false when it rejects the message. Lookups by id, reading of lists,
 * the strength and the reveal of a new hero or skin are shared helpers at the end.
 */
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Takes the server's messages about the heroes and their growth.</summary>
public sealed class CHeroHandle(CHandleMgr? mgr) : CHandleBase(mgr)
{
    /// <summary>How the server says that heroes are given without a word, and that they may come as soul stones.</summary>
    private const int Silent = 1;
    /// <summary>
    /// A threshold, not a flag: Update_hero_list_ret compares with &gt;=, so higher values reveal
    /// soul stones as well.
    /// </summary>
    private const int PerhapsStones = 2;
    private const int NotLeveled = 101962;

    private static playerData Player => playerData.GetInstance();

    public override void RegistAllHandle()
    {
        RegistHandle(MessageID.common_player_hero_list_ret, GetHeroResultHandle);
        RegistHandle(MessageID.common_assign_fight_hero_ret, AssignFightHeroHandle);
        RegistHandle(MessageID.common_soulgem_exchange_hero_ret, SoulStoneChangeHeroResultHandle);
        RegistHandle(MessageID.common_upgrade_hero_star_ret, UpgradeHeroStarResultHandle);
        RegistHandle(MessageID.common_upgrade_hero_level_ret, GetDrugUpgradeResultHandle);
        RegistHandle(MessageID.common_upgrade_hero_skill_ret, HeroSkillUpGradeResultHandle);
        RegistHandle(MessageID.common_buy_and_use_hero_skin_ret, BuyAndUseSkinResultHandle);
        RegistHandle(MessageID.common_change_hero_skin_ret, ChangeSkinResultHandle);
        RegistHandle(MessageID.common_query_hero_attrib_ret, GetHeroDetailAttribute);
        RegistHandle(MessageID.common_update_hero_list_ret, Update_hero_list_ret);
        RegistHandle(MessageID.common_player_hero_fight_capacity_ret, Common_player_hero_fight_capacity_ret);
        RegistHandle(MessageID.single_hero_base_attr_ret, Update_Selecthero_list_ret);
    }

    public bool KeepAliveHandle(CReadPacket packet) => true;

    /// <summary>A passive attribute of the hero on the screen has another level.</summary>
    public bool RefreshHeroSkillPassiveArrt(CReadPacket packet)
    {
        if (!Succeeded(packet))
            return false;
        var passive = AscertainUtil.TryGetInt(packet.data, "passiveAttrId", 0);
        // Changes a level that the hero already has and adds no new attribute. An answer without
        // "level" stores 0.
        if (Global.selectHero?.skillPassiveArrtDic is { } levels && levels.ContainsKey(passive))
            levels[passive] = AscertainUtil.TryGetInt(packet.data, "level", 0);
        return true;
    }

    /// <summary>All of the player's heroes.</summary>
    private static bool GetHeroResultHandle(CReadPacket packet)
    {
        if (!Succeeded(packet))
            return false;
        // Merges by id: a known hero is updated in place, so references to it stay valid, and an
        // unknown one is added as owned. Heroes that the answer doesn't name stay in the list.
        foreach (var told in Maps(packet, "item"))
        {
            if (Player.GetHeroDataByID(AscertainUtil.TryGetLong(told, "id", 0)) is { } known)
                known.SetData(told);
            else
                Player.herodataList.Add(new HeroData(told) { isHas = true, playerId = Player.selfData.playerId });
        }

        // Sorted once after the loop, before the town figure and the portrait are refreshed from
        // the new data.
        Player.SortHeroes();
        CharacterManager.instance.Alive()?.DressTownPlayer();
        if (GameLibrary.IsMajorScene())
            UIRole.Instance?.ChangeHeroHeadIcon(GameLibrary.mainPlayer);
        return true;
    }

    private static bool AssignFightHeroHandle(CReadPacket packet)
    {
        var isAccepted = Succeeded(packet);
        // Told of a refusal as well as of a success, so this must stay ahead of the return.
        LineUps.OnAnswer(isAccepted);
        return isAccepted;
    }

    /// <summary>Soul stones became a hero.</summary>
    private static bool SoulStoneChangeHeroResultHandle(CReadPacket packet)
    {
        if (!Succeeded(packet))
            return false;
        var id = AscertainUtil.TryGetLong(packet.data, "heroId", 0);
        // The list is refreshed first, so that the lookup below can find a hero who has just been
        // gained.
        Player.RefreshHeroToList(id, 0, 0, 0);
        if (Player.GetHeroDataByID(id) is { } hero)
            hero.fc = packet.data!.ContainsKey("afc") ? AscertainUtil.TryGetInt(packet.data, "afc", 0) : 0;
        Reveal(id, HeroOrSoul.Hero, 0);
        return true;
    }

    private static bool UpgradeHeroStarResultHandle(CReadPacket packet)
    {
        if (!Succeeded(packet) || HeroOf(packet) is not { } hero)
            return false;
        // Each field falls back to its present value, so an answer may leave out what hasn't
        // changed.
        hero.destinyLevel = AscertainUtil.TryGetInt(packet.data, "fate", hero.destinyLevel);
        hero.star = AscertainUtil.TryGetInt(packet.data, "star", hero.star);
        hero.fc = AscertainUtil.TryGetFloat(packet.data, "fc", hero.fc);
        Player.SortHeroes();
        return true;
    }

    /// <summary>Gathered experience was spent on levels.</summary>
    private static bool GetDrugUpgradeResultHandle(CReadPacket packet)
    {
        // Checks "ret" itself instead of calling Succeeded, and tells the player of the failure
        // with a tip of its own.
        if (AscertainUtil.TryGetInt(packet.data, "ret", 0) != 0)
        {
            Control.Tip(NotLeveled);
            return false;
        }

        // A hero who isn't in the list is skipped, yet the experience pool below is still taken
        // over and the message counts as handled.
        if (HeroOf(packet) is { } hero)
        {
            hero.lvl = AscertainUtil.TryGetInt(packet.data, "level", hero.lvl);
            hero.SetExps(AscertainUtil.TryGetInt(packet.data, "exps", hero.exps));
            hero.fc = AscertainUtil.TryGetFloat(packet.data, "fc", hero.fc);
            Player.SortHeroes();
        }

        Player.selfData.expPool = AscertainUtil.TryGetLong(packet.data, "expsPool", Player.selfData.expPool);
        return true;
    }

    /// <summary>A skill was paid for: the currency's new total.</summary>
    private static bool HeroSkillUpGradeResultHandle(CReadPacket packet)
    {
        if (!Succeeded(packet))
            return false;
        GameDebug.Log("升级成功", DebugLevel.None);
        // The total travels as text and is parsed as an unsigned number; "vt" tells which currency
        // it belongs to.
        var total = FerrowUtil.StringToUInt(AscertainUtil.TryGetString(packet.data, "vv", ""));
        Player.RoleMoneyHadler((MoneyType)AscertainUtil.TryGetInt(packet.data, "vt", 0), total);
        return true;
    }

    /// <summary>A skin was bought and put on.</summary>
    private static bool BuyAndUseSkinResultHandle(CReadPacket packet)
    {
        if (!Succeeded(packet))
            return false;
        var (id, skin) = SkinOf(packet);
        if (Player.GetHeroDataByID(id) is { } hero)
        {
            // TryAdd leaves a skin that is already owned as it is, where Add would throw.
            hero.haveSkinIDList.TryAdd(skin, true);
            hero.skinId = skin;
        }

        // Rebuilds the figure in town and the strip's portrait for the main hero alone; a skin for
        // another hero changes just the stored data.
        if (id == GameLibrary.mainPlayer)
        {
            CharacterManager.instance.Alive()?.CreateTownPlayer();
            UIRole.Instance?.RefreshIconId((int)id);
        }

        Reveal(id, HeroOrSoul.Skin, skin);
        return true;
    }

    private static bool ChangeSkinResultHandle(CReadPacket packet)
    {
        if (!Succeeded(packet))
            return false;
        var (id, skin) = SkinOf(packet);
        // Changes what is worn and not what is owned; the handler for a purchase adds to
        // haveSkinIDList.
        if (Player.GetHeroDataByID(id) is { } hero)
            hero.skinId = skin;
        if (id == Player.selfData.heroId && CharacterManager.instance.Alive() is { } town)
        {
            town.CreateTownPlayer();
            Player.selfData.playerSkinId = skin;
        }

        return true;
    }

    /// <summary>Heroes with all that they are, by their id.</summary>
    private static bool GetHeroDetailAttribute(CReadPacket packet)
    {
        if (WasRefused(packet) || packet.data is not { } data || !data.TryGetValue("attr", out var heroes))
            return false;
        // The keys are hero ids written as text, so they are parsed first. If "attr" isn't a map,
        // nothing is replaced and the message still counts as handled.
        foreach (var (id, hero) in heroes as JsonMap ?? [])
            Player.ReplaceHeroData(FerrowUtil.StringToLong(id), hero);
        return true;
    }

    /// <summary>The base attributes of one hero.</summary>
    private static bool Update_Selecthero_list_ret(CReadPacket packet)
    {
        if (WasRefused(packet))
            return false;
        string[] keys =
        [
            "hp", "attack", "magic", "armor", "magic_resist", "hp_addition", "attack_addition", "magic_addition",
            "armor_addition", "magic_resist_addition",
        ];
        // Passes on these ten attributes and nothing else from the packet. One that is missing is
        // passed as 0, so ReplaceHeroData finds all ten keys.
        var told = new JsonMap();
        foreach (var key in keys)
            told[key] = AscertainUtil.TryGetFloat(packet.data, key, 0);
        Player.ReplaceHeroData(AscertainUtil.TryGetLong(packet.data, "heroId", 0), told);
        return true;
    }

    /// <summary>The player was given heroes.</summary>
    private static bool Update_hero_list_ret(CReadPacket packet)
    {
        if (packet.data == null || AscertainUtil.TryGetInt(packet.data, "ret", 0) != 0)
            return false;
        var types = AscertainUtil.TryGetInt(packet.data, "types", 0);
        // This message spells the key "topfc", while the one with the fight capacities spells it
        // "topFC"; that is why SetStrength takes the key.
        SetStrength(packet, "topfc");
        foreach (var told in Maps(packet, "heros"))
        {
            var id = AscertainUtil.TryGetLong(told, "heroId", 0);
            // An entry without an id is logged and skipped, so that the other heroes in the same
            // message still arrive.
            if (id == 0)
            {
                GameDebug.LogError($"服务器 发过来的英雄ID错误{Player.selfData.playerId}{Player.selfData.playeName}", DebugLevel.None);
                continue;
            }

            // Must be found out before Join, which adds the hero to the list and would make them
            // look known.
            var isNew = Player.GetHeroDataByID(id) == null;
            if (isNew)
                Join(id, told);
            // With types 0, a new hero is revealed and a known one isn't. With 1, neither is. With
            // 2 or more, a new one is revealed as a hero and a known one as soul stones.
            if (isNew ? types != Silent : types >= PerhapsStones)
                Reveal(id, isNew ? HeroOrSoul.Hero : HeroOrSoul.Soul, 0);
        }

        return true;
    }

    private static bool Common_player_hero_fight_capacity_ret(CReadPacket packet)
    {
        if (packet.data == null || AscertainUtil.TryGetInt(packet.data, "ret", 0) != 0)
            return false;
        foreach (var told in Maps(packet, "heros"))
        {
            // Heroes the player doesn't have are passed over. For the others a missing "fc" stores
            // 0.
            if (Player.GetHeroDataByID(AscertainUtil.TryGetLong(told, "heroId", 0)) is { } hero)
                hero.fc = AscertainUtil.TryGetFloat(told, "fc", 0);
        }

        // Comes after the loop, so the gear screen reads the new strengths. The "heroId" here
        // belongs to the whole message, not to an entry of "heros".
        EquipModel.instance.Alive()?.RefreshFight(AscertainUtil.TryGetLong(packet.data, "heroId", 0));
        SetStrength(packet, "topFC");
        return true;
    }

    /// <summary>
    /// Builds a hero from the id and the few values that the server tells, then adds them to the
    /// player's list. The caller makes sure that the hero isn't there yet, since nothing here looks
    /// for a double.
    /// </summary>
    private static void Join(long id, JsonMap told)
    {
        var hero = new HeroData(id, 1, 1, 1, false)
        {
            isHas = true,
            playerId = Player.selfData.playerId,
            fc = AscertainUtil.TryGetFloat(told, "fc", 0),
        };
        // Replaces the star given to the constructor with the one the hero starts with in the
        // tables, or 1 if there is no table row.
        hero.star = hero.node?.initStar ?? 1;
        // Page 0 means that none was told, and leaves runeId as the constructor set it.
        if (AscertainUtil.TryGetInt(told, "runesPageId", 0) is not 0 and var page)
            hero.runeId = page;
        // Run after the star and the rune page are set, so that the attributes are worked out from
        // the final values.
        hero.RefreshAttr();
        if (hero.heroSkin is { } skin)
            hero.haveSkinIDList.TryAdd(skin.ID, true);
        Player.herodataList.Add(hero);
        Player.SortHeroes();
    }

    /// <summary>Shows what the player got, as after a draw.</summary>
    private static void Reveal(long id, HeroOrSoul what, object more) =>
        HeroArrivals.Show([id, ShowHeroEffectType.Othter, what, more]);

    /// <summary>
    /// True means refused, the reverse of Succeeded. An answer without "ret" counts as accepted,
    /// and a refusal is logged here, so callers just return.
    /// </summary>
    private static bool WasRefused(CReadPacket packet)
    {
        if (AscertainUtil.TryGetInt(packet.data, "ret", 0) == 0)
            return false;
        GameDebug.LogError("获取英雄战斗详细属性失败", DebugLevel.Exception);
        return true;
    }

    private static void SetStrength(CReadPacket packet, string key)
    {
        // Rounds to the nearest whole number, and a half to the even one: 1234.5 gives 1234 and
        // 1235.5 gives 1236. A missing key sets the strength to 0.
        Player.selfData.FightLv = (int)MathF.Round(AscertainUtil.TryGetFloat(packet.data, key, 0));
        UIPlayerPromotePanelMgr.Instance.ShowPower();
    }

    /// <summary>
    /// Null when the player has no such hero, so callers must check. A missing "heroId" is looked
    /// up as 0.
    /// </summary>
    private static HeroData? HeroOf(CReadPacket packet) =>
        Player.GetHeroDataByID(AscertainUtil.TryGetLong(packet.data, "heroId", 0));

    private static (long Hero, long Skin) SkinOf(CReadPacket packet) =>
        (AscertainUtil.TryGetLong(packet.data, "heroId", 0), AscertainUtil.TryGetLong(packet.data, "skinId", 0));

    /// <summary>
    /// Gives an empty sequence when the data, the key or the array is missing, and drops elements
    /// that aren't maps, so callers can loop without checks.
    /// </summary>
    private static IEnumerable<JsonMap> Maps(CReadPacket packet, string key) =>
        (packet.data?.GetValueOrDefault(key) as Array)?.OfType<JsonMap>() ?? [];
}
