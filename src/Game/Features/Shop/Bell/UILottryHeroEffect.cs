/*
 * Presents one hero, a hero's soul stones or a skin on the stage and waits for a tap. SetUI reads
 * what to present, then ShowHandler fills the widgets, puts the model on the stage and starts the
 * timers. OnTap closes the panel, but only once LetGoOn has set isShow; an earlier tap is kept in
 * isHurried and carried out then. If the hero came from a call, the tap also lets UIResultLottery
 * go on with its chain.
 */
using Harbour.Engine;
using PB_Datas;

namespace Harbour.Game;

/// <summary>
/// The moment in which the player meets a hero, or sees them in a new outfit. A tap after the first second goes on.
/// </summary>
public sealed class UILottryHeroEffect : GUIBase
{
    private const float LeastSeconds = 1;

    /// <summary>Heroes on the List by then: the player's own, and the one who comes.</summary>
    private const int FirstMeeting = 2;

    /// <summary>
    /// Who comes on the way stays until a tap. Whoever doesn't tap has looked their fill by then, and the story goes on.
    /// </summary>
    private const float GreetingSeconds = 4;

    public static UILottryHeroEffect? instance;

    /// <summary>The whole screen.</summary>
    public GUISingleSprite spriteBtn;
    public GUISingleSpriteGroup star;
    public GUISingleLabel nameLabel, trade, about, best, des;
    public GUISingleSprite heroType, nameBg;

    /// <summary>What the letters mean. It is said with the first hero whom the player meets.</summary>
    public Label ranks;

    /// <summary>All that one reads of who comes on the way: the next fight shows what they can do.</summary>
    public Label words;

    /// <summary>The panel may be tapped away.</summary>
    public bool isShow;

    private bool isHurried;

    private long mID, mSkinID;
    private ShowHeroEffectType mType;
    private HeroOrSoul mTp;

    private static HeroPosEmbattle? Stage => HeroPosEmbattle.instance.Alive();

    public override UIPanelID GetUIKey() => UIPanelID.UILottryHeroEffect;

    /// <summary>
    /// The values come by place: hero id, kind of effect, what is shown, skin id. A missing kind
    /// keeps the field's former value, which OnRelease has set to None; a missing id becomes 0.
    /// </summary>
    protected override void SetUI(object?[]? uiParams)
    {
        base.SetUI(uiParams);
        mID = NumberAt(uiParams, 0);
        mType = uiParams?.ElementAtOrDefault(1) is ShowHeroEffectType type ? type : mType;
        mTp = uiParams?.ElementAtOrDefault(2) is HeroOrSoul what ? what : mTp;
        mSkinID = NumberAt(uiParams, 3);
    }

    protected override void Init()
    {
        instance = this;
        IsFullScreenUI = true;
        spriteBtn.onClick = OnTap;
    }

    protected override void ShowHandler()
    {
        if (mTp == HeroOrSoul.None)
            return;
        var hero = DatasManager.Instance.GetData<HeroPbData>(mID);
        var skin = mTp == HeroOrSoul.Skin ? DatasManager.Instance.GetData<SkinData>(mSkinID)
            : GameLibrary.GetDefaultHeroSkin(hero);
        // A skin, or an id without a hero, leaves these widgets hidden, so texts of an earlier
        // hero don't show.
        foreach (var part in (GUIComponentBase[])[nameLabel, trade, about, best, star, heroType, nameBg])
            part.Object.Active = mTp != HeroOrSoul.Skin && hero != null;
        // This can only hide: what the loop switched off stays off.
        heroType.Object.Active &= !UI_Setting.IsQuiet;
        ranks.Object.Active = playerData.GetInstance().herodataList.Count <= FirstMeeting;
        if (hero != null)
        {
            nameLabel.text = hero.name();
            trade.text = HeroAttributeData.TraitsOf(hero.characteristic);
            about.text = FerrowUtil.GetLanguageConfigValue(hero.info);
            best.text = UICreateRole.SkillsOf(hero).LastOrDefault() is { } skill
                ? $"[F0C878]{skill.name}{FerrowUtil.Colon}[-]{skill.des}" : "";
            star.IsShow(hero.initStar);
            heroType.spriteName = HeroAttributeData.Instance.GetHeroType(hero.rarity);
        }

        // Borrows the text just put into about, so it must come after the block above. If there is
        // any, about and best give way to it.
        words.Text = hero != null && mTp == HeroOrSoul.Hero && StoryWay.IsOn ? about.text : "";
        if (words.Text.Length > 0)
            about.Object.Active = best.Object.Active = false;
        des.text = Describe(hero, skin);
        if (skin != null)
            ShowOnStage(skin);
        AudioController.Instance.PlayUISound("hero-joins", false, true);
        if (skin != null)
            AudioController.Instance.PlayMusic(0, 3, GameLibrary.Resource_Sound + skin.path + "/dlg1", null, true);
        isHurried = false;
        // The gate opens after 1 second and the story taps by itself after 4, so that tap finds
        // isShow set.
        CallLaterInRealTime(LetGoOn, LeastSeconds);
        if (StoryWay.IsOn)
            CallLaterInRealTime(GoOn, GreetingSeconds);
        // Divided by 100, as UILottery does, 10603 is guide 106 with 3 left over, the number
        // handed on here. OnTap does the same with 4.
        if (SublineTaskManager.Instance.currTaskId is 10603 or 10203)
            SublineTaskManager.Instance.GoOn(3);
    }

    protected override void OnRelease()
    {
        base.OnRelease();
        (mType, mTp, mID) = (ShowHeroEffectType.None, HeroOrSoul.None, 0);
        Stage.Alive()?.DestryModel();
    }

    /// <summary>
    /// Goes through text, so an int and a long are read alike. Null, a missing place and a bool
    /// give 0: UILotteryItem passes a bool in fourth place, which leaves mSkinID at 0.
    /// </summary>
    private static long NumberAt(object?[]? uiParams, int place) =>
        uiParams?.ElementAtOrDefault(place) is { } value and not bool ? FerrowUtil.StringToLong($"{value}") : 0;

    private static void ShowOnStage(SkinData skin)
    {
        if (HeroPosEmbattle.Make().Alive() is not { } stage)
            return;
        stage.ShowLottryAnimaEffect(PosType.heroEffect, -1);
        stage.CreatModelFromModelNodeByIDAsync(skin.iconName + "_show", skin.model, PosType.heroEffect, ModelDataType.Skin,
            null, null);
        // Without a list, or with an empty one, the texture isn't changed here.
        if (skin.heroBg?.value is { Count: > 0 } places)
            stage.ChangeTexture(places[Looks.Range(0, places.Count)]);
    }

    /// <summary>
    /// The order matters: a skin needs no hero, so it is settled before the null check. What is
    /// left at the end is a soul, whose stones are counted by the hero's rarity, or 0 without a
    /// row.
    /// </summary>
    private string Describe(HeroPbData? hero, SkinData? skin)
    {
        if (mTp == HeroOrSoul.Skin)
            return skin == null ? "" : TI18N.GetLang(101207) + TI18N.GetLang(skin.name) + TI18N.GetLang(101208);
        if (hero == null)
            return "";
        if (mTp == HeroOrSoul.Hero && mType != ShowHeroEffectType.Lottry)
            return string.Format(TI18N.GetLang(HeroCall.IsWhy(mID) ? "HeroHeard" : LineUps.WaitsUntil(mID, hero.name()).Length > 0 ? "HeroWaits" : "HeroJoins"), hero.name());
        if (mTp == HeroOrSoul.Hero)
            return TI18N.GetLang(101199) + hero.name() + TI18N.GetLang(101200);
        var count = Tables.Row<UpgradeRarityConsumeNode>(hero.rarity)?.convert_stone_num ?? 0;
        return TI18N.GetLang(101201) + count + TI18N.GetLang(101202) + new ItemData(hero.soulGem).Node.name;
    }

    /// <summary>A tap that came too soon counts now.</summary>
    private void LetGoOn()
    {
        // Must be set before GoOn, or OnTap would only note the tap again.
        isShow = true;
        if (isHurried)
            GoOn();
    }

    private void GoOn()
    {
        // A timer that comes due after the panel was hidden does nothing.
        if (Object.ActiveInTree)
            OnTap();
    }

    private void OnTap()
    {
        // Stands before the gate, so a tap that comes too soon moves the guide on as well.
        if (SublineTaskManager.Instance.currTaskId is 10604 or 10204)
            SublineTaskManager.Instance.GoOn(4);
        if (!isShow)
        {
            isHurried = true;
            return;
        }

        Stage.Alive()?.LottryHeroEffectHandle();
        if (mType == ShowHeroEffectType.Lottry)
            UIResultLottery.instance.Alive()?.GoOnAfterGreeting();
        if (!HaveOtherFullScreenUI())
            ShowOrHideModel.ShowEvent?.Invoke(true);
        Control.HideGUI(GetUIKey());
    }
}
