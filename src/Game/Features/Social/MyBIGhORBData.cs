namespace Harbour.Game;

/// <summary>Horn calls, heard by everybody.</summary>
public sealed partial class MyBIGhORBData;
