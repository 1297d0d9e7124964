namespace Harbour.Game;

/// <summary>The line-up before a fight.</summary>
public partial class NewUIEmbattle : GUIBase
{
    public override UIPanelID GetUIKey() => UIPanelID.NewUIEmbattle;
}
