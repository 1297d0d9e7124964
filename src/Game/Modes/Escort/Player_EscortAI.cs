using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Guards a cart: on auto the steered hero fights near it and walks back when it has gone ahead. Companions keep to that hero.</summary>
public partial class Player_EscortAI : Player_ManyPeopleAI
{
    /// <summary>From the cart's place for its guard: where the way back ends, and where it begins without and with somebody to fight.</summary>
    private const float BackAt = 1, LeftBehind = 2, LeftBehindInFight = 3;

    private const float BesideAngle = 40, BesideDistance = 1, RestSeconds = 0.6f;

    /// <summary>Whoever stands idle so near before the cart, and so near to the middle of its way, steps aside.</summary>
    private const float Before = 1.4f, Behind = 0.3f, HalfWidth = 0.6f, Clear = 0.15f;

    private bool isWalkingBack;
    private float rest;

    protected override float followDis => 0.9f;

    protected override float haveTargetFollowDis => 2.5f;

    protected override float returnDis => 1;

    protected override bool SeeksFights => false;

    /// <summary>Ahead of the cart, a little to its side.</summary>
    private Vector3 Post => protectionCs!.Object.Position + BesideDistance
        * Vector3.Transform(Vector3.UnitZ, protectionCs.Object.Rotation * Maths.Turn(BesideAngle, Vector3.UnitY));

    protected override void FightForPlayer()
    {
        if (!protectionCs.IsStanding())
        {
            base.FightForPlayer();
            return;
        }

        rest -= Time.Delta;
        if (thisCs.Rificule)
            return;
        if (!GameLibrary.CanControlSwitch(thisCs.pm))
            aiSkillHandler.Stand(true);
        else if (isWalkingBack)
            WalkBack();
        else
            FightBesideCart();
    }

    protected override void PathFinding()
    {
        if (!MakesWay())
            base.PathFinding();
    }

    private bool MakesWay()
    {
        if (protectionCs.Alive() is not { isDie: false } cart || cart.GetComponent<BullockCarts>() is not { IsDriving: true })
            return false;
        var there = Vector3.Transform(Object.Position - cart.Object.Position, Quaternion.Inverse(cart.Object.Rotation));
        if (there.Z is < -Behind or > Before || MathF.Abs(there.X) >= HalfWidth)
            return false;
        var aside = new Vector3(MathF.CopySign(HalfWidth + Clear - MathF.Abs(there.X), there.X), 0, 0);
        aiSkillHandler.WalkTo(Object.Position + Vector3.Transform(aside, cart.Object.Rotation));
        return true;
    }

    private void WalkBack()
    {
        if (DistanceTo(Post) <= BackAt)
        {
            isWalkingBack = false;
            rest = RestSeconds;
        }

        if (rest > 0)
            aiSkillHandler.Stand(true);
        else
            aiSkillHandler.WalkTo(Post);
    }

    private void FightBesideCart()
    {
        TakeTarget(CharacterManager.GetOrCreate().GetAttackTarget(thisCs.TargetRange, thisCs));
        SetMainPlayerRedCircle(targetCs);
        isWalkingBack = DistanceTo(Post) >= (targetCs == null ? LeftBehind : LeftBehindInFight);
        if (isWalkingBack)
            WalkBack();
        else if (isAttack && targetCs != null)
            Fight(targetCs);
        else if (!MakesWay())
            aiSkillHandler.Stand(true);
    }
}
