using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// What was won is seen in the next fight that is steered: the first blow of whoever wears something new, or has grown, throws back all who stand near.
/// </summary>
[PerAccount]
internal static class Debut
{
    private const float Around = 2.6f, LookSeconds = 1.2f;

    /// <summary>Heroes with something to show, and the piece that is new; none for who has grown.</summary>
    private static Dictionary<long, ItemData?> waiting = [];

    public static void Await(HeroData hero, ItemData? piece = null) => waiting[hero.id] = piece;

    /// <summary>A blow of somebody's has met a foe.</summary>
    public static void OnBlow(CharacterState foe, CharacterState? attacker)
    {
        if (!CharacterManager.IsSteered || BattleUtil.IsBoss(foe.CharData) || attacker == null || attacker.CharData is not HeroData { id: var hero } || !waiting.Remove(hero, out var piece))
            return;
        foreach (var other in BattleUtil.FoesNear(foe.Object.Position, Around).Where(static other => !other.isDie && !BattleUtil.IsBoss(other.CharData)).ToArray())
            other.AddStatesOf(Rolling.Bowled, attacker);
        EffectPool.Instance.Show("Effect/Prefabs/Gear/found", foe.Object.Position, LookSeconds);
        FightSounds.Tell("gear-found", foe);
        if (piece != null)
            HUDAndHPBarManager.instance.Alive()?.ShowDeed(attacker, piece.Node);
    }
}
