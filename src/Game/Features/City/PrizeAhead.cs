using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// What one plays for, large: two pieces of gear of which one takes one, somebody who comes along, a bell that wakes, or what the first victory brings. It comes
/// after the level itself or the one behind it. Both cards tell of the same: whoever joins comes first, then a bell, and gear beside them is a surprise.
/// </summary>
public sealed class PrizeAhead : Component
{
    private const int Story = 1;

    public Label when, title;
    public PrizePiece[] pieces;

    /// <summary>In place of the two: one thing alone.</summary>
    public PrizePiece alone;

    /// <summary>False where there is nothing of the kind.</summary>
    public bool Show(SceneNode? level)
    {
        Object.Active = level is { Type: Story } && !GameLibrary.LevelIsPass(level.SceneId) && (ShowAfter(level, isNext: false) || ShowAfter(After(level), isNext: true) || ShowFind(level));
        return Object.Active;
    }

    private static SceneNode? After(SceneNode level)
    {
        var levels = Tables.Row<MapNode>(level.bigmap_id) is { } chapter ? UIMapContainer.LevelsOf(chapter, Story) : [];
        return Tables.Row<SceneNode>(levels.ElementAtOrDefault(Array.IndexOf(levels, (long)level.SceneId) + 1));
    }

    private bool ShowAfter(SceneNode? level, bool isNext)
    {
        if (level == null)
            return false;
        var things = Won(level);
        when.Text = isNext ? string.Format(TI18N.GetLang("level_after"), LevelNumbers.Of(level.SceneId)) : TI18N.GetLang("PrizeNow");
        if (things.Find(static thing => thing.Node.types == (int)ItemType.HeroCard) is { } joins)
            return ShowAlone(TI18N.GetLang("PrizeHero"), joins, $"[F0C878]{joins.Name}{FerrowUtil.Colon}[-]{HeroAttributeData.TraitsOf(DatasManager.Instance.GetData<PB_Datas.HeroPbData>(joins.Id + UINewPlayerRewardItem.CardsToHeroes)?.characteristic)}\n{joins.Node.describe}");
        if (Bells.WakesAfter(level) is > 0 and var bell)
            return ShowAlone(string.Format(TI18N.GetLang("PrizeBell"), bell), null, string.Format(TI18N.GetLang(isNext ? "bells_hum" : "bells_stir"), BellDeed.Tell(bell)), bell);
        return things.Find(static thing => GearChoice.IsTray(thing.Id)) is { } tray && ShowTray(tray.Id);
    }

    /// <summary>Later in the story each level has a piece of gear.</summary>
    private bool ShowFind(SceneNode level)
    {
        when.Text = TI18N.GetLang("PrizeNow");
        return Won(level).Find(static thing => thing.Node.types == (int)ItemType.Equip) is { } find
            && ShowAlone(find.Name, find, find.Node.describe ?? "");
    }

    private static List<ItemData> Won(SceneNode level) => [.. UISceneEntry.DropsOf(level.first_prize).Select(static thing => new ItemData(thing))];

    private bool ShowTray(long tray)
    {
        var choice = GearChoice.PiecesOf(tray).ToArray();
        title.Text = TI18N.GetLang("PrizeChoose");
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
    /// <param name="thing">Null for a bell.</param>
    /// <param name="words">Beside it.</param>
    /// <param name="number">Which one.</param>
    private bool ShowAlone(string text, ItemData? thing, string words, int number = 0)
    {
        title.Text = text;
        foreach (var piece in pieces)
            piece.Object.Active = false;
        alone.Object.Active = true;
        alone.Show(thing, words);
        if (number > 0)
            alone.bell.SpriteName = BellDeed.Icon(number);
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
