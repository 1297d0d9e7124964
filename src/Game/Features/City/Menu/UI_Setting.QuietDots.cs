using Harbour.Engine;

namespace Harbour.Game;

// Few dots shine at a time, fewest while the square is quiet: what is put out makes room for the next.
public sealed partial class UI_Setting
{
    private const int MostDots = 3, MostLater = 5;

    /// <summary>Whose dots come first: the next fight becomes easier, presents wait, somebody may come. The others follow as they lie on the screen.</summary>
    private static readonly string[] First = ["EquipBtn", "HeroBtn", "WelfareBtn", "UnlockNoticeBtn", "AltarBtn", "TaskBtn", "MailBtn", "Activity66Btn", "FriendBtn", "EnchantBtn", "ArenaABtn", "SocietyBtn"];

    private (SceneObject Dot, Widget Look)[]? dots;

    private void CalmDots()
    {
        dots ??= [.. (Object.Parent ?? Object).GetComponentsBelow<RedPoint>(withInactive: true).Where(static point => point.GetComponent<Widget>() != null)
            .OrderBy(static point => Array.IndexOf(First, point.Object.Parent!.Name) is >= 0 and var place ? place : First.Length)
            .Select(static point => (point.Object, point.GetComponent<Widget>()!))];
        var room = IsQuiet ? MostDots : MostLater;
        foreach (var (dot, look) in dots)
        {
            if (dot != null && dot.ActiveInTree)
                look.Alpha = room-- > 0 ? 1 : 0;
        }
    }
}
