/*
 * Runs the panel of the first purchase and fills its grid of gifts. The constructor copies the
 * prefab under the given root and wires the buttons; Show has to follow, as it picks the visible
 * buttons by fRecharge and draws the gifts. Gift reads them from the bonus table in sorted order,
 * and FirstChargeRewardItem.Fill makes a cell for each. CloseUI destroys the scene object, after
 * which a new instance is needed.
 */
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>What comes along with the first purchase: the way to the bank before it, the gift after it.</summary>
public sealed class UIFirstChargePanel
{
    private const int FirstGift = 1;

    private readonly SceneObject panel;

    public UIFirstChargePanel(SceneObject root)
    {
        panel = ResourceManager.Instance.LoadPrefab("Prefab/UIPanel/" + nameof(UIFirstChargePanel))!.Copy(root);
        GUIManager.Instance.Set2Top(panel);
        GUIManager.Instance.CheckTransCover(panel.GetComponent<Panel>());
        Button("BackBtn").onClick = () =>
        {
            BuriedPointMgr.BuriedPointCall(ModuleType.MainInterface, ModuleInstructType.FirstChargeBtn_Close, false);
            var shrink = panel.Find<Tween>("Charge");
            // The panel is destroyed only when the tween has run backwards, so the closing
            // movement can be seen.
            shrink.Finished = CloseUI;
            shrink.PlayReverse();
        };
        // Only sends the claim. The panel stays until UIFirstChargeMgr gets a successful reply and
        // closes it.
        Button("ChargeBG/ReceiveBtn").onClick = static () =>
            ClientSendDataMgr.GetSingle().GetRechargeSend().SendReceiveFirstChargeReward();
        Button("ChargeBG/GoChargeBtn").onClick = () =>
        {
            BuriedPointMgr.BuriedPointCall(ModuleType.MainInterface, ModuleInstructType.FirstChargeBtn_GotoCharge, false);
            CloseUI();
            ClientSendDataMgr.GetSingle().GetSovereignWelfareSend().SendGetState(GetStateTypte.SovereignWelfareState);
        };
    }

    /// <summary>
    /// The field is never set to null; this relies on a destroyed scene object comparing equal to
    /// null.
    /// </summary>
    public bool IsOpen => panel != null;

    /// <summary>Heroes come first, then their tokens.</summary>
    public static List<ItemData> Gift => [.. RewardClaim.Things(Tables.Row<RechargeBonusNode>(FirstGift)?.rewardItem)
        .OrderBy(static thing => (ItemType)thing.Node.types switch { ItemType.HeroCard => 0, ItemType.SoulStone => 1, _ => 2 })];

    public void Show()
    {
        var state = playerData.GetInstance().selfData.fRecharge;
        // State 1 shows the claim button with its red point, 0 the way to the bank, and 2 the mark
        // for a gift already taken. With another value none of them shows.
        panel.Find("Charge/ChargeBG/ReceiveBtn")!.Active = panel.Find("Charge/ChargeBG/ReceiveBtn/RedPoint")!.Active = state == 1;
        panel.Find("Charge/ChargeBG/GoChargeBtn")!.Active = state == 0;
        panel.Find("Charge/ChargeBG/HasReceiveSP")!.Active = state == 2;
        FirstChargeRewardItem.Fill(panel.Find<Grid>("Charge/ChargeBG/RewardScroll/RewardGrid"), Gift);
    }

    public void CloseUI()
    {
        if (panel != null)
            panel.Destroy();
    }

    /// <summary>
    /// Puts Charge/ before the path, so callers name buttons from there on.
    /// </summary>
    private GUISingleButton Button(string path) => panel.Find<GUISingleButton>("Charge/" + path);
}

/// <summary>A thing among the gifts of the bank. Heroes stand in a golden frame.</summary>
public sealed class FirstChargeRewardItem : Component
{
    public Sprite rewardIcon, gradeSp, describeSP;
    public Label rewardCount;
    public SceneObject chargeFrame;

    /// <summary>Shows things in a grid, in place of those that are there.</summary>
    public static void Fill(Grid grid, List<ItemData> things)
    {
        // Walks over a copy of the children, so that destroying them cannot disturb the loop.
        foreach (var old in grid.Object.Children.ToArray())
            old.Destroy();
        var pattern = ResourceManager.Instance.LoadPrefab("Prefab/UIPanel/" + nameof(FirstChargeRewardItem))!;
        foreach (var (at, thing) in things.Index())
        {
            var cell = pattern.Copy(grid.Object);
            (cell.Name, cell.Active) = ($"{at}", true);
            cell.GetComponent<FirstChargeRewardItem>()!.RefreshItem(thing);
            // Each cell's click holds its own thing, as the loop variable is new in each round.
            cell.GetComponent<GUISingleButton>()!.onClick = () => ItemLook.Tip(thing);
        }

        grid.LayOut();
    }

    public void RefreshItem(ItemData item)
    {
        IconPrefabView.Draw(item.Node, rewardIcon, gradeSp);
        // Must come after Draw, which is given gradeSp: the cell's own sprite takes over the name
        // found there.
        Object.GetComponent<Sprite>()!.SpriteName = gradeSp.SpriteName;
        rewardCount.Text = FerrowUtil.Amount(item.Count);
        ItemData.ShowCorner(describeSP, DataHelp.CheckCorner(item.Node.types));
        chargeFrame.Active = item.Node.types == (int)ItemType.HeroCard;
    }
}
