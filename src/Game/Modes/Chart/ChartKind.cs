/*
 * Ties the expedition's fights to the general team flow: the chosen line-up, the heroes expected
 * on both sides, and the panel that completes the screen.
 */
namespace Harbour.Game;

/// <summary>A gate beyond the chart.</summary>
public sealed class ChartKind : TeamKind
{
    public override HeroData?[] LineUp => Global.expeditionTeam;

    public override IEnumerable<HeroData?> Expected => LineUp.Concat(Global.ExpeEnemyHeros);

    /// <summary>
    /// Below zero a hero hasn't fought yet, hence null; 0 is passed on as it is, for the fallen.
    /// </summary>
    public override int? HealthLeft(HeroData hero) => hero.currentExpeditionHp >= 0 ? hero.currentExpeditionHp : null;

    public override bool CallsTeam => false;

    public override bool TakesOrders => false;

    public override ScreenParts Parts => ScreenParts.Countdown;

    public override string? TeamStrip => "ManyPeopleExpedition";

    public override BasePlayerAI MindOf(CharacterState hero) => hero.Object.GetOrAddComponent<Player_ArenaAI>();

    public override void Complete(SceneUIManager screen) => screen.AddPanel("ExpeditionPanel");
}
