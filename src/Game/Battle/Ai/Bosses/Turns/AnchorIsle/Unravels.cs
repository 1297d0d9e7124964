using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// A thread hangs out of him. Whoever takes it and runs round him winds him up in it, once, twice, and a third time with a bow; whichever way round, for crosswise it holds as well. Then he stays
/// tied, and ComesUndone.
/// </summary>
internal sealed class Unravels(Boss_AI mind, CharacterState guest, BossActNode act) : Riddle(mind, guest, act)
{
    private const int Rounds = 3, Stretches = 8;

    /// <summary>So many degrees wind him up once more: a round and a half are enough for all. Fewer at a time don't say which way one runs.</summary>
    private const float Round = 180, Least = 0.2f;

    /// <summary>Where the end of the thread lies, how close one has to come, how long it is, and how far ahead the arrow leads.</summary>
    private const float Lies = 1.7f, Near = 0.75f, Long = 2.3f, Ring = 1.7f, AheadOf = 55, Quick = 1.4f;

    private const float Slack = 0.35f, Hands = 0.45f, LowestCoil = -0.06f, Coils = 0.18f, GrowSeconds = 0.25f;
    private const float WordsSeconds = 1.8f, Reads = 1.4f, TiedSeconds = 5, FirstSeconds = 3.5f;

    private readonly List<SceneObject> coils = [];
    private SceneObject goal = null!, ring = null!;
    private Tether thread = null!;
    private Vector3 last;
    private float wound, way = 1;
    private bool isHeld;

    protected override string Tip => isHeld ? "TurnRunRound" : "TurnTakeThread";

    public override (float Done, int All) Progress => (Math.Min(1, wound / (Rounds * Round)), 1);

    protected override float Waits => 17;

    protected override bool IsDone => coils.Count == Rounds;

    public override SceneObject Beckons => goal;

    public override float? HeroesPace => isHeld ? Quick : null;

    private float Height => ThirdCamera.HeightOf(Guest.Object);

    public override void Begin()
    {
        base.Begin();
        Middle = Mind.MiddleOfFloor;
        Mind.PutUp(Middle);
        goal = Goal(Middle + HerosSide * Lies);
        ring = ShowRing(goal.Position);
        thread = new Tether(Guest.Object.Parent!, "yarn_thread", Stretches);
    }

    public override void Play()
    {
        StandBack();
        var belly = Middle + Vector3.UnitY * (Height * 0.4f);
        if (CharacterManager.Steered is not { isDie: false } hero)
        {
            isHeld = false;
            return;
        }

        var here = hero.Object.Position;
        Guest.Object.LookAt(here with { Y = Guest.Object.Position.Y });
        if (!isHeld)
        {
            thread.Span(belly, ring.Position, Height * 0.4f, Middle.Y);
            if (Since > Reads && BattleUtil.ReachPos(here, ring.Position, Near))
                Take(hero);
            return;
        }

        Wind(hero);
        thread.Span(belly, here + Vector3.UnitY * Hands, Slack, Middle.Y);
    }

    public override void End()
    {
        base.End();
        ComeBack();
        var isTied = IsDone;
        goal.Destroy();
        ring.Destroy();
        thread.LetGo();
        Mind.Move(Middle);
        if (CharacterManager.Steered == null || !isTied)
        {
            Untie();
            Boast("StillInOnePiece", WordsSeconds);
            return;
        }

        coils.Add(Coil("yarn_bow", Rounds));
        Say("BowOnMe", 2 * WordsSeconds);
        Mind.Outwit("tied", Mind.HasEncore ? FirstSeconds : TiedSeconds);
        Mind.Left.AddRange(coils);
    }

    private void Take(CharacterState hero)
    {
        (isHeld, last) = (true, hero.Object.Position);
        ring.Active = false;
        FightSounds.Tell("haul", hero);
        Say("NotThatThread", WordsSeconds);
    }

    private void Wind(CharacterState hero)
    {
        var (before, now) = (BattleUtil.Flat(last - Middle), BattleUtil.Flat(hero.Object.Position - Middle));
        last = hero.Object.Position;
        if (now.Length() is var far && far > Long)
            hero.pm!.FastMove(-now / far * (far - Long), false);
        var step = MathF.Atan2(before.Z * now.X - before.X * now.Z, Vector3.Dot(before, now)) / Maths.Radians;
        wound += MathF.Abs(step);
        if (MathF.Abs(step) > Least)
            way = MathF.Sign(step);
        goal.Position = Middle + Vector3.Transform(Vector3.Normalize(now) * Ring, Maths.Turn(way * AheadOf, Vector3.UnitY));
        var rounds = Math.Min(Rounds, (int)(wound / Round));
        if (rounds == Rounds && Vector3.Dot(now, IntoPicture) > 0)
            return; // the bow is tied where one sees it
        if (rounds <= coils.Count)
            return;
        coils.Add(Coil("yarn_coil", coils.Count));
        FightSounds.Tell("haul", Guest);
        ThirdCamera.instance.Alive()?.DoShake(coils.Count);
        if (coils.Count < Rounds)
            Say("TiedUp" + coils.Count, WordsSeconds);
    }

    private SceneObject Coil(string model, int n)
    {
        var coil = PutOn(model, Bone.Chest, new Vector3(0, LowestCoil + n * Coils, 0));
        coil.SetParent(Guest.Object); // it is as large as he is
        GrowTween.Begin(coil, new Vector3(1.3f, 1, 1.3f), Vector3.One, GrowSeconds);
        return coil;
    }

    private void Untie()
    {
        coils.ForEach(static coil => coil.Alive()?.Destroy());
        coils.Clear();
    }
}
