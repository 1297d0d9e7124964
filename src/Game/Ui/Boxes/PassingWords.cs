/*
 * Puts up three independent kinds of passing display. PromptPanel holds a strip and fades it frame
 * by frame. CommBombUIMgr runs a routine on the Game instance that copies a hidden label for each
 * text, and each copy rises and then destroys itself. ScreenshotBG captures the screen at the end
 * of a frame, shows it in its Picture and keeps the texture until the next capture or its own
 * destruction.
 */
using System.Collections;
using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>A strip with a short text that fades by itself; a touch hides it.</summary>
public sealed class PromptPanel : Component
{
    private const float HoldSeconds = 0.5f;

    private static PromptPanel? instance;

    public Label prompt;
    public Sprite bgBtn;

    private float timer;
    private bool isHide;

    public static PromptPanel? Instance => instance.Alive();

    public void ShowPrompt(string prompt)
    {
        bgBtn.Alpha = 1;
        this.prompt.Text = prompt;
        isHide = true;
    }

    public void Hide() => bgBtn.Alpha = 0;

    protected override void OnCreated()
    {
        instance = this;
        bgBtn = Object.Find<Sprite>("BG");
        prompt = bgBtn.Object.Find<Label>("Prompt");
    }

    protected override void OnStarted() => Notices.Of(bgBtn.Object).Click = _ => OnBGBtnClick();

    protected override void OnFrame()
    {
        if (!isHide)
            return;
        // The timer first counts out the hold; from 0.5 on the fade below runs, so a full strip is
        // gone about 1.5 seconds after the timer left 0.
        timer += Time.Delta;
        if (timer < HoldSeconds)
            return;
        // Alpha falls by 1 a second. The clamp makes it land on exactly 0, which the comparison
        // below needs to end the fade and reset the timer.
        bgBtn.Alpha = Math.Max(0, bgBtn.Alpha - Time.Delta);
        if (bgBtn.Alpha == 0)
            (isHide, timer) = (false, 0);
    }

    private void OnBGBtnClick() => Hide();
}

/// <summary>Short texts that rise one after another.</summary>
public sealed class CommBombUIMgr
{
    private const string Path = "Prefab/UIPanel/CommBombWordUIPanel";
    private const float PauseSeconds = 0.25f;
    private const float RiseSeconds = 1;
    private const float RiseHeight = 150;

    private static CommBombUIMgr? _instance;

    private readonly SceneObject? _curTran;
    private readonly SceneObject? _laParPoint;
    private readonly SceneObject? _labPrefab;
    private Routine? cor;

    private CommBombUIMgr(SceneObject? parent)
    {
        _curTran = GUIManager.Instance.CreatPrefab(Path, parent, null);
        if (_curTran == null)
        {
            GameDebug.LogError("加载预设为空！！！", DebugLevel.None);
            return;
        }

        _laParPoint = _curTran.Find("TipsPar");
        _labPrefab = _curTran.Find("TipsPar/Label");
        if (_labPrefab != null)
            _labPrefab.Active = false;
    }

    public static CommBombUIMgr Instance(SceneObject? parent)
    {
        // The parent counts only when a panel is made: at first, after OnDestroy, or when the
        // former object is gone or failed to load.
        if (_instance is null || _instance._curTran == null)
            _instance = new CommBombUIMgr(parent);
        return _instance;
    }

    /// <summary>Shows the texts. Those that still wait from before are dropped.</summary>
    public void ShowUI(List<string> list)
    {
        StopCoroutine();
        if (Game.Instance is { } game)
            cor = game.StartRoutine(Rise(list));
    }

    /// <summary>
    /// Stops only the texts still to come; copies already rising go on, since their own tween moves
    /// and destroys them.
    /// </summary>
    public void StopCoroutine()
    {
        if (Game.Instance is { } game)
            game.StopRoutine(cor);
        cor = null;
    }

    public void OnDestroy()
    {
        StopCoroutine();
        if (_curTran != null)
            _curTran.Destroy();
        _instance = null;
    }

    private IEnumerator Rise(List<string> list)
    {
        foreach (var text in list)
        {
            // Checked again for each text, because the panel may go away during the pause.
            if (_labPrefab == null)
                yield break;
            Rise(_labPrefab, text);
            yield return Wait.Seconds(PauseSeconds);
        }
    }

    private void Rise(SceneObject template, string text)
    {
        var word = template.Copy(_laParPoint);
        word.ResetPlace();
        if (word.GetComponent<Label>() is { } label)
            label.Text = text;
        // The template is inactive, so the copy is switched on here, once its place and text are
        // set.
        word.Active = true;
        // A tween that the template brings keeps its own path and duration; only a newly added one
        // gets the 150 units in 1 second.
        if (word.GetComponent<MoveTween>() is not { } tween)
        {
            tween = word.AddComponent<MoveTween>();
            (tween.To, tween.Seconds) = (new Vector3(0, RiseHeight, 0), RiseSeconds);
        }

        tween.Finished = word.Destroy;
        tween.PlayForward();
    }
}

/// <summary>Shows a still of the screen in the picture on its object.</summary>
public sealed class ScreenshotBG : Component
{
    public bool m_TakeScreenShot;

    /// <summary>Called when a still was taken.</summary>
    public CapturedBG? OnCapturedBG;

    private Picture? m_UITex;
    private Texture? m_Tex;

    public delegate void CapturedBG();

    public void Toggle(bool visible)
    {
        if (m_UITex == null)
            return;
        if (visible)
            StartRoutine(Capture(m_UITex));
        else
            m_UITex.Enabled = false;
    }

    protected override void OnCreated()
    {
        m_UITex = GetComponent<Picture>();
        // Without a Picture the component switches itself off, and Toggle does nothing.
        Enabled = m_UITex != null;
    }

    protected override void OnDestroyed() => Forget();

    private IEnumerator Capture(Picture on)
    {
        yield return Wait.FrameEnd;
        // The former still must be freed before m_Tex is overwritten, as the field holds the only
        // reference that Forget can free.
        Forget();
        on.Texture = m_Tex = Texture.OfScreen();
        on.Resize(Input.ScreenWidth, Input.ScreenHeight);
        on.Enabled = true;
        OnCapturedBG?.Invoke();
    }

    private void Forget()
    {
        if (m_Tex != null)
            Resources.Free(m_Tex);
        m_Tex = null;
    }
}
