namespace BattleCore;

/// <summary>Who steers a fight: the player, the game, or the game for skills only.</summary>
public enum BATTLE_OPERATION_TYPE { BOT_NONE, BOT_MANUAL, BOT_AUTO, BOT_AUTO_CAST_SKILL }

/// <summary>How a strike ended.</summary>
public enum HitResultType { HT_NONE, HT_MISS, HT_CRITICAL, HT_HIT, HT_IMMUNE, HT_DODGE }
