namespace Harbour.Engine;

/// <summary>What lies on the graphics card. Whoever brings something there adds its size, and takes it away again.</summary>
public static class CardMemory
{
    /// <summary>Textures, what cameras draw into, and the corners of all that is solid or shown on a panel.</summary>
    public static long Bytes { get; private set; }

    internal static void Add(long bytes) => Bytes += bytes;

    /// <summary>The window has closed: all that lay there for it is gone.</summary>
    internal static void Clear() => Bytes = 0;
}
