using Harbour.Engine;

namespace Harbour.Game;

internal static class Likeness
{
    /// <summary>Whoever is done with one of these leaves it where it is: it drops, as what it is made of does, and lies there. All others are signs, light, food or somebody.</summary>
    private static readonly (Stuff Stuff, string[] Names)[] lie =
    [
        (Stuff.Wood, ["bath_plug", "bath_shutters", "beach_boat", "driftwood", "drum", "great_bed", "lesson_board", "low_table", "pinwheel", "plain_rock", "seesaw_board", "suitcase", "sunshade", "tea_trolley"]),
        (Stuff.China, ["coat_button", "cup", "dinner_plate", "great_conch", "sugar_lump"]),
        (Stuff.Tin, ["great_lock", "great_magnet", "loose_link", "mop_bucket", "toasting_fork", "water_bucket"]),
        (Stuff.Soft, ["carrot_top", "fresh_socks", "great_melon", "hat", "long_coat", "party_hat", "wet_boot"]),
        (Stuff.Ball, ["beach_ball", "rubber_duck", "wool_ball"]),
    ];

    /// <summary>It is seen as that model, and is nothing else.</summary>
    public static SceneObject LookLike(this SceneObject thing, string model)
    {
        var looks = thing.AddComponent<ModelRenderer>();
        (looks.Model, looks.Lies) = (Resources.Load<Model>("models/" + model), Array.Find(lie, kind => kind.Names.Contains(model)).Stuff);
        return thing;
    }
}
