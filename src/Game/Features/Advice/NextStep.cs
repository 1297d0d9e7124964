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

    /// <summary>Whoever leads is in every fight, from its beginning.</summary>
    private const float LeadCounts = 2;

    /// <summary>Nobody who has lost goes a way that brings less than so many percent.</summary>
    private const int Turns = 10;

    /// <summary>The way home and the town take up to so long.</summary>
    private const float UntilHome = 30;

    /// <summary>The page has so long to come, and to settle.</summary>
    private const float Patience = 4, LookPeriod = 0.1f, Settled = 0.5f;

    /// <summary>Words stand so far above the button.</summary>
    private const int Above = 160;

    /// <summary>On a page they stand at the hero's feet, left of all numbers and prices: nobody speaks before a face.</summary>
    private const int ByHero = -232, AtFeet = -150;

    /// <summary>Who was led here from a fight's page has so long to do it, and then to see what it has brought.</summary>
    private const float UntilDone = 40, Admired = 1.4f;

    private static readonly Kind[] InOrder = [Kind.Wear, Kind.Grade, Kind.Strengthen, Kind.Level, Kind.Star];

    /// <summary>Nothing is to be chosen there: one press takes them all. So long the server has for each.</summary>
    private static readonly Kind[] AtOnce = [Kind.Wear, Kind.Level, Kind.Grade, Kind.Strengthen];
    private const int MostAtOnce = 40;
    private const float Answer = 1.5f;

    /// <summary>The player waits for it: the next step follows as soon as the last one has told.</summary>
    private const float Beat = 0.03f;

    private static playerData Player => playerData.GetInstance();

    /// <summary>Whom the player fights with.</summary>
    internal static IEnumerable<HeroData> Team => Global.playHeroList.Concat(Global.miniFightTeam).OfType<HeroData>().Distinct();

    /// <summary>The step that helps most now; none when all that is there has been used.</summary>
    public static (Kind Kind, HeroData? Hero) Find() => Find(InOrder, Team);

    /// <summary>The best of those that one press takes.</summary>
    public static (Kind Kind, HeroData? Hero) FindAtOnce() => Find(AtOnce, Team);

    /// <summary>The same for whoever leads: some ways are gone alone.</summary>
    public static (Kind Kind, HeroData? Hero) FindForLead() => Find(InOrder, Team.Take(1));

    /// <summary>The same of those that are gone on a hero's own page.</summary>
    public static (Kind Kind, HeroData? Hero) FindOnHeroes() => Find([Kind.Grade, Kind.Level, Kind.Star], Team);

    private static (Kind Kind, HeroData? Hero) Find(Kind[] kinds, IEnumerable<HeroData> team) => team
        .SelectMany((hero, place) => kinds.Where(kind => CanDo(kind, hero)).Select(kind => (Step: (kind, (HeroData?)hero), Worth: WorthOf(kind, hero) * (place == 0 ? LeadCounts : 1))))
        .OrderByDescending(static way => way.Worth).Select(static way => way.Step).FirstOrDefault();

    /// <summary>With it one may win what one has just lost.</summary>
    internal static bool TurnsDefeat(Kind kind, HeroData hero) => WorthOf(kind, hero) >= Turns;

    /// <summary>What a step does for the hero in fights; nothing where that can't be told in a line.</summary>
    internal static string Tell(Kind kind, HeroData hero) => GainOf(kind, hero).Tell(hero);

    /// <summary>Opens the page of a step once the player is back in town.</summary>
    internal static void GoFromTown(Kind kind, HeroData hero)
    {
        if (Game.Instance.Alive() is { } game)
            game.StartRoutine(GoLater(kind, hero));
    }

    private static IEnumerator GoLater(Kind kind, HeroData hero)
    {
        for (var left = UntilHome; left > 0 && !(GameLibrary.IsMajorScene() && UI_Setting.GetInstance() is not null); left -= LookPeriod)
            yield return Wait.RealSeconds(LookPeriod);
        if (GameLibrary.IsMajorScene())
            Go(kind, hero);
    }

    private static FightGain GainOf(Kind kind, HeroData hero) => kind switch
    {
        Kind.Wear => GearFinds.Look().Find(find => find.Hero.id == hero.id) is { } find ? GearFinds.InFights(find.Piece.Node, find.Hero) : default,
        Kind.Grade => FightGain.OfGrade(hero),
        Kind.Strengthen => IntensifyModel.GainOf(hero),
        Kind.Level => FightGain.OfLevel(hero),
        Kind.Star => FightGain.OfStar(hero),
        _ => default,
    };

    /// <summary>What lies in the bag costs nothing.</summary>
    private static float WorthOf(Kind kind, HeroData hero) => kind switch
    {
        Kind.Wear => float.MaxValue / LeadCounts,
        _ => GainOf(kind, hero) is var gain ? gain.Harder + gain.Longer : 0,
    };

    /// <summary>The whole team grows where the player stands, step by step, as long as there is something for it. False when there is nothing.</summary>
    /// <param name="done">The heroes are as strong as they have become.</param>
    public static bool TakeAll(Action done)
    {
        if (FindAtOnce().Hero == null || Game.Instance.Alive() is not { } game)
            return false;
        game.StartRoutine(Take(done));
        return true;
    }

    /// <summary>Kind by kind, as <see cref="TeamGrowth"/> reckons it: who has a higher level can strengthen more.</summary>
    private static IEnumerator Take(Action done)
    {
        var vain = new HashSet<(Kind, long)>(); // a step that brings nothing keeps nobody from the others
        for (var steps = MostAtOnce; steps > 0 && Next() is (var kind, { } hero); steps--)
        {
            var before = PowerOf(hero);
            MessageController.IsBeside = true;
            Do(kind, hero);
            MessageController.IsBeside = false;
            AudioController.Instance.PlayUISound(kind == Kind.Wear ? "equip" : "forge", false, true);
            for (var left = Answer; left > 0 && PowerOf(hero) == before; left -= Beat)
                yield return Wait.RealSeconds(Beat);
            if (PowerOf(hero) == before)
                vain.Add((kind, hero.id));
        }

        // After levels and grades the server only tells on request what heroes can do now.
        foreach (var hero in Team.ToArray())
        {
            MessageController.Instance.Send(MessageID.common_query_hero_attrib_req, new JsonMap { ["arg1"] = hero.id }, C2SMessageType.Active);
            yield return Wait.RealSeconds(Beat);
        }

        done();

        (Kind Kind, HeroData? Hero) Next() => AtOnce.SelectMany(kind => Team.Where(hero => !vain.Contains((kind, hero.id)) && CanDo(kind, hero)).Select(hero => (kind, (HeroData?)hero))).FirstOrDefault();
    }

    private static void Do(Kind kind, HeroData hero)
    {
        switch (kind)
        {
            case Kind.Wear:
                GearFinds.Look().FindAll(find => find.Hero.id == hero.id).ForEach(GearFinds.Wear);
                break;
            case Kind.Grade:
                ClientSendDataMgr.GetSingle().GetHeroSend().SendBreakThrough(hero.id, []);
                break;
            case Kind.Strengthen:
                IntensifyModel.StrengthenAll(hero);
                break;
            case Kind.Level:
                HeroUpgrade.Feed(hero);
                break;
        }
    }

    /// <summary>Leads to a way of growing, for the first of the team who can go it.</summary>
    public static void Go(Kind kind) => Go(kind, Team.FirstOrDefault(hero => CanDo(kind, hero)));

    /// <param name="kind">The way.</param>
    /// <param name="hero">Who goes it.</param>
    /// <param name="comesBack">Once it is done, the page that led here comes back by itself.</param>
    public static void Go(Kind kind, HeroData? hero, bool comesBack = false)
    {
        if (kind is Kind.Wear or Kind.Strengthen)
            CityWays.Open(UIPanelID.EquipSystemModel, GearTab, kind == Kind.Wear ? WearView : StrengthenView);
        else if (hero == null)
            UI_HeroDetaill.OpenLead(TabOf(kind));
        else
            OpenPage(kind, hero);
        if (hero == null || Game.Instance.Alive() is not { } game)
            return;
        game.StartRoutine(Lead(kind, hero, isShown: !comesBack));
        if (comesBack && UI_Setting.IsQuiet)
            game.StartRoutine(ComeBack(kind, hero));
    }

    /// <summary>Opens a hero's page where they can grow. Who came by themselves stays there as long as they like.</summary>
    internal static void OpenPage(Kind kind, HeroData hero) => CityWays.Open(UIPanelID.UIHeroDetail, TabOf(kind), HeroType.All, hero);

    /// <summary>Opens the gear of whoever leads, where it is strengthened.</summary>
    public static void OpenGear()
    {
        CityWays.Open(UIPanelID.EquipSystemModel, GearTab, StrengthenView);
        if (Team.FirstOrDefault() is { } lead && Game.Instance.Alive() is { } game)
            game.StartRoutine(Lead(Kind.None, lead, isShown: false));
    }

    /// <summary>Lays the hand on something, as long as the town is quiet.</summary>
    /// <param name="place">Where the words stand from there; by the hero when <paramref name="isOnPage"/>.</param>
    public static void Point(SceneObject button, string words, bool isOnPage = false)
    {
        if (!UI_Setting.IsQuiet || SublineTaskManager.Instance.isSublineGuide || UIMallScreenMask.instance.Alive() != null)
            return;
        var (aside, above) = (0, Above);
        if (isOnPage && UiRoot.Current.Alive() is { } root && ScreenSpace.ToLocal(ScreenSpace.FromWorld(button.Position), root.Object) is var at)
            (aside, above) = (ByHero - (int)at.X, AtFeet - (int)at.Y);
        SublineTaskManager.Point(new SublineGuideStepNode { guide_content = TI18N.GetLang(words), orientations = 1, touchSize = 1, deviation = [aside, above] }, button, 0);
    }

    private static int TabOf(Kind kind) => kind switch { Kind.Grade => GradeTab, Kind.Star => StarTab, _ => LevelTab };

    private static bool CanDo(Kind kind, HeroData hero) => kind switch
    {
        Kind.Grade => HeroNews.Of(hero).Grade,
        Kind.Strengthen => IntensifyModel.HasNews(hero),
        Kind.Wear => GameRedDot.RedDotMgr is { IsSetUp: true } badges && badges.GetValue(GameRedDot.KeyOf(RedDotEnum.Red_Equip_FormationHeros_Format, hero.id)) > 0
            && GearFinds.Look().Exists(find => find.Hero.id == hero.id),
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

    /// <summary>Waits for the page, turns it to the hero, and points at the button, unless a hand has led there already.</summary>
    private static IEnumerator Lead(Kind kind, HeroData hero, bool isShown)
    {
        var isGear = kind is Kind.Wear or Kind.Strengthen or Kind.None;
        for (var left = Patience; left > 0; left -= LookPeriod)
        {
            yield return Wait.Seconds(LookPeriod);
            if (isGear && EquipModel.instance.Alive()?.Choose(hero.id) != true)
                continue;
            if (!isShown)
                break;
            if (World.Find(ButtonOf(kind)) is not { ActiveInTree: true })
                continue;
            yield return Wait.Seconds(Settled);
            if (World.Find(ButtonOf(kind)) is { ActiveInTree: true } button)
                Point(button, "HelpsMostNow", isOnPage: true);
            break;
        }
    }

    /// <summary>Leaves the page after the deed, unless the player has found something else to do there.</summary>
    private static IEnumerator ComeBack(Kind kind, HeroData hero)
    {
        var (before, rests) = (PowerOf(hero), 0f);
        for (var left = Patience; left > 0 && !IsOpen(); left -= LookPeriod)
            yield return Wait.Seconds(LookPeriod);
        for (var left = UntilDone; left > 0 && rests < Admired; left -= LookPeriod)
        {
            yield return Wait.Seconds(LookPeriod);
            if (!IsOpen())
                yield break;
            rests = PowerOf(hero) > before && TouchRouter.Touch.Pressed == null ? rests + LookPeriod : 0;
        }

        for (var steps = 3; steps > 0 && rests >= Admired && IsOpen(); steps--)
        {
            PanelKeys.GoBack();
            yield return Wait.Seconds(Settled);
        }

        bool IsOpen() => World.Find(ButtonOf(kind)) is not null;
    }

    private static float PowerOf(HeroData hero) => playerData.GetInstance().GetHeroDataByID(hero.id)?.fc ?? 0;
}
