using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>The fifth bell: they play statues, and are good at it. Stone cracks, so each blow counts twice.</summary>
internal sealed class BellStatues : BellDeed
{
    private const float Cracks = 2, Turns = 0.3f;

    private float before = 1;

    protected override void Prepare() => before = Foe.Alive()?.Paced ?? 1;

    protected override Matrix4x4 Draw(float since)
    {
        foreach (var skin in Skins)
            skin.Alive()?.Stone = Math.Clamp(since / Turns, 0, 1);
        return Matrix4x4.Identity;
    }

    protected override void Act(CharacterState foe, float since) => foe.Paced = Cracks;

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        foreach (var skin in Skins)
            skin.Alive()?.Stone = 0;
        Foe.Alive()?.Paced = before;
    }
}
