/*
 * Puts a coat stand into level 109 by hand, strikes it once with a blow from the skill table, and
 * checks that its shields and its drawn weapon change together or not at all.
 */
using Harbour.Client;
using Harbour.Engine;
using Harbour.Game;
using Oremond;

namespace Harbour.Battle.Tests;

/// <summary>The lesson of level 109: a coat stand comes buttoned up, and only a skill in the player's hand opens it.</summary>
public sealed class CoatTests
{
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_buttoned_coat_opens_to_a_skill_only(bool bySkill)
    {
        using var host = TestGame.Start(EngineRoom.ForUnits);
        UiRoot.Make();
        using var trial = new LevelTrial(host, 109, "yx_010");
        var hero = CharacterManager.playerCS!;
        hero.pm!.isAutoMode = false;
        var stand = trial.Scene.CreateBattleMonster(new MonsterData(202000500, 1) { state = Modestatus.Monster }, new SceneObject("Corner"), false)!;
        host.Run(0.1f);
        Assert.True(stand.MagicShields > 0, "it arrives buttoned up");
        var body = stand.GetComponent<ModelRenderer>()!;
        Assert.Equal(1, body.Weapon); // with all its belts

        // The comparison binds before the equality: for a skill the first row with site above 0 is
        // taken, otherwise the first with 0 or less.
        var blow = QvDataNodeTable<SkillNode>.GetSingleton().DataNodeList!.Values.First(row => row.types == 1 && row.alertedType == 0 && row.site > 0 == bySkill);
        CharacterData? worth = null;
        GameLibrary.SetSkillDamageCharaData(ref worth, blow, hero);
        worth!.skill_Damage = 1;
        stand.HitBy(blow, hero, worth, false, true);
        host.Run(0.1f);
        // A skill must leave both at 0, another blow neither.
        Assert.Equal((bySkill, bySkill), (stand.MagicShields == 0, body.Weapon == 0));
    }
}
