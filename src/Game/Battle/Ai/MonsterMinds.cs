namespace Harbour.Game;

/// <summary>A monster of the lanes in battles of three against three.</summary>
public partial class MonsterAI3v3 : Monster_AI;

/// <summary>Hunts the escorted cart.</summary>
public partial class EscoerMonster_AI : Monster_AI
{
    public bool IsElite;
}

/// <summary>Chases the player who flees.</summary>
public partial class ToEscape_AI : Monster_AI;

/// <summary>Marches on what the player defends.</summary>
public partial class TDMonsterAI : Monster_AI;

/// <summary>Marches on points to hold them.</summary>
public partial class TotalPoints_AI : Monster_AI;

/// <summary>A monster of the endless trial.</summary>
public partial class EndlessTrialMonsterAI : Monster_AI;

/// <summary>Lives in a camp that only fights back.</summary>
public partial class Monster_WildAI : BasePlayerAI;

/// <summary>A boss that marches on what the player defends.</summary>
public partial class TDBossAI : BasePlayerAI;
