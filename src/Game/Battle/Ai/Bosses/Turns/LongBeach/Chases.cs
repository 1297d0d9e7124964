using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// Nobody may touch the second cake. Whoever takes it has the Keeper and his ants after them, one behind the other: run long enough, and he falls over his own six feet, and into the
/// cake. Whom he catches has to take it again.
/// </summary>
internal sealed class Chases(Boss_AI mind, CharacterState guest, BossActNode act) : Riddle(mind, guest, act)
{
    private static readonly string[] Words = ["CakeOne", "CakeTwo"];

    /// <summary>He runs for so long, so fast at first and at the end, and catches whom he touches.</summary>
    private const float Runs = 6, Fast = 0.95f, Weary = 0.6f, Catches = 0.85f;

    /// <summary>At first he can't believe it.</summary>
    private const float Aghast = 0.9f;

    private const float Back = 1.3f, LeapsHigh = 1, Before = -1.7f, Takes = 0.95f, Begins = 1.1f, Bears = 0.012f, Apart = 0.95f;

    /// <summary>The way to run leads round the middle, so far ahead of the hero and away from him.</summary>
    private const float Round = 2.7f, Ahead = 45;

    private const float OverHead = 0.7f, RingSize = 2.6f, OverGround = 0.06f, Costs = 0.1f, WordsSeconds = 1.9f, Lies = 6.5f, FirstLies = 3;

    private SceneObject cake = null!, ring = null!, way = null!;
    private float ran, runsAt, waits = Begins;
    private int said;
    private bool isTaken;

    public override SceneObject? Beckons => isTaken ? way.Alive() : ring.Alive();

    public override Vector3? GoesTo => isTaken && Since > runsAt && CharacterManager.Steered is { } hero ? hero.Object.Position : null;

    public override (float Done, int All) Progress => (ran / Runs, 1);

    protected override float Waits => 17;

    protected override bool IsDone => ran >= Runs;

    public override void Begin()
    {
        base.Begin();
        Middle = Mind.MiddleOfFloor;
        (ring, way) = (Show("ring_gold", Middle, RingSize), Goal(Middle));
        PutDown();
        Mind.LeapTo(Beyond(Back), LeapsHigh);
        Call(Bears, n => Around(n * 30, Round));
    }

    public override void Play()
    {
        if (CharacterManager.Steered is not { isDie: false } hero || Since < waits)
            return;
        if (cake.Alive() is not { } there)
        {
            PutDown(); // who carried it has fallen
            return;
        }

        if (!isTaken)
        {
            if (Between(hero.Object.Position, there.Position) < Takes)
                Take(hero);
            return;
        }

        ran += Time.Delta;
        Guest.Haste = Maths.Lerp(Fast, Weary, ran / Runs);
        var (left, right) = (OnTheWay(hero, -Ahead), OnTheWay(hero, Ahead));
        way.Position = Between(left, Guest.Object.Position) > Between(right, Guest.Object.Position) ? left : right;
        if (said < Words.Length && ran >= said * Runs / Words.Length)
            Say(Words[said++], WordsSeconds);
        if (Between(hero.Object.Position, Guest.Object.Position) < Catches)
            Catch(hero);
    }

    public override void End()
    {
        base.End();
        Guest.Haste = 1;
        ring.Destroy();
        way.Destroy();
        if (!IsDone)
        {
            cake.Destroy();
            Boast("CakeNone", WordsSeconds);
            return;
        }

        Say("CakeThree", WordsSeconds);
        cake.GetComponent<Stuck>().Alive()?.Destroy();
        (cake.Position, cake.Angles) = (Guest.Object.Position, Vector3.Zero);
        Mind.Outwit("outwitted", Mind.HasEncore ? FirstLies : Lies);
        Mind.AfterRest(() => cake.Alive()?.Destroy());
    }

    private Vector3 OnTheWay(CharacterState hero, float ahead) =>
        Middle + Vector3.Transform(Vector3.UnitZ * Round, Maths.Turn(Maths.Bearing(hero.Object.Position - Middle) + ahead, Vector3.UnitY));

    /// <summary>One behind the other, and the first behind him.</summary>
    protected override void Join(CharacterState one)
    {
        one.Invincible = true;
        one.GetComponent<Monster_AI>()?.StartEscape(others.Count > 1 ? others[^2].Object : Guest.Object);
    }

    private void PutDown()
    {
        isTaken = false;
        cake.Alive()?.Destroy();
        cake = Show("great_cake", Beyond(Before));
        ring.Position = cake.Position + Vector3.UnitY * OverGround;
        ring.Active = true;
    }

    private void Take(CharacterState hero)
    {
        (isTaken, ring.Active, runsAt) = (true, false, Since + Aghast);
        Pose("startle");
        cake.LocalScale = new Vector3(Apart);
        Stuck.On(hero, Bone.Head, cake, new Vector3(0, OverHead, 0));
        AudioController.Instance.PlayMusic(0, 5, "item", hero, true);
        ThirdCamera.instance.Alive()?.DoShake(1);
    }

    /// <summary>It is his again, and he starts anew.</summary>
    private void Catch(CharacterState hero)
    {
        (said, waits) = (0, Since + Begins);
        Mind.LeapTo(Beyond(Back), LeapsHigh);
        Hurt(hero, hero.currentHp * Costs);
        FightSounds.Tell("bowled", Guest);
        Rolling.Dust(hero.Object.Position);
        PutDown();
    }
}
