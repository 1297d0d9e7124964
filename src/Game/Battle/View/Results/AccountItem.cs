/*
 * Fills one cell with either a hero and the experience just gained, or an item and its count; both
 * share the icon, the border and the level label. For a hero, the gain is already in the hero's
 * data, so the bar's start is worked out backwards from the present total. One routine then fills
 * the bar level by level, and starts another for each level passed, which swells the number and
 * shows the ribbon. The public fields must be set before either refresh is called, and the slider
 * needs a child named expLabel.
 */
using System.Collections;
using System.Globalization;
using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>A hero who has learned, or a reward.</summary>
public sealed class AccountItem : Component
{
    /// <summary>The word of each new level stays this long where the gained experience stands.</summary>
    private const float RibbonSeconds = 0.8f;
    /// <summary>
    /// Seconds the number grows, and again shrinks; twice this must stay under RibbonSeconds, which
    /// pays for the wait that follows.
    /// </summary>
    private const float Pop = 0.2f;

    public Sprite border, icon, debris;
    public Label lvl, levelReachedLabel, itemName;
    public Slider exp;
    public SceneObject levelEffect;

    public void RefreshUIHero(long heroId, int addEXP)
    {
        if (playerData.GetInstance().GetHeroDataByID(heroId) is not { } hero)
            return;
        if (hero.heroSkin is { } skin)
            (icon.Atlas, icon.SpriteName) = (ResourceManager.Instance.GetUIAtlas(skin.headIconAtlas), skin.iconName);
        border.SpriteName = ItemData.GetFrameByGradeType(hero.grade);
        levelReachedLabel.Object.Active = hero.lvl >= playerData.GetInstance().selfData.maxLevel;
        // Must be read before DoExpTween, which sets canAddExp back to true.
        var isAtTop = levelReachedLabel.Object.Active || !hero.canAddExp && hero.settlementPreLevel == hero.lvl; // heroes don't rise above the player
        var gain = exp.Object.Find("expLabel")!;
        gain.Active = !isAtTop;
        gain.GetComponent<Label>()!.Text = "+" + FerrowUtil.Amount(addEXP);
        DoExpTween(hero, addEXP, isAtTop);
    }

    public void RefreshUIItem(long id, int count)
    {
        if (GoodsDataOperation.Instance.SetItemDataByIdAndCount(id, count, "") is not { } item)
        {
            GameDebug.LogError("物品为空！！！", DebugLevel.None);
            return;
        }

        ItemLook.DrawIcon(icon, item);
        border.SpriteName = ItemData.GetFrameByGradeType(item.GradeTYPE);
        ItemData.ShowCorner(debris, DataHelp.CheckCorner(item.Node.types));
        lvl.Text = count.ToString(CultureInfo.InvariantCulture);
        itemName.Text = "";
    }

    /// <summary>Where the bar began, looked for backwards from where it stands now.</summary>
    private void DoExpTween(HeroData hero, int gained, bool isAtTop)
    {
        // Where canAddExp is false the gain never went in, so it isn't taken off; the flag holds
        // for one showing only.
        var (level, left) = (hero.lvl, hero.GetExps() - (hero.canAddExp ? gained : 0));
        (hero.canManualAddExp, hero.canAddExp) = (true, true);
        if (isAtTop)
        {
            // As full as it gets: nothing more goes in.
            StartRoutine(PlayExpTween(1, 1, level, level));
            return;
        }

        // At level 5 with 30 points after gaining 100, left is -70; if level 4 needs 80, the bar
        // began there at 10 of 80. Below level 1 it can't go, and Share clamps what is still
        // negative to 0.
        while (left < 0 && level > 1)
            left += Needed(--level);
        // A recorded settlementPreLevel goes before the level found above; the cap keeps the start
        // from lying above the end.
        StartRoutine(PlayExpTween(Share(left, level), Share(hero.GetExps(), hero.lvl), Math.Min(hero.settlementPreLevel > 0 ? hero.settlementPreLevel : level, hero.lvl), hero.lvl));
    }

    private IEnumerator PlayExpTween(float beginRatio, float endRatio, int beginLevel, int endLevel)
    {
        (exp.Value, lvl.Text) = (beginRatio, FerrowUtil.LevelText(beginLevel));
        yield return Wait.Seconds(0.5f);
        for (var level = beginLevel; level < endLevel || exp.Value < endRatio;)
        {
            // A whole bar takes one second; it stops at full while levels remain, and at endRatio
            // on the last.
            exp.Value = Math.Min(exp.Value + Time.Delta, level < endLevel ? 1 : endRatio);
            if (exp.Value >= 1 && level < endLevel)
            {
                level++;
                exp.Value = 0;
                StartRoutine(ShowLevel(level));
            }

            yield return null;
        }
    }

    /// <summary>The number swells, says the new level, and settles; the ribbon comes anew with each.</summary>
    private IEnumerator ShowLevel(int level)
    {
        AudioController.Instance.PlayUISound("level-up", false, true);
        ShowRibbon(false);
        ShowRibbon(true);
        for (var passed = 0f; passed < 2 * Pop; passed += Time.Delta)
        {
            if (passed >= Pop)
                lvl.Text = FerrowUtil.LevelText(level);
            // Scale runs from 1 to 1.2 at Pop and back to 1.
            lvl.Object.LocalScale = new Vector3(1.2f - Math.Abs(passed - Pop));
            yield return null;
        }

        (lvl.Text, lvl.Object.LocalScale) = (FerrowUtil.LevelText(level), Vector3.One);
        yield return Wait.Seconds(RibbonSeconds - 2 * Pop);
        // If a later level is written there by now, the ribbon belongs to that level's routine.
        if (lvl.Text == FerrowUtil.LevelText(level))
            ShowRibbon(false);
    }

    /// <summary>The ribbon takes the place of the gained experience, so that nothing lies under it.</summary>
    private void ShowRibbon(bool isShown)
    {
        levelEffect.Active = isShown;
        exp.Object.Find("expLabel")!.Active = !isShown;
    }

    /// <summary>
    /// A missing row or a need below 1 counts as 1, so Share never divides by zero.
    /// </summary>
    private static int Needed(int level) => Math.Max(1, Tables.Row<HeroUpGradeNode>(level)?.exp ?? 1);

    private static float Share(int experience, int level) => Math.Clamp((float)experience / Needed(level), 0, 1);
}
