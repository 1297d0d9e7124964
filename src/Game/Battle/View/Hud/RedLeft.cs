using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Whether the player's hero has left red ground on their own feet, and unhurt: nobody else is praised for it.</summary>
internal sealed class RedLeft
{
    /// <summary>Each new trick's red is called by the same words, wherever it lies. Whoever has left it once needs none, unless they linger there; whom it hits hears them again, until they have left it once more.</summary>
    private const string Words = "OffTheRed";
    private string lesson = Words;

    /// <summary>Who was off it before they could read the words, or goes from one mark to the next, has learnt nothing.</summary>
    private const float Reads = 0.3f, BetweenLessons = 1;

    /// <summary>Whoever is quick has left it before they are told to.</summary>
    private const float Early = 1;

    /// <summary>So long after it they may be praised: a guest's whole figure has to come down first.</summary>
    private const float Lately = 3;

    /// <summary>So long a wound is felt: praise would be scorn.</summary>
    private const float Smarts = 0.8f;

    /// <summary>Whoever hasn't walked for so long as the red ends under them has only stood there: their own blow, or nothing at all, has got them off it.</summary>
    private const float JustNow = 0.3f;

    private const float Blink = 0.25f;

    private CharacterState? hero;
    private int health;
    private bool hasWalked;
    private float onItSince = float.MaxValue, calledFor, leftAt = float.MinValue, hurtAt = float.MinValue, onItAt = float.MinValue;

    /// <summary>Whoever still stands there after so long hasn't seen it.</summary>
    private const float Lingers = 0.8f;

    /// <summary>The player still has to learn to leave what they stand on.</summary>
    public bool IsTaught => FirstTimes.Wants(lesson);

    /// <summary>They are called off it: at once while they learn, else when they linger.</summary>
    public bool IsCalled => IsTaught || Time.Seconds > onItSince + Lingers;

    /// <summary>They have just been hit, by whatever it was.</summary>
    public bool IsSore => Time.Seconds < hurtAt + Smarts;

    /// <summary>They stand on it.</summary>
    public bool IsOnIt => onItSince < float.MaxValue;

    /// <summary>Since they stand on it a green step has shown them the way off.</summary>
    public bool HasStep { get; private set; }

    /// <summary>They stand on it, or did so a blink ago: whoever walks along its rim reads the same all the while.</summary>
    public bool IsAtIt => Time.Seconds < onItAt + Blink;

    /// <summary>Since they were told to leave it they have, and nothing has met them.</summary>
    public bool IsSo(float toldAt) => leftAt > toldAt - Early && hurtAt < Math.Min(toldAt, leftAt);

    /// <summary>They have walked off it just now. Whom a skill has carried off sees that: a word for it would praise who only pressed a key.</summary>
    public bool HasGotAway => hasWalked && Time.Seconds < leftAt + Lately && hurtAt < leftAt;

    public void Look()
    {
        if (CharacterManager.Steered is not { } now)
            return;
        if (now != hero)
            (hero, health, onItSince) = (now, now.currentHp, float.MaxValue);
        if (now.currentHp < health)
        {
            if (IsOnIt)
                FirstTimes.Refresh(lesson);
            (hurtAt, onItSince) = (Time.Seconds, float.MaxValue);
        }

        health = now.currentHp;
        if (EffectBossWarn.Under(now) is { } red)
        {
            lesson = Words + red.Trick;
            HasStep = IsOnIt && HasStep || Camera.Main is { WayOff.IsWanted: true };
            calledFor += MomentCall.Room != default ? Time.Delta : 0;
            (onItSince, onItAt) = (Math.Min(onItSince, Time.Seconds), Time.Seconds);
            return;
        }

        if (IsOnIt && Time.Seconds < Math.Max(CharacterManager.SteppedAt + JustNow, now.SavedUntil))
        {
            if (calledFor > Reads && Time.Seconds > leftAt + BetweenLessons)
                FirstTimes.Learn(lesson);
            (leftAt, hasWalked) = (Time.Seconds, Time.Seconds < CharacterManager.WalkedAt + JustNow);
        }

        (onItSince, calledFor) = (float.MaxValue, 0);
    }
}
