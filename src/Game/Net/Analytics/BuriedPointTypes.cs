/*
 * Names the modules and actions by which BuriedPointMgr labels its points. PointOf turns both
 * values into text with ToString, so the spelling of a member is what the service gets. Renaming a
 * member therefore changes the data sent, while its position and number don't matter there.
 */
namespace Harbour.Game;

/// <summary>The part of the game that a point is about. The names are what is sent.</summary>
public enum ModuleType
{
    /// <summary>
    /// Loding goes out spelled like this, so whoever reads the points has to look for it in this
    /// form.
    /// </summary>
    NONE, Basic, Loding, LoginAndReg, CreateRole, Task, MainInterface, Upgrade, Level, DrawCard, Equip, Hero, Athletics,
    Guide,
}

/// <summary>What the player did, or what came of it. The names are what is sent.</summary>
public enum ModuleInstructType
{
    /// <summary>
    /// CloseGame is the one action that BuriedPointCall treats differently: it sends the held
    /// points first and is itself not held back, even before player and server are known.
    /// </summary>
    NONE, OpenGame, Backstage, CloseGame, First_LoadingGame, End_First_LoadingGame, StartLoadingGame, EndLoading,
    AchieveRegist_Success, AchieveRegist_NonePassword, AchieveRegist_NoneAccount, AchieveRegist_FormatError,
    /// <summary>
    /// AchieveRegist_Success and AchieveRegister_Success are two separate values; a mix-up compiles
    /// and sends the other name.
    /// </summary>
    AchieveRegister_Success, AchieveRegister_AccountIllegal, AchieveRegister_OtherError, LoginBtn_NoneAccountNPassword,
    LoginBtn_NonePassword, LoginBtn_AccountNPasswordDone, AchieveLogin_Success, AchieveLogin_WrongPassword,
    AchieveLogin_NonExistentAccout, AchieveLogin_OtherError, CheckSkillBtn, CutSelectRoleBtn, RandomNameBtn, NameInputCli,
    CreateRoleBtn, GetTask_Guidance_ClickMission, GetTask_Guidance_ClickOther, GetTask_Guidance_ClickNPC, GetTask_Finding,
    InTask_Skip, GetTask_Reward, Complete_GatherTask, OnLineRewardBtn_Gain, OnLineRewardBtn_CantGain,
    GetOnLineRewardBtn_ClickGainBtn, GetOnLineRewardBtn_Close, FirstChargeBtn, ChargeBtn, SovereignWelfareBtn, StoreBtn,
    AltarBtn, EquipBtn, HeroBtn, AdventureBtn, FirstChargeBtn_GotoCharge, FirstChargeBtn_Close, Level_CutHero,
    Level_ReleaseSummonCli, IntensifyCli, AltarCli, EquipCli, EquipTabCli_SwitchToEquip, EquipTabCli_IntensifyOnce,
    EquipTabCli_IntensifyAll, EquipTabCli_TabChangeEqiup, EquipTabCli_TabIntensify, EquipTabCli_EquipRecommend,
    EquipTabCli_EquipPutOn, HeroCli_SwitchTab, HeroCli_SummonHero, HeroCli_SwitchHero, HeroCli_Close, Guide_AchieveMove,
    Guide_AchieveSkill, Guide_AchieveElite, Guide_AchieveBoss, MainWait_InputUser, InputUserCli, OneRegisterBtn,
    VisitorLoginBtn, InputPasswordCli, RegisterBackBtn, Register_UserInputCli, Register_PasswordInputCli, OpenNoticeBtn,
    NoticePanel, CutAccountBtn, CutServeBtn, SelectServeBtn, StartGameBtn, EntryLoading, AchieveLoading, Level_LevelBtn,
    Level_EmbattleCli, EmbattleCli, Level_LevelPlotCli, CombatBtn, Level_PauseCli, Level_EntryCombat, Level_OverCombat,
    Level_Move, Level_Overtime, Level_PassCli, DrawCard_ResultCli, RoleIconCli, RoleSettingCli, RecommendationLetter,
    EntryAthletics,
}
