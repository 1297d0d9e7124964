using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// Shows which weapon and hat the hero wears, and what guests have left them: some have a shape of their own, other weapons are richer the better they are.
/// Whatever they put on is seen at once.
/// </summary>
public sealed class WornGear : Component
{
    private const int WeaponPlace = 1, HatPlace = 2, ChestPlace = 3, MiddlePlace = 4;
    private const float LookPeriod = 0.25f;

    private HeroData? hero;

    /// <summary>The player's own, whom the town may show before the server has told of them.</summary>
    private bool isOwn;
    private Action? changed;
    private ModelRenderer[] bodies = [];
    private (long Weapon, long Hat, long Chest, long Middle) worn = Unknown;

    private static readonly (long Weapon, long Hat, long Chest, long Middle) Unknown = (-1, -1, -1, -1);

    /// <summary>The unit is this hero.</summary>
    /// <param name="changed">Hears of each new look.</param>
    /// <param name="isOwn">The player's, who wears what the player gives them.</param>
    public static void Show(SceneObject unit, HeroData hero, Action? changed = null, bool isOwn = false)
    {
        var shown = unit.GetOrAddComponent<WornGear>();
        (shown.hero, shown.worn, shown.changed, shown.isOwn) = (hero, Unknown, changed, isOwn);
        shown.bodies = [.. unit.GetComponentsBelow<ModelRenderer>()];
        shown.Look();
    }

    protected override void OnCreated() => CallEvery(Look, LookPeriod, LookPeriod);

    /// <summary>The next one to take the unit may be somebody else.</summary>
    protected override void OnReturnedToPool()
    {
        (hero, worn, changed) = (null, Unknown, null);
        Dress(0, 0, default);
    }

    /// <summary>What is seen of a hero's gear: places in <see cref="Model.Weapons"/> and <see cref="Model.Hats"/>.</summary>
    public static (int Weapon, int Hat) LooksOf(HeroData hero) => LooksOf(WornAt(hero, WeaponPlace), WornAt(hero, HatPlace));

    private static (int Weapon, int Hat) LooksOf(long weapon, long hat) =>
        (LookOf(weapon), hat == 0 ? 0 : Math.Max(0, Array.IndexOf(Model.Hats, new ItemData(hat).IconName)));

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
        if (hero == null)
            return;
        var wearer = isOwn && playerData.GetInstance().GetHeroDataByID(hero.id) is { } own ? own : hero;
        var now = (WornAt(wearer, WeaponPlace), WornAt(wearer, HatPlace), WornAt(wearer, ChestPlace), WornAt(wearer, MiddlePlace));
        if (now == worn)
            return;
        worn = now;
        var (weapon, hat) = LooksOf(worn.Weapon, worn.Hat);
        Dress(weapon, hat, (KeepsakeOf(worn.Chest), KeepsakeOf(worn.Middle)));
        changed?.Invoke();
    }

    private static long WornAt(HeroData hero, int place) => hero.equipSite.GetValueOrDefault(place)?.EquipId ?? 0;

    /// <summary>Its place in <see cref="Model.Keepsakes"/>: other clothes have the same icons.</summary>
    private static int KeepsakeOf(long thing) =>
        thing != 0 && new ItemData(thing) is var item && GearDeeds.IsChosen(item.Node) ? Math.Max(0, Array.IndexOf(Model.Keepsakes, item.IconName)) : 0;

    private void Dress(int weapon, int hat, (int Chest, int Middle) keepsakes)
    {
        foreach (var body in bodies)
        {
            if (body != null)
                (body.Weapon, body.Hat, body.Keepsakes) = (weapon, hat, keepsakes);
        }
    }
}
