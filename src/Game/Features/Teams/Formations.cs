using Harbour.Engine;

namespace Harbour.Game;

/// <summary>A point of the board: five in front, five at the back, one for whom nobody expects.</summary>
public enum FormationPointIndex { _0, _1, _2, _3, _4, _5, _6, _7, _8, _9, _10, _11 }

// Who stands on which point.
public sealed partial class TeamInfo
{
    /// <summary>The hero on each point; 0 for an empty seat.</summary>
    public OrderedDictionary<FormationPointIndex, long> standPoint = [];

    public void SetStandInfo(FormationPointIndex point, long heroId)
    {
        if (point != FormationPointIndex._0)
            standPoint[point] = heroId;
    }
}

/// <summary>A named arrangement of up to six seats.</summary>
public sealed partial class FormationTypeData;

/// <summary>All formations, and the one that is being edited.</summary>
public static partial class FormationModule
{
    public static FormationTypeData? GetFormationTypeData(long typeId)
    {
        NotYet.Built("FormationModule.GetFormationTypeData");
        return null;
    }
}

/// <summary>Tells what formations ask of heroes, and where their seats are.</summary>
public static partial class FormationUtil
{
    /// <summary>The point of a formation's seat, counted from 0.</summary>
    public static FormationPointIndex GetFormationIndex(FormationTypeData type, int seat)
    {
        NotYet.Built("FormationUtil.GetFormationIndex");
        return FormationPointIndex._0;
    }
}
