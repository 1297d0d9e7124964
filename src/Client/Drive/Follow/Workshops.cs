/*
 * Works through the rune pages and then the pet pages by tapping buttons, and reads the game's own
 * models to decide what is worth a tap. Visit enters either place only if its red dot is there,
 * and goes home after each, since both are entered from the town. Runes are carved, then bought,
 * then put in; pets are hatched, then gathered, then raised. The steps share no fields: each one
 * opens its own tab and reads the current state anew, so one whose tab can't be tapped just
 * returns.
 */
using Harbour.Engine;
using Harbour.Game;

namespace Harbour.Client;

/// <summary>Runes and pets: goes there when a red point shines on their buttons, and on through the pages that have one.</summary>
internal sealed class Workshops(Driver driver, Follower follower) : Errand(driver, follower)
{
    private const string Runes = "Ways/InscriptionBtn", Pets = "Ways/PetIcon";
    private const string RunePage = "InscriptionPanle/CheckBoxs/", Carving = "InscriptionLottery/", Shelf = "InscriptionBagPanle/", Counter = "InscriptionBuyPanle/";
    private const string PetPage = "UIPetPanel/CheckBoxs/", Yard = "UIPetPanel/PetPanel/", Training = "UIPetUpStar/", Nest = "UIPetPanel/PetSummonPanel/";

    /// <summary>Runes are carved for gold that lies about.</summary>
    private const int GoldPerCarving = 8;

    private const int Levels = 5, MostPets = 4, MostTrainings = 12, Foods = 3, RuneLevel = 10_000, FirstRune = 108_000_100;

    /// <summary>Where a rune of each colour lies: its tab, and its place there.</summary>
    private static readonly (int Tab, int Place)[] Places = [(1, 0), (2, 0), (3, 0), (1, 1)];

    private static List<InscriptionData> Sites => InscriptionModel.Instance.m_InscriptionDataList;

    public void Visit()
    {
        if (Shines(Runes) && Tap(Runes))
        {
            Driver.Pass(1);
            Carve();
            BuyRunes();
            PutRunesIn();
            Follower.GoHome();
        }

        if (Shines(Pets) && Tap(Pets))
        {
            Driver.Pass(2);
            Hatch();
            Gather();
            Raise();
            Follower.GoHome();
        }
    }

    /// <summary>
    /// Besides guarding the tabs, this is asked again on each turn of the loops in Gather and
    /// Raise, which end once the dot is gone.
    /// </summary>
    private static bool Shines(string button) => Driver.Find(button + "/RedDot") is not null;

    private void Carve()
    {
        if (!Tap(RunePage + "Lottery"))
            return;
        Driver.Pass(1);
        if (Driver.Read(Carving + "TimeTxt").Contains("Free", StringComparison.Ordinal))
            Carve("DiamondLeftBtn");
        // The price is read from the page before each carving, and a label that is no number ends
        // the loop. At a price of 100, carving goes on only while there is at least 800 gold.
        while (long.TryParse(Driver.Read(Carving + "RightGoleTxt"), out var price) && Player.baginfo.gold >= GoldPerCarving * price && Carve("GoldRightBtn"))
            Driver.Pass(ReadingSeconds);
    }

    /// <summary>
    /// True only if the result page was confirmed too, so the loop above stops when a carving
    /// doesn't come to its end.
    /// </summary>
    private bool Carve(string button)
    {
        if (!Tap(Carving + button, 2))
            return false;
        Driver.Pass(6);
        return Tap("UIWargrooveResult/OKBtn", 20);
    }

    /// <summary>An empty site gets whatever there is dust for; one that has a rune is worth the best.</summary>
    private void BuyRunes()
    {
        if (!Tap(RunePage + "Assemble"))
            return;
        Driver.Pass(1);
        // A negative Id drops the site, 0 means empty, and above 0 it holds a rune. Empty sites
        // come first, then the lowest levels; the array keeps that order while runes are bought.
        var sites = Sites.Where(static site => site.Id >= 0).OrderBy(static site => site.Id > 0 ? site.Level : 0).ToArray();
        if (!Tap(RunePage + "Bag"))
            return;
        Driver.Pass(1);
        foreach (var (index, site) in sites.Index())
        {
            // Dust is read again for each site, and empty counts this site and those after it, so
            // that the first doesn't use up what the others need.
            var (empty, dust) = (sites.Skip(index).Count(static other => other.Id == 0), Player.baginfo.rnmk);
            // The highest level that all remaining empty sites could afford, or 0 if there is
            // none. With 3 empty sites, 900 dust and prices of 100, 300 and 500, level 2 is
            // chosen, as 3 * 300 just fits. For filled sites empty is 0, and Max makes it count as
            // one.
            var level = Enumerable.Range(1, Levels).LastOrDefault(level => PriceOf(level) is > 0 and var price && price * Math.Max(1, empty) <= dust);
            // A filled site is only worth the top level, and only if it doesn't have that already.
            if (level == 0 || (site.Id > 0 && (level < Levels || site.Level == Levels)))
                continue;
            // Colours count from 1 and the table from 0: colour 4 gives tab 1, place 1.
            var (tab, place) = Places[site.Colour - 1];
            if (!Tap($"{Shelf}InscriptionLevel/{level - 1}") || !Tap($"{Shelf}CheckBoxs/{tab}") || !Tap($"{Shelf}Scroll View/Grid/{place}"))
                break;
            Tap(Counter + "BuyBtn");
            Driver.Pass(1);
            Tap(Counter + "BackBtn");
        }
    }

    /// <summary>
    /// Level 3 looks up 108_030_100. An id that isn't found costs 0, which the caller takes as not
    /// for sale.
    /// </summary>
    private static int PriceOf(int level) => InscriptionModel.Instance.GetInscriptionDataByID(FirstRune + level * RuneLevel)?.Cprice ?? 0;

    /// <summary>All come out, and the best go in.</summary>
    private void PutRunesIn()
    {
        if (!Shines(RunePage + "Assemble") || !Tap(RunePage + "Assemble"))
            return;
        Driver.Pass(1);
        if (Sites.Exists(static site => site.Id > 0) && Tap("InscriptionAllAttribute/OnekeyRemove"))
            Agree();
        // The indices are copied first because the list changes as runes go in. They count from 1,
        // hence the check of Sites[site - 1], which passes over a site filled in the meantime.
        foreach (var site in Sites.Where(static site => site.Id == 0).Select(static site => site.Index).ToArray())
        {
            // The page goes on to the next site by itself.
            if (Sites[site - 1].Id == 0 && Tap($"InscriptionAssemblePanel/Inscription/{site}"))
                Tap("InscriptionAttributeBag/Scroll View/Grid/0", 3);
            Driver.Pass(ReadingSeconds);
        }

        Console.WriteLine($"       runes: {string.Join(' ', Sites.Where(static site => site.Id > 0).Select(static site => site.Level))}");
    }

    private void Hatch()
    {
        if (!Shines(PetPage + "2") || !Tap(PetPage + "2"))
            return;
        Driver.Pass(1);
        // Each button is pressed at most once a visit, and only while its own red point is there.
        foreach (var (point, button) in new[] { ("RedPointOnCoinBuy", "GoldOneBuyBtn"), ("RedPointOnDiamondBuy", "DiamondOneBuyBtn") })
        {
            if (Driver.Find(Nest + point) is null || !Tap(Nest + button))
                continue;
            Driver.Pass(4);
            Tap("UISummonResult/OKBtn", 20);
        }
    }

    /// <summary>Whoever is free comes along while there is room.</summary>
    private void Gather()
    {
        if (!Shines(PetPage + "1") || !Tap(PetPage + "1"))
            return;
        Driver.Pass(1);
        for (var pet = 0; pet < PetModel.Instance.petInfos.Count && Shines(PetPage + "1"); pet++)
        {
            // The rows are fetched anew on each turn, and pet counts only the active ones. A
            // missing row, or a pet that is perched already, is passed over.
            var row = Driver.Find("UIPetPanel/SetBattlePanel/Drawer/ScrollView/Grid")?.Children.Where(static row => row.Active).ElementAtOrDefault(pet);
            if (row?.GetComponent<PetBattleItemView>() is { petInfo.isPerch: false })
                Tap(row);
            Driver.Pass(1);
        }
    }

    private void Raise()
    {
        if (!Shines(PetPage + "0") || !Tap(PetPage + "0"))
            return;
        Driver.Pass(1);
        for (var pet = 0; pet < MostPets && Shines(PetPage + "0"); pet++)
        {
            if (Driver.Find(Yard + "List/ScrollView/Grid")?.Children.Where(static row => row.Active).ElementAtOrDefault(pet) is not { } row || !Tap(row))
                break;
            Driver.Pass(1);
            // If the first food button can't be touched, the folder is opened before feeding.
            if (Driver.FreePoint(Yard + "Folder1Btn") is null)
                Tap(Yard + "FolderBtn");
            Driver.Pass(1);
            for (var food = 1; food <= Foods; food++)
            {
                // A label of 0 means that there is none of this food, so its button is left alone.
                if (Driver.Read($"{Yard}Folder{food}Btn/Label") is not "0" && Tap($"{Yard}Folder{food}Btn"))
                    Tap("UIPetEatPanel/SureBtn");
                Driver.Pass(1);
            }

            Train();
        }

        Console.WriteLine($"       pets: {string.Join(", ", PetModel.Instance.petInfos.Where(static pet => pet.isPerch).Select(static pet => $"{pet.Name} {pet.lv} with {pet.star} stars"))}");
    }

    private void Train()
    {
        if (!Tap(Yard + "UpBtn"))
            return;
        Driver.Pass(1);
        for (var times = 0; times < MostTrainings; times++)
        {
            // A star comes before training: once that button takes the tap, this pet is done.
            // Otherwise a training counts only with its result retained, and the first tap that
            // fails ends the loop.
            if (Tap(Training + "UpStarBtn", 1))
            {
                Driver.Pass(1);
                Tap("UIPetUpStariPromote/MaskBg");
                return;
            }

            if (!Tap(Training + "TrainBtn", 1) || !Tap(Training + "RetainBtn", 3))
                break;
            Driver.Pass(ReadingSeconds);
        }

        Tap(Training + "CloseBtn");
        Driver.Pass(1);
    }
}
