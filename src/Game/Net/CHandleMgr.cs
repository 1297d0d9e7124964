namespace Harbour.Game;

/// <summary>All handlers of the game. They are made in this order; where two take the same message, the later one gets it.</summary>
public sealed class CHandleMgr : CHandleMgrBase
{
    private static CHandleMgr? m_Singleton;

    public readonly UIPlayerPromotePanelMgr promote_mgr;
    public readonly UIFirstChargeMgr m_FirstCharge;
    public readonly UIEndlessTrialMgr m_UIEndlessTrialMgr;
    public readonly UIExpeditionMgr m_UIExpeditionMgr;
    public readonly UIPVPOrganizeTeamMgr m_PVPOrganizeTeamHandle;
    public readonly UICombatReadinessMgr m_UICombatReadinessHandle;
    public readonly UIPVPLoadingMgr m_UIPVPLoadingHandle;

    private CHandleMgr()
    {
        // Handlers may ask for the manager while they are made.
        m_Singleton = this;
        _ = new IceTowerHandle(this);
        _ = new CLoginHandle(this);
        _ = new CItemHandle(this);
        _ = new UIShopPanelMgr(this);
        _ = new CHeroHandle(this);
        _ = new CRoleHandle(this);
        _ = new CLotteryHandle(this);
        _ = new CActionPointHandle(this);
        _ = new CGoldHandHandle(this);
        _ = new CMailHandle(this);
        _ = new CBattleHandle(this);
        _ = new CMobaHandle(this);
        _ = new UIRankListMgr(this);
        promote_mgr = new UIPlayerPromotePanelMgr(this);
        _ = new UIChallengeBossPanelMgr(this);
        _ = new ChallengeBossResultMgr(this);
        _ = new UIWorldBossRankMgr(this);
        _ = new EquipHandle(this);
        _ = new TeamHandle(this);
        _ = new UIChargeMgr(this);
        m_FirstCharge = new UIFirstChargeMgr(this);
        _ = new Functionhandle(this);
        _ = new CFriendHandle(this);
        _ = new TaskHandle(this);
        _ = new CMarqueeHandle(this);
        _ = new UISign_inHandle(this);
        _ = new CTitleHandle(this);
        _ = new WalkHandle(this);
        _ = new ChatHandle(this);
        _ = new MonthWeekActivityHandle(this);
        _ = new CSocietyHandle(this);
        _ = new CFixedDataHandle(this);
        _ = new CGuideHandle(this);
        _ = new CPetHandel(this);
        _ = new CThroneHandle(this);
        m_UIEndlessTrialMgr = new UIEndlessTrialMgr(this);
        m_UIExpeditionMgr = new UIExpeditionMgr(this);
        _ = new CInscriptionHandle(this);
        m_PVPOrganizeTeamHandle = new UIPVPOrganizeTeamMgr(this);
        m_UICombatReadinessHandle = new UICombatReadinessMgr(this);
        m_UIPVPLoadingHandle = new UIPVPLoadingMgr(this);
        _ = new MobaMatchHandle(this);
        _ = new CCompoundHandle(this);
        _ = new CSmithHandle(this);
        _ = new SovereignWelfareHandle(this);
        _ = new RankingHandle(this);
        _ = new NewPlayerWelfareHandle(this);
        _ = new HeroicBreakthroughHandle(this);
        _ = new UIAchieveinHandle(this);
        _ = new UIShopMallMsgHandle(this);
        _ = new SocietyBossMgr(this);
        _ = new TeamBossMgr(this);
        _ = new CEmptyHandle(this);
        _ = new UIRewardHandle(this);
        _ = new WorldBossBattleHandle(this);
        _ = new TimeLimitBagHandle(this);
        _ = new RedDotHandle(this);
    }

    public static CHandleMgr GetSingle() => m_Singleton ?? new CHandleMgr();
}
