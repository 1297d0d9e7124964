/*
 * Hands out the object through which each feature sends its requests, one per type for the life of
 * this manager. Each getter only names a type. Of looks it up in the senders dictionary and, on
 * the first request, builds it with this manager as the constructor argument. Callers need no
 * set-up and get the same object every time.
 */
namespace Harbour.Game;

// The senders: one for each feature.
public sealed partial class ClientSendDataMgr
{
    /// <summary>
    /// Keyed by the exact type. Clear drops only waiting frames, so a sender, with any state it
    /// holds, outlasts a connection.
    /// </summary>
    private readonly Dictionary<Type, CSendBase> senders = [];

    public CRechargeSend GetRechargeSend() => Of<CRechargeSend>();

    public CLoginSend GetLoginSend() => Of<CLoginSend>();

    public CItemSend GetItemSend() => Of<CItemSend>();

    public CMailSend GetMailSend() => Of<CMailSend>();

    public CShopSend GetCShopSend() => Of<CShopSend>();

    public CHeroSkillSend GetHeroSkillSend() => Of<CHeroSkillSend>();

    public CHeroSend GetHeroSend() => Of<CHeroSend>();

    public CRoleSend GetRoleSend() => Of<CRoleSend>();

    public CLotterySend GetLotterySend() => Of<CLotterySend>();

    public CActionPointSend GetActionPointSend() => Of<CActionPointSend>();

    public CGoldHandSend GetGoldHandSend() => Of<CGoldHandSend>();

    public CLotterHotSend GetLotterHotSend() => Of<CLotterHotSend>();

    public CBattleSend GetBattleSend() => Of<CBattleSend>();

    public CMobaSend GetMobaSend() => Of<CMobaSend>();

    public CRankListSend GetRankListSend() => Of<CRankListSend>();

    public CFriendSend GetFriendSend() => Of<CFriendSend>();

    public CTaskSend GetTaskSend() => Of<CTaskSend>();

    public CTitleSend GetTitleSend() => Of<CTitleSend>();

    public CEveryDailyTaskSend GetEveryDailyTaskSend() => Of<CEveryDailyTaskSend>();

    public WalkSend GetWalkSend() => Of<WalkSend>();

    public CSocietySend GetSocietySend() => Of<CSocietySend>();

    public CGuideSend GetGuideSend() => Of<CGuideSend>();

    public CPetSend GetPetSend() => Of<CPetSend>();

    public TeamSend GetTeamSend() => Of<TeamSend>();

    public CSendMessage GetMessageSend() => Of<CSendMessage>();

    public IceTowerSend GetIceTowerSend() => Of<IceTowerSend>();

    public CCompoundSend GetCompoundSend() => Of<CCompoundSend>();

    public CSmithSend GetSmithSend() => Of<CSmithSend>();

    public UIAchieveSend GetAchieveSend() => Of<UIAchieveSend>();

    public SovereignWelfareSend GetSovereignWelfareSend() => Of<SovereignWelfareSend>();

    public RedDotSend GetRedDotSend() => Of<RedDotSend>();

    /// <summary>Makes a sender when it is first asked for.</summary>
    private T Of<T>() where T : CSendBase
    {
        // Reflection finds the constructor at run time: a sender without a public one that accepts
        // this manager compiles, but throws when first asked for. Nothing is stored then, so the
        // next request tries again.
        if (!senders.TryGetValue(typeof(T), out var sender))
            senders[typeof(T)] = sender = (CSendBase)Activator.CreateInstance(typeof(T), this)!;
        // Can't fail, because the entry under typeof(T) was created from that same type.
        return (T)sender;
    }
}
