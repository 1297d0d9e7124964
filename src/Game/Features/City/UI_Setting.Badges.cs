/*
 * Ties the menu's buttons to the red dot tree by registering one observer per button and key.
 * Nothing is registered while the red dot manager is missing or not set up, so that must be ready
 * before this runs.
 */
using Harbour.Engine;

namespace Harbour.Game;

// The badges on the menu's buttons.
public sealed partial class UI_Setting
{
    private void InitRedDotObserver()
    {
        if (GameRedDot.RedDotMgr is not { IsSetUp: true } badges)
            return;
        Show(taskBtn.Object, RedDotEnum.Red_Task_Root_NonLeaf);
        Show(bagBtn.Object, RedDotEnum.Red_Item_Root_NonLeaf);
        Show(equipBtn.Object, RedDotEnum.Red_Equip_Root_NonLeaf);
        Show(welfareBtn.Object, RedDotEnum.Red_Welfare_Root_NonLeaf);
        Show(shopBtn.Object, RedDotEnum.Red_BlackMarket_Root_Leaf);
        Show(altarBtn.Object, RedDotEnum.Red_Altar_Root_NonLeaf);
        Show(sovereignWelfareBtn.Object, RedDotEnum.Red_SuperWelfare_Root_NonLeaf);
        Show(vipBtn.Object, RedDotEnum.Red_Vip_Root_NonLeaf);
        Show(carnivalBtn.Object, RedDotEnum.Red_Carnival_Root_NonLeaf);
        // The achievement button belongs to the strip beside this menu, so it is reached through
        // the parent and left out if absent.
        if (Object.Parent is { } screen && screen.Find("UIRole/AchieIcon") is { } feats)
            Show(feats, RedDotEnum.Red_Achieve_Root_NonLeaf);

        void Show(SceneObject button, string key) => badges.AddObserver(key, new CommonRedDotObserver(button));
    }
}
