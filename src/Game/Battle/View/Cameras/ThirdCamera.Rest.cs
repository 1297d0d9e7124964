using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

// The hero stays where one's eye has left them. The picture only moves as far as it must for all who have room to be in it, and first of all the hero with the room around them; it settles around all of them unseen. While the hero is on red ground it only moves for what the moment is about.
public sealed partial class ThirdCamera
{
    /// <summary>So slowly, in seconds, a picture comes back to where all of it is best: nobody stands at its edge for long, and one doesn't see it move.</summary>
    private const float Settles = 2;

    /// <summary>Whoever walks on takes it along: with each pace it makes up for so much of what it is behind. One sees what one walks to, not where one came from.</summary>
    private const float WithEachPace = 0.8f;

    /// <summary>Whoever stands still stays where they are in the picture: for others it goes aside no faster than this, in paces a second. Who flies to and fro leaves it for a moment, and is back. But where a guest's charge will end it is before him, and it hurries after a face that has left it, and to where one is sent.</summary>
    private const float Calm = 1.2f, BeforeCharge = 4;

    /// <summary>Sea and rocks beside the way fill no more of it than they must: the ground reaches so far to both sides of its middle, in paces, or as far on one as on the other. What is narrower than this, into the picture, is a gap in it.</summary>
    private const float OnGround = 1.5f, SeesGround = 5, Gap = 1.2f;

    /// <summary>The place on the ground at which the picture rests.</summary>
    private Vector3? resting;

    /// <summary>How the hero went as the last one was taken.</summary>
    private Vector3 herosWay;

    /// <summary>Where one looks, seen from the hero.</summary>
    /// <param name="up">From how high above the ground, as an angle, and from how far away.</param>
    private Vector3 Rest(SceneObject player, float up, float far)
    {
        var (into, (sin, cos), half) = (IntoPicture, MathF.SinCos(up), HalfHeight);
        var (right, wide) = (Maths.RightOf(into), half * FreeAside * Input.ScreenWidth / Input.ScreenHeight);
        var ahead = SeenGuest == null ? SpringSeconds + SeesAhead : SeesAhead;
        var (hero, slower) = (FootOf(player) - player.Position + herosPace.Way * ahead, Across(herosWay - herosPace.Way) * ahead);
        var isStill = GameLibrary.bossBlood.Alive()?.Boss.Alive()?.GetComponent<Boss_AI>().Alive()?.Turn is { IsWatching: true }; // who mustn't move sees nothing slide
        var isDodging = isStill || player.GetComponent<CharacterState>().Alive() is { } own && EffectBossWarn.IsMarkedFor(own, player.Position);
        var isNew = resting is not { } held || Time.Frame <= cutUntil || (held - player.Position).Length() >= Near;
        var at = isNew ? Across(hero) : Across(resting!.Value - player.Position);

        // The hero has room first, and each of the others what is left of it.
        var (low, high) = Sees(hero, RoomAside * (SeenGuest == null ? 1 : BesideGuest), HeightOf(player) + BarHeight);
        if (SeenGuest == null && !isLanding)
        {
            Join(Sees(hero - into * (RoomDeep + herosPace.Way.Length() * ToTurn), RoomAside, 0));
            Join(Sees(hero + into * RoomAhead, RoomAside, HeightOf(player) + BarHeight));
        }

        var (herosLow, herosHigh) = (low, high);
        foreach (var (part, _, foot, aside, height) in cast)
        {
            var room = Sees(foot, aside, height);
            if (part != Part.Others || !isDodging && Vector2.Max(low, room.Low) is var first && first == Vector2.Min(first, Vector2.Min(high, room.High)))
                Join(room);
        }

        var all = (low, high);
        if (SeenGuest == null && !isDodging)
            Join(OnTheGround());
        var best = (low + high) / 2;
        (low, high) = all;
        if (isNew)
            at = best;
        if (!isDodging)
        {
            var off = best - at;
            at += off * (1 - MathF.Exp(-Time.Delta / Settles));
            if (SeenGuest == null && Across(herosPace.Way) is var way && way.Length() is > 0 and var pace)
                at += way / pace * (Math.Max(0, Vector2.Dot(off, way / pace)) * (1 - MathF.Exp(-Time.Delta * pace * WithEachPace)));

            // Whoever stops or turns back has it come back by as much as it was ahead of them.
            if (Vector2.Dot(slower, Across(herosWay)) > 0 && slower.Length() is > 0 and var less)
                at -= slower / less * Math.Clamp(Vector2.Dot(at - best, slower / less), 0, less);
        }

        var aimed = Vector2.Clamp(at, low, high) - at;
        var most = ((isCharged ? BeforeCharge : Calm) + herosPace.Way.Length()) * Time.Delta;
        at = Vector2.Clamp(at + (aimed.Length() > most ? Vector2.Normalize(aimed) * most : aimed), herosLow, herosHigh);
        var place = right * at.X + into * at.Y;
        (resting, herosWay) = (player.Position + place, herosPace.Way);
        return place;

        Vector2 Across(Vector3 way) => new(Vector3.Dot(way, right), Vector3.Dot(way, into));

        void Join((Vector2 Low, Vector2 High) room) => (low, high) = (Vector2.Clamp(room.Low, low, high), Vector2.Clamp(room.High, low, high));

        (Vector2 Low, Vector2 High) OnTheGround()
        {
            var (one, other) = (0f, 0f);
            for (var on = -Gap; on <= Gap; on += Gap)
            {
                var from = player.Position + into * MathF.CopySign(Navigation.Reaches(player.Position, into * on), on);
                one = Math.Max(one, Navigation.Reaches(from, -right * SeesGround));
                other = Math.Max(other, Navigation.Reaches(from, right * SeesGround));
            }

            var (first, last) = (OnGround - one, other - OnGround);
            if (first > last)
                first = last = (first + last) / 2;
            return (low with { X = first }, high with { X = last });
        }

        // At which places one may look to see them whole: as far to the left and near as possible, and as far to the right and into the picture. Who is larger than the picture is in its middle.
        (Vector2 Low, Vector2 High) Sees(Vector3 foot, float aside, float height)
        {
            var here = Across(foot);
            var (above, below) = (half * FreeAbove, half * FreeBelow);
            var (head, feet) = (foot.Y + height - _heightOfSet, foot.Y - _heightOfSet);
            var (near, deep) = (here.Y + (head * (cos + above * sin) - above * far) / (sin - above * cos), here.Y + (feet * (cos - below * sin) + below * far) / (sin + below * cos));
            if (near > deep)
                near = deep = (near + deep) / 2;
            var reach = Math.Max(0, wide * (far - head * sin + (here.Y - Math.Clamp(at.Y, near, deep)) * cos) - aside);
            return (new(here.X - reach, near), new(here.X + reach, deep));
        }
    }
}
