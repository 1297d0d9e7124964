/*
 * Checks playerData, the singleton that holds the player's currencies, energy, heroes and role. A
 * test changes the record through its handlers and reads back the stored values, or the events
 * collected in told. Some results also rest on tables, such as the limits of a level or the rarity
 * of a hero, and these must be filled before the call that reads them. The Screen is made anew for
 * every test case and disposed after it.
 */
using Oremond;
using PB_Datas;

namespace Harbour.Game.Tests;

/// <summary>The player's record.</summary>
public sealed class PlayerTests : IDisposable
{
    /// <summary>
    /// Field initialisers run from top to bottom, so the Screen stands before the singleton is
    /// fetched.
    /// </summary>
    private readonly Screen screen = new();
    private readonly List<string> told = [];
    private readonly playerData player = playerData.GetInstance();

    public void Dispose() => screen.Dispose();

    /// <summary>
    /// Gold stops at 2100000000, ThroneCoin at the largest int, and a negative amount becomes 0.
    /// Energy is not handled as a currency here: nothing is told, and the strength stays 0.
    /// </summary>
    [Theory]
    [InlineData(MoneyType.Gold, 3_000_000_000, "Gold 2100000000")]
    [InlineData(MoneyType.Gold, -5, "Gold 0")]
    [InlineData(MoneyType.Diamond, 12, "Diamond 12")]
    [InlineData(MoneyType.ThroneCoin, 5_000_000_000, "ThroneCoin 2147483647")]
    [InlineData(MoneyType.Energy, 10, null)]
    public void A_currency_tells_its_new_total(MoneyType type, long amount, string? expected)
    {
        player.ChangeMoneyEvent += (changed, total) => told.Add($"{changed} {total}");
        player.RoleMoneyHadler(type, amount);
        // SingleOrDefault gives null for silence and throws when more than one event came.
        Assert.Equal(expected, told.SingleOrDefault());
        Assert.Equal(0, player.baginfo.strength);
    }

    [Fact]
    public void Scrolls_are_counted_in_the_bag()
    {
        player.baginfo.ItemDic[124002012] = new ItemData(124002012) { Count = 4 };
        player.ChangeMoneyEvent += (changed, total) => told.Add($"{changed} {total}");
        player.OnScrollChanged();
        // One call tells eight totals, one after another; the second is the count of item
        // 124002012 found in the bag.
        Assert.Equal(8, told.Count);
        Assert.Equal("DiamondScroll 4", told[1]);
    }

    [Fact]
    public void Energy_grows_up_to_its_limit_and_tells_so_in_the_city_alone()
    {
        player.ChangeActionPoint += (type, total) => told.Add($"{type} {total}");
        player.actionData.maxEnergyCount = 100;
        // This first change happens outside the city and tells nothing. In the city 98 + 5 would
        // be 103, so the limit 100 is stored and told.
        player.ActionPointHandler(ActionPointType.Energy, 98);
        SceneManage.Instance.SetCurrentScene(EnumSceneID.UI_MajorCity01);
        player.ChangeActionPointHandler(ActionPointType.Energy, 5);
        Assert.Equal(["Energy 100"], told);
    }

    /// <summary>
    /// A point takes 360 seconds. With 10 missing, at most 3600 seconds are left, so 4000 is cut to
    /// that. With 3500 left, nine whole points take 3240 and the next one comes in 260. At or above
    /// the limit both times are 0.
    /// </summary>
    [Theory]
    [InlineData(90, 4000, 360_000, 3_600_000)]
    [InlineData(90, 3500, 260_000, 3_500_000)]
    [InlineData(100, 3500, 0, 0)]
    [InlineData(130, 0, 0, 0)]
    public void Energy_comes_back_by_the_servers_clock(int energy, int secondsToFull, long next, long all)
    {
        // The limits come from the row of the player's level, so it must exist before
        // InitActionData.
        QvDataNodeTable<PlayerLevelUpNode>.GetSingleton().AddData(3, new PlayerLevelUpNode { maxPower = 100, maxVitality = 50 });
        player.selfData.level = 3;
        player.baginfo.strength = energy;
        player.baginfo.vitality = 40;
        player.actionData.energyRecoverEndTime = Auxiliary.GetNowTime() + secondsToFull;
        player.InitActionData();
        Assert.Equal((next, all), (player.actionData.energyTime, player.actionData.allEnergyTime));
        // Vitality lacks 10 of 50 and gets the same full 3600 seconds, though the test sets no end
        // time for it.
        Assert.Equal((100, 3_600_000L), (player.actionData.maxEnergyCount, player.actionData.allVitalityTime));
    }

    [Fact]
    public void Heroes_come_once_by_their_card_too_and_the_best_stand_first()
    {
        Tell(1000, rarity: 2);
        Tell(1100, rarity: 2);
        Tell(1200, rarity: 5);
        // Item 77 is a card that stands for hero 1000. Adding it brings the hero, so adding 1000
        // afterwards is refused, and so is 0.
        GameLibrary.Instance().ItemStateList[77] = new ItemNodeState { props_id = 77, target_id = 1000 };
        Assert.Equal((true, false, false), (player.AddHeroToList(77), player.AddHeroToList(1000), player.AddHeroToList(0)));
        player.RefreshHeroToList(1100, 0, 0, 0);
        player.RefreshHeroToList(1200, 0, 0, 0);
        // The higher rarity puts 1200 first. Once 1000 has gained level and grade it passes 1100,
        // which has the same rarity, but not 1200.
        Assert.Equal([1200, 1100, 1000], player.herodataList.Select(h => h.id));
        player.RefreshHeroToList(1000, 5, 9, 2);
        Assert.Equal([1200, 1000, 1100], player.herodataList.Select(h => h.id));

        var first = player.GetHeroDataByID(1000)!;
        Assert.Equal((1, 9, 2), (first.star, first.lvl, first.grade));
        // Hero 1100 was refreshed with zeros, and its star is the initStar of its table row.
        Assert.Equal((3, true), (player.GetHeroDataByID(1100)!.star, player.GetHeroDataByID(1100)!.isHas));
        Assert.True(player.GetAllHeroDataList(out var mages, HeroType.Master));
        Assert.Equal([1200, 1000, 1100], mages.Select(h => h.id));
        Assert.False(player.GetAllHeroDataList(out _, HeroType.Shooter));
    }

    [Fact]
    public void A_line_up_is_sent_by_place()
    {
        // The list passed in leaves the last place empty, yet 6 carries 900: that place is taken
        // from arenaFightHero[5], since places count from 1. Empty places are sent as 0.
        Global.arenaFightHero[5] = 900;
        var ids = playerData.GetHeroFormationIds([new HeroData(100), null, null, null, null, null], OpenSourceType.Arena)!;
        Assert.Equal(["1:100", "2:0", "3:0", "4:0", "5:0", "6:900"], ids.Select(i => $"{i.Key}:{i.Value}"));
        // The overload without heroes gives seven zeros for Arena even with the 900 set above, and
        // null for a source that has no line-up.
        Assert.Equal(new long[7], playerData.GetHeroFormationIds(OpenSourceType.Arena));
        Assert.Null(playerData.GetHeroFormationIds(OpenSourceType.City));
    }

    [Fact]
    public void The_role_tells_what_changes_and_a_new_record_starts_anew()
    {
        var role = player.selfData;
        role.updataFight += fight => told.Add("fight " + fight);
        (role.playerId, role.FightLv) = (0, 0);
        Assert.Equal("", role.playerIdStr);
        (role.playerId, role.FightLv) = (4_000_000_000, 12);
        // Setting the same value again must stay silent, so a single event is expected. The id
        // above is beyond an int, and an id of 0 reads as empty text.
        role.FightLv = 12;
        Assert.Equal(("4000000000", "fight 12"), (role.playerIdStr, Assert.Single(told)));

        // An element that is no map is passed over, and members that are missing do no harm.
        player.CreateNearList([new JsonMap { ["playerId"] = 5, ["heroId"] = 6, ["mapX"] = 7, ["dirZ"] = 8 }, "noise"]);
        Assert.Equal((6u, 7f, 8f), (player.nearList[5].heroId, player.nearList[5].pos.X, player.nearList[5].rotation.Z));

        // Dispose lets go of the singleton, and the next GetInstance makes a record with the
        // starting values. The field here still points to the old one.
        player.Dispose();
        Assert.NotSame(player, playerData.GetInstance());
        Assert.Equal((5, 20, -1), (playerData.GetInstance().MaxArenaDare, playerData.GetInstance().skillPoints, playerData.GetInstance().selfData.level));
    }

    /// <summary>The tables tell of a hero, a mage.</summary>
    private static void Tell(int id, int rarity)
    {
        var table = new HeroPbDatatable();
        // Rows stored by earlier calls are carried into the new table, so three calls leave three
        // heroes. The first call may find none, hence the empty list.
        table.tlist.AddRange(DatasManager.Instance.GetDatas<HeroPbData>() ?? []);
        var row = new HeroPbData { ID = id, rarity = rarity, initStar = 3, describe = new() };
        row.describe.value.Add((int)HeroType.Master);
        table.tlist.Add(row);
        DatasManager.Instance.Store(table);
    }
}
