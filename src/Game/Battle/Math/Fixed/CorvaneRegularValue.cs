namespace Corvane;

/// <summary>Lengths of logic and picture ticks in milliseconds, and parts of π in fixed-point numbers.</summary>
public class CorvaneRegularValue
{
    public const float EPSINON = 0.00001f;

    public static readonly float LogicFrameDeltaFinal = 66.6f;
    public static readonly float RenderFrameDeltaFinal = 33.3f;
    public static readonly int FrameRate = 30;

    public static readonly FInt kPi = FInt.Create(3.1415927f);
    public static readonly FInt k2Pi = FInt.Create(6.2831855f);
    public static readonly FInt kPiOver2 = kPi / 2;
    public static readonly FInt k1OverPi = 1 / kPi;
    public static readonly FInt k1Over2Pi = 1 / k2Pi;
    public static readonly FInt kPiOver180 = kPi / 180;
    public static readonly FInt k180OverPi = 180 / kPi;
}
