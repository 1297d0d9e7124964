using System.Numerics;

namespace Harbour.Engine;

/// <summary>Where something was over the last moments: ribbons and tails are drawn along it.</summary>
internal sealed class Trace
{
    private const int Room = 16;

    /// <summary>Whose way leads so near past the middle has gone straight through.</summary>
    private const float Near = 0.15f;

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
    /// <param name="around">What it swings around: between two pictures a quick blow goes half way round somebody, not through
    /// them.</param>
    public Vector3 PlaceAt(float time, Vector3? around = null)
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
        var place = Vector3.Lerp(from.Place, to.Place, share)
            + (from.Place * 2 - before - to.Place) * (bend * (1 - share)) + (to.Place * 2 - from.Place - after) * (bend * share);
        if (around is not { } middle)
            return place;
        var far = Maths.Lerp(Vector3.Distance(from.Place, middle), Vector3.Distance(to.Place, middle), share);
        return Vector3.Distance(place, middle) is var near && near > far * Near ? middle + (place - middle) * (far / near)
            : place;
    }

    private (float Time, Vector3 Place) At(int i) => points[i % Room];
}
