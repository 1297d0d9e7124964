using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// The harbour by night, behind the login: the lighthouse keeper makes his round with a lantern and signals to those at sea, and
/// his light passes over water and quay.
/// </summary>
public sealed class QuayNight : Component
{
    private const string Keeper = "models/person-114";
    private const float Pace = 0.62f, TurnSeconds = 0.5f, SignalSeconds = 4.2f;

    /// <summary>Where the light turns, how far out it falls, and how long it takes to come round.</summary>
    private static readonly Vector3 Tower = new(5, 1.2f, 10);
    private const float BeamReach = 8.5f, BeamSeconds = 9;

    /// <summary>Warm light from this side of the picture falls on those who have answered.</summary>
    private static readonly Vector3 Fire = new(-0.3f, 1.1f, -5.5f);

    /// <summary>From where to where he walks; at each he stands for a while.</summary>
    private static readonly Vector3[] Round = [new(-3.9f, 0, 0.9f), new(-0.9f, 0, 1.7f), new(2.9f, 0, 0.6f), new(-0.9f, 0, 1.7f)];

    private ModelRenderer body;
    private LampLight lantern, beam;
    private int at;
    private float since;
    private bool isWalking;

    protected override void OnStarted()
    {
        body = new SceneObject("Keeper", Object) { Position = Round[0] }.AddComponent<ModelRenderer>();
        body.Model = Resources.Load<Model>(Keeper);
        lantern = Lamp(new Colour(1, 0.7f, 0.34f), 2.6f);
        beam = Lamp(new Colour(1, 0.9f, 0.66f), 4.6f);
        var fire = Lamp(new Colour(1, 0.76f, 0.48f), 3.6f);
        (fire.Object.Position, fire.Strength) = (Fire, 3.8f);
        Signal();
    }

    protected override void OnFrame()
    {
        var now = Time.RealSeconds;
        var (from, to) = (Round[at], Round[(at + 1) % Round.Length]);
        var way = to - from;
        if (isWalking)
        {
            var share = Math.Clamp((now - since) * Pace / way.Length(), 0, 1);
            body.Object.Position = from + way * share;
            Face(way, now - since);
            if (share == 1)
            {
                at = (at + 1) % Round.Length;
                Signal();
            }
        }
        else
        {
            Face(new Vector3(0.35f, 0, 1), now - since);
            if (now - since > SignalSeconds)
                (isWalking, since) = (body.Play("run") || true, now);
        }

        lantern.Object.Position = body.LeftHand + new Vector3(0, 0.15f, 0);
        lantern.Strength = 2.4f + 0.3f * MathF.Sin(now * 9) * MathF.Sin(now * 5.3f);
        var angle = now / BeamSeconds * MathF.Tau;
        beam.Object.Position = Tower + BeamReach * new Vector3(MathF.Sin(angle), 0, MathF.Cos(angle));
        beam.Strength = 2.2f;
    }

    private void Signal()
    {
        (isWalking, since) = (false, Time.RealSeconds);
        if (!body.Play("work"))
            body.Play("idle");
    }

    private void Face(Vector3 way, float age) => body.Object.Rotation = Quaternion.Slerp(body.Object.Rotation,
        Quaternion.CreateFromAxisAngle(Vector3.UnitY, MathF.Atan2(way.X, way.Z)),
            Math.Min(1, Time.RealDelta / TurnSeconds * Math.Max(1, age * 4)));

    private LampLight Lamp(Colour colour, float reach)
    {
        var lamp = new SceneObject("Lamp", Object).AddComponent<LampLight>();
        (lamp.Colour, lamp.Reach) = (colour, reach);
        return lamp;
    }
}
