using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>A piece of driftwood that was a pier has found something else to be: a see-saw. Crabs sit on one end and wait for somebody heavy. Whoever jumps on the other, or is called, sends them all up. They want it AGAIN, and the second time they fly off into the sea.</summary>
internal sealed class RocksASeesaw : CrowdAct
{
    private const string Driftwood = "gw_004";

    /// <summary>Half of its board, how high its middle lies, as a share of who carries it, and how quickly it tips.</summary>
    private const float Half = 2.1f, Carried = 0.8f, Tips = 9;

    /// <summary>So much larger than its model it is that long.</summary>
    private const float BoardSize = 1.66f;

    /// <summary>They sit there, two and two.</summary>
    private const float Larger = 1.35f, Inner = 0.75f, Gap = 0.62f, Aside = 0.36f;

    /// <summary>So near to its other end the hero jumps, and so they fly.</summary>
    private const float Jumps = 1.2f, JumpHigh = 0.5f, JumpSeconds = 0.55f, Stands = 1.5f, OnBoard = 0.12f;

    /// <summary>So long one sees them stand on it, whichever way they want to go. As it tips back it puts them down behind it, so far from where they would jump again: that is for them to decide.</summary>
    private const float Rides = 0.7f, StepsOff = 0.3f;

    private const float FliesHigh = 1.9f, FlySeconds = 1.15f, Between = 0.05f, Lies = 0.7f, Costs = 0.75f;

    /// <summary>They come down in a half circle around that end, in degrees, and every other one further out: each has a place of their own.</summary>
    private const float Fan = 190, FliesFar = 1.3f, Further = 1;

    private const float SaysEvery = 3.5f, RingSize = 1.2f;

    /// <summary>The last time they wait for each other, but no longer than this.</summary>
    private const float SitsBy = 4;

    /// <summary>Friends keep so far from the board, and further before it: one sees all of it.</summary>
    private const float Clear = 0.8f, ClearBefore = 1.8f;

    /// <summary>So often they fly.</summary>
    private const int Flights = 2;

    private readonly List<CharacterState> riders = [];
    private CharacterState pivot = null!;
    private CharacterState? jumper, called;
    private SceneObject board = null!, goal = null!;
    private Vector3 middle, way, jumpsFrom;
    private float tilt = 1;
    private bool isEncore, isUp;
    private int flown;

    public override float RoomAbove => IsDecided ? 2.5f : 1.5f;

    /// <summary>They are on the board, and not beside it.</summary>
    public override bool Holds(SceneObject one) => one == pivot.Object || jumper.Alive()?.Object == one || riders.Exists(rider => rider.Alive()?.Object == one);

    public override bool Needs(Vector3 place)
    {
        var off = BattleUtil.Flat(place - middle);
        var along = Math.Clamp(Vector3.Dot(off, way), -Half, Half);
        var aside = off - way * along;
        return aside.Length() < (Vector3.Dot(aside, ThirdCamera.Into) < 0 ? ClearBefore : Clear);
    }

    protected override SceneObject Goal => goal;

    protected override string Tip => "JumpOnTheOtherEnd";

    public override (float Done, int All) Progress => (flown, Flights);

    protected override bool WantMore => flown < Flights;

    /// <summary>While they fly, and lie there, nobody can send them up.</summary>
    public override bool Works => !IsDecided || Gone < JumpSeconds + Rides;

    protected override float Longest => isEncore ? 2 * base.Longest : base.Longest;

    public override int AtMost => 7;

    protected override bool TakesFeet => true;

    /// <summary>Whoever lies there flies off with the next blow.</summary>
    protected override int LeastGetEven => 0;

    private float High => Carried * ThirdCamera.HeightOf(pivot.Object);

    protected override void Begin()
    {
        pivot = Crowd.FirstOrDefault(static one => one.GetMobaName() == Driftwood) ?? Crowd[0];
        riders.AddRange(Crowd.Where(one => one != pivot));
        Grow(riders, Larger);
        (middle, way) = RowAt(Half + Gap, isNear: true);
        (board, goal) = (Show("seesaw_board", middle, BoardSize), Show(Signs.Thing, middle - way * Stands, RingSize));
        Put(pivot, middle);
        for (var n = 0; n < riders.Count; n++)
            Put(riders[n], Seat(n));
    }

    protected override void Play(CharacterState hero)
    {
        if (!Rock(1))
            return;
        if (!IsSeen)
            called = hero.Summon.Alive(); // whoever came for somebody else isn't meant
        for (var n = 0; n < riders.Count; n++)
        {
            var seat = Seat(n);
            Station(riders[n], seat);
            riders[n].pm?.RotateTo(middle);
            if (BattleUtil.ReachPos(riders[n].Object.Position, seat, Gap / 2))
                riders[n].Lean(way, 0, High * (1 - Along(n) / Half));
        }

        if (Speaks(SaysEvery))
            Say(riders[^1], "SomebodyHeavy");
        var sit = riders.Count(one => BattleUtil.ReachPos(one.Object.Position, middle + way * Half / 2, Half / 2));
        if (Since <= Reads || (isEncore && Since < SitsBy ? sit < riders.Count : sit <= riders.Count / 2))
            return; // whoever still lies beside it would fly off without it
        if (BattleUtil.ReachPos(hero.Object.Position, goal.Position, Jumps))
            Jump(hero);
        else if (hero.Summon.Alive() is { Object.Active: true } friend && friend != called)
            Jump(called = friend); // somebody heavy
    }

    protected override void GoOn(CharacterState hero)
    {
        if (jumper.IsStanding() && Gone < JumpSeconds + Rides)
            jumper.Object.Position = Vector3.Lerp(jumpsFrom, Landing, Math.Min(1, Gone / JumpSeconds)); // a held key would carry them past it
        var isDown = Gone > JumpSeconds && Gone < JumpSeconds + FlySeconds + Lies;
        if (isDown && !isUp)
        {
            isUp = true;
            SendUp(hero); // as the board tips, whatever has become of who jumped
        }

        if (!Rock(isDown ? -1 : 1) || jumper.Alive() is not { } one)
            return;
        if (isDown && BattleUtil.ReachPos(one.Object.Position, goal.Position, 1 - OnBoard))
        {
            one.Lean(way, 0, OtherEnd);
            return;
        }

        if (!isDown)
            return;
        one.Lean(way, 0);
        jumper = null;
    }

    /// <summary>Those who are left sit down once more.</summary>
    protected override void Finish(CharacterState hero)
    {
        (isEncore, goal.Active) = (true, true);
        if (jumper.IsStanding())
        {
            jumper.Lean(way, 0);
            jumper.HopTo(middle - way * (Stands + Jumps + StepsOff));
        }

        jumper = null;
        Say(riders[^1], "OnceAgain");
        Repeat();
    }

    /// <summary>How high the board is there just now.</summary>
    private float OtherEnd => High - board.Forward.Y * Stands + OnBoard;

    /// <summary>On the ground below that end.</summary>
    private Vector3 Landing => Navigation.Nearest(middle - way * Stands, out var ground, 1) ? ground : jumpsFrom;

    private static float Along(int n) => Inner + n / 2 * Gap;

    private Vector3 Seat(int n) => middle + way * Along(n) + Maths.RightOf(way) * (n % 2 == 0 ? Aside : -Aside);

    protected override void OnEnd()
    {
        foreach (var one in riders)
        {
            if (one.IsStanding())
                one.Lean(way, 0);
        }

        if (jumper.Alive() is { } here)
            here.Lean(way, 0);
    }

    /// <summary>The board tips to one end or the other, while there is somebody to hold it and somebody on it.</summary>
    private bool Rock(float to)
    {
        riders.RemoveAll(static one => !one.IsStanding());
        if (!pivot.IsStanding() || riders.Count == 0)
        {
            if (pivot.IsStanding() && CharacterManager.Steered is { } hero)
                SendOff(pivot, hero, way); // and its board with it
            End();
            return false;
        }

        Station(pivot, middle);
        pivot.pm?.RotateTo(middle + way);
        tilt = Maths.MoveTowards(tilt, to, Tips * Time.Delta);
        var slope = MathF.Asin(Math.Min(0.9f, High / Half)) / Maths.Radians * tilt;
        board.Position = middle + Vector3.UnitY * High;
        board.LookAt(board.Position + way);
        board.LocalAngles = board.LocalAngles with { X = slope };
        (goal.Position, goal.Rotation) = (board.Position - board.Forward * Stands + Vector3.UnitY * OnBoard, board.Rotation);
        return true;
    }

    private void Jump(CharacterState who)
    {
        Decide(JumpSeconds + FlySeconds + Lies);
        goal.Active = false;
        (jumper, jumpsFrom, isUp) = (who, who.Object.Position, false);
        Lofted.Begin(who, default, JumpHigh, JumpSeconds, 0, to: OtherEnd);
    }

    private void SendUp(CharacterState hero)
    {
        flown++;
        ThirdCamera.Shake(2);
        FightSounds.Tell("spring", pivot);
        if (isEncore)
        {
            foreach (var one in riders)
                SendOff(one, hero, way);
            return;
        }

        for (var n = 0; n < riders.Count; n++)
        {
            var (one, word) = (riders[n], n == 0 ? "WorthIt" : null);
            if (!one.IsStanding())
                continue;
            var to = middle + way * Half + Vector3.Transform(way, Maths.Turn(Fan * (n / Math.Max(1f, riders.Count - 1) - 0.5f), Vector3.UnitY)) * (FliesFar + n % 2 * Further);
            Lofted.Begin(one, to - one.Object.Position, FliesHigh + n * 0.05f, FlySeconds + n * Between, 2, () => Land(one, hero, word));
        }
    }

    private void Land(CharacterState one, CharacterState hero, string? word)
    {
        Daze(one, hero, Costs);
        Squashed.Begin(one, 0.3f);
        if (word != null)
            Say(one, word);
    }
}
