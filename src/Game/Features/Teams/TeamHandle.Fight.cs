/*
 * Takes team_enter_dungeon_notify, which RegistAllHandle hands to EnterBossResult, and turns it
 * into the shared state of the coming fight. The boss's values and the members' heroes go into the
 * TeamBossManager, the player's own line-up into Global, and the level into TeamBossMgr. The scene
 * change and the message to the server come last, after that state has been filled.
 */
using System.Globalization;
using Harbour.Engine;

namespace Harbour.Game;

// The team sets off: who comes along, and whom they visit.
public sealed partial class TeamHandle
{
    private const float LoadingSeconds = 3;

    private static TeamBossManager Fight => TeamBossManager.Single();

    private static void EnterBossResult(JsonMap told)
    {
        ReadBoss(told);
        // Without a single member in "data" the heroes of the previous notice stay as they are.
        if (Maps(told, "data").ToArray() is { Length: > 0 } members)
            ReadHeroes(members);

        var level = Tables.Row<teamBossscenesNode>(1) is { } place
            ? Tables.Row<SceneNode>(place.sence) : null;
        // When a table row is missing, dungeonId keeps its earlier value, while currentData is
        // still replaced by one whose sceneNode is null.
        if (level is not null)
            GameLibrary.dungeonId = level.SceneId;
        TeamBossMgr.currentData = new TeamBossDATA { sceneNode = level };
        Global.isFB = true;
        Global.openSceenID = 0;
        SceneManage.Instance.SceneType = EnumSceneType.Dungeons;
        SceneManage.Instance.ChangeScene(EnumSceneID.ZuDui, LoadingSeconds, false, null, null);
        ClientSendDataMgr.GetSingle().GetLoginSend().SendChengeScene(ServerMaps.City, ServerMaps.Battle, ServerMaps.ByChoice);
    }

    private static void ReadBoss(JsonMap told)
    {
        // Each present value is its own fallback, so a key that the message lacks leaves that
        // value unchanged.
        var boss = Fight.TeamBossdata;
        boss.bossmaxhp = AscertainUtil.TryGetDouble(told, "bossmaxhp", boss.bossmaxhp);
        boss.bosscurhp = AscertainUtil.TryGetDouble(told, "bosscurhp", boss.bosscurhp);
        boss.bossid = AscertainUtil.TryGetLong(told, "bossid", boss.bossid);
        boss.bosslv = AscertainUtil.TryGetInt(told, "bosslv", boss.bosslv);
    }

    /// <summary>The player's heroes become their line-up, those of the others stand beside them: a row for each member.</summary>
    private static void ReadHeroes(JsonMap[] members)
    {
        Fight.HerosData.Clear();
        var others = Fight.otherheroattr = new HeroData?[TeamBossManager.MostOthers, TeamBossManager.HeroesOfOne];
        var row = 0;
        foreach (var member in members)
        {
            // A member without a hero map is passed over before row is touched, so no empty row is
            // left for them.
            if (member.GetValueOrDefault("hero") is not JsonMap heroes)
                continue;
            var id = Player(member);
            Fight.allplayerName[id.ToString(CultureInfo.InvariantCulture)] = AscertainUtil.TryGetString(member, "name", "");
            if (id == Me)
                Global.teamBossFightTeam = new HeroData?[LineUps.Places];
            // Places count maps only, because OfType runs before Index; any other entry takes up
            // no place.
            foreach (var (place, record) in heroes.Values.OfType<JsonMap>().Index())
            {
                var hero = new HeroData(record) { playerId = id };
                Fight.HerosData[(id, hero.id)] = hero;
                if (id == Me)
                {
                    playerData.GetInstance().ReplaceHeroData(hero.id, record);
                    if (place < LineUps.Places)
                        Global.teamBossFightTeam[place] = new HeroData(record);
                }
                else if (row < TeamBossManager.MostOthers && place < TeamBossManager.HeroesOfOne)
                {
                    // Heroes beyond the table's bounds are left out here but are still found in
                    // HerosData.
                    others[row, place] = hero;
                }
            }

            // The player takes no row: for the members other, player, other, the two others land
            // in rows 0 and 1.
            if (id != Me)
                row++;
        }
    }
}
