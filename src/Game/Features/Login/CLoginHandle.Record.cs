/*
 * Copies the server's record of the player into the game's shared state, for a login as well as
 * for a new role. HandleLoginOrCreatPacketData turns away refused or empty answers, then runs the
 * Take methods, and only afterwards saves, prepares the chat and signs in with the publisher. The
 * Take methods write into objects that live on between logins, so a key that is missing from the
 * packet either keeps the old value or sets a fallback, depending on the field. Line-ups and
 * counts arrive as nested maps and are read entry by entry.
 */
using System.Globalization;
using Harbour.Engine;

namespace Harbour.Game;

// Who the player is: the record that comes with the login and with a new role.
public sealed partial class CLoginHandle
{
    private const string FormationKey = "formation_type";

    private static bool HandleLoginOrCreatPacketData(CReadPacket packet)
    {
        // IsRefused comes first, so that the server's reason is shown before the login panels are
        // freed for another try.
        if (IsRefused(packet) || packet.data is not { } data)
        {
            LetTryAgain();
            return false;
        }

        // The readers have to run before the calls below them; the sign-in, for one, reads
        // selfData, which TakeRole fills.
        TakeRole(packet);
        TakeProperty(packet);
        TakeRecharges(packet);
        TakeFollowers(packet);
        TakeTeams(data);
        Game.SetRecordValue();
        Oremond.serverMgr.GetInstance().saveData();
        FriendFileTool.Instance.InitFriendChatInfo();
        ChatSerializeDataManager.Instance.GetData("chat");
        if (SDKMgr.Instance.Alive() is { } publisher)
            publisher.OnProfileSignIn(playerData.GetInstance().selfData.playerIdStr);
        return true;
    }

    private static void TakeRole(CReadPacket packet)
    {
        var role = playerData.GetInstance().selfData;
        role.login_key = packet.GetLong("login_key");
        role.playerId = packet.GetUint32("playerId");
        // Has to follow the line above, as the setting is looked up by the player's id.
        GameLibrary.autoMode = Oremond.serverMgr.GetInstance().GetAuto(role.playerId);
        role.accountId = packet.GetLong("account");
        role.playeName = packet.GetString("name");
        role.level = packet.GetInt("level");
        role.maxLevel = packet.GetInt("maxLevel");
        // Arrives with a fraction and is kept whole. MathF.Round takes halves to the even
        // neighbour: 2.5 becomes 2 and 3.5 becomes 4.
        role.FightLv = (int)MathF.Round(AscertainUtil.TryGetFloat(packet.data, "topFC", 0));
        role.heroId = packet.GetUint32("heroId");
        // Hero 0 leaves mainPlayer as it was.
        if (role.heroId != 0)
            GameLibrary.mainPlayer = role.heroId;
        role.playerSkinId = packet.GetLong("heroSkinId");
        role.changeCount = packet.GetInt("changeName");
        playerData.GetInstance().iconFrameData.iconFrame_id = AscertainUtil.TryGetLong(packet.data, "frame", 0);
        role.exprience = packet.GetInt("exps");
        role.maxExprience = packet.GetInt("maxExps");
        // A pool below zero counts as empty: -5 becomes 0.
        role.expPool = Math.Max(0, packet.GetLong("expsPool"));
        role.keyId = packet.GetUint32("ky");
        if (Has(packet, "achievementLevel"))
            UIAchieveData.jindu_level = packet.GetInt("achievementLevel");
        Auxiliary.SetServerTime(packet.GetDouble("sysTime"));
    }

    private static void TakeProperty(CReadPacket packet)
    {
        var bag = playerData.GetInstance().baginfo;
        bag.strength = packet.GetInt("thew");
        bag.gold = packet.GetUint32("gold");
        bag.diamond = packet.GetUint32("diamond");
        bag.areanCoin = packet.GetUint32("arenaCoin");
        bag.pveCoin = packet.GetUint32("pveCoin");
        bag.pvpCoin = packet.GetUint32("pvpCoin");
        bag.throneCoin = packet.GetInt("throneCoin");
        bag.rnmk = packet.GetLong("runemark");
        bag.rewardCoin = packet.GetUint32("rewardCoin");
        // An amount that the packet doesn't name stays as it was, here and for the coupons.
        if (Has(packet, "unionCoin"))
            bag.societyCoin = packet.GetUint32("unionCoin");
        if (Has(packet, "ticket"))
            bag.coupons = packet.GetLong("ticket");
        var energy = playerData.GetInstance().actionData;
        // The same number is kept in two places, so whoever changes one has to change the other.
        bag.todayBuyStrengthCount = energy.energyBuyTimes = packet.GetInt("buyThew");
        energy.energyRecoverEndTime = packet.GetLong("maxThewTime");
    }

    private static void TakeRecharges(CReadPacket packet)
    {
        var role = playerData.GetInstance().selfData;
        if (Has(packet, "vip"))
            role.vip = packet.GetInt("vip");
        if (Has(packet, "vExps"))
            role.vExps = packet.GetInt("vExps");
        if (Has(packet, "month_expire_time"))
            role.monthCard = packet.GetInt("month_expire_time");
        if (Has(packet, "continueRecharge"))
            role.continueRecharge = packet.GetInt("continueRecharge");
        // Unlike the four values above, these two don't keep what was there: without their key
        // they go back to -1 and 0.
        role.foreverCard = Has(packet, "foreverCard") ? packet.GetInt("foreverCard") : -1;
        role.fRecharge = Has(packet, "fRecharge") ? packet.GetInt("fRecharge") : 0;
        TakeCounts(packet, "rechargeList", role.chargeItemInfo);
        TakeCounts(packet, "vipGiftBox", role.hasReceiveVIPReward);
    }

    private static void TakeFollowers(CReadPacket packet)
    {
        var guild = SocietyManager.Single();
        guild.mySocityID = packet.GetLong("unionId");
        guild.societyName = packet.GetString("unionName");
        var position = (SocietyStatus)packet.GetInt("unionPosition");
        // A position that the enum doesn't know becomes Null instead of an undefined value.
        guild.societyStatus = Enum.IsDefined(position) ? position : SocietyStatus.Null;
        // Takes both an id and a name: id 7 with an empty name doesn't count as joined.
        // PlayerDataManager holds a copy of the answer, set right after.
        guild.isJoinSociety = guild.mySocityID != 0 && guild.societyName.Length > 0;
        PlayerDataManager.Single().isHaveSociety = guild.isJoinSociety;

        var mounts = MountAndPetNodeData.Instance;
        mounts.currentMountID = packet.GetLong("defMountsId");
        mounts.goMountID = packet.GetLong("mountsId");
        mounts.godefPetID = packet.GetLong("petId");
        PetModel.Instance.mainPetName = packet.GetString("PetNameVal");
        PetModel.Instance.mainPetID = packet.GetLong("PetIdVal");
    }

    /// <summary>Some line-ups begin as the main one. Of the main one only the first hero goes on.</summary>
    private static void TakeTeams(JsonMap data)
    {
        TakeTeam(data, "fightHero", Global.minifightHero);
        TakeTeam(data, "adFightHero", Global.ArenaDefenTeamInfo);
        TakeTeam(data, "arenaFightHero", Global.ArenaChallengeTeamInfo);
        TakeTeam(data, "ed1FightHero", Global.ed1FightHero);
        TakeTeam(data, "ed2FightHero", Global.ed2FightHero);
        TakeTeam(data, "ed3FightHero", Global.ed3FightHero);
        TakeTeam(data, "ed4FightHero", Global.ed4FightHero);
        TakeTeam(data, "ed5FightHero", Global.ed5FightHero);
        // The main line-up steps in only when the throne's key is missing altogether. A key that
        // is there but empty changes nothing. The expedition below works alike.
        TakeTeam(data, data.ContainsKey("throneFightHero") ? "throneFightHero" : "fightHero", Global.throneFightHero);
        TakeTeam(data, "miniFightHero", Global.fightHero);
        TakeTeam(data, data.ContainsKey("expeditionFightHero") ? "expeditionFightHero" : "fightHero", Global.expeditionFightHero);
    }

    /// <summary>Heroes by their place from 1. Places that aren't named keep theirs.</summary>
    private static void TakeTeam(JsonMap data, string key, int[] team)
    {
        foreach (var (place, hero) in Places(data, key))
        {
            // Place 1 goes to index 0. Places below 1 or beyond the array are passed over: with
            // six places, "7" is ignored. A hero of 0 is written like any other and so empties the
            // place.
            if (place > 0 && place <= team.Length)
                team[place - 1] = (int)hero;
        }
    }

    private static void TakeTeam(JsonMap data, string key, TeamInfo team)
    {
        if (data.GetValueOrDefault(key) is not JsonMap seats)
            return;
        // The formation has to be known before anybody is seated, because it decides the index of
        // each place. Without the key the team's earlier formation is used; with 0 or an unknown
        // one nobody is seated.
        if (seats.ContainsKey(FormationKey))
            team.formationId = AscertainUtil.TryGetLong(seats, FormationKey, 0);
        if (team.formationId == 0 || FormationModule.GetFormationTypeData(team.formationId) is not { } formation)
            return;
        foreach (var (place, hero) in Places(data, key))
            team.SetStandInfo(FormationUtil.GetFormationIndex(formation, place - 1), hero);
    }

    private static IEnumerable<(int Place, long Hero)> Places(JsonMap data, string key)
    {
        foreach (var (place, hero) in data.GetValueOrDefault(key) as JsonMap ?? [])
        {
            // The formation's key lies in the same map as the seats and drops out here, since it
            // isn't a number. An entry "3": 1001 comes out as (3, 1001).
            if (int.TryParse(place, CultureInfo.InvariantCulture, out var number) && Json.TryNumber<long>(hero, out var id))
                yield return (number, id);
        }
    }

    internal static void TakeCounts(CReadPacket packet, string key, OrderedDictionary<string, int> counts)
    {
        // Cleared first, so names that the packet no longer lists disappear, and a missing list
        // leaves the counts empty. A value that isn't a number keeps its name with 0.
        counts.Clear();
        foreach (var (name, value) in packet.data?.GetValueOrDefault(key) as JsonMap ?? [])
            counts[name] = Json.TryNumber<int>(value, out var count) ? count : 0;
    }

    /// <summary>
    /// Asks only whether the key is there, whatever its value; a packet without data has none.
    /// </summary>
    private static bool Has(CReadPacket packet, string key) => packet.data?.ContainsKey(key) == true;
}
