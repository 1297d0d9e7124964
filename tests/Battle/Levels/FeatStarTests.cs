/*
 * Checks when the third star of a level is lost. The first test strikes the hero by hand with
 * blows of a boss it has made itself, reads how far the hit counter rose and has the stars worked
 * out; the second compares the text that announces the star across the levels of two chapters.
 */
using Harbour.Client;
using Harbour.Engine;
using Harbour.Game;
using Oremond;

namespace Harbour.Battle.Tests;

/// <summary>Some stars are lost when a marked blow of the boss meets the player's own hero; plain blows cost none.</summary>
public sealed class FeatStarTests
{
    /// <summary>
    /// Counted from 0, for the stars as well as for the labels that describe them.
    /// </summary>
    private const int Third = 2;

    /// <summary>
    /// One marked blow after five seconds counts 1 and costs the star; the same blow struck at once
    /// counts 0 and the star stays at 1.
    /// </summary>
    [Theory]
    [InlineData(0, true, 1)]
    [InlineData(1, true, 0)]
    [InlineData(1, false, 1)]
    public void Great_blows_of_the_boss_are_counted_once_one_knows(int blows, bool isRead, int star)
    {
        using var host = TestGame.Start(EngineRoom.ForUnits);
        UiRoot.Make();
        using var trial = new LevelTrial(host, 401, "yx_010");
        trial.Scene.RunTime();
        var hero = CharacterManager.playerCS!;
        var boss = trial.Scene.CreateBattleMonster(new MonsterData(trial.Level.boss, 1) { state = Modestatus.Boss }, new SceneObject("Boss"), false)!;
        var rows = QvDataNodeTable<SkillNode>.GetSingleton().DataNodeList!.Values;
        var (marked, plain) = (rows.First(static blow => blow.alertedType != 0), rows.First(static blow => blow.alertedType == 0 && blow.types == 1));

        if (isRead)
            host.Run(5);
        // Only the difference is judged, as the level may have counted something during the five
        // seconds.
        var before = trial.Scene.playerbeAtt11;
        // Struck in each case, so a plain blow that counted would show up as one too many.
        Strike(plain);
        for (var i = 0; i < blows; i++)
            Strike(marked);
        Assert.Equal(isRead ? blows : 0, trial.Scene.playerbeAtt11 - before);

        // Set by hand, so that the stars can be worked out without playing the level to its end.
        trial.Scene.isFinish = true;
        trial.Scene.CommentsStar();
        Assert.Equal(star, trial.Scene.star[Third]);

        void Strike(SkillNode blow)
        {
            CharacterData? worth = null;
            GameLibrary.SetSkillDamageCharaData(ref worth, blow, boss);
            // As little as possible, so that the hero outlives the blows and only their number
            // matters.
            worth!.skill_Damage = 1;
            hero.HitBy(blow, boss, worth, false, true);
        }
    }

    /// <summary>Before a guest with a game of his own all levels of the first two chapters ask for the same.</summary>
    [Fact]
    public void Their_star_asks_for_one_thing()
    {
        using var host = TestGame.Start(EngineRoom.ForUnits);
        UiRoot.Make();
        using var any = new LevelTrial(host, 101, "yx_010");
        var page = new SceneObject("Page", UiRoot.Make().Object).AddComponent<UIPromptTip>();
        page.labels1 = [.. Enumerable.Range(0, 3).Select(n => new SceneObject($"{n}", page.Object).AddComponent<Label>())];
        foreach (var level in LessonTests.FirstTwoChapters)
        {
            page.RefreshDesUI(QvDataNodeTable<SceneNode>.GetSingleton().FindDataByType(level)!);
            Assert.Equal(TI18N.GetLang("StarOneHit"), page.labels1[Third].Text);
        }
    }
}
