using System.Numerics;
using Harbour.Engine;
using Harbour.Game;

namespace Harbour.Client;

// As people fight who don't think of the picture: now and then past a guest, to strike him from behind as the player sees it, and off red ground up the picture, with a dodge if there is one.
public sealed partial class Steering
{
    /// <summary>So often they go past him, so long they try, by so many degrees beside the middle of his far side they are content, and from so far away they set out.</summary>
    private const float PassesEvery = 6, TriesToPass = 2.5f, FarEnough = 35, AtGuest = 5;

    /// <summary>The next step around him leads by so many degrees, and so far from him.</summary>
    private const float RoundStep = 50, Clear = 0.5f;

    private float passesAt, passesUntil;
    private Vector3 beyond;

    /// <summary>Where the player looks, along the ground.</summary>
    private static Vector3 UpThePicture => Camera.Main is { } camera ? Vector3.Normalize(camera.Object.Forward with { Y = 0 }) : Vector3.UnitZ;

    /// <summary>The next step to the far side of a guest, as one saw it when one set out; none for who is there, has tried for long enough, or isn't at him.</summary>
    private Vector3? StepBeyond(CharacterState hero, Vector3 here)
    {
        if (!isPassing || GameLibrary.bossBlood.Alive()?.Boss.Alive() is not { isDie: false } guest || Vector3.Distance(guest.Object.Position, here) > AtGuest)
            return null;
        if (Time.Seconds > passesAt)
            (passesAt, passesUntil, beyond) = (Time.Seconds + PassesEvery, Time.Seconds + TriesToPass, UpThePicture);
        var (from, goal) = (Maths.Bearing(here - guest.Object.Position), Maths.Bearing(beyond));
        if (Time.Seconds < passesUntil && Math.Abs(Maths.DeltaAngle(from, goal)) > FarEnough)
            return guest.Object.Position + Maths.Towards(from + Math.Clamp(Maths.DeltaAngle(from, goal), -RoundStep, RoundStep), ThirdCamera.HalfOf(guest.Object) + Clear);
        passesUntil = 0;
        return null;
    }

    /// <summary>Off red ground one presses the dodge, too, on the way.</summary>
    private Key[] Dodge(CharacterState hero, Key[] way)
    {
        if (!isPassing || FightTouch._instance.Alive() is not { } controls || hero.CharData?.attrNode?.skills?.FirstOrDefault(static skill => skill is { IsWayOut: true })?.site is not (> 0 and var site)
            || controls.GetSkillBtn(site) is not { isCD: false, IsEnabled: true })
            return way;
        Press(way);
        driver.Hold(Skills[site - 1], LookPeriod);
        return way;
    }
}
