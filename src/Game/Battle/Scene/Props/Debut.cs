using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// What was won is seen in the next fight that is steered: the first blow of whoever wears something new, or has grown, throws back all who stand near, with the picture and the sound of that
/// piece, and their first blow on a guest startles him. Who grows once more has their first skill again at once, and so on in turn.
/// </summary>
[PerAccount]
internal static class Debut
{
    private const float Around = 2.6f;

    /// <summary>Heroes with something to show, and the piece that is new; none for who has grown.</summary>
    private static Dictionary<long, ItemData?> waiting = [];

    /// <summary>The same for a guest.</summary>
    private static Dictionary<long, ItemData?> waitingForGuest = [];

    /// <summary>Heroes whose next skill needn't be waited for.</summary>
    private static HashSet<long> free = [];
    private static bool wasBlow;

    public static void Await(HeroData hero, ItemData? piece = null) => waiting[hero.id] = waitingForGuest[hero.id] = piece;

    /// <returns>The key of what the next fight will show of it.</returns>
    public static string AwaitGrown(HeroData hero)
    {
        wasBlow = !wasBlow;
        if (wasBlow)
            Await(hero);
        else
            free.Add(hero.id);
        return wasBlow ? "PrizeWatch" : "PrizeAgain";
    }

    /// <summary>A skill of theirs was cast, and it is ready again.</summary>
    public static bool IsSkillFree(CharacterState hero)
    {
        if (!CharacterManager.IsSteered || hero.CharData is not HeroData { id: var id } || !free.Remove(id))
            return false;
        GearDeeds.Show(GearDeed.None, hero);
        return true;
    }

    /// <summary>A blow of somebody's has met a foe.</summary>
    public static void OnBlow(CharacterState foe, CharacterState? attacker)
    {
        var isGuest = BattleUtil.IsBoss(foe.CharData);
        if (!CharacterManager.IsSteered || GearDeeds.IsInVain(foe) || attacker == null || attacker.CharData is not HeroData { id: var hero } || !(isGuest ? waitingForGuest : waiting).Remove(hero, out var piece))
            return;
        var struck = isGuest ? [foe] : BattleUtil.FoesNear(foe.Object.Position, Around).Where(static other => !other.isDie && !BattleUtil.IsBoss(other.CharData)).ToArray();
        foreach (var other in struck)
            other.AddStatesOf(isGuest ? Rolling.Startled : Rolling.Bowled, attacker);
        GearDeeds.Show(GearDeed.None, foe);
        if (piece == null)
            return;
        foreach (var other in piece.Node.deed == GearDeed.Tide ? [foe] : struck.DefaultIfEmpty(foe)) // there is one wave for all of them
            GearDeeds.Show(piece.Node.deed, other);
    }
}
