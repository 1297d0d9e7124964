using Harbour.Engine;

namespace Harbour.Game;

public sealed partial class playerData
{
    public readonly MailData mailData = new();
}

/// <summary>The player's letters, as far as they were fetched while the mail panel is open.</summary>
public sealed class MailData
{
    public List<MailItemData> mailItemList = [];

    /// <summary>Letters that the server holds, and the most that it keeps.</summary>
    public int CurrentCount;

    public int MaxCount;
    public int UnReadMailCount;

    /// <summary>The smallest id that came: the next page begins below it.</summary>
    private long m_NextReqMailId;

    /// <summary>0 asks for the newest letters.</summary>
    public long NextReqMailId
    {
        get => mailItemList.Count == 0 ? 0 : m_NextReqMailId;
        set => m_NextReqMailId = value;
    }

    public MailItemData? Find(long id) => mailItemList.Find(mail => mail.Id == id);
}

/// <summary>A letter, ready to be shown.</summary>
public sealed class MailItemData
{
    public long Id;

    /// <summary>Who wrote it.</summary>
    public string NiceName = "";
    public string Title = "";
    public string Content = "";
    public string MainType = "";
    public string Type = "";

    /// <summary>When it was sent and when it will be thrown away, in seconds since 1970.</summary>
    public long CreatTime;

    public long EndTime;

    /// <summary>1: not read yet.</summary>
    public int NewMailFlag;

    /// <summary>1: there is still something inside.</summary>
    public int IsHaveGetGoods;

    public List<MailAccessoryData> accessoryDataList = [];

    /// <summary>There is something inside, and the bag has room for all of it.</summary>
    public bool CanBeEmptied => IsHaveGetGoods == 1
        && accessoryDataList.Where(static thing => thing.Type == MailGoodsType.ItemType).GroupBy(static thing => thing.Id)
        .All(static same => new ItemData(same.Key).Node is var row && (row.types == (int)ItemType.Money || row.piles <= 0
            || GoodsDataOperation.Instance.GetItemCountById(same.Key) + same.Sum(static thing => thing.Count) <= row.piles));

    /// <summary>Somebody took out what was inside.</summary>
    public void Empty()
    {
        IsHaveGetGoods = 0;
        foreach (var thing in accessoryDataList)
            thing.IsHaveGet = true;
    }
}

/// <summary>Something that came with a letter.</summary>
public sealed class MailAccessoryData
{
    public int Id;
    public long Count;
    public int Gold;
    public int Diamond;
    public MailGoodsType Type;
    public GradeType GradeType;
    public int ItemType;
    public Atlas? UiAtlas;

    /// <summary>The player has taken it.</summary>
    public bool IsHaveGet;
}
