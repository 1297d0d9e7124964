using System.Collections;
using System.Numerics;
using Harbour.Engine;
using Oremond;

namespace Harbour.Game;

/// <summary>
/// The loading screen: a hero, a hint and a bar, while the next scene loads. It ends as soon as the scene and the tables are
/// there, and never waits longer than its patience for what is only preloaded.
/// </summary>
public sealed class UI_Loading : Component
{
    private const float Patience = 30;
    private const string FirstScene = "UI_Login";

    /// <summary>The last shown row, so that a caller can show the same hero.</summary>
    public static int index = -1;

    public Label? tipLabel;

    private Slider progressBar_liner = null!;
    private LoadingState m_loadingStep;
    private SceneLoad? op;
    private float fill;
    private bool isPatient = true;

    public enum LoadingState { Step1, Step2, Step3 }

    /// <summary>Opens the screen for a change of scene.</summary>
    public static void LoadScene(string sceneName, float loadTime, Action? callBack, Action? completed)
    {
        Global.LoadScenceName = sceneName;
        Global.LoadTime = loadTime;
        Global.callBack = callBack;
        Global.completed = completed;
        Control.ShowGUI(UIPanelID.UILoading, EnumOpenUIType.HalfOrChild, false, null);
    }

    /// <summary>Name of a hero's class, from 1 to 6.</summary>
    public static string GetType(int profession) => profession is >= 1 and <= 6 ? TI18N.GetLang(100118 + profession) : "";

    protected override void OnCreated()
    {
        progressBar_liner = Object.Find("ProgressBar_liner")!.GetComponent<Slider>()!;
        progressBar_liner.Value = 0;
        if (tipLabel != null)
            tipLabel.Object.Active = false;
        SetText("Label", TI18N.GetLang(100349 + Chance.Range(0, 3)));
        if (ChooseRow() is { } row)
            Show(row);
    }

    protected override void OnStarted()
    {
        if (Game.Instance is { } game)
            game.ClearMemory();
        PreloadManager.Instance.Init();
        fill = Chance.Range(0.01f, 0.03f);
        StartRoutine(Load());
    }

    protected override void OnFrame()
    {
        Grow();
        progressBar_liner.Value = fill;
        if (fill < 1 || op is null || op.MayActivate)
            return;
        var completed = Global.completed;
        Global.completed = null;
        completed?.Invoke();
        op.MayActivate = DatasManager.Instance.JsonDataIsLoadOver && (PreloadManager.Instance.IsLoaded || !isPatient);
    }

    private IEnumerator Load()
    {
        var target = SceneManage.Instance.LoadScenceName;
        op = Engine.Scenes.Load(target.Length == 0 ? FirstScene : target);
        op.MayActivate = false;
        while (op.Share < 0.5f || !DatasManager.Instance.JsonDataIsLoadOver)
            yield return null;
        EventManager.Instance.Trigger(new EventLoadSceneProgressBiggerThan50());
        for (var since = Time.RealSeconds; Time.RealSeconds - since < Patience && !PreloadManager.Instance.IsLoaded;)
            yield return null;
        isPatient = false;
    }

    /// <summary>Runs to the end once the tables are there; before, it creeps towards it.</summary>
    private void Grow()
    {
        if (DatasManager.Instance.JsonDataIsLoadOver)
            m_loadingStep = LoadingState.Step3;
        fill = m_loadingStep switch
        {
            LoadingState.Step3 => Math.Min(1, fill + Time.RealDelta),
            LoadingState.Step1 => Math.Min(0.9f, fill + 0.5f * Time.RealDelta),
            _ => Math.Min(0.95f, fill + 0.1f * Time.RealDelta),
        };
        if (m_loadingStep == LoadingState.Step1 && fill >= 0.89f)
            m_loadingStep = LoadingState.Step2;
    }

    private static Loading_ConfigurationNode? ChooseRow()
    {
        var rows = QvDataNodeTable<Loading_ConfigurationNode>.GetSingleton().DataNodeList?.Values.Where(r => r.released != 0).ToArray() ?? [];
        if (rows.Length == 0)
            return null;
        var row = rows[Chance.Range(0, rows.Length)];
        index = row.id;
        return row;
    }

    private void Show(Loading_ConfigurationNode row)
    {
        if (Object.Find("BG")?.GetComponent<Picture>() is { } picture)
            picture.Texture = ResourceManager.Instance.GetTexture2D("ETexture/" + row.artwork);
        SetSprite("Logo", row.logo);
        SetSprite("Trait", row.trait);
        SetText("Name", row.hero_name);
        SetText("Name_Small", row.hero_name_small);
        SetText("Describe", row.describe_hero);
        SetText("JobBG/Job", GetType(row.profession).Replace(" ", ""));
        Place("Logo", row.logo_site);
        Place("Trait", row.trait_site);
        Place("Segment", row.segment);
        Place("JobBG", row.profession_site);
        Place("Name", row.name_site);
        Place("Name_Small", row.name_small_site);
        Place("Describe", row.describe_site);
    }

    private void SetText(string path, string? text)
    {
        if (Object.Find(path)?.GetComponent<Label>() is { } label)
            label.Text = text ?? "";
    }

    /// <summary>Rows name a sprite as atlas and name, parted by "_".</summary>
    private void SetSprite(string path, string? reference)
    {
        if (Object.Find(path)?.GetComponent<Sprite>() is not { } sprite)
            return;
        var name = reference?.Split('_') is [_, var second, ..] ? second : "";
        sprite.SpriteName = name;
        sprite.Object.Active = name.Length > 0;
    }

    /// <summary>Rows count from the upper left corner of the 1280 x 720 design.</summary>
    private void Place(string path, int[]? site)
    {
        if (site is not [var left, var top, ..] || Object.Find(path)?.GetComponent<Widget>() is not { } widget)
            return;
        var corner = new Vector2(left - Input.ScreenWidth / 2, Input.ScreenHeight / 2 - top);
        widget.Object.LocalPosition = new Vector3(corner - widget.LocalStart - new Vector2(0, widget.Height), 0);
    }
}

/// <summary>Opens the loading screen when the loading scene begins.</summary>
public sealed class LoadingProgressBar : Component
{
    protected override void OnStarted() =>
        UI_Loading.LoadScene(SceneManage.Instance.LoadScenceName, Global.LoadTime, Global.callBack, Global.completed);
}
