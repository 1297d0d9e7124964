using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Off the ground for as long as it lasts, and back on it at the end, wherever the flight broke off.</summary>
public abstract class AirAction : BaseAction
{
    /// <summary>Seconds from the ground to the top.</summary>
    protected const float mVerticalTime = 0.3f;

    public override void SetTargetEnable(bool b)
    {
        base.SetTargetEnable(b);
        if (b)
            ResetPosition();
        if (nav != null)
            nav.Enabled = b;
    }

    public override void ResetPosition() => Rise(0);

    protected void Rise(float height) => Object.Position = Object.Position with { Y = Origin.Y + height };
}

/// <summary>Rises, hangs and falls, spinning all the while.</summary>
public sealed class HitRollUpAction : AirAction
{
    private const float mVerticalSpeed = 2, Turn = 720;

    public override void LogicUpdate()
    {
        base.LogicUpdate();
        if (mDeltaTime > duration)
        {
            ResetPosition();
            return;
        }

        var fallen = Math.Max(0, mDeltaTime - Math.Max(mVerticalTime, duration - mVerticalTime));
        Rise(Math.Max(0, Math.Min(mDeltaTime, mVerticalTime) - fallen) * mVerticalSpeed);
        Object.Rotate(new Vector3(0, logicDeltaTime * Turn, 0));
    }
}

/// <summary>Thrown up, and falls as things do. After that it stands, and is still held.</summary>
public sealed class HithangAction : AirAction
{
    private const float mVerticalSpeed = 4;

    public override void LogicUpdate()
    {
        base.LogicUpdate();
        if (mDeltaTime <= 2 * mVerticalTime)
            Rise(mVerticalSpeed * mDeltaTime * (1 - mDeltaTime / (2 * mVerticalTime)));
        else if (nav != null && !nav.Enabled)
            Land();
    }

    private void Land()
    {
        ResetPosition();
        nav!.Enabled = true;
    }
}
