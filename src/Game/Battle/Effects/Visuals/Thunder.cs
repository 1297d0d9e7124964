/*
 * Switches a lamp between rest and flash with a single deadline, next, which Rest and Flash each
 * set for the other. During a flash OnFrame blends colour and strength between the two configured
 * pairs; Rest puts back the values that the lamp had when it was enabled. Without a lamp nothing
 * happens, not even the sound.
 */
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// For lamps in a template: they flicker for a moment, now and then, like lightning. A sound beside them thunders.
/// </summary>
public sealed class Thunder : Component
{
    private LampLight? lit;
    private SoundSource? thunderSource;
    private (Colour Colour, float Strength) calm;
    private float next, began, period;
    private bool isFlash;

    [Content] public Colour lightColor1 { get; set; } = Colour.Black;

    [Content] public Colour lightColor2 { get; set; } = Colour.White;

    [Content] public float lightIntensity1 { get; set; } = 1;

    [Content] public float lightIntensity2 { get; set; } = 2;

    /// <summary>Seconds between two flashes.</summary>
    [Content] public float gapMin { get; set; } = 1;

    [Content] public float gapMax { get; set; } = 10;

    /// <summary>Seconds that a flash lasts.</summary>
    [Content] public float lightDurationMin { get; set; } = 0.1f;

    [Content] public float lightDurationMax { get; set; } = 0.5f;

    /// <summary>Seconds of one flicker.</summary>
    [Content] public float lightFreqMin { get; set; } = 0.1f;

    [Content] public float lightFreqMax { get; set; } = 0.5f;

    protected override void OnEnabled()
    {
        (lit, thunderSource) = (GetComponent<LampLight>(), GetComponent<SoundSource>());
        // Read before anything flickers. OnDisabled restores these values, so enabling it again
        // doesn't take a flash's colour for the calm one.
        if (lit != null)
            calm = (lit.Colour, lit.Strength);
        Rest();
    }

    protected override void OnDisabled() => Rest();

    protected override void OnFrame()
    {
        if (lit == null)
            return;
        // The end of the rest or of the flash, whichever is running. By default a rest lasts 1 to
        // 10 seconds and a flash 0.1 to 0.5.
        if (Time.Seconds >= next)
        {
            if (isFlash)
                Rest();
            else
                Flash();
        }

        // Asked after the switch, so the frame that ends a flash leaves the calm values alone.
        if (!isFlash)
            return;
        // Halving and adding 0.5 brings the sine into 0 to 1. With a period of 0.3, 0.075 seconds
        // in is a quarter turn and gives 1; the random shift, here up to 0.1 radians, is drawn
        // anew each frame and makes the flicker uneven.
        var share = MathF.Sin(Looks.Range(0, period / 3) + (Time.Seconds - began) * MathF.Tau / period) / 2 + 0.5f;
        (lit.Colour, lit.Strength) = (Colour.Lerp(lightColor1, lightColor2, share),
            float.Lerp(lightIntensity1, lightIntensity2, share));
    }

    private void Flash()
    {
        (isFlash, began, period) = (true, Time.Seconds, Looks.Range(lightFreqMin, lightFreqMax));
        next = began + Looks.Range(lightDurationMin, lightDurationMax);
        if (thunderSource != null)
            thunderSource.Play();
    }

    private void Rest()
    {
        if (lit != null)
            (lit.Colour, lit.Strength) = calm;
        (isFlash, next) = (false, Time.Seconds + Looks.Range(gapMin, gapMax));
    }
}
