namespace Harbour.Game;

// Who appears in which scene, and what belongs to them.
public sealed partial class PreloadManager
{
    private const string Effects = "Effect/Prefabs/Heros/";
    private const string LightEffects = "Effect/Prefabs/Heros_low/";
    private const string Heroes = "Prefab/Character/Heros/";
    private const string Monsters = "Prefab/Character/Monster/";
    private const string Light = "_low";

    /// <summary>Levels place heroes by the row of their third grade.</summary>
    private const int PlacedGrade = 2;
    private const int MostSkills = 4;
    private const int MostBlows = 3;

    private static readonly long[] LessonHeroes = [201001000, 201000100, 201002000, 201000300, 201001900, 201001100];
    private static readonly long[] DuelMonsters = [208000600, 209000100, 208000100, 208000200, 208000400, 208000500];
    private static readonly string[] CommonEffects =
        ["Effect/Prefabs/Hit/Hit1", "Effect/Prefabs/Hit/Die", "Effect/Prefabs/NPC/shuaxin/shuaxin"];

    private static string Target => SceneManage.Instance.LoadScenceName;

    /// <summary>The model of a hero and the effects of all blows and skills; none for a hero without a look.</summary>
    public static List<string> GetHeroEffects(HeroData? hero)
    {
        if (hero?.heroSkin is not { } skin)
            return [];
        var isLight = Target is GameLibrary.PVP_Moba3v3 or GameLibrary.PVP_Zuidui or GameLibrary.Pata
            || serverMgr.GetInstance().GetVideoNum() < 2;
        var effects = (isLight ? LightEffects : Effects) + skin.iconName;
        var paths = new List<string> { Heroes + skin.iconName + (Target == GameLibrary.UI_Major ? "" : Light) };
        for (var n = 1; n <= MostSkills; n++)
        {
            if (n <= MostBlows)
                paths.AddRange([$"{effects}/attack{n}", $"{effects}/attack{n}_shifa"]);
            paths.AddRange([$"{effects}/skill{n}", $"{effects}/skill{n}_shifa"]);
        }

        if (hero.attrNode is HeroAttrNode row && !serverMgr.GetInstance().GetGameSoundEffect())
            AudioController.Instance.CreateAudioClipPool(row);
        return [.. paths, .. CommonEffects];
    }

    /// <summary>The models of monsters; those without a row are left out.</summary>
    public static List<string> GetMonsterResPath(IEnumerable<long> ids) =>
    [
        .. ids.Select(static id => Tables.Row<MonsterAttrNode>(id)?.modelNode)
            .OfType<ModelNode>().Select(static model => Monsters + model.modelPath),
    ];

    private static IEnumerable<HeroData?> ChooseHeroes(SceneType kind) => GameLibrary.CheckSceneNeedSync(Target)
        ? [playerData.GetInstance().FindOrNewHeroDataById(GameLibrary.mainPlayer)]
        : kind == SceneType.NONE && Target == GameLibrary.Scene_Xinshou ? LessonHeroes.Select(static id => new HeroData(id))
        : BattleKind.Of(kind).Expected;

    /// <summary>Heroes that the level itself puts on the field.</summary>
    internal static IEnumerable<HeroData?> PlacedHeroes<T>() where T : LevelConfigBase, new() =>
        Tables.Rows<T>()
            .Where(static row => row.sceneid == GameLibrary.dungeonId && row.modelID is > 201000000 and < 202000000)
            .Select(static row => new HeroData(row.modelID - PlacedGrade));
}
