using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// How a loaded cannon ends: the player's hero lights his fuse, he swells, and whoever looks out of him is shot into the sky. There they hang over both for a long moment, each with their face to the player: they are the
/// fireworks, and go off one after the other, up the scale. Then they come down around them and cheer.
/// </summary>
internal sealed class Salute
{
    /// <summary>It burns for so long; then they fly out, hang there, and come down.</summary>
    public const float Burns = 1.1f;
    private const float Out = 0.45f, Hangs = 2.2f, Down = 0.55f, Next = 0.04f;

    /// <summary>Each goes off so long after the one before, behind their back, and starts at it: so much larger for a moment.</summary>
    private const float Pops = 0.17f, PopsBehind = 0.8f, Starts = 0.4f, Settles = 7;
    private const string Firework = "Effect/Prefabs/Team/salute";

    /// <summary>So much he swells until the fuse has burnt down, trembling; it leaves him flat, and he springs out of that.</summary>
    private const float Swells = 0.22f, Trembles = 0.03f, TremblePace = 60, Flat = 0.3f, Springs = 5, SpringPace = 17, SpringSeconds = 1;

    private static readonly Colour[] Colours = [new(1, 0.35f, 0.5f), new(1, 0.78f, 0.2f), new(0.4f, 0.95f, 0.8f), new(0.5f, 0.72f, 1), new(0.72f, 0.5f, 1)];

    /// <summary>They hang in a bow over him: its middle, its half width and its height, in heights of his, and how tall each of them is.</summary>
    private const float Middle = 0.62f, Wide = 1.4f, High = 0.56f, Tall = 0.46f;

    /// <summary>Meanwhile they go on up a little, and rock from side to side, in degrees. His bar is above them.</summary>
    private const float Drifts = 0.09f, UnderBar = 0.24f, Rocks = 16, RockPace = 3.2f, Spins = 1;

    /// <summary>Where they stand then: so far to each side of him, each pair so much further, and every other one further behind.</summary>
    private const float Beside = 1.35f, Apart = 0.62f, Behind = 0.5f, FurtherBehind = 0.7f, Stands = 1.25f;

    private const float Cord = 0.8f, Spark = 0.9f, OverGround = 0.1f;

    private readonly List<(ModelRenderer Who, Vector3 Sky, Vector3 To)> all = [];
    private readonly List<(Vector3 From, float Small, float Aboard)> left = [];
    private readonly Quaternion toPlayer;
    private readonly Vector3 into;
    private readonly Func<string, Vector3, EffectPlayer?> flash;
    private readonly ModelRenderer guest;
    private readonly Vector3 lit;
    private readonly float high;
    private readonly SceneObject cord, spark;
    private int landed, popped;

    /// <summary>The hero is so much further from him than who only meets him: there has to be a fuse between them.</summary>
    public const float Fuse = 1.3f;

    /// <param name="hero">Where it is lit.</param>
    /// <param name="flash">Shows an effect.</param>
    public Salute(ModelRenderer guest, Vector3 hero, Vector3 intoPicture, Func<string, Vector3, EffectPlayer?> flash)
    {
        (this.guest, this.flash, into) = (guest, flash, intoPicture);
        high = ThirdCamera.HeightOf(guest.Object);
        toPlayer = Maths.Turn(Maths.Bearing(-intoPicture), Vector3.UnitY);
        lit = Vector3.Lerp(hero, guest.Foot, 0.2f);
        (cord, spark) = (Show("tug_rope"), Show("lit_spark"));
        var (right, riders) = (Maths.RightOf(intoPicture), Riders(guest).ToArray());
        for (var i = 0; i < riders.Length; i++)
        {
            var (sin, cos) = MathF.SinCos(MathF.PI * (i + 0.5f) / riders.Length);
            var side = i < riders.Length / 2 ? i : i - riders.Length; // whoever hangs at the left comes down there
            var to = right * (side < 0 ? Beside - (side + 1) * Apart : -Beside - (riders.Length / 2 - 1 - side) * Apart) + intoPicture * (Behind + i % 2 * FurtherBehind);
            all.Add((riders[i], guest.Foot + (-right * (cos * Wide) + Vector3.UnitY * (Middle + sin * High)) * high, guest.Foot + to));
        }
    }

    public static bool IsDue(CharacterState guest) => guest.GetComponent<ModelRenderer>() is { } body && Riders(body).Any();

    /// <summary>Up to here all of it is seen.</summary>
    public IEnumerable<Vector3> Seen => all.SelectMany(one => new[] { one.Sky, one.Sky + Vector3.UnitY * ((Tall + Drifts + UnderBar) * high) });

    /// <summary>The same once they stand there.</summary>
    public IEnumerable<Vector3> Standing => all.SelectMany(static one => new[] { one.To, one.To + Vector3.UnitY * Stands });

    /// <summary>When the first of them come down, and he has time for a word.</summary>
    public static float Lands => Burns + Out + Hangs;

    private static IEnumerable<ModelRenderer> Riders(ModelRenderer guest) =>
        guest.Object.Children.Where(static one => one.GetComponent<Stuck>() is { IsLoaded: true, Catcher: null }).Select(static one => one.GetComponent<ModelRenderer>()!);

    /// <param name="age">Seconds since one sees them.</param>
    public void Draw(float age)
    {
        Burn(age / Burns);
        Swell(age / Burns, age - Burns);
        for (var i = 0; i < all.Count; i++)
        {
            var (who, sky, to) = all[i];
            var since = age - Burns - i * Next;
            if (since <= 0 || who.Alive() == null)
                continue;
            if (i == left.Count)
            {
                left.Add((who.Object.Position, who.Object.WorldScale.Y, who.Object.LocalScale.Y));
                who.GetComponent<Stuck>()!.Enabled = false;
            }

            var (from, small, _) = left[i];
            var (flown, hung, fallen) = (Math.Clamp(since / Out, 0, 1), Math.Clamp((since - Out) / Hangs, 0, 1), Math.Clamp((since - Out - Hangs) / Down, 0, 1));
            var top = sky + Vector3.UnitY * (Drifts * high * MathF.Sin(MathF.PI * hung));
            who.Object.Position = fallen > 0 ? Vector3.Lerp(top, to, fallen * fallen) : Vector3.Lerp(from, top, 1 - (1 - flown) * (1 - flown));
            who.Object.Rotation = toPlayer * Maths.Turn(360 * Spins * flown, Vector3.UnitX) * Maths.Turn(Rocks * (1 - fallen) * MathF.Sin(since * RockPace + i), Vector3.UnitZ);
            var (tall, off) = (who.Model!.Plain.High.Y, since - Out - i * Pops);
            if (off > 0 && i == popped)
                Pop(who, i);
            var starts = off > 0 ? 1 + Starts * MathF.Exp(-Settles * off) : 1;
            who.Object.LocalScale = new Vector3(Maths.Lerp(Maths.Lerp(small, Tall * high / tall, flown) * starts, Math.Clamp(Stands / tall, 0.8f, 1.2f), fallen) / who.Object.Parent!.WorldScale.Y);
            who.Peace = 1;
            if (fallen < 1 || i < landed)
                continue;
            landed = i + 1;
            Rolling.Dust(to);
            if (!who.Act("hurray"))
                who.Act("victory");
        }
    }

    private void Pop(ModelRenderer who, int n)
    {
        popped = n + 1;
        if (flash(Firework, who.Object.Position + into * PopsBehind + Vector3.UnitY * (Tall * high / 2)) is { } burst)
            (burst.Tint, burst.InRealTime) = (Colours[n % Colours.Length], true);
        FightSounds.Tell("salute", CharacterManager.playerCS);
        guest.Gaze = who.Face;
        who.Act("hurray");
    }

    /// <summary>They stay where they are, for whoever talks or cheers there, and climb back for the last picture.</summary>
    public void End()
    {
        popped = all.Count; // whoever hasn't gone off by now doesn't any more
        Draw(Lands + Down + all.Count * Next);
        cord.Destroy();
        spark.Destroy();
        foreach (var (n, (who, _, _)) in all.Index())
        {
            if (who.Alive() == null)
                continue;
            ClimbsBack.Await(who, guest, left[n].Aboard);
            who.Object.SetParent(who.Object.Parent!.Parent);
            ThirdCamera.instance.Alive()?.StandBy(who.Object);
        }
    }

    private void Swell(float share, float after)
    {
        var wide = share < 1 ? share * (Swells * share + Trembles * MathF.Sin(share * TremblePace)) : after < SpringSeconds ? Flat * MathF.Exp(-Springs * after) * MathF.Cos(SpringPace * after) : 0;
        guest.Shape = Matrix4x4.CreateScale(1 + wide, share < 1 ? 1 : 1 - wide, 1 + wide);
    }

    /// <summary>The spark runs along it, and leaves nothing behind.</summary>
    private void Burn(float share)
    {
        cord.Active = spark.Active = share < 1;
        if (share >= 1)
            return;
        var (at, size) = (Vector3.Lerp(lit, guest.Foot, share) + Vector3.UnitY * OverGround, guest.Object.WorldScale.X);
        (cord.Position, spark.Position) = (at, at);
        cord.LookAt(guest.Foot + Vector3.UnitY * OverGround);
        cord.LocalScale = new Vector3(Cord, Cord, Vector3.Distance(at, guest.Foot)) / size;
        spark.Rotation = toPlayer;
        spark.LocalScale = new Vector3(Spark * (1 + 0.3f * MathF.Sin(share * 40)) / size);
    }

    private SceneObject Show(string model) =>
        new SceneObject(model, guest.Object) { Layer = guest.Object.Layer }.LookLike(model);
}
