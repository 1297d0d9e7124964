using System.Globalization;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>What a match did to the player's grade.</summary>
/// <param name="Change">Points won or lost.</param>
/// <param name="Points">Points towards the next star, out of a hundred.</param>
/// <param name="HasRisen">It was the last that was missing.</param>
public sealed record MatchPoints(int Change, int Points, bool HasRisen);

/// <summary>
/// The end of a match on the Sand Courts: both sides, who did what, and how far it is to the next star. What follows waits until
/// it was read.
/// </summary>
public sealed class MatchResult : Component
{
    private const float PointsOfStar = 100;

    public Label won = null!, lost = null!, blueScore = null!, redScore = null!, points = null!;
    public Sprite bar = null!;
    public GUISingleButton goOnBtn = null!;

    public void Show(SceneMobaBase match, MatchPoints? gained, Action goOn)
    {
        (won.Object.Active, lost.Object.Active) = (match.IsWon, !match.IsWon);
        (blueScore.Text, redScore.Text) = (Words(match.ScoreBlue), Words(match.ScoreRed));
        Tell(gained);
        goOnBtn.onClick = () =>
        {
            Object.Active = false;
            goOn();
        };
    }

    /// <summary>The server tells it a moment after the match.</summary>
    public void Tell(MatchPoints? gained)
    {
        bar.Fill = gained is null ? 0 : gained.Points / PointsOfStar;
        points.Text = gained is null ? ""
            : string.Format(CultureInfo.InvariantCulture, TI18N.GetLang(gained.HasRisen ? "match_new_star" : "match_points"),
            gained.Change.ToString("+0;−0;0", CultureInfo.InvariantCulture), PointsOfStar - gained.Points);
    }

    private static string Words(int number) => number.ToString(CultureInfo.InvariantCulture);
}
