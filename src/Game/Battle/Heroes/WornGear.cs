using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// Shows which weapon the hero has, richer the better it is, and of <see cref="Model.Things"/> one on the head, one on the body and one on hands or feet: what the player
/// put there last. Whoever wears more than that is a heap from above, and nobody sees any of it.
/// That holds in fights, talks and town alike, so that they are one person wherever one meets them.
/// </summary>
public sealed class WornGear : Component
{
    private const int WeaponPlace = 1, Head = 2, Hands = 5, Places = 6;

    private enum Part
    {
        Head, Body, Limbs,
    }

    private const string Chosen = "seen-on-";
    private const float LookPeriod = 0.25f;

    /// <summary>What is no further behind their middle is seen from the front.</summary>
    private const float Behind = 0.04f;

    /// <summary>What hangs at their hip is seen with their face, what is on their back from right behind them.</summary>
    private const float ToHip = 150, ToBack = -175;

    private HeroData? hero;

    /// <summary>The player's own, whom the town may show before the server has told of them.</summary>
    private bool isOwn;
    private Action? changed;
    private ModelRenderer[] bodies = [];

    /// <summary>What they wear at each place; empty as long as nobody has looked.</summary>
    private long[] worn = [];

    /// <summary>What they try on.</summary>
    private ItemData? tried;

    /// <summary>The unit is this hero.</summary>
    /// <param name="changed">Hears of each new look.</param>
    /// <param name="isOwn">The player's, who wears what the player gives them.</param>
    public static void Show(SceneObject unit, HeroData hero, Action? changed = null, bool isOwn = false)
    {
        var shown = unit.GetOrAddComponent<WornGear>();
        (shown.hero, shown.worn, shown.tried, shown.changed, shown.isOwn) = (hero, [], null, changed, isOwn);
        shown.bodies = [.. unit.GetComponentsBelow<ModelRenderer>()];
        shown.Look();
    }

    /// <summary>Has them try something on, in place of what they wear there; null is what is theirs.</summary>
    public void Try(ItemData? thing)
    {
        (tried, worn) = (thing, []);
        Look();
    }

    /// <summary>On which side of them it is worn, in degrees from the front.</summary>
    public float SideOf(ItemData thing) =>
        bodies.FirstOrDefault() is not { } body || body.Model.Alive()?.Worn(Array.IndexOf(Model.Things, thing.IconName)) is not { } shape || (shape.Low + shape.High) / 2 is var middle && middle.Z > -Behind ? 0
            : middle.X > 0 ? ToHip : ToBack;

    protected override void OnCreated() => CallEvery(Look, LookPeriod, LookPeriod);

    /// <summary>The next one to take the unit may be somebody else.</summary>
    protected override void OnReturnedToPool()
    {
        (hero, worn, tried, changed) = (null, [], null, null);
        Dress((0, []));
    }

    /// <summary>What is seen of a hero's gear: places in <see cref="Model.Weapons"/> and <see cref="Model.Things"/>.</summary>
    public static (int Weapon, int[] Worn) LooksOf(HeroData hero) => LooksOf(hero, WornBy(hero));

    /// <summary>The player has put this on them: it is seen, whatever else they have there.</summary>
    public static void Choose(HeroData hero, long piece)
    {
        if (piece != 0 && new ItemData(piece) is var item && ThingOf(item) >= 0)
            Settings.Set(ChosenOn(hero, PartOf(item)), (int)piece);
    }

    /// <param name="first">What they try on.</param>
    private static (int Weapon, int[] Worn) LooksOf(HeroData hero, long[] worn, ItemData? first = null)
    {
        var chosen = Array.ConvertAll(Enum.GetValues<Part>(), part => (long)Settings.Get(ChosenOn(hero, part), 0));
        var items = Array.ConvertAll(worn, static thing => thing == 0 ? null : new ItemData(thing));
        return (LookOf(items[WeaponPlace - 1]), [.. items.OfType<ItemData>().Where(static item => ThingOf(item) >= 0)
            .OrderByDescending(item => item.Id == first?.Id).ThenByDescending(item => chosen.Contains(item.Id)).ThenByDescending(static item => item.Node.props_lv)
            .DistinctBy(PartOf).Select(ThingOf)]);
    }

    private static string ChosenOn(HeroData hero, Part part) => $"{Chosen}{hero.id}-{part}";

    /// <summary>What hangs at a hip is worn in a weapon's place.</summary>
    private static Part PartOf(ItemData item) => item.Node.place switch
    {
        Head => Part.Head,
        >= Hands => Part.Limbs,
        _ => Part.Body,
    };

    private static int ThingOf(ItemData item) => Array.IndexOf(Model.Things, item.IconName);

    /// <summary>A weapon's place in <see cref="Model.Weapons"/>.</summary>
    private static int LookOf(ItemData? weapon)
    {
        if (weapon == null)
            return 0;
        var isDriftwood = weapon.GradeTYPE < GradeType.Green || weapon.GradeTYPE < GradeType.Blue && GearDeeds.IsChosen(weapon.Node); // what hangs at a hip leaves in hand what was there
        var look = isDriftwood ? "driftwood" : weapon.IconName == "axe" ? "hatchet" : weapon.IconName;
        return Array.IndexOf(Model.Weapons, look) is > 0 and var own ? own : weapon.GradeTYPE < GradeType.Blue ? 1 : 2;
    }

    private void Look()
    {
        if (hero == null)
            return;
        var now = WornBy(isOwn && playerData.GetInstance().GetHeroDataByID(hero.id) is { } own ? own : hero);
        if (tried != null)
            now[tried.Node.place - 1] = tried.Id;
        if (now.AsSpan().SequenceEqual(worn))
            return;
        worn = now;
        Dress(LooksOf(hero, worn, tried));
        changed?.Invoke();
    }

    private static long[] WornBy(HeroData hero) => [.. Enumerable.Range(1, Places).Select(place => hero.equipSite.GetValueOrDefault(place)?.EquipId ?? 0)];

    private void Dress((int Weapon, int[] Worn) looks)
    {
        foreach (var body in bodies)
        {
            if (body != null)
                (body.Weapon, body.Worn) = looks;
        }
    }
}
