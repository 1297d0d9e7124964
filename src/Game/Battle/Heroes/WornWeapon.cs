using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Shows how good a weapon the hero wears: their own is richer the better it is. Whatever they put on is seen at once.</summary>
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

    private static int WorthOf(long weapon) => weapon == 0 ? 0 : new ItemData(weapon).GradeTYPE switch
    {
        < GradeType.Green => 0,
        < GradeType.Blue => 1,
        _ => 2,
    };

    private void Look()
    {
        if (hero?.equipSite.GetValueOrDefault(Place)?.EquipId is not { } weapon || weapon == worn)
            return;
        worn = weapon;
        Dress(WorthOf(weapon));
    }

    private void Dress(int worth)
    {
        foreach (var body in bodies)
        {
            if (body != null)
                body.Worth = worth;
        }
    }
}
