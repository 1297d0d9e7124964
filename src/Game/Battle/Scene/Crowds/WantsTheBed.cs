using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>A bed has come down among them, and each wants it. One great skill puts all of them into it: there was room for everybody. They sleep at once, and it floats off with them.</summary>
internal sealed class WantsTheBed(SceneObject bed) : CrowdAct
{
    /// <summary>Whoever doesn't find the skill needs so many blows.</summary>
    private const int Blows = 12;

    /// <summary>Where they stand around it, to its right and towards its head.</summary>
    private static readonly (float Right, float Ahead)[] Places = [(0, -2.1f), (-1.5f, -1.9f), (1.5f, -1.9f), (-2.4f, -0.5f), (2.4f, -0.5f)];

    /// <summary>Where they lie in it, and how high: two on top of three.</summary>
    private static readonly (float Right, float Ahead, float High)[] Pillows = [(-0.95f, 0.25f, 0.55f), (0.95f, 0.25f, 0.55f), (-0.5f, -0.35f, 0.95f), (0.5f, -0.35f, 0.95f), (0, 0.3f, 0.55f)];

    /// <summary>They pull it to and fro.</summary>
    private const float Larger = 1.2f, Pulls = 7, PullPace = 7, Far = 0.16f, SpeaksAt = 0.6f, SpeaksEvery = 1.5f;

    private const float FliesHigh = 2.4f, FlySeconds = 0.8f, Between = 0.07f, LeansBack = -0.2f, Breath = 0.05f, BreathPace = 2.4f;

    /// <summary>They lie there for so long, then they rise, faster and faster.</summary>
    private const float Sleeps = 1.3f, Floats = 2, Rises = 2.4f, Rocks = 4;

    private readonly Dictionary<CharacterState, int> asleep = [];
    private readonly Climb climb = new();
    private Vector3 middle, ahead;
    private int blows;

    /// <summary>They are on their way into it.</summary>
    public bool IsMadeUp => IsDecided;

    /// <summary>The lesson says what to do.</summary>
    protected override string? Tip => null;

    protected override float Reads => 0;

    protected override float Longest => 40;

    protected override SceneObject? Goal => null;

    public override bool Holds(SceneObject one) => asleep.Keys.Any(sleeper => sleeper.Object == one);

    protected override void Begin()
    {
        (middle, ahead) = (bed.Position, bed.Forward);
        Grow(Crowd, Larger);
        foreach (var (n, one) in Crowd.Index())
        {
            var (right, up) = Places[n % Places.Length];
            Put(one, At(right, up));
            one.Object.FaceTo(middle);
            one.RecieveControl = false; // the one blow that counts throws all of them
        }
    }

    protected override void Play(CharacterState hero)
    {
        climb.Over(bed, hero);
        var pull = MathF.Sin(Time.Seconds * PullPace);
        bed.Position = middle + Maths.RightOf(ahead) * (Far * pull);
        bed.LocalAngles = bed.LocalAngles with { Z = Pulls * pull / 2 };
        if (Since > SpeaksAt && Speaks(SpeaksEvery))
            Say(Crowd[Spoken % Crowd.Count], Spoken == 0 ? "BedFromHeaven" : "BedIsMine", SpeaksEvery);
    }

    protected override void Struck(CharacterState one, CharacterState hero)
    {
        if (IsNewBlow() && (one.LastBlow is { site: > 0 } || ++blows == Blows))
            PutToBed(hero);
    }

    protected override void GoOn(CharacterState hero)
    {
        climb.Over(null, hero);
        var floats = Math.Max(0, Gone - Lands - Sleeps);
        var high = Rises * floats * floats;
        bed.Position = middle + Vector3.UnitY * high;
        bed.LocalAngles = bed.LocalAngles with { Z = Rocks * Math.Min(1, floats) * MathF.Sin(Time.Seconds * BreathPace) };
        foreach (var (one, n) in asleep)
            Lie(one, n, high);
    }

    protected override void Finish(CharacterState hero)
    {
        foreach (var one in asleep.Keys.ToArray())
            GoesHome.AtOnce(one);
        base.Finish(hero);
    }

    protected override void OnEnd()
    {
        foreach (var one in Crowd)
        {
            one.RecieveControl = true;
            if (!asleep.ContainsKey(one))
                one.Lean(ahead, 0);
        }

        bed.Alive()?.Destroy();
    }

    /// <summary>The last one is in it.</summary>
    private float Lands => FlySeconds + (Places.Length - 1) * Between;

    private Vector3 At(float right, float up) => middle + Maths.RightOf(ahead) * right + ahead * up;

    private void PutToBed(CharacterState hero)
    {
        Decide(Lands + Sleeps + Floats);
        (bed.Position, bed.LocalAngles) = (middle, bed.LocalAngles with { Z = 0 });
        ThirdCamera.Shake(2);
        FightSounds.Tell("spring", Crowd[0]);
        foreach (var (n, one) in Crowd.Index())
        {
            var (right, up, high) = Pillows[n % Pillows.Length];
            Station(one, At(right, up)); // nobody strikes on the way there
            Lofted.Begin(one, At(right, up) - one.Object.Position, FliesHigh, FlySeconds + n * Between, 1, () => FallAsleep(one, n), high);
        }
    }

    private void FallAsleep(CharacterState one, int n)
    {
        Station(one, one.Object.Position);
        Lofted.SetOutOfReach(one, true);
        asleep[one] = n;
        Lie(one, n, 0);
        one.Object.LookAt(one.Object.Position - ahead);
        if (asleep.Count == Crowd.Count)
            Say(one, "BedHasRoom", Sleeps);
    }

    private void Lie(CharacterState one, int n, float lifted)
    {
        var (right, up, high) = Pillows[n % Pillows.Length];
        one.pm?.FastMove(BattleUtil.Flat(At(right, up) - one.Object.Position), false);
        one.Lean(ahead, LeansBack, lifted + high + Breath * MathF.Sin(Time.Seconds * BreathPace + n));
    }
}
