/*
 * Keeps two tables of the game's scenes: one leads from a scene's id to its file name, type and
 * parameter, the other from a file name back to the id. RegisterBaseScene fills both from the
 * enum, with names from OtherFileNames, types from TypeOf and panels from GetBaseUI. StartLoadData
 * runs it on creation, before it looks up any scene by name. A lookup of an unknown scene logs a
 * message and returns null or EnumSceneID.Null rather than throwing, so callers must handle those
 * results.
 */
namespace Harbour.Game;

/// <summary>Which scenes there are.</summary>
public sealed partial class SceneManage
{
    /// <summary>Scenes whose file is called otherwise than the scene.</summary>
    private static readonly IReadOnlyDictionary<EnumSceneID, string> OtherFileNames = new Dictionary<EnumSceneID, string>
    {
        [EnumSceneID.UILoading] = "Loding",
        [EnumSceneID.PVP_Moba] = "PVP_xue",
        [EnumSceneID.PVP_Moba3v3_2] = "Moba3V3_2",
        [EnumSceneID.Boss01] = "shijieBOSS01",
        [EnumSceneID.Boss02] = "shijieBOSS02",
        [EnumSceneID.Boss03] = "shijieBOSS03",
        [EnumSceneID.Boss04] = "shijieBOSS04",
        [EnumSceneID.Boss05] = "shijieBOSS05",
        [EnumSceneID.Boss06] = "shijieBOSS06",
        [EnumSceneID.Expedition] = "Yuanzheng",
        [EnumSceneID.Zhurishengdi_ES1] = "zhurishengdi_ES1",
        [EnumSceneID.Zhurishengdi_KM1] = "zhurishengdi_KM1",
        [EnumSceneID.Zhurishengdi_KM2] = "zhurishengdi_KM2",
        [EnumSceneID.Zhurishengdi_KM3] = "zhurishengdi_KM3",
        [EnumSceneID.Zhurishengdi_KM4] = "zhurishengdi_KM4",
        [EnumSceneID.Zhurishengdi_TD] = "zhurishengdi_TD",
    };

    private readonly OrderedDictionary<EnumSceneID, SceneInfo> dicSceneList = [];
    private readonly Dictionary<string, EnumSceneID> dicSceneNameList = [];

    /// <summary>Registers every scene of the game. Known ids and names stay as they are.</summary>
    public void RegisterBaseScene()
    {
        foreach (var scene in Enum.GetValues<EnumSceneID>())
        {
            // A scene without an entry in OtherFileNames goes by its enum name: PVP_Moba is
            // registered as PVP_xue, but Xinshou as Xinshou. Renaming an enum member therefore
            // changes the file name that is expected.
            if (scene is not (EnumSceneID.Null or EnumSceneID.ShowPetAndMount))
                RegisterScene(scene, OtherFileNames.GetValueOrDefault(scene, scene.ToString()), TypeOf(scene), GetBaseUI(scene));
        }
    }

    public void RegisterScene(EnumSceneID sceneId, string fileName, EnumSceneType type, object? parameter)
    {
        // The first registration wins in both tables, which lets RegisterBaseScene run again
        // without changing anything. If two ids shared a file name, both would be known, but the
        // name would lead to the first one.
        dicSceneList.TryAdd(sceneId, new SceneInfo(fileName, type, parameter));
        dicSceneNameList.TryAdd(fileName, sceneId);
    }

    public void RemoveScene(EnumSceneID sceneId) => dicSceneList.Remove(sceneId);

    public bool isRegisterScene(EnumSceneID sceneId) => dicSceneList.ContainsKey(sceneId);

    public SceneInfo? GetSceneInfo(EnumSceneID sceneId)
    {
        if (dicSceneList.TryGetValue(sceneId, out var info))
            return info;
        GameDebug.Log(sceneId + "=====>场景未注册", DebugLevel.Message);
        return null;
    }

    /// <summary>The scene of a file name; -1 when there is none.</summary>
    public EnumSceneID GetSceneID(string? SceneName)
    {
        // A dictionary lookup throws on a null key, so null is answered here, without a log
        // message.
        if (SceneName is null)
            return EnumSceneID.Null;
        if (dicSceneNameList.TryGetValue(SceneName, out var scene))
            return scene;
        GameDebug.Log(SceneName + "=====>场景名错误", DebugLevel.Message);
        return EnumSceneID.Null;
    }

    /// <summary>The panels that open on arrival; null for none.</summary>
    public UIPanelID[]? GetBaseUI(EnumSceneID sceneId) => sceneId switch
    {
        EnumSceneID.UI_Login => [UIPanelID.UILogin],
        EnumSceneID.UI_MajorCity01 => [UIPanelID.UITaskEffectPanel, UIPanelID.MajorCityDefaultPanle],
        EnumSceneID.Selcetrole => [UIPanelID.UICreateRole],
        _ => null,
    };

    /// <summary>
    /// Whatever isn't listed counts as a dungeon, so a new scene of another type needs its own line
    /// here.
    /// </summary>
    private static EnumSceneType TypeOf(EnumSceneID scene) => scene switch
    {
        EnumSceneID.UI_Login => EnumSceneType.UI_Login,
        EnumSceneID.UI_MajorCity01 => EnumSceneType.UI_MajorCity01,
        EnumSceneID.UILoading => EnumSceneType.UILoading,
        EnumSceneID.LGhuangyuan => EnumSceneType.LGhuangyuan,
        EnumSceneID.Xinshou => EnumSceneType.NewGuide,
        EnumSceneID.Pata or EnumSceneID.Juedouchang => EnumSceneType.Juedouchang,
        EnumSceneID.Selcetrole => EnumSceneType.SelectRole,
        _ => EnumSceneType.Dungeons,
    };
}
