using System.Numerics;
using Harbour.Engine;
using PB_Datas;

namespace Harbour.Game;

/// <summary>Honours one of the best of the arena in the main city.</summary>
public sealed class MajorCityStatue : Component
{
    /// <summary>How high each stands on its plinth.</summary>
    private static readonly float[] Heights = [0, 0.45f, 0.378f, 0.32f];

    public int statueIndex;
    public int rank;
    public int playerId;
    public string tempname = "";
    public long heroId;
    public long skinId;
    public SceneObject? statueModel;

    private ModelRenderer[] bodies = [];
    private PlaceRenderer? place;

    /// <summary>Puts up the player's hero, in the outfit that they wear.</summary>
    public void CreatStatue()
    {
        if (skinId == 0 || DatasManager.Instance.GetData<SkinData>(skinId) is not { } skin
            || Tables.Row<ModelNode>(skin.model) is not { } model)
            return;
        ResourceManager.Instance.LoadAsync<SceneObject>(model.respath.Replace("_low", ""), Show);
    }

    /// <summary>A plinth that makes way takes its champion along.</summary>
    protected override void OnLateFrame()
    {
        if (bodies.Length == 0 || (place = place.Alive() ?? World.FindComponent<PlaceRenderer>()).Alive() is not { } ground)
            return;
        var left = ground.Below(Object.Position);
        foreach (var body in bodies)
            body.Alive()?.Presence = left;
    }

    private void Show(object? loaded)
    {
        // The city may be gone by now.
        if (this == null || loaded is not SceneObject template)
            return;
        if (statueModel != null)
            statueModel.Destroy();
        statueModel = template.Copy(Object);
        statueModel.LocalPosition = new Vector3(0, Heights.ElementAtOrDefault(statueIndex), 0);
        statueModel.LocalRotation = Quaternion.Identity;
        bodies = [.. statueModel.GetComponentsBelow<ModelRenderer>()];
        foreach (var shown in bodies)
            (shown.CastsShadow, shown.Stone) = (false, 1);
        var option = statueModel.GetOrAddComponent<MajorCityStatueOption>();
        (option.PlayerId, option.PlayerName) = (playerId, tempname);
        option.Init();
    }
}

/// <summary>The name over a statue, its still pose, and what a tap on it tells about the player.</summary>
public sealed class MajorCityStatueOption : Component
{
    private const string Template = "Prefab/public/OtherName";
    private const float LookPeriod = 0.2f;

    /// <summary>From how far the name can be read.</summary>

    public string PlayerName = "";
    public long PlayerId;
    public SceneObject? objName;
    public SceneObject? mainTran;

    private Animator? ani;

    /// <summary>The player is too far away to read the name, or a button of the screen lies where it would stand.</summary>
    private bool isCovered;

    private Vector3 NamePlace => BattleUtil.WorldToScreenPoint(mainTran!.Position + new Vector3(0, SetMainHeroName.AboveNeck, 0));

    public void Init()
    {
        ani = Object.GetComponentBelow<Animator>();
        mainTran = Object.Find("Headbuff");
        if (objName == null)
            objName = CharacterManager.MakeHead(Template, PlayerName);
        if (objName != null)
            objName.GetComponent<Label>()!.Text = Label.Escape(PlayerName);
        CallEvery(LookForButtons, 0, LookPeriod);
        if (Object.GetComponent<BoxCollider>() == null)
        {
            var body = Object.AddComponent<BoxCollider>();
            (body.Size, body.Centre) = (new Vector3(0.5f, 0.7f, 0.5f), new Vector3(0, 0.4f, 0));
        }
    }

    /// <summary>Takes the first pose, and keeps it.</summary>
    protected override void OnBecameVisible()
    {
        if (ani == null)
            return;
        ani.Enabled = true;
        ani.Enabled = false;
    }

    protected override void OnLateFrame()
    {
        if (objName == null || mainTran == null)
            return;
        objName.Active = PlayerName.Length > 0 && !isCovered && BattleUtil.IsInView(Object.Position);
        objName.Position = NamePlace;
    }

    /// <summary>A statue that one doesn't see has no name.</summary>
    protected override void OnDisabled()
    {
        if (objName != null)
            objName.Active = false;
    }

    protected override void OnDestroyed()
    {
        if (objName != null)
            objName.Destroy();
    }

    private void LookForButtons() => isCovered = mainTran != null
        && (CharacterManager.player is not { } hero || Vector3.Distance(hero.Position, Object.Position) > HeadName.InTown || CharacterManager.IsHeadCovered(NamePlace));

    private void OnTap(Vector3 place)
    {
        if (PlayerId != 0 && !TouchRouter.IsOverWidget && !GUIManager.Instance.HasFullScreenUIActive())
            CityWays.OpenBeside(UIPanelID.FriendItemInfoTips, PlayerId);
    }
}
