using System.Globalization;

namespace Harbour.Engine;

/// <summary>Keeps the rows of its object in step with a list. A row's name is its place in the list.</summary>
public abstract class ListBinding : PathBinding
{
    private DataList? list;
    private bool isSelecting;

    /// <summary>A row was chosen on the screen.</summary>
    public void OnSelectionChange(object selectedObject)
    {
        if (list is null || isSelecting || selectedObject is not SceneObject row || IndexOf(row) is not { } index
            || !ReferenceEquals(row.Parent, Object))
            return;
        isSelecting = true;
        list.Select(index);
        isSelecting = false;
    }

    protected override void Bind()
    {
        var (context, rest) = Locate(Path);
        list = context?.FindList(rest);
        Check(Path);
        if (list is null)
            return;
        OnItemsClear();
        list.Inserted += OnItemInsert;
        list.Removed += OnItemRemove;
        list.Cleared += OnItemsClear;
        list.SelectionChanged += OnCollectionSelectionChange;
        for (var i = 0; i < list.Count; i++)
            OnItemInsert(i, list.ItemAt(i)!);
        OnCollectionSelectionChange(list.ItemAt(list.Count - 1));
    }

    protected override void Unbind()
    {
        if (list is null)
            return;
        list.Inserted -= OnItemInsert;
        list.Removed -= OnItemRemove;
        list.Cleared -= OnItemsClear;
        list.SelectionChanged -= OnCollectionSelectionChange;
        list = null;
        if (this != null)
            OnItemsClear();
    }

    protected abstract void OnItemInsert(int position, DataContext item);

    protected abstract void OnItemsClear();

    protected virtual void OnItemRemove(int position)
    {
        var gone = Object.Find(Number(position));
        if (gone != null)
            gone.DestroyNow();
        foreach (var (row, index) in Rows().Where(r => r.Index > position))
            row.Name = Number(index - 1);
    }

    protected virtual void OnCollectionSelectionChange(DataContext? item)
    {
        if (list is null)
            return;
        foreach (var (row, index) in Rows())
        {
            if (row.GetComponent<RowContext>() is { } context)
                context.IsSelected = index == list.SelectedIndex;
        }
    }

    /// <summary>The rows with their places.</summary>
    protected (SceneObject Row, int Index)[] Rows() =>
        [.. Object.Children.Select(c => (c, IndexOf(c))).Where(r => r.Item2 is not null).Select(r => (r.c, r.Item2!.Value))];

    /// <summary>Gives a row its context and shows it; without one it is hidden.</summary>
    protected static void Fill(SceneObject row, DataContext? item)
    {
        row.GetOrAddComponent<RowContext>().SetContext(item);
        row.Active = item is not null;
    }

    protected static string Number(int index) => index.ToString(CultureInfo.InvariantCulture);

    private static int? IndexOf(SceneObject row) =>
        int.TryParse(row.Name, NumberStyles.Integer, CultureInfo.InvariantCulture, out var index) ? index : null;
}

/// <summary>
/// Shows a list: a copy of <see cref="Row"/> for each context, filled before anything in it runs. A grid or table on the object
/// lays them out. Without such a template the children called "0", "1" ... are the rows, as far as they go.
/// </summary>
public sealed class ItemsBinding : ListBinding
{
    /// <summary>A template, or a child of the object.</summary>
    public SceneObject? Row;

    /// <summary>
    /// Rows out of a file of their own draw from this depth on: above what stands before the list in their panel.
    /// </summary>
    public int Depth;

    private bool isPattern;

    protected override void OnItemInsert(int position, DataContext item)
    {
        var at = Object.Find(Number(position));
        if (Row != null)
            Fill(MakeRow(position, at), item);
        else if (at != null)
            Fill(at, item);
        LayOut();
    }

    protected override void OnItemRemove(int position)
    {
        base.OnItemRemove(position);
        LayOut();
    }

    protected override void OnItemsClear()
    {
        foreach (var (row, _) in Rows())
        {
            if (Row == null)
                Fill(row, null);
            else
                row.DestroyNow();
        }

        LayOut();
    }

    protected internal override void OnCreated() => TakePattern();

    protected override void Bind()
    {
        TakePattern();
        base.Bind();
    }

    /// <summary>A hidden row at its place; those after it move on.</summary>
    private SceneObject MakeRow(int position, SceneObject? next)
    {
        if (next != null)
        {
            foreach (var (later, index) in Rows().Where(r => r.Index >= position))
                later.Name = Number(index + 1);
        }

        var row = Row!.CopyAsTemplate();
        if (!isPattern)
            Lift(row);
        (row.Name, row.Active) = (Number(position), false);
        row.SetParent(Object, Keep.Local);
        if (next != null)
            row.SiblingIndex = next.SiblingIndex;
        return row;
    }

    private void Lift(SceneObject row)
    {
        foreach (var widget in row.GetComponentsBelow<Widget>(withInactive: true))
            widget.Depth += Depth;
        foreach (var area in row.GetComponentsBelow<HitArea>(withInactive: true))
            area.Depth += Depth;
        foreach (var list in row.GetComponentsBelow<ItemsBinding>(withInactive: true))
            list.Depth += Depth;
    }

    /// <summary>A row that stands in the list is only its pattern: it goes, and nothing in it is bound.</summary>
    private void TakePattern()
    {
        if (Row == null || !ReferenceEquals(Row.Parent, Object))
            return;
        var pattern = Row;
        Row = pattern.CopyAsTemplate();
        isPattern = true;
        pattern.DestroyNow();
    }

    private void LayOut()
    {
        if (GetComponent<Layout>() is { } layout)
            layout.LayOutLater();
    }
}
