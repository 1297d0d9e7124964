using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// Draws nobody inside somebody large. For the rules a boss is as narrow as anybody, so that whoever strikes him stands in his belly:
/// there they stay, but one sees them at his side. Friends keep a step apart from the player's hero, and from each other; so do foes from the hero.
/// </summary>
[StageOrder(-1)]
public sealed partial class Bodies : Component
{
    /// <summary>From this radius on one sees when somebody stands in a body.</summary>
    private const float Large = 0.35f;

    /// <summary>So many times wider somebody is whom others make room for.</summary>
    private const float Wider = 1.25f;

    /// <summary>Who strikes leans in, and clothes are wider than who wears them: so much is between two bodies.</summary>
    private const float Air = 0.2f;

    /// <summary>So quickly somebody drawn aside comes after, in a second: a share of the way, but at most twice as fast as one runs. So many seconds they take to get going and to stop, and so little is none.</summary>
    private const float Haste = 8, Fastest = 4.5f, Weight = 0.06f, AtRest = 0.01f;

    /// <summary>So far from each other friends are seen at least, and from the player's hero: a body would have room between them, and half a pace more, so that one never looks for one's own.</summary>
    private const float Step = 1.05f, HerosStep = 1.75f;

    /// <summary>Whoever has no room beside them takes the nearest place that is free. One to which they would have to change over costs more, and so do those between the hero and a guest and at the edge of the picture.</summary>
    private const float Stays = 0.6f, BeforeGuest = 1.5f, BeyondEdge = 2, Touch = 0.01f;

    /// <summary>Who stands less than this behind somebody is hidden by them, and steps to the side: the more, the lower the eye is.</summary>
    private static float Deep => Math.Clamp(Upright * MathF.Sqrt(1 - Steep * Steep) / Steep, LeastDeep, MostDeep);

    private const float Upright = 1.4f, LeastDeep = 1.6f, MostDeep = 4.2f;

    /// <summary>How much one looks down.</summary>
    private static float Steep => ThirdCamera.instance.Alive() is { } eye ? Math.Clamp(-eye.Object.Forward.Y, 0.1f, 1) : 1;

    /// <summary>So far from the player's hero foes are seen at least, and by so much of their height: a swarm stands around them, not in them.</summary>
    private const float FoesStep = 0.75f, FoesShare = 0.62f;

    /// <summary>So much ground before the player's hero no foe's head hides.</summary>
    private const float AtFeet = 0.5f;

    /// <summary>Who waits for their turn to strike keeps so much further back, and nobody is drawn further from their place than this because of a crowd, or than so many times the room of their own body.</summary>
    private const float Waits = 0.22f, MostPressed = 1.4f, PressedByGirth = 4.5f;

    /// <summary>In so many ways around somebody others look for a place.</summary>
    private const int WaysAround = 12;

    /// <summary>Each pace that they would stand in somebody counts as so many of the way, and so does a place without ground.</summary>
    private const float InOthers = 6, OffGround = 4;

    /// <summary>Foes stand beside each other with so many times the room of their bodies.</summary>
    private const float Shoulders = 1.35f;

    /// <summary>Behind each other so many times as much: one looks from above, and who stands there is hidden from the feet up.</summary>
    private const float Deeper = 1.5f;

    /// <summary>From the ground's edge they keep so many times the room of their bodies.</summary>
    private const float Elbows = 1.6f;

    private static readonly Vector3[] Sides = [Vector3.UnitX, -Vector3.UnitX, Vector3.UnitZ, -Vector3.UnitZ];

    /// <summary>Where two teams meet and nobody is steered, all are seen so far from each other, and at most so far from their places.</summary>
    private const float Duellists = 1.15f, MostApart = 1.1f;

    /// <summary>The ground is looked for so far around whoever would be seen beside it.</summary>
    private const float Reach = 10;

    /// <summary>Everybody in the battle.</summary>
    internal IReadOnlyList<CharacterState> units = [];

    /// <summary>They are in the way until they are gone, also when they have fallen.</summary>
    private readonly List<ModelRenderer> large = [];

    /// <summary>The player's hero, and then those who fight beside them: each makes way for those before.</summary>
    private readonly List<ModelRenderer> friends = [];

    /// <summary>Where friends have no room to the side, seen from their place: its middle, and how far it reaches to both sides.</summary>
    private readonly List<(float Side, float Room)> taken = [];

    /// <summary>Plain foes on their feet, where they were seen last, and how much room their bodies take. Where nobody is steered, all who fight.</summary>
    private readonly List<(ModelRenderer Body, Vector3 Foot, float Girth)> crowd = [];

    /// <summary>Heroes whom the player has called for a moment. They don't belong to the battle's units.</summary>
    private readonly List<CharacterState> called = [];

    /// <summary>Those of them who are still here: they cheer with the others, not behind somebody's back.</summary>
    internal IEnumerable<CharacterState> Called => called.Where(static guest => guest != null && guest.Object.ActiveInTree && !guest.isDie);

    /// <summary>How fast each is coming after.</summary>
    private readonly Dictionary<ModelRenderer, Vector3> drifts = [];

    /// <summary>Who is further away from their place than this is there at once: after a talk the picture changes anyway.</summary>
    private float leap = OutOfPicture;

    protected override void OnLateFrame()
    {
        EndFlight();
        large.RemoveAll(static body => body == null || !body.Object.ActiveInTree || body.GetComponent<CharacterState>() is { Invisible: true }); // who hides under somebody's feet pushes nobody aside
        if (Time.Seconds > settledAt)
            settle = null;
        settle?.Invoke();
        for (var i = 0; i < units.Count; i++)
        {
            if (IsFree(units[i]) && !units[i].Invisible && units[i].GetComponent<ModelRenderer>() is { } body && (GirthOf(body) >= Large || IsGuest(body) || BattleUtil.IsCart(body.Object)) && !large.Contains(body))
                large.Add(body);
        }

        FindFriends();
        LeadWithHero();
        FindMakers();
        FindCrowd();
        FindThings();
        LookOut();
        ShowDodge();
        ShowWindUp();
        ShowMakers();
        ShowMoods();
        FaceWhomTheyStrike();
        TakePart();
        StandToTalk();
        for (var i = 0; i < units.Count; i++)
        {
            if (!IsFree(units[i]))
                continue;
            Place(units[i].Object);
            if (units[i].GetComponent<ModelRenderer>() is { IsActiveAndEnabled: true } seen)
            {
                LeapThere(seen);
                if (friends.Count > 0 && seen == friends[0])
                    Carry(units[i].Object, seen.Beside);
            }

            if (units[i].pet.Alive() is { } pet)
                Place(pet);
        }

        foreach (var guest in called)
            Place(guest.Object);
        foreach (var body in large)
        {
            if (cheering.ContainsKey(body.Object) && !IsCounted(body))
                Place(body.Object);
        }

        KeepBelowEdge();
        KeepFlightsInPicture();
    }

    /// <summary>A boss who has fallen may not belong to the battle any more.</summary>
    private bool IsCounted(ModelRenderer body)
    {
        for (var i = 0; i < units.Count; i++)
        {
            if (units[i] != null && units[i].Object == body.Object)
                return true;
        }

        return false;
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
                body.Aside = SeenAt(body, other.Object) - other.Object.Position; // they land there
        }
    }

    private void FindCrowd()
    {
        crowd.Clear();
        for (var i = 0; i < units.Count; i++)
        {
            if (units[i] is { isDie: false, Invisible: false } unit && (friends.Count == 0 ? GameLibrary.isPVP3 && unit.CharData is HeroData
                    : unit.state == Modestatus.Monster && unit.groupIndex != CharacterManager.playerCS.Alive()?.groupIndex)
                && unit.GetComponent<ModelRenderer>() is { } body)
            {
                var girth = Math.Max(GirthOf(body), RoofOf(body));
                if (MarkOf(unit) == null)
                    crowd.Add((body, body.Foot, girth));
                else
                    crowd.Insert(0, (body, body.Foot, girth * RoomOfMakers)); // they stay where they are, and others make room
            }
        }
    }

    /// <summary>Whoever is wider above than below, as under an umbrella, takes that much room: two roofs touch, and don't cut each other.</summary>
    private static float RoofOf(ModelRenderer body) => (body.Model.Alive()?.Roof ?? 0) / Shoulders * body.Object.LocalScale.X;

    /// <summary>Towers stand where they stand, and heroes before them.</summary>
    private static bool IsFree(CharacterState unit) => unit != null && unit.state != Modestatus.Tower;

    public static float GirthOf(ModelRenderer body) => (body.Model.Alive() is not { } looks ? 0 : BattleUtil.IsCart(body.Object) ? looks.Plain.High.X : looks.Girth) * body.Object.LocalScale.X;

    private static bool IsGuest(ModelRenderer body) => body.GetComponent<CharacterState>().Alive() is { state: Modestatus.Boss };

    /// <summary>How far from a body's middle a unit is seen at least.</summary>
    private static float Room(ModelRenderer body, ModelRenderer unit) =>
        GirthOf(body) is var its && GirthOf(unit) is var own && (its > own * Wider || body != unit && (BattleUtil.IsCart(body.Object) || IsGuest(body) && !IsGuest(unit))) ? Math.Max(its, HalfOf(body)) + own + Air : 0;

    /// <summary>How far a body reaches to the side on which it is widest: it may turn at any time.</summary>
    private static float HalfOf(ModelRenderer body) => body.Model.Alive() is { Halves: var halves } && !BattleUtil.IsCart(body.Object) ? Math.Max(halves.X, halves.Y) * body.Object.LocalScale.X : 0;

    /// <summary>How far from somebody's middle another stands clear of their body.</summary>
    internal static float RoomBetween(CharacterState body, CharacterState unit) =>
        body.GetComponent<ModelRenderer>() is { } large && unit.GetComponent<ModelRenderer>() is { } own ? GirthOf(large) + GirthOf(own) : 0;

    /// <summary>So far from each other two of them are seen at least.</summary>
    internal static float ElbowRoom(CharacterState unit) => unit.GetComponent<ModelRenderer>() is { } body ? 2 * Shoulders * Math.Max(GirthOf(body), RoofOf(body)) : 0;

    /// <summary>So many times the room that they need side by side they need along that way.</summary>
    internal static float DeeperAlong(Vector3 way) => way.Length() is var far && far < Touch ? 1 : Maths.Lerp(1, Deeper, MathF.Abs(Vector3.Dot(way, ThirdCamera.Into)) / far);

    /// <summary>How wide one sees them.</summary>
    internal static float GirthOf(CharacterState unit) => unit.GetComponent<ModelRenderer>() is { } body ? GirthOf(body) : 0;

    private static Vector3 Way(ModelRenderer body, Vector3 place) => (place - MiddleOf(body, place)) with { Y = 0 };

    /// <summary>
    /// Where a body is nearest to a place, as one sees it: from head to foot as it lies there, and from where it stands to where a blow has thrown it, since it comes back. A cart is longer
    /// than wide: one walks along its side.
    /// </summary>
    private static Vector3 MiddleOf(ModelRenderer body, Vector3 place)
    {
        if (!BattleUtil.IsCart(body.Object) || body.Model.Alive() is not { Plain: var looks })
        {
            var from = body.Foot;
            var way = BattleUtil.Flat(body.Thrown);
            if (Math.Abs(body.TurnedOver) > Rolls)
            {
                from = body.DrawnAt(Bone.Head).Translation;
                way = 2 * BattleUtil.Flat(body.DrawnAt(Bone.Hips).Translation - from);
            }

            return way == default ? from : from + way * Math.Clamp(Vector3.Dot(place - from, way) / way.LengthSquared(), 0, 1);
        }

        var (girth, size, ahead) = (GirthOf(body), body.Object.LocalScale.Z, body.Object.Forward);
        var (back, front) = (looks.Low.Z * size + girth, looks.High.Z * size - girth);
        return body.Foot + ahead * Math.Clamp(Vector3.Dot(place - body.Foot, ahead), Math.Min(back, front), Math.Max(back, front));
    }

    /// <summary>Where somebody hides nobody, and nobody hides them. Friends who hold a chain stay in their row, whatever is red there or comes.</summary>
    private Vector3 SeenAt(ModelRenderer unit, SceneObject who) => friends.IndexOf(unit) > 0 && SceneBaseManager.PulledBy(who) != null ? who.Position
        : Outside(unit, OnGround(OutOfTheWay(unit, OffRed(unit, BeyondWatched(unit, BesideCart(unit, Apart(unit, InPicture(unit, NextToHero(unit, BesideBoss(unit, BesideFoe(unit, OffHero(unit, who)))))))))), who.Position));

    private void Place(SceneObject who)
    {
        if (who.GetComponent<ModelRenderer>() is not { } unit)
            return;
        var seen = unit.Foot;
        var goal = cheering.TryGetValue(who, out var place) ? Hopping(who, place) : SeenAt(unit, who);
        var isCaught = GoesByRed(unit, who.Position, goal);
        var way = (isCaught ? who.Position : goal) - seen;
        var (far, drift) = (way.Length(), Vector3.Zero);
        if (isCut || far > leap && cheering.ContainsKey(who))
        {
            seen += way;
        }
        else
        {
            // Nobody sets off or stops at once, nor darts to and fro where two places are as good.
            var wanted = far > 0 ? Around(unit, way / far) * Math.Min(far * Haste, Fastest) : default;
            drift = Vector3.Lerp(drifts.GetValueOrDefault(unit), wanted, 1 - MathF.Exp(-Time.Delta / Weight));
            seen = far < AtRest && drift.Length() < AtRest ? seen + way : seen + drift * Time.Delta;
        }

        if (!isCaught && !cheering.ContainsKey(who) && friends.IndexOf(unit) > 0)
            seen = OffSight(seen, friends[0].Foot);
        var aside = SceneBaseManager.IsCarried(who) ? default : OnGround(isCaught || cheering.ContainsKey(who) ? seen : Outside(unit, seen), who.Position) - who.Position;
        drifts[unit] = Blocked(drift, who.Position + aside - unit.Foot - drift * Time.Delta);
        if (aside == unit.Aside && aside == default)
            return;
        unit.Aside = aside;
        Carry(who, aside);
    }

    /// <summary>Whoever comes up against somebody loses the pace with which they would go on into them, and isn't thrown back.</summary>
    private static Vector3 Blocked(Vector3 pace, Vector3 push) =>
        push.Length() > Touch / 10 && Vector3.Normalize(push) is var back && Vector3.Dot(pace, back) is < 0 and var into ? pace - back * into : pace;

    /// <summary>The ring at the player's hero is where one sees them, also while they leap.</summary>
    private static void Carry(SceneObject who, Vector3 aside)
    {
        foreach (var child in who.Children)
        {
            if (child.GetComponent<Stuck>() == null && child.GetComponent<ModelRenderer>() is { } carried) // the arrow at the player's feet, which forgets it while people talk
                carried.Aside = aside;
        }
    }

    /// <summary>
    /// However fast the player's hero runs, nobody is seen in them, nor between them and the eye: friends are pushed round them. One looks from above, so that they need
    /// more room before and behind them than beside them.
    /// </summary>
    private static Vector3 OffSight(Vector3 place, Vector3 hero)
    {
        const float beside = 1.25f, share = 0.95f;
        var deeper = Deep * share / beside;
        var into = ThirdCamera.Into;
        var right = Maths.RightOf(into);
        var way = place - hero;
        var (side, deep) = (Vector3.Dot(way, right), Vector3.Dot(way, into));
        var far = new Vector2(side, deep / deeper).Length();
        return far >= beside ? place : far < Touch ? place + right * beside : place + (right * side + into * deep) * (beside / far - 1);
    }

    /// <summary>The player's hero would be seen on the wrong side of red ground's edge: then they are drawn where they are, or the red would lie, and a guest who stands there makes way.</summary>
    private bool GoesByRed(ModelRenderer unit, Vector3 place, Vector3 seen) => friends.Count > 0 && unit == friends[0] && CharacterManager.playerCS.Alive() is { } hero
        && EffectBossWarn.IsMarkedFor(hero, place) != EffectBossWarn.IsMarkedFor(hero, seen);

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

        return BesideThings(unit, place);
    }

    /// <summary>
    /// Foes stand around heroes and beside each other, as one sees them: who strikes leans in. Who has fallen there lies where they fell, and for a boss the hero
    /// makes way.
    /// </summary>
    private Vector3 OffHero(ModelRenderer unit, SceneObject who)
    {
        if (friends.Count == 0)
            return InCrowd(unit, who.Position, MostApart);
        if (friends.Contains(unit) || who.GetComponent<CharacterState>() is not { } foe || foe.groupIndex == CharacterManager.playerCS.Alive()?.groupIndex)
            return who.Position;
        if (foe.state == Modestatus.Boss)
            return foe.isDie || foe.GetComponent<Boss_AI>() is { HoldsHisGround: true } ? who.Position : Whole(unit, OutOfSight(unit, who.Position));
        if (foe.isDie)
            return unit.Foot;
        var isStriking = foe.mCurSkillStatus is >= SkillStatus.attack1 and <= SkillStatus.skill4;
        var step = Math.Max(FoesStep, ThirdCamera.HeightOf(who) * FoesShare) + (isStriking ? 0 : Waits);
        var place = who.Position;
        for (var i = friends.Count - 1; i >= 0; i--) // the player's own hero has the last word
        {
            var (beside, before) = i > 0 ? (BesideHero, BeforeHero) : (Math.Max(BesideHero, Math.Max(GirthOf(unit), RoofOf(unit)) + GirthOf(friends[i])), Math.Max(BeforeHero, HiddenBehind(unit) + AtFeet));
            place = InSight(Clear(place, friends[i].Foot, step, -who.Forward), friends[i].Foot, unit.Foot, beside, BehindHero, before);
        }

        return InCrowd(unit, OffEdge(place, GirthOf(unit) * Elbows), Math.Max(MostPressed, GirthOf(unit) * PressedByGirth));
    }

    /// <summary>Nobody stands in a fence, or with a claw in the rocks: where the ground ends they keep so far from it.</summary>
    private static Vector3 OffEdge(Vector3 place, float room)
    {
        if (Navigation.Surface is not { } ground || !ground.Contains(place))
            return place;
        foreach (var way in Sides)
        {
            var rim = place + way * room;
            if (!ground.Contains(rim) && ground.Nearest(rim, Reach, Navigation.WalkMask, out var edge))
                place += (edge - rim) with { Y = 0 };
        }

        return place;
    }

    /// <summary>The nearest place beside those of the crowd who have found theirs, and beside heroes: nobody makes way for whoever comes after them, so that all come to rest.</summary>
    /// <param name="most">Nobody is drawn further away than this.</param>
    private Vector3 InCrowd(ModelRenderer unit, Vector3 place, float most)
    {
        var turn = crowd.FindIndex(one => ReferenceEquals(one.Body, unit));
        if (turn < 0)
            return place;
        var (own, seen, best) = (crowd[turn].Girth, unit.Foot, place);
        var least = CostOf(place);
        for (var i = 0; i < turn && least > 0; i++)
        {
            for (var way = 0; way < WaysAround; way++)
            {
                var to = Maths.Towards(way * 360f / WaysAround, 1);
                var aside = crowd[i].Foot with { Y = place.Y } + to * RoomFor(i, to);
                var (far, cost) = (Vector3.Distance(aside, place), 0f);
                if (far < most && (cost = far + Stays * BattleUtil.Flat(aside - seen).Length()) < least && (cost += CostOf(aside)) < least)
                    (best, least) = (aside, cost);
            }
        }

        crowd[turn] = (unit, best, own);
        return best;

        float RoomFor(int other, Vector3 way) => friends.Count == 0 ? Duellists : (own + crowd[other].Girth) * Shoulders * DeeperAlong(way);

        // How deep they would stand in others, and whether there is ground.
        float CostOf(Vector3 spot)
        {
            var cost = spot == place || Navigation.Surface is not { } ground || ground.Contains(spot) ? 0 : OffGround;
            for (var i = 0; i < turn; i++)
            {
                var way = BattleUtil.Flat(spot - crowd[i].Foot);
                cost += InOthers * Math.Max(0, RoomFor(i, way) - Touch - way.Length());
            }

            foreach (var hero in friends)
                cost += InOthers * Math.Max(0, own + GirthOf(hero) - BattleUtil.Flat(spot - hero.Foot).Length());
            return cost;
        }
    }

    /// <summary>The nearest place so far from where somebody is seen.</summary>
    /// <param name="otherwise">The way of whoever stands in their very middle.</param>
    private static Vector3 Clear(Vector3 place, Vector3 of, float room, Vector3 otherwise)
    {
        var way = (place - of) with { Y = 0 };
        var far = way.Length();
        return far >= room ? place : place + (far > 0.01f ? way * (room / far - 1) : otherwise * room);
    }

    /// <summary>The nearest place beside all friends before them, as one sees them; large bodies have the last word.</summary>
    private Vector3 Apart(ModelRenderer unit, Vector3 place)
    {
        var turn = friends.IndexOf(unit);
        if (turn <= 0)
            return place;
        var into = ThirdCamera.Into;
        var right = Maths.RightOf(into);
        taken.Clear();
        var deep = Deep;
        for (var i = 0; i < turn; i++)
        {
            var way = Way(friends[i], place);
            var share = Vector3.Dot(way, into) / deep;
            if (MathF.Abs(share) < 1)
                taken.Add((-Vector3.Dot(way, right), (i == 0 ? HerosStep : Step) * MathF.Sqrt(1 - share * share)));
        }

        var (seen, outwards, hero) = (Vector3.Dot(unit.Foot - place, right), FromGuest(friends[0]), -Vector3.Dot(Way(friends[0], place), right));
        var (best, least) = (0f, HasRoom(0) ? 0 : float.MaxValue);
        for (var i = 0; i < taken.Count * 2 && least > 0; i++)
        {
            var aside = taken[i / 2].Side + (i % 2 == 0 ? -taken[i / 2].Room : taken[i / 2].Room);
            var cost = MathF.Abs(aside) + Stays * MathF.Abs(aside - seen) + (outwards * (aside - hero) < 0 ? BeforeGuest : 0) + (IsAtEdge(place + right * aside) ? BeyondEdge : 0);
            if (cost < least && HasRoom(aside))
                (best, least) = (aside, cost);
        }

        return place + right * best;

        bool HasRoom(float aside) => taken.TrueForAll(one => MathF.Abs(aside - one.Side) > one.Room - Touch);
    }

    /// <summary>How far to the side of a guest a friend is seen who fights him: whoever makes way for them steps further out, not between them and him.</summary>
    private static float FromGuest(ModelRenderer friend)
    {
        if (Boss.Alive() is not { } boss || boss.groupIndex == CharacterManager.playerCS.Alive()?.groupIndex || boss.GetComponent<ModelRenderer>() is not { } body)
            return 0;
        var way = friend.Foot - body.Foot;
        return way.Length() > StrikesNear ? 0 : Vector3.Dot(way, Maths.RightOf(ThirdCamera.Into));
    }

    /// <summary>Nobody makes way into a wall, or off a pier: they stand at its edge. Who has left the ground for good is seen there.</summary>
    private static Vector3 OnGround(Vector3 place, Vector3 own) =>
        place == own || Navigation.Surface is not { } ground || ground.Contains(place) || !ground.Contains(own) || !ground.Nearest(place, Reach, Navigation.WalkMask, out var edge) ? place : edge;

    /// <summary>Who has to go to the other side of a body is seen to go around it, and of a friend, too.</summary>
    private Vector3 Around(ModelRenderer unit, Vector3 way)
    {
        foreach (var body in large)
            Pass(body, Room(body, unit));
        if (StandsBesideThings(unit)) // all others would go round what they sit in, and never get back into it
            things.ForEach(thing => Pass(thing, RoomAt(thing, unit, unit.Foot)));
        for (var i = 0; i < friends.Count && friends[i] != unit; i++)
            Pass(friends[i], friends.Contains(unit) ? Shoulder * 2 : 0);
        return way;

        void Pass(ModelRenderer body, float room)
        {
            var there = -Way(body, unit.Foot);
            var far = there.Length();
            if (far > room + Touch || Vector3.Dot(way, there) <= 0)
                return;
            var side = Maths.RightOf(there) / far;
            way = Vector3.Dot(way, side) < 0 ? -side : side;
        }
    }
}
