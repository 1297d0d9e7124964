namespace Harbour.Game;

/// <summary>All handlers of the game. They are made in this order; where two take the same message, the later one gets it.</summary>
public sealed class CHandleMgr : CHandleMgrBase
{
    private static CHandleMgr? m_Singleton;

    public readonly IceTowerHandle m_IceTowerHandle;
    public readonly CLoginHandle m_LoginHandle;
    public readonly CResourceHandle m_ResHandle;
    public readonly CItemHandle m_ItemHandle;
    public readonly UIShopPanelMgr m_ShopPanelMgr;
    public readonly CHeroHandle m_HeroHandle;
    public readonly CRoleHandle m_RoleHandle;
    public readonly CLotteryHandle m_LotteryHandle;
    public readonly CActionPointHandle m_ActionPointHandle;
    public readonly CGoldHandHandle m_GoldHandHandle;
    public readonly CMailHandle m_MailHandle;
    public readonly CBattleHandle m_BattleHandle;
    public readonly CMobaHandle m_MobaHandle;
    public readonly UIRankListMgr rank_mgr;
    public readonly UIPlayerPromotePanelMgr promote_mgr;
    public readonly UIChallengeBossPanelMgr challengeBoss_mgr;
    public readonly ChallengeBossResultMgr challengeBossResult_mgr;
    public readonly UIWorldBossRankMgr uiWorldBossRankMgr;
    public readonly EquipHandle m_EquipHandle;
    public readonly TeamHandle m_teamhandle;
    public readonly UIChargeMgr m_ChargeMgr;
    public readonly UIFirstChargeMgr m_FirstCharge;
    public readonly Functionhandle m_Functionhandle;
    public readonly CFriendHandle m_FriendHandle;
    public readonly TaskHandle m_TaskHandle;
    public readonly CMarqueeHandle m_MarqueeHandle;
    public readonly UISign_inHandle m_UISign_inHandle;
    public readonly CTitleHandle m_TitleHandle;
    public readonly WalkHandle m_WalkHandle;
    public readonly ChatHandle m_ChatLoginHandle;
    public readonly MonthWeekActivityHandle m_MonthWeekActivityHandle;
    public readonly CSocietyHandle m_SocietyHandle;
    public readonly CFixedDataHandle m_FixedDataHandle;
    public readonly CGuideHandle m_GuideHandle;
    public readonly CPetHandel m_PetHandle;
    public readonly CThroneHandle m_ThroneHandle;
    public readonly UIEndlessTrialMgr m_UIEndlessTrialMgr;
    public readonly UIExpeditionMgr m_UIExpeditionMgr;
    public readonly CInscriptionHandle m_CInscriptionHandle;
    public readonly UIPVPOrganizeTeamMgr m_PVPOrganizeTeamHandle;
    public readonly UICombatReadinessMgr m_UICombatReadinessHandle;
    public readonly UIPVPLoadingMgr m_UIPVPLoadingHandle;
    public readonly MobaMatchHandle m_MobaMatchHandle;
    public readonly CCompoundHandle m_compoundHandle;
    public readonly CSmithHandle m_smithHandle;
    public readonly SovereignWelfareHandle m_SovereignWelfareHandle;
    public readonly RankingHandle m_RankingHandle;
    public readonly NewPlayerWelfareHandle m_newPlayerWelfareHandle;
    public readonly HeroicBreakthroughHandle m_heroBreakThrough;
    public readonly UIAchieveinHandle m_UIAchieveinHandle;
    public readonly UIShopMallMsgHandle m_UIShopMallMsgHandle;
    public readonly SocietyBossMgr challengeSocietyBoss_mgr;
    public readonly TeamBossMgr challengeTeamBoss_mgr;
    public readonly CEmptyHandle m_EmptyHandle;
    public readonly UIRewardHandle m_chapterRewardHandle;
    public readonly WorldBossBattleHandle m_WorldBossBattleHandle;
    public readonly TimeLimitBagHandle timeLimitHandle;
    public readonly RedDotHandle m_RedDotHandle;

    private CHandleMgr()
    {
        // Handlers may ask for the manager while they are made.
        m_Singleton = this;
        m_IceTowerHandle = new IceTowerHandle(this);
        m_LoginHandle = new CLoginHandle(this);
        m_ResHandle = new CResourceHandle(this);
        m_ItemHandle = new CItemHandle(this);
        m_ShopPanelMgr = new UIShopPanelMgr(this);
        m_HeroHandle = new CHeroHandle(this);
        m_RoleHandle = new CRoleHandle(this);
        m_LotteryHandle = new CLotteryHandle(this);
        m_ActionPointHandle = new CActionPointHandle(this);
        m_GoldHandHandle = new CGoldHandHandle(this);
        m_MailHandle = new CMailHandle(this);
        m_BattleHandle = new CBattleHandle(this);
        m_MobaHandle = new CMobaHandle(this);
        rank_mgr = new UIRankListMgr(this);
        promote_mgr = new UIPlayerPromotePanelMgr(this);
        challengeBoss_mgr = new UIChallengeBossPanelMgr(this);
        challengeBossResult_mgr = new ChallengeBossResultMgr(this);
        uiWorldBossRankMgr = new UIWorldBossRankMgr(this);
        m_EquipHandle = new EquipHandle(this);
        m_teamhandle = new TeamHandle(this);
        m_ChargeMgr = new UIChargeMgr(this);
        m_FirstCharge = new UIFirstChargeMgr(this);
        m_Functionhandle = new Functionhandle(this);
        m_FriendHandle = new CFriendHandle(this);
        m_TaskHandle = new TaskHandle(this);
        m_MarqueeHandle = new CMarqueeHandle(this);
        m_UISign_inHandle = new UISign_inHandle(this);
        m_TitleHandle = new CTitleHandle(this);
        m_WalkHandle = new WalkHandle(this);
        m_ChatLoginHandle = new ChatHandle(this);
        m_MonthWeekActivityHandle = new MonthWeekActivityHandle(this);
        m_SocietyHandle = new CSocietyHandle(this);
        m_FixedDataHandle = new CFixedDataHandle(this);
        m_GuideHandle = new CGuideHandle(this);
        m_PetHandle = new CPetHandel(this);
        m_ThroneHandle = new CThroneHandle(this);
        m_UIEndlessTrialMgr = new UIEndlessTrialMgr(this);
        m_UIExpeditionMgr = new UIExpeditionMgr(this);
        m_CInscriptionHandle = new CInscriptionHandle(this);
        m_PVPOrganizeTeamHandle = new UIPVPOrganizeTeamMgr(this);
        m_UICombatReadinessHandle = new UICombatReadinessMgr(this);
        m_UIPVPLoadingHandle = new UIPVPLoadingMgr(this);
        m_MobaMatchHandle = new MobaMatchHandle(this);
        m_compoundHandle = new CCompoundHandle(this);
        m_smithHandle = new CSmithHandle(this);
        m_SovereignWelfareHandle = new SovereignWelfareHandle(this);
        m_RankingHandle = new RankingHandle(this);
        m_newPlayerWelfareHandle = new NewPlayerWelfareHandle(this);
        m_heroBreakThrough = new HeroicBreakthroughHandle(this);
        m_UIAchieveinHandle = new UIAchieveinHandle(this);
        m_UIShopMallMsgHandle = new UIShopMallMsgHandle(this);
        challengeSocietyBoss_mgr = new SocietyBossMgr(this);
        challengeTeamBoss_mgr = new TeamBossMgr(this);
        m_EmptyHandle = new CEmptyHandle(this);
        m_chapterRewardHandle = new UIRewardHandle(this);
        m_WorldBossBattleHandle = new WorldBossBattleHandle(this);
        timeLimitHandle = new TimeLimitBagHandle(this);
        m_RedDotHandle = new RedDotHandle(this);
    }

    public UIShopPanelMgr ShopPanelMgr => m_ShopPanelMgr;

    public TimeLimitBagHandle TimeLimitHandle => timeLimitHandle;

    public static CHandleMgr GetSingle() => m_Singleton ?? new CHandleMgr();
}
