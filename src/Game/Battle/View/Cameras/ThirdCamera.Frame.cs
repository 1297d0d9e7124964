using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

// A fight is filmed as a talk between two is: the hero and the one thing that this moment is about stand around the middle of what panels and buttons leave free. One size holds from the first moment of a battle to the last:
// the eye glides over the ground at one height, and never steps back for anybody. Who doesn't fit in beside the hero comes to them, or an arrow points there.
public sealed partial class ThirdCamera
{
    /// <summary>What is free of the picture, from its middle, as shares of half of it: to both sides, up to where heads still have air, and down to the buttons.</summary>
    private const float FreeAside = 0.86f, FreeAbove = 0.86f, FreeBelow = 0.74f;

    /// <summary>The hero's height, without their hat, and how much of the picture's it is.</summary>
    private const float HerosHeight = 0.8f, HerosShare = 0.165f;

    /// <summary>So many paces around the hero are always in the picture, to both sides, towards the player and, where the way leads on, into it: they are around its middle, whoever else is in it.</summary>
    private const float RoomAside = 1.4f, RoomDeep = 0.8f, RoomAhead = 1.7f;

    /// <summary>Whoever is fast has more of it behind them, by the way that they go in so many seconds: they may turn back.</summary>
    private const float ToTurn = 0.15f;

    /// <summary>A guest stretches for each of his blows, faster than any picture follows: his head has room for that from the first moment on, as a share of his height. Where it has needed more it keeps that, and gives it back by so much a second.</summary>
    private const float Stretches = 1.25f, LowersHead = 0.3f;

    /// <summary>So soon height and lens are as the fight needs them.</summary>
    private const float SpringSeconds = 0.5f;

    /// <summary>Over a head there is a bar, over whoever is out of breath an arrow. A boss reaches so far to each side, as a share of his height, or as far as his trunk.</summary>
    private const float BarHeight = 0.35f, ArrowHeight = 1.1f, BossHalf = 0.4f;

    /// <summary>Whoever lies flat reaches as far towards the player as he does away from them, and is only so high, as a share of how tall he stands.</summary>
    private const float LaidFlat = 0.5f;

    /// <summary>A guest is looked at from so high, wherever he stands: one sees over him to the hero, and still into both their faces; whoever fights on an open map, where one otherwise looks far over the land, from a little lower. Through so long a lens, in degrees, his head isn't nearer than his feet.</summary>
    private const float AboveGuest = 46, AboveField = 38, FightLens = 28;

    /// <summary>Who stands so near to the hero fights with them, and a boss from further away.</summary>
    private const float FoesNear = 5.5f, BossNear = 8.5f;

    /// <summary>What foes do together is done within so many paces. Whoever drives sees so far ahead.</summary>
    private const float OfCrowd = 4, AheadOfCart = 4.5f;

    /// <summary>Half a guest's head, as a share of his height: it has room first, and then what else there is of him.</summary>
    private const float HalfHead = 0.2f;

    /// <summary>In this order people and things come into the picture: what one has to keep an eye on, what there is to go for, a guest's face, all of him, and what else happens. Each has the room that those before them leave; `Others` only join in.</summary>
    private enum Part
    {
        Watched, Goal, Head, Guest, Deed, Others,
    }

    /// <summary>Who is to be seen: where their feet are, as seen from the hero's place, and how far they reach to each side and up.</summary>
    private readonly List<(Part Part, float Far, Vector3 Foot, float Half, float Height)> cast = [];

    private Pace herosPace, guestsPace;
    private float guestsHead;

    /// <summary>A guest is about to come along red ground, or comes, or the hero is about to fly, or has sent something off: one has to see where that ends.</summary>
    private bool isCharged;

    /// <summary>The hero flies, or is about to.</summary>
    private bool isShot;

    /// <summary>What the hero has done to others is landing: it needs the room around them.</summary>
    private bool isLanding;

    private static bool HasBoss => GameLibrary.bossBlood.Alive()?.Boss.Alive() != null;

    /// <summary>Nobody while he hides in something, or is in pieces, nor once he is beaten and the way leads on: one sees where one goes, not who lies there.</summary>
    private static CharacterState? SeenGuest => GameLibrary.bossBlood.Alive()?.Boss.Alive() is { isDie: false, Object.ActiveInTree: true } boss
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
        var above = HasBoss ? Math.Max(AboveGuest - _angle, 0) : IsOnOpenMap ? Math.Max(AboveField - _angle, 0) : 0;
        var (up, was) = ((_angle + above) * Maths.Radians, (room, roomPace));
        var far = HerosHeight / (2 * HalfHeight * HerosShare) - _heightOfSet * MathF.Sin(up);
        Go(room, far - _distanceToPlayer, above, SpringSeconds);
        Follow(player, up, far, was);
    }

    /// <summary>A fight is seen through a longer lens than talks are: whoever runs into the picture stays as large as they were.</summary>
    private void ChangeLens(bool isFight)
    {
        if (m_Camera == null || !isFight && usualLens == 0)
            return;
        if (usualLens == 0)
            usualLens = m_Camera.FieldOfView;
        var goal = isFight ? FightLens : usualLens;
        m_Camera.FieldOfView = Time.Frame <= cutUntil ? goal : Maths.SmoothDamp(m_Camera.FieldOfView, goal, ref lensPace, SpringSeconds, Time.Delta);
    }

    /// <summary>Who is to be seen, in the order in which they matter.</summary>
    private void FindCast(SceneObject player, IReadOnlyList<CharacterState> foes)
    {
        cast.Clear();
        if (SceneBaseManager.instance.Alive() is not { } scene || player.GetComponent<CharacterState>().Alive() is not { } hero)
            return;
        var boss = GameLibrary.bossBlood.Alive()?.Boss.Alive();
        var together = boss == null ? scene.Sight : null;
        if (SeenGuest is { } there)
            CastGuest(player, there);
        foreach (var one in SceneBaseManager.GuestsWatched)
            Want(Part.Watched, FootOf(one) - IntoPicture * ReachOf(one), ReachOf(one), HeightOf(one));
        CastGoals(scene, player, boss);
        isCharged = SeenGuest.Alive()?.GetComponent<Boss_AI>().Alive()?.LandsAt != null;
        isShot = together?.FliesTo != null;
        if (together?.FliesTo is { } high)
        {
            isCharged = true;
            Want(Part.Goal, high, HerosHeight / 2, HerosHeight);
        }

        CastMarks(player);
        var isThere = CastFoes(hero, foes, boss, together);
        isLanding = together is { IsLanding: true };
        foreach (var sent in Bodies.SentOff(player))
        {
            isCharged = isLanding = true;
            Want(Part.Deed, sent with { Y = player.Position.Y }, HerosHeight / 2, Math.Max(sent.Y - player.Position.Y, 0) + HerosHeight / 2);
        }

        if (isThere)
            Want(Part.Deed, together!.Place, HerosHeight, together.RoomAbove);
        if (together?.Shows.Alive() is { } shown)
            Want(Part.Deed, FootOf(shown), HalfOf(shown), HeightOf(shown));
        cast.Sort(static (one, other) => one.Part != other.Part ? one.Part.CompareTo(other.Part) : one.Far.CompareTo(other.Far));
    }

    private void Want(Part part, Vector3 foot, float half, float height)
    {
        var off = foot - _MainPlayer!.Position;
        cast.Add((part, off.Length(), off, half, height));
    }

    /// <summary>Where they are to go, and what they look after.</summary>
    private void CastGoals(SceneBaseManager scene, SceneObject player, CharacterState? boss)
    {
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
        if (m_Camera.Alive() is { WayOff: { IsWanted: true } off })
            Want(Part.Goal, off.At, HerosHeight / 2, 0); // whoever stands on red ground sees where to go
    }

    /// <summary>From where somebody comes along red ground, and where that ends.</summary>
    private void CastMarks(SceneObject player)
    {
        foreach (var mark in EffectBossWarn.Shown)
        {
            var (from, way) = mark.Middle;
            if (way == default || mark.IsOfBoss && SeenGuest?.GetComponent<Boss_AI>().Alive()?.Turn?.Circles != null) // the picture stands still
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
    }

    /// <returns>Some of them are at what they do together.</returns>
    private bool CastFoes(CharacterState hero, IReadOnlyList<CharacterState> foes, CharacterState? boss, CrowdAct? together)
    {
        var (player, isThere) = (hero.Object, false);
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

        return isThere;
    }

    private void CastGuest(SceneObject player, CharacterState guest)
    {
        var (foot, mind) = (FootOf(guest.Object) + Vector3.UnitY * Bodies.Lowered, guest.GetComponent<Boss_AI>());
        var (turn, half, height) = (mind.Alive()?.Turn, ReachOf(guest.Object), HeightOf(guest.Object));
        var nearer = IntoPicture * Vector3.Dot(BodyOf(guest.Object)?.Aside ?? default, IntoPicture); // it looks for him where he is, not where he is drawn for it
        foot -= nearer;
        guestsPace.Follow(guest.Object.Position);
        var ahead = guestsPace.Way * SpringSeconds;
        if ((turn?.GoesRound is { } round ? (player.Position, round) : turn?.Circles) is var (middle, way))
        {
            if (turn!.StaysInSight)
            {
                Want(Part.Watched, foot, height * BossHalf, height);
                Want(Part.Watched, middle + Maths.MoveTowards(Vector3.Zero, foot + ahead - middle, way), height * BossHalf, height);
            }

            // Its middle stays where it is, wherever he is, and one sees him come also while the hero stands.
            Want(Part.Head, middle - IntoPicture * way, way + half, 0);
            Want(Part.Head, middle + IntoPicture * way, way + half, turn.GoesRound is null ? height : height * 0.8f); // whoever is swung lies in the air
            Company();
            return;
        }

        if (BodyOf(guest.Object) is { } body)
        {
            var eyes = body.Eyes.At - nearer;
            var high = eyes.Y - foot.Y + (body.Model.Alive()?.Brow ?? 0) * guest.Object.LocalScale.Y; // he stretches, leaps and dances
            guestsHead = Math.Max(Math.Max(high, height * Stretches + body.HopsUp), guestsHead - LowersHead * Time.Delta);
            var room = mind.Alive() is { LandsAt: not null } ? high : guestsHead; // whoever charges stretches for nothing else: where he will end needs the room
            Want(Part.Head, eyes with { Y = foot.Y }, height * HalfHead, room);
            Want(Part.Head, eyes with { Y = foot.Y } + ahead, height * HalfHead, room);
            height = Math.Max(height, high);
            if (body.IsHopping)
                Want(Part.Goal, foot, height * HalfHead, height); // there he comes down: the picture is there sooner than he
        }

        if (mind.Alive() is { IsLaidFlat: true })
            (foot, height) = (foot - IntoPicture * (height / 2), height * LaidFlat);
        Want(Part.Guest, foot + ahead, Math.Max(half, turn?.RoomBeside ?? 0), height + (guest.IsOpen ? ArrowHeight : 0) + (mind.Alive()?.RoomAbove ?? 0));
        if (mind.Alive() is { LandsAt: { } place } leaper)
        {
            Want(Part.Head, ((foot + place) / 2) with { Y = place.Y }, 0, HeightOf(guest.Object) + leaper.LeapsUp);
            Want(leaper.IsOnTheWay ? Part.Goal : Part.Guest, place, half, height);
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

    /// <summary>How somebody goes over the ground, in paces a second. Whoever is suddenly elsewhere hasn't gone there.</summary>
    private struct Pace
    {
        private const float Seconds = 0.3f, HaltSeconds = 0.08f, Leaps = 14, Stands = 0.001f;
        private Vector3 at;

        public Vector3 Way { get; private set; }

        /// <param name="rises">1 if how fast they rise counts, too.</param>
        public void Follow(Vector3 here, float rises = 0)
        {
            if (Time.Delta <= 0)
                return;
            var now = (here - at) * new Vector3(1, rises, 1) / Time.Delta;
            Way = now.Length() > Leaps ? Vector3.Zero : Vector3.Lerp(Way, now, 1 - MathF.Exp(-Time.Delta / (Vector3.Dot(now - Way, Way) < 0 ? HaltSeconds : Seconds)));
            if (Way.Length() < Stands)
                Way = Vector3.Zero; // else it shrinks until no sum with it comes out right, and one looks nowhere
            at = here;
        }
    }
}
