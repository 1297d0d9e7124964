namespace Harbour.Game;

// What panels leave for each other.
public static partial class Global
{
    public static bool isShowFirstRecharge;
    public static bool isShowSov;
}
