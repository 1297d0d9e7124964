namespace Harbour.Engine;

/// <summary>Plays sprites of an atlas one after another on the sprite of its object, in real time.</summary>
public class FrameAnimation : Component
{
    private float passed;
    private int step;

    /// <summary>Raised when frames that play once are over.</summary>
    [NotContent] public Action? Finished;

    /// <summary>Frames are all sprites whose names begin so, in the order of their names.</summary>
    [Content] public string Prefix { get; set; } = "";

    /// <summary>Frames by name, instead of by prefix.</summary>
    [Content] public List<string> Names { get; set; } = [];

    /// <summary>Frames a second.</summary>
    [Content] public float Rate { get; set; } = 30;

    [Content] public TweenRepeat Repeat { get; set; } = TweenRepeat.Loop;

    [Content] public bool IsReversed { get; set; }

    /// <summary>Keeps the widget's size instead of taking each frame's own.</summary>
    [Content] public bool KeepsSize { get; set; } = true;

    /// <summary>Plays from the first frame.</summary>
    public void Play()
    {
        (passed, step) = (0, 0);
        Enabled = true;
        Show();
    }

    /// <summary>Looks for the frames again: after the atlas or the prefix changed.</summary>
    public void FindFrames()
    {
        if (Prefix.Length == 0 || GetComponent<Sprite>() is not { } sprite || (sprite.Atlas.Alive() ?? Atlas.Everything) is not { } atlas)
            return;
        Names = [.. atlas.Sprites.Select(s => s.Name).Where(n => n.StartsWith(Prefix, StringComparison.Ordinal)).Order(StringComparer.Ordinal)];
    }

    protected internal override void OnEnabled()
    {
        if (Names.Count == 0)
            FindFrames();
        Play();
    }

    protected internal override void OnFrame()
    {
        if (Names.Count < 2 || Rate <= 0)
            return;
        passed += Time.RealDelta * Rate;
        var next = (int)passed;
        if (Repeat == TweenRepeat.Once && next >= Names.Count)
        {
            Enabled = false;
            Finished?.Invoke();
        }
        else if (next != step)
        {
            step = next;
            Show();
        }
    }

    private void Show()
    {
        if (Names.Count == 0 || GetComponent<Sprite>() is not { } sprite)
            return;
        var last = Names.Count - 1;
        var at = Repeat == TweenRepeat.PingPong && last > 0 ? last - Math.Abs(step % (2 * last) - last) : step % Names.Count;
        sprite.SpriteName = Names[IsReversed ? last - at : at];
        if (!KeepsSize)
            sprite.UseNaturalSize();
    }
}
