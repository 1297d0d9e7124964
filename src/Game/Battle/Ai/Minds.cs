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
        BasePlayerAI mind = kind switch
        {
            SceneType.TD => hero.Object.GetOrAddComponent<Player_TowerDefenceAI>(),
            SceneType.TP => hero.Object.GetOrAddComponent<TotalFight_AI>(),
            SceneType.MB1 or SceneType.Dungeons_MB1 => hero.Object.GetOrAddComponent<Player_MobaAI>(),
            SceneType.MB3 => hero.Object.GetOrAddComponent<AIPve3V3>(),
            SceneType.PVP3 when ReplaySystem.Instance is { isReplayMode: true } => hero.Object.GetOrAddComponent<ReplayBaseAI>(),
            SceneType.PVP3 or SceneType.Throne or SceneType.Friends => hero.Object.GetOrAddComponent<Player_AbattoirAIReplay>(),
            SceneType.Expedition => hero.Object.GetOrAddComponent<Player_ArenaAI>(),
            _ => hero.Object.GetOrAddComponent<Player_AutoAI>(),
        };
        mind.Enabled = hero.groupIndex != CharacterManager.playerGroupIndex;
        mind.isPatrol = kind == SceneType.TD;
        mind.isAttack = kind != SceneType.ES;
        return mind;
    }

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
        if (!IsCamp(data.groupIndex))
            return mind;
        monster.GetComponent<MonsterAI3v3>()?.Destroy();
        if (data.groupIndex == GuardedCamp)
            monster.GetComponent<Boss_AI>()?.Destroy();
        monster.GetOrAddComponent<Monster_WildAI>();
        return mind;
    }
}
