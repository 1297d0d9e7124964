/*
 * Runs the page of the hundred-wave mode from the server's answers. RequestData asks for the
 * state; ReceivedInfoData stores it and Enter builds a new page from it. OnClickChallenge sends
 * the line-up, ReceivedHeroData takes the heroes over and asks for the start, and
 * ReceivedChallengeData changes the scene, so each answer sets off the next step. The line-up is
 * kept in the Global arrays, and the static highWave and nextWave are read by the result page too.
 */
using System.Globalization;
using Harbour.Engine;
using Oremond;

namespace Harbour.Game;

/// <summary>What the player does with the breakwater's page; each operation gets the button.</summary>
public interface IEndlessTrialCall
{
    void OnClickBack(SceneObject? go);

    void OnClickEmbattle(SceneObject? go);

    void OnClickReward(SceneObject? go);

    void OnClickRule(SceneObject? go);

    void OnClickChallenge(SceneObject? go);

    void OnClickRewardBack(SceneObject? go);

    void OnClickReset(SceneObject? go);
}

/// <summary>
/// The Endless Breakwater, a hundred waves one after another: asks how far the player is, shows its page, and sends them off. A
/// run goes on behind the last wave that was held.
/// </summary>
[PerAccount]
public sealed class UIEndlessTrialMgr(CHandleMgr? mgr) : CHandleBase(mgr), IEndlessTrialCall
{
    /// <summary>
    /// BossStep picks the waves with a first-time present by waveId % 5 == 0: 5, 10, 15 and so on.
    /// The boss on the page is found by bossCount instead.
    /// </summary>
    private const int allWave = 100, BossStep = 5;
    private const int Help = 6;
    private const int NoTries = 100642, AllHeld = 100643, NobodyFirst = 100644, TeamStays = 100645;
    /// <summary>
    /// The server numbers places from 1 to 6; TakeTeam subtracts 1 for the arrays.
    /// </summary>
    private const int Places = 6;

    /// <summary>The most waves that the player has ever held.</summary>
    public static int highWave;

    /// <summary>The first wave of the next challenge.</summary>
    public static int nextWave = 1;

    /// <summary>The open page.</summary>
    public UIEndlessTrialCall? view;

    /// <summary>Waves held in the current run, and how many runs are left.</summary>
    public int currentWave, lastTimes;

    /// <summary>The run hasn't begun: the line-up can be chosen.</summary>
    public bool isNewHero = true;

    /// <summary>
    /// Waves whose first-time present is taken. An info answer with "rwl" replaces the list, a
    /// received present adds to it, and FirstReward reads it.
    /// </summary>
    private List<int> receivedRewardList = [];

    public static UIEndlessTrialMgr Instance => CHandleMgr.GetSingle().m_UIEndlessTrialMgr;

    /// <summary>
    /// The rows in the table's own order, or none while the table has no list. GetBossId takes the
    /// first and the last match, so it relies on ascending waves.
    /// </summary>
    private static IEnumerable<EndlessTrialConfigNode> Waves =>
        QvDataNodeTable<EndlessTrialConfigNode>.GetSingleton().DataNodeList?.Values.AsEnumerable() ?? [];

    public override void RegistAllHandle()
    {
        RegistHandle(MessageID.common_endless_trial_list_ret, ReceivedInfoData);
        RegistHandle(MessageID.common_init_endless_trial_ret, ReceivedHeroData);
        RegistHandle(MessageID.common_start_endless_trial_ret, ReceivedChallengeData);
        RegistHandle(MessageID.common_draw_endless_first_reward_ret, ReceivedRewardReceiveData);
    }

    /// <summary>Asks how far the player is; the answer opens the page.</summary>
    public void RequestData() =>
        MessageController.Instance.Send(MessageID.common_endless_trial_list_req, C2SMessageType.ActiveWait);

    /// <summary>The line-up is closed.</summary>
    public void Resume() => RefreshHero();

    /// <summary>Closes the page.</summary>
    public void Exit()
    {
        view?.Close();
        // Without a page, answers that come later still update the fields, while RefreshHero and
        // ShowPresents draw nothing.
        view = null;
    }

    public void OnClickBack(SceneObject? go)
    {
        GameLibrary.m_IsOpenUIEndlessTrial = false;
        SublineTaskManager.Instance.Leave();
        Exit();
    }

    public void OnClickEmbattle(SceneObject? go)
    {
        // A team that is already on its way can't be changed. With lastTimes at 0 the player reads
        // that no run is left, otherwise that the team stays.
        if (!isNewHero)
        {
            Prompt(lastTimes < 1 ? NoTries : TeamStays);
            return;
        }

        // The panel has to be opened before it can be looked up; only then can its confirmation be
        // tied to Resume, which draws the team again.
        CityWays.Open(UIPanelID.UIEmbattle, OpenSourceType.endlessTrial, true);
        if (Control.GetUI<UIEmbattle>(UIPanelID.UIEmbattle) is { } lineUp)
            lineUp.OnConfirm = _ => Resume();
    }

    public void OnClickReward(SceneObject? go)
    {
        if (view is not { } page)
            return;
        // The cells are built only while the page has none, so a second opening just shows the
        // panel. Enter makes a new page, and with it the cells are built anew.
        if (page.firstRewardItemList.Count == 0)
        {
            // The states are sorted by their order in the ReceiveState enum, so moving its members
            // would reorder this list. Within one state the lower wave comes first.
            foreach (var row in Waves.Where(static wave => wave.waveId % BossStep == 0).Select(FirstReward)
                .OrderBy(static row => row.receiveState).ThenBy(static row => row.waveId))
                page.CreateFirstRewardItem(row);
        }

        page.SetRewardPanelState(true);
    }

    public void OnClickRewardBack(SceneObject? go) => view?.SetRewardPanelState(false);

    public void OnClickRule(SceneObject? go) => CityWays.OpenBeside(UIPanelID.UIPlayerHelp, Help);

    /// <summary>
    /// This only asks. The wave and the runs left are set by ReceivedInfoData, not here.
    /// </summary>
    public void OnClickReset(SceneObject? go) =>
        MessageController.Instance.Send(MessageID.common_reset_endless_req, C2SMessageType.ActiveWait);

    /// <summary>Sets off, or says why not.</summary>
    public void OnClickChallenge(SceneObject? go)
    {
        // This happens before the checks, so also when the challenge is then refused. The first
        // check that fails gives the prompt: with 100 waves held and no run left, it is NoTries
        // and not AllHeld.
        SublineTaskManager.Instance.Leave();
        if (lastTimes < 1)
            Prompt(NoTries);
        else if (currentWave >= allWave)
            Prompt(AllHeld);
        else if (Global.endlessTrialFightHero[0] == 0)
            Prompt(NobodyFirst);
        else
            MessageController.Instance.Send(MessageID.common_init_endless_trial_req,
                new JsonMap { ["arg1"] = nextWave, ["arg2"] = playerData.GetHeroList(Global.endlessTrialFightTeam) },
                    C2SMessageType.ActiveWait);
    }

    /// <summary>Takes the present of a wave.</summary>
    public void OnClickRewardReceive(int waveId) =>
        MessageController.Instance.Send(MessageID.common_draw_endless_first_reward_req, new JsonMap { ["arg1"] = waveId },
            C2SMessageType.ActiveWait);

    private static void Prompt(int text) => Control.ShowGUI(UIPanelID.UIPromptBox, [TI18N.GetLang(text)]);

    /// <summary>Who leads the last part of a wave: a monster, or a hero.</summary>
    private static long LeaderOf(EndlessTrialConfigNode wave) =>
        wave.swaveDataList is [.., { enemyDataList: [var first, ..] }] ? first.id : -1;

    /// <summary>The same by name.</summary>
    internal static string LeaderOf(int wave) => Waves.FirstOrDefault(row => row.waveId == wave) is { } next
        ? Tables.Row<MonsterAttrNode>(LeaderOf(next))?.name ?? "" : "";

    /// <summary>
    /// No list gives an empty one, so a wave without a reward row simply shows nothing.
    /// </summary>
    private static List<ItemData> Things(List<EndlessTrialRewardData>? things) =>
        [.. (things ?? []).Select(static thing => new ItemData(thing.id) { Count = thing.count })];

    private static EndlessTrialRewardNode? RewardOf(int wave) => Tables.Row<EndlessTrialRewardNode>(wave);

    private bool ReceivedInfoData(CReadPacket packet)
    {
        if (!Succeeded(packet))
            return false;
        var told = packet.data!;
        // Each field is its own default, so a key that the answer leaves out keeps the value known
        // before.
        currentWave = AscertainUtil.TryGetInt(told, "bft", currentWave);
        highWave = AscertainUtil.TryGetInt(told, "lmx", highWave);
        lastTimes = AscertainUtil.TryGetInt(told, "bat", lastTimes);
        // A missing "rwl" keeps the list; one that is there but isn't an int array empties it.
        if (told.TryGetValue("rwl", out var taken))
            receivedRewardList = [.. taken as int[] ?? []];
        // Without "hero" the team and isNewHero stay as they are. An empty map does reach TakeTeam
        // and means that the line-up is open.
        if (told.GetValueOrDefault("hero") is { } heroes)
            TakeTeam(heroes as JsonMap ?? []);
        // Comes last, as it reads all the fields set above.
        Enter();
        return true;
    }

    /// <summary>
    /// Who is on the breakwater already, with the health that they have left. Without anybody the player chooses anew.
    /// </summary>
    private void TakeTeam(JsonMap heroes)
    {
        // Health from an earlier answer must not stay with a place that this one doesn't fill.
        Array.Clear(Global.endlessTrialFightHeroData);
        isNewHero = heroes.Count == 0;
        if (isNewHero)
        {
            // Who goes everywhere together does so here, too.
            if (!Array.Exists(Global.endlessTrialFightHero, static id => id != 0))
                Global.fightHero.CopyTo(Global.endlessTrialFightHero, 0);
            // Runs for a line-up that was kept as well as for one that was just copied.
            LineUps.FillBest(Global.endlessTrialFightHero);
            return;
        }

        foreach (var (place, value) in heroes)
        {
            // The keys are places as text. "3" fills index 2 in both arrays; "0", "7", a word, or
            // a hero without an id is skipped, and the others are still taken.
            if (!int.TryParse(place, CultureInfo.InvariantCulture, out var number) || number is < 1 or > Places
                || value is not JsonMap hero || !hero.ContainsKey("id"))
                continue;
            Global.endlessTrialFightHeroData[number - 1] = new HeroData(hero) { isHas = true };
            Global.endlessTrialFightHero[number - 1] = AscertainUtil.TryGetInt(hero, "id", 0);
        }
    }

    private void Enter()
    {
        // Has to come before GetBossId, which searches from nextWave. With 37 waves held it is 38
        // and the page says "37/100"; with all held it is 101, a wave beyond the last.
        nextWave = currentWave + 1;
        // Another answer may come while a page is open; the old one goes first so that two don't
        // lie on each other.
        view?.Close();
        view = new UIEndlessTrialCall(this);
        view.SetUI(GetBossModelId(GetBossId()), $"{currentWave}/{allWave}", highWave.ToString(CultureInfo.InvariantCulture),
            $"{lastTimes}/1");
        view.SetEmbattleButtonState(isNewHero);
        // The wave and run limits match those of OnClickChallenge, which checks the first place as
        // well.
        view.SetChallengeButtonState(currentWave < allWave && lastTimes > 0);
        // With everything held nextWave is 101, so the limit keeps the rewards of wave 100 in
        // view.
        view.SetRewards(Things(RewardOf(Math.Min(nextWave, allWave))?.rewardDataList));
        if (currentWave >= allWave)
            view.ShowAllHeld();
        ShowPresents();
        RefreshHero();
    }

    /// <summary>The next one who comes with a fifth wave, or the last of all.</summary>
    private static long GetBossId() =>
        Waves.FirstOrDefault(static wave => wave.bossCount > 0 && wave.waveId >= nextWave) is { } next
        ? LeaderOf(next)
        : Waves.LastOrDefault(static wave => wave.bossCount > 0) is { } last ? LeaderOf(last) : -1;

    /// <summary>
    /// A leader's id may belong to either table. The monster's is asked first and wins if both know
    /// the id; 0 means that neither does.
    /// </summary>
    private static int GetBossModelId(long bossId) =>
        Tables.Row<MonsterAttrNode>(bossId)?.model ?? Tables.Row<HeroAttrNode>(bossId)?.model ?? 0;

    private void RefreshHero()
    {
        // The page may have been closed before the line-up is confirmed.
        if (view is not { } page)
            return;
        page.SetFormationHeroIconItemLock();
        page.ShowTeam(Global.endlessTrialFightTeam);
    }

    /// <summary>
    /// Goes through the whole table and not through the panel's cells, so the point is right before
    /// the panel was ever opened.
    /// </summary>
    private void ShowPresents() => view?.SetRewardRedPoint(Waves.Any(wave =>
        wave.waveId % BossStep == 0 && FirstReward(wave).receiveState == EndlessTrialFirstRewardItem.ReceiveState.canReceive));

    /// <summary>
    /// With highWave 12 and wave 5 in receivedRewardList, wave 5 is alreadyReceived, wave 10
    /// canReceive and wave 15 cantReceive. A wave without a present is cantReceive even when it was
    /// held.
    /// </summary>
    private EndlessTrialFirstRewardItemData FirstReward(EndlessTrialConfigNode wave)
    {
        var things = Things(RewardOf(wave.waveId)?.firstRewardDataList);
        // Goes by the best run and not by currentWave, so a run that begins anew takes no present
        // away.
        var isDone = highWave >= wave.waveId;
        return new EndlessTrialFirstRewardItemData
        {
            waveId = wave.waveId, isDone = isDone, rewardPropList = things,
            bossIconStr = Tables.Row<MonsterAttrNode>(LeaderOf(wave))?.icon_name ?? "",
            receiveState = !isDone || things.Count == 0 ? EndlessTrialFirstRewardItem.ReceiveState.cantReceive
                : receivedRewardList.Contains(wave.waveId) ? EndlessTrialFirstRewardItem.ReceiveState.alreadyReceived
                : EndlessTrialFirstRewardItem.ReceiveState.canReceive,
        };
    }

    /// <summary>The heroes are ready.</summary>
    private static bool ReceivedHeroData(CReadPacket packet)
    {
        if (!Succeeded(packet))
            return false;
        // Heroes are replaced only if the answer brings them; entries that aren't maps are passed
        // over.
        if (packet.data!.GetValueOrDefault("mh") is { } told)
        {
            Global.endlessTrialHeroData = told as JsonMap ?? [];
            foreach (var hero in Global.endlessTrialHeroData.Values.OfType<JsonMap>())
                playerData.GetInstance().ReplaceHeroData(AscertainUtil.TryGetLong(hero, "id", 0), hero);
        }

        // Asked only once the heroes are replaced, and also when the answer brought none.
        MessageController.Instance.Send(MessageID.common_start_endless_trial_req, C2SMessageType.ActiveWait);
        return true;
    }

    private static bool ReceivedChallengeData(CReadPacket packet)
    {
        if (!Succeeded(packet))
            return false;
        // What describes the coming fight is set before ChangeScene, so that the new scene finds
        // it.
        UnsettledFight.Forget();
        (GameLibrary.dungeonId, Global.mCurSceneType, Global.isFB) = (0, SceneType.EndlessTrial, true);
        SceneManage.Instance.SceneType = EnumSceneType.Dungeons;
        ClientSendDataMgr.GetSingle().GetLoginSend().SendChengeScene(ServerMaps.City, ServerMaps.Battle, ServerMaps.ByChoice);
        SceneManage.Instance.ChangeScene(EnumSceneID.Wujinshilian, 3, false, null, null);
        return true;
    }

    private bool ReceivedRewardReceiveData(CReadPacket packet)
    {
        if (!Succeeded(packet))
            return false;
        var wave = packet.GetInt("layer");
        // Must be noted before ShowPresents, which works the red point out from this list. It is
        // noted even if the page has been closed meanwhile.
        receivedRewardList.Add(wave);
        Control.ShowGUI(UIPanelID.UITaskRewardPanel, [EndlessTrialResultData.Read(packet.data!)]);
        view?.SetRewardReceiveButtonState(wave, EndlessTrialFirstRewardItem.ReceiveState.alreadyReceived);
        ShowPresents();
        return true;
    }
}

public sealed partial class CHandleMgr
{
    /// <summary>
    /// Instance goes through this property, so both give the same manager.
    /// </summary>
    public UIEndlessTrialMgr m_UIEndlessTrialMgr => Of<UIEndlessTrialMgr>();
}
