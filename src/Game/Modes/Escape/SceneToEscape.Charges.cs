using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

// In 2-4 whoever chases has no brakes. She locks on to a marked lane, and then shoots along it: past whoever has stepped aside,
// and into the crates at its end.
public partial class SceneToEscape
{
    /// <summary>A lane as those of acts.</summary>
    private const long Lane = 306000043;

    /// <summary>So far before the crates the hero is when it is marked, for so many seconds; half its width.</summary>
    private const float LockOn = 9, LockSeconds = 1.4f, LaneHalf = 0.75f;

    /// <summary>So fast she shoots. Then she waits until the hero is so far past her, if that doesn't take too long.</summary>
    private const float Shoots = 14, Crashes = 0.6f, ShootsAtMost = 1.5f, HasPassed = 1.6f, WaitsAtMost = 4;

    private EffectBossWarn? lane;
    private WobblyStack? target;
    private float shootsAt;

    private void Charge()
    {
        if (tale.Alive() is not { Charges: true, IsSliding: false }
            || StarBoss.Alive()?.GetComponent<CharacterState>() is not { } chaser
            || chaser.GetComponent<Boss_AI>() is not { } mind)
            return;
        if (CharacterManager.Steered is not { isDie: false } hero)
        {
            if (target != null)
                (target, mind.Enabled) = (null, true);
            return;
        }

        if (target == null)
        {
            if (hero.mCurSkillStatus != SkillStatus.run)
                return; // who stands still is bumped anyway
            target = stacks.Find(stack => stack.Alive() is { IsStanding: true }
                && LeftFrom(hero.Object) - LeftFrom(stack.Object) is > 0 and < LockOn).Alive();
            if (target != null && AISkillHandler.GetNode(Lane) is { } row)
                Lock(chaser, mind, row);
        }
        else if (target.IsStanding)
        {
            ShootAt(target, chaser, hero);
        }
        else if (LeftFrom(chaser.Object) - LeftFrom(hero.Object) > HasPassed || Time.Seconds > shootsAt + WaitsAtMost)
        {
            (target, mind.Enabled) = (null, true);
            SetOut();
        }
        else
        {
            chaser.moveSpeed = 0;
        }
    }

    /// <summary>Until she shoots she keeps behind the hero, but on her lane.</summary>
    private void ShootAt(WobblyStack crates, CharacterState chaser, CharacterState hero)
    {
        var way = BattleUtil.Flat(crates.Object.Position - chaser.Object.Position);
        var (along, left) = (Vector3.Normalize(way), way.Length());
        if (left < Crashes || Time.Seconds > shootsAt + ShootsAtMost)
        {
            crates.Push(hero);
            return;
        }

        var tooFar = Vector3.Dot(hero.Object.Position - chaser.Object.Position, along) - behind;
        var step = Time.Seconds > shootsAt ? Shoots * Time.Delta : Math.Clamp(tooFar, 0, bossSpeed * BackAgain * Time.Delta);
        chaser.pm?.nav.Move(along * Math.Min(step, left));
        chaser.pm?.RotateTo(crates.Object.Position);
    }

    private void Lock(CharacterState chaser, Boss_AI mind, SkillNode row)
    {
        mind.Enabled = false;
        shootsAt = Time.Seconds + LockSeconds;
        var from = chaser.Object.Position;
        var way = BattleUtil.Flat(target!.Object.Position - from);
        lane = lane.Alive() ?? Object.AddComponent<EffectBossWarn>();
        lane.Init(row, chaser, from, LockSeconds, Maths.Bearing(way),
            mark => Splash(row, chaser, mark), new Vector2(LaneHalf, way.Length()));
    }
}
