using Harbour.Engine;

namespace Harbour.Game;

/// <summary>A part of a template that shows a context of its own.</summary>
public abstract class ContextView<T> : Component where T : DataContext, new()
{
    public RootContext View;

    public T m_Context { get; } = new();

    protected override void OnCreated() => View.SetContext(m_Context);
}

/// <summary>Describes what is worn at the chosen place.</summary>
public sealed class EquipSiteTipModel : ContextView<EquipSiteTipContext>
{
    public static EquipSiteTipModel? instance;

    protected override void OnCreated()
    {
        base.OnCreated();
        instance = this;
    }
}

/// <summary>Describes what is worn, at the left of what could be.</summary>
public sealed class EquipLeftModel : ContextView<EquipSiteTipContext>
{
    public static EquipLeftModel? instance;

    protected override void OnCreated()
    {
        base.OnCreated();
        instance = this;
    }
}

/// <summary>Describes what could be worn, compared with what is.</summary>
public sealed class EquipRightModel : ContextView<EquipRightModelContext>
{
    public static EquipRightModel? instance;

    protected override void OnCreated()
    {
        base.OnCreated();
        instance = this;
    }
}

/// <summary>Describes what could be worn at an empty place.</summary>
public sealed class EquipTipModel : ContextView<EquipTipModelContext>
{
    public static EquipTipModel? instance;

    protected override void OnCreated()
    {
        base.OnCreated();
        instance = this;
    }
}

/// <summary>Describes a piece of gear beside a list.</summary>
public sealed class EquipDesCtrl : ContextView<EquipTipModelContext>
{
    public static EquipDesCtrl? instance;

    protected override void OnCreated()
    {
        base.OnCreated();
        instance = this;
    }
}

/// <summary>Marks the row of a description.</summary>
public sealed class EquipSiteTipItemModel : Component;

/// <summary>Marks the row of a comparison.</summary>
public sealed class EquipRightTipItemModel : Component;
