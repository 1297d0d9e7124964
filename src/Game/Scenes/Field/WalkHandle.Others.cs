/*
 * Handles the server's messages about who enters, leaves, moves, strikes, falls and stands up on a
 * shared map. A handler reads short keys from its packet and passes the news to CreatePeople,
 * naming the unit by its key. NearRIarr is the shared record: AddOtherPlayerHandle puts a RoleInfo
 * there, and OtherPlayerWalkHandle changes those it finds, so news of somebody not yet added is
 * dropped. PlaceOf turns the places in messages into places in the world. The player's own fall,
 * the rising of units and the dropping of coins are carried out here directly.
 */
using System.Numerics;
using BattleCore;
using Harbour.Engine;

namespace Harbour.Game;

// Who comes and goes on the shared maps, and what they do to each other.
public sealed partial class WalkHandle
{
    /// <summary>While the game knows more than so many it hears of nobody else.</summary>
    private const int MostNear = 20;
    private const float CoinValue = 10;
    private const int MostCoins = 8;
    private const float CoinSeconds = 1.2f;

    private static long OwnKey => playerData.GetInstance().selfData.keyId;

    /// <summary>
    /// The number of known people is looked at once, before the loop: with 20 known a message is
    /// still taken whole, with 21 it is turned away.
    /// </summary>
    private static bool AddOtherPlayerHandle(CReadPacket packet)
    {
        var near = playerData.GetInstance().NearRIarr;
        if (near.Count > MostNear || !GameLibrary.CheckSceneNeedSync()
            || Json.Values(packet.data?.GetValueOrDefault("al")) is not { } told)
            return false;
        foreach (var entry in told.OfType<JsonMap>())
        {
            var role = CreateRoleInfo(entry);
            // A key that is known already is refused, so a repeated entry neither replaces the
            // record nor makes a second unit.
            if (near.TryAdd(role.keyID, role))
                CreatePeople.Instance.CreatOtherObject(role);
        }

        return true;
    }

    /// <summary>
    /// What the message leaves out gets the value given last, such as level 1 or an empty guild
    /// name, which OtherPlayer then leaves off the label.
    /// </summary>
    private static RoleInfo CreateRoleInfo(JsonMap entry)
    {
        var map = AscertainUtil.TryGetInt(entry, "si", 0);
        var place = PlaceOf(entry, map);
        return new RoleInfo
        {
            mapID = (uint)map,
            keyID = AscertainUtil.TryGetUint(entry, "ky", 0),
            accID = AscertainUtil.TryGetUint(entry, "ai", 0),
            playID = AscertainUtil.TryGetUint(entry, "pi", 0),
            roleID = AscertainUtil.TryGetUint(entry, "ri", 0),
            typeid = AscertainUtil.TryGetUint(entry, "td", 0),
            type = AscertainUtil.TryGetUint(entry, "tp", 0),
            skinId = AscertainUtil.TryGetUint(entry, "skinid", 0),
            areaId = AscertainUtil.TryGetUint(entry, "areaId", 0),
            rc = AscertainUtil.TryGetInt(entry, "rc", 0),
            name = AscertainUtil.TryGetString(entry, "nm", ""),
            hp = AscertainUtil.TryGetInt(entry, "hp", 0),
            maxHp = AscertainUtil.TryGetInt(entry, "mh", 0),
            level = AscertainUtil.TryGetInt(entry, "lv", 1),
            unionId = AscertainUtil.TryGetUint(entry, "unId", 0),
            unionName = AscertainUtil.TryGetString(entry, "unNm", ""),
            petid = AscertainUtil.TryGetLong(entry, "pt", 0),
            petName = AscertainUtil.TryGetString(entry, "pt_name", ""),
            mount = AscertainUtil.TryGetLong(entry, "mt", 0),
            posX = place.X, posY = place.Y, posZ = place.Z,
        };
    }

    /// <summary>Places in messages count from the map's corner.</summary>
    private static Vector3 PlaceOf(JsonMap told, int map)
    {
        // A map without a row shifts nothing. With an Xmin of -50, a px of 62.5 becomes 12.5; the
        // height is taken as it is.
        var row = Tables.Row<MapInfoNode>(map);
        return new Vector3(
            AscertainUtil.TryGetFloat(told, "px", 0) + (row?.Xmin ?? 0), AscertainUtil.TryGetFloat(told, "py", 0),
            AscertainUtil.TryGetFloat(told, "pz", 0) + (row?.Zmin ?? 0));
    }

    private static bool DeleteOtherPlayerHandle(CReadPacket packet)
    {
        if (Json.Values(packet.data?.GetValueOrDefault("dl")) is not { } keys)
            return false;
        foreach (var key in keys)
            CreatePeople.Instance.DeleteOtherObject(FerrowUtil.StringToLong(Json.TextOf(key)));
        return true;
    }

    /// <summary>Somebody walks, turns, or has lost or won health.</summary>
    private static bool ScenceMapWalkHandle(CReadPacket packet)
    {
        if (packet.data is not { } told)
            return false;
        var flags = (UpdatePlayerInfoType)AscertainUtil.TryGetLong(told, "fg", 0);
        var key = AscertainUtil.TryGetLong(told, "ky", 0);
        // The player's own hero isn't moved by this message. Health and speech below have no such
        // exception.
        if (flags.HasFlag(UpdatePlayerInfoType.Position) && key != OwnKey)
            CreatePeople.Instance.MoveOtherObject(key, PlaceOf(told, AscertainUtil.TryGetInt(told, "si", 0)));
        // The flag alone isn't enough: without the second test a missing number would be read as 0
        // health.
        if (flags.HasFlag(UpdatePlayerInfoType.Hp) && told.ContainsKey("hp"))
            CreatePeople.Instance.ChangeOtherHp(key, AscertainUtil.TryGetInt(told, "hp", 0));
        // Speech has no flag of its own; a text that isn't empty is the sign.
        if (AscertainUtil.TryGetString(told, "say", "") is { Length: > 0 } words)
            CreatePeople.Instance.Speak(key, words);
        return true;
    }

    /// <summary>What other players do and wear.</summary>
    private static bool OtherPlayerWalkHandle(CReadPacket packet)
    {
        if (packet.data is not { } told)
            return false;
        // Where others aren't shown, the message still counts as dealt with, unlike one without
        // data.
        if (!GameLibrary.CheckSceneNeedSync())
            return true;
        foreach (var entry in (Json.Values(told.GetValueOrDefault("list")) ?? []).OfType<JsonMap>())
        {
            var key = AscertainUtil.TryGetLong(entry, "ky", 0);
            if (key != OwnKey && playerData.GetInstance().NearRIarr.GetValueOrDefault(key) is { } role)
                UpdatePlayer(role, (UpdatePlayerInfoType)AscertainUtil.TryGetLong(entry, "fg", 0), entry);
        }

        return true;
    }

    /// <summary>
    /// Changes the kept record first and then tells the unit, step by step as the flags say.
    /// Several calls hand over just the key or the role, so the new values must be in the record
    /// before them.
    /// </summary>
    private static void UpdatePlayer(RoleInfo role, UpdatePlayerInfoType news, JsonMap told)
    {
        var people = CreatePeople.Instance;
        if (news.HasFlag(UpdatePlayerInfoType.Position))
        {
            var place = PlaceOf(told, AscertainUtil.TryGetInt(told, "si", 0));
            (role.posX, role.posY, role.posZ) = (place.X, place.Y, place.Z);
            people.MoveOtherObject(role.keyID, place);
        }

        // The old pair is kept for comparison, so a change of both hero and skin rebuilds the unit
        // once, and news that repeats the same pair doesn't rebuild it. A missing hero keeps the
        // old one; a missing skin becomes 0.
        var (hero, skin) = (role.roleID, role.skinId);
        if (news.HasFlag(UpdatePlayerInfoType.heroId))
            role.roleID = AscertainUtil.TryGetUint(told, "ri", role.roleID);
        if (news.HasFlag(UpdatePlayerInfoType.HeroSkinId))
            role.skinId = AscertainUtil.TryGetLong(told, "rsi", 0);
        if ((hero, skin) != (role.roleID, role.skinId))
            people.Rebuild(role);
        if (news.HasFlag(UpdatePlayerInfoType.Pet))
        {
            (role.petid, role.petName) = (AscertainUtil.TryGetLong(told, "pt", 0),
                AscertainUtil.TryGetString(told, "pt_name", ""));
            people.UpdateOtherPlayerInfo(role.keyID, UpdatePlayerInfoType.Pet);
        }

        if (news.HasFlag(UpdatePlayerInfoType.Mount))
        {
            role.mount = AscertainUtil.TryGetLong(told, "mt", 0);
            people.UpdateOtherPlayerInfo(role.keyID, UpdatePlayerInfoType.Mount);
        }

        if (news.HasFlag(UpdatePlayerInfoType.Orientation))
        {
            (role.orientX, role.orientY, role.orientZ) =
                (AscertainUtil.TryGetFloat(told, "ox", 0), AscertainUtil.TryGetFloat(told, "oy", 0),
                    AscertainUtil.TryGetFloat(told, "oz", 0));
            people.SetOtherPlayerOrientation(role.keyID, new Vector3(role.orientX, role.orientY, role.orientZ));
        }

        if (news.HasFlag(UpdatePlayerInfoType.Hp) && told.ContainsKey("hp"))
            people.ChangeOtherHp(role.keyID, AscertainUtil.TryGetInt(told, "hp", 0));
    }

    /// <summary>A blow has left so much health.</summary>
    private static bool HpHandle(CReadPacket packet)
    {
        CreatePeople.Instance.ChangeOtherHp(packet.GetLong("tk"), packet.GetInt("hp"));
        return true;
    }

    /// <summary>
    /// A key of 0 means the player, as their own key does. Somebody else's fall ends at the first
    /// branch.
    /// </summary>
    private static bool DeadHandle(CReadPacket packet)
    {
        var fallen = packet.GetLong("tk");
        if (fallen != 0 && fallen != OwnKey)
        {
            CreatePeople.Instance.OtherObjectDead(fallen);
            return true;
        }

        // The countdown belongs to the open country; in a major scene, or while the panel doesn't
        // exist, the hero falls without it.
        if (!GameLibrary.IsMajorScene() && UIDeadToReborn.GetInstance() is { } waiting)
            waiting.show();
        if (CharacterManager.playerCS.Alive() is { } player)
            player.SetDead();
        return true;
    }

    /// <summary>A foe or another player strikes.</summary>
    private static bool MonsterAttackHandle(CReadPacket packet)
    {
        CreatePeople.Instance.MonsterAttack(packet.GetLong("sk"), packet.GetLong("tk"), packet.GetInt("sd"));
        return true;
    }

    /// <summary>Somebody stands again, at the map's camp. No panel hears of it.</summary>
    private static bool ReVive(CReadPacket packet)
    {
        // A ret above 0, or a key that no unit has, leaves everything as it was.
        if (packet.data is not { } told || packet.GetInt("ret") > 0
            || CharacterManager.UnitOf(packet.GetLong("tk")) is not { pm: { } motion } unit)
            return false;
        // Navigation is off while the unit jumps to the camp, as in SceneField.CreateWanderer, and
        // starts again from the new place.
        motion.nav.Enabled = false;
        unit.Object.Position = CreatePeople.OnGround(PlaceOf(told, playerData.GetInstance().selfData.mapID));
        motion.nav.Enabled = true;
        // First the full health, then what the unit has now, so that it may stand up with less
        // than its full health.
        unit.SetBorn(packet.GetInt("mh"));
        unit.SetCurrentHp(packet.GetInt("hp"));
        if (unit.IsMainHero && UIDeadToReborn.GetInstance() is { } waiting)
            waiting.Stand();
        return false;
    }

    /// <summary>The player has calmed a foe: what it leaves behind flies to them, and tasks hear of it.</summary>
    private static bool C_target_zero_blood_push(CReadPacket packet)
    {
        if (packet.data is not { } told)
            return false;
        // Sent before the gold is looked at, so tasks also count a foe that leaves nothing behind.
        MessageController.Instance.Send(
            MessageID.common_mission_killmonster_complete_req, new JsonMap { ["monsterId"] = packet.GetInt("tk") },
            C2SMessageType.Active);
        var gold = AscertainUtil.TryGetInt(told, "gd", 0);
        if (gold <= 0)
            return true;
        // One coin for each 10 gold, but at least 1 and at most 8: 5 gold gives 1 coin, 35 gives
        // 3, and 200 gives 8 worth 25 each.
        var coins = Math.Clamp((int)(gold / CoinValue), 1, MostCoins);
        var place = CreatePeople.OnGround(PlaceOf(told, playerData.GetInstance().selfData.mapID));
        for (var i = 0; i < coins; i++)
        {
            // A direction anywhere round the foe, with a slight rise. The division below is done
            // in fractions, so the shares add up to the whole sum: 35 gold in 3 coins is about
            // 11.67 each.
            var around = Looks.Range(0, MathF.Tau);
            CoinControl.Drop(place, new Vector3(MathF.Sin(around), 0.3f, MathF.Cos(around)), (float)gold / coins, CoinType.Small);
        }

        // One event serves all the coins, late enough for them to be seen first. A static method
        // has no component of its own to wait on, so CreatePeople does the waiting.
        CreatePeople.Instance.CallLater(static () => EventManager.Instance.Trigger(new Event_AutoPickCoin(0, 0)), CoinSeconds);
        return true;
    }
}
