using System.Collections;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// Two pieces of gear, of which the player takes one: after the victory that brought them, or out of the bag. Who would wear each, and
/// what it does for them, stands beside it. A touch beside them leaves the choice for later. With the level's third star there is nothing to
/// choose: one press anywhere, and each flies to whoever wears it.
/// </summary>
public sealed class UIGearChoice : GearPage
{
    /// <summary>Then one looks at who wears it.</summary>
    private const float Admiring = 1.1f;

    /// <summary>Nobody means what came up under their hand; who touches beside the pieces has longer to mean it.</summary>
    private const float UntilSeen = 0.3f;

    public List<GearChoiceRow> rows = [];

    /// <summary>What becomes of the other one.</summary>
    public Label hint;

    public Label title;

    /// <summary>Takes both, where both are theirs.</summary>
    public GUISingleButton bothBtn;

    private List<GearOption> options = [];
    private GearChoiceRow? taken;
    private bool isBoth;
    private long tray;

    public override UIPanelID GetUIKey() => UIPanelID.UIGearChoice;

    protected override uint[] HearsOf => [MessageID.common_use_item_ret];

    /// <summary>It is theirs: on with it.</summary>
    public override void ReceiveData(uint messageID)
    {
        if (taken == null)
            return;
        if (playerData.GetInstance().GetItemCountById(taken.Option.Piece.Id) > 0)
            StartRoutine(Wear(taken));
        else
            taken = null; // refused: one may choose again
    }

    /// <summary>The tray, and what comes next.</summary>
    protected override void SetUI(object?[]? uiParams)
    {
        tray = uiParams is [long given, ..] ? given : GearChoice.Waiting ?? 0;
        then = uiParams?.ElementAtOrDefault(1) as Action;
        base.SetUI(uiParams);
    }

    protected override void Init()
    {
        base.Init();
        CallLater(LetChoose, UntilSeen);
        CallLater(() =>
        {
            if (taken == null)
                mask.onClick = isBoth ? () => Take(rows[0]) : Leave;
        }, UntilTouched);
    }

    protected override void ShowHandler()
    {
        base.ShowHandler();
        if (GearChoice.LevelOf(tray) is { } level)
            TellOfStar(level);
        options = GearChoice.Look(tray, isBoth);
        (bothBtn.Object.Active, hint.Object.Active) = (isBoth, !isBoth);
        foreach (var (i, row) in rows.Index())
        {
            row.Object.Active = i < options.Count;
            if (i < options.Count)
                row.Show(options[i], isBoth);
        }
    }

    /// <summary>The third star of the level that brought them brings the other piece, too. Who chooses later reads which level that was.</summary>
    private void TellOfStar(SceneNode level)
    {
        var isHere = UITheBattle.instance.Alive() is { IsWon: true } && GameLibrary.dungeonId == level.SceneId;
        isBoth = isHere && GameLibrary.star.LastOrDefault() == 1 || GameLibrary.mapOrdinary.GetValueOrDefault(level.bigmap_id)?.GetValueOrDefault(level.SceneId)?.LastOrDefault() == 1;
        hint.Text = isHere ? TI18N.GetLang("GearChoiceStar") : string.Format(TI18N.GetLang("GearChoiceStarOf"), LevelNumbers.Of(level.SceneId));
        if (isBoth)
            title.Text = TI18N.GetLang("GearChoiceBoth");
    }

    private void LetChoose()
    {
        foreach (var row in rows)
            row.GetComponent<GUISingleButton>()!.onClick = () => Take(row);
        bothBtn.onClick = () => Take(rows[0]);
    }

    private void Take(GearChoiceRow row)
    {
        if (taken != null)
            return;
        taken = row;
        NotePress();
        ClientSendDataMgr.GetSingle().GetItemSend().SendUseItem(tray, "", 1, row.Option.Piece.Id);
    }

    private IEnumerator Wear(GearChoiceRow chosen)
    {
        TakePresses();
        bothBtn.Object.Active = false;
        foreach (var other in rows.Where(other => other != chosen && !isBoth))
            other.Fade();
        foreach (var done in rows)
            done.GetComponent<HitArea>()!.Enabled = false;
        var given = isBoth ? rows.Take(options.Count).ToArray() : [chosen];
        foreach (var option in given.Select(static row => row.Option).Where(static option => option.IsWorn))
            GearFinds.Wear(new GearFind(option.Piece, option.Hero, 0));
        foreach (var row in given)
            yield return Fly(row, row.Option.IsWorn ? row.Option.Hero : null);
        yield return Look(Admiring);
        Leave();
    }
}

/// <summary>One of the pieces.</summary>
public sealed class GearChoiceRow : GearRow
{
    private const float Passed = 0.35f;

    public Label before;

    public GearOption Option { get; private set; } = null!;

    /// <param name="option">The piece.</param>
    /// <param name="isGiven">It is theirs: then one reads whose, and else what makes way for it.</param>
    public void Show(GearOption option, bool isGiven)
    {
        Option = option;
        Show(option.Piece, option.Hero);
        gain.Text = option.Gain;
        before.Text = !option.IsWorn ? "" : isGiven ? string.Format(TI18N.GetLang("GearChoiceFor"), option.Hero.node?.name()) : option.Before;
    }

    /// <summary>This one goes back.</summary>
    public void Fade()
    {
        foreach (var part in Object.GetComponentsBelow<Widget>())
            part.Alpha *= Passed;
    }
}
