using Harbour.Engine;

namespace Harbour.Game;

/// <summary>The moment in which a chapter ends: everybody who was there, and what became of it. Whoever opens it closes it again.</summary>
public sealed class UI_tongguan_ef : GUIBase
{
    private const int ChapterStep = 100, Elite = 2;

    /// <summary>So begin the names of heroes' models.</summary>
    private const string Hero = "yx_";

    /// <summary>Keeps taps from what lies behind.</summary>
    public GUISingleButton mask;
    public Picture picture;
    public Label chapter, says;

    /// <summary>What the chapter has brought, where no page follows that tells it.</summary>
    public Grid presents;
    public SceneObject present;

    private UnitSheet? company;

    public override UIPanelID GetUIKey() => UIPanelID.UI_tongguan_ef;

    protected override void ShowHandler()
    {
        base.ShowHandler();
        if (Tables.Row<MapNode>(UIRewardHandle.mapID) is not { } map)
            return;
        var number = map.MapId / ChapterStep;
        if (ResourceManager.Instance.GetTexture2D($"chapter_end_{number}") is UnitSheet sheet)
            picture.Texture = company = new UnitSheet(sheet.Width, sheet.Height, sheet.Shots.Select(static shot => shot with { Unit = WithTeam(shot.Unit), Gear = TeamsGear() }));
        chapter.Text = map.MapName ?? "";
        says.Text = UIRewardHandle.types == Elite ? map.elite_chapter_describes ?? "" : TI18N.GetLang($"ChapterEnd{number}");
        foreach (var reward in StoryWay.IsOn ? UIRewardEntry.RewardsOf(map, UIRewardHandle.types) : [])
            present.Copy(presents.Object).GetComponent<ChapterBoxItem>()!.Show(new ItemData(reward[0]), reward[1]);
        presents.LayOut();
        AudioController.Instance.PlayUISound("victory", false, true);
    }

    /// <summary>The heroes of a company make room for those who go with the player; nobody is in it twice.</summary>
    private static string WithTeam(string company)
    {
        var places = company.Split('+');
        var team = Global.miniFightTeam.Select(static hero => hero?.heroSkin?.iconName ?? "").Where(static name => name.Length > 0).ToArray();
        var heroes = new Queue<string>(team.Concat(places.Where(unit => unit.StartsWith(Hero, StringComparison.Ordinal) && !Array.Exists(team, friend => Person(friend) == unit))));
        return string.Join('+', places.Select(unit => unit.StartsWith(Hero, StringComparison.Ordinal) ? heroes.Dequeue() : unit));

        // Behind the name may stand an outfit.
        static string Person(string unit) => string.Join('_', unit.Split('_').Take(2));
    }

    /// <summary>They are in it as they have fought.</summary>
    private static Dictionary<string, (int Weapon, int[] Worn)> TeamsGear() => Global.miniFightTeam.OfType<HeroData>().Where(static hero => hero.heroSkin?.iconName is { Length: > 0 })
        .DistinctBy(static hero => hero.heroSkin!.iconName).ToDictionary(static hero => hero.heroSkin!.iconName!, static hero => WornGear.LooksOf(hero));

    protected override void OnRelease()
    {
        base.OnRelease();
        company.Alive()?.Rest();
    }
}
