namespace Harbour.Game;

/// <summary>The panel on which the player lines up heroes.</summary>
public partial class NewUIEmbattle : GUIBase;
