/*
 * Puts the server's answers about the chapter map into the state shared through Player,
 * GameLibrary and Global. GetQueryWorldMapResultHandle lists the chapters;
 * GetQueryDungeonListResultHandle then fills in stars, elite tries, chests and best times for the
 * chapters it is told of. worldMap holds the chapters that are known and CanEnterMap those that
 * are open, and UpdateStar opens a chapter only if worldMap already has it. The remaining handlers
 * deal with opened chests, sweeps and the progress record.
 */
using System.Globalization;
using Harbour.Engine;

namespace Harbour.Game;

// The chapter map: which chapters there are, how their levels stand, chests and sweeps.
public sealed partial class CBattleHandle
{
    private const int FirstChapter = 100;
    /// <summary>
    /// Chapter ids go up in hundreds, so the one after 100 is 200.
    /// </summary>
    private const int ChapterStep = 100;
    /// <summary>
    /// The page numbers are also added to a chapter's id as the key of its chests: 201 is the
    /// normal page of chapter 200, 202 the elite one.
    /// </summary>
    private const int NormalPage = 1;
    private const int ElitePage = 2;
    private const int ChestValues = 6;

    /// <summary>Why a sweep or a level was refused, by the server's codes.</summary>
    private const int NoEnergy = 10103;
    private const int NoVouchers = 10204;

    /// <summary>Whoever lacks energy may buy some. A server may say it in a sentence instead of a code.</summary>
    private static void OfferEnergy(JsonMap? refusal, int sentence)
    {
        if (IsFor(refusal, NoEnergy, sentence))
            CityWays.OpenBeside(UIPanelID.UIBuyEnergyVitality, ActionPointType.Energy);
    }

    /// <summary>
    /// Either sign is enough: the code in "ret", or a "desc" that contains the sentence in the
    /// language in use. The sentence is given as its language id. Without data it is never a match.
    /// </summary>
    private static bool IsFor(JsonMap? refusal, int code, int sentence) =>
        refusal != null && (AscertainUtil.TryGetInt(refusal, "ret", 0) == code
            || refusal.GetValueOrDefault("desc") is string words && words.Contains(TI18N.GetLang(sentence), StringComparison.Ordinal));

    /// <summary>The chapters come as a text: "[100,200]". The first is always open.</summary>
    private static bool GetQueryWorldMapResultHandle(CReadPacket packet)
    {
        if (!Succeeded(packet))
        {
            CloseMap();
            return false;
        }

        // "[100,200]" becomes "100" and "200". An empty text or "[]" gives no ids, and the answer
        // still counts as handled.
        var ids = AscertainUtil.TryGetString(packet.data, "item", "").Replace("[", "").Replace("]", "").Split(',', StringSplitOptions.RemoveEmptyEntries);
        foreach (var (at, id) in ids.Select(FerrowUtil.StringToInt).Index())
        {
            Add(Player.worldMap, id);
            // Here the first in the list is open whatever its id; the handler below goes by the id
            // 100 instead.
            if (at == 0)
                Add(Player.CanEnterMap, id);
        }

        return true;
    }

    private static bool GetQueryDungeonListResultHandle(CReadPacket packet)
    {
        // Read before the check for success, because a refusal names the chapters to be taken off
        // the map. Without "mapId" there are none.
        var chapters = AscertainUtil.TryGetIntArr(packet.data?.ContainsKey("mapId") == true ? packet.data : null, "mapId", null) ?? [];
        if (!Succeeded(packet))
        {
            Player.worldMap.RemoveAll(chapters.Contains);
            CloseMap();
            return false;
        }

        var page = AscertainUtil.TryGetInt(packet.data, "types", 0);
        // All chapters are added before any details are read. With 100 and 200 in one answer, the
        // stars of 100 can therefore open 200, which worldMap already holds.
        foreach (var chapter in chapters)
        {
            Add(Player.worldMap, chapter);
            if (chapter == FirstChapter)
                Add(Player.CanEnterMap, chapter);
        }

        // Any other page number leaves it at the list of chapters.
        foreach (var chapter in page is NormalPage or ElitePage ? chapters : [])
        {
            // The details of a chapter lie under its id as text, such as "200". One that is
            // missing is logged, and the rest are still read.
            if (packet.data!.GetValueOrDefault(chapter.ToString(CultureInfo.InvariantCulture)) is not JsonMap told)
            {
                GameDebug.LogError($"服务器数据不包含{chapter}章节信息", DebugLevel.Message);
                continue;
            }

            if (page == ElitePage)
                UpDataEliteMap(told);
            // Both pages write into the same entry of mapOrdinary, level by level.
            UpdateStar(told.GetValueOrDefault("item") as JsonMap, chapter);
            UpdateBox(told, chapter + page);
            BestTimes.Take(told.GetValueOrDefault("best") as JsonMap);
        }

        // Once is enough, after the chests of all chapters are stored.
        UIMapContainer.RefreshBoxBackCityRPoint();
        return chapters.Length > 0;
    }

    private static void Add(List<int> list, int id)
    {
        // Answers may name a chapter again; this keeps each id in the list once.
        if (!list.Contains(id))
            list.Add(id);
    }

    /// <summary>Without its lists the map would stay open and unseen.</summary>
    private static void CloseMap() => Control.HideGUI(UIPanelID.UILevel);

    /// <summary>A text tells of each elite level: the day as yyMMdd, two digits for the tries bought, one for those left.</summary>
    private static void UpDataEliteMap(JsonMap told)
    {
        foreach (var (level, value) in told.GetValueOrDefault("times") as JsonMap ?? [])
        {
            // Six digits for the day and three for the tries make nine; anything shorter, or not a
            // text, is skipped.
            if (value is not string { Length: >= 9 } text)
                continue;
            // As yyMMdd a later day is also a larger number, so the days can be compared directly.
            var (day, today) = (FerrowUtil.StringToInt(text[..6]), EliteTries.Today);
            // Stored as tries left, tries bought, day. A text from an earlier day starts afresh
            // with none bought. Otherwise an ending of 123 means 3 left and 12 bought.
            GameLibrary.mapElite[FerrowUtil.StringToInt(level)] = day < today
                ? [EliteTries.OfDay, 0, today]
                : [FerrowUtil.StringToInt(text[^1..]), FerrowUtil.StringToInt(text[^3..^1]), day];
        }
    }

    /// <summary>With the last level of a chapter the next one opens, if the player has come far enough.</summary>
    private static void UpdateStar(JsonMap? told, int chapter)
    {
        if (told is not { Count: > 0 })
            return;
        // An entry that exists is kept, so levels that this answer doesn't name stay as they were.
        if (!GameLibrary.mapOrdinary.TryGetValue(chapter, out var levels))
            GameLibrary.mapOrdinary[chapter] = levels = [];
        // Becomes the highest level number in this answer, whatever the order of the keys: 2, 3, 1
        // gives 3.
        var last = 0;
        foreach (var key in told.Keys)
        {
            var level = FerrowUtil.StringToInt(key);
            if (level == 0)
                continue;
            levels[level] = AscertainUtil.TryGetIntArr(told, key, null) ?? [];
            last = Math.Max(last, level);
        }

        var next = chapter + ChapterStep;
        // The next chapter opens only if that highest level has a star, worldMap knows the
        // chapter, its row exists and its system is open to the player.
        if (levels.TryGetValue(last, out var stars) && Global.GetStar(stars) > 0 && Player.worldMap.Contains(next)
            && Tables.Row<MapNode>(next) is { } row && CityWays.IsOpen(row.system_id))
            Add(Player.CanEnterMap, next);
    }

    private static void UpdateBox(JsonMap told, int page)
    {
        // An answer without chests in this form leaves the earlier ones in place.
        if (told.GetValueOrDefault("box") is not int[][] chests)
            return;
        GameLibrary.box = Array.ConvertAll(chests, static chest =>
        {
            // Each chest gets exactly six values: four are filled up with two zeros, and of eight
            // the last two are dropped.
            var values = new int[ChestValues];
            chest.AsSpan(0, Math.Min(chest.Length, ChestValues)).CopyTo(values);
            return values;
        });
        // box holds the chests read last, whichever chapter they belong to; mapBox keeps them by
        // chapter and page.
        GameLibrary.mapBox[page] = GameLibrary.box;
    }

    private static bool GetDrawDungeonBoxRewardResultHandle(CReadPacket packet)
    {
        if (!Succeeded(packet))
            return false;
        StarChests.Show();
        return true;
    }

    /// <summary>What sweeps of a level of the story have brought.</summary>
    private static bool GetFlashDungeonFightResultHandle(CReadPacket packet)
    {
        if (!Succeeded(packet))
        {
            // The two offers are checked separately, each by its own code or sentence.
            OfferEnergy(packet.data, 101954);
            if (IsFor(packet.data, NoVouchers, 101955))
                UISceneEntry.Instance?.ShowBuySweepVoucherPopup();
            return false;
        }

        if (!packet.data!.ContainsKey("item"))
            return false;
        // Added to what earlier sweeps have left in the list, while ShowSweeps shows only what
        // this answer brings.
        Global.item_c.AddRange(Maps(packet.data, "item"));
        ShowSweeps(packet.data);
        Global.isSaoDang = true;
        return true;
    }

    private static bool GetEventFlashDungeonFightResultHandle(CReadPacket packet)
    {
        if (!Succeeded(packet) || !packet.data!.ContainsKey("item"))
            return false;
        // The level comes from the open entry page and not from the answer. Without a row for it
        // the tries aren't updated, but the things are still passed on.
        var level = Tables.Row<SceneNode>(UISceneEntry.Instance?.Level ?? 0);
        if (level != null)
            UIActivtityModel.TakeLeftTimes(LevelNumbers.WayOf(level.bigmap_id), AscertainUtil.TryGetInt(packet.data, "left_times", 0));
        ShowSweeps(packet.data);
        return true;
    }

    /// <summary>
    /// Does nothing if the entry page isn't there any more.
    /// </summary>
    private static void ShowSweeps(JsonMap data) => UISceneEntry.Instance?.OnCleanoutResult([.. Maps(data, "item")], [.. Maps(data, "other")]);

    private static bool ChapterProgressHandle(CReadPacket packet)
    {
        // A refusal or an empty answer leaves the progress untouched and still counts as handled.
        if (packet.data is not { } told || AscertainUtil.TryGetInt(told, "ret", 0) != 0)
            return true;
        var progress = Player.chapterProgressData;
        // Here a missing key sets 0 and doesn't keep the former value.
        progress.currentChapterID = AscertainUtil.TryGetInt(told, "map_id", 0);
        progress.currentWhichChapter = AscertainUtil.TryGetInt(told, "map_idx", 0);
        progress.currentPassLevelCount = AscertainUtil.TryGetInt(told, "dungeon_idx", 0);
        progress.currentMaxLevelCount = AscertainUtil.TryGetInt(told, "dungeon_max", 0);
        progress.currentDungeonType = AscertainUtil.TryGetInt(told, "dungeon_type", 0);
        return true;
    }
}
