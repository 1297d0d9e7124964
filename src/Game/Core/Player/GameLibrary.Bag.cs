namespace Harbour.Game;

// What panels of the bag leave for each other.
public partial class GameLibrary
{
    /// <summary>What is about to be sold: item and count.</summary>
    public static List<object> saleItemList = [];
}
