using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// A button that keeps the finger which pressed it, wherever that goes, while other fingers hold other buttons. Reads its touches
/// before the panel's frame, so that a press is answered at once.
/// </summary>
[StageOrder(-1)]
public abstract class TouchBtn : Component
{
    /// <summary>A press becomes a drag once the square of the way has reached this.</summary>
    public const int DragThreshold = 40;

    private const int Nobody = -1;
    private const float SinkSeconds = 0.06f;

    /// <summary>So much of the way shows in the very frame of the press.</summary>
    private const float AtOnce = 0.5f;

    /// <summary>Shines, and beats, while a press is asked for, or a command waits for its moment.</summary>
    public SceneObject? Waits;

    private int fingerId = Nobody;
    private bool isPassUI;
    private bool dragStarted;
    private Vector2 dragPos;
    private Vector2 totalDelta;
    private GrowTween? sink;

    /// <summary>Takes touches so far beyond its picture.</summary>
    [Content] public float Reach { get; set; }

    public bool isPressed { get; private set; }

    /// <summary>Takes presses under other widgets too: a guide's mask.</summary>
    public void SetPassUI(bool pass) => isPassUI = pass;

    /// <summary>Gives way under the finger or a key, or comes back.</summary>
    public virtual void Sink(bool isDown)
    {
        if (sink == null)
        {
            sink = Object.AddComponent<GrowTween>();
            (sink.To, sink.Seconds) = (new Vector3(PressedSize, PressedSize, 1), SinkSeconds);
        }

        sink.Play(backwards: !isDown);
        if (isDown)
            sink.Sample(AtOnce);
    }

    /// <summary>It shines, and says nothing: words are elsewhere.</summary>
    internal void ShowWaiting(bool isWaiting)
    {
        if (Waits != null && Waits.Active != isWaiting)
            Waits.Active = isWaiting;
    }

    /// <summary>Whether something else lies over the button at a point.</summary>
    public bool IsOnUI(Vector2 scr) => !isPassUI && TouchRouter.Find(scr) != null;

    public bool IsInTouchRect(Vector2 scr)
    {
        if (Object.GetComponentBelow<Widget>() is not { } widget)
            return false;
        var room = new Vector2(Reach);
        return ScreenSpace.IsInside(scr, widget.Object, widget.LocalStart - room, new Vector2(widget.Width, widget.Height) + 2 * room);
    }

    protected virtual float PressedSize => 0.8f;

    /// <summary>A touch area of its own would hide the button from itself.</summary>
    protected override void OnCreated()
    {
        if (GetComponent<HitArea>() is { } area)
            area.Enabled = false;
    }

    protected override void OnFrame()
    {
        const float grows = 0.16f, beat = 7;
        if (Waits.Alive() is { Active: true } frame)
            frame.LocalScale = new Vector3(1 + grows * MathF.Abs(MathF.Sin(Time.RealSeconds * beat)));
        if (fingerId == Nobody)
            Begin();
        else
            Follow();
    }

    /// <summary>Hidden or switched off under the finger, it lets go without doing anything.</summary>
    protected override void OnDisabled()
    {
        if (!isPressed)
            return;
        (isPressed, fingerId) = (false, Nobody);
        OnCancelled();
    }

    protected virtual void OnPressed(bool pressed) { }

    protected virtual void OnCancelled() { }

    protected virtual void OnDragedBegin(Vector2 pt) { }

    protected virtual void OnDragging(Vector2 pt) { }

    protected virtual void OnDragedEnd(Vector2 pt) { }

    private void Begin()
    {
        var touches = Input.Touches;
        for (var i = 0; i < touches.Count; i++)
        {
            var touch = touches[i];
            if (touch.Phase != TouchPhase.Began || !IsInTouchRect(touch.Position) || IsOnUI(touch.Position))
                continue;
            (fingerId, isPressed, dragStarted) = (touch.Id, true, false);
            (dragPos, totalDelta) = (touch.Position, Vector2.Zero);
            OnPressed(true);
            return;
        }
    }

    private void Follow()
    {
        var touches = Input.Touches;
        for (var i = 0; i < touches.Count; i++)
        {
            if (touches[i].Id != fingerId)
                continue;
            Drag(touches[i].Position);
            if (touches[i].Phase is TouchPhase.Ended or TouchPhase.Cancelled)
                Release();
            return;
        }

        Release();
    }

    private void Drag(Vector2 pt)
    {
        totalDelta += Vector2.Abs(pt - dragPos);
        dragPos = pt;
        if (!dragStarted)
        {
            if (totalDelta.LengthSquared() < DragThreshold)
                return;
            dragStarted = true;
            OnDragedBegin(pt);
        }

        OnDragging(pt);
    }

    private void Release()
    {
        (isPressed, fingerId) = (false, Nobody);
        OnDragedEnd(dragPos);
        OnPressed(false);
    }
}
