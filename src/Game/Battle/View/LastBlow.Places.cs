using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

// Where both stand for it, and how large one sees them.
internal sealed partial class LastBlow
{
    /// <summary>So much nearer to the player the hero stands: more before somebody tall, or they would look small.</summary>
    private const float Nearer = 0.35f, NearerTall = 0.8f, Tall = 1.5f;

    /// <summary>Whose chest, as a share of his height, is higher above the weapon than this is struck in a leap, up to so high. Of the ground below it one sees that share.</summary>
    private const float Chest = 0.58f, Reachable = 0.45f, HighestLeap = 1, GroundBelow = 0.25f;

    /// <summary>Who chops comes down on his head, from higher up.</summary>
    private const float Crown = 0.85f, HighestChop = 1.6f;

    /// <summary>In so many moments of their movements one asks what room they take.</summary>
    private const int Moments = 6;

    /// <summary>What stands out from him within so much of the weapon's height is what it meets.</summary>
    private const float BladesRoom = 0.35f;

    /// <summary>An arrow has to be seen to fly.</summary>
    private const float ArrowsWay = 0.6f;

    /// <summary>A blade goes so far beyond his side, or it wouldn't seem to meet him.</summary>
    private const float Deep = 0.35f;

    /// <summary>Degrees beside the player at which they look, towards each other: the hero, the hero where no blow ends it, the guest, and the guest as he goes down.</summary>
    private const float HeroAside = 66, MeetsAside = 50, GuestAside = 40, FallenAside = 20;

    /// <summary>From so many degrees above them one looks at it; at a blow from above from lower down.</summary>
    private const float Height = 6, ChopHeight = 2, FlatHeight = 32;

    /// <summary>Whoever lies flat has his head a little higher than his feet: so much of a turn, and so much of his height further down.</summary>
    private const float LiesBack = 0.22f, Lower = 0.4f;

    /// <summary>What he says stands over his head, not before his face.</summary>
    private const float WordsRoom = 0.45f;

    /// <summary>From the hero to him.</summary>
    private Vector3 way;

    /// <summary>Where the guest stands.</summary>
    private Vector3 ground;

    /// <summary>Of the hero's weapon as it lands, from their feet.</summary>
    private Vector3 tip;

    /// <summary>Where the hero stands, and from how high above it they strike.</summary>
    private Vector3 stand;

    private float leap;

    /// <summary>So high above the ground he is as he is struck.</summary>
    private float low;

    /// <summary>All that has to be in the picture.</summary>
    private readonly List<Vector3> seen = [];

    /// <summary>So near that the weapon meets him where he has room for it: at his chest, in a leap if that is high up, or on his head.</summary>
    private void ComeToBlows(ThirdCamera camera, CharacterState hero, CharacterState guest, Vector3 into)
    {
        Face(camera, GuestAside);
        tip = (blow == null ? Vector3.UnitZ : own!.Model!.TipAt(blow.Look ?? blow, hit)) * hero.Object.LocalScale.X;
        var tall = ThirdCamera.HeightOf(guest.Object);
        low = Math.Max(0, Framing.Corners(his!, fall, Struck, Vector3.Zero).Min(static corner => corner.At.Y)); // of whoever flies
        leap = low + tall * (shot.IsChop ? Crown : Chest) - tip.Y is var above && above > Reachable ? Math.Min(above, shot.IsChop ? HighestChop : HighestLeap) : 0;
        var side = 0f;
        foreach (var (bone, at) in Framing.Corners(his!, fall, Struck, Vector3.Zero))
        {
            if (bone is not (Bone.HandR or Bone.HandL) && Math.Abs(at.Y - tip.Y - leap) < BladesRoom)
                side = Math.Max(side, -Vector3.Dot(at, way));
        }

        side = Math.Min(side, his!.Model!.Girth * guest.Object.LocalScale.X); // arms and wings are no place to strike him
        stand = bodies!.StandForFall(hero, guest, into, side + tip.Z * MathF.Sin(HeroAside * Maths.Radians) + (IsShot ? ArrowsWay : shot.IsChop ? 0 : -Deep), Nearer + NearerTall * Math.Clamp(tall - Tall, 0, 1));
        way = Vector3.Normalize((his!.Foot - stand) with { Y = 0 });
        Face(camera, GuestAside);
        Frame(camera, hit, Struck, leap);
    }

    /// <summary>Nobody strikes at him here: they stand as near to each other as they have room, and the picture rests.</summary>
    private void Meet(ThirdCamera camera, CharacterState hero, CharacterState guest, Vector3 into)
    {
        var (does, answers) = shot.Joke!.Value;
        leap = 0;
        Face(camera, FallenAside);
        (float, float) heros = (does.Lands, does.Rests), guests = (answers.Lands, answers.Rests);
        var room = Half(own!, deed, heros, way) + Half(his!, joke, guests, -way) + (shot.IsSalute ? Salute.Fuse : 0);
        var tall = ThirdCamera.HeightOf(guest.Object);
        stand = bodies!.StandForFall(hero, guest, into, room, Nearer + NearerTall * Math.Clamp(tall - Tall, 0, 1));
        way = Vector3.Normalize((his!.Foot - stand) with { Y = 0 });
        Face(camera, FallenAside);
        seen.Clear();
        Bring(guest);
        if (shot.IsSalute)
        {
            salute = new Salute(his, stand, into);
            Time.Factor *= Math.Min(1, HoldsBreath / (Salute.Lands + Speaks));
        }

        for (var i = 0; i < Moments; i++)
        {
            var share = i / (Moments - 1f);
            seen.AddRange(Framing.Corners(own!, deed, Maths.Lerp(heros.Item1, heros.Item2, share), stand).Select(static corner => corner.At));
            seen.AddRange(Framing.Corners(his, joke, Maths.Lerp(guests.Item1, guests.Item2, share), Vector3.Zero).Select(corner => his.Foot + (shot.IsFlat ? Laid(corner.At) : shot.IsHeadlong ? corner.At with { Y = tall - corner.At.Y } : corner.At)));
        }

        if (words != null && salute == null)
            seen.Add(seen.MaxBy(static at => at.Y) + Vector3.UnitY * WordsRoom);
        camera.FrameFall(seen, true, shot.IsFlat ? FlatHeight : Height);

        Vector3 Laid(Vector3 at)
        {
            var middle = Vector3.UnitY * (tall / 2);
            return middle + Vector3.Transform(at - middle, Quaternion.CreateFromAxisAngle(Maths.RightOf(into), LiesBack * MathF.Tau)) - Vector3.UnitY * (Lower * tall);
        }

        static float Half(ModelRenderer body, PoseClip? clip, (float, float) times, Vector3 to) => Math.Max(
            Framing.Corners(body, clip, times.Item1, Vector3.Zero).Max(corner => Vector3.Dot(corner.At, to)), Framing.Corners(body, clip, times.Item2, Vector3.Zero).Max(corner => Vector3.Dot(corner.At, to)));
    }

    /// <summary>What it took to outwit him is there, too.</summary>
    private void Bring(CharacterState guest)
    {
        foreach (var (name, size, at, bone) in shot.Things)
        {
            if (Resources.Load<Model>("models/" + name) is not { } model)
                continue;
            var made = new SceneObject(name, guest.Object) { Layer = guest.Object.Layer, LocalScale = new Vector3(size / guest.Object.WorldScale.X) };
            var looks = made.AddComponent<ModelRenderer>();
            (looks.Model, looks.ComesFirst) = (model, shot.Holds > 0); // whoever stands in it is seen in it
            made.Position = his!.Foot + at;
            if (bone is { } on)
                Stuck.On(his, on, made, at);
            things.Add(made);
            foreach (var side in (ReadOnlySpan<float>)[-size, size])
                seen.Add(made.Position + way * (side * model.Plain.High.X));
            seen.Add(made.Position + Vector3.UnitY * (size * model.Plain.High.Y));
        }
    }

    /// <summary>Whoever is struck on his back is up again.</summary>
    private void StandUp() => his!.Roll(way, 0, ThirdCamera.HeightOf(guest!.Object) / 2, 0);

    /// <summary>Both are seen as large as they have room in these moments of their movements. Of somebody tall one sees what lies above the leap.</summary>
    private void Frame(ThirdCamera camera, float heros, float guests, float up)
    {
        seen.Clear();
        foreach (var (_, at) in Framing.Corners(own!, blow?.Look ?? blow, heros, stand + Vector3.UnitY * up))
            seen.Add(at);
        if (!isSwinging) // one sees them draw back
            seen.AddRange(Framing.Corners(own!, blow?.Look ?? blow, drawn, stand + Vector3.UnitY * (up + Math.Min(0, HeadAt(hit) - HeadAt(drawn)))).Select(static corner => corner.At));
        var lowest = stand.Y + (shot.IsChop ? 0 : up * (1 - GroundBelow));
        foreach (var (_, at) in Framing.Corners(his!, fall, guests, his!.Foot))
            seen.Add(at with { Y = Math.Max(at.Y, lowest) });
        if (guest!.GetComponent<Boss_AI>() is { Wears: > 0 and var above })
            seen.Add(his.Foot + Vector3.UnitY * (ThirdCamera.HeightOf(guest.Object) + above / 2));
        seen.AddRange(spill?.Seen ?? []);
        if (hasLanded) // he has still to go down there
            seen.AddRange(Framing.Corners(his, fall, Struck, his.Foot).Select(static corner => corner.At));
        if (words != null)
            seen.Add(his.Foot + Vector3.UnitY * (ThirdCamera.HeightOf(guest.Object) + WordsRoom));
        camera.FrameFall(seen, !isSwinging, shot.IsChop ? ChopHeight : Height);
    }

    private void Face(ThirdCamera camera, float guestAside)
    {
        Turn(own!, way, deed != null ? MeetsAside : Maths.Lerp(HeroAside, MeetsAside, Maths.Smooth(Math.Clamp((age - Swing - Halt) / Falls, 0, 1))), camera);
        Turn(his!, shot.IsFromBehind ? way : -way, guestAside, camera);
    }

    /// <param name="aside">So many degrees beside the player they look, towards the other.</param>
    private static void Turn(ModelRenderer body, Vector3 to, float aside, ThirdCamera camera)
    {
        var player = Maths.Bearing(-camera.IntoPicture);
        body.Turned = MathF.IEEERemainder(player + aside * MathF.Sign(MathF.IEEERemainder(Maths.Bearing(to) - player, 360)) - Maths.Bearing(body.Object.Forward), 360);
    }

    /// <summary>How high the hero's head is in a moment of their movement, above where they stand.</summary>
    private float HeadAt(float time) => Framing.Corners(own!, blow?.Look ?? blow, time, Vector3.Zero).Max(static corner => corner.Bone == Bone.Head ? corner.At.Y : 0);

    /// <summary>Of his body in a moment of a movement, seen from his feet: nobody sinks into the ground further than he stands in it.</summary>
    private float LowestOf(PoseClip? clip, float time) => Framing.Corners(his!, clip, time, Vector3.Zero).Min(static corner => corner.At.Y);
}
