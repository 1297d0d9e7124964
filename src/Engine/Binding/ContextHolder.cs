namespace Harbour.Engine;

/// <summary>
/// Gives the bindings on its object and below a context. Setting one binds them all at once, hidden ones included.
/// </summary>
public abstract class ContextHolder : Component
{
    public DataContext? Context { get; private set; }

    /// <summary>What gives an object its context; null for most.</summary>
    internal static ContextHolder? At(SceneObject place) =>
        (ContextHolder?)place.GetComponent<RowContext>() ?? place.GetComponent<RootContext>();

    public void SetContext(DataContext? context)
    {
        Context = context;
        foreach (var binding in Object.GetComponentsBelow<DataBinding>(withInactive: true))
        {
            // Binding a list removes rows, whose bindings were found above too.
            if (binding != null)
                binding.Renew();
        }
    }
}

/// <summary>The top of a bound template: a panel's view-model sets its context here.</summary>
public sealed class RootContext : ContextHolder;

/// <summary>A row of a bound list; what the list gives it goes before a context of its own. A click selects it.</summary>
public sealed class RowContext : ContextHolder
{
    private bool isSelected;

    /// <summary>Raised when the row was selected, or another one instead.</summary>
    public event Action? SelectedChanged;

    public bool IsSelected
    {
        get => isSelected;
        set
        {
            if (isSelected == value)
                return;
            isSelected = value;
            SelectedChanged?.Invoke();
        }
    }

    private void OnClick() => Object.Parent.Alive()?.GetComponent<ListBinding>()?.OnSelectionChange(Object);
}

/// <summary>Stands before the paths of the bindings on its object and below.</summary>
public abstract class PathPrefix : Component
{
    public abstract string GetFullPath();
}
