/*
 * Sends guild messages over a wire and checks what the handlers leave in the SocietyManager
 * singleton. The tests first put old values there, so that it shows whether a reply replaced,
 * cleared or kept them. The constructor registers the handlers, without which a message would have
 * no receiver.
 */
namespace Harbour.Game.Tests;

/// <summary>What the game makes of the server's messages about guilds.</summary>
public sealed class GuildProtocolTests : IDisposable
{
    /// <summary>
    /// The empty list matters: a handler that ignored the result code would clear what is held.
    /// </summary>
    private const string Refusal = """{"ret":11204,"item":[]}""";

    private readonly Wire wire = new();

    public GuildProtocolTests() => CHandleMgr.GetSingle().RegistAllHandle();

    private static SocietyManager Guild => SocietyManager.Single();

    public void Dispose() => wire.Dispose();

    /// <summary>
    /// The page follows from the last rank at ten guilds a page: 25 and 30 both give 3. An empty
    /// list gives page 0, and a reply without auj empties the applications.
    /// </summary>
    [Theory]
    [InlineData("""{"ret":0,"auj":[7],"item":[{"ui":1,"rank":11},{"ui":2,"rank":25}]}""", 3, 2, 7)]
    [InlineData("""{"ret":0,"auj":[7],"item":[{"ui":1,"rank":30,"ep":5000000000}]}""", 3, 1, 7)]
    [InlineData("""{"ret":0,"item":[]}""", 0, 0, 0)]
    [InlineData("""{"ret":0,"auj":[8]}""", 9, 0, 8)] // without a list the page stays the last one reached
    [InlineData(Refusal, 9, 1, 6)]
    public void The_list_of_guilds_comes_page_by_page(string reply, int pages, int guilds, int applied)
    {
        (Guild.getSocietyListIndex, Guild.playerApplicationSocietyList) = (9, [6]);
        // One old guild is in place. Replies with result 0 drop it, even the one without a list;
        // the refusal keeps it.
        Guild.societyList.Add(new SocietyData());
        Send(MessageID.union_query_uncion_list_ret, reply);
        Assert.Equal((pages, guilds, applied), (Guild.getSocietyListIndex, Guild.societyList.Count, Guild.playerApplicationSocietyList!.FirstOrDefault()));
    }

    [Theory]
    [InlineData(1, 1, true, SocietyStatus.Member)]
    [InlineData(3, 5, true, SocietyStatus.President)]
    [InlineData(3, 7, true, SocietyStatus.Null)]
    [InlineData(2, 0, false, SocietyStatus.Null)]
    public void The_player_hears_where_they_belong(int what, int post, bool isIn, SocietyStatus status)
    {
        // Both flags start as the opposite of what is expected, so the message has to change them.
        Guild.isJoinSociety = PlayerDataManager.Single().isHaveSociety = !isIn;
        Send(MessageID.union_information_changed_notify, $$"""{"tp":{{what}},"ui":{{(isIn ? 10001 : 0)}},"un":"{{(isIn ? "Odd Gloves" : "")}}","up":{{post}}}""");
        Assert.Equal((isIn, isIn, isIn ? 10001 : 0, status), (Guild.isJoinSociety, PlayerDataManager.Single().isHaveSociety, Guild.mySocityID, Guild.societyStatus));
    }

    [Fact]
    public void Members_come_with_the_details_and_a_refusal_changes_nothing()
    {
        Send(MessageID.union_query_detailed_info_ret,
            """{"ret":0,"ui":5,"ep":3000000000,"dep":40,"autojoin":1,"item":[{"id":9,"up":5,"afc":3000000000},{"id":8,"up":7,"afc":3000000000,"ol":1,"logout":4}]}""");
        Send(MessageID.union_query_detailed_info_ret, Refusal);
        // The total of 6000000000 is the sum of the two members' 3000000000 and is beyond the
        // range of an int.
        Assert.Equal((6000000000, 3000000000, 40, true), (Guild.playerSocietyData.allAtk, Guild.playerSocietyData.contributionValue, Guild.playerSocietyData.dayContributionValue, Guild.autoallow));
        // Post 7 makes a listed member a plain Member, whereas for the player's own status above
        // it gives Null. A member without "ol" counts as absent.
        Assert.Equal([(9, SocietyStatus.President, 1, false), (8, SocietyStatus.Member, 2, true)],
            Guild.mainSocietyMemberList.Select(static member => (member.playerId, member.societyStatus, member.index, member.state)));
    }

    /// <summary>
    /// The tests look at the result straight after this call, so the handler must have run by the
    /// time Send returns.
    /// </summary>
    private void Send(uint id, string body) => wire.Send(Wire.Frame(id, body));
}
