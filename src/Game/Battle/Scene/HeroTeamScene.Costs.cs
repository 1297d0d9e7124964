using Harbour.Engine;

namespace Harbour.Game;

// What foes' blows cost beside their damage, as a share of the health. Who stands amid many for too long is hemmed in, and pays for each, until a skill or one's feet have made room.
// The sturdy belong there, and pay nothing for it.
// What a guest's marks cost, his level says (takes in bossActs).
public abstract partial class HeroTeamScene
{
    /// <summary>So many within so many paces who are after the hero, for so long. Where something is escorted or defended, most are after that.</summary>
    private const int Many = 3, ManyBesideWard = 2;
    private const float Around = 1.7f, Room = 1.8f;

    /// <summary>A share of the health for each blow. Who gets out has room again twice as fast.</summary>
    private const float CrowdCosts = 0.025f;

    /// <summary>Where something is escorted or defended an ordinary foe's mark costs this share besides.</summary>
    private const float MarkCosts = 0.14f;

    /// <summary>What a foe's blow costs a friend beside a player who steers in the first two chapters, and one on marked ground: a sturdy one pays half, and nobody falls by it.</summary>
    private const float FriendPays = 0.02f, FriendPaysForMark = 0.12f, FriendStands = 0.3f;

    private float hemmed;

    protected override bool IsHemmedIn => hemmed > Room;

    private void LookForThrong()
    {
        if (!StoryRules.HasThrongs || isDungeonsEnd || CharacterManager.Steered is not { isDie: false } hero)
            return;
        var wasHemmed = IsHemmedIn;
        var after = enemy.Count(foe => foe != null && !foe.isDie && foe.attackTarget == hero && BattleUtil.ReachPos(foe.Object.Position, hero.Object.Position, Around));
        hemmed = Math.Clamp(hemmed + Time.Delta * (after >= (BattleKind.Running.HasWard ? ManyBesideWard : Many) && !IsSturdy(hero) ? 1 : -2), 0, 2 * Room);
        if (IsHemmedIn == wasHemmed)
            return;
        base.ShowHealth(hero);
        if (IsHemmedIn)
            FirstTimes.Tell("HemmedIn");
    }

    /// <summary>The player's own hero pays while hemmed in, and for ordinary foes' marks beside a ward.</summary>
    private void ChargeHero(CharacterState hero, CharacterState attacker)
    {
        if (!StoryRules.HasThrongs || hero != CharacterManager.Steered || hero.isDie || attacker.Alive() is not { } foe || hero.LastBlow is not { } blow)
            return;
        if (foe.state != Modestatus.Monster)
            return;
        var costs = blow.alertedType != 0 ? BattleKind.Running.HasWard ? MarkCosts : 0 : IsHemmedIn ? CrowdCosts : 0;
        if (costs > 0)
            hero.Hp((int)(costs * hero.maxHp), HUDType.DamageEnemy, true, foe, false);
    }

    /// <summary>Whoever draws foes on themselves feels it, too.</summary>
    private void ChargeFriend(CharacterState friend, CharacterState attacker)
    {
        if (!HasTeamwork || friend == Steered || friend.isDie || attacker == null || friend.hpPercent < FriendStands)
            return;
        var costs = friend.LastBlow is { alertedType: not 0 } ? FriendPaysForMark : FriendPays;
        friend.Hp((int)((IsSturdy(friend) ? costs / 2 : costs) * friend.maxHp), HUDType.DamageEnemy, false, attacker, false);
    }
}
