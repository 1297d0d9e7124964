using Harbour.Engine;

namespace Harbour.Game;

/// <summary>The player who is logged in: their role, what they own, their heroes, and each feature's record of them.</summary>
[PerAccount]
public sealed partial class playerData : IDisposable
{
    private static playerData? instance;

    public readonly Roledata selfData = new();
    public readonly BagData baginfo = new();
    public readonly ActionData actionData = new();

    // The records of single features.
    public readonly UIAchieveData uiAchieveData = new();
    public readonly PlayerInfoDataTips playerInfoDataTips = new();
    public readonly UIThroneData throneData = new();
    public readonly SingnData singnData = new();
    public readonly PlayerRankData playerRankData = new();
    public readonly IconData iconData = new();
    public readonly IcnFramData iconFrameData = new();
    public readonly GoldHandData goldHand = new();
    public readonly MailData mailData = new();
    public readonly FriendListData friendListData = new();
    public readonly ChapterProgressData chapterProgressData = new();
    public readonly MyBIGhORBData horbData = new();

    /// <summary>Functions that have been unlocked and not yet announced.</summary>
    public readonly List<UnLockFunctionNode> mUnloc = [];

    /// <summary>Announces unlocked functions once a dialogue or battle is over.</summary>
    public HaveNewUnlock? UnlockSystem;

    /// <summary>Words of the server's, by which guides and unlocked functions know what is done.</summary>
    public readonly uint[] infodata = new uint[1024];

    /// <summary>The other players shown in town, by their unit's key.</summary>
    public readonly OrderedDictionary<long, RoleInfo> NearRIarr = [];

    /// <summary>Players nearby as the server lists them, by player id.</summary>
    public readonly OrderedDictionary<uint, Roledata> nearList = [];
    public bool isInitNearList;

    /// <summary>Running notices by kind.</summary>
    public readonly OrderedDictionary<int, List<MarqueeData>> marqueeListDic = [];

    public List<int> CanEnterMap = [];
    public List<int> worldMap = [];

    // Fights in the arena today and the limit, and battles of the 1v1 map allowed.
    public int CurrentArenaDare;
    public int MaxArenaDare = 5;
    public int MaxMobaDare;

    public int skillPoints = 20;

    /// <summary>Level and energy before the last change, for the panel that celebrates a new level.</summary>
    public int beforePlayerLevel;
    public int beforeStrength;

    private bool _disposed;

    public static playerData GetInstance() => instance ??= new playerData();

    /// <summary>Forgets the player; the next look finds an empty record.</summary>
    public void Dispose()
    {
        if (_disposed)
            return;
        _disposed = true;
        if (ReferenceEquals(instance, this))
            instance = null;
    }
}

/// <summary>Announces newly unlocked functions.</summary>
public delegate void HaveNewUnlock();
