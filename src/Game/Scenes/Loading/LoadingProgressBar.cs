/*
 * On start, hands the pending scene's name, time and callbacks to UI_Loading.LoadScene, then
 * animates itself frame by frame. Each frame the bar does one of three things: fades out once
 * mIsDes is set, rests while m_LoginScene and m_DecompressRes both hold, or creeps towards
 * mMaxNum. Callers steer it through the public fields and setters, and mCurrentNum is static, so
 * the creep carries on from one instance to the next. Slider, labels and runner may be missing and
 * are checked before use.
 */
using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// The loading scene's own part: opens the loading screen for the change of scene that is under way. Where its template has
/// them, a little bar creeps and a figure runs.
/// </summary>
public sealed class LoadingProgressBar : Component
{
    private const int Steps = 7;
    private const int FramesAStep = 3;
    private const float SlowCreep = 0.2f;
    private const float QuickCreep = 0.5f;
    private const float FadeSeconds = 0.5f;

    /// <summary>How far the little bar has crept, in all loading scenes.</summary>
    public static float mCurrentNum;

    /// <summary>The login comes next; files are being unpacked. Together they let the bar rest.</summary>
    public static bool m_LoginScene = true;
    public static bool m_DecompressRes;

    public Slider? mProcess;
    public Label? m_proNumText0;
    public Label? m_proNumText1;
    public Label? m_proNumText2;
    public Sprite? m_roleRunImg;

    /// <summary>Fade before the object goes.</summary>
    public Sprite[] m_SpriteList = [];
    /// <summary>
    /// Set desTime to the present Time.Seconds together with this; a desTime half a second or more
    /// in the past destroys the object on the next frame.
    /// </summary>
    public bool mIsDes;
    public float desTime;

    /// <summary>
    /// Ceiling of the creep: the bar halts at 0.01 until SetMaxNum raises it, and a higher
    /// mCurrentNum is pulled down to it.
    /// </summary>
    private float mMaxNum = 0.01f;
    private float mCurrentDownSize;
    private float mMaxSize;
    private int m_RoleRunIndexer;

    public void SetMaxNum(float most) => mMaxNum = most;

    public float GetCurrentNum() => mProcess.Alive()?.Value ?? 0;

    public void SetRoleRun()
    {
        if (m_roleRunImg != null)
            m_roleRunImg.Object.Active = true;
    }

    public void SetStartProNumText(int maxNum, float maxSize)
    {
        mMaxSize = maxSize;
        Tell(ProgressWords.Downloading, ProgressWords.Count(1, maxNum));
        TellSize();
    }

    /// <summary>
    /// Takes num counted from 0: num 0 of 5 is told as 1 of 5. Clearing mCurrentNum makes the creep
    /// begin again from the left.
    /// </summary>
    public void SetCurrentNum(int num, int maxNum)
    {
        mCurrentNum = 0;
        Fill(0);
        Tell(ProgressWords.Downloading, ProgressWords.Count(num + 1, maxNum));
    }

    public void SetProNumText1Decompress(float size)
    {
        // Sizes add up over the calls, so pass only what was newly added, not the running total.
        mCurrentDownSize += size;
        Tell(ProgressWords.Unpacking, null);
        TellSize();
    }

    public void SetCurrentNumCompress(int index, int total)
    {
        // The cast keeps the fraction: 3 of 4 fills 0.75. It stays visible only while the bar
        // rests, as a creeping frame writes mCurrentNum over it.
        Fill((float)index / total);
        Tell(ProgressWords.Unpacking, ProgressWords.Count(index, total));
    }

    public void SetPos(float x, float y, float z)
    {
        if (Object.Parent is { } parent)
            parent.Position = new Vector3(x, y, z);
    }

    protected override void OnStarted() =>
        UI_Loading.LoadScene(SceneManage.Instance.LoadScenceName, Global.LoadTime, Global.callBack, Global.completed);

    protected override void OnFrame()
    {
        if (m_roleRunImg != null && Time.Frame % FramesAStep == 0)
        {
            m_roleRunImg.SpriteName = ProgressWords.RunningFigure + m_RoleRunIndexer;
            // Runs through pictures 0 to 6 and back to 0, one every third frame, so a round takes
            // 21 frames.
            m_RoleRunIndexer = (m_RoleRunIndexer + 1) % Steps;
        }

        if (mIsDes)
            FadeOut();
        else if (!(m_LoginScene && m_DecompressRes))
            Fill(mCurrentNum = Math.Min(mMaxNum, mCurrentNum + Time.Delta * (m_LoginScene ? SlowCreep : QuickCreep)));
    }

    private void FadeOut()
    {
        // A quarter of a second in, the alpha is 0.5; the clamp keeps it at 0 on the frame that
        // overshoots.
        var passed = Time.Seconds - desTime;
        if (passed >= FadeSeconds)
            Object.Destroy();
        foreach (var sprite in m_SpriteList)
            sprite.Colour = Colour.White.WithAlpha(Math.Clamp(1 - passed / FadeSeconds, 0, 1));
    }

    private void Fill(float share)
    {
        if (mProcess != null)
            mProcess.Value = share;
    }

    private void Tell(string stage, string? count)
    {
        if (m_proNumText1 != null)
            m_proNumText1.Text = stage;
        if (count is not null && m_proNumText2 != null)
            m_proNumText2.Text = count;
    }

    private void TellSize()
    {
        if (m_proNumText0 != null)
            m_proNumText0.Text = $"{NumberText.Of(mCurrentDownSize)}mb/{NumberText.Of(mMaxSize)}mb";
    }
}
