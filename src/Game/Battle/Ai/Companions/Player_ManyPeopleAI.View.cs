using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

// Nobody stands between the player's hero and the eye: whoever does goes on to the side of the hero and fights from there.
public partial class Player_ManyPeopleAI
{
    /// <summary>There one is in the way: so far before the hero, as one sees it, and so far to each side.</summary>
    private const float FromBefore = 0.3f, ToBefore = 4, ToSide = 0.8f;

    /// <summary>Where one goes: so far aside, and a little before the hero. Who isn't there after so long gives up, and tries again later.</summary>
    private const float Aside = 1.35f, ALittle = 0.2f, StepSeconds = 1.5f, RestSeconds = 0.5f;

    private float stepUntil;
    private Vector3 besideHero;

    private bool ClearsTheView()
    {
        if (CharacterManager.Steered is not { } hero || hero == thisCs || ThirdCamera.instance.Alive() is not { } camera)
            return false;
        if (Time.Seconds < stepUntil && !BattleUtil.ReachPos(Object.Position, besideHero, 0.2f))
        {
            aiSkillHandler.WalkTo(besideHero);
            return true;
        }

        var (into, way) = (camera.IntoPicture, Object.Position - hero.Object.Position);
        var right = Vector3.Cross(Vector3.UnitY, into);
        var (before, side) = (-Vector3.Dot(way, into), Vector3.Dot(way, right));
        if (Time.Seconds < stepUntil + RestSeconds || before is < FromBefore or > ToBefore || MathF.Abs(side) > ToSide)
            return false;
        foreach (var sign in (ReadOnlySpan<int>)[side < 0 ? -1 : 1, side < 0 ? 1 : -1])
        {
            besideHero = hero.Object.Position + right * (sign * Aside) - into * ALittle;
            if (thisCs.pm!.nav.Ray(besideHero, out _) || EffectBossWarn.IsMarkedFor(thisCs, besideHero))
                continue;
            stepUntil = Time.Seconds + StepSeconds;
            return true;
        }

        return false;
    }
}
