using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Hides the city's 3D models while a panel covers the whole screen.</summary>
public partial class ShowOrHideModel : Component
{
    public delegate void ShowDele(bool isShow);

    /// <summary>Shows or hides the models; null outside the city.</summary>
    public static ShowDele? ShowEvent;
}
