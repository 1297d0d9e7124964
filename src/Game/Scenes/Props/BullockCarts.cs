using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Drives the escorted cart along its way.</summary>
public sealed partial class BullockCarts : Component
{
    private const float AtPoint = 0.5f;

    /// <summary>The cart has arrived.</summary>
    [NotContent] public Action? OnArrDes;

    /// <summary>Its way, point by point.</summary>
    [NotContent] public IReadOnlyList<SceneObject> Way = [];

    private int next;
    private bool isDriving;

    /// <summary>The cart may drive.</summary>
    public bool isMove { get; set; } = true;

    /// <summary>The point that it drives to; none after the last.</summary>
    public SceneObject? autoPoint => next < Way.Count ? Way[next] : null;

    protected override void OnFixedStep()
    {
        if (autoPoint is not { } goal || GetComponent<CharacterState>() is not { isDie: false, pm: { } motion })
            return;
        if (!isMove || GameLibrary.isBossChuChang)
        {
            if (isDriving)
                motion.Stop(true);
            isDriving = false;
            return;
        }

        isDriving = true;
        if (Flat(goal.Position - Object.Position) > AtPoint)
        {
            motion.Move(goal.Position, true);
            return;
        }

        if (++next < Way.Count)
            return;
        motion.Stop(true);
        OnArrDes?.Invoke();
    }

    private static float Flat(Vector3 way) => new Vector2(way.X, way.Z).Length();
}
