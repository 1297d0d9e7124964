/*
 * Tests the calling of a hero from the line-up for a single skill. The constructor opens level 301
 * with six heroes and lets half a second pass. A test then calls either with the Q key through the
 * controls, or straight through SummonHero where there may be nobody to strike. After that it runs
 * the host for a while and reads the caller's Summon, the button or the tip. Where no foe may be
 * near, they are sent off before the call.
 */
using System.Numerics;
using Harbour.Client;
using Harbour.Engine;
using Harbour.Game;

namespace Harbour.Battle.Tests;

/// <summary>Heroes of the line-up who come for one skill.</summary>
public sealed class CallTests : IDisposable
{
    /// <summary>
    /// Seconds to run before the guest is looked for when the foes have been sent away. With a
    /// target at hand the guest is there after the two frames of a key press.
    /// </summary>
    private const float Entrance = 1.2f;

    private readonly InputDevice hands = new();
    private readonly Host host;
    private readonly LevelTrial level;

    public CallTests()
    {
        host = TestGame.Start([hands, new TouchRouter(), .. EngineRoom.ForUnits]);
        level = new LevelTrial(host, 301, "yx_010 20, yx_007 20, yx_011 20, yx_002 20, yx_001 20, yx_014 20");
        host.Run(0.5f);
    }

    public void Dispose()
    {
        // The level was built on the host, so it goes first.
        level.Dispose();
        host.Dispose();
    }

    private static CharacterState Caller => CharacterManager.playerCS!;

    /// <summary>
    /// Looked up anew at each use, because it changes in the course of a test: nobody before the
    /// call, the guest during it, and afterwards nobody or one who is inactive.
    /// </summary>
    private static CharacterState? Guest => Caller.Summon.Alive();

    /// <summary>
    /// Inactive ones are included, since the tip is hidden again once the guest has gone. Single
    /// also demands that there is just one.
    /// </summary>
    private static SummonHeroSkillTipUI Tip => World.FindComponents<SummonHeroSkillTipUI>(withInactive: true).Single();

    /// <summary>All who open the level, also those who come a moment later.</summary>
    private void SendAway()
    {
        // Thirty rounds of 0.1 s make three seconds. The list is read again in each round, so
        // whoever joins in between is moved off as well.
        for (var i = 0; i < 30; i++)
        {
            foreach (var foe in level.Scene.enemy.ToArray())
                Fight.Put(foe, Caller.Object.Position + new Vector3(500, 0, 0));
            host.Run(0.1f);
        }
    }

    [Fact]
    public void A_called_hero_comes_beside_the_target_strikes_and_leaves()
    {
        var foe = level.Scene.enemy[0];
        // Enough health to outlast the skill, so that the foe is there for the whole visit.
        foe.maxHp = foe.currentHp = 10_000_000;
        Fight.Put(Caller, foe.Object.Position + new Vector3(0, 0, -2));
        Caller.SetAttackTargetTo(foe);
        var dealt = 0;
        foe.OnDamageBy += (_, by) => dealt += by == Guest ? 1 : 0;
        Call();
        Assert.Equal(1, Time.Scale);
        Assert.True(Guest is { Invincible: true } && Guest.Master == Caller && Guest.groupIndex == Caller.groupIndex, "they come at once");
        Assert.True(BattleUtil.ReachPos(Guest, foe, 0.9f));
        host.Run(2);
        Assert.True(dealt > 0, "the skill strikes");
        Assert.True(Tip.Object.Active && Tip.m_SkillResultNum.Text != "0");
        host.Run(6);
        Assert.True(Guest is null || !Guest.Object.Active);
        Assert.False(Tip.Object.Active);
    }

    [Fact]
    public void Who_finds_nobody_comes_all_the_same_and_would_come_again()
    {
        SendAway();
        Call();
        host.Run(Entrance);
        Assert.NotNull(Guest);
        // The button has to wait though the skill met nobody, and that wait must end within ten
        // seconds.
        var button = FightTouch._instance!.summon1!;
        Assert.True(button.isCD);
        Assert.True(host.RunUntil(() => !button.isCD, 10));
    }

    [Fact]
    public void Where_nobody_watches_the_hero_comes_at_once()
    {
        SceneUIManager.instance!.Object.DestroyNow();
        CallAnyway(-1);
        Assert.NotNull(Guest);
    }

    [Fact]
    public void A_called_hero_has_one_place_among_the_winners()
    {
        SendAway();
        CallAnyway();
        host.Run(Entrance);
        // (Z, 0, -X) is the view's direction turned a quarter on the ground: (0, 0, 1) becomes (1,
        // 0, 0). So the guest starts three paces to the side, and the victory scene has to bring
        // them into the row.
        var into = ThirdCamera.instance!.IntoPicture;
        Fight.Put(Guest!, Caller.Object.Position + 3 * new Vector3(into.Z, 0, -into.X));
        level.Scene.PlayersPlayVictoryMov();
        host.Run(0.2f);
        var others = World.FindComponents<CharacterState>().Where(static unit => !unit.isDie && unit != Caller && unit.groupIndex == Caller.groupIndex)
            .Select(static hero => hero.GetComponent<ModelRenderer>()!.Foot).ToArray();
        Assert.Equal(3, others.Length);
        // One at each side of the hero, and one beyond: nobody's place is left empty.
        Assert.Equal(2, others.Count(static foot => Vector3.Distance(foot, Caller.GetComponent<ModelRenderer>()!.Foot) < 1.5f));
    }

    /// <summary>Whether or not there is anybody to strike.</summary>
    private static void CallAnyway(int button = 0) => Caller.Object.GetOrAddComponent<SummonHero>().Summon(Global.Heros(0)[3]!, button);

    private void Call()
    {
        // Both come before the first frame, so this is the shortest tap there can be, and it must
        // still count.
        hands.Press(Key.Q);
        hands.Release(Key.Q);
        host.Frame();
        host.Frame();
    }
}
