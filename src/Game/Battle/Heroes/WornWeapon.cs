using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Shows which weapon the hero wears: some have a shape of their own, others are richer the better they are. Whatever they put on is seen at once.</summary>
public sealed class WornWeapon : Component
{
    private const int Place = 1;
    private const float LookPeriod = 0.25f;

    private HeroData? hero;
    private ModelRenderer[] bodies = [];
    private long worn = -1;

    /// <summary>The unit is this hero.</summary>
    public static void Show(SceneObject unit, HeroData hero)
    {
        var shown = unit.GetOrAddComponent<WornWeapon>();
        (shown.hero, shown.worn) = (hero, -1);
        shown.bodies = [.. unit.GetComponentsBelow<ModelRenderer>()];
        shown.Look();
    }

    protected override void OnCreated() => CallEvery(Look, LookPeriod, LookPeriod);

    /// <summary>The next one to take the unit may be somebody else.</summary>
    protected override void OnReturnedToPool()
    {
        (hero, worn) = (null, -1);
        Dress(0);
    }

    /// <summary>Its place in <see cref="Model.Weapons"/>.</summary>
    private static int LookOf(long weapon)
    {
        if (weapon == 0)
            return 0;
        var item = new ItemData(weapon);
        var look = item.GradeTYPE < GradeType.Green ? "driftwood" : item.IconName == "axe" ? "hatchet" : item.IconName;
        return Array.IndexOf(Model.Weapons, look) is > 0 and var own ? own : item.GradeTYPE < GradeType.Blue ? 1 : 2;
    }

    private void Look()
    {
        if (hero?.equipSite.GetValueOrDefault(Place)?.EquipId is not { } weapon || weapon == worn)
            return;
        worn = weapon;
        Dress(LookOf(weapon));
    }

    private void Dress(int look)
    {
        foreach (var body in bodies)
        {
            if (body != null)
                body.Weapon = look;
        }
    }
}
