using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

// Nobody runs out of the picture, and it never heaves after them: the nearer the hero comes to its edge the more it goes along.
public sealed partial class ThirdCamera
{
    /// <summary>The hero's feet stay within these shares of half of the picture, from its middle: to both sides, up (whoever runs past a guest may go further, and he stays in sight), and down to where buttons lie.</summary>
    private const float AlongAside = 0.75f, AlongAbove = 0.3f, AboveGuestsFace = 0.56f, AlongBelow = 0.7f;

    /// <summary>So gently it sets off and stops, comes and goes, in its own heights a second and second, whatever becomes of those whom it follows; it begins early enough to do with less. Who is shot out of a cannon takes it with them.</summary>
    private const float Gently = 6, Early = 3.5f, WithShot = 30;

    /// <summary>Where one saw the hero in the last picture: who is put elsewhere leaps there.</summary>
    private Vector3 seenAt;

    /// <param name="was">Where one looked before this picture, and how fast that changed.</param>
    private void TakeAlong(SceneObject player, (Vector3 Room, Vector3 Pace) was)
    {
        var here = player.Position + (BodyOf(player)?.Beside ?? Vector3.Zero);
        var went = here - seenAt;
        seenAt = here;
        var delta = PictureDelta;
        if (delta <= 0 || Time.Frame <= cutUntil || went.Length() > Near)
            return;
        var eye = Goal(player);
        var forward = Vector3.Normalize(Watched(player) - eye);
        var (into, right) = (IntoPicture, Maths.RightOf(IntoPicture));
        var (top, foot, gone) = (Vector3.Cross(forward, right), here - eye, went / delta - roomPace);
        var high = HalfHeight * Math.Max(Vector3.Dot(foot, forward), 1);
        var (wide, slant) = (high * Input.ScreenWidth / Input.ScreenHeight, Vector3.Dot(into, top)); // a pace into the picture is so much of one upwards
        var along = right * TooFast(Vector3.Dot(gone, right), Vector3.Dot(foot, right), wide * AlongAside, wide * AlongAside)
            + into * (TooFast(Vector3.Dot(gone, into) * slant, Vector3.Dot(foot, top), high * AlongBelow, high * (SeenGuest == null ? AlongAbove : AboveGuestsFace)) / slant);
        var most = (isShot ? WithShot : Gently) * 2 * high * delta;
        roomPace = Maths.MoveTowards(was.Pace, roomPace + along, most);
        room = was.Room + roomPace * delta;

        // By how much somebody is faster than what can still be stopped before the edge.
        float TooFast(float pace, float at, float low, float up)
        {
            var left = Math.Max(0, pace > 0 ? up - at : at + low);
            return MathF.CopySign(Math.Max(0, MathF.Abs(pace) - MathF.Sqrt(2 * Early * 2 * high * left)), pace);
        }
    }
}
