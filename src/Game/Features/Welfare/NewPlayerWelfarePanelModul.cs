using Harbour.Engine;

namespace Harbour.Game;

/// <summary>What is known about the newcomer's welfare.</summary>
[PerAccount]
public static partial class NewPlayerWelfarePanelModul
{
    /// <summary>When it ends, in local time; over until the server has spoken.</summary>
    public static DateTime ActivityEndDate;
}
