using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Four turns of his key, and he doesn't know why he runs. Each blow is one more: until he whirls all over his floor, and there is nothing left in his spring.</summary>
internal sealed class IsOverwound(Boss_AI mind, CharacterState guest, BossActNode act) : Riddle(mind, guest, act)
{
    /// <summary>So many turns he had, and so many he bears.</summary>
    private const int Had = 4, Bears = 9;

    private const float BetweenTurns = 0.35f, Twist = 75;

    /// <summary>He whirls for so long: round himself, and round his floor, so far from its middle.</summary>
    private const float WhirlSeconds = 2.6f, Whirls = 2600, Rounds = 3, Wide = 2.1f, OutSeconds = 0.3f, DustEvery = 0.12f;

    private const float WordsSeconds = 1.6f, LiesSeconds = 5, OnHisBack = 0.25f;

    private int turns = Had;
    private float faces, ranAt, nextDust;
    private Vector3 from;

    public override bool IsThere => ranAt == 0;

    public override (float Done, int All) Progress => (turns - Had, Bears - Had);

    protected override float Waits => 12;

    protected override bool IsDone => ranAt > 0 && Time.Seconds > ranAt + WhirlSeconds;

    public override void Begin()
    {
        base.Begin();
        faces = Guest.Object.Angles.Y;
    }

    public override void Play()
    {
        if (ranAt == 0)
            return;
        // Faster at first, and slower as it runs down.
        var gone = Math.Clamp((Time.Seconds - ranAt) / WhirlSeconds, 0, 1);
        var run = 1 - (1 - gone) * (1 - gone);
        Guest.Object.Angles = new Vector3(0, faces + Whirls * run, 0);
        var place = Around(faces + Rounds * 360 * run, Wide);
        Guest.Object.Position = Vector3.Lerp(from, place, Math.Min(1, (Time.Seconds - ranAt) / OutSeconds));
        if (Time.Seconds < nextDust)
            return;
        nextDust = Time.Seconds + DustEvery;
        Rolling.Dust(Guest.Object.Position);
    }

    public override void End()
    {
        base.End();
        if (!IsDone)
        {
            Boast("StillWound", WordsSeconds);
            return;
        }

        Mind.Move(Ground(Guest.Object.Position, 2, Middle));
        Say("RunDown", 2 * WordsSeconds);
        Mind.Outwit(null, LiesSeconds, Maths.RightOf(IntoPicture), OnHisBack);
    }

    protected override void Struck(CharacterState hero)
    {
        if (ranAt > 0 || !IsNewBlow(BetweenTurns))
            return;
        turns++;
        faces += Twist;
        Guest.Object.Angles = new Vector3(0, faces, 0);
        FightSounds.Tell("haul", Guest);
        Pose("stagger");
        if (turns < Bears)
        {
            if (turns == Had + 2)
                Say("StopWinding", WordsSeconds);
            return;
        }

        (ranAt, from, Middle) = (Time.Seconds, Guest.Object.Position, Mind.MiddleOfFloor);
        Mind.PutUp(from);
        Say("Whee", WhirlSeconds);
        FightSounds.Say("big-one");
        ThirdCamera.Shake(2);
    }
}
