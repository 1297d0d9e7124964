using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

// A fight is filmed as a talk between two is. The hero and the one thing that this moment is about stand around the middle of what panels and buttons leave free, as large as both have room. Then others join them, as long as that costs hardly any size.
// Everybody has room where they are and where they are about to be, so that the picture sets off before they do. It rests as long as all of them are in it (`Rest`), and then a single spring takes it on.
public sealed partial class ThirdCamera
{
    /// <summary>What is free of the picture, from its middle, as shares of half of it: to both sides, up to where heads still have air, and down to the buttons.</summary>
    private const float FreeAside = 0.86f, FreeAbove = 0.805f, FreeBelow = 0.7f;

    /// <summary>The hero's height, without their hat, as a share of the picture's: from no nearer does one look at them, and from no further away, unless it takes that to see what the moment is about. For those who only join them the picture grows by so much at most.</summary>
    private const float HerosHeight = 0.8f, Largest = 0.2f, LargestBeforeGuest = 0.25f, Smallest = 0.185f, Least = 0.17f, ForOthers = 1.08f;

    /// <summary>So many paces around the hero are always in the picture, to both sides, towards the player and, where the way leads on, into it: they are around its middle, whoever else is in it. With a guest they share it.</summary>
    private const float RoomAside = 1.4f, RoomDeep = 0.8f, RoomAhead = 1.7f, BesideGuest = 0.5f;

    /// <summary>Whoever is fast has more of it behind them, by the way that they go in so many seconds: they may turn back.</summary>
    private const float ToTurn = 0.15f;

    /// <summary>For a guest who is before the hero one steps back by so much more: nobody charges from out of the picture.</summary>
    private const float ForCharge = 1.5f;

    /// <summary>A guest stretches for each of his blows, faster than any picture follows: his head has room for that from the first moment on, as a share of his height. Where it has needed more it keeps that, and gives it back by so much a second.</summary>
    private const float Stretches = 1.25f, LowersHead = 0.3f;

    /// <summary>As little as this of the picture's height the hero has where a guest would be lost, or what there is to go for.</summary>
    private const float LeastBeforeGuest = 0.12f;

    /// <summary>The same for a guest's face, and where one has to keep an eye on something.</summary>
    private const float LeastToWatch = 0.095f;

    /// <summary>Of the way to what has no room one sees as much as possible, to within this share of it.</summary>
    private const float Closely = 0.03f;

    /// <summary>The spring takes so long. It goes to where the hero will be so much later than that: one sees further where the way leads than where it came from. Beside a guest it only hurries so much: he stays in the picture.</summary>
    private const float SpringSeconds = 0.5f, SeesAhead = 0.15f;

    /// <summary>Over a head there is a bar, over whoever is out of breath an arrow. A boss reaches so far to each side, as a share of his height, or as far as his trunk.</summary>
    private const float BarHeight = 0.35f, ArrowHeight = 1.1f, BossHalf = 0.4f;

    /// <summary>Whoever lies flat reaches as far towards the player as he does away from them, and is only so high, as a share of how tall he stands.</summary>
    private const float LaidFlat = 0.5f;

    /// <summary>A guest is looked at from so high, wherever he stands: one sees over him to the hero, and still into both their faces. Through a longer lens, in degrees, his head isn't nearer than his feet.</summary>
    private const float AboveGuest = 46, BeforeGuest = 28;

    /// <summary>Who stands so near to the hero fights with them, and a boss from further away.</summary>
    private const float FoesNear = 5.5f, BossNear = 8.5f;

    /// <summary>What foes do together is done within so many paces. Whoever drives sees so far ahead.</summary>
    private const float OfCrowd = 4, AheadOfCart = 4.5f;

    /// <summary>Half a guest's head, as a share of his height: it has room first, and then what else there is of him.</summary>
    private const float HalfHead = 0.2f;

    /// <summary>In this order people and things come into the picture: what one has to keep an eye on, a guest, what there is to go for, and what else happens. Towards the first of them who has no room one looks all the same; `Others` only join in.</summary>
    private enum Part
    {
        Watched, Head, Guest, Goal, Deed, Others,
    }

    /// <summary>Who is to be seen: where their feet are, as seen from the hero's place, and how far they reach to each side and up.</summary>
    private readonly List<(Part Part, float Far, Vector3 Foot, float Half, float Height)> cast = [];

    /// <summary>The corners of all who are in the picture.</summary>
    private readonly List<Vector3> corners = [];

    private Pace herosPace, guestsPace;
    private float guestsHead;

    /// <summary>A guest is about to come along red ground, or comes; or the hero is about to fly.</summary>
    private bool isCharged;

    private static bool HasBoss => GameLibrary.bossBlood.Alive()?.Boss.Alive() != null;

    /// <summary>Nobody while he hides in something, or is in pieces.</summary>
    private static CharacterState? SeenGuest => GameLibrary.bossBlood.Alive()?.Boss.Alive() is { Object.ActiveInTree: true } boss
        && (BodyOf(boss.Object) is { Enabled: true } || boss.GetComponent<Boss_AI>().Alive() is { Turn.IsSeenAsThing: true }) ? boss : null;

    internal static bool IsOnOpenMap => SceneBaseManager.instance.Alive() is { sceneType: SceneType.FD_SGSL or SceneType.FD_LG };

    /// <summary>The usual lens, in degrees, while another one is on; how fast it changes.</summary>
    private float usualLens, lensPace;

    private float HalfHeight => MathF.Tan((m_Camera.Alive()?.FieldOfView ?? 40) * Maths.Radians / 2);

    /// <summary>The next picture is another one, and best from its first moment on.</summary>
    public void SeeAnew()
    {
        Cut();
        if (float.IsNaN(openedAt))
            openedAt = float.NegativeInfinity; // his entrance was the opening: one doesn't begin once more from above
    }

    private static bool Flies(SceneObject unit) => BodyOf(unit) is { High: > 0.5f };

    /// <summary>How far he reaches to each side.</summary>
    public static float HalfOf(SceneObject boss) => Math.Max(HeightOf(boss) * BossHalf, (BodyOf(boss)?.Model.Alive()?.Girth ?? 0) * boss.LocalScale.X);

    /// <summary>The same with arms and wings.</summary>
    private static float ReachOf(SceneObject guest) => Math.Max(HalfOf(guest), (BodyOf(guest)?.Model.Alive()?.Plain.High.X ?? 0) * guest.LocalScale.X);

    private void FrameFight(SceneObject player, IReadOnlyList<CharacterState> foes, Vector3 went)
    {
        if (went.Length() < Near)
            room -= went; // it stands still, and the hero walks through it
        herosPace.Follow(player.Position, 1); // whoever is shot out of a cannon stays in the picture, too
        FindCast(player, foes);
        var above = HasBoss ? Math.Max(AboveGuest - _angle, 0) : 0;
        var up = (_angle + above) * Maths.Radians;
        var (place, far) = Rest(player, Compose(player, up), up);
        var was = (room, roomPace, back, backPace);
        Go(place, far - _distanceToPlayer, above, SpringSeconds);
        TakeAlong(player, was);
    }

    /// <summary>Whoever looks at a guest in his fight steps back and takes a longer lens. The picture stays as large as it is meanwhile.</summary>
    private void ChangeLens(bool isBeforeGuest)
    {
        if (m_Camera == null || !isBeforeGuest && usualLens == 0)
            return;
        if (usualLens == 0)
            usualLens = m_Camera.FieldOfView;
        var goal = isBeforeGuest ? BeforeGuest : usualLens;
        m_Camera.FieldOfView = Time.Frame <= cutUntil ? goal : Maths.SmoothDamp(m_Camera.FieldOfView, goal, ref lensPace, SpringSeconds, Time.Delta);
    }

    /// <summary>From where one has the best picture, seen from the hero.</summary>
    private Vector3 Compose(SceneObject player, float up)
    {
        var (into, (sin, cos), half) = (IntoPicture, MathF.SinCos(up), HalfHeight);
        var (ahead, top, right, wide) = (into * cos - Vector3.UnitY * sin, Vector3.UnitY * cos + into * sin, Maths.RightOf(into), half * Input.ScreenWidth / Input.ScreenHeight);
        var (hero, nearest, farthest) = (FootOf(player) - player.Position + herosPace.Way * (SeenGuest == null ? SpringSeconds + SeesAhead : SeesAhead), HerosHeight / (2 * half * (HasBoss ? LargestBeforeGuest : Largest)), HerosHeight / (2 * half * Smallest));
        corners.Clear();
        var around = SeenGuest == null ? 1 : BesideGuest;
        Add(hero - into * (RoomDeep * around + herosPace.Way.Length() * ToTurn), RoomAside * around, HeightOf(player) + BarHeight);
        Add(hero + into * (SeenGuest == null ? RoomAhead : RoomDeep * around), RoomAside * around, HeightOf(player) + BarHeight);
        var (eye, isFull) = (Eye(), false);
        herosCorners = musts = corners.Count;
        foreach (var (part, _, foot, wideness, height) in cast)
        {
            var most = part == Part.Others ? Math.Min(farthest, Math.Max(Depth(eye), nearest) * ForOthers)
                : farthest * Smallest / (part <= Part.Head ? LeastToWatch : part <= Part.Goal ? LeastBeforeGuest : Least) + (part <= Part.Guest ? Math.Clamp(-Vector3.Dot(foot, into), 0, ForCharge) : 0);
            if (Takes(1) || part == Part.Others || isFull)
                continue;
            isFull = true;
            if (part == Part.Deed)
                most = farthest; // nobody grows small for what isn't seen whole all the same
            for (var (share, step) = (0.5f, 0.25f); step > Closely; step /= 2)
                share += Takes(share) ? step : -step;

            bool Takes(float share)
            {
                var count = corners.Count;
                Add(foot * share, wideness, height * share);
                if (Eye() is var wider && Depth(wider) <= most)
                {
                    eye = wider;
                    if (part != Part.Others)
                        musts = corners.Count;
                    return true;
                }

                corners.RemoveRange(count, corners.Count - count);
                return false;
            }
        }

        return eye - ahead * Math.Max(nearest - Depth(eye), 0);

        Vector3 Eye() => Framing.Eye(corners, ahead, top, wide * FreeAside, half * FreeAbove, half * FreeBelow);

        float Depth(Vector3 from) => Vector3.Dot(hero - from, ahead);

        void Add(Vector3 foot, float aside, float height)
        {
            corners.Add(foot - right * aside);
            corners.Add(foot + right * aside);
            corners.Add(foot - right * aside + Vector3.UnitY * height);
            corners.Add(foot + right * aside + Vector3.UnitY * height);
        }
    }

    /// <summary>Who is to be seen, in the order in which they matter.</summary>
    private void FindCast(SceneObject player, IReadOnlyList<CharacterState> foes)
    {
        cast.Clear();
        if (SceneBaseManager.instance.Alive() is not { } scene || player.GetComponent<CharacterState>().Alive() is not { } hero)
            return;
        var boss = GameLibrary.bossBlood.Alive()?.Boss.Alive();
        if (SeenGuest is { } there)
            CastGuest(there);
        foreach (var one in SceneBaseManager.GuestsWatched)
            Want(Part.Watched, FootOf(one) - IntoPicture * ReachOf(one), ReachOf(one), HeightOf(one));
        var together = boss == null ? scene.InView : null;
        if (boss == null && scene.DrivesTo is { } onwards)
            Want(Part.Goal, player.Position + herosPace.Way * SpringSeconds + onwards * AheadOfCart, HerosHeight, 2);
        if (boss == null && RunsAhead.OnTheWay.Alive() is { } ahead && BattleUtil.ReachPos(ahead.Position, player.Position, BossNear))
            Want(Part.Deed, ahead.Position, HalfOf(ahead), HeightOf(ahead));
        if ((scene.Beckons.Alive() ?? scene.ToStrike.Alive()) is { } goal && goal != boss.Alive()?.Object)
        {
            var half = Math.Max(HerosHeight / 2, HalfOf(goal)); // soles are seen with all of their ring
            Want(Part.Goal, goal.Position - IntoPicture * half, half, HeightOf(goal));
        }

        if (boss == null && scene.Guarded.Alive() is { } guarded && BattleUtil.ReachPos(guarded.Position, player.Position, BossNear))
            Want(Part.Goal, guarded.Position, HerosHeight, HerosHeight);
        if (m_Camera.Alive() is { WayOff: { W: > 0 } off })
            Want(Part.Goal, new Vector3(off.X, off.Y, off.Z), HerosHeight / 2, 0); // whoever stands on red ground sees where to go
        isCharged = SeenGuest?.GetComponent<Boss_AI>().Alive()?.LandsAt != null;
        if (together?.FliesTo is { } high)
        {
            isCharged = true;
            Want(Part.Goal, high, HerosHeight / 2, HerosHeight);
        }

        foreach (var mark in EffectBossWarn.Shown)
        {
            var (from, way) = mark.Middle;
            if (way == default)
                continue;
            if (mark.IsOfBoss && SeenGuest is { } charges)
            {
                isCharged = true;
                Want(Part.Guest, from + way, HalfOf(charges.Object), HeightOf(charges.Object)); // one sees where he will end
            }
            else if (mark.Lies(player.Position, 1))
            {
                Want(Part.Deed, from + way, 0, 0);
                Want(Part.Deed, from, HerosHeight / 2, HerosHeight); // from there somebody comes: for them one steps back
            }
        }

        var isThere = false;
        for (var i = 0; i < foes.Count; i++)
        {
            if (foes[i].Alive() is not { isDie: false } foe || foe == boss)
                continue;
            var foot = FootOf(foe.Object);
            var isOne = together is not null && BattleUtil.ReachPos(foot, together.Place, OfCrowd);
            isThere |= isOne;
            if (isOne && together!.IsLanding)
                Want(Part.Deed, foot, HeightOf(foe.Object) * BossHalf, HeightOf(foe.Object) + BarHeight);
            else if (isOne || foe == hero.attackTarget || !IsOnOpenMap && BattleUtil.ReachPos(foot, player.Position, FoesNear))
                Want(isOne || foe == hero.attackTarget && boss == null || Warns(foe) ? Part.Deed : Part.Others, foot, HeightOf(foe.Object) * BossHalf, HeightOf(foe.Object) + BarHeight);
        }

        if (isThere)
            Want(Part.Deed, together!.Place, HerosHeight, together.RoomAbove);
        if (together?.Shows.Alive() is { } shown)
            Want(Part.Deed, FootOf(shown), HalfOf(shown), HeightOf(shown));
        cast.Sort(static (one, other) => one.Part != other.Part ? one.Part.CompareTo(other.Part) : one.Far.CompareTo(other.Far));

        void CastGuest(CharacterState guest)
        {
            var (foot, mind) = (FootOf(guest.Object) + Vector3.UnitY * Bodies.Lowered, guest.GetComponent<Boss_AI>());
            var (turn, half, height) = (mind.Alive()?.Turn, ReachOf(guest.Object), HeightOf(guest.Object));
            var ahead = guestsPace.Way * SpringSeconds;
            if ((turn?.GoesRound is { } round ? (player.Position, round) : turn?.Circles) is var (middle, way))
            {
                // Its middle stays where it is, wherever he is.
                Want(Part.Guest, middle - IntoPicture * way, way + half, 0);
                Want(Part.Guest, middle + IntoPicture * way, way + half, height * 0.8f); // he lies in the air
                Company();
                return;
            }

            if (BodyOf(guest.Object) is { } body)
            {
                var eyes = body.SeenEyes.At;
                var high = eyes.Y - foot.Y + (body.Model.Alive()?.Brow ?? 0) * guest.Object.LocalScale.Y; // he stretches, leaps and dances
                guestsHead = Math.Max(Math.Max(high, height * Stretches + body.HopsUp), guestsHead - LowersHead * Time.Delta);
                Want(Part.Head, eyes with { Y = foot.Y }, height * HalfHead, guestsHead);
                Want(Part.Head, eyes with { Y = foot.Y } + ahead, height * HalfHead, guestsHead);
                height = Math.Max(height, high);
            }

            if (mind.Alive() is { IsLaidFlat: true })
                (foot, height) = (foot - IntoPicture * (height / 2), height * LaidFlat);
            guestsPace.Follow(guest.Object.Position);
            Want(Part.Guest, foot + ahead, Math.Max(half, turn?.RoomBeside ?? 0), height + (guest.IsOpen ? ArrowHeight : 0) + (mind.Alive()?.RoomAbove ?? 0));
            if (mind.Alive() is { LandsAt: { } place } leaper)
            {
                Want(Part.Head, ((foot + place) / 2) with { Y = place.Y }, 0, HeightOf(guest.Object) + leaper.LeapsUp);
                Want(Part.Guest, place, half, height);
            }

            Company();

            void Company()
            {
                if (turn?.ReachesTo is { } end)
                    Want(Part.Head, end, HerosHeight / 2, HerosHeight);
                foreach (var one in turn?.Company ?? [])
                    Want(Part.Deed, FootOf(one), HalfOf(one), HeightOf(one));
            }
        }

        void Want(Part part, Vector3 foot, float half, float height) => cast.Add((part, (foot - player.Position).Length(), foot - player.Position, half, height));
    }

    /// <summary>How somebody goes over the ground, in paces a second. Whoever is suddenly elsewhere hasn't gone there.</summary>
    private struct Pace
    {
        private const float Seconds = 0.3f, TurnSeconds = 0.05f, Leaps = 14;
        private Vector3 at;

        public Vector3 Way { get; private set; }

        /// <param name="rises">1 if how fast they rise counts, too.</param>
        public void Follow(Vector3 here, float rises = 0)
        {
            if (Time.Delta <= 0)
                return;
            var now = (here - at) * new Vector3(1, rises, 1) / Time.Delta;
            Way = now.Length() > Leaps ? Vector3.Zero : Vector3.Lerp(Way, now, 1 - MathF.Exp(-Time.Delta / (Vector3.Dot(now, Way) < 0 ? TurnSeconds : Seconds)));
            at = here;
        }
    }
}
