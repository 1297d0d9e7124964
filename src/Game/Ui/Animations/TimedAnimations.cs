using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Plays the clip of its object now and then, by chance.</summary>
public sealed class Anim_PlayRandom : Component
{
    public float m_minTime;
    public float m_maxTime = 1;
    public float m_startDelay;
    public bool m_startRandom;
    public bool m_active;

    public void TriggerAnimation()
    {
        if (!m_active || GetComponent<ClipPlayer>() is not { } player)
            return;
        if (!player.IsPlaying)
            player.Play();
        CallLater(TriggerAnimation, Looks.Range(m_minTime, m_maxTime));
    }

    protected override void OnEnabled()
    {
        if (m_active)
            CallLater(TriggerAnimation, m_startRandom ? Looks.Range(m_minTime, m_maxTime) : m_startDelay);
    }

    protected override void OnDisabled() => CancelCalls(TriggerAnimation);
}

/// <summary>Plays one clip when the pointer comes over a drop target, and another when it leaves.</summary>
public sealed class Anim_OnHover : Component
{
    private const string DropTarget = "_DropTarget";

    public Camera? m_Camera;
    public ClipPlayer? m_target;
    public bool m_enabled;
    public string m_playAnimHover = "";
    public string m_playAnimUnhover = "";

    private bool m_triggered;

    public void MouseOver(bool isOver)
    {
        if (m_target != null)
            m_target.Play(isOver ? m_playAnimHover : m_playAnimUnhover);
    }

    public void EnableHover() => m_enabled = true;

    public void DisableHover()
    {
        m_enabled = false;
        Tell(false);
    }

    protected override void OnFixedStep()
    {
        if (!m_enabled || m_Camera == null)
            return;
        if (!Physics.Ray(m_Camera.RayAt(Input.Pointer), out var hit))
            Tell(false);
        else if (hit.Collider.Name == DropTarget)
            Tell(true);
    }

    private void Tell(bool isOver)
    {
        if (m_triggered == isOver)
            return;
        m_triggered = isOver;
        MouseOver(isOver);
    }
}

/// <summary>Plays the effect of its object in bursts, with pauses between them.</summary>
public sealed class Anim_ParticleDelay : Component
{
    /// <summary>From the beginning of one burst to the next, in seconds.</summary>
    public float m_MinDelay, m_MaxDelay;

    public float m_MinDuration, m_MaxDuration;

    private float m_NextTime;
    private float m_CurDuration;
    private float m_StartTime;

    public void RandomizeTimer()
    {
        m_NextTime = Time.Seconds + Looks.Range(m_MinDelay, m_MaxDelay);
        m_CurDuration = Looks.Range(m_MinDuration, m_MaxDuration);
    }

    protected override void OnFrame()
    {
        if (GetComponent<EffectPlayer>() is not { } effect)
            return;
        if (Time.Seconds > m_NextTime)
        {
            m_StartTime = Time.Seconds;
            RandomizeTimer();
            effect.Play();
        }

        if (Time.Seconds > m_StartTime + m_CurDuration)
            effect.Stop();
    }
}

/// <summary>Makes a sprite grey, or brings its colours back, as an animation says.</summary>
public sealed class AnimateSpriteSaturation : Component
{
    public float Saturation;

    protected override void OnFrame() => Surface.Of(Object)?.Set("_Saturation", Saturation);
}

/// <summary>Fades what its object shows as an animation says.</summary>
public sealed class AnimateWaveOpacity : Component
{
    public float opacity;

    protected override void OnFrame() => Surface.Of(Object)?.Set("_Opacity", opacity);
}
