using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Somebody who comes over to say a word in a talk, and is gone when it ends.</summary>
internal sealed class Visitor : Component
{
    private const float Seconds = 0.3f, Sight = 16;

    private readonly List<ModelRenderer> around = [];
    private ModelRenderer? atHome;
    private bool isLeaving;

    public ModelRenderer Looks { get; private set; } = null!;

    /// <param name="unit">The path of their unit.</param>
    /// <param name="place">Where they stand.</param>
    /// <param name="to">To whom they turn.</param>
    public static Visitor? Come(string unit, Vector3 place, Vector3 to)
    {
        if (ResourceManager.Instance.LoadPrefab(unit) is not { } template)
            return null;
        var made = template.Copy();
        (made.Position, made.Rotation) = (place, TalkPlace.Towards(default, TalkPlace.Open((to - place) with { Y = 0 })));
        if (made.GetComponent<ModelRenderer>() is not { } looks)
        {
            made.Destroy();
            return null;
        }

        made.GetOrAddComponent<NPCMotion>().ownTurn = made.Angles.Y;
        var visitor = made.AddComponent<Visitor>();
        visitor.Looks = looks;
        looks.IsThereAtOnce(); // the picture cuts to them, and to where their face is
        visitor.LeaveHome();
        return visitor;
    }

    public void Leave() => isLeaving = true;

    protected override void OnFrame()
    {
        Looks.Presence = Math.Clamp(Looks.Presence + Time.Delta / (isLeaving ? -Seconds : Seconds), 0, 1);
        if (atHome != null)
            atHome.Presence = 1 - Looks.Presence;
        if (isLeaving && Looks.Presence <= 0)
            Object.Destroy();
    }

    protected override void OnDestroyed()
    {
        if (atHome != null)
            atHome.Presence = 1;
    }

    /// <summary>Nobody stands in two places: where they live one doesn't see them meanwhile.</summary>
    private void LeaveHome()
    {
        ModelRenderer.FindNear(Object.Position, Sight, around);
        atHome = around.Find(body => body != Looks && body.Model == Looks.Model && body.GetComponent<NPCMotion>() != null);
    }
}
