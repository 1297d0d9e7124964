using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// Light can't be caught, so he has swallowed it. Now he shines himself, and moths are after him as he was after the lamp: round and round, over whoever stands in his way. Each blow in passing
/// throws him back among them, and with the third the light comes up again.
/// </summary>
internal sealed class SwallowsTheLight(Boss_AI mind, CharacterState guest, BossActNode act) : Riddle(mind, guest, act)
{
    private const int Blows = 3;
    private const string Light = "stolen_light", Moth = "little_moth";

    /// <summary>So long one sees what he has done; then he flees round the lamp, so far from it, at so many degrees a second. He begins so far from the hero, as seen from the lamp.</summary>
    private const float Gulps = 1.5f, Near = 1.5f, Far = 2.9f, Pace = 85, Begins = 110;

    /// <summary>A blow throws him back by so much, and so long he is in the air. Then he sees who is there.</summary>
    private const float Back = 85, BackSeconds = 0.45f, BackHigh = 1.1f, Marvels = 0.5f;

    /// <summary>From so near one meets him, or with a bow; whom he meets himself it costs so much of all health, once in so many seconds.</summary>
    private const float Reach = 2, Shoots = 3.4f, Bumps = 0.8f, Costs = 0.12f, Mercy = 1.5f;

    /// <summary>What a blow costs him, of all health.</summary>
    private const float Felt = 0.035f;

    /// <summary>The light shines before him, so high and so large, and at last flies back to the lamp.</summary>
    private const float High = 0.9f, Belly = 1.3f, Before = 0.8f, Shines = 3, FliesSeconds = 0.6f, LampHigh = 1.7f;

    private const float WordsSeconds = 1.6f, InLamp = 5, SettleSeconds = 1.2f, SeesThem = 1.2f;

    /// <summary>So many moths are after him, after each blow; one so many degrees behind the other, and at last all of them sit on the lamp, beside each other.</summary>
    private static readonly int[] Moths = [3, 5, 7, 7];
    private const float MothSize = 2.5f, Seated = 0.95f, Comes = 6, First = 24, Next = 9, Strays = 0.45f;

    /// <summary>Where they sit, seen from whoever looks on, so far from its middle and so high; he lies so far beside it.</summary>
    private const float Apart = 40, Shade = 0.55f, Top = 1.55f, Under = 0.28f, Beside = 1.5f;

    private static readonly Vector3 Glow = new(1, 0.85f, 0.3f), Night = new(0.1f, 0.09f, 0.2f);

    private readonly List<SceneObject> moths = [];
    private SceneObject goal = null!, belly = null!;
    private CharacterState? lamp;
    private Vector3 from, to;
    private float turn, way = 1, thrownFrom, thrownAt = float.MinValue, metAt = float.MinValue;
    private int blows;

    public override SceneObject? Beckons => !IsOut && CharacterManager.Steered is { } hero && Between(hero.Object.Position, Middle) > Far + Reach ? goal.Alive() : null;

    protected override string Tip => "TurnSwallowsTheLight";

    public override bool ShowsFace => true;

    public override bool TakesBlows => true;

    public override bool IsFelt => true;

    public override (float Done, int All) Progress => (blows, Blows);

    protected override float Waits => 18;

    protected override bool IsDone => IsOut && Time.Seconds > thrownAt + SettleSeconds;

    /// <summary>It has come up again.</summary>
    private bool IsOut => blows == Blows;

    public override void Begin()
    {
        base.Begin();
        Middle = Mind.Place;
        var hero = Maths.Bearing(BattleUtil.Flat((CharacterManager.Steered?.Object.Position ?? Guest.Object.Position) - Middle));
        var here = Maths.Bearing(BattleUtil.Flat(Guest.Object.Position - Middle));
        way = MathF.IEEERemainder(hero - here, 360) < 0 ? -1 : 1;
        turn = hero - way * Begins;
        goal = Goal(Middle);
        lamp = SceneBaseManager.instance.Alive()?.friendly.Find(unit => unit.state == Modestatus.Tower && Between(unit.Object.Position, Middle) < 1);
        belly = Show(Light, Middle + Vector3.UnitY * LampHigh, Shines);
        Mind.PutUp(At(turn, Near));
        FightSounds.Tell("flare-up", Guest);
    }

    public override void Play()
    {
        if (CharacterManager.Steered is not { isDie: false } hero)
            return;
        var thrown = Time.Seconds - thrownAt;
        if (IsOut)
        {
            Fling(from, to, BackHigh, 0, Math.Min(1, thrown / BackSeconds));
            Guest.Object.LookAt(Guest.Object.Position - IntoPicture);
        }
        else if (thrown < BackSeconds + Marvels)
        {
            turn = thrownFrom - way * Back * Math.Min(1, thrown / BackSeconds);
            Guest.Object.Position = At(turn) + Vector3.UnitY * (BackHigh * MathF.Sin(MathF.PI * Math.Min(1, thrown / BackSeconds)));
        }
        else if (Since > Gulps)
        {
            turn += way * Pace * Time.Delta;
            Guest.Object.Position = Vector3.Lerp(Guest.Object.Position, At(turn), Math.Min(1, 10 * Time.Delta));
            Guest.Object.LookAt(At(turn + way * First) with { Y = Guest.Object.Position.Y });
            var near = Between(hero.Object.Position, Guest.Object.Position);
            if (Strikes(hero) && near < (hero.IsShooter ? Shoots : Reach))
                Strike(hero);
            else if (near < Bumps && Time.Seconds > metAt + Mercy)
                RunOver(hero);
        }

        Draw(hero);
    }

    public override void End()
    {
        base.End();
        goal.Destroy();
        belly.Destroy();
        Mind.Move(Ground(Guest.Object.Position, 2, Middle));
        Mind.Left.AddRange(moths);
        if (!IsDone)
            return;
        Mind.Outwit("laugh", InLamp, Middle - Guest.Object.Position, 0.2f);
        Mind.CallLater(() => Say("MothsCome", 2 * WordsSeconds), SeesThem);
    }

    private Vector3 At(float degrees, float far = Far) => Middle + Vector3.Transform(Vector3.UnitZ * far, Maths.Turn(degrees, Vector3.UnitY));

    private void Strike(CharacterState hero)
    {
        blows++;
        (thrownFrom, thrownAt) = (turn, Time.Seconds);
        hero.Object.LookAt(Guest.Object.Position with { Y = hero.Object.Position.Y });
        Rolling.Dust(Guest.Object.Position);
        FightSounds.Tell("critical", hero);
        ThirdCamera.instance.Alive()?.DoShake(blows);
        Pose("startle");
        Cost(Felt);
        Mind.CallLater(() => Say("LightHiccup" + blows, WordsSeconds), IsOut ? 0 : BackSeconds); // he turns round, and there they are
        if (!IsOut)
            return;
        (from, to) = (Guest.Object.Position, Ground(Middle - HerosSide * Beside, 1, At(turn))); // where one sees him
        Boss_AI.HoldBreath();
        FightSounds.Tell("flare-up", Guest);
    }

    private void RunOver(CharacterState hero)
    {
        metAt = Time.Seconds;
        Hurt(hero, Math.Min(hero.currentHp - 1, Costs * hero.maxHp));
        FightSounds.Tell("bowled", hero);
        ThirdCamera.instance.Alive()?.DoShake(1);
        Say("OutOfHisWay", WordsSeconds);
    }

    /// <summary>What shines in him, and who is after it.</summary>
    private void Draw(CharacterState hero)
    {
        var (inHim, inLamp) = (Guest.Object.Position + Vector3.UnitY * Belly - IntoPicture * Before, Middle + Vector3.UnitY * LampHigh);
        belly.Position = IsOut ? Maths.Arc(inHim, inLamp, 1, Math.Min(1, (Time.Seconds - thrownAt) / FliesSeconds)) : Vector3.Lerp(inLamp, inHim, Math.Min(1, Since / FliesSeconds));
        belly.LocalScale = new Vector3(Shines * (1 + 0.15f * MathF.Sin(Time.Seconds * 9)));
        if (!IsOut)
        {
            Dye(Glow, 0.45f);
            foreach (var skin in lamp.Alive()?.GetSkins() ?? [])
                skin.Alive()?.Dye(Night, 0.7f);
        }

        goal.Position = At(Maths.Bearing(BattleUtil.Flat(hero.Object.Position - Middle)));
        while (moths.Count < Moths[blows] && Since > Gulps / 2)
            moths.Add(Show(Moth, At(turn - way * 60, Far + Comes) + Vector3.UnitY * High, MothSize));
        for (var n = 0; n < moths.Count; n++)
        {
            if (IsOut)
                Settle(moths[n], n);
            else
                Flutter(moths[n], n);
        }
    }

    /// <summary>They can't help it.</summary>
    private void Flutter(SceneObject moth, int n)
    {
        var beat = Time.Seconds * 21 + n * 2;
        var place = At(turn - way * (First + n * Next), Far + Strays * MathF.Sin(beat / 5 + n)) + Vector3.UnitY * (High * (1.1f + 0.5f * MathF.Sin(beat / 9 + n)));
        moth.LookAt(Guest.Object.Position + Vector3.UnitY * High);
        moth.Position = Vector3.Lerp(moth.Position, place, Math.Min(1, 5 * Time.Delta));
        moth.LocalScale = new Vector3(MothSize * (0.7f + 0.3f * MathF.Sin(beat)), MothSize, MothSize);
    }

    private void Settle(SceneObject moth, int n)
    {
        var side = Vector3.Transform(-IntoPicture, Maths.Turn(Apart * (n - (moths.Count - 1) / 2f), Vector3.UnitY));
        moth.Position = Vector3.Lerp(moth.Position, Middle + side * Shade + Vector3.UnitY * (Top - n % 2 * Under), Math.Min(1, 5 * Time.Delta));
        moth.LookAt(moth.Position + Vector3.UnitY - side * 0.3f);
        moth.LocalScale = new Vector3(Seated);
    }
}
