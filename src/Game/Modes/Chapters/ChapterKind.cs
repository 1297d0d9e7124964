/*
 * Sets the chapter map's choices on top of TeamKind; while Global.isFightGuide is set,
 * Global.MainTeam() replaces the inherited line-up.
 */
namespace Harbour.Game;

/// <summary>A level of the chapter map.</summary>
public sealed class ChapterKind : TeamKind
{
    public override HeroData?[] LineUp => Global.isFightGuide ? Global.MainTeam() : base.LineUp;

    public override bool NotesFights => true;

    public override bool HasRoom => true;

    public override bool HasServerClock => true;

    public override ScreenParts Parts => ScreenParts.Clock;
}
