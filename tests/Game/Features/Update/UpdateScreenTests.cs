/*
 * Builds the widgets of two update screens from bare nodes and checks what they show. For
 * UIUpdater it asks questions that replace one another and presses the buttons by calling their
 * click handlers. For ProgressBar it opens the panel through Control and reads its three labels
 * and the slider value after each step.
 */
using Harbour.Engine;

namespace Harbour.Game.Tests;

/// <summary>What is shown while files arrive, apart from the first screen.</summary>
public sealed class UpdateScreenTests : IDisposable
{
    private readonly Screen screen = new();

    public void Dispose() => screen.Dispose();

    [Fact]
    public void A_question_is_answered_once_and_gives_way_to_the_next()
    {
        var heard = new List<object?>();
        var updater = new SceneObject("Updater").AddComponent<UIUpdater>();
        // The fields are filled by hand here, and this has to happen before ShowAlert uses them.
        updater.alert = screen.Make(Screen.Node("Alert"));
        updater.m_Info = screen.Make(Screen.Node("Info", nameof(Label))).GetComponent<Label>()!;
        updater.m_Confirm = screen.Make(Screen.Node("Yes", nameof(GUISingleButton))).GetComponent<GUISingleButton>()!;
        updater.m_Cancel = screen.Make(Screen.Node("No", nameof(GUISingleButton))).GetComponent<GUISingleButton>()!;
        updater.ShowAlert("One?", heard.Add, heard.Add, "yes 1", "no 1", "确认", "取消");
        // This replaces the first question before it was answered, so neither "yes 1" nor "no 1"
        // may be heard.
        updater.ShowAlert("Two?", answer =>
        {
            heard.Add(answer);
            // The answer to the second question opens a third from within its own callback. The
            // alert must still be open afterwards, so closing it after the callback would hide the
            // new question.
            updater.ShowAlert("Three?", null, heard.Add, null, "no 3", "确认", "取消");
        }, null, "yes 2", null, "确认", "取消");
        updater.m_Confirm.onClick!();
        Assert.Equal((true, "Three?"), (updater.alert.Active, updater.m_Info.Text));
        updater.m_Cancel.onClick!();
        // Once the last question is answered the click handler is gone, so a further click has
        // nothing to call and cannot answer twice.
        Assert.Equal((false, null), (updater.alert.Active, updater.m_Confirm.onClick));
        Assert.Equal(["yes 2", "no 3"], heard);
    }

    [Fact]
    public void The_bar_tells_files_and_sizes()
    {
        // The nodes carry the names under which the bar's labels and slider are set up, so a
        // renamed node would leave its part unset.
        screen.AddPanel(UIPanelID.ProgressBar, nameof(ProgressBar),
            [.. Enumerable.Range(0, 3).Select(static n => Screen.Node($"M_proNumText{n}", nameof(Label), nameof(GUISingleLabel))), Screen.Node("MProcess", nameof(Slider))]);
        Control.ShowGUI(UIPanelID.ProgressBar, EnumOpenUIType.HalfOrChild, false, null);
        var bar = ProgressBar.single!;
        // Sizes are given in kb: 2048 reads as 2mb, while 500 below stays 500kb because it is less
        // than 1mb. The file number starts at 1 of 3.
        bar.SetStartProNumText(3, 2048);
        Assert.Equal(("下载进度：0mb/2mb", "正在下载资源:", "(1/3）"), Texts());
        bar.SetProNumText1Decompress(500);
        Assert.Equal(("下载进度：500kb/2mb", "正在解压资源:", "(1/3）"), Texts());
        // One of four gives a slider value of 0.25.
        bar.LoadCurrentNumCompress(1, 4);
        Assert.Equal((0.25f, "正在读取资源:"), (bar.GetCurrentNum(), Texts().Item2));

        (string, string, string) Texts() => (bar.m_proNumText0.text, bar.m_proNumText1.text, bar.m_proNumText2.text);
    }
}
