/*
 * Shows the player's heroes as cards and makes the chosen one the main hero. A card hands its
 * marks and hero to SlecteShow, which keeps the choice in Global.heroDatas; the sure button then
 * passes it to Choose. Choose changes GameLibrary.mainPlayer at once and tells the server, while
 * the figure in town is rebuilt when the answer reaches ReceiveData. Cards find the panel through
 * the static instace, and the main hero's card selects itself whenever it is filled.
 */
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Lets the player choose the hero who stands for them: in town and on their portrait.</summary>
public sealed class MainHeroSetting : GUIBase
{
    private const int Columns = 5;
    private const int PetKind = 1;
    private const int MountKind = 2;
    private const int Done = 101536;
    private const int IsMainAlready = 101537;

    /// <summary>The side task that leads here.</summary>
    private const int GuideTask = 10801;

    public static MainHeroSetting? instace;

    public GUISingleButton sureBtn;

    /// <summary>A guide's hand on the list.</summary>
    public SceneObject? effectHand;

    private GUISingleMultList multList;
    private List<HeroData> herodataLists = [];

    /// <summary>The marks of the chosen hero: around the card, and the word that they walk in town.</summary>
    private SceneObject? go;
    private SceneObject? currentState;

    private static playerData Player => playerData.GetInstance();

    protected override uint[] HearsOf => [MessageID.common_set_current_hero_ret];

    public override UIPanelID GetUIKey() => UIPanelID.MainHeroSetting;

    public override void ReceiveData(uint messageID)
    {
        if (messageID != MessageID.common_set_current_hero_ret)
            return;
        // The main hero's id was already changed in Choose; the town figure waits for the server's
        // answer.
        CharacterManager.GetOrCreate().CreateTownPlayer();
        Control.Tip(Done);
    }

    /// <summary>Chooses a hero; <see cref="sureBtn"/> makes them the main one.</summary>
    public void SlecteShow(SceneObject mark, HeroData hero, SceneObject current)
    {
        // The old mark goes out only for a different card, so a second click on the same card
        // leaves its mark on.
        if (go != mark)
        {
            if (go != null)
                go.Active = false;
            go = mark;
            go.Active = true;
        }

        // Set even when the mark is the same, because a refilled card can carry another hero. The
        // word for town is just remembered here; Choose switches it on.
        Global.heroDatas = hero;
        currentState = current;
    }

    protected override void Init()
    {
        base.Init();
        instace = this;
        multList = Object.Find<GUISingleMultList>("HeroListScrollView/AllofMultList");
        sureBtn.onClick = OnSureBtnClick;
    }

    protected override void OnLoadData()
    {
        // The guide's steps run through both classes: 2 when the panel opens, 3 when another
        // hero's card is clicked, 4 when the sure button is pressed.
        Show();
        if (SublineTaskManager.Instance.currTaskId == GuideTask)
            SublineTaskManager.Instance.GoOn(2);
    }

    /// <summary>
    /// Sorts by three keys: the main hero, then heroes without the Auxiliary mark, then the higher
    /// fc. False sorts before true, and a hero without a description counts as not auxiliary. A
    /// main hero with fc 100, an auxiliary with 900 and another with 300 come out as 100, 300, 900.
    /// </summary>
    protected override void ShowHandler()
    {
        base.ShowHandler();
        // On the Heath the main hero fights alone: those who can come first.
        herodataLists =
        [
            .. Player.herodataList.OrderByDescending(static hero => hero.id == GameLibrary.mainPlayer)
                .ThenBy(static hero => hero.node?.describe?.value?.Contains((int)HeroDescribe.Auxiliary) == true)
                .ThenByDescending(static hero => hero.fc),
        ];
        multList.InSize(herodataLists.Count, Columns);
        multList.Info([.. herodataLists]);
    }

    protected override void OnRelease()
    {
        base.OnRelease();
        if (effectHand != null)
            effectHand.Destroy();
    }

    private void OnSureBtnClick()
    {
        BuriedPointMgr.BuriedPointCall(ModuleType.MainInterface, ModuleInstructType.RoleSettingCli, true);
        // Without a choice nothing happens, and the guide doesn't go on either. Choosing the
        // present main hero gives a tip, but still counts as the guide's step 4.
        if (Global.heroDatas is not { } hero)
            return;
        if (hero.id == GameLibrary.mainPlayer)
            Control.Tip(IsMainAlready);
        else
            Choose(hero);
        SublineTaskManager.Instance.GoOn(4);
    }

    private void Choose(HeroData hero)
    {
        // Companions go first, while mainPlayer still names the hero who leaves.
        SendCompanionsAway();
        TaskAutoTraceManager._instance.Alive()?.StopTaskAutoFindWay();
        GameLibrary.mainPlayer = hero.id;
        UIRole.Instance?.RefreshIconId((int)hero.id);
        if (currentState != null)
            currentState.Active = true;
        // Filled again after mainPlayer has changed, since each card compares its hero with that
        // id to set its marks. The order stays as it is until ShowHandler sorts again.
        multList.Info([.. herodataLists]);
        ClientSendDataMgr.GetSingle().GetRoleSend().SendMainHeroId(hero.id);
    }

    /// <summary>Pet and mount belong to the hero who goes.</summary>
    private static void SendCompanionsAway()
    {
        if (CharacterManager.playerCS.Alive() is not { } unit)
            return;
        var (pets, companions) = (ClientSendDataMgr.GetSingle().GetPetSend(), MountAndPetNodeData.Instance);
        // A pet is hidden on the spot and reported to the server; a mount is only reported, and
        // only while it is being ridden.
        if (unit.pet != null)
        {
            unit.HidePet();
            pets.SendChangeMountOrPetState(C2SMessageType.ActiveWait, PetKind, companions.godefPetID, 0);
        }

        if (unit.pm is { isRiding: true })
            pets.SendChangeMountOrPetState(C2SMessageType.ActiveWait, MountKind, companions.currentMountID, 0);
    }
}

/// <summary>A hero who could walk in town for the player.</summary>
public sealed class MainHeroSettingItem : GUISingleItemList
{
    private const int InTown = 101505;
    private const int LevelWord = 101538;
    private const int TouchMusic = 11007;
    private const float TypeScale = 0.6f;

    /// <summary>The side task that leads here.</summary>
    private const int GuideTask = 10802;

    public GUISingleSprite icon;
    public Label currTip;

    private readonly Sprite[] starArr = new Sprite[GameLibrary.HeroStar];
    private Sprite typeSprite;
    private Sprite iconBorder;
    private Label name1;
    private Label lv;

    /// <summary>The marks of the main hero and of the chosen one.</summary>
    private SceneObject currentState;
    private SceneObject currenStateF;
    private HeroData? heroData;

    public override void Info(object? obj)
    {
        base.Info(obj);
        heroData = obj as HeroData;
        // An empty entry or a hero without a table row ends here, and the card keeps the looks it
        // had.
        if (heroData is not { node: { } row } hero)
            return;
        if (hero.heroSkin is { } skin)
        {
            icon.uiAtlas = ResourceManager.Instance.GetUIAtlas(skin.iconAtlas);
            icon.spriteName = skin.originalPainting;
        }

        iconBorder.SpriteName = HeroAttributeData.Instance.GetHeroTypeBorder(row.rarity);
        typeSprite.SpriteName = HeroAttributeData.Instance.GetHeroType(row.rarity);
        // The natural size has to follow the sprite name, as it depends on the picture; the scale
        // then shows it at 0.6 of that size.
        typeSprite.UseNaturalSize();
        typeSprite.Object.LocalScale = new(TypeScale);
        name1.Text = row.name();
        lv.Text = FerrowUtil.WithLevel(TI18N.GetLang(LevelWord), hero.lvl);
        // The first entries of starArr are the earned stars. InitItem fills the array backwards,
        // so with five stars a hero who has 3 earns Star5, Star4 and Star3.
        for (var i = 0; i < starArr.Length; i++)
            starArr[i].SpriteName = i < hero.star ? "xing" : "xing-hui";
        var isMain = hero.id == GameLibrary.mainPlayer;
        currentState.Active = currenStateF.Active = isMain;
        // The main hero is thereby chosen from the start, and a choice that wasn't confirmed is
        // replaced when the list is filled again.
        if (isMain && MainHeroSetting.instace.Alive() is { } panel)
            panel.SlecteShow(currenStateF, hero, currentState);
    }

    /// <summary>Shows strength (1), intelligence (2) or agility (3) as the hero's type.</summary>
    public void ShowType(int t)
    {
        // The guard leaves just 3 for the last arm; other numbers keep the sprite that Info set.
        if (t is >= 1 and <= 3)
            typeSprite.SpriteName = t switch { 1 => "li", 2 => "zhi", _ => "min" };
    }

    protected override void InitItem()
    {
        currTip.Text = TI18N.GetLang(InTown);
        FerrowUtil.SetLabelConfig(currTip, InTown);
        (typeSprite, iconBorder) = (Part<Sprite>("Type"), Part<Sprite>("Border"));
        (name1, lv) = (Part<Label>("NameLabel"), Part<Label>("LevelLabel"));
        (currentState, currenStateF) = (Object.Find("CurrentState")!, Object.Find("CurrentStateF")!);
        // Index 0 gets the part with the highest number and the last index gets Star1.
        for (var i = 0; i < starArr.Length; i++)
            starArr[i] = Part<Sprite>($"Star{starArr.Length - i}");
        icon.onClick = OnIconClick;
    }

    private T Part<T>(string name) where T : Component => Object.Find<T>(name);

    private void OnIconClick()
    {
        BuriedPointMgr.BuriedPointCall(ModuleType.MainInterface, ModuleInstructType.RoleSettingCli, true);
        if (heroData is not { } hero || MainHeroSetting.instace.Alive() is not { } panel)
            return;
        panel.SlecteShow(currenStateF, hero, currentState);
        AudioController.Instance.PlayMusic(TouchMusic, 0, null, null, false);
        if (panel.effectHand != null)
            panel.effectHand.Destroy();
        // Picking the hero who is main already doesn't satisfy the guide, because the sure button
        // would change nothing.
        if (SublineTaskManager.Instance.currTaskId == GuideTask && hero.id != GameLibrary.mainPlayer)
            SublineTaskManager.Instance.GoOn(3);
    }
}
