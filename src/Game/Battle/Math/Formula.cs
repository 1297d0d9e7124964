using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Turns a unit's data into the attributes that battles use.</summary>
public static partial class Formula
{
    public static float GetSingleAttribute(CharacterData cd, AttrType type)
    {
        NotYet.Built("Formula.GetSingleAttribute");
        return 0;
    }
}
