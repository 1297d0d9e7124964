using System.Collections;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// After a victory: the best of what was found, and who wears it: how much it does stands on their page. One press, and it flies to them; a touch beside it leaves it
/// in the bag. On the way to the next fight it flies to them by itself, and stays to be read until a press.
/// </summary>
public sealed class UIFoundGear : GearPage
{
    /// <summary>Then one looks at who wears it.</summary>
    private const float Admiring = 0.9f;

    /// <summary>On the way to the next fight one looks at it for so long before it flies.</summary>
    private const float Reading = 1.5f;

    public Prize prize;
    public SceneObject foot;
    public Label more;
    public GUISingleButton wearBtn, goOnBtn;

    private List<GearFind> finds = [];
    private bool isFlying;

    public override UIPanelID GetUIKey() => UIPanelID.UIFoundGear;

    /// <summary>What was found, the best first, and what comes next.</summary>
    protected override void SetUI(object?[]? uiParams)
    {
        if (uiParams is [List<GearFind> found, Action next, ..])
            (finds, then) = (found, next);
        base.SetUI(uiParams);
    }

    protected override void Init()
    {
        base.Init();
        wearBtn.onClick = PutOn;
        foot.Active = !StoryWay.IsOn;
        if (!StoryWay.IsOn)
        {
            CallLater(() => mask.onClick = Leave, UntilTouched);
            return;
        }

        // Whoever still presses from the talk hasn't read it: that only has it fly at once. After that one press does both.
        mask.onClick = PutOn;
        CallLater(PutOn, Reading);
        CallLater(OfferWayOn, UntilTouched);
    }

    private void OfferWayOn()
    {
        TakePresses();
        var enough = mask.onClick;
        goOnBtn.Object.Active = true;
        goOnBtn.onClick = mask.onClick = () =>
        {
            enough?.Invoke();
            PutOn();
        };
    }

    protected override void ShowHandler()
    {
        base.ShowHandler();
        if (finds.Count > 0)
            prize.Show(finds[0]);
        wearBtn.text = TI18N.GetLang(finds.Count > 1 ? "FoundGearWearAll" : "FoundGearWear");
        more.Object.Active = finds.Count > 1;
        more.Text = string.Format(TI18N.GetLang("FoundGearMore"), finds.Count - 1);
    }

    private void PutOn()
    {
        CancelCalls(PutOn);
        if (isFlying)
            return;
        isFlying = true;
        StartRoutine(Wear());
    }

    private IEnumerator Wear()
    {
        if (foot.Active)
            TakePresses();
        foot.Active = false;
        finds.ForEach(GearFinds.Wear);
        yield return Fly(prize, finds[0].Hero);
        yield return Look(StoryWay.IsOn ? float.MaxValue : Admiring); // a page with a button waits
        Leave();
    }
}

// What was found is offered before one goes on.
public partial class UITheBattle
{
    private partial bool ShowFinds(Action then)
    {
        if (GearChoice.Waiting is not { } tray)
            return ShowWearable(then);
        Admire(hasPrize: true);
        Control.ShowGUI(UIPanelID.UIGearChoice, [tray, (Action)GoOn]);
        return true;

        void GoOn()
        {
            // Who has just chosen doesn't need another page of gear.
            if (StoryWay.IsOn)
                GearFinds.Look().ForEach(GearFinds.Wear);
            if (!StoryWay.IsOn && ShowWearable(then))
                return;
            then();
        }
    }

    private partial bool TakesChosen(Action then) => Control.GetUI<UIGearChoice>(UIPanelID.UIGearChoice) is { } choice && choice.TakeBefore(then);

    private static bool HasTrick(GearFind find) => GearChoice.IsChosen(find.Piece.Node);

    private bool ShowWearable(Action then)
    {
        var finds = GearFinds.Look();
        if (StoryWay.IsOn)
        {
            // One thing is looked at. Who is in a hurry only wants to have it on.
            var best = finds.Find(static find => HasTrick(find) && GameLibrary.receiveGoods?.ContainsKey(find.Piece.Id) != false) ?? finds.Find(GearFinds.IsFelt) ?? finds.Find(static find => Prize.IsPromised(find.Piece.Id));
            if (best != null && !HasTrick(best))
                Debut.Await(best.Hero, best.Piece);
            if (StoryWay.IsHurried)
                best = null;
            finds.Where(find => find != best).ToList().ForEach(GearFinds.Wear);
            finds.RemoveAll(find => find != best);
        }

        if (finds.Count == 0)
            return false;
        Admire(hasPrize: true);
        Control.ShowGUI(UIPanelID.UIFoundGear, [finds, then]);
        return true;
    }
}

// On the way to the next fight the best is shown by itself, and the rest is worth a line.
public partial class UICloseAnAccount
{
    internal static partial bool IsBrief => StoryWay.IsOn || !GameLibrary.isNetworkVersion; // who has no account gains nothing

    private static partial bool IsMoneyOfUse => !UI_Setting.IsQuiet;

    private static partial bool IsTray(long thing) => GearChoice.IsTray(thing);
}
