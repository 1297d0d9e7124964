using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// Shows which weapon the hero has, richer the better it is, and all that they wear of <see cref="Model.Things"/>, the newest first: something new doesn't push off what is still on.
/// That holds in fights, talks and town alike, so that they are one person wherever one meets them.
/// </summary>
public sealed class WornGear : Component
{
    private const int WeaponPlace = 1, Places = 6;
    private const string Newest = "newest-on-";

    /// <summary>What would be hidden by something older has that make way.</summary>
    private static readonly Dictionary<string, string[]> Covers = new()
    {
        ["apron-keepsake"] = ["trousers-keepsake", "skirt-keepsake", "chain-keepsake"],
        ["snail-shell-keepsake"] = ["hammer-keepsake", "boomerang-keepsake", "beach-ball-keepsake"],
    };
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

    /// <summary>The player has put this on them: it stands out among what they wear.</summary>
    public static void Choose(HeroData hero, long piece)
    {
        if (piece != 0 && ThingOf(new ItemData(piece)) >= 0)
            Settings.Set(Newest + hero.id, (int)piece);
    }

    /// <param name="first">What they try on.</param>
    private static (int Weapon, int[] Worn) LooksOf(HeroData hero, long[] worn, ItemData? first = null)
    {
        var newest = first?.Id ?? Settings.Get(Newest + hero.id, 0);
        var items = Array.ConvertAll(worn, static thing => thing == 0 ? null : new ItemData(thing));
        var seen = new List<ItemData>();
        foreach (var item in items.OfType<ItemData>().Where(static item => ThingOf(item) >= 0).OrderByDescending(item => item.Id == newest).ThenByDescending(static item => item.Node.props_lv))
        {
            if (!seen.Exists(newer => Covers.GetValueOrDefault(item.IconName)?.Contains(newer.IconName) == true))
                seen.Add(item);
        }

        return (LookOf(items[WeaponPlace - 1]), [.. seen.Select(ThingOf)]);
    }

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
