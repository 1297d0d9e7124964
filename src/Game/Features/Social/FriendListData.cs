namespace Harbour.Game;

/// <summary>The lists of the friends panel.</summary>
public sealed partial class FriendListData;
