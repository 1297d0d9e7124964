using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Driftwood sits in a boat and rows, eleven years after the sea has gone. Whoever runs into it, or strikes it, gives it the push that it needs: off it slides over the grass along its keel, to the side with more room, and when it stops they don't.</summary>
internal sealed class RowsOnLand : CrowdAct
{
    private const float Size = 1.5f, Larger = 1.2f, Gap = 0.95f, Seats = 0.28f;

    /// <summary>With each stroke it jerks so far, and goes nowhere.</summary>
    private const float Strokes = 3.2f, Jerks = 0.09f, Rocks = 3;

    /// <summary>It slides so far, and then turns over by so many degrees.</summary>
    private const float Slides = 2.4f, SlideSeconds = 0.9f, Capsizes = 165, CapsizeSeconds = 0.45f, Lifts = 0.35f, Broad = 0.9f;

    /// <summary>Whoever comes so near to its side has run into it, once one has seen it for a moment; so far to each end it reaches.</summary>
    private const float Touches = 0.85f, Long = 1.2f, JustSeen = 0.5f;

    private const float FliesFar = 0.9f, Further = 0.5f, FliesHigh = 1.3f, FlySeconds = 0.7f, Lies = 1.7f, Costs = 0.4f, SaysEvery = 4;

    private SceneObject boat = null!;
    private Vector3 from, to, heading;
    private Quaternion afloat;
    private bool hasStopped;

    public override float RoomAbove => 2;

    protected override string Tip => "PushTheBoat";

    public override int AtMost => 3;

    /// <summary>They are in it, and not beside it.</summary>
    public override bool Holds(SceneObject one) => !hasStopped && Crowd.Any(rower => rower.Object == one);

    protected override void Begin()
    {
        (from, heading) = (Nearer, Maths.RightOf(Ahead));
        Grow(Crowd, Larger);
        boat = Show("beach_boat", from, Size);
        Sit(from);
    }

    protected override void Play(CharacterState hero)
    {
        Sit(from + heading * (Jerks * MathF.Abs(MathF.Sin(Time.Seconds * Strokes))));
        var along = Math.Clamp(Vector3.Dot(hero.Object.Position - boat.Position, heading), -Long, Long);
        if (BattleUtil.ReachPos(hero.Object.Position, boat.Position + heading * along, Touches))
        {
            hero.pm?.GoRound(boat.Position + heading * along, Touches);
            if (Since > JustSeen)
            {
                FightSounds.Tell("bump", hero);
                Struck(Crowd[0], hero);
                return;
            }
        }

        if (!Speaks(SaysEvery))
            return;
        Say(Crowd[0], "RowHarder", 1.6f, boat);
        Answer(Crowd[^1], "SeaIsLate", 1.6f, boat);
    }

    protected override void Struck(CharacterState one, CharacterState hero)
    {
        Decide(SlideSeconds + FlySeconds + Lies);
        var (there, back) = (Reaches(heading), Reaches(-heading));
        to = BattleUtil.V3ToV2Dis(from, there) + Vector3.Dot(from - hero.Object.Position, heading) < BattleUtil.V3ToV2Dis(from, back) ? back : there;
        FightSounds.Tell("rush", one);
        ThirdCamera.Shake(1);
        Say(Crowd[0], "ShipAhoy", SlideSeconds, boat);
    }

    protected override void GoOn(CharacterState hero)
    {
        hero.pm?.GoRound(boat.Position, Broad);
        if (hasStopped)
        {
            var turned = Math.Clamp((Gone - SlideSeconds) / CapsizeSeconds, 0, 1);
            boat.Position = to + Vector3.UnitY * (Seats * Size + Lifts * MathF.Sin(MathF.PI * turned));
            boat.LocalRotation = Maths.Turn(Capsizes * turned, heading) * afloat;
            return;
        }

        var gone = Math.Min(1, Gone / SlideSeconds);
        Sit(Vector3.Lerp(from, to, 1 - (1 - gone) * (1 - gone)));
        if (gone == 1)
            Stop(hero);
    }

    private Vector3 Reaches(Vector3 way) => Navigation.Ray(from, from + way * Slides, out var edge, Navigation.WalkMask) ? edge.Position : from + way * Slides;

    private void Sit(Vector3 place)
    {
        boat.Position = place + Vector3.UnitY * (Seats * Size);
        boat.LookAt(boat.Position + Maths.RightOf(heading));
        boat.LocalAngles = boat.LocalAngles with { X = Rocks * MathF.Sin(Time.Seconds * Strokes * 2) };
        foreach (var (n, one) in Crowd.Index())
        {
            Put(one, place + heading * (Gap * (n - (Crowd.Count - 1) / 2f)));
            one.pm?.RotateTo(one.Object.Position + heading);
            one.Lean(heading, 0, Seats * Size);
        }
    }

    /// <summary>It has arrived, and they go on.</summary>
    private void Stop(CharacterState hero)
    {
        (hasStopped, afloat) = (true, boat.LocalRotation);
        Rolling.Dust(boat.Position);
        FightSounds.Tell("bump", hero);
        ThirdCamera.Shake(2);
        Leave(boat, FlySeconds + Lies);
        var on = Way(from, to, heading);
        foreach (var (n, one) in Crowd.OrderBy(one => Vector3.Dot(one.Object.Position, on)).ToArray().Index())
        {
            one.Lean(heading, 0);
            var aside = Maths.RightOf(on) * (n % 2 == 0 ? Further : -Further);
            Lofted.Begin(one, on * (FliesFar + n * Further) + aside, FliesHigh, FlySeconds, 1, () =>
            {
                Daze(one, hero, Costs, Lies);
                Squashed.Begin(one, 0.3f);
                if (one == Crowd[^1])
                    Say(one, "Capsized");
            });
        }
    }

    protected override void OnEnd() => StandUp(Crowd, heading);
}
