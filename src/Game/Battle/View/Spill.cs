using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// What a guest has with them flies off as they fall: hats from a coat stand, chips from a gull. It lies there until the next picture. What he has piled up
/// is caught, piece by piece, by somebody who comes running for it and cheers there to the end; the last one by the hero.
/// </summary>
internal sealed class Spill
{
    /// <summary>By the guest's model.</summary>
    private static readonly Dictionary<string, string> Things = new()
    {
        ["boss_023"] = "cup",
        ["gw_003"] = "chip_cone",
        ["gw_005"] = "hat",
        ["gw_016"] = "fresh_socks",
        ["gw_021"] = "exercise_book",
        ["gw_001"] = "sugar_lump",
        ["gw_002"] = "hailstone",
        ["gw_012"] = "loose_link",
        ["gw_020"] = "loose_link",
        ["gw_023"] = "hair_bow",
        ["gw_052"] = "wet_boot",
        ["gw_073"] = "cake_piece",
        ["gw_058"] = "wool_ball",
        ["gw_082"] = "toast_slice",
    };

    /// <summary>One leaves so long after the other, and flies for so long.</summary>
    private const float Next = 0.05f, Flight = 0.55f, Bounce = 0.22f, Appears = 0.08f;

    /// <summary>As shares of the guest's height: how large they are, how high they fly and bounce, and how far beyond the body they land, every other one further.</summary>
    private const float Size = 0.2f, Bow = 0.45f, Low = 0.07f, Beyond = 0.14f, Further = 0.16f;

    /// <summary>They land between these degrees: 0 is towards the player, 90 away from the hero.</summary>
    private const float First = -35, Last = 115;

    private const int Count = 6;
    private const float Spins = 2, Turns = 77;

    /// <summary>What is tall, as a cup with its steam, may be larger.</summary>
    private const float Upright = 0.6f;

    /// <summary>Who catches something comes running from so far to the side, and leaps so high for it. It lands on their head, so large.</summary>
    private const float Runs = 2.6f, Leaps = 0.5f, Caught = 1.1f, CatchSeconds = 0.9f, NextCatch = 0.17f, SeenSeconds = 1.1f;

    /// <summary>It doesn't fly out of the picture. The last one nobody seems to have seen: it is so much later, and whoever catches it sets out when it has so much of its way behind it.</summary>
    private const float CatchSky = 0.2f, LastLater = 0.5f, SetsOut = 0.55f;

    /// <summary>Where they stand, as far from him and away from the hero, who stands at -2; every other one further behind.</summary>
    private static readonly float[] Places = [-1.25f, 1.3f, -2.7f, 1.8f, -3.15f, 2.3f, -3.6f, 2.8f, -2.1f];
    private const float CatchBehind = 0.4f, CatchFurther = 0.6f, CatchersHigh = 1.7f;

    private readonly List<(SceneObject Thing, Vector3 To, float Size)> pieces = [];
    private readonly List<(ModelRenderer Piece, Vector3 To, ModelRenderer Catcher)> caught = [];
    private readonly List<(Vector3 From, float Small)> left = [];
    private readonly Quaternion toPlayer;
    private readonly ModelRenderer hero;
    private readonly Vector3 from;
    private readonly float high;
    private int landed;

    /// <param name="landing">Where the guest comes down.</param>
    /// <param name="way">From the hero to the guest.</param>
    public Spill(ModelRenderer guest, ModelRenderer hero, Vector3 landing, Vector3 way, Vector3 intoPicture)
    {
        this.hero = hero;
        high = ThirdCamera.HeightOf(guest.Object);
        from = guest.Face;
        toPlayer = Maths.Turn(Maths.Bearing(-intoPicture), Vector3.UnitY);
        Pile(guest, landing, way, intoPicture);
        if (caught.Count > 0)
            return; // not one piece of his falls to the ground
        for (var i = 0; i < Count && PieceOf(guest) is var (made, size); i++)
        {
            var (sin, cos) = MathF.SinCos(Maths.Lerp(First, Last, i / (Count - 1f)) * Maths.Radians);
            var far = guest.Model!.Girth * guest.Object.LocalScale.X + high * (Beyond + i % 2 * Further);
            made.LocalScale = Vector3.Zero;
            pieces.Add((made, landing + (way * sin - intoPicture * cos) * far, size / guest.Object.LocalScale.Y));
        }
    }

    /// <summary>One of the things that a guest has with him, if he has any, and how large it is for his size.</summary>
    private static (SceneObject Thing, float Size)? PieceOf(ModelRenderer guest)
    {
        if (ThingOf(guest, ThirdCamera.HeightOf(guest.Object) * Size) is not var (looks, size))
            return null;
        var made = new SceneObject(looks.Name, guest.Object) { Layer = guest.Object.Layer };
        made.AddComponent<ModelRenderer>().Model = looks;
        return (made, size);
    }

    /// <summary>What somebody of that look has with them, and how large it has to be to look so wide.</summary>
    public static (Model Looks, float Size)? ThingOf(ModelRenderer one, float wide)
    {
        if (one.Model.Alive() is not { } body || !Things.TryGetValue(body.Name, out var name) || Resources.Load<Model>("models/" + name) is not { } looks)
            return null;
        var extent = looks.Plain.High - looks.Plain.Low;
        return (looks, wide / Math.Max(extent.Y * Upright, Math.Max(extent.X, extent.Z)));
    }

    private void Pile(ModelRenderer guest, Vector3 landing, Vector3 way, Vector3 intoPicture)
    {
        foreach (var (i, piece) in guest.Object.Children.Select(static one => one.GetComponent<Stuck>()).OfType<Stuck>().Where(static one => one.Catcher != null).ToArray().Index())
            caught.Add((piece.GetComponent<ModelRenderer>()!, landing + way * Places[i % Places.Length] + intoPicture * (CatchBehind + i / 2 % 2 * CatchFurther), piece.Catcher!));
        if (caught.Count > 0)
            caught.Add((Another(caught[^1].Piece, guest), hero.Foot, hero));
    }

    /// <summary>There was one more, and nobody is left for it but the hero.</summary>
    private static ModelRenderer Another(ModelRenderer like, ModelRenderer guest)
    {
        var made = new SceneObject(like.Object.Name, guest.Object) { Layer = like.Object.Layer, LocalPosition = like.Object.LocalPosition, LocalScale = like.Object.LocalScale };
        var looks = made.AddComponent<ModelRenderer>();
        looks.Model = like.Model;
        Matrix4x4.Invert(guest.DrawnAt(Bone.Head), out var fromHead);
        Stuck.On(guest, Bone.Head, made, Vector3.Transform(made.Position, fromHead));
        return looks;
    }

    /// <summary>So long all of it takes, and is to be seen.</summary>
    public float Takes => caught.Count > 0 ? StartOf(caught.Count - 1) + CatchSeconds + SeenSeconds : 0;

    /// <summary>Those who catch something are to be seen, up to what they hold.</summary>
    public IEnumerable<Vector3> Seen => caught.Select(static one => one.To + Vector3.UnitY * CatchersHigh);

    private float StartOf(int n) => n * NextCatch + (n == caught.Count - 1 ? LastLater : 0);

    /// <param name="seconds">Since the guest began to fall.</param>
    public void Draw(float seconds)
    {
        for (var i = landed; i < caught.Count; i++)
        {
            var (piece, to, catcher) = caught[i];
            if (seconds <= StartOf(i) || piece.Alive() == null)
                continue;
            if (i == left.Count)
            {
                left.Add((piece.Object.Position, piece.Object.WorldScale.Y));
                piece.GetComponent<Stuck>()!.Destroy();
            }

            var (start, small) = left[i];
            var flown = Math.Clamp((seconds - StartOf(i)) / CatchSeconds, 0, 1);
            Catch(piece, catcher, to, start, small, flown, i == caught.Count - 1 ? SetsOut : 0);
            if (flown == 1)
                landed = i + 1;
        }

        for (var i = 0; i < pieces.Count; i++)
        {
            var (thing, to, size) = pieces[i];
            var time = seconds - i * Next;
            var flown = Math.Clamp(time / Flight, 0, 1);
            var up = flown < 1 ? MathF.Sin(MathF.PI * flown) * Bow : MathF.Sin(MathF.PI * Math.Clamp((time - Flight) / Bounce, 0, 1)) * Low;
            thing.Position = Vector3.Lerp(from, to, flown) + Vector3.UnitY * (up * high);
            thing.Rotation = Maths.Turn(i * Turns, Vector3.UnitY) * Maths.Turn(360 * Spins * flown, Vector3.UnitX);
            thing.LocalScale = new Vector3(size * Math.Clamp(time / Appears, 0, 1));
        }
    }

    private void Catch(ModelRenderer piece, ModelRenderer catcher, Vector3 to, Vector3 start, float small, float flown, float setsOut)
    {
        if (catcher != hero)
            Come(catcher.Object, catcher.Model!.Plain.High.Y, to, Math.Max(0, flown - setsOut) / (1 - setsOut));
        var crown = catcher.Crown;
        var head = catcher == hero ? crown.At : crown.At + to - catcher.Object.Position;
        piece.Object.Position = Maths.Arc(start, head, CatchSky * high, flown);
        piece.Object.Rotation = toPlayer * Maths.Turn(360 * Spins * flown, Vector3.UnitX);
        piece.Object.LocalScale = new Vector3(Maths.Lerp(small, Caught, flown) / piece.Object.Parent!.WorldScale.Y);
        if (flown < 1)
            return;
        Matrix4x4.Invert(catcher.DrawnAt(crown.On), out var fromHead);
        piece.Object.SetParent(catcher == hero ? piece.Object.Parent!.Parent : catcher.Object, Keep.World); // it goes with the place, not with the hero
        Stuck.On(catcher, crown.On, piece.Object, Vector3.Transform(head, fromHead));
        FightSounds.Tell("gear-teacup", CharacterManager.playerCS);
        if (!catcher.Act("hurray"))
            catcher.Act("victory");
    }

    private void Come(SceneObject friend, float tall, Vector3 to, float gone)
    {
        friend.Active = true;
        friend.LocalScale = new Vector3(Math.Clamp(1.3f / tall, 0.8f, 1.2f) / friend.Parent!.WorldScale.Y);
        friend.Rotation = toPlayer;
        friend.Position = Maths.Arc(to + Vector3.Normalize((to - from) with { Y = 0 }) * Runs, to, Leaps, Maths.Smooth(gone));
    }

    public void End()
    {
        foreach (var (thing, _, _) in pieces)
            thing.Alive()?.Destroy();
        pieces.Clear();
        if (caught.Count == 0)
            return;
        Draw(float.MaxValue);
        foreach (var (_, _, catcher) in caught) // they stay where they are, for whoever talks or cheers there
        {
            if (catcher.Alive() == null || catcher == hero)
                continue;
            catcher.Object.SetParent(catcher.Object.Parent!.Parent);
            ThirdCamera.instance.Alive()?.StandBy(catcher.Object);
        }

        caught.Clear();
    }
}
