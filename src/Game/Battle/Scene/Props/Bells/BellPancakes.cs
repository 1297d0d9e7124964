using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>The sixth bell lands on them, as it were: they are flat as pancakes at once, which costs them a good part of what they have.</summary>
internal sealed class BellPancakes : BellDeed
{
    private const float Lands = 0.25f, Flat = 0.16f, Wide = 1.5f, Pops = 0.4f, Costs = 0.35f, GuestsCosts = 0.09f;

    protected override Matrix4x4 Draw(float since)
    {
        var pops = Math.Clamp((since - Seconds + Pops) / Pops, 0, 1);
        var flat = Math.Clamp((since - Lands) / 0.07f, 0, 1) * (1 - pops);
        return Put(Maths.Lerp(1, Wide, flat), Maths.Lerp(1, Flat, flat) + 0.4f * MathF.Sin(pops * MathF.PI), middle: 0);
    }

    protected override void Act(CharacterState foe, float since)
    {
        if (!IsAt(Lands))
            return;
        Rolling.Dust(Object.Position);
        FightSounds.Tell("cake_piece", foe);
        if (Place == 0)
            ThirdCamera.Shake(2);
        Hurt(Costs, GuestsCosts);
    }
}
