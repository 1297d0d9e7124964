using System.Globalization;
using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

// The hero who keeps the player company: a row of the loading screen's table.
public sealed partial class UI_Loading
{
    private const string SeenHints = "seenHints", SeenHeroes = "seenHeroes";
    private const int FirstJob = 100119;
    private const int Jobs = 6;

    /// <summary>The last shown row; -1 before the first.</summary>
    public static int index = -1;
    private static string hint = "";

    /// <summary>The texts of the hints, and the player's level from which on each is true.</summary>
    private static readonly (string Text, int Level)[] Hints =
    [
        ("100349", 1), ("100350", 1), ("100351", 1), ("LoadingHint2", 1), ("LoadingHint5", 1), ("LoadingHint6", 1),
        ("LoadingHint8", 1), ("LoadingHint9", 1), ("LoadingHint10", 1), ("LoadingHint11", 1), ("LoadingHint12", 1),
        ("LoadingHint13", 2), ("LoadingHint14", 2), ("LoadingHint3", 2), ("LoadingHint15", 3), ("LoadingHint7", 3),
        ("LoadingHint4", 6), ("LoadingHint17", 6), ("LoadingHint18", 8), ("LoadingHint16", 9), ("LoadingHint1", 10),
        ("LoadingHint19", 11), ("LoadingHint20", 12),
    ];

    public Picture texture;

    /// <summary>Who that is.</summary>
    public SceneObject card;

    public Label label;
    public Label m_Name;
    public Label m_NameSmall;
    public Label m_Describe;
    public Label m_Job;
    public Sprite m_Logo;
    public Sprite m_Trait;
    public Sprite m_Segment;
    public Sprite m_JobBG;

    /// <summary>Name of a hero's class, from 1 to 6.</summary>
    public static string GetType(int profession) =>
        profession is >= 1 and <= Jobs ? TI18N.GetLang(FirstJob - 1 + profession) : "";

    /// <summary>To be read next, in place of a hint.</summary>
    internal static string News { private get; set; } = "";

    /// <summary>What already holds for the player; none comes again before the others were seen.</summary>
    private static string ChooseHint()
    {
        if (News is { Length: > 0 } news)
        {
            News = "";
            return news;
        }

        var level = Math.Max(1, playerData.GetInstance().selfData.level);
        var seen = Settings.Get(SeenHints, "").Split(',', StringSplitOptions.RemoveEmptyEntries);
        var able = Hints.Where(hint => hint.Level <= level).Select(static hint => hint.Text).ToArray();
        var fresh = able.Except(seen).ToArray();
        if (fresh.Length == 0)
            (fresh, seen) = ([.. able.Where(hint => hint != seen[^1])], []);
        var chosen = fresh[Looks.Range(0, fresh.Length)];
        Settings.Set(SeenHints, string.Join(',', [.. seen, chosen]));
        return TI18N.GetLang(chosen);
    }

    /// <summary>They take turns: nobody comes again before all others did.</summary>
    private static Loading_ConfigurationNode? ChooseRow()
    {
        var rows = QvDataNodeTable<Loading_ConfigurationNode>.GetSingleton().DataNodeList?.Values.Where(static r =>
            r.released != 0).ToArray();
        if (rows is not { Length: > 0 })
            return null;
        var seen = Settings.Get(SeenHeroes, "").Split(',', StringSplitOptions.RemoveEmptyEntries);
        var fresh = rows.Where(row => !seen.Contains(Text(row))).ToArray();
        if (fresh.Length == 0)
            (fresh, seen) = ([.. rows.Where(row => rows.Length == 1 || Text(row) != seen[^1])], []);
        var row = fresh[Looks.Range(0, fresh.Length)];
        Settings.Set(SeenHeroes, string.Join(',', [.. seen, Text(row)]));
        index = row.id;
        return row;

        static string Text(Loading_ConfigurationNode row) => row.id.ToString(CultureInfo.InvariantCulture);
    }

    private void ShowHero()
    {
        label.Text = hint = goesOn ? hint : ChooseHint();
        if ((goesOn ? Tables.Row<Loading_ConfigurationNode>(index) : ChooseRow()) is not { } row)
            return;
        texture.Texture = ResourceManager.Instance.GetTexture2D("ETexture/" + row.artwork);
        Show(m_Logo, row.logo);
        Show(m_Trait, row.trait);
        (m_Name.Text, m_NameSmall.Text, m_Describe.Text) =
            (row.hero_name ?? "", row.hero_name_small ?? "", row.describe_hero ?? "");
        m_Job.Text = GetType(row.profession).Replace(" ", "");
        Place(m_Logo, row.logo_site);
        Place(m_Trait, row.trait_site);
        Place(m_Segment, row.segment);
        Place(m_JobBG, row.profession_site);
        Place(m_Name, row.name_site);
        Place(m_NameSmall, row.name_small_site);
        Place(m_Describe, row.describe_site);
    }

    /// <summary>A picture as large as the screen isn't kept for the next time, when another hero may come.</summary>
    protected override void OnDestroyed()
    {
        if (texture.Texture.Alive() is UnitSheet picture)
            picture.Rest();
    }

    /// <summary>Rows name a sprite as atlas and name, parted by "_".</summary>
    private static void Show(Sprite sprite, string? reference)
    {
        sprite.SpriteName = reference?.Split('_') is [_, var name, ..] ? name : "";
        sprite.Object.Active = sprite.SpriteName.Length > 0;
    }

    /// <summary>Rows count from the upper left corner of the 1280 x 720 design.</summary>
    private static void Place(Widget widget, int[]? site)
    {
        if (site is not [var left, var top, ..])
            return;
        var corner = new Vector2(left - Input.ScreenWidth / 2, Input.ScreenHeight / 2 - top);
        widget.Object.LocalPosition = new Vector3(corner - widget.LocalStart - new Vector2(0, widget.Height), 0);
    }
}
