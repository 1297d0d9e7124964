/*
 * Takes the server's answers about the arena and leaves what they say in Global, the player's data
 * and GameLibrary, where panels and the battle scene read it. One answer lists the opponents, the
 * next brings both teams and leads through GoToArena to the court, and the settlement brings the
 * new places and rewards. Places turns the server's numbered heroes into seats for both the list
 * and the fight. KeepDay stores the day's count of fights from either of those answers.
 */
using System.Globalization;
using Harbour.Engine;

namespace Harbour.Game;

// The Gladiators' Stage: whom the player may challenge, the way onto it, and what a fight there has brought.
public sealed partial class CBattleHandle
{
    private const int Ask = 1;
    /// <summary>
    /// Seats on a side. The server numbers them from 1 to 7, arrays from 0 to 6.
    /// </summary>
    public const int Seats = 7;

    /// <summary>
    /// The day's fights come as one text: the day, when the next one may be, how many were bought, how many are left.
    /// </summary>
    private static readonly int[] DayParts = [6, 6, 2, 1];

    private static bool GetQueryArenaListResultHandle(CReadPacket packet)
    {
        if (!Succeeded(packet))
            return true;
        Player.selfData.rank = packet.GetInt("rk");
        if (packet.data?.GetValueOrDefault("item") is not JsonMap cards)
            return false;
        JsonMap[][] opponents = [.. new[] { "1", "2", "3" }.Select(card => Maps(cards, card).ToArray())];
        // True when the first card has nobody on it.
        Global.ArenaRkisOne = opponents[0].Length == 0;
        // Turns cards into groups: group 0 holds the first opponent of each card, group 1 the
        // second. If the cards hold 3, 3 and 2, there are three groups and the last has two
        // opponents. The first card sets how many groups there are.
        Global.arenaHero = [.. opponents[0].Select((_, group) =>
            opponents.Where(card => group < card.Length).Select(card => ReadOpponent(card[group])).ToList())];
        KeepDay(packet.data);
        return true;
    }

    private static ArenaHero ReadOpponent(JsonMap told)
    {
        var opponent = new ArenaHero
        {
            pid = AscertainUtil.TryGetInt(told, "pid", 0), nm = AscertainUtil.TryGetString(told, "nm", ""),
            rk = AscertainUtil.TryGetInt(told, "rk", 0), lvl = AscertainUtil.TryGetInt(told, "lvl", 0),
            fc = AscertainUtil.TryGetInt(told, "fc", 0), formation_type = AscertainUtil.TryGetInt(told, "ft", 0),
        };
        foreach (var (seat, hero) in Places(told.GetValueOrDefault("hl")))
        {
            opponent.herolist[seat] = new HeroData(AscertainUtil.TryGetLong(hero, "id", 0),
                AscertainUtil.TryGetInt(hero, "lvl", 0),
                AscertainUtil.TryGetInt(hero, "gd", 0), AscertainUtil.TryGetInt(hero, "star", 0), false) { fc =
                    AscertainUtil.TryGetInt(hero, "fc", 0) };
        }

        return opponent;
    }

    /// <summary>Heroes by their seat, from 0.</summary>
    internal static IEnumerable<(int Seat, JsonMap Hero)> Places(object? told)
    {
        // Anything but a map counts as empty.
        foreach (var (place, hero) in told as JsonMap ?? [])
        {
            // "1" becomes seat 0 and "7" seat 6. Keys such as "0", "8" or "x" are passed over, and
            // so is a seat whose hero is empty, so callers may index an array of seven without a
            // check.
            if (int.TryParse(place, CultureInfo.InvariantCulture, out var number) && number is >= 1 and <= Seats
                && hero is JsonMap { Count: > 0 } one)
                yield return (number - 1, one);
        }
    }

    /// <summary>The fight may begin: both teams as the server knows them.</summary>
    private static bool GetInitArenaFightResultHandle(CReadPacket packet)
    {
        Global.abattoirBattleType = AbattoirBattleType.Abattoir;
        if (!Succeeded(packet) || packet.data is not { } data)
        {
            Control.HideGUI(false);
            return true;
        }

        // A new array, so seats that the server doesn't name are null and nobody from the last
        // fight remains.
        Global.ArenaEnemy = new HeroData?[Seats];
        foreach (var (seat, hero) in Places(data.GetValueOrDefault("dh")))
            Global.ArenaEnemy[seat] = new HeroData(hero);
        Global.ArenaState = AscertainUtil.TryGetInt(data.GetValueOrDefault("dh") as JsonMap, "formation_type", 1);
        // The opponent picked from the list now gets the team that really fights. The heroes are
        // copied into a collection of their own.
        if (Global.EnemyArenahero is { } opponent)
            (opponent.herolist, opponent.formation_type) = ([.. Global.ArenaEnemy], Global.ArenaState);
        // Emptied first, or a seat left free this time would keep its old hero.
        Array.Clear(Global.arenaFightHero);
        foreach (var (seat, hero) in Places(data.GetValueOrDefault("mh")))
        {
            var id = AscertainUtil.TryGetLong(hero, "id", 0);
            // The player's own record takes the server's values. The line-up holds only ids,
            // through which challengeTeam finds these records.
            Player.ReplaceHeroData(id, hero);
            Global.arenaFightHero[seat] = (int)id;
        }

        // Both sides are needed for a record. It takes the maps as the server sent them, not the
        // heroes read from them.
        if (data.GetValueOrDefault("mh") is JsonMap own && data.GetValueOrDefault("dh") is JsonMap theirs)
            ReplaySystem.Record(OpenSourceType.Arena, own, Global.ArenaChallengeTeamInfo.formationId, theirs);

        KeepDay(data);
        (Global.ArenaPlaterID, Global.mCurSceneType) = (AscertainUtil.TryGetInt(data, "destId", 0), SceneType.PVP3);
        // Where the player comes back to after the fight. Set, like the teams above, before the
        // change of scene starts.
        Global.backPanelParameter = [UIPanelID.UIPvP, UIPVPType.Abattoir];
        GoToArena(EnumSceneID.Juedouchang);
        return true;
    }

    /// <summary>Courts on which teams fight by themselves have no level.</summary>
    internal static void GoToArena(EnumSceneID court)
    {
        UnsettledFight.Forget();
        // Only a place in the main city is kept as the player's position; one in any other scene
        // is not.
        if (SceneManage.Instance.SceneID == EnumSceneID.UI_MajorCity01 && CharacterManager.player.Alive() is { } unit)
            Player.selfData.SetPos(unit.LocalPosition);
        GameLibrary.dungeonId = 0;
        SceneManage.Instance.SceneType = EnumSceneType.Juedouchang;
        SceneManage.Instance.ChangeScene(court, 1, false, null, null);
        ClientSendDataMgr.GetSingle().GetLoginSend().SendChengeScene(Player.selfData.mapID, ServerMaps.Arena, Ask);
    }

    /// <summary>Who can't be told what a fight has brought goes home.</summary>
    private static bool GetArenaSettlementResultHandle(CReadPacket packet)
    {
        // An answer that isn't accepted as settled ends here: no listener hears of it and the
        // scene stays.
        if (!UnsettledFight.IsSettled(packet))
            return Succeeded(packet);
        // Listeners get the packet even when it tells of a failure, and before Global holds the
        // new numbers, so they must read them from the packet.
        MessageMediator.Dispatch(MessageMediatType.pve_arena_settlement_ret, packet);
        if (!Succeeded(packet))
        {
            TeamFightScene.Leave();
            return true;
        }

        (Global.mrk, Global.drk, Global.dPhoto, Global.maxRk) =
            (packet.GetInt("mrk"), packet.GetInt("drk"), packet.GetInt("dPhoto"), packet.GetInt("maxRk"));
        (Global.diamond, Global.juedoubi, Global.upRank) =
            (packet.GetInt("diamond"), packet.GetInt("pvpcoin"), packet.GetInt("uprank"));
        Player.selfData.rank = Global.mrk;
        // Comes last, because the result is drawn from the numbers just stored. If another scene
        // has taken over, they are stored but not shown.
        if (SceneBaseManager.instance.Alive() is SceneAbattoir battle)
            battle.UIShowResult();
        return true;
    }

    /// <summary>A pause was skipped, or another fight bought. Nothing changes when that was refused.</summary>
    private static bool GetArenaReloadCDResultHandle(CReadPacket packet)
    {
        if (!Succeeded(packet))
            return false;
        Player.CurrentArenaDare = packet.GetInt("left_times");
        return true;
    }

    private static void KeepDay(JsonMap data)
    {
        // Cuts 15 characters into pieces of 6, 6, 2 and 1: "aaaaaabbbbbbccd" gives "aaaaaa",
        // "bbbbbb", "cc" and "d". A text of any other length leaves the last known day as it was.
        var text = AscertainUtil.TryGetString(data, "bht", "");
        if (text.Length != DayParts.Sum())
            return;
        var at = 0;
        GameLibrary.ArenaNumber = [.. DayParts.Select(length => (object)text.Substring((at += length) - length, length))];
    }
}
