namespace Harbour.Game;

// What the guild tells other panels.
public partial class GameLibrary
{
    public static bool ShowSocietyBossBt;
}
