using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>How a unit enters the showcase.</summary>
public enum AnimType { None = 0, Run = 1, Prepare = 2, Appeared = 3, MoutAndPetAppeared = 4 }

/// <summary>
/// The showcase: the one stage on which screens show a unit. What they show lies on a stack, so that a screen finds its own unit
/// again when the one above it closes.
/// </summary>
public sealed partial class HeroPosEmbattle : Component
{
    /// <summary>All that the stage's camera films.</summary>
    private const string FilmedLayer = "herolight";
    private const string Backdrops = "Texture/HeroBg/";

    /// <summary>
    /// Paces that fit under a page's header: who is taller, hat and staff included, stands there a little smaller.
    /// </summary>
    private const float Tallest = 1, TallestWithHat = 0.92f;
    private const int LowQuality = 1;
    private const int HighQuality = 3;

    public static HeroPosEmbattle? instance;

    /// <summary>Where units stand. The others are found by name.</summary>
    public SceneObject? DetailPos, TitlePos, OnlyShowModel, npcPos;

    public SceneObject? EquipPos, petAndMountPos, pet;

    /// <summary>The stand that turns with the hero.</summary>
    public SceneObject? taizi;

    /// <summary>Shown or made last, and where.</summary>
    public SceneObject? model;
    public SceneObject? parent;

    /// <summary>Films the stage for whichever <see cref="CameraPicture"/> shows it.</summary>
    public Camera? showCamera;

    /// <summary>What plays when a hero or a pet has grown.</summary>
    public SceneObject? shengjitx_zhuti, petShengjitx_zhuti;

    /// <summary>The entrance of the unit that is being set up.</summary>
    public AnimType type;

    public Stack<ModelData> modelList = [];

    /// <summary>The places that were used, which take turns in being shown.</summary>
    public Dictionary<PosType, SceneObject?> parentDic = [];

    /// <summary>Makes what is bright shine.</summary>
    public PostEffect? cameraLens;

    private SceneObject? heroLight;

    /// <summary>What lies behind the hero: a page shows it below the camera's picture.</summary>
    public Texture? Backdrop { get; private set; }

    /// <summary>The stage; where a scene brings none, one is put far above it.</summary>
    public static HeroPosEmbattle? Make()
    {
        if (instance == null)
            Control.CreatPrefab(nameof(HeroPosEmbattle), 10, 1000, 0, null, null);
        return instance.Alive();
    }

    /// <summary>
    /// Shows a unit at once: that of its row, or another of the heroes' by name, which stands as the row says. Null when there
    /// is no such unit.
    /// </summary>
    public SceneObject? CreatModelFromModelNodeByID(string? goName, long modelId, PosType pos, ModelDataType modelDataType,
        SpinWithMouse? spin)
    {
        if (ShowAgain(modelId, pos, modelDataType))
            return model.Alive();
        var shown = Prepare(modelId, pos, modelDataType, spin);
        var path = PathOf(goName, shown);
        model = path == null ? null : Resource.CreateByPool(goName ?? $"{modelId}", path, parent.Alive());
        Frame(shown);
        Enter(shown);
        return model.Alive();
    }

    /// <summary>As <see cref="CreatModelFromModelNodeByID"/>, once the unit has been loaded.</summary>
    public void CreatModelFromModelNodeByIDAsync(string? goName, long modelId, PosType pos, ModelDataType modelDataType,
        SpinWithMouse? spin,
        Action<SceneObject?>? loadCallBack)
    {
        if (ShowAgain(modelId, pos, modelDataType))
        {
            loadCallBack?.Invoke(model.Alive());
            return;
        }

        var shown = Prepare(modelId, pos, modelDataType, spin);
        Frame(shown);
        ResourceManager.Instance.LoadAsync<SceneObject>(PathOf(goName, shown), loaded =>
        {
            if (this == null)
                return;
            if (loaded is SceneObject template && template != null)
            {
                model = template.Copy();
                if (parent != null)
                    model.SetParent(parent, Keep.Nothing);
                Enter(shown);
            }

            loadCallBack?.Invoke(model.Alive());
        });
    }

    /// <summary>Removes the unit that is shown; the one below comes back as it was filmed.</summary>
    public void DestryModel()
    {
        if (!modelList.TryPop(out var top) || top.modelObj == null)
            return;
        parent = GetPos(top.posType);
        SetActive(parent, false);
        top.modelObj.Destroy();
        if (!modelList.TryPeek(out var below) || below.modelObj == null)
            return;
        Frame(below);
        parent = GetPos(below.posType);
        SetActive(parent, true);
        below.modelObj.Active = true;
        Global.DestroyAppearedEffect();
    }

    /// <summary>The same, unless what is shown belongs to another screen, which waits below for its turn.</summary>
    public void DestryModel(ModelDataType of)
    {
        if (modelList.TryPeek(out var top) && top.modelDataType == of)
            DestryModel();
    }

    /// <summary>Forgets what is shown, and leaves it where it is: for scenes that end.</summary>
    public void clear()
    {
        parentDic.Clear();
        modelList.Clear();
    }

    /// <summary>The shine of the picture and the light on the hero; slow machines do without.</summary>
    public void SetCameraLensEnable(bool isShow)
    {
        var quality = serverMgr.GetInstance().GetVideoNum();
        if (cameraLens != null)
            cameraLens.Enabled = isShow && quality == HighQuality;
        SetActive(heroLight, isShow && quality != LowQuality);
    }

    public void ChangeTexture(string name)
    {
        if (ResourceManager.Instance.Load<Texture>(Backdrops + name) is { } picture)
            Backdrop = picture;
    }

    public SceneObject? GetPos(PosType pos) => pos switch
    {
        PosType.TitlePos => TitlePos,
        PosType.OnlyShowModel => OnlyShowModel,
        PosType.heroEffect => Chouxiangzi,
        PosType.NpcPos => npcPos,
        PosType.EquipPos => EquipPos,
        PosType.petAndMountPos => petAndMountPos,
        PosType.Wargroove => Wargroove,
        PosType.Pet => pet,
        PosType.PetSummon => PetSummon,
        _ => DetailPos,
    };

    /// <summary>Lets a camera that films take over its new place at once.</summary>
    public void Flush()
    {
        if (showCamera.Alive() is not { Enabled: true } camera)
            return;
        camera.Enabled = false;
        camera.Enabled = true;
    }

    /// <summary>Lets a unit enter in the way that <see cref="type"/> says.</summary>
    public void PlayAppearedAnim(SceneObject? model)
    {
        var ani = model.Alive()?.GetComponent<Animator>();
        if (type == AnimType.MoutAndPetAppeared)
        {
            if (ani != null)
                EnterAsCompanion(ani);
            return;
        }

        if (model != null)
            model.GetOrAddComponent<CharacterState>();
        if (ani != null)
        {
            if (type == AnimType.Appeared && ani.HasState(Math.Max(0, ani.LayerIndex("Base")), Animator.Hash("Base.Chuchang")))
                ani.SetTrigger("Appeared");
            else if (type == AnimType.Prepare)
                ani.SetInt("Prepare", 1);
            else if (type == AnimType.Run)
                ani.SetInt("Speed", 1);
        }

        type = AnimType.None;
    }

    /// <summary>Whoever stands there makes one of their movements, if they know it: "Victory", "Skill1".</summary>
    public void Act(string movement) => model.Alive()?.GetComponent<Animator>().Alive()?.SetTrigger(movement);

    /// <summary>Light rises around the hero: a new level.</summary>
    public void ShowUpLevelEfect() => Replay(shengjitx_zhuti);

    public void ShowPetUpLevelEfect() => Replay(petShengjitx_zhuti);

    protected override void OnCreated()
    {
        instance = this;
        EquipPos = Object.Find("EquipPos");
        petAndMountPos = Object.Find("petAndMountPos");
        pet = Object.Find("Pet");
        taizi = Object.Find("TitlePos/fazhenxuanren_taizi");
        heroLight = Object.Find("TitlePos/Herolight");
        shengjitx_zhuti = Object.Find("TitlePos/shengjitx_zhuti");
        petShengjitx_zhuti = Object.Find("Pet/shengjitx_zhuti");
        if (Object.Find("Camera") is { } film)
            (showCamera, cameraLens) = (film.GetComponent<Camera>(), film.GetComponent<PostEffect>());
        FindSets();
    }

    private static float Fit(SceneObject unit) =>
        Math.Clamp(Tallest / Math.Max(0.1f, unit.GetComponent<ModelRenderer>()?.Model.Alive()?.Plain.High.Y ?? Tallest),
            0.75f, 1);

    /// <summary>Among their gear they stand a little smaller, if a high hat would reach under the page's header.</summary>
    private static void FitHat(SceneObject unit, Vector3 size)
    {
        if (unit != null && unit.GetComponent<ModelRenderer>() is { Model: { } looks } body)
            unit.LocalScale = size * Math.Min(1, TallestWithHat / looks.HeightWith(body.Worn));
    }

    private static void SetActive(SceneObject? part, bool isActive)
    {
        if (part != null)
            part.Active = isActive;
    }

    private static void Replay(SceneObject? effect)
    {
        SetActive(effect, false);
        SetActive(effect, true);
    }

    /// <summary>What a hero arrives with. It goes with them.</summary>
    private static void ShowEntrance(SceneObject hero, string? path)
    {
        const string effects = "Effect/Prefabs/Heros/";
        if (Resource.CreatPrefabs("Enter", hero, Vector3.Zero, $"{effects}{Path.GetFileName(path)}/") is not { } effect)
            return;
        effect.SetLayerOfTree(Layers.Find(FilmedLayer));
        Global.AddAppearedEffect(hero.Name, effect);
    }

    /// <summary>Half of them look about first, if they can.</summary>
    private static void EnterAsCompanion(Animator ani)
    {
        var layer = ani.LayerIndex("BaseCw");
        if (layer < 0 || !ani.HasState(layer, Animator.Hash("BaseCw.Idle01")))
            return;
        var canLookAbout = ani.HasState(layer, Animator.Hash("BaseCw.Idle02"));
        ani.SetTrigger(canLookAbout && Looks.Value <= 0.5f ? "Idle02" : "Idle");
    }

    private static string? PathOf(string? goName, ModelData shown) =>
        string.IsNullOrEmpty(goName) ? shown.modelNode?.respath : "Prefab/Character/Heros/" + goName;

    /// <summary>The same unit for the same screen is still there.</summary>
    private bool ShowAgain(long modelId, PosType pos, ModelDataType modelDataType)
    {
        if (!modelList.TryPeek(out var top) || top.modelDataType != modelDataType || top.modelId != modelId)
            return false;
        parent = GetPos(pos);
        SetActive(parent, true);
        model = top.modelObj;
        SetActive(model, true);
        Flush();
        return true;
    }

    /// <summary>Makes room: a unit of the same screen goes, that of another one waits.</summary>
    private ModelData Prepare(long modelId, PosType pos, ModelDataType modelDataType, SpinWithMouse? spin)
    {
        if (modelList.TryPeek(out var top) && top.modelObj != null)
        {
            if (top.modelDataType == modelDataType)
            {
                spin = spin.Alive() ?? top.spin;
                top.modelObj.Destroy();
                modelList.Pop();
            }
            else
            {
                Global.DestroyAppearedEffect();
                top.modelObj.Active = false;
            }
        }

        HidePlaces(except: pos);
        if (!parentDic.TryGetValue(pos, out parent))
            parentDic.Add(pos, parent = GetPos(pos));
        SetActive(parent, true);
        SetActive(ChouxiangziJiTan, false);
        SetActive(ChouxiangziHero, true);
        return new ModelData(modelId, pos, modelDataType, spin);
    }

    private void HidePlaces(PosType except)
    {
        foreach (var (pos, place) in parentDic)
        {
            if (pos != except && place != null && place.ActiveInTree)
                place.Active = false;
        }
    }

    /// <summary>Films as the unit's row asks.</summary>
    private void Frame(ModelData shown)
    {
        if (showCamera == null || shown.ModelParameterNode is not { } frame)
            return;
        showCamera.FieldOfView = frame.cameraFieldOfView;
        showCamera.Object.LocalPosition = frame.cameraLocalPosition;
        showCamera.Object.LocalAngles = frame.cameraLocalRotation;
    }

    /// <summary>Puts the new unit in its place and lets it enter.</summary>
    private void Enter(ModelData shown)
    {
        // One that was asked for earlier and came later would stand in the same place.
        if (modelList.TryPeek(out var top))
            SetActive(top.modelObj, false);
        if (model != null)
        {
            if (shown.spin.Alive() is { } spin)
                (spin.target, spin.sencondTarget) = shown.posType == PosType.TitlePos ? (taizi, model) : (model, null);
            model.SetLayerOfTree(Layers.Find(FilmedLayer));
            if (shown.ModelParameterNode is { } frame)
            {
                model.LocalPosition = frame.modelLocalPosition;
                model.LocalAngles = frame.modelLocalRotation;
                model.LocalScale = frame.modelLocalScale * (shown.posType == PosType.TitlePos ? Fit(model) : 1);
                type = (AnimType)frame.AnimType;
                if (type == AnimType.Appeared)
                    ShowEntrance(model, shown.modelNode?.respath);
                if (type != AnimType.None)
                    PlayAppearedAnim(model);
            }

            if (playerData.GetInstance().herodataList.Find(hero => hero.heroSkin?.model == shown.modelId) is { } own)
            {
                var (shownModel, size) = (model, model.LocalScale);
                WornGear.Show(model, own, shown.posType == PosType.EquipPos ? () => FitHat(shownModel, size) : null);
            }

            shown.modelObj = model;
            SetActive(model.Find("Effect_targetselected01"), false);
        }

        modelList.Push(shown);
        Flush();
    }
}
