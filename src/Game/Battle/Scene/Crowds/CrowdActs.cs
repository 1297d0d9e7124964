using System.Numerics;

namespace Harbour.Game;

/// <summary>Which waves have something in mind, and who of them takes part. Each level has one idea, which its guest then uses; in the Clockwood one wave does.</summary>
internal static class CrowdActs
{
    private const string Sailor = "gw_052", Barrel = "gw_042", Anchor = "gw_020", Figurehead = "gw_023", Crab = "gw_001", Umbrella = "gw_002", Gull = "gw_003", Driftwood = "gw_004", Ant = "gw_073", Oyster = "gw_021", Cuckoo = "gw_030", Mushroom = "gw_031", Fox = "gw_032";

    /// <summary>Those who take part with others of another look.</summary>
    private const string Chest = "gw_047 ", CoatStand = "gw_005 ";

    /// <summary>The same for those who want to get at the fire of a small camp.</summary>
    public static CrowdAct? OfCamp(int level, int wave, Vector3 fire) => (level, wave) switch
    {
        (115, 1) => new PassesItOn(fire),
        (115, 3) => new SticksInTheRoad(fire),
        (313, 2) => new PassesItOn(fire),
        _ => null,
    };

    /// <summary>While somebody steers these don't come: they would only be in the way of what the others are up to, or tell once more what the guest tells better.</summary>
    public static bool IsLeftOut(int level, int wave) => (level, wave) is (101, 2) or (201, 1) or (205, 2) or (209, 2) or (211, 1) or (215, 3) or (217, 1) or (219, 2);

    /// <param name="wave">From 1 on, as they stand in <c>level_ideas.txt</c>.</param>
    public static (CrowdAct Act, string Who)? Of(int level, int wave) => (level, wave) switch
    {
        (101, 1) => (new PlaysBall { GetsEven = Revenge.Charges }, Crab),
        (101, 3) => (new MakesAWall(), Crab + Gull),
        (103, 1 or 2) => (new FearsRain(holdsOn: wave == 2) { GetsEven = wave == 1 ? Revenge.Leaps : Revenge.None }, Umbrella),
        (105, 1) => (new CarriesAMelon(), Ant),
        (105, 2) => (new CarriesTheHero("bare_keeper") { GetsEven = Revenge.Heap }, Ant),
        (107, 1) => (new ChasesAChip { GetsEven = Revenge.Leaps }, Gull),
        (107, 2) => (new WaitsInLine(), Chest + Gull),
        (109, 1) => (new WearsOneCoat { GetsEven = Revenge.Charges }, Crab),
        (109, 2) => (new FillsTheCoats { GetsEven = Revenge.Heap }, CoatStand + Crab),
        (117, 1) => (new RowsOnLand { GetsEven = Revenge.Charges }, Driftwood),
        (117, 2) => (new RocksASeesaw(), Driftwood + " " + Crab),
        (119, 2) => (new SitsAtTable { GetsEven = Revenge.Heap, Own = "AtTable" }, Gull),
        (119, 1) => (new PassesPlates(), Crab),
        (201, 2) => (new GrowsInABed(), Anchor),
        (203, 1) => (new StandsLikePins(), Anchor),
        (203, 2) => (new SticksToAMagnet(), Anchor),
        (205, 1) => (new BlamesTheNext(), Oyster),
        (209, 1) => (new StandsInARow(), Figurehead),
        (211, 2) => (new PullsARope("gw_058"), Sailor),
        (215, 1) => (new WantsAHug(), Barrel),
        (215, 2) => (new WantsAGroupHug(), Barrel),
        (217, 2) => (new HoldsHands(), Anchor),
        (219, 1) => (new QueuesForTheCannon(), Sailor),
        (301, 5) => (new StandsOnTheHours(), Cuckoo),
        (303, 2) => (new PullsARope { Own = "OfTime" }, Cuckoo),
        (305, 5) => (new PeeksOut { Own = "OfTime" }, Mushroom),
        (309, 4) => (new WearsOneCoat { Own = "OfTheHall" }, Cuckoo),
        (311, 2) => (new ChasesAChip("tin_mouse", 0.7f) { Own = "WithAKey" }, Fox),
        (315, 5) => (new StandsInACircle { Own = "OfHours" }, Mushroom + Fox),
        (317, 4) => (new CarriesTheHero { Own = "InTime" }, Mushroom),
        _ => null,
    };
}
