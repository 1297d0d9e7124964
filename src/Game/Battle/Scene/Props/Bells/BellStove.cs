using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>The ninth bell: they have left the stove on. Whoever can runs home; a guest runs round in circles, and wears himself out.</summary>
internal sealed class BellStove : BellDeed
{
    private const float Sees = 0.9f, Late = 0.15f, Turn = 1.1f, Steps = 0.2f, Costs = 0.03f, Each = 0.5f;

    protected override Matrix4x4 Draw(float since) => since < Sees ? Put(up: 0.25f * MathF.Sin(Math.Clamp(since / 0.4f, 0, 1) * MathF.PI))
        : Put(up: 0.1f * MathF.Abs(MathF.Sin(since / Steps * MathF.PI)), roll: 10 * MathF.Sin(since / Steps * MathF.PI), yaw: 360 * (since - Sees) / Turn, pitch: 12);

    protected override void Act(CharacterState foe, float since)
    {
        if (foe.state == Modestatus.Monster)
        {
            if (IsAt(Sees + Late * Place) && Hero is { } hero && SceneBaseManager.instance.Alive() is not HeroTeamScene { HasCrowdAct: true })
                GoesHome.Begin(foe, hero);
        }
        else if (IsEach(Each, Sees))
        {
            Hurt(0, Costs);
        }
    }
}
