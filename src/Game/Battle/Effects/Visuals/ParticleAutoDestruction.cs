using Harbour.Engine;

namespace Harbour.Game;

/// <summary>For effects in a template: the object is put away when the last of them is over. What loops stays.</summary>
public sealed class ParticleAutoDestruction : Component
{
    protected override void OnStarted()
    {
        var players = Object.GetComponentsBelow<EffectPlayer>();
        if (players.Count > 0 && !players.Exists(static player => player.IsLooping))
            CallLater(PutAway, players.Max(static player => player.Effect.Alive()?.Length ?? 0));
    }

    private void PutAway() => Object.Active = false;
}
