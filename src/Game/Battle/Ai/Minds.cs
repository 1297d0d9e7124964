using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Who thinks how: by the kind of battle.</summary>
public static class Minds
{
    /// <summary>Sides that belong to nobody: camps that only fight back. The guarded one may hold a boss.</summary>
    private const uint Camp = 99, OtherCamp = 100, GuardedCamp = 101;

    /// <summary>Gives a monster its mind, unless it has one of that kind.</summary>
    /// <param name="isFixed">It stands where the level puts it: in gold battles such monsters hunt the cart.</param>
    public static BasePlayerAI OfMonster(SceneObject monster, CharacterData data, SceneType kind, bool isFixed = true)
    {
        if (BattleUtil.IsBoss(data))
            monster.Tag = "Boss";
        BasePlayerAI mind = kind switch
        {
            SceneType.TD when BattleUtil.IsBoss(data) => monster.GetOrAddComponent<TDBossAI>(),
            _ when BattleUtil.IsBoss(data) => monster.GetOrAddComponent<Boss_AI>(),
            SceneType.TP => monster.GetOrAddComponent<TotalPoints_AI>(),
            SceneType.ES => monster.GetOrAddComponent<ToEscape_AI>(),
            SceneType.TD => monster.GetOrAddComponent<TDMonsterAI>(),
            SceneType.ACT_EXP => monster.GetOrAddComponent<EscoerMonster_AI>(),
            SceneType.ACT_GOLD when isFixed => monster.GetOrAddComponent<EscoerMonster_AI>(),
            SceneType.MB3 => monster.GetOrAddComponent<MonsterAI3v3>(),
            SceneType.EndlessTrial => monster.GetOrAddComponent<EndlessTrialMonsterAI>(),
            _ => monster.GetOrAddComponent<Monster_AI>(),
        };
        if (data.groupIndex is not (Camp or OtherCamp or GuardedCamp))
            return mind;
        monster.GetComponent<MonsterAI3v3>()?.Destroy();
        if (data.groupIndex == GuardedCamp)
            monster.GetComponent<Boss_AI>()?.Destroy();
        monster.GetOrAddComponent<Monster_WildAI>();
        return mind;
    }
}
