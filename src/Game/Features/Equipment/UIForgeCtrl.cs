using Harbour.Engine;

namespace Harbour.Game;

/// <summary>What is forged: equipment or enchantments.</summary>
public enum SmithType { EquipType = 0, EnchatType = 1 }

/// <summary>The forge.</summary>
public abstract partial class UIForgeCtrl : GUIBase
{
    public static UIForgeCtrl? Instance;

    public SmithType currForgeType;

    /// <summary>The slots for materials.</summary>
    public IconView[] iconViews = [];
}

/// <summary>Makes a missing material out of its fragments.</summary>
public abstract partial class CompoundDebrisCtrl : GUIBase
{
    /// <summary>Opens for a slot of the forge.</summary>
    public void Init(long materialId, int haveCount, int needCount, int posId) => NotYet.Built("CompoundDebrisCtrl.Init");
}
