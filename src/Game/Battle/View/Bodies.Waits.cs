using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

// Friends who have nothing to do just now take part in what the hero does: they look there, and show what they think of it, one after the other.
public sealed partial class Bodies
{
    /// <summary>After so many seconds on one spot somebody looks on, and one of them shows something each so many seconds, about.</summary>
    private const float Settled = 0.7f, Soonest = 0.9f, Latest = 1.9f;

    private static readonly string[] TakesPart = ["hurray", "point", "shout", "exclaim", "claps", "wonder"];

    private (CharacterState Who, ModelRenderer Body) keen;
    private float showsAt;
    private int shows;

    /// <summary>What it is about: the guest, else what the player does.</summary>
    private static Vector3? Matter =>
        (SceneBaseManager.instance.Alive()?.bossCs.Alive() is { isDie: false, Object.ActiveInTree: true } guest ? guest : CharacterManager.playerCS.Alive())?.GetComponent<ModelRenderer>()?.Face;

    private static bool LooksOn(CharacterState unit) =>
        !unit.IsMainHero && unit.GetComponent<Animator>().Alive()?.Current() is { State: { Name: "Idle" or "Prepare" } stands, NormalizedTime: var breaths } && breaths * stands.Clip.Length > Settled;

    private void TakePart()
    {
        if (keen.Body != null && (UIFubenTaskDialogue.IsOpen || !LooksOn(keen.Who)))
        {
            if (!UIFubenTaskDialogue.IsOpen)
                keen.Body.StopActing();
            keen = default;
        }

        if (Time.Seconds < showsAt || !CharacterManager.IsSteered || UIFubenTaskDialogue.IsOpen || cheering.Count > 0 || ThirdCamera.instance.Alive()?.Fallen != null || Matter is not { } there)
            return;
        for (var i = 0; i < units.Count; i++)
        {
            var unit = units[(i + shows) % units.Count];
            if (unit == null || !LooksOn(unit) || unit.GetComponent<ModelRenderer>() is not { IsActing: false } body || !friends.Contains(body))
                continue;
            var how = TakesPart[shows++ % TakesPart.Length];
            if (body.Act(how, at: how == "point" ? there : null))
                keen = (unit, body);
            break;
        }

        showsAt = Time.Seconds + Looks.Range(Soonest, Latest);
    }
}
