using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// It hails, and Umbrella Major is the only umbrella. An umbrella with somebody under it can't fold: whoever keeps below him stays dry, and all of it falls on him, until it blows him
/// inside out. He tries to get away.
/// </summary>
internal sealed class Shelters(Boss_AI mind, CharacterState guest, BossActNode act) : Riddle(mind, guest, act)
{
    /// <summary>Where he floats, one after the other, as one sees it.</summary>
    private static readonly (float Far, float Right)[] Places = [(0.2f, -1.3f), (0.3f, 1.5f), (-1, 0.2f), (0.6f, -1.5f), (0.2f, 1.2f), (-0.8f, -0.8f)];

    private static readonly string[] Words = ["HailOne", "HailTwo"];

    /// <summary>The dry place lies so far beyond him, and as far to the right, towards his shadow: one looks for it there, and below his cloth.</summary>
    private const float ShadowFar = 0.3f;

    /// <summary>So much of the ground is dry there, and so many seconds of it he bears.</summary>
    private const float Dry = 1.15f, Bears = 5.4f;

    /// <summary>How high he floats, how fast, and how long he stays in one place.</summary>
    private const float High = 0.45f, Rises = 2, Pace = 1.7f, StaysSeconds = 2.6f, Sways = 0.12f, SwayPace = 3;

    /// <summary>It begins, falls so densely, and costs whoever stands in it so much each time, of what they have left.</summary>
    private const float Begins = 1.4f, Apart = 0.07f, Hall = 3.6f, HitSeconds = 0.8f, Costs = 0.045f, Stone = 0.6f;

    private const float RingSize = 2.7f, OverGround = 0.06f, WordsSeconds = 1.9f, JoltSeconds = 0.9f, Lies = 6.5f, FirstLies = 3.5f;

    private SceneObject ring = null!;
    private float high, dry, nextStone = Begins, nextHit = Begins + 1, joltsAt;
    private int said;

    public override SceneObject? Beckons => ring.Alive();

    private Vector3 Shadow => Guest.Object.Position with { Y = Middle.Y } + (IntoPicture + Maths.RightOf(IntoPicture)) * ShadowFar;

    public override (float Done, int All) Progress => (dry / Bears, 1);

    public override bool ShowsFace => true;

    protected override float Waits => 16;

    protected override bool IsDone => dry >= Bears;

    public override void Begin()
    {
        base.Begin();
        Middle = Mind.MiddleOfFloor;
        Mind.PutUp(Guest.Object.Position);
        ring = Show("ring_gold", Guest.Object.Position, RingSize);
    }

    public override void Play()
    {
        Float();
        if (CharacterManager.Steered is not { isDie: false } hero || Since < Begins)
            return;
        for (; Since > nextStone; nextStone += Apart)
            Drop(hero);
        if (Between(hero.Object.Position, Shadow) < Dry)
        {
            Bear();
            return;
        }

        if (Since > nextHit)
        {
            nextHit = Since + HitSeconds;
            Falling.Begin(Guest.Object.Parent!, "hailstone", 1, hero.Object.Position, () => hero.Alive()?.Hp((int)(hero.currentHp * Costs), HUDType.DamageEnemy, true, Guest, false));
        }
    }

    public override void End()
    {
        base.End();
        ring.Destroy();
        Mind.Move(Ground(Guest.Object.Position with { Y = Middle.Y }, Dry, Middle));
        if (!IsDone)
        {
            Boast("HailNone", WordsSeconds * 1.5f);
            return;
        }

        Say("HailThree", WordsSeconds * 1.5f);
        Mind.Outwit("outwitted", Mind.HasEncore ? FirstLies : Lies);
    }

    private void Float()
    {
        var (far, right) = Places[Math.Max(0, (int)((Since - Begins / 2) / StaysSeconds)) % Places.Length];
        high = Maths.MoveTowards(high, High, Rises * Time.Delta);
        var here = Guest.Object.Position with { Y = Middle.Y };
        var to = Maths.MoveTowards(here, Beyond(far, right) with { Y = Middle.Y }, Pace * Time.Delta);
        Guest.Object.Position = to + Vector3.UnitY * (high + Sways * MathF.Sin(Since * SwayPace));
        ring.Position = Shadow + Vector3.UnitY * OverGround;
    }

    /// <summary>Anywhere but where he keeps it off.</summary>
    private void Drop(CharacterState hero)
    {
        var spot = Middle + Vector3.Transform(Vector3.UnitZ * (Hall * MathF.Sqrt(Looks.Value)), Maths.Turn(Looks.Range(0, 360f), Vector3.UnitY));
        if (Between(spot, Shadow) > Dry && Between(spot, hero.Object.Position) > Stone)
            Falling.Begin(Guest.Object.Parent!, "hailstone", Looks.Range(0.5f, 1f), spot);
    }

    /// <summary>Somebody stands under him, and it drums on his cloth.</summary>
    private void Bear()
    {
        dry += Time.Delta;
        if (Since > joltsAt)
        {
            joltsAt = Since + JoltSeconds;
            Falling.Begin(Guest.Object.Parent!, "hailstone", 1, Guest.Object.Position + Vector3.UnitY * High);
            Pose("stagger");
            FightSounds.Tell("drum", Guest);
        }

        if (said == Words.Length || dry < said * Bears / 2 + 0.4f)
            return;
        Say(Words[said++], WordsSeconds);
        ThirdCamera.instance.Alive()?.DoShake(1);
    }
}
