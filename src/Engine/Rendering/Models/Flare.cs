namespace Harbour.Engine;

/// <summary>The light of a blow on whoever is struck: it fades at once, and rests a while, so that nobody stays white among many.</summary>
internal struct Flare
{
    private const float Seconds = 0.1f, Rest = 0.7f, Brightest = 0.6f;

    /// <summary>Nobody is white all over more often than this.</summary>
    private const float Apart = 0.24f;

    private float since, seen;
    private float whole, wholeSince, wholeFor;

    public float Strength { get; private set; }

    public void Set(float strength, float now)
    {
        Strength = strength;
        if (strength > 0 && (seen == 0 || now - since >= Rest || now < since))
            (since, seen) = (now, MathF.Min(strength, Brightest));
    }

    /// <summary>One is white all over for so long, and then fades: the one blow that one shall see.</summary>
    public void Whiten(float strength, float seconds, float now)
    {
        if (wholeFor == 0 || now - wholeSince >= Apart || now < wholeSince)
            (whole, wholeSince, wholeFor) = (strength, now, seconds);
    }

    /// <summary>What is added to the body now, if no stronger light is.</summary>
    public readonly Colour Over(Colour other, float now)
    {
        var left = MathF.Max(now < since ? 0 : seen * (1 - (now - since) / Seconds),
            now < wholeSince || wholeFor == 0 ? 0 : whole * Math.Clamp(1 - (now - wholeSince - wholeFor) / Seconds, 0, 1));
        return left > other.A ? Colour.White.WithAlpha(left) : other;
    }
}
