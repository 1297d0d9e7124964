/*
 * Spends the waiting time of an account by tapping through the game's own pages. Do picks the
 * work: at a new level or day, or after a defeat, it runs the hero, gear and lottery rounds;
 * otherwise it collects task rewards, and failing that spends energy on the map. Nearly everything
 * goes through Tap, which waits for a button, clears pop-ups and follows the guiding hand on the
 * way, and answers false instead of throwing, so a missing button just ends a step. The rounds
 * expect to start in the city, which is why Do sends the follower home after each.
 */
using Harbour.Engine;
using Harbour.Game;

namespace Harbour.Client;

/// <summary>
/// What a player does while the story waits for a higher level, or after a defeat: looks after heroes and gear, does the day's tasks, and
/// spends energy on whatever level is open.
/// </summary>
internal sealed class Chores(Driver driver, Follower follower)
{
    /// <summary>
    /// Tap waits LookPeriod before each look, so its five default looks give a button about 1.5 s
    /// to come.
    /// </summary>
    private const float LookPeriod = 0.3f, ReadingSeconds = 0.6f;
    /// <summary>
    /// These bound the loops below, so that a button which stays tappable can't hold a round
    /// forever.
    /// </summary>
    private const int Looks = 5, Team = 5, Places = 6;

    /// <summary>The energy that a level of the story takes.</summary>
    public const int CheapestLevel = 6;

    /// <summary>
    /// Paths as Driver.Find reads them: the first name may be anywhere in the scene, each further
    /// one is a child of the one before.
    /// </summary>
    private const string Heroes = "UISetting/HeroBtn", Gear = "UISetting/EquipBtn", Tasks = "TopRightGrid/TaskBtn", Bell = "TopRightGrid/AltarBtn";
    private const string Broth = "HeroUpgrade/ScrollView/MultList/0/Icon";
    private const string Map = "CenterRightGrid/EctypeBtn", Frame = "MapContainer/Frame/";
    /// <summary>
    /// Ten sweeps at 6 energy make 60: with 59 the plain sweep button is pressed, with 60 the other
    /// one.
    /// </summary>
    private const int FirstChapter = 100, SweepsAtOnce = 10;

    /// <summary>What one closes: it says that something is missing.</summary>
    private static readonly string[] Interrupting = ["HintBox/CancelBtn", "UIGoodsGetWayPanel/Window/CloseBtn", "UIPromptBox/EnsureBtn"];

    /// <summary>The account's level and the day when heroes were looked after last: either brings something new.</summary>
    private (long Level, int Day) lookedAfter;

    private static playerData Player => playerData.GetInstance();

    /// <summary>Does one of them, from the city with nothing open. False when nothing is left for today.</summary>
    public bool Do(bool isAfterDefeat)
    {
        // The day is counted in UTC. The field starts at (0, 0) and no day of the year is 0, so
        // the first call finds something new.
        var now = (Player.selfData.level, Time.UtcNow.DayOfYear);
        if (now != lookedAfter || isAfterDefeat)
        {
            // A defeat alone brings the rounds again, but doesn't give the follower new heart.
            if (now != lookedAfter)
                follower.TakeHeart();
            // Noted before the rounds run: one that gets nowhere isn't tried again at this level
            // and day, unless a defeat asks for it.
            lookedAfter = now;
            Console.WriteLine($"       looks after heroes of level {Player.selfData.level}");
            foreach (var chore in new[] { LookAfterHeroes, LookAfterGear, Ring })
            {
                chore();
                follower.GoHome();
            }

            return true;
        }

        // Stops at the first that works: when rewards were taken, energy waits for the next call.
        // Below 6 energy the map isn't even opened.
        return TakeDaysRewards() || (Player.baginfo.strength >= CheapestLevel && SpendEnergy());
    }

    private void LookAfterHeroes()
    {
        if (!OpenHeroes())
            return;
        // Looks for the first card with an active call button afresh each round, because the page
        // is left and opened again after a call. If it doesn't reopen there are no cards, and both
        // loops end.
        for (var calls = 0; calls < Team && Cards().Select(static card => card.Find("SummonBtn")).FirstOrDefault(static call => call is { Active: true }) is { } call
            && Driver.FreePoint(call) is { } point; calls++)
        {
            Console.WriteLine($"       calls {call.Parent!.Find("NameLabel")!.GetComponent<Label>()!.Text}");
            driver.Touch(point);
            driver.Pass(2);
            follower.GoHome();
            OpenHeroes();
        }

        for (var i = 0; i < Team; i++)
        {
            // Counts only cards whose "Suo" exists and is inactive; a card without one is left
            // out. The list is read anew for each i, as the detail page has been opened and closed
            // in between.
            if (Cards().Where(static card => card.Find("Suo") is { Active: false }).ElementAtOrDefault(i) is not { } card || Driver.FreePoint(card) is not { } point)
                break;
            driver.Touch(point);
            Tap("UIHeroDetail/DetailsTab/1");
            // Looking with Find first spares the 1.5 s that Tap would wait for a bowl that isn't
            // there.
            for (var bowls = 0; bowls < Places && Driver.Find(Broth) is not null && Tap(Broth); bowls++)
                Tap("UIUseExpVialPanel/SureBtn");
            Tap("HeroUpgrade/OneBtnUpgrade");
            Tap("UIHeroDetail/DetailsTab/2");
            Tap("HeroBreak/RisingStarBtn");
            Leave("UIHeroAttrriPromote/MaskBg", 4);
            for (var skill = 0; skill < 4; skill++)
                Tap($"HeroBreak/NewPanel/SendList/MultList/{skill}/Unlock/Add");
            Tap("UIHeroDetail/DetailsTab/4");
            // Goes on as long as the button can be tapped and each tap brings up a page to close;
            // without that page nothing was promoted, and another tap would only repeat it.
            while (Tap("HeroThrough/BreakThroughBtn"))
            {
                driver.Pass(ReadingSeconds);
                if (!Tap("UIHeroAttrriPromote/MaskBg"))
                    break;
            }

            // LookFor has left the hero's page when it says true, so there is no back button to
            // press: go home and open the list again for the next hero.
            if (Player.baginfo.strength >= CheapestLevel && LookFor($"{i}"))
            {
                follower.GoHome();
                OpenHeroes();
                continue;
            }

            Leave("UIHeroDetail/BackBtn", 10);
        }

        Leave("UIHeroList/BackBtn", 10);
    }

    /// <summary>
    /// Tells whether the button was tapped, not whether the list has come; the second that passes
    /// gives it time to.
    /// </summary>
    private bool OpenHeroes()
    {
        var isOpen = Tap(Heroes);
        driver.Pass(1);
        return isOpen;
    }

    /// <summary>
    /// Empty when the list isn't open, so callers need no check of their own.
    /// </summary>
    private static IEnumerable<SceneObject> Cards() => Driver.Find("UIHeroList/HeroListScrollView/Grid")?.Children.Where(static card => card.Active) ?? [];

    /// <summary>What a promotion lacks comes from levels that were won before.</summary>
    private bool LookFor(string who)
    {
        // The first of four materials whose add button can be touched; none means that nothing is
        // lacking, or nothing can be fetched.
        var missing = Enumerable.Range(0, 4).Select(static place => $"HeroThrough/Materials/{place}/materialAdd").FirstOrDefault(static path => Driver.FreePoint(path) is not null);
        if (missing is null || !Tap(missing))
            return false;
        driver.Pass(1);
        for (var place = 0; place < Places; place++)
        {
            var way = $"UIGoodsGetWayPanel/Window/ScrollView/MultList/{place}/";
            // Find sees active objects only, so a way is skipped when its IsOpen or BossIcon is
            // showing, or when its button can't be touched.
            if (Driver.Find(way + "IsOpen") is not null || Driver.Find(way + "BossIcon") is not null || Driver.FreePoint(way + "Btn") is not { } go)
                continue;
            // Touched directly, because Tap would first press this panel's own close button, which
            // is among the Interrupting ones.
            driver.Touch(go);
            driver.Pass(2);
            var before = Player.baginfo.strength;
            // True even without a sweep: the page has changed by now, and the caller has to find
            // its way back.
            if (!Tap(before < SweepsAtOnce * CheapestLevel ? "SceneEntry/BtnCleanout" : "SceneEntry/BtnCleanout5"))
                return true;
            driver.Pass(5);
            Tap("UIRaids/BackBtn");
            Tap("SceneEntry/BackBtn");
            Console.WriteLine($"       hero {who} lacks a material: sweeps {GameLibrary.dungeonId} for {before - Player.baginfo.strength} energy");
            return true;
        }

        // The panel of ways may still be open here; the caller's next Tap closes it as an
        // interruption.
        return false;
    }

    private void LookAfterGear()
    {
        if (!Tap(Gear))
            return;
        for (var hero = 0; hero < Team; hero++)
        {
            // The first hero is taken as the page shows it. For the others the list is unfolded,
            // the hero chosen and the list folded again; the first who can't be reached ends the
            // round.
            if (hero > 0 && !(Tap("EquipModel/HeroListArrowsUpBtn") && Tap($"EquipModel/Herolist/Scroll View/Wrap/{hero}") && Tap("EquipModel/HeroListArrowsUpBtn")))
                break;
            Tap("EquipModel/CheckBoxs/Wear");
            for (var place = 0; place < Places && Tap("EquipModel/ReloadingModel/RecommendEquip/PutOnEquip"); place++)
                driver.Pass(ReadingSeconds);
            Tap("EquipModel/CheckBoxs/Upgrade");
            // Up to 30 presses for each hero, ending early once the button can't be touched any
            // more.
            for (var place = 0; place < 5 * Places && Tap("EquipModel/IntensifyModel/IntensifyOnceBtn"); place++)
                driver.Pass(ReadingSeconds);
        }

        Leave("EquipSystemModel/BackBtn", 10);
    }

    /// <summary>The day's free calls.</summary>
    private void Ring()
    {
        if (!Tap(Bell))
            return;
        foreach (var bell in new[] { "GoldLottery", "DiamondLottery" })
        {
            // Labels are read before anything is tapped, so a bell that doesn't say "Free" is
            // passed over.
            if (!Driver.Read($"UILottery/{bell}").Contains("Free", StringComparison.Ordinal) || !Tap($"UILottery/{bell}/LeftBtn"))
                continue;
            Leave("UILottryHeroEffect/SpriteBtn", 6);
            Leave("UIResultLottery/OKBtn", 10);
        }

        Leave("UILottery/BackBtn", 10);
    }

    /// <summary>Takes what the day's tasks give.</summary>
    private bool TakeDaysRewards()
    {
        // A missing dot makes the negation null, and ?? turns that into true: no dot, nothing to
        // take.
        if (!Driver.Find(Tasks + "/RedDot")?.Active ?? true)
            return false;
        if (!Tap(Tasks))
            return false;
        driver.Pass(2);
        var taken = 0;
        // Searches the rows again after each touch, and ends when no row has an active button or
        // the first such one can't be touched.
        while (Driver.Find("UIActivities")?.GetComponentsBelow<UIActivityDailyItem>().FirstOrDefault(static row => row.getBtn.IsActiveAndEnabled) is { } done
            && Driver.FreePoint(done.getBtn.Object) is { } point)
        {
            driver.Touch(point);
            driver.Pass(1);
            taken++;
        }

        foreach (var (box, glow) in new[] { ("BoxOneBtn", "Glow1"), ("BoxTwoBtn", "Glow2"), ("BoxThreeBtn", "Glow3"), ("BoxFourBtn", "Glow4") })
        {
            // A box is tapped only while its glow is active. What is counted is taps that landed,
            // not goods received.
            if (Driver.Find("UIActivities/LivenessView/" + glow) is not null && Tap("UIActivities/LivenessView/" + box))
                taken++;
        }

        Console.WriteLine($"       the day's tasks gave {taken} rewards");
        Leave("UIActivities/BackBtn", 10);
        // False lets Do go on to spend energy in the same call.
        return taken > 0;
    }

    /// <summary>The story's next level, else the first elite one, else what was won before, without a fight.</summary>
    private bool SpendEnergy()
    {
        if (!Tap(Map))
        {
            Console.WriteLine("       can't reach the map");
            return false;
        }

        driver.Pass(2);
        // A touched level counts as done: the fight itself isn't begun here.
        if (Ringed())
            return true;
        if (Tap(Frame + "BtnElite"))
        {
            // Pages back until the chapter is no longer above 100, so that the search for an elite
            // level starts from the low end.
            while (UIMapContainer.instance is { Page: 2, Chapter: > FirstChapter } && Tap(Frame + "BtnPrev"))
                driver.Pass(ReadingSeconds);
            while (UIMapContainer.instance is { Page: 2 } page)
            {
                if (Ringed())
                    return true;
                if (!Tap(Frame + "BtnNext") || page.Chapter == UIMapContainer.instance.Chapter)
                    break;
            }

            Tap("UIPromptBox/EnsureBtn");
        }

        Tap(Frame + "BtnNormal");
        driver.Pass(ReadingSeconds);
        var before = Player.baginfo.strength;
        // The last level shown whose stars all carry the sprite "Star1".
        if (Levels().LastOrDefault(static level => level.Stars.All(static star => star.SpriteName == "Star1")) is { } won && Driver.FreePoint(won.Object) is { } point)
        {
            driver.Touch(point);
            Tap(before < SweepsAtOnce * CheapestLevel ? "SceneEntry/BtnCleanout" : "SceneEntry/BtnCleanout5");
            Tap("UIPopUp/EnsureBtn");
            driver.Pass(5);
        }

        Tap("UIRaids/BackBtn");
        Tap("SceneEntry/BackBtn");
        Console.WriteLine($"       sweeps for {before - Player.baginfo.strength} energy");
        // Judged by the energy itself: if no sweep took any, the answer is false, and Do reports
        // that nothing is left.
        return Player.baginfo.strength < before;
    }

    private bool Ringed()
    {
        driver.Pass(1);
        // Only the first level with an active child under its EffectTarget is considered. If the
        // follower is tired of it or it can't be touched, no other is tried.
        if (Levels().FirstOrDefault(level => level.LevelIcon.Object.Find("EffectTarget")?.Children.Any(static ring => ring.Active) ?? false) is not { } next
            || follower.IsTiredOf(next.JYLabel.Text) || Driver.FreePoint(next.Object) is not { } point)
            return false;
        Console.WriteLine($"       tries {next.JYLabel.Text}");
        driver.Touch(point);
        return true;
    }

    private static IEnumerable<SceneButton> Levels() => Driver.Find("UILevel/MapContainer")?.GetComponentsBelow<SceneButton>().Where(static level => level.IsActiveAndEnabled) ?? [];

    /// <summary>Taps something, unless it doesn't come or can't be reached.</summary>
    private bool Tap(string path, int looks = Looks)
    {
        for (; looks > 0; looks--)
        {
            driver.Pass(LookPeriod);
            foreach (var what in Interrupting)
            {
                // Each look closes what is in the way before it tries the path, so a freed button
                // can be tapped in the same look.
                if (Driver.FreePoint(what) is not { } no)
                    continue;
                driver.Touch(no);
                driver.Pass(ReadingSeconds);
            }

            if (Follower.Hand() is { } hand)
            {
                driver.Touch(hand.Point);
                driver.Pass(ReadingSeconds);
                // Makes up for the loop's own step: with 5 looks left it goes to 6 and back to 5,
                // so following the hand uses up no patience.
                looks++;
                continue;
            }

            if (Driver.FreePoint(path) is not { } point)
                continue;
            driver.Touch(point);
            return true;
        }

        return false;
    }

    /// <summary>Closes a page, whatever it still shows.</summary>
    private void Leave(string path, int looks)
    {
        // Gives the page time to settle. Ten looks then wait about 3 s more, and a button that
        // never comes is passed over in silence.
        driver.Pass(ReadingSeconds);
        Tap(path, looks);
    }
}
