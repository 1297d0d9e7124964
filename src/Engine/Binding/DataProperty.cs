namespace Harbour.Engine;

/// <summary>A value of a <see cref="DataContext"/> that tells the widgets bound to it when it changes.</summary>
public abstract class DataProperty
{
    private bool isTelling;

    /// <summary>Raised after the value changed.</summary>
    public event Action? Changed;

    /// <summary>The value whatever its type; a fitting text or number may be written too.</summary>
    public abstract object? Plain { get; set; }

    /// <summary>Writing from within the property's own notice does nothing.</summary>
    protected bool CanChange => !isTelling;

    protected void Tell()
    {
        isTelling = true;
        try
        {
            Changed?.Invoke();
        }
        finally
        {
            isTelling = false;
        }
    }
}

public sealed class DataProperty<T>(T start = default!) : DataProperty
{
    private T value = start;

    public T Value
    {
        get => value;
        set
        {
            if (!CanChange || EqualityComparer<T>.Default.Equals(this.value, value))
                return;
            this.value = value;
            Tell();
        }
    }

    public override object? Plain
    {
        get => value;
        set => Value = value is T fitting ? fitting : (T)Operations.Fit(value, typeof(T))!;
    }
}

/// <summary>Another name by which bindings find a property.</summary>
[AttributeUsage(AttributeTargets.Property | AttributeTargets.Field, AllowMultiple = true)]
public sealed class AlsoCalledAttribute(string name) : Attribute
{
    public string Name { get; } = name;
}
