using Harbour.Engine;

namespace Harbour.Game;

internal static class Likeness
{
    /// <summary>Whoever is done with one of these leaves it where it is: it drops, and lies there. All others are signs, light, food or somebody.</summary>
    private static readonly HashSet<string> lie =
    [
        "bath_shutters", "beach_ball", "beach_boat", "carrot_top", "coat_button", "cup", "dinner_plate", "driftwood", "drum", "fresh_socks", "great_bed", "great_conch", "great_lock", "great_magnet", "great_melon",
        "hat", "lesson_board", "long_coat", "loose_link", "low_table", "mop_bucket", "party_hat", "pinwheel", "plain_rock", "rubber_duck", "seesaw_board", "sugar_lump", "suitcase", "sunshade", "tea_trolley",
        "toasting_fork", "water_bucket", "wet_boot", "white_flag", "wool_ball",
    ];

    /// <summary>It is seen as that model, and is nothing else.</summary>
    public static SceneObject LookLike(this SceneObject thing, string model)
    {
        var looks = thing.AddComponent<ModelRenderer>();
        (looks.Model, looks.Lies) = (Resources.Load<Model>("models/" + model), lie.Contains(model));
        return thing;
    }
}
