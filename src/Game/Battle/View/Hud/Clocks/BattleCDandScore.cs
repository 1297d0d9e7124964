using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Shows how much time a battle has left: its scene's, or a countdown that was started here.</summary>
public sealed class BattleCDandScore : Component
{
    /// <summary>On the story's walks, with a cart or without, nobody needs to know how much time is left before little is.</summary>
    private const int LastSeconds = 60;

    public static BattleCDandScore? instance;

    public Label? LaCD;

    /// <summary>Shines beside it while the time is that of a star.</summary>
    public SceneObject? Star;

    /// <summary>The countdown that runs or ran last. Scenes listen to it.</summary>
    public CDTimer.CD? cd;

    private int shown = int.MinValue;

    /// <summary>Counts down from so many seconds. The whole time is shown with the first second that passes.</summary>
    public void StartCD(int total)
    {
        CDTimer.GetInstance().RemoveCD(cd);
        cd = CDTimer.GetInstance().AddCD(1, RefreshCDLabel, total);
    }

    public void RefreshCDLabel(int countLeft, long id)
    {
        if (this != null && LaCD != null)
            LaCD.Text = CDTimer.FormatToMMSS(countLeft);
    }

    /// <summary>Lets the countdown rest, or go on.</summary>
    public void SetTime(bool isRun)
    {
        if (cd is not null)
            cd.IsRun = isRun;
    }

    protected override void OnCreated()
    {
        instance = this;
        ShowFor(int.MaxValue);
    }

    protected override void OnFrame()
    {
        if (cd is not null || SceneBaseManager.instance.Alive() is not { SecondsLeft: >= 0 and var left } scene)
            return;
        var isForStar = Star != null && scene.SecondsForStar < left;
        if (isForStar)
            left = scene.SecondsForStar!.Value;
        if (left == shown)
            return;
        shown = left;
        Star.Alive()?.Active = isForStar;
        RefreshCDLabel(left, 0);
        ShowFor(left);
    }

    private void ShowFor(int left)
    {
        if (StoryRules.IsStory && SceneBaseManager.instance.Alive() is { sceneType: SceneType.KM or SceneType.KV } && GetComponent<Widget>() is { } plate)
            plate.Alpha = left <= LastSeconds ? 1 : 0;
    }
}
