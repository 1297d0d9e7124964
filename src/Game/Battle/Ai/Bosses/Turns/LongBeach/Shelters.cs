using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// It hails, and Umbrella Major is the only umbrella. He walks off with the shelter, again and again, and whoever keeps below him stays dry and beats on his cloth from there: only those blows count, until one
/// blows him inside out. Whoever stands still has ice on their head.
/// </summary>
internal sealed class Shelters(Boss_AI mind, CharacterState guest, BossActNode act) : Riddle(mind, guest, act)
{
    /// <summary>Where he floats, one after the other, as one sees it.</summary>
    private static readonly (float Far, float Right)[] Places = [(0.2f, -1.3f), (0.3f, 1.5f), (-1, 0.2f), (0.6f, -1.5f), (0.2f, 1.2f), (-0.8f, -0.8f)];

    private static readonly string[] Words = ["HailOne", "HailTwo"];

    /// <summary>The dry place lies so far beyond him, and as far to the right, towards his shadow: one looks for it there, and below his cloth.</summary>
    private const float ShadowFar = 0.3f;

    /// <summary>So much of the ground is dry there, and so many blows he bears, so far apart, which cost him as much together.</summary>
    private const float Dry = 1.25f, Apart = 0.3f, Worth = 0.42f;
    private const int Bears = 14;

    /// <summary>How high he floats, how fast, and how long he stays in one place; sooner as he has had more of it.</summary>
    private const float High = 0.45f, Rises = 2, Pace = 1.7f, StaysSeconds = 2.8f, Sways = 0.12f, SwayPace = 3;

    /// <summary>It begins, falls so densely, and costs whoever stands in it so much each time, of what they have left.</summary>
    private const float Begins = 1.4f, Stones = 0.07f, Hall = 3.6f, HitSeconds = 0.8f, Costs = 0.045f, Stone = 0.6f;

    private const float RingSize = 2.7f, OverGround = 0.06f, WordsSeconds = 1.9f, Lies = 6.5f, FirstLies = 3.5f;

    private SceneObject ring = null!;
    private float high, nextStone = Begins, nextHit = Begins + 1, nextBlow = Begins;
    private int said, blows;

    public override SceneObject? Beckons => ring.Alive();

    private Vector3 Shadow => Guest.Object.Position with { Y = Middle.Y } + (IntoPicture + Maths.RightOf(IntoPicture)) * ShadowFar;

    public override bool IsThere => true;

    public override bool IsFelt => true;

    protected override string Tip => "TurnShelters";

    public override bool ShowsFace => true;

    protected override float Waits => 24;

    protected override bool IsDone => blows >= Bears;

    public override void Begin()
    {
        base.Begin();
        Middle = Mind.MiddleOfFloor;
        Mind.PutUp(Guest.Object.Position);
        ring = Show("ring_gold", Guest.Object.Position, RingSize);
        Guest.OnBeAttack += Bear;
    }

    public override void Play()
    {
        Float();
        if (CharacterManager.Steered is not { isDie: false } hero || Since < Begins)
            return;
        for (; Since > nextStone; nextStone += Stones)
            Drop(hero);
        if (Since > nextHit && Between(hero.Object.Position, Shadow) > Dry)
        {
            nextHit = Since + HitSeconds;
            Falling.Begin(Guest.Object.Parent!, "hailstone", 1, hero.Object.Position, () => hero.Alive()?.Hp((int)(hero.currentHp * Costs), HUDType.DamageEnemy, true, Guest, false));
        }
    }

    public override void End()
    {
        Guest.OnBeAttack -= Bear;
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

    /// <summary>Somebody beats on his cloth from below, and he can't fold while they stand there.</summary>
    private void Bear(CharacterState attacker)
    {
        if (attacker != CharacterManager.Steered || Since < nextBlow || Between(attacker.Object.Position, Shadow) > Dry)
            return;
        nextBlow = Since + Apart;
        blows++;
        Cost(Worth / Bears);
        Falling.Begin(Guest.Object.Parent!, "hailstone", 1, Guest.Object.Position + Vector3.UnitY * High);
        Pose("stagger");
        FightSounds.Tell("drum", Guest);
        if (said == Words.Length || blows < 1 + said * Bears / 2)
            return;
        Say(Words[said++], WordsSeconds);
        ThirdCamera.instance.Alive()?.DoShake(1);
    }
}
