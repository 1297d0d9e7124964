using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Something that a blow sends off: it flies there, head over heels, and is gone.</summary>
internal sealed class Flung : Component
{
    public const float Seconds = 0.8f;

    private const float LiesFor = 0.4f, High = 1.5f, Somersaults = 1.5f;

    private Vector3 from, to;
    private float since, middle;

    /// <param name="middle">Half its height: it turns round that.</param>
    public static void Begin(SceneObject thing, Vector3 to, float middle)
    {
        var made = thing.AddComponent<Flung>();
        (made.from, made.to, made.middle, made.since) = (thing.Position, to, middle, Time.Seconds);
        Rolling.Dust(thing.Position);
        thing.Destroy(Seconds + LiesFor);
    }

    protected override void OnFrame()
    {
        var gone = Math.Min(1, (Time.Seconds - since) / Seconds);
        Object.Position = Maths.Arc(from, to, High, gone);
        GetComponent<ModelRenderer>().Alive()?.Roll(BattleUtil.Flat(to - from), Somersaults * gone, middle, 0);
    }
}
