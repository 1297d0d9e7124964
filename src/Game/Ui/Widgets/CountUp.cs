using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Lets a number on a label run to its new value, so that the player sees what they gained.</summary>
public sealed class CountUp : Component
{
    private const float Seconds = 0.7f;

    private Label label;
    private Func<long, string> text = FerrowUtil.Amount;
    private double from;
    private long to;
    private float passed = Seconds;

    private double Now => from + (to - from) * (1 - Math.Pow(1 - Math.Min(1, passed / Seconds), 3));

    /// <summary>Shows a number: at once, or counting from the one that the label shows.</summary>
    public static void Show(Label label, long value, bool isCounting, Func<long, string>? text = null)
    {
        var counter = label.Object.GetOrAddComponent<CountUp>();
        (counter.label, counter.text) = (label, text ?? FerrowUtil.Amount);
        if (!isCounting || value != counter.to)
            (counter.from, counter.to, counter.passed) = (isCounting ? counter.Now : value, value, isCounting ? 0 : Seconds);
        counter.Write();
    }

    protected override void OnFrame()
    {
        if (passed >= Seconds)
            return;
        passed += Time.RealDelta;
        Write();
    }

    protected override void OnDisabled()
    {
        if (passed >= Seconds)
            return;
        passed = Seconds;
        Write();
    }

    private void Write() => label.Text = text((long)Math.Round(Now));
}
