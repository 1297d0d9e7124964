/*
 * Fills two separate views of a hero. HeroHeadUI copies a ready snapshot into its sprites and
 * labels in one call and keeps nothing of it. GetHeroPanel works in two steps: ShowGetHeroPanel
 * stores the hero and switches the card on, and Init draws whoever is stored, so it has to come
 * second. The card stays until a click on its mask switches it off.
 */
using System.Globalization;
using Harbour.Engine;
using PB_Datas;

namespace Harbour.Game;

/// <summary>The head of a hero as they were at one moment: portrait, name, power, stars and some attributes.</summary>
[Content]
public sealed class HeroHeadUI
{
    public Sprite heroIcon;
    public Sprite heroFrame;
    public Label heroName;
    public Label heroFight;
    public Grid grid;
    public List<Label>? attriList;
    public List<SceneObject> starsList = [];

    public void SetHeroAttriValue(HeroAttriGradeData data)
    {
        heroIcon.Atlas = ResourceManager.Instance.GetUIAtlas(data.iconAtlasName);
        heroIcon.SpriteName = data.iconName ?? "";
        heroFrame.SpriteName = data.frameName ?? "";
        heroName.Text = data.nameLabel ?? "";
        heroFight.Text = Readable(data.fightLabel);
        RefreshHeroStar(data.starCount);
        // Pairs by position and stops at the shorter list; labels beyond the values keep their
        // former text.
        foreach (var (label, text) in (attriList ?? []).Zip(data.attriList ?? []))
            label.Text = Readable(text);
    }

    /// <summary>
    /// Numbers are read with a point as the decimal sign and shortened by Amount. Text that is no
    /// plain number, such as "12%", stays as it is, and null becomes empty.
    /// </summary>
    private static string Readable(string? number) =>
        double.TryParse(number, CultureInfo.InvariantCulture, out var value) ? FerrowUtil.Amount(value) : number ?? "";

    public void RefreshHeroStar(int count)
    {
        // A count of 3 lights the first three; 0 or less hides all, and a count above the list's
        // length shows all.
        foreach (var (i, star) in starsList.Index())
            star.Active = i < count;
        grid.Enabled = true;
        // Has to follow the loop, so that the grid is laid out with the stars now active.
        grid.LayOut();
    }
}

/// <summary>The card of a hero whom the player just got. A tap beside it puts it away.</summary>
public sealed class GetHeroPanel : Component
{
    private const int Stars = 5;

    public static GetHeroPanel? instance;

    public HeroPbData? hero;

    private readonly Sprite[] startList = new Sprite[Stars];
    private Sprite? typeS;
    private Sprite icon;
    private Label nameLabel;

    /// <summary>Shows the card; <see cref="Init"/> fills it.</summary>
    public void ShowGetHeroPanel(HeroPbData hero)
    {
        // Stored before the card is switched on, so that whatever runs on activation finds the new
        // hero.
        this.hero = hero;
        Object.Active = true;
    }

    public void Init()
    {
        // Without a hero the card keeps what it showed.
        if (hero == null)
            return;
        FindParts();
        // An attribute outside 1 to 3 has no sprite here and leaves the former one standing.
        if (hero.attribute is >= 1 and <= 3)
            typeS!.SpriteName = hero.attribute switch { 1 => "li", 2 => "zhi", _ => "min" };
        if (GameLibrary.GetDefaultHeroSkin(hero) is { } skin)
        {
            icon.Atlas = ResourceManager.Instance.GetUIAtlas(skin.iconAtlas);
            icon.SpriteName = skin.originalPainting;
        }

        nameLabel.Text = hero.name();
        // All five stars stay visible and only their sprite changes: with an initStar of 3 the
        // first three are "xingxing", the other two "xing-hui".
        foreach (var (i, star) in startList.Index())
            star.SpriteName = i < hero.initStar ? "xingxing" : "xing-hui";
    }

    protected override void OnCreated() => instance = this;

    protected override void OnStarted() => Object.FindDeep("Mask")!.GetOrAddComponent<GUISingleSprite>().onClick = OnMaskClick;

    private void OnMaskClick() => Object.Active = false;

    private void FindParts()
    {
        // typeS stands for all the parts: once it is found, later calls of Init skip the search.
        if (typeS != null)
            return;
        typeS = Object.FindDeep("Type")!.GetComponent<Sprite>();
        icon = Object.FindDeep("Icon")!.GetComponent<Sprite>()!;
        nameLabel = Object.FindDeep("NameLabel")!.GetComponent<Label>()!;
        // The children count from 1, the array from 0: Star1 goes to startList[0].
        for (var i = 0; i < Stars; i++)
            startList[i] = Object.Find<Sprite>($"Star{i + 1}");
    }
}
