/*
 * Checks the tables that pair requests with replies, and that handlers do not compete for a
 * message. The pairs are looked up in both directions, through Map and MessageMapReverse. The last
 * test reads the ids from MessageID by reflection, so a new id is covered without a change here.
 */
namespace Harbour.Game.Tests;

public class MessageIDTests
{
    [Theory]
    [InlineData(MessageID.common_backpack_list_req, MessageID.common_backpack_list_ret)] // 8192 apart
    [InlineData(MessageID.team_create_request, MessageID.team_create_response)] // neighbours
    [InlineData(MessageID.common_ask_offer_reward_mission_req, MessageID.common_offer_reward_mission_list_ret)] // neither
    [InlineData(MessageID.pve_update_current_gate_req, MessageID.common_check_hero_redpoint_ret)] // one value, two names
    public void Requests_know_their_reply_and_replies_their_request(uint request, uint reply)
    {
        Assert.Equal(reply, MessageID.Map[request]);
        Assert.Equal(request, MessageID.MessageMapReverse[reply]);
    }

    /// <summary>
    /// A ping listed in Map would have a reply to wait for.
    /// </summary>
    [Fact]
    public void Nothing_waits_for_a_ping() => Assert.DoesNotContain(MessageID.player_ping_req, MessageID.Map.Keys);

    /// <summary>Handlers are made in no order that one may rely on.</summary>
    [Fact]
    public void No_two_features_take_the_same_message()
    {
        using var wire = new Wire();
        var handlers = CHandleMgr.GetSingle();
        // Two names may share one value, so Distinct keeps an id from being checked twice.
        var ids = typeof(MessageID).GetFields().Where(static f => f.FieldType == typeof(uint)).Select(static f => (uint)f.GetValue(null)!).Distinct().ToArray();
        Assert.NotEmpty(handlers.m_HandleList);
        foreach (var handler in handlers.m_HandleList)
        {
            // Notes who holds the ids, lets one handler register again and compares. An id that
            // was free may be taken and one's own may be taken again, but a changed holder means
            // that two features want the same message.
            var before = ids.Select(handlers.GetHandle).ToArray();
            handler.RegistAllHandle();
            for (var i = 0; i < ids.Length; i++)
                Assert.True(before[i] == null || before[i] == handlers.GetHandle(ids[i]), $"{handler.GetType().Name} takes {ids[i]} from another");
        }

        // Without this the test would also pass if nothing were registered at all.
        Assert.Contains(ids, id => handlers.GetHandle(id) != null);
    }
}
