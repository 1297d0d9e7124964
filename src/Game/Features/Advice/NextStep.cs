using System.Collections;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// What makes the player's team stronger at once: what lies in the bag is put on first, then the greatest gain comes first, and whoever
/// leads before their friends. The way there ends at the button itself, and as long as the town is quiet a hand lies on it.
/// </summary>
internal static class NextStep
{
    internal enum Kind { None, Grade, Strengthen, Wear, Level, Star }

    private const string HeroPage = "UI Root/UIHeroDetail(Clone)/", GearPage = "UI Root/EquipSystemModel(Clone)/EquipModel(Clone)/";
    private const int LevelTab = 1, StarTab = 2, GradeTab = 4;
    private const int GearTab = 1, WearView = 0, StrengthenView = 1;

    /// <summary>The page has so long to come, and to settle.</summary>
    private const float Patience = 4, LookPeriod = 0.1f, Settled = 0.5f;

    /// <summary>Words stand so far above the button.</summary>
    private const int Above = 160;

    /// <summary>On a page they stand by the hero, left of all numbers and prices.</summary>
    private const int ByHero = -232, AboveByHero = 88;

    private static readonly Kind[] InOrder = [Kind.Wear, Kind.Grade, Kind.Strengthen, Kind.Level, Kind.Star];

    /// <summary>Whom the player fights with.</summary>
    internal static IEnumerable<HeroData> Team => Global.playHeroList.Concat(Global.miniFightTeam).OfType<HeroData>().Distinct();

    /// <summary>The step that helps most now; none when all that is there has been used.</summary>
    public static (Kind Kind, HeroData? Hero) Find() =>
        Team.SelectMany(static hero => InOrder.Where(kind => CanDo(kind, hero)).Select(kind => (kind, (HeroData?)hero))).FirstOrDefault();

    /// <summary>Leads to a way of growing, for the first of the team who can go it.</summary>
    public static void Go(Kind kind) => Go(kind, Team.FirstOrDefault(hero => CanDo(kind, hero)));

    public static void Go(Kind kind, HeroData? hero)
    {
        if (kind is Kind.Wear or Kind.Strengthen)
            CityWays.Open(UIPanelID.EquipSystemModel, GearTab, kind == Kind.Wear ? WearView : StrengthenView);
        else if (hero == null)
            UI_HeroDetaill.OpenLead(TabOf(kind));
        else
            CityWays.Open(UIPanelID.UIHeroDetail, TabOf(kind), HeroType.All, hero);
        if (hero != null && Game.Instance.Alive() is { } game)
            game.StartRoutine(Lead(kind, hero));
    }

    /// <summary>Opens the gear of whoever leads.</summary>
    public static void OpenGear()
    {
        CityWays.Open(UIPanelID.EquipSystemModel, GearTab, WearView);
        if (Team.FirstOrDefault() is { } lead && Game.Instance.Alive() is { } game)
            game.StartRoutine(Lead(Kind.None, lead));
    }

    /// <summary>Lays the hand on something, as long as the town is quiet.</summary>
    /// <param name="place">Where the words stand from there; by the hero when <paramref name="isOnPage"/>.</param>
    public static void Point(SceneObject button, string words, bool isOnPage = false, (int Aside, int Above)? place = null)
    {
        if (!UI_Setting.IsQuiet || SublineTaskManager.Instance.isSublineGuide || UIMallScreenMask.instance.Alive() != null)
            return;
        var (aside, above) = place ?? (0, isOnPage ? AboveByHero : Above);
        if (isOnPage && UiRoot.Current.Alive() is { } root)
            aside = ByHero - (int)ScreenSpace.ToLocal(ScreenSpace.FromWorld(button.Position), root.Object).X;
        SublineTaskManager.Point(new SublineGuideStepNode { guide_content = TI18N.GetLang(words), orientations = 1, touchSize = 1, deviation = [aside, above] }, button, 0);
    }

    private static int TabOf(Kind kind) => kind switch { Kind.Grade => GradeTab, Kind.Star => StarTab, _ => LevelTab };

    private static bool CanDo(Kind kind, HeroData hero) => kind switch
    {
        Kind.Grade => HeroNews.Of(hero).Grade,
        Kind.Strengthen => IntensifyModel.HasNews(hero),
        Kind.Wear => GameRedDot.RedDotMgr is { IsSetUp: true } badges && badges.GetValue(GameRedDot.KeyOf(RedDotEnum.Red_Equip_FormationHeros_Format, hero.id)) > 0,
        Kind.Level => HeroNews.Of(hero).Level,
        Kind.Star => HeroNews.Of(hero).Star,
        _ => false,
    };

    private static string ButtonOf(Kind kind) => kind switch
    {
        Kind.Grade => HeroPage + "HeroThrough(Clone)/BreakThroughBtn",
        Kind.Level => HeroPage + "HeroUpgrade(Clone)/BtnUpgrade",
        Kind.Star => HeroPage + "HeroBreak(Clone)/RisingStarBtn",
        Kind.Wear => GearPage + "ReloadingModel/RecommendEquip/PutOnEquip",
        _ => GearPage + "IntensifyModel/" + (IntensifyModel.CanStrengthenAll ? "IntensifyFiveBtn" : "IntensifyOnceBtn"),
    };

    /// <summary>Waits for the page, turns it to the hero, and points at the button, if there is one for the step.</summary>
    private static IEnumerator Lead(Kind kind, HeroData hero)
    {
        var isGear = kind is Kind.Wear or Kind.Strengthen or Kind.None;
        for (var left = Patience; left > 0; left -= LookPeriod)
        {
            yield return Wait.Seconds(LookPeriod);
            if (isGear && EquipModel.instance.Alive()?.Choose(hero.id) != true)
                continue;
            if (kind == Kind.None)
                break;
            if (World.Find(ButtonOf(kind)) is not { ActiveInTree: true })
                continue;
            yield return Wait.Seconds(Settled);
            if (World.Find(ButtonOf(kind)) is { ActiveInTree: true } button)
                Point(button, "HelpsMostNow", isOnPage: true);
            break;
        }
    }
}
