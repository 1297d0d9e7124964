using System.Globalization;
using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Counts on the screen what a run has brought: gold, and blows from behind.</summary>
public sealed partial class UIESGold : Component
{
    private const int GoldText = 102025, HitsText = 102026;
    private const string Won = "[7BE07A]", Lost = "[FF7A66]";
    private const float OneRow = 44, LostLeaps = 1.35f, LostSeconds = 0.5f, StaysRed = 1.5f;

    private int shown;
    private float lostAt = float.MinValue;

    public static UIESGold? instance;

    public Label? gold, beAttack;

    /// <summary>Gold is green once it is enough for the star, and red after a loss, also if one picks some up at once.</summary>
    public void GoldChange(int count)
    {
        var isLess = count < shown;
        shown = count;
        if (isLess)
        {
            lostAt = Time.Seconds;
            GrowTween.Begin(Object, new Vector3(LostLeaps), Vector3.One, LostSeconds);
        }

        var wanted = SceneBaseManager.instance.Alive()?.GoldWanted ?? 0;
        Show(gold, wanted > 0 && count >= wanted ? Won + Text(count) : (Time.Seconds < lostAt + StaysRed ? Lost : "") + Text(count) + (wanted > 0 ? "/" + Text(wanted) : ""), GoldText); // what has been won has nothing left to reach
    }

    /// <summary>Blows are only counted where a star asks for them.</summary>
    public void Begin(bool countsHits)
    {
        Object.Active = true;
        GoldChange(0);
        if (countsHits || beAttack == null || GetComponent<Widget>() is not { } plate)
            return;
        beAttack.Object.Active = Object.Find("HitIcon")!.Active = false;
        plate.Resize(plate.Width, OneRow);
    }

    public void AttackChange(int count) => Show(beAttack, Text(count), HitsText);

    protected override void OnCreated()
    {
        instance = this;
        AttackChange(0);
        Object.Active = false; // until one knows what counts
    }

    protected override void OnDestroyed()
    {
        if (instance == this)
            instance = null;
    }

    private static string Text(int count) => count.ToString(CultureInfo.InvariantCulture);

    private static void Show(Label? label, string count, int text)
    {
        if (label != null)
            label.Text = count + TI18N.GetLang(text);
    }
}
