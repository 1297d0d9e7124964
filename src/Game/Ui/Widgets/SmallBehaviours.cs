using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Colours the captions of tabs: one is chosen, the others aren't.</summary>
public sealed class ChangeColor : Component
{
    public Colour downColor = Colour.White;
    public Colour upColor = Colour.White;

    private static ChangeColor? instance;

    private List<Label> list = [];

    /// <summary>The latest one.</summary>
    public static ChangeColor? Instance => instance.Alive();

    public void SelectLabel(int index)
    {
        for (var i = 0; i < list.Count; i++)
            list[i].Colour = i == index ? downColor : upColor;
    }

    protected override void OnCreated()
    {
        instance = this;
        list = Object.Children.Select(c => c.GetComponentBelow<Label>()).OfType<Label>().ToList();
    }
}

/// <summary>Shows icons of gold and diamonds in the size that fits a line.</summary>
public sealed class SetScale : Component
{
    private static readonly Vector3 LineSize = new(0.6f, 0.6f, 0);

    protected override void OnStarted()
    {
        if (GetComponent<Sprite>() is not { SpriteName: "zuanshi" or "jinbi" } sprite)
            return;
        sprite.UseNaturalSize();
        Object.LocalScale = LineSize;
    }
}

/// <summary>Chooses the atlas of its sprite by a setting.</summary>
public sealed class AtlasToggle : Component
{
    public string m_PreferenceKey = "";
    public Atlas[] m_Atlas = [];

    private int m_CurState;

    public void UpdatePreferences()
    {
        m_CurState = Settings.Get(m_PreferenceKey, 0);
        if (m_CurState >= 0 && m_CurState < m_Atlas.Length && GetComponent<Sprite>() is { } sprite)
            sprite.Atlas = m_Atlas[m_CurState];
    }
}

/// <summary>Turns its object round and round.</summary>
public sealed class Rotate : Component
{
    private const float DegreesPerSecond = 100;

    public Vector3 angle;

    protected override void OnStarted() => angle = Object.Angles;

    protected override void OnFrame()
    {
        angle.Y += Time.Delta * DegreesPerSecond;
        Object.Angles = angle;
    }
}

/// <summary>Plays tweens again and again, with a pause by chance.</summary>
public sealed class TweenRepeater : Component
{
    public float m_MinDelay;
    public float m_MaxDelay;
    public Tween[] m_Tweens = [];

    public void FireTween()
    {
        foreach (var tween in m_Tweens)
            tween.Replay();

        CallLater(FireTween, Looks.Range(m_MinDelay, m_MaxDelay));
    }

    protected override void OnStarted() => FireTween();
}

/// <summary>Lets its object hop when it is touched.</summary>
public sealed class BtnStartClickTween : Component
{
    protected override void OnCreated() => Notices.Of(Object).Select = OnSelectHandle;

    private static void OnSelectHandle(SceneObject go, bool state)
    {
        if (state)
            FerrowUtil.BtnClickTweenScale(go);
    }
}
