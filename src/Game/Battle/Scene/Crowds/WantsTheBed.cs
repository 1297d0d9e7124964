using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// A bed has come down among them, and each wants it. Whomever a great skill meets flies into it. The others come running at the player's hero, who turns to them one by one; whoever is left at last doesn't want to be the only one up.
/// There was room for everybody: they sleep at once, and it floats off with them.
/// </summary>
internal sealed class WantsTheBed(SceneObject bed) : CrowdAct
{
    /// <summary>Whoever doesn't find the skill needs so many blows.</summary>
    private const int Blows = 12;

    /// <summary>Where they stand around it, to its right and towards its head.</summary>
    private static readonly (float Right, float Ahead)[] Places = [(0, -2.1f), (-1.5f, -1.9f), (1.5f, -1.9f), (-2.4f, -0.5f), (2.4f, -0.5f)];

    /// <summary>Where they lie in it, and how high: two on top of three.</summary>
    private static readonly (float Right, float Ahead, float High)[] Pillows = [(-0.95f, -0.45f, 0.55f), (0.95f, -0.45f, 0.55f), (0, -0.4f, 0.55f), (-0.5f, -0.8f, 0.95f), (0.5f, -0.8f, 0.95f)];

    /// <summary>They pull it to and fro.</summary>
    private const float Larger = 1.2f, Pulls = 7, PullPace = 7, Far = 0.16f, SpeaksAt = 0.6f, SpeaksEvery = 1.5f;

    private const float FliesHigh = 2.4f, FlySeconds = 0.8f, Between = 0.3f, LeansBack = -0.2f, Breath = 0.05f, BreathPace = 2.4f;

    /// <summary>They lie there for so long, then they rise, faster and faster.</summary>
    private const float Sleeps = 1.3f, Floats = 2, Rises = 2.4f, Rocks = 4;

    /// <summary>So near the others come, and so long they keep it up.</summary>
    private const float Comes = 1.7f, KeepsUp = 2.6f;

    private readonly List<CharacterState> called = [];
    private readonly Dictionary<CharacterState, int> asleep = [];
    private readonly Climb climb = new();
    private Vector3 middle, ahead;
    private int blows;
    private float nextAt;

    /// <summary>They are on their way into it.</summary>
    public bool IsMadeUp => called.Count > 0;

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
        if (called.Count > 0)
        {
            Fill(hero);
            return;
        }

        var pull = MathF.Sin(Time.Seconds * PullPace);
        bed.Position = middle + Maths.RightOf(ahead) * (Far * pull);
        bed.LocalAngles = bed.LocalAngles with { Z = Pulls * pull / 2 };
        if (Since > SpeaksAt && Speaks(SpeaksEvery))
            Say(Crowd[Spoken % Crowd.Count], Spoken == 0 ? "BedFromHeaven" : "BedIsMine", SpeaksEvery);
    }

    protected override void Struck(CharacterState one, CharacterState hero)
    {
        if (called.Count > 0 || one.LastBlow is { site: > 0 } || IsNewBlow() && ++blows == Blows)
            Call(one);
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
    private const float Lands = FlySeconds;

    private Vector3 At(float right, float up) => middle + Maths.RightOf(ahead) * right + ahead * up;

    /// <summary>Who lies in it already sleeps. Who is left comes at the hero, each from their own side, and in the end follows by themselves.</summary>
    private void Fill(CharacterState hero)
    {
        var here = hero.Object.Position;
        foreach (var (one, n) in asleep)
            Lie(one, n, 0);
        foreach (var one in Crowd.Where(one => !called.Contains(one)))
            Station(one, Maths.MoveTowards(here, one.Object.Position, Comes));
        if (Time.Seconds >= nextAt && Crowd.FirstOrDefault(one => !called.Contains(one)) is { } left)
        {
            Call(left);
            nextAt = Time.Seconds + Between;
        }

        if (Crowd.All(called.Contains))
            Decide(Lands + Sleeps + Floats);
    }

    private void Call(CharacterState one)
    {
        if (called.Contains(one))
            return;
        if (called.Count == 0)
            (bed.Position, bed.LocalAngles) = (middle, bed.LocalAngles with { Z = 0 });
        var n = called.Count;
        called.Add(one);
        nextAt = Time.Seconds + KeepsUp;
        ThirdCamera.Shake(1);
        FightSounds.Tell("spring", one);
        var (right, up, high) = Pillows[n % Pillows.Length];
        Station(one, At(right, up)); // nobody strikes on the way there
        Lofted.Begin(one, At(right, up) - one.Object.Position, FliesHigh, FlySeconds, 1, () => FallAsleep(one, n), to: high);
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
