/*
 * Sets up duels and matches of three a side, with the heroes picked from the seed by plain
 * arithmetic, so that a seed gives the same line-up each time. Both Begin methods start the game,
 * put heroes made by Raise into the global teams, add the first of the player's side to the
 * player's own list, and let Enter change the scene and wait for it.
 */
using Harbour.Engine;
using Harbour.Game;

namespace Harbour.Client;

/// <summary>Begins matches on the Sand Courts without a server, all heroes equally far.</summary>
public static class CourtTrial
{
    /// <summary>
    /// Given to each hero alike, so that neither side has an edge in these.
    /// </summary>
    private const int Level = 30, Grade = 8, Star = 2, Power = 9000;
    private const int Family = 201000000, HeroStep = 100;

    /// <summary>How long the longest match takes, and a moment.</summary>
    public const float Patience = 310;

    /// <summary>Who meets whom, by their numbers.</summary>
    public static readonly int[] Heroes = [10, 7, 30, 12, 16, 35, 4, 6, 13, 26];

    /// <summary>One a side; each seed has its own pair.</summary>
    public static SceneMoba1 BeginDuel(Host host, int seed)
    {
        // Seeds must not be negative, and the tens here stand for the length of Heroes. Seed 1
        // takes places 1 and 4, heroes 7 against 16. Below seed 10 the two always differ, but seed
        // 14 takes place 4 twice, and a hero meets their like.
        StageTrial.BeginGame(host);
        (Global.mobaMyTeam[0], Global.mobaEnemyTeam[0]) =
            (Raise(Heroes[seed % 10]), Raise(Heroes[(seed * 3 + 1 + seed / 10) % 10]));
        playerData.GetInstance().herodataList.Add(Global.mobaMyTeam[0]!);
        return Enter<SceneMoba1>(host, SceneType.MB1, EnumSceneID.PVP_Moba);
    }

    /// <summary>Three a side, shuffled by the seed.</summary>
    public static SceneMoba3 BeginTeams(Host host, int seed)
    {
        StageTrial.BeginGame(host);
        // The first six by key play, three a side. Seed 1 gives 7, 16 and 6 against 10, 12 and 4.
        // Keys may tie, as with seed 10, but each hero is in the order once, so nobody plays
        // twice.
        var order = Heroes.Select((hero, at) => (hero, Key: (at * 7 + seed * 3 + seed / 10 * at) % 10))
            .OrderBy(static pair => pair.Key).Select(static pair => pair.hero).ToArray();
        foreach (var (place, team) in new[] { Global.moba3v3MyTeam1, Global.moba3v3MyTeam2, Global.moba3v3MyTeam3,
            Global.moba3v3EnemyTeam1, Global.moba3v3EnemyTeam2, Global.moba3v3EnemyTeam3 }.Index())
            team[0] = Raise(order[place]);
        playerData.GetInstance().herodataList.Add(Global.moba3v3MyTeam1[0]!);
        return Enter<SceneMoba3>(host, SceneType.MB3, EnumSceneID.PVP_Moba3v3_2);
    }

    private static T Enter<T>(Host host, SceneType kind, EnumSceneID court) where T : SceneMobaBase
    {
        (Global.isFB, Global.mCurSceneType) = (false, kind);
        SceneManage.Instance.ChangeScene(court, 0, false, null, null);
        // Changing the scene takes frames, so the host runs until the new scene has its red
        // heroes, for 30 seconds at most.
        return host.RunUntil(static () => SceneBaseManager.instance.Alive() is T { herosRed.Count: > 0 }, 30)
            ? (T)SceneBaseManager.instance! : throw new InvalidOperationException($"{court} can't be entered");
    }

    private static HeroData Raise(int number)
    {
        // Hero 10 has the number 201001000.
        var hero = new HeroData(Family + HeroStep * number, Level, Grade, Star, true);
        hero.AddFakeEquips(Level, Grade);
        hero.RefreshAttr();
        // Set after the refresh, so that this power is the one that stands.
        hero.fc = Power;
        return hero;
    }
}
