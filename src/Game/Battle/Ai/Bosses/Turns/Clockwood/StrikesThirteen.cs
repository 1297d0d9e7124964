using System.Globalization;
using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>He calls an hour for each blow, because that's what clocks do. After twelve there is none left, and he has to find out what a clock does then.</summary>
internal sealed class StrikesThirteen(Boss_AI mind, CharacterState guest, BossActNode act) : Riddle(mind, guest, act)
{
    private const int Last = 12, Called = 3;

    /// <summary>Two strokes are so far apart at least.</summary>
    private const float BetweenStrokes = 0.3f;

    /// <summary>How he takes the thirteenth: so long, high and far, head over heels.</summary>
    private const float FlySeconds = 1, High = 1.7f, Far = 1.5f, Turns = 3;

    private const float WordsSeconds = 1.6f, LiesSeconds = 5, OnHisBack = 0.25f;

    private int struck;
    private float brokeAt;
    private Vector3 from, way;

    public override bool IsThere => brokeAt == 0;

    public override bool ShowsFace => true;

    public override (float Done, int All) Progress => (struck / (Last + 1f), 1);

    protected override float Waits => 13;

    protected override bool IsDone => brokeAt > 0 && Time.Seconds > brokeAt + FlySeconds;

    public override void Begin()
    {
        base.Begin();
    }

    public override void Play()
    {
        if (brokeAt > 0)
            Fling(from, from + way * Far, High, Turns, Math.Min(1, (Time.Seconds - brokeAt) / FlySeconds));
    }

    public override void End()
    {
        base.End();
        if (!IsDone)
        {
            Boast("StillTenPast", WordsSeconds);
            return;
        }

        Mind.Move(Ground(Guest.Object.Position, 2, Middle));
        Mind.Outwit(null, LiesSeconds, way, OnHisBack);
    }

    protected override void Struck(CharacterState hero)
    {
        if (brokeAt > 0 || !IsNewBlow(BetweenStrokes))
            return;
        struck++;
        FightSounds.Tell("bells", Guest);
        Pose("stagger");
        if (struck <= Last)
        {
            if (struck % Called == 0)
                Mind.Speak(string.Format(CultureInfo.InvariantCulture, TI18N.GetLang("HourCalled"), struck), WordsSeconds);
            return;
        }

        (brokeAt, from, way) = (Time.Seconds, Guest.Object.Position, -HerosSide);
        Mind.PutUp(from);
        Say("Thirteen", 2 * WordsSeconds);
        FightSounds.Say("big-one");
        ThirdCamera.Shake(2);
    }
}
