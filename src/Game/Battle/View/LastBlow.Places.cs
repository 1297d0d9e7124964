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
    private const float HighestChop = 1.6f;

    /// <summary>In so many moments of their movements one asks what room they take.</summary>
    private const int Moments = 6;

    /// <summary>Whoever strikes comes from so far away.</summary>
    private const float Lunges = 0.8f;

    /// <summary>A blade goes so far beyond his side, or below his crown, or it wouldn't seem to meet him.</summary>
    private const float Deep = 0.3f, Sinks = 0.2f;

    /// <summary>So much of a turn lies: on his side, with his face to the player and his feet to the hero.</summary>
    private const float LiesAt = 0.25f;

    /// <summary>So far he flies from the side, if there is ground.</summary>
    private const float Far = 0.9f;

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

    /// <summary>Where the hero draws back, and where they strike, and from how high above it.</summary>
    private Vector3 start, stand;

    private float leap;

    /// <summary>Where the weapon meets him: so high above the ground, and so far beyond his middle.</summary>
    private float meets, side;

    /// <summary>So much lower than upright he is seen as he lies.</summary>
    private float lowered;

    /// <summary>Where he comes down.</summary>
    private Vector3 landing;

    /// <summary>All that has to be in the picture.</summary>
    private readonly List<Vector3> seen = [];

    /// <summary>So near that the weapon meets him as he is drawn then: at his chest, in a leap if that is high up, or on his head.</summary>
    private void ComeToBlows(ThirdCamera camera, CharacterState hero, CharacterState guest, Vector3 into)
    {
        Face(camera, StruckAside);
        tip = (blow == null ? Vector3.UnitZ : own!.Model!.TipAt(blow.Look ?? blow, hit)) * hero.Object.LocalScale.X;
        var (tall, lift) = (ThirdCamera.HeightOf(guest.Object), LiftOf(fall, Struck));
        var body = Framing.Trunk(his!, fall, Struck).Select(edge => (From: AsStruck(edge.From), To: AsStruck(edge.To))).ToArray();
        var (low, high) = (body.Min(static edge => edge.From.Y), body.Max(static edge => edge.From.Y));
        lowered = lies ? low : 0;
        (low, high) = (low - lowered, high - lowered);
        var aim = shot.IsChop ? high - Sinks : Maths.Lerp(low, high, Chest);
        leap = !isShot && aim - tip.Y > (shot.IsChop ? 0 : Reachable) ? Math.Min(aim - tip.Y, shot.IsChop ? HighestChop : HighestLeap) : 0;
        meets = isShot ? aim : Math.Clamp(tip.Y + leap, low, high - Sinks);
        var (near, far) = (float.MaxValue, float.MinValue);
        foreach (var (from, to) in body)
        {
            if (from.Y - lowered > meets == to.Y - lowered > meets)
                continue;
            var at = Vector3.Dot(Vector3.Lerp(from, to, (meets + lowered - from.Y) / (to.Y - from.Y)), way);
            (near, far) = (Math.Min(near, at), Math.Max(far, at));
        }

        side = near > far ? 0 : Math.Min(near + Deep, (near + far) / 2);
        stand = bodies!.StandForFall(hero, guest, into, Vector3.Dot(Vector3.Transform(Vector3.Transform(tip, Maths.Turn(own!.Turned, Vector3.UnitY)), hero.Object.Rotation), way) + (isShot ? Room : 0) - side, Nearer + NearerTall * Math.Clamp(tall - Tall, 0, 1));
        way = Vector3.Normalize((his!.Foot - stand) with { Y = 0 });
        start = stand - way * (!isShot ? Lunges : Navigation.Surface?.Contains(stand - way * FarOff) != false ? FarOff : OffFloor);
        landing = ground + way * Far is var beyond && (lies || !shot.IsChop) && Navigation.Surface?.Contains(beyond) != false ? beyond : ground;
        Face(camera, StruckAside);
        Frame(camera, hit, Struck, leap);

        Vector3 AsStruck(Vector3 at)
        {
            at = at * (shot.IsChop && !lies ? new Vector3(1 + Pressed / 2, 1 - Pressed, 1 + Pressed / 2) : Vector3.One) + Vector3.UnitY * lift;
            var middle = Vector3.UnitY * (tall / 2);
            return !lies ? at : middle + Vector3.Transform(at - middle, Quaternion.CreateFromAxisAngle(Maths.RightOf(way), LiesAt * MathF.Tau));
        }
    }

    /// <summary>Nobody strikes at him here: they stand as near to each other as they have room, and the picture rests.</summary>
    private void Meet(ThirdCamera camera, CharacterState hero, CharacterState guest, Vector3 into)
    {
        var (does, answers) = shot.Joke!.Value;
        (leap, side, meets) = (0, 0, ThirdCamera.HeightOf(guest.Object) / 4);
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
            salute = new Salute(his, stand, into, Flash);
            Time.Factor *= Math.Min(1, HoldsBreath / (Salute.Lands + Speaks));
        }

        for (var i = 0; i < Moments; i++)
        {
            var share = i / (Moments - 1f);
            seen.AddRange(Framing.Corners(own!, deed, Maths.Lerp(heros.Item1, heros.Item2, share), stand).Select(static corner => corner.At));
            seen.AddRange(Framing.Corners(his, joke, Maths.Lerp(guests.Item1, guests.Item2, share), Vector3.Zero).Select(corner => his.Foot + (shot.IsFlat ? Laid(corner.At) : corner.At)));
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

    /// <summary>Both are seen as large as they have room in these moments of their movements. Of somebody tall one sees what lies above the leap.</summary>
    private void Frame(ThirdCamera camera, float heros, float guests, float up)
    {
        seen.Clear();
        if (!isShot || hasLanded)
            seen.AddRange(Framing.Corners(own!, blow?.Look ?? blow, heros, stand + Vector3.UnitY * up).Select(static corner => corner.At));
        if (!isSwinging) // one sees them draw back
            seen.AddRange(Framing.Corners(own!, blow?.Look ?? blow, drawn, start).Select(static corner => corner.At));
        if (isShot && !isSwinging)
        {
            camera.FrameFall(seen, true, Height); // and nobody else, until it flies
            return;
        }

        var foot = hasLanded ? landing : ground;
        var lowest = stand.Y + (shot.IsChop ? 0 : up * (1 - GroundBelow));
        foreach (var (_, at) in Framing.Corners(his!, fall, guests, foot))
            seen.Add(at with { Y = Math.Max(at.Y, lowest) });
        if (guest!.GetComponent<Boss_AI>() is { Wears: > 0 and var above })
            seen.Add(foot + Vector3.UnitY * (ThirdCamera.HeightOf(guest.Object) + above / 2));
        if (AwaitsCake)
            seen.Add(OverPlate(foot, CakeHigh));
        if (hasLanded) // he has still to fly there
            seen.Add((ground + landing) / 2 + Vector3.UnitY * (ThirdCamera.HeightOf(guest.Object) * (1 + High)));
        if (words != null)
            seen.Add(foot + Vector3.UnitY * (ThirdCamera.HeightOf(guest.Object) + WordsRoom));
        camera.FrameFall(seen, !isSwinging, shot.IsChop ? ChopHeight : Height);
    }

    /// <summary>Whoever lies shows the player all of his front.</summary>
    private float StruckAside => lies ? 0 : GuestAside;

    private void Face(ThirdCamera camera, float guestAside)
    {
        Turn(own!, way, IsRunningUp ? 90 : deed != null ? MeetsAside : Maths.Lerp(HeroAside, MeetsAside, Maths.Smooth(Math.Clamp((age - Swing - Halt) / Falls, 0, 1))), camera);
        Turn(his!, shot.IsFromBehind ? way : -way, guestAside, camera);
    }

    /// <param name="aside">So many degrees beside the player they look, towards the other.</param>
    private static void Turn(ModelRenderer body, Vector3 to, float aside, ThirdCamera camera)
    {
        var player = Maths.Bearing(-camera.IntoPicture);
        body.Turned = MathF.IEEERemainder(player + aside * MathF.Sign(MathF.IEEERemainder(Maths.Bearing(to) - player, 360)) - Maths.Bearing(body.Object.Forward), 360);
    }

    /// <summary>So much higher he is seen in a moment of a movement: nobody sinks into the ground further than he stands in it.</summary>
    private float LiftOf(PoseClip? clip, float time)
    {
        return Math.Max(0, Math.Min(0, Lowest(null, 0)) - Lowest(clip, time));

        float Lowest(PoseClip? clip, float time) => Framing.Corners(his!, clip, time, Vector3.Zero).Min(static corner => corner.At.Y);
    }
}
