/*
 * Shows formations as items to pick, and one formation in detail with its board and its gains. The
 * item and the detail panel don't know each other: a tap sends Event_ShowFormationDetailInfo with
 * a type id, and the panel, which listens even while hidden, looks the id up and fills itself.
 * Taking the formation goes out the same way, as Event_FormationTypeChanged, so nothing here
 * changes the line-up itself. Both the item's icons and the panel's points are matched to a
 * formation by list position, cast to FormationPointIndex, so the order of those lists matters.
 */
using System.Globalization;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>A formation to choose. A tap tells about it; there the player can take it.</summary>
public sealed class UIFormationTypeItem : Component
{
    public Sprite icon, selectedFlag;

    /// <summary>The classes that the points ask for, by point.</summary>
    public List<Sprite> professionIcons = [];

    private FormationTypeData? data;

    /// <summary>
    /// Setting it redraws the item. Null only clears the data: the last pictures stay, and a tap
    /// then does nothing.
    /// </summary>
    public FormationTypeData? Data
    {
        get => data;
        set
        {
            data = value;
            if (value == null)
                return;
            Object.Name = value.typeId.ToString(CultureInfo.InvariantCulture);
            (icon.Atlas, icon.SpriteName) = (ResourceManager.Instance.GetUIAtlas("RowPictures"), value.iconName);
            for (var i = 0; i < professionIcons.Count; i++)
            {
                // The position in the list is the point's index. A formation without that point,
                // or a point with no class icon, gives an empty name, and the next line hides the
                // icon.
                var need = value.pointInfo.GetValueOrDefault((FormationPointIndex)i) is { } seat
                    ? FormationUtil.GetFormationPointDescribeSpritName(seat) : "";
                professionIcons[i].Object.Active = need.Length > 0;
                (professionIcons[i].Atlas, professionIcons[i].SpriteName) =
                    (ResourceManager.Instance.GetUIAtlas(FormationUtil.ClassIcons), need);
            }
        }
    }

    public void DoSetSelected(bool select) => selectedFlag.Object.Active = select;

    private void OnClick()
    {
        if (data != null)
            EventManager.Instance.Trigger(new Event_ShowFormationDetailInfo(data.typeId));
    }
}

/// <summary>A point of the board, with its number and the class that it asks for.</summary>
public sealed class UIFormationPointInfo : Component
{
    public Sprite pointIcon;
    public Label pointIndex;
    public SceneObject selectFlag;

    /// <summary>
    /// Null means that the formation has no such point, and hides it. A point that asks for no
    /// class gets the icon of HeroDescribe.All.
    /// </summary>
    public void Show(FormationPointInfo? seat)
    {
        Object.Active = seat != null;
        if (seat == null)
            return;
        (pointIcon.Atlas, pointIcon.SpriteName) =
            (ResourceManager.Instance.GetUIAtlas(FormationUtil.ClassIcons),
                FormationUtil.GetDescribeSpritName(seat.Needs ?? HeroDescribe.All));
        pointIndex.Text = FormationUtil.NumberOf(seat);
    }

    private void OnSelect(bool selected) => selectFlag.Active = selected;
}

/// <summary>All about one formation: its board, whom it asks for, what it gives.</summary>
public sealed class UIFormationDetailInfo : Component
{
    public SceneObject mask;

    /// <summary>By point; the first is none.</summary>
    public List<UIFormationPointInfo> points = [];
    public Label formationName, formationDes, formationPointType1, formationPointType2, formationPointType3;

    /// <summary>Patterns of the lines that tell about a point.</summary>
    public Label formationPointName, formationPointCondition, formationPointAddEffectDes;
    public Table formationAddEffectTable;

    /// <summary>
    /// The formation shown last. It stays set after closing, and OnUseClick takes the id to
    /// announce from it.
    /// </summary>
    private FormationTypeData? data;

    public void OnCancleClick() => Object.Active = false;

    public void OnUseClick()
    {
        Object.Active = false;
        if (data != null)
            EventManager.Instance.Trigger(new Event_FormationTypeChanged(data.typeId));
    }

    /// <summary>
    /// The listener is tied to the object's life and not to its being active, because the panel
    /// hides itself here and must still hear the event that opens it.
    /// </summary>
    protected override void OnCreated()
    {
        Notices.Of(mask).Click += _ => OnCancleClick();
        EventManager.Instance.AddListener<Event_ShowFormationDetailInfo>(OnAsked);
        Object.Active = false;
    }

    protected override void OnDestroyed() => EventManager.Instance.RemoveListener<Event_ShowFormationDetailInfo>(OnAsked);

    /// <summary>
    /// An unknown id returns before anything changes, so an open panel keeps showing its former
    /// formation.
    /// </summary>
    private void OnAsked(Event_ShowFormationDetailInfo asked)
    {
        if (FormationModule.GetFormationTypeData(asked.typeId) is not { } type)
            return;
        Object.Active = true;
        data = type;
        (formationName.Text, formationDes.Text) = (type.name, type.briefDescription);
        Label[] rows = [formationPointType1, formationPointType2, formationPointType3];
        FormationPosType[] kinds = [FormationPosType.FPT_Back, FormationPosType.FPT_Front, FormationPosType.FPT_Sneak];
        // Labels, kinds and positionTypeName run in step: 0 is back, 1 front, 2 sneak. A row shows
        // only if the formation has a point of that kind, but its name is read in any case, so all
        // three names must exist.
        for (var i = 0; i < rows.Length; i++)
        {
            rows[i].Object.Active = FormationUtil.GetFormationPosTypePointCount(type, kinds[i]) > 0;
            rows[i].Text = type.positionTypeName[i];
        }

        for (var i = 0; i < points.Count; i++)
            points[i].Show(type.pointInfo.GetValueOrDefault((FormationPointIndex)i));
        ShowGains(type);
    }

    /// <summary>
    /// Builds the lines anew for each formation. Points without buffs are left out, even if they
    /// ask for a class; the others give a name, a condition if there is one, and an effect. Two
    /// such points, one of them without a condition, make five lines.
    /// </summary>
    private void ShowGains(FormationTypeData type)
    {
        var table = formationAddEffectTable.Object;
        // Copied to an array first, as destroying a child changes the list being walked.
        foreach (var old in table.Children.ToArray())
            old.DestroyNow();
        foreach (var (point, seat) in type.pointInfo.Where(static point => point.Value.activeAddBuffs.Count > 0))
        {
            Add(formationPointName, FormationUtil.GetFormationPointNameStr(seat));
            // Nobody stands in a formation that isn't taken: it only says whom it asks for.
            if ((type == FormationModule.curFormationTypeData
                ? FormationUtil.GetFormationPointConditionDesWithMathResult(type, point, FormationModule.GetStandPointHero(point))
                : FormationUtil.GetFormationPointConditionDes(type, point)) is { Length: > 0 } need)
                Add(formationPointCondition, need);
            Add(formationPointAddEffectDes, FormationUtil.GetFormationPointAddEffectDes(type, point,
                FormationModule.formationUserPlayerInfo));
        }

        // Laid out only once all lines are in, and before the scroll view goes back to its start,
        // so that it does so with the new content.
        formationAddEffectTable.LayOut();
        table.GetComponentAbove<ScrollView>()!.ResetPosition();
    }

    /// <summary>
    /// Copies the pattern into the table and switches the copy on, so the pattern itself may stay
    /// hidden.
    /// </summary>
    private void Add(Label pattern, string text)
    {
        var line = pattern.Object.Copy();
        line.SetParent(formationAddEffectTable.Object, Keep.Nothing);
        line.Active = true;
        line.GetComponent<Label>()!.Text = text;
    }
}
