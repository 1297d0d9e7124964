using System.Collections;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// Three pieces of gear, of which the player takes one: after the victory that brought them, or out of the bag. Who would wear each, and
/// what it does for them, stands beside it. A touch beside them leaves the choice for later.
/// </summary>
public sealed class UIGearChoice : GUIBase
{
    /// <summary>Then one looks at who wears it.</summary>
    private const float Admiring = 1.1f;

    /// <summary>Who touches on and on to come through the result doesn't mean this.</summary>
    private const float UntilChosen = 0.8f;

    public List<GearChoiceRow> rows = [];
    public SceneObject flight, burst;
    public GUISingleButton mask;

    private List<GearOption> options = [];
    private GearChoiceRow? taken;
    private long tray;
    private Action? then;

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
        CallLater(LetChoose, UntilChosen);
    }

    protected override void ShowHandler()
    {
        base.ShowHandler();
        options = GearChoice.Look(tray);
        foreach (var (i, row) in rows.Index())
        {
            row.Object.Active = i < options.Count;
            if (i < options.Count)
                row.Show(options[i]);
        }

        AudioController.Instance.PlayUISound("reward", false, true);
        ThirdCamera.instance.Alive()?.Admire([.. SceneBaseManager.instance.Alive()?.Winners().Select(static hero => hero.Object) ?? []]);
    }

    private void LetChoose()
    {
        mask.onClick = Leave;
        foreach (var row in rows)
            row.GetComponent<GUISingleButton>()!.onClick = () => Take(row);
    }

    private void Take(GearChoiceRow row)
    {
        if (taken != null)
            return;
        taken = row;
        ClientSendDataMgr.GetSingle().GetItemSend().SendUseItem(tray, "", 1, row.Option.Piece.Id);
    }

    private IEnumerator Wear(GearChoiceRow row)
    {
        mask.onClick = null;
        foreach (var other in rows.Where(other => other != row))
            other.Fade();
        var option = row.Option;
        if (option.IsWorn)
            GearFinds.Wear(new GearFind(option.Piece, option.Hero, 0));
        yield return UIFoundGear.Fly(row.icon, flight, burst, option.IsWorn ? UIFoundGear.UnitOf(option.Hero) : null, row.head.Object.Position, row.ShowWorn);
        yield return Wait.RealSeconds(Admiring);
        Leave();
    }

    private void Leave()
    {
        ThirdCamera.instance.Alive()?.Admire();
        var next = then;
        then = null;
        Control.HideGUI(GetUIKey());
        next?.Invoke();
    }
}

/// <summary>One of the pieces.</summary>
public sealed class GearChoiceRow : Component
{
    private const float Passed = 0.35f;

    public Sprite frame, icon, headFrame, head;
    public Label thing, gain;
    public SceneObject worn;

    public GearOption Option { get; private set; } = null!;

    public void Show(GearOption option)
    {
        Option = option;
        var goods = GoodsDataOperation.Instance;
        ItemLook.DrawIcon(icon, option.Piece);
        frame.SpriteName = ItemData.GetFrameByGradeType(option.Piece.GradeTYPE);
        thing.Text = goods.JointEquipNameColour(option.Piece.Name, option.Piece.GradeTYPE);
        gain.Text = option.Gain;
        if (option.Hero.heroSkin is { } skin)
            (head.Atlas, head.SpriteName) = (ResourceManager.Instance.GetUIAtlas(skin.headIconAtlas), skin.iconName);
        headFrame.SpriteName = goods.GetFrameByGrade(option.Hero.grade);
        worn.Active = false;
    }

    public void ShowWorn() => worn.Active = true;

    /// <summary>This one goes back.</summary>
    public void Fade()
    {
        foreach (var part in Object.GetComponentsBelow<Widget>())
            part.Alpha *= Passed;
    }
}
