/*
 * Runs the cart escort for a team of heroes and leaves the cart itself to an Escort, made together
 * with the scene. InitScene begins the escort and then creates the team; after that each frame
 * drives it, each fixed step lets it look, and every character added or removed makes it go on.
 * Several overrides merely pass on its answers. What is picked up adds to GlodCount, which feeds
 * the counter on screen and the closing summary.
 */
using System.Globalization;
using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>A team sees to it that a cart arrives: in the story, and on the toll road, where things lie about that it takes along.</summary>
public partial class NewSceneEscort : HeroTeamScene
{
    public static new NewSceneEscort? instance;

    /// <summary>What was picked up.</summary>
    public int GlodCount;

    private readonly Escort escort;

    public NewSceneEscort() => escort = new Escort(this);

    /// <summary>The cart; null when the level's row names none.</summary>
    public CharacterState? cartCs => escort.Cart;

    protected override SceneType OwnType => Escort.KindOf(GameLibrary.dungeonId);

    public override void InitScene()
    {
        instance = this;
        Global.isFB = true;
        if (sceneType == SceneType.KV)
            ReadTask(0);
        else
            Global.heroFightType = DungeonHeroFightType.Three;
        // The cart comes before the team: MindOf copies cartCs into a hero's mind, and a cart made
        // later wouldn't reach it.
        escort.Begin();
        CreateTeam();
        TimingBrush();
        CreateBoxMonster();
        base.InitScene();
        TellGoal();
    }

    public override void CollectItems(int count)
    {
        // Raises two totals: the inherited Glod, and GlodCount, which the counter,
        // GetCollectionCount and Deed read.
        Glod += count;
        GlodCount += count;
        SceneUIManager.instance.Alive()?.RefreshACTCounter(GlodCount);
    }

    public override SceneObject? Beckons => GuestCalls ?? escort.Calls;

    internal override CrowdAct? Sight => escort.Sight;

    internal override bool IsRoadLeft => escort.IsAwaited;

    internal override Vector3? DrivesTo => escort.DrivesTo;

    private protected override bool Carries(SceneObject who) => escort.Carries(who);

    private protected override float? HeroesPace => escort.HeroesPace ?? base.HeroesPace;

    protected override void OnFrame()
    {
        base.OnFrame();
        escort.Drive();
        if (StoryRules.CartIsDriven && Steered is { isDie: false } leader)
            KeepPace(mCurHero, leader);
    }

    protected override void OnFixedStep()
    {
        base.OnFixedStep();
        escort.Look();
    }

    public override void HoldCart()
    {
        if (cartCs.Alive()?.GetComponent<BullockCarts>() is { } cart)
            cart.isMove = false;
    }

    public override int GetCollectionCount() => GlodCount;

    /// <summary>
    /// The share of health is cut, not rounded: 2 of 3 left gives 66. A cart that is gone, or has
    /// no maxHp, gives 0, which also avoids dividing by zero. With 7 books picked up and 3 still
    /// lying there, the last number is 10.
    /// </summary>
    public override (string Icon, string Words) Deed => ("experience-book",
        string.Format(CultureInfo.InvariantCulture, TI18N.GetLang("BooksHome"), GlodCount, cartCs.Alive() is { maxHp: > 0 } cart ? (int)(100f * cart.currentHp / cart.maxHp) : 0, GlodCount + LeftBehind));

    /// <summary>Books that still lie by the road.</summary>
    private static int LeftBehind => World.FindComponents<BuffPoint>().Where(static book => book.resultType == BuffPoint.ResultType.ActivityExp && book.Object.ActiveInTree)
        .Sum(static book => (int)book.sizeType);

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

    protected override float SecondsUntilReturn => 8;

    /// <summary>They keep to the cart.</summary>
    protected override BasePlayerAI MindOf(CharacterState hero)
    {
        var mind = hero.Object.GetOrAddComponent<Player_EscortAI>();
        mind.protectionCs = cartCs;
        return mind;
    }

    protected override void OnDestroyed()
    {
        // Another scene may have put itself here already, and its entry must stay.
        if (instance == this)
            instance = null;
        base.OnDestroyed();
    }
}
