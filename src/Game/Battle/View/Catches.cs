using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// All that a guest has piled up flies off, and nothing breaks: one sees three faces from near, and how each runs for a piece and catches it on their head; then everybody with theirs,
/// and the last one, which only the hero has seen.
/// </summary>
internal sealed class Catches
{
    /// <summary>It is in the air for so long before the first is caught; so long one sees each face, and so soon it lands there, out of the sky in so long; the last one takes its time.</summary>
    private const float Flies = 0.8f, Face = 0.95f, Lands = 0.5f, Drops = 0.38f, DropsLast = 0.7f;

    /// <summary>With everybody in the picture: when the first lands, how soon the next, how much later the last, and how long one sees it.</summary>
    private const float First = 0.4f, Next = 0.09f, LastLater = 0.65f, SeenSeconds = 1.1f;

    /// <summary>They fly up so far, and come down from so high above a head.</summary>
    private const float Up = 5, From = 1.5f, FromSky = 3;

    /// <summary>How far one runs for it, and how quickly; how large it is, and how far a head is pressed flat by it.</summary>
    private const float Runs = 1.1f, RunSeconds = 0.38f, Size = 1.1f, Flat = 0.22f, Calm = 9, Quiver = 24;

    /// <summary>Somebody is at least and at most so large, for what is best.</summary>
    private const float Tall = 1.3f, Least = 0.8f, Most = 1.2f;

    /// <summary>It has a low foot, which hair and hats give way to.</summary>
    private const float Sinks = 0.08f;

    private const float Spins = 2, Turn = 97, Aside = 0.8f, Above = 0.7f, Chest = 0.3f;

    /// <summary>Whose faces one sees, by the places below.</summary>
    private static readonly int[] Faces = [3, 0, 4];

    /// <summary>Where they stand: away from the hero, and into the picture. Nobody stands before another, nor behind the guest.</summary>
    private static readonly Vector2[] Places = [new(1.7f, -0.9f), new(-2.9f, -0.9f), new(2.2f, 1.3f), new(3.1f, 0), new(-3.9f, 0.4f), new(-2.6f, 1.7f), new(-3.5f, 2.4f), new(3.9f, 1.7f), new(-1.2f, 2)];

    private readonly List<One> all = [];
    private readonly Vector3 way;
    private readonly Quaternion toPlayer;
    private readonly ModelRenderer hero;
    private int shown = -1;

    private Catches(ModelRenderer guest, ModelRenderer hero, IEnumerable<Stuck> pile, Vector3 landing, Vector3 way, Vector3 into)
    {
        (this.hero, this.way, toPlayer) = (hero, way, Maths.Turn(Maths.Bearing(-into), Vector3.UnitY));
        foreach (var (i, piece) in pile.Index())
        {
            var place = Places[i % Places.Length];
            all.Add(new One(piece.GetComponent<ModelRenderer>()!, piece.Catcher!, landing + way * place.X + into * place.Y));
        }

        all.Add(new One(Another(all[^1].Piece, guest), hero, hero.Foot));
        for (var n = 0; n < all.Count; n++)
            all[n].LandsAt = Array.IndexOf(Faces, n) is >= 0 and var face ? Flies + face * Face + Lands : Everybody + First + n * Next + (n == all.Count - 1 ? LastLater : 0);
    }

    /// <returns>Null if he has nothing that somebody would catch.</returns>
    public static Catches? Begin(ModelRenderer guest, ModelRenderer hero, Vector3 landing, Vector3 way, Vector3 into)
    {
        var pile = guest.Object.Children.Select(static one => one.GetComponent<Stuck>()).OfType<Stuck>().Where(static one => one.Catcher != null).ToArray();
        return pile.Length == 0 ? null : new Catches(guest, hero, pile, landing, way, into);
    }

    /// <summary>So long all of it takes, and is to be seen.</summary>
    public float Takes => all[^1].LandsAt + SeenSeconds;

    /// <summary>From then on one sees all of them.</summary>
    private static float Everybody => Flies + Faces.Length * Face;

    /// <summary>What the next picture shows, as it begins.</summary>
    /// <param name="seconds">Since the guest began to fall.</param>
    public IReadOnlyList<Vector3>? Cut(float seconds)
    {
        var now = seconds < Flies ? -1 : Math.Min(Faces.Length, (int)((seconds - Flies) / Face));
        if (now == shown)
            return null;
        shown = now;
        if (now == Faces.Length)
            return [.. all.SelectMany(one => (Vector3[])[one.To, one.To + Vector3.UnitY * (Tall + Above / 2)])];
        var (to, high) = (all[Faces[now]].To, Vector3.UnitY * (all[Faces[now]].High + Above));
        return [to + Vector3.UnitY * Chest - way * Aside, to + Vector3.UnitY * Chest + way * Aside, to + high];
    }

    /// <param name="seconds">The same.</param>
    public void Draw(float seconds)
    {
        foreach (var (n, one) in all.Index())
        {
            if (one.IsCaught)
            {
                Rejoice(one, seconds - one.LandsAt);
                continue;
            }

            if (seconds <= 0 || one.Piece.Alive() == null)
                continue;
            if (one.Left == null)
            {
                (one.Left, one.Small) = (one.Piece.Object.Position, one.Piece.Object.WorldScale.Y);
                one.Piece.GetComponent<Stuck>()!.Destroy();
            }

            var isFace = Faces.Contains(n);
            if (one.Catcher != hero && seconds >= (isFace ? one.LandsAt - Lands : Everybody))
                Come(one, isFace ? seconds - one.LandsAt + Lands : float.MaxValue);
            Fly(one, n, seconds, isFace ? From : FromSky);
            if (seconds >= one.LandsAt)
                Catch(one);
        }
    }

    /// <summary>Up, out of the picture, and down on a head.</summary>
    private void Fly(One one, int n, float seconds, float from)
    {
        var drops = one.Catcher == hero ? DropsLast : Drops;
        var falls = Math.Clamp((seconds - one.LandsAt + drops) / drops, 0, 1);
        var up = Math.Min(1, seconds / Flies);
        var piece = one.Piece.Object;
        piece.Position = falls > 0 ? HeadOf(one) + Vector3.UnitY * (from * (1 - falls * falls)) : one.Left!.Value + Vector3.UnitY * (Up * up * (2 - up)) + Vector3.Transform(Vector3.UnitZ * up, Maths.Turn(n * Turn, Vector3.UnitY));
        piece.Rotation = toPlayer * Maths.Turn(360 * Spins * (falls > 0 ? falls : up), falls > 0 ? Vector3.UnitY : Vector3.UnitX);
        piece.LocalScale = new Vector3(Maths.Lerp(one.Small, Size, up) / piece.Parent!.WorldScale.Y);
    }

    /// <summary>The top of their head as they hold it up, wherever they look by now.</summary>
    private static Vector3 HeadOf(One one)
    {
        if (one.Head is not var (on, at))
        {
            var crown = one.Catcher.Crown;
            if (crown.On > Bone.Head) // whose eyes stand on stalks carries it on their back
                crown = (Bone.Hips, one.Catcher.Foot with { Y = crown.At.Y });
            Matrix4x4.Invert(one.Catcher.DrawnAt(crown.On), out var fromHead);
            one.Head = (on, at) = (crown.On, Vector3.Transform(crown.At - Vector3.UnitY * Sinks, fromHead));
        }

        return Vector3.Transform(at, one.Catcher.DrawnAt(on));
    }

    /// <summary>They come running below it, with their eyes on it.</summary>
    private void Come(One one, float since)
    {
        var body = one.Catcher;
        var share = Math.Min(1, since / RunSeconds);
        body.Object.Active = true;
        body.Object.LocalScale = new Vector3(one.High / body.Model!.Plain.High.Y / body.Object.Parent!.WorldScale.Y);
        body.Object.Rotation = toPlayer;
        body.Object.Position = one.To + way * (Runs * (1 - share) * (Vector3.Dot(one.To - hero.Foot, way) < 0 ? -1 : 1));
        body.Gaze = one.Head == null ? null : one.Piece.Object.Position;
        body.Mien = Mien.Named("amazed");
        body.Staged = body.Model!.Clip(share < 1 ? "run" : "idle") is { } does ? (does, since % does.Length) : null;
    }

    private void Catch(One one)
    {
        one.IsCaught = true;
        HeadOf(one);
        var piece = one.Piece.Object;
        piece.Rotation = toPlayer;
        piece.SetParent(one.Catcher == hero ? piece.Parent!.Parent : one.Catcher.Object, Keep.World); // it goes with the place, not with the hero
        Stuck.On(one.Catcher, one.Head!.Value.On, piece, one.Head.Value.At, isLevel: true);
        FightSounds.Tell("gear-teacup", CharacterManager.playerCS);
        if (one.Catcher != hero)
            return;
        ThirdCamera.instance.Alive()?.LetIntoFall(piece);
        if (!hero.Act("hurray"))
            hero.Act("victory");
    }

    /// <summary>It presses them flat, and they beam.</summary>
    private void Rejoice(One one, float since)
    {
        if (one.Catcher == hero || one.Catcher.Alive() is not { } body)
            return;
        var longer = -Flat * MathF.Exp(-Calm * since) * MathF.Cos(Quiver * since);
        body.Shape = Matrix4x4.CreateScale(1 - longer / 2, 1 + longer, 1 - longer / 2);
        (body.Gaze, body.Mien) = (null, Mien.Named("beaming"));
        body.Staged = (body.Model!.Clip("hurray") ?? body.Model.Clip("victory")) is { } does ? (does, since % does.Length) : null;
    }

    /// <summary>They stay where they are, for whoever talks or cheers there.</summary>
    public void End()
    {
        Draw(Takes);
        foreach (var body in all.Select(static one => one.Catcher).Where(one => one.Alive() != null && one != hero))
        {
            (body.Shape, body.Staged, body.Mien) = (null, null, default);
            body.Object.SetParent(body.Object.Parent!.Parent);
            ThirdCamera.instance.Alive()?.StandBy(body.Object);
            if (!body.Act("hurray"))
                body.Act("victory");
        }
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

    private sealed record One(ModelRenderer Piece, ModelRenderer Catcher, Vector3 To)
    {
        public float High { get; } = Math.Clamp(Tall, Catcher.Model!.Plain.High.Y * Least, Catcher.Model.Plain.High.Y * Most);
        public float LandsAt { get; set; }
        public Vector3? Left { get; set; }
        public (Bone On, Vector3 At)? Head { get; set; }
        public float Small { get; set; }
        public bool IsCaught { get; set; }
    }
}
