using System.Numerics;
using System.Text.Json;
using Harbour.Engine;
using Harbour.Game;
using Harbour.Server;

namespace Harbour.Play.Tests;

/// <summary>Each side task's guide leads a player who only presses what it points at to the deed that the task asks for.</summary>
public sealed class SideGuideTests : Journey
{
    private const int Player = 100001, AfterBeginning = 510;
    private const int MostSteps = 12;

    /// <summary>A guild takes ten seconds to open its door.</summary>
    private const float LongestPause = 11;

    /// <summary>Tasks whose deed takes a walk, or a day on which its place is open.</summary>
    private static readonly int[] Longer = [11301, 11601, 11801, 13901, 14601];

    /// <summary>Companions, in the order in which most players call them.</summary>
    private static readonly int[] Companions = [107001400, 107001500, 107002700, 107001100, 107002000];

    /// <summary>What there is to wear, use, combine, forge and pay with.</summary>
    private static readonly long[][] Things =
    [
        [114000100, 500000], [114000200, 3000], [114000400, 5000], [114001200, 600], [101011100, 6], [101011200, 1], [101012200, 1], [101041100, 6], [102010100, 20], [102010200, 20], [102020100, 20],
        [102050100, 20], [102050200, 10], [105010100, 8], [106001000, 40], [106001400, 40], [108010100, 5], [110000100, 20], [119010100, 10], [120011100, 2], [122051100, 1],
        [124002021, 12], [127000100, 20],
    ];

    private readonly List<string> steps = [];

    protected override EngineRoom[] MoreRooms => EngineRoom.ForUnits;

    private static bool IsPointing => UIMallScreenMask.instance.Alive()?.Object.Find("Hand")!.Active == true;

    /// <summary>Those that the server offers: their deeds are counted.</summary>
    public static TheoryData<int> Offered() => [.. Directory.GetFiles(Path.Combine(TestPack.Folder, "../../content/tables/sub_line"))
        .SelectMany(File.ReadLines).Select(static line => JsonElement.Parse(line))
        .Where(static row => SideTasks.IsCounted(row.GetProperty("server_count")[0].GetInt32())).Select(static row => row.GetProperty("taskid").GetInt32())];

    [Theory]
    [MemberData(nameof(Offered))]
    public void It_leads_to_the_deed(int task) => Lead(task, static _ => { });

    [Fact]
    public void It_leads_on_where_a_voyage_stands() => Lead(14201, static turn =>
    {
        var voyage = turn.Of<Voyage>();
        (voyage.Chart, voyage.Gates, voyage.Passed) = (40112, [.. Enumerable.Range(901, 16).Select(static person => new Rival(person, 30))], 9);
        (voyage.HasFought, voyage.Day) = (true, turn.Today);
    });

    [Fact]
    public void It_makes_way_for_the_story()
    {
        const int task = 12101, standsAbout = 10;
        Begin();
        Play(Newcomer);
        End();

        Begin();
        Global.isShowTip = false;
        Prepare(task);
        Play("led\n" + Return);
        Host.Run(standsAbout);
        Assert.False(SublineTaskManager.Instance.isSublineGuide);
        Assert.True(UITaskTracker.instance!.startBranchTaskGuide(task));
        Assert.True(Host.RunUntil(static () => IsPointing, LongestPause));
        Host.Run(0.6f);
        var (start, size) = UITaskItemZhuiZong.First!.bc.GetComponent<HitArea>()!.Box();
        Click(ScreenSpace.FromWorld(UITaskItemZhuiZong.First.bc.ToWorld(new Vector3(start + size / 2, 0))));
        Assert.False(SublineTaskManager.Instance.isSublineGuide);
        Assert.False(IsPointing);
    }

    private void Lead(int task, Action<Turn> more)
    {
        Begin();
        Play(Newcomer);
        End();

        Begin();
        Global.isShowTip = false;
        var deed = Prepare(task);
        Server.Do(Player, more);
        var before = Count(deed);
        Play("led\n" + Return);
        // While the story waits, only the first lessons begin by themselves.
        Assert.True(Host.RunUntil(() => SublineTaskManager.Instance.isSublineGuide || UITaskTracker.instance!.startBranchTaskGuide(task), LongestPause)); // as a tap on it does
        for (var looks = 0; looks < 2 * MostSteps && steps.Count < MostSteps && Host.RunUntil(static () => IsPointing || !GameLibrary.IsMajorScene(), LongestPause) && GameLibrary.IsMajorScene(); looks++)
            Press();
        Assert.True(Count(deed) > before || !GameLibrary.IsMajorScene() || Longer.Contains(task) && steps.Count > 1, "It ends after " + string.Join(", ", steps));
    }

    private void Press()
    {
        // The next screen has to come to rest.
        Host.Run(0.6f);
        if (!IsPointing)
            return;
        steps.Add($"{SublineTaskManager.Instance.target}");
        Click(ScreenSpace.FromWorld(UIMallScreenMask.instance!.Object.Find("BtnContent")!.Position));
    }

    private void Click(Vector2 point)
    {
        Hands.MovePointer(point);
        Host.Frame();
        Hands.Press();
        Host.Frame();
        Hands.Release();
        Host.Run(0.2f);
    }

    private int Count(int deed)
    {
        var count = 0;
        Server.Do(Player, turn => count = turn.Of<Deeds>()[deed]);
        return count;
    }

    /// <summary>The player has the level at which the task is offered, and what comes with the way there. Returns the task's deed.</summary>
    private int Prepare(int task)
    {
        var deed = 0;
        Server.Do(Player, turn =>
        {
            var row = turn.Tables.Row<SideRow>("sub_line", task);
            (var level, deed) = (row.ServerLevel, row.ServerCount[0]);
            turn.Of<Belongings>().Level = level;
            turn.Of<Errand>().Begin(AfterBeginning);
            turn.Of<Errand>().IsAccepted = true;

            // Elite levels are for those who have finished two chapters.
            if (deed == Deeds.EliteVictories)
                turn.Of<Deeds>()[Deeds.Chapters] = 2;
            if (deed == Deeds.EliteVictories)
                turn.Of<Deeds>()[Deeds.Chapters] = 2;
            var story = turn.Tables.Rows<LevelRow>("dungeons").Where(static won => won.Value is { Type: LevelRow.Ordinary, BigmapId: <= 1200 });
            foreach (var (won, reward) in story.Where(won => deed == Deeds.EliteVictories ? won.Value.BigmapId <= 200 : won.Value.PassLv < level))
            {
                turn.Of<Server.Progress>().Stars[(int)won] = [1, 1, 1];
                turn.Ledger.Give(turn.Tables.Rows<Loot>("LootData").GetValueOrDefault(reward.FirstPrize)?.Show ?? []);
            }

            turn.Ledger.Give(Companions.Take(level switch { < 2 => 0, < 5 => 1, _ => 5 }).Select(static hero => new long[] { hero, 1 }));
            turn.Ledger.Give(Things);
            turn.Ledger.Give(116000200, level >= 20 ? 1 : 0);
            turn.Ledger.Give(115000100, level >= 24 ? 1 : 0);
            foreach (var hero in turn.Of<Roster>().Heroes.Values)
                hero.Level = Math.Max(1, level - 1);
            turn.Of<SideWork>().Offered = new() { [task] = new SideTask { Before = turn.Of<Deeds>()[deed], Order = 1 } };
            turn.Of<SideWork>().Victories = int.MaxValue;
        });
        return deed;
    }

    private sealed record SideRow(int ServerLevel, int[] ServerCount);

    private sealed record Loot(long[][]? Show);
}
