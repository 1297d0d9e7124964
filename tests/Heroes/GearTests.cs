/*
 * Follows gear from the server's ledger to the hero's attributes, the worn models, the advice and
 * the pages where it is chosen. Most tests put things and levels straight into the server's state
 * with Server.Do, then ask for the hero list so that the game learns of them, and only then act
 * and compare. Wear and Ask send real requests, and Do lets a second pass for the answer. Where a
 * restart matters, values are kept in locals before End and compared after Begin and Play(Return).
 */
using Harbour.Engine;
using Harbour.Game;
using Harbour.Server;

namespace Harbour.Heroes.Tests;

/// <summary>Gear gives what it says, in the game as on the server, and still does after a restart.</summary>
public sealed class GearTests : Journey
{
    private const int Bow = 101011200;
    private const int Shortbow = 101021200;
    private const int RedBow = 101061220;
    private const int Whetstone = 120011100;
    /// <summary>
    /// Keys of equipSite, counted from one; the server's Places are counted from zero, so place 1
    /// is Places[0] there.
    /// </summary>
    private const int Weapon = 1, Head = 2;
    private const int KettleHat = 101022280;

    /// <summary>An outfit adds a share to all attack.</summary>
    private const float Room = 0.05f;

    private static playerData Player => playerData.GetInstance();

    /// <summary>
    /// Looked up at each use, so after a restart it is the newly loaded hero. It is the first in
    /// the list, which need not be the one being played.
    /// </summary>
    private static HeroData Hero => Player.herodataList[0];

    private static float Attack => Hero.finalAttrs[(int)AttrType.attack];

    [Fact]
    public void What_a_hero_wears_counts_at_once_and_after_a_restart()
    {
        Begin();
        Play(Newcomer);
        Do(() => Server.Do(Player.selfData.playerId, static turn =>
        {
            turn.Ledger.Give([[Bow, 1], [Shortbow, 1], [Whetstone, 1], [Thing.Gold, 100_000], [Thing.AccountExperience, 420]]);
            turn.Of<Roster>().Heroes.Values.Single().Level = 10;
        }));
        // The level was written into the roster behind the game's back; without this request the
        // bare attack would be measured at the old level.
        Ask(MessageID.common_player_hero_list_req, []);
        var (bare, power) = (Attack, Hero.fc);

        Wear(Bow, 1);
        Assert.Equal(bare + AttackOf(Bow), Attack, Room);
        // The second argument of GetCountById tells free pieces (0) from worn ones (1): the one
        // bow has moved from free to worn.
        Assert.Equal((Bow, 0, 1), (Hero.equipSite[Weapon].EquipId, Free(Bow), EquipBagModel.Instance.GetCountById(Bow, 1)));
        // The bow isn't taken off first. The new piece pushes it out of the place, and it must be
        // free again afterwards.
        Wear(Shortbow, 1);
        Assert.Equal(bare + AttackOf(Shortbow), Attack, Room);
        Assert.Equal((1, 0), (Free(Bow), Free(Shortbow)));

        Ask(MessageID.new_equip_pos_stronger_req, new JsonMap { ["heroId"] = (int)Hero.id, ["posId"] = Weapon, ["types"] = 1 });
        // What strengthening gives belongs to the place and not to the piece, so it is read from
        // the place and added to the sum separately.
        var place = Hero.equipSite[Weapon].equipSiteTotalAttrs[(int)AttrType.attack];
        Assert.True(place > 0);
        Assert.Equal(bare + AttackOf(Shortbow) + place, Attack, Room);
        Ask(MessageID.new_equip_pos_enchant_req, new JsonMap { ["heroId"] = (int)Hero.id, ["posId"] = Weapon, ["stoneId"] = (long)Whetstone });
        // Ties the 11 in the next sum to the stone's own description; if the stone is changed,
        // this fails first and tells why.
        Assert.Contains("+11", new ItemData(Whetstone).Node.describe);
        Assert.Equal(bare + AttackOf(Shortbow) + place + 11, Attack, Room);
        Assert.True(Hero.fc > power);
        var (attack, strength) = (Attack, Hero.fc);

        End();
        Begin();
        Play(Return);
        Ask(MessageID.new_equip_list_req, new JsonMap { ["type"] = 0 });
        Assert.Equal((attack, strength, Shortbow, 1, Whetstone),
            (Attack, Hero.fc, Hero.equipSite[Weapon].EquipId, Hero.equipSite[Weapon].IntensifyLevel, Hero.equipSite[Weapon].EnchantmentId));
        // Types 0 takes the piece off. Just its own attack goes: the level and the stone stay with
        // the place, so the result is still above the bare attack.
        Wear(Shortbow, 0);
        Assert.Equal(attack - AttackOf(Shortbow), Attack, Room);
        Assert.Equal((0, 1), (Hero.equipSite[Weapon].EquipId, Free(Shortbow)));
    }

    [Fact]
    public void A_chosen_hat_is_seen_on_the_head_until_it_is_taken_off()
    {
        Begin();
        Play(Newcomer);
        var body = new SceneObject("hero").AddComponent<ModelRenderer>();
        WornGear.Show(body.Object, Hero);
        Assert.Empty(body.Worn);
        // Set on the game's side without a request: the shown body must follow the hero's data by
        // itself within the next second.
        Hero.equipSite[Head].EquipId = KettleHat;
        Host.Run(1);
        // Worn holds indices into Model.Things, so the name is looked up there.
        Assert.Equal("kettle-hat", Model.Things[Assert.Single(body.Worn)]);
        Hero.equipSite[Head].EquipId = 0;
        Host.Run(1);
        Assert.Empty(body.Worn);
    }

    [Fact]
    public void All_that_they_wear_is_seen_what_was_put_on_last_first()
    {
        const int ladle = 101021280, apron = 101023180, duckRing = 101024280, trunks = 101024180, boots = 101026180;
        Begin();
        Play(Newcomer);
        // The apron comes last on purpose, as the piece put on last must lead the list. The others
        // are compared by name, whatever their order.
        foreach (var piece in new[] { duckRing, boots, KettleHat, ladle, apron })
        {
            Hero.equipSite[new ItemData(piece).Node.place].EquipId = piece;
            WornGear.Choose(Hero, piece);
        }

        string[] seen = [.. WornGear.LooksOf(Hero).Worn.Select(static thing => Model.Things[thing])];
        Assert.Equal("apron-keepsake", seen[0]);
        Assert.Equal(["apron-keepsake", "duck-ring-keepsake", "kettle-hat", "ladle-charm", "tailwind-boots"], seen.Order());
        Hero.equipSite[new ItemData(trunks).Node.place].EquipId = trunks;
        WornGear.Choose(Hero, trunks);
        Assert.DoesNotContain(Array.IndexOf(Model.Things, "apron-keepsake"), WornGear.LooksOf(Hero).Worn); // it would hide them
    }

    [Fact]
    public void Gear_begins_with_whom_one_plays_and_leads_back_to_the_menu_it_was_opened_from()
    {
        const int rarer = 201001800;
        BeginGrown([rarer]);
        Assert.Equal(rarer, Hero.id); // the rarest is first in the list
        Play("tap Ways/EquipBtn\nwait EquipSystemModel\npass 1");
        // The page starts with the first of the heroes in play, not with the first of the list,
        // which is the rarer one here.
        Assert.Equal(Global.playHeroList[0], Global.equipSelectHero);
        Assert.NotEqual(rarer, Global.equipSelectHero!.id);
        Play("tap EquipSystemModel/BackBtn\ngone EquipSystemModel\npass 0.5");
        Assert.True(TownDrawer.IsOpen);
    }

    [Fact]
    public void The_portrait_wears_what_the_hero_wears_after_a_restart_too()
    {
        Begin();
        Play(Newcomer);
        Do(() => Server.Do(Player.selfData.playerId, static turn =>
        {
            // Takes the last outfit in the hero's row and puts it on at the server. The game isn't
            // told, so the portrait can have it only from what is loaded after the restart.
            var outfit = HeroRow.Of(turn.Tables, turn.Of<Roster>().Heroes.Keys.Single()).SkinId![^1];
            HeroGrowth.AddOutfit(turn, outfit).Hero.Outfit = outfit;
        }));
        End();
        Begin();
        Play(Return);
        Host.Run(1);
        Assert.EndsWith("_b", UIRole.Instance!.roleIcon.spriteName);
    }

    [Fact]
    public void The_best_gear_is_offered_and_the_badge_leads_to_who_needs_it()
    {
        Begin();
        Play(Newcomer);
        Do(() => Server.Do(Player.selfData.playerId, static turn =>
        {
            turn.Ledger.Give([[RedBow, 1]]);
            // At level 6 the red bow is held back, as another test here shows; level 80 lets it be
            // worn.
            turn.Of<Roster>().Heroes.Values.Single().Level = 80;
        }));
        Ask(MessageID.common_player_hero_list_req, []);
        Play("""
            open EquipSystemModel
            wait "Herolist/Scroll View/Wrap/0/RedDot"
            tap EquipModel/ReloadingModel/RecommendEquip/PutOnEquip
            gone "Herolist/Scroll View/Wrap/0/RedDot"
            """);
        Assert.Equal(RedBow, Hero.equipSite[Weapon].EquipId);
    }

    [Fact]
    public void What_was_found_goes_to_who_gains_by_it_and_is_worn_at_one_touch()
    {
        Begin();
        Play(Newcomer);
        Do(() => Server.Do(Player.selfData.playerId, static turn =>
        {
            turn.Ledger.Give([[Bow, 2], [Shortbow, 1], [RedBow, 1]]);
            turn.Of<Roster>().Heroes.Values.Single().Level = 6;
        }));
        Ask(MessageID.common_player_hero_list_req, []);
        var power = Hero.fc;
        var find = Assert.Single(GearFinds.Look());
        // Four pieces for one place give a single find: the best that the hero can already wear.
        Assert.Equal((Shortbow, Hero), ((int)find.Piece.Id, find.Hero)); // the red one is for later
        Do(() => GearFinds.Wear(find));
        Assert.Equal(Shortbow, Hero.equipSite[Weapon].EquipId);
        // The promised gain is an estimate, and the real one may lie between 90 and 120 percent of
        // it: for a promised 100, from 90 to 120.
        Assert.InRange(Hero.fc - power, find.Gain * 0.9f, find.Gain * 1.2f);
        // The two bows left over are weaker than what is worn now, so nothing more is offered.
        Assert.Empty(GearFinds.Look());
    }

    /// <summary>The cowl is stronger than the chosen hat, but not twice as strong; the new shoes are hardly better than the old ones.</summary>
    [Fact]
    public void No_advice_takes_off_what_was_chosen_or_brings_next_to_nothing()
    {
        const int clockHat = 101022180, cowl = 101022210, oldShoes = 101016200, newShoes = 101026200, feet = 6;
        Begin();
        Play(Newcomer);
        Do(() => Server.Do(Player.selfData.playerId, static turn =>
        {
            turn.Ledger.Give([[clockHat, 1], [oldShoes, 1]]);
            turn.Of<Roster>().Heroes.Values.Single().Level = 80;
        }));
        Ask(MessageID.common_player_hero_list_req, []);
        // Hat and shoes are put on before the better pieces are given; otherwise there would be
        // nothing worn for the advice to spare.
        Wear(clockHat, 1, Head);
        Wear(oldShoes, 1, feet);
        Do(() => Server.Do(Player.selfData.playerId, static turn => turn.Ledger.Give([[RedBow, 1], [cowl, 1], [newShoes, 1]])));
        // Three new pieces have come, but just the bow is offered, for the weapon's place is
        // empty.
        Assert.Equal(RedBow, Assert.Single(GearFinds.Look()).Piece.Id);

        var power = Hero.fc;
        Do(() => Control.ShowGUI(UIPanelID.UIFoundGear, EnumOpenUIType.HalfOrChild, false, [GearFinds.Look(), (Action)(static () => { })]));
        Play("pass 1\ntap UIFoundGear/Slide/Foot/WearBtn\ngone UIFoundGear 10");
        Assert.True(Hero.fc > power);
        Assert.Equal((RedBow, clockHat, oldShoes), (Hero.equipSite[Weapon].EquipId, Hero.equipSite[Head].EquipId, Hero.equipSite[feet].EquipId));

        // Neither does the gear page recommend them, nor a badge lead there.
        Play("""
            open EquipSystemModel
            wait EquipModel/ReloadingModel/Slots/5
            pass 1
            gone "Herolist/Scroll View/Wrap/0/RedDot"
            """);
        // No recommendation at all counts as 0, which is neither of the two pieces, so an empty
        // page passes as well.
        Assert.DoesNotContain(RecommendEquipModel.instance.Alive()?.m_Context.Data?.Id ?? 0, new long[] { cowl, newShoes });
    }

    [Fact]
    public void One_of_two_is_taken_from_a_tray_and_worn_and_the_choice_waits_for_it()
    {
        const int tray = 111009100;
        Begin();
        Play(Newcomer);
        Do(() => Server.Do(Player.selfData.playerId, static turn =>
        {
            turn.Ledger.Give([[Bow, 1], [tray, 1]]);
            turn.Of<Roster>().Heroes.Values.Single().Level = 6;
        }));
        Ask(MessageID.common_player_hero_list_req, []);
        Wear(Bow, 1);
        // The first touch beside the card, after one second, doesn't close the page, as the hint
        // is still seen five seconds later. The second one does, and the tray stays unopened.
        Play("open UIGearChoice\nsee UIGearChoice/Slide/Card/Hint Win the third star of 1-4\npass 1\ntap UIGearChoice/Mask\npass 5\nsee UIGearChoice/Slide/Card/Hint Win the third star of 1-4\ntap UIGearChoice/Mask\ngone UIGearChoice");
        Assert.Equal(tray, GearChoice.Waiting);

        End();
        Begin();
        Play(Return);
        var options = GearChoice.Look(GearChoice.Waiting!.Value);
        // The two gains must differ, so that the player has something to weigh.
        Assert.Equal(2, options.Select(static option => option.Gain).Distinct().Count());
        Assert.All(options, static option => Assert.True(option.IsWorn));
        Play("open UIGearChoice\nkey 2\nkey Enter\npass 1\nkey Enter\nkey Enter\npass 1"); // on through what came before: nothing is chosen, nothing taken
        Assert.Equal(tray, GearChoice.Waiting);
        // Touching a card, even twice, just marks it; the tray is used up by TakeBtn alone in this
        // test.
        Play("tap UIGearChoice/Slide/Card/2\npass 1\ntap UIGearChoice/Slide/Card/2\npass 1");
        Assert.Equal(tray, GearChoice.Waiting);
        Play("tap UIGearChoice/TakeBtn\ngone UIGearChoice 10");
        // Cards are counted from one and options from zero: card 2 is options[1].
        Assert.Equal(options[1].Piece.Id, Hero.equipSite[Weapon].EquipId);
        Assert.Null(GearChoice.Waiting);
        // Without the third star the piece that was not chosen isn't handed out.
        Assert.Equal(0, Free((int)options[0].Piece.Id));
    }

    [Fact]
    public void What_one_is_fond_of_may_stay_on_and_the_new_piece_waits_in_the_bag()
    {
        const int tray = 111009100, ladle = 101021280;
        Begin();
        Play(Newcomer);
        Do(() => Server.Do(Player.selfData.playerId, static turn =>
        {
            turn.Ledger.Give([[ladle, 1], [tray, 1]]);
            turn.Of<Roster>().Heroes.Values.Single().Level = 6;
        }));
        Ask(MessageID.common_player_hero_list_req, []);
        Wear(ladle, 1);
        var piece = GearChoice.Look(tray)[1];
        // Old names the piece that would have to make way, here the ladle, which KeepBtn then
        // leaves on.
        Assert.Equal(ladle, piece.Old?.Id);
        Play("open UIGearChoice\npass 1\ntap UIGearChoice/Slide/Card/2\ntap UIGearChoice/KeepBtn\ngone UIGearChoice 10");
        Assert.Equal(ladle, Hero.equipSite[Weapon].EquipId);
        // The chosen piece was still taken from the tray: it lies in the bag, unworn.
        Assert.Equal(1, Player.GetItemCountById(piece.Piece.Id));
    }

    [Fact]
    public void With_the_third_star_both_pieces_are_theirs_and_they_wear_the_one_they_want()
    {
        const int level = 107, tray = 111009100;
        Begin();
        Play(Newcomer);
        Do(() => Server.Do(Player.selfData.playerId, static turn =>
        {
            turn.Ledger.Give([[tray, 1]]);
            turn.Of<Roster>().Heroes.Values.Single().Level = 6;
            // Three ones are the three stars of that level. They are written on the server, and
            // the restart below brings them to the game.
            turn.Of<Harbour.Server.Progress>().Stars[level] = [1, 1, 1];
        }));
        End();
        Begin();
        Play(Return);
        var pieces = GearChoice.Look(tray);
        Play("open UIGearChoice\nsee UIGearChoice/Slide/Card/Title Which will you wear?\npass 3\ntap UIGearChoice/Mask\npass 1\ntap UIGearChoice/Slide/Card/2\ntap UIGearChoice/TakeBtn\ngone UIGearChoice 10");
        Assert.Equal(pieces[1].Piece.Id, Hero.equipSite[Weapon].EquipId);
        Assert.Equal(1, Free((int)pieces[0].Piece.Id)); // nobody else is there to wear it
        Assert.Null(GearChoice.Waiting);
    }

    [Fact]
    public void One_touch_strengthens_all_places_as_far_as_the_hero_or_the_gold_allows()
    {
        Begin();
        Play(Newcomer);
        Do(() => Server.Do(Player.selfData.playerId, static turn =>
        {
            // The experience raises the player's level, which opens UIUpgrade; the script has to
            // close that before it can reach the gear page.
            turn.Ledger.Give([[Thing.Gold, 100_000], [Thing.AccountExperience, 2000]]);
            turn.Of<Roster>().Heroes.Values.Single().Level = 12;
        }));
        Ask(MessageID.common_player_hero_list_req, []);
        Play("""
            wait UIUpgrade
            pass 3.5
            tap UIUpgrade/Mask
            gone UIUpgrade
            open EquipSystemModel
            wait EquipModel/ReloadingModel/Slots/5
            pass 1
            tap EquipModel/CheckBoxs/Upgrade
            pass 1
            tap EquipModel/IntensifyModel/IntensifyFiveBtn
            pass 1.5
            see EquipModel/IntensifyModel/Slots/5/Level +12
            """);
        Assert.All(Hero.equipSite.Values, static place => Assert.Equal(12, place.IntensifyLevel));
        // Something was spent and something is left, so it was the hero's level 12 that ended the
        // strengthening, not the gold.
        Assert.InRange(Player.baginfo.gold, 1, 99_999);
        // This state looks disabled but still takes a touch, which is what lets the button explain
        // itself in the next step.
        Assert.Equal(ButtonState.CanClickDisabled, IntensifyModel.instance!.intensifyOnceBtn.state);
        Play("tap EquipModel/IntensifyModel/IntensifyOnceBtn\nsee UITooltips Level up the hero first");
    }

    [Fact]
    public void Each_piece_gives_what_its_description_says()
    {
        Begin();
        Play(Newcomer);
        Server.Do(Player.selfData.playerId, static turn =>
        {
            var (id, hero) = turn.Of<Roster>().Heroes.Single();
            var bare = new double[HeroStrength.Names.Length];
            // Add sums into the array it is given, so each measurement needs a fresh one.
            GearStrength.Add(turn, id, bare);
            foreach (var row in GameLibrary.Instance().ItemStateList.Values.Where(static row => row.types == (int)ItemType.Equip))
            {
                // One piece at a time is worn and then removed, so the difference to the bare sums
                // is this piece alone. If a sum goes from 100 to 130, its propertylist must say 30
                // for that attribute.
                hero.Places[row.place - 1].Worn = (int)row.props_id;
                var given = new double[bare.Length];
                GearStrength.Add(turn, id, given);
                hero.Places[row.place - 1].Worn = 0;
                for (var i = 0; i < given.Length; i++)
                    Assert.True(Math.Abs(given[i] - bare[i] - row.propertylist![i]) < 0.001, $"{row.name}: {(AttrType)i}");
            }
        });
    }

    private static float AttackOf(long piece) => new ItemData(piece).Node.propertylist![(int)AttrType.attack];

    private static int Free(long piece) => EquipBagModel.Instance.GetCountById(piece, 0);

    /// <summary>
    /// Types 1 puts the piece on and 0 takes it off; the place has to be named as well and is the
    /// weapon's unless told otherwise.
    /// </summary>
    private void Wear(int piece, int types, int place = Weapon) => Ask(MessageID.new_equip_take_on_or_off_req, new JsonMap
    {
        ["heroId"] = (int)Hero.id, ["equipId"] = (long)piece, ["posId"] = place, ["types"] = types, ["unloadHeroId"] = 0L,
    });

    private void Ask(uint request, JsonMap values) => Do(() => MessageController.Instance.Send(request, values, C2SMessageType.Active));

    /// <summary>
    /// The answer arrives while the host runs, so whatever is read right after the action alone
    /// would still be the old state.
    /// </summary>
    private void Do(Action action)
    {
        action();
        Host.Run(1);
    }
}
