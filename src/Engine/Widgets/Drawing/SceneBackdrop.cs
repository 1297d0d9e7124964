using System.Numerics;

namespace Harbour.Engine;

/// <summary>
/// What lies behind a page: the scene, out of focus and dimmed. Taken once, when the first page that shows it opens, so that
/// the scene itself may rest meanwhile.
/// </summary>
internal sealed class SceneBackdrop : Texture
{
    private static readonly Vector4 Veil = new(0x12 / 255f, 0x1D / 255f, 0x50 / 255f, 158 / 255f);

    private readonly DrawList list;
    private readonly RenderTexture picture = new(320, 180);
    private PicturePasses? passes;
    private bool wasWanted;

    /// <param name="list">What the interface shows.</param>
    public SceneBackdrop(DrawList list)
    {
        this.list = list;
        (Width, Height) = (picture.Width, picture.Height);
        (IsPremultiplied, IsSolid) = (true, true);
    }

    /// <summary>That of the window, or null without one.</summary>
    public static SceneBackdrop? Current { get; set; }

    /// <summary>A page lies over the whole scene, and has its picture already.</summary>
    public bool HidesScene(Window window)
    {
        if (!wasWanted)
            return false;
        list.Update(window); // the page may just have gone
        return list.FillsTheScreen;
    }

    /// <summary>Called with the scene drawn and the widgets not yet: takes the picture if a page begins to show it.</summary>
    public void Update()
    {
        var isWanted = IsShown();
        if (isWanted && !wasWanted)
            (passes ??= new PicturePasses()).Dim(ScreenPicture.Current, picture, Veil);

        wasWanted = isWanted;
    }

    public override uint Upload() => picture.Upload();

    protected internal override void Free()
    {
        picture.Free();
        passes?.Free();
        passes = null;
        base.Free();
    }

    private bool IsShown()
    {
        for (var p = 0; p < list.Panels.Count; p++)
        {
            var panel = list.Panels[p];
            for (var b = 0; panel.Panel.Enabled && b < panel.Batches.Count; b++)
            {
                if (ReferenceEquals(panel.Batches[b].Texture, this))
                    return true;
            }
        }

        return false;
    }
}
