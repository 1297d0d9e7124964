using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// With the bucket over his head he sees nothing, and it might be any hour. Each blow on it rings like a clock, and he counts along: at midnight everybody has gone home, and the last to leave
/// may sleep.
/// </summary>
internal sealed class HearsTheHour(Boss_AI mind, CharacterState guest, BossActNode act) : BossTurn(mind, guest, act)
{
    private const int Midnight = 12;

    /// <summary>Two strokes are so far apart at least.</summary>
    private const float BetweenStrokes = 0.38f;

    /// <summary>He gropes about, each time for so long, so far from the middle.</summary>
    private const float StepSeconds = 1.5f, Far = 1.1f, Turns = 140, Pace = 0.8f;

    /// <summary>All strokes together bring him down to this share of his health.</summary>
    private const float AtMidnight = 0.13f;

    private const float WordsSeconds = 1.8f, SleepsSeconds = 6, Flat = 0.25f;

    /// <summary>What he says at which stroke; the first as it begins, the last one if nobody rings.</summary>
    private static readonly int[] Strokes = [0, 2, 6, 10, Midnight];

    private readonly string[] words = TI18N.GetLang("HourWords").Split('|');
    private int struck;
    private float nextStroke;

    public override bool IsThere => true;

    public override bool IsFelt => true;

    public override Vector3? GoesTo => Around((int)(Since / StepSeconds) * Turns, Far);

    protected override float Longest => CharacterManager.IsSteered ? 15 : 0;

    protected override bool IsDone => struck == Midnight;

    protected override string Tip => "TurnHearsTheHour";

    public override (float Done, int All) Progress => (struck / (float)Midnight, 1);

    /// <summary>They count along, and nobody must tell him.</summary>
    public override string[] Along => ["count", "hush", "claps", "count"];

    public override void Begin()
    {
        base.Begin();
        Middle = Mind.MiddleOfFloor;
        Guest.Haste = Pace;
        Mind.Speak(words[0], WordsSeconds);
    }

    public override void End()
    {
        base.End();
        Guest.Haste = 1;
        if (IsDone)
            Mind.Outwit(null, SleepsSeconds, Maths.RightOf(IntoPicture), Flat);
        else if (CharacterManager.IsSteered)
            Mind.Speak(words[^1], WordsSeconds);
    }

    protected override void Struck(CharacterState hero)
    {
        if (IsDone || Since < nextStroke)
            return;
        CostPlainly(Math.Max(0, Guest.hpPercent - AtMidnight) / (Midnight - struck));
        struck++;
        nextStroke = Since + BetweenStrokes;
        FightSounds.Tell("bells", Guest);
        ThirdCamera.Shake(1);
        Pose("stagger");
        if (Array.IndexOf(Strokes, struck) is >= 0 and var line)
            Mind.Speak(words[line], WordsSeconds);
    }
}
