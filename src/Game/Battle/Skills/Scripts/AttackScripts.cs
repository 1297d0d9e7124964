namespace Harbour.Game;

/// <summary>Who has which script.</summary>
public static class AttackScripts
{
    /// <summary>Heroes with habits of their own.</summary>
    private static readonly Dictionary<MobaObjectID, Func<CharacterState, AttackBase>> Heroes = [];

    /// <summary>Monsters and bosses with habits of their own, by model.</summary>
    private static readonly Dictionary<string, Func<CharacterState, AttackBase>> Others = [];

    public static AttackBase Make(CharacterState cs)
    {
        if (cs.mCurMobalId != MobaObjectID.None)
            return Heroes.TryGetValue(cs.mCurMobalId, out var hero) ? hero(cs) : new HeroAttack(cs);
        return Others.TryGetValue(cs.GetMobaName(), out var other) ? other(cs) : new MonsterAttack(cs);
    }
}
