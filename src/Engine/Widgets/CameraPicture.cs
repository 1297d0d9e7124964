namespace Harbour.Engine;

/// <summary>
/// Shows on its <see cref="Picture"/> what a camera sees, in place of the screen. The camera films only while somebody looks; of
/// several pictures the one that was shown last has it.
/// </summary>
public sealed class CameraPicture : Component
{
    /// <summary>Pixels for one of the window, along each side: edges come out smooth.</summary>
    private const float Sharpness = 1.5f;

    private Camera? camera;
    private Picture? picture;
    private RenderTexture? canvas;

    /// <summary>Whose picture it is. It needs to be off until then.</summary>
    public Camera? Camera
    {
        get => camera.Alive();
        set
        {
            if (ReferenceEquals(camera, value))
                return;
            Leave();
            camera = value;
            if (IsActiveAndEnabled)
                Film();
        }
    }

    protected internal override void OnEnabled() => Film();

    /// <summary>Follows the size of the window, and takes the camera back from a picture that has gone.</summary>
    protected internal override void OnLateFrame()
    {
        if (camera != null && (camera.Target == null || (camera.Target == canvas && !IsAsLargeAsNeeded())))
            Film();
    }

    protected internal override void OnDisabled() => Leave();

    private void Film()
    {
        if (camera == null)
            return;
        if (picture == null)
            picture = Object.GetComponent<Picture>();
        if (picture == null)
            return;
        if (!IsAsLargeAsNeeded())
        {
            canvas.Alive()?.Free();
            var (width, height) = Needed(picture);
            picture.Texture = canvas = new RenderTexture(width, height);
        }

        camera.Target = canvas;
        camera.Enabled = true;
    }

    private void Leave()
    {
        if (camera != null && canvas != null && camera.Target == canvas)
        {
            camera.Enabled = false;
            camera.Target = null;
        }

        if (picture != null)
            picture.Texture = null;
        canvas.Alive()?.Free();
        canvas = null;
    }

    private bool IsAsLargeAsNeeded() => canvas != null && picture != null && (canvas.Width, canvas.Height) == Needed(picture);

    private static (int Width, int Height) Needed(Picture picture)
    {
        var density = (Window.Current?.Viewport.Height ?? Input.ScreenHeight) / (float)Input.ScreenHeight * Sharpness;
        return (Math.Max(1, (int)(picture.Width * density)), Math.Max(1, (int)(picture.Height * density)));
    }
}
