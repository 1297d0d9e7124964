using System.Globalization;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>What the player chooses between two waves; each operation gets the button.</summary>
public interface IUIEndlessTrialBattleCall
{
    void OnClickBack(SceneObject? go);

    void OnClickChallenge(SceneObject? go);

    void OnClickReward(SceneObject? go);
}

/// <summary>
/// Leads from wave to wave: shows which one it is, leaves a breath after each, in which a tap goes on and a button ends it, and
/// sends the next. Who was quick skips some, but none that they never held.
/// </summary>
[PerAccount]
public sealed class UIEndlessTrialBattleMgr() : CHandleBase(null), IUIEndlessTrialBattleCall
{
    private const string WaveEnd = "EndlessTrialWaveEndPanel";
    private const int AllTime = 300, QuickTime = 180;
    private const float SecondsOfWave = 15;
    private const int SecondsToDecide = 3;
    private const float SecondsToWave = 0.5f;

    private static UIEndlessTrialBattleMgr? instance;

    /// <summary>What the interface showed before a wave's end.</summary>
    public int uiCameraLayerMask = -1;
    public UIEndlessTrialBattleCall? view;

    /// <summary>The wave with which it goes on.</summary>
    public int recommendWave = 1;

    /// <summary>What the last wave has brought, once the server has said so.</summary>
    private object[] brought = [];
    private Routine? countdown, delay;
    private BlurEffect? blurOptimized;

    public static UIEndlessTrialBattleMgr Instance => instance ??= new UIEndlessTrialBattleMgr();

    private static UiCamera? Screen => UiRoot.Current.Alive()?.Camera.Alive();

    /// <summary>The scene begins.</summary>
    public void Enter()
    {
        view?.Close();
        view = new UIEndlessTrialBattleCall(this);
        uiCameraLayerMask = Screen?.LayerMask ?? -1;
    }

    /// <summary>The scene is left: nothing is waited for any more.</summary>
    public void Exit()
    {
        CoroutineUtil.Instance.Stop(countdown);
        CoroutineUtil.Instance.Stop(delay);
        ResumeOtherPanels();
        view?.Close();
        view = null;
    }

    public void SetWave(int wave) => view?.SetWave(wave);

    public void SetTime(long seconds) => view?.SetTime(ConvertTime((int)seconds));

    public static string ConvertTime(int seconds) => seconds < 1 ? "00:00" : CDTimer.FormatToMMSS(seconds);

    /// <summary>A wave is held. Who doesn't decide goes on.</summary>
    public void ShowWinPanel(float score, int currentWave, int usedTime)
    {
        if (view is not { } panel)
        {
            // Nobody watches, and so nobody decides.
            recommendWave = GetRecommendWave(currentWave, usedTime);
            Wait();
            return;
        }

        recommendWave = GetRecommendWave(currentWave, usedTime);
        HideOtherPanels();
        panel.ShowBreak(currentWave, ConvertTime(AllTime - usedTime), score, recommendWave,
            UIEndlessTrialMgr.LeaderOf(recommendWave));
        panel.ShowBest(Math.Max(currentWave, UIEndlessTrialMgr.highWave), IsRecord(currentWave));
        panel.SetContinueTime(SecondsToDecide);
        panel.ShowBrought(brought);
        if (currentWave == UIEndlessTrialMgr.highWave + 1 && currentWave > 1)
            FightSounds.Say("record");
        Wait();
    }

    /// <summary>More than ever before. Who is there for the first time has no record to beat.</summary>
    public static bool IsRecord(int wave) => UIEndlessTrialMgr.highWave > 0 && wave > UIEndlessTrialMgr.highWave;

    /// <summary>The server has paid for a wave, before its end is shown or a little later.</summary>
    public void Take(object[] things)
    {
        brought = things;
        view?.ShowBrought(brought);
    }

    /// <summary>The last wave is held.</summary>
    public void ShowTheEndUI(float score, int currentWave, int usedTime)
    {
        HideOtherPanels();
        view?.ShowBest(currentWave, IsRecord(currentWave));
        view?.ShowTheEndUI(currentWave, ConvertTime(AllTime - usedTime), score);
        view?.ShowBrought(brought);
    }

    /// <summary>One wave on for every fifteen seconds that were left, as far as the player has ever been.</summary>
    public static int GetRecommendWave(int currentLevel, int useTime)
    {
        var next = Math.Max(currentLevel + 1, (int)MathF.Floor((QuickTime - useTime) / SecondsOfWave + currentLevel));
        return UIEndlessTrialMgr.highWave > currentLevel ? Math.Min(next, UIEndlessTrialMgr.highWave) : currentLevel + 1;
    }

    /// <summary>Shows everything again.</summary>
    public void HideThisPanels()
    {
        CoroutineUtil.Instance.Stop(countdown);
        view?.HideBreak();
        ResumeOtherPanels();
    }

    /// <summary>Only what lies on the layer of a wave's end is to be seen, before the blurred fight.</summary>
    public void HideOtherPanels()
    {
        if (Screen is { } screen)
            screen.LayerMask = Layers.Mask(WaveEnd);
        if (Camera.Main.Alive() is not { } camera || blurOptimized != null)
            return;
        blurOptimized = camera.Object.AddComponent<BlurEffect>();
        blurOptimized.Iterations = 4;
    }

    public void ResumeOtherPanels()
    {
        if (Screen is { } screen)
            screen.LayerMask = uiCameraLayerMask;
        Time.Factor = 1;
        blurOptimized.Alive()?.Destroy();
        blurOptimized = null;
    }

    public void OnClickChallenge(SceneObject? go) => ContinueChallenge();

    /// <summary>Enough for today: what was held stays held.</summary>
    public void OnClickBack(SceneObject? go)
    {
        Exit();
        GameLibrary.m_IsOpenUIEndlessTrial = true;
        (GameLibrary.dungeonId, GameLibrary.isPVP3, Global.isFB) = (0, false, false);
        if (SceneEndlessTrial.instance.Alive() is { } scene)
            scene.WinCondition(false, true);
        else
            SceneBaseManager.GoHome();
    }

    public void OnClickReward(SceneObject? go)
    {
        HideThisPanels();
        SceneEndlessTrial.instance.Alive()?.EndRun();
    }

    private void Wait() => countdown = CoroutineUtil.Instance.WaitPerSecond(SecondsToDecide, -1, 1, true, TimeToContinue);

    private void TimeToContinue(float left)
    {
        if (left < 0)
            ContinueChallenge();
        else
            view?.SetContinueTime((int)left);
    }

    private void ContinueChallenge()
    {
        brought = [];
        HideThisPanels();
        CoroutineUtil.Instance.Stop(delay);
        delay = CoroutineUtil.Instance.WaitTime(SecondsToWave, true, () =>
        {
            if (SceneEndlessTrial.instance.Alive() is not { } scene)
                return;
            scene.RestorCd();
            scene.StartWave(recommendWave, false);
        });
    }
}

/// <summary>The wave and its clock during the fight; between two waves what was held, and what comes.</summary>
public sealed class UIEndlessTrialBattleCall
{
    private const string Template = "Prefab/UIPanel/EndlessTrialBattlePanel";
    private const int Seconds = 102135;

    private readonly SceneObject? gameObject;

    public UIEndlessTrialBattleCall(IUIEndlessTrialBattleCall calls)
    {
        if (Game.UiRoot is not { } root || ResourceManager.Instance.LoadPrefab(Template) is not { } template)
            return;
        gameObject = template.Copy();
        FerrowUtil.SetParent(gameObject, root);
        var pause = gameObject.Find("Widget2")!;
        pause.SetLayerOfTree(pause.Layer); // the only one that is to be seen then
        pause.Active = false;
        pause.GetComponent<Panel>()!.IsMirrored = Mirroring.CoverUIByHorizontally; // the fight's own signs stay where they are
        Bind("Container1/QuitButton", calls.OnClickBack);
        Notices.Of(pause.Find("Container1/Anywhere")!).Click = calls.OnClickChallenge;
        Bind("Container1/ChallengeButton", calls.OnClickChallenge);
        Bind("Container2/RewardButton", calls.OnClickReward);
        GUIManager.Instance.Set2Top(gameObject);
    }

    public void SetWave(int wave) => Say("Widget1/LevelLabel", Number(wave));

    public void SetTime(string time) => Say("Widget1/TimeLabel", time);

    public void SetContinueTime(int seconds) =>
        Say("Widget2/Container1/Continue/ContinueLabel", Number(seconds) + TI18N.GetLang(Seconds));

    /// <param name="leader">Who is expected with the next wave.</param>
    public void ShowBreak(int wave, string left, float score, int next, string leader)
    {
        Show(wave, left, score, isOver: false);
        Say("Widget2/Container1/Recommend/RecommendLabel", Number(next));
        Say("Widget2/Container1/Recommend/Leader", leader);
        if (gameObject != null)
            gameObject.Find("Widget2/Container1/Quick")!.Active = next > wave + 1;
        Say("Widget2/Container1/Quick", TI18N.GetLang("breakwater_quick"));
        foreach (var line in (ReadOnlySpan<string>)["LastTime", "Score", "Container1/Recommend"])
        {
            if (gameObject.Alive()?.Find("Widget2/" + line)?.GetComponent<MoveTween>() is not { } tween)
                continue;
            tween.Replay();
        }
    }

    public void ShowBest(int best, bool isRecord)
    {
        if (gameObject == null)
            return;
        Say("Widget2/Best/BestLabel", Number(best));
        (gameObject.Find("Widget2/Best/Caption")!.Active, gameObject.Find("Widget2/Best/Record")!.Active) = (!isRecord, isRecord);
    }

    public void ShowTheEndUI(int wave, string left, float score) => Show(wave, left, score, isOver: true);

    /// <summary>Shows what a wave has brought, while its end is to be seen.</summary>
    public void ShowBrought(object[] things)
    {
        if (gameObject.Alive()?.Find("Widget2/Brought") is not { ActiveInTree: true } place)
            return;
        var list = place.GetComponent<GUISingleMultList>()!;
        list.InSize(things.Length, things.Length);
        list.Info(things);
        place.SetLayerOfTree(place.Layer);
    }

    public void HideBreak()
    {
        if (gameObject != null)
            gameObject.Find("Widget2")!.Active = false;
    }

    public void Close()
    {
        if (gameObject != null)
            gameObject.Destroy();
    }

    private static string Number(int number) => number.ToString(CultureInfo.InvariantCulture);

    private void Show(int wave, string left, float score, bool isOver)
    {
        if (gameObject == null)
            return;
        Say("Widget2/Congratulations/WaveLabel", Number(wave));
        Say("Widget2/LastTime/LastTimeLabel", left);
        Say("Widget2/Score/ScoreLabel", score.ToString("G7", CultureInfo.InvariantCulture));
        gameObject.Find("Widget2")!.Active = true;
        (gameObject.Find("Widget2/Container1")!.Active, gameObject.Find("Widget2/Container2")!.Active) = (!isOver, isOver);
    }

    private void Say(string path, string text)
    {
        if (gameObject != null)
            gameObject.Find<Label>(path).Text = text;
    }

    private void Bind(string path, Action<SceneObject?> press)
    {
        var button = gameObject!.Find<GUISingleButton>("Widget2/" + path);
        button.onClick = () => press(button.Object);
    }
}
