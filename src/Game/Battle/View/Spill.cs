using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// What a guest has with them flies off as they fall: hats from a coat stand, chips from a gull. It lies there until the next picture. What he has piled up is caught (<see cref="Catches"/>).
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

    private readonly List<(SceneObject Thing, Vector3 To, float Size)> pieces = [];
    private readonly Vector3 from;
    private readonly float high;

    /// <param name="landing">Where the guest comes down.</param>
    /// <param name="way">From the hero to the guest.</param>
    public Spill(ModelRenderer guest, Vector3 landing, Vector3 way, Vector3 intoPicture)
    {
        high = ThirdCamera.HeightOf(guest.Object);
        from = guest.Face;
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

    /// <param name="seconds">Since the guest began to fall.</param>
    public void Draw(float seconds)
    {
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

    public void End()
    {
        foreach (var (thing, _, _) in pieces)
            thing.Alive()?.Destroy();
        pieces.Clear();
    }
}
