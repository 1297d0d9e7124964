using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

// The picture goes while the hero goes: with each pace it comes nearer to where all of it is best, and when they stand it stands. For whoever stands still it only moves if something that counts has left it, and no further than to have it back.
public sealed partial class ThirdCamera
{
    /// <summary>So soon it would be there; one sees so much further where the way leads than where it came from, and most with nobody around to fight.</summary>
    private const float FollowSeconds = 0.36f, SeesAhead = 0.1f, SeesAheadAlone = 0.8f;

    /// <summary>With each of their paces it makes up for so much of what it is behind, and never goes further than they do.</summary>
    private const float WithEachPace = 0.7f;

    /// <summary>So gently it sets off and stops, in its own heights a second and second. Who drives turns faster than anybody runs, and who is shot out of a cannon takes it with them.</summary>
    private const float Gently = 3, WithCart = 6, WithShot = 30;

    /// <summary>The hero is in the inner part of the picture, as shares of half of it: to both sides, up and down.</summary>
    private const float InnerAside = 0.62f, InnerAbove = 0.76f, InnerBelow = 0.58f;

    /// <summary>Whoever has stepped away from a guest, into the picture, stands as high in it as he needs the room below them. It goes with them only from so shortly before that edge on: they may stop, and then it has gone too far.</summary>
    private const float RimAbove = 0.93f, RimSeconds = 0.2f;

    /// <summary>A guest's face is led further in than it must be, slowly, so that neither the signs in the corners nor an edge have a part of him.</summary>
    private const float LeadSeconds = 0.7f, LedAside = 0.66f, LedAbove = 0.7f;

    /// <summary>Sea and rocks beside the way fill no more of it than they must: the ground reaches so far to both sides of its middle, in paces, or as far on one as on the other. What is narrower than this, into the picture, is a gap in it.</summary>
    private const float OnGround = 1.5f, SeesGround = 5, Gap = 1.2f;

    /// <param name="up">From how high above the ground one looks, as an angle, and from how far away.</param>
    /// <param name="was">Where one looked before this picture, seen from the hero, and how fast that changed.</param>
    private void Follow(SceneObject player, float up, float far, (Vector3 Room, Vector3 Pace) was)
    {
        var (least, led, best) = Places(player, up, far);
        if (Time.Frame <= cutUntil)
        {
            room = best;
            return;
        }

        var delta = PictureDelta;
        var pace = (least - was.Room) / FollowSeconds + (led - least) / LeadSeconds + Maths.MoveTowards(Vector3.Zero, (best - least) * WithEachPace, 1) * herosPace.Way.Length();
        var most = isShot ? WithShot : (SceneBaseManager.instance.Alive()?.DrivesTo != null ? WithCart : Gently) * Math.Max(1, (least - was.Room).Length() / 2); // who turns back at a gallop is soon below the edge
        roomPace = Maths.MoveTowards(was.Pace, pace, most * 2 * HalfHeight * far * delta);
        room = was.Room + roomPace * delta;
    }

    /// <summary>Where one may look, seen from the hero: the nearest place from which nothing is lost that counts, the one from which a guest's face is free, too, and the one from which all of it is best.</summary>
    private (Vector3 Least, Vector3 Led, Vector3 Best) Places(SceneObject player, float up, float far)
    {
        var (into, (sin, cos), half) = (IntoPicture, MathF.SinCos(up), HalfHeight);
        var (right, across) = (Maths.RightOf(into), (float)Input.ScreenWidth / Input.ScreenHeight);
        var (at, hero, tall) = (Across(room), FootOf(player) - player.Position + herosPace.Way * FollowSeconds, HeightOf(player) + BarHeight);
        var isStill = GameLibrary.bossBlood.Alive()?.Boss.Alive()?.GetComponent<Boss_AI>().Alive()?.Turn is { IsWatching: true }; // who mustn't move sees nothing slide
        var isDodging = isStill || player.GetComponent<CharacterState>().Alive() is { } own && EffectBossWarn.IsMarkedFor(own, player.Position);

        // The hero has room first, and each of the others what is left of it.
        var inner = Sees(hero, 0, tall, InnerAside, InnerAbove, InnerBelow);
        var (low, high) = inner;
        if (SeenGuest != null)
            low.Y = Math.Min(low.Y, UpToRim());
        var (counts, least) = (SeenGuest == null || isCharged ? Part.Deed : Part.Head, Vector2.Clamp(at, low, high));
        var (first, last) = (low, high); // the same with a guest's face further in
        if (SeenGuest == null && !isLanding)
        {
            hero += herosPace.Way * (cast.Exists(static one => one.Part >= Part.Deed) ? SeesAhead : SeesAheadAlone);
            Join(Sees(hero - into * (RoomDeep + herosPace.Way.Length() * ToTurn), RoomAside, 0, FreeAside, FreeAbove, FreeBelow));
            Join(Sees(hero + into * RoomAhead, RoomAside, tall, FreeAside, FreeAbove, FreeBelow));
        }

        var isInner = SeenGuest == null;
        foreach (var (part, _, foot, aside, height) in cast)
        {
            if (part > counts)
                KeepInner();
            var room = Sees(foot, aside, height, FreeAside, FreeAbove, part == Part.Head ? InnerBelow : FreeBelow);
            if (part != Part.Others || Vector2.Max(low, room.Low) is var both && both == Vector2.Min(both, Vector2.Min(high, room.High)))
                Join(room);
            if (part <= counts)
                least = Vector2.Clamp(at, low, high);
            if (part <= Part.Head && (part == Part.Head ? Sees(foot, aside, height, LedAside, LedAbove, InnerBelow) : room) is var further)
                (first, last) = (Vector2.Clamp(further.Low, first, last), Vector2.Clamp(further.High, first, last));
        }

        KeepInner();
        if (SeenGuest == null)
            Join(OnTheGround());
        if (isDodging && Time.Frame > cutUntil)
            return (Place(least), Place(least), Place(least));
        return (Place(least), Place(SeenGuest == null || isCharged ? least : Vector2.Clamp(least, first, last)), Place((low + high) / 2));

        Vector2 Across(Vector3 way) => new(Vector3.Dot(way, right), Vector3.Dot(way, into));

        Vector3 Place(Vector2 at) => right * at.X + into * at.Y;

        void Join((Vector2 Low, Vector2 High) room) => (low, high) = (Vector2.Clamp(room.Low, low, high), Vector2.Clamp(room.High, low, high));

        // Once all that counts has its room the hero's inner part of the picture has what is left.
        void KeepInner()
        {
            if (isInner)
                return;
            isInner = true;
            Join(inner);
            least = Vector2.Clamp(at, low, high);
        }

        float UpToRim()
        {
            var edge = Sees(FootOf(player) - player.Position, 0, tall, InnerAside, RimAbove, InnerBelow).Low.Y;
            return at.Y + FollowSeconds * (Math.Max(0, Across(herosPace.Way).Y) - (at.Y - edge) / RimSeconds);
        }

        (Vector2 Low, Vector2 High) OnTheGround()
        {
            var (one, other) = (0f, 0f);
            for (var on = -Gap; on <= Gap; on += Gap)
            {
                var from = player.Position + into * MathF.CopySign(Navigation.Reaches(player.Position, into * on), on);
                one = Math.Max(one, Navigation.Reaches(from, -right * SeesGround));
                other = Math.Max(other, Navigation.Reaches(from, right * SeesGround));
            }

            (one, other) = (OnGround - one, other - OnGround);
            if (one > other)
                one = other = (one + other) / 2;
            return (low with { X = one }, high with { X = other });
        }

        // At which places one may look to see them whole: as far to the left and near as possible, and as far to the right and into the picture. Who is larger than the picture is in its middle.
        (Vector2 Low, Vector2 High) Sees(Vector3 foot, float aside, float height, float wide, float above, float below)
        {
            var here = Across(foot);
            (wide, above, below) = (half * wide * across, half * above, half * below);
            var (head, feet) = (foot.Y + height - _heightOfSet, foot.Y - _heightOfSet);
            var (near, deep) = (here.Y + (head * (cos + above * sin) - above * far) / (sin - above * cos), here.Y + (feet * (cos - below * sin) + below * far) / (sin + below * cos));
            if (near > deep)
                near = deep = (near + deep) / 2;
            var reach = Math.Max(0, wide * (far - head * sin + (here.Y - Math.Clamp(at.Y, near, deep)) * cos) - aside);
            return (new(here.X - reach, near), new(here.X + reach, deep));
        }
    }
}
