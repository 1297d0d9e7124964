/*
 * Fills one card of the outfit strip and keeps it moving. InitData finds the parts on its first
 * call, stores the outfit and lets ShowState choose buttons, price and bonus from what the player
 * owns. OnOneSecondFunc then swaps price and bonus through Follow when both exist, and
 * OnBaseUpdate sizes the card by its distance from the middle. Taps go out through shinAnima,
 * which HeroSkin sets, and wearing is asked of the server.
 */
using System.Globalization;
using System.Numerics;
using Harbour.Engine;
using PB_Datas;

namespace Harbour.Game;

/// <summary>
/// The card of an outfit: what it looks like, what it costs and gives, and whether it is worn. When it has both a price and a
/// bonus, they take turns.
/// </summary>
public sealed class HeroSkinItem : TimeBase
{
    /// <summary>A card so far from the middle is half as large.</summary>
    private const float HalfSizeAt = 370;

    /// <summary>
    /// The count must go past this number, so the swap starts at the third call of OnOneSecondFunc.
    /// </summary>
    private const int TurnSeconds = 2;

    /// <summary>Places of the name: over a line about price or bonus, and alone.</summary>
    public Vector3 havePriceV = new(0, -67, 0);
    public Vector3 noPriceV = new(0, -94, 0);

    /// <summary>
    /// Set by each InitData, also to null; the wear button then does nothing.
    /// </summary>
    public SkinData? node;

    /// <summary>Price and bonus take turns; the bonus is on; for how many seconds.</summary>
    public bool isPlay;
    public bool animar;
    public int PlayTiemr;

    /// <summary>The bonus stays.</summary>
    public bool IsShowProperty;

    /// <summary>Brings the card to the middle.</summary>
    public ChangeShinAnima? shinAnima;

    private Sprite skinIcon;
    private GUISingleSprite grad, diamondSprite, attribute;
    private GUISingleLabel skinName;
    private GUISingleButton buyBtn, putOnBtn;
    private SceneObject kuang, currentPutOn, alreadyBuy, notGetHero;
    private FadeTween diamondSpriteTw, attributeTw;
    private Panel? strip;
    private bool isInita;

    public delegate void ChangeShinAnima(SceneObject go);

    /// <summary>
    /// May be called again at any time for the same card, and ShowState resets the turns each time.
    /// A null outfit is stored, but leaves the card looking as it did.
    /// </summary>
    public void InitData(SkinData? node)
    {
        if (!isInita)
            FindParts();
        this.node = node;
        if (node == null)
            return;
        skinIcon.Atlas = ResourceManager.Instance.GetUIAtlas(node.iconAtlas);
        skinIcon.SpriteName = node.originalPainting;
        grad.spriteName = node.grade;
        FerrowUtil.SetLocalizationAtlas(grad.Sprite, LanguageAtlasType.EnglishAtlas, "");
        skinName.text = TI18N.GetLang(node.name).Replace(".", "");
        ShowState(node);
    }

    /// <summary>
    /// Only sends the request. The card changes when HeroSkin hears the answer and calls InitData
    /// again.
    /// </summary>
    public void OnPutOnClick()
    {
        if (node != null && Global.selectHero is { } hero)
            ClientSendDataMgr.GetSingle().GetHeroSend().SendWearSkin(hero.id, node.ID);
    }

    public void OnBuySkinClick()
    {
        // Brings the card to the middle first, so the outfit on the showcase is the one being
        // bought.
        OnClick();
        CityWays.OpenBeside(UIPanelID.UIBuyHeroSkin, node);
    }

    public void OnClick() => shinAnima?.Invoke(Object);

    protected override void OnOneSecondFunc()
    {
        if (IsShowProperty && attribute.Sprite.Alpha != 1)
            attribute.Sprite.Alpha = 1;
        // While turns are off the count stands still. While they are on, it reads 1 and 2 and
        // returns, then reaches 3 and swaps.
        if (!isPlay || ++PlayTiemr <= TurnSeconds)
            return;
        PlayTiemr = 0;
        animar = !animar;
        // The price fades out when its tween plays forwards, and the bonus fades in the same way;
        // going back, both play in reverse and the bonus goes first.
        if (animar)
            Follow(diamondSpriteTw, isBack: false, attributeTw);
        else
            Follow(attributeTw, isBack: true, diamondSpriteTw);
    }

    protected override void OnBaseUpdate(float deltaTime)
    {
        // The panel above is looked up once and kept; as long as none is found, the size stays
        // untouched and the next update tries again.
        if (strip == null)
            strip = Object.GetComponentAbove<Panel>();
        if (strip == null)
            return;
        var away = MathF.Abs(strip.Object.ToLocal(Object.Position).X - strip.FinalRegion.X);
        // Full size in the middle, falling off smoothly: 141 away gives 370 / 511, about 0.72, and
        // 370 away gives 0.5.
        var size = HalfSizeAt / (away + HalfSizeAt);
        Object.LocalScale = new Vector3(size);
    }

    private static string BonusOf(SkinData skin)
    {
        if (Tables.Row<AttributeParticularsNode>(skin.type) is not { } row)
            return "";
        // A share is shown times a hundred, so 0.25 becomes +25%. Other bonuses lose their
        // decimals: 12.9 becomes +12.
        return row.attributeName + " +" + (row.isShowPercentage == 1
            ? (skin.property * 100).ToString(CultureInfo.InvariantCulture) + "%"
            : ((int)skin.property).ToString(CultureInfo.InvariantCulture));
    }

    private void FindParts()
    {
        isInita = true;
        skinIcon = GetComponent<Sprite>()!;
        grad = Object.Find<GUISingleSprite>("Grad");
        skinName = Object.Find<GUISingleLabel>("SkinName");
        diamondSprite = Object.Find<GUISingleSprite>("DiamondSprite");
        attribute = Object.Find<GUISingleSprite>("Attribute");
        buyBtn = Object.Find<GUISingleButton>("BuyBtn");
        putOnBtn = Object.Find<GUISingleButton>("PutOnBtn");
        // The tweens sit on the same objects as the price and bonus sprites found above.
        diamondSpriteTw = Object.Find<FadeTween>("DiamondSprite");
        attributeTw = Object.Find<FadeTween>("Attribute");
        (kuang, currentPutOn) = (Object.Find("Kuang")!, Object.Find("CurrentPutOn")!);
        (alreadyBuy, notGetHero) = (Object.Find("AlreadyBuy")!, Object.Find("NotGetHero")!);
        buyBtn.onClick = OnBuySkinClick;
        putOnBtn.onClick = OnPutOnClick;
    }

    private void ShowState(SkinData skin)
    {
        // Null when the player doesn't have the hero; then neither button shows, only the note
        // that the hero is missing.
        var hero = Global.selectHero is { } selected ? playerData.GetInstance().GetHeroDataByID(selected.id) : null;
        var isOwned = hero?.haveSkinIDList.ContainsKey(skin.ID) == true;
        var isWorn = isOwned && hero!.skinId == skin.ID;
        buyBtn.Object.Active = hero != null && !isOwned;
        putOnBtn.Object.Active = isOwned && !isWorn;
        currentPutOn.Active = isWorn;
        alreadyBuy.Active = false;
        notGetHero.Active = hero == null;

        // The amount is the second entry of the price list, or 0 if there is none. An owned outfit
        // counts as free, so its bonus stays on instead of taking turns.
        var price = isOwned ? 0 : skin.price?.value.ElementAtOrDefault(1) ?? 0;
        bool hasPrice = price > 0, hasBonus = skin.property > 0;
        isPlay = hasPrice && hasBonus;
        IsShowProperty = hasBonus && !hasPrice;
        (animar, PlayTiemr) = (false, 0);
        // Stops fades left from the outfit shown before; a remaining Finished callback would bring
        // in the other line over the new state.
        foreach (var tween in (FadeTween[])[diamondSpriteTw, attributeTw])
            (tween.Finished, tween.Enabled) = (null, false);
        if (hasBonus)
            attribute.text = BonusOf(skin);
        if (hasPrice)
            diamondSprite.text = FerrowUtil.Amount(price);
        diamondSprite.Object.Active = hasPrice;
        diamondSprite.Sprite.Alpha = 1;
        // With both lines the bonus starts inactive and see-through; Follow activates it when its
        // first turn comes.
        attribute.Object.Active = IsShowProperty;
        attribute.Sprite.Alpha = IsShowProperty ? 1 : 0;
        skinName.Object.LocalPosition = hasPrice || hasBonus ? havePriceV : noPriceV;
    }

    /// <summary>One line fades, then the other comes.</summary>
    private void Follow(FadeTween first, bool isBack, FadeTween second)
    {
        first.Finished = () =>
        {
            first.Finished = null;
            // Counts afresh from the end of the first fade, so the fade's own time doesn't shorten
            // the next turn.
            PlayTiemr = 0;
            second.Object.Active = true;
            second.Play(isBack);
        };
        first.Play(isBack);
    }
}
