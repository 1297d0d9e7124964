/*
 * Runs the cart escort for one hero without a team, with an Escort looking after the cart.
 * InitScene begins it, creates the hero and ties the hero's death to the outcome; later each
 * character added or removed makes the escort go on.
 */
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>A single hero sees to it that a cart arrives.</summary>
public partial class SceneEscort : SceneBaseManager
{
    public static new SceneEscort? instance;

    /// <summary>What was picked up.</summary>
    public int GlodCount;

    private readonly Escort escort;

    public SceneEscort() => escort = new Escort(this);

    public CharacterState? cartCs => escort.Cart;

    protected override bool HasTeam => false;

    protected override SceneType OwnType => Escort.KindOf(GameLibrary.dungeonId);

    public override void InitScene()
    {
        instance = this;
        Global.isFB = true;
        // Must precede the hero, whose mind gets a copy of cartCs below.
        escort.Begin();
        // When no hero comes of it, nobody is listed and no death can call WinCondition from here,
        // yet the base set-up still runs.
        if (CreateMainHero(null, null, true) is { } hero)
        {
            players.Add(hero);
            hero.OnDead += _ => WinCondition(false, false);
            if (hero.GetComponent<Player_AutoAI>() is { } mind)
                mind.protectionCs = cartCs;
        }

        base.InitScene();
    }

    public override void CollectItems(int count)
    {
        GlodCount += count;
        SceneUIManager.instance.Alive()?.RefreshACTCounter(GlodCount);
    }

    public override void AddCs(CharacterState cs)
    {
        base.AddCs(cs);
        escort.GoOn();
    }

    public override void RemoveCs(CharacterState cs)
    {
        base.RemoveCs(cs);
        escort.GoOn();
    }

    protected override void OnDestroyed()
    {
        if (instance == this)
            instance = null;
        base.OnDestroyed();
    }
}
