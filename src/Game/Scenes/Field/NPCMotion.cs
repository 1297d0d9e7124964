using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Lets a person stand at ease and turn to the player who comes close.</summary>
public sealed class NPCMotion : Component
{
    private const float Near = 1.8f;
    private const float DegreesASecond = 240;

    /// <summary>Where the person looks when nobody is there.</summary>
    public float ownTurn;

    protected override void OnFrame()
    {
        var wanted = ownTurn;
        if (CharacterManager.playerCS.Alive() is { } player)
        {
            var way = player.Object.Position - Object.Position;
            if (way.LengthSquared() < Near * Near)
                wanted = MathF.Atan2(way.X, way.Z) / Maths.Radians;
        }

        var left = Maths.DeltaAngle(Object.Angles.Y, wanted);
        if (MathF.Abs(left) > 0.1f)
            Object.Angles = new Vector3(0, Object.Angles.Y + Math.Clamp(left, -DegreesASecond * Time.Delta, DegreesASecond * Time.Delta), 0);
    }
}
