/*
 * Lets the player give to the guild, from the way into the page down to the request. GiveFor opens
 * the guild's door with Donate as its aim, and ShowDon turns that aim into ShowDonationPanel,
 * which clears the other parts away and asks what was given today. ShowDonateResultPanel then lays
 * out the gifts for the guild's level, one DonateItem for each. An item works out what is left
 * from the counts in SocietyManager, so those have to be stored before the list is filled. Its
 * button ends in SendDon, which checks the player's means and sends the kind of payment.
 */
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>What lies over the tabs of the guild's panel.</summary>
public enum SocieytActPanel { None = 0, Donation = 1 }

// What the player can give to the guild.
public sealed partial class UIHaveJoinSocietyPanel
{
    private SocieytActPanel isActLive;

    /// <summary>The page from which somebody came to give something; none for the guild's own.</summary>
    private UIPanelID givesFor = UIPanelID.none;

    /// <summary>Leads from a page to what the player can give, and back to it.</summary>
    public static void GiveFor(UIPanelID page)
    {
        CityWays.Open(SocietyManager.Single().Door, SocietyIndexType.Donate);
        // Done after opening, since the hall may not exist before. A player without a guild is led
        // to the list of guilds instead, and if there is no hall the page isn't remembered.
        if (Instance is { } hall)
            hall.givesFor = page;
    }

    public void ShowDonationPanel()
    {
        isActLive = SocieytActPanel.Donation;
        checkBoxs.HideMask(currentOperation);
        Show(infoParts, false);
        Show(memberParts, false);
        Show(otherParts, false);
        (activity.Active, log.Active) = (false, false);
        Object.Find("SocietyDonatePanel")!.Active = true;
        CSocietySend.Ask(MessageID.union_player_donation_info_req);
    }

    private void ShowDonateResultPanel()
    {
        // Takes the rows whose lv equals the guild's level, not those below it; a level without
        // rows gives an empty list.
        var gifts = Tables.Rows<DonateNode>()
            .Where(static gift => gift.lv == Guild.playerSocietyData.societyLevel).ToArray();
        var list = List("SocietyDonatePanel/ScrollView/MultList");
        list.InSize(gifts.Length, gifts.Length);
        list.Info(gifts);
    }

    private void ShowDon()
    {
        if (indexType == SocietyIndexType.Donate)
            ShowDonationPanel();
        else if (indexType == SocietyIndexType.Activities)
            Turn(Activities);
        // The aim is used up here, after both checks have read it; otherwise the next call would
        // lead to the same page again.
        indexType = SocietyIndexType.SocietyDetail;
        if (Control.GetUIObject(UIPanelID.UINotJoinSocietyPanel) is { Active: true })
            Control.HideGUI(UIPanelID.UINotJoinSocietyPanel);
    }
}

/// <summary>A way to give the guild something.</summary>
public sealed class DonateItem : GUISingleItemList
{
    private const int TooPoor = 102389, TitleLayout = 120030;

    /// <summary>
    /// Indexed by whichtype, so the order must match its numbers. Place 0 is empty because such a
    /// gift shows the icon of the item itself.
    /// </summary>
    private static readonly string[] CostIcons = ["", "jinbi", "zuanshi", "hongzuantubiao"];

    public GUISingleLabel title, redDiamondDonateCount;
    public GUISingleSprite icon;
    public GUISingleButton redDiamondDonateBtn;

    private DonateNode? gift;

    /// <summary>What is paid with: 1 gold, 2 diamonds, 3 red diamonds, 0 something else.</summary>
    private int whichtype;

    private static SocietyManager Guild => SocietyManager.Single();

    public override void Info(object? obj)
    {
        gift = obj as DonateNode;
        // Needs at least an item and a price; with less, the cell keeps what it showed before.
        if (gift?.donateitem is not [var cost, var price, ..])
            return;
        (title.text, icon.spriteName, whichtype) = (gift.name, gift.icon, GameLibrary.ReturnWhichIcon(cost));
        title.SetLabelConfig(TitleLayout);
        // The switch is worked out before the subtraction: with second at 5 and 2 given, 3 are
        // left and the label reads "3/5". Kind 0 subtracts second from itself, so 0 are left and
        // the button is disabled below.
        var left = gift.second - whichtype switch
        {
            1 => Guild.goldDonateCount,
            2 => Guild.diamondDonateCount,
            3 => Guild.ReddiamondDonateCount,
            _ => gift.second,
        };
        var costIcon = Object.Find<Sprite>("RedDiamondDonateBtn/costicon");
        if (whichtype == 0)
        {
            var thing = new ItemData(cost);
            (costIcon.Atlas, costIcon.SpriteName) = (thing.UiAtlas, thing.IconName);
        }
        else
        {
            costIcon.SpriteName = CostIcons[whichtype];
            redDiamondDonateCount.text = $"{left}/{gift.second}";
        }

        redDiamondDonateBtn.SetState(left <= 0 ? ButtonState.Disabled : ButtonState.Normal);
        Object.Find<Label>("RedDiamondDonateBtn/RedDiamondCount").Text = SocietyTexts.Count(price);
        ShowRewards(gift);
    }

    protected override void InitItem() => redDiamondDonateBtn.onClick = SendDon;

    private void ShowRewards(DonateNode gift)
    {
        var grid = Object.Find("Grid")!;
        var pattern = grid.Find("Pattern")!;
        // The pattern has to survive, as new cells are copied from it. ToArray takes the cells
        // down first, because destroying them changes the children that are being walked through.
        foreach (var old in grid.Children.Where(cell => cell != pattern).ToArray())
            old.DestroyNow();
        foreach (var reward in gift.rewarditem ?? [])
        {
            // Skips a reward without both id and count, and one whose id isn't in ItemStateList,
            // before an ItemData is made for it.
            if (reward is not [var id, var count, ..] || !GameLibrary.Instance().ItemStateList.ContainsKey(id))
                continue;
            var (thing, cell) = (new ItemData(id), pattern.Copy(grid));
            (cell.Name, cell.Active) = ($"{id}", true);
            var picture = cell.Find<GUISingleButton>("icon");
            (picture.AtlasName, picture.spriteName) = (thing.UiAtlas, thing.IconName);
            picture.onClick = () => ItemLook.Tip(thing);
            cell.Find<Label>("title").Text = $"x{count}";
        }

        // Comes last, when the old cells are gone and the new ones are in place.
        grid.GetComponent<Grid>()!.LayOut();
    }

    private void SendDon()
    {
        if (gift?.donateitem is not [_, var price, ..])
            return;
        var bag = playerData.GetInstance().baginfo;
        // Kind 0 has no purse here, so the price stands in for what is owned and the check passes.
        // For the others an equal amount is enough: 100 owned pays a price of 100.
        var own = whichtype switch { 1 => bag.gold, 2 => bag.diamond, 3 => bag.coupons, _ => price };
        if (own < price)
            Control.Tip(TooPoor);
        else
            CSocietySend.Ask(MessageID.union_player_donation_req, new JsonMap { ["arg2"] = whichtype });
    }
}
