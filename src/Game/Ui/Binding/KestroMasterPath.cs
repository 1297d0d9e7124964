using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Begins the paths of all bindings below it.</summary>
public sealed class KestroMasterPath : PathPrefix
{
    public string MasterPath = "";

    public override string GetFullPath()
    {
        var above = Object.Parent.Alive()?.GetComponentAbove<KestroMasterPath>()?.GetFullPath() ?? "";
        return above.Length == 0 ? MasterPath : $"{above}.{MasterPath}";
    }
}

/// <summary>One flag: whether a part of a screen is seen.</summary>
public sealed class SubVisibleContext : DataContext
{
    public DataProperty<bool> IsSubChildVisibleProperty { get; } = new(true);

    public bool IsSubChildVisible
    {
        get => IsSubChildVisibleProperty.Value;
        set => IsSubChildVisibleProperty.Value = value;
    }
}

/// <summary>Tries out bound visibility: S shows, A hides.</summary>
public sealed class SubVisibleViewModel : Component
{
    public RootContext? View;

    private readonly SubVisibleContext m_Context = new();

    protected override void OnCreated()
    {
        if (View != null)
            View.SetContext(m_Context);
    }

    protected override void OnFrame()
    {
        if (Input.WentDown(Key.S))
            m_Context.IsSubChildVisible = true;
        else if (Input.WentDown(Key.A))
            m_Context.IsSubChildVisible = false;
    }
}
