namespace Harbour.Game;

/// <summary>A member's position in a guild.</summary>
public enum SocietyStatus { Null = 0, Member = 1, VicePresident = 3, President = 5 }

/// <summary>A guild: a row of the list, what a search found, or the player's own.</summary>
public sealed class SocietyData
{
    public long societyID;
    public string societyIcon = "", societyName = "";
    public int societyLevel;
    public long presidentId;
    public string presidentName = "";
    public int societyCurrentCount, societyMaxCount;
    public string societyManifesto = "", createTime = "";

    /// <summary>What was given since the last level; and today, by all members.</summary>
    public long contributionValue, dayContributionValue;

    /// <summary>Its place among all guilds, from 1.</summary>
    public int societyRank;

    /// <summary>The lowest level at which somebody may join.</summary>
    public int minLevel;

    public int exp;

    /// <summary>What all members are good for together.</summary>
    public long allAtk;

    /// <summary>How long the drink that the guild has chosen still lasts.</summary>
    public long restTiem;
}

/// <summary>A member of the player's guild.</summary>
public sealed class SocietyMemberData
{
    public long playerId, accountId, heroid;
    public string memberIcon = "", memberName = "";
    public SocietyStatus societyStatus;
    public long contributionValue, weekContributionValue;

    /// <summary>They are in the game.</summary>
    public bool state;

    public int level;
    public long power;

    /// <summary>Place in the list that shows them, from 1.</summary>
    public int index;

    /// <summary>When they were last there, in seconds since 1970.</summary>
    public long logout;
}

/// <summary>Somebody who wants to join the player's guild.</summary>
public sealed class SocietyApplicationData
{
    public long playerId;
    public string playeName = "", applicationTime = "";
    public int playerLevel;
    public long playerPower, heroId;
    public string icon = "";
}

/// <summary>A line of the guild's log: who did what to whom.</summary>
public sealed class SocietyLogData
{
    public long index;
    public string beop_name = "";
    public long beop_playerid, op_playerid;
    public string op_name = "";
    public long op_time, op_type, param;
}

/// <summary>The guild's guest: who she is, and how much health she has.</summary>
public sealed class SocietyBossData
{
    /// <summary>0 when she doesn't receive, 1 when she does, 2 when she sleeps.</summary>
    public int state;

    public long bossid;
    public int level;
    public double maxhp, curhp;
}
