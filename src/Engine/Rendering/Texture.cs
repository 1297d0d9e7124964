namespace Harbour.Engine;

/// <summary>A picture that can be drawn: from the pack, made by code, or drawn into by a camera.</summary>
public class Texture : Asset
{
    public int Width { get; protected set; }

    public int Height { get; protected set; }
}
