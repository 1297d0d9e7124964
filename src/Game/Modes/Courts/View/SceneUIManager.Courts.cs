using System.Globalization;
using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

// What lies over fights of two sides: the news of who beat whom, and calls that all can read.
public partial class SceneUIManager
{
    private const float LineSeconds = 2;

    /// <summary>Who beat whom.</summary>
    public MobaKOInfoPanel? MobaKoInfo => Object.Find(Effects + "MobaKillInfo")?.GetComponent<MobaKOInfoPanel>();

    /// <summary>The cards after a victory, once they lie there.</summary>
    public FlopPanel? FlopCardPanel { get; private set; }

    private (JsonMap Cards, string Coins)? dealt;

    /// <summary>Cards were dealt: they are laid out when the player has seen the result.</summary>
    public void KeepCards(JsonMap cards, string coins) => dealt = (cards, coins);

    private MatchPoints? matchPoints;
    private MatchResult? matchResult;

    public void KeepPoints(MatchPoints points)
    {
        matchPoints = points;
        matchResult.Alive()?.Tell(points);
    }

    /// <summary>Shows how the match went; false when there is nothing to show.</summary>
    public bool ShowMatch(SceneMobaBase match, Action goOn)
    {
        if (matchResult != null || AddResult<MatchResult>("MatchResult") is not { } page)
            return false;
        matchResult = page;
        page.Show(match, matchPoints, goOn);
        return true;
    }

    /// <summary>Lays out the cards; false when there are none.</summary>
    public bool ShowCards()
    {
        if (dealt is not var (cards, coins) || FlopCardPanel != null
            || AddResult<FlopPanel>(GameLibrary.UIFlopCardPanel) is not { } panel)
            return false;
        FlopCardPanel = panel;
        panel.Show(cards, coins);
        return true;
    }

    /// <summary>Puts the small map elsewhere, from the middle of the screen.</summary>
    public void MoveMap(Vector3 place, float size)
    {
        if (Object.Find(Effects + "MiniMap") is { } map)
            (map.LocalPosition, map.LocalScale) = (place, new Vector3(size, size, 1));
    }

    /// <summary>Says for how many seconds the ropes still hold everybody back, or that they don't.</summary>
    public void TellStart(int seconds) => FadeChubingCDLabel(
        seconds > 0 ? string.Format(CultureInfo.InvariantCulture, Localization.Get("ChubingCD"), seconds)
        : Localization.Get("ChubingCDOver"));

    /// <summary>Lets a line appear in large letters, and fade.</summary>
    public void FadeChubingCDLabel(string str)
    {
        if (Object.Find(Effects + "chubingCD")?.GetComponent<Label>() is not { } laChubingCD)
            return;
        Headlines.Take(laChubingCD.Object, LineSeconds);
        laChubingCD.Object.Active = true;
        laChubingCD.Text = str;
        // the first has the last word on how it begins
        foreach (var fade in Enumerable.Reverse(laChubingCD.Object.GetComponents<FadeTween>()))
            fade.Replay();
    }

    /// <summary>The faces beside the small map: the other side's heroes.</summary>
    public HeroRebornThumb[] FindRebornThumbs()
    {
        if (Object.Find(Effects + "MiniMap/MiniMap/Panel/HeroRebornThumb") is not { } faces)
            return [];
        faces.Active = true;
        return [.. faces.Children.Select(static face => face.GetComponent<HeroRebornThumb>()).OfType<HeroRebornThumb>()];
    }
}
