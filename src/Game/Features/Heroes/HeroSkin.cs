/*
 * Lays out the outfits of Global.selectHero as a strip of cards and puts the one in the middle on
 * the showcase. Init finds the parts and hooks the callbacks; ShowHandler then builds the cards
 * through InitSkinData and fills in the texts through RefreshUI. A tapped card goes through
 * ChangeSkinAnima to the CentreOnChild, whose Centred callback, SkinClickOrDrag, notes the outfit
 * and swaps the model. When the server answers a change or purchase, ReceiveData moves the worn
 * outfit to the middle and sets up the cards again.
 */
using Harbour.Engine;
using PB_Datas;

namespace Harbour.Game;

/// <summary>
/// The page on which a hero introduces themselves and changes clothes. Who is in the middle of the strip stands on the showcase.
/// </summary>
public sealed class HeroSkin : GUIBase
{
    private const string DefaultBackdrop = "beijingtu10";
    private const string CardTemplate = "HeroSkinItem";

    public static HeroSkin? instance;

    public GUISingleLabel nameLabel;
    public GUISingleSpriteGroup star;

    /// <summary>What the hero is like, in a word each.</summary>
    public GUISingleSpriteGroup trait;
    public GUISingleLabel lvLabel;
    public GUISingleLabel heroInfo;
    public GUISingleSprite heroType;
    public GUISingleSprite position;
    public GUISingleSpriteGroup itemSkill;

    /// <summary>
    /// The player's own record of the hero, or a stand-alone HeroData made from the id when the
    /// player doesn't have them.
    /// </summary>
    public HeroData? hd;

    /// <summary>The outfit in the middle.</summary>
    public SkinData? outSelectSkinNode;

    /// <summary>The outfits and their cards, side by side.</summary>
    public List<SkinData> skinNodeList = [];
    /// <summary>
    /// Runs parallel to skinNodeList: the card at an index shows the outfit at the same index, so
    /// both lists must be filled and cleared together.
    /// </summary>
    public List<SceneObject> skinObjList = [];

    /// <summary>Whose cards these are.</summary>
    public long heroID;
    public List<HeroSkillData> list = [];

    /// <summary>A skill of a hero was read whom the player doesn't have.</summary>
    public bool IsShowSkill;

    /// <summary>The next skill that is read brings the hero's attributes up to date first.</summary>
    public bool once = true;
    /// <summary>
    /// Index into both lists of the outfit that was worn when the cards were made or last
    /// refreshed. Dragging doesn't change it, so opening the page again for the same hero returns
    /// to this card and not to the one last looked at.
    /// </summary>
    public int currentSelectSkinIndex;

    /// <summary>From card to card.</summary>
    public float itemoff = 141;

    private SceneObject objGrid, onlyOne;
    private CentreOnChild? centerOnChild;

    private static playerData Player => playerData.GetInstance();

    protected override uint[] HearsOf =>
        [MessageID.common_change_hero_skin_ret, MessageID.common_buy_and_use_hero_skin_ret, MessageID.single_hero_base_attr_ret];

    public override UIPanelID GetUIKey() => UIPanelID.HeroSkin;

    public override void ReceiveData(uint messageID)
    {
        // The attributes that ShowSkillDes asks for change nothing on this page, so their arrival
        // must not play the equip sound or move the strip.
        if (messageID == MessageID.single_hero_base_attr_ret)
            return;
        RefreshSkinItem();
        // Another outfit is on, so the next touch of a skill icon asks for the hero's attributes
        // again.
        once = true;
        AudioController.Instance.PlayUISound("equip", false, true);
        HeroPosEmbattle.instance.Alive()?.ShowUpLevelEfect();
    }

    public void RefreshUI()
    {
        if (Global.selectHero is not { node: { } row } selected)
            return;
        // A hero the player lacks has no record, so one is made with the stars the hero starts
        // with.
        hd = Player.GetHeroDataByID(selected.id) ?? new HeroData(selected.id) { star = row.initStar };
        ShowName();
        RefreshSkill();
        PositionAndTrait();
    }

    public void ShowName()
    {
        if (hd?.node is not { } row)
            return;
        nameLabel.text = GoodsDataOperation.Instance.GetHeroNameColorByGrade(hd.grade) + row.name() + "[-]";
        star.IsShow("xing-hui", "xing", hd.star);
        lvLabel.text = TI18N.GetLang(100266).TrimEnd() + " " + hd.lvl;
        heroType.spriteName = HeroAttributeData.Instance.GetHeroType(row.rarity);
    }

    public void RefreshSkill()
    {
        if (Global.selectHero is not { } selected)
            return;
        // The skills are worked out on a fresh HeroData that carries only id and level, so neither
        // hd nor the selected hero is touched.
        list = HeroAttributeData.Instance.GetSkillIconName(new HeroData(selected.id) { lvl = selected.lvl });
        foreach (var (icon, skill) in itemSkill.GetSpriteList().Zip(list))
        {
            icon.uiAtlas = ResourceManager.Instance.GetUIAtlas(skill.iconAtlas);
            icon.spriteName = skill.iconName ?? "";
        }
    }

    public void PositionAndTrait()
    {
        if (Global.selectHero?.node is not { } row)
            return;
        heroInfo.text = FerrowUtil.GetLanguageConfigValue(row.info);
        if (row.describe?.value is { } positions)
            position.text = HeroAttributeData.Instance.GetHeroPosition([.. positions]) ?? "";
        if (string.IsNullOrEmpty(row.characteristic))
            return;
        // GetTrait gives one text with the words parted by a full-width comma; an ordinary comma
        // would not split it. With two words and three sprites, the first two sprites are shown
        // and the third is hidden.
        var traits = HeroAttributeData.Instance.GetTrait(row.characteristic).Split('，');
        foreach (var (i, shown) in trait.GetSpriteList().Index())
        {
            shown.Object.Active = i < traits.Length;
            if (i < traits.Length)
                shown.text = traits[i];
        }
    }

    /// <summary>Makes the cards of a hero, unless they are there, and brings the worn one to the middle.</summary>
    public void InitSkinData(HeroData heroNode)
    {
        if (heroNode.node is not { skinId.value: { Count: > 0 } skins } row)
            return;
        // The cards are kept while the hero stays the same, and only the centring below runs
        // again. heroID therefore has to change together with the lists.
        if (row.ID != heroID)
        {
            heroID = row.ID;
            ClearSkinItem();
            currentSelectSkinIndex = 0;
            var worn = WornBy(heroNode);
            foreach (var id in skins)
            {
                // An id without a row in the tables gets no card.
                if (DatasManager.Instance.GetData<SkinData>(id) is not { } skin)
                    continue;
                // The index is taken before the outfit is added and counts only outfits that were
                // found. With ids 11, 12 and 13, where 11 has no row and 12 is worn, the index is
                // 0 and not 1.
                if (id == worn)
                    currentSelectSkinIndex = skinNodeList.Count;
                skinNodeList.Add(skin);
            }

            CreateSkinItem();
            SetSkinItemData();
            onlyOne.Active = skinNodeList.Count == 1;
        }

        Centre(currentSelectSkinIndex, tell: false);
    }

    /// <summary>
    /// Empties both lists and switches the centring off, so that it doesn't work on a strip without
    /// cards; Centre switches it on again once there are new ones. heroID stays, so a caller has to
    /// set it.
    /// </summary>
    public void ClearSkinItem()
    {
        for (var i = skinObjList.Count - 1; i >= 0; i--)
            skinObjList[i].Destroy();
        skinObjList.Clear();
        skinNodeList.Clear();
        if (centerOnChild != null)
            centerOnChild.Enabled = false;
    }

    public void CreateSkinItem()
    {
        // Without the template there are no cards; SetSkinItemData then has nothing to pair and
        // Centre returns early.
        if (ResourceManager.Instance.LoadPrefab(GameLibrary.PATH_UIPrefab + CardTemplate) is not { } template)
            return;
        for (var i = 0; i < skinNodeList.Count; i++)
        {
            var card = template.Copy();
            card.SetParent(objGrid, Keep.Nothing);
            // The first card stands one step left of the grid's origin: with a step of 141 the
            // cards lie at -141, 0, 141 and so on.
            card.LocalPosition = new(itemoff * i - itemoff, 0, 0);
            card.Name = "skinItem" + i;
            skinObjList.Add(card);
        }
    }

    /// <summary>
    /// Pairs cards and outfits by position. It runs after the cards are made and again after each
    /// server answer, since InitData also works out the buttons, price and bonus anew.
    /// </summary>
    public void SetSkinItemData()
    {
        foreach (var (card, skin) in skinObjList.Zip(skinNodeList))
        {
            var item = card.GetComponent<HeroSkinItem>()!;
            item.InitData(skin);
            item.shinAnima = ChangeSkinAnima;
        }
    }

    public void RefreshSkinItem()
    {
        if (Global.selectHero?.node is { } row)
            RefreshSkinData(row);
    }

    /// <summary>The hero wears something else: it comes to the middle.</summary>
    public void RefreshSkinData(HeroPbData heroNode)
    {
        // Moves the strip only if the worn outfit isn't the one in the middle already. After
        // ShowHandler the middle one is null, so any worn outfit counts as different.
        if (Player.GetHeroDataByID(heroNode.ID)?.heroSkin is { } worn && outSelectSkinNode?.ID != worn.ID)
        {
            outSelectSkinNode = worn;
            // FindIndex gives -1 for an outfit without a card; the first card is taken then.
            currentSelectSkinIndex = Math.Max(0, skinNodeList.FindIndex(skin => skin.ID == worn.ID));
            Centre(currentSelectSkinIndex, tell: true);
        }

        // Needed even when the strip stays where it is, because buying or wearing changes the
        // buttons on the other cards too.
        SetSkinItemData();
    }

    /// <summary>A card has come to the middle.</summary>
    public void SkinClickOrDrag(SceneObject card)
    {
        // IndexOf gives -1 for an object that isn't one of the cards, and the pattern fails;
        // otherwise the index also picks the outfit.
        if (skinObjList.IndexOf(card) is not (>= 0 and var index))
            return;
        outSelectSkinNode = skinNodeList[index];
        TempRefreshModel();
    }

    /// <summary>Puts the hero on the showcase as the outfit in the middle has them.</summary>
    public void TempRefreshModel()
    {
        if (HeroPosEmbattle.instance.Alive() is not { } stage || outSelectSkinNode is not { } skin)
            return;
        // The old model goes before the new one is asked for, as the new one is made
        // asynchronously.
        stage.DestryModel();
        stage.CreatModelFromModelNodeByIDAsync(skin.iconName + "_show", skin.model, PosType.TitlePos, ModelDataType.HeroDetails,
            UI_HeroDetaill.instance.Alive()?.dragSprite, null);
        // An outfit without backdrops of its own leaves the present texture as it is.
        if (skin.heroBg?.value is { Count: > 0 } places)
            stage.ChangeTexture(SetBg([.. places]));
    }

    /// <summary>
    /// Takes one of the names at an index from Looks.Range, or the default when the array is null
    /// or empty.
    /// </summary>
    public string SetBg(string[]? nameArr) =>
        nameArr is { Length: > 0 } ? nameArr[Looks.Range(0, nameArr.Length)] : DefaultBackdrop;

    /// <summary>Tells about a skill as long as its icon is held; the hero shows it meanwhile.</summary>
    public void ShowSkillDes(SceneObject icon, bool pressed)
    {
        // Done at the first touch after the page opens or an outfit changes. Attributes are asked
        // for only if the player has the hero; for others IsShowSkill is set instead.
        if (once)
        {
            var own = Player.GetHeroDataByID(heroID);
            hd = own ?? new HeroData(heroID);
            IsShowSkill = own == null;
            if (own != null)
                ClientSendDataMgr.GetSingle().GetHeroSend().SendBaseAttributes(heroID);
            once = false;
        }

        if (!pressed)
        {
            Control.HideGUI(UIPanelID.SkillDescribePanel);
            return;
        }

        // The icon's place in the group is the skill's index from 0, while the animations count
        // from 1: the first icon plays Skill1.
        var index = Array.FindIndex(itemSkill.GetSpriteList(), skill => skill.Object == icon);
        Control.ShowGUI(UIPanelID.SkillDescribePanel, [heroID, index, true]);
        HeroPosEmbattle.instance.Alive()?.Act("Skill" + (index + 1));
    }

    /// <summary>
    /// Each card calls this through shinAnima when it is tapped. Without cards the centring is off
    /// and the call does nothing.
    /// </summary>
    public void ChangeSkinAnima(SceneObject card)
    {
        if (centerOnChild != null && centerOnChild.Enabled)
            centerOnChild.CentreOn(card);
    }

    protected override void Init()
    {
        instance = this;
        objGrid = Object.Find("SkinScrollView/Grid")!;
        onlyOne = Object.Find("OnlyOne")!;
        centerOnChild = objGrid.GetComponent<CentreOnChild>();
        if (centerOnChild != null)
            centerOnChild.Centred = SkinClickOrDrag;
        foreach (var icon in itemSkill.GetSpriteList())
            icon.onPress += ShowSkillDes;
    }

    protected override void ShowHandler()
    {
        if (Global.selectHero is { node: not null } selected)
        {
            outSelectSkinNode = null;
            InitSkinData(selected);
        }

        (IsShowSkill, once) = (false, true);
        RefreshUI();
    }

    /// <summary>
    /// The player's own record comes first; the skinId of the given hero serves when there is no
    /// record or it has no outfit.
    /// </summary>
    private static long WornBy(HeroData hero) => Player.GetHeroDataByID(hero.id)?.heroSkin?.ID ?? hero.skinId;

    private void Centre(int index, bool tell)
    {
        // An empty strip ends here, since index 0 is already past its end.
        if (centerOnChild == null || index >= skinObjList.Count)
            return;
        centerOnChild.Enabled = true;
        centerOnChild.CentreOn(skinObjList[index], tell);
    }
}
