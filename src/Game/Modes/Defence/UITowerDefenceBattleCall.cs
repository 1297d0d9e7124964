using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>What the buttons of the choice do; each gets its own object.</summary>
public interface IUITowerDefenceBattleCall
{
    void OnClickTowerImmunity(SceneObject? go);

    void OnClickMonstersDizziness(SceneObject? go);

    void OnClickHeroAttackUp(SceneObject? go);
}

/// <summary>
/// The panel of a defended camp: first the choice of a skill, then the waves. Where nobody watches it has no objects, and shows nothing.
/// </summary>
public sealed class UITowerDefenceBattleCall
{
    private const string Template = "Prefab/UIPanel/TowerDefencePanel";
    private const float SaveSeconds = 2, LinesSeconds = 4;
    private const float ArrowsAcross = 430, ArrowsUp = 170, ArrowsAbove = 15;
    private const int ChoiceBefore = 101276, ChoiceAfter = 101277, WaveAfter = 101278;

    private readonly SceneObject? widget1, widget2;
    private readonly Label? waveIdLabel, lastTimeLabel, randomNewSkillTimeLabel, campLabel;
    private readonly Slider? campMeter;
    private readonly MoveTween[] bossWarnTweens = [];
    private readonly GrowTween? bgScaleTween, saveWarnTween;
    private readonly Sprite? waveSprite;
    private readonly SceneObject? bossWarning, waveEffect, lines;
    private Routine? secondRoutine, linesRoutine;

    public UITowerDefenceBattleCall(IUITowerDefenceBattleCall calls)
    {
        if (UiRoot.Current.Alive() is not { } root || ResourceManager.Instance.LoadPrefab(Template) is not { } template)
            return;
        gameObject = template.Copy(root.Object);
        gameObject.Name = "TowerDefencePanel";
        GUIManager.Instance.Set2Top(gameObject);
        widget1 = gameObject.Find("Widget1")!;
        lines = widget1.Find("Lines");
        waveIdLabel = Part<Label>(widget1, "Wave");
        lastTimeLabel = Part<Label>(widget1, "LastTime");
        campLabel = Part<Label>(widget1, "Camp/Share");
        campMeter = Part<Slider>(widget1, "Camp");
        bossWarning = widget1.Find("BossWarning");
        bossWarnTweens = [.. bossWarning!.GetComponentsBelow<MoveTween>(withInactive: true)];
        bgScaleTween = Part<GrowTween>(widget1, "WaveWarning/bg");
        waveSprite = Part<Sprite>(widget1, "WaveWarning/bg/WaveSprite");
        waveEffect = widget1.Find("WaveWarning/ZhanDou_TS_01");
        saveWarnTween = Part<GrowTween>(widget1, "SaveWarning/bg");

        widget2 = gameObject.Find("Widget2")!;
        widget2.GetComponent<Panel>()!.IsMirrored = Mirroring.CoverUIByHorizontally; // the fight's own signs stay where they are
        randomNewSkillTimeLabel = Part<Label>(widget2, "Bg/Label10");
        Bind("TowerImmunity", calls.OnClickTowerImmunity);
        Bind("MonstersDizziness", calls.OnClickMonstersDizziness);
        Bind("HeroAttackUp", calls.OnClickHeroAttackUp);
        widget1.Active = false;
    }

    public SceneObject? gameObject { get; }

    /// <summary>The button of a skill, whose picture the chosen skill takes along.</summary>
    public SceneObject? ButtonOf(TDNewSkillType skill) => widget2.Alive()?.Find(skill.ToString());

    /// <summary>The panel is gone at once.</summary>
    public void Exit()
    {
        CoroutineUtil.Instance.Stop(secondRoutine);
        CoroutineUtil.Instance.Stop(linesRoutine);
        if (gameObject != null)
            gameObject.DestroyNow();
    }

    public void Hide()
    {
        if (gameObject != null)
            gameObject.Active = false;
    }

    public void ShowWaves()
    {
        if (gameObject == null)
            return;
        (gameObject.Active, widget1!.Active, widget2!.Active) = (true, true, false);
    }

    public void SetRandomNewSkillTime(int seconds) =>
        Say(randomNewSkillTimeLabel, TI18N.GetLang(ChoiceBefore) + seconds + TI18N.GetLang(ChoiceAfter));

    /// <summary>Nobody chooses for the player.</summary>
    public void HideRandomNewSkillTime() => Say(randomNewSkillTimeLabel, "");

    /// <summary>Where a place has helps of its own, the cards say so.</summary>
    public void ShowOffers(IEnumerable<TDNewSkillNode> offers)
    {
        foreach (var row in offers.Where(static row => row.name.Length > 0))
        {
            if (ButtonOf(row.newSkillType).Alive() is not { } card)
                continue;
            Say(Part<Label>(card, "Name"), row.name);
            Say(Part<Label>(card, "About"), row.about);
            card.Find<Sprite>("IconSprite").SpriteName = row.icon;
            widget2!.Find("Bg/Keeps")!.Active = false; // they work by themselves
        }
    }

    /// <summary>One chooses a help against somebody: shows their faces.</summary>
    public void ShowFoes(IEnumerable<string> faces)
    {
        if (widget2.Alive()?.Find("Bg/Foes") is not { } row)
            return;
        foreach (var (place, face) in row.Children.Zip(faces))
        {
            var picture = place.GetComponent<Sprite>()!;
            (picture.Atlas, picture.SpriteName) = (ResourceManager.Instance.GetUIAtlas("UIHeroHead"), face);
            place.Active = true;
        }

        row.GetComponent<Layout>()!.LayOutLater();
    }

    /// <summary>Not every camp is a tent.</summary>
    public void ShowGuarded(string? icon)
    {
        if (icon is not null && campMeter.Alive()?.Object.Find("Icon").Alive()?.GetComponent<Sprite>() is { } sign)
            sign.SpriteName = icon;
    }

    public void SetWaveId(int wave, int maxWave) => Say(waveIdLabel, $"{wave}/{maxWave}");

    public void SetLastTime(int seconds) => Say(lastTimeLabel, seconds + TI18N.GetLang(WaveAfter));

    /// <summary>No more wave comes: there is nothing to wait for.</summary>
    public void HideLastTime() => Say(lastTimeLabel, "");

    /// <summary>How much of its health the camp still has.</summary>
    public void SetCampHealth(float share)
    {
        if (campMeter != null)
            campMeter.Value = share;
        Say(campLabel, $"{MathF.Ceiling(share * 100)}%");
    }

    /// <summary>From the heroes, a line begins over there: its arrow stands on that side of the picture.</summary>
    public void PointLine(int line, Vector3 way)
    {
        if (lines.Alive()?.Children.ElementAtOrDefault(line) is not { } arrow)
            return;
        var (sin, cos) = MathF.SinCos(MathF.Atan2(way.X, way.Z));
        arrow.LocalPosition = new Vector3(ArrowsAcross * sin, ArrowsAbove + ArrowsUp * cos, 0);
        arrow.LocalAngles = new Vector3(0, 0, MathF.Atan2(cos, sin) * 180 / MathF.PI);
    }

    /// <summary>Points for a while to where the wave comes from.</summary>
    public void ShowLines(params ReadOnlySpan<bool> isUsed)
    {
        if (lines == null)
            return;
        CoroutineUtil.Instance.Stop(linesRoutine);
        for (var i = 0; i < isUsed.Length; i++)
        {
            lines.Children[i].Active = isUsed[i];
            WaveWarnings.Begin(lines.Children[i].GetComponent<FadeTween>()!); // all beat together
        }

        linesRoutine = CoroutineUtil.Instance.WaitTime(LinesSeconds, true, () => ShowLines(false, false, false));
    }

    /// <summary>Somebody calls for help: one arrow is enough.</summary>
    public void HideLines()
    {
        if (lines.Alive()?.Children.Any(static arrow => arrow.Active) == true)
            ShowLines(false, false, false);
    }

    /// <summary>Announces a wave; -1 is the last, with which somebody large comes. Whoever steers in the story sees him come, and no band lies over that.</summary>
    public void ShowWarning(int wave)
    {
        if (gameObject == null || wave == -1 && StoryRules.IsFirstTwo && CharacterManager.IsSteered)
            return;
        if (wave == -1)
        {
            Headlines.Take(bossWarning!, WaveWarnings.BossSeconds);
            bossWarning!.Active = true;
            WaveWarnings.Play(bossWarnTweens);
            return;
        }

        ShowWaveSprite(wave);
        secondRoutine = CoroutineUtil.Instance.WaitTime(WaveWarnings.Seconds, true, () =>
        {
            if (gameObject != null)
                WaveWarnings.End(bgScaleTween!, waveEffect);
        });
    }

    public void ShowWaveSprite(int wave)
    {
        if (gameObject != null)
            WaveWarnings.Play(bgScaleTween!, waveSprite, waveEffect, wave);
    }

    /// <summary>The camp is in danger.</summary>
    public void ShowSaveCamp()
    {
        if (gameObject == null)
            return;
        var band = saveWarnTween!;
        Headlines.Take(band.Object, SaveSeconds);
        band.Object.Active = true;
        WaveWarnings.Begin(band);
        secondRoutine = CoroutineUtil.Instance.WaitTime(SaveSeconds, true, () =>
        {
            if (gameObject != null)
                band.PlayReverse();
        });
    }

    private static T? Part<T>(SceneObject parent, string path) where T : Component => parent.Find(path).Alive()?.GetComponent<T>();

    private static void Say(Label? label, string text)
    {
        if (label != null)
            label.Text = text;
    }

    private void Bind(string name, Action<SceneObject?> choose)
    {
        var button = widget2!.Find(name);
        if (button.Alive()?.GetComponent<GUISingleButton>() is { } touch)
            touch.onClick = () => choose(button);
    }
}
