using Harbour.Engine;

namespace Harbour.Game;

/// <summary>A step of a scene change was done.</summary>
public delegate void CallBack();

/// <summary>The player's energy or vitality changed; the count is the new total.</summary>
public delegate void ChangeActionPoint(ActionPointType type, int count);

/// <summary>An asset was loaded.</summary>
public delegate void VoidObjectDelegate(EngineObject? loaded);

/// <summary>What fights and errands cost beside money.</summary>
public enum ActionPointType { Energy, Vitality }

/// <summary>The player's picture: the hero whose look it shows.</summary>
public sealed class IconData
{
    public long icon_id;
    public string icon_name = "";
}

/// <summary>The frame around the player's picture.</summary>
public sealed class IcnFramData
{
    public long iconFrame_id;
    public string iconFrame_name = "";
}
