/*
 * Handles the server's messages about the guild's shared activities: the guest boss, envelopes,
 * drinks and the tree. RegistActivities ties each message to its handler. The handlers read the
 * packet through Parts and Int, which turn missing data into empty lists and zeros, and store the
 * result in SocietyManager, SocietyDrinks, SocietyTree or directly in an open panel. Answers to
 * requests go through Succeeded first, and a refused one leaves the stored state alone; the notice
 * of a new envelope skips that test.
 */
using Harbour.Engine;

namespace Harbour.Game;

// What the guild does together: envelopes, the tree, drinks, and the guest.
public sealed partial class CSocietyHandle
{
    private const int HandedOut = 102390, OtherFruit = 102464, SameFruit = 102465;

    private static SocietyTree Tree => SocietyTree.Single();

    private static SocietyDrinks Drinks => SocietyDrinks.Single();

    private void RegistActivities()
    {
        RegistHandle(MessageID.union_boss_info_response, ToSocietyUIBossResult);
        RegistHandle(MessageID.union_send_redpacket_ret, static packet => Tell(packet, HandedOut));
        RegistHandle(MessageID.union_query_redpacket_list_ret, RedPackPageResult);
        // Succeeded stands alone as the handler where nothing in the answer has to be stored.
        RegistHandle(MessageID.union_get_redpacket_ret, Succeeded);
        RegistHandle(MessageID.union_query_redpacket_info_ret, GetRedPackPageInfoResult);
        RegistHandle(MessageID.union_redpacket_notify, GetNewRedPackNotify);
        RegistHandle(MessageID.union_my_redpacket_info_ret, GetSendRedPackInfo);
        RegistHandle(MessageID.union_alcohol_list_ret, WineListResult);
        RegistHandle(MessageID.union_alcohol_use_ret, UseWineResult);
        RegistHandle(MessageID.union_query_tree_list_ret, TreeListResult);
        RegistHandle(MessageID.union_tree_refresh_ret, RefreshFrultResult);
        RegistHandle(MessageID.union_tree_get_ret, Succeeded);
    }

    /// <summary>
    /// Gives an empty sequence when the packet has no data, the key is missing or its value is no
    /// array, and skips entries that are not maps. Callers can therefore loop over it without
    /// checks.
    /// </summary>
    private static IEnumerable<JsonMap> Parts(CReadPacket packet, string key) =>
        (packet.data?.GetValueOrDefault(key) as Array)?.OfType<JsonMap>() ?? [];

    private static int Int(JsonMap? values, string key) => AscertainUtil.TryGetInt(values, key, 0);

    // ---- The guest ----

    private static bool ToSocietyUIBossResult(CReadPacket packet)
    {
        if (!Succeeded(packet))
            return false;
        var (data, guest) = (packet.data!, Guild.SocietyBossData);
        // The guest's own fields fall back to their present values, so a message that carries only
        // curhp changes the health and keeps state, level and maxhp. The two counts further down
        // fall back to zero instead.
        guest.state = AscertainUtil.TryGetInt(data, "state", guest.state);
        guest.bossid = AscertainUtil.TryGetLong(data, "bossid", guest.bossid);
        guest.level = AscertainUtil.TryGetInt(data, "level", guest.level);
        guest.maxhp = AscertainUtil.TryGetDouble(data, "maxhp", guest.maxhp);
        guest.curhp = AscertainUtil.TryGetDouble(data, "curhp", guest.curhp);
        (Guild.Societycount, Guild.Societymaxcount) = (Int(data, "count"), Int(data, "maxcount"));

        // A list of nobody is left out of the message.
        Guild.SocietyBossDps = CEmptyHandle.ReadRanks(data);
        return true;
    }

    // ---- Envelopes ----

    private static bool RedPackPageResult(CReadPacket packet)
    {
        if (!Succeeded(packet))
            return false;
        // The envelopes live in the panel itself, so without a panel there is nowhere to put them
        // and the packet counts as handled.
        if (UISocietyRedPackPanel.Instance is not { } panel)
            return true;
        panel.type = Int(packet.data, "type");
        panel.RedPacks =
        [
            .. Parts(packet, "list").Select(static row => new RedPack
            {
                id = Int(row, "id"), redPackstate = (CollectState)Int(row, "state"), DissapearTime = Int(row, "remainTime"),
                curCount = Int(row, "getCount"), byname = AscertainUtil.TryGetString(row, "name", ""), tId = Int(row, "tId"),
            }),
        ];
        return true;
    }

    /// <summary>Both the envelopes' panel and the chat bar can show what was in one.</summary>
    private static bool GetRedPackPageInfoResult(CReadPacket packet)
    {
        if (!Succeeded(packet))
            return false;
        var info = new RedPackInfo { id = Int(packet.data, "id"), tId = Int(packet.data, "tId"),
            getnum = Int(packet.data, "getnum") };
        // The index is the taker's place in the server's list, counted from zero.
        info.infos.AddRange(Parts(packet, "list").Select(static (taker, place) => new GetRedPackPeopleInfo
        {
            playerid = AscertainUtil.TryGetLong(taker, "playerId", 0), getTime = AscertainUtil.TryGetLong(taker, "getTime", 0),
            name = AscertainUtil.TryGetString(taker, "name", ""), getnum = Int(taker, "getnum"), index = place,
        }));
        // Once its contents are shown, the envelope no longer belongs among the ids that
        // GetNewRedPackNotify collected.
        Guild.RedPackIdList.Remove(info.id);
        if (UISocietyRedPackPanel.Instance is { } panel)
            panel.redpackinfo = info;
        if (UIChat.Instance.Alive() is { } chat)
            chat.redpackinfo = info;
        return true;
    }

    private static bool GetNewRedPackNotify(CReadPacket packet)
    {
        // The pattern with var always matches and only names the id; the real test is Contains,
        // which keeps an id that is announced twice from being listed twice.
        if (Int(packet.data, "id") is var id && !Guild.RedPackIdList.Contains(id))
            Guild.RedPackIdList.Add(id);
        return true;
    }

    private static bool GetSendRedPackInfo(CReadPacket packet)
    {
        if (!Succeeded(packet))
            return false;
        foreach (var row in Parts(packet, "list"))
        {
            // Rows are matched to the panel's kinds by tid against sendid. A kind that no row
            // names keeps its old count, and without a panel the loop has nothing to run over.
            foreach (var kind in UISocietyRedPackPanel.Instance?.SendPacks.Where(kind => kind.sendid == Int(row, "tid")) ?? [])
                kind.sendcount = Int(row, "count");
        }

        return true;
    }

    // ---- Drinks ----

    private static bool WineListResult(CReadPacket packet)
    {
        if (!Succeeded(packet))
            return false;
        var shelf = Parts(packet, "data").ToArray();
        Drinks.alcoholList = [.. shelf.Select(static row => Int(row, "alcohol_id"))];
        // Emptied before the loop, so that a list in which nothing is running also ends the drink
        // known from before. Only rows with an expire above zero are taken as running.
        Drinks.winenode = null;
        foreach (var row in shelf.Where(static row => Int(row, "expire") > 0))
            Drinks.Take(Int(row, "alcohol_id"), Int(row, "expire"));
        Drinks.DrinkCount = Int(packet.data, "alcohol_count");
        // Comes last because UIWinePanel builds its shelf from alcoholList as it opens, and
        // because winenode, passed along here, is settled only after the loop.
        CityWays.OpenBeside(UIPanelID.UIWinePanel, Drinks.winenode);
        return true;
    }

    private static bool UseWineResult(CReadPacket packet)
    {
        if (!Succeeded(packet))
            return false;
        // An answer with no drink in it, or an empty one, leaves the running drink as it is; the
        // count below is still updated.
        if (packet.data!.GetValueOrDefault("alcohol") is JsonMap { Count: > 0 } drink)
            Drinks.Take(Int(drink, "alcohol_id"), AscertainUtil.TryGetLong(drink, "expires", 0));
        Drinks.DrinkCount = Int(packet.data, "alcohol_count");
        return true;
    }

    // ---- The tree ----

    private static bool TreeListResult(CReadPacket packet)
    {
        if (!Succeeded(packet))
            return false;
        // The whole list is replaced, so fruit objects held from an earlier answer are no longer
        // the ones that RefreshFrultResult changes.
        Tree.FrultClassList = [.. Parts(packet, "list")
            .Select(static row => new TreeFrultClass(Int(row, "id"), Int(row, "type"), Int(row, "remaintime")))];
        (Tree.Given, Tree.Wanted) = (Int(packet.data, "given"), Int(packet.data, "wanted"));
        Tree.Givers = [.. Parts(packet, "givers")
            .Select(static giver => (AscertainUtil.TryGetString(giver, "name", ""), Int(giver, "count")))];
        ReadSwaps(packet);
        return true;
    }

    private static bool RefreshFrultResult(CReadPacket packet)
    {
        if (!Succeeded(packet))
            return false;
        // Looks the fruit up by the id in the answer. If the list has no such fruit there is no
        // tip, but the swap counts are still read.
        if (Tree.FrultClassList.Find(fruit => fruit.index == Int(packet.data, "id")) is { } swapped)
        {
            var rarity = Int(packet.data, "type");
            // Has to compare before the new rarity is stored, or the two would always be equal. A
            // fruit going from 2 to 2 gives SameFruit, from 2 to 3 OtherFruit.
            Tip(swapped.rarity == rarity ? SameFruit : OtherFruit);
            swapped.rarity = rarity;
        }

        ReadSwaps(packet);
        return true;
    }

    /// <summary>
    /// Both the full list and a single swap carry these counts; one that is missing is stored as
    /// zero.
    /// </summary>
    private static void ReadSwaps(CReadPacket packet) =>
        (Tree._freerefreshCount, Tree._diamondrefreshCount) = (Int(packet.data, "freecout"), Int(packet.data, "diamondcount"));
}
