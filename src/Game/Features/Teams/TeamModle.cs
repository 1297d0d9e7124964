using Harbour.Engine;

namespace Harbour.Game;

/// <summary>What teams come together for.</summary>
public enum TeamActivityType { Min = 0, OtherType = 3, Max = 4 }

/// <summary>Where those come from who can be invited.</summary>
public enum InviteType { Min, Friend, Guild, Max }

/// <summary>
/// All that the game knows of teams, as the server told it last: those that look for somebody, the player's own, an invitation.
/// What the player wants of their own team is kept here, too.
/// </summary>
[PerAccount]
public sealed class TeamModle : Singleton<TeamModle>
{
    /// <summary>Most members of a team.</summary>
    public const int Most = 5;

    /// <summary>Whom the last notices were about: who got ready, who changed heroes, who came, who left.</summary>
    public int QuaPlayer, ChangeHeroId, JoinId, LeveId;

    /// <summary>How often the player has taken part today, activity by activity.</summary>
    public List<int>? timearr;

    /// <summary>What the player tells next: 1 that they are ready, 0 that they aren't any more.</summary>
    public int tmpisOk = 1;

    /// <summary>The invitation that waits, by the team's number; never more than one.</summary>
    public OrderedDictionary<int, JsonMap> InviteDic = [];

    public bool IsInTeam;

    // Who may join the player's team.
    public int afc;
    public bool IsAfc, IsNeedPassWord;
    public string? Passwd;

    public TeamActivityType activityId = TeamActivityType.OtherType;
    public InviteType CurrentInviteType = InviteType.Friend;

    /// <summary>The player makes a new team, and doesn't change the one they have.</summary>
    public bool IsCreatTeam;

    public int CurrentCaptain;

    /// <summary>Teams that can be joined, by their number.</summary>
    public OrderedDictionary<int, JsonMap> AllteamDic = [];

    /// <summary>The own team, by the players' numbers.</summary>
    public OrderedDictionary<int, JsonMap> Teammember = [];

    /// <summary>The player leads the team.</summary>
    public bool IsCaptain => IsInTeam && CurrentCaptain == playerData.GetInstance().selfData.playerId;

    /// <summary>Somebody has come. Who is known already stays as they are.</summary>
    public void SaveTeamMemberMsg(int PlayerID, JsonMap temArr)
    {
        Teammember.TryAdd(PlayerID, temArr);
        JoinId = PlayerID;
    }

    public void LeaveTeam(int PlayerID)
    {
        Teammember.Remove(PlayerID);
        LeveId = PlayerID;
    }

    /// <summary>The player has no team any more.</summary>
    public void EndTeam()
    {
        (IsInTeam, CurrentCaptain, tmpisOk) = (false, 0, 1);
        Teammember.Clear();
    }

    /// <summary>A member gets ready, or needs a moment.</summary>
    public void SetTeamIsok(int playerid, int prepare) => Teammember[playerid]["prepare"] = prepare;

    public void SetHeroTeam(int PlayerID, JsonMap? TmpDci)
    {
        if (GetTeamMemberMsg(PlayerID) is { } member)
            member["square"] = TmpDci;
    }

    /// <summary>The heroes whom a member brings, in order.</summary>
    public List<JsonMap> GetHeroTeam(int playerId) =>
        [.. (GetTeamMemberMsg(playerId)?.GetValueOrDefault("square") as JsonMap)?.Values.OfType<JsonMap>() ?? []];

    public JsonMap? GetTeamMemberMsg(int PlayerID) => Teammember.GetValueOrDefault(PlayerID);
}
