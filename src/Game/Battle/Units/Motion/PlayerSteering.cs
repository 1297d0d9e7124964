using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Where keys or a gamepad send the hero: nowhere while the player types, talks, watches who comes home, or has a page or a card before them.</summary>
internal static class SteeringKeys
{
    public static Vector2 Way => new Vector2(Input.Axis("Horizontal"), Input.Axis("Vertical")) is var way && way != Vector2.Zero
        && TextInput.Focused == null && !FightTouch.IsCovered && !Control.HasFullScreenUIActive()
        && Control.GetUIObject(UIPanelID.UIDialogue) == null && Control.GetUIObject(UIPanelID.UIBells) == null && Control.GetUIObject(UIPanelID.UIFubenTaskDialogue) == null ? way : Vector2.Zero;
}

/// <summary>Walks the player's unit by the keyboard or a gamepad, as the camera sees it.</summary>
public sealed class JoystickMove : Component
{
    private const float DeadZone = 0.1f;

    private bool isWalking, hasLetGo;

    protected override void OnFrame()
    {
        // A key that was still held in the fight steers nowhere.
        hasLetGo |= SteeringKeys.Way == Vector2.Zero;
        if (!hasLetGo)
            return;
        var v = new Vector3(SteeringKeys.Way.X, 0, SteeringKeys.Way.Y);
        var manager = CharacterManager.GetOrCreate();
        if (CharacterManager.playerCS.Alive()?.pm is not { } motion)
            return;
        if (MathF.Abs(v.X) <= DeadZone && MathF.Abs(v.Z) <= DeadZone)
        {
            if (isWalking)
                manager.PlayerStop();
            isWalking = false;
            return;
        }

        if (!isWalking && motion.isAutoMode)
        {
            manager.PlayerStop();
            motion.isAutoMode = false;
        }

        isWalking = true;
        var yaw = Camera.Main is { } camera ? camera.Object.Angles.Y : 0;
        v = Vector3.Transform(v, Maths.Turn(yaw, Vector3.UnitY));
        if (motion.CanMoveState())
            motion.Walker.Rotation = Quaternion.Slerp(
                motion.Walker.Rotation, Maths.LookRotation(v, Vector3.UnitY), MathF.Min(1, Time.Delta * 10));
        manager.PlayerMove(v);
    }
}

/// <summary>Sends the player's unit where the player taps the ground.</summary>
public sealed class GroundWalk : Component
{
    private Vector3? goal;

    protected override void OnFrame()
    {
        if (goal is not { } place)
            return;
        if (CharacterManager.playerCS.Alive()?.pm is not { isAutoMode: true } motion)
        {
            goal = null;
            return;
        }

        motion.Move(place, false);
        if (motion.nav.HasPath)
            return;
        goal = null;
        motion.Stop(true);
        motion.isAutoMode = false;
    }

    /// <summary>The player is led elsewhere.</summary>
    internal void Forget() => goal = null;

    private void OnTap(Vector3 point)
    {
        if (PanelExit.HasJustLeft || CharacterManager.playerCS.Alive()?.pm is not { } motion)
            return;
        CharacterManager.OrderGiven?.Invoke();
        motion.isAutoMode = true;
        goal = point;
    }
}
