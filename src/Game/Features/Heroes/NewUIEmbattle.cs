namespace Harbour.Game;

/// <summary>The panel on which the player lines up heroes.</summary>
public abstract partial class NewUIEmbattle : GUIBase;
