using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

// The hero stays where one's eye has left them. The picture only moves as far as it must for all who have room to be in it, and first of all the hero with the room around them; it steps back at once, comes nearer again slowly, and settles around all of them unseen. While the hero is on red ground it only moves for what the moment is about.
public sealed partial class ThirdCamera
{
    /// <summary>A picture that is at most this much larger than it needs to be stays as it is; any other comes nearer so fast, as a share of its size a second, once nobody has needed it for so long. It never jumps there: one step back and one slow return is all that one sees of a joke. Only by walking away from the eye nobody makes it larger than this.</summary>
    private const float Roomy = 1.06f, Nears = 0.3f, StaysWide = 0.8f, TooWide = 1.15f;

    /// <summary>Before a guest the eye keeps its height above the ground: the place is as large wherever the hero runs. It stays up there for longer than most of his blows are apart. But so long after one first sees him, far off, one runs up to him, and the picture comes along: nobody fights him from as far away as one saw him come.</summary>
    private const float StaysBeforeGuest = 2.5f, RunsUp = 6;

    /// <summary>There it only steps back once they have less than this share of the room that they should have: until then they are all in the picture, and it stays near to them.</summary>
    private const float Snug = 0.92f;

    /// <summary>So slowly, in seconds, a picture comes back to where all of it is best: nobody stands at its edge for long, and one doesn't see it move.</summary>
    private const float Settles = 2;

    /// <summary>Whoever walks on takes it along: with each pace it makes up for so much of what it is behind. One sees what one walks to, not where one came from.</summary>
    private const float WithEachPace = 0.8f;

    /// <summary>Whoever stands still stays where they are in the picture: for others it goes aside no faster than this, in paces a second. Who flies to and fro leaves it for a moment, and is back. But where a guest's charge will end it is before him.</summary>
    private const float Calm = 1.2f, BeforeCharge = 4;

    /// <summary>The picture that the spring goes to: where one looks, and half of how much one sees there.</summary>
    private (Vector3 Place, float Half)? resting;

    /// <summary>When all of it was last needed, and half of how much one saw around the hero then; when another picture began.</summary>
    private float neededAt, wide, begunAt;

    /// <summary>So many of the corners, the first ones, belong to what the moment is about, and of these the first to the hero.</summary>
    private int musts, herosCorners;

    /// <summary>Where one looks, seen from the hero, and from how far away.</summary>
    /// <param name="best">From where one would look if there had been no picture before this one.</param>
    private (Vector3 Place, float Far) Rest(SceneObject player, Vector3 best, float up)
    {
        var (into, (sin, cos), half) = (IntoPicture, MathF.SinCos(up), HalfHeight);
        var (ahead, top, right) = (into * cos - Vector3.UnitY * sin, Vector3.UnitY * cos + into * sin, Maths.RightOf(into));
        var (hero, eye, guest) = (FootOf(player) - player.Position, best, GameLibrary.bossBlood.Alive()?.Boss.Alive());
        var isStill = guest != null && guest.GetComponent<Boss_AI>().Alive()?.Turn is { IsWatching: true }; // who mustn't move sees nothing slide
        var isDodging = isStill || player.GetComponent<CharacterState>().Alive() is { } own && EffectBossWarn.IsMarkedFor(own, player.Position);
        if (resting is var (last, held) && Time.Frame > cutUntil && (last - player.Position).Length() < Near)
        {
            eye = last - player.Position + Vector3.UnitY * _heightOfSet - ahead * (held / half);
            var (now, least) = (Far(eye), Math.Max(1, Far(best)));
            var far = guest != null ? now : Math.Max(Math.Min(now, Math.Max(wide / half, least * TooWide)), least / 2); // whoever leaps may be beside the eye for a moment
            if (least * Roomy > far)
                neededAt = Time.Seconds;
            var stays = guest != null && Time.Seconds > begunAt + RunsUp ? StaysBeforeGuest : StaysWide;
            var wanted = isStill ? far : Math.Max(guest != null ? least * Snug : least, isDodging || Time.Seconds < neededAt + stays ? far : far * (1 - Nears * Time.Delta));
            eye += ahead * (now - wanted);
        }
        else
            begunAt = Time.Seconds;

        var kept = Far(eye);
        wide = kept * half;

        if (!isDodging)
        {
            var off = Seen(best - eye);
            eye += off * (1 - MathF.Exp(-Time.Delta / Settles));
            if (SeenGuest == null && Seen(herosPace.Way) is var way && way.Length() is > 0 and var pace)
                eye += way / pace * (Math.Max(0, Vector3.Dot(off, way / pace)) * (1 - MathF.Exp(-Time.Delta * pace * WithEachPace)));
        }

        var before = eye;
        Shift(isDodging ? corners[..musts] : corners); // also for who mustn't move: they have to see what they wait for
        var most = ((isCharged ? BeforeCharge : Calm) + herosPace.Way.Length()) * Time.Delta;
        if (Seen(eye - before) is var aside && aside.Length() > most)
            eye = before + Vector3.Normalize(aside) * most;
        Shift(corners[..herosCorners]);
        if (guest != null)
            eye += ahead * (Far(eye) - kept);
        var away = (eye.Y - _heightOfSet) / sin;
        var place = (eye + ahead * away) with { Y = 0 };
        resting = (player.Position + place, away * half);
        return (place, away);

        // Along one's look: to the ground before a guest, else to the hero.
        float Far(Vector3 from) => guest != null ? (from.Y - _heightOfSet) / sin : Vector3.Dot(hero - from, ahead);

        // Across the picture, as one sees it.
        Vector3 Seen(Vector3 way) => way - ahead * Vector3.Dot(way, ahead);

        // No further than it takes to see all of these within so much of what is free.
        void Shift(List<Vector3> seen)
        {
            var (wide, above, below) = (half * FreeAside * Input.ScreenWidth / Input.ScreenHeight, half * FreeAbove, half * FreeBelow);
            var (low, high) = (new Vector2(float.MinValue), new Vector2(float.MaxValue));
            foreach (var corner in seen)
            {
                var way = corner - eye;
                var (at, z) = (new Vector2(Vector3.Dot(way, right), Vector3.Dot(way, top)), Vector3.Dot(way, ahead));
                (low, high) = (Vector2.Max(low, at - new Vector2(wide, above) * z), Vector2.Min(high, at + new Vector2(wide, below) * z));
            }

            eye += right * Within(low.X, high.X) + top * Within(low.Y, high.Y);
        }

        static float Within(float least, float most) => least > most ? (least + most) / 2 : Math.Clamp(0, least, most);
    }
}
