using Harbour.Engine;

namespace Harbour.Game;

/// <summary>The messages about achievements that were just reached.</summary>
public abstract partial class AchieveIntfScrollVi : GUIBase
{
    public static int NameNum;

    protected static AchieveIntfScrollVi? instance;

    public static AchieveIntfScrollVi? Instance => instance.Alive();

    /// <summary>Tells of one more.</summary>
    public void GreatIteam_intf(int id) => NotYet.Built("AchieveIntfScrollVi.GreatIteam_intf");
}
