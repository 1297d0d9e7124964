using Harbour.Engine;

namespace Harbour.Game;

/// <summary>The attribute trials.</summary>
public partial class SceneActivityProps
{
    /// <summary>The last wave of each kind.</summary>
    public static int POWERCOUNT = 1000, AGILECOUNT = 2000, INTELCOUNT = 3000;
}
