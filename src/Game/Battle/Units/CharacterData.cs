using Harbour.Engine;

namespace Harbour.Game;

/// <summary>What a unit is: its level, attributes and skills.</summary>
public partial class CharacterData
{
    public int lvl = 1;

    /// <summary>The unit's skills by id.</summary>
    public virtual OrderedDictionary<long, int> skill
    {
        get
        {
            NotYet.Built("CharacterData.skill");
            return [];
        }
    }
}
