using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

// In the first two chapters foes are a company while somebody steers: they stand in a ring around their hero, with gaps, and step forward in turn (HeroTeamScene.Company). All of whoever is about to
// strike glows: one steps away, or strikes first. Whose great blow has missed lies open for a moment.
public partial class Monster_AI
{
    /// <summary>So far from their hero they wait, around a friend nearer, and so far from each other.</summary>
    private const float Ring = 2.4f, FriendsRing = 1.7f, Apart = 1.2f;

    private const float Nearest = 0.95f, AtPlace = 0.3f, Before = 1.3f;

    /// <summary>So far from where the ground ends they stand.</summary>
    private const float OffEdges = 0.7f;

    /// <summary>Who steps forward hurries, and gives up after so long. After the blow they leap back.</summary>
    private const float Hurries = 1.8f, TurnSeconds = 3.5f, LeapSeconds = 0.25f, LeapPace = 4;

    /// <summary>When a blow arrives, at a pace of one.</summary>
    private const float Arrives = 0.42f;

    /// <summary>Row with what it does to them to be struck as they wind up.</summary>
    private const long CaughtOut = 306000034;

    /// <summary>Row with what it does to them that what they warned of has missed, and how near the player's hero has to be to use it.</summary>
    private const long HasMissed = 306000035;
    private const float InReach = 4, OpenSeconds = 2;

    /// <summary>Who stands so far behind its shoulders, as a cosine, comes from behind; how long that opens it, and how long it minds its back then.</summary>
    private const float Behind = 0.4f, StartledFor = 1.4f, MindsBack = 5;
    private float mindsBackUntil;

    /// <summary>What one learns from it.</summary>
    internal const string StepAway = "GlowsBefore";

    /// <summary>With fewer of them left it would be said as the last one falls.</summary>
    private const int WorthTelling = 3;

    private static readonly Vector3 Hot = new(1, 0.2f, 0.05f);

    private float turnUntil, leapsUntil, strikesSince;
    private bool isStriking, isTrick;

    internal bool HasTurn => Time.Seconds < turnUntil;

    /// <summary>When it last had its turn.</summary>
    internal float HadTurn { get; private set; } = float.NegativeInfinity;

    /// <summary>It has drawn back, and its blow hasn't fallen yet.</summary>
    internal bool IsAboutToStrike => IsDrawingBack || isStriking && Time.Seconds < strikesSince + Arrives / Math.Max(thisCs.attackSpeed, 0.1f);

    private bool IsInCompany => targetCs != null && Team is { HasCompany: true } && !BattleUtil.IsBoss(thisCs.CharData);

    internal void TakeTurn() => (turnUntil, HadTurn) = (Time.Seconds + TurnSeconds, Time.Seconds);

    private void EndTurn() => turnUntil = 0;

    /// <summary>It is one of the last, and comes by itself.</summary>
    internal void ComeTo(CharacterState hero)
    {
        TakeTarget(hero);
        if (!BattleUtil.ReachPos(thisCs, hero, Ring))
            TakeTurn();
    }

    /// <summary>Once a frame: what one sees of its blow, and the leap back after it.</summary>
    private void FollowBlow()
    {
        var isInCompany = IsInCompany;
        thisCs.Haste = isInCompany && (HasTurn || IsBeforeHero()) ? Hurries : 1;
        var strikes = thisCs.mCurSkillStatus is >= SkillStatus.attack1 and <= SkillStatus.skill4;
        if (strikes && !isStriking)
            strikesSince = Time.Seconds;
        else if (isStriking && !strikes && isTrick)
            LookForMiss();
        else if (isStriking && !strikes)
            EndBlow();
        isStriking = strikes;
        isTrick = strikes && thisCs.mCurSkillNode is { alertedType: > 0 };
        if (!isInCompany)
            return;
        if (IsAboutToStrike && !Warned)
            Glow();
        else if (Time.Seconds < leapsUntil && thisCs.pm is { } motion && motion.CanMoveState() && BattleUtil.ReachPos(thisCs, targetCs!, FriendsRing))
            motion.FastMove(AwayFrom(targetCs!) * (LeapPace * Time.Delta), false);
    }

    private void EndBlow()
    {
        if (targetCs.Alive() is { } hero && hero == CharacterManager.Steered && CharacterManager.SteppedAt > strikesSince && !BattleUtil.ReachPos(thisCs, hero, thisCs.AttackRange + GameLibrary.GetExtendDis(hero)))
            FirstTimes.Learn(StepAway);
        if (HasTurn)
            (turnUntil, leapsUntil) = (0, HasRoomBehind ? Time.Seconds + LeapSeconds : 0);
    }

    /// <summary>Between the player and their hero one would see it under the buttons: it comes round to its place at a run.</summary>
    private bool IsBeforeHero() => targetCs == CharacterManager.Steered && ThirdCamera.instance.Alive() is { } view
        && Vector3.Dot(Object.Position - targetCs!.Object.Position, view.IntoPicture) < -Before;

    /// <summary>The player can't see who is after their hero: it strikes once they can.</summary>
    private bool IsUnseen => targetCs == CharacterManager.Steered && (IsInCompany || Global.isFightGuide) && Camera.Main != null && !BattleUtil.IsInView(Object.Position);

    /// <summary>The way there leads past the hero.</summary>
    private void ComeIntoPicture() => aiSkillHandler.WalkTo(targetCs!.Object.Position + ThirdCamera.Into * Nearest);

    /// <summary>Whoever stands exactly where their hero does goes backwards.</summary>
    private Vector3 AwayFrom(CharacterState hero)
    {
        var way = (Object.Position - hero.Object.Position) with { Y = 0 };
        return way.Length() < 0.01f ? -Object.Forward : Vector3.Normalize(way);
    }

    /// <summary>Nobody leaps back into rocks, or to an edge.</summary>
    private bool HasRoomBehind => targetCs != null && !Navigation.Ray(Object.Position, Object.Position + AwayFrom(targetCs) * (LeapPace * LeapSeconds + OffEdges), out _);

    /// <summary>What it has warned of is over. Whoever has stepped aside has earned a moment to strike.</summary>
    private void LookForMiss()
    {
        EndTurn();
        if (IsInCompany && !thisCs.isDie && CharacterManager.Steered is { isDie: false } hero && hero.MarkedAt < strikesSince && BattleUtil.ReachPos(thisCs, hero, InReach))
            LieOpen(hero);
    }

    /// <summary>What it was about has missed: any blow sends it flying now.</summary>
    internal void LieOpen(CharacterState by)
    {
        thisCs.AddStatesOf(HasMissed, by);
        Opening.Begin(thisCs, OpenSeconds);
    }

    private void Glow()
    {
        const float least = 0.15f, most = 0.6f, forOthers = 0.12f; // one still sees who they are
        thisCs.Dye(Hot, Maths.Lerp(least, targetCs == CharacterManager.Steered ? most : forOthers, (Time.Seconds - strikesSince) * thisCs.attackSpeed / Arrives));
        if (targetCs == CharacterManager.Steered && !StoryRules.IsFirstLevel && SceneBaseManager.instance.Alive()?.enemy.Count(static foe => foe.IsStanding() && !foe.Invincible) >= WorthTelling)
            FirstTimes.Ask(StepAway, thisCs);
    }

    /// <summary>Whoever fights, and is struck from behind by somebody who stands there, has seen nothing of it: for a moment it lies open. After that it looks over its shoulder for so long.</summary>
    private bool IsFromBehind(CharacterState attacker) => IsInCompany && attacker == CharacterManager.Steered && !attacker.IsShooter && !thisCs.IsOpen && !thisCs.isDie && thisCs.Keeps == 0 && !HasPost && Time.Seconds > mindsBackUntil
        && Vector3.Dot(Object.Forward, AwayFrom(attacker)) > Behind;

    private void Startle(CharacterState attacker)
    {
        mindsBackUntil = Time.Seconds + MindsBack;
        thisCs.AddStatesOf(CaughtOut, attacker);
        Opening.Begin(thisCs, StartledFor);
        if (FirstTimes.IsNew($"{nameof(IsFromBehind)} {GameLibrary.dungeonId}"))
            FightWords.Say(Object, FirstTimes.Another("StruckFromBehind"), RushWordsSeconds);
    }

    /// <summary>As it winds up the player's own hero has met it with a skill, or with the last blow of a row: nothing comes of its own.</summary>
    private void OnCaught(CharacterState attacker)
    {
        if (IsFromBehind(attacker))
            Startle(attacker);
        if (!IsAboutToStrike || !IsInCompany || attacker != CharacterManager.Steered || thisCs.LastBlow is not ({ site: > 0 } or { IsLastOfRow: true }))
            return;
        EndTurn();
        isStriking = false;
        threat.Alive()?.Cancel();
        thisCs.AddStatesOf(CaughtOut, attacker);
    }

    /// <summary>Where it waits around its hero, in degrees, and how much further back than the first row.</summary>
    internal (float Angle, float Back) Post { get; set; }

    /// <summary>Others have their turn: it takes its place in the ring, and keeps an eye on its hero. Nobody steps back from a hero who comes up to them.</summary>
    private void WaitInRing()
    {
        var hero = targetCs!.Object.Position;
        var ring = targetCs == CharacterManager.Steered ? Ring : FriendsRing;
        var far = Math.Min(Math.Max(ring, thisCs.AttackRange - AtPlace) + Post.Back, Math.Max(DistanceTo(hero), Nearest));
        var place = hero + Maths.Towards(Post.Angle, far);
        foreach (var other in SceneBaseManager.instance!.enemy)
        {
            if (other != null && other != thisCs && !other.isDie && (place - other.Object.Position) with { Y = 0 } is var off && off.Length() is > 0.01f and < Apart and var gap)
                place += off / gap * (Apart - gap);
        }

        if (place != hero && Navigation.Ray(hero, place + Vector3.Normalize(BattleUtil.Flat(place - hero)) * OffEdges, out var edge))
            place = edge.Position + edge.Normal * OffEdges;
        if (BattleUtil.ReachPos(Object.Position, place, AtPlace))
        {
            aiSkillHandler.Stand(false);
            thisCs.pm?.RotateTo(hero);
        }
        else
        {
            aiSkillHandler.WalkTo(place);
        }
    }
}
