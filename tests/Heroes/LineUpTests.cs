/*
 * Plays the line-up screens of the real game by scripted taps and drags and compares what the
 * panel, the client's team and a restarted game hold. Most tests start with BeginWithThree, which
 * brings a newcomer to the open UIEmbattle panel with three heroes. Chosen reads that open panel
 * and Fighting the team outside it, so a choice counts as kept only when it shows in Fighting
 * after ConfirmBtn. Server.Do changes the player's state on the server behind the client's back,
 * and End followed by Begin and Return is the restart.
 */
using Harbour.Engine;
using Harbour.Game;
using Harbour.Server;

namespace Harbour.Heroes.Tests;

/// <summary>Whom the player lines up is who fights, now and after the next start.</summary>
public sealed class LineUpTests : Journey
{
    /// <summary>
    /// Leads from the city through the level map to UIEmbattle. The last wait is for Grid/2, the
    /// third cell, so the script gets through only if the player owns at least three heroes.
    /// </summary>
    private const string ToLineUp = """
        pass 1
        tap EctypeBtn
        wait Map100/LevelScene
        pass 1.5
        tap Map100/LevelScene
        wait SceneEntry/BtnLineup
        pass 1.5
        tap SceneEntry/BtnLineup
        wait UIEmbattle/HeroListScrollView/Grid/2
        pass 1
        """;

    /// <summary>
    /// These ids go to Welcome, but the heroes are then found in the game as 201000200 and
    /// 201000300.
    /// </summary>
    private static readonly int[] Cards = [107000200, 107000300];

    protected override EngineRoom[] MoreRooms => EngineRoom.ForUnits;

    private static playerData Player => playerData.GetInstance();

    /// <summary>
    /// Empty places turn into 0, so an array compares both who fights and in which place. Each read
    /// builds a new array, and an earlier one can serve as a snapshot.
    /// </summary>
    private static long[] Fighting => [.. Global.miniFightTeam.Select(static hero => hero?.id ?? 0)];

    /// <summary>
    /// Reads the panel itself, so it works only while UIEmbattle is open.
    /// </summary>
    private static long[] Chosen => [.. UIEmbattle.instance!.heroPlayList.Select(static hero => hero?.id ?? 0)];

    [Fact]
    public void Heroes_are_lined_up_by_taps_and_drags_and_stay_so()
    {
        BeginWithThree();
        var (own, odo, berit) = (Player.selfData.heroId, 201000200L, 201000300L);
        Assert.Equal([own, 0, 0, 0, 0, 0], Chosen);

        // Both others by a tap; then the second place gets the first one's figure, and the third the second one's head.
        foreach (var hero in new[] { odo, berit })
            Play($"tap UIEmbattle/HeroListScrollView/Grid/{RowOf(hero)}/Icon\npass 0.5");
        Assert.Equal([own, odo, berit, 0, 0, 0], Chosen);
        // The offsets are distances from the dragged thing to its goal. Dropping on an occupied
        // place swaps the two: [own, odo, berit] becomes [odo, own, berit].
        Play("drag UIEmbattle/Seats/0/DragSprite 270 0\npass 0.5");
        Assert.Equal([odo, own, berit, 0, 0, 0], Chosen);
        Play("drag UIEmbattle/Places/1/Frame 100 0\npass 0.5");
        Assert.Equal([odo, berit, own, 0, 0, 0], Chosen);

        // A place that isn't open takes nobody, and nobody is lost.
        Play("drag UIEmbattle/Places/0/Frame 314 0\npass 0.5");
        Assert.Equal([odo, berit, own, 0, 0, 0], Chosen);

        // Out by a drag to the list, and back into the same place.
        Play("drag UIEmbattle/Places/1/Frame -300 200\npass 0.5");
        Assert.Equal([odo, 0, own, 0, 0, 0], Chosen);
        // The goal is the second place, at 500, 668 on the screen. Rows are measured downwards but
        // drags count upwards, hence the turned subtraction for the height. For row index 4, at
        // 184, 316, the drag is 316 -352.
        Play($"drag UIEmbattle/HeroListScrollView/Grid/{RowOf(berit)}/Icon {500 - XOfRow(berit)} {YOfRow(berit) - 668}\npass 0.5");
        Assert.Equal([odo, berit, own, 0, 0, 0], Chosen);

        // The team is read only once the panel is gone, after the confirmed line-up has had time
        // to take effect.
        Play("tap UIEmbattle/ConfirmBtn\ngone UIEmbattle\npass 1");
        Assert.Equal([odo, berit, own, 0, 0, 0], Fighting);
        Assert.Equal(odo, Control.GetUI<UISceneEntry>(UIPanelID.SceneEntry)!.itemHeroPlay[0].heroData!.id);

        Play("tap SceneEntry/BtnBattle\nwait BattleHud 40\npass 2");
        Assert.Equal(odo, CharacterManager.playerCS!.CharData!.id);

        // From here on the line-up can only come from what was kept, as the panel isn't opened
        // again.
        End();
        Begin();
        Play(Return);
        Assert.Equal([odo, berit, own, 0, 0, 0], Fighting);

        // Who comes now finds no place: nobody promises that they fight along at once.
        Server.Do(Player.selfData.playerId, static turn => Harbour.Server.Heroes.Welcome(turn, 107001000, 1));
        Play("wait UILottryHeroEffect\nsee UILottryHeroEffect/Des ready when you are");
    }

    [Fact]
    public void Who_waits_takes_the_place_that_a_new_level_opens()
    {
        BeginWithThree();
        // Nobody pressed ConfirmBtn, so the two new heroes are owned but don't fight yet.
        Assert.Equal(1, Fighting.Count(static hero => hero != 0));
        // The experience is given on the server, and the script then lets the client follow. The
        // count rises from one to two, so one of the waiting heroes joins and the other stays out.
        Server.Do(Player.selfData.playerId, static turn => turn.Ledger.Give(Thing.AccountExperience, 30));
        Play("led\npass 2"); // who wants no guides lines up alone
        Assert.Equal(2, Fighting.Count(static hero => hero != 0));
    }

    [Fact]
    public void Who_finds_no_place_is_told_when_the_next_one_opens()
    {
        // The extra card makes four heroes. With the player's own hero and two taps the three open
        // places are full, which leaves the fourth as the one who is announced.
        BeginWithThree(107001700);
        foreach (var hero in new[] { 201000200, 201000300 })
            Play($"tap UIEmbattle/HeroListScrollView/Grid/{RowOf(hero)}/Icon\npass 0.5");
        Play("tap UIEmbattle/ConfirmBtn\ngone UIEmbattle\npass 1\nsee SceneEntry/LaWaits Tansy comes along from level 5");
    }

    [Fact]
    public void A_line_up_that_the_server_refuses_gives_way_to_the_former()
    {
        BeginWithThree();
        var former = Fighting;
        Play($"tap UIEmbattle/HeroListScrollView/Grid/{RowOf(201000200)}/Icon\npass 0.5");
        // The order matters: the hero is picked while still owned and removed before the
        // confirmation, so the client sends a line-up with a hero that the server no longer knows.
        Server.Do(Player.selfData.playerId, static turn => turn.Of<Roster>().Heroes.Remove(201000200));
        Play("tap UIEmbattle/ConfirmBtn\ngone UIEmbattle\npass 1");
        Assert.Equal(former, Fighting);
    }

    [Fact]
    public void The_player_chooses_which_skill_a_called_hero_brings()
    {
        BeginWithThree();
        // Only the client's level changes here. The panel is therefore closed and opened again, so
        // that it is built with the new level.
        Player.selfData.level = 30; // calls are open
        Play("tap UIEmbattle/BackBtn\ngone UIEmbattle\npass 0.5\ntap SceneEntry/BtnLineup\nwait UIEmbattle/HeroListScrollView/Grid/2\npass 1");
        var (panel, hero) = (UIEmbattle.instance!, Player.GetHeroDataByID(201000200)!);
        // The tap puts the hero into the second place, and 214 to the right lies the place with
        // index 3. The same place is 314 from the first one, where the drag of the first test is
        // turned away.
        Play($"tap UIEmbattle/HeroListScrollView/Grid/{RowOf(hero.id)}/Icon\npass 0.5\ndrag UIEmbattle/Places/1/Frame 214 0\npass 0.5");
        Assert.Equal(hero.id, Chosen[3]);
        // A long press on the place opens the skill panel. Grid/1 is the second entry by position,
        // while the hero's skill index becomes 2, so that index counts from one.
        Play("press UIEmbattle/Places/3/Frame\npass 1.5\nrelease\npass 0.5\ntap SummonHeroSkillPanel/Grid/1/Bg\npass 0.5");
        Assert.Equal((2, false), (hero.summonHeroSkillIndex, panel.summonHeroSkillPanel.Object.Active));
    }

    [Fact]
    public void A_formation_keeps_its_heroes_on_their_points_also_after_a_restart()
    {
        BeginWithThree();
        var own = Player.selfData.heroId;
        Play("tap UIEmbattle/BackBtn\ngone UIEmbattle\nopen NewUIEmbattle\npass 1");
        var panel = NewUIEmbattle.instance!;

        // Open Door: three points at the back, two in front, one in hiding. The front fills first, by itself. The next formation has two at the back.
        long[] line = [.. panel.heroPlayList.Select(static hero => hero?.id ?? 0)];
        Assert.Contains(own, line);
        // Three heroes fill both front points, 3 and 4, and the one left over goes to the first
        // point at the back.
        Assert.Equal([true, false, false, true, true, false], line.Select(static hero => hero != 0));
        Play("drag NewUIEmbattle/Places/3/Frame 94 0\npass 0.5");
        Assert.Equal([line[0], 0, 0, line[4], line[3], 0], panel.heroPlayList.Select(static hero => hero?.id ?? 0));
        Play("tap NewUIEmbattle/Types/Grid/2\npass 0.5\ntap Details/UseBtn\npass 0.5");
        Assert.Equal(3, panel.heroPlayList.Count(static hero => hero != null));
        Play("tap NewUIEmbattle/ConfirmBtn\ngone NewUIEmbattle\npass 1");

        // Empty seats are dropped and the rest sorted by key, so that the comparison after the
        // restart doesn't depend on the order in which the seats are stored.
        var saved = Global.ArenaDefenTeamInfo.standPoint.Where(static seat => seat.Value != 0).OrderBy(static seat => seat.Key).ToArray();
        Assert.Equal((2, 3), (Global.ArenaDefenTeamInfo.formationId, saved.Length));
        End();
        Begin();
        Play(Return);
        Assert.Equal(2, Global.ArenaDefenTeamInfo.formationId);
        Assert.Equal(saved, Global.ArenaDefenTeamInfo.standPoint.Where(static seat => seat.Value != 0).OrderBy(static seat => seat.Key));
    }

    /// <summary>
    /// Gives -1 for a hero who isn't in the list, which makes a path that no cell has. Rows shift
    /// as the list changes, so it is asked anew for each script.
    /// </summary>
    private static int RowOf(long hero) => UIEmbattle.instance!.heroItemList.FindIndex(row => row.heroData!.id == hero);

    /// <summary>
    /// The list has three columns, 102 apart, the first at 82. Index 4 is in the middle column: 82
    /// + 102 * 1 = 184.
    /// </summary>
    private static int XOfRow(long hero) => 82 + 102 * (RowOf(hero) % 3);

    /// <summary>
    /// Rows are 112 apart and start at 204, so index 4, in the second row, is at 316.
    /// </summary>
    private static int YOfRow(long hero) => 204 + 112 * (RowOf(hero) / 3);

    /// <summary>
    /// The three are the player's own hero and the two of Cards; others come on top. It ends with
    /// UIEmbattle open, which Chosen and RowOf need.
    /// </summary>
    private void BeginWithThree(params int[] others)
    {
        Begin();
        Play(Newcomer);
        foreach (var card in (int[])[.. Cards, .. others])
        {
            // Each arrival opens its own effect screen, which has to be tapped away before the
            // next hero comes and before ToLineUp can reach the city's buttons.
            Server.Do(Player.selfData.playerId, turn => Harbour.Server.Heroes.Welcome(turn, card, 1));
            Play("wait UILottryHeroEffect\npass 1.5\ntap UILottryHeroEffect/SpriteBtn\ngone UILottryHeroEffect");
        }

        Play(ToLineUp);
    }
}
