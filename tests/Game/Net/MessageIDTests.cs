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

    [Fact]
    public void Nothing_waits_for_a_ping() => Assert.DoesNotContain(MessageID.player_ping_req, MessageID.Map.Keys);
}
