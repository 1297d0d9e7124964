using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Who thinks how: by the kind of battle.</summary>
public static class Minds
{
    /// <summary>Sides that belong to nobody: camps that only fight back. The guarded one may hold a boss.</summary>
    private const uint Camp = 99, OtherCamp = 100, GuardedCamp = 101;

    public static bool IsCamp(uint side) => side is Camp or OtherCamp or GuardedCamp;

    /// <summary>Gives a hero a mind for battles without a team; those teams bring their own. It is awake if nobody steers the hero.</summary>
    public static BasePlayerAI OfHero(CharacterState hero, SceneType kind)
    {
        var battle = BattleKind.Of(kind);
        var mind = battle.MindOf(hero);
        mind.Enabled = hero.groupIndex != CharacterManager.playerGroupIndex;
        (mind.isPatrol, mind.isAttack) = battle.Orders;
        return mind;
    }

    /// <summary>Gives a monster its mind, unless it has one of that kind.</summary>
    /// <param name="isFixed">It stands where the level puts it: in gold battles such monsters hunt the cart.</param>
    public static BasePlayerAI OfMonster(SceneObject monster, CharacterData data, SceneType kind, bool isFixed = true)
    {
        var isBoss = BattleUtil.IsBoss(data);
        if (isBoss)
            monster.Tag = "Boss";
        var battle = BattleKind.Of(kind);
        var mind = isBoss ? battle.MindOfBoss(monster) : battle.MindOfMonster(monster, isFixed);
        if (!IsCamp(data.groupIndex))
            return mind;
        monster.GetComponent<MonsterAI3v3>()?.Destroy();
        if (data.groupIndex == GuardedCamp)
            monster.GetComponent<Boss_AI>()?.Destroy();
        monster.GetOrAddComponent<Monster_WildAI>();
        return mind;
    }
}
