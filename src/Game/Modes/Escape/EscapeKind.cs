/*
 * Adapts TeamKind to a chase by overriding its answers: no orders are taken, and only the line-up
 * depends on global state.
 */
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Something large runs after the hero.</summary>
public sealed class EscapeKind : TeamKind
{
    public override HeroData?[] LineUp => Global.isFightGuide ? Global.MainTeam() : base.LineUp;

    public override bool TakesOrders => false;

    public override ScreenParts Parts => ScreenParts.Purse;

    public override (bool IsPatrol, bool IsAttack) Orders => (false, false);

    /// <summary>
    /// Ignores isFixed; a monster that already has this component keeps it, so asking again adds no
    /// second one.
    /// </summary>
    public override BasePlayerAI MindOfMonster(SceneObject monster, bool isFixed) => monster.GetOrAddComponent<ToEscape_AI>();
}
