using Harbour.Engine;

namespace Harbour.Game;

// What lies over fights of two sides: the news of who beat whom, and calls that all can read.
public partial class SceneUIManager
{
    private Label? laChubingCD;

    /// <summary>Who beat whom.</summary>
    public MobaKOInfoPanel? MobaKoInfo { get; private set; }

    /// <summary>Lets a line appear in large letters, and fade.</summary>
    public void FadeChubingCDLabel(string str)
    {
        if (laChubingCD == null)
            return;
        laChubingCD.Object.Active = true;
        laChubingCD.Text = str;
        foreach (var fade in Enumerable.Reverse(laChubingCD.Object.GetComponents<FadeTween>())) // the first has the last word on how it begins
        {
            fade.ResetToStart();
            fade.PlayForward();
        }
    }

    private void FindCourtParts()
    {
        MobaKoInfo = Object.Find(Effects + "MobaKillInfo")?.GetComponent<MobaKOInfoPanel>();
        laChubingCD = Object.Find(Effects + "chubingCD")?.GetComponent<Label>();
    }
}
