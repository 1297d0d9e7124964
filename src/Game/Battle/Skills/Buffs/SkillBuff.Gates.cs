using Harbour.Engine;

namespace Harbour.Game;

/// <summary>What is open to a unit or reaches it, unless a buff or the battle shuts it.</summary>
[Flags]
public enum UnitGates
{
    None = 0, PhysicDamage = 1, MagicDamage = 2, FixDamage = 4, Control = 8, Hits = 16, Slows = 32, Moves = 64, Attacks = 128,
    Skills = 256,
}

// Buffs that shut something. What several have shut opens with the last of them, and what was shut before any came stays so.
public partial class SkillBuff
{
    /// <summary>What it keeps shut, and what of that it found open: that is its own to open again.</summary>
    private UnitGates keeps, opens;

    protected void Shut(CharacterState cs, UnitGates gates)
    {
        keeps = gates;
        for (var gate = UnitGates.PhysicDamage; gate <= UnitGates.Skills; gate = (UnitGates)((int)gate << 1))
        {
            if (!gates.HasFlag(gate) || !IsOpen(cs, gate))
                continue;
            opens |= gate;
            Set(cs, gate, isOpen: false);
        }
    }

    /// <summary>
    /// Call it when the buff is off the unit's list. What another still keeps shut is from now on that one's to open.
    /// </summary>
    protected void Open(CharacterState cs)
    {
        foreach (var other in Manager.GetSkillBuffListByCs(cs))
        {
            other.opens |= opens & other.keeps;
            opens &= ~other.keeps;
        }

        for (var gate = UnitGates.PhysicDamage; gate <= UnitGates.Skills; gate = (UnitGates)((int)gate << 1))
        {
            if (opens.HasFlag(gate))
                Set(cs, gate, isOpen: true);
        }

        (keeps, opens) = (UnitGates.None, UnitGates.None);
    }

    /// <summary>Another buff on the unit keeps this shut.</summary>
    protected static bool IsKeptShut(CharacterState cs, UnitGates gate) =>
        Manager.GetSkillBuffListByCs(cs).Exists(other => other.keeps.HasFlag(gate));

    private static bool IsOpen(CharacterState cs, UnitGates gate) => gate switch
    {
        UnitGates.PhysicDamage => cs.RecievePhysicDamage,
        UnitGates.MagicDamage => cs.RecieveMagicDamage,
        UnitGates.FixDamage => cs.RecieveFixDamage,
        UnitGates.Control => cs.RecieveControl,
        UnitGates.Hits => !cs.Invincible,
        UnitGates.Slows => !cs.ImmuneSlow,
        UnitGates.Moves => cs.pm is { canMove: true },
        UnitGates.Attacks => cs.pm is { canAttack: true },
        _ => cs.pm is { canSkill: true },
    };

    private static void Set(CharacterState cs, UnitGates gate, bool isOpen)
    {
        switch (gate)
        {
            case UnitGates.PhysicDamage: cs.RecievePhysicDamage = isOpen; break;
            case UnitGates.MagicDamage: cs.RecieveMagicDamage = isOpen; break;
            case UnitGates.FixDamage: cs.RecieveFixDamage = isOpen; break;
            case UnitGates.Control: cs.RecieveControl = isOpen; break;
            case UnitGates.Hits: cs.Invincible = !isOpen; break;
            case UnitGates.Slows: cs.ImmuneSlow = !isOpen; break;
            default: SetCommand(cs.pm, gate, isOpen); break;
        }
    }

    private static void SetCommand(PlayerMotion? motion, UnitGates gate, bool isOpen)
    {
        if (motion == null)
            return;
        if (gate == UnitGates.Moves)
            motion.canMove = isOpen;
        else if (gate == UnitGates.Attacks)
            motion.canAttack = isOpen;
        else
            motion.canSkill = isOpen;
    }
}
