using Harbour.Engine;
using Harbour.Game;

namespace Harbour.Client;

/// <summary>
/// What a player does while the story waits for a higher level, or after a defeat: looks after heroes and gear, does the day's tasks, and
/// spends energy on whatever level is open.
/// </summary>
internal sealed partial class Chores : Errand
{
    private const int Places = 6, MostWays = 3, MostCalls = 5, Rows = 8, StrengthenAll = 82, Favourites = 3;

    private const string Heroes = "Ways/HeroBtn", Gear = "Ways/EquipBtn";
    private const string Better = "EquipModel/ReloadingModel/RecommendEquip", Broth = "HeroUpgrade/ScrollView/MultList/0/Icon";

    private bool followsDots;
    private readonly Presents presents;
    private readonly Outings outings;
    private readonly Spending spending;
    private readonly Guild guild;
    private readonly Bounties bounties;
    private readonly Workshops workshops;
    private readonly SideTasks sideTasks;

    /// <summary>The account's level and the day when heroes were looked after last: either brings something new.</summary>
    private (long Level, int Day) lookedAfter;

    private bool hasTakenLeave, hasLookedAgain;

    /// <summary>Heroes whose materials no level has today.</summary>
    private readonly HashSet<long> inVain = [];

    public Chores(Driver driver, Follower follower) : base(driver, follower)
    {
        (presents, spending, sideTasks) = (new Presents(driver, follower), new Spending(driver, follower), new SideTasks(driver, follower));
        (outings, guild, bounties, workshops) = (new Outings(driver, follower, presents), new Guild(driver, follower), new Bounties(driver, follower), new Workshops(driver, follower));
    }

    /// <summary>Does one of them, from the city with nothing open. False when nothing is left for today.</summary>
    public bool Do(bool isAfterDefeat)
    {
        if (!GameLibrary.IsMajorScene())
            return Tap("PanelBtns/Btn/Row/PauseBtn") && Tap("UIPause/QuitBattleBtn");
        var now = (Player.selfData.level, Time.UtcNow.DayOfYear);
        if (now != lookedAfter || isAfterDefeat)
        {
            Action[] chores = [LookAfterHeroes, LookAfterGear, sideTasks.Try];
            if (now != lookedAfter)
            {
                Follower.TakeHeart();
                inVain.Clear();
                sought.Clear();
                chores = [.. Daily, sideTasks.Try];
            }

            lookedAfter = now;
            (hasTakenLeave, hasLookedAgain) = (false, false);
            Console.WriteLine($"       looks after heroes of level {Player.selfData.level}");
            Do(chores);
            return true;
        }

        if (Player.baginfo.strength >= CheapestLevel && SpendEnergy())
            return true;

        // Meals, friends and lemonade bring new energy.
        if (!hasLookedAgain)
        {
            hasLookedAgain = true;
            presents.TakeAll();
            presents.OpenBag();
            return true;
        }

        if (spending.BuyEnergy() || bounties.Go() || outings.Go())
            return true;
        if (hasTakenLeave)
            return false;
        hasTakenLeave = true;
        presents.TakeAll();
        presents.OpenBag();
        return true;
    }

    /// <summary>What needs no fight.</summary>
    public void LookAfterAll()
    {
        followsDots = true;
        Do(Daily);
    }

    private Action[] Daily => [presents.TakeAll, presents.OpenBag, guild.Give, spending.Ring, spending.Buy, LookAfterHeroes, LookAfterGear, workshops.Visit];

    private void Do(IEnumerable<Action> chores)
    {
        foreach (var chore in chores)
        {
            chore();
            Follower.GoHome();
        }
    }

    private void LookAfterHeroes()
    {
        if (!OpenHeroes())
            return;
        for (var calls = 0; calls < MostCalls && Cards().Select(static card => card.Find("SummonBtn")).FirstOrDefault(static call => call is { Active: true }) is { } call
            && Driver.FreePoint(call) is { } point; calls++)
        {
            Console.WriteLine($"       calls {call.Parent!.Find("NameLabel")!.GetComponent<Label>()!.Text}");
            Driver.Touch(point);
            Driver.Pass(2);
            Follower.GoHome();
            OpenHeroes();
        }

        var favourites = Favourites;
        foreach (var hero in Follower.Best.Select(static hero => hero.id).ToArray())
        {
            if (!OpenHero(hero))
                continue;
            Tap("UIHeroDetail/DetailsTab/1");
            for (var bowls = 0; bowls < Places && Driver.Find(Broth) is not null && Tap(Broth); bowls++)
                Tap("UIUseExpVialPanel/SureBtn");
            if (!Tap("HeroUpgrade/OneBtnUpgrade") && followsDots)
                Tap("HeroUpgrade/BtnUpgrade"); // it stands alone for a single level
            Tap("UIHeroDetail/DetailsTab/2");
            Tap("HeroBreak/RisingStarBtn");
            Driver.Pass(ReadingSeconds);
            for (var skill = 0; skill < 4; skill++)
                Tap($"HeroBreak/NewPanel/SendList/MultList/{skill}/Unlock/Add", 2);
            Tap("UIHeroDetail/DetailsTab/4");
            for (var grade = 0; grade != GradeOf(hero);)
            {
                grade = GradeOf(hero);
                Tap("HeroThrough/BreakThroughBtn");
                Driver.Pass(2);
            }

            // Not every way there leads on: an elite level may have been swept often enough for today.
            for (var way = 0; way is >= 0 and < MostWays && Player.baginfo.strength >= CheapestLevel && !inVain.Contains(hero);)
            {
                way = LookFor(Player.GetHeroDataByID(hero)?.node?.name() ?? "", way);
                if (way >= MostWays)
                    inVain.Add(hero);
                Follower.GoHome();
                if (way > 0 && OpenHero(hero))
                    Tap("UIHeroDetail/DetailsTab/4");
            }

            // Those in front are worth a few tokens more.
            if (favourites-- > 0 && Player.baginfo.strength >= EliteLevel && OpenHero(hero) && Tap("UIHeroDetail/DetailsTab/2"))
                Fetch("HeroBreak/HeroIcon", $"{Player.GetHeroDataByID(hero)?.node?.name()} wants tokens", 0);
            Follower.GoHome();
        }

        // Gold that lies about is for those who stay at home.
        foreach (var hero in Player.herodataList.Where(static hero => HeroNews.CanGainStar(hero, HeroNews.FullPurse)).Take(Favourites).ToArray())
        {
            if (!OpenHero(hero.id) || !Tap("UIHeroDetail/DetailsTab/2") || !Tap("HeroBreak/RisingStarBtn"))
                break;
            Driver.Pass(ReadingSeconds);
            Console.WriteLine($"       {hero.node?.name()} has {Player.GetHeroDataByID(hero.id)?.star} stars");
            Follower.GoHome();
        }
    }

    /// <summary>Turns the pages of the heroes until that one's is open.</summary>
    private bool OpenHero(long id)
    {
        if (!OpenHeroes())
            return false;
        if (!IsWithHero && (Cards().FirstOrDefault(static card => card.Find("Suo") is { Active: false } && Driver.FreePoint(card) is not null) is not { } card || !Tap(card)))
            return false;
        Driver.Pass(ReadingSeconds);
        // Those who aren't here yet have a page, too.
        for (var pages = DatasManager.Instance.GetDatas<PB_Datas.HeroPbData>()?.Count ?? 0; pages > 0 && Global.selectHero?.id != id; pages--)
            Tap("UIHeroDetail/RightBtn");
        return Global.selectHero?.id == id;
    }

    private static int GradeOf(long hero) => Player.GetHeroDataByID(hero)?.grade ?? 0;

    /// <summary>A dot leads a newcomer straight to what it is about, past the cards.</summary>
    private static bool IsWithHero => Driver.Find("UIHeroDetail") is not null;

    private bool OpenHeroes()
    {
        if (IsWithHero || Cards().Any())
            return true;
        var isOpen = Tap(Heroes);
        Driver.Pass(1);
        return isOpen;
    }

    private static IEnumerable<SceneObject> Cards() => Driver.Find("UIHeroList/HeroListScrollView/Grid")?.Children.Where(static card => card.Active) ?? [];

    /// <summary>What a promotion lacks comes from levels that were won before. Gives the way to try next, or -1 when there is no need.</summary>
    private int LookFor(string who, int first)
    {
        var missing = Enumerable.Range(0, 4).Select(static place => $"HeroThrough/Materials/{place}/materialAdd").FirstOrDefault(static path => Driver.FreePoint(path) is not null);
        return missing is null ? -1 : Fetch(missing, $"{who} lacks a material", first);
    }

    /// <summary>Taps what is wanted, and sweeps the level to which one of the ways leads.</summary>
    private int Fetch(string wanted, string why, int first)
    {
        if (!Tap(wanted))
            return -1;
        Driver.Pass(1);
        for (var place = first; place < Places; place++)
        {
            var way = $"UIGoodsGetWayPanel/Window/ScrollView/MultList/{place}/";
            if (Driver.Find(way + "IsOpen") is not null || Driver.Find(way + "BossIcon") is not null || Driver.FreePoint(way + "Btn") is not { } go)
                continue;
            Driver.Touch(go);
            Driver.Pass(2);
            var spent = Sweep();
            Console.WriteLine($"       {why}: sweeps for {spent} energy");
            Tap("SceneEntry/BackBtn");
            return spent > 0 ? -1 : place + 1;
        }

        return -1;
    }

    private void LookAfterGear()
    {
        if (!Tap(Gear))
            return;
        var best = Follower.Best.Select(static hero => hero.id).ToArray();
        for (var row = 0; row < Rows; row++)
        {
            if (row > 0 && !(Tap("EquipModel/HeroListArrowsUpBtn") && Tap($"EquipModel/Herolist/Scroll View/Wrap/{row}") && Tap("EquipModel/HeroListArrowsUpBtn")))
                break;
            if (!best.Contains(Global.equipSelectHero?.id ?? 0))
                continue;
            Tap("EquipModel/CheckBoxs/Wear");
            for (var (place, before) = (0, ""); place < Places && Driver.Read(Better) is var better && better != before && Tap(Better + "/PutOnEquip", 3); place++, before = better)
                Driver.Pass(ReadingSeconds);
            Tap("EquipModel/CheckBoxs/Upgrade");
            if (FunctionOpenMng.GetInstance().GetFunctionOpen(StrengthenAll))
            {
                for (var (times, before) = (0, -1L); times < Places && before != Player.baginfo.gold; times++)
                {
                    before = Player.baginfo.gold;
                    Tap("EquipModel/IntensifyModel/IntensifyFiveBtn");
                    Driver.Pass(2);
                }

                continue;
            }

            for (var place = 0; place < 5 * Places && Tap("EquipModel/IntensifyModel/IntensifyOnceBtn"); place++)
                Driver.Pass(ReadingSeconds);
        }

        Leave("EquipSystemModel/BackBtn", 10);
    }
}
