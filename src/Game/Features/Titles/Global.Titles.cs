namespace Harbour.Game;

// What the titles panel keeps while it is closed.
public static partial class Global
{
    public static int selectTitleIndex = -1;
    public static int selectTitleTypeIndex;
}
