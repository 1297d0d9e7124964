/*
 * Sets where a body is drawn against where the fight has it, and checks the poses of hero models.
 * The model tests read clips straight from Resources; the level tests hold a character's
 * Object.Position against the Foot or Aside of its ModelRenderer. Two of them hand a local Look to
 * LevelTrial, which runs the frame itself and then measures, so the counts it gathers in captured
 * locals mean something only once ToTheEnd has returned. Each test starts its own host with the
 * same seed.
 */
using System.Numerics;
using Harbour.Client;
using Harbour.Engine;
using Harbour.Game;

namespace Harbour.Battle.Tests;

/// <summary>Heroes who fight by themselves stand in a boss's belly; one sees them beside him.</summary>
public sealed class BodiesTests
{
    /// <summary>So far somebody who runs is seen to come in a frame, also around a boss.</summary>
    private const float Step = 0.3f;

    /// <summary>Flashes begin at what somebody holds, not at the empty hand that has drawn a bow.</summary>
    [Fact]
    public void Only_who_has_nothing_in_the_right_hand_is_left_handed()
    {
        using var host = TestGame.Start(new HostOptions { Seed = 1 }, EngineRoom.ForUnits);
        // The pattern also fails on null, so a number without a model is passed over here.
        var left = Enumerable.Range(1, 41).Select(static number => $"yx_{number:000}")
            .Where(static name => Resources.Load<Model>("models/" + name) is { IsLeftHanded: true });
        Assert.Equal(["yx_015"], left);
    }

    [Fact]
    public void Nobody_waits_with_their_arms_out()
    {
        using var host = TestGame.Start(new HostOptions { Seed = 1 }, EngineRoom.ForUnits);
        // Unlike the check for left hands, this one counts on a model with an idle clip for each
        // number from 1 to 42.
        var spread = Enumerable.Range(1, 42).Select(static number => Resources.Load<Model>($"models/yx_{number:000}")!).Where(static hero =>
        {
            var own = hero.Clip("idle")!;
            // A clip's own Look goes before the clip itself, and only its first key is judged.
            var stands = (own.Look ?? own).Keys[0].Pose;
            return IsOut(stands[Track.HandR]) && IsOut(stands[Track.HandL]);
        }).Select(static hero => hero.Name);
        Assert.Empty(spread);

        // A hand at X 0.6 and Y -0.2 is out, one at X 0.6 and Y -0.5 hangs low enough. Both hands
        // have to be out for a hero to be listed.
        static bool IsOut(Vector3 hand) => hand is { X: > 0.55f, Y: > -0.35f };
    }

    /// <summary>It is the picture that one remembers: nobody lies or sits in it, and the weapon is ahead of them, below their eyes.</summary>
    [Theory]
    [InlineData("yx_009")]
    [InlineData("yx_010")]
    [InlineData("yx_013")]
    [InlineData("yx_014")]
    [InlineData("yx_015")]
    public void Heroes_stand_upright_as_their_last_blow_lands(string name)
    {
        using var host = TestGame.Start(new HostOptions { Seed = 1 }, EngineRoom.ForUnits);
        var hero = Resources.Load<Model>("models/" + name)!;
        var blow = hero.Clip("last-blow")!;
        // Single also demands that the clip has exactly one Hit; its time is the moment that is
        // looked at.
        var hit = Assert.Single(blow.Moments, static moment => moment.Deed == PoseDeed.Hit).Time;
        // Sample fills the pose and Solve makes bone matrices of it, so the places below can be
        // read only after both.
        var (pose, bones) = (new Pose(), new Matrix4x4[Skeleton.BoneCount]);
        blow.Sample(hit, pose);
        hero.Skeleton.Solve(pose, bones);
        var head = bones[(int)Bone.Head].Translation;
        var eyes = Vector3.Transform(hero.Skeleton.Face.RightEye, bones[(int)hero.Skeleton.Face.On]);
        var tip = hero.TipAt(blow, hit);
        // A head whose joint is at 1.5 in the skeleton has to be above 1.05 in the blow.
        Assert.True(head.Y > hero.Skeleton.Joints[(int)Bone.Head].Y * 0.7f, $"head at {head.Y}");
        // The tip has to be 0.3 ahead of the head along Z. Whoever has a bow is let off the second
        // half, that it stays below the eyes.
        Assert.True(tip.Z > head.Z + 0.3f && (hero.Skeleton.HasBow || tip.Y < eyes.Y), $"{tip} before {eyes}");
    }

    [Fact]
    public void Foes_are_seen_beside_each_other()
    {
        using var host = TestGame.Start(new HostOptions { Seed = 1 }, EngineRoom.ForUnits);
        var (crossing, seenCrossing) = (0, 0);
        using var trial = new LevelTrial(host, 101, "yx_010, yx_007, yx_009", Look);
        Assert.True(trial.ToTheEnd());
        // More than 30 crossings are needed, or the comparison would say nothing. Of 40 crossings
        // at most 19 may be seen.
        Assert.True(crossing > 30 && seenCrossing < crossing / 2, $"{seenCrossing} of {crossing}");

        void Look()
        {
            host.Frame();
            if (SceneBaseManager.instance.Alive() is not { } scene)
                return;
            var foes = scene.enemy.Where(static foe => foe is { isDie: false, state: Modestatus.Monster })
                .Select(static foe => foe.GetComponent<ModelRenderer>()!).ToArray();
            for (var i = 0; i < foes.Length; i++)
            {
                // With k below i each pair counts once a frame: three foes give 1-0, 2-0 and 2-1.
                for (var k = 0; k < i; k++)
                {
                    // Two girths of 1 give a room of 1.4. The same room is used for where the
                    // fight has the two and for where they are drawn, so the counts can be
                    // compared.
                    var room = (foes[i].Model!.Girth + foes[k].Model!.Girth) * 0.7f;
                    crossing += BattleUtil.V3ToV2Dis(foes[i].Object.Position, foes[k].Object.Position) < room ? 1 : 0;
                    seenCrossing += BattleUtil.V3ToV2Dis(foes[i].Foot, foes[k].Foot) < room ? 1 : 0;
                }
            }
        }
    }

    [Fact]
    public void Whoever_fell_is_there_when_the_level_is_won_and_still_costs_a_star()
    {
        using var host = TestGame.Start(new HostOptions { Seed = 1 }, EngineRoom.ForUnits);
        using var trial = new LevelTrial(host, 102, "yx_010, yx_007, yx_009");
        var scene = Assert.IsAssignableFrom<HeroTeamScene>(trial.Scene);
        // Both are kept before the blow, because scene.player is somebody else once the hero has
        // fallen.
        var (own, fallen) = (scene.player!.heroId, scene.player);
        host.Run(1);
        fallen.Hp(fallen.currentHp, HUDType.DamagePlayer, false, null, false);
        host.Run(5);
        Assert.True(fallen.isDie);
        Assert.NotEqual(own, scene.player!.heroId);

        // The win is declared by hand, without beating the foes. It has to bring back the first
        // hero and raise the fallen, yet leave playerDeadNum at 1.
        scene.WinCondition(true, false);
        Assert.Equal(own, scene.player!.heroId);
        Assert.All(scene.mCurHero, static hero => Assert.False(hero.isDie));
        Assert.Equal(1, scene.playerDeadNum);
    }

    /// <summary>Who digs under the hero's feet is as large as before: pushed aside, the hero would be seen beside the red ground on which they stand.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Only_whoever_is_seen_pushes_somebody_aside(bool isHidden)
    {
        using var host = TestGame.Start(new HostOptions { Seed = 1 }, EngineRoom.ForUnits);
        using var trial = new LevelTrial(host, 201, "yx_010");
        trial.Scene.RunTime();
        CharacterManager.GetOrCreate().SwitchAutoMode(true);
        var (hero, foe) = (trial.Scene.player!, (CharacterState?)null);
        Assert.True(host.RunUntil(() => (foe = trial.Scene.enemy.Find(static one => one.state == Modestatus.Monster)) != null, 30));
        // Three times as large, the foe surely reaches over the hero on whom it is put.
        foe!.Object.LocalScale *= 3;
        foe.Invisible = isHidden;
        // The condition is never true, so this lasts the whole second and puts the foe back onto
        // the hero each time it is asked; the result doesn't matter.
        host.RunUntil(() =>
        {
            foe.Object.Position = hero.Object.Position;
            return false;
        }, 1);
        // A hidden foe must leave the hero less than 0.1 aside, a visible one must move them at
        // least that far.
        Assert.Equal(isHidden, hero.GetComponent<ModelRenderer>()!.Aside.Length() < 0.1f);
    }

    [Theory]
    [InlineData(110)]
    [InlineData(1210)]
    public void Nobody_is_seen_inside_a_boss(int level)
    {
        using var host = TestGame.Start(new HostOptions { Seed = 1 }, EngineRoom.ForUnits);
        // Counts heroes, not only frames: three who stand in the boss at once add 3. The minimum
        // at the end shows that the case did come up.
        var framesWithin = 0;
        var last = new Dictionary<CharacterState, (SkillStatus Deed, Vector3 Seen)>();
        using var trial = new LevelTrial(host, level, "yx_010, yx_007, yx_009", Look);
        Assert.True(trial.ToTheEnd());
        Assert.True(framesWithin > 300);

        void Look()
        {
            host.Frame();
            if (SceneBaseManager.instance.Alive() is not { } scene || scene.enemy.Find(static foe => foe.state == Modestatus.Boss) is not { } boss)
                return;
            var girth = boss.GetComponent<ModelRenderer>()!.Model!.Girth;
            foreach (var hero in scene.friendly)
            {
                var seen = hero.GetComponent<ModelRenderer>()!.Foot;
                framesWithin += BattleUtil.V3ToV2Dis(hero.Object.Position, boss.Object.Position) < girth ? 1 : 0;
                // Measured from the boss's place in the fight to the hero's drawn foot; the hero's
                // own place may well be within the girth.
                Assert.True(BattleUtil.V3ToV2Dis(seen, boss.Object.Position) >= girth);
                // A step is judged only if the hero ran both now and when last looked at, so a
                // change of deed may shift the picture farther than Step.
                if (hero.mCurSkillStatus == SkillStatus.run && last.GetValueOrDefault(hero) is { Deed: SkillStatus.run } before)
                    Assert.InRange(Vector3.Distance(before.Seen, seen), 0, Step);
                last[hero] = (hero.mCurSkillStatus, seen);
            }
        }
    }
}
