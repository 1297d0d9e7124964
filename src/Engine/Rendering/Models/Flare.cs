namespace Harbour.Engine;

/// <summary>The light of a blow on whoever is struck: it fades at once, and rests a while, so that nobody stays white among many.</summary>
internal struct Flare
{
    private const float Seconds = 0.1f, Rest = 0.7f, Brightest = 0.6f;

    private float since, seen;

    public float Strength { get; private set; }

    public void Set(float strength, float now)
    {
        Strength = strength;
        if (strength > 0 && (seen == 0 || now - since >= Rest || now < since))
            (since, seen) = (now, MathF.Min(strength, Brightest));
    }

    /// <summary>What is added to the body now, if no stronger light is.</summary>
    public readonly Colour Over(Colour other, float now)
    {
        var left = now < since ? 0 : seen * (1 - (now - since) / Seconds);
        return left > other.A ? Colour.White.WithAlpha(left) : other;
    }
}
