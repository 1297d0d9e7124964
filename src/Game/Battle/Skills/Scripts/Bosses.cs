using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

// Monsters and bosses whose skills go off otherwise than with one effect at the moment of their movement.

/// <summary>The umbrella curses whom it looks at, in the moment of the command.</summary>
public sealed class Gw093MonsterAttack(CharacterState cs) : MonsterAttack(cs)
{
    private const float TalkChance = 0.1f;

    protected override void MagicNaturalAttack1(SkillNode skillNode)
    {
        if (!BeginCast(skillNode))
            return;
        thisCs.pm!.SetSkillAnimator(skillNode.site);
        FaceTarget(skillNode);
        thisCs.Attack("skill1");
        PlayEffectSoutByDataType(skillNode);
        InitEffectBossWarn(skillNode);
        thisCs.pm.RandomPlayDialogMusic(TalkChance);
    }

    protected override void MagicAnimatorAttack1(SkillNode skillNode, string key)
    {
        Attack(key);
        GiveAll(skillNode);
    }
}

/// <summary>The medicine chest cures its target.</summary>
public sealed class Gw047MonsterAttack(CharacterState cs) : MonsterAttack(cs)
{
    protected override void MagicAnimatorAttack1(SkillNode skillNode, string key)
    {
        Attack(key);
        GiveAll(skillNode);
    }
}

/// <summary>Three or four at once, ahead of the boss; each place is marked before.</summary>
public sealed class Boss023Attack(CharacterState cs) : MonsterAttack(cs)
{
    private const float Far = 2;

    private readonly List<Vector3> places = [];

    protected override void InitEffectBossWarn(SkillNode skillNode)
    {
        if (skillNode.site != 1)
        {
            base.InitEffectBossWarn(skillNode);
            return;
        }

        var boss = thisCs.Object;
        places.Clear();
        for (var left = Chance.Range(3, 5); left > 0; left--)
        {
            places.Add(boss.Position + boss.Forward * Chance.Range(0, Far) + boss.Right * Chance.Range(-Far, Far));
            WarnAlso(skillNode, places[^1], skillNode.warn_time);
        }
    }

    protected override void MagicAnimatorAttack1(SkillNode skillNode, string key)
    {
        if (Aim(key) is not { } row)
            return;
        foreach (var place in places)
            ReleaseAt(place, key, PointOf(row));
    }
}

/// <summary>Throws several things over some seconds: as one leaves, the place of the next is marked.</summary>
public abstract class ScatteringMonsterAttack(CharacterState cs) : MonsterAttack(cs)
{
    protected void Scatter(SkillNode skillNode, string key)
    {
        if (Aim(key) is not { } row)
            return;
        var (beats, flight, next) = (skillNode.interval_time ?? [], skillNode.max_fly / skillNode.flight_speed,
            thisCs.ThrowBossWarn);
        Fire(0);
        for (var i = 0; i < beats.Length; i++)
        {
            var shot = i + 1;
            WhileAlive(beats[i], () => Fire(shot));
        }

        void Fire(int shot)
        {
            ReleaseAt(next, key, PointOf(row));
            if (shot < beats.Length)
                next = WarnAlso(skillNode, null, beats[shot] - (shot > 0 ? beats[shot - 1] : 0) + flight);
        }
    }
}

/// <summary>Its third skill is a salute.</summary>
public sealed class GW038MonsterAttack(CharacterState cs) : ScatteringMonsterAttack(cs)
{
    protected override void MagicAnimatorAttack3(SkillNode skillNode, string key) => Scatter(skillNode, key);
}

/// <summary>Who has more than one thing to say throws them one after another.</summary>
public sealed class PostscriptAttack(CharacterState cs) : ScatteringMonsterAttack(cs)
{
    protected override void MagicAnimatorAttack1(SkillNode skillNode, string key) => Scatter(skillNode, key);
}

/// <summary>One for each of its enemies.</summary>
public sealed class Boss295MonsterAttack(CharacterState cs) : MonsterAttack(cs)
{
    protected override void MagicAnimatorAttack3(SkillNode skillNode, string key)
    {
        if (Aim(key) is not { } row || SceneBaseManager.instance.Alive() is not { } scene || thisCs.emission == null)
            return;
        foreach (var enemy in scene.agents.FindAll(unit => unit != null && unit.groupIndex != thisCs.groupIndex))
        {
            thisCs.emission.PlayAttackEffect(key, thisCs.attackTarget == null ? null : enemy.Object, PointOf(row));
            InitEffectBossWarn(skillNode);
        }

        thisCs.LastAttack = thisCs.attackTarget;
    }
}

/// <summary>
/// Three times three, around where he is by then. Each is marked as its lamp is lit, and strikes as it goes out.
/// </summary>
public sealed class Boss041Attack(CharacterState cs) : MonsterAttack(cs)
{
    private const int Bursts = 3, Shots = 3;
    private const float BurstGap = 3, ShotGap = 0.2f;

    protected override void InitEffectBossWarn(SkillNode skillNode)
    {
        if (skillNode.site != 4)
            base.InitEffectBossWarn(skillNode);
    }

    protected override void MagicAnimatorAttack4(SkillNode skillNode, string key)
    {
        if (Aim(key) is not { } row)
            return;
        for (var burst = 0; burst < Bursts; burst++)
        {
            for (var shot = 0; shot < Shots; shot++)
                WhileAlive(burst * BurstGap + shot * ShotGap, () => CreateEff(key, PointOf(row), skillNode));
        }
    }

    private void CreateEff(string key, SceneObject? effectPointTemp, SkillNode skillNode)
    {
        Release(key, effectPointTemp);
        if (thisCs.emission.Alive()?.et.Alive() is { } lamp && skillNode.interval_time is [var goesOut, ..])
            WarnAlso(skillNode, lamp.Object.Position, goesOut);
    }
}

/// <summary>Winds up for two seconds; then the blow falls, and leaves its master stronger.</summary>
public abstract class WindUpAttack(CharacterState cs, string head, string effect, int secondBuffLasts) : MonsterAttack(cs)
{
    private const long Stronger = 305001007;
    private const float WindUp = 2, Shown = 4;

    protected void WindUpFor(string key)
    {
        Show(effect, thisCs.Object.Find(head), Shown);
        // The blow would be refused while its master does something else.
        Hold(1);
        WhileAlive(WindUp, () =>
        {
            if (GameLibrary.skillNodeList?.GetValueOrDefault(Stronger) is not { } row)
                return;
            Attack(key);
            var value = row.GetBuffBattleValue(1, thisCs.CharData!);
            var buffs = SkillBuffManager.GetInst();
            buffs.AddBuffs(value, row.add_state![0], row.buff_add_time![0], thisCs, thisCs, row, 1, false);
            buffs.AddBuffs(value, row.add_state[1], row.buff_add_time[secondBuffLasts], thisCs, thisCs, null, 1, true);
        });
        After(WindUp, () => Hold(-1));
    }

    private void Hold(int by)
    {
        if (thisCs.pm is not { } motion)
            return;
        motion.canAttackSwitch += by;
        motion.canSkillSwitch += by;
        motion.canMoveSwitch += by; // the warning lies around him: it mustn't walk
    }
}

/// <summary>Gorm's third skill.</summary>
public sealed class Boss010MonsterAttack(CharacterState cs)
    : WindUpAttack(cs, "Bip001/Bip001 Pelvis/Bip001 Spine/Bip001 Spine1/Bip001 Neck/Bip001 Head", "skill32_shifa", 0)
{
    protected override void MagicAnimatorAttack3(SkillNode skillNode, string key) => WindUpFor(key);
}

/// <summary>The Big Stoker's first.</summary>
public sealed class Boss042MonsterAttack(CharacterState cs) : WindUpAttack(cs, "Bip001 Head", "skill12_shifa", 1)
{
    protected override void MagicAnimatorAttack1(SkillNode skillNode, string key) => WindUpFor(key);
}
