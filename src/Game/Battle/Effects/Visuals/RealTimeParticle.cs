using Harbour.Engine;

namespace Harbour.Game;

/// <summary>For effects in a template: they go on while the game is paused or slow.</summary>
public sealed class RealTimeParticle : Component
{
    private List<EffectPlayer> players = [];

    protected override void OnCreated() => players = Object.GetComponentsBelow<EffectPlayer>(withInactive: true);

    protected override void OnFrame()
    {
        foreach (var player in players)
        {
            if (player != null && player.IsActiveAndEnabled)
                player.Advance(Time.RealDelta - Time.Delta);
        }
    }
}
