using Harbour.Engine;

namespace Harbour.Game;

/// <summary>The tasks at the edge of the city's screen.</summary>
public abstract partial class UITaskTracker : GUIBase
{
    public static UITaskTracker? instance;

    /// <summary>Lists the tasks anew.</summary>
    public void SetTaskTrackerShow() => NotYet.Built("UITaskTracker.SetTaskTrackerShow");
}

/// <summary>A task at the edge of the city's screen.</summary>
public abstract partial class UITaskItemZhuiZong : GUISingleItemList
{
    /// <summary>Lets supper burn in the house on the square.</summary>
    public static void FireLoad() => NotYet.Built("UITaskItemZhuiZong.FireLoad");
}
