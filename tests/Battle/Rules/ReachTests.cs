/*
 * Lets one archer shoot at one foe of each monster model whose name starts with gw_ or boss_, and
 * lists the models that fewer than four arrows hurt or whose hit point lies above the top of their
 * body.
 */
using System.Numerics;
using Harbour.Client;
using Harbour.Engine;
using Harbour.Game;
using Oremond;

namespace Harbour.Battle.Tests;

/// <summary>What is thrown at a unit flies to its chest, however high that is, and must find its body there.</summary>
public sealed class ReachTests
{
    private const string Archer = "yx_009";

    [Fact]
    public void Arrows_reach_every_foe()
    {
        using var host = TestGame.Start(EngineRoom.ForUnits);
        using var fight = new Fight(running: host);
        var archer = fight.Add(Archer, 1, 30);
        var models = QvDataNodeTable<MonsterAttrNode>.GetSingleton().DataNodeList!.Values.Select(static row => row.icon_name ?? "")
            .Where(static name => name.StartsWith("gw_", StringComparison.Ordinal) || name.StartsWith("boss_", StringComparison.Ordinal)).Distinct().Order();
        var missed = new List<string>();
        foreach (var model in models)
        {
            var (foe, arrows) = (fight.Add(model, 0, 30), 0);
            foe.maxHp = foe.currentHp = 10_000_000;
            // Damage reported by the foe counts as an arrow that arrived; one that flies past
            // raises nothing.
            foe.tdHeroAddSkillDamage += (_, _) => arrows++;
            Fight.Put(archer, new Vector3(0, 0, -1.2f));
            Fight.Put(foe, new Vector3(0, 0, 0.6f));
            fight.Strike(archer, foe, 3);
            // Both heights are measured from the foe's feet; the top is the centre of the body
            // plus half its height.
            var (chest, top) = (foe.mHitPoint!.Position.Y - foe.Object.Position.Y, foe.cc!.Centre.Y + foe.cc.Height / 2);
            if (arrows < 4 || chest > top)
                missed.Add($"{model}: {arrows} arrows, chest at {chest:0.00}, body up to {top:0.00}");
            // Foe and target are cleared away, so that the next model is shot at alone.
            foe.Object.DestroyNow();
            fight.Scene.agents.Remove(foe);
            archer.SetAttackTargetTo(null);
            host.Run(0.5f);
        }

        Assert.Empty(missed);
    }
}
