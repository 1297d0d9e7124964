using System.Globalization;
using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Shows how much time a battle has left: its scene's, or a countdown that was started here.</summary>
public sealed class BattleCDandScore : Component
{
    /// <summary>On the story's walks, with a cart or without, nobody needs to know how much time is left before little is, or a guest is there; but who has a time to beat. From then on it stays.</summary>
    private const int LastSeconds = 60;

    /// <summary>What a hit costs stands so far beside the clock for a moment, and the clock leaps as it loses that.</summary>
    private const float Beside = 130, Stays = 1.2f, Leaps = 1.25f, LeapSeconds = 0.25f;

    public static BattleCDandScore? instance;

    public Label? LaCD;

    /// <summary>Shines beside it while the time is that of a star.</summary>
    public SceneObject? Star;

    /// <summary>Stands below it in place of the star: whose time it is.</summary>
    public Label? Who;

    /// <summary>The seconds that a hit has just cost.</summary>
    public Label? Lost;

    /// <summary>The countdown that runs or ran last. Scenes listen to it.</summary>
    public CDTimer.CD? cd;

    private int shown = int.MinValue, hits;
    private float hitAt = float.MinValue;
    private bool isSeen;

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
        var isToBeat = Star != null && scene.SecondsToBeat < left && (scene.SecondsToBeat > 0 || left > LastSeconds);
        if (isToBeat)
            left = Unread(scene.Hits) is var unread && scene.SecondsToBeat is > 0 and var toBeat ? toBeat + unread : 0;
        if (left == shown)
            return;
        shown = left;
        var who = isToBeat && left > 0 ? scene.Rival?.Who : null;
        Star.Alive()?.Active = isToBeat && left > 0 && who == null;
        if (Who.Alive() is { } name)
            name.Text = who ?? "";
        RefreshCDLabel(left, 0);
        ShowFor(left);
    }

    /// <summary>The seconds that hits have cost and the clock hasn't lost yet: one reads first how much they have hurt. Then it loses them in the frame in which it says so.</summary>
    private int Unread(int now)
    {
        if (Lost.Alive() is not { } label)
            return 0;
        if (now > hits && !HUDAndHPBarManager.IsHeroStruck)
        {
            hitAt = Time.Seconds;
            label.Text = string.Format(CultureInfo.InvariantCulture, TI18N.GetLang("ClockLoses"), (now - hits) * SceneBaseManager.SecondsPerHit);
            label.Object.Position = ScreenSpace.ToWorld(ScreenSpace.FromWorld(Object.Position) - new Vector2(Beside, 0)) with { Z = label.Object.Position.Z };
            GrowTween.Begin(Object, new Vector3(Leaps, Leaps, 1), Vector3.One, LeapSeconds);
            hits = now;
        }

        label.Object.Active = Time.Seconds < hitAt + Stays;
        return (now - hits) * SceneBaseManager.SecondsPerHit;
    }

    private void ShowFor(int left)
    {
        if (StoryRules.IsStory && SceneBaseManager.instance.Alive() is { sceneType: SceneType.KM or SceneType.KV } scene && GetComponent<Widget>() is { } plate)
            plate.Alpha = (isSeen |= left <= LastSeconds || scene.Rival != null || hitAt > float.MinValue || BossBlood.IsShown) ? 1 : 0;
    }
}
