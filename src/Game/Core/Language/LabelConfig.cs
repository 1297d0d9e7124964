using Harbour.Engine;

namespace Harbour.Game;

/// <summary>How one label is laid out in one language, where the template's own layout doesn't suit it.</summary>
public sealed class LabelConfig
{
    public float posX;
    public float posY;

    /// <summary>Room between letters; 0 leaves it as it is.</summary>
    public float spacingX;

    public int fontSize;
    public int sizeX;
    public int sizeY;
    public Overflow overflow;
    public TextAlign alignment;
}
