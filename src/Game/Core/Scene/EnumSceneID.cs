/*
 * Numbers the scenes and their kinds, and describes a registered scene. SceneManage keeps the
 * current EnumSceneID, by which GameLibrary tells city, login and field maps apart.
 * AudioController finds a scene's music by turning the number into a table row, so the order of
 * the members is data: one put in the middle would shift all that follow.
 */
namespace Harbour.Game;

/// <summary>Every scene of the game. The numbers are stored in tables and messages.</summary>
public enum EnumSceneID
{
    /// <summary>
    /// SceneManage starts with this, before a scene is set. A field left at its default holds 0
    /// instead, which is UI_Login.
    /// </summary>
    Null = -1,
    /// <summary>
    /// AudioController reads row number + 1 of the camera table: UI_MajorCity01 is 1 and has row 2.
    /// </summary>
    UI_Login = 0, UI_MajorCity01, UILoading, LGhuangyuan, PVP_Moba, PVP_Moba3v3_2, Moba5V5, Anmaodao_KM2, ACT_Bingfenggu,
    ACT_Dixialongcheng, ACT_Dixialongcheng2, ACT_Msxg, ACT_Yegesl, ACT_Zhaozeshidi, ACT_Msxg01, Anmaodao_ES1, Anmaodao_KM1,
    Anmaodao_KM3, Anmaodao_KM4, Anmaodao_TD1, TD, Daying_ES1, DaYing_KM1, Daying_KM2, Daying_KM3, Daying_TD1,
    Dixialongmu_KM1, Dixialongmu_KM2, Dixialongmu_KM3, Dixialongmu_KM4, Ltya_ES1, Ltya_KM1, Ltya_KM2, Ltya_TD1, Moba3V3_1,
    Moba3V3, NorthCity_ES1, NorthCity_KM1, NorthCity_KM2, NorthCity_KM3, NorthCity_KM4, NorthCity_KM5, NorthCity_KV1,
    PVP_1V1, Xinshou, Shiguangsenlin_KM1, Shiguangsenlin_KM2, Shiguangsenlin_KM3, Shiguangsenlin_KM4, Shiguangsenlin_TD1,
    Shiguangsenlin_YW, PVP_cao, Pata, Wujinshilian, Wujinshilian_1, Boss01, Boss02, Boss03, Boss04, Boss05, Boss06,
    Expedition, yuanzheng_senlin, yuanzheng_bingxue, yuanzheng_huoshan, Jiajisen_KM1, Jiajisen_KM2, Jiajisen_KM3,
    Jiajisen_TD1, Jiajisen_ES1, JGSL_KM1, JGSL_KM2, JGSL_KM3, JGSL_KM4, JGSL_TD1, JGSL_ES1, Sgzx_ES1, Sgzx_KM1, Sgzx_KM2,
    Sgzx_KM3, Sgzx_KM4, Sgzx_TD, Zhurishengdi_ES1, Zhurishengdi_KM1, Zhurishengdi_KM2, Zhurishengdi_KM3, Zhurishengdi_KM4,
    Zhurishengdi_TD, Yuanzheng_1, XinShouJiaoXue, Selcetrole, ShowPetAndMount, Juedouchang, GongHui, ZuDui, Cskd_ES1,
    /// <summary>
    /// Numbers don't run on within a name's group: Daying_KM3 is 24, but Daying_KM4 is 103. A range
    /// test can't pick out a group.
    /// </summary>
    Cskd_KM1, Cskd_KM2, Cskd_KM3, Cskd_KM4, Cskd_KM5, Cskd_TD1, HotUpdateLoading, Daying_KM4, Daying_KM5, Daying_KM6,
    Daying_KM7, Daying_KM8, Daying_KM9, Daying_KM10, Daying_KM11, Anmaodao_KM5, Anmaodao_KM6, Anmaodao_KM7,
    Ltya_KM3, Ltya_KM4, Ltya_KM5, Shiguangsenlin_KM5, Shiguangsenlin_KM6, Dixialongmu_KM5, Dixialongmu_KM6, Ltya_KM6,
    Daying_ES2, Daying_TD2, Anmaodao_KM8,
}

/// <summary>What kind of scene it is.</summary>
public enum EnumSceneType
{
    /// <summary>
    /// Counted apart from EnumSceneID, so a cast between the two goes wrong even where names agree:
    /// UI_MajorCity01 is 4 here and 1 there.
    /// </summary>
    Null = -1, UI_Login = 0, Dungeons, Juedouchang, Jingjichang, UI_MajorCity01, LGhuangyuan, UILoading, SelectRole, NewGuide,
}

/// <summary>A registered scene: the file it is loaded from, its kind, and the panels that open on arrival.</summary>
public sealed record SceneInfo(string FileName, EnumSceneType type, object? Parameter);
