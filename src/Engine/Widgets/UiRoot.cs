using System.Numerics;

namespace Harbour.Engine;

/// <summary>
/// The top of the interface: object "UI Root" with its child "Camera". The screen is two world units high, whatever the
/// design height, so one unit of the design is 2 / design height in the world.
/// </summary>
public sealed class UiRoot : Component
{
    public const string ObjectName = "UI Root";
    public const string CameraName = "Camera";

    /// <summary>Layer of everything on the screen.</summary>
    public const int Layer = 5;

    private float designHeight = 720;

    /// <summary>The root of the running game, or null before it has one.</summary>
    public static UiRoot? Current { get; private set; }

    /// <summary>The running game's design height, also before it has a root.</summary>
    public static float CurrentHeight => Current == null ? 720 : Current.DesignHeight;

    /// <summary>Height of the screen in the units that widgets are placed in.</summary>
    [Content]
    public float DesignHeight
    {
        get => designHeight;
        set
        {
            designHeight = Math.Max(1, value);
            if (Object is not null)
                Scale();
        }
    }

    public UiCamera? Camera => Object.GetComponentBelow<UiCamera>(withInactive: true);

    /// <summary>Makes the interface's root with its camera, to stay across scenes.</summary>
    public static UiRoot Make()
    {
        var top = new SceneObject(ObjectName) { Layer = Layer };
        top.KeepAcrossScenes();
        new SceneObject(CameraName, top).AddComponent<UiCamera>();
        return top.AddComponent<UiRoot>();
    }

    protected internal override void OnCreated()
    {
        Current = this;
        Object.GetOrAddComponent<Panel>();
        Scale();
    }

    protected internal override void OnDestroyed()
    {
        if (ReferenceEquals(Current, this))
            Current = null;
    }

    private void Scale() => Object.LocalScale = new Vector3(2 / designHeight);
}

/// <summary>Looks at the interface. Nothing on the screen is ever cut off in depth.</summary>
public sealed class UiCamera : Component
{
    /// <summary>One bit for each layer that is drawn.</summary>
    [Content]
    public int LayerMask { get; set; } = -1;
}
