using System.Numerics;

namespace Harbour.Engine;

/// <summary>
/// Texts, boxes and buttons above everything, for developers. Components call it in their GUI hook, anew in each frame; what
/// isn't called for is gone. Areas are left, top, width and height on the 1280 x 720 picture, from its upper left corner.
/// </summary>
public static class Overlay
{
    public static void Text(Vector4 area, string text, int size = 18, Colour? colour = null) =>
        Next(area)?.Write(text, size, colour ?? Colour.White);

    public static void Box(Vector4 area, Colour colour) => Next(area)?.Fill(colour);

    /// <summary>True in the frame in which it is clicked.</summary>
    public static bool Button(Vector4 area, string text)
    {
        if (Next(area) is not { } place)
            return false;
        place.Fill(new Colour(0.1f, 0.14f, 0.3f, 0.9f));
        place.Write(text, 18, Colour.White, TextAlign.Centre);
        return place.TakesClicks();
    }

    private static OverlayPlace? Next(Vector4 area)
    {
        if (UiRoot.Current == null)
            return null;
        var top = UiRoot.Current.Object;
        var sheet = top.Find(OverlaySheet.ObjectName)?.GetComponent<OverlaySheet>();
        if (sheet == null)
            sheet = new SceneObject(OverlaySheet.ObjectName, top).AddComponent<OverlaySheet>();
        return sheet.Next(area);
    }
}

/// <summary>Holds what the overlay shows, and clears what nobody called for in a frame.</summary>
[StageOrder(int.MaxValue)]
internal sealed class OverlaySheet : Component
{
    public const string ObjectName = "Overlay";

    private readonly List<OverlayPlace> places = [];
    private readonly Texture white = Texture.FromPixels(1, 1, [255, 255, 255, 255]);
    private int used;

    public OverlayPlace Next(Vector4 area)
    {
        if (used == places.Count)
            places.Add(new OverlayPlace(new SceneObject("Place", Object), white, used * 2));
        places[used].Begin(area);
        return places[used++];
    }

    protected internal override void OnCreated() => Object.AddComponent<Panel>().Depth = int.MaxValue;

    protected internal override void OnDestroyed() => Resources.Free(white);

    protected internal override void OnGui()
    {
        for (var i = used; i < places.Count; i++)
            places[i].Begin(default);
        used = 0;
        Object.LocalScale = new Vector3(UiRoot.CurrentHeight / Input.ScreenHeight);
    }
}

/// <summary>One thing of the overlay; the next frame may make another of it.</summary>
internal sealed class OverlayPlace
{
    private readonly Texture white;
    private readonly Picture picture;
    private readonly Label label;
    private HitArea? button;
    private int clickFrame;

    public OverlayPlace(SceneObject at, Texture white, int depth)
    {
        this.white = white;
        picture = at.AddComponent<Picture>();
        label = new SceneObject("Text", at).AddComponent<Label>();
        (picture.Pivot, picture.Depth) = (Pivot.TopLeft, depth);
        (label.Pivot, label.Depth, label.Overflow) = (Pivot.TopLeft, depth + 1, Overflow.Height);
    }

    public void Begin(Vector4 area)
    {
        picture.Object.LocalPosition = new Vector3(area.X - Input.ScreenWidth / 2, Input.ScreenHeight / 2 - area.Y, 0);
        picture.Resize(area.Z, area.W);
        (picture.Texture, label.Text) = (null, "");
        if (button != null)
            button.Enabled = false;
    }

    public void Fill(Colour colour) => Show(white, colour);

    public void Show(Texture texture, Colour colour) => (picture.Texture, picture.Colour) = (texture, colour);

    public void Write(string text, int size, Colour colour, TextAlign align = TextAlign.Left)
    {
        (label.Width, label.FontSize, label.Colour, label.Align, label.Text) = (picture.Width, size, colour, align, text);
        var room = align == TextAlign.Centre ? (picture.Height - label.Height) / 2 : 0;
        label.Object.LocalPosition = new Vector3(0, -room, 0);
    }

    public bool TakesClicks()
    {
        if (button == null)
        {
            Notices.Of(picture.Object).Click = _ => clickFrame = Time.Frame;
            button = picture.GetComponent<HitArea>();
        }

        button!.Enabled = true;
        return clickFrame == Time.Frame;
    }
}
