using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Gives the contexts of a list to rows that the template holds already. Rows without one are hidden.</summary>
public class KestroConfirmedItemsSourceBinding : ListBinding
{
    /// <summary>The rows, in the list's order.</summary>
    public List<SceneObject> _ConfirmedItems = [];

    protected override void OnItemInsert(int position, DataContext item)
    {
        if (position < _ConfirmedItems.Count && _ConfirmedItems[position] != null)
            Fill(_ConfirmedItems[position], item);
    }

    protected override void OnItemsClear()
    {
        foreach (var row in _ConfirmedItems.Where(static r => r != null))
            Fill(row, null);
    }
}
