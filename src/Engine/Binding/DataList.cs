/*
 * Holds contexts in order and tells listeners of each change, keeping one place selected. The
 * generic class changes its items first and then calls the matching Tell method of the base, so
 * handlers already see the new count. The base shifts the selected index so that it stays with the
 * same context.
 */
using System.Collections;

namespace Harbour.Engine;

/// <summary>Contexts in an order, one of them selected. List bindings keep a row for each.</summary>
public abstract class DataList
{
    public event Action<int, DataContext>? Inserted;
    public event Action<int>? Removed;
    public event Action? Cleared;

    /// <summary>Tells the selected context; null for none.</summary>
    public event Action<DataContext?>? SelectionChanged;

    public abstract int Count { get; }

    /// <summary>-1 while nothing is selected.</summary>
    public int SelectedIndex { get; private set; } = -1;

    /// <summary>Null outside the list.</summary>
    public abstract DataContext? ItemAt(int index);

    /// <summary>Selects a place; one outside the list selects nothing.</summary>
    public void Select(int index)
    {
        if (index < 0 || index >= Count)
            index = -1;
        // Runs after the range check, so Select(9) on three items with nothing selected stays
        // silent.
        if (index == SelectedIndex)
            return;
        SelectedIndex = index;
        SelectionChanged?.Invoke(ItemAt(index));
    }

    protected void TellInserted(int index)
    {
        // With 2 selected, an insert at 2 or before makes it 3; the context is the same, so
        // SelectionChanged isn't raised.
        if (index <= SelectedIndex)
            SelectedIndex++;
        Inserted?.Invoke(index, ItemAt(index)!);
    }

    protected void TellRemoved(int index)
    {
        var hadSelected = index == SelectedIndex;
        if (index < SelectedIndex)
            SelectedIndex--;
        Removed?.Invoke(index);
        // Comes after Removed, so list bindings have renumbered their rows before they hear that
        // nothing is selected.
        if (hadSelected)
            Drop();
    }

    protected void TellCleared()
    {
        Cleared?.Invoke();
        if (SelectedIndex >= 0)
            Drop();
    }

    private void Drop()
    {
        SelectedIndex = -1;
        SelectionChanged?.Invoke(null);
    }
}

public sealed class DataList<T> : DataList, IReadOnlyList<T> where T : DataContext
{
    private readonly List<T> items = [];

    public override int Count => items.Count;

    public T this[int index] => items[index];

    public override DataContext? ItemAt(int index) => index >= 0 && index < items.Count ? items[index] : null;

    public void Add(T item) => Insert(items.Count, item);

    /// <summary>
    /// An index equal to Count appends; one beyond throws before anything is told.
    /// </summary>
    public void Insert(int index, T item)
    {
        items.Insert(index, item);
        TellInserted(index);
    }

    public void RemoveAt(int index)
    {
        items.RemoveAt(index);
        TellRemoved(index);
    }

    public void Clear()
    {
        items.Clear();
        TellCleared();
    }

    /// <summary>Takes the place of all that the list held.</summary>
    public void Refill(IEnumerable<T> next)
    {
        // Copied before clearing, as the sequence may read from this very list.
        var all = next.ToArray();
        Clear();
        foreach (var item in all)
            Add(item);
    }

    public IEnumerator<T> GetEnumerator() => items.GetEnumerator();

    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();
}
