using Harbour.Engine;

namespace Harbour.Game;

// Who stands amid many for too long is hemmed in: from then on each of their blows costs a share of the health, until a skill or one's feet have made room.
public abstract partial class HeroTeamScene
{
    /// <summary>So many within so many paces who are after the hero, for so long. Where something is escorted or defended, most are after that.</summary>
    private const int Many = 3, ManyBesideWard = 2;
    private const float Around = 1.7f, Room = 1.8f;

    /// <summary>A share of the health for each blow. Who gets out has room again twice as fast.</summary>
    private const float CrowdCosts = 0.025f;

    /// <summary>Where something is escorted or defended nobody waits who fights in acts: there a mark costs whoever hasn't left it at least this share.</summary>
    private const float MarkCosts = 0.14f;

    private float hemmed;

    /// <summary>It begins with the levels that one has to play, and ends with those that teach. Auto is spared it.</summary>
    private static bool HasThrongs => GameLibrary.dungeonId is >= FirstToLead and < AfterFirstTwo and var level && level % 2 == 1;

    protected override bool IsHemmedIn => hemmed > Room;

    private void LookAround()
    {
        if (!HasThrongs || isDungeonsEnd || CharacterManager.Steered is not { isDie: false } hero)
            return;
        var wasHemmed = IsHemmedIn;
        var after = enemy.Count(foe => foe != null && !foe.isDie && foe.attackTarget == hero && BattleUtil.ReachPos(foe.Object.Position, hero.Object.Position, Around));
        hemmed = Math.Clamp(hemmed + Time.Delta * (after >= (BattleKind.Running.HasWard ? ManyBesideWard : Many) ? 1 : -2), 0, 2 * Room);
        if (IsHemmedIn == wasHemmed)
            return;
        base.ShowHealth(hero);
        if (IsHemmedIn)
            FirstTimes.Tell("HemmedIn");
    }

    private void FeelBlow(CharacterState hero, CharacterState attacker)
    {
        if (!HasThrongs || hero != CharacterManager.Steered || hero.isDie || attacker.Alive() is not { } foe || hero.LastBlow is not { } blow)
            return;
        var costs = blow.alertedType != 0 ? BattleKind.Running.HasWard ? MarkCosts : 0 : IsHemmedIn && foe.state == Modestatus.Monster ? CrowdCosts : 0;
        if (costs > 0)
            hero.Hp((int)(costs * hero.maxHp), HUDType.DamageEnemy, true, foe, false);
    }
}
