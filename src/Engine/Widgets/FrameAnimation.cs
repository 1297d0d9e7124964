namespace Harbour.Engine;

/// <summary>
/// Shows one sprite after the other on the sprite of its object: those of the atlas whose names begin with a prefix, in text
/// order, or a given list. Runs in real time.
/// </summary>
public class FrameAnimation : Component
{
    private readonly List<string> frames = [];
    private string prefix = "";
    private bool isListGiven;
    private float waited;
    private int step;

    /// <summary>Raised when an animation that runs once has shown its last frame.</summary>
    [NotContent] public Action? Finished;

    [Content]
    public string Prefix
    {
        get => prefix;
        set
        {
            if (prefix == value)
                return;
            prefix = value ?? "";
            FindFrames();
        }
    }

    /// <summary>Frames a second.</summary>
    [Content] public float Rate { get; set; } = 30;

    [Content] public TweenRepeat Repeat { get; set; } = TweenRepeat.Loop;

    [Content] public bool IsReversed { get; set; }

    /// <summary>Keeps the widget's size; else each frame has its own.</summary>
    [Content] public bool KeepsSize { get; set; } = true;

    public bool IsPlaying { get; private set; }

    /// <summary>Names of the frames, in their order.</summary>
    public IReadOnlyList<string> Frames => frames;

    /// <summary>Plays these frames instead of those with the prefix.</summary>
    public void SetFrames(IEnumerable<string> names)
    {
        isListGiven = true;
        frames.Clear();
        frames.AddRange(names);
        Play();
    }

    /// <summary>Looks for the frames anew: the atlas changed.</summary>
    public void FindFrames()
    {
        if (Object is null || GetComponent<Sprite>() is not { } sprite)
            return;
        isListGiven = false;
        frames.Clear();
        if (sprite.Atlas == null)
            return;
        var names = sprite.Atlas.Sprites.Select(s => s.Name).Where(n => n.StartsWith(prefix, StringComparison.Ordinal));
        frames.AddRange(names.Order(StringComparer.Ordinal));
    }

    /// <summary>Plays from the first frame.</summary>
    public void Play()
    {
        (IsPlaying, step, waited) = (true, 0, 0);
        Show();
    }

    public void Stop() => IsPlaying = false;

    /// <summary>Goes on from another frame.</summary>
    protected void Skip(int to)
    {
        step = Math.Clamp(to, 0, Math.Max(0, frames.Count - 1));
        Show();
    }

    protected internal override void OnEnabled()
    {
        if (!isListGiven && frames.Count == 0)
            FindFrames();
        Play();
    }

    protected internal override void OnFrame()
    {
        if (!IsPlaying || frames.Count < 2 || Rate <= 0)
            return;
        waited += Time.RealDelta * Rate;
        var steps = (int)(waited + 0.001f);
        if (steps == 0)
            return;
        waited -= steps;
        step += steps;
        if (Repeat == TweenRepeat.Once && step >= frames.Count)
        {
            (step, IsPlaying) = (frames.Count - 1, false);
            Show();
            Finished?.Invoke();
            return;
        }

        Show();
    }

    private void Show()
    {
        if (frames.Count == 0 || GetComponent<Sprite>() is not { } sprite)
            return;
        sprite.SpriteName = frames[FrameAt(step)];
        if (!KeepsSize)
            sprite.UseNaturalSize();
    }

    private int FrameAt(int at)
    {
        var last = frames.Count - 1;
        if (Repeat == TweenRepeat.PingPong && last > 0)
            at = last - Math.Abs(last - at % (2 * last));
        else
            at %= frames.Count;
        return IsReversed ? last - at : at;
    }
}
