using Harbour.Engine;

namespace Harbour.Game;

/// <summary>The column of further ways out of the square.</summary>
public abstract partial class UIRightContainer : GUIBase
{
    protected static UIRightContainer? instance;

    /// <summary>The dots of its buttons.</summary>
    public List<RPointData> MainUIRPointList = [];

    public static UIRightContainer? Instance => instance.Alive();

    public void SetMainSettingRed(OrderedDictionary<int, List<int>?> flags) => NotYet.Built("UIRightContainer.SetMainSettingRed");
}
