using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// Draws nobody inside somebody large. For the rules a boss is as narrow as anybody, so that whoever strikes him stands in his belly:
/// there they stay, but one sees them at his side. Friends keep a step apart from the player's hero, and from each other; so do foes from the hero.
/// </summary>
[StageOrder(-1)]
public sealed class Bodies : Component
{
    /// <summary>From this radius on one sees when somebody stands in a body.</summary>
    private const float Large = 0.35f;

    /// <summary>So many times wider somebody is whom others make room for.</summary>
    private const float Wider = 1.25f;

    /// <summary>So quickly somebody drawn aside comes after, in a second: a share of the way and a pace, but at most twice as fast as one runs.</summary>
    private const float Haste = 8, Pace = 1, Fastest = 4.5f;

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
    private const float Hips = 0.58f;

    /// <summary>Others stand so far from who lies there.</summary>
    private const float Elbow = 0.35f;

    /// <summary>Half as wide as heroes are, and as high.</summary>
    private const float Shoulder = 0.25f, Tall = 0.85f;

    /// <summary>So many paces behind somebody lying there one is hidden, for each pace that they are higher than one's chest.</summary>
    private const float Hidden = 1.1f;

    /// <summary>Friends stand behind who has been calmed, so far around; behind somebody higher than this they would be hidden, and stand nearer to the sides.</summary>
    private const float FirstAngle = 55, FirstBesideHigh = 42, HidesFriends = 1.2f;

    /// <summary>The first and the last of the half circle stand a little nearer to the player, by this share of its depth.</summary>
    private const float Nearer = 0.35f;

    /// <summary>So far from each other friends are seen at least.</summary>
    private const float Step = 1.05f;

    /// <summary>One looks from above: who stands less than this behind somebody is hidden by them, and steps to the side.</summary>
    private const float Deep = 1.6f;

    /// <summary>So far from the player's hero foes are seen at least, and by so much of their height: a swarm stands around them, not in them.</summary>
    private const float FoesStep = 0.75f, FoesShare = 0.62f;

    /// <summary>Who waits for their turn to strike keeps so much further back, and nobody is drawn further from their place than this because of a crowd.</summary>
    private const float Waits = 0.22f, MostPressed = 0.75f;

    /// <summary>Foes stand beside each other with this share of their bodies' room.</summary>
    private const float Shoulders = 0.95f;

    /// <summary>Everybody in the battle.</summary>
    internal IReadOnlyList<CharacterState> units = [];

    /// <summary>They are in the way until they are gone, also when they have fallen.</summary>
    private readonly List<ModelRenderer> large = [];

    /// <summary>The player's hero, and then those who fight beside them: each makes way for those before.</summary>
    private readonly List<ModelRenderer> friends = [];

    /// <summary>Plain foes on their feet, where they were seen last, and how much room their bodies take.</summary>
    private readonly List<(ModelRenderer Body, Vector3 Foot, float Girth)> crowd = [];

    /// <summary>Heroes whom the player has called for a moment. They don't belong to the battle's units.</summary>
    private readonly List<CharacterState> called = [];

    /// <summary>Those of them who are still here: they cheer with the others, not behind somebody's back.</summary>
    internal IEnumerable<CharacterState> Called => called.Where(static guest => guest != null && guest.Object.ActiveInTree && !guest.isDie);

    /// <summary>Who is further away from their place than this is there at once: after a talk the picture changes anyway.</summary>
    private float leap = OutOfPicture;

    /// <summary>Where those are seen who cheer.</summary>
    private readonly Dictionary<SceneObject, Vector3> cheering = [];

    /// <summary>Who is beaten goes on falling for so long after the others have taken their places: until then these look after each other.</summary>
    private const float Settling = 2.5f;

    private Action? settle;
    private float settledAt;

    /// <summary>Whoever has won stands side by side before the player, not in each other's arms.</summary>
    /// <param name="guests">People of the task, who stand at the end of the row.</param>
    /// <returns>Where the hero stands, and from there to the middle of the row.</returns>
    public (Vector3 Front, Vector3 Middle) LineUp(CharacterState hero, IEnumerable<CharacterState> others, IEnumerable<SceneObject> guests, Vector3 intoPicture)
    {
        if (hero.GetComponent<ModelRenderer>() is not { } body)
            return (hero.Object.Position, default);
        var side = new Vector3(intoPicture.Z, 0, -intoPicture.X) * Beside;
        (leap, settle) = (0, null); // the picture changes with them
        if (GetComponent<SceneBaseManager>()?.bossCs.Alive() is { isDie: true, Object.ActiveInTree: true } boss)
            NoteFallen(boss.Object);
        var near = others.Where(unit => unit != hero && !unit.Invisible)
            .OrderBy(unit => Vector3.Dot(unit.Object.Position - hero.Object.Position, side)).ToArray();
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

        if (fallen != null && near.Length == 1) // whom they have calmed is seen between them
            side *= Math.Clamp(RoomOf(fallen.Object, intoPicture).Wide * Between / Beside, 1, WidestGap);

        // Two stand to both sides of whom they have calmed; who is alone, beside them.
        var aside = fallen != null && near.Length < 2 ? side * (near.Length == 1 ? -0.5f : -LoneBeside) : default;
        front += aside;
        cheering[hero.Object] = front;
        for (var i = 0; i < near.Length; i++)
        {
            var place = i - near.Length / 2;
            cheering[near[i].Object] = front + side * (place < 0 ? place : place + 1) + intoPicture * Behind;
        }

        if (fallen != null)
            Settle(() => StayBehind(fallen, front, intoPicture, row));
        var next = near.Length - near.Length / 2;
        foreach (var guest in guests)
        {
            if (guest == null || guest.GetComponent<CharacterState>() != null)
                continue;
            guest.GetComponent<NPCMotion>().Alive()?.Stay();
            guest.Position = front + side * ++next + intoPicture * Behind;
            guest.Rotation = Maths.LookRotation(-intoPicture, Vector3.UnitY);
        }

        return (front, near.Length == 0 && next == 0 ? -aside / 2 : side * ((next - near.Length / 2) / 2f));
    }

    /// <summary>Two winners stand hip to hip.</summary>
    public void Join(SceneObject left, SceneObject right)
    {
        if (!cheering.TryGetValue(left, out var from) || !cheering.TryGetValue(right, out var to) || from == to)
            return;
        var (middle, half) = ((from + to) / 2, Vector3.Normalize(to - from) * (Hips / 2));
        if (friends.Count == 2 && FallenBoss(middle, 3 * Beside) != null)
            middle -= half * (LoneBeside * Beside / half.Length()); // beside whom they have calmed
        (cheering[left], cheering[right]) = (middle - half, middle + half);
    }

    /// <summary>For the last words all stand in a half circle around whom they have calmed: the hero at one side, friends behind, where they hide nobody.</summary>
    /// <returns>The place at the other side, and the middle.</returns>
    public (Vector3 Free, Vector3 Middle) StandAround(SceneObject boss, SceneObject hero, IReadOnlyList<SceneObject> others, Vector3 intoPicture)
    {
        var right = new Vector3(intoPicture.Z, 0, -intoPicture.X);
        leap = 0; // the picture changes with them
        var (middle, wide, deep, high) = RoomOf(boss, intoPicture);
        NoteFallen(boss);
        (wide, deep) = (Math.Max(wide, Beside), Math.Max(deep, Beside));
        var first = high > HidesFriends ? FirstBesideHigh : FirstAngle;
        var front = middle - intoPicture * (deep * Nearer);
        Stand(hero, front + right * wide);
        for (var i = 0; i < others.Count; i++)
        {
            var (back, side) = MathF.SinCos((first + (180 - 2 * first) * i / Math.Max(others.Count - 1, 1)) * Maths.Radians);
            Stand(others[i], middle + right * (wide * side) + intoPicture * (deep * back));
        }

        Settle(() =>
        {
            foreach (var friend in others.Append(hero).Where(static friend => friend != null))
                Stand(friend, cheering[friend]);
        });
        return (Clear(front - right * wide), middle);

        void Stand(SceneObject who, Vector3 place)
        {
            cheering[who] = place = Clear(place);
            who.Rotation = TalkPlace.Towards(place, middle);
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

    /// <summary>Winners stand before them, however narrow they were.</summary>
    private void NoteFallen(SceneObject boss)
    {
        if (boss.GetComponent<ModelRenderer>() is { } body && !large.Contains(body))
            large.Add(body);
    }

    private void Settle(Action how) => (settle, settledAt) = (how, Time.Seconds + Settling);

    /// <summary>Whoever falls forwards is drawn further back: nobody cheers in him.</summary>
    private void StayBehind(ModelRenderer fallen, Vector3 front, Vector3 intoPicture, float row)
    {
        if (fallen == null)
            return;
        var near = fallen.Reach(front + intoPicture * FurthestRoom, -intoPicture, row + Shoulder, Tall) - FurthestRoom + Shoulder;
        if (near > 0)
            cheering[fallen.Object] = fallen.Foot + intoPicture * near;
    }

    /// <summary>What somebody covers of the ground as they lie there, from where one looks: the middle, how far from it others stand beside and behind them, and how high they are.</summary>
    internal static (Vector3 Middle, float Wide, float Deep, float High) RoomOf(SceneObject who, Vector3 intoPicture)
    {
        if (who.GetComponent<ModelRenderer>() is not { Model: not null } body)
            return (who.Position, Beside, Beside, 0);
        var right = new Vector3(intoPicture.Z, 0, -intoPicture.X);
        var (low, high) = body.Fill(right, intoPicture);
        var (middle, room) = ((low + high) / 2, (high - low) / 2);
        return ((right * middle.X + intoPicture * middle.Z) with { Y = body.Foot.Y }, room.X + Elbow, room.Z + Elbow, high.Y - body.Foot.Y);
    }

    protected override void OnLateFrame()
    {
        large.RemoveAll(static body => body == null || !body.Object.ActiveInTree);
        if (Time.Seconds > settledAt)
            settle = null;
        settle?.Invoke();
        for (var i = 0; i < units.Count; i++)
        {
            if (IsFree(units[i]) && units[i].GetComponent<ModelRenderer>() is { } body && GirthOf(body) >= Large && !large.Contains(body))
                large.Add(body);
        }

        FindFriends();
        FindCrowd();
        for (var i = 0; i < units.Count; i++)
        {
            if (!IsFree(units[i]))
                continue;
            Place(units[i].Object);
            if (units[i].pet.Alive() is { } pet)
                Place(pet);
        }

        foreach (var guest in called)
            Place(guest.Object);
    }

    private void FindFriends()
    {
        friends.Clear();
        if (CharacterManager.playerCS.Alive() is not { isDie: false } hero || hero.GetComponent<ModelRenderer>() is not { } own)
            return;
        friends.Add(own);
        for (var i = 0; i < units.Count; i++)
        {
            if (units[i] != null && units[i] != hero && units[i].groupIndex == hero.groupIndex && units[i] is { isDie: false, Invisible: false, CharData: HeroData }
                && units[i].GetComponent<ModelRenderer>() is { } body)
                friends.Add(body);
        }

        called.RemoveAll(static guest => guest == null || !guest.Object.ActiveInTree);
        var latest = hero.Summon.Alive() is { Object.ActiveInTree: true } guest && !called.Contains(guest) ? guest : null;
        if (latest != null)
            called.Add(latest);
        foreach (var other in called)
        {
            if (other.GetComponent<ModelRenderer>() is not { } body)
                continue;
            friends.Add(body);
            if (other == latest)
                body.Aside = Outside(body, Apart(body, other.Object.Position)) - other.Object.Position; // they land there
        }
    }

    private void FindCrowd()
    {
        crowd.Clear();
        for (var i = 0; friends.Count > 0 && i < units.Count; i++)
        {
            if (units[i] is { isDie: false, Invisible: false, state: Modestatus.Monster } foe && foe.groupIndex != CharacterManager.playerCS.Alive()?.groupIndex
                && foe.GetComponent<ModelRenderer>() is { } body)
                crowd.Add((body, body.Foot, GirthOf(body)));
        }
    }

    /// <summary>Towers stand where they stand, and heroes before them.</summary>
    private static bool IsFree(CharacterState unit) => unit != null && unit.state != Modestatus.Tower;

    private static float GirthOf(ModelRenderer body) => (body.Model.Alive()?.Girth ?? 0) * body.Object.LocalScale.X;

    /// <summary>How far from a body's middle a unit is seen at least.</summary>
    private static float Room(ModelRenderer body, ModelRenderer unit) =>
        GirthOf(body) is var its && GirthOf(unit) is var own && its > own * Wider ? its + own : 0;

    /// <summary>How far from somebody's middle another stands clear of their body.</summary>
    internal static float RoomBetween(CharacterState body, CharacterState unit) =>
        body.GetComponent<ModelRenderer>() is { } large && unit.GetComponent<ModelRenderer>() is { } own ? GirthOf(large) + GirthOf(own) : 0;

    private static Vector3 Way(ModelRenderer body, Vector3 place) => (place - body.Foot) with { Y = 0 };

    private void Place(SceneObject who)
    {
        if (who.GetComponent<ModelRenderer>() is not { } unit)
            return;
        var seen = unit.Foot;
        var way = (cheering.TryGetValue(who, out var place) ? place : Outside(unit, OnGround(Apart(unit, OffHero(unit, who)), who.Position))) - seen;
        var far = way.Length();
        if (far > leap && cheering.ContainsKey(who))
            seen += way;
        else if (far > 0)
            seen += Around(unit, way / far) * Math.Min(far, Math.Min(far * Haste + Pace, Fastest) * Time.Delta);
        var aside = (cheering.ContainsKey(who) ? seen : Outside(unit, seen)) - who.Position;
        if (aside == unit.Aside)
            return;
        unit.Aside = aside;
        foreach (var child in who.Children)
        {
            if (child.GetComponent<ModelRenderer>() is { } carried) // the arrow at the player's feet
                carried.Aside = aside;
        }
    }

    /// <summary>Where the player's hero cheers: before a cart or a fallen guest, so that nobody of the row stands in it.</summary>
    /// <param name="row">So far to both sides others stand.</param>
    private Vector3 InFront(ModelRenderer hero, Vector3 intoPicture, float row)
    {
        var place = hero.Foot;
        foreach (var body in large)
        {
            if (body == null || body.GetComponent<CharacterState>() is not { isDie: true, state: Modestatus.Boss })
                continue;
            var (middle, wide, deep, _) = RoomOf(body.Object, intoPicture);
            if (((place - middle) with { Y = 0 }).Length() < wide + 2 * Beside)
                return middle - intoPicture * Math.Max(deep + Behind, body.Reach(middle, -intoPicture, row + Elbow, Tall) + Elbow);
        }

        foreach (var body in large)
        {
            if (body == null || body == hero)
                continue;
            var (way, room) = (Way(body, place), GirthOf(body) + GirthOf(hero));
            var deep = Vector3.Dot(way, intoPicture);
            var beside = Math.Max(0, (way - intoPicture * deep).Length() - row);
            if (beside * beside + deep * deep < room * room)
                place -= intoPicture * (room + Vector3.Dot(way, intoPicture));
        }

        return place;
    }

    /// <summary>The boss who lies near a place.</summary>
    private ModelRenderer? FallenBoss(Vector3 place, float near)
    {
        foreach (var body in large)
        {
            if (body != null && body.GetComponent<CharacterState>() is { isDie: true, state: Modestatus.Boss } && Way(body, place).Length() < near + GirthOf(body))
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
        var right = new Vector3(intoPicture.Z, 0, -intoPicture.X);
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

    /// <summary>The nearest place that nobody large covers. Who stands in the very middle steps back.</summary>
    private Vector3 Outside(ModelRenderer unit, Vector3 place)
    {
        foreach (var body in large)
        {
            var (way, room) = (Way(body, place), Room(body, unit));
            var far = way.Length();
            if (far < room)
                place += far > 0.01f ? way * (room / far - 1) : -unit.Object.Forward * room;
        }

        return place;
    }

    /// <summary>
    /// Foes stand around heroes and beside each other, as one sees them: who strikes leans in. Who has fallen there lies where they fell, and for a boss the hero
    /// makes way.
    /// </summary>
    private Vector3 OffHero(ModelRenderer unit, SceneObject who)
    {
        if (friends.Count == 0 || friends.Contains(unit) || who.GetComponent<CharacterState>() is not { } foe || foe.groupIndex == CharacterManager.playerCS.Alive()?.groupIndex
            || foe.state == Modestatus.Boss)
            return who.Position;
        if (foe.isDie)
            return unit.Foot;
        var step = Math.Max(FoesStep, ThirdCamera.HeightOf(who) * FoesShare);
        var isStriking = foe.mCurSkillStatus is >= SkillStatus.attack1 and <= SkillStatus.skill4;
        var place = who.Position;
        for (var i = friends.Count - 1; i >= 0; i--) // the player's own hero has the last word
            place = Clear(place, friends[i].Foot, isStriking ? step : step + Waits, -who.Forward);
        var turn = 0;
        while (turn < crowd.Count && !ReferenceEquals(crowd[turn].Body, unit))
            turn++;
        if (turn == crowd.Count)
            return place;
        var (pressed, own, side) = (place, crowd[turn].Girth, who.Right);
        for (var i = 0; i < crowd.Count; i++)
        {
            if (i != turn)
                pressed = Clear(pressed, crowd[i].Foot, (own + crowd[i].Girth) * Shoulders, turn < i ? side : -side);
        }

        var aside = pressed - place;
        return aside.Length() is var far && far > MostPressed ? place + aside * (MostPressed / far) : pressed;
    }

    /// <summary>The nearest place so far from where somebody is seen.</summary>
    /// <param name="otherwise">The way of whoever stands in their very middle.</param>
    private static Vector3 Clear(Vector3 place, Vector3 of, float room, Vector3 otherwise)
    {
        var way = (place - of) with { Y = 0 };
        var far = way.Length();
        return far >= room ? place : place + (far > 0.01f ? way * (room / far - 1) : otherwise * room);
    }

    /// <summary>The nearest place beside friends, as one sees them; large bodies have the last word.</summary>
    private Vector3 Apart(ModelRenderer unit, Vector3 place)
    {
        if (!friends.Contains(unit))
            return place;
        var into = ThirdCamera.instance.Alive()?.IntoPicture ?? Vector3.UnitZ;
        var right = new Vector3(into.Z, 0, -into.X);
        for (var i = 0; i < friends.Count && friends[i] != unit; i++)
        {
            var way = Way(friends[i], place);
            var (side, share) = (Vector3.Dot(way, right), Vector3.Dot(way, into) / Deep);
            var room = Step * MathF.Sqrt(Math.Max(0, 1 - share * share));
            if (Math.Abs(side) >= room)
                continue;
            // Who stands right behind stays on the side where they are seen already.
            var isLeft = Math.Abs(side) > 0.1f ? side < 0 : Vector3.Dot(Way(friends[i], unit.Foot), right) < 0;
            place += right * ((isLeft ? -room : room) - side);
        }

        return place;
    }

    /// <summary>Nobody makes way into a wall.</summary>
    private static Vector3 OnGround(Vector3 place, Vector3 otherwise) =>
        place == otherwise || Navigation.Surface is not { } ground || ground.Contains(place) ? place : otherwise;

    /// <summary>Who has to go to the other side of a body is seen to go around it.</summary>
    private Vector3 Around(ModelRenderer unit, Vector3 way)
    {
        const float touch = 0.01f;
        foreach (var body in large)
        {
            var there = -Way(body, unit.Foot);
            var far = there.Length();
            if (far > Room(body, unit) + touch || Vector3.Dot(way, there) <= 0)
                continue;
            var side = new Vector3(there.Z, 0, -there.X) / far;
            way = Vector3.Dot(way, side) < 0 ? -side : side;
        }

        return way;
    }
}
