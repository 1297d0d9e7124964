/*
 * Takes in messages with new totals and spreads them to where they are kept. UpdateMoneyInfo reads
 * the flags and the key of the player concerned, then passes guild news to a known player's record
 * and money, energy, experience and VIP news to the player's own data. The flags say what a
 * message has news of, and the enum is shared with the handlers for walking and health.
 */
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>What a message about a player has news of.</summary>
[Flags]
public enum UpdatePlayerInfoType
{
    /// <summary>
    /// The server's number is cast straight to these bits, so their places must not shift; 22 is
    /// left free. A value of 68, for example, is Gold (4) and Hp (64).
    /// </summary>
    None = 0, Position = 1, Orientation = 1 << 1, Gold = 1 << 2, Diamond = 1 << 3, Exp = 1 << 4, RedPoint = 1 << 5, Hp = 1 << 6,
    Title = 1 << 7, Vitality = 1 << 8, PvpCoin = 1 << 9, ArenaCoin = 1 << 10, PveCoin = 1 << 11, RewardCoin = 1 << 12,
    UnionId = 1 << 13, UnionName = 1 << 14, Pet = 1 << 15, Mount = 1 << 16, heroId = 1 << 17, HeroSkinId = 1 << 18,
    Society = 1 << 19, Runemark = 1 << 20, ticket = 1 << 21, throneCion = 1 << 23, Vip = 1 << 24,
}

// New totals of what players own and are.
public sealed partial class WalkHandle
{
    /// <summary>
    /// A new currency needs just a row here. Keys have their meaning within this message: "tk" is a
    /// sum here, but in the message of a fall it is who fell.
    /// </summary>
    private static readonly (UpdatePlayerInfoType Flag, string Key, MoneyType Money)[] Currencies =
    [
        (UpdatePlayerInfoType.Runemark, "rnmk", MoneyType.Rnmk),
        (UpdatePlayerInfoType.Gold, "gd", MoneyType.Gold),
        (UpdatePlayerInfoType.Diamond, "dd", MoneyType.Diamond),
        (UpdatePlayerInfoType.PvpCoin, "ppc", MoneyType.PVPcoin),
        (UpdatePlayerInfoType.ArenaCoin, "ac", MoneyType.AreanCoin),
        (UpdatePlayerInfoType.PveCoin, "pec", MoneyType.PVEcion),
        (UpdatePlayerInfoType.Society, "ucn", MoneyType.SocietyCoin),
        (UpdatePlayerInfoType.RewardCoin, "rc", MoneyType.RewardCoin),
        (UpdatePlayerInfoType.ticket, "tk", MoneyType.Coupons),
        (UpdatePlayerInfoType.throneCion, "throneCoin", MoneyType.ThroneCoin),
    ];

    private static bool UpdateMoneyInfo(CReadPacket packet)
    {
        if (packet.data is not { } told)
            return false;
        var flags = (UpdatePlayerInfoType)AscertainUtil.TryGetLong(told, "fg", 0);
        var key = AscertainUtil.TryGetLong(told, "ky", 0);
        if (flags.HasFlag(UpdatePlayerInfoType.RedPoint))
        {
            // Red points are taken without regard to the key. A missing map gives no turns, and an
            // empty list of children is passed on as null.
            foreach (var (point, children) in told.GetValueOrDefault("rd") as JsonMap ?? [])
            {
                RedPointManager.Instance.AddRPointToDic(
                    (EnumRedPoint)FerrowUtil.StringToInt(point), children is int[] { Length: > 0 } ids ? [.. ids] : null, null);
            }
        }

        if (playerData.GetInstance().NearRIarr.TryGetValue(key, out var near))
            UpdateGuild(near, flags, told);
        if (key == playerData.GetInstance().selfData.keyId)
            UpdateOwn(playerData.GetInstance(), flags, told);
        return true;
    }

    private static void UpdateGuild(RoleInfo role, UpdatePlayerInfoType flags, JsonMap told)
    {
        if (flags.HasFlag(UpdatePlayerInfoType.UnionId))
            role.unionId = AscertainUtil.TryGetUint(told, "unId", 0);
        if (flags.HasFlag(UpdatePlayerInfoType.UnionName))
        {
            role.unionName = AscertainUtil.TryGetString(told, "unNm", "");
            // The record keeps the new name even when no unit stands there to show it. An empty
            // name takes the guild's line off the label.
            if (role.accID != 0 && role.RoleObj.Alive()?.GetComponent<OtherPlayer>() is { } player)
                player.RefreshSocietyName(role.unionName);
        }
    }

    private static void UpdateOwn(playerData player, UpdatePlayerInfoType flags, JsonMap told)
    {
        foreach (var (flag, key, money) in Currencies)
        {
            // Without the key the total would be read as 0 and the player would seem to have lost
            // it all.
            if (flags.HasFlag(flag) && told.ContainsKey(key))
                player.RoleMoneyHadler(money, AscertainUtil.TryGetLong(told, key, 0));
        }

        if (flags.HasFlag(UpdatePlayerInfoType.Vitality) && told.ContainsKey("vt"))
        {
            player.baginfo.strength = AscertainUtil.TryGetInt(told, "vt", 0);
            if (told.ContainsKey("mtwt"))
                player.actionData.energyRecoverEndTime = AscertainUtil.TryGetLong(told, "mtwt", 0);
            // It is given no values, so energy and end time are stored before it. Without "mtwt"
            // the former end time stays.
            player.InitActionData();
            player.ActionPointHandler(ActionPointType.Energy, player.baginfo.strength);
        }

        if (flags.HasFlag(UpdatePlayerInfoType.Exp))
        {
            // What is missing falls back to the present value: at level 12, a message with just
            // "ep" 450 passes on 12 and 450. The VIP news below works alike.
            player.RoleLvAndExpHandler(AscertainUtil.TryGetInt(told, "plv", player.selfData.level),
                AscertainUtil.TryGetInt(told, "ep", player.selfData.exprience));
        }

        if (flags.HasFlag(UpdatePlayerInfoType.Vip))
        {
            player.RoleVipLevelAndVipExp(AscertainUtil.TryGetInt(told, "vip_level", player.selfData.vip),
                AscertainUtil.TryGetInt(told, "vip_exp", player.selfData.vExps));
        }
    }
}
