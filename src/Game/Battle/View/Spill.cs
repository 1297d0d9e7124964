using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// What a guest has with them flies off as they fall: hats from a coat stand, chips from a gull. It lies there until the next picture. Whoever looks out of him is shot into the sky instead,
/// comes down behind both, and cheers there to the end. What he has piled up is caught there, piece by piece.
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

    /// <summary>Who catches something comes running from so far to the side, and leaps so high for it. It lands on their head, so large.</summary>
    private const float Runs = 2.6f, Leaps = 0.5f, Caught = 1.1f, CatchSeconds = 0.9f, NextCatch = 0.17f, SeenSeconds = 1.1f;

    /// <summary>It doesn't fly out of the picture. The last one nobody seems to have seen: it is so much later, and whoever catches it sets out when it has so much of its way behind it.</summary>
    private const float CatchSky = 0.2f, LastLater = 0.5f, SetsOut = 0.55f;

    /// <summary>Where they stand, as far from him and away from the hero, who stands at -2; every other one further behind.</summary>
    private static readonly float[] Places = [-1.25f, 1.3f, -2.7f, 1.8f, -3.15f, 2.3f, -3.6f, 2.8f, -2.1f];
    private const float CatchBehind = 0.4f, CatchFurther = 0.6f, CatchersHigh = 1.7f;

    private const string Confetti = "Effect/Prefabs/Gear/band";
    private static readonly string[] Shot = ["Effect/Prefabs/Team/great-blow", "Effect/Prefabs/monster/gw_042/die"];

    private readonly List<(SceneObject Thing, Vector3 To, float Size)> pieces = [];
    private readonly List<(ModelRenderer Who, Vector3 To, ModelRenderer? Catcher)> shot = [];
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
        if (shot.Exists(static one => one.Catcher != null))
            return; // not one piece of his falls to the ground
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

    /// <summary>That is a shot, and sounds like one.</summary>
    private void Fire()
    {
        foreach (var effect in Shot)
            EffectPool.Instance.Show(effect, from, SeenSeconds * 2);
        FightSounds.Say("big-one");
        ThirdCamera.instance.Alive()?.DoShake(2);
    }

    private void Shoot(ModelRenderer guest, Vector3 way, Vector3 intoPicture)
    {
        var riders = guest.Object.Children.Where(static one => one.GetComponent<Stuck>() is { IsLoaded: true }).Select(static one => one.GetComponent<ModelRenderer>()!).ToArray();
        for (var i = 0; i < riders.Length; i++)
        {
            var catcher = riders[i].GetComponent<Stuck>()!.Catcher;
            var to = guest.Foot + (catcher == null ? way * ((i - riders.Length * 0.62f) * Apart) + intoPicture * (BehindHim + i % 2 * FurtherBehind)
                : way * Places[i % Places.Length] + intoPicture * (CatchBehind + i / 2 % 2 * CatchFurther));
            shot.Add((riders[i], to, catcher));
        }
    }

    /// <summary>So long all of it takes, and is to be seen.</summary>
    public float Takes => shot.Exists(static one => one.Catcher != null) ? StartOf(shot.Count - 1) + CatchSeconds + SeenSeconds : 0;

    /// <summary>Those who catch something are to be seen, up to what they hold.</summary>
    public IEnumerable<Vector3> Seen => shot.Where(static one => one.Catcher != null).Select(static one => one.To + Vector3.UnitY * CatchersHigh);

    private float StartOf(int n) => shot[n].Catcher == null ? n * NextShot : n * NextCatch + (n == shot.Count - 1 ? LastLater : 0);

    /// <param name="seconds">Since the guest began to fall.</param>
    public void Draw(float seconds)
    {
        for (var i = 0; i < shot.Count; i++)
        {
            var (who, to, catcher) = shot[i];
            var (begins, takes) = (StartOf(i), catcher == null ? ShotSeconds : CatchSeconds);
            if (seconds <= begins || who.Alive() == null || catcher != null && i < landed)
                continue;
            if (i == left.Count)
            {
                if (i == 0 && catcher == null)
                    Fire();
                left.Add((who.Object.Position, who.Object.WorldScale.Y));
                who.GetComponent<Stuck>()!.Destroy();
            }

            var (start, small) = left[i];
            var flown = Math.Clamp((seconds - begins) / takes, 0, 1);
            if (catcher != null)
            {
                Catch(who, catcher, to, start, small, flown, i == shot.Count - 1 ? SetsOut : 0);
                if (flown == 1)
                    landed = i + 1;
                continue;
            }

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

    private void Catch(ModelRenderer piece, ModelRenderer catcher, Vector3 to, Vector3 start, float small, float flown, float setsOut)
    {
        var friend = catcher.Object;
        var size = Math.Clamp(1.3f / catcher.Model!.Plain.High.Y, 0.8f, 1.2f);
        friend.Active = true;
        friend.LocalScale = new Vector3(size / friend.Parent!.WorldScale.Y);
        friend.Rotation = toPlayer;
        var aside = (to - from) with { Y = 0 };
        friend.Position = Maths.Arc(to + Vector3.Normalize(aside) * Runs, to, Leaps, Maths.Smooth(Math.Max(0, flown - setsOut) / (1 - setsOut)));
        var head = to + Vector3.UnitY * (catcher.Model.Plain.High.Y * size);
        piece.Object.Position = Maths.Arc(start, head, CatchSky * high, flown);
        piece.Object.Rotation = toPlayer * Maths.Turn(360 * Spins * flown, Vector3.UnitX);
        piece.Object.LocalScale = new Vector3(Maths.Lerp(small, Caught, flown) / piece.Object.Parent!.WorldScale.Y);
        if (flown < 1)
            return;
        Matrix4x4.Invert(catcher.DrawnAt(Bone.Head), out var fromHead);
        piece.Object.SetParent(friend, Keep.World);
        Stuck.On(catcher, Bone.Head, piece.Object, Vector3.Transform(head, fromHead));
        FightSounds.Tell("gear-teacup", CharacterManager.playerCS);
        if (!catcher.Act("hurray"))
            catcher.Act("victory");
    }

    public void End()
    {
        foreach (var (thing, _, _) in pieces)
            thing.Alive()?.Destroy();
        pieces.Clear();
        if (shot.Count == 0)
            return;
        Draw(float.MaxValue);
        foreach (var (who, _, catcher) in shot) // they stay where they are, for whoever talks or cheers there
        {
            var stays = catcher == null ? who : catcher;
            if (stays.Alive() == null)
                continue;
            stays.Object.SetParent(stays.Object.Parent!.Parent);
            ThirdCamera.instance.Alive()?.StandBy(stays.Object);
        }

        shot.Clear();
    }
}
