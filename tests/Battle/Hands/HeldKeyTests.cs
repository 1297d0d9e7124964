using System.Globalization;
using Harbour.Client;
using Harbour.Engine;
using Harbour.Game;

namespace Harbour.Battle.Tests;

/// <summary>Whoever holds the attack key sees a blow or a step, also beside red ground and on it: a hero who only stands there looks like a lost key.</summary>
public sealed class HeldKeyTests
{
    private const float Longest = 0.7f, Step = 0.02f;

    private static readonly Key[] Walk = [Key.W, Key.A, Key.S, Key.D];

    public static TheoryData<int> Levels => [.. LessonTests.FirstTwoChapters];

    [Theory]
    [MemberData(nameof(Levels))]
    public void A_held_key_is_always_answered(int which)
    {
        var hands = new InputDevice();
        using var host = TestGame.Start([hands, new TouchRouter(), .. EngineRoom.ForUnits]);
        UiRoot.Make();
        using var level = new LevelTrial(host, which, "yx_010, yx_007, yx_009");
        level.Scene.RunTime();
        var (answeredAt, place, wrong) = (0f, default(System.Numerics.Vector3), new List<string>());
        new Steering(new Driver(new InputDevice(), Look, null), hands).Fight(150, isTold: false);
        Assert.True(wrong.Count == 0, string.Join("\n", wrong));

        void Look()
        {
            hands.Press(Key.Space);
            host.Frame();
            var hero = CharacterManager.Steered;
            var isWaiting = hero is { isDie: false, pm: { canControlSwitch: 0, canAttackSwitch: <= 0 } } && FightTouch._instance.Alive()?.attack is { IsDown: true, IsEnabled: true } && level.Scene.enemy.Exists(static foe => foe.IsStanding()) && !GameLibrary.isBossChuChang && !SceneBaseManager.IsCarried(hero.Object) && !HomeBell.IsDance
                && !level.Scene.isDungeonsEnd && !Array.Exists(Walk, Input.IsHeld) && hero.mCurSkillStatus is < SkillStatus.attack1 or > SkillStatus.skill4 && BattleUtil.V3ToV2Dis(place, hero.Object.Position) < Step;
            place = hero?.Object.Position ?? default;
            if (isWaiting && Time.Seconds < answeredAt + Longest)
                return;
            if (isWaiting)
                wrong.Add(string.Create(CultureInfo.InvariantCulture, $"{Time.Seconds:0.0}: {GameLibrary.bossBlood.Alive()?.Boss.Alive()?.GetComponent<Boss_AI>()?.Does ?? level.Scene.CrowdDoes}, {(EffectBossWarn.IsMarkedFor(hero!, place, isSeen: true) ? "on red" : EffectBossWarn.Shown.Any() ? "beside red" : "nothing red")}"));
            answeredAt = Time.Seconds;
        }
    }

    /// <summary>Whoever has to dance is struck from wherever one sees him.</summary>
    [Theory]
    [InlineData(203)]
    [InlineData(211)]
    public void A_held_key_leads_to_whoever_dances(int which)
    {
        const float far = 5;
        var hands = new InputDevice();
        using var host = TestGame.Start([hands, new TouchRouter(), .. EngineRoom.ForUnits]);
        UiRoot.Make();
        using var level = new LevelTrial(host, which, "yx_010 12");
        host.Run(0.5f);
        var hero = CharacterManager.playerCS!;
        hero.pm!.isAutoMode = false;
        foreach (var foe in level.Scene.enemy.ToArray())
            foe.Hp(foe.currentHp, HUDType.DamageEnemy, false, hero, false);
        level.Scene.bossChuChang!.TriggerBoss(BossChuChang.RowsOwnShow, "", 0);
        Assert.True(host.RunUntil(() => level.Scene.bossCs?.GetComponent<Boss_AI>() is { Enabled: true }, 20));
        host.Run(4);
        var guest = level.Scene.bossCs!;
        Assert.True(HomeBell.Current!.Ask());
        host.Run(0.3f);
        Fight.Put(hero, guest.Object.Position - ThirdCamera.Into * far);
        var before = guest.currentHp;
        hands.Press(Key.Space);
        Assert.True(host.RunUntil(() => guest.currentHp < before, 2.5f));
    }
}
