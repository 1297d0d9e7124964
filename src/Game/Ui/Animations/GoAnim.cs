/*
 * Drives lists of animation containers from one component, and separately slides a texture at a
 * steady rate. Reset readies the containers, which draw their waits and lengths; Start then notes
 * the time from which delays count. After that OnFrame steps the containers whose delay is over,
 * and each works out its own progress and writes the result to the object, Surface or lamp.
 * Scrolling keeps an offset per entry and writes it late in the frame.
 */
using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Plays several animations on its object at once: of its place, its look and its lamp.</summary>
public sealed class GoAnim : Component
{
    /// <summary>Speed of them all; a negative one plays backwards.</summary>
    public float TimeScale = 1;

    /// <summary>Where they begin, 0 to 1.</summary>
    public float TimeOffset;

    /// <summary>All share one wait and one length, drawn between these.</summary>
    public bool UseOverrides;
    public Vector2 OverrideRandomInterval;
    public Vector2 OverrideRandomDuration;

    public List<MaterialAnimContainer> AnimStack_Material = [];
    public List<TransformAnimContainer> AnimStack_Transform = [];
    public List<LightAnimContainer> AnimStack_Light = [];
    public bool PlayOnStart = true;
    public bool PlayOnEnable;

    private Surface? look;
    private LampLight? lamp;
    private bool m_isPlaying;
    private float m_startTime;
    private float m_timeScaleDuration;
    private float m_curTimeOverride;

    private IEnumerable<AnimContainer> All =>
        AnimStack_Material.Concat<AnimContainer>(AnimStack_Transform).Concat(AnimStack_Light);

    /// <summary>
    /// Doesn't call Reset: the containers go on from their present progress, and only their delays
    /// count anew.
    /// </summary>
    public void Play()
    {
        TimeScale = MathF.Abs(TimeScale);
        Start();
    }

    /// <summary>Turns round: twice in a row plays forwards again.</summary>
    public void PlayReverse()
    {
        TimeScale = -TimeScale;
        Start();
    }

    /// <summary>Stops, or goes on.</summary>
    public void Pause() => m_isPlaying = !m_isPlaying;

    public void Reset()
    {
        // Has to come before the loop, because each container's Reset draws from the Interval and
        // Duration set here.
        if (UseOverrides)
            DrawOverrides();
        foreach (var container in All)
        {
            // Zero leaves the progress where it is. A container still waiting out its interval has
            // its progress put back to 0 by Step, so the offset lasts only where there is no wait.
            if (TimeOffset != 0)
                container.CurTime = TimeOffset;
            if (container is TransformAnimContainer move)
                move.Reset(Object);
            else if (container is not MaterialAnimContainer material)
                container.Reset();
            else if (look is not null)
                material.Reset(look);
            container.ResetPlayCount();
        }
    }

    protected override void OnCreated()
    {
        look = Surface.Of(Object);
        lamp = GetComponent<LampLight>();
    }

    protected override void OnEnabled()
    {
        if (!PlayOnEnable)
            return;
        Reset();
        Start();
    }

    protected override void OnStarted()
    {
        if (PlayOnEnable)
            return;
        // Done even when PlayOnStart is off, so that a later Play finds the containers ready.
        Reset();
        if (PlayOnStart)
            Start();
    }

    protected override void OnFrame()
    {
        if (!m_isPlaying)
            return;
        var step = TimeScale * Time.Delta;
        if (UseOverrides)
            MoveOverrides(step);
        // Goes on during Pause: with a Delay of 2, a pause from second 1 to second 6 uses the
        // delay up, and the container moves at once afterwards.
        var passed = Time.Seconds - m_startTime;
        foreach (var move in AnimStack_Transform)
        {
            if (move.Delay < passed)
                move.Update(step);
        }

        foreach (var material in AnimStack_Material)
        {
            if (look is not null && material.Delay < passed)
                material.Update(step, look);
        }

        foreach (var light in AnimStack_Light)
        {
            if (lamp != null && light.Delay < passed)
                light.Update(step, lamp);
        }
    }

    private void Start() => (m_isPlaying, m_startTime) = (true, Time.Seconds);

    /// <summary>Each round of the shared clock draws a new wait and length.</summary>
    private void MoveOverrides(float step)
    {
        m_curTimeOverride += step / Math.Max(0.001f, m_timeScaleDuration);
        if (m_curTimeOverride is >= 0 and <= 1)
            return;
        // Keeps the part past the end either way: 1.1 becomes 0.1 and, backwards, -0.1 becomes
        // 0.9.
        m_curTimeOverride -= MathF.Floor(m_curTimeOverride);
        // The containers take the new values up at their next Reset; one with Loop set doesn't
        // reset itself at the end of a play.
        DrawOverrides();
    }

    private void DrawOverrides()
    {
        var wait = Looks.Range(OverrideRandomInterval.X, OverrideRandomInterval.Y);
        m_timeScaleDuration = Looks.Range(OverrideRandomDuration.X, OverrideRandomDuration.Y);
        foreach (var container in All)
            (container.Interval, container.Duration) = (new Vector2(wait), new Vector2(m_timeScaleDuration));
    }
}

/// <summary>How one texture slides.</summary>
[Content]
public sealed class UVScrollData
{
    /// <summary>Textures a second, to the right and up.</summary>
    public Vector2 uvAnimationRate = Vector2.UnitX;

    /// <summary>The rate differs by up to so much.</summary>
    public Vector2 uvRandomSpeed;

    public bool randomizeStart = true;

    internal Vector2 uvOffset;
}

/// <summary>Slides the texture of its object's picture on and on.</summary>
public sealed class GoScrollingUVs : Component
{
    public UVScrollData[] m_TextureScroller = [];
    public float m_timeScale = 1;

    private Surface? look;

    protected override void OnStarted()
    {
        look = Surface.Of(Object);
        foreach (var part in m_TextureScroller)
        {
            var (rate, more) = (part.uvAnimationRate, part.uvRandomSpeed);
            // An axis that can't move starts at 0, so the picture isn't shifted along it.
            if (part.randomizeStart)
                part.uvOffset = new Vector2(rate.X != 0 || more.X != 0 ? Looks.Value : 0,
                    rate.Y != 0 || more.Y != 0 ? Looks.Value : 0);
            // Changes the rate itself: 1 with a random speed of 0.2 ends up between 0.8 and 1.2
            // and stays so.
            part.uvAnimationRate += new Vector2(Looks.Range(-more.X, more.X), Looks.Range(-more.Y, more.Y));
        }
    }

    protected override void OnLateFrame()
    {
        foreach (var part in m_TextureScroller)
        {
            part.uvOffset += part.uvAnimationRate * Time.Delta * m_timeScale;
            // The offset grows past 1 unwrapped; the setter makes the texture repeat.
            if (look is not null)
                look.Offset = part.uvOffset;
        }
    }
}
