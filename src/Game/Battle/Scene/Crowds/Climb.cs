using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Nobody walks through a bed: one sees the player's hero climb onto it, and over its head. For the rules they walk on.</summary>
internal sealed class Climb
{
    private const float Pace = 5, Edge = 0.15f, Mattress = 0.5f, Head = 0.72f, HeadHigh = 0.8f;

    private float high;

    /// <summary>Once a frame; with nothing there any more they come down.</summary>
    public void Over(SceneObject? bed, CharacterState hero)
    {
        var before = high;
        high = Maths.MoveTowards(high, bed.Alive()?.GetComponent<ModelRenderer>() is { Model: { } model } ? HeightAt(bed!, model, hero.Object.Position) : 0, Pace * Time.Delta);
        if (before > 0 || high > 0)
            hero.Lean(hero.Object.Forward, 0, high);
    }

    private static float HeightAt(SceneObject bed, Model model, Vector3 place)
    {
        var there = Vector3.Transform(BattleUtil.Flat(place - bed.Position), Quaternion.Inverse(bed.Rotation));
        var (low, top) = (model.Plain.Low * bed.LocalScale, model.Plain.High * bed.LocalScale);
        if (there.X < low.X - Edge || there.X > top.X + Edge || there.Z < low.Z - Edge || there.Z > top.Z + Edge)
            return 0;
        return top.Y * (there.Z > Head * top.Z ? HeadHigh : Mattress);
    }
}
