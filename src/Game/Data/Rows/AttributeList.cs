namespace Harbour.Game;

/// <summary>Attributes of a row as one list in the order of <see cref="AttrType"/>.</summary>
public static class AttributeList
{
    public const int Length = 44;

    /// <summary>The first attributes as given, the last one, and 0 between them.</summary>
    public static float[] Of(float last, ReadOnlySpan<float> first)
    {
        var list = new float[Length];
        first.CopyTo(list);
        list[^1] = last;
        return list;
    }
}
