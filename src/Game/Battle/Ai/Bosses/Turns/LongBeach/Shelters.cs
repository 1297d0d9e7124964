using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// It hails, and Umbrella Major is the only umbrella. Whoever stands under him stays dry and beats on his cloth from there: each of those blows is seen to count, and from all others he ducks behind it. After a few he has had enough and takes the shelter elsewhere, until one
/// blows him inside out; he goes so slowly that one can stay under him. A stone that is meant for whoever stands in the wet reddens the ground there first, hits nobody in the dry, and costs more than the one before, until one strikes from there; who looks for it, and whom three were meant for, finds an umbrella over them: old habit.
/// In the dry one has a moment to heal.
/// </summary>
internal sealed class Shelters(Boss_AI mind, CharacterState guest, BossActNode act) : Riddle(mind, guest, act)
{
    /// <summary>Where he floats, one after the other, as one sees it.</summary>
    private static readonly (float Far, float Right)[] Places = [(0, -1.2f), (0.1f, 1.4f), (-0.7f, -0.4f)];

    private static readonly string[] Words = ["HailOne", "HailTwo"];

    /// <summary>So much of the ground is dry, right under him: whoever has a foot on the ring is, and strikes from under him; beside it nothing counts. A blow counts so soon after another. What they cost him together.</summary>
    private const float Dry = 1.8f, Apart = 0.6f, Worth = 0.42f;

    /// <summary>Whoever is out of it for so long has left it, and hears so. Only who is so far in is told that they are there.</summary>
    private const float Leaves = 0.8f, Within = 0.4f;

    /// <summary>After so many blows in all he has had enough of each place.</summary>
    private static readonly int[] Bears = [2, 4, 6];

    /// <summary>How high he floats: one sees who stands under him. How fast, and how he sways.</summary>
    private const float High = 0.5f, Before = 0.6f, Rises = 2, Pace = 1.2f, Sways = 0.08f, Tilts = 0.012f, SwayPace = 3;

    /// <summary>Wherever one has got below him he stands still until he has had enough, and a moment longer.</summary>
    private const float Stays = 1;

    /// <summary>Whoever has had so many stones, and has taken a step since the last, is sheltered, and he comes to them at this pace.</summary>
    private const int Pities = 3;
    private const float Comes = 2.8f;

    /// <summary>It begins, falls so densely, and costs whoever stands in it so much of all health, each time more.</summary>
    private const float Begins = 1.4f, Stones = 0.07f, Hall = 3.6f, HitSeconds = 2.2f, Costs = 0.09f, Dearer = 0.04f, Stone = 0.6f;

    /// <summary>It whitens the floor all around: one sees where it is dry.</summary>
    private const float Small = 0.9f, Large = 1.7f, Melts = 6;

    /// <summary>Who has just been dry has so long to come after him.</summary>
    private const float Follows = 1, Breather = 0.5f;

    /// <summary>With each blow the ring draws in: it never shows more than is dry.</summary>
    private const float RingSize = 5.8f, Beats = 0.88f, OverGround = 0.06f, WordsSeconds = 1.9f, Lies = 6.5f, FirstLies = 3.5f;

    /// <summary>A blow from so near was meant for him, and misses the ring: one sees so, every so often.</summary>
    private const float Meant = 4.5f, SaysSo = 1.2f;

    private SceneObject ring = null!;
    private float high, nextStone = Begins, nextHit = Begins + 1, nextBlow = Begins, duckedAt, dryAt = float.MinValue, toldAt = float.MinValue;
    private int said, blows, place, sinceBlow;
    private float leavesAt;
    private bool isLeaving = true, isComing, isIn;

    public override SceneObject? Beckons => ring.Alive();

    /// <summary>Seen from above his cloth is right over it; his stick, which nobody gets through, stands a little before its middle.</summary>
    private Vector3 Shadow => Guest.Object.Position with { Y = Middle.Y } + IntoPicture * Before;

    private Vector3 Next => Beyond(Places[place].Far, Places[place].Right) with { Y = Middle.Y };

    public override bool IsThere => true;

    /// <summary>He is seen right over his ring, and gives way to nobody.</summary>
    public override bool Carries(SceneObject who) => who == Guest.Object;

    public override bool IsFelt => true;

    protected override string Tip => isIn ? "TurnSheltersDry" : "TurnShelters";

    /// <summary>His cloth keeps off whatever comes from outside.</summary>
    public override bool FendsOff(CharacterState hero) => !Mind.IsDancing && IsWet(hero);

    /// <summary>It hails on him, too.</summary>
    internal override bool IsHisRed => false;

    /// <summary>The dry is the way off it.</summary>
    public override bool IsAboutRed => true;

    public override (float Done, int All) Progress => (blows, Bears[^1]);

    public override float RoomAbove => High;

    public override bool ShowsFace => true;

    public override bool WantsSteps(CharacterState hero) => IsWet(hero);

    protected override float Waits => 24;

    protected override bool IsDone => place == Places.Length;

    public override void Begin()
    {
        base.Begin();
        Middle = Mind.MiddleOfFloor;
        Mind.PutUp(Guest.Object.Position);
        ring = ShowRing(Guest.Object.Position, RingSize);
        Guest.StaysPut = true; // whoever looks for him finds him over the ring
        Guest.Glanced += Duck;
    }

    public override void Play()
    {
        if (IsDone)
            return;
        Float();
        if (CharacterManager.Steered is not { isDie: false } hero || Since < Begins)
            return;
        for (; Since > nextStone; nextStone += Stones)
            Drop(hero);
        if (!IsWet(hero))
            dryAt = Since;
        isIn = Between(hero.Object.Position, Shadow) < Dry - Within || isIn && Since < dryAt + Leaves;
        TellFromAfar(hero);
        if (!IsWet(hero))
        {
            nextHit = MathF.Max(nextHit, Since + Follows);
            hero.BreatherUntil = Time.Seconds + Breather;
        }
        else if (Since > nextHit)
        {
            nextHit = Since + HitSeconds;
            ComeBackAt(hero, hero.maxHp * (Costs + Dearer * sinceBlow), "hailstone").Spares = IsDry;
            if (++sinceBlow < Pities || isComing || Battle is { HasOnlyStood: true })
                return;
            isComing = true;
            Say("HailHabit", WordsSeconds);
        }
    }

    private void Duck(CharacterState hero)
    {
        if (Since < duckedAt + Apart)
            return;
        duckedAt = Since;
        Mind.CallLater(() => Guest.GetComponent<ModelRenderer>().Alive()?.Do("shields"), 0); // in place of the flinch that any blow has
    }

    /// <summary>Whoever strikes from beside the ring sees at once where to stand.</summary>
    private void TellFromAfar(CharacterState hero)
    {
        if (hero.pm is not { } motion || InOwnTime(motion.BlowAt) < MathF.Max(toldAt + SaysSo, Time.Seconds - Apart) || Between(hero.Object.Position, Shadow) is <= Dry or > Meant || EffectBossWarn.Awaits(hero))
            return; // on red ground one voice speaks
        toldAt = Time.Seconds;
        DeedLine.Remind();
    }

    private bool IsWet(CharacterState hero) => !IsDry(hero.Object.Position);

    /// <summary>No stone gets there, also where the ground around it is red.</summary>
    private bool IsDry(Vector3 place) => Between(place, Shadow) <= Dry;

    public override void End()
    {
        Guest.StaysPut = false;
        Guest.Glanced -= Duck;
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
        high = Maths.MoveTowards(high, High, Rises * Time.Delta);
        var to = Shadow;
        isLeaving &= Between(to, Next) > 0.1f;
        if (isLeaving && Since > leavesAt)
            to = Maths.MoveTowards(to, Next, Pace * Time.Delta);
        else if (isComing && CharacterManager.Steered is { } wet && Between(wet.Object.Position, to) > Dry / 2)
            to = Maths.MoveTowards(to, wet.Object.Position with { Y = Middle.Y }, Comes * Time.Delta);
        Guest.Object.Position = to - IntoPicture * Before; // only his body is seen up there: blows from below reach him
        FaceUs();
        Mind.Roll(Maths.RightOf(IntoPicture), Tilts * MathF.Sin(Since * SwayPace) + 0.001f, high + Sways * MathF.Sin(Since * SwayPace));
        ring.Position = Shadow + Vector3.UnitY * OverGround;
    }

    /// <summary>Anywhere but where he keeps it off, or will do so soon: no stone lies in the dry.</summary>
    private void Drop(CharacterState hero)
    {
        var spot = Middle + Maths.Towards(Looks.Range(0, 360f), Hall * MathF.Sqrt(Looks.Value));
        if (Between(spot, Shadow) > Dry && Between(spot, Next) > Dry && Between(spot, hero.Object.Position) > Stone)
            Falling.Begin(Guest.Object.Parent!, "hailstone", Looks.Range(Small, Large), spot, liesFor: Melts);
    }

    /// <summary>Somebody beats on his cloth from below, and he can't fold while they stand there.</summary>
    protected override void Struck(CharacterState hero)
    {
        if (Since < nextBlow || IsWet(hero))
            return;
        nextBlow = Since + Apart;
        (sinceBlow, isComing) = (0, false);
        blows++;
        Cost(Worth / Bears[^1]);
        Falling.Begin(Guest.Object.Parent!, "hailstone", 1, Guest.Object.Position + Vector3.UnitY * High);
        Pose("stagger");
        FightSounds.Tell("drum", Guest);
        GrowTween.Begin(ring, new Vector3(RingSize * Beats), new Vector3(RingSize), Apart);
        if (blows < Bears[place])
            return;
        (place, isLeaving, leavesAt) = (place + 1, true, Since + Stays);
        ThirdCamera.Shake(1);
        if (said < Words.Length)
            Say(Words[said++], WordsSeconds);
    }
}
