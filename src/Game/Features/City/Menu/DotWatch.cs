using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// A red dot means "this one, now". While the square is quiet two shine in town, and one on the page that is open: what can be had right there,
/// else the next tab on which something waits. What is put out makes room for the next.
/// </summary>
public sealed class DotWatch : Component
{
    private const int Most = 2, MostLater = 5;
    private const float Period = 0.15f;
    private const string Bag = "BagBtn";

    /// <summary>Whose dots come first in town: somebody may come, presents wait, the next fight becomes easier. The others follow as they lie on the screen.</summary>
    private static readonly string[] First = ["AltarBtn", "WelfareBtn", "EquipBtn", "HeroBtn", "UnlockNoticeBtn", "TaskBtn", "MailBtn", "Activity66Btn", "FriendBtn", "EnchantBtn", "ArenaABtn", "SocietyBtn"];

    protected override void OnStarted() => CallEvery(Look, 0, Period);

    private void Look()
    {
        if (!GameLibrary.IsMajorScene())
            return;
        var dots = Object.GetComponentsBelow<RedPoint>().ToLookup(static dot => dot.Object.GetComponentAbove<MajorCityDefaultPanle>() != null);
        Show(dots[true].OrderBy(static dot => PlaceOf(dot.Object.Parent!.Name)), UI_Setting.IsQuiet ? Most : MostLater);
        var tabs = dots[false].ToLookup(static dot => TabOf(dot) != null);
        Show(tabs[false], UI_Setting.IsQuiet ? 1 : int.MaxValue);
        Show(tabs[true], UI_Setting.IsQuiet && tabs[false].Any() ? 0 : 1);
    }

    /// <summary>A newcomer's bag only shines for gear from which they may still choose.</summary>
    private static int PlaceOf(string button) => button == Bag && UI_Setting.IsQuiet ? -1 : Array.IndexOf(First, button) is >= 0 and var place ? place : First.Length;

    private static void Show(IEnumerable<RedPoint> dots, int room)
    {
        foreach (var dot in dots)
        {
            if (dot.GetComponent<Widget>() is { } look)
                look.Alpha = TabOf(dot) is { isSelected: true } || room-- <= 0 ? 0 : 1;
        }
    }

    /// <summary>The dot on the tab that is open says nothing.</summary>
    private static GUISingleCheckBox? TabOf(RedPoint dot) => dot.Object.Parent?.GetComponent<GUISingleCheckBox>();
}
