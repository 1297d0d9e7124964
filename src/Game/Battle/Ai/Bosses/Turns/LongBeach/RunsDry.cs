using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// He is full of bath water, and that is what his bar goes by. Each blow of the player's makes a leak: it drips, and then all of it shoots out there, and drives him across the beach. Whoever
/// still stands in its way is the plug, and nothing is lost. He gets smaller, lighter and more indignant, and in the end it leaks out of both sides of him.
/// </summary>
internal sealed class RunsDry(Boss_AI mind, CharacterState guest, BossActNode act) : Riddle(mind, guest, act)
{
    /// <summary>So many leaks empty him; from the fifth on he leaks on both sides.</summary>
    private const int Leaks = 7, Both = 5;

    /// <summary>So many times as large as usual he is with all his water, and without any.</summary>
    private const float Full = 1.15f, Empty = 0.5f;

    /// <summary>It drips for so long, less and less, and then it shoots for so long. One blow makes one leak.</summary>
    private const float Drips = 1.35f, DripsLess = 0.06f, Shoots = 1, Pause = 0.3f;

    /// <summary>How far the water reaches, less and less, how wide it is, how far one steps out of it, and how much of its strength one sees as it begins to drip.</summary>
    private const float Long = 2.9f, Least = 1.4f, Wide = 0.5f, Steps = 1.3f, Trickle = 0.45f, Pulse = 0.15f, PulsePace = 23;

    /// <summary>It comes out so high, in shares of his height, and so far from his middle.</summary>
    private const float Hole = 0.3f, Wall = 0.25f;

    /// <summary>It drives him so fast, the lighter the faster, and he comes back from the rim.</summary>
    private const float Slow = 2.2f, Fast = 4.4f, Rim = 2.7f, Bounces = 35;

    /// <summary>What the water costs whoever is the plug, of what they have left.</summary>
    private const float Costs = 0.1f;
    private const long Thrown = 306000027;

    /// <summary>For the last blow he keeps so much of his health.</summary>
    private const float Sliver = 0.06f;

    private const float WordsSeconds = 1.8f, DrySeconds = 6, ProudSeconds = 2, DuckFlies = 0.7f, DuckHigh = 1.5f, DuckSize = 0.3f, SplashEvery = 0.2f, SplashSeconds = 1;
    private const string Splash = "Effect/Prefabs/Monster/overboard";

    /// <summary>What he says at each leak, and to the plug, and if there is water left.</summary>
    private const int Plug = Leaks, Dry = Plug + 1;

    private readonly string[] words = TI18N.GetLang("RunsDryWords").Split('|');
    private readonly List<SceneObject> jets = [], ducks = [];
    private SceneObject aside = null!;
    private Vector3 way, heading, duckFrom, duckTo;
    private float leaksAt, shootsAt, endsAt, readyAt, nextSplash;
    private int lost;
    private bool isPlugged;

    public override bool IsThere => true;

    public override bool IsFelt => true;

    public override bool ShowsFace => leaksAt == 0;

    /// <summary>Out of the water, until it has run out.</summary>
    public override SceneObject? Beckons => leaksAt > 0 ? aside : null;

    protected override string Tip => "TurnRunsDry";

    protected override float Waits => 60;

    protected override float Glance => 0; // it is all he has

    protected override bool IsDone => lost == Leaks && leaksAt == 0;

    private float Far => Maths.Lerp(Long, Least, (float)lost / Leaks);

    private float Height => ThirdCamera.HeightOf(Guest.Object);

    public override void Begin()
    {
        base.Begin();
        Middle = Mind.MiddleOfFloor;
        Mind.Grow(Full, stays: true);
        aside = Goal(Middle);
        Guest.OnBeAttack += Leak;
    }

    public override void Play()
    {
        StandBack();
        if (CharacterManager.Steered is not { isDie: false } hero)
            return;
        FlyDuck();
        if (leaksAt == 0)
        {
            Guest.Object.LookAt(hero.Object.Position with { Y = Guest.Object.Position.Y });
            return;
        }

        var isOut = Time.Seconds >= shootsAt;
        if (isOut && endsAt == 0)
            Burst();
        if (isOut)
            Drive();
        Spout(isOut);
        if (isOut && !isPlugged && IsWet(hero))
            BePlug(hero);
        if (endsAt > 0 && Time.Seconds >= endsAt)
            Close(hero);
    }

    public override void End()
    {
        base.End();
        Guest.OnBeAttack -= Leak;
        ComeBack();
        aside.Destroy();
        jets.ForEach(static jet => jet.Destroy());
        Mind.Move(Guest.Object.Position with { Y = Middle.Y });
        if (IsDone)
        {
            Mind.Outwit("stagger", DrySeconds);
            Mind.AfterRest(TidyUp);
            return;
        }

        TidyUp();
        Mind.Speak(words[Dry], WordsSeconds);
        Mind.Gloat(ProudSeconds);
    }

    /// <summary>Calm he stays as small as he is; whoever goes on is himself again.</summary>
    private void TidyUp()
    {
        ducks.ForEach(static duck => duck.Alive()?.Destroy());
        if (!Guest.isDie)
            Mind.Grow(1, stays: true);
    }

    /// <summary>There the water will come out, and there only.</summary>
    private void Leak(CharacterState attacker)
    {
        if (attacker != CharacterManager.Steered || leaksAt > 0 || Time.Seconds < readyAt || lost == Leaks)
            return;
        var to = BattleUtil.Flat(attacker.Object.Position - Guest.Object.Position);
        way = to.LengthSquared() > 0.01f ? Vector3.Normalize(to) : -IntoPicture;
        heading = -way;
        var dry = attacker.Object.Position + Maths.RightOf(way) * Steps;
        aside.Position = Ground(dry, Wide, attacker.Object.Position - Maths.RightOf(way) * Steps);
        (leaksAt, shootsAt, endsAt, isPlugged) = (Time.Seconds, Time.Seconds + Drips - DripsLess * lost, 0, false);
        var count = lost >= Both - 1 ? 2 : 1;
        for (var i = 0; i < count; i++)
            jets.Add(Show("bath_jet", Guest.Object.Position));
        Pose("startle");
        FightSounds.Tell("steam", Guest);
    }

    private void Burst()
    {
        endsAt = Time.Seconds + Shoots;
        FightSounds.Say("big-one");
        ThirdCamera.instance.Alive()?.DoShake(1);
        Pose("stagger");
        Mind.Speak(words[lost], WordsSeconds);
        duckFrom = Guest.Object.Position + Vector3.UnitY * Height * Hole;
        duckTo = Ground(Guest.Object.Position + Vector3.Transform(way * Long, Maths.Turn(Bounces, Vector3.UnitY)), Long, Middle);
        ducks.Add(Show("rubber_duck", duckFrom, DuckSize));
        FightSounds.Tell("slips", Guest);
    }

    /// <summary>One duck after the other leaves him.</summary>
    private void FlyDuck()
    {
        if (endsAt == 0 || ducks is not [.., var duck])
            return;
        var gone = Math.Min(1, (Time.Seconds - shootsAt) / DuckFlies);
        duck.Position = Maths.Arc(duckFrom, duckTo, DuckHigh, gone);
        duck.Angles = new Vector3(0, 360 * gone, 0);
    }

    /// <summary>Away from what comes out, and back from the rim.</summary>
    private void Drive()
    {
        if (isPlugged)
            return;
        var here = Guest.Object.Position;
        var step = heading * (Maths.Lerp(Slow, Fast, (float)lost / Leaks) * Time.Delta);
        var off = BattleUtil.Flat(here - Middle);
        if (off.Length() > Rim && Vector3.Dot(off, heading) > 0 || Navigation.Ray(here, here + step + heading * Wall, out _, Navigation.WalkMask))
        {
            heading = Vector3.Transform(-Vector3.Normalize(off.LengthSquared() > 0.01f ? off : heading), Maths.Turn(Bounces, Vector3.UnitY));
            way = -heading;
            Rolling.Dust(here);
            FightSounds.Tell("bump", Guest);
        }
        else
        {
            Guest.pm?.FastMove(step, false);
        }
    }

    private void Spout(bool isOut)
    {
        var pulse = 1 + Pulse * MathF.Sin(Time.Seconds * PulsePace);
        var drips = Trickle * (1 + (Time.Seconds - leaksAt) / (shootsAt - leaksAt)) * pulse;
        for (var i = 0; i < jets.Count; i++)
        {
            var to = i == 0 ? way : -way;
            var mouth = Guest.Object.Position + to * (Height * Wall) + Vector3.UnitY * (Height * Hole);
            (jets[i].Position, jets[i].Rotation) = (mouth, Maths.Turn(Maths.Bearing(to), Vector3.UnitY));
            jets[i].LocalScale = isOut ? new Vector3(pulse, pulse, isPlugged && i == 0 ? Wide : Far) : new Vector3(drips, drips, drips * Far / 2);
        }

        if (!isOut || Time.Seconds < nextSplash)
            return;
        nextSplash = Time.Seconds + SplashEvery;
        EffectPool.Instance.Show(Splash, Guest.Object.Position + way * Far, SplashSeconds);
    }

    private bool IsWet(CharacterState hero)
    {
        var to = BattleUtil.Flat(hero.Object.Position - Guest.Object.Position);
        return (jets.Count > 1 || Vector3.Dot(to, way) > 0) && to.Length() < Far + Wall && (to - way * Vector3.Dot(to, way)).Length() < Wide;
    }

    /// <summary>What is stopped up doesn't run out.</summary>
    private void BePlug(CharacterState hero)
    {
        isPlugged = true;
        endsAt = Math.Min(endsAt, Time.Seconds + Shoots / 2);
        ducks[^1].Destroy();
        ducks.RemoveAt(ducks.Count - 1);
        hero.AddStatesOf(Thrown, Guest);
        Hurt(hero, hero.currentHp * Costs);
        FightSounds.Tell("bowled", hero);
        Pose("laugh");
        Mind.Speak(words[Plug], WordsSeconds);
    }

    private void Close(CharacterState hero)
    {
        jets.ForEach(static jet => jet.Destroy());
        jets.Clear();
        (leaksAt, readyAt) = (0, Time.Seconds + Pause);
        if (isPlugged)
            return;
        lost++;
        Mind.Grow(Maths.Lerp(Full, Empty, (float)lost / Leaks), stays: true);
        if (Guest.hpPercent > Sliver)
            Mind.Lose((Guest.hpPercent - Sliver) / (Leaks - lost + 1), hero);
    }
}
