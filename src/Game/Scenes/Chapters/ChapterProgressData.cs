namespace Harbour.Game;

/// <summary>How far the player is on the chapter maps.</summary>
public sealed partial class ChapterProgressData
{
    public int currentWhichChapter;
    public int currentChapterID;
    public int currentPassLevelCount;
    public int currentMaxLevelCount;
    public int currentDungeonType;
}
