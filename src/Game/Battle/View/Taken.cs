using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Something of the screen that somebody in the fight has flown off with, until they give it back.</summary>
public sealed class Taken : Component
{
    private const float Seconds = 0.55f, Beat = 9, Swings = 14;

    private Vector3 place, left, grip;
    private float since, size;
    private Func<Vector3>? holder;

    /// <param name="holder">Where they have it, in the world.</param>
    /// <param name="size">How large it is meanwhile.</param>
    /// <param name="grip">What they hold it by, seen from where it lies.</param>
    internal static Taken By(Func<Vector3> holder, SceneObject thing, float size, Vector3 grip = default)
    {
        var made = thing.AddComponent<Taken>();
        (made.holder, made.size, made.grip, made.left) = (holder, size, grip, made.place);
        return made;
    }

    internal void GiveBack() => (holder, left, since) = (null, Object.LocalPosition, 0);

    protected override void OnCreated() => place = Object.LocalPosition;

    protected override void OnFrame()
    {
        since += Time.RealDelta;
        var gone = Maths.Smooth(Math.Min(1, since / Seconds));
        var (to, turn) = (place, 0f);
        if (holder is { } held)
        {
            turn = Swings * MathF.Sin(since * Beat);
            Object.Position = BattleUtil.WorldToScreenPoint(held());
            to = Object.LocalPosition with { Z = place.Z } - Vector3.Transform(grip * size, Quaternion.CreateFromAxisAngle(Vector3.UnitZ, turn * Maths.Radians));
        }

        Object.LocalPosition = Vector3.Lerp(left, to, gone);
        Object.LocalScale = new Vector3(Maths.Lerp(holder == null ? size : 1, holder == null ? 1 : size, gone));
        Object.LocalAngles = new Vector3(0, 0, turn);
        if (holder != null || gone < 1)
            return;
        Destroy();
        Object.AddComponent<NewButton>();
    }
}
