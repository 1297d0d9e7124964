using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>The circus cannon with which sailors are shot into the sea: where it stands and points, how far it jumps back, and how it swells while too many are in it.</summary>
internal sealed class SailorCannon : Component
{
    /// <summary>Where its muzzle is, as shares of its length and height.</summary>
    private const float Out = 0.65f, High = 0.8f;

    /// <summary>Nobody stands in it: so far to its sides, and along its barrel from behind its wheels to below its muzzle.</summary>
    private const float Room = 1, Back = -0.4f, Front = 0.5f;

    private const float Size = 1.35f, Recoils = 0.45f, RecoilSeconds = 0.35f, Swells = 0.08f, SwellPace = 22;

    private float firedAt = float.MinValue;

    public Vector3 Place { get; set; }

    public Vector3 Way { get; set; }

    public bool IsOverfull { get; set; }

    /// <summary>Somebody of the player's team is about to be shot: nobody goes round it any more.</summary>
    public bool IsBoarded { get; set; }

    /// <summary>So far before its place, and so high, its muzzle is.</summary>
    public (float Far, float High) Reach { get; private set; }

    public Vector3 Muzzle => Place + Way * Reach.Far + Vector3.UnitY * Reach.High;

    /// <param name="made">The model "sailor_cannon".</param>
    public static SailorCannon Begin(SceneObject made, Vector3 way)
    {
        var cannon = made.AddComponent<SailorCannon>();
        (cannon.Place, cannon.Way) = (made.Position, way);
        if (made.GetComponent<ModelRenderer>()?.Model.Alive() is { Plain.High: var size })
            cannon.Reach = (Out * Size * size.Z, High * Size * size.Y);
        cannon.OnFrame();
        return cannon;
    }

    /// <summary>Whoever would stand in it goes round it, also while a bell is heard and all else waits.</summary>
    private void KeepOut(CharacterState one) =>
        one.pm?.GoRound(Place + Way * Math.Clamp(Vector3.Dot(one.Object.Position - Place, Way), Back, Front), Room);

    /// <summary>It flies out of the picture, with whoever looks out of it.</summary>
    public void FlyOff(Vector3 to, float high, float seconds)
    {
        Enabled = false;
        Rolling.Dust(Place);
        Tossed.Begin(Object, () => to, high, seconds, 1, () => Object.Destroy());
    }

    public void Bang(CharacterState hero, int shake)
    {
        firedAt = Time.Seconds;
        Rolling.Dust(Muzzle);
        FightSounds.Tell("cannon", hero);
        ThirdCamera.Shake(shake);
    }

    protected override void OnFrame()
    {
        if (!IsBoarded && CharacterManager.Steered is { } hero)
            SceneBaseManager.Friends.Append(hero).ToList().ForEach(KeepOut);
        var back = Math.Clamp(1 - (Time.Seconds - firedAt) / RecoilSeconds, 0, 1);
        Object.Position = Place - Way * (Recoils * back);
        Object.LookAt(Object.Position + Way);
        Object.LocalScale = new Vector3(Size * (1 + (IsOverfull ? Swells * MathF.Abs(MathF.Sin(Time.Seconds * SwellPace)) : 0)));
    }
}
