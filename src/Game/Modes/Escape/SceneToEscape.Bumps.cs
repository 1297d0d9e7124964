using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

// Whoever is caught up with is bumped on: that costs something, and after some of them the chaser has the hero for a moment.
public partial class SceneToEscape
{
    /// <summary>
    /// In the first two chapters, whose foes are gentle, each hit costs this share of the health that one has left besides, and
    /// at least that of all: one had better run.
    /// </summary>
    private const float EarlyHit = 0.22f, LeastHit = 0.04f;

    /// <summary>
    /// In a tale each bump costs this share of all health, and whoever is caught is mopped along the way. The first time they are told that their gold is next, then half of it goes. The first few leave them so much health;
    /// whoever still doesn't run is beaten.
    /// </summary>
    private const float TaleHit = 0.14f, LeftByTale = 0.35f, CaughtSeconds = 3.2f, MopsAlong = 1.3f;

    private const int Gentle = 3;

    /// <summary>Whoever has just caught somebody doesn't slip at once.</summary>
    private const float EnjoysIt = 0.7f;

    /// <summary>Whoever is mopped along comes so far.</summary>
    private const float Mopped = 3;

    /// <summary>Who is bumped flies on, so far in all, slower and slower; and the picture shakes.</summary>
    private const float Bumped = 1.1f, BumpPace = 7, Shaken = 0.16f;

    private Vector3 shove;
    private float caughtAt = float.MinValue;

    private float Left => playerbeAtt7 < Gentle ? LeftByTale : 0;

    /// <summary>Who runs behind only bumps: that is counted by itself.</summary>
    protected override void OnStruck(CharacterState hero, CharacterState attacker)
    {
        if (StarBoss == null)
            base.OnStruck(hero, attacker);
    }

    /// <summary>Whoever gets away at the last moment has the wind behind them.</summary>
    internal override void NoteDodge(CharacterState hero)
    {
        if (StarBoss != null && !IsCharging)
            RushOn(hero);
    }

    private void CountHit(CharacterState attacker)
    {
        if (StarBoss == null || attacker == null || attacker.Object != StarBoss)
            return;
        if (StoryRules.IsEarly && !IsCharging && Steered is { isDie: false } hero) // what is red costs enough by itself
            hero.Hp((int)(tale.Alive() is { Catches: true } ? MathF.Min(hero.maxHp * TaleHit, MathF.Max(0, hero.currentHp - hero.maxHp * Left))
                : MathF.Max(hero.currentHp * EarlyHit, hero.maxHp * LeastHit)), HUDType.DamageEnemy, true, attacker, false);
        shove = Steered is { isDie: false } runner
            && (runner.Object.Position - attacker.Object.Position) with { Y = 0 } is var way && way != default
            ? Vector3.Normalize(way) * Bumped : default;
        FirstCamera.instance.Alive()?.Tremble(Shaken);
        HoldUp(Pleased);
        NoteSlip();
        playerbeAtt7++;
        UIESGold.instance.Alive()?.AttackChange(playerbeAtt7);
        if (tale.Alive() is { Catches: true } && CharacterManager.Steered is { isDie: false } caught)
            Catch(caught);
    }

    /// <summary>That is a joke, and from the second time on it costs half of what they have picked up; nobody is stuck for it.</summary>
    private void Catch(CharacterState hero)
    {
        shove = (RunsTo ?? hero.Object.Forward) * Mopped;
        const int ears = 0, gold = 1, goldNext = 2;
        var isWarned = playerbeAtt7 > 1;
        var dirt = isWarned ? Glod / 2 : 0;
        tale!.Catch(dirt > 0 ? gold : isWarned ? ears : goldNext);
        Glod -= dirt;
        caughtAt = Time.Seconds;
        UIESGold.instance.Alive()?.GoldChange(Glod);
        if (playerbeAtt7 == Gentle)
            hero.Hp((int)MathF.Min(0, hero.currentHp - hero.maxHp * LeftByTale), HUDType.Cure, true, hero, false);
        SetOut(); // with the mop
        CallLater(() => HoldUp(CaughtSeconds - MopsAlong), MopsAlong);
        CallLater(() =>
        {
            if (StarBoss != null && tale.Alive() is { IsSliding: false })
                Prompt?.ShowRun(RunSeconds);
        }, CaughtSeconds - RunSeconds);
    }

    private void FlyOn()
    {
        if (shove == default || Steered is not { isDie: false, pm: { } motion })
            return;
        var step = shove * Math.Min(1, BumpPace * Time.Delta);
        motion.nav.Move(step);
        shove = shove.Length() < 0.02f ? default : shove - step;
    }

    /// <summary>Whoever was thrown off the way is back on it at once: nobody waits out there.</summary>
    private void KeepOnWay()
    {
        const float on = 0.1f, near = 4;
        if (StarBoss != null && Steered is { isDie: false } hero
            && !Navigation.Nearest(hero.Object.Position, out _, on, Navigation.WalkMask)
            && Navigation.Nearest(hero.Object.Position, out var ground, near, Navigation.WalkMask))
            hero.Object.Position = ground;
    }
}
