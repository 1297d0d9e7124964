using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// What one plays for, large: two pieces of gear of which one takes one, somebody who comes along, a bell that wakes, or what the first victory brings. It comes
/// after the level itself or the one behind it. Both cards tell of the same: whoever joins comes first, then a bell, and gear beside them is a surprise.
/// Where the player has won already it is what the third star still brings, or the next neighbour's time.
/// </summary>
public sealed class PrizeAhead : Component
{
    private const int Story = 1;

    public Label when, title;

    /// <summary>The title's width where nothing stands beside it.</summary>
    public float wide;
    public PrizePiece[] pieces;

    /// <summary>In place of the two: one thing alone.</summary>
    public PrizePiece alone;

    /// <summary>It is about the player's time.</summary>
    internal bool TellsTime { get; private set; }

    /// <summary>False where there is nothing of the kind.</summary>
    public bool Show(SceneNode? level)
    {
        TellsTime = false;
        Object.Active = level is { Type: Story } && (GameLibrary.LevelIsPass(level.SceneId) ? ShowLeft(level) || ShowTime(level)
            : ShowAfter(level) || ShowAfter(After(level), isNext: true) || ShowBell() || ShowFind(level));
        return Object.Active;
    }

    private static SceneNode? After(SceneNode level)
    {
        var levels = Tables.Row<MapNode>(level.bigmap_id) is { } chapter ? UIMapContainer.LevelsOf(chapter, Story) : [];
        return Tables.Row<SceneNode>(levels.ElementAtOrDefault(Array.IndexOf(levels, (long)level.SceneId) + 1));
    }

    private bool ShowAfter(SceneNode? level, bool isNext = false)
    {
        if (level == null)
            return false;
        var things = Won(level);
        when.Text = isNext ? string.Format(TI18N.GetLang("level_after"), LevelNumbers.Of(level.SceneId)) : TI18N.GetLang("PrizeNow");
        if (things.Find(static thing => thing.Node.types == (int)ItemType.HeroCard) is { } joins)
            return ShowAlone(TI18N.GetLang("PrizeHero"), joins, $"[F0C878]{joins.Name}{FerrowUtil.Colon}[-]{(isNext ? TraitsOf(joins) : joins.Node.describe)}");
        if (Bells.WakesAfter(level) is > 0 and var bell)
            return ShowAlone(string.Format(TI18N.GetLang("PrizeBell"), bell), null, string.Format(TI18N.GetLang(isNext ? "bells_hum" : "bells_stir"), BellDeed.Tell(bell)), BellDeed.Icon(bell));
        return things.Find(static thing => GearChoice.IsTray(thing.Id)) is { } tray && ShowTray(tray.Id, isNext);
    }

    /// <summary>What somebody can do. The sentence about them is told once, on the card of the fight that brings them.</summary>
    internal static string TraitsOf(ItemData heroCard) =>
        HeroAttributeData.TraitsOf(DatasManager.Instance.GetData<PB_Datas.HeroPbData>(heroCard.Id + UINewPlayerRewardItem.CardsToHeroes)?.characteristic);

    /// <summary>Far from the end of a chapter, too, one plays for its bell.</summary>
    private bool ShowBell()
    {
        if (Bells.Next is not (> 0 and var bell) || Bells.ChapterOf(bell)?.ordinary is not [.., var last])
            return false;
        when.Text = string.Format(TI18N.GetLang("level_after"), LevelNumbers.Of((int)last));
        return ShowAlone(string.Format(TI18N.GetLang("PrizeBell"), bell), null, string.Format(TI18N.GetLang("bells_hum"), BellDeed.Tell(bell)), BellDeed.Icon(bell));
    }

    /// <summary>The piece of a tray that comes with the third star.</summary>
    private bool ShowLeft(SceneNode level)
    {
        when.Text = "";
        return GameLibrary.mapOrdinary.GetValueOrDefault(level.bigmap_id)?.GetValueOrDefault(level.SceneId)?.LastOrDefault() == 0 && Won(level).Find(static thing => GearChoice.IsTray(thing.Id)) is { } tray
            && GearChoice.PiecesOf(tray.Id).FirstOrDefault(static piece => !IsOwned(piece.Id)) is { } left && ShowAlone(TI18N.GetLang("PrizeThird"), left, GearDeeds.Describe(left.Node));
    }

    private static bool IsOwned(long piece) => playerData.GetInstance() is var player
        && (player.GetItemCountById(piece) > 0 || player.herodataList?.Exists(hero => hero.equipSite.Values.Any(place => place.EquipId == piece)) == true);

    private bool ShowTime(SceneNode level)
    {
        when.Text = "";
        return TellsTime = BestTimes.Of(level.SceneId) is { Length: > 0 } time && ShowAlone(TI18N.GetLang("PrizeTime"), null, time, "clock");
    }

    /// <summary>Later in the story each level has a piece of gear.</summary>
    private bool ShowFind(SceneNode level)
    {
        when.Text = TI18N.GetLang("PrizeNow");
        return Won(level).Find(static thing => thing.Node.types == (int)ItemType.Equip) is { } find
            && ShowAlone(find.Name, find, find.Node.describe ?? "");
    }

    private static List<ItemData> Won(SceneNode level) => [.. UISceneEntry.DropsOf(level.first_prize).Select(static thing => new ItemData(thing))];

    private bool ShowTray(long tray, bool isNext)
    {
        var choice = GearChoice.PiecesOf(tray).ToArray();
        title.Text = TI18N.GetLang("PrizeChoose");
        if (!isNext)
            (title.Width, when.Text) = (wide, ""); // "win" says it
        alone.Object.Active = false;
        foreach (var (i, piece) in pieces.Index())
        {
            piece.Object.Active = i < choice.Length;
            if (i < choice.Length)
                piece.Show(choice[i], GearDeeds.Describe(choice[i].Node));
        }

        return true;
    }

    /// <param name="text">Above it.</param>
    /// <param name="thing">Null for what is no thing.</param>
    /// <param name="words">Beside it.</param>
    /// <param name="picture">Where it is no thing.</param>
    private bool ShowAlone(string text, ItemData? thing, string words, string picture = "")
    {
        title.Text = text;
        foreach (var piece in pieces)
            piece.Object.Active = false;
        alone.Object.Active = true;
        alone.Show(thing, words);
        if (picture.Length > 0)
            alone.bell.SpriteName = picture;
        return true;
    }
}

/// <summary>One thing that can be won: its picture, and what it is good for.</summary>
public sealed class PrizePiece : Component
{
    public Sprite icon;
    public Label words;

    /// <summary>Stands there where it is no thing.</summary>
    public Sprite bell;

    public void Show(ItemData? thing, string about)
    {
        (bell.Object.Active, icon.Object.Active) = (thing == null, thing != null);
        if (thing != null)
            ItemLook.DrawIcon(icon, thing);
        words.Text = about;
    }
}
