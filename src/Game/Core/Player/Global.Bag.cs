namespace Harbour.Game;

// What panels of the bag leave for each other.
public static partial class Global
{
    public static int seletIndex;
    public static int seletTagIndex;
    public static bool isEnterBagSys;
    public static bool isSaleSingleGood;
    public static bool isExternalChangeGoods;
}
