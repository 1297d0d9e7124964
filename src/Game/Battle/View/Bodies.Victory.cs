using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

// Where those are seen who have won, and who hear the last words of a boss: beside each other, and in nobody's arms.
public sealed partial class Bodies
{
    /// <summary>Those who cheer stand so far beside and behind the player's hero; who was further away than this is out of the picture.</summary>
    private const float Beside = 0.95f, Behind = 0.3f, OutOfPicture = 3;

    /// <summary>So much of who lies behind two winners is seen between them, as long as they aren't that many steps apart.</summary>
    private const float Between = 1.5f, WidestGap = 1.9f;

    /// <summary>In steps of the row.</summary>
    private const float LoneBeside = 1.3f;

    /// <summary>Room for winners is sought in such steps, so far away; one looks at them over this much ground, and asks at so many spots.</summary>
    private const float SearchStep = 0.5f, FurthestRoom = 7, BeforeRow = 1.2f;
    private const int Spots = 12;

    /// <summary>Between two who are about to bump hips.</summary>
    private const float Hips = 0.66f;

    /// <summary>Others stand so far from who lies there.</summary>
    private const float Elbow = 0.35f;

    /// <summary>Half as wide as heroes are, and as high.</summary>
    private const float Shoulder = 0.25f, Tall = 0.85f;

    /// <summary>So many paces behind somebody lying there one is hidden, for each pace that they are higher than one's chest.</summary>
    private const float Hidden = 1.1f;

    /// <summary>Friends stand behind who has been calmed, so far around; behind somebody higher than this they would be hidden, and stand nearer to the sides.</summary>
    private const float FirstAngle = 55, FirstBesideHigh = 25, HidesFriends = 1.2f, FurtherBesideHigh = 1.1f;

    /// <summary>Friends look on, and turn no further away from the player than this.</summary>
    private const float FriendsTurned = 20;

    /// <summary>The first and the last of the half circle stand a little nearer to the player, by this share of its depth.</summary>
    private const float Nearer = 0.35f;

    /// <summary>From this share of his width on one sees past him who stands behind him.</summary>
    private const float Peeks = 0.5f;

    /// <summary>Where those are seen who cheer.</summary>
    private readonly Dictionary<SceneObject, Vector3> cheering = [];

    /// <summary>Who is beaten goes on falling for so long after the others have taken their places: until then these look after each other.</summary>
    private const float Settling = 2.5f;

    private Action? settle;
    private float settledAt;

    /// <summary>Whoever has won stands side by side before the player, not in each other's arms.</summary>
    /// <param name="guests">People of the task, who stand at the end of the row.</param>
    /// <returns>Where the hero stands, from there to the middle of the row, and for how many it has room.</returns>
    public (Vector3 Front, Vector3 Middle, float Places) LineUp(CharacterState hero, IEnumerable<CharacterState> others, IEnumerable<SceneObject> guests, Vector3 intoPicture)
    {
        if (hero.GetComponent<ModelRenderer>() is not { } body)
            return (hero.Object.Position, default, 1);
        var side = Maths.RightOf(intoPicture) * Beside;
        (leap, settle) = (0, null); // the picture changes with them
        if (GetComponent<SceneBaseManager>()?.bossCs.Alive() is { isDie: true, Object.ActiveInTree: true } boss)
            NoteFallen(boss.Object);
        var near = others.Where(unit => unit != hero && !unit.Invisible)
            .OrderBy(unit => Vector3.Dot(unit.Object.Position - hero.Object.Position, side)).ToArray();
        if (Risen is { } calmed)
            return Gather(calmed, hero.Object, [.. near.Select(static unit => unit.Object)], [.. guests.Where(static guest => guest != null && guest.GetComponent<CharacterState>() == null)], intoPicture);
        var row = (near.Length + 1) / 2 * Beside;
        var front = InFront(body, intoPicture, row);
        var fallen = FallenBoss(front, 3 * Beside);
        var deep = fallen == null ? Behind : RoomOf(fallen.Object, intoPicture).Deep * 2;
        var shift = ToOpenGround(hero.Object.Position, front, intoPicture, row + Elbow, deep);
        front += shift;
        if (fallen != null && shift != default)
        {
            cheering[fallen.Object] = fallen.Foot + shift;
            fallen.Aside += shift;
        }

        // Whom they have calmed is seen between them, not behind a hat; beside whoever is alone.
        var gap = fallen != null ? Math.Clamp(RoomOf(fallen.Object, intoPicture).Wide * Between, Beside, WidestGap * Beside) : Beside;
        var people = guests.Where(static guest => guest != null && guest.GetComponent<CharacterState>() == null).ToArray();
        var isAlone = near.Length + people.Length == 0;
        var aside = fallen == null ? default : side * (isAlone ? -LoneBeside : -gap / 2 / Beside);
        front += aside;
        cheering[hero.Object] = front;
        var left = near.Length / 2;
        for (var i = 0; i < near.Length; i++)
            cheering[near[i].Object] = At(i < left ? i - left : i - left + 1);
        if (fallen != null)
        {
            var (first, last) = (At(-left), At(near.Length - left));
            Settle(() => StayBehind(fallen, (first + last) / 2, intoPicture, (last - first).Length() / 2));
        }

        var next = near.Length - left;
        foreach (var guest in people)
        {
            guest.GetComponent<NPCMotion>().Alive()?.Stay();
            guest.Position = Ashore(At(++next));
            guest.Rotation = Maths.LookRotation(-intoPicture, Vector3.UnitY);
        }

        return (front, isAlone ? -aside / 2 : side * ((next - 1 + gap / Beside - left) / 2), next + gap / Beside + left);

        // Places of the row, counted from the hero to the right.
        Vector3 At(int place) => front + side * (place <= 0 ? place : place - 1 + gap / Beside) + intoPicture * Behind;
    }

    /// <summary>Two winners stand hip to hip.</summary>
    /// <returns>False when somebody is seen between them.</returns>
    public bool Join(SceneObject left, SceneObject right)
    {
        if (!cheering.TryGetValue(left, out var from) || !cheering.TryGetValue(right, out var to) || from == to
            || Risen is not null || friends.Count > 2 && Vector3.Distance(from, to) > Beside * Between)
            return false;
        var (middle, half) = ((from + to) / 2, Vector3.Normalize(to - from) * (Hips / 2));
        if (friends.Count == 2 && FallenBoss(middle, 3 * Beside) != null)
            middle -= half * (LoneBeside * Beside / half.Length()); // beside whom they have calmed
        (cheering[left], cheering[right]) = (middle - half, middle + half);
        return true;
    }

    /// <summary>For the last words all stand in a half circle around whom they have calmed: the hero at the left, friends behind, where they hide nobody.</summary>
    /// <param name="guests">They have come in, and stand at the other side; without them a friend does.</param>
    public void StandAround(SceneObject boss, SceneObject hero, IReadOnlyList<SceneObject> others, IReadOnlyList<SceneObject> guests, Vector3 intoPicture)
    {
        var right = -Maths.RightOf(intoPicture); // on the side on which they have struck him, and will cheer: nobody changes over from one picture to the next
        leap = 0; // the picture changes with them
        if (cheering.TryGetValue(boss, out var seat) && boss.GetComponent<ModelRenderer>() is { } body)
            body.Aside = seat - boss.Position; // they come to him, wherever the rules have him by now
        var (middle, wide, deep, high) = RoomOf(boss, intoPicture);
        NoteFallen(boss);
        (wide, deep) = (Math.Max(wide, Beside), Math.Max(deep, Beside));
        var (first, further) = high > HidesFriends ? (FirstBesideHigh, FurtherBesideHigh) : (FirstAngle, 0);
        var front = middle - intoPicture * (deep * Nearer);
        Stand(hero, front + right * wide);
        Welcome(front - right * wide);
        for (var i = 0; i < others.Count; i++)
        {
            var (back, side) = MathF.SinCos((first + (180 - 2 * first) * i / Math.Max(others.Count - 1, 1)) * Maths.Radians);
            Stand(others[i], guests.Count == 0 && i > 0 && i == others.Count - 1 ? front - right * wide : middle + right * ((wide + further) * side) + intoPicture * (deep * back));
        }

        Settle(() =>
        {
            foreach (var friend in others.Append(hero).Where(static friend => friend != null))
                Stand(friend, cheering[friend]);
            if (guests.Count > 0 && guests[0] != null)
                Welcome(guests[0].Position);
        });

        void Welcome(Vector3 place)
        {
            place = Ashore(Clear(place));
            foreach (var guest in guests)
            {
                if (guest != null)
                    (guest.Position, guest.Rotation) = (place, TalkPlace.Towards(place, middle));
            }
        }

        void Stand(SceneObject who, Vector3 place)
        {
            place = who == hero ? Clear(place) : Past(Clear(place));
            cheering[who] = place = OffEdge(OnGround(place, hero.Position), Elbow); // nobody talks from beside a deck
            // From the side one would see a friend's spear or bow before their face.
            var ahead = Maths.Bearing(-intoPicture);
            who.Rotation = who == hero ? TalkPlace.Towards(place, middle)
                : Maths.Turn(ahead + Math.Clamp(Maths.DeltaAngle(ahead, Maths.Bearing(middle - place)), -FriendsTurned, FriendsTurned), Vector3.UnitY);
        }

        // Friends stand further out than who is before them, not behind their back.
        Vector3 Past(Vector3 place)
        {
            var outwards = right * MathF.Sign(Vector3.Dot(place - middle, right));
            var before = Vector3.Dot(outwards, right) > 0 ? cheering[hero] : guests.Count > 0 && guests[0] != null ? guests[0].Position : (Vector3?)null;
            if (before is not { } front || Vector3.Dot(place - front, outwards) is var past && past is < -Neighbours or > Neighbours * 2)
                return place;
            if (past < 0 && Vector3.Dot(front - middle, outwards) - Neighbours > (wide - Elbow) * Peeks)
                return place - outwards * (Neighbours + past); // there is room between them and him
            var behind = Vector3.Dot(place - front, intoPicture) - Behind; // further back they would be seen behind that shoulder all the same
            return place + outwards * Math.Max(0, Neighbours - past) - intoPicture * Math.Max(0, behind);
        }

        // The box around a body tells little of its limbs, and of what it holds.
        Vector3 Clear(Vector3 place)
        {
            var way = (place - middle) with { Y = 0 };
            var far = Math.Max(way.Length(), 0.01f);
            way /= far;
            return place + way * Math.Max(0, (boss.GetComponent<ModelRenderer>().Alive()?.Reach(middle, way, Shoulder, Tall, intoPicture * Hidden) ?? 0) + Shoulder - far);
        }
    }

    /// <summary>Whoever has been calmed may float, or lie in a hollow: others stand on the ground beside him.</summary>
    private static Vector3 Ashore(Vector3 place) => Navigation.Surface is { } ground && ground.Contains(place) ? place with { Y = ground.HeightAt(place) } : place;

    /// <summary>Winners stand before them, however narrow they were.</summary>
    private void NoteFallen(SceneObject boss)
    {
        if (boss.GetComponent<ModelRenderer>() is { } body && !large.Contains(body))
            large.Add(body);
    }

    private void Settle(Action how) => (settle, settledAt) = (how, Time.Seconds + Settling);

    /// <summary>Whoever falls forwards is drawn further back: nobody cheers in him.</summary>
    /// <param name="middle">Of the row.</param>
    /// <param name="row">So far to both sides of it winners stand.</param>
    private void StayBehind(ModelRenderer fallen, Vector3 middle, Vector3 intoPicture, float row)
    {
        if (fallen == null)
            return;
        var near = fallen.Reach(middle + intoPicture * FurthestRoom, -intoPicture, row + Shoulder, Tall) - FurthestRoom + Shoulder;
        if (near > 0)
            cheering[fallen.Object] = fallen.Foot + intoPicture * near;
    }

    /// <summary>What somebody covers of the ground as they lie there, from where one looks: the middle, how far from it others stand beside and behind them, and how high they are.</summary>
    internal static (Vector3 Middle, float Wide, float Deep, float High) RoomOf(SceneObject who, Vector3 intoPicture)
    {
        if (who.GetComponent<ModelRenderer>() is not { Model: not null } body)
            return (who.Position, Beside, Beside, 0);
        var right = Maths.RightOf(intoPicture);
        var (low, high) = body.Fill(right, intoPicture);
        var (middle, room) = ((low + high) / 2, (high - low) / 2);
        return ((right * middle.X + intoPicture * middle.Z) with { Y = body.Foot.Y }, room.X + Elbow, room.Z + Elbow, high.Y - body.Foot.Y);
    }

    /// <summary>Where the player's hero cheers: before a cart or a fallen guest, so that nobody of the row stands in it.</summary>
    /// <param name="row">So far to both sides others stand.</param>
    private Vector3 InFront(ModelRenderer hero, Vector3 intoPicture, float row)
    {
        var place = hero.Foot;
        foreach (var body in large)
        {
            if (!IsFallenBoss(body))
                continue;
            var (middle, wide, deep, _) = RoomOf(body.Object, intoPicture);
            if (((place - middle) with { Y = 0 }).Length() < wide + 2 * Beside)
                return middle - intoPicture * Math.Max(deep + Behind, body.Reach(middle, -intoPicture, row + Elbow, Tall) + Elbow);
        }

        foreach (var body in large)
        {
            if (body == null || body == hero || body == Risen)
                continue;
            var (way, room) = (Way(body, place), GirthOf(body) + GirthOf(hero));
            var deep = Vector3.Dot(way, intoPicture);
            var beside = Math.Max(0, (way - intoPicture * deep).Length() - row);
            if (beside * beside + deep * deep < room * room)
                place -= intoPicture * (room + Vector3.Dot(way, intoPicture));
        }

        return place;
    }

    /// <summary>A guest who has been calmed and got up: one of the row.</summary>
    private ModelRenderer? Risen => GetComponent<SceneBaseManager>()?.Risen;

    /// <summary>Somebody who still lies there.</summary>
    private static bool IsFallenBoss(ModelRenderer body) =>
        body != null && body.GetComponent<CharacterState>() is { isDie: true, state: Modestatus.Boss } boss && !SceneBaseManager.HasRisen(boss);

    /// <summary>The boss who lies near a place.</summary>
    private ModelRenderer? FallenBoss(Vector3 place, float near)
    {
        foreach (var body in large)
        {
            if (IsFallenBoss(body) && Way(body, place).Length() < near + GirthOf(body))
                return body;
        }

        return null;
    }

    /// <summary>The shortest way from where winners would stand to where walls leave room for all of them; where there is none, to where most of them have it.</summary>
    /// <param name="from">The hero, who is on this side of all walls.</param>
    /// <param name="row">So far to both sides others stand.</param>
    /// <param name="deep">So far behind them somebody lies.</param>
    private static Vector3 ToOpenGround(Vector3 from, Vector3 front, Vector3 intoPicture, float row, float deep)
    {
        if (Navigation.Surface is not { } ground)
            return default;
        var right = Maths.RightOf(intoPicture);
        var (best, most) = (default(Vector3), Room(front));
        for (var far = SearchStep; far <= FurthestRoom && most < Spots; far += SearchStep)
        {
            for (var turn = 0; turn < 360; turn += 30)
            {
                var shift = Vector3.Transform(right * far, Maths.Turn(turn, Vector3.UnitY));
                if (Room(front + shift) is var free && free > most && !ground.Ray(from, front + shift, Navigation.WalkMask).IsBlocked)
                    (best, most) = (shift, free);
            }
        }

        return best == default ? best : best with { Y = ground.HeightAt(front + best) - front.Y };

        int Room(Vector3 place)
        {
            var free = 0;
            for (var side = -1; side <= 1; side++)
            {
                foreach (var depth in (ReadOnlySpan<float>)[-BeforeRow, 0, deep / 2, deep])
                    free += ground.Contains(place + right * (side * row) + intoPicture * depth) ? 1 : 0;
            }

            return free;
        }
    }
}
