namespace Corvane;

/// <summary>
/// Sine, cosine and tangent from tables with a row for each whole degree. Negative angles read as positive ones.
/// </summary>
public class TriangleFunction
{
    private static readonly Lock _lock = new();
    private static TriangleFunction? clone;

    private readonly Dictionary<int, float> tanDic = [];
    private readonly Dictionary<int, float> sinDic = [];
    private readonly Dictionary<int, float> cosDic = [];

    private TriangleFunction() => init();

    /// <summary>The one instance.</summary>
    public static TriangleFunction Clone()
    {
        lock (_lock)
            return clone ??= new TriangleFunction();
    }

    public double Sin(double a) => Read(sinDic, a);

    public double Cos(double a) => Read(cosDic, a);

    public double Tan(double a) => Read(tanDic, a);

    private static double Read(Dictionary<int, float> table, double radians)
    {
        var degrees = (int)Math.Floor(radians * 180 / (double)3.1415927f);
        return table.GetValueOrDefault(Math.Abs(degrees % 360));
    }

    private static void Load(Dictionary<int, float> table, Func<double, double> function)
    {
        for (var degrees = 0; degrees <= 360; degrees++)
            table[degrees] = (float)function(degrees * Math.PI / 180);
    }

    private void init()
    {
        sinLoad();
        cosLoad();
        tanLoad();
    }

    // Where the exact value is zero, the tables hold a fixed remainder.
    private void sinLoad()
    {
        Load(sinDic, SteadyTrig.Sin);
        sinDic[180] = 1.2246064e-16f;
        sinDic[360] = -2.4492127e-16f;
    }

    private void cosLoad()
    {
        Load(cosDic, SteadyTrig.Cos);
        cosDic[90] = 6.123032e-17f;
        cosDic[270] = -1.8369095e-16f;
    }

    private void tanLoad() => Load(tanDic, static a => SteadyTrig.Sin(a) / SteadyTrig.Cos(a));
}
