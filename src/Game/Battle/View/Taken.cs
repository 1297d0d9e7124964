using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Something of the screen that somebody in the fight has flown off with, until they give it back.</summary>
public sealed class Taken : Component
{
    private const float Seconds = 0.55f, Beat = 9, Swings = 14;

    /// <summary>A blow makes it leap for so long, by so much of its size and so far round; the looser it is the more it swings and hangs down.</summary>
    private const float JoltSeconds = 0.35f, Leaps = 0.6f, Turns = 40, Looser = 2, Hangs = 14;

    private Vector3 place, left, grip;
    private float since, size, loose, joltedAt = float.MinValue;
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

    internal void Loosen(float share)
    {
        loose = share;
        Jolt();
    }

    internal void Jolt() => joltedAt = since;

    internal void GiveBack() => (holder, left, since) = (null, Object.LocalPosition, 0);

    protected override void OnCreated() => place = Object.LocalPosition;

    protected override void OnFrame()
    {
        since += Time.RealDelta;
        var gone = Maths.Smooth(Math.Min(1, since / Seconds));
        var (to, turn) = (place, 0f);
        var jolt = holder == null ? 0 : Math.Max(0, 1 - (since - joltedAt) / JoltSeconds);
        if (holder is { } held)
        {
            turn = Swings * (1 + Looser * loose) * MathF.Sin(since * Beat) + Turns * jolt;
            Object.Position = BattleUtil.WorldToScreenPoint(held());
            to = Object.LocalPosition with { Z = place.Z } - Vector3.UnitY * (Hangs * loose) - Vector3.Transform(grip * size, Quaternion.CreateFromAxisAngle(Vector3.UnitZ, turn * Maths.Radians));
        }

        Object.LocalPosition = Vector3.Lerp(left, to, gone);
        Object.LocalScale = new Vector3(Maths.Lerp(holder == null ? size : 1, holder == null ? 1 : size, gone) * (1 + Leaps * jolt));
        Object.LocalAngles = new Vector3(0, 0, turn);
        if (holder != null || gone < 1)
            return;
        Destroy();
        Object.AddComponent<NewButton>();
    }
}
