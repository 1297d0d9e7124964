using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

// Each line has a picture of its own: the face of who speaks, large, with nothing before it and nobody around it but whom they mean, whole and at the edge.
public sealed partial class ThirdCamera
{
    /// <summary>A face takes this share of the picture's height: more if the line is quiet, less where there is room beside it for whom they talk to, who listens.</summary>
    private const float FacesHeight = 0.4f, QuietHeight = 0.5f, SharedHeight = 0.32f, NearestFace = 1.1f;

    /// <summary>Whoever is nearly all face is seen from no further away than a person would be: so much of their height counts, or of their width.</summary>
    private const float MostFace = 0.38f, WidthCounts = 0.62f;

    /// <summary>Their eyes are at this height of the picture, from -1 to 1, and lower only for a hat, which ends below its upper edge. They stand a little aside: there is room before their eyes.</summary>
    private const float EyesUp = 0.3f, LowestEyes = 0.08f, HatsTop = 0.92f, BesideMiddle = 0.16f, SharedAside = 0.34f;

    /// <summary>One looks at them from no higher than this, and from the side of whom they talk to, by so many degrees.</summary>
    private const float StarsAngle = 12, FromPartner = 20;

    /// <summary>Under a brim one sees their eyes from there, over a snout from one of these.</summary>
    private const float UnderBrim = -7;
    private static readonly float[] Heights = [StarsAngle, UnderBrim, 24, 36];

    /// <summary>Who only nods is still seen from the same height.</summary>
    private const float Nods = 12;

    /// <summary>Whatever they look at, their eyes stay so near to the player's, aside and upwards, in degrees.</summary>
    private const float EyesAside = 24, EyesLift = 4;

    /// <summary>The picture follows a face that has moved by this share of it, or bent by so many degrees: nods and breath go on within it.</summary>
    private const float Follows = 0.12f, FollowsBend = 9;

    /// <summary>Slowly it comes nearer by this share.</summary>
    private const float ComesNearer = 0.09f, NearerSeconds = 5, GlideSeconds = 0.9f;

    /// <summary>A talk begins with a look at all of them, so long; but for a guest's last words: one has just seen him fall, and others are still coming.</summary>
    private const float Overview = 1.1f;

    /// <summary>Beside a guest who is so many times as tall one wouldn't see the speaker's face.</summary>
    private const float TallestInPair = 2.3f;

    /// <summary>Somebody does something for a guest who has been calmed: one sees both.</summary>
    private SceneObject[] pair = [];

    /// <summary>Whom a line shows, whom they mean, since when, and how.</summary>
    private ModelRenderer? star, starsPartner;
    private float starSince;
    private bool isQuiet, isShared, isStarSeen;

    /// <summary>From where one sees them at the end of the line, and who isn't in that picture.</summary>
    private (Vector3 Eye, Vector3 Forward, Vector3 Face, float Size) starsPicture;

    /// <summary>By how many degrees one looks from the side.</summary>
    private float pan, panPace;
    private float? starsPan;
    private float starsHeight;

    /// <summary>How far from where it is on somebody who stands upright their face is now, and how far it is bent down, in degrees.</summary>
    private Vector3 faceOff;
    private float faceBent;
    private readonly List<ModelRenderer> turned = [];

    private bool IsPairSeen => pair.Length > 0 && Time.RealSeconds > starSince && Array.TrueForAll(pair, talkers.Contains);

    /// <summary>Another line begins. Whoever goes on stays in the picture that they have: it only comes nearer for what is quiet.</summary>
    /// <param name="isDeed">They give something, or wave.</param>
    internal void Listen(ModelRenderer? speaker, ModelRenderer? partner, bool isFirst, bool isQuiet, bool isDeed)
    {
        var isSame = !isFirst && speaker == star;
        CutsToTalk |= speaker != null && !isSame;
        if (!isSame || isQuiet != this.isQuiet || partner != starsPartner)
        {
            starsPan = null;
            leftOut.Clear();
        }

        (star, starsPartner, this.isQuiet) = (speaker, partner, isQuiet);
        pair = isDeed && speaker != null && partner != null && partner == SceneBaseManager.instance.Alive()?.Risen && HeightOf(partner.Object) < HeightOf(speaker.Object) * TallestInPair
            ? [speaker.Object, partner.Object] : [];
        if (!isSame)
            starSince = Time.RealSeconds + (isFirst && !isPraising && SceneBaseManager.instance.Alive()?.Risen == null ? Overview : 0);
        if (speaker == null)
            thingsBefore.Clear();
    }

    /// <summary>Looks at who speaks.</summary>
    /// <returns>Whether they are to be seen alone now.</returns>
    private bool LookAtStar(SceneObject player)
    {
        var (age, wasSeen) = (Time.RealSeconds - starSince, isStarSeen);
        isStarSeen = false;
        if (pair.Length > 0 || star.Alive() is not { } body || age < 0 || !talkers.Contains(body.Object) || IsLying(body.Object) || body.Model.Alive() is not { } model)
            return false;
        var isNew = !wasSeen || starsPan is null;
        if (isNew)
            isShared = !isQuiet && starsPartner.Alive() != null;
        var picture = FrameStar(body, model, age, isNew);
        if (isNew && isShared && IsLeftOut(starsPartner!.Object))
        {
            isShared = false;
            leftOut.Clear();
            picture = FrameStar(body, model, age, isNew);
        }

        if (picture is not var (seen, far, above))
            return false;
        if (!wasSeen)
            Cut(); // on the way there one would pass others, and see them go
        isStarSeen = true;
        if (isNew)
            LeaveOutThings(body);
        GoAround(starsPan!.Value);
        Go(seen - player.Position - new Vector3(0, _heightOfSet, 0), far - _distanceToPlayer, above, GlideSeconds);
        return true;
    }

    /// <summary>Where one looks, from how far away, and by how many degrees higher than at other times; null where walls are all around.</summary>
    private (Vector3 Seen, float Far, float Above)? FrameStar(ModelRenderer body, Model model, float age, bool isNew)
    {
        var (half, scale) = (HalfHeight, body.Object.LocalScale.Y);
        var (eyes, low, high, snout) = (model.EyeHeight * scale, model.Face.Low * scale, model.Face.High * scale, model.Head.High.Z * scale);
        var hat = MathF.Max(MathF.Max(model.Head.High.Y, model.HeightWith(body.Worn)) * scale, WornUpTo(body));
        var size = MathF.Min(high - low, MostFace * scale * MathF.Max(model.Plain.High.Y, WidthCounts * (model.Plain.High.X - model.Plain.Low.X)));
        var hasBent = FollowFace(body, eyes, isNew ? 0 : size * Follows * 2);
        (eyes, low, high, hat) = (eyes + faceOff.Y, low + faceOff.Y, high + faceOff.Y, hat + faceOff.Y);
        var nearest = MathF.Max(NearestFace, snout + size / (2 * half * (isQuiet && !IsLarge(body.Object) ? QuietHeight : isShared ? SharedHeight : FacesHeight)));
        var far = nearest * (1 + ComesNearer * (1 - Math.Clamp(age / NearerSeconds, 0, 1)));
        var right = Maths.RightOf(IntoPicture);
        var side = starsPartner.Alive() is { } partner ? MathF.Sign(Vector3.Dot(partner.Foot - body.Foot, right)) : 0;
        if (hasBent)
            starsHeight = FreeHeight(body, far);
        if (isNew)
            starsPan = FreeWay(body, eyes, hat, (high - low) / 2, far, side * FromPartner, right * (side * BesideMiddle * half * far));
        if (starsPan is not { } around)
            return null;
        var above = Math.Min(starsHeight - _angle, 0);
        var middle = Math.Clamp(hat - HatsTop * half * far, eyes - EyesUp * half * far, eyes - LowestEyes * half * far);
        middle = MathF.Min(middle, low - WordsTop * half * far);
        var seen = body.Foot + Vector3.UnitY * middle + right * (Vector3.Dot(faceOff, right) + side * (isShared ? SharedAside : BesideMiddle) * half * far);
        var forward = AheadFrom(around, _angle + above);
        starsPicture = (seen - forward * nearest, forward, body.Foot + Vector3.UnitY * eyes, high - low);
        return (seen, far, above);
    }

    /// <returns>Whether one has to look from another height.</returns>
    private bool FollowFace(ModelRenderer body, float eyes, float slack)
    {
        var (at, way) = body.Eyes;
        var off = at - body.Foot - Vector3.UnitY * eyes;
        if (Vector3.Distance(off, faceOff) > slack)
            faceOff = off;
        var bent = -MathF.Asin(Math.Clamp(way.Y, -1, 1)) / Maths.Radians;
        if (slack != 0 && MathF.Abs(bent - faceBent) < FollowsBend)
            return false;
        faceBent = bent;
        return true;
    }

    private void KeepEyesSeen()
    {
        if (star.Alive() is not { Gaze: { } there } body || !talkers.Contains(body.Object))
            return;
        var (way, lens) = (there - body.Eyes.At, (isStarSeen ? starsPicture.Eye : Object.Position) - body.Eyes.At);
        var (here, far) = (Maths.Bearing(lens), (way with { Y = 0 }).Length());
        var aside = Math.Clamp(Maths.DeltaAngle(here, Maths.Bearing(way)), -EyesAside, EyesAside);
        var up = MathF.Min(MathF.Atan2(way.Y, far), MathF.Atan2(lens.Y, (lens with { Y = 0 }).Length()) + EyesLift * Maths.Radians);
        body.Gaze = body.Eyes.At + Maths.Towards(here + aside, far) + Vector3.UnitY * (MathF.Tan(up) * far);
    }

    /// <summary>What a fight has left on somebody's head is what they talk about: it reaches so far above their feet.</summary>
    private float WornUpTo(ModelRenderer body) =>
        Stuck.WornBy(body).Select(thing => thing.Fill(Maths.RightOf(IntoPicture), IntoPicture).High.Y - body.Foot.Y).DefaultIfEmpty().Max();

    private Vector3 AheadFrom(float around, float above)
    {
        var (up, ahead) = MathF.SinCos(above * Maths.Radians);
        return Vector3.Transform(IntoPicture, Maths.Turn(-around, Vector3.UnitY)) * ahead - Vector3.UnitY * up;
    }

    /// <summary>From which side one sees somebody's face with nothing before it: no wall, and not what they hold; and if there is such a side, with no mast or tower right behind their head.
    /// The wanted side comes first; null where walls are all around.</summary>
    private float? FreeWay(ModelRenderer body, float eyes, float hat, float face, float far, float wanted, Vector3 aside)
    {
        float? free = null, open = null;
        var from = body.Foot + Vector3.UnitY * eyes;
        foreach (var side in (ReadOnlySpan<float>)[wanted, 0, -wanted, FromPartner, -FromPartner, 2 * FromPartner, -2 * FromPartner])
        {
            if (Scenery.Current.Reach(from, AheadFrom(side, 0) * -(far + BeforeWalls)) < 1)
                continue;
            free ??= side;
            var eye = from - AheadFrom(side, StarsAngle) * far;
            if (body.HoldsBeforeFace(eye, face))
                continue;
            open ??= side;
            if (!Scenery.Current.IsTowerBehind(eye + aside, body.Foot + Vector3.UnitY * hat, face))
                return side;
        }

        return open ?? free;
    }

    /// <summary>From which height one sees both of somebody's eyes. Who is bent down is looked at from below.</summary>
    private float FreeHeight(ModelRenderer body, float far)
    {
        var (wanted, least) = (Stuck.WornBy(body).Any() ? UnderBrim : Math.Clamp(StarsAngle + Nods - faceBent, UnderBrim, StarsAngle), int.MaxValue);
        var (at, way) = body.Eyes;
        way = Vector3.Normalize(way with { Y = 0 });
        var best = wanted;
        foreach (var height in (ReadOnlySpan<float>)[wanted, .. Heights])
        {
            var (up, ahead) = MathF.SinCos(height * Maths.Radians);
            var hidden = body.HidesOwnEyes(at + (way * ahead + Vector3.UnitY * up) * far);
            if (hidden < least)
                (best, least) = (height, hidden);
        }

        return best;
    }

    private void GoAround(float degrees) => (pan, panPace) = Time.Frame <= cutUntil ? (degrees, 0) : (Maths.SmoothDamp(pan, degrees, ref panPace, GlideSeconds, Time.Delta), panPace);
}
