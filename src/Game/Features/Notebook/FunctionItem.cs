/*
 * Draws the notebook's rows and its reward cells. A row stores its FunctionData in Info, and
 * ShowHandler paints it; the row that stands at FunctionNotebook.FirstPlace then reports itself
 * through call, so the notebook opens on it. Refresh repaints what depends on progress, and the
 * notebook calls it again when the server sends news. AwardItem works in the same two steps, Info
 * and then RefreshUI.
 */
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>A place of the town in the notebook.</summary>
public sealed class FunctionItem : GUISingleItemList
{
    private const int OpensAt = 102061;
    private const string Claimed = "110513";

    public GUISingleButton functionBtn;
    public Label functionName, functionLevel, collected;
    public Sprite mask;
    public SceneObject redPoint;

    /// <summary>Called with the place that the player touches.</summary>
    [NotContent] public Action<FunctionData>? call;
    [NotContent] public FunctionData? data;

    private SceneObject effect;

    public override void Info(object? obj)
    {
        base.Info(obj);
        // An object of another type leaves data null, and ShowHandler then draws nothing.
        data = obj as FunctionData;
    }

    /// <summary>Shows how far the player is now.</summary>
    public void Refresh(FunctionData function)
    {
        data = function;
        // The notebook lights the effect it finds on the data, and a new list from the server
        // brings data without one, so the row hangs its own effect there on each refresh.
        function.effect = effect;
        redPoint.Active = function.isComplete == AwardType.CanAward;
        mask.Object.Active = function.isComplete == AwardType.Completed;
        collected.Text = TI18N.GetLang(Claimed);
        functionLevel.Object.Active = !mask.Object.Active; // "Claimed" stands in that line then
    }

    protected override void InitItem()
    {
        effect = Object.Find("UI_gongnengkaiqi")!;
        functionBtn.onClick = () =>
        {
            if (data != null)
                call?.Invoke(data);
        };
    }

    protected override void ShowHandler()
    {
        if (data is not { node: var row } function)
            return;
        // Has to precede the call below: it puts the effect on the data that the notebook then
        // lights.
        Refresh(function);
        functionBtn.spriteName = row.icon_name ?? "";
        functionName.Text = row.remark ?? "";
        functionLevel.Text = FerrowUtil.WithLevel(TI18N.GetLang(OpensAt), row.condition_parameter);
        functionBtn.state = CityWays.IsOpen(row.id) ? ButtonState.Normal : ButtonState.CanClickDisabled;
        if (index == FunctionNotebook.FirstPlace)
            call?.Invoke(function);
    }
}

/// <summary>An item that a task gives.</summary>
public sealed class AwardItem : Component
{
    public Sprite icon, iconFrame;
    public Label count;

    private ItemData? item;

    public void Info(ItemData data) => item = data;

    public void RefreshUI()
    {
        if (item == null)
            return;
        ItemLook.DrawIcon(icon, item);
        iconFrame.SpriteName = ItemData.GetFrameByGradeType(item.GradeTYPE);
        count.Object.Active = true;
        count.Text = FerrowUtil.Amount(item.Count);
    }

    protected override void OnCreated() => Notices.Of(Object).Click = _ =>
    {
        if (item != null)
            ItemLook.Tip(item);
    };
}
