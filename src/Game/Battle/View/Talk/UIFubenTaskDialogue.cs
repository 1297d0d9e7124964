using Harbour.Engine;

namespace Harbour.Game;

/// <summary>People talk in the middle of a battle. Lines turn once they can have been read; a touch shows the whole line, then goes on to the next; the rest can be skipped.</summary>
public sealed class UIFubenTaskDialogue : GUIBase
{
    private const int ToldAt = 101258, ToldOf = 101259, SkippedAt = 101257;

    /// <summary>The mark of a line during which one sees what it speaks of.</summary>
    private const string SpeaksOfPlace = "there";

    public static UIFubenTaskDialogue? instance;

    /// <summary>People talk: nobody is struck meanwhile.</summary>
    public static bool IsOpen => instance.Alive() is { Object.ActiveInTree: true };

    /// <summary>Hears that the talk is over.</summary>
    [NotContent] public Action? DialogEnd;

    private int plotid;
    private PlotLinesNode? plotLinesNode;
    private TalkView talk = null!;

    public UIFubenTaskDialogue() => instance = this;

    public override UIPanelID GetUIKey() => UIPanelID.UIFubenTaskDialogue;

    protected override void Init()
    {
        talk = Object.GetComponent<TalkView>()!;
        Notices.Of(Object).Click = _ => OnNextStep();
        Notices.Of(Object.Find("Close")!).Click = _ => OnSkipClick();
        (talk.Turned, talk.TurnsByItself) = (OnNextStep, true);
        FightTouch.OfferAgain();
        SetControls(false);
    }

    /// <summary>The number of the first line.</summary>
    protected override void SetUI(object?[]? uiParams)
    {
        if (uiParams is [int first, ..])
            SetData(first);
        base.SetUI(null);
    }

    protected override void ShowHandler() => RefreshData();

    protected override void OnRelease()
    {
        SetControls(true);
        ThirdCamera.instance.Alive()?.LookOnlyAt(null);
        base.OnRelease();
    }

    /// <summary>Bars, clocks and buttons make way for who speaks. After the fight the buttons don't come back.</summary>
    /// <param name="hasWords">Without controls one still reads what people call out.</param>
    internal static void SetControls(bool isShown, bool hasWords = false)
    {
        if (SceneUIManager.instance.Alive()?.GetComponent<Panel>() is { } screen)
            screen.Alpha = isShown || hasWords ? 1 : 0;
        SceneBaseManager.instance.Alive()?.ShowArrow(isShown);
        isShown &= SceneBaseManager.instance.Alive() is not { isDungeonsEnd: true };
        if (SceneUIManager.instance != null && FightTouch._instance.Alive() is { } controls)
            controls.Object.Active = isShown;
        if (EasyTouch.instance.Alive()?.Object.Parent.Alive() is { } stick)
            stick.Active = isShown;
    }

    private void SetData(int id) => (plotid, plotLinesNode) = (id, Tables.Row<PlotLinesNode>(id));

    /// <summary>Shows the line; without one nobody has anything more to say.</summary>
    private void RefreshData()
    {
        if (plotLinesNode is not { } row)
        {
            GameDebug.LogError($"plot line not found id : {plotid}", DebugLevel.None);
            End();
            return;
        }

        ThirdCamera.instance.Alive()?.LookOnlyAt(row.acts.StartsWith(SpeaksOfPlace, StringComparison.Ordinal) ? SceneBaseManager.instance.Alive()?.SpokenOf : null);
        talk.Say(Speaker.Of(row.speakerType, FerrowUtil.StringToLong(row.speakerID)), row.Content, row.acts, row.holds);
    }

    private void OnNextStep()
    {
        if (talk.Finish())
            return;
        if (plotLinesNode is not { nextplot: not 0 } row)
        {
            End();
            return;
        }

        SetData(row.nextplot);
        RefreshData();
        // What is told before the player has a name is the beginning of the game: how far people read it is kept.
        if (playerData.GetInstance().selfData.playerId == 0)
            Game.SaveFile(TI18N.GetLang(ToldAt) + plotLinesNode?.Content + TI18N.GetLang(ToldOf) + Time.UtcNow);
    }

    private void OnSkipClick()
    {
        Game.SaveFile(TI18N.GetLang(SkippedAt) + Time.UtcNow);
        End();
    }

    private void End()
    {
        Control.HideGUI(GetUIKey());
        var told = DialogEnd;
        DialogEnd = null;
        told?.Invoke();
    }
}
