namespace Harbour.Game;

// What the mall tells the pet panel.
public static partial class Global
{
    /// <summary>The pet or mount that the pet panel shows when the mall opens it.</summary>
    public static bool isChangePet;
    public static int petId;
    public static int mountId;
}
