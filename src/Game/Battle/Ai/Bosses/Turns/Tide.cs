using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>The sea comes back for a moment: a pool that fills, and somebody who floats in it.</summary>
internal sealed class Tide
{
    /// <summary>How wide it is, how deep, and how soon it is full.</summary>
    public const float Rim = 2.8f, RisesFor = 0.9f;

    /// <summary>Marked ground lies on top of it (<see cref="MarkedGround"/>).</summary>
    private const float Deep = 0.14f, Dry = -0.25f, Thin = 0.8f;

    /// <summary>Who floats bobs and leans.</summary>
    private const float Lifts = 0.12f, Bobs = 0.08f, BobPace = 3.2f, Leans = 0.035f;

    /// <summary>So much of somebody large is below the water, as a share of their height.</summary>
    public const float Draught = 0.24f;

    private readonly SceneObject water;
    private readonly Vector3 middle;
    private readonly float begun = Time.Seconds;

    /// <param name="water">As a turn shows it.</param>
    public Tide(SceneObject water, Vector3 middle)
    {
        (this.water, this.middle) = (water, middle);
        var looks = water.GetComponent<ModelRenderer>()!;
        (looks.Presence, looks.CastsShadow) = (Thin, false);
        var wide = Rim / looks.Model!.Plain.High.X;
        water.LocalScale = new Vector3(wide, 1, wide);
        FightSounds.Say("big-one");
        Rise();
    }

    private float Full => Maths.Smooth(Math.Clamp((Time.Seconds - begun) / RisesFor, 0, 1));

    public void Rise() => water.Position = middle + Vector3.UnitY * Maths.Lerp(Dry, Deep, Full);

    /// <param name="over">So high above the water he is seen, or below it.</param>
    public void Carry(CharacterState one, float over = 0)
    {
        var swing = Time.Seconds * BobPace;
        one.Lean(one.Object.Forward, Leans * MathF.Sin(swing) + 0.001f, over + Full * (Lifts + Bobs * MathF.Sin(swing * 1.3f)));
    }

    /// <summary>The water reaches up to their boards.</summary>
    public void Float(CharacterState one, float over = 0) => Carry(one, over - Full * Draught * ThirdCamera.HeightOf(one.Object));

    public static void PutAshore(CharacterState one) => one.Lean(Vector3.UnitZ, 0);

    /// <param name="seconds">So long it still stays.</param>
    public void Ebb(float seconds) => water.Alive()?.Destroy(seconds);
}
