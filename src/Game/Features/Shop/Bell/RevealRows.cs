using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>A row that shows one thing as soon as it is switched on.</summary>
internal interface IRevealRow
{
    /// <summary>Finds its widgets, once.</summary>
    void Init(int index);

    /// <summary>Takes the thing, and hides.</summary>
    void Info(ItemData item);
}

/// <summary>The rows of things that come into view one after the other. They are kept for the next time.</summary>
internal sealed class RevealRows<T>(SceneObject panel) where T : Component, IRevealRow
{
    private readonly SceneObject template = panel.Find("ItemPrefab")!;
    private readonly ScrollView view = panel.Find<ScrollView>("Scroll View");
    private readonly Grid grid = panel.Find<Grid>("Scroll View/Grid");
    private readonly List<T> rows = [];

    /// <summary>Hands out the things; nothing is seen yet.</summary>
    public void Fill(IReadOnlyList<ItemData> items)
    {
        foreach (var (place, item) in items.Index())
        {
            if (place == rows.Count)
            {
                rows.Add(template.Copy(grid.Object).GetComponent<T>()!);
                rows[place].Object.Name = $"{place}";
                rows[place].Init(place);
            }

            rows[place].Info(item);
        }

        foreach (var row in rows.Skip(items.Count))
            row.Object.Active = false;

        // They keep their places while they are hidden; a single thing stands in the middle.
        (grid.SkipsHidden, grid.Pivot, grid.Room) = (false, Pivot.Centre, new Vector2(5, 2));
        grid.LayOut();
        view.ResetPosition();
    }

    public void Show(int place)
    {
        if (rows.ElementAtOrDefault(place) is { } row)
            row.Object.Active = true;
    }
}
