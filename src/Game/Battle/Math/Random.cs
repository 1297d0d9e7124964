using Harbour.Engine;

namespace SMath;

/// <summary>
/// Chance for stages and geometry, drawn from the game's one generator. The seed is only kept for whoever asks: it doesn't
/// steer the draws.
/// </summary>
public class Random
{
    public Random(int _seed) => InitState(_seed);

    public static int seed { get; set; }

    public static State state { get; set; }

    /// <summary>0 to 1, both ends possible.</summary>
    public static float value => Chance.Value;

    public static Vector2 insideUnitCircle => Chance.InDisc();

    public static Vector3 insideUnitSphere => Chance.InBall();

    public static Vector3 onUnitSphere => Chance.OnSphere();

    public static Quaternion rotation => rotationUniform;

    /// <summary>Any rotation, all equally likely: a point on the unit sphere in four dimensions (Shoemake 1992).</summary>
    public static Quaternion rotationUniform
    {
        get
        {
            var share = value;
            var (one, other) = (Mathf.Sqrt(1 - share), Mathf.Sqrt(share));
            var (a, b) = (Range(0, 2 * Mathf.PI), Range(0, 2 * Mathf.PI));
            return new Quaternion(one * Mathf.Sin(a), one * Mathf.Cos(a), other * Mathf.Sin(b), other * Mathf.Cos(b));
        }
    }

    public static void InitState(int _seed) => seed = _seed;

    /// <summary>From min up to but without max; min when both are equal.</summary>
    public static int Range(int min, int max) => Chance.Range(min, max);

    /// <summary>Between both ends, both possible.</summary>
    public static float Range(float min, float max) => Chance.Range(min, max);

    /// <summary>Holds nothing; kept for callers that save and restore it.</summary>
    public struct State;
}
