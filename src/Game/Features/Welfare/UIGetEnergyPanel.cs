/*
 * Shows the day's meals with their hours and lets the player eat the one being served. OnStarted
 * connects the button to Eat and starts _CheckTime, which repeats and redraws the page from Hour,
 * Meals and Served. A reply to Eat goes through NoteEaten into the shared AddStrengthStatus list,
 * so Served leaves that meal out at the next check.
 */
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Free meals, each in its hours.</summary>
public sealed class UIGetEnergyPanel : Component
{
    /// <summary>
    /// Ready and Later each start a run of text ids, one per meal in order: the second meal (i = 1)
    /// outside its hours reads 101293 + 1 = 101294.
    /// </summary>
    private const int Ready = 101290, Later = 101293, Eaten = 101296;
    private const float Pleasure = 1, LookPeriod = 1;

    private static readonly (string Label, string Mark)[] Places =
        [("LunchName", "Drumstick1"), ("SupperName", "Drumstick2"), ("Midnight", "Drumstick3")];

    public RootContext View;
    public SceneObject sprTurkey, EatButton;

    private readonly UIGetEnergyContext m_Context = new();

    private static double Hour => TimeManager.Instance.ConvertIntDateTime(Auxiliary.GetNowTime()).TimeOfDay.TotalHours;

    /// <summary>
    /// A meal's position in this filtered list is its key elsewhere: it picks the entry in Places
    /// and the flag in AddStrengthStatus.
    /// </summary>
    private static MealAttrNode[] Meals => [.. Tables.Rows<MealAttrNode>().Where(static meal => meal.releassed == 1)];

    /// <summary>The meal that can be eaten now.</summary>
    internal static MealAttrNode? Served => Meals.Where(static (meal, at) => Hour >= meal.startTime && Hour <= meal.endTime
        && playerData.GetInstance().singnData.WelfareInfo?.AddStrengthStatus is { } eaten && eaten.Count > at && !eaten[at])
            .LastOrDefault();

    internal static void NoteEaten(JsonMap reply)
    {
        // The reply counts meals from 1, so index 2 marks entry 1. A missing index reads as 0,
        // becomes -1 and is dropped, as is one past the end of the list.
        if (playerData.GetInstance().singnData.WelfareInfo is { } info
            && AscertainUtil.TryGetInt(reply, "index", 0) - 1 is >= 0 and var meal && meal < info.AddStrengthStatus.Count)
            info.AddStrengthStatus[meal] = true;
    }

    protected override void OnCreated() => View.SetContext(m_Context);

    protected override void OnStarted()
    {
        m_Context.Clicked = Eat;
        CallEvery(_CheckTime, 0, LookPeriod);
    }

    private void _CheckTime()
    {
        var (now, meals, served) = (Hour, Meals, Served);
        for (var i = 0; i < Math.Min(meals.Length, Places.Length); i++)
        {
            var (meal, label) = (meals[i], Object.Find(Places[i].Label)!);
            var isTime = now >= meal.startTime && now <= meal.endTime;
            label.GetComponent<Label>()!.Text =
                $"{TI18N.GetLang((isTime ? Ready : Later) + i)}{meal.startTime}:00-{meal.endTime}:00";
            label.Find(Places[i].Mark)!.Active = isTime;
        }

        m_Context.CanEat = sprTurkey.Active = EatButton.Active = served != null;
        Object.Find<Label>("AddPower").Text = served != null ? $"+{served.power}" : "";
    }

    private void Eat() => RewardClaim.Ask(MessageID.common_timeing_dining_req, [], reply =>
    {
        // Noted before the check below, because the shared list must learn of the meal even if the
        // panel has gone while the server answered.
        NoteEaten(reply);
        AudioController.Instance.PlayUISound("count", false, true);
        Control.Tip(Eaten);
        if (this == null)
            return;
        _CheckTime();
        m_Context.IsEatSuccess = true;
        // Falls back to false after a moment, so that the next meal raises the change again.
        CallLater(() => m_Context.IsEatSuccess = false, Pleasure);
    });

    private sealed class UIGetEnergyContext : DataContext
    {
        public Action? Clicked;

        public DataProperty<bool> CanEatProperty { get; } = new();

        public DataProperty<bool> IsEatSuccessProperty { get; } = new();

        public bool CanEat { get => CanEatProperty.Value; set => CanEatProperty.Value = value; }

        public bool IsEatSuccess { get => IsEatSuccessProperty.Value; set => IsEatSuccessProperty.Value = value; }

        public void OnEatButtonClicked() => Clicked?.Invoke();
    }
}
