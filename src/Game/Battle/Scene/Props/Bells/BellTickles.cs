using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>The seventh bell tickles: they lie on their backs and laugh, longer than anything else that a bell does.</summary>
internal sealed class BellTickles : BellDeed
{
    private const float Falls = 0.3f, Thick = 0.22f;

    protected override Matrix4x4 Draw(float since)
    {
        var lies = Math.Clamp(since / Falls, 0, 1) * Math.Clamp((Seconds - since) / Falls, 0, 1);
        return Put(up: lies * (Thick - 0.5f + 0.05f * MathF.Abs(MathF.Sin(since * 14))), pitch: -85 * lies, roll: 22 * lies * MathF.Sin(since * 11 + Place), yaw: 40 * lies * MathF.Sin(since * 3 + Place));
    }

    protected override void Act(CharacterState foe, float since)
    {
        if (IsAt(Falls))
            Rolling.Dust(Object.Position);
    }
}
