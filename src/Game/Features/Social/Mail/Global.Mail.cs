namespace Harbour.Game;

// What the mail panel keeps while it is closed.
public static partial class Global
{
    public static long selectMailId;
    public static bool isFirstInitMailData = true;
}
