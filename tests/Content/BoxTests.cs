/*
 * Opens message boxes through the calls that features use and answers them with a simulated
 * player. Play hands script lines to the Driver, which advances the host frame by frame and taps
 * through the InputDevice. The callbacks write words into answers, so their order and number can
 * be checked after the boxes have gone.
 */
using Harbour.Client;
using Harbour.Engine;
using Harbour.Game;

namespace Harbour.Content.Tests;

/// <summary>Boxes out of the pack, opened as features open them and answered as a player answers.</summary>
public sealed class BoxTests : IDisposable
{
    private readonly InputDevice hands = new();
    private readonly Host host;
    private readonly Driver player;
    private readonly List<string> answers = [];

    public BoxTests()
    {
        // The Driver below must get this same input device, or its taps would not reach the host.
        host = TestGame.Start(hands, new TouchRouter());
        UiRoot.Make();
        new SceneObject("Game").AddComponent<Game.Game>();
        player = new Driver(hands, host.Frame, null);
        host.Run(1);
    }

    public void Dispose() => host.Dispose();

    [Fact]
    public void A_question_is_answered_once_and_may_lead_to_the_next()
    {
        // Ask opens the second question in the same box while the first is still being answered.
        // The first question's closing action must still run, after yes, and must not close or
        // replace the second. Hence the order yes, closed, no.
        HintBox.Instance.InitUI("Spend 50 diamonds?", Ask, () => answers.Add("closed"), "Spend", "Keep");
        Play("see HintBox/Label Spend 50", "tap HintBox/EnsureBtn", "see HintBox/Label Really?", "pass 0.3", "tap HintBox/CancelBtn", "gone HintBox");
        Assert.Equal(["yes", "closed", "no"], answers);

        void Ask()
        {
            answers.Add("yes");
            HintBox.Instance.InitUI("Really?", null, () => answers.Add("no"), "Spend", "Keep");
        }
    }

    [Fact]
    public void A_pop_up_shows_the_answers_that_it_allows()
    {
        var box = UIPopUp.Instance;
        // This box is never answered. The next InitUI takes its place, and the word first must not
        // turn up among the answers.
        box.InitUI("Only one way", UIPopupType.OnlyEnSure, "Yes", "No", () => answers.Add("first"), null, 0);
        var ensure = World.Find("UI Root/UIPopUp(Clone)/EnsureBtn")!;
        // A single button stands in the middle, at X 0. With two answers it has to move aside.
        Assert.Equal(0, ensure.LocalPosition.X);
        Assert.Null(World.Find("UI Root/UIPopUp(Clone)/CancelBtn"));

        box.InitUI("Two ways", UIPopupType.EnSureAndCancel, "Yes", "No", () => answers.Add("yes"), () => answers.Add("no"), 0);
        Assert.NotEqual(0, ensure.LocalPosition.X);
        Play("see UIPopUp/Text Two ways", "tap UIPopUp/CancelBtn", "gone UIPopUp");
        Assert.Equal(["no"], answers);
    }

    [Fact]
    public void A_prompt_box_tells_and_calls_its_action()
    {
        GUISingleButton.VoidSingleButton action = () => answers.Add("done");
        Control.ShowGUI(UIPanelID.UIPromptBox, EnumOpenUIType.HalfOrChild, false, ["Read this", action]);
        Play("see UIPromptBox/Label Read this", "tap UIPromptBox/EnsureBtn");
        // The second box comes without an action. That done is noted only once shows that the
        // first box's action was not kept.
        Control.ShowGUI(UIPanelID.UIPromptBox, EnumOpenUIType.HalfOrChild, false, ["And this"]);
        Play("see UIPromptBox/Label And this", "pass 0.3", "tap UIPromptBox/EnsureBtn", "gone UIPromptBox");
        Assert.Equal(["done"], answers);
    }

    [Fact]
    public void A_short_message_goes_by_itself_but_can_be_read()
    {
        Control.ShowGUI(UIPanelID.UITooltips, EnumOpenUIType.HalfOrChild, false, ["Not enough gold"]);
        // The message must still be readable after 1.2 seconds and then go without a tap.
        Play("see UITooltips/TitleTxt Not enough", "pass 1.2", "see UITooltips/TitleTxt Not enough", "gone UITooltips 2");
    }

    [Fact]
    public void A_short_message_leaves_a_window_its_name()
    {
        var window = Resources.Load<SceneObject>("Prefab/UIPanel/UIDamageInfoPanel")!.Copy(UiRoot.Current!.Object);
        Control.ShowGUI(UIPanelID.UITooltips, EnumOpenUIType.HalfOrChild, false, ["Not enough gold"]);
        Play("pass 0.5");
        // Lower edge plus height is the window's upper edge, and the message may overlap it by
        // less than 8. With an edge at 100 and a height of 400, the message has to start above
        // 492.
        Assert.True(LowerEdge(UITooltips.Instance!.back) > LowerEdge(window.Find("Frame")!.GetComponent<Sprite>()!) + window.Find("Frame")!.GetComponent<Sprite>()!.Height - 8);

        static float LowerEdge(Widget widget) => widget.WorldCorners().Min(static corner => ScreenSpace.FromWorld(corner).Y);
    }

    [Fact]
    public void A_notice_closes_with_any_answer()
    {
        CommonBomBoxUI.Instance("Prefab/UIPanel/HeroBreakBomBoxPanel")
            .SetInfo("In use", "Take it off?", "Take", "Leave", () => answers.Add("left"), () => answers.Add("right"));
        Play("see HeroBreakBomBoxPanel/content Take it off", "tap HeroBreakBomBoxPanel/rightBtn", "gone HeroBreakBomBoxPanel");
        Assert.Equal(["right"], answers);
    }

    [Fact]
    public void The_fight_power_counts_to_its_new_value()
    {
        FightTipModel.Instance.InitUI(2000, 1000, "Fight power");
        // Asked for while the first change is still to be shown. The two must appear one after the
        // other: first the loss of 1,000, then the gain that ends at 1,049.
        FightTipModel.Instance.InitUI(1000, 1049, "");
        host.Run(0.5f);
        Play("see FightTip/Up -1,000", "pass 1.3", "see FightTip/Up +", "see FightTip/Fight 1,049", "gone FightTip");
    }

    [Fact]
    public void A_battle_waits_behind_its_countdown()
    {
        var prompt = Resources.Load<SceneObject>("Prefab/Battle/StartBanner")!.Copy(UiRoot.Current!.Object).GetComponent<GamePrompt>()!;
        // This scene type has no countdown that stops time, so the scale stays 1.
        prompt.StartGamePrompt((int)SceneType.ES);
        Assert.Equal(1, Time.Scale);
        prompt.StartGamePrompt((int)SceneType.KV);
        // Time stands still during the count, so it must run on a clock that ignores Time.Scale.
        Play("see StartBanner/Count 3", "pass 1", "see StartBanner/Count 2", "pass 1", "see StartBanner/Count 1");
        Assert.Equal(0, Time.Scale);
        Play("gone StartBanner/Banner 2");
        Assert.Equal(1, Time.Scale);

        prompt.StartGamePrompt((int)SceneType.KV);
        // Destroyed in the middle of a countdown, the prompt must give time back, or the game
        // would stay frozen.
        prompt.Object.DestroyNow();
        Assert.Equal(1, Time.Scale);
    }

    /// <summary>
    /// The script has one step to a line, so the steps are joined with line breaks.
    /// </summary>
    private void Play(params string[] lines) => player.Play(DriveScript.Read(string.Join('\n', lines)));
}
