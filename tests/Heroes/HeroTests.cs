/*
 * Spends on heroes through the game's own requests and checks the price, the outcome and that it
 * survives a restart. Describe puts what matters into one string; comparing two of them shows
 * either that nothing was lost or that a refused request changed nothing. Count asks the server's
 * ledger, while levels, stars and strength are read from the game, so both sides have to agree.
 * The last test leaves requests aside and compares the two calculations of attributes, row by row.
 */
using Harbour.Engine;
using Harbour.Game;
using Harbour.Server;
using Oremond;
using PB_Datas;

namespace Harbour.Heroes.Tests;

/// <summary>Heroes grow as the game asks, and stay as they have become.</summary>
public sealed class HeroTests : Journey
{
    private const int Odo = 201000200;
    private const int Marzipan = 201002000;
    private const int MarzipansRibbon = 901002010;
    private const int MarzipansCard = 107002000;
    private const int Sword = 101051300;

    private static playerData Player => playerData.GetInstance();

    private static CHeroSend Heroes => ClientSendDataMgr.GetSingle().GetHeroSend();

    [Fact]
    public void What_is_spent_on_heroes_and_what_they_become_is_there_after_a_restart()
    {
        Begin();
        Play(Newcomer);
        // The same object is checked after each request below, so the game must update its heroes
        // in place rather than replace them.
        var first = Player.herodataList.Single();
        var (id, node) = (first.id, first.node!);
        var friend = node.fateHero!.value[0];
        var friendsTokens = DatasManager.Instance.GetData<HeroPbData>(friend)!.soulGem;
        // The red diamonds bring the total to the 1000 from which the price of the ribbon is taken
        // further down.
        Give([
            [Thing.AccountExperience, 5000], [Thing.HeroExperience, 100], [Thing.Gold, 1_000_000], [Thing.RedDiamonds, 1000 - 60],
            [node.soulGem, 500], [friendsTokens, 500], [MarzipansCard, 1], [Sword, 2],
        ]);
        var (power, strength) = (Player.selfData.FightLv, first.fc);
        // The card given above has already turned into the hero.
        Assert.NotNull(Player.GetHeroDataByID(Marzipan));
        Ask(MessageID.new_equip_list_req, new JsonMap { ["type"] = 0 });
        Assert.Equal(2, EquipBagModel.Instance.GetCountById(Sword, 0));

        // One level costs what it says; the button for many buys what the rest is good for.
        var needed = first.MaxExps;
        Do(() => Heroes.SendDrugUpgrade(id, 1, C2SMessageType.Active));
        // The pool had 100, so what is left shows that exactly the announced price was taken.
        Assert.Equal((2, 100 - needed), (first.lvl, Player.selfData.expPool));
        Give([[Thing.HeroExperience, 100_000]]);
        Do(() => Heroes.SendDrugUpgrade(id, 2, C2SMessageType.Active));
        // From 2 to 12: one request for many brought ten levels.
        Assert.Equal(12, first.lvl);
        Assert.True(first.fc > strength && Player.selfData.FightLv > power);

        var gold = Count(Thing.Gold);
        // The price lists depend on rarity, and index 1 holds the step from the first star to the
        // second.
        var costs = QvDataNodeTable<UpgradeRarityConsumeNode>.GetSingleton().FindDataByType(node.rarity)!;
        Assert.EndsWith($"500[-]/{costs.stone_num_star![1]}", TokenGoal.Line(new ItemData(node.soulGem).Node));
        Do(() => Heroes.SendUpgradeHeroStar(id, 2, node.soulGem, 0));
        Assert.Equal((2, 500 - costs.stone_num_star![1]), (first.star, Count(node.soulGem)));
        Assert.Equal(gold - costs.gold_num_star![1], Count(Thing.Gold));

        // The row after the hero's present one describes the next grade: material[0, 0] is the
        // thing it takes and material[0, 1] how many.
        var next = QvDataNodeTable<HeroAttrNode>.GetSingleton().FindDataByType(first.attrNode!.id + 1)!;
        // What a newcomer has is enough for one grade.
        var owned = Count(next.material![0, 0]);
        for (var i = 0; i < 2; i++)
            Ask(MessageID.common_break_through_hero_req, new JsonMap { ["heroid"] = id });
        // Two requests were sent, yet the material is paid once.
        Assert.Equal((2, 1, owned - next.material[0, 1]), (first.grade, first.destinyLevel, Count(next.material[0, 0])));

        var passive = node.passiveAttr!.value[0];
        Ask(MessageID.common_up_hero_passive_attr_req, new JsonMap { ["heroId"] = id, ["passiveAttrId"] = passive });
        Do(() => Heroes.SendSoulStoneChangeHero(friend, 0, friendsTokens, 0));
        Assert.True(Player.GetHeroDataByID(friend)!.fc > 0);

        var ribbon = DatasManager.Instance.GetData<SkinData>(MarzipansRibbon)!;
        Ask(MessageID.common_buy_and_use_hero_skin_req,
            new JsonMap { ["arg1"] = Marzipan, ["arg2"] = ribbon.originalPainting, ["arg3"] = 8, ["arg4"] = ribbon.commodityId });
        Assert.Equal((MarzipansRibbon, 1000 - ribbon.price!.value[1]), (Player.GetHeroDataByID(Marzipan)!.skinId, Player.baginfo.coupons));
        // Asks for the heroes once more, so that the description kept for comparison rests on what
        // the server tells, as it will after the restart.
        Ask(MessageID.common_player_hero_list_req, []);
        var before = Describe();
        Assert.Equal(2, first.skillPassiveArrtDic[passive]);

        End();
        Begin();
        Play(Return);
        Assert.Equal(before, Describe());
    }

    [Fact]
    public void What_a_player_cannot_have_is_refused_and_changes_nothing()
    {
        Begin();
        Play(Newcomer);
        var hero = Player.herodataList.Single();
        // Experience is plentiful, so the level refused below can't fail for want of it.
        Give([[Thing.HeroExperience, 100_000], [Thing.Gold, 500]]);
        var before = Describe();
        Do(() => Heroes.SendDrugUpgrade(hero.id, 1, C2SMessageType.Active));
        Do(() => Heroes.SendUpgradeHeroStar(hero.id, 2, hero.node!.soulGem, 0));
        Do(() => Heroes.SendSoulStoneChangeHero(Odo, 1, 106000200, 0));
        Ask(MessageID.common_break_through_hero_req, new JsonMap { ["heroid"] = hero.id });
        // The ribbon belongs to Marzipan, and this is another hero.
        Ask(MessageID.common_change_hero_skin_req, new JsonMap { ["arg1"] = hero.id, ["arg2"] = MarzipansRibbon });
        Do(() => ClientSendDataMgr.GetSingle().GetRoleSend().SendMainHeroId(Odo));
        Do(() => Heroes.SendAssignFightHero(1, new() { ["1"] = Odo }, 0, C2SMessageType.Active));
        // Had the server quietly changed a hero without answering, the fresh list would bring it
        // to light.
        Ask(MessageID.common_player_hero_list_req, []);
        Assert.Equal(before, Describe());
    }

    [Fact]
    public void Name_main_hero_and_line_ups_are_kept()
    {
        Begin();
        Play(Newcomer);
        Give([[Thing.Diamonds, 60], [MarzipansCard, 1]]);
        var roles = ClientSendDataMgr.GetSingle().GetRoleSend();
        Do(() => roles.SendRoleInfo("Marigold"));
        // The first change of name is free.
        Assert.Equal(("Marigold", 60), (Player.selfData.playeName, Player.baginfo.diamond));
        Do(() => roles.SendRoleInfo("Pebble"));
        Do(() => roles.SendRoleInfo("Driftwood"));
        // The second costs 50 and leaves 10 of the 60, which is too little for a third, so the
        // name stays Pebble.
        Assert.Equal(("Pebble", 10), (Player.selfData.playeName, Player.baginfo.diamond));
        Do(() => roles.SendMainHeroId(Marzipan));
        Do(() => Heroes.SendAssignFightHero(3, new() { ["1"] = 0, ["2"] = Marzipan }, 0, C2SMessageType.Active));

        End();
        Begin();
        Play(Return);
        // The refused name isn't counted: two changes, not three.
        Assert.Equal(("Pebble", 2), (Player.selfData.playeName, Player.selfData.changeCount));
        Assert.Equal((uint)Marzipan, Player.selfData.heroId);
        // Places in the request are counted from one and here from zero; the 0 sent for place 1 is
        // a free seat and must stay one.
        Assert.Equal([0, Marzipan], Global.ed1FightHero[..2]);
    }

    [Fact]
    public void A_level_gained_in_the_city_is_celebrated_until_the_player_goes_on()
    {
        Begin();
        Play(Newcomer);
        // Nine is 4 for the first level and 5 for the second, which leads exactly to level 3.
        Give([[Thing.AccountExperience, 9], [Thing.Gold, 250]]);
        Assert.Equal((3, 140, 250), (Player.selfData.level, Player.baginfo.strength, Player.baginfo.gold));
        Play("see UIUpgrade/PlayerMsg/LastLevel 1\nsee UIUpgrade/PlayerMsg/CurLevel 3\npass 3.5\ntap UIUpgrade/Mask\ngone UIUpgrade");
    }

    [Fact]
    public void Game_and_server_count_the_same_attributes_for_every_hero_and_grade()
    {
        Begin();
        // Nobody plays in this test, so the tables have to be loaded by hand, and loading must be
        // finished before the first row is read.
        JsonDataLoadManager.Instance.StartLoadDatas(null);
        Assert.True(Host.RunUntil(() => JsonDataLoadManager.Instance.LoadFinish));
        Server.Do(1, turn =>
        {
            foreach (var row in QvDataNodeTable<HeroAttrNode>.GetSingleton().DataNodeList!.Values.Where(static row => row.grade > 0))
            {
                // The last two digits are cut off to get the hero: 201000203 becomes 201000200.
                // The star runs from 1 to 6 with the grade: grade 5 gives 6, grade 6 gives 1
                // again, at level 24.
                var (id, level, star) = (row.id / 100 * 100, row.grade * 4, (row.grade % 6) + 1);
                var counted = new HeroData(id, level, row.grade, star, true);
                counted.AddFakeEquips(level, row.grade);
                counted.RefreshAttr();
                // The roster is emptied for each row, so that heroes of earlier rows can't add to
                // this one.
                turn.Of<Roster>().Heroes.Clear();
                turn.Of<Roster>().Heroes[(int)id] = new Hero
                {
                    Level = level, Grade = row.grade, Star = star, Places = [.. Enumerable.Range(0, 6).Select(_ => new GearPlace { Level = level })],
                    Passives = counted.node!.passiveAttr!.value.ToDictionary(static passive => passive, static _ => 0),
                };
                var told = HeroStrength.Of(turn, (int)id);
                for (var i = 0; i < told.Attributes.Length; i++)
                {
                    // The room grows with the value, as rounding does: 0.01 for small ones, 0.11
                    // for 10,000.
                    var room = 0.01 + (told.Attributes[i] * 1e-5);
                    Assert.True(Math.Abs(told.Attributes[i] - counted.finalAttrs[i]) <= room, $"{row.id} {(AttrType)i}");
                }
            }
        });
    }

    /// <summary>All that a player would miss.</summary>
    private string Describe() => string.Join('\n', [
        $"{Player.selfData.expPool} {Count(Thing.Gold)} {Count(Thing.Diamonds)} {Player.selfData.level} {Player.selfData.FightLv}",
        .. Player.herodataList.Select(static hero => $"{hero.id} {hero.lvl} {hero.exps} {hero.star} {hero.grade} {hero.destinyLevel} "
            + $"{hero.skinId} {hero.fc} {string.Join(' ', hero.haveSkinIDList.Keys)} {string.Join(' ', hero.skillPassiveArrtDic)}"),
    ]);

    /// <summary>
    /// The result is set inside the action, so this relies on Server.Do having run it before it
    /// returns.
    /// </summary>
    private long Count(long thing)
    {
        var count = 0L;
        Server.Do(Player.selfData.playerId, turn => count = turn.Ledger.Count((int)thing));
        return count;
    }

    private void Give(long[][] things)
    {
        Server.Do(Player.selfData.playerId, turn => turn.Ledger.Give(things));
        Host.Run(1);
    }

    private void Ask(uint request, JsonMap values) => Do(() => MessageController.Instance.Send(request, values, C2SMessageType.Active));

    /// <summary>
    /// Sends nothing by itself; the second that passes is what lets request and answer go through
    /// before the caller looks.
    /// </summary>
    private void Do(Action action)
    {
        action();
        Host.Run(1);
    }
}
