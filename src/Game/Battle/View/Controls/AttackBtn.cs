using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Strikes for as long as it is held, by a finger or a key.</summary>
public sealed class AttackBtn : TouchBtn
{
    /// <summary>Shines while it is held.</summary>
    public SceneObject? Effect;

    /// <summary>True in every frame of the hold, then false once.</summary>
    [NotContent] public LongPressEvent? OnLongPress;

    /// <summary>The pink arrow that stands over whoever lies open, on the key that is meant by it.</summary>
    public SceneObject? Arrow;

    /// <summary>Held, it is pressed so often.</summary>
    private const float PressesAgain = 0.35f;

    private bool isHeldByKey;
    private bool isHolding;

    public delegate void LongPressEvent(bool b);

    /// <summary>A finger or a key is on it, whether or not the hero can strike just now.</summary>
    public bool IsDown { get; private set; }

    /// <summary>Shows how far blows reach.</summary>
    public SkillJoystick? attackJoystick { get; private set; }

    /// <summary>The hero has their hands free. While they haven't a press waits for them.</summary>
    public bool IsEnabled { get; set; } = true;

    protected override float PressedSize => 0.93f;

    /// <summary>A key stands for the finger, also before one has been shown the button.</summary>
    public void HoldByKey(bool isHeld)
    {
        if (isHeldByKey == isHeld && (!isHeld || IsActiveAndEnabled))
            return;
        isHeldByKey = isHeld;
        Tell();
    }

    /// <param name="isAsked">A blow is the answer now. Whoever holds the key has given it.</param>
    /// <param name="isOpen">A pink arrow says so.</param>
    internal void ShowAsked(bool isAsked, bool isOpen)
    {
        ShowWaiting(isAsked && !IsDown);
        Arrow.Alive()?.Active = isOpen && !IsDown;
    }

    /// <param name="isToRun">The player stands on red ground, and is to run: the one golden key would ask them to stay and strike. It works all the same.</param>
    internal void StepBack(bool isToRun)
    {
        const float pale = 0.45f, fades = 6;
        if (GetComponent<Widget>() is { } key)
            key.Alpha = Maths.MoveTowards(key.Alpha, isToRun ? pale : 1, fades * Time.RealDelta);
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        attackJoystick = GetComponent<SkillJoystick>();
    }

    protected override void OnFrame()
    {
        base.OnFrame();
        Tell();
    }

    protected override void OnDisabled()
    {
        base.OnDisabled();
        isHeldByKey = false;
        Tell();
    }

    /// <summary>However a hold ends, the listeners hear of it.</summary>
    private void Tell()
    {
        var isDown = isPressed || isHeldByKey;
        if (isDown && !IsDown)
            FightTouch.HeldSince = Time.Seconds;
        if (isDown && (!IsDown || Time.Seconds > FightTouch.PressedAt + PressesAgain))
            FightTouch.PressedAt = Time.Seconds;
        IsDown = isDown;
        if ((isPressed || isHeldByKey) && IsEnabled && !GuideMask.IsMaskOpen)
        {
            if (!isHolding)
                Sink(true);
            isHolding = true;
            OnLongPress?.Invoke(true);
            return;
        }

        if (!IsEnabled && (isPressed || isHeldByKey))
            FightTouch._instance.Alive()?.KeepBlow();
        if (isHolding)
        {
            isHolding = false;
            Sink(false);
            if (attackJoystick != null)
                attackJoystick.OnAttackPress(false);
            OnLongPress?.Invoke(false);
        }
    }
}
