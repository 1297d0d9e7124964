using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// Ants carry off whatever is cake, and the only one that is left stands on his back: away they go with him. Now it is the player who runs after the cake. Each blow knocks an ant out from
/// under him, a skill two, and the smallest does what it can. Then he lies there, and the cake comes down on him: not a crumb is lost.
/// </summary>
internal sealed class CarriedOff(Boss_AI mind, CharacterState guest, BossActNode act) : Riddle(mind, guest, act)
{
    private const int Carriers = 6;
    private const string Ant = "porter_ant", Kicks = "kicks";

    /// <summary>They run so fast, all of them and the last one: whoever strikes catches them up. They keep to the far side of the floor.</summary>
    private const float Fast = 1, Slow = 0.5f, Round = 1.4f, FarSide = 0.7f, Opposite = 130, Turns = 4;

    /// <summary>So long after a blow the next one counts; the last ant holds out longer.</summary>
    private const float BetweenBlows = 0.4f, LastHolds = 0.9f;

    /// <summary>How large they are, how far from his middle and before him they run, where his cake doesn't hide them, and how high they carry him.</summary>
    private const float Size = 1.15f, Under = 0.7f, Before = 0.45f, Back = 0.6f, Sags = 0.06f, Sways = 0.02f, SwayPace = 9;

    private const float FliesFar = 2.6f;

    /// <summary>They come running from so far behind him, each on a way of its own, in so many seconds, and have him up in so many more.</summary>
    private const float From = 5, Fan = 100, ComeSeconds = 0.65f, LiftSeconds = 0.2f;

    /// <summary>At last he goes up once more and turns over. His cake goes higher, and comes down on his plate when he lies there; it stands so high, for his size.</summary>
    private const float FallSeconds = 0.7f, High = 0.8f, CakeSeconds = 1.35f, CakeHigh = 0.7f, Plate = 0.6f;
    private const string Lies = "lies";

    /// <summary>Another cake comes down on his plate from so high, in so many seconds.</summary>
    private const float NewFrom = 4, NewSeconds = 0.6f;

    private const float Begins = 1.3f, WordsSeconds = 2, LiesSeconds = 6.5f;

    private readonly string[] words = TI18N.GetLang("CarriedWords").Split('|');
    private readonly List<SceneObject> ants = [];
    private SceneObject? cake;
    private Vector3 heading, flewFrom;
    private float struckAt, fellAt;
    private bool isTold, isDown;

    public override bool IsThere => true;

    public override bool IsUp => true;

    protected override string? Tip => "TurnCarriedOff";

    public override (float Done, int All) Progress => (Carriers - ants.Count, Carriers);

    /// <summary>Off he goes.</summary>
    public override string[] Along => ["laugh", "wave", "point", "laugh"];

    public override bool ShowsFace => fellAt == 0;

    protected override float Waits => fellAt > 0 ? float.MaxValue : 16;

    protected override bool IsDone => fellAt > 0 && Since > fellAt + CakeSeconds;

    public override void Begin()
    {
        base.Begin();
        if (Chases.HasNone(Guest))
            cake = Show("keepers_cake", Guest.Object.Position + Vector3.UnitY * NewFrom, Guest.Object.LocalScale.X);
        Middle = Beyond(FarSide);
        heading = -HerosSide;
        for (var n = 0; n < Carriers; n++)
        {
            ants.Add(Show(Ant, Guest.Object.Position + ComesFrom(n), n == 0 ? Size * 0.8f : Size));
            ants[n].GetComponent<ModelRenderer>()!.Play("run");
        }

        FightSounds.Tell("rush", Guest);
    }

    public override void Play()
    {
        if (fellAt > 0)
        {
            Fall(Since - fellAt);
            return;
        }

        if (cake.Alive() is { } another)
            Bring(another, Since / NewSeconds);
        if (CharacterManager.Steered is not { isDie: false } hero)
            return;
        if (!isTold && Since > Begins)
        {
            isTold = true;
            Mind.Speak(words[0], WordsSeconds);
        }

        if (Since > ComeSeconds)
            Run(hero);
        Carry();
    }

    public override void End()
    {
        base.End();
        Guest.GetComponent<ModelRenderer>().Alive()?.StopActing(Kicks);
        cake.Alive()?.Destroy();
        Chases.ShowCake(Guest, true);
        foreach (var ant in ants)
            ant.Alive()?.Destroy();
        if (!IsDone)
        {
            Mind.Speak(words[^1], WordsSeconds);
            return;
        }

        FightSounds.Tell("gear-soup", Guest);
        Mind.Speak(words[3], WordsSeconds * 2);
        Mind.Outwit(Lies, LiesSeconds);
    }

    /// <summary>His last one was eaten: one sees that this is another.</summary>
    private void Bring(SceneObject another, float gone)
    {
        another.Position = Guest.Object.Position + Vector3.UnitY * (Plate * Guest.Object.LocalScale.X + NewFrom * (1 - gone * gone));
        if (gone < 1)
            return;
        another.Destroy();
        cake = null;
        Chases.ShowCake(Guest, true);
        Rolling.Dust(Guest.Object.Position);
        FightSounds.Tell("bump", Guest);
    }

    private static float Arch(float gone) => Math.Clamp(gone, 0, 1) is var share ? share * (1 - share) : 0;

    private void Fall(float gone)
    {
        Mind.Roll(heading, Math.Min(1, gone / FallSeconds), High * 4 * Arch(gone / FallSeconds));
        cake.Alive()?.Position = Bang.Slam(flewFrom, Guest.Object.Position + Vector3.UnitY * (Plate * Guest.Object.LocalScale.X), CakeHigh, Math.Min(1, gone / CakeSeconds));
        if (isDown || gone < FallSeconds)
            return;
        isDown = true;
        Guest.GetComponent<ModelRenderer>().Alive()?.StopActing(Kicks);
        Pose(Lies);
        Rolling.Dust(Guest.Object.Position);
        ThirdCamera.Shake(2);
        FightSounds.Tell("bump", Guest);
    }

    /// <summary>Away from whoever runs after the cake, round the middle.</summary>
    private void Run(CharacterState hero)
    {
        var here = Guest.Object.Position;
        var goal = Middle + Maths.Towards(Maths.Bearing(hero.Object.Position - Middle) + Opposite, Round);
        goal += IntoPicture * Math.Max(0, Vector3.Dot(Mind.MiddleOfFloor - goal, IntoPicture));
        if (BattleUtil.Flat(goal - here) is var way && way.Length() > 0.3f)
            heading = Vector3.Normalize(Vector3.Lerp(heading, Vector3.Normalize(way), Math.Min(1, Turns * Time.Delta)));
        Guest.Object.LookAt(here + heading);
        var pace = ants.Count == 1 ? Slow : Fast;
        Guest.pm?.FastMove(heading * (pace * Time.Delta), false);
    }

    /// <summary>The fewer they are, the lower he hangs and the more he sways.</summary>
    private void Carry()
    {
        var lost = Carriers - ants.Count;
        var away = Math.Max(0, 1 - Since / ComeSeconds);
        var lifted = Math.Clamp((Since - ComeSeconds) / LiftSeconds, 0, 1);
        Mind.Roll(Maths.RightOf(heading), Sways * (1 + lost) * MathF.Sin(Since * SwayPace) * lifted + 0.001f, (Back - Sags * lost) * lifted);
        if (lifted > 0)
            Repeat(Guest.Object, Kicks);
        for (var n = 0; n < ants.Count; n++)
        {
            var place = ants.Count == 1 ? default : Vector3.Transform(heading * Under, Maths.Turn(360f * n / ants.Count + 30, Vector3.UnitY));
            var far = ComesFrom(n) * away;
            ants[n].Position = Guest.Object.Position + place - IntoPicture * Before + far;
            ants[n].LookAt(ants[n].Position + (away > 0 ? -far : heading));
        }
    }

    private Vector3 ComesFrom(int ant) => Vector3.Transform(heading * From, Maths.Turn(Fan * (ant / (Carriers - 1f) - 0.5f), Vector3.UnitY));

    protected override void Struck(CharacterState hero)
    {
        if (fellAt > 0 || Since < Begins / 2 || struckAt > 0 && Since < struckAt + (ants.Count == 1 ? LastHolds : BetweenBlows))
            return;
        struckAt = Since;
        var off = Way(hero.Object.Position, Guest.Object.Position, heading);
        for (var blows = hero.mCurSkillStatus >= SkillStatus.skill1 && ants.Count > 2 ? 2 : 1; blows > 0; blows--)
        {
            var ant = ants[^1];
            ants.RemoveAt(ants.Count - 1);
            var way = Vector3.Transform(off, Maths.Turn(ants.Count % 2 == 0 ? 50 : -50, Vector3.UnitY));
            Flung.Begin(ant, ant.Position + way * FliesFar, Size / 2);
        }

        FightSounds.Tell("bowled", Guest);
        ThirdCamera.Shake(1);
        if (ants.Count == 0)
        {
            fellAt = Since;
            flewFrom = Guest.Object.Position + Vector3.UnitY * (Back + Plate * Guest.Object.LocalScale.X);
            cake = Show("keepers_cake", flewFrom, Guest.Object.LocalScale.X);
            Chases.ShowCake(Guest, false);
            Bang.HoldFrame();
        }
        else if (ants.Count is 1 or Carriers / 2)
        {
            Mind.Speak(words[ants.Count == 1 ? 2 : 1], WordsSeconds);
        }
    }
}
