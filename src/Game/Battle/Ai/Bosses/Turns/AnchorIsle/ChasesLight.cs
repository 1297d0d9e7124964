using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// The lamp throws a patch of light on the ground, and he pounces on it like a cat. Whoever strikes the lamp has it swing round, and he can't help flying after it: faster each time, until
/// the world turns without it.
/// </summary>
internal sealed class ChasesLight(Boss_AI mind, CharacterState guest, BossActNode act) : Riddle(mind, guest, act)
{
    /// <summary>How far the lamp swings after each blow at least, in degrees, and how fast.</summary>
    private static readonly (float Far, float Pace)[] Swings = [(200, 330), (300, 440), (900, 620)];

    /// <summary>Its light comes to rest where one sees it: before the lamp or to one side of it, so many degrees from straight before it, and not where the hero stands or where it was.</summary>
    private static readonly float[] Places = [0, 80, -80];
    private const float Elsewhere = 60;

    /// <summary>How far from the lamp the light falls, from how high, and how large its beam is there.</summary>
    private const float Far = 2.9f, High = 1.9f;
    private static readonly Vector3 Beam = new(1.3f, 1.25f, 0.43f);

    /// <summary>He is so many degrees behind it, and then leaps on it: so soon after it rests, so high, for so long.</summary>
    private const float Behind = 34, Crouches = 0.25f, PounceSeconds = 0.4f, PouncesHigh = 0.8f;

    /// <summary>From so near one reaches the lamp, or with a bow; the next blow counts once he has had a look at what he has caught.</summary>
    private const float Reach = 2.3f, Shoots = 7, Looks = 0.5f;

    /// <summary>What each swing costs him, of all health.</summary>
    private const float Felt = 0.035f;

    private const float PatchSize = 1.3f, OverGround = 0.05f, OnGround = 0.05f, WordsSeconds = 1.7f, DizzySeconds = 4, OnHisBack = 0.25f;

    /// <summary>What he says: with the light below him, after the first and the second swing, and at the end.</summary>
    private readonly string[] words = TI18N.GetLang("ChasesLightWords").Split('|');
    private SceneObject beam = null!, patch = null!, goal = null!;
    private Vector3 from;
    private float turn, swung, far, restsSince;
    private int struck;
    private bool hasPounced;

    protected override float Waits => 20;

    protected override float Glance => 7.5f;

    protected override bool IsDone => struck == Swings.Length && IsAtRest;

    public override (float Done, int All) Progress => (struck, Swings.Length);

    public override bool TakesBlows => true;

    public override bool IsFelt => true;

    public override bool ShowsFace => IsAtRest;

    public override SceneObject? Beckons => CharacterManager.Steered is { } hero && !Reaches(hero) ? goal.Alive() : null;

    private bool IsAtRest => struck == 0 || swung >= far;

    private bool HasCaught => hasPounced && Time.Seconds > restsSince + Crouches + PounceSeconds + Looks;

    public override void Begin()
    {
        base.Begin();
        Middle = Mind.Place;
        goal = Goal(Middle);
        from = Guest.Object.Position;
        Mind.PutUp(from);
        turn = NextPlace(Maths.Bearing(from - Middle) + 180);
        beam = Show("lamp_beam", Middle + Vector3.UnitY * High);
        beam.LocalScale = Beam;
        patch = Show("light_patch", At(turn), PatchSize);
        restsSince = Time.Seconds;
    }

    public override void Play()
    {
        if (CharacterManager.Steered is not { isDie: false } hero)
            return;
        var isNew = StrikesAnew(hero);
        if (IsAtRest)
        {
            Pounce();
            if (isNew && HasCaught && Reaches(hero))
                Strike(hero);
        }
        else
        {
            Swing();
        }

        beam.Angles = new Vector3(0, turn, 0);
        patch.Position = At(turn) with { Y = Middle.Y + OnGround };
    }

    public override void End()
    {
        base.End();
        beam.Destroy();
        patch.Destroy();
        goal.Destroy();
        Mind.Move(Ground(Guest.Object.Position, 2, Middle));
        if (!IsDone)
            return;
        Mind.Speak(words[^1], 2 * WordsSeconds);
        Mind.Outwit("outwitted", DizzySeconds, Guest.Object.Forward, OnHisBack);
    }

    private bool Reaches(CharacterState hero) => Between(hero.Object.Position, Middle) < (hero.IsShooter ? Shoots : Reach);

    private Vector3 At(float degrees) => Middle + Vector3.Transform(Vector3.UnitZ * Far, Maths.Turn(degrees, Vector3.UnitY)) + Vector3.UnitY * OverGround;

    private void Strike(CharacterState hero)
    {
        (swung, hasPounced) = (0, false);
        struck++;
        var least = turn + Swings[struck - 1].Far;
        far = Swings[struck - 1].Far + (NextPlace(turn) - least % 360 + 720) % 360;
        Cost(Felt);
        hero.Object.LookAt(Middle with { Y = hero.Object.Position.Y });
        Rolling.Dust(Middle + Vector3.UnitY * High / 2);
        FightSounds.Tell("critical", hero);
        FightSounds.Tell("flare-up", hero);
        ThirdCamera.instance.Alive()?.DoShake(struck);
        if (struck == Swings.Length)
            Boss_AI.HoldBreath();
    }

    /// <summary>Where the light comes to rest next.</summary>
    private float NextPlace(float last)
    {
        var us = Maths.Bearing(-IntoPicture);
        var hero = CharacterManager.Steered is { } steered ? Maths.Bearing(BattleUtil.Flat(steered.Object.Position - Middle)) : us;
        return Places.Select(place => us + place).Where(place => Apart(place, last) > Elsewhere).MaxBy(place => Apart(place, hero));

        static float Apart(float one, float other) => MathF.Abs(MathF.IEEERemainder(one - other, 360));
    }

    /// <summary>It runs, and he after it.</summary>
    private void Swing()
    {
        var step = Math.Min(far - swung, Swings[struck - 1].Pace * Time.Delta);
        (swung, turn) = (swung + step, turn + step);
        Guest.Object.Position = Vector3.Lerp(Guest.Object.Position, At(turn - Behind), Math.Min(1, 12 * Time.Delta));
        Guest.Object.LookAt(At(turn) with { Y = Guest.Object.Position.Y });
        (restsSince, from) = (Time.Seconds, Guest.Object.Position);
    }

    private void Pounce()
    {
        var gone = Math.Clamp((Time.Seconds - restsSince - Crouches) / PounceSeconds, 0, 1);
        Guest.Object.Position = Maths.Arc(from, At(turn), PouncesHigh, gone);
        if (gone < 1)
        {
            Guest.Object.LookAt(At(turn) with { Y = Guest.Object.Position.Y });
            return;
        }

        Guest.Object.LookAt(Guest.Object.Position - IntoPicture);
        if (hasPounced)
            return;
        hasPounced = true;
        Rolling.Dust(At(turn));
        FightSounds.Tell("bump", Guest);
        Mind.Speak(words[struck], WordsSeconds);
    }
}
