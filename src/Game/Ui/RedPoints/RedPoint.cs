using Harbour.Engine;

namespace Harbour.Game;

/// <summary>The parts of the game whose buttons carry red points: the millions of a check id.</summary>
public enum EnumMainRedPoint
{
    None = -1, RD_City = 1, RD_HERO = 11, RD_Everyday = 13, RD_Level = 14, RD_PVP = 17, RD_Sign = 18, RD_ACTIVITY = 19,
    RD_FRIEND = 20, RD_MAIL = 21, RP_WELFARE = 24, RD_Guild = 30, RD_CARNIVAL = 31, RD_EQUIP = 32,
}

/// <summary>How deep a check id lies: a main entry, a group in it, an item in that.</summary>
public enum EnumRedPointLayer { None = -1, Layer1 = 1, Layer2 = 2, Layer3 = 3, layer4 = 4, layer5 = 5 }

/// <summary>What a red point is about, where the game itself finds out.</summary>
public enum EnumRedPoint
{
    None = -1, RP_WELFARE = 1, RP_NEW_MAIL = 2, RP_EVENT_DUNGEON = 3, RP_DRAW = 4, RD_FRIEND = 5, RD_Level = 6, RD_UIPVP = 7,
    RD_Guild = 8, RD_Collect = 9, RD_ACTIVITY = 10, RD_HERO = 11, RD_EQUIPMENT = 12, RD_Sign = 13, RD_Carnival = 14, RD_PET = 15,
}

/// <summary>A dot on a button: something new waits behind it. Hidden until it is told to show.</summary>
public sealed class RedPoint : Component, IOverhang
{
    public EnumMainRedPoint RPointEnum = EnumMainRedPoint.None;
    public EnumRedPointLayer LayerEnum = EnumRedPointLayer.None;

    /// <summary>What the server calls the thing that waits; -1 is nothing that it knows.</summary>
    public int CheckID = -1;

    /// <summary>The hero whom the dot is about.</summary>
    public long HeroID;

    private bool isShow;

    public bool IsShow
    {
        get => isShow;
        set
        {
            isShow = value;
            if (Object.Active != value)
                Object.Active = value;
        }
    }

    public void Init(EnumMainRedPoint eRPoint, EnumRedPointLayer eRPLayer, int id, bool isShow)
    {
        (RPointEnum, LayerEnum, CheckID) = (eRPoint, eRPLayer, id);
        IsShow = isShow;
    }
}
