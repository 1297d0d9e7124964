using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Strikes the cart, whoever strikes it meanwhile. A gold circle under its feet tells it from those who fight the heroes.</summary>
public partial class CartRobber_AI : Monster_AI
{
    private const float RingSize = 1.3f;

    private SceneObject? ring;

    public CharacterState? Cart { get; set; }

    public override CharacterState? GetAttackTarget(float radius) => IsFoe(Cart) ? Cart : base.GetAttackTarget(radius);

    protected override void OnStart()
    {
        base.OnStart();
        thisCs.OnBeAttack -= ChangeTarget;
        thisCs.OnDead += _ => TakeRing();
        if (StoryRules.CartIsDriven)
            return; // there all of them are in the way
        ring = new SceneObject("Ring", Object) { LocalScale = new Vector3(RingSize) }.LookLike("ring_gold");
    }

    protected override void OnDestroyed()
    {
        TakeRing();
        base.OnDestroyed();
    }

    private void TakeRing() => ring.Alive()?.Destroy();
}
