using Harbour.Engine;

namespace Harbour.Game;

/// <summary>The player's runes and rune pages, as the server last told them.</summary>
[PerAccount]
public sealed class InscriptionModel : Singleton<InscriptionModel>
{
    /// <summary>All pages, by their number.</summary>
    public readonly List<InscriptionData> datalist = [];

    /// <summary>The sites of the current page.</summary>
    public readonly List<InscriptionData> m_InscriptionDataList = [];

    /// <summary>All runes there are, with the player's copies.</summary>
    public readonly List<InscriptionData> m_BagDataList = [];

    /// <summary>All runes there are, with the copies that the current page has and could have.</summary>
    public readonly List<InscriptionData> m_minBagDataList = [];

    public InscriptionData? currentInscriptionData;

    /// <summary>Marks the selected site.</summary>
    public SceneObject? selectInscriptionEffect;

    public InscriptionData? selectInscriptionData;

    /// <summary>Runes are being drawn: from the request until the last one is shown.</summary>
    public bool isShow;

    /// <summary>What the last draw brought.</summary>
    public readonly List<ItemData> itemList = [];

    public int goldLotteryCount;
    public int diamondLotteryCount;

    /// <summary>From when a rare rune is free, in seconds since 1970.</summary>
    public long diamondLotteryTimer;

    /// <summary>How many things are being revealed.</summary>
    public int lotteryCount;

    private const int RuneLevels = 5;
    private const int AllRunes = 1;

    /// <summary>Where a rune's price in dust stands among its prices.</summary>
    private const int DustPrice = 7;

    /// <summary>The number of the current page; 0 before it is known.</summary>
    internal long PageId => currentInscriptionData?.Id ?? 0;

    public InscriptionData? GetInscriptionDataByID(long id) => m_BagDataList.Find(rune => rune.Id == id);

    /// <summary>Takes over what has become of a page, and shows it in the list if that is open.</summary>
    public void RefreshData(InscriptionData? data)
    {
        if (data is null)
        {
            GameDebug.LogError("要刷新的数据0为空", DebugLevel.None);
            return;
        }

        if (datalist.Find(known => known.Id == data.Id) is not { } page)
        {
            GameDebug.LogError("战纹列表数据异常或传入的刷新数据ID不正确" + data.Id, DebugLevel.None);
            return;
        }

        (page.Level, page.Name, page.Types) = (data.Level, data.Name, data.Types);
        InscriptionPageListPanle.Instance.Alive()?.Refresh(page);
    }

    /// <summary>Lists all runes level by level, without copies.</summary>
    internal static void FillCatalogue(List<InscriptionData> runes)
    {
        runes.Clear();
        for (var level = 1; level <= RuneLevels; level++)
        {
            int[]? ids = null;
            HeroAttributeData.Instance.GetInscriptionTypeID(AllRunes, level, ref ids);
            foreach (var id in ids ?? [])
            {
                if (GameLibrary.Instance().ItemStateList.TryGetValue(id, out var row))
                    runes.Add(Describe(row));
            }
        }
    }

    /// <summary>Takes over the copies of a rune that the catalogue has.</summary>
    internal static void SetCopies(List<InscriptionData> runes, long id, JsonMap told, string free = "at", string mounted = "mat")
    {
        foreach (var rune in runes.Where(rune => rune.Id == id))
            rune.SetCopies(told, free, mounted);
    }

    /// <summary>Makes the sites anew; those that the server doesn't name are open and empty.</summary>
    internal void SetSites(JsonMap codes)
    {
        m_InscriptionDataList.Clear();
        var rows = QvDataNodeTable<RuneOpen>.GetSingleton();
        for (var number = 1; number <= (rows.DataNodeList?.Count ?? 0); number++)
        {
            var site = new InscriptionData { Index = number, Colour = rows.FindDataByType(number)?.colour ?? 0 };
            site.SetSite(AscertainUtil.TryGetLong(codes, $"{number}", SiteCode.Empty));
            m_InscriptionDataList.Add(site);
        }
    }

    /// <summary>A free rune would do better there than what the site has.</summary>
    internal bool CanImprove(InscriptionData site) => site.Id >= 0
        && m_minBagDataList.Exists(rune => rune.Colour == site.Colour && rune.IsNotAssemble > 0 && rune.Level > LevelIn(site));

    /// <summary>
    /// Of what level the dust buys something to put in: the best for an empty site, or the highest in place of another; 0 for
    /// none.
    /// </summary>
    internal int LevelToBuy()
    {
        var worst = m_InscriptionDataList.Where(static site => site.Id >= 0).Select(LevelIn).DefaultIfEmpty(RuneLevels).Min();
        var best = m_BagDataList.Where(static rune => rune.Cprice > 0 && rune.Cprice <= playerData.GetInstance().baginfo.rnmk)
            .Select(static rune => rune.Level).DefaultIfEmpty().Max();
        return worst == 0 || (worst < RuneLevels && best == RuneLevels) ? best : 0;
    }

    private static int LevelIn(InscriptionData site) => site.Id > 0 ? site.Level : 0;

    /// <summary>A site by its number.</summary>
    internal InscriptionData? SiteOf(int number) => m_InscriptionDataList.ElementAtOrDefault(number - 1);

    /// <summary>No site is selected any more.</summary>
    internal void Deselect()
    {
        selectInscriptionData = null;
        if (selectInscriptionEffect != null)
            selectInscriptionEffect.Active = false;
    }

    private static InscriptionData Describe(ItemNodeState row)
    {
        if (row.cprice is null)
            GameDebug.LogError($"{row.props_id} has no price", DebugLevel.None);
        return new InscriptionData
        {
            Id = row.props_id,
            Name = row.name ?? "",
            IconName = row.icon_name ?? "",
            Level = row.props_lv,
            Colour = row.colour,
            Cprice = row.cprice?.ElementAtOrDefault(DustPrice) ?? 0,
        };
    }
}
