using System.Collections;
using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// After a victory: what was found, who is better off with it and by how much. One press, and it flies to them, on the way to the
/// next fight also without one; a touch beside it leaves it in the bag.
/// </summary>
public sealed class UIFoundGear : GUIBase
{
    /// <summary>Where a hero holds what they are given, as a share of their height.</summary>
    private const float Chest = 0.6f;

    /// <summary>So long a piece flies, after the one before; then one looks at who wears it.</summary>
    private const float FlightSeconds = 0.45f, Between = 0.3f, Admiring = 0.9f;

    /// <summary>Who touches on and on to come through the result doesn't mean this.</summary>
    private const float UntilLeft = 0.8f;

    /// <summary>The story goes on by itself, as after the result: so long one reads what it is.</summary>
    private const float Reading = 2.2f, ReadingARow = 0.3f;

    /// <summary>What the card needs for its button.</summary>
    private const float FootHeight = 116;

    public List<FoundGearRow> rows = [];
    public SceneObject card, foot, flight, burst;
    public Label more, power;
    public GUISingleButton wearBtn, mask;

    private List<GearFind> finds = [];
    private Action? then;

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
        CallLater(LetLeave, UntilLeft);
        if (StoryWay.IsOn)
            CallLater(PutOn, Reading + ReadingARow * Math.Min(finds.Count, rows.Count));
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
        AudioController.Instance.PlayUISound("reward", false, true);
        ThirdCamera.instance.Alive()?.Admire([.. SceneBaseManager.instance.Alive()?.Winners().Select(static hero => hero.Object) ?? []]);
    }

    /// <summary>The hero on the field; none who only waits to be called.</summary>
    internal static CharacterState? UnitOf(HeroData hero) =>
        SceneBaseManager.instance.Alive()?.players.Find(unit => unit != null && !unit.isDie && unit.CharData is HeroData there && there.id == hero.id);

    private void ShowPower(bool isCounting) => CountUp.Show(power, (long)finds.Select(static find => find.Hero).Distinct().Sum(static hero => hero.fc), isCounting);

    /// <summary>Draws the card up; its middle stays.</summary>
    private void Shorten(float height)
    {
        card.GetComponent<Sprite>()!.Height -= (int)height;
        card.LocalPosition -= Vector3.UnitY * height / 2;
    }

    private void PutOn() => StartRoutine(Wear());

    private IEnumerator Wear()
    {
        CancelCalls(PutOn);
        CancelCalls(LetLeave);
        foot.Active = false;
        Shorten(FootHeight);
        mask.onClick = null;
        finds.ForEach(GearFinds.Wear);
        foreach (var (i, find) in finds.Take(rows.Count).Index())
        {
            StartRoutine(Fly(rows[i].icon, flight, burst, UnitOf(find.Hero), rows[i].head.Object.Position, rows[i].ShowWorn));
            yield return Wait.RealSeconds(Between);
        }

        yield return Wait.RealSeconds(FlightSeconds + Admiring);
        Leave();
    }

    /// <summary>A piece flies to whoever gets it; where they aren't to be seen, to their face.</summary>
    internal static IEnumerator Fly(Sprite icon, SceneObject flight, SceneObject burst, CharacterState? wearer, Vector3 face, Action land)
    {
        var thing = icon.Object.Copy(flight);
        thing.Position = icon.Object.Position;
        var (from, to) = (thing.Position, wearer == null ? face : BattleUtil.WorldToScreenPoint(ThirdCamera.FootOf(wearer.Object) + Vector3.UnitY * (ThirdCamera.HeightOf(wearer.Object) * Chest)));
        icon.Alpha = 0.25f;
        for (var passed = 0f; passed < FlightSeconds; passed += Time.RealDelta)
        {
            var share = passed / FlightSeconds;
            thing.Position = Vector3.Lerp(from, to, share * share);
            thing.LocalScale = new Vector3(1 + MathF.Sin(share * MathF.PI) * 0.8f - share * 0.4f);
            yield return null;
        }

        thing.Destroy();
        land();
        AudioController.Instance.PlayUISound("equip", false, true);
        if (wearer == null)
            yield break;
        var light = burst.Copy(flight);
        (light.Position, light.Active) = (to, true);
        wearer.pm?.VictoryMovement();
    }

    private void LetLeave() => mask.onClick = Leave;

    private void Leave()
    {
        ThirdCamera.instance.Alive()?.Admire();
        var next = then;
        then = null;
        Control.HideGUI(GetUIKey());
        next?.Invoke();
    }
}

/// <summary>A piece, and who gains by it.</summary>
public sealed class FoundGearRow : Component
{
    public Sprite frame, icon, headFrame, head;
    public Label thing, wearer, gain;
    public SceneObject worn;

    public void Show(GearFind find)
    {
        var goods = GoodsDataOperation.Instance;
        ItemLook.DrawIcon(icon, find.Piece);
        frame.SpriteName = ItemData.GetFrameByGradeType(find.Piece.GradeTYPE);
        thing.Text = goods.JointEquipNameColour(find.Piece.Name, find.Piece.GradeTYPE);
        if (find.Hero.heroSkin is { } skin)
            (head.Atlas, head.SpriteName) = (ResourceManager.Instance.GetUIAtlas(skin.headIconAtlas), skin.iconName);
        headFrame.SpriteName = goods.GetFrameByGrade(find.Hero.grade);
        wearer.Text = string.Format(TI18N.GetLang("FoundGearFor"), find.Hero.node?.name());
        gain.Text = "+" + FerrowUtil.Amount(find.Gain);
        worn.Active = false;
    }

    public void ShowWorn() => worn.Active = true;
}

// What was found is offered before one goes on.
public partial class UITheBattle
{
    private partial bool ShowFinds(Action then)
    {
        if (GearChoice.Waiting is { } tray)
        {
            StandBack();
            Control.ShowGUI(UIPanelID.UIGearChoice, EnumOpenUIType.HalfOrChild, false, [tray, (Action)(() => GoOn(then))]);
            return true;
        }

        return ShowWearable(then);
    }

    private void GoOn(Action then)
    {
        if (!ShowWearable(then))
            then();
    }

    private bool ShowWearable(Action then)
    {
        if (GearFinds.Look() is not { Count: > 0 } finds)
            return false;
        StandBack();
        Control.ShowGUI(UIPanelID.UIFoundGear, EnumOpenUIType.HalfOrChild, false, [finds, then]);
        return true;
    }
}
