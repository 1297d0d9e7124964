namespace Harbour.Game;

// The senders: one for each feature.
public sealed partial class ClientSendDataMgr
{
    private readonly CRechargeSend m_RechargeSend;
    private readonly CLoginSend m_LoginSend;
    private readonly CGMSend m_GmSend;
    private readonly CItemSend m_ItemSend;
    private readonly CBuffSend m_BuffSend;
    private readonly CMapSend m_MapSend;
    private readonly CMailSend m_MailSend;
    private readonly CShopSend m_ShopSend;
    private readonly CHeroSkillSend m_HeroSkillSend;
    private readonly CHeroSend m_HeroSend;
    private readonly CRoleSend m_RoleSend;
    private readonly CLotterySend m_LotterySend;
    private readonly CActionPointSend m_AactionPointSend;
    private readonly CGoldHandSend m_GoldHandSend;
    private readonly CLotterHotSend m_LotterHotSend;
    private readonly CBattleSend m_BattleSend;
    private readonly CMobaSend m_MobaSend;
    private readonly CRankListSend m_RankLisrSend;
    private readonly CMonthWeekActivitySend m_MonthWeekActivitySend;
    private readonly CFriendSend m_FriendSend;
    private readonly CTaskSend m_TaskSend;
    private readonly CTitleSend m_TitleSend;
    private readonly CEveryDailyTaskSend m_EveryDailyTaskSend;
    private readonly WalkSend m_WalkSend;
    private readonly CSocietySend m_SocietySend;
    private readonly CGuideSend m_GuideSend;
    private readonly CPetSend m_PetSend;
    private readonly TeamSend m_TeamSend;
    private readonly CSendMessage m_SendMessage;
    private readonly IceTowerSend m_IceTowerSend;
    private readonly CCompoundSend m_compoundSend;
    private readonly CSmithSend m_smithSend;
    private readonly UIAchieveSend m_achieveSend;
    private readonly SovereignWelfareSend m_SovereignWelfareSend;
    private readonly RedDotSend m_RedDotSend;

    private ClientSendDataMgr()
    {
        m_Singleton = this;
        m_RechargeSend = new CRechargeSend(this);
        m_LoginSend = new CLoginSend(this);
        m_GmSend = new CGMSend(this);
        m_ItemSend = new CItemSend(this);
        m_BuffSend = new CBuffSend(this);
        m_MapSend = new CMapSend(this);
        m_MailSend = new CMailSend(this);
        m_ShopSend = new CShopSend(this);
        m_HeroSkillSend = new CHeroSkillSend(this);
        m_HeroSend = new CHeroSend(this);
        m_RoleSend = new CRoleSend(this);
        m_LotterySend = new CLotterySend(this);
        m_AactionPointSend = new CActionPointSend(this);
        m_GoldHandSend = new CGoldHandSend(this);
        m_LotterHotSend = new CLotterHotSend(this);
        m_BattleSend = new CBattleSend(this);
        m_MobaSend = new CMobaSend(this);
        m_RankLisrSend = new CRankListSend(this);
        m_MonthWeekActivitySend = new CMonthWeekActivitySend(this);
        m_FriendSend = new CFriendSend(this);
        m_TaskSend = new CTaskSend(this);
        m_TitleSend = new CTitleSend(this);
        m_EveryDailyTaskSend = new CEveryDailyTaskSend(this);
        m_WalkSend = new WalkSend(this);
        m_SocietySend = new CSocietySend(this);
        m_GuideSend = new CGuideSend(this);
        m_PetSend = new CPetSend(this);
        m_TeamSend = new TeamSend(this);
        m_SendMessage = new CSendMessage(this);
        m_IceTowerSend = new IceTowerSend(this);
        m_compoundSend = new CCompoundSend(this);
        m_smithSend = new CSmithSend(this);
        m_achieveSend = new UIAchieveSend(this);
        m_SovereignWelfareSend = new SovereignWelfareSend(this);
        m_RedDotSend = new RedDotSend(this);
    }

    public CRechargeSend GetRechargeSend() => m_RechargeSend;

    public CLoginSend GetLoginSend() => m_LoginSend;

    public CGMSend GetGMSend() => m_GmSend;

    public CItemSend GetItemSend() => m_ItemSend;

    public CBuffSend GetBuffSend() => m_BuffSend;

    public CMapSend GetMapSend() => m_MapSend;

    public CMailSend GetMailSend() => m_MailSend;

    public CShopSend GetCShopSend() => m_ShopSend;

    public CHeroSkillSend GetHeroSkillSend() => m_HeroSkillSend;

    public CHeroSend GetHeroSend() => m_HeroSend;

    public CRoleSend GetRoleSend() => m_RoleSend;

    public CLotterySend GetLotterySend() => m_LotterySend;

    public CActionPointSend GetActionPointSend() => m_AactionPointSend;

    public CGoldHandSend GetGoldHandSend() => m_GoldHandSend;

    public CLotterHotSend GetLotterHotSend() => m_LotterHotSend;

    public CBattleSend GetBattleSend() => m_BattleSend;

    public CMobaSend GetMobaSend() => m_MobaSend;

    public CRankListSend GetRankListSend() => m_RankLisrSend;

    public CMonthWeekActivitySend GetMonthWeekActivitySend() => m_MonthWeekActivitySend;

    public CFriendSend GetFriendSend() => m_FriendSend;

    public CTaskSend GetTaskSend() => m_TaskSend;

    public CTitleSend GetTitleSend() => m_TitleSend;

    public CEveryDailyTaskSend GetEveryDailyTaskSend() => m_EveryDailyTaskSend;

    public WalkSend GetWalkSend() => m_WalkSend;

    public CSocietySend GetSocietySend() => m_SocietySend;

    public CGuideSend GetGuideSend() => m_GuideSend;

    public CPetSend GetPetSend() => m_PetSend;

    public TeamSend GetTeamSend() => m_TeamSend;

    public CSendMessage GetMessageSend() => m_SendMessage;

    public IceTowerSend GetIceTowerSend() => m_IceTowerSend;

    public CCompoundSend GetCompoundSend() => m_compoundSend;

    public CSmithSend GetSmithSend() => m_smithSend;

    public UIAchieveSend GetAchieveSend() => m_achieveSend;

    public SovereignWelfareSend GetSovereignWelfareSend() => m_SovereignWelfareSend;

    public RedDotSend GetRedDotSend() => m_RedDotSend;
}
