namespace Harbour.Engine;

/// <summary>After a cut what one has just seen melts into the next picture, and with it whatever was there for a moment between the two.</summary>
internal sealed class Melting
{
    internal const float Seconds = 0.3f;

    /// <summary>What was seen longer ago, or before something else covered the screen, is no longer in one's eye.</summary>
    private const float Remembered = 0.25f;

    private RenderTexture? before;
    private float since = float.NegativeInfinity;

    /// <summary>The last picture.</summary>
    public float ShownAt { get; private set; } = float.NegativeInfinity;

    /// <summary>Keeps what was drawn last.</summary>
    public void Begin(PicturePasses passes, RenderTexture? last)
    {
        if (last == null || !last.IsDrawn || Time.RealSeconds - ShownAt is < 0 or > Remembered)
            return;
        if (before == null || before.Width != last.Width || before.Height != last.Height)
        {
            before.Alive()?.Free();
            before = new RenderTexture(last.Width, last.Height, hasDepth: false);
        }

        passes.Copy(last, before);
        since = Time.RealSeconds;
    }

    /// <summary>Lays what is left of it over the new picture.</summary>
    public void Lay(PicturePasses passes, RenderTexture picture)
    {
        ShownAt = Time.RealSeconds;
        var share = 1 - Maths.Smooth(Math.Clamp((ShownAt - since) / Seconds, 0, 1));
        if (share > 0 && before != null && before.Width == picture.Width && before.Height == picture.Height)
            passes.Cover(before, picture, share);
    }

    public void Free()
    {
        before.Alive()?.Free();
        before = null;
    }
}
