using Harbour.Engine;

namespace Harbour.Game;

/// <summary>The kinds of text that rise over units.</summary>
public enum HUDType
{
    Crit, Cure, Miss, DamageEnemy, DamagePlayer, Bleeding, Immune, MagicImmune, PhysicImmune, FixImmune, SuckBlood, Absorb,
}

/// <summary>Shows numbers and bars over units.</summary>
public sealed partial class HUDAndHPBarManager : Component
{
    /// <summary>The running battle's; none where nobody watches.</summary>
    public static HUDAndHPBarManager? instance;

    /// <summary>Lets a number rise over a unit.</summary>
    /// <param name="time">Seconds for which it stands still first.</param>
    public void HUD(SceneObject target, int count, HUDType hType, float time) => NotYet.Built("HUDAndHPBarManager.HUD");
}

/// <summary>The bar over a unit's head.</summary>
public abstract partial class HPBar : Component
{
    /// <summary>Each new bar lies below those before it.</summary>
    public static int currentDepth;

    /// <summary>Shares of the unit's full health.</summary>
    public void UpdateHPBar(float newValue, float shieldValue) => NotYet.Built("HPBar.UpdateHPBar");
}
