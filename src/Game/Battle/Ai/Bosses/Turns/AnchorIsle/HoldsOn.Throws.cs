using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

// Some of his people have seen enough, and keep away from whoever swings him. So he is thrown at them: he flies as the player lets go of the key, on his chain, for he doesn't let go himself, and comes back on it.
internal sealed partial class HoldsOn
{
    /// <summary>They stand so far from the middle, like pins, in one group, then in two and in three, each so wide; and so far from the hero, if there is room behind them: they go back so fast.</summary>
    private const float OfGroup = 2.3f, FarAside = 3.8f, KeepsAway = 3.2f, GoBackwards = 1.9f;

    /// <summary>He goes round no faster than this then, and slower from so many degrees before he points at them: there one lets go. Who does so sooner has him go on to there, and who is a little late meets them, too: one is told until so many degrees before it, and still has time to do it.</summary>
    private const float Aims = 250, Lingers = 0.65f, Soon = 40, Late = 45, InTime = 20;
    private const int Known = 2;

    /// <summary>How he flies, whom he meets on the way, and how he comes back: at once, or where the hero stands, and one sees that.</summary>
    private const float AimSize = 3, ThrownHigh = 0.7f, ThrownSeconds = 0.4f, Sweeps = 1.5f, BackHigh = 1.3f, BackSeconds = 0.55f, CaughtSeconds = 0.2f, Astray = 0.1f;

    private bool isThrown, wasHeld, isLetGo, hasMet;
    private int strayed, met;
    private SceneObject? foremost;

    /// <summary>All but the first two rows, and the last.</summary>
    private bool AreAway => row > 1 && !IsRing;

    private int Groups => row - 1;

    /// <summary>The group at which he is to be thrown: the one at which he points next, until it has been met.</summary>
    private Vector3 Pins(CharacterState hero)
    {
        if (foremost == null || !people.Contains(foremost))
            foremost = people.MinBy(one => (ToGo(hero, one.Position) + Late + 360) % 360)!;
        var group = people.FindAll(one => Between(one.Position, foremost.Position) < OfGroup);
        return group.Aggregate(Vector3.Zero, static (sum, one) => sum + one.Position) / group.Count;
    }

    /// <summary>So many degrees he still has to go until he points there.</summary>
    private float ToGo(CharacterState hero, Vector3 place) => MathF.IEEERemainder(Maths.Bearing(BattleUtil.Flat(place - hero.Object.Position)) - turn, 360);

    private bool IsAiming => AreAway && !isThrown && !isLetGo && people.Count > 0 && pace > Bowls && Time.Seconds > rowSince + ComesSeconds;

    /// <summary>Whoever lets go now meets them.</summary>
    private bool WouldMeet => IsAiming && CharacterManager.Steered is { } hero && ToGo(hero, Pins(hero)) > InTime;

    /// <summary>Where they are read as what they are: one before two. The first group stands to one side, the last to the other, and a third beyond the middle.</summary>
    private Vector3 Pin(int n, Vector3 side)
    {
        var (group, own) = (n % Groups, n / Groups);
        var way = Groups == 1 || group == 0 ? Vector3.Normalize(side) : group == 1 ? -Vector3.Normalize(side) : IntoPicture;
        var aside = (own + 1) / 2 * (own % 2 == 0 ? Apart : -Apart) * 0.8f;
        return Ground(Middle + way * (FarAside + MathF.Abs(aside) * 0.7f) + Maths.RightOf(way) * aside, 1, Middle + way * Aside);
    }

    private void KeepAway(CharacterState hero)
    {
        if (Time.Seconds < rowSince + ComesSeconds)
            return;
        foreach (var one in people.Where(one => one != leaper))
        {
            var way = BattleUtil.Flat(one.Position - hero.Object.Position);
            if (way.Length() is > 0.1f and < KeepsAway)
                one.Position = Ground(one.Position + Vector3.Normalize(way) * (GoBackwards * Time.Delta), 0.1f, one.Position);
            one.LookAt(hero.Object.Position);
        }
    }

    /// <summary>The player lets go of the key, and so of him.</summary>
    private void WatchKey(CharacterState hero)
    {
        if (Time.Seconds < rowSince + ComesSeconds)
            return;
        var isHeld = FightTouch.HeldFor > 0;
        isLetGo = !isHeld && (isLetGo || wasHeld && pace > Bowls);
        wasHeld = isHeld;
        if (!isLetGo)
            return;
        var pins = Pins(hero);
        var ahead = ToGo(hero, pins);
        if (ahead is > -Late and < Soon)
            Throw(hero, pins);
        else if (ahead < 0)
            Throw(hero, hero.Object.Position + Out * FarAside);
    }

    /// <summary>One sees at whom he will fly, for as long as letting go sends him there.</summary>
    private void ShowAim(CharacterState hero)
    {
        if (AreAway && people.Count > 0)
            aim.Position = Ground(Pins(hero), 1, Middle);
        aim.Active = WouldMeet || isLetGo;
    }

    private void Throw(CharacterState hero, Vector3 to)
    {
        (isThrown, isLetGo, hasMet) = (true, false, false);
        FightSounds.Tell("rush", Guest);
        Tossed.Begin(Guest.Object, () => to, ThrownHigh, ThrownSeconds, 0, () => ComeDown(hero, to));
    }

    private void Fly(CharacterState hero, Vector3 there)
    {
        foreach (var one in people.FindAll(one => Between(one.Position, there) < Sweeps))
        {
            hasMet = true;
            Bowl(one, hero);
        }

        hero.Object.LookAt(there with { Y = hero.Object.Position.Y });
        chain!.Thread(hero.Object.Position + Vector3.UnitY * Hand + Out * Arm, [there + Vector3.UnitY * Hand], 0, Middle.Y);
    }

    /// <summary>He hasn't let go. Where he has met nobody he comes back at who threw him.</summary>
    private void ComeDown(CharacterState hero, Vector3 there)
    {
        if (IsOver)
            return;
        Bang.At(there, hasMet ? 3 : 1);
        FightSounds.Tell("bowled", Guest);
        var place = hero.Object.Position;
        if (hasMet)
            met++;
        else
        {
            Say("SwungAstray", strayed++, WordsSeconds);
            if (leaper == null)
                ComeBackAt(hero, Forfeit(hero, Astray)); // else they are on red ground already
            nextLeap = Math.Max(nextLeap, Time.Seconds + ComesBackIn + Waiting);
        }

        Tossed.Begin(Guest.Object, () => hasMet ? At(hero) : place, BackHigh, hasMet ? BackSeconds : ComesBackIn, 1,
            () => Tossed.Begin(Guest.Object, () => At(hero), 0, CaughtSeconds, 0, () => (isThrown, pace, swungAt) = (false, Bowls, Time.Seconds)));
    }
}
