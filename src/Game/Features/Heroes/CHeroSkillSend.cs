/*
 * Asks for a hero's skills and for raising them, with both requests sent as C2SMessageType.Active.
 * CHeroHandle takes the answer to a raise and stores the currency's new total.
 */
namespace Harbour.Game;

/// <summary>Asks the server about the heroes' skills.</summary>
public sealed class CHeroSkillSend(ClientSendDataMgr mgr) : CSendBase(mgr)
{
    public void SendHeroMsg(long heroId, C2SMessageType type) => PackNormalKvpAndSend(
        MessageID.common_hero_skill_list_req, new JsonMap { ["arg1"] = heroId }, C2SMessageType.Active);

    /// <summary>Raises skills, by their ids.</summary>
    public void SendUpgradeMsg(long heroId, OrderedDictionary<long, int> item) => PackNormalKvpAndSend(
        MessageID.common_upgrade_hero_skill_req, new JsonMap { ["arg1"] = heroId, ["arg2"] = item }, C2SMessageType.Active);
}

public sealed partial class ClientSendDataMgr
{
    public CHeroSkillSend GetHeroSkillSend() => Of<CHeroSkillSend>();
}
