/*
 * Sets off a pet's help in battle and paces it. BeginToHelp attaches handlers to one or more
 * heroes' events; each handler passes its event on to PetSkill, some only under a condition.
 * PetSkill rolls the chance, starts Rest and hands out the skill's buffs to whomever Friends
 * picks. While Rest runs, isCulling turns further events down. Handlers must come off through
 * Unhear before the pet is pooled or destroyed, or heroes would go on calling it.
 */
using System.Collections;
using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

// In a battle a pet helps in its own way: something that happens to its master, or to any hero of the player's, sets it off.
public sealed partial class Pet_AI
{
    private const string BarTemplate = "Prefab/UIPanel/PetcullingSlider";
    private const string Effects = "Effect/Prefabs/Pet/";
    private const string Waits = "chongwudutiao_ef";
    private const float EffectSeconds = 2;
    private static readonly Vector3 BarPlace = new(0, -16, 0);

    /// <summary>Fills until it can help again.</summary>
    public Slider? slider;

    /// <summary>It has helped, and rests.</summary>
    public bool isCulling;

    /// <summary>
    /// Remembers who was subscribed to, because the master or the scene's players may have changed
    /// by the time the handlers come off.
    /// </summary>
    private readonly List<CharacterState> heard = [];

    /// <summary>Goes with another hero from now on.</summary>
    public void ChangePetMaster(CharacterState? cs)
    {
        if (cs == null || cs == master)
            return;
        if (master != null)
            master.pet = null;
        master = cs;
        cs.pet = Object;
        // With 1 the pet listens to its master alone, so the handlers move along; otherwise those
        // attached earlier stay.
        if (petnode is not { skillTriggerMember: 1 })
            return;
        Unhear();
        Hear(cs);
    }

    /// <summary>Helps, if it feels like it and has rested since the last time.</summary>
    public void PetSkill()
    {
        // Resting is checked first, so no chance is rolled meanwhile. With a probability of 30, a
        // roll of 30 still helps and 31 doesn't.
        if (isCulling || petnode is not { petSkill: not 0 } row || row.skillTriggerProbability < Chance.Range(1, 100)
            || Tables.Row<PetSkillNode>(row.petSkill) is not { } skill)
            return;
        StartRoutine(Rest(skill.cooling));
        PetDialogBubble(skill.skill_name, LineSeconds, false);
        Show(skill.effect_conjure, Object);
        foreach (var friend in Friends(skill.skill_target))
        {
            // The three arrays share one index, so the other two must be at least as long as
            // add_state. A null add_state gives no pass.
            for (var i = 0; i < skill.add_state?.Length; i++)
                SkillBuffManager.GetInst().AddBuffs(skill.base_num1![i], skill.add_state[i], skill.buff_add_time![i], friend,
                    null, null, 0, false);
            Show(skill.effect_hit, friend.Object);
        }
    }

    /// <summary>Listens, and shows how long it rests.</summary>
    private void BeginToHelp()
    {
        if (petnode is not { } row || SceneBaseManager.instance.Alive() is not { } scene)
            return;
        // Heroes are picked once: whoever joins or stands up later isn't heard.
        foreach (var unit in row.skillTriggerMember == 2 ? [.. scene.players] : new[] { CharacterManager.playerCS })
        {
            if (unit.IsStanding())
                Hear(unit);
        }

        // Listening is already set up here, so a pet without a name plate still helps, only
        // without a bar.
        if (slider != null || petName == null || row.petSkill == 0
            || ResourceManager.Instance.LoadPrefab(BarTemplate) is not { } template)
            return;
        var bar = template.Copy(petName);
        bar.LocalPosition = BarPlace;
        slider = bar.GetComponent<Slider>();
        slider!.Value = 1;
    }

    private void Hear(CharacterState unit)
    {
        heard.Add(unit);
        switch (petnode!.skillTriggerCondition)
        {
            case 1: unit.OnAttact += PetAttackEvent; break;
            case 2: unit.OnAttact += PetSkillEvent; break;
            case 3: unit.OnHit += PetEvent; break;
            case 4: unit.OnBeAttack += PetEvent; break;
            case 5: unit.OnDamageBy += PetOnDamage; break;
            case 6: unit.OnDeadDmg += PetEvent; break;
        }
    }

    /// <summary>
    /// Takes off all six whatever the condition, as removing a handler that isn't attached does
    /// nothing.
    /// </summary>
    private void Unhear()
    {
        foreach (var unit in heard)
        {
            unit.OnAttact -= PetAttackEvent;
            unit.OnAttact -= PetSkillEvent;
            unit.OnHit -= PetEvent;
            unit.OnBeAttack -= PetEvent;
            unit.OnDamageBy -= PetOnDamage;
            unit.OnDeadDmg -= PetEvent;
        }

        heard.Clear();
    }

    private void PetAttackEvent(CharacterState cs)
    {
        if (cs.mCurSkillNode is { site: 0 })
            PetSkill();
    }

    private void PetSkillEvent(CharacterState cs)
    {
        if (cs.mCurSkillNode is { site: not 0 })
            PetSkill();
    }

    private void PetEvent(CharacterState? cs) => PetSkill();

    private void PetOnDamage(CharacterState cs, CharacterState? attackerCs)
    {
        // At a parameter of 50 and 2000 maxHp, damage that leaves 1000 or less sets it off, and so
        // does each later hit below that.
        if (cs.currentHp <= cs.maxHp * (petnode!.skillTriggerParameter / 100f))
            PetSkill();
    }

    private IEnumerator Rest(int seconds)
    {
        isCulling = true;
        var waits = slider.Alive()?.Object.Find(Waits);
        if (waits != null)
            waits.Active = true;
        // Zero seconds skip the loop, and with it the division. The slider is checked at each step
        // because DropWords may clear it midway.
        for (var passed = 0f; passed < seconds; passed += Time.FixedDelta)
        {
            if (slider != null)
                slider.Value = passed / seconds;
            yield return Wait.FixedStep;
        }

        if (slider != null)
            slider.Value = 1;
        if (waits != null)
            waits.Active = false;
        isCulling = false;
    }

    /// <summary>1 the steered hero, 2 all of the player's, 3 the healthiest of them.</summary>
    private static IEnumerable<CharacterState> Friends(int target)
    {
        var friends = SceneBaseManager.instance.Alive()?.players.Where(static unit => unit.IsStanding()).ToArray() ?? [];
        return target switch
        {
            1 => CharacterManager.playerCS.Alive() is { isDie: false } hero ? [hero] : [],
            2 => friends,
            3 => friends.OrderByDescending(static unit => unit.currentHp).Take(1),
            _ => [],
        };
    }

    private static void Show(string effect, SceneObject on)
    {
        if (!string.IsNullOrEmpty(effect))
            on.GetOrAddComponent<Effect_Quartz>().Quartz(Effects + effect, on, EffectSeconds);
    }
}
