using System.Globalization;

namespace Harbour.Engine;

/// <summary>Shows a value as text: on the label of its object, unless a derived kind does something else with it.</summary>
public class TextBinding : PathBinding
{
    /// <summary>"{0}" is the value; "$key$" is the text of a key, "$$" a dollar sign.</summary>
    public string Format = "{0}";

    public virtual string LocalizedFormat => Localize(Format);

    public virtual object? GetRawValue() => Property?.Plain;

    public virtual string GetValue() => string.Format(CultureInfo.InvariantCulture, LocalizedFormat, GetRawValue());

    /// <summary>Writes a text back into the model.</summary>
    public void SetValue(string value)
    {
        if (Property is { } property)
            property.Plain = value;
    }

    /// <summary>Puts the texts of keys into a format.</summary>
    public static string Localize(string format)
    {
        if (!format.Contains('$'))
            return format;
        var pieces = format.Split('$');
        for (var i = 1; i < pieces.Length; i += 2)
            pieces[i] = pieces[i].Length == 0 ? "$" : Label.Lookup?.Invoke(pieces[i]) ?? pieces[i];
        return string.Concat(pieces);
    }

    protected override void OnChange()
    {
        if (Property is not null)
            ApplyNewValue(GetValue());
    }

    protected virtual void ApplyNewValue(string value)
    {
        if (GetComponent<Label>() is { } label)
            label.Text = value;
        else if (GetComponent<TextInput>() is { } input)
            input.Value = value;
    }
}

/// <summary>
/// Turns what is bound into yes or no: a flag, a number that isn't 0, a text or list that isn't empty, any object.
/// </summary>
public abstract class BoolBinding : PathBinding
{
    /// <summary>Compare a number, or the length of a list, instead.</summary>
    public double? equals, above, below;

    /// <summary>Asks whether the row around the object is the selected one; needs no path.</summary>
    public bool selected;

    public bool invert;

    /// <summary>Holds while nothing is bound.</summary>
    public bool Default;

    private DataList? list;
    private RowContext? row;

    protected abstract void ApplyNewValue(bool value);

    protected override void Bind()
    {
        base.Bind();
        if (selected)
        {
            row = Object.GetComponentAbove<RowContext>();
            if (row != null)
                row.SelectedChanged += OnChange;
        }
        else if (Property is null && Locate(Path) is ({ } context, var rest) && context.FindList(rest) is { } found)
        {
            list = found;
            list.Inserted += ListGrew;
            list.Removed += ListShrank;
            list.Cleared += OnChange;
        }
    }

    protected override void Unbind()
    {
        base.Unbind();
        if (row != null)
            row.SelectedChanged -= OnChange;
        if (list is not null)
        {
            list.Inserted -= ListGrew;
            list.Removed -= ListShrank;
            list.Cleared -= OnChange;
        }

        (row, list) = (null, null);
    }

    protected override void OnChange()
    {
        if (this != null)
            ApplyNewValue(Read() != invert);
    }

    private bool Read()
    {
        if (selected)
            return row != null && row.IsSelected;
        if (list is not null)
            return Compare(list.Count);
        return Property?.Plain switch
        {
            null => Property is null && Default,
            string text => text.Length > 0,
            DataList inner => Compare(inner.Count),
            IConvertible number => Compare(number.ToDouble(CultureInfo.InvariantCulture)),
            _ => true,
        };
    }

    private bool Compare(double value) => equals is null && above is null && below is null
        ? value != 0
        : (equals is null || value == equals) && (above is null || value > above) && (below is null || value < below);

    private void ListGrew(int index, DataContext item) => OnChange();

    private void ListShrank(int index) => OnChange();
}

/// <summary>Hands a number on.</summary>
public abstract class NumberBinding : PathBinding
{
    protected abstract void ApplyNewValue(double value);

    protected override void OnChange()
    {
        if (Property?.Plain is IConvertible number)
            ApplyNewValue(number.ToDouble(CultureInfo.InvariantCulture));
    }
}

public enum BindingDirection { ToView, ToModel, Both }

/// <summary>
/// Keeps a number of the model and a share of a widget in step: the bounds in the model are 0 and 1 on the widget. The
/// widget is looked at each frame.
/// </summary>
public abstract class ShareBinding : PathBinding
{
    public BindingDirection Direction = BindingDirection.Both;
    public double Lower;
    public double Upper = 1;

    /// <summary>Read the bounds from the model instead.</summary>
    public string LowerPath = "";
    public string UpperPath = "";

    /// <summary>The model begins with what the widget shows, not the other way round.</summary>
    public bool StartsFromView;

    private DataProperty? value;
    private DataProperty? lower;
    private DataProperty? upper;
    private double seen = double.NaN;

    protected override IEnumerable<string> Paths => [Path, LowerPath, UpperPath];

    private double Low => Number(lower) ?? Lower;

    private double High => Number(upper) ?? Upper;

    protected abstract double GetValue();

    protected abstract void SetValue(double value);

    protected override void Bind()
    {
        value = Find(Path);
        lower = LowerPath.Length > 0 ? Find(LowerPath) : null;
        upper = UpperPath.Length > 0 ? Find(UpperPath) : null;
        Follow(value);
        Follow(lower);
        Follow(upper);
    }

    protected override void OnChange()
    {
        if (Direction == BindingDirection.ToModel || (StartsFromView && double.IsNaN(seen)) || Number(value) is not { } number)
            return;
        SetValue(High == Low ? 0 : (number - Low) / (High - Low));
        seen = GetValue();
    }

    protected internal override void OnFrame()
    {
        var now = GetValue();
        if (now == seen)
            return;
        var isFirst = double.IsNaN(seen);
        seen = now;
        if (value is not null && Direction != BindingDirection.ToView && (!isFirst || StartsFromView))
            value.Plain = Low + now * (High - Low);
    }

    private static double? Number(DataProperty? property) =>
        property?.Plain is IConvertible number ? number.ToDouble(CultureInfo.InvariantCulture) : null;
}

/// <summary>Runs an operation of the context; derived kinds say when.</summary>
public abstract class ActionBinding : PathBinding
{
    private Action? command;

    protected bool HasCommand => command is not null;

    protected override void Bind()
    {
        var (context, rest) = Locate(Path);
        command = context?.FindCommand(rest);
        Check(Path);
    }

    protected override void Unbind() => command = null;

    protected void Run() => command?.Invoke();
}

/// <summary>A click runs the operation.</summary>
public sealed class CommandBinding : ActionBinding
{
    private void OnClick() => Run();
}
