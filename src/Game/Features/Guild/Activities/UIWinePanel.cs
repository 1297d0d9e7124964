/*
 * Shows the guild's drinks as a shelf of rows, a tip box for one drink, and an icon for the drink
 * that is working. Init builds the rows from SocietyDrinks.alcoholList, so that list has to be
 * filled before the panel opens. A click on a row goes through Choose to RefreshTipPanel, which
 * remembers the drink that Drink later sends to the server. ShowCurrent repaints the icon, both on
 * a repeating call and when the server's answer arrives in ReceiveData.
 */
using System.Globalization;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>The guild's drinks: what works now, what is on the shelf, and what each of them does.</summary>
public sealed class UIWinePanel : GUIBase
{
    private const int NothingYet = 102371, Lasts = 102373, Free = 102375, TooPoor = 102389, Hours = 101096, Minutes = 101097;
    private const string NoDrink = "jiu_kong";

    public GUISingleButton backBtn, nowIcon;

    private SceneObject tip;
    private WineNode? CurrentWineItem;

    private static SocietyDrinks Drinks => SocietyDrinks.Single();

    protected override uint[] HearsOf => [MessageID.union_alcohol_use_ret];

    public override UIPanelID GetUIKey() => UIPanelID.UIWinePanel;

    public override void ReceiveData(uint messageID)
    {
        ShowCurrent();
        AudioController.Instance.PlayUISound("item", false, true);
    }

    /// <summary>Tells what a drink does, how long, and what it costs.</summary>
    public void RefreshTipPanel(WineNode? wine, bool inEffect)
    {
        // The icon's click passes null when no drink is working; the player then gets a notice and
        // the tip box stays as it was.
        if (wine is null)
        {
            Control.Tip(NothingYet);
            return;
        }

        (tip.Active, CurrentWineItem) = (true, wine);
        Text("Name", wine.name ?? "");
        // A working drink shows the time it has left, one on the shelf the full time it would
        // last.
        Text("Time", TI18N.GetLang(Lasts) + Duration(inEffect ? Drinks.Left : wine.time));
        Text("Describe", wine.Discribe ?? "");
        tip.Find<GUISingleSprite>("Icon").spriteName = wine.icon ?? "";
        var drink = tip.Find<GUISingleButton>("DrinkBtn");
        drink.Object.Active = !inEffect;
        drink.text = Drinks.FirstFree ? TI18N.GetLang(Free) : FerrowUtil.Amount(Drinks.Price);
        drink.Object.Find("Gem")!.Active = !Drinks.FirstFree;
    }

    protected override void Init()
    {
        base.Init();
        Control.CreatPrefab(UIPanelID.UIMoney, Object,
            [MoneyType.SocietyCoin, MoneyType.Gold, MoneyType.Coupons, MoneyType.Diamond]);
        tip = Object.Find("Tip")!;
        backBtn.onClick = () => Control.HideGUI(GetUIKey());
        // Left is read at the click, not when the panel opens, so a drink that has run out since
        // then counts as none.
        nowIcon.onClick = () => RefreshTipPanel(Drinks.Left > 0 ? Drinks.winenode : null, true);
        Notices.Of(tip.Find("Mask")!).Click = _ => tip.Active = false;
        tip.Find<GUISingleButton>("DrinkBtn").onClick = Drink;
        // Repeating this lets the icon fall back to the empty glass once Left reaches zero,
        // without any message from the server.
        CallEvery(ShowCurrent, 0, 1);

        var (pattern, grid) = (Object.Find("Item")!, Object.Find<Grid>("List/Grid"));
        // OfType drops null rows, so the length tested below counts only drinks that can be shown.
        var shelf = Drinks.alcoholList.Select(static drink => Tables.Row<WineNode>(drink)).OfType<WineNode>().ToArray();
        (Object.Find("Message")!.Active, Object.Find("List")!.Active) = (shelf.Length == 0, shelf.Length > 0);
        foreach (var wine in shelf)
        {
            var row = pattern.Copy(grid.Object);
            (row.Name, row.Active) = ($"{wine.wineid}", true);
            row.GetComponent<UISocietyWineItem>()!.Show(wine, Choose);
        }

        grid.LayOut();
    }

    /// <summary>
    /// Rounds down to whole units: 59 gives "&lt;1" minutes, 3599 gives 59 minutes and 7199 gives 1
    /// hour.
    /// </summary>
    private static string Duration(long seconds) => seconds switch
    {
        < 60 => "<1" + TI18N.GetLang(Minutes),
        < 3600 => $"{seconds / 60}{TI18N.GetLang(Minutes)}",
        _ => $"{seconds / 3600}{TI18N.GetLang(Hours)}",
    };

    private void Text(string name, string text) => tip.Find<Label>(name).Text = text;

    private void Choose(UISocietyWineItem chosen)
    {
        foreach (var row in Object.GetComponentsBelow<UISocietyWineItem>())
            row.SetChosen(row == chosen);
        RefreshTipPanel(chosen.Wine, false);
    }

    private void ShowCurrent()
    {
        // While Left is above zero, winenode must be set, since its icon is read without a null
        // check.
        var isWorking = Drinks.Left > 0;
        var glass = nowIcon.Sprite;
        (glass.Atlas, glass.SpriteName) = isWorking
            ? (tip.Find<Sprite>("Icon").Atlas, Drinks.winenode!.icon ?? "")
            : (ResourceManager.Instance.GetUIAtlas("Social"), NoDrink);
        Object.Find("UI_gonghui_ef")!.Active = isWorking;
    }

    private void Drink()
    {
        if (CurrentWineItem is not { } wine)
            return;
        if (playerData.GetInstance().baginfo.diamond < Drinks.Price)
        {
            Control.Tip(TooPoor);
            return;
        }

        MessageController.Instance.Send(MessageID.union_alcohol_use_req, new JsonMap { ["alcohol_id"] = wine.wineid },
            C2SMessageType.ActiveWait);
        // The tip closes without waiting for the answer; the icon changes only when that answer
        // reaches ReceiveData.
        tip.Active = false;
    }
}

/// <summary>A drink on the shelf.</summary>
public sealed class UISocietyWineItem : Component
{
    public WineNode? Wine { get; private set; }

    public void Show(WineNode wine, Action<UISocietyWineItem> choose)
    {
        Wine = wine;
        var icon = Object.Find("wineIcon")!;
        icon.GetComponent<Sprite>()!.SpriteName = wine.icon ?? "";
        Object.Find<Label>("Label").Text = wine.name ?? "";
        Notices.Of(icon).Click = _ => choose(this);
        // Each row starts unmarked, whatever state the copied pattern was in.
        SetChosen(false);
    }

    public void SetChosen(bool isChosen) => Object.Find("wineIcon/SelectEff")!.Active = isChosen;
}
