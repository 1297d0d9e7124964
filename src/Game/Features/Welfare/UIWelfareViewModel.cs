using Harbour.Engine;

namespace Harbour.Game;

/// <summary>All that costs nothing but a visit, behind one column of tabs.</summary>
public abstract partial class UIWelfareViewModel : GUIBase
{
    /// <summary>Leaves nothing but the page, for a picture of it.</summary>
    public void HideUIForFBShare() => NotYet.Built("UIWelfareViewModel.HideUIForFBShare");

    public void ShowUIFBShareSuccess() => NotYet.Built("UIWelfareViewModel.ShowUIFBShareSuccess");
}
