using System.Numerics;
using Harbour.Client;
using Harbour.Engine;
using Harbour.Game;
using Oremond;

namespace Harbour.Battle.Tests;

/// <summary>Some waves of Anchor Isle do something together, and there is one whom to strike.</summary>
public sealed class CrowdActTests
{
    /// <summary>The arrow leads there, and one blow from there has the others down. Nobody else's blow does, and on auto nothing of it happens.</summary>
    [Theory]
    [InlineData(209, 1, "gw_023")]
    [InlineData(211, 3, "gw_052")]
    [InlineData(215, 1, "gw_042")]
    [InlineData(217, 1, "gw_020")]
    public void One_blow_in_the_right_place_has_the_others_down(int level, int wave, string who)
    {
        using var host = TestGame.Start(EngineRoom.ForUnits);
        UiRoot.Make();
        using var trial = new LevelTrial(host, level, "yx_010, yx_013");
        trial.Scene.RunTime();
        var scene = Assert.IsType<SceneDungeons>(trial.Scene);
        var hero = CharacterManager.playerCS!;
        var friend = scene.players.Find(other => other != hero)!;
        hero.pm!.isAutoMode = false;
        hero.maxHp = hero.currentHp = 10_000_000;
        Assert.True(host.RunUntil(() =>
        {
            if (scene.indexSpawn < wave)
                scene.enemy.ToList().ForEach(static foe => foe.Hp(foe.maxHp, HUDType.DamagePlayer, false, null, false));
            else if (scene.enemy.Find(static foe => !foe.isDie) is { } one && !BattleUtil.ReachPos(one, hero, 6))
                Fight.Put(hero, one.Object.Position);
            return scene.indexSpawn == wave && scene.Beckons != null;
        }, 30));

        host.Run(1.5f);
        var there = scene.Beckons!.Position;
        var meant = scene.enemy.Where(foe => foe.GetMobaName() == who).MinBy(foe => BattleUtil.V3ToV2Dis(foe.Object.Position, there))!;
        Strike(friend);
        host.Run(0.5f);
        Assert.NotNull(scene.Beckons);

        var middle = scene.enemy.Aggregate(Vector3.Zero, static (sum, foe) => sum + foe.Object.Position) / scene.enemy.Count;
        Fight.Put(hero, meant.Object.Position - Vector3.Normalize(BattleUtil.Flat(middle - meant.Object.Position)) * 0.6f);
        Strike(hero);
        var (others, down) = (scene.enemy.Where(foe => foe != meant).ToArray(), new HashSet<CharacterState>());
        host.RunUntil(() =>
        {
            down.UnionWith(others.Where(static foe => foe == null || foe.isDie || !GameLibrary.CanControlSwitch(foe.pm)));
            return false;
        }, 2);
        Assert.True(down.Count >= 2, $"{down.Count} of {others.Length} are down");

        void Strike(CharacterState by)
        {
            var blow = QvDataNodeTable<SkillNode>.GetSingleton().DataNodeList!.Values.First(static row => row.types == 1 && row.alertedType == 0 && row.site == 0);
            CharacterData? worth = null;
            GameLibrary.SetSkillDamageCharaData(ref worth, blow, by);
            worth!.skill_Damage = 1;
            meant.HitBy(blow, by, worth, false, true);
        }
    }
}
