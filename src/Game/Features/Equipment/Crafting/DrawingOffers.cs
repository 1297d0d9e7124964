using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// For whoever has no drawing yet: what comes of those that the Arcade sells, nearest to the player's level first.
/// </summary>
public sealed class DrawingOffers : Component
{
    private const int Shown = 12;

    public AwardItem[] cells = [];

    public GUISingleButton arcadeBtn;

    /// <summary>Shows what drawings of a kind are for.</summary>
    public void Show(ItemType kind)
    {
        var level = playerData.GetInstance().selfData.level;
        var items = GameLibrary.Instance().ItemStateList;
        var drawings = UIShopMallDataAssemble.Sold.Where(id => items.GetValueOrDefault(id)?.types == (int)kind)
            .OrderBy(id => Math.Abs((items.GetValueOrDefault(items[id].correspond_id)?.props_lv ?? 0) - level)).Take(Shown)
            .ToArray();
        foreach (var (at, cell) in cells.Index())
        {
            cell.Object.Active = at < drawings.Length;
            if (at >= drawings.Length)
                continue;
            cell.Info(new ItemData(items[drawings[at]].correspond_id) { Count = 1 });
            cell.RefreshUI();
            cell.count.Object.Active = false;
        }

        arcadeBtn.onClick = () =>
        {
            var (department, tab) = UIShopMallDataAssemble.ShelfOf(drawings.FirstOrDefault());
            CityWays.Open(UIPanelID.UIShoppingMallPanel, department, tab);
        };
    }
}
