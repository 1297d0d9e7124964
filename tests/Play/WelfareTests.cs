/*
 * Opens the welfare page of a running game and checks its tabs and its claim-all button against
 * what the server holds. Each test logs a player in, changes the stored record or presses the
 * button, lets the host run so that news can arrive, and reads the page's view model.
 */
using System.Text;
using Harbour.Engine;
using Harbour.Game;
using Harbour.Server;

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
        // Writes all seven days into the stored record at once; HasTab then opens the page anew,
        // so the tab has to follow the record.
        Server.Store.Keep(playerData.GetInstance().selfData.playerId, "gifts", Encoding.UTF8.GetBytes("""{"Days":[1,2,3,4,5,6,7],"Settling":[],"Levels":[]}"""));
        Assert.False(HasTab());
    }

    [Fact]
    public void One_press_takes_all_that_waits()
    {
        Begin();
        Play("led\n" + Newcomer);
        Server.Do(playerData.GetInstance().selfData.playerId, static turn => turn.Ledger.Give(Thing.AccountExperience, 100));
        Host.Run(3);
        Control.ShowGUI(UIPanelID.UIWelfare, EnumOpenUIType.Fullscreen, false, [1]);
        Host.Run(2);
        var page = Control.GetUI<UIWelfareViewModel>(UIPanelID.UIWelfare)!;
        var diamonds = playerData.GetInstance().baginfo.diamond;
        Assert.True(page.claimAll.Object.Active);
        page.claimAll.onClick!();
        Host.Run(5);
        Assert.False(DueGifts.Wait);
        Assert.False(page.claimAll.Object.Active);
        Assert.True(playerData.GetInstance().singnData.SignInfo!.IsSignedToday);
        Assert.True(playerData.GetInstance().baginfo.diamond > diamonds);
    }

    [Fact]
    public void Who_gets_no_answer_may_press_again()
    {
        Begin();
        Play("led\n" + Newcomer);
        Control.ShowGUI(UIPanelID.UIWelfare, EnumOpenUIType.Fullscreen, false, [1]);
        Host.Run(2);
        var page = Control.GetUI<UIWelfareViewModel>(UIPanelID.UIWelfare)!;
        page.claimAll.onClick!();
        // Checked without running the host: the button goes with the press itself, before an
        // answer could come.
        Assert.False(page.claimAll.Object.Active);
        // Gives up on the answer; the gifts are still due, so the button must return.
        MessageController.Instance.GiveUpWaiting();
        Host.Run(2);
        Assert.True(DueGifts.Wait && page.claimAll.Object.Active);
    }

    /// <summary>
    /// Reads the tab before hiding the page, and hides it afterwards so that the next call opens it
    /// afresh. LoginGifts is a zero-based index into the boxes.
    /// </summary>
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
