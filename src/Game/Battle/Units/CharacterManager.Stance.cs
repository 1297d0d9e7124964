using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

// Whoever shoots stands where the player sees them and whom they strike.
public sealed partial class CharacterManager
{
    /// <summary>Whoever shoots glides to a better place while they strike: out of a boss's body, and nearer to whom one would see under the buttons. It costs no blow.</summary>
    private void KeepBowsDistance(CharacterState hero)
    {
        const float arm = 0.4f, pace = 1.6f, justNow = 0.5f;
        if (Time.Seconds - struckAt > justNow || hero.attackTarget.Alive() is not { isDie: false } foe || !hero.IsShooter
            || hero.pm is not { canControlSwitch: 0, nav: { } legs } || SteeringKeys.Way != Vector2.Zero)
            return;
        var way = (hero.Object.Position - foe.Object.Position) with { Y = 0 };
        if (foe.state != Modestatus.Boss)
        {
            ComeIntoPicture(hero, legs, way);
            return;
        }

        var far = way.Length();
        var room = Bodies.RoomBetween(foe, hero) + arm;
        if (far >= room)
        {
            StepOutFromBehind(hero, foe, legs, way);
            return;
        }

        way = far > 0.01f ? way / far : -hero.Object.Forward;
        legs.Move(way * Math.Min(room - far, pace * Time.Delta));
    }

    /// <summary>A guest who stands between them and the player would hide them: they glide aside until both are seen.</summary>
    private static void StepOutFromBehind(CharacterState hero, CharacterState guest, NavigationAgent legs, Vector3 way)
    {
        const float pace = 1.4f, ahead = 0.5f, half = 0.45f, own = 0.3f, behind = 2.5f;
        if (!StoryRules.IsStory || ThirdCamera.instance.Alive()?.IntoPicture is not { } into)
            return;
        var (tall, right) = (ThirdCamera.HeightOf(guest.Object), Maths.RightOf(into));
        var aside = Vector3.Dot(way, right);
        var (deep, left) = (Vector3.Dot(way, into), tall * half + own - Math.Abs(aside));
        var side = right * (aside < 0 ? -1 : 1);
        if (deep > 0 && deep < tall * behind && left > 0 && !EffectBossWarn.IsMarkedFor(hero, hero.Object.Position + side * ahead))
            legs.Move(side * Math.Min(left, pace * Time.Delta));
    }

    /// <summary>Beyond whom they fight a hero is small, and the other stands at the lower edge: they come down towards the player.</summary>
    private static void ComeIntoPicture(CharacterState hero, NavigationAgent legs, Vector3 way)
    {
        const float most = 1.6f, pace = 1.4f, ahead = 0.5f;
        if (!StoryRules.IsStory || ThirdCamera.instance.Alive()?.IntoPicture is not { } into || Vector3.Dot(way, into) - most is not (> 0 and var tooFar)
            || EffectBossWarn.IsMarkedFor(hero, hero.Object.Position - into * ahead))
            return;
        legs.Move(-into * Math.Min(tooFar, pace * Time.Delta));
    }
}
