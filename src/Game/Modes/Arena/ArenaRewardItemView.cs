/*
 * Shows the name of a place and a row of icons for its rewards, copied from one template.
 */
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>What a place on the Gladiators' Stage earns.</summary>
public sealed class ArenaRewardItemView : Component
{
    public Label rankLabel;
    public SceneObject iconTemplate;
    public Grid grid;

    public void Show(string rank, IEnumerable<ItemData> items)
    {
        rankLabel.Text = rank;
        // The template itself stays hidden, so each copy is switched on before it is filled.
        iconTemplate.Active = false;
        foreach (var item in items)
        {
            var cell = iconTemplate.Copy(grid.Object);
            cell.Active = true;
            cell.GetComponent<IconPrefabView>()!.Show(item, false, default);
        }

        grid.LayOut();
    }
}
