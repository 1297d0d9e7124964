/*
 * Turns the steps of an update into one bar and three texts. Most reports pass through Tell, which
 * sets the bar, names the stage and writes the count; the size text has its own path. Sizes build
 * up in mCurrentDownSize between calls, against the maximum that SetStartProNumText stores, so
 * that call comes first.
 */
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Shows how far a download has come, and what follows it: unpacking, reading, comparing.</summary>
public sealed class ProgressBar : GUIBase
{
    /// <summary>The last one made.</summary>
    public static ProgressBar? single;

    /// <summary>Sizes, what is being done, and how many files.</summary>
    public GUISingleLabel m_proNumText0;
    public GUISingleLabel m_proNumText1;
    public GUISingleLabel m_proNumText2;

    private Slider? mProcess;
    private float mCurrentDownSize;
    private float mMaxSize;

    public ProgressBar() => single = this;

    public override UIPanelID GetUIKey() => UIPanelID.ProgressBar;

    public float GetCurrentNum() => mProcess.Alive()?.Value ?? 0;

    public void ShowStr(string text) => m_proNumText1.text = text;

    public void SetStartProNumText(int maxNum, float maxSize)
    {
        mMaxSize = maxSize;
        ShowStr(ProgressWords.Downloading);
        m_proNumText2.text = ProgressWords.Count(1, maxNum);
        m_proNumText0.Object.Active = true;
        m_proNumText0.text = ProgressWords.SizeAlike(mCurrentDownSize, mMaxSize);
    }

    /// <summary>
    /// Tell sets the bar by finished files, then the count is rewritten for the one in work: num 2
    /// of 5 gives a bar of 0.4 and a count of 3.
    /// </summary>
    public void SetCurrentNum(int num, int maxNum)
    {
        Tell(ProgressWords.Downloading, num, maxNum);
        m_proNumText2.text = ProgressWords.Count(num + 1, maxNum);
    }

    /// <summary>
    /// Takes an increment, not a total: 3 and then 4 add 7.
    /// </summary>
    public void SetProNumText1Decompress(float size)
    {
        mCurrentDownSize += size;
        ShowStr(ProgressWords.Unpacking);
        m_proNumText0.text = ProgressWords.SizeOwn(mCurrentDownSize, mMaxSize);
    }

    public void SetCurrentNumCompress(int index, int total)
    {
        Tell(ProgressWords.Unpacking, index, total);
        // Stays hidden until SetStartProNumText turns it on again.
        m_proNumText0.Object.Active = false;
    }

    public void LoadCurrentNumCompress(int index, int total) => Tell(ProgressWords.Reading, index, total);

    public void ComparisonResource(int index, int max) => Tell(ProgressWords.Comparing, index, max);

    protected override void OnLoad()
    {
        base.OnLoad();
        mProcess = BrevikUtil.FindComponent<Slider>(Object, "MProcess");
    }

    private void Tell(string stage, int index, int total)
    {
        // Before OnLoad has found the slider, only the texts change.
        if (mProcess != null)
            mProcess.Value = total > 0 ? (float)index / total : 0;
        ShowStr(stage);
        m_proNumText2.text = ProgressWords.Count(index, total);
    }
}
