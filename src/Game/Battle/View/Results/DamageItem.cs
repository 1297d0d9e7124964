using System.Globalization;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>How much somebody has dealt, as a part of the most; of a whole side without a hero.</summary>
public sealed class DamageItem : Component
{
    private const float CountingSeconds = 1;

    public Sprite? border, icon;
    public Slider slider;
    public Label damageLabel;

    /// <summary>Has the stars.</summary>
    public SceneObject? grid;

    private int damage;
    private float maxValue;

    /// <summary>How much of it is shown already.</summary>
    private float share = 1;

    /// <param name="isAtOnce">The number stands there at once, instead of being counted up.</param>
    public void RefreshUI(HeroData? hero, int damage, int maxDamage, bool isAtOnce)
    {
        Object.Active = true;
        if (hero != null && icon != null && border != null)
        {
            border.SpriteName = ItemData.GetFrameByGradeType(hero.grade);
            (icon.Atlas, icon.SpriteName) = (ResourceManager.Instance.GetUIAtlas("UIHeroHead"), hero.heroSkin?.iconName ?? "");
            foreach (var (i, star) in (grid.Alive()?.Children ?? []).Index())
                star.Active = i < hero.star;
            grid.Alive()?.GetComponent<Grid>()?.LayOut();
        }

        (this.damage, maxValue, share) = (damage, maxDamage > 0 ? (float)damage / maxDamage : 0, isAtOnce ? 1 : 0);
        Show();
    }

    protected override void OnFrame()
    {
        if (share >= 1)
            return;
        share = Math.Min(1, share + Time.RealDelta / CountingSeconds);
        Show();
    }

    private void Show()
    {
        slider.Value = maxValue * share;
        damageLabel.Text = ((int)(damage * share)).ToString(CultureInfo.InvariantCulture);
    }
}
