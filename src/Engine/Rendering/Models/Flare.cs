namespace Harbour.Engine;

/// <summary>
/// The light of a blow on whoever is struck. It is faint on their body, so that they keep their colours and their face; what one
/// sees is a line around them.
/// </summary>
internal struct Flare
{
    private const float Seconds = 0.1f, Rest = 0.7f, Brightest = 0.1f;

    /// <summary>
    /// How soon the line may come again, and how wide it is beside the one that sets somebody off from the ground.
    /// </summary>
    private const float Apart = 0.2f, Wide = 2.1f;

    private static readonly Colour Line = new(1, 0.98f, 0.9f);
    private float since, seen;
    private float lineSince, lineFor;

    public float Strength { get; private set; }

    /// <summary>One sees the first moment of it, and not each in a hail of blows.</summary>
    public void Set(float strength, float now)
    {
        Strength = strength;
        if (strength > 0 && (seen == 0 || now - since >= Rest || now < since))
            (since, seen) = (now, MathF.Min(strength, Brightest));
    }

    /// <summary>A line stands around them for so long, and then thins out: the one blow that one shall see.</summary>
    public void Rim(float seconds, float now)
    {
        if (lineFor == 0 || now - lineSince >= Apart || now < lineSince)
            (lineSince, lineFor) = (now, seconds);
    }

    /// <summary>What is added to the body now, if no stronger light is.</summary>
    public readonly Colour Over(Colour other, float now)
    {
        var left = now < since ? 0 : seen * (1 - (now - since) / Seconds);
        return left > other.A ? Colour.White.WithAlpha(left) : other;
    }

    /// <summary>The line around them now, if it is wider than the one they have anyway.</summary>
    public readonly Colour Around(Colour other, float now)
    {
        var left = now < lineSince || lineFor == 0 ? 0 : Wide * Math.Clamp(1 - (now - lineSince - lineFor) / Seconds, 0, 1);
        return left > other.A ? Line.WithAlpha(left) : other;
    }
}
