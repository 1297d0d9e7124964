using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

public static partial class Global
{
    /// <summary>How far the last background was stretched.</summary>
    [OutlivesAccount] public static Vector3 parentScale = Vector3.One;
}

/// <summary>Stretches a background, made for one shape of screen, over the one there is.</summary>
public sealed class UIBackgroundAdjustor : Component
{
    public float standard_width = 1280;
    public float standard_height = 720;

    protected override void OnCreated()
    {
        var wider = Input.ScreenWidth / (float)Input.ScreenHeight / (standard_width / standard_height);
        Object.LocalScale = Global.parentScale = wider > 1 ? new Vector3(wider, 1, 1) : new Vector3(1, 1 / wider, 1);
    }
}

/// <summary>Lets a flat camera see as much across on a taller screen.</summary>
public sealed class UICameraAdjustor : Component
{
    public float standard_width = 1280;
    public float standard_height = 720;

    protected override void OnCreated()
    {
        var taller = standard_width / standard_height / (Input.ScreenWidth / (float)Input.ScreenHeight);
        if (taller > 1 && GetComponent<Camera>() is { } camera)
            camera.OrthographicSize = taller;
    }
}

/// <summary>Marks a child of a stretched background that stretches with it.</summary>
public sealed class IsBgSprite : Component;

/// <summary>Takes the background's stretch back from its other children: buttons keep their shape.</summary>
public sealed class PanelBtnRestScale : Component
{
    protected override void OnStarted()
    {
        foreach (var child in Object.Children.Where(c => c.GetComponent<IsBgSprite>() == null))
            child.LocalScale = new Vector3(1 / Global.parentScale.X, 1 / Global.parentScale.Y, 1);
    }
}
