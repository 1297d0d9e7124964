using System.Globalization;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Counts on the screen what a run has brought: gold, and blows from behind.</summary>
public sealed partial class UIESGold : Component
{
    private const int GoldText = 102025, HitsText = 102026;

    public static UIESGold? instance;

    public Label? gold, beAttack;

    public void GoldChange(int count) => Show(gold, count, GoldText);

    public void AttackChange(int count) => Show(beAttack, count, HitsText);

    protected override void OnCreated()
    {
        instance = this;
        GoldChange(0);
        AttackChange(0);
    }

    protected override void OnDestroyed()
    {
        if (instance == this)
            instance = null;
    }

    private static void Show(Label? label, int count, int text)
    {
        if (label != null)
            label.Text = count.ToString(CultureInfo.InvariantCulture) + TI18N.GetLang(text);
    }
}
