using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Beside the way out of town: what the day is still about, or what comes on another. A touch brings the card.</summary>
public sealed class AheadSign : Component
{
    private const float Period = 1;

    public Label when, name;
    public Sprite face;
    public SceneObject plate;

    private bool hasAsked;

    protected override void OnStarted()
    {
        plate.GetComponent<GUISingleButton>()!.onClick = static () => CityWays.OpenBeside(UIPanelID.UIPostcard);
        CallEvery(Look, Period, Period);
    }

    /// <summary>The day's levels may have changed since the login. The map asks for itself.</summary>
    private void Look()
    {
        var isFree = Control.GetUIObject(UIPanelID.UILevel) == null;
        if (isFree && !hasAsked)
            MessageController.Instance.Send(MessageID.pve_dungeon_list_req, new JsonMap { ["arg1"] = Array.Empty<int>(), ["arg2"] = 1 }, C2SMessageType.Active);
        var isKnown = isFree && hasAsked && !UI_Setting.IsQuiet;
        hasAsked |= isFree;
        var plan = isKnown ? DayPlan.Now ?? DayPlan.Later : null;
        plate.Active = plan != null;
        if (plan == null)
            return;
        (when.Text, name.Text) = (plan.When, plan.Name);
        (face.Atlas, face.SpriteName) = plan.Unit.Length > 0 ? (ResourceManager.Instance.GetUIAtlas("UIHeroHead"), plan.Unit) : (face.Atlas, "");
        if (CheckSubline.IsFree)
            UIPostcard.ShowNext();
    }
}
