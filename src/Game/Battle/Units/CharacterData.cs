namespace Harbour.Game;

/// <summary>What a unit is: its level, attributes and skills.</summary>
public partial class CharacterData
{
    /// <summary>The hero or monster that it is.</summary>
    public long id;
    public int lvl = 1;
    public Modestatus state;

    /// <summary>The side that it fights on.</summary>
    public uint groupIndex;

    /// <summary>The part of the map that a monster belongs to.</summary>
    public int monsterAreaId;

    /// <summary>The row of the unit's attributes.</summary>
    public CharacterAttrNode? attrNode;

    /// <summary>The server tells the attributes; else they are worked out from the tables.</summary>
    public bool useServerAttr = true;

    /// <summary>By attribute index; heroes have them from the server.</summary>
    public float[] finalAttrs = new float[Formula.ATTR_COUNT];

    /// <summary>What buffs add, by attribute index.</summary>
    public float[] buffAttrs = new float[Formula.ATTR_COUNT];

    /// <summary>The attributes with which the unit went into battle.</summary>
    public float[] battleInitAttrs = new float[Formula.ATTR_COUNT];

    /// <summary>In a snapshot: what the skill and each of its buffs are worth.</summary>
    public float skill_Damage;
    public float[]? buff_Damage;

    /// <summary>The server keeps its health.</summary>
    public bool IsSocietyBoss;
    public float fight;

    /// <summary>How many times further than its row says it sees.</summary>
    public float sight = 1;

    /// <summary>Health brought from the last wave, and from the expedition's last fight (-1: none).</summary>
    public float currentHp;
    public int currentExpeditionHp = -1;

    /// <summary>The unit's skills by id, with their levels.</summary>
    public virtual OrderedDictionary<long, int> skill
    {
        get
        {
            var levels = new OrderedDictionary<long, int>();
            foreach (var skillId in attrNode?.skill_id ?? [])
                levels.TryAdd(skillId, 0);
            return levels;
        }
    }

    /// <summary>A copy for a cast. The attributes are shared: what buffs change later still counts.</summary>
    public CharacterData Clone()
    {
        var copy = (CharacterData)MemberwiseClone();
        if (buff_Damage is { Length: > 0 } values)
            copy.buff_Damage = [.. values];
        return copy;
    }
}
