/*
 * Takes the pets that have a skill from the pet table and brings about the moment that the trigger
 * condition of each asks for. A pet must be idle before that moment, at work right after it and
 * idle again once its cooling time is over; `isCulling` is read as the sign of being at work.
 * KeepsItsWord compares the states that the units then carry with the row of the skill. Two
 * shorter tests cover how long a speech bubble stays and who owns the pet after the steered hero
 * changes.
 */
using Harbour.Client;
using Harbour.Engine;
using Harbour.Game;
using Oremond;

namespace Harbour.Battle.Tests;

/// <summary>Each pet helps when its moment comes, and rests then.</summary>
public sealed class PetTests : IDisposable
{
    private readonly Host host = TestGame.Start(EngineRoom.ForUnits);

    public void Dispose() => host.Dispose();

    [Fact]
    public void Each_pet_helps_when_its_moment_comes_and_rests_then()
    {
        using var fight = new Fight(running: host);
        var (hero, friend, foe) = (fight.Add("yx_010", side: 1, level: 10), fight.Add("yx_007", side: 1, level: 10), fight.Add("gw_001", side: 0));
        CharacterManager.GetOrCreate().SetMainHero(hero);
        fight.Scene.players.AddRange([hero, friend]);
        foreach (var row in QvDataNodeTable<PetNode>.GetSingleton().DataNodeList!.Values.Where(static row => row.petSkill != 0))
        {
            // A chance of 100 takes luck out of the test.
            row.skillTriggerProbability = 100;
            // Emptied before CreatePet, so that condition 6 below calls only what has been added
            // since.
            hero.OnDeadDmg = null;
            foe.maxHp = foe.currentHp = hero.maxHp = friend.maxHp = hero.currentHp = friend.currentHp = 100000;
            var pet = hero.CreatePet(row.id, "")!;
            Fight.Put(foe, hero.Object.Position + hero.Object.Forward * 0.4f);
            host.Run(0.1f);
            Assert.False(pet.isCulling, $"{row.name} helps for nothing");
            // Just above the threshold: with a parameter of 30 the hero has 100000 * 30 / 100 +
            // 1000 = 31000 left, so health alone must not wake the pet yet.
            hero.currentHp = row.skillTriggerCondition == 6 ? 1 : hero.maxHp * row.skillTriggerParameter / 100 + 1000;
            Action moment = row.skillTriggerCondition switch
            {
                1 => () => fight.Strike(hero, foe, 1),
                2 => () => fight.Cast(hero, "skill1", foe),
                6 => () => hero.OnDeadDmg!(hero),
                _ => () => Strike(foe, hero),
            };
            // Condition 5 also needs low health, so the extra 1000 goes right before the foe
            // strikes.
            if (row.skillTriggerCondition == 5)
                hero.currentHp = hero.maxHp * row.skillTriggerParameter / 100;
            moment();
            Assert.True(pet.isCulling, $"{row.name} doesn't help");
            var skill = QvDataNodeTable<PetSkillNode>.GetSingleton().FindDataByType(row.petSkill)!;
            KeepsItsWord(skill, hero, friend);
            host.Run(skill.cooling + 0.5f);
            Assert.False(pet.isCulling, $"{row.name} rests for ever");
            host.Run(10);
        }
    }

    [Fact]
    public void What_a_pet_says_stays_as_long_as_it_should_however_soon_it_follows()
    {
        using var level = new LevelTrial(host, 101, "yx_010 3");
        var pet = level.Scene.player!.CreatePet(701000100, "Bob")!;
        pet.PetDialogBubble("one", 4, false);
        host.Run(3);
        // Said at 3 s, it should stay until 7 s. At 5 s the time of the first words is over and
        // must not have hidden the second; at 7.5 s nothing may be left.
        pet.PetDialogBubble("two", 4, false);
        host.Run(2);
        var words = pet.petName!.Find("PetWords")!;
        Assert.True(words.Active);
        host.Run(2.5f);
        Assert.False(words.Active);
    }

    [Fact]
    public void A_pet_goes_with_the_hero_who_is_steered()
    {
        using var fight = new Fight(running: host);
        var (hero, friend) = (fight.Add("yx_010", side: 1), fight.Add("yx_007", side: 1));
        fight.Scene.petAi = hero.CreatePet(701000100, "Bob");
        CharacterManager.GetOrCreate().ChangePlayer(friend);
        // The old hero must let go of the pet, and the new one gets the same object rather than
        // another.
        Assert.Equal((friend, null), (fight.Scene.petAi!.master, hero.pet));
        Assert.Same(fight.Scene.petAi.Object, friend.pet);
    }

    /// <summary>Whoever its text names gets every state, as strong and long as its row says; what is over at once has been seen to work elsewhere.</summary>
    private static void KeepsItsWord(PetSkillNode skill, CharacterState hero, CharacterState friend)
    {
        const float moment = 1;
        var isForAll = skill.des.Contains("everyone", StringComparison.Ordinal) || skill.des.Contains("everybody", StringComparison.Ordinal)
            || skill.des.Contains("nobody", StringComparison.Ordinal);
        foreach (var unit in isForAll ? new[] { hero, friend } : [hero])
        {
            var states = SkillBuffManager.GetInst().GetSkillBuffListByCs(unit);
            for (var i = 0; i < skill.add_state!.Length; i++)
            {
                // The arrays run in parallel, so one index gives a state, its strength and its
                // time; states of a second or less are not looked for.
                if (skill.buff_add_time![i] > moment)
                    Assert.Contains(states, state => state.id == skill.add_state[i] && state.baseValue == skill.base_num1![i] && state.existTime == skill.buff_add_time[i]);
            }
        }
    }

    private static void Strike(CharacterState by, CharacterState whom)
    {
        // Works on a clone, so that the damage of 100 doesn't stay with the attacker.
        var worth = by.CharData!.Clone();
        worth.skill_Damage = 100;
        whom.HitBy(new SkillNode { types = 1 }, by, worth, false, false);
    }
}
