namespace Harbour.Game;

/// <summary>Whom the monsters of a tower defence attack.</summary>
public enum TDMonsterAttackType { Normal = 0, OnlyTower = 1 }

/// <summary>Monsters of one kind in a lane of a tower defence.</summary>
public sealed class TowerDefenceMonsterData
{
    public int id, count;
    public float level;
    public TDMonsterAttackType attackType;
}

/// <summary>The special skills of tower defence.</summary>
public enum TDNewSkillType { TowerImmunity = 0, MonstersDizziness = 1, HeroAttackUp = 2 }

/// <summary>The kinds of floors in the tower climb.</summary>
public enum YongYeLevelType { NomalLevel = 1, RewardLevel = 2, BossLevel = 3 }

/// <summary>Monsters of an endless trial's wave that come together.</summary>
public sealed class EndlessTrialSWaveData
{
    public int time; // seconds after the wave begins
    public List<EndlessTrialEnemyData> enemyDataList = [];
}

/// <summary>One enemy of the endless trial.</summary>
public sealed class EndlessTrialEnemyData
{
    public long id;
    public float lv;
}

/// <summary>An item that a wave of the endless trial gives.</summary>
public sealed class EndlessTrialRewardData
{
    public long id;
    public int count;
}

/// <summary>What a line-up is chosen for. The numbers are stored in tables.</summary>
public enum OpenSourceType
{
    Dungeons = 1, ArenaDefen = 2, actGold = 3, actExpe = 4, actPower = 5, actAgile = 6, actIntel = 7, City = 8, Moba = 9,
    Arena = 10, Moba3V3 = 11, Moba5V5 = 12, throneTeam = 13, expeditionTeam = 14, friendTeam = 15, endlessTrial = 16,
    worldBoss = 17, societyBoss = 18, TeamBoss = 19,
}
