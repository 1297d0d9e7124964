namespace Harbour.Engine;

/// <summary>Moves a named place of an effect on its way, in the effect's own time.</summary>
public sealed class EffectMover : Component
{
    private EffectPlayer? player;

    /// <summary>Which of the effect's points it is.</summary>
    [Content]
    public int Index { get; set; }

    protected internal override void OnEnabled() => Move(0);

    protected internal override void OnFrame() => Move(player.Alive()?.Age ?? 0);

    private void Move(float seconds)
    {
        if (player == null)
            player = Object.GetComponentAbove<EffectPlayer>();
        if (player.Alive()?.Effect is { } effect && Index < effect.Points.Length)
            Object.LocalPosition = effect.Points[Index].PlaceAt(seconds);
    }
}
