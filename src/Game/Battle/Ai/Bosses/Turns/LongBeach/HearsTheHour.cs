using System.Collections;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// With the bucket over his head he sees nothing, and it might be any hour. Each blow on it rings like a clock, time flies, and it grows dark: at midnight everybody has gone home, and the last to
/// leave may sleep.
/// </summary>
internal sealed class HearsTheHour(Boss_AI mind, CharacterState guest, BossActNode act) : BossTurn(mind, guest, act)
{
    /// <summary>So many hours fly by with each blow.</summary>
    private const int Midnight = 12, Each = 2;

    /// <summary>Two strokes are so far apart at least.</summary>
    private const float BetweenStrokes = 0.38f;

    /// <summary>All strokes together bring him down to this share of his health, and at least to this part of what he had as they began: his bar falls with each.</summary>
    private const float AtMidnight = 0.32f, OfHisRest = 0.95f;

    /// <summary>It really grows so dark by then.</summary>
    private const float AtTwelve = 0.85f;

    /// <summary>So long the night stays over his first snores, and then it dawns so slowly.</summary>
    private const float StaysDark = 1.8f, Dawns = 1.2f;

    private const float WordsSeconds = 1.8f, SleepsSeconds = 6, Flat = 0.25f;

    /// <summary>What he says at which hour; the first as it begins, the last one if nobody rings.</summary>
    private static readonly int[] Hours = [0, 2, 6, Midnight];

    private readonly string[] words = TI18N.GetLang("HourWords").Split('|');
    private int hour;
    private float atMidnight;

    public override bool IsThere => true;

    public override bool IsFelt => true;

    protected override float Longest => CharacterManager.IsSteered ? 15 : 0;

    protected override bool IsDone => hour == Midnight;

    protected override string Tip => "TurnHearsTheHour";

    public override (float Done, int All) Progress => (hour / (float)Midnight, 1);

    /// <summary>They count along, and nobody must tell him.</summary>
    public override string[] Along => ["count", "hush", "claps", "count"];

    public override void Begin()
    {
        base.Begin();
        atMidnight = MathF.Min(AtMidnight, Guest.hpPercent * OfHisRest);
        Mind.Speak(words[0], WordsSeconds);
    }

    public override void Play() => ThirdCamera.LetNightFall(AtTwelve * hour / Midnight);

    public override void End()
    {
        base.End();
        if (IsDone)
        {
            Mind.Outwit(null, SleepsSeconds, Maths.RightOf(IntoPicture), Flat);
            Mind.StartRoutine(Dawn());
        }
        else if (CharacterManager.IsSteered)
            Mind.Speak(words[^1], WordsSeconds);
    }

    private static IEnumerator Dawn()
    {
        for (var left = StaysDark + Dawns; left > 0; left -= Time.Delta)
        {
            ThirdCamera.LetNightFall(AtTwelve * Math.Min(1, left / Dawns));
            yield return null;
        }
    }

    protected override void Struck(CharacterState hero)
    {
        if (IsDone || !IsNewBlow(BetweenStrokes))
            return;
        Cost(Math.Max(0, Guest.hpPercent - atMidnight) / (Midnight - hour) * Each);
        hour += Each;
        FightSounds.Tell("bells", Guest);
        Bang.AtHead(Guest, 2);
        Pose("stagger");
        if (Array.IndexOf(Hours, hour) is >= 0 and var line)
            Mind.Speak(words[line], WordsSeconds);
    }
}
