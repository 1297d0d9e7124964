using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

// One looks along the way in which most blows go: whoever strikes, and whom they strike, are drawn beside each other, not behind each other's backs.
public sealed partial class Bodies
{
    /// <summary>So far to the side of the player's hero foes are seen who stand right behind or before them, less the further away they stand, up to these ways.</summary>
    private const float BesideHero = 1, BehindHero = 1.6f, BeforeHero = 1.3f;

    /// <summary>The same for friends beside a boss: by the room of both bodies, or by his height, since shoulders and whiskers hide more than a trunk, and behind him as far as he hides the ground.</summary>
    private const float ShareOfRoom = 1.2f, LeastBesideBoss = 0.75f, MostBesideBoss = 1.05f, BeforeBoss = 1.7f, ShareOfHeight = 0.5f, BesideOpen = 0.95f, HiddenShare = 0.95f, MostHidden = 2.4f;

    /// <summary>So far from a cart's side they walk, and up to so many of its heights behind it it hides them.</summary>
    private const float BesideWheels = 0.15f, BehindCart = 1.5f;

    /// <summary>Who is past the middle by so much changes over to the other side.</summary>
    private const float ChangesOver = 0.3f;

    /// <summary>Nobody is turned further than this to face whom they strike, nor faster, in degrees and degrees a second; who is further away is faced anyway.</summary>
    private const float MostTurned = 65, TurnPace = 420, StrikesNear = 2.8f;

    /// <summary>Heroes who stand or strike open up towards the player by so many degrees, and look there, so far before themselves and so high: one fights to see them. Who has nobody before them shows their face. A skill, its weapon and whoever uses it go one way.</summary>
    private const float OpensUp = 38, OpensUpAsTheyStrike = 6, ShowsFace = 95, LooksOut = 3, LooksUp = 1.3f, AwayFromPlayer = 150, Halted = 0.2f;

    /// <summary>So quickly the player's hero comes round to whom they strike, and so long after a blow they still look there: the next one comes soon.</summary>
    private const float StrikesPace = 1080, StaysAtIt = 0.5f, Charges = 1.5f;

    /// <summary>Where the rules last had somebody look.</summary>
    private readonly Dictionary<ModelRenderer, float> faced = [];

    /// <summary>From so far they strike a thing, and a guest at his own trick, beyond the reach of their weapon.</summary>
    private const float Arm = 1.2f;

    /// <summary>Whom or what the player's hero struck last, where that is if it is something that a guest holds out, and when.</summary>
    private static (SceneObject? What, Vector3? Thing, float At) struck;

    /// <summary>Where one sees it.</summary>
    public static Vector3? Struck => struck.Thing ?? (struck.What.Alive() is { ActiveInTree: true } what ? ThirdCamera.FootOf(what) : null);

    /// <summary>Nobody is drawn further than this to be in the picture, and so near to its sides, as a share of it, they stand at its edge.</summary>
    private const float MostIntoPicture = 1.7f, AtEdge = 0.05f;

    /// <summary>The boss who fights, or whose fall one sees.</summary>
    private static CharacterState? Boss => ThirdCamera.instance.Alive()?.Fallen.Alive() ?? (GameLibrary.bossBlood.Alive()?.Boss.Alive() is { isDie: false } boss ? boss : null);

    /// <summary>So far to the side of a foe friends are seen who strike them.</summary>
    private const float BesideFoes = 0.8f;

    /// <summary>Friends are seen beside a boss, neither before him nor behind him, also while he falls.</summary>
    private Vector3 BesideBoss(ModelRenderer unit, Vector3 place)
    {
        if (!friends.Contains(unit) || Boss.Alive() is not { } boss || boss.groupIndex == CharacterManager.playerCS.Alive()?.groupIndex
            || boss.GetComponent<ModelRenderer>() is not { } body)
            return place;
        var room = Math.Clamp(Math.Max((GirthOf(body) + GirthOf(unit)) * ShareOfRoom, ThirdCamera.HeightOf(body.Object) * ShareOfHeight), LeastBesideBoss, Math.Max(MostBesideBoss, GirthOf(body) + GirthOf(unit)));
        if (boss.IsOpen)
            room = Math.Max(room, BesideOpen); // he lies there, or staggers: that is his picture
        if (unit == friends[0] && Vector3.Dot(place - body.Foot, ThirdCamera.Into) > 0)
            room = Math.Max(room, Clear(body, unit));
        var seen = unit == friends[0] ? unit.Foot : 2 * body.Foot - friends[0].Foot; // the hero has a side of their own
        var aside = InSight(place, body.Foot, seen, room, HiddenBehind(body), BeforeBoss);

        return GoesByFeet(unit, place, aside) ? place : aside;
    }

    /// <summary>On marked ground and at its edge the player's hero is seen exactly where they stand: half a step decides there, and one looks at their feet.</summary>
    private bool GoesByFeet(ModelRenderer unit, Vector3 place, Vector3 aside)
    {
        const float atEdge = 0.5f;
        return aside != place && unit == friends[0] && CharacterManager.playerCS.Alive() is { } hero && (EffectBossWarn.IsMarkedFor(hero, place, atEdge) || EffectBossWarn.IsMarkedFor(hero, aside));
    }

    /// <summary>Who stands on red ground is seen exactly there: then a guest in whom they would stand, or between them and the player, is seen a step to the side, but not where his own game ties him to his things.</summary>
    private Vector3 OutOfSight(ModelRenderer guest, Vector3 place)
    {
        const float atEdge = 0.5f;
        if (SceneBaseManager.GuestIsTied || CharacterManager.Steered is not { } hero || !EffectBossWarn.IsMarkedFor(hero, hero.Object.Position, atEdge))
            return place;
        return InSight(Clear(place, friends[0].Foot, Room(guest, friends[0]), ThirdCamera.Into), friends[0].Foot, guest.Foot, Clear(guest, friends[0]), Touch, HiddenBehind(guest));
    }

    /// <summary>So far beside him his shoulders and hat leave the player's hero free.</summary>
    private static float Clear(ModelRenderer guest, ModelRenderer hero) => ThirdCamera.HalfOf(guest.Object) + GirthOf(hero);

    /// <summary>What rolls is as high as its lane is wide, and one looks from above: on the middle of the lane it would cover whoever stands safely beyond it. So much nearer to the eye, but no further along the lane, all of it is seen in it.</summary>
    internal static Vector3 InLane(float height, Vector3 way)
    {
        var (nearer, along) = (ThirdCamera.Into * (-height / 2 * MathF.Sqrt(1 - Steep * Steep) / Steep), Vector3.Normalize(BattleUtil.Flat(way)));
        return nearer - along * Vector3.Dot(nearer, along);
    }

    private static float HiddenBehind(ModelRenderer guest) => Math.Min(ThirdCamera.HeightOf(guest.Object) * HiddenShare, MostHidden);

    /// <summary>Nobody walks behind a cart: one would see them through it, as if they stood in there.</summary>
    private Vector3 BesideCart(ModelRenderer unit, Vector3 place)
    {
        if (!friends.Contains(unit) || large.Find(static body => BattleUtil.IsCart(body.Object)) is not { } cart || cart == unit)
            return place;
        var height = ThirdCamera.HeightOf(cart.Object);
        return InSight(place, MiddleOf(cart, place), unit.Foot, Room(cart, unit) + BesideWheels, height * BehindCart, BesideWheels);
    }

    /// <summary>What one has to keep an eye on is hidden by nobody: friends who stand before all that is seen beyond it.</summary>
    private Vector3 BeyondWatched(ModelRenderer unit, Vector3 place)
    {
        const float beyond = 0.7f;
        if (friends.IndexOf(unit) <= 0)
            return place;
        var (into, left, right, deepest) = (ThirdCamera.Into, float.MaxValue, float.MinValue, float.MinValue);
        foreach (var thing in SceneBaseManager.GuestsWatched)
        {
            var (way, room) = (ThirdCamera.FootOf(thing) - place, ThirdCamera.HalfOf(thing) + GirthOf(unit));
            var side = Vector3.Dot(way, Maths.RightOf(into));
            (left, right, deepest) = (Math.Min(left, side - room), Math.Max(right, side + room), Math.Max(deepest, Vector3.Dot(way, into)));
        }

        return left < 0 && right > 0 && deepest > 0 ? place + into * (deepest + beyond) : place;
    }

    /// <summary>Friends are seen beside the foe whom they strike, not over them.</summary>
    private Vector3 BesideFoe(ModelRenderer unit, Vector3 place)
    {
        if (friends.Count == 0 || unit == friends[0] || !friends.Contains(unit) || unit.GetComponent<CharacterState>().Alive()?.attackTarget.Alive() is not { isDie: false } foe
            || foe.state == Modestatus.Boss || foe.GetComponent<ModelRenderer>() is not { } body || (body.Foot - place).Length() > StrikesNear)
            return place;
        return InSight(place, body.Foot, unit.Foot, BesideFoes, BehindHero, BeforeHero);
    }

    /// <summary>Nobody's back stands large before the fight: friends are seen beside the hero, not much nearer to the eye.</summary>
    private Vector3 NextToHero(ModelRenderer unit, Vector3 place)
    {
        const float nearest = 0.78f;
        if (friends.Count == 0 || unit == friends[0] || !friends.Contains(unit) || ThirdCamera.instance.Alive() is not { } view)
            return place;
        var (eye, forward, into) = (view.Object.Position, view.Object.Forward, view.IntoPicture);
        var before = Vector3.Dot(friends[0].Foot - eye, forward) * nearest - Vector3.Dot(place - eye, forward);
        return before <= 0 ? place : place + into * Math.Min(before / Math.Max(Vector3.Dot(into, forward), 0.1f), MostIntoPicture);
    }

    /// <summary>Friends are seen above the buttons and beside the edges, and who plays along with a guest's trick also below his bar, unless that is further away than they may be drawn.</summary>
    private Vector3 InPicture(ModelRenderer unit, Vector3 place)
    {
        const float buttons = 0.14f, belowBar = 0.74f, step = 0.5f;
        if (friends.Count == 0 || unit == friends[0] || !friends.Contains(unit) || ThirdCamera.instance.Alive() is not { } view || view.GetComponent<Camera>() is not { } camera)
            return place;
        var (into, right, seen) = (view.IntoPicture, Maths.RightOf(view.IntoPicture), camera.ToViewport(place));
        var high = Math.Clamp(seen.Y, buttons, SceneBaseManager.GuestIsAtTrick ? belowBar : float.MaxValue);
        if (seen.Z <= 0 || seen.Y == high && seen.X is > AtEdge and < 1 - AtEdge)
            return place;
        var up = (camera.ToViewport(place + into * step).Y - seen.Y) / step;
        var beside = (camera.ToViewport(place + right * step).X - seen.X) / step;
        return place + into * Math.Clamp((high - seen.Y) / Math.Max(up, 0.01f), -MostIntoPicture, MostIntoPicture)
            + right * Math.Clamp((Math.Clamp(seen.X, AtEdge, 1 - AtEdge) - seen.X) / Math.Max(beside, 0.01f), -MostIntoPicture, MostIntoPicture);
    }

    private static bool IsAtEdge(Vector3 place) => Camera.Main?.ToViewport(place).X is < AtEdge or > 1 - AtEdge;

    /// <summary>The nearest place to the side at which somebody neither hides another nor is hidden by them.</summary>
    /// <param name="seen">Where they are seen now: on that side they stay.</param>
    private static Vector3 InSight(Vector3 place, Vector3 other, Vector3 seen, float beside, float behind, float before)
    {
        var into = ThirdCamera.Into;
        var right = Maths.RightOf(into);
        var way = place - other;
        var (side, deep) = (Vector3.Dot(way, right), Vector3.Dot(way, into));
        var share = deep / (deep > 0 ? behind : before);
        var room = beside * MathF.Sqrt(Math.Max(0, 1 - share * share));
        if (Math.Abs(side) >= room)
            return place;
        var isLeft = Math.Abs(side) > ChangesOver ? side < 0 : Vector3.Dot(seen - other, right) < 0;
        return place + right * ((isLeft ? -room : room) - side);
    }

    /// <summary>Whoever is drawn aside is turned to where those are seen whom they fight. For the rules they look where they looked.</summary>
    private void FaceWhomTheyStrike()
    {
        if (UIFubenTaskDialogue.IsOpen || ThirdCamera.instance.Alive()?.Fallen != null)
        {
            StandStraight();
            return;
        }

        for (var i = 0; i < units.Count; i++)
        {
            if (IsFree(units[i]) && units[i].GetComponent<ModelRenderer>() is { } body && ThirdCamera.instance.Alive()?.Turns(body) != true)
                Face(units[i], body);
        }
    }

    private void Face(CharacterState unit, ModelRenderer body)
    {
        if (unit.state == Modestatus.Boss)
        {
            ShowFace(unit, body);
            return;
        }

        if (Guest == null && SceneBaseManager.instance.Alive()?.Awaited is { } comes && friends.Contains(body) && Stands(unit, 0))
        {
            (body.Gaze, body.Turned) = (comes, TurnToMatter(body, comes));
            return;
        }

        if (SceneBaseManager.PulledBy(unit.Object) is { } pulled)
        {
            body.Turned = TurnTo(body, pulled - body.Foot);
            return;
        }

        if (!unit.isDie && friends.Contains(body) && ThirdCamera.instance.Alive() != null && SceneBaseManager.GuestIsAtTrick && LooksOn(unit) && (BesideThem(body) ?? Matter) is { } matter)
        {
            (body.Gaze, body.Turned) = (matter, TurnToMatter(body, matter));
            return;
        }

        var casts = unit.mCurSkillStatus is >= SkillStatus.skill1 and <= SkillStatus.skill4;
        var (goal, pace) = GoalOf(unit, body, casts);
        var looks = Maths.Bearing(body.Object.Forward);
        if (casts && faced.TryGetValue(body, out var before))
            body.Turned -= Maths.DeltaAngle(before, looks); // the rules turn them at once, and they are seen to turn
        faced[body] = looks;
        if (body.Turned != goal)
            body.Turned = MathF.IEEERemainder(body.Turned + Maths.MoveTowards(0, MathF.IEEERemainder(goal - body.Turned, 360), pace * Time.Delta), 360);
    }

    /// <summary>How far somebody is to be turned from where they look for the rules, and how fast. What matters more comes later.</summary>
    private (float Goal, float Pace) GoalOf(CharacterState unit, ModelRenderer body, bool casts)
    {
        var runs = body.IsOnTheRun || unit.mCurSkillStatus == SkillStatus.run; // where they go, also while they set off or come to a stop
        var (goal, pace) = (runs ? 0 : TurnToTarget(unit, body, casts), TurnPace);
        if (!unit.isDie && friends.Contains(body) && ThirdCamera.instance.Alive() is { } camera)
        {
            body.Gaze = LooksOn(unit) ? Matter : casts ? unit.attackTarget.IsStanding() ? unit.attackTarget!.GetComponent<ModelRenderer>()?.Face : null
                : body.Face - camera.IntoPicture * LooksOut + Vector3.UnitY * LooksUp;
            if (body == friends[0] && (IsDodging || camera.IsShining))
                (goal, pace, body.Gaze) = (0, StrikesPace, null); // with all of them, where they go or their light does
            else if (!runs)
                (goal, pace) = (goal + OpenUp(unit, body, goal, casts, camera), casts ? StrikesPace : TurnPace); // a skill goes where they are seen to turn: at whom it strikes
        }

        if (body == friends.FirstOrDefault() && !casts && StruckBy(unit, runs) is { } place)
        {
            // The rules may have them look elsewhere: to where he stands for them, or straight ahead at whoever is at his own trick.
            var toIt = TurnTo(body, place - body.Foot);
            var left = ThirdCamera.instance.Alive() is { } eye ? LeftToPlayer(body, toIt, eye) : 0;
            (goal, pace) = (toIt + Math.Clamp(left, -OpensUpAsTheyStrike, OpensUpAsTheyStrike), StrikesPace);
            body.Gaze = struck.Thing ?? struck.What.Alive()?.GetComponent<ModelRenderer>()?.Face ?? place; // nobody smiles at the player in the midst of blows
        }
        else if (body == friends.FirstOrDefault() && !unit.isDie && !cheering.ContainsKey(unit.Object) && !casts && Stands(unit, 0)
            && ThirdCamera.instance.Alive() is { IsShining: false } view && Watched(unit) is { } watched)
        {
            (goal, pace, body.Gaze) = (TurnToWatch(body, watched, view.IntoPicture), WatchPace, watched);
        }

        if (casts && BattleUtil.Flat(body.Pace) is var charge && charge.Length() > Charges)
            (goal, pace) = (TurnTo(body, charge), StrikesPace); // a skill that carries them along is run, not slid
        if (MarkOf(unit) is { } marked && BattleUtil.Flat(marked - body.Foot).Length() > Touch)
            (goal, pace) = (TurnTo(body, marked - body.Foot), GuestsPace);
        return (goal, pace);
    }

    private static float TurnTo(ModelRenderer body, Vector3 way) => MathF.IEEERemainder(Maths.Bearing(way) - Maths.Bearing(body.Object.Forward), 360);

    /// <summary>From there on, until they look at the player.</summary>
    private static float LeftToPlayer(ModelRenderer body, float turned, ThirdCamera camera) =>
        MathF.IEEERemainder(Maths.Bearing(-camera.IntoPicture) - Maths.Bearing(body.Object.Forward) - turned, 360);

    /// <summary>To whom they fight, where that one is drawn.</summary>
    private float TurnToTarget(CharacterState unit, ModelRenderer body, bool casts)
    {
        if (unit.isDie || cheering.ContainsKey(unit.Object) || unit.attackTarget.Alive() is not { isDie: false } target || target.GetComponent<ModelRenderer>() is not { } other)
            return 0;
        var way = target.Object.Position - unit.Object.Position;
        var far = way.Length();
        if (far <= 0.1f || far >= (casts ? Threatens : StrikesNear))
            return 0;
        return casts && unit.mCurSkillNode is { IsWayOut: false } // the rules needn't turn them for what works all around
            ? TurnTo(body, other.Foot - body.Foot) : Math.Clamp(MathF.IEEERemainder(Maths.Bearing(other.Foot - body.Foot) - Maths.Bearing(way), 360), -MostTurned, MostTurned);
    }

    /// <summary>So much further towards the player. Whose back is turned stays on the side on which they have opened up.</summary>
    private float OpenUp(CharacterState unit, ModelRenderer body, float goal, bool casts, ThirdCamera camera)
    {
        var left = LeftToPlayer(body, goal, camera);
        if (Math.Abs(left) > AwayFromPlayer && body.Turned != goal)
            left = MathF.CopySign(left, body.Turned - goal);
        var most = casts ? OpensUpAsTheyStrike : Stands(unit, Halted) && !IsBeforeFoe(unit) && !(body == friends[0] && Guest != null) ? ShowsFace : OpensUp; // nobody turns their back on who throws at them
        return Math.Clamp(left, -most, most);

        static bool IsBeforeFoe(CharacterState unit) =>
            unit.attackTarget.Alive() is { isDie: false } target && Vector3.Dot(target.Object.Position - unit.Object.Position, unit.Object.Forward) > 0;
    }

    /// <summary>
    /// Where one sees the player's hero strike: at what a guest holds out, else at whom they fight, else at a guest at his own trick or the thing that there is to strike, whichever is nearer.
    /// </summary>
    private static Vector3? StruckBy(CharacterState hero, bool isRunning)
    {
        if (hero.isDie || isRunning)
            struck = default;
        else if (hero.mCurSkillStatus is >= SkillStatus.attack1 and < SkillStatus.skill1)
        {
            var foe = hero.attackTarget.Alive() is { isDie: false } target ? target : null;
            var last = foe == null && Time.Seconds < struck.At + StaysAtIt ? struck.Thing : null; // it flies off, and the row of blows goes on where it was
            struck = (foe == null ? Nearest(hero) : foe.Object, SceneBaseManager.GuestsThingFor(hero) ?? last, Time.Seconds);
        }

        return Time.Seconds < struck.At + StaysAtIt ? Struck : null;

        static SceneObject? Nearest(CharacterState hero)
        {
            var (found, least) = ((SceneObject?)null, hero.AttackRange + Arm);
            foreach (var one in (ReadOnlySpan<SceneObject?>)[Guest?.Object, SceneBaseManager.instance.Alive()?.Beckons])
            {
                if (one.Alive() is not { ActiveInTree: true } it)
                    continue;
                var far = BattleUtil.Flat(ThirdCamera.FootOf(it) - ThirdCamera.FootOf(hero.Object)).Length() - (it.GetComponent<ModelRenderer>() is { } body ? GirthOf(body) : 0);
                if (far < least)
                    (found, least) = (it, far);
            }

            return found;
        }
    }
}
