namespace Harbour.Game;

/// <summary>Exchanges of diamonds for gold.</summary>
public sealed partial class GoldHandData;
