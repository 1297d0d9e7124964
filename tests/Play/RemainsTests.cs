/*
 * Compares snapshots of the game's static fields to show that neither a player nor a battle leaves
 * anything for the next. One test takes a snapshot at the login before anybody has entered and
 * another after a logout, then lets a second player in and searches for the first one's name. The
 * other test goes through Battles in one running game and compares the town after each battle with
 * the town before it. Play carries out the scripts, which name panels and buttons by their paths,
 * so the scripts depend on those names. The regular expressions at the end decide which
 * differences count.
 */
using System.Text.RegularExpressions;
using Harbour.Engine;
using Harbour.Game;

namespace Harbour.Play.Tests;

/// <summary>Nothing of one player is left for the next, and nothing of one battle for the next: docs/state.md.</summary>
public sealed partial class RemainsTests : Journey
{
    /// <summary>
    /// Ids of things, each handed to BeginGrown with an amount of 5000 before the battles.
    /// </summary>
    private const int Diamonds = 114000200, Gold = 114000300;

    /// <summary>
    /// Starts in the town and ends with the same two steps that come before the first snapshot, a
    /// wait for the login button and a pass of 2, so that both snapshots are taken at the same
    /// place.
    /// </summary>
    private const string LogOut = """
        tap UIRole/RoleIconBorder
        wait UIRoleSettingPanel
        tap UIRoleSettingPanel/CheckBoxs/2
        wait SystemSetting/Buttons/ChangeAccountBtn
        pass 0.5
        tap SystemSetting/Buttons/ChangeAccountBtn
        pass 0.5
        tap UIPopUp/EnsureBtn
        wait UILogin/ThirdLoginBtn 20
        pass 2
        """;

    /// <summary>
    /// Goes from the login to the town with a new role. The name Juniper mustn't contain the first
    /// player's, or the search for that would find it. Seeing level 1 shows that a new role has
    /// come in and not the grown one.
    /// </summary>
    private const string SomebodyElse = """
        tap UILogin/ThirdLoginBtn
        wait UIPopUp 5
        pass 0.5
        tap UIPopUp/EnsureBtn
        wait UISelectServer
        tap UISelectServer/StartGameBtn
        wait UICreateRole 20
        tap UICreateRole/ConfirmBtn
        wait UICreateName
        pass 0.3
        type UICreateName/NicknameInput Juniper
        tap UICreateName/ConfirmBtn
        wait MajorCityDefaultPanle 30
        see UIRole/LevelPlate/Level 1
        pass 3
        """;

    /// <summary>
    /// Stops at the level scene. EnterLevel does the rest, which is why the entries in Battles that
    /// use this way carry a level above 0.
    /// </summary>
    private const string Story = """
        tap EctypeBtn
        wait LevelScene
        pass 1
        """;

    /// <summary>
    /// Joined straight to what ToSupply returns. This text has no line break of its own, so the one
    /// between the two steps has to come from the way before it. The same goes for the other joined
    /// scripts, as a raw string has no break after its last line.
    /// </summary>
    private const string Depart = "tap SceneEntry/BtnBattle";

    /// <summary>
    /// The way out through the pause menu. Battles that are waited out to their result, PVP3 and
    /// Throne, have an ending of their own instead.
    /// </summary>
    private const string GiveUp = """
        tap PanelBtns/Btn/Row/PauseBtn
        wait UIPause/QuitBattleBtn
        pass 0.5
        tap UIPause/QuitBattleBtn
        """;

    private static readonly int[] Heroes = [201000900, 201001400, 201002700, 201000100];

    /// <summary>From the town into each kind of battle, and out of it. Those that leave a level behind come before those that have none.</summary>
    private static readonly (SceneType Kind, string In, string Out, int Level)[] Battles =
    [
        (SceneType.KM, Story, GiveUp, 101),
        (SceneType.ES, Story, GiveUp, 207),
        (SceneType.MB1, ToTheCourts + "tap UIArenaModePanel/SoloBtn" + SendTheBest, GiveUp, 0),
        (SceneType.TD, Story, GiveUp, 213),
        (SceneType.KV, Story, GiveUp, 307),
        (SceneType.TP, Story, GiveUp, 407),
        (SceneType.Dungeons_MB1, Story, GiveUp, 413),
        (SceneType.ACT_EXP, ToSupply("Drug") + Depart, GiveUp, 0),
        (SceneType.ACT_GOLD, ToSupply("Gold") + Depart, GiveUp, 0),
        (SceneType.ACT_POWER, ToSupply("DarkCanyou") + Depart, GiveUp, 0),
        (SceneType.ACT_AGILE, ToSupply("SnowLand") + Depart, GiveUp, 0),
        (SceneType.ACT_INTEL, ToSupply("Wetlands") + Depart, GiveUp, 0),
        (SceneType.PVP3, ToTheStage + """
            tap UIAbattiorList/OtherPlayer/PlayerHero3/Btn
            wait NewUIEmbattle
            pass 1
            tap NewUIEmbattle/ConfirmBtn
            """, """
            wait AbattoirWinPanel 60
            pass 1
            tap AbattoirWinPanel/WinPanel/ConfirmBtn
            wait UIAbattiorList/LogBtn
            pass 1
            tap UIAbattiorList/BackBtn
            wait UIPvP/BackBtn
            pass 1
            tap UIPvP/BackBtn
            """, 0),
        (SceneType.SocietyBoss, """
            tap SocietyBtn
            wait UINotJoinSocietyPanel/SocietyScrollView/Grid/societyItem0
            pass 1
            tap UINotJoinSocietyPanel/bt1
            pass 0.5
            type UICreateSocietyPanel/NameInput Late Lanterns
            tap UICreateSocietyPanel/CreateBtn
            wait UIHaveJoinSocietyPanel
            pass 3
            tap UIHaveJoinSocietyPanel/CheckBoxs/Activities
            pass 1
            tap UIHaveJoinSocietyPanel/Activity/Dynamic/ActivityScrollView/ActivityIconMultList/0/Bg
            wait UISocietyBossPanel/AwardGrid
            pass 1
            tap UISocietyBossPanel/BattleBtn
            """ + SendTheBest, GiveUp, 0),
        (SceneType.WorldBoss, ToTrials + """
            tap PvePanel/godsWardBtn
            wait UIChallengeBossPanel/Bottom/BattleBtn
            pass 1
            tap UIChallengeBossPanel/Bottom/BattleBtn
            """ + SendTheBest, GiveUp, 0),
        (SceneType.TeamBoss, ToTheTeamsGuest + """
            tap UIActivityTeam/BattleBtn
            wait UITeamRoomPanel 5
            pass 1
            tap UITeamRoomPanel/TeamRoomCreatTeamBtn
            wait UITeamPanel 5
            wait UITeamPanel/TeamPanelStartBtn/UI_anniu_tishi 300
            tap UITeamPanel/TeamPanelStartBtn
            """, GiveUp, 0),
        (SceneType.MB3, ToTheCourts + "tap UIArenaModePanel/V3Btn" + SendTheBest, GiveUp, 0),
        (SceneType.Expedition, ToTrials + """
            tap PvpPanel/expeditionBtn
            wait UIExpeditionSelectLvl
            pass 1
            tap UIExpeditionSelectLvl/Panel_Button/0
            wait UIExpeditionPassType
            pass 1
            tap UIExpeditionPassType/ChallengeBtn
            wait UIBlessingPanel
            pass 1
            tap UIBlessingPanel/Winds/1
            tap UIBlessingPanel/SureBtn
            gone UIBlessingPanel
            pass 1
            tap PanelItems/0/0
            wait UIExpeditionEnemyInfo
            pass 1
            tap UIExpeditionEnemyInfo/PrepareBtn
            """ + SendTheBest, GiveUp, 0),
        (SceneType.EndlessTrial, ToTrials + """
            tap PvePanel/endlessTrial
            wait UIEndlessTrial
            pass 1
            tap Embattle/EmbattleBtn
            wait UIEmbattle/HeroListScrollView/Grid/0
            pass 1
            tap UIEmbattle/ConfirmBtn
            gone UIEmbattle
            pass 0.5
            tap Info/ChallengeBtn
            """, GiveUp, 0),
        (SceneType.Throne, ToTrials + """
            tap PvePanel/throneBtn
            wait UIIceTowerPanel
            pass 2
            tap battleBtn
            """ + SendTheBest, """
            wait UIThroneResult/Win 120
            pass 1
            tap UIThroneResult/Win/DareBtn
            """, 0),
    ];

    /// <summary>Open maps, and what nothing enters.</summary>
    private static readonly SceneType[] NotFought =
        [SceneType.NONE, SceneType.BO, SceneType.MB5, SceneType.XinShou, SceneType.Friends, SceneType.FD_LG, SceneType.FD_SGSL];

    protected override EngineRoom[] MoreRooms => EngineRoom.ForUnits;

    protected override DateTime? Day => new(2026, 1, 11, 18, 0, 0, DateTimeKind.Utc); // on Sundays all is open

    /// <summary>
    /// Two searches, because they find different things: the comparison shows values that a logout
    /// didn't put back, and the search for the name shows what still tells of the first player once
    /// the second has changed everything else.
    /// </summary>
    [Fact]
    public void The_next_player_finds_nothing_of_the_one_before()
    {
        BeginGrown(Heroes);
        // Read while the first player is still in the game, as the mark to search for at the end.
        var name = playerData.GetInstance().selfData.playeName;
        End();

        Begin();
        Play("wait UILogin/ThirdLoginBtn 20\npass 2");
        // With depth 2 the fields of a static object are noted, and the fields of the objects in
        // those, but nothing deeper is opened. Snapshots that are compared need the same depth: a
        // path that only one of them reaches would be listed as a difference.
        var fresh = new Remains(2);
        Play(Return + "\nwait Thea 10\npass 2\n" + LogOut);
        NothingIsLeft(new Remains(2).Since(fresh).Where(static line => !Workings().IsMatch(line)));
        Play(SomebodyElse);
        // Looks for the name itself, not for differences, since a second player changes many
        // values rightly. As only matching lines come back, it can look 9 deep without drowning
        // the result.
        NothingIsLeft(new Remains(9).Holding(name).Where(static line => !line.StartsWith("DesktopPublisher.", StringComparison.Ordinal)));
    }

    /// <summary>Each battle leaves the town as it found it, so it doesn't matter which one comes next.</summary>
    [Fact]
    public void The_next_battle_finds_nothing_of_the_one_before()
    {
        // Makes the list complete: a kind of scene that is neither in Battles nor in NotFought
        // fails here, before anything is played.
        Assert.Empty(Enum.GetValues<SceneType>().Except(NotFought).Except(Battles.Select(static battle => battle.Kind)));
        BeginGrown(Heroes, new Growth(14000), (Diamonds, 5000), (Gold, 5000));
        // The highest level that Battles enters.
        HaveWon(413);
        Global.isRoomTold = true; // else the first level asks for a larger team
        // The panels open now belong to the town. They are remembered so that whatever a battle
        // adds can be closed again.
        var (town, panels) = (new Remains(1), GUIManager.Instance.GetAllOpenUI().Keys.ToArray());
        var left = new List<string>();
        foreach (var (kind, way, end, level) in Battles)
        {
            // Each way begins in the town, so it relies on the last round having come home and
            // closed its panels.
            Play(way);
            if (level > 0)
                EnterLevel(level);
            Play("wait BattleHud 60\npass 5");
            var battle = SceneBaseManager.instance!;
            Assert.Equal(kind, battle.sceneType);
            // Leaves only after the battle has really begun: either there is a StarBoss, or units
            // of different groups are present. Units of groups 1 and 1 count as one group and the
            // waiting goes on; 1 and 2 make two and end it.
            Assert.True(Host.RunUntil(() => SceneToEscape.instance.Alive()?.StarBoss != null || battle.agents.Select(static unit => unit.groupIndex).Distinct().Count() > 1, 40),
                $"Nobody has come to {kind}");
            Play(end);
            // The scene alone isn't enough, as the next way taps buttons of the town, so its
            // UI_Setting has to be there too.
            Assert.True(Host.RunUntil(static () => GameLibrary.IsMajorScene() && UI_Setting.GetInstance() != null, 40), $"No way home from {kind}");
            Host.Run(3);
            var now = new Remains(1);
            // A line counts if it starts with Global or GameLibrary and isn't one of those
            // OfOneKind lets pass. A change of Global.LastMapID, for example, matches both
            // patterns and is dropped.
            left.AddRange(now.Since(town).Where(static line => OfBattles().IsMatch(line) && !OfOneKind().IsMatch(line)).Select(line => $"after {kind}: {line}"));
            // The next round compares with this snapshot and not with the first, so a leftover is
            // told once, under the kind that caused it.
            town = now;
            foreach (var panel in GUIManager.Instance.GetAllOpenUI().Keys.Except(panels))
                Control.HideGUI(panel);
            Host.Run(1);
        }

        // Checked after the last battle, so that one run tells the leftovers of all kinds
        // together.
        NothingIsLeft(left);
    }

    /// <summary>
    /// Uses the lines themselves as the message, so a failure shows each path with what it held.
    /// </summary>
    private static void NothingIsLeft(IEnumerable<string> lines)
    {
        var left = string.Join('\n', lines);
        Assert.True(left.Length == 0, left);
    }

    /// <summary>Clocks, counters, caches and what belongs to the installation; and what has only been made meanwhile.</summary>
    [GeneratedRegex(@"^(Json|Jsontext|LogicAnimatorSystem|UnitAnimator|WidgetFields|OutLog|Tick|LoadingProgressBar|UI_Loading)\."
        + @"|^(CHandleMgr|CSendBase|ClientNetMgr|CallBackData|GUIDGenerater|GameObjectCacheAutoID|DesktopPublisher)\."
        + @"|^ThirdCamera\._vTmp|^Auxiliary\.mDeltaTime|^Game\.recordCountDown|^Global\.(IsFirstLoadingGame|LoadScenceName|onlineTimer)"
        + @"|\.(allOpenUIDic\.Count|lastButtonClick|lastRequestTime|vitalityTimer|wantLoad): |: - > ")]
    private static partial Regex Workings();

    /// <summary>
    /// Limits the comparison between battles to the static fields of these two classes and what
    /// hangs below them. The dot keeps out classes whose names merely begin the same way.
    /// </summary>
    [GeneratedRegex(@"^(Global|GameLibrary)\.")]
    private static partial Regex OfBattles();

    /// <summary>Line-ups, opponents and results that one kind of battle keeps for itself, and what the player has reached or heard.</summary>
    [GeneratedRegex(@"^GameLibrary\.(DungeonStarDic|mapBox|ArenaNumber|event\w+|fromPanel|player)\b"
        + @"|^Global\.(onlineTimer|LastMapID|isRoomTold|juedoubi|upRank|friendMgrModel|chatData\w*|buffArr|curBuff)\b"
        + @"|^Global\.(\w*FightHero|throne\w+|moba\w+Team\d?|[aA]rena\w+|EnemyArenahero|[eE]xpe\w+|endlessTrial\w+)\b")]
    private static partial Regex OfOneKind();
}
