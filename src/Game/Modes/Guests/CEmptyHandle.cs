/*
 * Copies the server's notices about guild and team guests into SocietyManager and TeamBossManager,
 * where scenes can read them later. RegistAllHandle ties each message to a reader through Take,
 * and fields that are missing fall back to zero, false or empty text. A lost team fight is the one
 * case that also changes the screen, by opening the battle panel.
 */
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// Takes what the server tells in the middle of a fight with a guild's or a team's guest. The scenes hear of it afterwards.
/// </summary>
public sealed class CEmptyHandle(CHandleMgr? mgr) : CHandleBase(mgr)
{
    private static TeamBossManager Team => TeamBossManager.Single();

    public override void RegistAllHandle()
    {
        Take(MessageID.union_boss_info_notify, RefreshBoosBlood);
        Take(MessageID.union_boss_die_notify, static _ => SocietyManager.Single().SocietyBossData.curhp = 0);
        Take(MessageID.team_boss_info_notify, static told =>
            (Team.TeamBossdata.bossmaxhp, Team.TeamBossdata.bosscurhp) =
            (AscertainUtil.TryGetDouble(told, "maxhp", 0), AscertainUtil.TryGetDouble(told, "curhp", 0)));
        Take(MessageID.team_boss_end_notify, TeamBossEnd);
        Take(MessageID.team_change_hero_notify, static told =>
            (Team.changeplayerid, Team.changeheroid) =
            (AscertainUtil.TryGetLong(told, "playerid", 0), AscertainUtil.TryGetLong(told, "heroid", 0)));
        Take(MessageID.team_dungeon_leave_team_notify,
            static told => Team.playerexitid = AscertainUtil.TryGetLong(told, "playerid", 0));
    }

    /// <summary>
    /// A packet without data is read as an empty map, so the readers need no null check. The packet
    /// counts as handled whatever the reader found.
    /// </summary>
    private void Take(uint id, Action<JsonMap> read) => RegistHandle(id, packet =>
    {
        read(packet.data ?? []);
        return true;
    });

    /// <summary>
    /// A missing key or a value that is no array gives an empty sequence, and elements that are not
    /// maps are skipped.
    /// </summary>
    private static IEnumerable<JsonMap> Maps(JsonMap told, string key) =>
        (told.GetValueOrDefault(key) as Array)?.OfType<JsonMap>() ?? [];

    private static void RefreshBoosBlood(JsonMap told)
    {
        var guild = SocietyManager.Single();
        (guild.SocietyBossData.curhp, guild.SocietyBossData.maxhp) =
            (AscertainUtil.TryGetDouble(told, "curhp", 0), AscertainUtil.TryGetDouble(told, "maxhp", 0));
        // A notice may carry health alone; the last ranking then stays.
        if (told.ContainsKey("ranklist"))
            guild.SocietyBossDps = ReadRanks(told);
    }

    /// <summary>Who has done most to the guild's guest.</summary>
    internal static List<SocieytBossDps> ReadRanks(JsonMap told) =>
    [
        .. Maps(told, "ranklist").Select(static row => new SocieytBossDps
        {
            index = AscertainUtil.TryGetInt(row, "rank", 0), Dps = AscertainUtil.TryGetLong(row, "damage", 0),
            playerid = AscertainUtil.TryGetInt(row, "playerId", 0), name = AscertainUtil.TryGetString(row, "name", ""),
        }),
    ];

    private static void TeamBossEnd(JsonMap told)
    {
        (Team.TeamBossdata.bosscurhp, Team.IsWin) = (0, AscertainUtil.TryGetBool(told, "win"));
        if (!Team.IsWin)
        {
            // The result is stored wherever the player is, but the panel opens only in the team
            // boss scene.
            if (World.Current.SceneName != GameLibrary.TeamBoss)
                return;
            SceneUIManager.instance.Alive()?.HideUI();
            Control.ShowGUI(UIPanelID.UITheBattlePanel, [false, false]);
            return;
        }

        if (told.ContainsKey("damage_list"))
            ReadDamage(told);
        if (!told.ContainsKey("killaward"))
            return;
        var award = Maps(told, "killaward").ToArray();
        // The first row holds the diamonds and the rest are things. Rows with at 50, then id 7 and
        // at 2, give zuanshicount 50 and one award of 2 pieces of 7. An empty list keeps the old
        // count but empties the awards.
        Team.zuanshicount = award is [var diamonds, ..] ? AscertainUtil.TryGetInt(diamonds, "at", 0) : Team.zuanshicount;
        Team.award = [.. award.Skip(1).Select(static thing =>
            new TeamBossManager.awardData(AscertainUtil.TryGetLong(thing, "id", 0), AscertainUtil.TryGetInt(thing, "at", 0)))];
    }

    private static void ReadDamage(JsonMap told)
    {
        // Damage from an earlier fight must not mix with this one. Names are not cleared, only
        // overwritten by player id.
        Team.allplayerDps.Clear();
        Team.allheroDps.Clear();
        foreach (var member in Maps(told, "damage_list"))
        {
            var id = AscertainUtil.TryGetString(member, "playerid", "");
            Team.allplayerName[id] = AscertainUtil.TryGetString(member, "name", "");
            Team.allplayerDps[id] = AscertainUtil.TryGetLong(member, "damage", 0);
            // The key joins player and hero, since two members may bring the same hero.
            foreach (var hero in Maps(member, "herolist"))
                Team.allheroDps[(id, AscertainUtil.TryGetString(hero, "heroid", ""))] =
                    AscertainUtil.TryGetLong(hero, "damage", 0);
        }
    }
}
