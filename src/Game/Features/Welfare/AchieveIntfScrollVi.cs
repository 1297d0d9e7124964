namespace Harbour.Game;

/// <summary>The messages about achievements that were just reached.</summary>
public abstract partial class AchieveIntfScrollVi : GUIBase
{
    public static int NameNum;
}
