/*
 * Drives the hero pages by scripted touches and checks their order, badges, paging and labels
 * against the player's data. Give adds things on the server and lets the game hear of them; a few
 * tests instead change the game's own list or call a button's handler directly, to reach a moment
 * that a touch can't hit. Global.selectHero is shared by the pages and decides whom an upgrade is
 * for. A rise of the player's level opens UIUpgrade, which some tests have to wait out or hide
 * before going on.
 */
using Harbour.Engine;
using Harbour.Game;
using Harbour.Server;
using Oremond;
using PB_Datas;

namespace Harbour.Heroes.Tests;

/// <summary>The pages of the heroes show who can be had and who can grow, in the order in which players look for them.</summary>
public sealed class HeroPanelTests : Journey
{
    private const int Odo = 201000200;
    private const int OdosTokens = 106000200;
    private const int Berit = 201000300;
    private const int BeritsTokens = 106000300;

    private static playerData Player => playerData.GetInstance();

    private static UIHeroList List => UIHeroList.instance!;

    [Fact]
    public void The_list_begins_with_those_who_can_be_called_and_the_arrows_follow_it()
    {
        Begin();
        Play(Newcomer);
        var own = Player.herodataList.Single().id;
        // Ten tokens are enough for Odo. Berit needs twenty, so with nineteen she must stay among
        // those who can't be called.
        Give([[OdosTokens, 10], [BeritsTokens, 19]]);
        Play("tap Ways/HeroBtn\nwait UIHeroList/HeroListScrollView/Grid/1");

        // Berit lacks one token.
        Assert.Equal([Odo, own], List.heroList.Take(2).Select(static hero => hero.id));
        // Behind the callable and the owned heroes come the rest, the rarest first and, among
        // equals, the higher id first.
        Assert.Equal(List.heroList.Skip(2).OrderByDescending(static hero => hero.node!.rarity).ThenByDescending(static hero => hero.id),
            List.heroList.Skip(2));
        Assert.Equal(43, List.heroList.Count);

        Play("tap UIHeroList/HeroListScrollView/Grid/0/SummonBtn\nwait UILottryHeroEffect\npass 1.5\ntap UILottryHeroEffect/SpriteBtn\ngone UILottryHeroEffect");
        Assert.True(Player.GetHeroDataByID(Odo)!.isHas);
        // The twentieth token arrives while the list is open, and Berit must move to the top
        // without its being opened again.
        Give([[BeritsTokens, 1]]);
        Assert.Equal(Berit, List.heroList[0].id);

        List.typeHeroTab.DefauleIndex = (int)HeroType.MeatShield;
        Assert.All(List.GetHeroData()!, static hero => Assert.Contains((int)HeroType.MeatShield, hero.node!.describe!.value));
        // Rows that the filter leaves over must be switched off, or heroes of the former tab would
        // still be seen.
        Assert.Equal(List.GetHeroData()!.Count, List._goList.Count(static row => row.Object.Active));

        // From the first hero back to the last one, and on to the first again.
        var tanks = List.GetHeroData()!;
        // Opened on the first of the filtered heroes, so that one step to the left has to wrap
        // round to the last.
        Control.ShowGUI(UIPanelID.UIHeroDetail, EnumOpenUIType.Fullscreen, false, [1, HeroType.MeatShield, tanks[0]]);
        Play("pass 1\ntap UIHeroDetail/LeftBtn\npass 0.5");
        Assert.Equal(tanks[^1].id, Global.selectHero!.id);
        Play("tap UIHeroDetail/RightBtn\npass 0.5");
        Assert.Equal(tanks[0].id, Global.selectHero!.id);

        // Stars open at a higher level: the page stays.
        Play("tap UIHeroDetail/DetailsTab/2\nwait UIPromptBox\npass 0.5");
        Assert.True(Control.GetUI<GUIBase>(UIPanelID.HeroUpgrade)!.IsShow());
        Assert.Null(Control.GetUIObject(UIPanelID.HeroBreak));
    }

    [Fact]
    public void Broth_in_the_bag_makes_levels_ready_where_the_dot_leads()
    {
        Begin();
        Play(Newcomer);
        Give([[Thing.AccountExperience, 60]]);
        var hero = Player.herodataList.Single();
        // Read after the experience was given, since the player's new level is as far as the hero
        // can rise.
        var most = Player.selfData.level;
        // The pool is empty, so the levels offered below can come just from the broth in the bag.
        Assert.Equal(0, Player.selfData.expPool);
        Play("wait UIUpgrade\npass 2");
        Control.HideGUI(UIPanelID.UIUpgrade);
        Assert.True(HeroNews.Of(hero).Level);
        // The label counts the levels to be gained: a hero of level 1 under a player of level 5
        // would show 4.
        Play($"tap Ways/HeroBtn\nwait UIHeroList/HeroListScrollView/Grid/0\ntap UIHeroList/HeroListScrollView/Grid/0\nwait UIHeroDetail/Red/RedPoint1\ntap UIHeroDetail/DetailsTab/1\nsee HeroUpgrade/Upgradenumlab {most - 1}");
        Assert.Equal(ButtonState.Normal, HeroUpgrade.instance!.OneBtnUpgrade.state);
        Play($"tap HeroUpgrade/OneBtnUpgrade\nsee HeroUpgrade/LvLabel Level {most}\ngone UIHeroDetail/Red/RedPoint1");
    }

    [Fact]
    public void Levels_asked_for_one_hero_never_go_to_another()
    {
        BeginGrown([Odo], new Growth(Level: 1, Star: 1), (105010100, 40));
        var (first, second) = (Player.GetHeroDataByID(Odo)!, Player.herodataList.First(static hero => hero.id != Odo));
        Control.ShowGUI(UIPanelID.UIHeroDetail, EnumOpenUIType.Fullscreen, false, [1, HeroType.MeatShield, first]);
        Play("pass 1\ntap UIHeroDetail/DetailsTab/1\nwait HeroUpgrade/BtnUpgrade\npass 0.5");
        var before = (first.lvl, second.lvl);

        // The broth is still being drunk when the player turns to somebody else.
        HeroUpgrade.instance!.btnUpgrade.onClick!();
        // No frame runs between the click and this change, so the request is still under way when
        // the selection moves. Neither hero may gain by it.
        Global.selectHero = second;
        Host.Run(2);
        Assert.Equal(before, (first.lvl, second.lvl));

        Global.selectHero = first;
        HeroUpgrade.instance.btnUpgrade.onClick();
        Host.Run(2);
        // With the selection left alone the same click gives Odo one level, which proves that the
        // button works and the first click was really dropped.
        Assert.Equal((before.Item1 + 1, before.Item2), (first.lvl, second.lvl));
    }

    [Fact]
    public void Flasks_raise_a_hero_one_by_one_or_while_they_are_held()
    {
        Begin();
        Play(Newcomer);
        Global.selectHero = Player.herodataList.Single();
        Control.ShowGUI(UIPanelID.UIUpgradePanel, EnumOpenUIType.HalfOrChild, false, null);
        Play("tap UIUpgradePanel/BottleMultList/item5\nsee UIUpgradePanel/ExpBar 600/1,000\npass 0.4");
        // One flask holds 600: the second makes 1,200, of which 1,000 fill level 1 and 200 remain
        // in level 2.
        Play("tap UIUpgradePanel/BottleMultList/item5\nsee UIUpgradePanel/ExpBar 200/2,000\nsee UIUpgradePanel/Lv 2");

        var first = UpgradePanel.instance!.LisUpgradeItem[0];
        // True begins the holding and false ends it; the single use after that must still count.
        // Together they lift the experience from 200 to 500.
        first.m_DeleUpgrade!(first, true);
        Host.Run(0.35f);
        first.m_DeleUpgrade(first, false);
        first.m_DeleUpgradeOne!(first);
        Host.Run(0.5f);
        Assert.Equal((97, 500), (first.m_Count, UpgradePanel.instance.m_HeroData!.ExpNow));
        Play("tap UIUpgradePanel/CloseBtn\ngone UIUpgradePanel");
    }

    [Fact]
    public void Heroes_to_choose_from_come_ten_a_page()
    {
        Begin();
        Play(Newcomer);
        // Eleven is one more than a page holds, which makes a second page with a single hero. All
        // share attribute 2, so another tab can be empty.
        var others = DatasManager.Instance.GetDatas<HeroPbData>()!.Where(static row => row.released == 1 && row.attribute == 2).Take(11);
        Player.herodataList.Clear();
        Player.herodataList.AddRange(others.Select(static row => new HeroData(row.ID)));
        GUIManager.Instance.CreatPrefab(ResourceManager.Instance.LoadPrefab("Prefab/UIPanel/UIHeroUseExp")!, UiRoot.Current!.Object, null);
        Host.Run(0.5f);
        var picker = UIHeroUseExp.instance!;
        Assert.Equal((2, 1, true, false), (picker.maxPage, picker.currentPage, picker.nextPageBtn.Object.Active, picker.upPageBtn.Object.Active));
        Play("tap UIHeroUseExp/NextPageBtn");
        Assert.Equal((2, false, true), (picker.currentPage, picker.nextPageBtn.Object.Active, picker.upPageBtn.Object.Active));
        Play("tap UIHeroUseExp/TypeHeroTab/1");
        // An empty tab has no pages, but the current page goes back to 1 instead of staying at 2.
        Assert.Equal((0, 1), (picker.maxPage, picker.currentPage));
    }

    [Fact]
    public void The_bar_of_the_players_experience_runs_through_the_levels_that_were_gained()
    {
        Begin();
        Play(Newcomer);
        var bar = UIExpBar.GetInstance()!;
        Assert.Equal(0, bar.progressBarUpSprite!.Width);
        // Level 1 takes 4 and level 2 takes 5: of the 6 given, 4 are used up and 2 of 5 remain.
        Give([[Thing.AccountExperience, 2 + 4]]);
        Host.Run(3);
        Assert.Equal((2, 2, 5), (Player.selfData.level, Player.selfData.exprience, Player.selfData.maxExprience));
        // Two fifths of a full width of 1160 are 464. The three seconds before let the bar finish
        // running.
        Assert.Equal(464, bar.progressBarUpSprite.Width, 1f);
        Assert.False(bar.expEffect!.Active);
    }

    [Fact]
    public void A_hard_level_leads_to_what_helps_most_and_knows_of_it_at_once()
    {
        Begin();
        Play(Newcomer);
        Give([[Thing.AccountExperience, 60], [Thing.Gold, 5000]]);
        Play("pass 6");
        Control.ShowGUI(UIPanelID.SceneEntry, EnumOpenUIType.Fullscreen, false,
            [QvDataNodeTable<SceneNode>.GetSingleton().FindDataByType(119), OpenSourceType.Dungeons, true]);
        Play("wait SceneEntry\nsee SceneEntry/Chances/Result Slim\ntap SceneEntry/Chances/BtnStronger\nwait HeroUpgrade/BtnUpgrade\npass 1");
        Play("tap HeroUpgrade/BtnUpgrade\nsee HeroUpgrade/LvLabel Level 2\ntap UIHeroDetail/BackBtn\ngone UIHeroDetail\npass 1");
        Assert.Equal(2, Player.herodataList.Single().lvl);
        // The entry page stayed open beneath, so its label has to follow the new level by itself.
        Assert.Equal(Player.herodataList.Single().lvl.ToString(), Control.GetUI<UISceneEntry>(UIPanelID.SceneEntry)!.itemHeroPlay[0].lvlLabel.Text);
    }

    /// <summary>
    /// Each entry is a thing's id and its number. The second that passes lets the news reach the
    /// game.
    /// </summary>
    private void Give(long[][] things)
    {
        Server.Do(Player.selfData.playerId, turn => turn.Ledger.Give(things));
        Host.Run(1);
    }
}
