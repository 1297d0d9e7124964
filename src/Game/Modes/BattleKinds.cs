/*
 * Maps a scene type to the object that answers for its battles. The table is built once, with one
 * shared instance for each row, so Of hands out the same object again and again, and whatever a
 * kind stored would carry over into the next battle. The two remaining members keep nothing: they
 * work out their answer at each call from the global state and the lesson table.
 */
namespace Harbour.Game;

// Which kind is told where. What isn't here is an ordinary battle: the open maps, and kinds that nothing enters.
public partial class BattleKind
{
    /// <summary>
    /// The base class itself, so its own answers are the defaults for a type without a row.
    /// </summary>
    private static readonly BattleKind Ordinary = new();

    private static readonly IReadOnlyDictionary<SceneType, BattleKind> All = new Dictionary<SceneType, BattleKind>
    {
        [SceneType.KM] = new ChapterKind(),
        [SceneType.ES] = new EscapeKind(),
        [SceneType.TD] = new DefenceKind(),
        [SceneType.KV] = new EscortKind(),
        [SceneType.ACT_EXP] = new TollRoadKind(),
        [SceneType.ACT_GOLD] = new ParadeKind(),
        [SceneType.ACT_POWER] = new WarehouseKind(),
        [SceneType.ACT_AGILE] = new QuickWarehouseKind(),
        [SceneType.ACT_INTEL] = new CleverWarehouseKind(),
        [SceneType.TP] = new PointKind(),
        [SceneType.Dungeons_MB1] = new StoryDuelKind(),
        [SceneType.MB1] = new DuelKind(),
        [SceneType.MB3] = new TeamMatchKind(),
        [SceneType.MB5] = new MatchKind(),
        [SceneType.PVP3] = new GladiatorKind(),
        [SceneType.Throne] = new LighthouseKind(),
        [SceneType.Friends] = new FriendsKind(),
        [SceneType.Expedition] = new ChartKind(),
        [SceneType.EndlessTrial] = new BreakwaterKind(),
        [SceneType.WorldBoss] = new TownGuestKind(),
        [SceneType.SocietyBoss] = new GuildGuestKind(),
        [SceneType.TeamBoss] = new TeamGuestKind(),
    };

    /// <summary>
    /// The panel, the way it is opened and the level's id, in that order.
    /// </summary>
    public static partial object[]? CardOfLevel => Global.isFB && !GameLibrary.isMoba && NextLevel.IsStory(GameLibrary.dungeonId)
        ? [UIPanelID.UILevel, OpenLevelType.ByIDOpen, GameLibrary.dungeonId] : null;

    public static partial bool Knows(int lesson) => SkillLesson.IsTaught(lesson);

    public static partial BattleKind Of(SceneType kind) => All.GetValueOrDefault(kind, Ordinary);
}
