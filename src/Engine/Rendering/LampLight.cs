using System.Numerics;

namespace Harbour.Engine;

/// <summary>A lamp that moves with its object: torches that are carried, spells that light the ground and their target.</summary>
public sealed class LampLight : Component
{
    [Content]
    public Colour Colour { get; set; } = Colour.White;

    /// <summary>Multiplies the colour; it may exceed 1 and change every frame.</summary>
    [Content]
    public float Strength { get; set; } = 1;

    [Content]
    public float Reach { get; set; } = 1.5f;

    internal Lamp Now => new(Object.Position, Reach, new Vector3(Colour.R, Colour.G, Colour.B) * Strength);

    protected internal override void OnEnabled() => Scenery.Current.MovingLamps.Add(this);

    protected internal override void OnDisabled() => Scenery.Current.MovingLamps.Remove(this);
}
