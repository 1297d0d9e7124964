using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// With the bucket over his head he sees nothing, and it might be any hour. Each blow on it rings like a clock, and he counts along: at midnight everybody has gone home, and the last to leave
/// may sleep. A ring closes on him as a hand goes round: whoever presses as it has closed makes one great stroke of it, and time flies to the next hour at which he has something to say.
/// A held key rings each hour by itself.
/// </summary>
internal sealed class HearsTheHour(Boss_AI mind, CharacterState guest, BossActNode act) : BossTurn(mind, guest, act)
{
    private const int Midnight = 12;

    /// <summary>Two strokes are so far apart at least.</summary>
    private const float BetweenStrokes = 0.38f;

    /// <summary>He gropes about, each time for so long, so far from the middle.</summary>
    private const float StepSeconds = 1.5f, Far = 1.1f, Turns = 140, Pace = 0.8f;

    /// <summary>All strokes together bring him down to this share of his health, and at least to this part of what he had as they began: his bar falls with each.</summary>
    private const float AtMidnight = 0.13f, OfHisRest = 0.35f;

    /// <summary>It really grows so dark by then.</summary>
    private const float AtTwelve = 0.85f;

    private const float WordsSeconds = 1.8f, SleepsSeconds = 6, Flat = 0.25f;

    /// <summary>What he says at which stroke; the first as it begins, the last one if nobody rings.</summary>
    private static readonly int[] Strokes = [0, 2, 6, 10, Midnight];

    /// <summary>One ring lies around him, and the other closes on it in so many seconds. One presses then, or a little sooner or later; what comes so much sooner still was too soon, and there is a pause after each.</summary>
    private const float RingTo = 2.4f, RingFrom = 5.2f, Closes = 0.95f, Early = 0.22f, Late = 0.24f, Hasty = 0.4f, Pause = 0.35f, AfterStroke = 0.6f;

    /// <summary>What was pressed in time has landed by then.</summary>
    private const float Lands = 1.5f;

    /// <summary>Whoever has let so many rings go by without a press is called.</summary>
    private const int Shown = 2;

    private readonly string[] words = TI18N.GetLang("HourWords").Split('|');
    private int struck;
    private float atMidnight;
    private float nextStroke, closesAt, greatUntil, pressedAt;
    private int passed;
    private bool isTooSoon;
    private SceneObject? rim, ring;

    /// <summary>They have made one great stroke: the first is easy, and called.</summary>
    private bool hasLearnt;

    public override bool IsThere => true;

    public override bool IsFelt => true;

    public override Vector3? GoesTo => Around((int)(Since / StepSeconds) * Turns, Far);

    protected override float Longest => CharacterManager.IsSteered ? 15 : 0;

    protected override bool IsDone => struck == Midnight;

    protected override string Tip => "TurnHearsTheHour";

    protected override string? Cry => ring == null ? null : isTooSoon ? "CallTooSoon" : (!hasLearnt || passed >= Shown) && Since > closesAt - (hasLearnt ? Early : Early + Hasty) ? "CallNow" : null;

    public override (float Done, int All) Progress => (struck / (float)Midnight, 1);

    /// <summary>They count along, and nobody must tell him.</summary>
    public override string[] Along => ["count", "hush", "claps", "count"];

    public override void Begin()
    {
        base.Begin();
        Middle = Mind.MiddleOfFloor;
        Guest.Haste = Pace;
        atMidnight = MathF.Min(AtMidnight, Guest.hpPercent * OfHisRest);
        Mind.Speak(words[0], WordsSeconds);
        (pressedAt, closesAt) = (FightTouch.SwungAt, Pause);
    }

    public override void Play()
    {
        ThirdCamera.LetNightFall(AtTwelve * struck / Midnight);
        if (CharacterManager.Steered is not { } hero || IsDone)
            return;
        if (ring == null)
        {
            if (Since > closesAt)
                Begin(Closes);
            return;
        }

        (rim!.Position, ring.Position) = (Guest.Object.Position, Guest.Object.Position);
        if (!isTooSoon) // else it stays where it was: one sees by how much
            ring.LocalScale = new Vector3(Maths.Lerp(RingTo, RingFrom, Math.Max(0, closesAt - Since) / Closes));
        if (FightTouch.SwungAt != pressedAt)
            Press();
        if (ring != null && Since > closesAt + Late)
        {
            passed++;
            TakeRing(Pause);
        }
    }

    /// <summary>Each ring is for one press.</summary>
    private void Press()
    {
        pressedAt = FightTouch.SwungAt;
        var left = closesAt - Since;
        if (isTooSoon || left > Early + Hasty)
            return;
        isTooSoon = left > Early && hasLearnt;
        if (isTooSoon)
            return;
        (greatUntil, passed, hasLearnt) = (Since + Lands, 0, true);
        TakeRing(AfterStroke);
    }

    private void Begin(float seconds)
    {
        (closesAt, isTooSoon) = (Since + seconds, false);
        rim = Show(Signs.Thing, Guest.Object.Position, RingTo);
        ring = Signs.Closing(Guest.Object.Parent!, Guest.Object.Position, RingFrom);
    }

    /// <param name="pause">So soon the next one begins.</param>
    private void TakeRing(float pause)
    {
        rim.Alive()?.Destroy();
        ring.Alive()?.Destroy();
        (rim, ring, closesAt) = (null, null, Since + pause);
    }

    public override void End()
    {
        base.End();
        TakeRing(0);
        Guest.Haste = 1;
        if (IsDone)
            Mind.Outwit(null, SleepsSeconds, Maths.RightOf(IntoPicture), Flat);
        else if (CharacterManager.IsSteered)
            Mind.Speak(words[^1], WordsSeconds);
    }

    protected override void Struck(CharacterState hero)
    {
        var isGreat = Since < greatUntil;
        if (IsDone || Since < nextStroke && !isGreat)
            return;
        var hours = isGreat ? Strokes.First(hour => hour > struck) - struck : 1;
        var costs = Math.Max(0, Guest.hpPercent - atMidnight) / (Midnight - struck) * hours;
        (struck, nextStroke, greatUntil) = (struck + hours, Since + BetweenStrokes, 0);
        FightSounds.Tell("bells", Guest);
        if (isGreat)
        {
            Cost(costs);
            Bang.At(Guest.GetComponent<ModelRenderer>()!.Face, 2);
        }
        else
        {
            CostPlainly(costs);
            ThirdCamera.Shake(1);
        }

        Pose("stagger");
        if (Array.IndexOf(Strokes, struck) is >= 0 and var line)
            Mind.Speak(words[line], WordsSeconds);
    }
}
