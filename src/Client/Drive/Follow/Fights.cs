/*
 * Takes the player through one kind of fight after another and keeps pages of each in an album.
 * SeeAll hands every fight to See as a name and an action that leads to its door, either Enter for
 * levels or Go for outings. See starts from home, runs that action, waits until IsFighting holds,
 * keeps what the fight shows and lets Settle end it. It then goes home through the result pages
 * and keeps those as well. A fight that doesn't come is noted as closed, and the next one follows.
 */
using Harbour.Engine;
using Harbour.Game;
using Oremond;

namespace Harbour.Client;

/// <summary>
/// Goes into a fight of each kind, rests in it, and then has lost, or won: so an album has all that opens during a fight and after it. Who wins is
/// settled from outside; what is shown afterwards is the game's own answer.
/// </summary>
internal sealed class Fights(Driver driver, Follower follower, Album album) : Errand(driver, follower)
{
    /// <summary>
    /// A fight to be won goes on for up to 20 seconds before it is settled, one to be lost for 8,
    /// both after the first SecondsToResult. ComesSeconds limits the wait for a fight to begin.
    /// </summary>
    private const float DefeatAfter = 8, VictoryAfter = 20, ComesSeconds = 60, SecondsToResult = 4;
    /// <summary>
    /// As an outing's function, Town means that nothing has to be unlocked, so SeeAll doesn't ask
    /// FunctionOpenMng about it.
    /// </summary>
    private const int Town = 0, GatesOfPage = 8, LongestVisit = 200;

    /// <summary>The gate of the expedition to which one has come. Chests lie between them.</summary>
    private const string Gate = "gate";

    private const string Duels = "Ways/ArenaABtn", Courts = "UIPvP/ArenaBtn", Roads = "Ways/EnchantBtn", Trials = "BtnTypePanel/PVEBtn";
    private const string Pause = "PanelBtns/Btn/Row/PauseBtn", Auto = "PanelBtns/Btn/Row/AutoBtn", Card = "UnFlopCard", GuildPages = "UIHaveJoinSocietyPanel/";

    private const string Scores = "PanelBtns/MobaStatic", Damage = "damageInfoBtn", DamagePage = "UIDamageInfoPanel";
    private const string Break = "EndlessTrialBattlePanel/Widget2/", GoOn = Break + "Container1/ChallengeButton", Enough = Break + "Container1/QuitButton", AllHeld = Break + "Container2/RewardButton";

    /// <summary>Who has come so far on the breakwater sees its end.</summary>
    private const int NearLastWave = 85;

    /// <summary>What still lies between the way and the fight.</summary>
    private static readonly string[] SetOff = ["UIPopUp/EnsureBtn", "SceneEntry/BtnBattle", "NewUIEmbattle/ConfirmBtn", "RightAnchor/Tween/battleBtn"];

    /// <summary>What the evenings leave out. On a way that one has gone before, some of its steps aren't there any more.</summary>
    private static readonly Outing[] Others =
    [
        new("Three a side", 17, 1, Duels, Courts, "UIArenaModePanel/V3Btn"),
        new("Live match", 17, 1, Duels, Courts, "UIArenaModePanel/Modes/Live", "UIArenaModePanel/V3Btn", "UIOrganizeTeamPanel/MatchBtn", "OwnerGrid/1", "UICombatReadinessPanel/ReadyTeam/Confirm"),
        new("Beyond the Chart", Town, 1, Roads, Trials, "PvpPanel/expeditionBtn", "UIExpeditionSelectLvl/Panel_Button/0", "UIExpeditionPassType/ChallengeBtn", "UIBlessingPanel/Winds/1", "UIBlessingPanel/SureBtn",
            Gate, Gate, Gate, "UIExpeditionEnemyInfo/PrepareBtn"),
        new("Sparring", Town, 1, "Ways/FriendBtn", "UIFriendPanel/BoxGroup/Fights", "UIFriendPanel/FightView/PkBtn"),
        new("Lady Nacre", 20, 1, "SocietyBtn", GuildPages + "CheckBoxs/Activities", GuildPages + "Activity/Dynamic/ActivityScrollView/ActivityIconMultList/0/Bg", "UISocietyBossPanel/BattleBtn"),
        new("The Four-Poster", Town, 1, Roads, Trials, "PvpPanel/teamBossBtn", "UIActivityTeam/BattleBtn", "0/TeamRoomJoinBtn", "UITeamPanel/TeamPanelSetBtn", "UITeamPanel/TeamPanelStartBtn"),
    ];

    /// <summary>A level of each kind that the story has.</summary>
    private static readonly (string Name, int Level)[] Levels = [("Level", 109), ("Escape", 111), ("Escort", 113), ("Defence", 115), ("Point", 407), ("Story duel", 413)];

    public void SeeAll(bool isWon)
    {
        foreach (var (name, level) in Levels)
        {
            See(name, isWon, () =>
            {
                // Without a row, or below its pass_lv, nothing is opened; See then waits out
                // ComesSeconds and keeps the level as closed.
                if (QvDataNodeTable<SceneNode>.GetSingleton().FindDataByType(level) is { } row && Player.selfData.level >= row.pass_lv)
                    Enter(row);
            });
        }

        // Tried only in a round of victories, and only while the highest level has no star yet.
        if (isWon && GameLibrary.GetMaxLevel(1) is var next && GameLibrary.LevelStar(next) == 0 && QvDataNodeTable<SceneNode>.GetSingleton().FindDataByType(next) is { } first)
            See("New level", isWon, () => Enter(first));
        // The filter for presents applies to Outings.All alone; Others are added after it. An
        // outing whose function is shut is passed over without a page, unlike a level.
        foreach (var outing in Outings.All.Where(static outing => !outing.IsForPresents).Concat(Others))
        {
            if (outing.Function == Town || FunctionOpenMng.GetInstance().GetFunctionOpen(outing.Function))
                See(outing.Name, isWon, () => Go(outing));
        }
    }

    private void See(string name, bool isWon, Action enter)
    {
        Follower.GoHome();
        // With this set, Follower.Play doesn't count a loss as the story's. It is set after GoHome
        // and stays set when See returns.
        Follower.IsOut = true;
        enter();
        for (var end = Time.RealSeconds + ComesSeconds; Time.RealSeconds < end && !IsFighting; Driver.Pass(LookPeriod))
        {
            Follower.ChooseTeam();
            // The first free button in the order of SetOff is pressed, one each round, since a
            // press may bring up the page with the next.
            if (SetOff.Select(static button => Driver.FreePoint(button)).FirstOrDefault(static point => point is not null) is { } next)
                Driver.Touch(next);
        }

        if (!IsFighting)
        {
            Console.WriteLine($"       {name} can't be entered");
            album.Keep($"{name}, closed");
            return;
        }

        var story = $"{name}, {(isWon ? "won" : "lost")}";
        Driver.Pass(SecondsToResult);
        if (Driver.FreePoint(Pause) is not null && !isWon)
        {
            Tap(Pause);
            Driver.Pass(ReadingSeconds);
            album.Keep($"{name}, paused");
            Tap("UIPause/ContinueBattleBtn");
        }

        // The button switches both ways, so it is tapped only while auto mode is off.
        if (!GameLibrary.autoMode && Driver.FreePoint(Auto) is not null)
            Tap(Auto);
        // Stops early if the fight ends by itself; Settle then finds nothing to end.
        for (var end = Time.RealSeconds + (isWon ? VictoryAfter : DefeatAfter); Time.RealSeconds < end && IsFighting;)
            Driver.Pass(LookPeriod);
        album.Keep($"{name}, fight");
        if (Driver.FreePoint(Scores) is not null && Tap(Scores))
        {
            Driver.Pass(ReadingSeconds);
            album.Keep($"{name}, everybody");
            Tap("MobaStatInfo/CloseBtn");
        }

        Settle(isWon);
        Driver.Pass(SecondsToResult);
        var page = 0;
        // GoHome calls this before each touch that closes a page, so two result pages become "won,
        // 1" and "won, 2". Pages met once back in town aren't kept.
        Follower.GoHome(() =>
        {
            if (GameLibrary.IsMajorScene())
                return;
            Driver.Pass(2);
            album.Keep($"{story}, {++page}");
            // The damage page is closed again here because GoHome afterwards touches the point it
            // had found before this call.
            if (Driver.FreePoint(Damage) is { } damage && Driver.Find(DamagePage) is null)
            {
                Driver.Touch(damage);
                Driver.Pass(1);
                album.Keep($"{name}, who did what");
                Tap(DamagePage + "/Mask");
            }

            if (Driver.FreePoint(Card) is not { } card)
                return;
            Driver.Touch(card);
            Driver.Pass(2);
            album.Keep($"{name}, card");
        });
        Console.WriteLine($"       {story}: {page} pages");
    }

    /// <summary>
    /// A missing scene matches no pattern and counts as no fight, which is why Settle may take the
    /// instance as present.
    /// </summary>
    private static bool IsFighting => SceneBaseManager.instance.Alive() is { isDungeonsEnd: false } and not SceneMobaBase { IsOver: true }
        && !GameLibrary.IsMajorOrYwScene() && Driver.Find("BattleHud") is not null;

    /// <summary>On courts and between waves it is the fallen who end a fight.</summary>
    private void Settle(bool isWon)
    {
        // Looks again after each blow, since the breakwater may go on with another wave; at most
        // 200 times.
        for (var looks = LongestVisit; looks > 0 && IsFighting; looks--)
        {
            var scene = SceneBaseManager.instance!;
            if (scene is SceneMobaBase { isDungeons: false } or SceneEndlessTrial)
            {
                // A match is decided by one camp unit, red for a victory and blue for a defeat; on
                // the breakwater the whole side falls. The list is copied first, so units that
                // leave it while falling don't upset the loop.
                var fallen = scene is SceneMobaBase match ? [(isWon ? match.CampRed : match.CampBlue)!] : (isWon ? scene.enemy : scene.friendly).ToArray();
                foreach (var unit in fallen)
                    unit.Hp(int.MaxValue / 2, HUDType.DamageEnemy, false, null, false);
            }
            else
            {
                scene.WinCondition(isWon, false);
            }

            Driver.Pass(1);
            if (scene is SceneEndlessTrial sea && isWon && Driver.FreePoint(Enough) is not null)
            {
                Driver.Pass(1);
                album.Keep("Endless Breakwater, held");
                // With 84 held one quits here; from 85 on one continues, so that the page for all
                // held can come.
                Tap(sea.Held >= NearLastWave ? GoOn : Enough);
            }
        }

        Driver.Pass(1);
        if (Driver.FreePoint(AllHeld) is null)
            return;
        album.Keep("Endless Breakwater, all held");
        Tap(AllHeld);
    }

    private void Go(Outing outing)
    {
        foreach (var step in outing.Way)
        {
            // The gate is worked out anew at each such step, because the count may have moved on:
            // enemy 10 gives item 10 % 8 = 2. A step that can't be tapped is only reported, and
            // the way goes on.
            if (!Tap(step == Gate ? $"UIExpeditionCall/PanelItems/{Global.expeditionChallengeEnemy % GatesOfPage}" : step))
                Console.WriteLine($"       {outing.Name}: no {step}");
            Driver.Pass(1);
            Follower.ChooseTeam();
        }
    }

    private void Enter(SceneNode level)
    {
        // Opens the level's entry page directly, without a way through town. If the tap below
        // misses, See still presses the same button from SetOff.
        Control.ShowGUI(UIPanelID.SceneEntry, EnumOpenUIType.HalfOrChild, false, [level, OpenSourceType.Dungeons, true, false]);
        Driver.Pass(1);
        Tap("SceneEntry/BtnBattle");
    }
}
