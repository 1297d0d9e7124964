using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

// In 2-4 whoever chases has no brakes. She locks on to a marked lane, and then shoots along it: past whoever has stepped aside,
// and into the crates at its end. Whom she meets on it stops her, and she aims at the same crates once more.
public partial class SceneToEscape
{
    /// <summary>A lane as those of acts.</summary>
    private const long Lane = 306000043;

    /// <summary>So far before the crates the hero is when it is marked, for so many seconds; half its width.</summary>
    private const float LockOn = 9, LockSeconds = 1.4f, LaneHalf = 0.75f;

    /// <summary>So far before them one is told what they are for: one knows it before the ground is red.</summary>
    private const float Tells = LockOn + 8;

    /// <summary>Where she has been held up she shoots sooner, but never before one has seen it: after such a share of the way that whoever runs on still has to the crates.</summary>
    private const float BeforeCrates = 0.7f, LeastSeconds = 0.9f;

    /// <summary>So fast she shoots. Whoever is so far past her by the time that she has shaken off the crates has her behind them at once.</summary>
    private const float Shoots = 11, Fastest = 40, ShootsAtMost = 1.5f, HasPassed = 1.6f;

    /// <summary>Her bow is so far before her middle, and meets crates and heroes so near to it.</summary>
    private const float Bow = 0.7f, Meets = 0.55f, MeetsHero = 0.2f;

    /// <summary>Whoever has got away from under her bow is pushed so far off her lane, so quickly.</summary>
    private const float Clear = 1.3f, MakesWay = 9;

    private const float LooksSooner = 0.4f;

    /// <summary>For whoever isn't she turns round, away from them, and drives back past them: so fast, and by so many degrees a second.</summary>
    private const float DrivesBack = 6, TurnsRound = 360;

    /// <summary>So quickly she is back on her lane.</summary>
    private const float KeepsToIt = 8;

    private EffectBossWarn? lane;
    private WobblyStack? target;

    /// <summary>From when she has locked on until the hero is past her again, whatever has become of the crates meanwhile. After the last ones nobody is.</summary>
    internal bool IsCharging { get => field && tale.Alive() is { IsSliding: false }; private set; }

    /// <summary>What she is about to run into: a moment before she shoots one already looks there.</summary>
    internal Vector3? AboutToRam => IsCharging && target.Alive() is { IsStanding: true } crates && Time.Seconds > shootsAt - LooksSooner ? crates.Object.Position : null;

    private float shootsAt;
    private bool isOnWayBack;
    private Vector3 lockedFrom, lead;

    private void Charge()
    {
        if (tale.Alive() is { Charges: true } && StarBoss.Alive() is { } runs && CharacterManager.Steered is { } seen
            && stacks.Find(stack => stack.Alive() is { IsStanding: true } && BattleUtil.ReachPos(stack.Object.Position, runs.Position, Bow + Meets)).Alive() is { } met)
            met.Push(seen); // whatever she touches comes down on her, also as she slides past
        if (tale.Alive() is not { Charges: true, IsSliding: false }
            || StarBoss.Alive()?.GetComponent<CharacterState>() is not { } chaser
            || chaser.GetComponent<Boss_AI>() is not { } mind)
            return;
        if (CharacterManager.Steered is not { isDie: false } hero)
        {
            if (IsCharging)
                (IsCharging, mind.Enabled) = (false, true);
            return;
        }

        tale!.IsNearCrates = stacks.Exists(stack => stack.Alive() is { IsStanding: true } && LeftFrom(stack.Object) < LeftFrom(chaser.Object) && LeftFrom(hero.Object) - LeftFrom(stack.Object) < Tells);
        if (tale.IsNearCrates && chaser.moveSpeed > 0) // first one reads that it is time to run
            DeedLine.Begin(tale);
        if (!IsCharging)
        {
            if (hero.mCurSkillStatus != SkillStatus.run || chaser.moveSpeed == 0)
                return; // who stands still is bumped anyway, and whoever has bumped somebody is pleased for a while
            if (CharacterManager.IsSteered && Camera.Main != null && !BattleUtil.IsInView(chaser.Object.Position))
                return; // one sees whose lane it is
            target = stacks.Find(stack => stack.Alive() is { IsStanding: true } // also those that the hero has passed: she runs into whatever stands
                && LeftFrom(stack.Object) < LeftFrom(chaser.Object) && LeftFrom(hero.Object) - LeftFrom(stack.Object) < LockOn).Alive();
            if (target != null && AISkillHandler.GetNode(Lane) is { } row)
                Lock(chaser, hero, mind, row);
        }
        else if (target.Alive() is { IsStanding: true } crates)
        {
            ShootAt(crates, chaser, hero);
        }
        else if (LeftFrom(chaser.Object) - LeftFrom(hero.Object) > (isOnWayBack ? behind : HasPassed))
        {
            (IsCharging, mind.Enabled) = (false, true);
            SetOut();
        }
        else if (chaser.moveSpeed > 0)
        {
            isOnWayBack = true;
            DriveBack(chaser, hero);
        }
    }

    private void DriveBack(CharacterState chaser, CharacterState hero)
    {
        const float nearlyRound = 170;
        var left = Maths.DeltaAngle(chaser.Object.Angles.Y, Maths.Bearing(-lead));
        if (Math.Abs(left) > nearlyRound)
            left = Vector3.Dot(hero.Object.Position - chaser.Object.Position, Maths.RightOf(lead)) > 0 ? -nearlyRound : nearlyRound;
        var most = TurnsRound * Time.Delta;
        chaser.Object.Angles += new Vector3(0, Math.Clamp(left, -most, most), 0);
        chaser.pm?.nav.Move(chaser.Object.Forward * (DrivesBack * Time.Delta));
        MakeWay(chaser, hero);
    }

    /// <summary>She goes through nobody.</summary>
    private void MakeWay(CharacterState chaser, CharacterState hero)
    {
        if (Math.Abs(Vector3.Dot(hero.Object.Position - chaser.Object.Position, lead)) < Bow + Meets && OffLane(hero) is var aside && aside.Length() < Clear)
            hero.pm?.nav.Move((aside == default ? Maths.RightOf(lead) : Vector3.Normalize(aside)) * Math.Min(MakesWay * Time.Delta, Clear - aside.Length()));
    }

    /// <summary>Until she shoots she keeps behind the hero, but on her lane.</summary>
    private void ShootAt(WobblyStack crates, CharacterState chaser, CharacterState hero)
    {
        var way = BattleUtil.Flat(crates.Object.Position - chaser.Object.Position);
        var (along, left) = (Vector3.Normalize(way), way.Length());
        if (Time.Seconds > shootsAt + ShootsAtMost)
        {
            crates.Push(hero);
            return;
        }

        var ahead = Vector3.Dot(hero.Object.Position - chaser.Object.Position, along);
        var tooFar = ahead - behind;
        // Whoever stays on the red is met before the crates, however fast they run.
        var toCrates = BattleUtil.V3ToV2Dis(hero.Object.Position, crates.Object.Position) - Bow - Meets;
        var isMet = ahead > 0 && lane.Alive() is { } mark && mark.Meets(hero);
        var isOff = Time.Seconds > shootsAt;
        var shoots = isMet ? Math.Clamp(hero.moveSpeed * ahead / Math.Max(toCrates, 0.1f), Shoots, Fastest) : Shoots;
        var step = isOff ? shoots * Time.Delta : Math.Clamp(tooFar, 0, bossSpeed * BackAgain * Time.Delta);
        var toTouch = ahead - Bow - MeetsHero;
        if (isOff && isMet && toTouch < 2 * hero.moveSpeed * Time.Delta) // one sees her touch them first
        {
            lane!.Land();
            (IsCharging, chaser.GetComponent<Boss_AI>()!.Enabled) = (false, true);
            return;
        }

        var back = -OffLane(chaser); // whoever has bumped her has pushed her off it
        if (isOff && !isMet)
            MakeWay(chaser, hero);
        chaser.pm?.nav.Move(along * Math.Min(isOff && isMet ? Math.Min(step, toTouch) : step, left) + back * Math.Min(1, KeepsToIt * Time.Delta));
        chaser.pm?.RotateTo(crates.Object.Position);
        if (isOff)
            lane.Alive()?.EndBehind(chaser.Object.Position);
    }

    private Vector3 OffLane(CharacterState who) => BattleUtil.Flat(who.Object.Position - lockedFrom) is var way ? way - lead * Vector3.Dot(way, lead) : default;

    private void Lock(CharacterState chaser, CharacterState hero, Boss_AI mind, SkillNode row)
    {
        (IsCharging, isOnWayBack, mind.Enabled) = (true, false, false);
        chaser.pm?.nav.ResetPath();
        var seconds = Math.Clamp(BeforeCrates * (LeftFrom(hero.Object) - LeftFrom(target!.Object)) / Math.Max(hero.moveSpeed, 1), LeastSeconds, LockSeconds);
        shootsAt = Time.Seconds + seconds;
        var from = lockedFrom = chaser.Object.Position;
        var way = BattleUtil.Flat(target.Object.Position - from);
        lead = Vector3.Normalize(way);
        lane = lane.Alive() ?? Object.AddComponent<EffectBossWarn>();
        lane.Init(row, chaser, from, seconds + way.Length() / Shoots, Maths.Bearing(way), size: new Vector2(LaneHalf, way.Length()), lands: mark =>
        {
            if (Steered is { } there && Vector3.Dot(there.Object.Position - chaser.Object.Position, way) > 0)
                Splash(row, chaser, mark); // whomever she hasn't passed yet
        });
    }
}
