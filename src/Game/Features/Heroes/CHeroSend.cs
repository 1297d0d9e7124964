namespace Harbour.Game;

/// <summary>Asks the server about the heroes and their growth.</summary>
public sealed class CHeroSend(ClientSendDataMgr mgr) : CSendBase(mgr)
{
    /// <summary>All of the player's heroes.</summary>
    public void SendGetHero(C2SMessageType type) => NormalSend(MessageID.common_player_hero_list_req, type);

    /// <summary>Stores who fights, by place from "1"; 0 leaves a place empty.</summary>
    public void SendAssignFightHero(int types, OrderedDictionary<string, long> hero, long formation_type, C2SMessageType type) =>
        PackNormalKvpAndSend(MessageID.common_assign_fight_hero_req,
            new JsonMap { ["arg1"] = types, ["arg2"] = hero, ["arg3"] = formation_type }, type);

    /// <summary>Summons a hero with soul stones.</summary>
    public void SendSoulStoneChangeHero(long id, int rarity, long itemId, int amount) => PackNormalKvpAndSend(
        MessageID.common_soulgem_exchange_hero_req,
        new JsonMap { ["arg1"] = id, ["arg2"] = rarity, ["arg3"] = itemId, ["arg4"] = amount }, C2SMessageType.ActiveWait);

    /// <summary>Raises a hero to a star.</summary>
    public void SendUpgradeHeroStar(long id, int star, long itemId, int amount) => PackNormalKvpAndSend(
        MessageID.common_upgrade_hero_star_req,
        new JsonMap { ["arg1"] = id, ["arg2"] = star, ["arg3"] = itemId, ["arg4"] = amount }, C2SMessageType.ActiveWait);

    /// <summary>Spends gathered experience: 1 for one level, 2 for as many as it buys.</summary>
    public void SendDrugUpgrade(long heroid, int types, C2SMessageType type) => PackNormalKvpAndSend(
        MessageID.common_upgrade_hero_level_req, new JsonMap { ["arg1"] = heroid, ["arg2"] = types }, C2SMessageType.ActiveWait);

    /// <summary>Raises a hero's grade. Of gear that is used up, the server is told which copies.</summary>
    public void SendBreakThrough(long heroid, IEnumerable<JsonMap> gear) => PackNormalKvpAndSend(
        MessageID.common_break_through_hero_req, new JsonMap { ["heroid"] = (int)heroid, ["equip_info"] = gear.ToArray() },
        C2SMessageType.ActiveWait);

    /// <summary>All of the player's gear.</summary>
    public void SendEquipList() =>
        PackNormalKvpAndSend(MessageID.new_equip_list_req, new JsonMap { ["type"] = 0 }, C2SMessageType.ActiveWait);

    public void SendWearSkin(long heroid, long skin) => PackNormalKvpAndSend(
        MessageID.common_change_hero_skin_req, new JsonMap { ["arg1"] = (int)heroid, ["arg2"] = (int)skin },
        C2SMessageType.ActiveWait);

    /// <summary>Buys what the mall offers as an outfit, and puts it on.</summary>
    public void SendBuySkin(long heroid, string painting, int commodity) => PackNormalKvpAndSend(
        MessageID.common_buy_and_use_hero_skin_req,
        new JsonMap { ["arg1"] = (int)heroid, ["arg2"] = painting, ["arg3"] = 8, ["arg4"] = commodity },
            C2SMessageType.ActiveWait);

    /// <summary>The attributes that an outfit's page tells.</summary>
    public void SendBaseAttributes(long heroid) => PackNormalKvpAndSend(
        MessageID.single_hero_base_attr_req, new JsonMap { ["heroId"] = heroid }, C2SMessageType.ActiveWait);

    /// <summary>The runes that a hero wears.</summary>
    public void SendGetCurrentAlreadyAssembleInscriptionList(long heroid, int types, C2SMessageType type) => PackNormalKvpAndSend(
        MessageID.runes_equipped_list_req, new JsonMap { ["arg1"] = heroid, ["arg2"] = types }, C2SMessageType.ActiveWait);
}

public sealed partial class ClientSendDataMgr
{
    public CHeroSend GetHeroSend() => Of<CHeroSend>();
}
