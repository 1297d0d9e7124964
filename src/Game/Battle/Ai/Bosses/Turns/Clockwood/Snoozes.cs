using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>He rings, louder each time, and everybody knows what to do about that: one blow on his button, and he sleeps on for a while. The third time it sticks.</summary>
internal sealed class Snoozes(Boss_AI mind, CharacterState guest, BossActNode act) : Riddle(mind, guest, act)
{
    private const int Presses = 3;

    /// <summary>He sleeps for so long, and hops about while he rings, so far from where he stood and each time for so long.</summary>
    private const float SleepSeconds = 1.7f, Far = 0.8f, HopSeconds = 0.9f, Hop = 130, Pace = 0.9f;

    /// <summary>How he shakes, how often that is felt, and how much larger he is each time.</summary>
    private const float Shakes = 0.035f, Trembles = 45, RingEvery = 0.45f, Louder = 0.14f;

    private const float WordsSeconds = 1.6f, LiesSeconds = 6, OnHisSide = 0.25f;

    /// <summary>What he says as he rings and as he sleeps, in turns, and if nobody presses it.</summary>
    private readonly string[] words = TI18N.GetLang("SnoozeWords").Split('|');
    private readonly Vector3 size = guest.Object.LocalScale;
    private float sleepsUntil, nextRing;
    private int pressed;
    private bool isAwake;

    protected override string Tip => "TurnSnoozes";

    public override bool IsThere => true;

    public override bool ShowsFace => true;

    public override (float Done, int All) Progress => (pressed, Presses);

    public override Vector3? GoesTo => isAwake ? Around((int)(Since / HopSeconds) * Hop, Far) : null;

    protected override float Waits => 15;

    protected override bool IsDone => pressed == Presses;

    public override void Begin()
    {
        base.Begin();
        Guest.Haste = Pace;
    }

    public override void Play()
    {
        if (!isAwake)
        {
            if (Time.Seconds >= sleepsUntil)
                Wake();
            return;
        }

        Mind.Roll(Maths.RightOf(IntoPicture), Shakes * MathF.Sin(Time.Seconds * Trembles));
        if (Time.Seconds < nextRing)
            return;
        nextRing = Time.Seconds + RingEvery;
        FightSounds.Tell("bells", Guest);
        ThirdCamera.Shake(1);
    }

    public override void End()
    {
        base.End();
        Guest.Haste = 1;
        Guest.Object.LocalScale = size;
        if (IsDone)
            Mind.Outwit(null, LiesSeconds, Maths.RightOf(IntoPicture), OnHisSide);
        else if (CharacterManager.IsSteered)
            Mind.Speak(words[^1], WordsSeconds);
    }

    private void Wake()
    {
        isAwake = true;
        Guest.Object.LocalScale = size * (1 + Louder * pressed);
        Mind.Speak(words[2 * pressed], WordsSeconds);
    }

    protected override void Struck(CharacterState hero)
    {
        if (!isAwake || IsDone)
            return;
        (isAwake, sleepsUntil) = (false, Time.Seconds + SleepSeconds);
        Mind.Roll(Vector3.UnitZ, 0);
        Mind.Speak(words[2 * pressed + 1], WordsSeconds);
        pressed++;
        FightSounds.Tell("bump", Guest);
        Pose("stagger");
    }
}
