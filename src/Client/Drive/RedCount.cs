using System.Globalization;
using System.Numerics;
using Harbour.Engine;
using Harbour.Game;

namespace Harbour.Client;

/// <summary>
/// Whether red ground keeps its word to whoever steers: who stands on it as it comes down is hit, who stands on none isn't; it only goes out before that if its owner is stopped; one sees it for long
/// enough, and whose it is.
/// </summary>
public sealed class RedCount
{
    /// <summary>What comes down hits them so soon after, and whom something has just hit has so long to get away. Beside all red a smaller share of their health is no hit.</summary>
    private const float Along = 0.7f, Mercy = 1.3f, OneHit = 0.35f, Felt = 0.03f;

    /// <summary>So long one needs to see red ground, and then to walk off it.</summary>
    private const float Sees = 0.4f;

    /// <summary>Whoever was struck so shortly before it went out was stopped by that. Who lies open has stopped, too, and one sees it.</summary>
    private const float Stopped = 0.6f;

    /// <summary>For so many frames it has been nobody's.</summary>
    private const int Noticed = 3;

    /// <summary>Who runs to the green step doesn't see that it has moved by less.</summary>
    private const float Same = 0.3f, Glance = 0.3f;

    private readonly Dictionary<EffectBossWarn, Red> reds = [];
    private readonly List<(string What, float At, bool HasMet)> landed = [];
    private (float At, float Lost, string By) hit;
    private CharacterState? hero;
    private float lastHit = float.MinValue;
    private int health, met;
    private GreenStep step;
    private float stepAt = float.MinValue;

    private sealed record Red(int Number, string What, float Since, float Under, float On, IReadOnlyList<CharacterState> Makers, int Alone = 0);

    /// <summary>Each time that it hasn't, and when.</summary>
    public List<string> Lies { get; } = [];

    /// <summary>Once a frame.</summary>
    public void Look()
    {
        if (SceneBaseManager.instance.Alive() is not { isFinish: false } || CharacterManager.Steered is not { isDie: false } now)
        {
            reds.Clear();
            hero = null;
            return;
        }

        if (now != hero)
            (hero, health, lastHit) = (now, now.currentHp, Time.Seconds); // the one before has fallen
        LookAtHits(now);
        LookAtStep(now);
        foreach (var (mark, red) in reds.ToArray())
        {
            if (!mark.IsFree && mark.Number == red.Number)
                continue;
            reds.Remove(mark);
            if (red.On < Time.Seconds - 2 * Time.Delta && !HasMet(mark, red))
                continue;
            if (mark.LandedAt >= red.Since)
                landed.Add((red.What, mark.LandedAt, mark.HasMet && !red.Makers.Any(static one => one == null || one.isDie))); // who falls in that very moment strikes nobody
            else if (lastHit < red.Under && !red.Makers.Any(one => one == null || HasStopped(one, now)))
                Tell($"{red.What} went out by itself");
        }

        foreach (var mark in EffectBossWarn.Shown)
        {
            if (!mark.IsSeen || !mark.Threatens(now))
                continue;
            var red = reds.GetValueOrDefault(mark);
            if (red?.Number != mark.Number)
            {
                LookForOthers(mark);
                red = new Red(mark.Number, $"{mark.Trick}{(mark.Makers.FirstOrDefault() is { } maker && maker != null ? " of " + maker.GetMobaName() : "")}", Time.Seconds, 0, float.MinValue, mark.Makers);
            }

            if (mark.Outlives || mark.Makers.Count == 0 || !mark.Makers.All(EffectBossWarn.HasLeft))
                red = red with { Alone = 0 };
            else if ((red = red with { Alone = red.Alone + 1 }).Alone == Noticed)
                Tell(string.Create(CultureInfo.InvariantCulture, $"{red.What} stays for {mark.Lands - Time.Seconds:0.0} s after they have left"));

            if (mark.Meets(now))
            {
                if (red.Under == 0)
                {
                    red = red with { Under = Time.Seconds };
                    Judge(mark, now, red);
                }

                red = red with { On = Time.Seconds };
            }

            reds[mark] = red;
        }
    }

    /// <summary>It has come down on them, also if they stepped back onto it only then.</summary>
    private static bool HasMet(EffectBossWarn mark, Red red) => mark.LandedAt >= red.Since && mark.HasMet;

    /// <summary>One sees why nothing comes of it: its owner has left, lies open, was just struck, or has lost his own game.</summary>
    private static bool HasStopped(CharacterState owner, CharacterState hero) => EffectBossWarn.HasLeft(owner) || owner.IsOpen
        || owner.LastAttackBy == hero && hero.MetAt > Time.Seconds - Stopped || owner.GetComponent<Boss_AI>().Alive() is { HasLostGame: true };

    /// <summary>Nobody reads two reds over each other: of the same guest the next one comes when the last has struck.</summary>
    private void LookForOthers(EffectBossWarn mark)
    {
        const float together = 0.25f;
        var other = EffectBossWarn.Shown.FirstOrDefault(other => other != mark && other.IsSeen && mark.IsOfBoss && other.Makers.Intersect(mark.Makers).Any() && reds.ContainsKey(other)
            && MathF.Abs(other.Lands - mark.Lands) > together && mark.Overlaps(other));
        if (other != null)
            Tell(string.Create(CultureInfo.InvariantCulture, $"{mark.Trick} over another for {other.Lands - Time.Seconds:0.0} s"));
    }

    /// <summary>It has just come under them, or they onto it.</summary>
    private void Judge(EffectBossWarn mark, CharacterState now, Red red)
    {
        if (red.Since < Time.Seconds)
            return; // they have walked onto it
        met++;
        var (given, needs) = (mark.Lands - Time.Seconds + mark.Foretold, Sees + mark.DepthAt(now.Object.Position) / (now.moveSpeed * now.Haste));
        if (given < needs)
            Tell(string.Create(CultureInfo.InvariantCulture, $"{red.What} for {given:0.0} s where one needs {needs:0.0}"));
        if (GameLibrary.isBossChuChang)
            Tell($"{red.What} during an entrance");
        if (!GameLibrary.CanControlSwitch(now.pm))
            Tell($"{red.What} under somebody who can't leave");
        if (!mark.Outlives && mark.Makers.Count > 0 && !mark.Makers.Any(static one => one != null && BattleUtil.IsInView(one.Object.Position)))
            Tell($"{red.What} from somebody whom one doesn't see");
    }

    /// <summary>The green step that shows the way off lies where it was while one runs to it, unless that place is red by now, or a wall or a guest is in the way.</summary>
    private void LookAtStep(CharacterState hero)
    {
        const float near = 5, stands = 1.5f;
        var now = Camera.Main.Alive()?.WayOff ?? default;
        if (!now.IsWanted)
            return;
        var place = step.At;
        if (Time.Seconds < stepAt + Glance && Vector3.Distance(place, now.At) is var moved and > Same
            && !EffectBossWarn.IsMarkedFor(hero, place) && BattleUtil.ReachPos(hero.Object.Position, place, near) && !Navigation.Ray(hero.Object.Position, place, out _, Navigation.WalkMask)
            && !(GameLibrary.bossBlood.Alive()?.Boss.Alive() is { } guest && BattleUtil.ReachPos(guest.Object.Position, place, stands)))
            Tell(string.Create(CultureInfo.InvariantCulture, $"the green step leapt by {moved:0.0}"));
        (step, stepAt) = (now, Time.Seconds);
    }

    private void LookAtHits(CharacterState now)
    {
        var lost = (float)(health - now.currentHp) / now.maxHp;
        health = now.currentHp;
        if (lost > 0)
            lastHit = Time.Seconds;
        if (lost >= Felt)
        {
            if (hit.At == 0)
                hit = (Time.Seconds, lost, now.LastAttackBy is { } by && by != null ? by.GetComponent<Boss_AI>() is { } mind ? $"{mind.Does} of {by.GetMobaName()}" : by.GetMobaName() : "?");
            if (!reds.Any(static one => one.Value.On > Time.Seconds - OneHit || HasMet(one.Key, one.Value)) && !landed.Exists(static one => one.At > Time.Seconds - OneHit))
                Tell(string.Create(CultureInfo.InvariantCulture, $"{hit.By} took {lost:P0} beside all red"));
        }

        hit = Time.Seconds > hit.At + OneHit ? default : hit;
        foreach (var one in landed.Where(static one => Time.Seconds > one.At + Along).ToArray())
        {
            landed.Remove(one);
            if (one.HasMet && lastHit < one.At - Mercy)
                Tell($"{one.What} spared who stood on it", one.At);
        }
    }

    private void Tell(string what, float? at = null) => Lies.Add(string.Create(CultureInfo.InvariantCulture, $"{what} ({at ?? Time.Seconds:0.0})"));

    public override string ToString() => $"red ground: {met} times under the hero, {(Lies.Count == 0 ? "no lie" : $"{Lies.Count} lies: {string.Join(", ", Lies)}")}";
}
