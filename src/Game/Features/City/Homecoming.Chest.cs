/*
 * Stages the opening of a star chest on the square. OpenChest refuses or makes the scene,
 * PrepareChest sets up chest, lid, crowd, coins, camera shots and timed deeds, and MoveChest poses
 * chest and coins for a given age. The poses follow from age alone, so nothing adds up from frame
 * to frame. Sound, petals, lid and coins all hang on the moment Opens and must move together.
 */
using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

// What a chapter's stars have earned is opened on the square, before all who are home already.
internal sealed partial class Homecoming
{
    private const string Chest = "models/star_chest", Lid = "models/star_chest_lid", Coin = "models/star_coin";

    /// <summary>It holds it in for so long, and can't any more.</summary>
    public const float Opens = 0.9f;

    /// <summary>
    /// Swells is the second at which the swelling starts, Pops how many seconds the lid takes to
    /// open; Wide and Laughs are angles of the lid.
    /// </summary>
    private const float Swells = 0.3f, Pops = 0.16f, Wide = 33, Laughs = 4;

    /// <summary>Chests are as large as somebody who would like to sit on one, and turn a little aside.</summary>
    private const float ChestSize = 1, ChestRoom = 0.95f, Aside = 14;
    private static readonly Vector3 ChestPlace = new(0, 0, -0.45f), Hinge = new Vector3(0, 0.75f, -0.55f) * Written;

    /// <summary>Units are drawn smaller than they are written.</summary>
    private const float Written = 0.47f;

    private const int Coins = 12, Beside = 2;
    private const float CoinSize = 0.19f, Falls = 7, Mouth = 0.4f;

    /// <summary>
    /// Pace is the speed at the start, in units per second; MoveChest adds the fall.
    /// </summary>
    private readonly List<(SceneObject Thing, Vector3 Pace)> coins = [];
    /// <summary>
    /// Null unless PrepareChest has run, which is how MoveChest knows that there is nothing to do.
    /// </summary>
    private SceneObject? chest;
    private SceneObject lid = null!;

    /// <returns>None where somebody is being welcomed, or one can't look at the square.</returns>
    public static Homecoming? OpenChest() => early.Alive() != null || Bells.HasNews ? null : Make(isChest: true);

    private void PrepareChest()
    {
        (Length, cheers, stirs) = (float.PositiveInfinity, Opens, float.PositiveInfinity);
        (chest, lid) = (Show(Chest, Object), Show(Lid, Object));
        (chest.Position, chest.LocalScale, chest.Rotation) = (stage + ChestPlace, new Vector3(ChestSize), Maths.Turn(180 - Aside, Vector3.UnitY));
        lid.SetParent(chest, Keep.Nothing);
        // Set after the parent, so that it counts from the chest and the lid follows its turning
        // and swelling.
        lid.LocalPosition = Hinge;
        crowd.Seen = chest.Position + new Vector3(0, 0.4f, 0);

        // It has the middle, and nobody behind it.
        var around = Bells.GuestsOf(Bells.Chapter).Select(LooksOf).OfType<Model>().Reverse().Take(2 * Beside - 1).ToList();
        // Next to the latest guest, or first if there are none, where index 1 would be out of
        // range.
        around.Insert(Math.Min(1, around.Count), Hero!);
        // With three guests and the hero, left is 2: slots 0 and 1 are people, 2 is the chest, 3
        // and 4 are people again.
        var left = (around.Count + 1) / 2;
        var wide = around.ConvertAll(static looks => SquareCrowd.WidthOf(looks) + (looks == Hero ? HerosElbows : 0));
        wide.Insert(left, ChestRoom);
        var places = SquareCrowd.Row(wide);
        foreach (var (i, looks) in around.Index())
        {
            // Skips the chest's slot and shifts the row so that this slot lies at the middle of
            // the stage.
            var place = stage + new Vector3(places[i < left ? i : i + 1] - places[left], 0, 0);
            crowd.Add(looks, place, place, 0);
        }

        for (var i = 0; i < Coins; i++)
        {
            // As 7 and 12 share no factor, i * 7 % Coins takes each value from 0 to 11 once: the
            // distances are even but shuffled. The 5 below does the same for the upward speed.
            // Changing Coins needs a count that shares no factor with either.
            var (way, far) = (i * 2.4f, 0.25f + 0.5f * (i * 7 % Coins) / Coins);
            var coin = Show(Coin, Object);
            (coin.LocalScale, coin.Active) = (new Vector3(CoinSize), false);
            // The last part is always negative, so each coin flies towards the camera.
            coins.Add((coin, new Vector3(MathF.Cos(way) * far * 1.3f, 2 + 1.1f * (i * 5 % Coins) / Coins, -far * 0.6f - 0.2f)));
        }

        var (eye, seen) = (stage + new Vector3(0, 0.95f, -3.2f), stage + new Vector3(0, 0.22f, -0.2f));
        shots.Add(new(0, eye, seen));
        shots.Add(new(Opens, eye + new Vector3(0, -0.05f, 0.35f), seen));
        shots.Add(new(Opens + Pops, eye, seen));
        shots.Add(new(Opens + 5, eye + new Vector3(0, 0, 0.3f), seen));
        deeds.Add((Opens, () => Sound("cheer")));
        deeds.Add((Opens, () => Show("bell-petals", chest.Position)));
    }

    private static SceneObject Show(string model, SceneObject parent)
    {
        var made = new SceneObject(model, parent);
        made.AddComponent<ModelRenderer>().Model = Resources.Load<Model>(model);
        return made;
    }

    /// <summary>Its cheeks swell, it trembles, and out it comes.</summary>
    private void MoveChest(float age)
    {
        if (chest == null)
            return;
        // Falls to 0 at Opens, which ends the trembling too.
        var swells = Maths.Smooth((age - Swells) / (Opens - Swells)) * (age < Opens ? 1 : 0);
        var open = Math.Clamp((age - Opens) / Pops, 0, 1);
        // Waits until the lid is fully open, then swings it less and less.
        var laughs = open < 1 ? 0 : Laughs * MathF.Sin((age - Opens) * 14) * MathF.Exp(-(age - Opens) * 0.8f);
        chest.LocalScale = new Vector3(1 + 0.09f * swells, 1 - 0.07f * swells + 0.03f * laughs / Laughs, 1 + 0.09f * swells) * ChestSize;
        chest.Rotation = Maths.Turn(180 - Aside, Vector3.UnitY) * Maths.Turn(2.5f * swells * MathF.Sin(age * 50), Vector3.UnitZ);
        lid.LocalRotation = Maths.Turn(-(Wide * open + laughs + 3 * swells), Vector3.UnitX);
        foreach (var (i, (coin, pace)) in coins.Index())
        {
            // Coins leave in four waves, 0.06 seconds apart.
            var flown = age - Opens - i % 4 * 0.06f;
            coin.Active = flown > 0;
            if (!coin.Active)
                continue;
            var start = chest.Position + new Vector3(0, Mouth, 0);
            // The time until the coin is down at the chest's foot, from Mouth + pace.Y * t - Falls
            // * t² / 2 = 0. A pace of 2 gives (2 + √9.6) / 7, about 0.73 seconds.
            var lands = (pace.Y + MathF.Sqrt(pace.Y * pace.Y + 2 * Falls * Mouth)) / Falls;
            // A time, not a distance; capped, so that the coin stays where it landed.
            var way = Math.Min(flown, lands);
            coin.Position = start + pace * way - new Vector3(0, Falls * way * way / 2, 0);
            // After landing the turn about Y stands still and the tumbling drops to 0.
            coin.Rotation = Maths.Turn(way * 500 + i * 50, Vector3.UnitY) * Maths.Turn(flown < lands ? way * 700 : 0, Vector3.UnitX);
        }
    }
}
