using Harbour.Engine;

namespace Harbour.Game;

// Most third stars ask for something that only a player's hand does. How it goes is seen during the fight.
public partial class SceneDungeons
{
    /// <summary>Kinds of stars, as rows number them.</summary>
    private const int NobodyDown = 3, ByFeat = 10, ByMarks = 11;

    /// <summary>A tender spot lasts so long: whoever strikes it twice has used it once.</summary>
    private const float SpotSeconds = 3;

    /// <summary>Marks that come down together are one blow.</summary>
    private const float Together = 0.3f;

    /// <summary>The picture has to come first.</summary>
    private const float UntilShown = 1;

    /// <summary>Colours of what a star asked for, once that is decided.</summary>
    private const string Won = "[7BE07A]", Missed = "[bbbbbb]";

    private readonly Dictionary<Feats, int> feats = [];
    private bool hasFallen;
    private float spotAt = float.MinValue, markedAt = float.MinValue;

    protected override (int Done, int Wanted) Feat => StarOf(ByFeat) is >= 0 and var star && ConditionOf(star) is [_, var feat, var count, ..]
        ? (Math.Min(feats.GetValueOrDefault((Feats)feat), (int)count), (int)count) : (0, 0);

    internal override bool WantsSpot => Feat is var (done, wanted) && done < wanted && IsForSpots(StarOf(ByFeat));

    public override bool Condition10() => Feat is { Wanted: > 0 } feat && feat.Done >= feat.Wanted;

    /// <summary>How often the player has done what only a hand does, and marks of the guest have struck their hero.</summary>
    public string Told => $"spots {feats.GetValueOrDefault(Feats.Spot)}, crowds {feats.GetValueOrDefault(Feats.Crowd)}, coats {feats.GetValueOrDefault(Feats.Coat)}, marks {playerbeAtt11}";

    protected override void OnFeat(Feats feat)
    {
        if (isFinish || feat == Feats.Spot && Time.Seconds < spotAt + SpotSeconds)
            return;
        if (feat == Feats.Spot)
            spotAt = Time.Seconds;
        feats[feat] = feats.GetValueOrDefault(feat) + 1;
        if (StarOf(ByFeat) is >= 0 and var star && (int)ConditionOf(star)[1] == (int)feat && feats[feat] <= Feat.Wanted)
            ShowStar();
    }

    /// <summary>The great blows of whoever waits at the end are counted, as far as they meet the player's own hero.</summary>
    protected override void OnStruck(CharacterState hero, CharacterState attacker)
    {
        if (isFinish || hero != CharacterManager.playerCS || hero.LastBlow is not { alertedType: not 0 } || !BattleUtil.IsBoss(attacker.CharData) || Time.Seconds < markedAt + Together)
            return;
        markedAt = Time.Seconds;
        playerbeAtt11++;
        if (StarOf(ByMarks) is >= 0 and var star && playerbeAtt11 <= ConditionOf(star)[1] + 1) // what is lost is told once
            ShowStar();
    }

    /// <summary>What is only about the guest at the end is told once they are there.</summary>
    private void AwaitStar()
    {
        var isAboutGuest = StarOf(ByMarks) >= 0 || StarOf(ByFeat) is >= 0 and var star && IsForSpots(star);
        if (isAboutGuest && !enemy.Exists(static foe => foe != null && BattleUtil.IsBoss(foe.CharData)))
            CallLater(AwaitStar, UntilShown);
        else
            ShowStar();
    }

    private bool IsForSpots(int star) => (Feats)ConditionOf(star)[1] == Feats.Spot;

    /// <summary>What the third star asks for, and how the player is doing, where that is counted. The star shines while it is theirs.</summary>
    private void ShowStar()
    {
        if (StarOf(ByMarks) is >= 0 and var star)
        {
            var allowed = (int)ConditionOf(star)[1];
            if (playerbeAtt11 > allowed)
                Show(Missed + TI18N.GetLang("StarMarksLost"), "", isTheirs: false);
            else
                Show(sceneNode!.star_describe[star], allowed > 0 ? $"{playerbeAtt11}/{allowed}" : "", isTheirs: true);
        }
        else if (Feat is { Wanted: > 0 } feat)
        {
            var isWon = feat.Done >= feat.Wanted;
            Show((isWon ? Won : "") + sceneNode!.star_describe[StarOf(ByFeat)], $"{feat.Done}/{feat.Wanted}", isWon);
        }
    }

    /// <summary>One of the player's heroes went down: where that costs a star, it is told once.</summary>
    private void NoteFall()
    {
        if (hasFallen || isFinish || StarOf(NobodyDown) < 0)
            return;
        hasFallen = true;
        Show(Missed + TI18N.GetLang("StarDownLost"), "", isTheirs: false);
    }

    private static void Show(string words, string count, bool isTheirs) => SceneUIManager.instance.Alive()?.ShowCount(words, count, isTheirs ? "star" : "star-empty");
}
