using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

// Who fights is in the picture wherever they stand: a boss with his head, not half under the bar with his name, and nobody under the buttons.
public sealed partial class ThirdCamera
{
    private const float RoomSeconds = 0.4f, Near = 12;

    /// <summary>Whoever has won is seen from lower and nearer.</summary>
    private const float PraiseHeight = 24, PraiseDistance = 2.6f, PraiseSeconds = 0.5f;

    /// <summary>One looks over their heads by so much: above them lies what the stars were for.</summary>
    private const float OverWinners = 0.3f;

    /// <summary>So many have room beside each other; for each more one looks from further away.</summary>
    private const int Row = 3;

    /// <summary>So much further away one looks at winners to whom somebody talks.</summary>
    private const float AtTalk = 0.9f;
    private const float PraiseStep = 0.55f;

    /// <summary>A guest who is taller than this has their head under the stars: one looks from so much further away.</summary>
    private const float TallGuest = 1.2f, MostForTall = 1.6f;

    /// <summary>The last picture: from how far above one looks, and how far from its middle people reach to both sides, up and down, as shares of half of it. They stand rather low: above them lie the stars.</summary>
    private const float PhotoHeight = 13, PhotoSide = 0.93f, PhotoAbove = 0.8f, PhotoBelow = 0.88f, LowInPhoto = 0.65f, PhotoSeconds = 0.6f, LineFades = 0.6f;

    /// <summary>The same where something is told beside or below them.</summary>
    private const float BesideNews = 0.27f, AbovePlate = 0.5f, UnderMissed = 0.2f;

    /// <summary>One comes no nearer to the first of them; a guest's arms may reach out of the picture.</summary>
    private const float NearestInPhoto = 1.6f, ArmsLength = 1.05f, WidestGuest = 2;

    /// <summary>Who lies this far behind the winner may stay in the picture.</summary>
    private const float Behind = 0.6f, BehindGuest = 0.2f, BehindTower = 1.4f, BesideTower = 2.2f, BeforeTower = 1;

    /// <summary>So near to anybody who cheers nothing lies about: they would stand in it.</summary>
    private const float OfThings = 0.7f;

    /// <summary>Those of the running battle; without one the hero stands in the middle.</summary>
    internal static IReadOnlyList<CharacterState>? Foes;

    /// <summary>In town it stays before the walls of houses, so far from them; rather than nearer to the hero than this it looks from above.</summary>
    private const float BeforeWalls = 0.3f, Nearest = 2.6f, Overhead = 72, WallSeconds = 0.2f;

    /// <summary>Whoever strolls over an open map is seen from so much nearer than the rest of their picture asks for: as large as in a fight, with the land before them.</summary>
    private const float Strolls = -1.8f;

    private Vector3 room, roomPace;
    private float back, backPace, steep, steepPace;
    private float praiseDistance;
    private float openedAt = float.NaN;
    private bool isPraising, hasTalked;

    /// <summary>So long after a cut everybody has found their place; winners are then looked at from a little further away, and slowly from nearer.</summary>
    private const int CutFrames = 2;
    private const float PushIn = 0.9f;
    private long cutUntil = -1;

    /// <summary>From the player's hero to the middle of the winners' row.</summary>
    private Vector3 praiseMiddle;

    /// <summary>Where the hero was in the last picture, for the rules.</summary>
    private Vector3 stoodAt;

    private (Vector3 Place, float Distance)? admired, photo;
    private float photoAt;
    private ModelRenderer[] winners = [];

    /// <summary>Where the hero stood and the camera looked when walls were last sought, and how free the way was.</summary>
    private (Vector3 Head, Vector3 Way, float Share) sought;

    /// <summary>Into the picture, if there is one, whichever camera shows it: in a chase that is another.</summary>
    public static Vector3 Into => instance.Alive() is not { } eye ? Vector3.UnitZ
        : eye.Enabled || BattleUtil.Flat(eye.Object.Forward) is var ahead && ahead.Length() < 0.01f ? eye.IntoPicture : Vector3.Normalize(ahead);

    /// <summary>Into the picture, along the ground.</summary>
    public Vector3 IntoPicture => -new Vector3(MathF.Cos(Facing * Maths.Radians), 0, MathF.Sin(Facing * Maths.Radians));

    /// <summary>Goes over to another hero: one sees the way there, unless it is far.</summary>
    public void Turn(SceneObject next)
    {
        if (_MainPlayer != null && _MainPlayer.Position - next.Position is var way && way.Length() < Near)
            (room, stoodAt) = (room + way, next.Position);
        _MainPlayer = next;
    }

    /// <summary>From now on the hero alone counts. Foes who lie between them and the player leave the picture.</summary>
    /// <param name="places">So many have room side by side.</param>
    /// <param name="front">Where the hero cheers.</param>
    /// <param name="middle">From the hero to the middle of their row.</param>
    public void Praise(CharacterState hero, float places, Vector3 front, Vector3 middle)
    {
        Cut();
        ChangeLens(isFight: false);
        (isPraising, praiseMiddle) = (true, middle);
        (fallen, pan, panPace) = (null, 0, 0);
        EndFall();
        photoAt = Time.RealSeconds;
        photo = SceneBaseManager.instance.Alive() is { Risen: not null } ? Group(InGroup(), PhotoSide, PhotoBelow) : null;
        winners = [.. (SceneBaseManager.instance.Alive()?.Winners() ?? [hero]).Select(static one => one.GetComponent<ModelRenderer>()).OfType<ModelRenderer>()];
        talkers.Clear();
        isStarSeen = false;
        foreach (var body in turned)
            body.Alive()?.Turned = 0;
        turned.Clear();
        praiseDistance = PraiseDistance + Math.Max(0, places - Row) * PraiseStep;
        if (SceneBaseManager.instance.Alive()?.Risen is { } guest)
            praiseDistance += Math.Clamp(HeightOf(guest.Object) - TallGuest, 0, MostForTall);
        foreach (var unit in World.FindComponents<CharacterState>())
        {
            var way = FootOf(unit.Object) - front;
            var isInTheWay = unit.state == Modestatus.Tower ? HidesWinners(way) : (unit.groupIndex != hero.groupIndex || BattleUtil.IsCart(unit.Object)) && Vector3.Dot(way, IntoPicture) < (unit.isDie && unit.state == Modestatus.Boss ? BehindGuest : Behind);
            if (!isInTheWay || SceneBaseManager.HasRisen(unit) || BodyOf(unit.Object) is not { } body)
                continue;
            body.Presence = 0; // another picture begins
            leaving.Add(body);
        }

        // These are hidden while somebody talks, and what is hidden can't fade: they are gone with the cut.
        foreach (var thing in World.FindComponents<Plaything>())
        {
            if (Vector3.Dot(thing.Object.Position - front, IntoPicture) < Behind)
                thing.Object.Active = false;
        }

        var people = InGroup();
        foreach (var body in World.FindComponents<ModelRenderer>())
        {
            if (body.IsLoose && (HidesWinners(body.Object.Position - front) || people.Exists(one => BattleUtil.ReachPos(one.Foot, body.Object.Position, one.Half + OfThings))))
            {
                body.Presence = 0;
                thingsBefore.Remove(body.Object); // or it would come back, as all do that a talk has left out
                faint.Remove(body.Object);
            }
        }
    }

    /// <summary>What was guarded, and what stands about, stays to be seen, unless it stands between the winners and the camera.</summary>
    private bool HidesWinners(Vector3 way)
    {
        var (depth, side) = (Vector3.Dot(way, IntoPicture), Vector3.Dot(way, Maths.RightOf(IntoPicture)));
        return depth < BehindTower && depth > -praiseDistance - BeforeTower && Math.Abs(side) < BesideTower;
    }

    /// <summary>The winners, whom they have calmed and who came to help fill the picture, but for what is told on its right.</summary>
    /// <param name="hasPrize">It lies there.</param>
    /// <param name="hasMissed">Below the stars stands what one of them asks for: each is beside it or, if they are small enough, under it.</param>
    /// <param name="hasPlate">All that was won lies below.</param>
    public void Admire(bool hasPrize, bool hasMissed, bool hasPlate)
    {
        foreach (var (n, one) in bystanders.Select(static one => one.Alive()?.GetComponent<ClimbsBack>()).OfType<ClimbsBack>().ToArray().Index())
        {
            bystanders.Remove(one.Object); // part of him from now on
            one.Begin(n);
        }

        var (people, below) = (InGroup(), hasPlate ? AbovePlate : PhotoBelow);
        admired = Group(people, hasPrize || hasMissed ? BesideNews : PhotoSide, below);
        for (var under = 1; !hasPrize && hasMissed && under <= people.Count; under++)
        {
            if (Group(people, BesideNews, below, under) is { } other && other.Distance < admired?.Distance)
                admired = other;
        }
    }

    /// <summary>Everybody in the last picture, from left to right: where they stand, and how much room they take to both sides and upwards.</summary>
    private List<(Vector3 Foot, float Half, float Tall)> InGroup()
    {
        List<(Vector3 Foot, float Half, float Tall)> people = [];
        if (SceneBaseManager.instance.Alive() is not { } scene || scene.GetComponent<Bodies>().Alive() is not { } bodies)
            return people;
        foreach (var one in scene.Winners().Select(static hero => hero.Object).Concat(scene.Helpers).Concat(bystanders.Where(static one => one != null)))
            people.Add((bodies.SeatOf(one), ArmsLength / 2, HeightOf(one)));
        if (scene.Risen is { } calmed && Bodies.RoomOf(calmed.Object, IntoPicture) is var (_, room, ahead, _))
            people.Add((bodies.SeatOf(calmed.Object) - IntoPicture * Math.Clamp(ahead - ArmsLength / 2, 0, ArmsLength), Math.Clamp(room, ArmsLength / 2, WidestGuest), MathF.Max(HeightOf(calmed.Object), WornUpTo(calmed))));
        var right = Maths.RightOf(IntoPicture);
        people.Sort((one, other) => Vector3.Dot(one.Foot, right).CompareTo(Vector3.Dot(other.Foot, right)));
        return people;
    }

    /// <summary>From where one sees all of them, as large as there is room.</summary>
    /// <param name="side">How far to the right they may reach, and how far down, as shares of half the picture.</param>
    /// <param name="under">So many on the right may stand further out, and are lower than what is told there.</param>
    /// <returns>Where one looks, and from how far away.</returns>
    private (Vector3 Place, float Distance)? Group(List<(Vector3 Foot, float Half, float Tall)> people, float side, float below, int under = 0)
    {
        if (people.Count == 0 || _MainPlayer.Alive() is not { } player)
            return null;
        var up = PhotoHeight * Maths.Radians;
        var (right, forward) = (Maths.RightOf(IntoPicture), IntoPicture * MathF.Cos(up) - Vector3.UnitY * MathF.Sin(up));
        var top = Vector3.Cross(forward, right);
        var (wide, high) = (HalfHeight * Input.ScreenWidth / Input.ScreenHeight, HalfHeight);
        // Each edge of the picture is a plane through the eye: these are the nearest ones that leave nobody out.
        var (first, lowest, nearest, deep) = (float.MaxValue, float.MaxValue, float.MaxValue, 0f);
        foreach (var (foot, half, _) in people)
        {
            var at = foot - player.Position;
            var z = Vector3.Dot(at, forward);
            (deep, nearest) = (deep + z / people.Count, Math.Min(nearest, z));
            first = Math.Min(first, Vector3.Dot(at, right) - half + PhotoSide * wide * z);
            lowest = Math.Min(lowest, Vector3.Dot(at, top) + below * high * z);
        }

        // To the right and upwards not all have the same room.
        var edges = people.Select((one, i) =>
        {
            var (at, isUnder) = (one.Foot - player.Position, i >= people.Count - under);
            var (head, reach, above) = (at + Vector3.UnitY * one.Tall, (isUnder ? PhotoSide : side) * wide, (isUnder ? UnderMissed : PhotoAbove) * high);
            return (Side: Vector3.Dot(at, right) + one.Half - reach * Vector3.Dot(at, forward), Reach: reach, Top: Vector3.Dot(head, top) - above * Vector3.Dot(head, forward), Above: above);
        }).ToArray();
        var depth = Math.Min(nearest - NearestInPhoto, edges.Min(edge => Math.Min((first - edge.Side) / (edge.Reach + PhotoSide * wide), (lowest - edge.Top) / (edge.Above + below * high))));
        var aside = (edges.Max(edge => edge.Side + edge.Reach * depth) + first - PhotoSide * wide * depth) / 2;
        var raised = Maths.Lerp(edges.Max(edge => edge.Top + edge.Above * depth), lowest - below * high * depth, LowInPhoto);
        var far = deep - depth;
        return (player.Position + right * aside + top * raised + forward * (depth + far) - new Vector3(0, _heightOfSet, 0), far);
    }

    private void MakeRoom(SceneObject player)
    {
        // Whose leap ends only after the victory is seen in the row all the while: the picture doesn't go along with them.
        var walked = stoodAt == default ? default : player.Position - stoodAt;
        var went = float.IsNaN(openedAt) ? Vector3.Zero : walked; // nobody has come from anywhere yet
        if (isPraising)
            room -= went;
        stoodAt = player.Position;
        var fought = IsOnOpenMap && !IsAmongFoes(SceneBaseManager.instance!) ? null : Foes;
        ChangeLens(fought != null && !isPraising && talkers.Count == 0 && Fallen == null);
        if (isPraising && admired is var (place, distance))
        {
            Go(place - player.Position, distance - _distanceToPlayer, Math.Min(PhotoHeight - _angle, 0), PhotoSeconds);
            return;
        }

        // The last line fades still.
        if (photo is var (front, off) && Time.RealSeconds < photoAt + LineFades)
        {
            Go(front - player.Position, off - _distanceToPlayer, Math.Min(PhotoHeight - _angle, 0), PhotoSeconds);
            return;
        }

        // Somebody talks to the winners: they are seen as in any other talk, and then all stand in their row again.
        if (isPraising && (Company.IsSpeakerSeen || !UIFubenTaskDialogue.IsOpen))
        {
            var hasSpoken = talkers.Count > 0;
            if (LookAtTalkers(player))
                return;
            if (hasSpoken)
                Cut();
        }

        if (isPraising && UIFubenTaskDialogue.IsOpen)
        {
            // Beside them stands the portrait of who speaks, below lie the words.
            var far = praiseDistance + AtTalk;
            var right = Maths.RightOf(IntoPicture);
            Go(praiseMiddle + (player.GetComponent<ModelRenderer>() is { } own ? own.Aside : Vector3.Zero) - (right * TalkCentre.X * 2 + Vector3.UnitY * TalkCentre.Y) * (HalfHeight * far),
                far - _distanceToPlayer, Math.Min(PraiseHeight - _angle, 0), PraiseSeconds);
            return;
        }

        if (isPraising && photo is var (there, apart))
        {
            Go(there - player.Position, apart - _distanceToPlayer, Math.Min(PhotoHeight - _angle, 0), PhotoSeconds);
            return;
        }

        if (isPraising)
        {
            // Before somebody large the hero is drawn aside.
            Go(praiseMiddle + (player.GetComponent<ModelRenderer>() is { } body ? body.Aside : Vector3.Zero) + Vector3.UnitY * OverWinners,
                praiseDistance - _distanceToPlayer, Math.Min(PraiseHeight - _angle, 0), PraiseSeconds);
            return;
        }

        if (LookAtTalkers(player))
        {
            hasTalked = true;
            return;
        }

        if (LookAtFall(player))
            return;

        if (SceneBaseManager.instance == null)
        {
            KeepBeforeWalls(player, walked);
            return;
        }

        if (!IsOnOpenMap)
            WalkAround(player);
        if (float.IsNaN(openedAt))
        {
            openedAt = Time.Seconds;
            if (!hasTalked) // else one is there already, and the picture goes on from the talk
                cutUntil = Time.Frame + CutFrames;
        }

        if (fought != null)
            FrameFight(player, fought, went);
        else
            Go(Vector3.Zero, IsOnOpenMap ? Strolls : 0, 0, RoomSeconds);
    }

    private void KeepBeforeWalls(SceneObject player, Vector3 walked)
    {
        const float besides = 0.9f; // a house right beside the lens fills a third of the picture
        var (head, angle) = (player.Position + new Vector3(0, _heightOfSet * 2, 0), _angle * Maths.Radians);
        var far = _distanceToPlayer * MathF.Cos(angle);
        var (way, aside) = (-IntoPicture * (far + BeforeWalls), Vector3.Cross(IntoPicture, Vector3.UnitY) * besides);
        if (sought.Head != head || sought.Way != way)
        {
            var scenery = Scenery.Current;
            sought = (head, way, MathF.Min(scenery.Reach(head, way), MathF.Min(scenery.Reach(head, way + aside), scenery.Reach(head, way - aside))));
        }

        var share = sought.Share;
        if (share >= 1)
        {
            LookAtHome(walked);
            return;
        }

        var free = MathF.Max(0, way.Length() * share - BeforeWalls);
        var distance = MathF.Max(free / MathF.Cos(angle), MathF.Min(Nearest, _distanceToPlayer));
        var steepest = MathF.Acos(Math.Clamp(free / distance, 0, 1)) / Maths.Radians;
        Go(Vector3.Zero, distance - _distanceToPlayer, MathF.Max(0, MathF.Min(steepest, Overhead) - _angle), WallSeconds);
    }

    /// <summary>The next picture is another one: this one melts into it, and who takes their place there is never seen to slide.</summary>
    internal void Cut()
    {
        cutUntil = Time.Frame + CutFrames;
        Scenery.Current.Melt();
    }

    public bool IsCut => Time.Frame <= cutUntil;

    /// <summary>While the world holds its breath the picture goes on, and finds whom that is about.</summary>
    private static float PictureDelta => Time.Delta > 0 ? MathF.Max(Time.Delta, Time.RealDelta) : 0;

    private void Go(Vector3 goal, float away, float above, float seconds)
    {
        if (Time.Frame <= cutUntil)
        {
            (room, back, steep) = (goal, away + (isPraising ? PushIn : 0), above);
            roomPace = default;
            backPace = steepPace = 0;
            return;
        }

        var delta = PictureDelta;
        if (delta > Time.Delta)
            seconds /= 2;
        room = Maths.SmoothDamp(room, goal, ref roomPace, seconds, delta);
        back = Maths.SmoothDamp(back, away, ref backPace, seconds, delta);
        steep = Maths.SmoothDamp(steep, above, ref steepPace, seconds, delta);
    }
}
