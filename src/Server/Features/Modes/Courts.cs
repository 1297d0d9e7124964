namespace Harbour.Server;

/// <summary>How a player stands on the Sand Courts.</summary>
internal sealed class CourtRecord : ISaved
{
    public static string Name => "courts";

    /// <summary>The row of the player's grade, and points towards the next one.</summary>
    public int Grade { get; set; } = 1;

    public int Points { get; set; }

    public int Matches { get; set; }

    public int Wins { get; set; }

    public int Streak { get; set; }

    /// <summary>How the last match ended: 1 won, 2 lost, 0 for none.</summary>
    public int Last { get; set; }

    public int Day { get; set; }

    public int Today { get; set; }

    /// <summary>The month whose matches are counted.</summary>
    public int Season { get; set; }

    /// <summary>The last match, and whether nobody has told yet how it ended.</summary>
    public int Number { get; set; }

    public bool IsRunning { get; set; }
}

/// <summary>
/// The Sand Courts: a neighbour about as strong as the player takes the other side, a stronger one after each victory in a row. Victories
/// bring points, points bring grades.
/// </summary>
internal sealed class Courts : Feature
{
    private const int Function = 17;
    private const int MatchesOfDay = 3;
    private const int OneASide = 1;
    private const int Won = 1, Lost = 2;
    private const int PointsWon = 15, PointsLost = 8, PointsOfGrade = 100;
    private const int MedalsWon = 9, MedalsLost = 4;
    private const int WinsForReward = 10;

    /// <summary>Neighbours are strangers when they are so many levels away from whom the player should meet.</summary>
    private const int Near = 2, MostAhead = 4;

    public override void Answer(Answers on)
    {
        on.Message(Ask.CourtRecord, static call =>
        {
            var record = RecordOf(call);
            var row = GradeOf(call, record);
            (call.Reply["bat"], call.Reply["score"], call.Reply["star"]) = (MatchesOfDay - record.Today, record.Points, row.JjcStar);
            (call.Reply["grade"], call.Reply["level"]) = (row.JjcType[0], row.JjcType[1]);
            (call.Reply["winTimes"], call.Reply["totalTimes"], call.Reply["continuityWinTimes"]) = (record.Wins, record.Matches, record.Streak);
            call.Reply["lastIsWin"] = record.Last;
        });
        on.Message(Ask.FindMatch, FindMatch);
        on.Message(Ask.CancelMatch, static _ => { });
        on.Message(Ask.MatchBegins, static call =>
        {
            var record = RecordOf(call);
            if (record.IsRunning || record.Number == 0)
                throw new Refusal("too_late");
            record.IsRunning = true;
            record.Today++;
            call.Reply["types"] = OneASide;
        });
        on.Message(Ask.EndMatch, static call =>
        {
            var isWon = call.Asked.Int("arg1") == Won;
            call.Once($"court {RecordOf(call).Number}", () =>
            {
                if (!RecordOf(call).IsRunning)
                    throw new Refusal("too_late");
                Settle(call, isWon);
                call.Ledger.Give(Thing.ArenaMedals, isWon ? MedalsWon : MedalsLost);
                call.Reply["arenaCoin"] = call.Ledger.Count(Thing.ArenaMedals);
            });
        });
    }

    /// <summary>Who left the game in the middle of a match has lost it.</summary>
    public override void Login(Turn turn, Body record)
    {
        if (turn.Of<CourtRecord>().IsRunning)
            Settle(turn, isWon: false);
    }

    /// <summary>The player's record. A new day has new matches; a month that has ended pays for the grade.</summary>
    private static CourtRecord RecordOf(Turn turn)
    {
        const int daysPart = 100;
        var (record, today) = (turn.Of<CourtRecord>(), Levels.Today(turn));
        if (record.Day != today)
            (record.Day, record.Today) = (today, 0);
        if (record.Season == today / daysPart)
            return record;
        if (record.Season != 0 && record.Matches > 0)
            turn.Ledger.Give(GradeOf(turn, record).JjcSeason, GradeOf(turn, record).JjcSeasonNum);
        record.Season = today / daysPart;
        return record;
    }

    private static Grade GradeOf(Turn turn, CourtRecord record) => turn.Tables.Row<Grade>("jjc_level", record.Grade);

    private static void FindMatch(Call call)
    {
        var record = RecordOf(call);
        if (!Functions.IsOpen(call, Function) || call.Asked.Int("arg1") != OneASide)
            throw new Refusal("not_open");
        if (record.Today >= MatchesOfDay)
            throw new Refusal("no_tries_left");
        if (record.IsRunning)
            Settle(call, isWon: false);
        if (call.Asked.Numbers("arg2").FirstOrDefault(static hero => hero != 0) is not (not 0 and var own))
            throw new Refusal("line_up_empty");
        if (!call.Of<Roster>().Heroes.ContainsKey((int)own))
            throw new Refusal("line_up_wrong");

        var ahead = Math.Min(record.Streak, MostAhead);
        var near = call.Tables.Rows<Person>("server_people").Values.Where(person => Math.Abs(person.Ahead - ahead) <= Near).ToArray();
        var opponent = near[call.Server.Chance.Next(near.Length)];
        record.Number++;
        (call.Reply["types"], call.Reply["mh1"]) = (OneASide, new Body { ["1"] = Heroes.Describe(call, [(int)own]).Single().Value });
        call.Reply["dh1"] = new Body { ["1"] = Fighters.Describe(call, opponent, opponent.Hero) };
        call.Reply["name"] = call.Tables.Text(opponent.Name, call.Server.Language);
    }

    private static void Settle(Turn turn, bool isWon)
    {
        var record = RecordOf(turn);
        (record.IsRunning, record.Matches, record.Last) = (false, record.Matches + 1, isWon ? Won : Lost);
        if (!isWon)
        {
            (record.Streak, record.Points) = (0, Math.Max(0, record.Points - PointsLost));
            return;
        }

        (record.Wins, record.Streak, record.Points) = (record.Wins + 1, record.Streak + 1, record.Points + PointsWon);
        turn.Of<Deeds>()[Deeds.CourtVictories]++;
        if (record.Wins == WinsForReward)
            turn.Ledger.Give(GradeOf(turn, record).JjcLv, GradeOf(turn, record).JjcSeasonNum);
        if (record.Points < PointsOfGrade)
            return;
        var isLast = !turn.Tables.Rows<Grade>("jjc_level").ContainsKey(record.Grade + 1);
        (record.Grade, record.Points) = isLast ? (record.Grade, PointsOfGrade) : (record.Grade + 1, record.Points - PointsOfGrade);
    }

    /// <param name="JjcType">The grade and the level within it.</param>
    /// <param name="JjcLv">What ten victories bring.</param>
    /// <param name="JjcSeason">What the end of the season brings.</param>
    private sealed record Grade(int JjcStar, int[] JjcType, int JjcLv, int JjcSeason, int JjcSeasonNum);
}
