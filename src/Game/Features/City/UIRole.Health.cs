using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

// The health of the player's unit, on field maps.
public sealed partial class UIRole
{
    public Slider hpSlider;

    /// <summary>Marks the end of the filled part.</summary>
    public Sprite hpSpliter;

    /// <summary>The shield behind or over the health, and its gleam when both fill the bar.</summary>
    public Sprite SpSheild;
    public Sprite SpSheildFull;

    /// <summary>Shows health and shield. Where both are more than the bar holds, the shield covers its end.</summary>
    public void OnHpBarChange(float count, float max, float shield)
    {
        if (hpSlider.Background != null)
            hpSlider.Background.Object.Active = false;
        if (max <= 0)
            return;
        var filled = count / max + shield / max;
        var isOver = shield > 0 && filled > 1;
        SpSheild.Alpha = shield > 0 ? 1 : 0;
        SpSheildFull.Alpha = isOver ? 1 : 0;
        if (shield > 0)
        {
            SpSheild.Fill = isOver ? shield / max : filled;
            SpSheild.Invert = isOver;
            SpSheild.Depth = (hpSlider.Fore != null ? hpSlider.Fore.Depth : 0) + (isOver ? 1 : -1);
        }

        hpSlider.Value = count / max;
        hpSpliter.Object.Active = filled < 1;
        if (filled <= 1)
            PlaceMark(filled);
    }

    /// <summary>The bar's end is slanted: there the mark shrinks and follows it.</summary>
    private void PlaceMark(float filled)
    {
        var isAtEnd = filled >= 0.96f;
        var missing = 1 - filled;
        var size = isAtEnd ? 10 * missing + 0.5f : 1;
        hpSpliter.Object.LocalScale = new Vector3(size, size, 1);
        hpSpliter.Object.LocalPosition = isAtEnd
            ? new Vector3(164 - 100 * missing * (10 * missing + 2), 8 - 200 * missing, 0)
            : new Vector3(163 - 210 * missing, 0, 0);
    }

    private void HideHealthMarks()
    {
        hpSpliter.Object.Active = false;
        SpSheild.Alpha = SpSheildFull.Alpha = 0;
    }
}
