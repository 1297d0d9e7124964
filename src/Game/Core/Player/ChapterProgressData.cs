/*
 * Keeps the player's chapter counts and enterable maps; GameLibrary's level counts read the
 * current chapter's numbers here, whatever map id they are given.
 */
namespace Harbour.Game;

public sealed partial class playerData
{
    public readonly ChapterProgressData chapterProgressData = new();
    public List<int> CanEnterMap = [];
    public List<int> worldMap = [];
}

/// <summary>How far the player is on the chapter maps.</summary>
public sealed partial class ChapterProgressData
{
    public int currentWhichChapter;
    public int currentChapterID;
    public int currentPassLevelCount;
    public int currentMaxLevelCount;
    public int currentDungeonType;
}
