namespace Harbour.Game;

/// <summary>What a monster is.</summary>
public sealed class MonsterData : CharacterData
{
    /// <summary>How strongly its level counts.</summary>
    public float lvlRate = 0.5f;

    /// <summary>The group that it was placed with.</summary>
    public long MonsterGroupId;

    /// <summary>Without a row of attributes when there is no such monster.</summary>
    public MonsterData(long id, int level = 1)
    {
        lvl = level;
        if (id == 0)
            return;
        this.id = id;
        attrNode = Tables.Row<MonsterAttrNode>(id);
    }
}

/// <summary>The kinds of unit.</summary>
public enum Modestatus { Player, NpcPlayer, Monster, Boss, Tower, SummonHero }
