using System.Text;
using Harbour.Game;

namespace Harbour.Play.Tests;

/// <summary>The gifts' page, beside what is on its tabs.</summary>
public sealed class WelfareTests : Journey
{
    private const int LoginGifts = 5;

    [Fact]
    public void The_tab_of_the_login_gifts_goes_with_the_last_of_them()
    {
        Begin();
        Play(Newcomer);
        Assert.True(HasTab());
        Server.Store.Keep(playerData.GetInstance().selfData.playerId, "gifts", Encoding.UTF8.GetBytes("""{"Days":[1,2,3,4,5,6,7],"Settling":[],"Levels":[]}"""));
        Assert.False(HasTab());
    }

    private bool HasTab()
    {
        Control.ShowGUI(UIPanelID.UIWelfare, EnumOpenUIType.Fullscreen, false, [1]);
        Host.Run(1);
        var isThere = Control.GetUI<UIWelfareViewModel>(UIPanelID.UIWelfare)!.CheckBoxGroup.GetBoxList()[LoginGifts].Object.Active;
        Control.HideGUI(UIPanelID.UIWelfare);
        Host.Run(1);
        return isThere;
    }
}
