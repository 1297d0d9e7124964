using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

// A fight is seen as a board is: from one side, and from above, so that nobody there hides anybody. Only the place moves at which one looks, and how far away the eye is:
// no more than needed for all to stand in the free part of the picture. That reaches from side to side; below it lies the band with all buttons, above it a boss's name.
public sealed partial class ThirdCamera
{
    /// <summary>The edges of that part, from -1 to 1 across the picture: feet stay above the band with the buttons, heads below the upper edge or a boss's name.</summary>
    private const float Lowest = -0.72f, Highest = 0.9f, BelowName = 0.72f, Sideways = 0.88f;

    /// <summary>Whom the hero fights is seen nearer to the middle than others, and a guest, whom blows throw aside, nearer still.</summary>
    private const float TheirAside = 0.8f, GuestAside = 0.74f;

    /// <summary>The hero stays so near to the middle, above the buttons. Before a guest they may stand well away from it, so that he has room, too.</summary>
    private const float HerosLowest = -0.55f, HerosHighest = 0.32f, HerosAside = 0.5f, BeforeGuestLowest = -0.69f, BeforeGuestHighest = 0.46f, BeforeGuestAside = 0.66f;

    /// <summary>While nobody needs room the hero stands so far before the middle: one sees further where the way leads than where it came from.</summary>
    private const float Lead = 0.4f;

    /// <summary>Whoever walks on has so many seconds of their way ahead of them in the picture, once they have walked for about so long.</summary>
    private const float OnTheWay = 0.6f, StrideSeconds = 0.6f;

    /// <summary>One looks at the middle between the hero and a boss, or whom the hero fights.</summary>
    private const float TowardsThem = 0.5f;

    /// <summary>The picture rests while everybody has room, or lacks no more than this. What it stood back for, it doesn't come nearer from for so many seconds.</summary>
    private const float Slack = 0.1f, RestSeconds = 4;

    /// <summary>Before a guest, who hurries about, it begins to come nearer sooner, and at once when he lies there: that is what one is here for. It comes by so much a second, and by such a share of what is left, then quickly and else slowly, or it would swing with each of his leaps. It steps back by so much: whoever only flies past doesn't push it away.</summary>
    private const float GuestRestSeconds = 1.6f, WhenHeLies = 0.3f, NearerASecond = 0.6f, NearerByShare = 0.9f, NearerWhenHeLies = 2.4f, FurtherASecond = 8;

    /// <summary>When somebody would leave it, it moves so far beyond what they need, towards its best place: once, rather than with each of their steps.</summary>
    private const float Beyond = 0.5f;

    /// <summary>Further than this from its best place it glides there softly, so that the fight stays in the middle.</summary>
    private const float Still = 0.5f, FoundBackSeconds = 0.8f;

    /// <summary>As the hero walks it finds back sooner, within about so much of their way.</summary>
    private const float FoundBackWithin = 2;

    /// <summary>One looks at a fight from no further away than this, if there is room for all.</summary>
    private const float FromNearby = 4.7f;

    /// <summary>Before a guest from nearer still: what he does is what one is here for.</summary>
    private const float FromNearGuest = 4.2f;

    /// <summary>A boss takes no more of its height than this: he would be all that one sees, and hide the hero with each turn.</summary>
    private const float MostOfPicture = 0.45f;

    /// <summary>If need be one looks from further away, by steps, as long as the hero is so tall, as a share of half the picture, and before a guest a little less: they are nearly always of one size. Before its middle they are nearer, and there is so much room for more.</summary>
    private const float FrameStep = 0.25f, Smallest = 0.385f, BeforeGuest = 0.365f, BeforeMiddle = 1.5f;

    /// <summary>A hero without their hat: what is taller doesn't make them larger.</summary>
    private const float WithoutHat = 0.86f;

    /// <summary>Who stands so near belongs into it; whom the hero fights and a boss from further away, too.</summary>
    private const float FoesNear = 5.5f, TargetNear = 7.5f, BossNear = 8.5f;

    /// <summary>What there is to go for belongs into it from so far away: no button lies over it, and no word.</summary>
    private const float GoalNear = 6, GoalHalf = 0.5f;

    /// <summary>It comes after the guest, whom the hero fights, and who plays along with him.</summary>
    private const float OfCompany = -0.95f, OfGoal = -0.9f;

    /// <summary>So long after his entrance a boss belongs into it from anywhere.</summary>
    private const float MeetingSeconds = 5, AtMeeting = 14;

    /// <summary>Somebody tall is looked at from no higher than this: from above he is a hat.</summary>
    private const float BeforeTall = 30, TallFrom = 1.3f, TallTo = 2.3f;

    /// <summary>While a guest stands between the hero and the player one looks over his brow at the hero's breast, from between so high and so high, for so many seconds at least. He hides what lies so many heights behind him.</summary>
    private const float OverHead = 44, HighestOverHead = 54, Brow = 0.85f, OverHeadSeconds = 1.8f, HidesBehind = 1.5f, FarBefore = 2.2f;

    /// <summary>What foes do together is seen whole, from so far away, and stands nearly in the middle; the hero makes room for it.</summary>
    private const float TogetherNear = 9.5f, TowardsTogether = 0.9f;

    /// <summary>Whoever flies off is the end of a joke: after what the others do, and before everybody else, one sees where they come down, if there is room for it.</summary>
    private const float OfFlight = -1.2f;

    /// <summary>What the hero guards belongs into it so near, with so much to each side: one sees at whom they strike. A fire comes before most foes, and from further away.</summary>
    private const float WardsNear = 3.4f, FireNear = 6, WardHalf = 0.6f;

    /// <summary>Whoever drives sees so far ahead, with so much room there, and looks at nobody whom they have passed by so much.</summary>
    private const float AheadOfCart = 4.5f, RoomAhead = 2.2f, HasPassed = 0.8f;

    /// <summary>Over a head there is a bar, over whoever is out of breath an arrow.</summary>
    private const float BarHeight = 0.35f, ArrowHeight = 0.8f, OverGuest = 0.15f;

    /// <summary>At the right of the picture buttons and counters hang lower: whoever stands so far to that side of the hero has so much more room over their head.</summary>
    private const float UnderCounters = 0.5f, FarToTheRight = 2;

    /// <summary>A boss reaches so far to each side, as a share of his height, or as far as his trunk.</summary>
    private const float BossHalf = 0.4f;

    /// <summary>Whoever goes faster than this will be elsewhere when the picture has moved: it makes room so far ahead of him, in seconds. Nobody is followed who goes faster than that.</summary>
    private const float Hurries = 2.4f, SeesAhead = 0.45f, Leaps = 14, PaceSeconds = 0.1f;

    /// <summary>For a leap the picture doesn't step back and come again: only so much of its height has room.</summary>
    private const float OfLeap = 0.4f;

    /// <summary>How fast the hero has gone of late.</summary>
    private Vector3 strides;

    /// <summary>How fast a guest goes over the ground, where he was last, and when.</summary>
    private (Vector3 Pace, Vector3 At, float Time) guestsWay;

    /// <summary>Who should be seen: how far away they are, from the hero to their feet, and how tall they are. Only who fights with the hero needs room above.</summary>
    private readonly List<(float Far, Vector3 Feet, float Height, bool HasHead)> wanted = [];

    /// <summary>For whom there is room.</summary>
    private readonly List<(float Far, Vector3 Feet, float Height, bool HasHead)> framed = [];

    /// <summary>By how many degrees the eye should lie higher than the place has it.</summary>
    private float forBoss;

    /// <summary>Foes do something together.</summary>
    private bool areTogether;

    /// <summary>A boss stands on top of a heap.</summary>
    private bool isUp;

    /// <summary>Where a guest stands, seen from the hero.</summary>
    private Vector3 guestsPlace;

    /// <summary>Where the picture rests, seen from the hero, how much further away the eye lies for that, and when that was last needed.</summary>
    private (Vector3 Place, float Back, float NeededAt)? resting;

    /// <summary>Where the picture of a fight moves, seen from the hero, and how much further away and higher the eye lies than the place has it. It moves only when somebody would leave it.</summary>
    private (Vector3 Room, float Back, float Above) Rest(SceneObject player, IReadOnlyList<CharacterState> foes, Vector3 went)
    {
        if (Time.Delta > 0)
            strides = Vector3.Lerp(strides, went.Length() < Step ? BattleUtil.Flat(went) / Time.Delta : default, 1 - MathF.Exp(-Time.Delta / StrideSeconds));
        var (best, away, above) = Frame(player, foes);
        if (resting is not var (place, held, neededAt) || went.Length() > Step)
            (place, held, neededAt) = (best, away, Time.Seconds);
        if (away > held - FrameStep)
            neededAt = Time.Seconds;
        if (away > held || IsMeeting || !HasBoss && Time.Seconds - neededAt > (areTogether ? GuestRestSeconds : RestSeconds)) // on the way to him one comes nearer with each step
            held = HasBoss && !IsMeeting ? Math.Min(away, held + FurtherASecond * Time.Delta) : away;
        else if (HasBoss && Time.Seconds - neededAt > (LiesOpen ? WhenHeLies : GuestRestSeconds))
            held = Math.Max(away, held - (LiesOpen ? NearerWhenHeLies : NearerASecond + NearerByShare * (held - away)) * Time.Delta);
        best = Fit(best, held) ?? best;
        if (wanted.Count > 0)
            place -= went; // it stands still, and the hero walks through it
        place = Vector3.Lerp(best, place, MathF.Exp(-went.Length() / FoundBackWithin));
        if (best - place is var off && off.Length() > Still)
            place += off * ((1 - Still / off.Length()) * (1 - MathF.Exp(-Time.Delta / FoundBackSeconds)));
        if (areTogether || wanted.Count > 0 && wanted[0].Far <= -2 && !framed.Contains(wanted[0]))
            place = best; // as much of a boss as there is room for
        var needed = Fit(place, held) ?? best;
        if ((needed - place).Length() > Slack)
            place = Vector3.Lerp(needed, best, Beyond);
        resting = (place, held, neededAt);
        if (HerosDepth(place, held) - Farthest(player) is > 0 and var tooFar && (Fit(place, held - tooFar) ?? place) is var nearer && (!HasBoss || Shows(guestsPlace, nearer, held - tooFar)))
            (place, held) = (nearer, held - tooFar);
        return (place, held, above);
    }

    /// <summary>The best picture of all who fight.</summary>
    private (Vector3 Room, float Back, float Above) Frame(SceneObject player, IReadOnlyList<CharacterState> foes)
    {
        forBoss = HeightForBoss(player);
        FindWanted(player, foes);
        var rest = Inwards(player.Position) + TowardsFoes();
        var away = Math.Min((HasBoss ? FromNearGuest : FromNearby) - _distanceToPlayer, 0);
        if (HasBoss && wanted.Count > 0 && wanted[0].Far <= -2)
            away = Math.Max(away, HeightOf(GameLibrary.bossBlood!.Boss!.Object) / (2 * HalfHeight * MostOfPicture) - _distanceToPlayer);
        framed.Clear();
        framed.Add((0, FootOf(player) - player.Position, HeightOf(player) + BarHeight, true)); // where they are seen: beside somebody large
        var room = Fit(rest, away) ?? rest;
        var (farthest, isFull) = (Farthest(player), false);
        foreach (var one in wanted)
        {
            if (one.Far > OfGoal && IsHisMoment)
                break;
            framed.Add(one);
            var (further, place) = (away, Fit(rest, away));
            while (place is null && further < farthest + BeforeMiddle - _distanceToPlayer)
                place = Fit(rest, further += FrameStep);
            if (place is { } found && (one.Far <= -2 || HerosDepth(found, further) < farthest))
            {
                (room, away) = (found, further);
                continue;
            }

            framed.RemoveAt(framed.Count - 1);
            if (one.Far > OfGoal || one.Far == OfFlight || isFull)
                continue;
            var (there, apart) = (one.Far <= -2 ? guestsPlace : one.Feet, HasBoss || areTogether ? further : away); // as much of them as there is room for, to both sides of a guest
            if (Fit(there, apart) is { } towards && (one.Far <= -2 || Shows(one.Feet, towards, apart)))
                (rest, room, away, isFull) = (there, towards, apart, true);
        }

        return (room, away, forBoss);
    }

    /// <summary>To a boss; else between whom the hero fights and all others, also those who have no room. With nobody there one looks ahead.</summary>
    private Vector3 TowardsFoes()
    {
        if (wanted.Count == 0)
            return IntoPicture * Lead + strides * OnTheWay;
        if (HasBoss)
            return IntoPicture * Lead + (wanted[0].Far < 0 ? wanted[0].Feet * TowardsThem : Vector3.Zero);
        if (areTogether)
            return wanted[0].Feet * TowardsTogether;
        var middle = Vector3.Zero;
        foreach (var one in wanted)
            middle += one.Feet / wanted.Count;
        return (wanted[0].Far < 0 ? (wanted[0].Feet + middle) / 2 : middle) * TowardsThem;
    }

    /// <summary>Whether one would see a place then: for nobody else the hero has to stand in a corner.</summary>
    private bool Shows(Vector3 place, Vector3 room, float away)
    {
        var (eye, forward, up) = EyeAt(away);
        var way = place - eye - room;
        var half = Vector3.Dot(way, forward) * HalfHeight;
        return Vector3.Dot(way, up) > Lowest * half && Vector3.Dot(way, up) < Highest * half && Math.Abs(Vector3.Dot(way, Maths.RightOf(IntoPicture))) < half * Input.ScreenWidth / Input.ScreenHeight;
    }

    /// <summary>Further away from the eye nobody would see how they move.</summary>
    private float Farthest(SceneObject player) => Math.Min(HeightOf(player), WithoutHat) / (HalfHeight * (HasBoss ? BeforeGuest : Smallest));

    /// <summary>How far from the eye the hero stands: behind the middle they are smaller.</summary>
    private float HerosDepth(Vector3 place, float away) => EyeAt(away) is var (eye, forward, _) ? Vector3.Dot(framed[0].Feet - eye - place, forward) : 0;

    /// <summary>The next picture is another one, and best from its first moment on.</summary>
    public void SeeAnew()
    {
        Cut();
        resting = null;
        if (float.IsNaN(openedAt))
            openedAt = float.NegativeInfinity; // his entrance was the opening: one doesn't begin once more from above
        meetsUntil = Time.Seconds + MeetingSeconds;
    }

    /// <summary>Until then a guest who has just come is in the picture from further away: one sees whom one will fight, and where.</summary>
    private float meetsUntil;

    private bool IsMeeting => Time.Seconds < meetsUntil;

    /// <summary>So long one looks over the head of a guest who hid the hero, and from so high: one rises as far as he asks for, and stays.</summary>
    private float hidesUntil = float.NegativeInfinity, overHead;

    private static bool HasBoss => GameLibrary.bossBlood.Alive()?.Boss.Alive() != null;

    /// <summary>While a guest speaks, or lies there, one doesn't step back from him for anybody else.</summary>
    private static bool IsHisMoment => LiesOpen || GameLibrary.bossBlood.Alive()?.Boss.Alive() is { } boss && FightBubble.Standing?.Speaker == boss.Object;

    private static bool LiesOpen => GameLibrary.bossBlood.Alive()?.Boss.Alive() is { IsOpen: true };

    private static bool Flies(SceneObject unit) => BodyOf(unit) is { High: > 0.5f };

    private float HeightForBoss(SceneObject player)
    {
        if (GameLibrary.bossBlood.Alive()?.Boss.Alive() is not { } boss)
            return 0;
        var (height, way) = (HeightOf(boss.Object), FootOf(boss.Object) - FootOf(player));
        var before = -Vector3.Dot(way, IntoPicture);
        if (KeepsSides && !boss.isDie && !isUp && !Flies(boss.Object) && before > 0 && before < height * HidesBehind && Math.Abs(Vector3.Dot(way, Maths.RightOf(IntoPicture))) < HalfOf(boss.Object))
        {
            var needed = Math.Clamp(MathF.Atan2(height * Brow - Breast, before) / Maths.Radians, OverHead, HighestOverHead);
            overHead = Time.Seconds < hidesUntil ? Math.Max(overHead, needed) : needed;
            hidesUntil = Time.Seconds + OverHeadSeconds;
        }
        else if (before > height * FarBefore || before < -height)
            hidesUntil = Time.Seconds; // from low down both have room
        return Time.Seconds < hidesUntil ? Math.Max(overHead - _angle, 0) : Math.Clamp((height - TallFrom) / (TallTo - TallFrom), 0, 1) * Math.Min(BeforeTall - _angle, 0);
    }

    /// <summary>A boss and whom the hero fights come first, then the nearest.</summary>
    private void FindWanted(SceneObject player, IReadOnlyList<CharacterState> foes)
    {
        wanted.Clear();
        var boss = GameLibrary.bossBlood.Alive()?.Boss.Alive();
        (isUp, areTogether) = (false, false);
        if (boss != null)
            WantGuest(player, boss);
        else if (SceneBaseManager.instance.Alive()?.Sight is { } act && act.Place - player.Position is var sight && sight.Length() < TogetherNear
            && (SceneBaseManager.instance!.DrivesTo is not { } way || Vector3.Dot(sight, way) > -HasPassed))
        {
            areTogether = true;
            wanted.Add((-1.5f, sight, act.RoomAbove, true));
        }

        if (boss == null && SceneBaseManager.instance.Alive()?.DrivesTo is { } onwards)
            wanted.Add((-1.6f, onwards * AheadOfCart, RoomAhead, true));
        WantGoal(player, boss);
        WantFoes(player, foes, boss);
        WantWards(player);
        wanted.Sort(static (one, other) => one.Far.CompareTo(other.Far));
    }

    /// <summary>He is seen whole, whatever he does, and when he has fallen until his bar goes; and where he is about to land there is room before he does.</summary>
    private void WantGuest(SceneObject player, CharacterState boss)
    {
        var there = FootOf(boss.Object) + Vector3.UnitY * Bodies.Lowered - player.Position;
        if (BattleUtil.Flat(there).Length() >= (IsMeeting ? AtMeeting : BossNear))
            return;
        var (mind, high, right) = (boss.GetComponent<Boss_AI>(), BodyOf(boss.Object)?.High ?? 0, Maths.RightOf(IntoPicture));
        if (KeepsSides && mind.Alive() is { LandsAt: not null })
            there.Y *= OfLeap;
        isUp = mind.Alive() is { Turn.IsUp: true };
        var (half, height) = (right * Math.Max(HalfOf(boss.Object), mind.Alive()?.Turn?.RoomBeside ?? 0), boss.isDie ? BarHeight : HeightOf(boss.Object) + high + (boss.IsOpen ? ArrowHeight : OverGuest) + (mind.Alive()?.RoomAbove ?? 0));
        if (KeepsSides)
            there -= IntoPicture * Math.Clamp(-Vector3.Dot(there, IntoPicture), 0, half.Length()); // between the hero and the player he is as thick as he is wide
        guestsPlace = there;
        wanted.Add((-2, there - half, height, true));
        wanted.Add((-2, there + half, height + UnderCounters * Math.Clamp(Vector3.Dot(there, right) / FarToTheRight, 0, 1), true));
        foreach (var one in mind.Alive()?.Turn?.Company ?? [])
        {
            var at = FootOf(one) - player.Position;
            wanted.Add((OfCompany, at + right * MathF.CopySign(HalfOf(one), Vector3.Dot(at, right)), HeightOf(one), true));
        }

        if (mind.Alive()?.Turn?.ReachesTo is { } end)
            wanted.Add((-1.95f, end - player.Position, HeightOf(boss.Object), true));
        var lands = mind.Alive()?.LandsAt ?? (PaceOf(boss) is var pace && pace.Length() > Hurries ? FootOf(boss.Object) + pace * SeesAhead : null);
        if (KeepsSides && lands is { } place && BattleUtil.Flat(place - player.Position).Length() < BossNear)
            wanted.Add((-1.9f, place - player.Position, HeightOf(boss.Object) + OverGuest, true));
    }

    /// <summary>What the line names, to go to or to strike.</summary>
    private void WantGoal(SceneObject player, CharacterState? boss)
    {
        var right = Maths.RightOf(IntoPicture);
        if ((SceneBaseManager.instance.Alive()?.Beckons.Alive() ?? SceneBaseManager.instance.Alive()?.ToStrike.Alive()) is { } goal && goal != boss.Alive()?.Object
            && goal.Position - player.Position is var way && BattleUtil.Flat(way).Length() < GoalNear)
            wanted.Add((OfGoal, way + right * MathF.CopySign(GoalHalf, Vector3.Dot(way, right)) - IntoPicture * GoalHalf, 0, false));
    }

    /// <summary>How far he reaches to each side.</summary>
    internal static float HalfOf(SceneObject boss) => Math.Max(HeightOf(boss) * BossHalf, (BodyOf(boss)?.Model.Alive()?.Girth ?? 0) * boss.LocalScale.X);

    private Vector3 PaceOf(CharacterState boss)
    {
        var (here, seconds) = (boss.Object.Position, Time.Seconds - guestsWay.Time);
        if (seconds <= 0)
            return guestsWay.Pace;
        var pace = BattleUtil.Flat(here - guestsWay.At) / seconds;
        guestsWay = (pace.Length() > Leaps ? default : Vector3.Lerp(guestsWay.Pace, pace, 1 - MathF.Exp(-seconds / PaceSeconds)), here, Time.Seconds);
        return guestsWay.Pace;
    }

    /// <summary>Whom the hero fights comes first, then who is about to charge, then the nearest.</summary>
    private void WantFoes(SceneObject player, IReadOnlyList<CharacterState> foes, CharacterState? boss)
    {
        var target = player.GetComponent<CharacterState>().Alive()?.attackTarget;
        for (var i = 0; i < foes.Count; i++)
        {
            if (foes[i] == null || foes[i].isDie || foes[i] == boss)
                continue;
            if (boss == null && foes[i].GetComponent<FliesOff>().Alive() is { } flight)
            {
                if (flight.Lands - player.Position is var off && off.Length() < TogetherNear)
                    wanted.Add((OfFlight, off, HeightOf(foes[i].Object), true));
                continue;
            }

            var (isFought, warns) = (foes[i] == target, !IsOnOpenMap && Warns(foes[i]));
            if (FootOf(foes[i].Object) - player.Position is var way && way.Length() < (isFought || warns ? TargetNear : IsOnOpenMap ? 0 : FoesNear))
                wanted.Add((isFought ? -1 : warns ? -0.5f : way.Length(), way, HeightOf(foes[i].Object) + BarHeight, isFought));
        }
    }

    /// <summary>What the hero guards, if it is near.</summary>
    private void WantWards(SceneObject player)
    {
        var right = Maths.RightOf(IntoPicture);
        for (var i = 0; SceneBaseManager.instance.Alive() is { } scene && i < scene.agents.Count; i++)
        {
            if (scene.agents[i].Alive() is { isDie: false } ward && (ward.state == Modestatus.Tower || ward == scene.escortNPC) && ward.groupIndex == CharacterManager.playerCS.Alive()?.groupIndex
                && FootOf(ward.Object) - player.Position is var aside && aside.Length() < (scene.IsAtFire ? FireNear : WardsNear))
                wanted.Add((scene.IsAtFire ? 0 : aside.Length(), aside + right * MathF.CopySign(WardHalf, Vector3.Dot(aside, right)), 0, false));
        }
    }

    /// <summary>Moves the place at which one looks as little as needed for all who are framed to stand in that part; nothing if they have no room there.</summary>
    private Vector3? Fit(Vector3 rest, float away)
    {
        var into = IntoPicture;
        var right = Maths.RightOf(into);
        var (low, high) = Depths(away);
        if (low > high)
            return null;
        var deep = Math.Clamp(Vector3.Dot(rest, into), low, high);
        var (left, most) = Sides(away, deep);
        return left > most ? null : into * deep + right * Math.Clamp(Vector3.Dot(rest, right), left, most);
    }

    /// <summary>Where the eye is seen from the hero while the picture isn't moved, and where it looks.</summary>
    private (Vector3 Eye, Vector3 Forward, Vector3 Up) EyeAt(float away)
    {
        var up = (_angle + forBoss) * Maths.Radians;
        var eye = new Vector3(0, offsetY + MathF.Sin(up) * (_distanceToPlayer + away), 0) - IntoPicture * (MathF.Cos(up) * (_distanceToPlayer + away));
        var forward = Vector3.Normalize(new Vector3(0, _heightOfSet, 0) - eye);
        return (eye, forward, Vector3.Normalize(Vector3.UnitY - forward * forward.Y));
    }

    internal static bool IsOnOpenMap => SceneBaseManager.instance.Alive() is { sceneType: SceneType.FD_SGSL or SceneType.FD_LG };

    private float HalfHeight => MathF.Tan((m_Camera.Alive()?.FieldOfView ?? 40) * Maths.Radians / 2);

    /// <summary>Below a hero who drives one sees their cart.</summary>
    private static bool Drives => SceneBaseManager.instance.Alive() is { DrivesTo: not null };

    /// <summary>How far into the picture it may be moved: from where nobody's head is too high to where nobody's feet are too low.</summary>
    private (float Low, float High) Depths(float away)
    {
        var ((eye, forward, up), into, half) = (EyeAt(away), IntoPicture, HalfHeight);
        var highest = HasBoss ? BelowName : Highest;
        var (low, high) = (Bound(framed[0].Feet, HasBoss ? BeforeGuestHighest : HerosHighest), Bound(framed[0].Feet, HasBoss ? BeforeGuestLowest : HerosLowest));
        for (var i = 0; i < framed.Count; i++)
        {
            var (_, feet, height, hasHead) = framed[i];
            high = Math.Min(high, Bound(feet, Lowest));
            if (hasHead)
                low = Math.Max(low, Bound(feet + new Vector3(0, height, 0), highest));
        }

        return (low, high);

        // A point is seen at a height of the picture when its way from the eye has no part along this line.
        float Bound(Vector3 point, float edge)
        {
            var line = up - forward * (edge * half);
            return Vector3.Dot(point - eye, line) / Math.Max(Vector3.Dot(into, line), 0.1f);
        }
    }

    /// <summary>The same to the sides.</summary>
    private (float Left, float Right) Sides(float away, float deep)
    {
        var ((eye, forward, _), into, wide) = (EyeAt(away), IntoPicture, HalfHeight * Input.ScreenWidth / Input.ScreenHeight);
        var right = Maths.RightOf(into);
        var (left, most) = (float.MinValue, float.MaxValue);
        for (var i = 0; i < framed.Count; i++)
        {
            var (_, feet, _, hasHead) = framed[i];
            var (side, far) = (Vector3.Dot(feet, right), Vector3.Dot(feet - eye - into * deep, forward) * wide);
            var edge = far * (i == 0 ? HasBoss ? BeforeGuestAside : HerosAside : hasHead ? HasBoss ? GuestAside : TheirAside : Sideways);
            (left, most) = (Math.Max(left, side - edge), Math.Min(most, side + edge));
        }

        return (left, most);
    }
}
