using System.Collections;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// The loading screen: a hero, a hint and a bar, while the next scene loads. The bar is full exactly when the scene can appear.
/// A scene that can't be loaded is told, and leads back.
/// </summary>
public sealed partial class UI_Loading : Component
{
    /// <summary>Nobody waits longer for what is only preloaded.</summary>
    private const float Patience = 30;

    /// <summary>By then a scene has loaded on the slowest machine, or never will.</summary>
    private const float MostPatience = 90;

    /// <summary>The page isn't left behind without its hero's picture, but for so many frames it comes or never will.</summary>
    private const int MostKept = 10;

    /// <summary>Guides of the city end there.</summary>
    private const int LeftTheCity = 99;
    private const string NoWay = "UI_guide_014";

    // Where the bar stands when a part of the way is done.
    private const float SceneLoaded = 0.6f;
    private const float AllButDone = 0.95f;

    /// <summary>Shares of the bar in a second, where nothing is left to wait for.</summary>
    private const float Quick = 5;

    public Slider progressBar_liner;
    public Label tipLabel;

    private LoadingState m_loadingStep;
    private SceneLoad? op;
    private float fill;
    private bool isPatient, leadsOn, goesOn;
    private int kept;

    private static bool hasLedOn;

    /// <summary>The next scene is only passed through: nobody sees it, and its page goes on until the scene after it is there.</summary>
    internal static bool LeadsOn { private get; set; }

    public enum LoadingState { Step1, Step2, Step3 }

    private static bool AreTablesThere => DatasManager.Instance.JsonDataIsLoadOver;

    private bool IsSceneThere => op is { Share: >= 0.5f };

    /// <summary>Opens the screen for a change of scene.</summary>
    public static void LoadScene(string sceneName, float loadTime, Action? callBack, Action? completed)
    {
        StartLoadData.GetLoadingData(sceneName, loadTime, callBack, completed);
        Control.ShowGUI(UIPanelID.UILoading);
    }

    protected override void OnCreated()
    {
        (leadsOn, goesOn) = (LeadsOn, hasLedOn);
        (LeadsOn, hasLedOn) = (false, leadsOn);
        progressBar_liner.Value = 0;
        tipLabel.Object.Active = DataDefine.IsHotUpdate && Global.IsFirstLoadingGame;
        ShowHero();
        AudioController.Instance.StopUISound();
        if (Game.Instance is { } game)
            game.ClearMemory();
        EffectPool.Instance.Init();
        Note(ModuleInstructType.First_LoadingGame);
        if (SceneManage.Instance.LastScene == GameLibrary.UI_Major)
            LeaveCity();
        UIIceTowerMgr.Current?.OnDestroyData();
        UIEndlessTrialMgr.Instance.Exit();
        UIEndlessTrialResultMgr.Instance.Close();
        playerData.GetInstance().nearList.Clear();
    }

    protected override void OnStarted()
    {
        fill = Looks.Range(0.01f, 0.03f);
        StartRoutine(Load(SceneManage.Instance.LoadScenceName));
    }

    protected override void OnFrame()
    {
        Grow();
        card.Active = texture.Texture.Alive() is not UnitSheet { IsEmpty: true };
        progressBar_liner.Value = leadsOn ? fill / 2 : goesOn ? (1 + fill) / 2 : fill;
        if (goesOn)
            Window.Current?.LetGo();
        if (fill < 1 || op is null || op.MayActivate)
            return;
        if (leadsOn && kept < (card.Active ? 1 : MostKept))
        {
            Window.Current?.Keep();
            kept++;
            return;
        }

        Note(ModuleInstructType.End_First_LoadingGame);
        Global.IsFirstLoadingGame = false;
        var completed = Global.completed;
        Global.completed = null;
        completed?.Invoke();
        op.MayActivate = true;
    }

    private static void LeaveCity()
    {
        var guide = playerData.GetInstance().guideData;
        (guide.scripId, guide.typeId, guide.stepId, guide.uId) = (0, 0, 0, 0);
        if (ClientNetMgr.GetSingle().IsConnect())
            ClientSendDataMgr.GetSingle().GetGuideSend().SendGuidStep(LeftTheCity);
    }

    private static void Note(ModuleInstructType what)
    {
        if (Global.IsFirstLoadingGame)
            BuriedPointMgr.BuriedPointCall(ModuleType.Loding, what, false);
    }

    private IEnumerator Load(string target)
    {
        if (target.Length == 0)
            target = GameLibrary.Scene_Login;
        (op, isPatient) = (null, true);
        GUIManager.Instance.ForgetGone();
        if (GameLibrary.CheckSceneNeedSync(target))
            Global.ForgetBattle();
        PreloadManager.Instance.Init();
        if (DataDefine.IsHotUpdate)
            yield return SaveAssetBundle.instance.Load(target);
        var since = Time.RealSeconds;
        op = Engine.Scenes.Load(target);
        op.MayActivate = false;
        while (!op.IsMissing && !(IsSceneThere && AreTablesThere) && Time.RealSeconds - since < MostPatience)
            yield return null;
        if (op.IsMissing || !IsSceneThere || !AreTablesThere)
        {
            TellNoWay(target);
            yield break;
        }

        EventManager.Instance.Trigger(new EventLoadSceneProgressBiggerThan50());
        for (since = Time.RealSeconds; Time.RealSeconds - since < Patience && !PreloadManager.Instance.IsLoaded;)
            yield return null;
        isPatient = false;
    }

    /// <summary>Never runs ahead of what has been done; without the tables it creeps.</summary>
    private void Grow()
    {
        if (AreTablesThere)
            m_loadingStep = LoadingState.Step3;
        var (speed, limit) = m_loadingStep switch
        {
            LoadingState.Step1 => (0.5f, 0.9f),
            LoadingState.Step2 => (0.1f, AllButDone),
            _ => (Quick, Reached()),
        };
        fill = Math.Max(fill, Math.Min(limit, fill + speed * Time.RealDelta));
        if (m_loadingStep == LoadingState.Step1 && fill >= 0.89f)
            m_loadingStep = LoadingState.Step2;
    }

    private float Reached()
    {
        if (!IsSceneThere || !AreTablesThere || op!.IsMissing)
            return SceneLoaded;
        var preload = PreloadManager.Instance;
        return preload.IsLoaded || !isPatient ? 1 : SceneLoaded + (AllButDone - SceneLoaded) * preload.Share;
    }

    /// <summary>
    /// Back to the city; who wanted to go there, or has lost the server, begins at the login. Without a login the game ends.
    /// </summary>
    private void TellNoWay(string target)
    {
        Log.Error($"The scene {target} can't be loaded");
        op = null;
        UIPopUp.Instance.InitUI(TI18N.GetLang(NoWay), UIPopupType.OnlyEnSure, "确认", "取消", () => GoBack(target), null, 0);
    }

    private void GoBack(string target)
    {
        if (target == GameLibrary.Scene_Login)
        {
            Host.Quit();
            return;
        }

        Global.completed = null;
        var isCityOpen = target != GameLibrary.UI_Major && ClientNetMgr.GetSingle().IsConnect();
        if (!isCityOpen && Game.Instance is { } game)
            game.ReLogin();
        SceneManage.Instance.LoadScenceName = isCityOpen ? GameLibrary.UI_Major : GameLibrary.Scene_Login;
        fill = 0;
        StartRoutine(Load(SceneManage.Instance.LoadScenceName));
    }
}
