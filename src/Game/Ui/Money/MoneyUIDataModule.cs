/*
 * Runs one place of the currency bar. SetMoneyUIEntrance comes first, as the moneyType it stores
 * decides the effect on the icon and where a click leads; the value setters then fill in icon and
 * text. Sprite, label and button may each be null, and the work on that part is then left out.
 */
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>One place of the currency bar: icon, amount, and a button that leads to where more of it is.</summary>
public sealed partial class MoneyUIDataModule(GUISingleSprite? sprite, GUISingleLabel? label, GUISingleButton? btn)
{
    private const string effPath = "Effect/Prefabs/UI/";
    private const int ClickMusic = 11000;
    private const int BuyGold = 11;
    private const int NoRecharge = 100027;

    private readonly GUISingleSprite? sprite = sprite;
    private readonly GUISingleLabel? label = label;
    private readonly GUISingleButton? btn = btn;
    /// <summary>
    /// Made by AddMoneyEff and kept while the currency stays the same, however often the amount is
    /// set.
    /// </summary>
    private SceneObject? effObject;

    public MoneyType moneyType { get; private set; }

    /// <summary>Currencies that can be had somewhere.</summary>
    public static bool GetBtnShowingByType(MoneyType type) => type is MoneyType.Gold or MoneyType.Diamond or MoneyType.Energy
        or MoneyType.Coupons or MoneyType.DiamondScroll or MoneyType.SoulBoxScroll or MoneyType.PetHighScroll
        or MoneyType.InscriptionHighScroll or MoneyType.ThroneBadge;

    /// <summary>When energy or vitality grows back, as long as it is shown.</summary>
    public static void ShowCountdown(ActionPointType type, bool isShown)
    {
        if (isShown)
            Control.ShowGUI(UIPanelID.UICountdownPanel, [type]);
        else
            Control.HideGUI(UIPanelID.UICountdownPanel);
    }

    /// <summary>Shows a currency here, or hides the whole place.</summary>
    public void SetMoneyUIEntrance(MoneyType type, bool isShowUI, bool isShowBtn)
    {
        // Has to come before moneyType is overwritten, or the change could no longer be seen and
        // the former currency's effect would stay.
        if (type != moneyType && effObject != null)
            effObject.Destroy();
        moneyType = type;
        // Gold in a visible place gets a button; ThroneCoin doesn't, as GetBtnShowingByType leaves
        // it out.
        var hasButton = isShowUI && GetBtnShowingByType(type);
        if (sprite != null)
        {
            sprite.Object.Active = isShowUI;
            // The parent is switched along with the icon, so whatever else hangs below it
            // disappears too.
            if (sprite.Object.Parent is { } place)
                place.Active = isShowUI;
        }

        if (label != null)
            label.Object.Active = isShowUI;
        if (btn == null)
            return;
        btn.Object.Active = hasButton;
        // Assigned, not added, so setting the place up repeatedly still gives one call per click.
        if (hasButton)
            btn.onClick = OnClickMoneyBtn;
    }

    public void SetMoneyDataEntrance(long moneyValue, string iconName)
    {
        // The effect is chosen by moneyType and not by the icon's name, so the type has to be set
        // before this.
        SetMoneySpriteName(iconName);
        SetMoneyLabelValue(moneyValue);
    }

    public void SetMoneySpriteName(string spriteName)
    {
        if (sprite == null)
            return;
        sprite.spriteName = spriteName;
        sprite.MakePixelPerfect();
        // This runs at each new amount; without the test another effect would pile up on the icon
        // every time.
        if (effObject == null)
            AddMoneyEff(sprite);
    }

    public void SetMoneyLabelValue(long moneyValue)
    {
        if (label != null)
            label.text = FerrowUtil.ToFomatMomey(moneyValue);
    }

    /// <summary>More than grows back by itself is coloured.</summary>
    public void SetEnergyValue(string iconName, int curValue, int maxValue)
    {
        SetMoneySpriteName(iconName);
        SetPoints("5eaeff", curValue, maxValue);
    }

    /// <summary>
    /// Leaves the icon alone, unlike SetEnergyValue.
    /// </summary>
    public void SetVitalityValue(int curValue, int maxValue) => SetPoints("00ffff", curValue, maxValue);

    /// <summary>Lets the icon of energy tell, while it is held, when more grows back.</summary>
    public void IsOnPressMoneyIcon(MoneyType type)
    {
        if (type != MoneyType.Energy || sprite == null)
            return;
        // The sprite needs a collider to be hit by a press at all.
        sprite.AddCollider();
        // The same handler gets true on pressing and false on letting go, which shows and hides
        // the countdown.
        sprite.onPress = OnPressEnergy;
    }

    public void OnPressEnergy(SceneObject go, bool pressed) => ShowCountdown(ActionPointType.Energy, pressed);

    public void OnVitalityPress(SceneObject go, bool pressed) => ShowCountdown(ActionPointType.Vitality, pressed);

    public void OnClickMoneyBtn()
    {
        switch (moneyType)
        {
            // If Enter returns false, UIGoldHand stays closed, but the click is still heard.
            case MoneyType.Gold when CityWays.Enter(BuyGold):
                CityWays.OpenBeside(UIPanelID.UIGoldHand);
                break;
            // The tip needs both conditions. With recharging off and the tip not wanted, the next
            // case runs SellDiamonds.
            case MoneyType.Diamond or MoneyType.Coupons when !DataDefine.isRecharge && DataDefine.isShowNoRechargeTip:
                Control.Tip(NoRecharge);
                break;
            case MoneyType.Diamond or MoneyType.Coupons:
                SellDiamonds();
                break;
            case MoneyType.Energy:
                CityWays.OpenBeside(UIPanelID.UIBuyEnergyVitality, ActionPointType.Energy);
                break;
            // Rests on the order of MoneyType: a value put between these two is sold as a ticket
            // as well, unless a case above takes it.
            case >= MoneyType.CoinScroll and <= MoneyType.ThroneBadge:
                SellTickets(moneyType);
                break;
        }

        AudioController.Instance.PlayMusic(ClickMusic, 0, null, null, true);
    }

    /// <summary>
    /// A partial method like this may go without a body; the compiler then drops the calls, and a
    /// click just plays its sound.
    /// </summary>
    static partial void SellDiamonds();

    static partial void SellTickets(MoneyType tickets);

    private void SetPoints(string colour, int points, int most)
    {
        // 130 of 120 with 5eaeff gives "[5eaeff]130[-]/120"; exactly 120 stays plain as "120/120".
        if (label != null)
            label.text = points > most ? $"[{colour}]{points}[-]/{most}" : $"{points}/{most}";
    }

    /// <summary>The main currencies sparkle, but not beside a hero on show.</summary>
    private void AddMoneyEff(GUISingleSprite icon)
    {
        var name = moneyType switch
        {
            MoneyType.Gold => "UI_jinbi",
            MoneyType.Diamond => "UI_zuanshi",
            MoneyType.Energy => "UI_tili",
            MoneyType.Coupons => "UI_dianquan",
            MoneyType.ThroneCoin => "yongyebi_1",
            _ => "",
        };
        // Exists is asked before loading, so a missing prefab just means no effect. After any of
        // these exits the next SetMoneySpriteName tries again, for instance once UIHeroDetail is
        // gone.
        if (name.Length == 0 || Control.GetUIObject(UIPanelID.UIHeroDetail) != null || !Resources.Exists(effPath + name)
            || ResourceManager.Instance.LoadPrefab(effPath + name) is not { } template)
            return;
        effObject = template.Copy();
        effObject.SetParent(icon.Object, Keep.Local);
        // Follows SetParent, because the place to be reset is the one relative to the icon.
        effObject.ResetPlace();
        // Gives the effect the icon's sprite as the target for its drawing order.
        if (effObject.GetComponent<RenderQueueModifier>() is { } order)
            order.m_target = icon.Sprite;
    }
}
