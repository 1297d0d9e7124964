using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Whatever the clock says, for him it is twenty to. Whoever takes its hand and runs there with it makes him right for the first time in his life.</summary>
internal sealed class IsAlwaysRight(Boss_AI mind, CharacterState guest, BossActNode act) : Riddle(mind, guest, act)
{
    /// <summary>Degrees from the top of the clock: ten past, and what he says it is.</summary>
    private const float TenPast = 62, TwentyTo = 240, Right = 7;

    /// <summary>The clock's size, where the hand's end is and how close one has to come to it, how fast it turns at most, and how far ahead the arrow leads.</summary>
    private const float Size = 0.72f, Tip_ = 2.35f, Near = 0.9f, Turns = 110, AheadOf = 40;

    private const float Reads = 0.8f, Pace = 1.1f, WordsSeconds = 1.8f, JoySeconds = 1, High = 1.3f, LaughsSeconds = 5, OverFloor = 0.06f, HandOver = 0.08f;

    /// <summary>With so many degrees left he has something to say about that time.</summary>
    private static readonly float[] Passed = [125, 65];

    private SceneObject clock = null!, hand = null!, ring = null!, goal = null!;
    private float top, turned = TenPast, rightAt;
    private int said;
    private bool isHeld;

    protected override string Tip => "TurnTwentyTo";

    public override (float Done, int All) Progress => (1 - MathF.Abs(Missing) / (TwentyTo - TenPast), 1);

    public override SceneObject? Beckons => rightAt > 0 ? null : goal;

    public override float? HeroesPace => isHeld ? Pace : null;

    protected override float Waits => 16;

    protected override bool IsDone => rightAt > 0 && Time.Seconds > rightAt + JoySeconds;

    private float Missing => MathF.IEEERemainder(TwentyTo - turned, 360);

    public override void Begin()
    {
        base.Begin();
        Middle = Mind.MiddleOfFloor;
        top = Maths.Bearing(IntoPicture);
        Mind.PutUp(Middle);
        Guest.Object.LookAt(Middle - IntoPicture);
        clock = Show("clock_face", Middle + Vector3.UnitY * OverFloor, Size);
        clock.Angles = new Vector3(0, top, 0);
        hand = Show("hour_hand", Middle + Vector3.UnitY * HandOver, Size);
        ring = ShowRing(At(TenPast, Tip_), 1);
        goal = Goal(At(TenPast, Tip_));
        Turn();
    }

    public override void Play()
    {
        if (rightAt > 0)
        {
            Guest.Object.Position = Maths.Arc(Middle, Middle, High, Math.Min(1, (Time.Seconds - rightAt) / JoySeconds)); // for joy
            return;
        }

        StandBack();
        if (CharacterManager.Steered is not { isDie: false } hero)
            return;
        var here = hero.Object.Position;
        if (!isHeld && Since > Reads && BattleUtil.ReachPos(here, At(turned, Tip_), Near))
        {
            isHeld = true;
            ring.Active = false;
            FightSounds.Tell("haul", hero);
        }

        if (!isHeld)
            return;
        var wants = MathF.IEEERemainder(Maths.Bearing(BattleUtil.Flat(here - Middle)) - top - turned, 360);
        turned += Math.Clamp(wants, -Turns * Time.Delta, Turns * Time.Delta);
        Turn();
        if (said < Passed.Length && MathF.Abs(Missing) < Passed[said])
            Say("WrongTime" + ++said, WordsSeconds);
        if (MathF.Abs(Missing) < Right)
            BeRight();
    }

    public override void End()
    {
        base.End();
        ComeBack();
        foreach (var thing in (SceneObject[])[clock, hand, ring, goal])
            thing.Destroy();
        Mind.Move(Middle);
        if (IsDone)
            Mind.Outwit("laugh", LaughsSeconds);
        else
            Boast("StillTwentyTo", WordsSeconds);
    }

    private Vector3 At(float degrees, float far) => Around(top + degrees, far);

    private void Turn()
    {
        hand.Angles = new Vector3(0, top + turned, 0);
        goal.Position = At(isHeld ? turned + Math.Clamp(Missing, -AheadOf, AheadOf) : turned, Tip_);
    }

    private void BeRight()
    {
        rightAt = Time.Seconds;
        Say("RightAtLast", 2 * WordsSeconds);
        FightSounds.Tell("bells", Guest);
        ThirdCamera.Shake(1);
    }
}
