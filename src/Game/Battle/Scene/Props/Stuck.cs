using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Something that sits on somebody's body as one sees it, and goes wherever a blow throws that, until they are calm.</summary>
public sealed class Stuck : Component
{
    private static readonly List<Stuck> all = [];

    private CharacterState? unit;
    private ModelRenderer body = null!;
    private Bone bone;
    private Vector3 at;
    private Quaternion turn;
    private bool isLevel;

    /// <summary>It flies off as they fall: onto somebody's head (<see cref="Catches"/>), or as out of a cannon (<see cref="Salute"/>).</summary>
    public bool IsLoaded { get; private set; }

    /// <summary>So much lower it sits just now.</summary>
    public float Lower { get; set; }

    /// <summary>Where it sits, also while it is off (<see cref="Component.Enabled"/>).</summary>
    public Vector3 Place => Vector3.Transform(at, body.DrawnAt(bone));

    /// <summary>Who comes running and catches it then.</summary>
    public ModelRenderer? Catcher { get; set; }

    /// <summary>What is to be seen on a body just now.</summary>
    public static IEnumerable<ModelRenderer> WornBy(ModelRenderer body) =>
        all.Where(thing => thing.body == body).Select(static thing => thing.GetComponent<ModelRenderer>()).OfType<ModelRenderer>().Where(static thing => thing.Object.ActiveInTree);

    /// <param name="bearer">A unit, or the body of somebody who only stands there, or of whom it is part even when they are calm.</param>
    /// <param name="at">Seen from the bone.</param>
    /// <param name="angles">The same.</param>
    /// <param name="isLevel">They balance it: however they bend, it stays as it is turned now.</param>
    public static void On(Component bearer, Bone bone, SceneObject thing, Vector3 at, Vector3 angles = default, bool isLoaded = false, bool isLevel = false)
    {
        if (bearer.GetComponent<ModelRenderer>() is not { } body)
            return;
        var made = thing.AddComponent<Stuck>();
        (made.unit, made.body, made.bone, made.at, made.IsLoaded, made.isLevel) = (bearer as CharacterState, body, bone, at, isLoaded, isLevel);
        made.turn = Quaternion.CreateFromYawPitchRoll(angles.Y * Maths.Radians, angles.X * Maths.Radians, angles.Z * Maths.Radians);
        made.Follow();
    }

    /// <summary>It lies on top of somebody's head, over their own hat and never in it.</summary>
    /// <param name="higher">Above that.</param>
    public static void Atop(Component bearer, SceneObject thing, float higher = 0)
    {
        const float sinks = 0.12f;
        if (bearer.GetComponent<ModelRenderer>() is { } body && body.Model.Alive() is { } model)
            On(bearer, Bone.Head, thing, new Vector3(0, model.TopOfHead(body.Worn) - sinks + higher, 0));
    }

    protected override void OnEnabled()
    {
        all.Add(this);
        GetComponent<ModelRenderer>().Alive()?.Sits = Follow;
    }

    protected override void OnDisabled()
    {
        all.Remove(this);
        GetComponent<ModelRenderer>().Alive()?.Sits = null;
    }

    protected override void OnLateFrame()
    {
        if (body == null || unit != null && unit.isDie)
            Object.Destroy();
        else
            Follow();
    }

    private void Follow()
    {
        if (body == null)
            return;
        var place = body.DrawnAt(bone);
        Object.Position = Vector3.Transform(at - Vector3.UnitY * Lower, place);
        if (!isLevel && Matrix4x4.Decompose(place, out _, out var turned, out _))
            Object.Rotation = Quaternion.Concatenate(turn, turned);
    }
}
