/*
 * Sends mail messages as server frames through a test Wire and reads the outcome from the mailData
 * held by the playerData singleton. The constructor registers the message handlers, List wraps
 * letters in a list reply, and Box and Ids read back what the handlers stored. Since the mailbox
 * is shared state and not a return value, a test works by sending first and looking at Box
 * afterwards.
 */
namespace Harbour.Game.Tests;

/// <summary>What the game makes of the letters that the server sends.</summary>
public sealed class MailTests : IDisposable
{
    private readonly Wire wire = new();

    public MailTests() => CHandleMgr.GetSingle().RegistAllHandle();

    private static MailData Box => playerData.GetInstance().mailData;

    public void Dispose() => wire.Dispose();

    /// <summary>
    /// An index without a value leaves the whole text as it came: with one value, "Dear {0}, {3}"
    /// keeps even {0}. A value that itself reads "{0}" is put in once and not filled again.
    /// </summary>
    [Theory]
    [InlineData("Dear {0}, {1} sends this", """["Rowan","7"]""", "Dear Rowan, 7 sends this")]
    [InlineData("Dear {0}, {3}", """["Rowan"]""", "Dear {0}, {3}")]
    [InlineData("A {brace", """["Rowan"]""", "A {brace")]
    [InlineData("From {0}", """["{0}"]""", "From {0}")]
    public void A_letter_is_read_whatever_its_text_and_values_are(string text, string values, string expected)
    {
        List($$"""{"idx":5,"c":"{{text}}","param":{{values}}}""");
        Assert.Equal(expected, Box.mailItemList.Single().Content);
    }

    [Fact]
    public void A_name_in_a_letter_colours_nothing()
    {
        List("""{"idx":5,"c":"From {0}","param":["[ff0000]Red"]}""");
        Assert.Equal("From " + Engine.Label.Escape("[ff0000]Red"), Box.mailItemList.Single().Content);
    }

    [Fact]
    public void Pages_follow_each_other_and_newer_letters_come_to_the_top()
    {
        Assert.Equal(0, Box.NextReqMailId);
        List("""{"idx":57},{"idx":41},{"idx":60}""");
        // The next page starts from the lowest id so far, 41 of 57, 41 and 60; an empty box gives
        // 0.
        Assert.Equal(41, Box.NextReqMailId);
        // Letter 41 comes a second time, now marked new, yet keeps its place and adds nothing to
        // the unread count. Letter 30 is older and goes to the end, while 61 below is newer and
        // puts the list in descending order.
        List("""{"idx":41,"nf":1},{"idx":30}""");
        Assert.Equal([57, 41, 60, 30], Ids);
        Assert.Equal(0, Box.UnReadMailCount);
        List("""{"idx":61,"nf":1}""");
        Assert.Equal([61, 60, 57, 41, 30], Ids);
        Assert.Equal(1, Box.UnReadMailCount);
    }

    [Fact]
    public void Emptied_letters_keep_their_things_as_taken_and_deleted_ones_go()
    {
        List("""{"idx":1,"dit":1,"gold":500},{"idx":2,"dit":1,"nf":1,"item":[{"id":7,"at":3}]},{"idx":3}""");
        // The ids come as strings, and 9 belongs to no letter, so it must be passed over.
        wire.Send(Wire.Frame(MessageID.common_change_mail_newf_ret, """{"ret":0,"type":1,"ids":["1","2","9"]}"""));
        Assert.All(Box.mailItemList, static mail => Assert.Equal((0, 0), (mail.IsHaveGetGoods, mail.NewMailFlag)));
        Assert.True(Box.Find(1)!.accessoryDataList.Single().IsHaveGet);
        // The count of 7 comes with the emptied letters. Deleting letter 3 lowers it to 6, and the
        // repeated deletion finds no letter and must not lower it again.
        wire.Send(Wire.Frame(MessageID.common_change_mail_newf_ret, """{"ret":0,"type":2,"count":7,"ids":["1"]}"""),
            Wire.Frame(MessageID.common_delete_mail_ret, """{"ret":0,"mail_id":3}"""), Wire.Frame(MessageID.common_delete_mail_ret, """{"ret":0,"mail_id":3}"""));
        Assert.Equal([2], Ids);
        Assert.Equal(6, Box.CurrentCount);
    }

    private static long[] Ids => [.. Box.mailItemList.Select(static mail => mail.Id)];

    private void List(string mails) => wire.Send(Wire.Frame(MessageID.common_player_mail_list_ret, $$"""{"ret":0,"maxCount":100,"mail":[{{mails}}]}"""));
}
