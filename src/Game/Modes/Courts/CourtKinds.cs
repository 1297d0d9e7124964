/*
 * Answers, for each kind of battle on a point or between bases, what differs there: who is
 * expected, which parts the screen has, how far the view reaches and which AI component drives a
 * unit. BaseKind holds what battles between bases share, and MatchKind adds the line-up and the
 * way out of a match. The duel and the team match then override only what depends on their size. A
 * won match leaves in up to two steps, first the look at the match and then the cards, before the
 * arena panel opens.
 */
using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Two teams fight over a point.</summary>
public sealed class PointKind : TeamKind
{
    public override IEnumerable<HeroData?> Expected => PreloadManager.PlacedHeroes<TPLevelConfigNode>().Concat(LineUp);

    public override ScreenParts Parts => ScreenParts.Point;

    public override string? Sign => "yixue";

    public override bool GoesOnBehindSign => true;

    /// <summary>The team's faces lie where the map is elsewhere.</summary>
    public override void Complete(SceneUIManager screen) => screen.MoveMap(new Vector3(504, 228, 0), 0.75f);

    public override BasePlayerAI MindOf(CharacterState hero) => hero.Object.GetOrAddComponent<TotalFight_AI>();

    /// <summary>
    /// Fixed or not, a monster gets the same component; GetOrAdd keeps a second call from adding
    /// another.
    /// </summary>
    public override BasePlayerAI MindOfMonster(SceneObject monster, bool isFixed) => monster.GetOrAddComponent<TotalPoints_AI>();
}

/// <summary>Two bases, and towers before them.</summary>
public abstract class BaseKind : BattleKind
{
    public override ScreenParts Parts => ScreenParts.Court;

    public override bool TowersSling => true;

    public override string? Sign => "cuihui";

    public override bool GoesOnBehindSign => true;
}

/// <summary>One against one, as a level of the story.</summary>
public sealed class StoryDuelKind : BaseKind
{
    public override IEnumerable<HeroData?> Expected => PreloadManager.PlacedHeroes<MobaLevelConfigNode>().Concat(LineUp);

    /// <summary>
    /// Shares the bounds of the duel in a match, so a change to Court moves both.
    /// </summary>
    public override (float Right, float Left, float Up, float Down)? Outlook => DuelKind.Court;

    public override BasePlayerAI MindOf(CharacterState hero) => hero.Object.GetOrAddComponent<Player_MobaAI>();
}

/// <summary>A match of the Sand Courts.</summary>
public class MatchKind : BaseKind
{
    /// <summary>
    /// The array is built anew at each reading from the first hero of each team, so writing into it
    /// doesn't change the teams. A place may be null.
    /// </summary>
    public override HeroData?[] LineUp => Global.moba3v3Blue;

    public override bool IsMatch => true;

    public override bool CallsTeam => true;

    public override string? TeamStrip => "ManyPeopleMoba";

    /// <summary>Whoever has won looks at the match, then turns cards.</summary>
    public override void Leave(UITheBattle result)
    {
        // GoOn is handed over as the callback for when the look is finished. If ShowMatch doesn't
        // return true, or there is no match or screen, GoOn runs at once; otherwise the result
        // must stand back or it would leave too early.
        if (result.IsWon && SceneMobaBase.instance.Alive() is { } match
            && SceneUIManager.instance.Alive()?.ShowMatch(match, () => GoOn(result)) == true)
            result.StandBack();
        else
            GoOn(result);
    }

    private static void GoOn(UITheBattle result)
    {
        // Reached directly or through the callback. A defeat, a missing screen or no cards to show
        // leads straight to the arena panel.
        if (result.IsWon && SceneUIManager.instance.Alive()?.ShowCards() == true)
            result.StandBack();
        else
            result.GoTo(UIPanelID.UIArenaModePanel);
    }

    public override void Repeat(UITheBattle result) => result.GoTo(UIPanelID.UIArenaModePanel, UIArenaMode.SourceOfMatch());
}

/// <summary>One a side.</summary>
public sealed class DuelKind : MatchKind
{
    /// <summary>
    /// The order is right, left, up, down, as Outlook names them: 14 to -20 across, -9 to -15 in
    /// depth.
    /// </summary>
    internal static readonly (float, float, float, float) Court = (14, -20, -9, -15);

    public override HeroData?[] LineUp => Global.mobaMyTeam;

    public override (float Right, float Left, float Up, float Down)? Outlook => Court;

    /// <summary>
    /// The enemy array is typed as CharacterData, so OfType picks out the heroes and drops empty
    /// places; LineUp may still bring nulls.
    /// </summary>
    public override IEnumerable<HeroData?> Expected => LineUp.Concat(Global.mobaEnemyTeam.OfType<HeroData>());

    public override BasePlayerAI MindOf(CharacterState hero) => hero.Object.GetOrAddComponent<Player_MobaAI>();
}

/// <summary>Three a side.</summary>
public sealed class TeamMatchKind : MatchKind
{
    public override IEnumerable<HeroData?> Expected => LineUp.Concat(Global.moba3v3Red);

    public override (float Right, float Left, float Up, float Down)? Outlook => (24, -24, 4, -14);

    public override BasePlayerAI MindOf(CharacterState hero) => hero.Object.GetOrAddComponent<AIPve3V3>();

    public override BasePlayerAI MindOfMonster(SceneObject monster, bool isFixed) => monster.GetOrAddComponent<MonsterAI3v3>();
}
