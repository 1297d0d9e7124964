using System.Globalization;
using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>The page on which the recharge panel opens.</summary>
public enum OpenChargePanelType { Charge, Privilege, MonthPanel, WeekPanel, DayPanel }

/// <summary>The player's fighting power has changed.</summary>
public delegate void UpdataFight(int fight);

/// <summary>One player's role.</summary>
public sealed partial class Roledata
{
    public long accountId;
    public string playerIdStr = "";
    public string playeName = "";

    public string playerTitleName = "";
    public int playerTitleId;

    /// <summary>Titles owned, by id.</summary>
    public OrderedDictionary<int, string> playerTitleDic = [];

    /// <summary>The server has told which there are: whatever comes later is new.</summary>
    public bool hasTitles;

    /// <summary>A title was earned, and none is worn.</summary>
    public bool HasTitleToWear => playerTitleId == 0 && playerTitleDic.Count > 0;

    /// <summary>The main hero and what they wear.</summary>
    public uint heroId;
    public long playerSkinId;

    /// <summary>Lets the player into the game after the login.</summary>
    public long login_key;

    /// <summary>Where the role stands in town, and where it looks.</summary>
    public Vector3 pos = new(35.92f, 0.18f, 39.71f);
    public Vector3 rotation;

    public int maxLevel;

    // The unit in town.
    public int hp;
    public int maxHp;
    public uint keyId;

    /// <summary>The place in the arena.</summary>
    public int rank;

    /// <summary>Experience that can be given to heroes.</summary>
    public long expPool;

    /// <summary>How often the role was renamed.</summary>
    public int changeCount;

    /// <summary>The map that the role is on; at first the main city.</summary>
    public int mapID = ServerMaps.City;

    public int vip;
    public int vExps;

    // Recharges: when the month card ends, the card for good, the first and the continuous recharge; -1 is unknown.
    public int monthCard = -1;
    public int foreverCard = -1;
    public int fRecharge = -1;
    public int continueRecharge = -1;

    /// <summary>Purchases of each product, and VIP gifts taken.</summary>
    public OrderedDictionary<string, int> chargeItemInfo = [];
    public OrderedDictionary<string, int> hasReceiveVIPReward = [];

    public OpenChargePanelType openChargeType;

    /// <summary>Parts of names to choose from.</summary>
    public List<PlayerNameNode> nameList = [];

    private static readonly int[] RedDotsOfLevel = [10000000, 11000000];

    private uint _playerId;
    private int fightLv;
    private int Level = -1;

    /// <summary>The fighting power has changed.</summary>
    public event UpdataFight? updataFight;

    public uint playerId
    {
        get => _playerId;
        set
        {
            if (_playerId == value)
                return;
            _playerId = value;
            playerIdStr = value.ToString(CultureInfo.InvariantCulture);
        }
    }

    /// <summary>Fighting power.</summary>
    public int FightLv
    {
        get => fightLv;
        set
        {
            if (fightLv == value)
                return;
            fightLv = value;
            updataFight?.Invoke(value);
        }
    }

    /// <summary>Experience within the level.</summary>
    public int exprience { get; set; }

    public int maxExprience { get; set; }

    /// <summary>-1 before the first login.</summary>
    public int level
    {
        get => Level;
        set
        {
            if (Level == value)
                return;
            var isKnown = Level != -1;
            Level = value;
            foreach (var group in RedDotsOfLevel)
            {
                RedPointManager.Instance.RefreshRedPointData(group, isKnown ? 1 : 0);
                RedPointManager.Instance.DoRefreshRedPoint(group);
            }

            SDKMgr.Instance.Alive()?.SetPlayerLevel(value);
        }
    }

    public void SetPos(float x, float y, float z) => pos = new Vector3(x, y, z);

    public void SetPos(Vector3 place) => pos = place;

    public Vector3 GetPos() => pos;
}
