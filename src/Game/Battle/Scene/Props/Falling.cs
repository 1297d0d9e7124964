using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Something that comes down from above and lies there for a moment.</summary>
internal sealed class Falling : Component
{
    /// <summary>How long it is in the air.</summary>
    public const float Seconds = 0.45f;

    private const float From = 7, LiesFor = 3;

    private Action? lands;
    private Vector3 place;
    private float since;
    private bool lies;

    /// <param name="lands">What comes of it.</param>
    public static void Begin(SceneObject parent, string model, float size, Vector3 place, Action? lands = null)
    {
        var thing = new SceneObject("Fallen", parent) { Position = place + Vector3.UnitY * From, LocalScale = new Vector3(size) };
        thing.AddComponent<ModelRenderer>().Model = Resources.Load<Model>("models/" + model);
        var made = thing.AddComponent<Falling>();
        (made.place, made.lands, made.since) = (place, lands, Time.Seconds);
    }

    protected override void OnFrame()
    {
        var share = MathF.Min(1, (Time.Seconds - since) / Seconds);
        Object.Position = place + Vector3.UnitY * (From * (1 - share * share));
        if (share < 1 || lies)
            return;
        lies = true;
        Rolling.Dust(place);
        CallLater(() => Object.Destroy(), LiesFor);
        lands?.Invoke();
    }
}
