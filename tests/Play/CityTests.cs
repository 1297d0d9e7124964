/*
 * Checks the main city's screen and a few models around it with player data filled in by hand. The
 * constructor starts the game and waits for the tables; tests that need the screen then call
 * Enter, which loads the city scene, and read labels and buttons by their path through Read,
 * IsShown and At. Values that the screen takes up on entering have to be set before Enter, while
 * later changes go through the player's handlers or an explicit refresh of the menu.
 */
using Harbour.Engine;
using Harbour.Game;
using Oremond;

namespace Harbour.Play.Tests;

/// <summary>The main city's screen, out of the pack.</summary>
public sealed class CityTests : IDisposable
{
    private readonly Host host;
    private readonly playerData me;

    public CityTests()
    {
        host = TestGame.Start();
        TestGame.AddFlow();
        Assert.True(host.RunUntil(() => JsonDataLoadManager.Instance.LoadFinish));
        me = playerData.GetInstance();
        (me.selfData.playeName, me.selfData.level, me.selfData.FightLv) = ("Rowan", 12, 845);
        (me.baginfo.gold, me.baginfo.diamond, me.baginfo.strength) = (128450, 60, 86);
    }

    public void Dispose() => host.Dispose();

    [Fact]
    public void It_tells_who_the_player_is_and_what_they_own()
    {
        Enter();
        Assert.Equal(("Rowan", "12", "845"), (Read("UIRole/RoleName"), Read("UIRole/LevelPlate/Level"), Read("UIRole/FightTxt")));
        // 128450 gold is shortened to 128.4K, and energy is shown against its limit.
        Assert.Equal(("128.4K", "60", "86/120"), (Read("UIRole/Purse/GoldCount"), Read("UIRole/Purse/DiamondCount"), Read("UIRole/Purse/TiliCount")));

        me.RoleMoneyHadler(MoneyType.Gold, 7);
        me.ActionPointHandler(ActionPointType.Energy, 130);
        me.RoleLvAndExpHandler(13, 0);
        // More energy than the limit is coloured. The first 15 characters end with the slash,
        // which leaves out the limit, as the level has just changed as well.
        Assert.Equal(("7", "[5eaeff]130[-]/", "13"), (Read("UIRole/Purse/GoldCount"), Read("UIRole/Purse/TiliCount")[..15], Read("UIRole/LevelPlate/Level")));
    }

    [Fact]
    public void Buttons_wait_for_their_function_and_say_when_nothing_is_behind_them()
    {
        me.selfData.level = 1;
        Enter();
        Assert.True(IsShown("UISetting/EctypeBtn"));
        Assert.False(IsShown("UISetting/Drawer/Ways/EnchantBtn"));
        Assert.False(IsShown("UISetting/Drawer/Ways/EquipBtn"));
        me.selfData.level = 60;
        var menu = UI_Setting.GetInstance()!;
        // The level was written straight into the data, so the menu has to be told to look at it
        // again.
        menu.SetCenterBtnShow();
        menu.SetBottomBtnShow();
        Assert.True(IsShown("UISetting/Drawer/Ways/EnchantBtn") && IsShown("UISetting/Drawer/Ways/EquipBtn"));

        // The button was shown for level 60 and is not refreshed, so it can be pressed at level 1.
        // The answer must be the tip from the table's row for that function.
        me.selfData.level = 1;
        menu.OnEquipBtn();
        host.Frame();
        Assert.Equal(QvDataNodeTable<UnLockFunctionNode>.GetSingleton().FindDataByType(14)!.limit_tip, UIPromptBox.Instance!.label.text);
    }

    [Fact]
    public void All_but_the_way_on_lies_in_a_drawer()
    {
        Enter();
        var town = World.Find("UISetting")!;
        var (bag, door) = (town.Find("Drawer/Ways/BagBtn")!, town.Find("DoorBtn")!);
        Assert.True(TownDrawer.Hides(bag));
        // While the bag is hidden, its place is that of the door which opens the drawer.
        Assert.Equal(door, TownDrawer.PlaceOf(bag));
        Assert.False(TownDrawer.Hides(town.Find("EctypeBtn")!));

        door.GetComponent<GUISingleButton>()!.onClick!();
        // The drawer gets a second to open before the bag's height on the screen is measured.
        host.Run(1);
        Assert.False(TownDrawer.Hides(bag));
        Assert.InRange(ScreenSpace.FromWorld(bag.Position).Y, 0, Input.ScreenHeight);

        // A hand that points into it opens it again.
        door.GetComponent<GUISingleButton>()!.onClick!();
        Assert.True(TownDrawer.Hides(bag));
        TownDrawer.Reveal(bag);
        Assert.False(TownDrawer.Hides(bag));
    }

    [Theory]
    [InlineData(107, "Win one of these. 3 stars: both!", "", "pop up again")]
    [InlineData(201, "Win one of these. 3 stars: both!", "", "BOUNCES")]
    [InlineData(109, "Somebody comes along", "After this fight", "Dagny")] // on the day itself whoever joins comes first
    [InlineData(113, "Win one of these. 3 stars: both!", "", "SOAP")] // what comes a level later waits for its own card
    [InlineData(119, "Bell 1 wakes", "After this fight", "dance")]
    [InlineData(301, "Bell 1 wakes", "After 1-10", "dance")] // far from the end of a chapter, too, one plays for the next bell
    public void A_card_shows_what_one_plays_for(int level, string title, string when, string words)
    {
        var prize = Resources.Load<SceneObject>("Prefab/UIPanel/UIPostcard")!.Copy().Find<PrizeAhead>("Card/Prize");
        Assert.True(prize.Show(Tables.Row<SceneNode>(level)));
        Assert.Equal(when, prize.when.Text);
        Assert.StartsWith(title, prize.title.Text);
        // The words may stand in one of the pieces or in the one shown alone. Inactive pieces do
        // not count, so text left in a hidden one cannot pass.
        Assert.Contains(prize.pieces.Append(prize.alone), piece => piece.Object.Active && piece.words.Text.Contains(words));
        Assert.False(prize.Show(Tables.Row<SceneNode>(102))); // what somebody was before has prizes of its own
    }

    /// <summary>
    /// With all stars, a next time of 49 gives both the text on the map and the seconds to beat.
    /// With 0 the map stays empty and the player's own 56 is the goal, and without the last star
    /// there is neither.
    /// </summary>
    [Theory]
    [InlineData(1, 49, "Beat Theo: 0:49", 49)]
    [InlineData(1, 0, null, 56)] // nobody is faster: one still has oneself
    [InlineData(0, 49, null, null)] // first comes the star
    public void Who_has_all_stars_of_a_level_still_has_a_time_to_beat(int lastStar, int next, string? onMap, int? seconds)
    {
        GameLibrary.mapOrdinary = new() { [100] = new() { [101] = [1, 1, lastStar] } };
        BestTimes.Take((JsonMap)Json.Read($$"""{ "101": { "own": [56, 2, {{next}}], "next": "Theo" } }""")!);
        Assert.Equal((onMap, seconds), (BestTimes.OnMap(101), BestTimes.ToBeat(101)?.Seconds));
    }

    [Fact]
    public void The_city_rests_behind_a_panel_that_stays_longer_than_a_second()
    {
        Enter();
        var camera = Camera.Main!;
        var mask = camera.LayerMask;
        // Half a second is too short for the city to rest. The return must also call off the
        // pending rest, or the mask would be gone 1.5 seconds later.
        ShowOrHideModel.ShowEvent!(false);
        host.Run(0.5f);
        ShowOrHideModel.ShowEvent(true);
        host.Run(1.5f);
        Assert.Equal(mask, camera.LayerMask);
        ShowOrHideModel.ShowEvent(false);
        host.Run(1.5f);
        Assert.Equal(0, camera.LayerMask);
        ShowOrHideModel.ShowEvent(true);
        // No time is run after the event, so the city has to be back at once.
        Assert.Equal(mask, camera.LayerMask);
    }

    /// <summary>
    /// The value is health divided by the most: 97 of 100 gives 0.97, with the marker at 157.1 and
    /// shrunk to 0.8. A null x stands for a hidden marker, as with 80 of 100 and a shield of 30.
    /// </summary>
    [Theory]
    [InlineData(50, 100, 0, 0.5f, 0, 58f, 1)]
    [InlineData(97, 100, 0, 0.97f, 0, 157.1f, 0.8f)]
    [InlineData(80, 100, 30, 0.8f, 1, null, 0)]
    public void The_health_bar_marks_its_end_and_shows_the_shield(float health, float most, float shield, float value, float alpha, float? x, float size)
    {
        Enter();
        var strip = UIRole.Instance!;
        strip.OnHpBarChange(health, most, shield);
        Assert.Equal((value, alpha, x is not null), (strip.hpSlider.Value, strip.SpSheild.Alpha, strip.hpSpliter.Object.Active));
        if (x is null)
            return;
        Assert.Equal(x.Value, strip.hpSpliter.Object.LocalPosition.X, 0.1f);
        Assert.Equal(size, strip.hpSpliter.Object.LocalScale.X, 0.01f);
    }

    [Fact]
    public void A_free_draw_calls_once_its_time_has_come()
    {
        Enter();
        (LotteryInfoModel.Instance.goldTime, LotteryInfoModel.Instance.diamondTime) = (Auxiliary.GetNowTime() + 3, Auxiliary.GetNowTime() + 100);
        UI_Setting.GetInstance()!.SetFreshValue(1, true, true);
        // After 1.5 seconds the gold draw, due in 3, is not yet free. After 5.5 it is, while the
        // diamond draw, due in 100, is not, so 1 is the single entry under the badge.
        host.Run(1.5f);
        Assert.False(RedPointManager.Instance.JudgeSysIsExistInDic(EnumRedPoint.RP_DRAW));
        host.Run(4);
        Assert.Equal([1], RedPointManager.Instance.GetChildObjListByKey(EnumRedPoint.RP_DRAW)!);
    }

    [Fact]
    public void A_page_shows_its_currencies_in_their_order()
    {
        Enter();
        // Two currencies are asked for, so the third place must stay hidden.
        var bar = Control.CreatPrefab(UIPanelID.UIMoney, null, [MoneyType.Energy, MoneyType.Gold])!.GetComponent<UIMoneyManager>()!;
        host.Run(0.2f);
        Assert.Equal(("86/120", "128.4K"), (bar.firstLabel.text, bar.secondLabel.text));
        Assert.Equal(("tili", true, false), (bar.firstSprite.spriteName, bar.secondObj.Active, bar.thirdObj.Active));
        me.RoleMoneyHadler(MoneyType.Gold, 5);
        me.ActionPointHandler(ActionPointType.Energy, 130);
        Assert.Equal(("[5eaeff]130[-]/120", "5"), (bar.firstLabel.text, bar.secondLabel.text));
        host.Run(0.1f);
        // Measured 0.1 seconds after the change, while the number is still enlarged.
        Assert.True(bar.secondObj.LocalScale.X > 1);
        // The same place is set twice in a row, and the later currency must win in both text and
        // picture.
        bar.SetMoneyUIDataByIndexAndType(0, MoneyType.Gold);
        bar.SetMoneyUIDataByIndexAndType(0, MoneyType.Diamond);
        Assert.Equal(("60", "zuanshi"), (bar.firstLabel.text, bar.firstSprite.spriteName));
    }

    [Fact]
    public void Townspeople_stand_around_and_turn_to_who_comes_close()
    {
        Enter();
        var player = CharacterManager.playerCS!.Object;
        var harbourMaster = NPCManager.GetSingle().GetNpcObj(101)!;
        Assert.InRange(CreatePeople.Instance.NpcDic.Count, 10, 37);
        Assert.Equal(140, harbourMaster.Angles.Y, 1f);
        player.Position = harbourMaster.Position + new System.Numerics.Vector3(0, 0, 1);
        host.Run(2);
        // The difference is taken as an angle, so that 359 and 1 degrees count as close to each
        // other.
        Assert.Equal(0, Maths.DeltaAngle(Maths.Bearing(player.Position - harbourMaster.Position), harbourMaster.Angles.Y), 1f);

        // From 100 away the people are removed altogether, not just turned back.
        player.Position = harbourMaster.Position + new System.Numerics.Vector3(0, 0, 100);
        host.Run(1);
        Assert.Empty(CreatePeople.Instance.NpcDic);
        player.Position = new System.Numerics.Vector3(32, 0, 25);
        host.Run(1);
        // The harbour master is looked up again, because the object from before went with the
        // others. The new one must stand at the resting angle of 140.
        Assert.Equal(140, NPCManager.GetSingle().GetNpcObj(101)!.Angles.Y, 1f);
    }

    private static string Read(string path) => At(path).GetComponent<Label>()!.Text;

    private static bool IsShown(string path) => At(path).ActiveInTree;

    private static SceneObject At(string path)
    {
        // Cuts at the first slash: UIRole/Purse/GoldCount looks for UIRole first and for
        // Purse/GoldCount below it. A path therefore needs at least one slash.
        var cut = path.IndexOf('/');
        return World.Find("MajorCityDefaultPanle(Clone)")!.Find(path[..cut])!.Find(path[(cut + 1)..])!;
    }

    private void Enter()
    {
        Harbour.Engine.Scenes.Load("UI_MajorCity01");
        // The menu's instance marks the end of loading; the half second after it lets the screen
        // settle before it is read.
        Assert.True(host.RunUntil(() => UI_Setting.GetInstance() != null, 5));
        host.Run(0.5f);
    }
}
