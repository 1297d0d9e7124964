namespace Harbour.Game;

/// <summary>The group in which the friends panel shows a player.</summary>
public enum FriendState { Friend, Stranger, BlackList, Histroy, Pk, Attention, BaiXiaoSheng, None }

/// <summary>A player whom this one knows.</summary>
public sealed class FriendModel
{
    public long friendId;
    public long friendAccountId;
    public byte vipLevel;
    public FriendState friendState;
    public string friendName = "";
    public int friendLevel;

    // The picture: hero and look.
    public int friendHeroId;
    public int friendSkinId;
    public int friendCloseValue;
    public bool isOnLine;
    public int fightValue;
    public string societyName = "";

    /// <summary>There is energy of theirs to fetch.</summary>
    public bool canGet;

    /// <summary>They can still be given energy today.</summary>
    public bool canSend = true;

    /// <summary>Closeness won today in friendly fights.</summary>
    public int daily;
    public int fightCount;

    /// <summary>Their last line, in seconds since 1970. Known once the recent contacts were asked for.</summary>
    public long chatTime;
}

/// <summary>Whom the player knows, in which way, and what friends can still do for each other today.</summary>
public sealed class FriendMgrModel
{
    public OrderedDictionary<long, FriendModel> friendList = [];
    public OrderedDictionary<long, FriendModel> blackList = [];

    /// <summary>Players who talked with this one and are nothing else.</summary>
    public OrderedDictionary<long, FriendModel> strangerList = [];

    /// <summary>Who wants to be a friend.</summary>
    public OrderedDictionary<long, FriendModel> inviteeList = [];

    /// <summary>Whom the player asked.</summary>
    public OrderedDictionary<long, FriendModel> inviterList = [];
    public OrderedDictionary<long, FriendModel> attentionList = [];

    /// <summary>So many gifts of energy can still be fetched today.</summary>
    public int todayStrengthCollectedCount;
    public int todayPkHaveCount = 10;
    public int allPkCount;
    public int fightMax;

    /// <summary>Friends with energy to fetch.</summary>
    public int canGetCount => friendList.Values.Count(static f => f.canGet);

    public int friendCountLimit => Level is { } level
        ? level.maxFiend + (playerData.GetInstance().selfData.vip > 0 ? GameLibrary.GetCurVipNode()?.friend_limit ?? 0 : 0)
        : 0;

    public int attentionCountLimit => Level?.max_attention ?? 0;

    public int blackCountLimit => Level?.max_blacklist ?? 0;

    public int strangerCountLimit => Level?.max_stranger ?? 0;

    public int dayStrengthCollectedLimit => Level?.maxPower ?? 0;

    public int todayPkAddCloseValueLimit => Level?.maxPower ?? 0;

    private static PlayerLevelUpNode? Level =>
        Tables.Row<PlayerLevelUpNode>(playerData.GetInstance().selfData.level);

    /// <summary>Whom the player talked with, the latest first. A single unread line is no conversation yet.</summary>
    public List<FriendModel> GetHistoryList()
    {
        var recent = new List<FriendModel>();
        Collect(Global.chatDataOldDic, 1, friendList, strangerList, inviterList, inviteeList, attentionList);
        Collect(Global.chatDataNewDic, 2, friendList, strangerList, attentionList);
        recent.AddRange(strangerList.Values.Where(s => !recent.Contains(s)));
        return [.. recent.OrderByDescending(static f => f.chatTime)];

        void Collect(OrderedDictionary<long, List<FriendChatData>> lines, int least,
            params OrderedDictionary<long, FriendModel>[] known)
        {
            foreach (var (partner, said) in lines)
            {
                if (said.Count < least || known.FirstOrDefault(l => l.ContainsKey(partner)) is not { } list)
                    continue;
                var model = list[partner];
                model.chatTime = said[^1].speakingTime;
                recent.Add(model);
            }
        }
    }
}
