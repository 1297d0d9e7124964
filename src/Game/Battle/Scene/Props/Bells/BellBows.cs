using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>The eighth bell: they take the player for somebody great, and bow. While they do all skills are ready again and again.</summary>
internal sealed class BellBows : BellDeed
{
    private const float Each = 1.1f, Deep = 62, Ready = 0.8f;

    protected override Matrix4x4 Draw(float since) => Put(pitch: Deep * MathF.Pow(MathF.Sin(since / Each * MathF.PI), 2), middle: 0);

    protected override void Act(CharacterState foe, float since)
    {
        if (Hero is { } hero)
            foe.Object.LookAt(hero.Object.Position with { Y = foe.Object.Position.Y });
        if (Place == 0 && IsEach(Ready))
            FightTouch._instance.Alive()?.ReadySkills();
    }
}
