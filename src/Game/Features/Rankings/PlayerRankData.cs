namespace Harbour.Game;

public sealed partial class playerData
{
    public readonly PlayerRankData playerRankData = new();
}

/// <summary>The player's duels on the Gladiators' Stage.</summary>
public sealed class PlayerRankData
{
    public List<BattleLogData> battleLogList = [];
}

/// <summary>A duel on the Gladiators' Stage.</summary>
public sealed class BattleLogData
{
    public int idx;
    public int id;

    /// <summary>The hero who stands for the opponent.</summary>
    public long iconId;
    public string timeDes = "";

    /// <summary>Places won or lost.</summary>
    public int rankingUp;
    public string selfName = "";
    public string targetName = "";
    public int lv;

    /// <summary>1 the player attacked, 2 they were attacked.</summary>
    public int isAttack;

    /// <summary>1 the player won.</summary>
    public int win;

    /// <summary>Where the duel can be seen again.</summary>
    public string recordUrl = "";
}
