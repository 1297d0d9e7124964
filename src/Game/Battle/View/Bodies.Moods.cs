using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

// Bodies tell the fight: a guest's outline says which blow comes, and heroes' faces what it is like for them.
public sealed partial class Bodies
{
    /// <summary>So many marks that come down together are all of the floor; so many lanes go all around him.</summary>
    private const int AllOfFloor = 6, AllAround = 3;

    /// <summary>What comes down within so many seconds is one blow, and so far from his skin he doesn't reach with his own hands.</summary>
    private const float Together = 0.15f, OutOfReach = 0.9f;

    /// <summary>Who is taller, or stands on something, gathers downwards: rising to his full height he would leave the picture with his head, and what he stands on.</summary>
    private const float Towers = 1.8f;

    /// <summary>So quickly a face changes, and so long one is glad that a wave is over, or that a guest lies open.</summary>
    private const float Changes = 12, Glad = 2.2f, Hurts = 0.7f;

    private float gladUntil;
    private bool hadFoes;

    /// <summary>Whatever he has marked, all of him shows by which blow it comes, until it falls.</summary>
    private static void ShowWindUp()
    {
        if (Guest is not { } guest || guest.GetComponent<ModelRenderer>() is not { IsActiveAndEnabled: true } body || Math.Abs(body.TurnedOver) > Rolls || guest.IsOpen || body.BrokenFor > 0
            || guest.GetComponent<Boss_AI>().Alive()?.Turn is { IsHisRed: false })
            return;
        EffectBossWarn? next = null;
        foreach (var mark in EffectBossWarn.Shown)
        {
            if (mark.IsSeen && mark.IsBy(guest) && (next == null || mark.Lands < next.Lands))
                next = mark;
        }

        var setsOff = guest.GetComponent<Boss_AI>().Alive()?.SetsOffAt;
        if (next == null || setsOff < Time.Seconds)
            return;
        var (from, along) = next.Middle;
        body.WindUp(BlowOf(next, guest, body, setsOff is not null), from + along - body.Foot, setsOff ?? next.Lands);
    }

    private static Blow BlowOf(EffectBossWarn mark, CharacterState guest, ModelRenderer body, bool comesAlong)
    {
        if (comesAlong)
            return mark.IsRound ? Blow.Leap : Blow.Charge;
        var together = 0;
        foreach (var other in EffectBossWarn.Shown)
            together += other.IsBy(guest) && other.Lands < mark.Lands + Together ? 1 : 0;
        if (mark.IsVast || together >= AllOfFloor)
            return Blow.Burst;
        if (mark.IsRing || !mark.IsRound && together >= AllAround)
            return Blow.Spin;
        if (!mark.IsRound)
            return Blow.Charge;
        if (ThirdCamera.HeightOf(guest.Object) > Towers || guest.GetComponent<Boss_AI>().Alive()?.Turn is { IsUp: true })
            return Blow.Leap;
        return mark.Covers(body.Foot, GirthOf(body) + OutOfReach) ? Blow.Slam : Blow.Throw;
    }

    /// <summary>In talks and at a guest's end faces belong to those.</summary>
    private void ShowMoods()
    {
        if (Company.IsTalking || ThirdCamera.instance.Alive()?.Fallen != null)
            return;
        var hasFoes = crowd.Count > 0 || Guest is { IsOpen: false };
        if (hadFoes && !hasFoes)
            gladUntil = Time.Seconds + Glad;
        hadFoes = hasFoes;
        foreach (var friend in friends)
            friend.Mien = friend.Mien.Towards(friend.GetComponent<CharacterState>() is { } hero && MoodOf(hero) is { } mood ? Mien.Named(mood) : default, 1 - MathF.Exp(-Changes * Time.Delta));
    }

    private string? MoodOf(CharacterState hero) => hero switch
    {
        _ when cheering.ContainsKey(hero.Object) => "beaming",
        _ when hero == CharacterManager.Steered && Time.Seconds < hitAt + Hurts => "strained",
        _ when hero == CharacterManager.Steered && IsDodging => "gritted",
        _ when LooksOn(hero) && Time.Seconds < answer.At + AtTheLatest => answer.IsRight ? "beaming" : "afraid",
        { mCurSkillStatus: SkillStatus.skill4 } => "fierce",
        { mCurSkillStatus: >= SkillStatus.skill1 and < SkillStatus.skill4 } => "gritted",
        _ when EffectBossWarn.Awaits(hero) => "afraid",
        { mCurSkillStatus: >= SkillStatus.attack1 and < SkillStatus.skill1 } => "determined",
        _ when Time.Seconds < gladUntil => "glad",
        _ => hadFoes ? "determined" : null,
    };
}
