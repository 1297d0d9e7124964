/*
 * Gathers two teams for a fight that runs by itself, and settles how its end is told. The base's
 * InitScene calls GatherTeams, which fills damageHeroList, then asks ComesLater about each fighter
 * and later calls ShowNames. Teams stand either in formations, placed by newFormationStandPoint,
 * or in rows, placed by partnerPos; HasFormations decides which, and with it the seat that hides.
 * After the end TellEnd uploads the record and reports the outcome, while a replay goes straight
 * to its result.
 */
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// The Gladiators' Stage, on the Duelling Pier: the player's line-up against a neighbour's, each in its formation. The sixth of a
/// team hides, and joins a while later.
/// </summary>
public sealed class SceneAbattoir : TeamFightScene
{
    private const float HidingSeconds = 7;
    /// <summary>
    /// Counted from zero, as numberIndex is; in a formation that number is the seat's pointIndex.
    /// </summary>
    private const int HidingSeat = 5;

    /// <summary>Without a formation: five places in rows, an entry for how they stand, and who hides.</summary>
    private const int PlainTeam = 7, RowsEntry = 5, PlainHidingSeat = 6;
    private const int ThreeInFront = 1;

    /// <summary>The points of the own formation by their number, then those of the other.</summary>
    private const int PointsOfSide = 12;

    public static new SceneAbattoir? instance;

    /// <summary>Where the points of formations lie, by their number; the other side's follow.</summary>
    public SceneObject[] newFormationStandPoint = [];

    protected override float SecondsToResult => 0.5f;

    /// <summary>
    /// Greatest skills wait 7 seconds and 2.4 more for each seat, so seat 2 waits 11.8; replays
    /// leave this out.
    /// </summary>
    protected override bool SpreadsGreatest => true;

    private static bool HasFormations => Global.abattoirBattleType is AbattoirBattleType.Abattoir or AbattoirBattleType.Reply;

    protected override void GatherTeams()
    {
        instance = this;
        if (IsWatchedAgain && HasFormations)
        {
            GatherTold(Own, Global.OwnerArenahero!);
            GatherTold(Theirs, Global.EnemyArenahero!);
            return;
        }

        if (IsWatchedAgain)
        {
            // Rows are placed first, because Gather takes each fighter's place out of partnerPos
            // as it is then.
            PlaceRows(Global.OwnerArenahero!.formation_type == ThreeInFront, myHeroTeam, 0);
            PlaceRows(Global.EnemyArenahero!.formation_type == ThreeInFront, dyHeroTeam, PlainTeam);
            Gather(Own, Global.OwnerArenahero.herolist, 0);
            Gather(Theirs, Global.EnemyArenahero.herolist, PlainTeam);
            return;
        }

        if (HasFormations)
        {
            var own = Global.ArenaChallengeTeamInfo;
            // The own team keeps hero ids by point, so the heroes themselves are looked up in the
            // player's data.
            Gather(Own, own, point => playerData.GetInstance().GetHeroDataByID(own.standPoint.GetValueOrDefault(point)));
            if (Global.EnemyArenahero is not { } opponent)
                return;
            GatherTold(Theirs, opponent);
            return;
        }

        // Entry 5 of the saved array says how the rows stand and is no fighter, so Gather passes
        // over it.
        PlaceRows(Global.arenaFightHero[RowsEntry] == ThreeInFront, myHeroTeam, 0);
        PlaceRows(Global.ArenaState == ThreeInFront, dyHeroTeam, PlainTeam);
        Gather(Own, Global.Heros((int)sceneType), 0);
        Gather(Theirs, Global.ArenaEnemy, PlainTeam);
    }

    protected override bool ComesLater(ArenaPlayer fighter)
    {
        if (fighter.numberIndex != (HasFormations ? HidingSeat : PlainHidingSeat))
            return false;
        // Raises the base's count of awaited fighters: until it is back at 0, OnFrame names no
        // winner, even if a side has fallen. The seconds run from InitScene, so the opening
        // countdown uses up some of them.
        Await(fighter, HidingSeconds);
        return true;
    }

    protected override void ShowNames()
    {
        if (Global.EnemyArenahero is { } opponent)
            ShowNames(opponent);
        else
            base.ShowNames();
        if (!IsWatchedAgain && HasFormations)
            ClientSendDataMgr.GetSingle().GetBattleSend().SendStarArenaFighting(0);
    }

    protected override void TellEnd()
    {
        if (IsWatchedAgain)
        {
            if (ReplaySystem.Instance is not null)
                UIShowResult();
            return;
        }

        if (!GameLibrary.isNetworkVersion)
            return;
        // Read before the upload, which may take many frames, so that each resend carries the same
        // opponent and outcome.
        var (opponent, outcome) = (Global.ArenaPlaterID, isWin ? 1 : -1);
        KeepAndTell(record =>
        {
            if (Global.abattoirBattleType == AbattoirBattleType.FriendHandle)
            {
                UIShowResult();
                CFriendHandle.EndFriendPk(isWin, record);
            }
            else
            {
                TellUntilHeard(MessageMediatType.pve_arena_settlement_ret,
                    () => ClientSendDataMgr.GetSingle().GetBattleSend().SendArenaSettlement(opponent, outcome, record));
            }
        });
    }

    protected override void ShowResult(SceneUIManager screen) =>
        screen.AddResult<UIAbattoirWinPanel>(GameLibrary.UIAbattoirWinPanel).Alive()?.RefreshUI(isWin, damageHeroList, sceneType);

    protected override void OnDestroyed()
    {
        // If another scene has already put itself here, its reference must stay.
        if (instance == this)
            instance = null;
        base.OnDestroyed();
    }

    /// <summary>A team that came with its heroes.</summary>
    private void GatherTold(uint side, ArenaHero told)
    {
        var team = new TeamInfo();
        team.Reset(told.formation_type, told.herolist);
        Gather(side, team, point => team.standPointHeroData.GetValueOrDefault(point));
    }

    private void Gather(uint side, TeamInfo team, Func<FormationPointIndex, HeroData?> heroAt)
    {
        if (FormationModule.GetFormationTypeData(team.formationId) is not { } formation)
            return;
        foreach (var (point, seat) in formation.pointInfo)
        {
            // The other side's places follow the own twelve: a point numbered 3 is entry 3 for the
            // own side and 15 for theirs. The seat's pointIndex, not the point, picks the icon and
            // who hides.
            if (heroAt(point) is { id: > 0 } hero)
                Add(side, hero, newFormationStandPoint[(int)point + (side == Own ? 0 : PointsOfSide)], seat.pointIndex,
                    FormationUtil.BonusOf(formation, point, heroAt));
        }
    }

    private void Gather(uint side, HeroData?[] heroes, int first)
    {
        foreach (var (seat, hero) in heroes.Take(PlainTeam).Index())
        {
            // The seat keeps its number when entry 5 is skipped, so the hiding hero is 6 and
            // theirs stands at partnerPos[13].
            if (seat != RowsEntry && hero is { id: > 0 })
                Add(side, hero, partnerPos[first + seat], seat);
        }
    }
}
