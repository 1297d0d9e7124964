/*
 * Gives widgets motion through four components that work apart from one another. A frame animation
 * adds start, ping-pong and end-of-play handling to its base class, and a button component turns
 * pointer events into parameters of an animator. A third sets one named parameter on an animator
 * found above it. The last builds a strip of quads between two objects: its frame step notes their
 * places in its own space, and its drawing step works from those noted places.
 */
using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Plays the sprites whose names begin alike, and can tell somebody when it is done.</summary>
public sealed class UISpriteAnimationExt : FrameAnimation
{
    /// <summary>Told by this operation, with the animation, when one that doesn't loop has ended.</summary>
    public SceneObject? mNotifyObject;
    public string mFunction = "";

    public bool mAutoPlay = true;

    private bool mLoop = true;
    private bool mPingPong;
    private int mOffset;

    public int frames => Frames.Count;

    public int framesPerSecond
    {
        // Drops the fraction, so a Rate of 12.5 reads as 12.
        get => (int)Rate;
        set => Rate = value;
    }

    /// <summary>Where it begins the first time.</summary>
    [Content]
    public int startOffset
    {
        get => mOffset;
        // A negative value is ignored and the earlier offset stays.
        set => mOffset = value < 0 ? mOffset : value;
    }

    public string namePrefix
    {
        get => Prefix;
        set => Prefix = value;
    }

    [Content]
    public bool loop
    {
        get => mLoop;
        set => SetRepeat(value, mPingPong);
    }

    /// <summary>Back and forth.</summary>
    [Content]
    public bool pingPong
    {
        get => mPingPong;
        set => SetRepeat(mLoop, value);
    }

    public bool isPlaying => IsPlaying;

    public void RebuildSpriteList() => FindFrames();

    public void Reset()
    {
        Play();
        if (!mAutoPlay)
            Stop();
    }

    /// <summary>
    /// Target and operation are read when the animation ends, not here, so both may be set or
    /// changed after creation.
    /// </summary>
    protected override void OnCreated() => Finished += () =>
    {
        if (mNotifyObject != null)
            mNotifyObject.Send(mFunction, this);
    };

    protected override void OnEnabled()
    {
        base.OnEnabled();
        if (!mAutoPlay)
            Stop();
    }

    protected override void OnStarted() => Skip(mOffset);

    private void SetRepeat(bool loops, bool turns)
    {
        (mLoop, mPingPong) = (loops, turns);
        // Not looping wins over ping-pong: loop false with pingPong true gives Once. Both flags
        // are kept, so turning loop on later gives PingPong without setting it again.
        Repeat = !loops ? TweenRepeat.Once : turns ? TweenRepeat.PingPong : TweenRepeat.Loop;
    }
}

/// <summary>Lets an animator show what happens to a button: it knows "Disabled", "Hover", "Pressed" and "Click".</summary>
public sealed class MechanimButton : Component
{
    public Animator? m_animator;
    public Label[] m_labels = [];

    private HitArea? m_collider;

    public bool isEnabled
    {
        // Without a hit area this stays false, even after being set to true.
        get => Enabled && m_collider != null && m_collider.Enabled;
        set => SetState(value);
    }

    public void SetState(bool active)
    {
        if (m_collider != null)
            m_collider.Enabled = active;
        Say("Disabled", !active);
    }

    public void SetText(string text)
    {
        foreach (var label in m_labels)
            label.Text = text;
    }

    protected override void OnCreated()
    {
        if (m_animator == null)
            m_animator = GetComponent<Animator>();
        m_collider = GetComponent<HitArea>();
    }

    /// <summary>
    /// Writes the present state back, so that the animator's "Disabled" flag agrees with the hit
    /// area each time the component is enabled.
    /// </summary>
    protected override void OnEnabled() => SetState(isEnabled);

    private void OnHover(bool over) => Say("Hover", over);

    private void OnPress(bool down) => Say("Pressed", down);

    private void OnClick()
    {
        if (m_animator != null)
            m_animator.SetTrigger("Click");
    }

    private void Say(string flag, bool value)
    {
        if (m_animator != null)
            m_animator.SetBool(flag, value);
    }
}

/// <summary>Sets something off in the animator above, by itself whenever it is shown.</summary>
public sealed class MechAnimTrigger : Component
{
    public string m_Trigger = "";
    public bool m_TriggerOnEnable = true;

    private Animator? m_Anim;

    public void FireTrigger()
    {
        if (IsThere())
            m_Anim!.SetTrigger(m_Trigger);
    }

    public void SetMechBool(bool animValue)
    {
        if (IsThere())
            m_Anim!.SetBool(m_Trigger, animValue);
    }

    public void SetMechBoolTrue() => SetMechBool(true);

    public void SetMechBoolFalse() => SetMechBool(false);

    protected override void OnCreated()
    {
        m_Anim = Object.GetComponentAbove<Animator>();
        IsThere();
    }

    protected override void OnEnabled()
    {
        if (m_TriggerOnEnable)
            FireTrigger();
    }

    /// <summary>
    /// The assignment yields false, so with no animator this switches the component off and also
    /// answers no; callers may use m_Anim only after a yes.
    /// </summary>
    private bool IsThere() => m_Anim != null || (Enabled = false);
}

/// <summary>An arched line between two objects, with a texture that runs along it.</summary>
public sealed class LineConnectorScrolling : Picture
{
    public int segmentCount = 20;
    public float curveHeight = 2;
    public SceneObject? start;
    public SceneObject? end;

    /// <summary>Textures a second.</summary>
    public float scrollSpeed;

    /// <summary>Textures to a unit of length.</summary>
    public float initialXUVScale = 1;

    /// <summary>Width of the line.</summary>
    public float lineWidth = 8;

    /// <summary>
    /// Both ends in this object's own space, as last noted by OnFrame; a difference from them calls
    /// for a redraw.
    /// </summary>
    private (Vector3 Start, Vector3 End) ends;
    private float slid;

    protected override void OnFrame()
    {
        if (start == null || end == null)
            return;
        // Falling U moves the pattern from start towards end when the speed and the UV scale are
        // positive.
        slid -= Time.Delta * scrollSpeed;
        var now = (Object.ToLocal(start.Position), Object.ToLocal(end.Position));
        if (ends != now || scrollSpeed != 0)
            Redraw();
        ends = now;
    }

    protected override void Draw(QuadList to, Lettering lettering)
    {
        var length = Vector3.Distance(ends.Start, ends.End);
        // Ends in the same place would leave no direction to take the width from.
        if (Texture == null || segmentCount < 1 || length == 0)
            return;
        Texture.Repeats = true;
        var quads = to.Add(Texture, segmentCount);
        for (var i = 0; i < segmentCount; i++)
        {
            var (from, next) = ((float)i / segmentCount, (float)(i + 1) / segmentCount);
            var (one, other) = (At(from, length), At(next, length));
            // Turns the segment's direction a quarter to the left and gives it half the width:
            // from (0, 0) to (10, 0) with lineWidth 8 it is (0, 4), so the strip reaches from -4
            // to 4.
            var side = Vector3.Normalize(new Vector3(one.Y - other.Y, other.X - one.X, 0)) * lineWidth / 2;
            SetCorner(ref quads[i * 4], one - side, from, 0);
            SetCorner(ref quads[i * 4 + 1], one + side, from, 1);
            SetCorner(ref quads[i * 4 + 2], other + side, next, 1);
            SetCorner(ref quads[i * 4 + 3], other - side, next, 0);
        }

        void SetCorner(ref QuadCorner corner, Vector3 place, float share, float v) => corner = new QuadCorner
        {
            Position = place,
            Uv = new Vector2(share * length * initialXUVScale + slid, v),
            Colour = Colour,
            Look = new QuadLook { Straight = Texture!.IsPremultiplied ? (byte)0 : (byte)1 },
        };
    }

    private Vector3 At(float share, float length)
    {
        // Zero at both ends and highest halfway: length 200 and curveHeight 2 raise the middle by
        // 200 * 2 * 0.1 = 40.
        var arch = length * curveHeight * 0.1f * MathF.Sin(share * MathF.PI);
        return Vector3.Lerp(ends.Start, ends.End, share) + new Vector3(0, arch, 0);
    }
}
