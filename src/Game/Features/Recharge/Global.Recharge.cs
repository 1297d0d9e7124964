namespace Harbour.Game;

// Which offers are shown after the login.
public static partial class Global
{
    public static bool isShowFirstRecharge;
    public static bool isShowSov;
    public static bool isShowTip = true;
}
