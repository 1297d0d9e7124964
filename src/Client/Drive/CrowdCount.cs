/*
 * Measures how crowded the picture is around the steered hero. Each Look rebuilds a list of
 * picture boxes and foot points, the hero first and then the living units near him, and adds what
 * it finds to running totals; ToString turns these into averages and shares. Looks without a foe
 * nearby are left out altogether, so the shares speak of fights only. BoxOf and Covers keep no
 * state and can be used on their own.
 */
using System.Numerics;
using Harbour.Engine;
using Harbour.Game;

namespace Harbour.Client;

/// <summary>How often bodies stand over each other in the picture around the steered hero, and how often somebody stands over the hero.</summary>
internal sealed class CrowdCount
{
    /// <summary>Who is further away from the hero than this doesn't crowd them; a body counts as covered from this share on.</summary>
    private const float Near = 4, Covered = 0.15f;

    /// <summary>A friend belongs beside the hero's fight, so far away at least.</summary>
    private const float Beside = 2.5f;

    /// <summary>
    /// Index 0 is the hero's box, on which the pair loop in Look relies; feet is filled in the same
    /// order.
    /// </summary>
    private readonly List<(Vector2 Low, Vector2 High, bool IsFriend)> boxes = [];
    private readonly List<Vector3> feet = [];
    /// <summary>
    /// A sum with one mean distance from each counted look; ToString divides it by looks.
    /// </summary>
    private float room;
    /// <summary>
    /// By what the crowd was doing: the summed hidden shares, and how many foes went into them. A
    /// foe counts again in each look.
    /// </summary>
    private readonly Dictionary<string, (float Hidden, int Foes)> heaps = [];
    private int looks, overEachOther, overHero, friendOverHero, friendsNear, friends, friendOverFoe;

    public void Look(SceneBaseManager scene, CharacterState hero)
    {
        if (Camera.Main is not { } camera || scene.isFinish || UIFubenTaskDialogue.IsOpen)
            return;
        boxes.Clear();
        feet.Clear();
        feet.Add(FootOf(hero));
        boxes.Add(BoxOf(hero, camera));
        var hasFoes = false;
        foreach (var unit in scene.agents)
        {
            // Towers and bosses are left out, as are the dead, the invisible and whoever is more
            // than 4 away.
            if (unit == null || unit == hero || unit.isDie || unit.Invisible || unit.state is Modestatus.Tower or Modestatus.Boss || !BattleUtil.ReachPos(unit, hero, Near))
                continue;
            boxes.Add(BoxOf(unit, camera));
            feet.Add(FootOf(unit));
            hasFoes |= !boxes[^1].IsFriend;
        }

        // Returns before looks grows, so a moment without foes doesn't thin out the averages.
        if (!hasFoes)
            return;
        looks++;
        // Each one's distance to the nearest other, averaged: feet at 0, 1 and 3 on a line give 1,
        // 1 and 2, so 1.33.
        room += feet.Average(one => feet.Where(other => other != one).Select(other => Vector3.Distance(one, other)).DefaultIfEmpty(Near).Min());
        foreach (var friend in scene.players)
        {
            if (friend == null || friend == hero || friend.isDie)
                continue;
            friends++;
            friendsNear += BattleUtil.ReachPos(friend, hero, Beside) ? 1 : 0;
        }

        // Scenes that don't name what their crowd does are gathered under "waves".
        CountHeaps(scene.CrowdDoes ?? "waves");
        // Flags rather than counts: three foes in one heap make three pairs, but add 1 to
        // overEachOther.
        var (any, own, byFriend, mixed) = (false, false, false, false);
        for (var i = 0; i < boxes.Count; i++)
        {
            for (var j = i + 1; j < boxes.Count; j++)
            {
                if (Share(boxes[i], boxes[j]) < Covered)
                    continue;
                any = true;
                // As j is always above i, the hero can only be the first of a pair.
                own |= i == 0;
                byFriend |= i == 0 && boxes[j].IsFriend;
                // Pairs with the hero are left out here; byFriend has those.
                mixed |= i > 0 && boxes[i].IsFriend != boxes[j].IsFriend;
            }
        }

        overEachOther += any ? 1 : 0;
        overHero += own ? 1 : 0;
        friendOverHero += byFriend ? 1 : 0;
        friendOverFoe += mixed ? 1 : 0;
    }

    /// <summary>How much of a foe others hide or stand before, on average, and while they do what.</summary>
    private void CountHeaps(string doing)
    {
        var (hidden, foes) = heaps.GetValueOrDefault(doing);
        // Takes the largest single overlap, not the sum: a foe that shares 0.3 with one and 0.5
        // with another adds 0.5. The hero's box counts among the others.
        foreach (var one in boxes.Where(static one => !one.IsFriend))
            (hidden, foes) = (hidden + boxes.Max(other => other == one ? 0 : Share(one, other)), foes + 1);
        heaps[doing] = (hidden, foes);
    }

    /// <summary>
    /// A heap is only entered in a look that has a foe, so its own division never meets a zero.
    /// </summary>
    public override string ToString() =>
        $"a foe is in a heap by {heaps.Values.Sum(static one => one.Hidden) / Math.Max(1, heaps.Values.Sum(static one => one.Foes)):P0} ({string.Join(", ", heaps.OrderByDescending(static one => one.Value.Hidden).Select(static one => $"{one.Key} {one.Value.Hidden / one.Value.Foes:P0}"))}), bodies over each other {Of(overEachOther, looks):P0}, over the hero {Of(overHero, looks):P0} (friends {Of(friendOverHero, looks):P0}); friends within {Beside} paces {Of(friendsNear, friends):P0}; room {room / Math.Max(looks, 1):0.00}, friends over foes {Of(friendOverFoe, looks):P0}";

    /// <summary>
    /// With nothing counted yet this gives 0 instead of dividing by zero.
    /// </summary>
    private static float Of(int some, int all) => (float)some / Math.Max(all, 1);

    private static Vector3 FootOf(CharacterState unit) => ThirdCamera.FootOf(unit.Object);

    /// <summary>Where somebody stands in the picture.</summary>
    internal static (Vector2 Low, Vector2 High, bool IsFriend) BoxOf(CharacterState unit, Camera camera)
    {
        const float slim = 0.15f, wide = 0.4f;
        var body = unit.GetComponent<ModelRenderer>();
        var (foot, tall) = (FootOf(unit), ThirdCamera.HeightOf(unit.Object));
        // Half the width, held between 0.15 and 0.4 of the height: somebody 2 tall gets 0.3 to
        // 0.8, and 0.3 when there is no model to ask.
        var half = Math.Clamp((body.Alive()?.Model.Alive()?.Girth ?? 0) * unit.Object.LocalScale.X, slim * tall, wide * tall);
        var (low, high) = (camera.ToViewport(foot), camera.ToViewport(foot + Vector3.UnitY * tall));
        // Steps sideways along the camera's own right, so that the width is measured across the
        // picture wherever the camera turns.
        var aside = Math.Abs(camera.ToViewport(foot + Vector3.Transform(Vector3.UnitX, camera.Object.Rotation) * half).X - low.X);
        return (new(Math.Min(low.X, high.X) - aside, Math.Min(low.Y, high.Y)), new(Math.Max(low.X, high.X) + aside, Math.Max(low.Y, high.Y)), unit.CharData is HeroData);
    }

    /// <summary>The share of somebody's place in the picture that another one's lies over.</summary>
    internal static float Covers(CharacterState unit, CharacterState whom, Camera camera)
    {
        var (one, other) = (BoxOf(unit, camera), BoxOf(whom, camera));
        var both = Vector2.Min(one.High, other.High) - Vector2.Max(one.Low, other.Low);
        // Divided by the size of whom, so the order of the two matters, unlike in Share.
        return both.X <= 0 || both.Y <= 0 ? 0 : both.X * both.Y / Size(other);
    }

    /// <summary>What they share, of the smaller one.</summary>
    private static float Share((Vector2 Low, Vector2 High, bool) one, (Vector2 Low, Vector2 High, bool) other)
    {
        var both = Vector2.Min(one.High, other.High) - Vector2.Max(one.Low, other.Low);
        // Sizes 0.08 and 0.02 with 0.01 in common share 0.5. Measured by the smaller, a small body
        // before a large one still counts as covered.
        return both.X <= 0 || both.Y <= 0 ? 0 : both.X * both.Y / Math.Max(Math.Min(Size(one), Size(other)), float.Epsilon);
    }

    private static float Size((Vector2 Low, Vector2 High, bool) box) => (box.High.X - box.Low.X) * (box.High.Y - box.Low.Y);
}
