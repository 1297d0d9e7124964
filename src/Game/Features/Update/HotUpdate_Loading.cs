using System.Collections;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// The first screen: brings the game's resources up to date, then leads to the login. What goes wrong is told, with a way to
/// try again.
/// </summary>
public sealed partial class HotUpdate_Loading : Component
{
    private const string FirstScene = "UI_Login";
    private const string City = "UI_MajorCity01";

    /// <summary>
    /// Kept as "Ok" once the platform's own files have been unpacked, or there are none: from then on nothing is asked.
    /// </summary>
    private const string IsOk = "IsOk";

    /// <summary>A slow start shows another picture and a hint.</summary>
    private const float SlowSeconds = 15;

    /// <summary>
    /// A usual start is over by then: nobody would see the picture, and drawing it takes as long as all the rest.
    /// </summary>
    private const float PictureSeconds = 1;

    public static HotUpdate_Loading? instance;

    public Label tipLabel;
    public Label tipLabel1;
    public MessagePanel Meesage;
    public Texture[] tex = [];

    /// <summary>Files arrive zipped.</summary>
    public bool isUseZip;

    private Slider progressBar_liner;
    private Picture texture;
    private Label label;

    /// <summary>Null when the game saves nothing: then there are no updates.</summary>
    private UpdateFolder? folder;
    private Routine? update;
    private bool isLeaving;
    private bool IsWaitToLogin;

    protected override void OnCreated()
    {
        instance = this;
        DataDefine.IsHotUpdate = true;
        progressBar_liner = BrevikUtil.FindComponent<Slider>(Object, "ProgressBar_liner")!;
        texture = BrevikUtil.FindComponent<Picture>(Object, "BG")!;
        label = BrevikUtil.FindComponent<Label>(Object, "Label")!;
        progressBar_liner.Value = 0;
        tipLabel1.Object.Active = false;
        Meesage.Object.Active = false;
        texture.Object.Active = false;
        CallLater(() => texture.Object.Active = true, PictureSeconds);
        CallLater(SetTexure, SlowSeconds);
        if (ResLoad.LOCAL_RES_PATH.Length > 0)
            folder = new UpdateFolder(ResLoad.LOCAL_RES_PATH);
    }

    protected override void OnStarted()
    {
        if (folder is null || !Try(folder.Settle) || Settings.Get(IsOk, "").Length > 0)
            LoadScene();
        else
            GetAndroidPlatform();
    }

    protected override void OnFrame()
    {
        var next = progressBar_liner.Value + Looks.Range(0, 0.003f);
        if (IsWaitToLogin && next < 0.82f)
            progressBar_liner.Value = next;
    }

    /// <summary>Files may be locked, the disk may be full. Whoever calls this says what follows.</summary>
    private static bool Try(Action change)
    {
        try
        {
            change();
            return true;
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException or InvalidDataException)
        {
            Log.Warning("The update can't go on: " + exception.Message);
            return false;
        }
    }

    private void SetTexure()
    {
        if (tex.Length > 0)
            texture.Texture = tex[Looks.Range(0, tex.Length)];
        label.Text = TI18N.GetLang("UI_guide_00" + Looks.Range(1, 4));
    }

    /// <summary>Asks the player what to do. A no ends the game.</summary>
    private void Ask(string question, Action yes) => Meesage.SetTishiLabel(question, yes, Host.Quit);

    private void LoadScene()
    {
        if (isLeaving)
            return;
        isLeaving = true;
        StartRoutine(Leave());
    }

    private IEnumerator Leave()
    {
        progressBar_liner.Value = 0;
        tipLabel.Text = DataDefine.languageType == LanguageType.chinese
            ? "正在初始化游戏资源(首次加载时间较久请耐心等待)"
            : TI18N.GetLang("UI_guide_010");
        IsWaitToLogin = true;
        yield return SaveAssetBundle.instance.Load(FirstScene);
        yield return SaveAssetBundle.instance.Load(City);
        IsWaitToLogin = false;
        progressBar_liner.Value = 1;
        tipLabel.Text = TI18N.GetLang("UI_guide_009");
        Engine.Scenes.Load(FirstScene);
    }
}
