using System.Numerics;

namespace Harbour.Engine;

/// <summary>Whoever is put somewhere else is seen to leap there, from where one saw them. Only the picture moves.</summary>
internal struct Hop
{
    /// <summary>How long it takes, how much longer for each pace, and at most; as high as this share of the way, and at least.</summary>
    private const float Takes = 0.24f, Longer = 0.09f, Longest = 0.6f, Height = 0.25f, Least = 0.15f;

    private Vector3 from;
    private float begun, takes, high;

    /// <param name="way">From where they are now to where one has seen them.</param>
    /// <param name="seconds">Until they land, if something else lands with them.</param>
    public void Begin(Vector3 way, float now, float? seconds)
    {
        var far = way.Length();
        (from, begun, takes, high) = (way, now, seconds ?? MathF.Min(Takes + Longer * far, Longest), Least + Height * far);
    }

    /// <summary>How high above both places it leads.</summary>
    public readonly float HighAt(float now) => now - begun < takes ? high : 0;

    /// <summary>How far from their place they are seen.</summary>
    public readonly Vector3 AwayAt(float now)
    {
        var gone = takes > 0 ? (now - begun) / takes : 1;
        return gone is < 0 or >= 1 ? default : from * (1 - gone) + Vector3.UnitY * (Maths.Thrown(gone) * high);
    }
}
