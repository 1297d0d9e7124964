using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// The stage of line-ups: a figure for each place, and one more for whoever is carried by hand. It stands far above every scene;
/// panels show what its camera sees over the whole screen.
/// </summary>
public sealed class HeroEmbattlePos : Component
{
    /// <summary>The stand of somebody who is carried and has no place yet.</summary>
    public const int Hand = 6;

    private const string FilmedLayer = "herolight";
    private const string Floor = "fazhen";
    private const string Heroes = "Prefab/Character/Heros/";

    /// <summary>Who is carried hangs from the hand by the middle.</summary>
    private const float Grip = 0.55f;

    /// <summary>And before all others.</summary>
    private const float Nearer = 0.8f;

    /// <summary>Paces; taller ones stand there a little smaller.</summary>
    private const float Tallest = 1.05f;

    public static HeroEmbattlePos? instance;

    public List<SceneObject> stands = [];
    public Camera showCamera;

    private readonly Figure?[] figures = new Figure?[Hand + 1];

    public static HeroEmbattlePos? Make()
    {
        if (instance == null)
            Control.CreatPrefab(nameof(HeroEmbattlePos), 10, 2000, 0, null, null);
        return instance.Alive();
    }

    /// <summary>Places the stands, first to last, and the camera; whoever stands there goes along.</summary>
    internal void Arrange(LineUpStage stage)
    {
        showCamera.Object.LocalPosition = stage.Camera;
        showCamera.Object.LocalAngles = new Vector3(stage.Tilt, 0, 0);
        showCamera.FieldOfView = stage.FieldOfView;
        for (var i = 0; i < stands.Count; i++)
        {
            var stand = stage.Stands.ElementAtOrDefault(i);
            stands[i].LocalPosition = new Vector3(stand.X, 0, stand.Z);
            stands[i].LocalAngles = new Vector3(0, stand.Turn, 0);
        }
    }

    /// <summary>Shows a hero on a stand, or nobody.</summary>
    public void Show(int stand, HeroData? hero)
    {
        var skin = hero?.heroSkin?.iconName;
        if (figures[stand] is { } old)
        {
            if (old.Skin == skin && old.Model != null)
                return;
            old.Model.Alive()?.Destroy();
        }

        figures[stand] = null;
        if (skin is null || Resource.CreateByPool(skin, Heroes + skin, stands[stand]) is not { } model)
            return;
        figures[stand] = new Figure(skin, model);
        model.SetLayerOfTree(Layers.Find(FilmedLayer));
        model.LocalScale *= Math.Clamp(Tallest / Math.Max(0.1f,
            model.GetComponent<ModelRenderer>()?.Model.Alive()?.Plain.High.Y ?? Tallest), 0.75f, 1);
        if (model.Find("Effect_targetselected01") is { } ring)
            ring.Active = false;
        model.GetOrAddComponent<CharacterState>();
        if (model.GetComponent<Animator>() is { } movements)
            movements.SetInt("Prepare", 1);
    }

    public bool Has(int stand) => figures[stand] is { } figure && figure.Model != null;

    public void Clear()
    {
        for (var i = 0; i < stands.Count; i++)
            Show(i, null);
    }

    /// <summary>Shows where one can stand: so many places.</summary>
    public void Mark(int places)
    {
        for (var i = 0; i < Hand; i++)
            stands[i].Find(Floor)!.Active = i < places;
    }

    /// <summary>Holds a figure under a point of the screen.</summary>
    public void Carry(int stand, Vector2 point)
    {
        if (figures[stand]?.Model.Alive() is not { } model)
            return;
        var distance = showCamera.ToScreen(stands[stand].Position).Z * Nearer;
        model.Position = showCamera.ToWorld(new Vector3(point, distance)) - new Vector3(0, Grip, 0);
    }

    /// <summary>Lets go of it: it stands where it belongs.</summary>
    public void PutBack(int stand)
    {
        if (figures[stand]?.Model.Alive() is { } model)
            model.LocalPosition = Vector3.Zero;
    }

    /// <summary>Where a stand is on the screen.</summary>
    public Vector2 PointOf(int stand)
    {
        var point = showCamera.ToScreen(stands[stand].Position);
        return new Vector2(point.X, point.Y);
    }

    protected override void OnCreated() => instance = this;

    private sealed record Figure(string Skin, SceneObject Model);
}

/// <summary>Where figures stand and look, and from where one sees them.</summary>
internal sealed record LineUpStage(Vector3 Camera, float Tilt, float FieldOfView, (float X, float Z, float Turn)[] Stands);
