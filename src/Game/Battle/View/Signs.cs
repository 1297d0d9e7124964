using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// The few signs of a fight. Each has one look and one meaning, in all levels: red ground says "leave" (<see cref="EffectBossWarn"/>), a pink arrow over a head "strike now" (the effect "open"), and what is gold is there to go to.
/// Only a white ring closes: press as it meets the golden one.
/// </summary>
public static class Signs
{
    /// <summary>Around a thing or somebody: that is what it is about.</summary>
    public const string Thing = "ring_gold";

    /// <summary>How <see cref="Stand"/> looks.</summary>
    public const string Soles = "sign_stand", SolesInWide = "sign_stand_wide";

    private static readonly List<SceneObject> stands = [];

    private const string Narrows = "sign_closing";

    /// <summary>One thing at a time is pointed out, for so long; the ring closes on it within a moment, from so many times its size, but no more than so much larger: it isn't all over the floor.</summary>
    private const float Points = 0.9f, Closes = 0.25f, From = 2.6f, Larger = 4;

    /// <summary>That leaves a body so much room, is as wide as this where there is none, and lies over any floor.</summary>
    private const float Around = 0.5f, OfPlace = 1.3f, OverFloors = 0.13f;

    /// <summary>A ring reaches so far from its middle, for a size of 1.</summary>
    private const float Edge = 0.226f;

    /// <summary>From this size on a place is for more than two feet: they would be as large as a face.</summary>
    private const float Wide = 4;

    /// <summary>Nothing is taken for smaller than this: what is still growing has hardly a size.</summary>
    private const float Least = 0.01f;

    /// <summary>Whoever has struck too soon sees for so long by how much, and then both rings are out: nobody waits for them any more.</summary>
    public const float ShowsTooSoon = 0.4f;

    private static SceneObject? pointer;

    /// <summary>One sees just now what there is to do instead, or to whom to go.</summary>
    public static bool PointsOut => pointer != null;

    /// <summary>Stand here: two soles in a ring, which look into the picture. Its edge is the edge of what counts: it shines while one stands inside.</summary>
    public static SceneObject Stand(SceneObject hall, Vector3 place, float size)
    {
        stands.RemoveAll(static one => one == null);
        stands.Add(Lay(size < Wide ? Soles : SolesInWide, hall, place, size));
        stands[^1].AddComponent<Shining>();
        return stands[^1];
    }

    /// <summary>Where the player is to stand now.</summary>
    public static Vector3? WantedAt => stands.Find(static one => one.Alive() is { ActiveInTree: true }).Alive()?.Position;

    /// <summary>Whoever stands there is where they are wanted.</summary>
    internal static bool IsIn(Vector3 place) => stands.Exists(one => one.Alive() is { ActiveInTree: true } && Holds(one, place));

    private static bool Holds(SceneObject ring, Vector3 place) => BattleUtil.ReachPos(place, ring.Position, ring.WorldScale.X * Edge);

    /// <summary>The way from there into a ring whose edge is so near; nothing for who is in one, or goes elsewhere.</summary>
    internal static Vector3? WayInto(Vector3 from, Vector3 goes, float near)
    {
        const float aims = 0.6f, inside = 0.8f;
        foreach (var one in stands)
        {
            if (one.Alive() is not { ActiveInTree: true })
                continue;
            var way = BattleUtil.Flat(one.Position - from);
            var (far, edge) = (way.Length(), one.WorldScale.X * Edge);
            if (far > edge * inside && far < edge + near && Vector3.Dot(way, goes) > aims * far)
                return way;
        }

        return null;
    }

    /// <summary>The player is to stand so near to there: friends keep off it.</summary>
    public static bool IsWanted(Vector3 place, float near) => stands.Exists(one => one.Alive() is { ActiveInTree: true } && BattleUtil.ReachPos(one.Position, place, near));

    /// <summary>What the player has pressed did nothing: a ring closes on what there is to do, or to go to, instead. Nobody has to read why.</summary>
    internal static void PointOut(SceneObject thing)
    {
        if (pointer != null || DeedLine.IsUrgent || GameLibrary.isBossChuChang) // a last stroke in the air still ends while a guest is shown
            return;
        var wide = stands.Contains(thing) ? thing.WorldScale.X // on its own line: a second ring would be another place
            : Around + (thing.GetComponent<ModelRenderer>()?.Model is { } looks ? 2 * looks.Girth * thing.WorldScale.X : OfPlace);
        pointer = Lay(Thing, thing, thing.Position + Vector3.UnitY * OverFloors, 1); // it goes along
        var (from, own) = (MathF.Min(wide * From, wide + Larger), MathF.Max(thing.WorldScale.X, Least));
        (wide, from) = (wide / own, from / own);
        GrowTween.Begin(pointer, new Vector3(from), new Vector3(wide), Closes);
        pointer.Destroy(Points);
    }

    /// <summary>Now, as soon as it has closed. It never grows: one would strike at that.</summary>
    public static SceneObject Closing(SceneObject hall, Vector3 place, float size)
    {
        var ring = Lay(Narrows, hall, place, size);
        ring.GetComponent<ModelRenderer>().Alive()?.IsThereAtOnce();
        return ring;
    }

    private static SceneObject Lay(string sign, SceneObject hall, Vector3 place, float size) =>
        new SceneObject(sign, hall) { Position = place, Angles = new Vector3(0, Maths.Bearing(ThirdCamera.Into), 0), LocalScale = new Vector3(size) }.LookLike(sign);

    /// <summary>Whoever stands where they are wanted sees that they do.</summary>
    private sealed class Shining : Component
    {
        private static readonly Colour Light = new(1, 1, 1, 0.75f);

        protected override void OnLateFrame() => GetComponent<ModelRenderer>().Alive()?.Flash =
            CharacterManager.Steered is { isDie: false } hero && Holds(Object, hero.Object.Position) ? Light : Colour.Clear;
    }
}
