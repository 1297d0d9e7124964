using System.Numerics;

namespace Harbour.Engine;

/// <summary>
/// An effect among the widgets, around whatever it decorates. It plays from its beginning whenever its object is shown, also
/// while the game is paused.
/// </summary>
public sealed class EffectView : Widget, IQueued
{
    /// <summary>A size of its own holds the glow around the thing too; so much larger than the thing it is.</summary>
    private const float Glow = 1.6f;

    private EffectPicture? picture;
    private string effect = "";
    private bool isDecorating;
    private SceneObject? parent;

    /// <summary>Path of the effect.</summary>
    [Content]
    public string Effect
    {
        get => effect;
        set
        {
            if (Set(ref effect, value ?? ""))
                Free();
        }
    }

    /// <summary>Drawn behind the widget above it instead of before it.</summary>
    [Content]
    public bool Behind { get; set; }

    /// <summary>Takes the size of the widget above it.</summary>
    [Content]
    public bool Fits { get; set; }

    /// <summary>Nothing of it is seen beyond its own edges.</summary>
    [Content]
    public bool StaysInside { get; set; }

    /// <summary>Seconds since it began.</summary>
    public float Age { get; private set; }

    /// <summary>
    /// Setting it to a number beside that of a widget in its panel puts it directly before that widget, or behind it.
    /// </summary>
    int IQueued.RenderQueue
    {
        get => RenderQueue;
        set
        {
            const int near = 4; // widgets that things stand beside are further apart
            var panel = Panel;
            if (panel == null)
                return;
            foreach (var widget in panel.Object.GetComponentsBelow<Widget>())
            {
                if (ReferenceEquals(widget, this) || widget.RenderQueue == 0 || Math.Abs(widget.RenderQueue - value) > near)
                    continue;
                Depth = value >= widget.RenderQueue ? widget.Depth : widget.Depth - 1;
                return;
            }
        }
    }

    /// <summary>Moves it on by hand.</summary>
    public void Advance(float seconds)
    {
        var wasPlaying = IsPlaying;
        Age += seconds;
        if (wasPlaying != IsPlaying)
            Redraw();
    }

    internal bool IsPlaying => effect.Length > 0 && (picture == null || picture.IsPlaying(Age));

    protected internal override void OnEnabled()
    {
        Age = 0;
        Join();
        Redraw();
    }

    protected internal override void OnFrame()
    {
        if (!ReferenceEquals(parent, Object.Parent))
            Join();
        Advance(Time.RealDelta);
    }

    protected internal override void OnDestroyed() => Free();

    protected override void OnResized() => Free();

    protected override void Draw(QuadList to, Lettering lettering)
    {
        if (effect.Length == 0 || Height < 1)
            return;
        if (picture == null)
            picture = new EffectPicture(this, Resources.Load<Effect>(effect));
        if (!IsPlaying)
            return;
        Rgba colour = Colour;
        var middle = LocalStart + new Vector2(Width, Height) / 2;
        var half = new Vector2(Height / 2 * EffectPicture.Room / (isDecorating ? 1 : Glow));
        var (low, high) = (middle - half, middle + half);
        var (from, until) = StaysInside ? (Vector2.Max(low, LocalStart),
            Vector2.Min(high, LocalStart + new Vector2(Width, Height))) : (low, high);
        to.Add(picture, from, until, PartOf(from), PartOf(until), colour, colour, default);

        // Pictures begin at the top.
        Vector2 PartOf(Vector2 place) => new((place.X - low.X) / (high.X - low.X), (high.Y - place.Y) / (high.Y - low.Y));
    }

    /// <summary>Takes its place at the widget above it.</summary>
    private void Join()
    {
        parent = Object.Parent;
        if (parent.Alive()?.GetComponentAbove<Widget>() is not { } around)
            return;
        if (Fits)
            (Depth, Width, Height) = (around.Depth, around.Width, around.Height);
        if (Behind)
            Depth = around.Depth - 1;
        isDecorating = around.Width == Width && around.Height == Height;
        Redraw();
    }

    private void Free()
    {
        picture.Alive()?.Free();
        picture = null;
    }
}

/// <summary>What an <see cref="EffectView"/> shows, drawn anew for every frame.</summary>
internal sealed class EffectPicture : PaintedTexture, IPlaysEffect
{
    /// <summary>Its height to that of the widget: sparks fly far beyond.</summary>
    public const float Room = 3;

    private const int MostPixels = 1024;

    private readonly EffectView owner;
    private readonly RenderTexture canvas;
    private readonly List<EffectPicture> self = [];
    private readonly View view = new() { Position = new Vector3(0, 0, -9), OrthographicSize = Room };
    private float shown = -1;

    public EffectPicture(EffectView owner, Effect? effect) : base(PixelsOf(owner), PixelsOf(owner))
    {
        (this.owner, Shown) = (owner, effect);
        canvas = new RenderTexture(Width, Height);
        self.Add(this);
    }

    public Effect? Shown { get; }

    public float Age => owner.Age;

    public float Until => float.MaxValue;

    public int Layer => 0;

    public Vector3 Ahead => Vector3.UnitY;

    public float Floor => float.MinValue;

    public bool IsCarried => false;

    public bool IsFlat => true;

    public float Size => 1;

    public bool IsPlaying(float age) => Shown != null && (Shown.Loop > 0 || age < Shown.Length);

    public Vector3 At(EffectAnchor anchor, float time) => Vector3.Zero;

    public (Vector3 Low, Vector3 High) BladeAt(float time) => default;

    public override uint Upload() => canvas.Upload();

    internal override void Paint(TexturePainter with)
    {
        if (shown == Age)
            return;
        shown = Age;
        with.Draw(view, canvas, self);
    }

    protected internal override void Free()
    {
        canvas.Free();
        Destroyed = true;
    }

    private static int PixelsOf(EffectView owner) => Math.Clamp((int)(owner.Height * Room * Density), 16, MostPixels);
}
