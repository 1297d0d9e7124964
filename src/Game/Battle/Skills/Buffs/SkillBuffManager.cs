using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Knows every unit's buffs. They come and go through here alone.</summary>
[PerScene]
public sealed partial class SkillBuffManager
{
    private static SkillBuffManager? inst;

    /// <summary>Each unit's buffs in the order in which they came, until somebody sorts them.</summary>
    public Dictionary<CharacterState, List<SkillBuff>> CharBuffs { get; } = [];

    public static SkillBuffManager GetInst() => inst ??= new SkillBuffManager();

    /// <summary>A buff of the id's class, not yet on anybody.</summary>
    public SkillBuff CreateBuff(float baseVal, long id, float existtime) => BuffClasses.Make(baseVal, id, existtime);

    /// <summary>Gives a unit a buff; none when it is refused, or when one that it has starts anew.</summary>
    /// <param name="needCheck">Immunity and the unit's side can refuse it.</param>
    public SkillBuff? AddBuffs(float baseVal, long id, float existtime, CharacterState targetCS, CharacterState? attackerCS,
        SkillNode? skillNode, int lvl, bool needCheck) =>
        AddBuffTo(CreateBuff(baseVal, id, existtime), targetCS, attackerCS, skillNode, lvl, needCheck);

    public SkillBuff? AddBuffTo(SkillBuff sBuff, CharacterState cs, CharacterState? attackerCS, SkillNode? skillNode, int lvl,
        bool needCheck)
    {
        DropDestroyed(cs);
        if (needCheck && !(CheckCanAdd(sBuff, cs, attackerCS) && CheckCanAddSlowBuff(sBuff, cs)))
        {
            TellAdded(cs);
            return null;
        }

        if (GetSkillBuffByCsAndBuffType(cs, sBuff.id) is { } same)
        {
            same.Renew(sBuff.existTime);
            return null;
        }

        if (!CharBuffs.TryGetValue(cs, out var buffs))
            CharBuffs.Add(cs, buffs = []);
        buffs.Add(sBuff);
        (sBuff.target, sBuff.attacker, sBuff.showHud) = (cs, attackerCS, GameLibrary.ShouldShowHud(cs, attackerCS));
        sBuff.SetBuffSkillNode(skillNode, lvl);
        cs.OnDead += sBuff.EndWith;
        sBuff.Init();
        AddCalculateCurTargetProp(cs, sBuff);
        TellAdded(cs);
        FightSounds.Befall(cs, sBuff);
        return sBuff;
    }

    /// <summary>Lets a buff work, as far as none of its kind does so already: the strongest counts, they don't add up.</summary>
    public void AddCalculateCurTargetProp(CharacterState cs, SkillBuff sBuff)
    {
        if (cs == null || !CharBuffs.TryGetValue(cs, out var buffs))
            return;
        sBuff.Given = sBuff.baseValue;
        if (IsPeriodic(sBuff))
        {
            if (buffs.Find(other => other != sBuff && other.node?.type == sBuff.node!.type && other.skillNode != null
                && other.skillId == sBuff.skillId) is { } older)
                RemoveCalculateCurTargetProp(cs, older);
        }
        else if (StrongestLike(sBuff, buffs) is { } strongest)
        {
            sBuff.Given = Math.Max(0, sBuff.baseValue - strongest.baseValue);
        }

        sBuff.Excute(cs, sBuff.Given);
        TellRefreshed(cs, sBuff);
    }

    /// <summary>
    /// Ends a buff: the only way to do so. What it gave is taken back, and the next of its kind takes its place.
    /// </summary>
    public void RemoveCalculateCurTargetProp(CharacterState cs, SkillBuff sBuff)
    {
        if (cs == null || !CharBuffs.TryGetValue(cs, out var buffs) || !buffs.Contains(sBuff))
            return;
        sBuff.Reverse(cs, ValueToTakeBack(sBuff, buffs));
        if (!buffs.Contains(sBuff))
            PassOn(cs, sBuff, buffs);
        TellRefreshed(cs, sBuff);
    }

    /// <summary>Takes a buff off the list. Its effect stays: see <see cref="RemoveCalculateCurTargetProp"/>.</summary>
    public void RemoveBuffFrom(SkillBuff sBuff, CharacterState cs)
    {
        if (!CharBuffs.TryGetValue(cs, out var buffs) || !buffs.Remove(sBuff))
            return;
        Forget(sBuff, cs);
        TellRemoved(cs);
    }

    /// <summary>Ends buffs, the newest first. What would go off at its end doesn't.</summary>
    public void Strip(CharacterState cs, List<SkillBuff> buffs)
    {
        for (var i = buffs.Count - 1; i >= 0; i--)
        {
            if (buffs[i].node?.type == BuffType.DelayEffective)
            {
                RemoveBuffFrom(buffs[i], cs);
                buffs[i].RemoveBuffEffect();
            }
            else
            {
                RemoveCalculateCurTargetProp(cs, buffs[i]);
            }
        }
    }

    /// <summary>Ends all that a unit has: at death, and before its record's battle values are cleared.</summary>
    public void ClearBuffsFrom(CharacterState cs)
    {
        if (!CharBuffs.TryGetValue(cs, out var buffs))
            return;
        Strip(cs, [.. buffs]);
        CharBuffs.Remove(cs);
        TellRemoved(cs);
    }

    /// <summary>The same where the last hero is replaced.</summary>
    public void ClearBuffsDungeon(CharacterState cs) => ClearBuffsFrom(cs);

    private static void Forget(SkillBuff buff, CharacterState cs)
    {
        cs.OnDead -= buff.EndWith;
        if (buff.cd is not null)
            CDTimer.GetInstance().RemoveCD(buff.cd);
    }

    /// <summary>The excess over the strongest that is left for what can be stronger and weaker; else how many are left.</summary>
    private static float ValueToTakeBack(SkillBuff buff, List<SkillBuff> buffs)
    {
        if (buff.node is { type: BuffType.decrease or BuffType.increase } && !IsShield(buff))
            return StrongestLike(buff, buffs) is { } strongest ? Math.Max(0, buff.baseValue - strongest.baseValue)
                : buff.baseValue;
        var left = 0;
        foreach (var other in buffs)
            left += other != buff && IsLike(other, buff) ? 1 : 0;
        return left;
    }

    /// <summary>The strongest that is left gives what the unit now lacks of it.</summary>
    private static void PassOn(CharacterState cs, SkillBuff gone, List<SkillBuff> buffs)
    {
        if (IsPeriodic(gone) || StrongestLike(gone, buffs) is not { } next)
            return;
        var missing = next.baseValue;
        foreach (var other in buffs)
            missing -= HasCommonStrength(other, gone) ? other.Given : 0;
        if (missing <= 0)
            return;
        next.Given += missing;
        next.Strengthen(cs, missing);
    }

    private static SkillBuff? StrongestLike(SkillBuff buff, List<SkillBuff> buffs)
    {
        SkillBuff? strongest = null;
        foreach (var other in buffs)
        {
            if (other != buff && HasCommonStrength(other, buff) && (strongest is null || other.baseValue > strongest.baseValue))
                strongest = other;
        }

        return strongest;
    }

    private static void TellAdded(CharacterState cs) => EventManager.Instance.Trigger(new Evt_EntityAddBuff(cs.EntityId));

    private static void TellRemoved(CharacterState cs) => EventManager.Instance.Trigger(new Evt_EntityRemoveBuff(cs.EntityId));

    private static void TellRefreshed(CharacterState cs, SkillBuff buff) =>
        EventManager.Instance.Trigger(new Evt_EntityRefreshBuff(cs.EntityId, buff.id, buff.existTime, buff.existTime));

    private void DropDestroyed(CharacterState newcomer)
    {
        List<CharacterState>? gone = null;
        foreach (var unit in CharBuffs.Keys)
        {
            if (unit == null)
                (gone ??= []).Add(unit!);
        }

        foreach (var unit in gone ?? [])
        {
            CharBuffs.Remove(unit);
            TellRemoved(newcomer);
        }
    }
}
