using System.Globalization;

namespace Harbour.Engine;

/// <summary>
/// Keeps something on its object in step with the data context above. Paths may begin with "#n.": n contexts further up, or
/// "##.": the outermost.
/// </summary>
public abstract class DataBinding : Component
{
    private DataContext?[] bound = [];

    /// <summary>Bound to a context, with its value shown.</summary>
    protected bool IsUpdated { get; private set; }

    /// <summary>The paths that this binding reads.</summary>
    protected abstract IEnumerable<string> Paths { get; }

    /// <summary>Binds anew and shows the value.</summary>
    public void UpdateBinding()
    {
        Unbind();
        bound = [.. Paths.Select(p => Locate(p).Context)];
        Bind();
        OnChange();
        IsUpdated = true;
    }

    /// <summary>Binds anew when a context above has changed.</summary>
    internal void Renew()
    {
        var now = Paths.Select(p => Locate(p).Context).ToArray();
        if (now.Any(c => c is not null) ? !IsUpdated || !now.SequenceEqual(bound) : IsUpdated)
            UpdateBinding();
    }

    protected internal override void OnStarted()
    {
        if (!IsUpdated)
            UpdateBinding();
    }

    protected internal override void OnDestroyed() => Unbind();

    protected abstract void Bind();

    protected abstract void Unbind();

    /// <summary>Shows the value that there is now.</summary>
    protected virtual void OnChange() { }

    /// <summary>The context that a path means, and the rest of the path in it.</summary>
    protected (DataContext? Context, string Path) Locate(string path)
    {
        var (levels, rest) = ReadLevels(path);
        ContextHolder? outermost = null;
        var (prefix, outermostPrefix) = ("", "");
        for (var at = Object; at != null; at = at.Parent)
        {
            if (prefix.Length == 0 && at.GetComponent<PathPrefix>() is { } before)
                prefix = before.GetFullPath();
            if (ContextHolder.At(at) is not { } holder)
                continue;
            if (levels-- == 0)
                return (holder.Context, Join(prefix, rest));
            (outermost, outermostPrefix, prefix) = (holder, prefix, "");
        }

        return levels < 0 && outermost != null ? (outermost.Context, Join(outermostPrefix, rest)) : (null, rest);
    }

    private static string Join(string prefix, string path) => prefix.Length > 0 ? $"{prefix}.{path}" : path;

    /// <summary>How many contexts further up a path begins; -1 for the outermost.</summary>
    private static (int Levels, string Path) ReadLevels(string path)
    {
        var dot = path.IndexOf('.');
        if (!path.StartsWith('#') || dot < 2)
            return (0, path);
        if (path[1] == '#')
            return (-1, path[(dot + 1)..]);
        return int.TryParse(path.AsSpan(1, dot - 1), CultureInfo.InvariantCulture, out var levels) ? (levels, path[(dot + 1)..])
            : (0, path);
    }
}

/// <summary>Shows what stands at one path.</summary>
public abstract class PathBinding : DataBinding
{
    private readonly List<DataProperty> followed = [];

    public string Path = "";

    protected override IEnumerable<string> Paths => [Path];

    /// <summary>The bound property, whatever its type.</summary>
    protected DataProperty? Property => followed.Count > 0 ? followed[0] : null;

    protected override void Bind()
    {
        Follow(Find(Path));
        Check(Path);
    }

    /// <summary>Lets go of everything that was followed.</summary>
    protected override void Unbind()
    {
        foreach (var property in followed)
            property.Changed -= Changed;
        followed.Clear();
    }

    protected DataProperty? Find(string path)
    {
        var (context, rest) = Locate(path);
        return context?.FindProperty(rest);
    }

    /// <summary>Says when a context lacks what the template asks of it.</summary>
    protected void Check(string path)
    {
        var (context, rest) = Locate(path);
        if (rest.Length > 0 && context?.Has(rest) == false)
            Log.Error($"{this}: {context.GetType().Name} has no {rest}");
    }

    /// <summary>Shows the value again whenever the property changes.</summary>
    protected void Follow(DataProperty? property)
    {
        if (property is null || followed.Contains(property))
            return;
        followed.Add(property);
        property.Changed += Changed;
    }

    private void Changed()
    {
        // What was never active has no last hook to let go in.
        if (this == null)
            Unbind();
        else
            OnChange();
    }
}
