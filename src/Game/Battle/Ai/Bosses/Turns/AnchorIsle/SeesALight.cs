using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>There is a light behind whoever plays, or at their feet, and he sees nothing else: he flies straight to it. Whoever is out of his way finds him dazzled there.</summary>
internal sealed class SeesALight(Boss_AI mind, CharacterState guest, BossActNode act) : TakesHisStand(mind, guest, act)
{
    private const float Behind = 1.3f, OverGround = 0.12f, Size = 1.3f;

    private readonly List<SceneObject> lights = [];

    protected override void Come(CharacterState hero, BossActNode exchange)
    {
        base.Come(hero, exchange);
        foreach (var flight in exchange.marks.Where(static mark => mark.Comes > 0))
        {
            AsItShows(flight, _ =>
            {
                PutOut();
                var here = hero.Object.Position;
                var patch = Show("light_patch", Ground(here + Vector3.Normalize(BattleUtil.Flat(here - Guest.Object.Position)) * (flight.Long > 0 ? Behind : 0), 1, here) + Vector3.UnitY * OverGround, Size);
                LampBeam.Light(new SceneObject("Light", patch) { LocalPosition = Vector3.UnitY });
                lights.Add(patch);
            });
        }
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
