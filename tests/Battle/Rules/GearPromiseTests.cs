/*
 * Compares two heroes that differ by 0.2 in one attribute and expects what they then do to differ
 * by the same share, within 0.02. Stand makes each hero with the value written in, and the local
 * Walk and Wait measure the distance covered or the cooldown begun. Each test gets its own host
 * and fight, and the fight, which runs on the host, is disposed of first.
 */
using System.Numerics;
using Harbour.Client;
using Harbour.Engine;
using Harbour.Game;

namespace Harbour.Battle.Tests;

/// <summary>What gear says of speed and waits is what heroes then do.</summary>
public sealed class GearPromiseTests : IDisposable
{
    private const float More = 0.2f;

    private readonly Host host = TestGame.Start(EngineRoom.ForUnits);
    private readonly Fight fight;

    public GearPromiseTests() => fight = new Fight(running: host);

    public void Dispose()
    {
        fight.Dispose();
        host.Dispose();
    }

    [Fact]
    public void Who_walks_faster_comes_further()
    {
        Assert.Equal(1 + More, Walk(Stand(AttrType.movement_speedadd, More)) / Walk(Stand(AttrType.movement_speedadd, 0)), 0.02f);

        float Walk(CharacterState hero)
        {
            Fight.Put(hero, new Vector3(0, 0, -1));
            hero.pm!.isAutoMode = false;
            var from = hero.Object.Position;
            for (var frame = 0; frame < 30; frame++)
            {
                hero.pm!.Move(Vector3.UnitZ, false);
                host.Frame();
            }

            return Vector3.Distance(from, hero.Object.Position);
        }
    }

    [Fact]
    public void Skills_of_companions_are_back_sooner()
    {
        Assert.Equal(1 - More, Wait(Stand(AttrType.reduce_cd, More)) / Wait(Stand(AttrType.reduce_cd, 0)), 0.02f);

        float Wait(CharacterState hero)
        {
            var mind = fight.GiveMind(hero);
            host.Frame();
            var skill = EffectEmission.GetSkillNodeByKey("skill1", hero)!;
            Assert.True(mind.aiSkillHandler.UseSkill(skill));
            // The wait is read straight after UseSkill, with no frame between, so none of it has
            // run off yet.
            return mind.aiSkillHandler.GetSkillCd()[skill.site];
        }
    }

    private CharacterState Stand(AttrType type, float value)
    {
        var hero = fight.Add("yx_010", 1, 20);
        hero.DisableScripts(false);
        // The attribute is written before InitData and the short run, so that whatever is worked
        // out there already counts it.
        hero.CharData!.useServerAttr = true;
        ((HeroData)hero.CharData).finalAttrs[(int)type] = value;
        hero.InitData(hero.CharData);
        host.Run(0.1f);
        return hero;
    }
}
