using System.Numerics;

namespace Harbour.Engine;

/// <summary>Where something was over the last moments: ribbons and tails are drawn along it.</summary>
internal sealed class Trace
{
    private const int Room = 16;

    private readonly (float Time, Vector3 Place)[] points = new (float, Vector3)[Room];
    private int count;

    public void Clear() => count = 0;

    public void Add(float time, Vector3 place)
    {
        if (count > 0 && At(count - 1).Time >= time)
            return;
        points[count++ % Room] = (time, place);
    }

    /// <summary>Its place at a time, on a smooth way through those that are known.</summary>
    public Vector3 PlaceAt(float time)
    {
        if (count == 0)
            return default;
        var oldest = Math.Max(0, count - Room);
        var next = count - 1;
        while (next > oldest && At(next - 1).Time > time)
            next--;
        if (next == oldest || At(next).Time <= time)
            return At(next).Place;

        var (from, to) = (At(next - 1), At(next));
        var share = (time - from.Time) / (to.Time - from.Time);
        Vector3 before = At(Math.Max(oldest, next - 2)).Place, after = At(Math.Min(count - 1, next + 1)).Place;
        var bend = share * (1 - share) / 2;
        return Vector3.Lerp(from.Place, to.Place, share)
            + (from.Place * 2 - before - to.Place) * (bend * (1 - share)) + (to.Place * 2 - from.Place - after) * (bend * share);
    }

    private (float Time, Vector3 Place) At(int i) => points[i % Room];
}
