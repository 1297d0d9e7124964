using System.Collections;
using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// After a victory: what was found, who is better off with it and by how much. One press, and it flies to them; a touch beside it leaves it
/// in the bag. On the way to the next fight it flies to them by itself, and a press only goes on.
/// </summary>
public sealed class UIFoundGear : GearPage
{
    /// <summary>From one piece to the next, and then one looks at who wears them.</summary>
    private const float Between = 0.3f, Admiring = 0.9f;

    /// <summary>On the way to the next fight one reads so long what it is, and then what else the victory brought.</summary>
    private const float Reading = 1.5f, ReadingOn = 1.5f, UntilSeen = 0.5f;

    /// <summary>What the card needs for its button.</summary>
    private const float FootHeight = 116;

    public List<FoundGearRow> rows = [];
    public SceneObject card, foot;
    public Label more, power;
    public GUISingleButton wearBtn;

    private List<GearFind> finds = [];

    private float RowHeight => rows[0].Object.LocalPosition.Y - rows[1].Object.LocalPosition.Y;

    public override UIPanelID GetUIKey() => UIPanelID.UIFoundGear;

    protected override uint[] HearsOf => [MessageID.common_player_hero_fight_capacity_ret];

    /// <summary>The server has weighed them anew.</summary>
    public override void ReceiveData(uint messageID) => ShowPower(isCounting: true);

    /// <summary>What was found, and what comes next.</summary>
    protected override void SetUI(object?[]? uiParams)
    {
        if (uiParams is [List<GearFind> found, Action next, ..])
            (finds, then) = (found, next);
        base.SetUI(uiParams);
    }

    protected override void Init()
    {
        base.Init();
        var missing = Math.Max(0, rows.Count - finds.Count) * RowHeight;
        foot.LocalPosition += Vector3.UnitY * missing;
        Shorten(missing);
        wearBtn.onClick = PutOn;
        if (!StoryWay.IsOn)
        {
            CallLater(() => mask.onClick = Leave, UntilTouched);
            return;
        }

        // Who presses before it was seen needn't press again.
        var seenAt = Time.RealSeconds + UntilSeen;
        mask.onClick = () =>
        {
            mask.onClick = null;
            NotePress();
            CancelCalls(PutOn);
            finds.ForEach(GearFinds.Wear);
            CallLaterInRealTime(Leave, Math.Max(0, seenAt - Time.RealSeconds));
        };
        HideFoot();
        CallLater(PutOn, Reading);
    }

    protected override void ShowHandler()
    {
        base.ShowHandler();
        foreach (var (i, row) in rows.Index())
        {
            row.Object.Active = i < finds.Count;
            if (i < finds.Count)
                row.Show(finds[i]);
        }

        wearBtn.text = TI18N.GetLang(finds.Count > 1 ? "FoundGearWearAll" : "FoundGearWear");
        more.Object.Active = finds.Count > rows.Count;
        more.Text = string.Format(TI18N.GetLang("FoundGearMore"), finds.Count - rows.Count);
        ShowPower(isCounting: false);
    }

    private void ShowPower(bool isCounting) => CountUp.Show(power, (long)finds.Select(static find => find.Hero).Distinct().Sum(static hero => hero.fc), isCounting);

    /// <summary>Draws the card up; its middle stays.</summary>
    private void Shorten(float height)
    {
        card.GetComponent<Sprite>()!.Height -= (int)height;
        card.LocalPosition -= Vector3.UnitY * height / 2;
    }

    private void PutOn() => StartRoutine(Wear());

    private void HideFoot()
    {
        if (!foot.Active)
            return;
        foot.Active = false;
        Shorten(FootHeight);
    }

    private IEnumerator Wear()
    {
        HideFoot();
        TakePresses();
        finds.ForEach(GearFinds.Wear);
        foreach (var (i, find) in finds.Take(rows.Count).Index())
        {
            StartRoutine(Fly(rows[i], find.Hero));
            yield return Wait.RealSeconds(Between);
        }

        yield return Look(FlightSeconds + Admiring + (StoryWay.IsOn ? ReadingOn : 0));
        Leave();
    }
}

/// <summary>One of the pieces.</summary>
public sealed class FoundGearRow : GearRow
{
    public void Show(GearFind find)
    {
        Show(find.Piece, find.Hero);
        var better = GearFinds.InFights(find.Piece.Node, find.Hero).Tell(find.Hero);
        gain.Text = better.Length > 0 ? better : string.Format(TI18N.GetLang("FoundGearFor"), find.Hero.node?.name());
    }
}

// What was found is offered before one goes on.
public partial class UITheBattle
{
    private partial bool ShowFinds(Action then)
    {
        if (GearChoice.Waiting is not { } tray)
            return ShowWearable(then);
        Control.ShowGUI(UIPanelID.UIGearChoice, EnumOpenUIType.HalfOrChild, false, [tray, (Action)GoOn]);
        return true;

        void GoOn()
        {
            // Who has just chosen doesn't need another page of gear.
            if (StoryWay.IsOn)
                GearFinds.Look().ForEach(GearFinds.Wear);
            if (StoryWay.IsOn || !ShowWearable(then))
                then();
        }
    }

    private bool ShowWearable(Action then)
    {
        var finds = GearFinds.Look();
        if (StoryWay.IsOn)
        {
            // The page of the result has told for whom these are. Who is in a hurry puts on everything.
            var small = finds.FindAll(find => StoryWay.IsHurried || !GearFinds.IsNews(find));
            small.ForEach(GearFinds.Wear);
            finds.RemoveAll(small.Contains);
        }

        if (finds.Count == 0)
            return false;
        Control.ShowGUI(UIPanelID.UIFoundGear, EnumOpenUIType.HalfOrChild, false, [finds, then]);
        return true;
    }
}

// On the way to the next fight the page of the result tells who wears what isn't worth a page of its own.
public partial class UICloseAnAccount
{
    private static partial (HeroData Hero, int Gain)? WearerOf(long thing) =>
        StoryWay.IsOn && GearFinds.Look().Find(find => find.Piece.Id == thing && (GearChoice.Waiting != null || !GearFinds.IsNews(find))) is { } find ? (find.Hero, find.Gain) : null;

    private static partial bool IsTray(long thing) => GearChoice.IsTray(thing);
}
