using System.Globalization;
using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Shows how much time a battle has left: its scene's, or a countdown that was started here.</summary>
public sealed class BattleCDandScore : Component
{
    /// <summary>On the story's walks, with a cart or without, nobody needs to know how much time is left before little is, or a guest is there; but who has a time to beat. From then on it stays.</summary>
    private const int LastSeconds = 60;

    /// <summary>What a hit costs stands so far beside the clock, so that one sees what it is about, and bumps into its edge, never onto its digits, once one has read how much it has hurt: it leaps.</summary>
    private const float Beside = 130, Edge = 92, Flies = 1.2f, Leaps = 1.25f, LeapSeconds = 0.25f;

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
            left = Fly(scene.Hits) is var flies && scene.SecondsToBeat is > 0 and var toBeat ? toBeat + flies : 0;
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

    /// <summary>Lets them fly, and returns how many of them the clock hasn't lost yet.</summary>
    private int Fly(int now)
    {
        if (Lost.Alive() is not { } label)
            return 0;
        if (now > hits && !label.Object.Active && !HUDAndHPBarManager.IsHeroStruck)
        {
            hitAt = Time.Seconds;
            label.Text = string.Format(CultureInfo.InvariantCulture, TI18N.GetLang("ClockLoses"), (now - hits) * SceneBaseManager.SecondsPerHit);
            label.Object.Active = true;
            ShowFor(shown);
        }

        if (!label.Object.Active)
            return (now - hits) * SceneBaseManager.SecondsPerHit;
        var way = Math.Clamp((Time.Seconds - hitAt) / Flies, 0, 1);
        label.Object.Position = ScreenSpace.ToWorld(ScreenSpace.FromWorld(Object.Position) - new Vector2(Maths.Lerp(Beside, Edge, MathF.Pow(way, 6)), 0)) with { Z = label.Object.Position.Z };
        if (way < 1)
            return (now - hits) * SceneBaseManager.SecondsPerHit;
        hits = now;
        label.Object.Active = false;
        GrowTween.Begin(Object, new Vector3(Leaps, Leaps, 1), Vector3.One, LeapSeconds);
        return 0;
    }

    private void ShowFor(int left)
    {
        if (StoryRules.IsStory && SceneBaseManager.instance.Alive() is { sceneType: SceneType.KM or SceneType.KV } scene && GetComponent<Widget>() is { } plate)
            plate.Alpha = (isSeen |= left <= LastSeconds || scene.Rival != null || hitAt > float.MinValue || BossBlood.IsShown) ? 1 : 0;
    }
}
