using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>There is a light behind whoever plays, or at their feet, and he sees nothing else: he flies straight into it, with his whole face. Whoever is out of his way finds him dazzled there.</summary>
internal sealed class SeesALight(Boss_AI mind, CharacterState guest, BossActNode act) : TakesHisStand(mind, guest, act)
{
    /// <summary>It falls so far behind them, and so far before the end of what is red.</summary>
    private const float Behind = 1.3f, BeforeEnd = 0.7f, OverGround = 0.12f, Size = 1.3f;

    /// <summary>One sees it over what is red: it hovers there, so high and so large, until he has it.</summary>
    private const float Hovers = 0.8f, Shines = 3;

    /// <summary>He flies over the lamp, where that stands so near his way; where it stands behind them the light falls before it, and he stays low.</summary>
    private const float NearLamp = 1.2f, OverLamp = 1.9f;

    /// <summary>So long he lies there if nobody has got out of his way.</summary>
    private const float Sticks = 0.8f;

    /// <summary>He throws himself into it so long before he is there.</summary>
    private const float Tips = 0.3f;

    private readonly List<SceneObject> lights = [];
    private float liesSince;
    private bool isLying;

    protected override string Spent => "kicks";

    public override void Play()
    {
        base.Play();
        Guest.SetOutOfReach(Mind.IsOnTheWay); // nobody runs after him, back onto the red
        if (isLying && !Guest.IsOpen && Time.Seconds > liesSince + Sticks)
            GetUp();
    }

    protected override string Order => "TurnLetFlyIn";

    protected override void Come(CharacterState hero, BossActNode exchange)
    {
        base.Come(hero, exchange);
        foreach (var flight in exchange.marks)
            AsItShows(flight, seconds => SeeIt(hero, flight, seconds));
    }

    private void SeeIt(CharacterState hero, BossActNode.Mark flight, float seconds)
    {
        PutOut();
        var (from, here) = (Guest.Object.Position, hero.Object.Position);
        var way = BattleUtil.Flat(here - from);
        var far = flight.Long > 0 ? MathF.Min(way.Length() + Behind, flight.Long - BeforeEnd) : way.Length();
        var lamp = LampOn(from, way);
        if (lamp > way.Length())
            far = MathF.Min(far, MathF.Max(way.Length(), lamp.Value - NearLamp));
        var place = Ground(from + Vector3.Normalize(way) * far, 1, here);
        var patch = Show("light_patch", place + Vector3.UnitY * OverGround, Size);
        LampBeam.Light(new SceneObject("Light", patch) { LocalPosition = Vector3.UnitY });
        lights.Add(patch);
        lights.Add(Show(SwallowsTheLight.Light, place + Vector3.UnitY * Hovers, Shines));
        Mind.FlyInto(place, lamp < far ? OverLamp : flight.Comes, seconds);
        Mind.CallLater(ThrowHimself, seconds - Tips);
        Mind.CallLater(Arrive, seconds);
    }

    /// <summary>How far from there he would meet it, if he flew on and on.</summary>
    private float? LampOn(Vector3 from, Vector3 way)
    {
        var (lamp, ahead) = (BattleUtil.Flat(Mind.Place - from), Vector3.Normalize(way));
        return Vector3.Dot(lamp, ahead) is > 0 and var far && Between(lamp, ahead * far) < NearLamp ? far : null;
    }

    /// <summary>On his back, with his wings spread out on it, for as long as he lies open.</summary>
    private void ThrowHimself()
    {
        if (IsOver || Guest.isDie || !Mind.IsOnTheWay)
            return;
        (isLying, liesSince) = (true, Time.Seconds);
        FaceUs();
        Mind.Lie(IntoPicture, 0.25f);
    }

    private void Arrive()
    {
        if (!isLying)
            return;
        FightSounds.Tell("bump", Guest);
        Bang.At(Guest.Object.Position, 2);
    }

    private void GetUp()
    {
        isLying = false;
        Mind.Lie(Vector3.UnitZ, 0);
    }

    protected override void GiveAll()
    {
        base.GiveAll();
        Mind.AfterRest(GetUp);
    }

    protected override void GiveWay(CharacterState hero)
    {
        PutOut();
        base.GiveWay(hero);
    }

    public override void End()
    {
        base.End();
        PutOut();
    }

    private void PutOut()
    {
        lights.ForEach(static light => light.Alive()?.Destroy());
        lights.Clear();
    }
}
