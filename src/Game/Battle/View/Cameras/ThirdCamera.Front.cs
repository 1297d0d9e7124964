using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

// Nothing and nobody stands before who speaks, or around them, but whom they mean. It is decided once for all that somebody says in a row.
public sealed partial class ThirdCamera
{
    /// <summary>Half as wide somebody is, in heights; so high is the top of the words, from -1 to 1.</summary>
    private const float HalfBody = 0.3f, Chin = 0.5f, WordsTop = -0.5f;

    /// <summary>Who is no further away than so many times the speaker only stands about, and isn't in the picture; who is further away is life in the distance.</summary>
    private const float Distance = 2.4f;

    /// <summary>What is nearer than this share of the way to the speaker would fill the picture.</summary>
    private const float BeforeEye = 0.6f;

    /// <summary>Who listens never stands nearer than this share of the way: the larger face is the speaker's.</summary>
    private const float NoNearer = 0.9f;

    /// <summary>Over so many places across and up the picture one tells what fills it; more than this share of them is too much.</summary>
    private const int PlacesAcross = 12, PlacesUp = 6;
    private const float Fills = 0.04f;

    /// <summary>So far away from the middle of a fallen guest his hands may lie.</summary>
    private const float FarthestHand = 5;

    private readonly Dictionary<SceneObject, bool> leftOut = [];

    /// <summary>What was in the way of any line of this talk: in another it may be what somebody sits in.</summary>
    private readonly List<SceneObject> thingsBefore = [];
    private readonly List<ModelRenderer> nearStar = [];

    /// <summary>Who has fallen, and what lies about after a fight, isn't in the picture where it would hide a face, or fill the front of it. Loose things are only there in the distance, as people are who only stand about.</summary>
    private void LeaveOutThings(ModelRenderer body)
    {
        var (eye, forward, face, _) = starsPicture;
        var (right, deep, high) = (Maths.RightOf(forward), Vector3.Dot(face - eye, forward), HalfHeight);
        var (up, wide) = (Vector3.Cross(forward, right), high * Input.ScreenWidth / Input.ScreenHeight);
        var front = new List<Vector3>();
        for (var i = 0; i < PlacesAcross * PlacesUp; i++)
        {
            var (x, y) = ((i % PlacesAcross + 0.5f) / PlacesAcross * 2 - 1, Maths.Lerp(WordsTop, 1, (i / PlacesAcross + 0.5f) / PlacesUp));
            front.Add(eye + (forward + right * (x * wide) + up * (y * high)) * (deep * BeforeEye));
        }

        leftOut[body.Object] = false;
        foreach (var thing in thingsBefore)
            leftOut[thing] = false;
        ModelRenderer.FindNear(eye, deep + FarthestHand, nearStar);
        foreach (var thing in nearStar)
        {
            var isFallen = IsLying(thing.Object);
            if (!thing.IsActiveAndEnabled || thing.Object.IsBelow(body.Object) || thing.GetComponent<CharacterState>() != null && !isFallen || thing.GetComponent<NPCMotion>() != null || thing.GetComponent<Held>() != null || thing.GetComponent<Stuck>() != null)
                continue;
            List<Vector3> places = [.. front], looks = [.. body.Looks];
            thing.Hide(places, eye);
            thing.Hide(looks, eye);
            var isStray = thing.IsLoose && Vector3.Dot(thing.Object.Position - eye, forward) < deep * Distance;
            if (!isFallen && !isStray && looks.Count == body.Looks.Count && front.Count - places.Count <= front.Count * Fills)
                continue;
            leftOut[thing.Object] = true;
            if (!thingsBefore.Contains(thing.Object))
                thingsBefore.Add(thing.Object);
        }
    }

    /// <summary>Who isn't in the picture of who speaks, not even the player's hero.</summary>
    private bool HidesStar(SceneObject unit) => IsPairSeen ? !pair.Contains(unit) : isStarSeen && star.Alive() is { } body && unit != body.Object && IsLeftOut(unit);

    /// <summary>For a whole line: whom the speaker means is there if they are whole, no larger, and beside the speaker's, and nothing of them right before the eye, anybody else only in the distance, and nobody's hat grows out of the speaker's head.</summary>
    private bool IsLeftOut(SceneObject unit)
    {
        if (leftOut.TryGetValue(unit, out var isOut))
            return isOut;
        var (eye, forward, face, size) = starsPicture;
        var (right, height) = (Maths.RightOf(forward), HeightOf(unit));
        var up = Vector3.Cross(forward, right);
        var (foot, head) = (Seen(FootOf(unit)), Seen(FootOf(unit) + Vector3.UnitY * height));
        var (eyes, edge) = (Seen(face), HalfHeight * Input.ScreenWidth / Input.ScreenHeight);
        var touches = foot.Z <= 0 || MathF.Abs(foot.X - eyes.X) < height * HalfBody / foot.Z + size / 2 / eyes.Z && head.Y > eyes.Y - size / 2 / eyes.Z;
        var isWhole = foot.Z > eyes.Z * NoNearer && MathF.Abs(foot.X) + height * HalfBody / foot.Z < edge && Maths.Lerp(foot.Y, head.Y, Chin) > WordsTop * HalfHeight && head.Y < HalfHeight;
        return leftOut[unit] = touches || (starsPartner.Alive() is { } partner && partner.Object == unit ? !isWhole || partner.ComesNearer(eye, forward, eyes.Z * BeforeEye) : foot.Z < eyes.Z * Distance);

        Vector3 Seen(Vector3 place)
        {
            var at = place - eye;
            var deep = Vector3.Dot(at, forward);
            return new Vector3(Vector3.Dot(at, right) / deep, Vector3.Dot(at, up) / deep, deep);
        }
    }
}
