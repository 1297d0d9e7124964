using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Beside the way out of town: a hero who waits to be called, else what the day is still about, or what comes on another. A touch leads to the hero, or brings the card.</summary>
public sealed class AheadSign : Component
{
    private const float Period = 1;

    public Label when, name;
    public Sprite face;
    public SceneObject plate;

    /// <summary>The day of which the server was asked how the levels stand.</summary>
    private DateTime asked;

    /// <summary>Stands where nobody in particular waits.</summary>
    private (Atlas? Atlas, string Name) map;

    protected override void OnStarted()
    {
        map = (face.Atlas, face.SpriteName);
        plate.GetComponent<GUISingleButton>()!.onClick = static () =>
        {
            if (DayPlan.Hero is { Go: { } call })
                call();
            else
                CityWays.OpenBeside(UIPanelID.UIPostcard);
        };
        CallEvery(Look, Period, Period);
    }

    /// <summary>Each day another level may open. The map asks for itself.</summary>
    private void Look()
    {
        var (isFree, today) = (Control.GetUIObject(UIPanelID.UILevel) == null, Time.Now.Date);
        var isKnown = asked == today;
        if (isFree && !isKnown)
        {
            MessageController.Instance.Send(MessageID.pve_dungeon_list_req, new JsonMap { ["arg1"] = Array.Empty<int>(), ["arg2"] = 1 }, C2SMessageType.Active);
            asked = today;
        }

        var plan = isFree && isKnown && !UI_Setting.IsQuiet ? DayPlan.Hero ?? DayPlan.Now ?? DayPlan.Later : null;
        plate.Active = plan != null;
        if (plan == null)
            return;
        (when.Text, name.Text) = (plan.Progress.Length > 0 ? plan.Progress : plan.When, plan.Name);
        (face.Atlas, face.SpriteName) = plan.Unit.Length > 0 ? (ResourceManager.Instance.GetUIAtlas("UIHeroHead"), plan.Unit) : map;
        if (CheckSubline.IsFree)
            UIPostcard.ShowNext();
    }
}
