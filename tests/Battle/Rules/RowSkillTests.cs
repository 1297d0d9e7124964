/*
 * Tests skills that rows describe: value expressions, a rectangular range, a timed change of an
 * attribute and the conditions of a passive skill. xUnit makes a new instance for each case, so
 * each has its own host and agents. The caster has attack 50 and the target 8, which lets a result
 * show whose attribute was read.
 */
using System.Numerics;
using Harbour.Client;
using Harbour.Engine;
using Harbour.Game;

namespace Harbour.Battle.Tests;

/// <summary>Skills that rows alone describe: ranges, values worked out from attributes, conditions of passive skills.</summary>
public sealed class RowSkillTests : IDisposable
{
    private readonly Host host = TestGame.Start(EngineRoom.ForUnits);
    private readonly Agent caster = new() { attack = 50 }, target = new() { attack = 8 };

    public void Dispose() => host.Dispose();

    /// <summary>
    /// A name with $ is read from the caster, a bare one from the target: 50*2 - 8 = 92. 8/2/2 is 2
    /// only when divided from the left.
    /// </summary>
    [Theory]
    [InlineData("1-2*3-4", -9)]
    [InlineData("(1 + 2) * 3", 9)]
    [InlineData("8/2/2", 2)]
    [InlineData("$attack*2 - attack", 92)]
    public void Values_are_worked_out(string text, float value) =>
        Assert.Equal(value, ChangeValueEffect.CalculateExpression(text, target, caster));

    /// <summary>
    /// Both points carry the same shift of one, so x and y are the distance between them: 1 across
    /// is inside, 0 and 2 are not.
    /// </summary>
    [Theory]
    [InlineData(1, 1, true)]
    [InlineData(0, 1, false)]
    [InlineData(2, 1, false)]
    public void A_rectangle_has_a_middle_and_edges(float x, float y, bool isIn) =>
        Assert.Equal(isIn, new RectRange(4, 4, new Vector2(4)).InRange(new Vector2(x, y) + Vector2.One, Vector2.One));

    [Fact]
    public void A_value_changes_for_those_in_range_and_comes_back()
    {
        var far = new Agent { Pos = new Vector2(3.1f, 0), attack = 8 };
        target.Pos = new Vector2(3, 0);
        // The target stands exactly on the edge of 3 and counts, 3.1 does not. Attack becomes 50*2
        // = 100 after Spell has returned, holds at one second and is 8 again at three.
        var skill = new BattleSkill(new SkillNode { battleRange = new SectorRange(3) }, [new SkillEffectNode { config = "attack|$attack*2|2", effectTiming = 500 }]);
        skill.TargetList.AddRange([target, far]);
        skill.Spell(caster);
        Assert.Equal(8, target.attack);
        host.Run(1);
        Assert.Equal((100, 8), (target.attack, far.attack));
        host.Run(2);
        Assert.Equal(8, target.attack);
    }

    /// <summary>It counts to three, and only while the unit is badly hurt.</summary>
    [Fact]
    public void A_passive_skill_needs_all_its_conditions()
    {
        using var fight = new Fight(running: host);
        var unit = fight.Add("yx_010", 1);
        var (hurt, thrice) = (Item(4, -2, "30", follows: 1), Item(1, -1, "4"));
        var passive = new Passivit_Base_root(new PassivityTriggerNode(),
            [PassivityFactory.CreatePassivityItem(unit, hurt)!, PassivityFactory.CreatePassivityItem(unit, thrice)!]);
        Assert.False(passive.isTrigger());
        unit.SetCurrentHp(unit.maxHp * 3 / 10);
        // Exactly 30 percent still counts as hurt. The refusal at full health has used up none of
        // the three turns, so three calls pass and the fourth fails.
        Assert.Equal([true, true, true, false], Enumerable.Range(0, 4).Select(_ => passive.isTrigger()));
        Assert.Null(PassivityFactory.CreatePassivityItem(unit, Item(2, 0, "1")));
    }

    private static PassivityTriggerItemNode Item(int type, int relation, string value, int follows = 0) =>
        new() { Passivity_Type = type, Passivity_Relation = relation, Passivity_Value = value, Passivity_Value_Type = follows };

    private sealed class Agent : BattleAgent
    {
        public float attack;

        public Vector2 Pos { get; set; }
    }
}
