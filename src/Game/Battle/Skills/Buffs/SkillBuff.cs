using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Something that a unit carries for a while: stronger, slower, on fire. Each kind derives its own.</summary>
public partial class SkillBuff
{
    private const string EffectRoot = "Effect/Prefabs/Buff/";

    /// <summary>More than so many foes so near to each other are a heap, and what each of them has is so small there.</summary>
    private const int Heap = 3;
    private const float HeapWide = 2, InHeap = 0.55f;

    /// <summary>From this height on the signs on a boss are larger than others', up to so many times.</summary>
    private const float UsualHeight = 1.3f, Largest = 2;

    private const float SeenFor = 1.2f;

    /// <summary>Who carries it, and who gave it.</summary>
    public CharacterState? target, attacker;

    /// <summary>Its numbers show over the unit.</summary>
    public bool showHud = true;
    public long id;
    public float baseValue;

    /// <summary>Seconds that it lasts.</summary>
    public float existTime;
    public List<long> refuseList = [];
    public CDTimer.CD? cd;
    public SkillBuffNode? node;

    /// <summary>What shows it on the unit.</summary>
    public SceneObject? buffGo;

    /// <summary>Buffs that it gives later.</summary>
    public List<SkillBuff> talentBuff = [];
    public SkillNode? skillNode;
    public long skillId;
    public int lvl;

    /// <summary>Parts of the unit whose effect shows meanwhile.</summary>
    public List<RolePart> mCurRolePart = [];

    public SkillBuff(float baseVal, long buffId, float existtime)
    {
        (baseValue, id, existTime) = (baseVal, buffId, existtime);
        node = Tables.Row<SkillBuffNode>(buffId);
        if (node is null)
            GameDebug.LogError("没有buffid" + buffId, DebugLevel.None);
    }

    /// <summary>How much of its value the unit has from it: what the others of its kind don't give already.</summary>
    internal float Given { get; set; }

    /// <summary>Casters can have an effect of their own for it.</summary>
    protected virtual bool HasOwnEffect => true;

    protected static SkillBuffManager Manager => SkillBuffManager.GetInst();

    /// <summary>Starts its time and shows it.</summary>
    public virtual void Init()
    {
        cd = CDTimer.GetInstance().AddCD(existTime, (_, _) => TimeOut());
        if (node is not null)
            Show();
        if (attacker != null && target != null && attacker.mCurMobalId == target.mCurMobalId)
            mCurRolePart.AddRange(PartsOf(target.mCurMobalId));
    }

    /// <summary>Gives the unit its effect, in the strength that counts.</summary>
    public virtual void Excute(CharacterState cs, float mCurValue)
    {
        if (mCurRolePart.Count > 0)
            cs.SetPartEffectActive(cs, mCurRolePart, true);
    }

    /// <summary>Takes exactly that back. Called by the manager alone.</summary>
    /// <param name="mCurValue">What of its strength no other covers; for all that can't be stronger or weaker, how many of its
    /// kind are left.</param>
    public virtual void Reverse(CharacterState cs, float mCurValue)
    {
        if (target != null)
            Manager.RemoveBuffFrom(this, target);
        RemoveBuffEffect();
        if (mCurRolePart.Count > 0 && !Manager.GetSkillBuffListByCs(cs).Exists(other => SkillBuffManager.IsLike(other, this)))
            HideParts(cs);
    }

    /// <summary>Ends it before its time.</summary>
    public virtual void Remove(CharacterState cs) => Manager.RemoveCalculateCurTargetProp(cs, this);

    /// <summary>It is given again: its time begins anew.</summary>
    public virtual void Renew(float seconds)
    {
        if (cd is not null)
            (cd.Elapsed, cd.Interval) = (0, seconds);
    }

    /// <summary>A stronger one of its kind has gone, and the unit now has more of this one.</summary>
    public virtual void Strengthen(CharacterState cs, float more) { }

    public void SetBuffSkillNode(SkillNode? node, int level) => (skillNode, skillId, lvl) = (node, node?.skill_id ?? 0, level);

    /// <summary>Its place among the buffs of the skill that gave it, from 1; 0 for none.</summary>
    public int GetIndex() => Array.IndexOf(skillNode?.add_state ?? [], id) + 1;

    /// <summary>Where on the unit it shows.</summary>
    public SceneObject? GetBuffParent() => node?.effectPos switch
    {
        0 => target.Alive()?.mHeadPoint,
        1 => target.Alive()?.Object,
        2 => target.Alive()?.mHitPoint,
        _ => null,
    };

    /// <summary>Shows an effect in place of the one before; false when there is none of that name.</summary>
    public bool AddBuffEffect(string path, SceneObject? parent)
    {
        RemoveBuffEffect();
        buffGo = EffectPool.Instance.Spawn(path);
        if (buffGo == null || target == null)
            return false;
        buffGo.SetParent(parent, Keep.Local);
        // What heroes do to a boss, the icons below his name tell as well: it doesn't hide him. Companions' states are paler than
        // those of the player's own hero.
        if (buffGo.GetComponent<EffectPlayer>() is { } looks)
        {
            if (target.state == Modestatus.Boss && EffectBase.SideOf(attacker) != EffectSide.Any
                || EffectBase.SideOf(target) == EffectSide.Friend)
                looks.Side = EffectSide.Friend;
            // His own suit his size.
            looks.Size = target.state == Modestatus.Boss && attacker == target
                ? Math.Clamp(ThirdCamera.HeightOf(target.Object) / UsualHeight, 1, Largest) : 1;
            // In a heap one would see nothing but stars.
            if (target.state == Modestatus.Monster && BattleUtil.FoesNear(target.Object.Position, HeapWide).Skip(Heap).Any())
                (looks.Side, looks.Size) = (EffectSide.Friend, InHeap);
        }

        (buffGo.LocalPosition, buffGo.LocalScale, buffGo.Active) = (Vector3.Zero, Vector3.One, false);
        Manager.SetBuffActive(target, node?.effectPos ?? 0);
        return true;
    }

    public void RemoveBuffEffect()
    {
        if (buffGo == null)
            return;
        EffectPool.Instance.Despawn(buffGo, true);
        buffGo = null;
        if (target != null)
            Manager.SetBuffActive(target, node?.effectPos ?? 0);
    }

    /// <summary>What the unit can't do meanwhile.</summary>
    public STATUS GetEffectOfBuff() => (SkillBuffType)id switch
    {
        SkillBuffType.Frozen or SkillBuffType.KnockBack or SkillBuffType.Dizzy or SkillBuffType.BlowUp or SkillBuffType.KnockDown
            or SkillBuffType.Ridicule or SkillBuffType.XukongSkill4 => STATUS.CANNOTCONTROL,
        SkillBuffType.Silence => STATUS.CANNOTSKILL,
        SkillBuffType.Virtualize => STATUS.CANNOTATTACK,
        SkillBuffType.Imprison or SkillBuffType.YingMoImprison or SkillBuffType.FengxingzheSkill4 => STATUS.CANNOTMOVE,
        _ => STATUS.NONE,
    };

    internal void EndWith(CharacterState dead) => Manager.RemoveCalculateCurTargetProp(dead, this);

    protected virtual void TimeOut()
    {
        if (target != null)
            Manager.RemoveCalculateCurTargetProp(target, this);
    }

    /// <summary>Parts of a hero that glow while their own buff of this class lasts.</summary>
    protected virtual RolePart[] PartsOf(MobaObjectID hero) => [];

    protected virtual void HideParts(CharacterState cs) => cs.SetPartEffectActive(cs, mCurRolePart, false);

    /// <summary>
    /// Strength and weakness are seen as they come; after that one feels them. What lasts on a body is what one has to know: who
    /// is held, shielded, on fire.
    /// </summary>
    private void Show()
    {
        ShowEffect();
        if (node is { type: BuffType.increase or BuffType.decrease, buffActionType: not buffActionType.hp } && target != null)
            target.CallLater(RemoveBuffEffect, SeenFor);
    }

    /// <summary>An effect that the caster has for this skill, else the one that belongs to the buff.</summary>
    private void ShowEffect()
    {
        var parent = GetBuffParent();
        if (HasOwnEffect && attacker.Alive()?.emission is { } emission && emission != null && skillNode is { } skill)
        {
            var number = skill.add_state is { Length: > 1 } ? "0" + GetIndex() : "";
            var own = emission.GetEffectResourceRoot() + skill.spell_motion + number + "_buff";
            if (Resources.Exists(own) && AddBuffEffect(own, parent))
                return;
        }

        AddBuffEffect(EffectRoot + node!.effect, parent);
    }
}
