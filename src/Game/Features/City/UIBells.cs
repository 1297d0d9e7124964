using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>The words under what one sees on the square after a victory (<see cref="Homecoming"/>). It passes by itself, or at a touch.</summary>
public sealed class UIBells : GUIBase
{
    /// <summary>In the first evening's first steps one is told how they wake.</summary>
    private const int Beginning = 2;

    public Label title, home;
    public SceneObject words;

    /// <summary>Takes the touch that is enough of it: on the ground it would lead the hero away.</summary>
    public GUISingleButton mask;

    /// <summary>How long the words stay where nothing is seen with them.</summary>
    private const float Alone = 3;

    /// <summary>Who has just touched a page away didn't mean this.</summary>
    private const float Unasked = 0.9f;

    /// <summary>Where all of a chapter stand together, the words are in the sky: below, they would lie on faces.</summary>
    private const float IntoSky = 544;

    private Homecoming? shown;
    private float begun;

    public override UIPanelID GetUIKey() => UIPanelID.UIBells;

    /// <param name="uiParams">None, or a level's number, to see what its victory brought.</param>
    protected override void SetUI(object?[]? uiParams)
    {
        if (uiParams is [string text] && int.TryParse(text, out var level))
        {
            Bells.Remember(level);
            TownBells.Instance.Alive()?.Object.DestroyNow();
            TownBells.HangUp();
        }

        base.SetUI(uiParams);
    }

    protected override void Init()
    {
        base.Init();
        mask.onClick = () =>
        {
            var left = Unasked - (Time.RealSeconds - begun);
            if (left > 0 && !StoryWay.IsHurried)
                return;
            StoryWay.Hurry();
            CallLaterInRealTime(Close, Math.Max(0, left));
        };
    }

    protected override void ShowHandler()
    {
        base.ShowHandler();
        words.LocalPosition = Vector3.UnitY * (Bells.IsNewlyAwake ? IntoSky : 0);
        var levels = Bells.Chapter?.ordinary ?? [];
        var count = Bells.HomeOf(levels);
        if (Bells.IsNewlyAwake)
        {
            title.Text = Bells.Ring ? TI18N.GetLang("bells_ring") : string.Format(TI18N.GetLang("bells_awake"), Bells.Awake);
            home.Text = TI18N.GetLang(Bells.Ring ? "bells_tide" : Bells.Awake == Bells.Count ? "bells_mute" : "bells_hum");
        }
        else
        {
            title.Text = string.Format(TI18N.GetLang("bells_guest"), Bells.Guest);
            home.Text = Bells.Awake == 0 && count <= Beginning ? TI18N.GetLang("bells_rule") : Bells.TellStirring() ?? string.Format(TI18N.GetLang("bells_home"), Bells.Chapter?.MapName, count, levels.Length);
        }

        UIDialogue.ShowTown(false);
        shown.Alive()?.Object.DestroyNow();
        (shown, begun) = (Homecoming.Begin(), Time.RealSeconds);
    }

    protected override void OnFrame()
    {
        base.OnFrame();
        var age = Time.RealSeconds - begun;
        words.Active = age >= (shown.Alive()?.Words ?? 0);
        if (age >= (shown.Alive()?.Length ?? Alone))
            Close();
    }

    protected override void OnRelease()
    {
        base.OnRelease();
        shown.Alive()?.Object.DestroyNow();
        Bells.See();
        UIDialogue.ShowTown(true);
    }

    private void Close() => Control.HideGUI(GetUIKey());
}

/// <summary>The nine in small: golden as far as each has woken, and who still sleeps beside the next.</summary>
public sealed class BellRow : Component
{
    public List<Sprite> awake = [];
    public Label count;

    /// <summary>A bell is narrow at both ends: one sees the first guest's gold, and the last one's grey.</summary>
    private const float Rim = 0.18f, Crown = 0.82f;

    protected override void OnEnabled()
    {
        count.Text = Bells.Ring ? TI18N.GetLang("bells_ring") : Bells.TellStirring() ?? string.Format(TI18N.GetLang("bells_awake"), Bells.Awake);
        foreach (var (i, bell) in awake.Index())
            bell.Fill = FillOf(i + 1);
    }

    internal static float FillOf(int bell) => Bells.ShareOf(bell) is > 0 and < 1 and var share ? float.Lerp(Rim, Crown, share) : Bells.ShareOf(bell);
}

/// <summary>On the square: the bell that wakes next, and how many guests that still takes. Before anybody has come home nobody would understand it.</summary>
public sealed class NextBell : Component
{
    public Sprite awake;
    public Label words;

    public void Show()
    {
        Object.Active = UI_Setting.IsQuiet && GameLibrary.IsMajorScene() && Bells.Next > 0 && Bells.ShareOf(1) > 0;
        (awake.Fill, words.Text) = (BellRow.FillOf(Bells.Next), Bells.TellStirring() ?? "");
    }
}
