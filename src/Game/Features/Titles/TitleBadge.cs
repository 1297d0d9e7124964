using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// Lights the red dot of a button while a title was earned and none is worn. A template has it on each button that leads there.
/// </summary>
public sealed class TitleBadge : Component
{
    private const float LookPeriod = 0.5f;

    public static bool IsLit => playerData.GetInstance().selfData.HasTitleToWear && !UI_Setting.IsQuiet;

    protected override void OnCreated() => CallEvery(Look, 0, LookPeriod);

    private void Look() => Object.Find("RedDot")!.Active = IsLit;
}
