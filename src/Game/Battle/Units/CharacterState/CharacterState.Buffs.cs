using BattleCore;
using Harbour.Engine;
using PB_Datas;

namespace Harbour.Game;

// Buffs that reach the unit, and the states that they put it in.
public sealed partial class CharacterState
{
    /// <summary>In a row's list of who gets a buff: the caster, or somebody whom the spell itself chooses.</summary>
    private const int ForCaster = 1, ForNobody = 2;

    /// <summary>This one helps its caster and the friend nearby, whomever it strikes.</summary>
    private const long ChoosesFriends = 301002805;

    /// <summary>Buffs that the dark rider doesn't give twice.</summary>
    private static readonly SkillBuffType[] OnceFromRider = [SkillBuffType.AddAtkSpeed, SkillBuffType.Fast, SkillBuffType.AddCureEffect];

    /// <summary>Hears what the unit does, and keeps its state.</summary>
    [NotContent] public BattleStateMessage? mStateMessage;
    [NotContent] public LogicStateController? mLogicStateController;

    /// <summary>One hero's plain blows stun now and then.</summary>
    public bool isXukongSkill3Passivity;

    /// <summary>What the unit does, in words.</summary>
    public string status_visible = "Idle";

    /// <summary>Taunted: it can't choose its target.</summary>
    public bool Rificule
    {
        get => ridicule;
        set => ridicule = value;
    }

    /// <summary>Gives the unit what a skill's row adds, and returns what was added. Blows also pass on what the attacker carries for them.</summary>
    public List<SkillBuff> AddBuffManager(SkillNode skillNode, CharacterState attackerCS, CharacterData attackerData)
    {
        var added = new List<SkillBuff>();
        if (isDie || state == Modestatus.Tower)
            return added;
        if (skillNode.site == 0 && attackerCS.Alive() is { isDie: false, mCurMobalId: MobaObjectID.HeroPaipaixiong } drummer && drummer != this)
            drummer.QuickenByBlow(skillNode, attackerData);
        var entries = skillNode.add_state ?? [];
        for (var i = 0; i < entries.Length && !isDie; i++)
        {
            if (!IsForThis(skillNode, i, attackerCS) || !Accepts(entries[i], skillNode, attackerCS))
                continue;
            var gift = GiftOf(skillNode, attackerCS, attackerData, i);
            if (GiveAll(skillNode, attackerCS, gift, added) is not { } carrier)
                continue;
            for (i++; i < entries.Length; i++)
                carrier.talentBuff.Add(Carried(skillNode, attackerData, i));
        }

        if (attackerCS != null && skillNode.site == 0)
            PassTalents(attackerCS, buffActionType.attack);
        else if (attackerCS != null && attackerData.groupIndex != groupIndex)
            PassTalents(attackerCS, buffActionType.skill);
        return added;
    }

    /// <summary>Gives the unit the states of a row that nobody casts: what a hero, or the unit itself, has brought about by other means.</summary>
    public void AddStatesOf(long row, CharacterState hero)
    {
        if (AISkillHandler.GetNode(row) is not { add_state: { } states, buff_add_time: { } seconds } gift)
            return;
        for (var i = 0; i < states.Length; i++)
            SkillBuffManager.GetInst().AddBuffs(gift.GetBuffBattleValue(i, hero.CharData), states[i], seconds[i], this, hero, null, 1, hero != this);
    }

    /// <summary>The value of one of the skill's buffs for this unit.</summary>
    public float GetFinalBuffValue(SkillNode skillNode, CharacterState attackerCS, CharacterData attackerData, int i)
    {
        var value = attackerData.buff_Damage?.ElementAtOrDefault(i) ?? 0;
        if (!attackerCS.IsStanding() || attackerCS.mCurMobalId != MobaObjectID.HeroShenling)
            return value;
        return (skillNode.site, i) switch
        {
            (2, 0) => value * attackerCS.currentHp / 100,
            (4, 0) => Borrow(AttrType.armor, 2),
            (4, 1) => Borrow(AttrType.magic_resist, 3),
            _ => value,
        };

        // The guardian takes from the unit what it lowers there.
        float Borrow(AttrType type, int gain)
        {
            value *= Formula.GetSingleAttribute(CharData, type) / 100;
            if (skillNode.add_state!.Length > gain)
                SkillBuffManager.GetInst().AddBuffs(
                    value, skillNode.add_state[gain], skillNode.buff_add_time![gain], attackerCS, attackerCS, skillNode, attackerData.lvl, true);
            return value;
        }
    }

    /// <summary>The worst that the unit's buffs do to its freedom.</summary>
    public override STATUS GetEffectOfBuff()
    {
        var buffs = SkillBuffManager.GetInst().GetSkillBuffListByCs(this);
        SkillBuffManager.Sort(buffs, static (a, b) => b.GetEffectOfBuff().CompareTo(a.GetEffectOfBuff()));
        return buffs.Count == 0 ? STATUS.NONE : buffs[0].GetEffectOfBuff();
    }

    public void AddBuffState(LogicStateController.EBattleState state) => mLogicStateController?.AddBuffState(state);

    public void RemoveBuffState(LogicStateController.EBattleState state) => mLogicStateController?.RemoveBuffState(state);

    public void CleanBattleState() => BattleStateFactory.CleanLogicStateController(mLogicStateController);

    /// <summary>Tells the unit's states what it does.</summary>
    public void BattleStateMessageFun(string message)
    {
        if (CharData is { } data)
            mStateMessage?.DispenseMessage(message, data.id, null, null);
    }

    public void SetCharacterStatus(string state) => status_visible = state;

    /// <summary>An entry of the row is for whom it strikes, unless it says otherwise. What a fallen caster meant for themselves lands here too.</summary>
    private bool IsForThis(SkillNode skill, int i, CharacterState attacker) => (skill.buffs_target?.ElementAtOrDefault(i) ?? 0) switch
    {
        ForNobody => false,
        ForCaster => attacker == null || attacker == this,
        _ => true,
    };

    private bool Accepts(long id, SkillNode skill, CharacterState attacker)
    {
        if (attacker == null)
            return true;
        var type = (SkillBuffType)id;
        return attacker.mCurMobalId switch
        {
            MobaObjectID.HeroYinci => !(type == SkillBuffType.BlowUp && Has(id)) && !(type == SkillBuffType.Invincible && skill.site == 4),
            MobaObjectID.HeroSiwangqishi => !OnceFromRider.Contains(type) || !Has(id),
            _ => true,
        };
    }

    private bool Has(long id) => SkillBuffManager.GetInst().GetSkillBuffByCsAndBuffType(this, id) is not null;

    /// <summary>One entry as it reaches this unit.</summary>
    private Gift GiftOf(SkillNode skill, CharacterState attacker, CharacterData worth, int i)
    {
        var id = skill.add_state![i];
        var value = GetFinalBuffValue(skill, attacker, worth, i);
        if (id == (long)SkillBuffType.Cure)
            value *= 1 + Formula.GetSingleAttribute(worth, AttrType.regain_effect);
        var seconds = skill.buff_add_time?.ElementAtOrDefault(i) ?? 0;
        if (attacker.Alive() is { mCurMobalId: MobaObjectID.HeroLanpang, isStrengthenSkill: true })
            (value, seconds) = (skill.site == 4 ? value * 1.5f : value, skill.site == 1 ? seconds * 1.5f : seconds);
        var isOwn = attacker == this && skill.buffs_target?.ElementAtOrDefault(i) == ForCaster;
        return new Gift(i, id, value, seconds, worth.lvl, !isOwn);
    }

    /// <summary>Returns the buff that carries the row's further entries, if this is one.</summary>
    private SkillBuff? GiveAll(SkillNode skill, CharacterState attacker, Gift gift, List<SkillBuff> added)
    {
        foreach (var unit in skill.skill_id == ChoosesFriends ? ChosenFriends(skill, attacker, gift.Index) : [this])
        {
            if (SkillBuffManager.GetInst().AddBuffs(gift.Value, gift.Id, gift.Seconds, unit, attacker, skill, gift.Level, gift.NeedsCheck) is not { } buff)
                continue;
            added.Add(buff);
            if (buff.node is { type: BuffType.talent or BuffType.DelayEffective })
                return buff;
        }

        return null;
    }

    private static List<CharacterState> ChosenFriends(SkillNode skill, CharacterState attacker, int i)
    {
        if (attacker == null || SceneBaseManager.instance.Alive() is not { } scene || i >= skill.buff_target.Count)
            return [];
        var found = new List<CharacterState>();
        var candidates = scene.players.ConvertAll(static unit => (Entity)unit);
        foreach (var kind in skill.buff_target[i])
        {
            var choice = new SelectObjectData { selectObjectType = kind, number = 1, radius = skill.aoe_long };
            found.AddRange(ObjectSelecter.SelectObject(choice, attacker, candidates).OfType<CharacterState>());
        }

        return found;
    }

    private static SkillBuff Carried(SkillNode skill, CharacterData worth, int i)
    {
        var buff = SkillBuffManager.GetInst().CreateBuff(
            worth.buff_Damage?.ElementAtOrDefault(i) ?? 0, skill.add_state![i], skill.buff_add_time?.ElementAtOrDefault(i) ?? 0);
        buff.SetBuffSkillNode(skill, worth.lvl);
        return buff;
    }

    /// <summary>What the attacker carries for its blows, or for its skills, reaches this unit.</summary>
    private void PassTalents(CharacterState attacker, buffActionType deed)
    {
        var manager = SkillBuffManager.GetInst();
        foreach (var talent in manager.GetSkillBuffListByCs(attacker).ToArray())
        {
            if (talent.node is not { type: BuffType.talent } row || row.buffActionType != deed)
                continue;
            foreach (var buff in talent.talentBuff)
                manager.AddBuffs(buff.baseValue, buff.id, buff.existTime, this, attacker, buff.skillNode, buff.lvl, true);
        }
    }

    private void AddLogicStates()
    {
        mStateMessage = new BattleStateMessage();
        mLogicStateController = BattleStateFactory.CreateBaseLogicStateController(mStateMessage, this);
    }

    /// <summary>One of a skill's buffs on its way to somebody.</summary>
    private readonly record struct Gift(int Index, long Id, float Value, float Seconds, int Level, bool NeedsCheck);
}
