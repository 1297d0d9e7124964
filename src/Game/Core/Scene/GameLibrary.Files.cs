/*
 * Holds the folder of panel prefabs and the file names of scenes. They are constants because
 * CheckSceneNeedSync matches the running scene's name against some of them in a pattern, which
 * takes nothing else.
 */
namespace Harbour.Game;

public partial class GameLibrary
{
    public const string PATH_UIPrefab = "Prefab/UIPanel/";

    // Files of scenes.
    public const string Scene_Xinshou = "Xinshou";
    public const string Scene_Selcetrole = "Selcetrole";
    public const string Scene_Login = "UI_Login";
    /// <summary>
    /// CheckInCopy compares with this by exact spelling; under any other name the city would count
    /// as a copy.
    /// </summary>
    public const string UI_Major = "UI_MajorCity01";
    public const string LGhuangyuan = "LGhuangyuan";
    public const string Shiguangsenlin_YW = "Shiguangsenlin_YW";
    public const string Moba1V1_TP1 = "PVP_xue";
    public const string PVP_Zuidui = "Juedouchang";
    public const string PVP_1V1 = "PVP_1V1";
    /// <summary>
    /// Differs from the member PVP_Moba3v3_2 of EnumSceneID, so a file name can't be had from the
    /// enum's text.
    /// </summary>
    public const string PVP_Moba3v3 = "Moba3V3_2";
    public const string Pata = "Pata";
    public const string PVE_Expetion = "Yuanzheng";
    public const string Expetion_Normal = "yuanzheng_senlin";
    public const string Expetion_Hard = "yuanzheng_bingxue";
    public const string Expetion_Nightmare = "yuanzheng_huoshan";
    public const string TeamBoss = "ZuDui";
}
