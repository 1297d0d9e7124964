/*
 * Checks labels that put pictures in place of emotion codes, and news text that runs by. The
 * constructor fills the table of emotions, where a number in braces is looked up. For a known code
 * the label puts blanks into its text and adds a child with the picture; the tests check both
 * sides, since they must stay in step.
 */
using Harbour.Engine;
using Oremond;

namespace Harbour.Game.Tests;

public sealed class TextWidgetTests : IDisposable
{
    private readonly Screen screen = new();

    public TextWidgetTests()
    {
        var table = QvDataNodeTable<ExpressionNode>.GetSingleton();
        table.AddData(7, new ExpressionNode { id = 7, icon_name = "smile", icon_long = 18, icon_high = 18 });
        table.AddData(12, new ExpressionNode { id = 12, icon_name = "wave", icon_long = 36, icon_high = 36, facelenth = 2 });
        table.AddData(2013, new ExpressionNode { id = 2013, icon_name = "laugh", icon_long = 36, icon_high = 36 });
    }

    public void Dispose() => screen.Dispose();

    /// <summary>
    /// Code 7 becomes five blanks at the font size set in Make. A number missing from the table
    /// stays as typed and gets no picture.
    /// </summary>
    [Theory]
    [InlineData("a{7}b", "a     b", 1)]
    [InlineData("{99999} stays", "{99999} stays", 0)]
    [InlineData("{99999}{7}", "{99999}     ", 1)]
    [InlineData("{12}{12}", "              ", 2)]
    public void Emotions_get_room_and_a_picture(string typed, string shown, int pictures)
    {
        var label = Make();
        label.faceText = typed;
        Assert.Equal(shown, label.Text);
        Assert.Equal(pictures, label.Object.ChildCount);
        // New text must also take away the pictures of the old one.
        label.faceText = "plain";
        Assert.Equal(("plain", 0), (label.Text, label.Object.ChildCount));
    }

    [Fact]
    public void An_emotion_stands_in_its_line_where_the_blanks_are()
    {
        var label = Make();
        // There is room for the words and 5 more, too little for the blanks, so these go to a
        // second line.
        label.Width = label.Measure("one two").X + 5;
        label.faceText = "one two{7}";
        var (text, picture) = (label.Text, label.Object.GetChild(0));
        Assert.Contains("\n     ", text);
        Assert.Equal(label.LocalStart.X, picture.LocalPosition.X, 1);
        // Y grows upward, so a place below the middle of the label means the second line.
        Assert.True(picture.LocalPosition.Y < label.LocalStart.Y + label.Height / 2);
    }

    /// <summary>Codes are longer than their pictures.</summary>
    [Fact]
    public void Emotions_that_fit_share_a_line()
    {
        var label = Make();
        // Four codes take seven blanks each, 28 in all, and the width holds little more. Breaking
        // by the width of the typed codes would put a line break into the text.
        label.Width = label.Measure(new string(' ', 28) + ".").X + 2;
        label.faceText = "{2013}{2013}{2013}{2013}";
        Assert.Equal(new string(' ', 28), label.Text);
    }

    [Fact]
    public void News_wider_than_its_place_runs_by_once()
    {
        var news = screen.Make(Screen.At(0, 0, Screen.Node("News", "Panel", "UIRollingLabel"), Screen.Node("One", "Label"), Screen.Node("Two", "Label")))
            .GetComponent<UIRollingLabel>()!;
        (news.m_Panel, news.m_Speed) = (news.GetComponent<Panel>()!, 10);
        news.m_Panel.Region = new(0, 0, 100, 30);
        (news.m_Label, news.m_CopyLabel) = (news.Object.GetChild(0).GetComponent<Label>()!, news.Object.GetChild(1).GetComponent<Label>()!);
        news.m_Label.Overflow = Overflow.Free;
        screen.Host.Frame();
        news.InitRolling("The bells have rung nine times since this morning");
        screen.Host.Run(0.2f);
        // The label is at least 90 to the left soon after the start. Five seconds later it is
        // expected to the right again, at its own width plus 36.
        Assert.True(news.m_Label.Object.LocalPosition.X <= -90);
        screen.Host.Run(5);
        Assert.Equal(news.m_Label.Width + 36, news.m_Label.Object.LocalPosition.X, 1);
    }

    private SymbolsLabel Make()
    {
        // The number of blanks and the line breaks depend on this size and width, so changing them
        // changes the expected texts.
        var label = screen.Make(Screen.Node("Text", "SymbolsLabel")).GetComponent<SymbolsLabel>()!;
        (label.Width, label.FontSize, label.Align) = (180, 18, TextAlign.Left);
        return label;
    }
}
