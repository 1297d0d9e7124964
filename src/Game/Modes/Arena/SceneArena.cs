/*
 * Runs a fight of five against five from saved line-ups, for the lighthouse, for friends and for
 * replays. GatherTeams picks the saved array by sceneType, places the rows and fills
 * damageHeroList, from which the base creates the fighters. At the end TellEnd reports a live
 * lighthouse fight to the server and shows the result of other fights itself; ShowResult then
 * chooses the panel by the same distinction.
 */
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Two saved line-ups of five in two rows: a floor of the lighthouse, or a duel among friends.</summary>
public sealed class SceneArena : TeamFightScene
{
    /// <summary>
    /// Both are 5 for different reasons: heroes fill entries 0 to 4, and the entry after them tells
    /// how the rows stand.
    /// </summary>
    private const int TeamSize = 5, RowsEntry = 5;
    private const int ThreeInFront = 1;

    public static new SceneArena? instance;

    /// <summary>
    /// Null until UISetReward is called.
    /// </summary>
    private object? mItem;

    protected override float SecondsToResult => 1.5f;

    protected override bool SpreadsGreatest => true;

    /// <summary>
    /// Switches on the base's handling of touches and wind-ups; a replay must not be steered, as
    /// its course is already recorded.
    /// </summary>
    protected override bool TakesWord => sceneType == SceneType.Throne && !IsWatchedAgain;

    /// <summary>Keeps what the server paid, for the result.</summary>
    public void UISetReward(object item) => mItem = item;

    public object? GetData() => mItem;

    protected override void GatherTeams()
    {
        instance = this;
        if (IsWatchedAgain)
        {
            PlaceRows(Global.OwnerArenahero!.formation_type == ThreeInFront, myHeroTeam, 0);
            PlaceRows(Global.EnemyArenahero!.formation_type == ThreeInFront, dyHeroTeam, TeamSize);
            Gather(Own, Global.OwnerArenahero.herolist, 0);
            Gather(Theirs, Global.EnemyArenahero.herolist, TeamSize);
            return;
        }

        var rows = sceneType == SceneType.Throne ? Global.throneFightHero : sceneType == SceneType.Friends
            ? Global.friendFightHero : Global.arenaFightHero;
        // The own rows are read from the saved array, the other side's from ArenaState; both must
        // be placed before Gather reads partnerPos.
        PlaceRows(rows[RowsEntry] == ThreeInFront, myHeroTeam, 0);
        PlaceRows(Global.ArenaState == ThreeInFront, dyHeroTeam, TeamSize);
        Gather(Own, Global.Heros((int)sceneType), 0);
        Gather(Theirs, Global.ArenaEnemy, TeamSize);
        if (SceneManage.Instance.SceneID == EnumSceneID.Pata)
            Global.backPanelParameter = [UIPanelID.UIThronePanel, 1];
    }

    protected override void TellEnd()
    {
        if (IsWatchedAgain)
        {
            if (ReplaySystem.Instance is not null)
                UIShowResult();
            return;
        }

        // These fights neither upload a record nor wait for an answer.
        if (sceneType != SceneType.Throne || !GameLibrary.isNetworkVersion)
        {
            UIShowResult();
            return;
        }

        // The floor sent is one above the stored layer, so layer 4 sends 5. It is read once, so
        // resends name the same floor even if the layer changes meanwhile.
        var (floor, outcome) = (playerData.GetInstance().throneData.layer + 1, isWin ? 1 : -1);
        KeepAndTell(record => TellUntilHeard(
            MessageMediatType.pve_throne_settlement_req, () =>
            ClientSendDataMgr.GetSingle().GetBattleSend().SendThroneSettlement(floor, outcome, record)));
    }

    protected override void ShowResult(SceneUIManager screen)
    {
        if (IsWatchedAgain)
            screen.AddResult<UIAbattoirWinPanel>(GameLibrary.UIAbattoirWinPanel)
                .Alive()?.RefreshUI(isWin, damageHeroList, sceneType);
        else if (sceneType == SceneType.Throne)
            CityWays.Open(UIPanelID.UIThroneResult, isWin);
        else
            screen.AddResult<UIArenaWinPanel>(GameLibrary.UIArenaWinPanel).Alive()?.RefreshUI(isWin, damageHeroList, sceneType);
    }

    protected override void OnDestroyed()
    {
        if (instance == this)
            instance = null;
        base.OnDestroyed();
    }

    private void Gather(uint side, HeroData?[] heroes, int first)
    {
        foreach (var (seat, hero) in heroes.Take(TeamSize).Index())
        {
            // Empty seats are left out without moving the others up: the other side's seat 2 is at
            // partnerPos[7] whoever is missing.
            if (hero is { id: > 0 })
                Add(side, hero, partnerPos[first + seat], seat);
        }
    }
}
