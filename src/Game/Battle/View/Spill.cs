using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// What a guest has with them flies off as they fall: hats from a coat stand, chips from a gull. It lies there until the next picture. Whoever looks out of him is shot into the sky instead,
/// comes down behind both, and cheers there to the end.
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

    /// <summary>Those who are shot: so long one after the other, and for so long in the air, so high in heights of the guest. They land so far behind him and apart, every other one further away.</summary>
    private const float NextShot = 0.05f, ShotSeconds = 0.9f, Sky = 0.75f, BehindHim = 1.3f, FurtherBehind = 0.9f, Apart = 0.62f;
    private const string Confetti = "Effect/Prefabs/Gear/band";

    private readonly List<(SceneObject Thing, Vector3 To, float Size)> pieces = [];
    private readonly List<(ModelRenderer Who, Vector3 To)> shot = [];
    private readonly List<(Vector3 From, float Small)> left = [];
    private readonly Quaternion toPlayer;
    private readonly Vector3 from;
    private readonly float high;
    private int landed;

    /// <param name="way">From the hero to the guest.</param>
    public Spill(ModelRenderer guest, Vector3 way, Vector3 intoPicture)
    {
        high = ThirdCamera.HeightOf(guest.Object);
        from = guest.Face;
        toPlayer = Maths.Turn(Maths.Bearing(-intoPicture), Vector3.UnitY);
        Shoot(guest, way, intoPicture);
        if (guest.Model.Alive() is not { } body || !Things.TryGetValue(body.Name, out var name) || Resources.Load<Model>("models/" + name) is not { } looks)
            return;
        var size = high * Size / Math.Max(looks.Plain.High.Y * Upright, 2 * looks.Plain.High.X);
        for (var i = 0; i < Count; i++)
        {
            var (sin, cos) = MathF.SinCos(Maths.Lerp(First, Last, i / (Count - 1f)) * Maths.Radians);
            var far = body.Girth * guest.Object.LocalScale.X + high * (Beyond + i % 2 * Further);
            var made = new SceneObject(name, guest.Object) { Layer = guest.Object.Layer, LocalScale = Vector3.Zero };
            made.AddComponent<ModelRenderer>().Model = looks;
            pieces.Add((made, guest.Foot + (way * sin - intoPicture * cos) * far, size / guest.Object.LocalScale.Y));
        }
    }

    private void Shoot(ModelRenderer guest, Vector3 way, Vector3 intoPicture)
    {
        var riders = guest.Object.Children.Where(static one => one.GetComponent<Stuck>() is { IsLoaded: true }).Select(static one => one.GetComponent<ModelRenderer>()!).ToArray();
        for (var i = 0; i < riders.Length; i++)
        {
            var to = guest.Foot + way * ((i - riders.Length * 0.62f) * Apart) + intoPicture * (BehindHim + i % 2 * FurtherBehind);
            shot.Add((riders[i], to));
        }
    }

    /// <param name="seconds">Since the guest began to fall.</param>
    public void Draw(float seconds)
    {
        for (var i = 0; i < shot.Count; i++)
        {
            var (who, to) = shot[i];
            if (seconds <= i * NextShot || who.Alive() == null)
                continue;
            if (i == left.Count)
            {
                left.Add((who.Object.Position, who.Object.WorldScale.Y));
                who.GetComponent<Stuck>()!.Destroy();
            }

            var (start, small) = left[i];
            var flown = Math.Clamp((seconds - i * NextShot) / ShotSeconds, 0, 1);
            who.Object.Position = Maths.Arc(start, to, Sky * high, flown);
            who.Object.Rotation = toPlayer * Maths.Turn(360 * Spins * flown, Vector3.UnitX);
            who.Object.LocalScale = new Vector3(Maths.Lerp(small, Math.Clamp(1.3f / who.Model!.Plain.High.Y, 0.8f, 1.2f), flown) / who.Object.Parent!.WorldScale.Y);
            if (flown < 1 || i < landed)
                continue;
            landed = i + 1;
            EffectPool.Instance.Show(Confetti, to + Vector3.UnitY, 2);
            if (!who.Act("hurray"))
                who.Act("victory");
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

    public void End()
    {
        foreach (var (thing, _, _) in pieces)
            thing.Alive()?.Destroy();
        pieces.Clear();
        if (shot.Count == 0)
            return;
        Draw(float.MaxValue);
        foreach (var (who, _) in shot)
            who.Alive()?.Object.SetParent(who.Object.Parent!.Parent); // they stay where they are, for whoever talks or cheers there
        shot.Clear();
    }
}
