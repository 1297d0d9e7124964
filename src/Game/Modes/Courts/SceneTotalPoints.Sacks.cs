using Harbour.Engine;

namespace Harbour.Game;

// Who holds the point is worth a sack of sand: the hostile tower slings one at the player's hero there. Who stands it out is
// hurt; who steps aside has it burst among the rivals, gains on them by being back at once, and again by a great skill on one who
// has sand in their eyes. Nobody does so on auto.
public partial class SceneTotalPoints
{
    private const long InSand = 306000013;
    private const float FirstSack = 6, SackEvery = 7, BackWithin = 3;
    private const float Pull = 0.25f;
    private const int Worth = 3;

    /// <summary>What a great skill on who has sand in their eyes counts, once for each sack.</summary>
    public const int WorthOfSkill = 3;

    private float nextSack = float.MaxValue, countsUntil;
    private bool isChance;

    /// <summary>Everybody walks back to the point: here only skills show that a player does something for it.</summary>
    protected override bool IsStepWorth => false;

    private void PlayWithSacks(UITowerPoint score)
    {
        if (!isHeld && nextSack == float.MaxValue)
            nextSack = Time.Seconds + FirstSack;
        if (Time.Seconds >= nextSack && IsAtPoint(Steered) && red_Tower.Alive() is { isDie: false } tower)
        {
            nextSack = Time.Seconds + SackEvery;
            tower.GetComponent<Tower_AI>().Alive()?.SlingAt(Steered!.Object.Position, Steered, Miss);
        }

        if (Time.Seconds >= countsUntil || !isLed || CharacterManager.Steered is not { } hero || !IsAtPoint(hero))
            return;
        countsUntil = 0;
        Gain(score, Worth, $"{TI18N.GetLang("SackDodged")} +{Worth}");
    }

    private static void Gain(UITowerPoint score, int points, string what)
    {
        score.RefreshBlueUI(points);
        score.Push(Pull);
        if (SceneUIManager.instance.Alive() is { } screen)
            screen.FadeChubingCDLabel(what);
    }

    /// <summary>
    /// Once for each sack: who keeps a great skill for that moment has more of the point than who casts as skills get ready.
    /// </summary>
    private void UseChance(CharacterState rival, CharacterState? attacker)
    {
        if (!isChance || !isLed || !Cheer.IsEarned(rival, attacker) || UITowerPoint.mInstance.Alive() is not { } score)
            return;
        isChance = false;
        Gain(score, WorthOfSkill, $"{TI18N.GetLang("SandStruck")} +{WorthOfSkill}");
    }

    private void Miss(EffectBossWarn fallen)
    {
        if (CharacterManager.Steered is not { } hero || fallen.Covers(hero.Object.Position))
            return;
        (countsUntil, isChance) = (Time.Seconds + BackWithin, false);
        foreach (var rival in mEnemyHero)
        {
            if (!IsAtPoint(rival))
                continue;
            rival!.AddStatesOf(InSand, hero);
            isChance = true;
        }

        if (isChance)
            CharacterManager.GetOrCreate().ShowTip(TI18N.GetLang("SackMissed"));
    }
}
