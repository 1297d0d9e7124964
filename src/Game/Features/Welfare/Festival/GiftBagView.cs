/*
 * Shows one day's bargain with its old and new price, and buys it. Show fills the labels and
 * replaces the button's action, so a press uses the row and day shown last. The number bought
 * lives in CarnivalManager.DicountBagStatus, which the purchase reply updates and
 * RefreshButtonState compares with the row's limit.
 */
using System.Numerics;
using Harbour.Engine;
using PB_Datas;

namespace Harbour.Game;

/// <summary>The bargain of a day: one thing, for fewer diamonds than usual.</summary>
public sealed class GiftBagView : Component
{
    private const float Size = 1.5f, Raised = 27;
    private const int Buy = 110247, Bought = 101676;

    public Label titleLabel, originalPriceLabel, priceLabel;
    public GUISingleButton buyButton;

    private SceneObject? IconGo;

    public void Show(int day, SceneObject iconPrefab)
    {
        if (DatasManager.Instance.GetData<CarnivalTarget>(day) is not { } row)
            return;
        titleLabel.Text = TI18N.GetLang(row.name);
        (originalPriceLabel.Text, priceLabel.Text) = (FerrowUtil.Amount(row.costbefore), FerrowUtil.Amount(row.costnow));
        RefreshButtonState(row);
        var thing = Loots.Things(row.gift).FirstOrDefault();
        // The icon is copied once and then reused for whichever day is shown next.
        if (IconGo == null)
        {
            IconGo = iconPrefab.Copy(Object);
            (IconGo.LocalPosition, IconGo.LocalScale) = (new Vector3(0, Raised, 0), new Vector3(Size));
        }

        // A bargain without a thing hides the icon, which may still be visible from another day.
        IconGo.Active = thing != null;
        IconGo.GetComponent<IconPrefabView>()!.Show(thing, false, SovereignWelfareTipPosType.None);
        buyButton.onClick = () =>
        {
            // Too few diamonds leads to the ways of getting more and sends no request; exactly the
            // price is enough.
            if (GoodsDataOperation.Instance.GetMoneyCount(MoneyType.Diamond) < row.costnow)
            {
                MoneyWays.Offer(MoneyType.Diamond);
                return;
            }

            // Blocks a second purchase while the answer is awaited. Refresh sets the button again
            // after success or refusal.
            buyButton.SetState(ButtonState.Disabled);
            RewardClaim.Ask(MessageID.carnival_buy_discount_reward_req, new JsonMap { ["day"] = day }, reply =>
            {
                CarnivalManager.DicountBagStatus = AscertainUtil.TryGetInt(reply, "discountNum", 0);
                AudioController.Instance.PlayUISound("coins", false, true);
                if (thing != null)
                    RewardClaim.Show([thing]);
                Refresh();
            }, Refresh);

            void Refresh()
            {
                if (this != null)
                    RefreshButtonState(row);
            }
        };
    }

    private void RefreshButtonState(CarnivalTarget row)
    {
        // With a limit of 1, a count of 0 leaves the button open and 1 closes it as bought.
        var isBought = CarnivalManager.DicountBagStatus >= row.limit;
        buyButton.text = TI18N.GetLang(isBought ? Bought : Buy);
        buyButton.SetState(isBought ? ButtonState.Disabled : ButtonState.Normal);
    }
}
