using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

// Some marks are his own body: he draws himself up, and runs or leaps to where they lie. Whoever has stepped aside finds him there, out of breath.
public partial class Boss_AI
{
    /// <summary>How long he is on his way: along the ground, and in the air. He takes off so that he lands with his blow.</summary>
    private const float RunSeconds = 0.45f, LeapSeconds = 0.9f, HighEnough = 1.5f;

    private const string DrawsHimselfUp = "span";
    private const float BeforeEdge = 0.4f, Back = 0.05f;

    private (Vector3 From, Vector3 To, float High, float Begins, float Lands)? leap;

    private void ComeAlong(float high, Vector3 place, float lands)
    {
        var from = Object.Position;
        if (Navigation.Ray(from, place, out var edge, Navigation.WalkMask))
            place = edge.Position - Vector3.Normalize(place - from) * BeforeEdge;
        // Who runs ends on his floor, where one sees him.
        for (var left = 1f; high < HighEnough && left > 0 && Floor is var (middle, far) && !BattleUtil.ReachPos(place, middle, far); left -= Back)
            place = Vector3.Lerp(from, place, left);
        if (!Navigation.Nearest(place, out var to, 1))
            return;
        leap = (from, to, high, Time.Seconds + lands - (high > HighEnough ? LeapSeconds : RunSeconds), Time.Seconds + lands);
        thisCs.pm!.RotateTo(to);
        GetComponent<ModelRenderer>().Alive()?.Act(DrawsHimselfUp);
    }

    /// <summary>True until he has landed.</summary>
    private bool ComesAlong()
    {
        if (leap is not var (from, to, high, begins, lands))
            return false;
        if (Time.Seconds < begins)
        {
            aiSkillHandler.Stand(true);
            return true;
        }

        thisCs.pm!.nav.Enabled = false;
        var gone = Math.Min(1, (Time.Seconds - begins) / (lands - begins));
        Object.Position = Vector3.Lerp(from, to, gone) + Vector3.UnitY * (4 * high * gone * (1 - gone));
        if (gone < 1)
            return true;
        Land();
        return false;
    }

    private void Land()
    {
        if (leap is not { To: var to, Begins: var begins })
            return;
        leap = null;
        if (Time.Seconds < begins)
            return;
        Object.Position = to;
        thisCs.pm!.nav.Enabled = true;
        Rolling.Dust(to);
        ThirdCamera.instance.Alive()?.DoShake(ActShake);
    }
}
