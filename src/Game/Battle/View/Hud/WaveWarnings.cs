using Harbour.Engine;

namespace Harbour.Game;

/// <summary>The large words that announce a wave.</summary>
internal static class WaveWarnings
{
    /// <summary>How long a wave's words stand; those about somebody large move in, stay and leave by themselves.</summary>
    public const float Seconds = 1, BossSeconds = 3;

    public static void Play(GrowTween band, Sprite? number, SceneObject? effect, int wave)
    {
        Headlines.Take(band.Object, Seconds);
        band.Object.Active = true;
        if (effect != null)
            effect.Active = true;
        if (number != null)
            number.SpriteName = $"di{wave}bo";
        Begin(band);
        FightSounds.Say("wave");
    }

    public static void Play(MoveTween[] moves)
    {
        foreach (var move in moves)
            move.PlayForward();
        FightSounds.Say("last-wave");
    }

    /// <summary>Plays it from its start, whichever way it went last.</summary>
    public static void Begin(Tween tween)
    {
        tween.PlayForward();
        tween.ResetToStart();
    }

    public static void End(GrowTween band, SceneObject? effect)
    {
        band.PlayReverse();
        if (effect != null)
            effect.Active = false;
    }
}
