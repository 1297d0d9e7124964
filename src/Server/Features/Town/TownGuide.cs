namespace Harbour.Server;

/// <summary>
/// Where the road goes on after the first chapter: a few words in town, on the map, and goodbye. Everything before that is shown
/// by side tasks. The game keeps its marks in info words, by which it also knows the functions that are open.
/// </summary>
internal sealed class TownGuide : Feature
{
    private const int AnchorIsle = 3;

    /// <summary>Who has won there has found the way alone.</summary>
    private const int FirstOfAnchorIsle = 201;

    // Info words: the functions in three of them, and the guides that are done.
    private const int FirstFunctions = 841, LastFunctions = 843, BitsOfWord = 32;
    private const int GuidesDone = 833;

    /// <summary>The marks of guides that side tasks give in other words, and of this one.</summary>
    private const int ToldElsewhere = 0b_11_1111_1110, Onwards = 1 << 10;

    private const int GuideBegins = 5;
    private const int End = 99;

    /// <summary>Whoever passes it by three times knows the way.</summary>
    private const int MostOffers = 3;

    /// <summary>The game's names for the steps.</summary>
    private static readonly Dictionary<Stage, int> Keys =
        new() { [Stage.InTown] = 1919, [Stage.OnMap] = 92101, [Stage.Back] = 4101 };

    private enum Stage { Waits, InTown, OnMap, Away, Back, Done }

    public override void Answer(Answers on)
    {
        on.Message(Ask.GuideBegins, static call => call.Tell(Replies.To(Ask.GuideStep), Describe(call)));
        on.Message(Ask.GuideStep, static call =>
        {
            // The game also says that a guide is over whenever the player leaves the town.
            var (leading, isEnd) = (call.Of<Leading>(), call.Asked.Int("sp") == End);
            leading.Stage = leading.Stage switch
            {
                Stage.InTown => isEnd ? leading.Offers < MostOffers ? Stage.Waits : Stage.Done : Stage.OnMap,
                Stage.OnMap => Stage.Away,
                Stage.Back => Stage.Done,
                var other => other,
            };
            if (leading.Stage == Stage.Done)
                call.Tell(Say.InfoWords, Words(call));
            call.Reply.Add(Describe(call));
        });
    }

    public override void Enter(Turn turn) => turn.Tell(Say.InfoWords, Words(turn));

    public override void After(Call call, int request)
    {
        var leading = call.Of<Leading>();
        if (request != Ask.SceneLoaded || leading.Stage == Stage.Done || call.Of<Role>().Map != Scenes.City)
            return;
        if (leading.Stage is Stage.Away or Stage.Back)
        {
            leading.Stage = Stage.Back;
            call.TellAfterwards(Replies.To(Ask.GuideStep), Describe(call));
        }
        else if (call.Of<Deeds>()[Deeds.Chapters] == 1 && Functions.IsOpen(call, AnchorIsle)
            && !call.Of<Progress>().Stars.ContainsKey(FirstOfAnchorIsle)
            // first somebody in town hears how the chapter ended
            && !(TaskRow.Current(call) is { } task && call.Of<Errand>().StateOf(call, task) == TaskState.Done))
        {
            (leading.Stage, leading.Offers) = (Stage.InTown, leading.Offers + 1);
            call.TellAfterwards(Say.InfoWords, Words(call));
            call.TellAfterwards(Say.TaskWants, new Body
            {
                ["ret"] = 0, ["opt2"] = GuideBegins, ["opt3"] = FirstFunctions, ["opt4"] = AnchorIsle - 1,
                ["opt5"] = Keys[Stage.InTown],
            });
        }
    }

    private static Body Describe(Turn turn)
    {
        var stage = turn.Of<Leading>().Stage;
        return new Body { ["ret"] = 0, ["sd"] = 1, ["td"] = 1, ["sp"] = (int)stage, ["wd"] = Keys.GetValueOrDefault(stage) };
    }

    private static Body Words(Turn turn)
    {
        var words = new List<int[]> { new[] { GuidesDone,
            ToldElsewhere & ~Onwards | (turn.Of<Leading>().Stage == Stage.Done ? Onwards : 0) } };
        for (var word = FirstFunctions; word <= LastFunctions; word++)
        {
            var first = (word - FirstFunctions) * BitsOfWord;
            words.Add([word, Enumerable.Range(0, BitsOfWord).Where(bit => Functions.IsOpen(turn, first + bit + 1))
                .Aggregate(0, static (all, bit) => all | 1 << bit)]);
        }

        return new Body { ["bd"] = words.ToArray() };
    }

    /// <summary>How far the player was led.</summary>
    private sealed class Leading : ISaved
    {
        public static string Name => "guide";

        public Stage Stage { get; set; }

        public int Offers { get; set; }
    }
}
