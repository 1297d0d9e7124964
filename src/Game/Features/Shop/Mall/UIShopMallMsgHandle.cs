/*
 * Carries the server's answers about listing, buying, asking for and giving mall goods into the
 * offer store, then tells the player. Each handler stops with false if the answer reports no
 * success. Buying and asking update the one offer named in the answer, and an outfit gained that
 * way is put on its hero at once.
 */
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Takes the server's messages about the mall.</summary>
public sealed class UIShopMallMsgHandle(CHandleMgr? mgr) : CHandleBase(mgr)
{
    private const int Bought = 101113, Given = 101115, Asked = 101117;

    private static UIShopMallDataAssemble Store => UIShopMallDataAssemble.Instance;

    public override void RegistAllHandle()
    {
        RegistHandle(MessageID.common_mall_goods_list_ret, ReceiveShoppingMallHandle);
        RegistHandle(MessageID.common_mall_goods_buy_ret, ReceiveBuyCommodityHandle);
        RegistHandle(MessageID.common_mall_goods_askfor_ret, ReceiveAskedHandle);
        RegistHandle(MessageID.common_mall_goods_give_ret, static packet => Succeeded(packet) && Say(Given));
    }

    private static bool ReceiveShoppingMallHandle(CReadPacket packet)
    {
        // Whoever has left by now asks again next time.
        if (!Succeeded(packet) || UIShoppingMallModel.instance == null)
            return false;
        // If goods is missing or no array, an empty list is passed on, and the department still
        // counts as answered.
        Store.UpdateShopMallCommodityDataByLabel(packet.GetInt("label"),
            (packet.data?.GetValueOrDefault("goods") as Array)?.OfType<JsonMap>() ?? []);
        return true;
    }

    private static bool ReceiveBuyCommodityHandle(CReadPacket packet)
    {
        if (!Succeeded(packet) || packet.data is not { } data)
            return false;
        // The store is updated for whatever was bought, but only an outfit is put on. If the offer
        // is unknown, Update gives null, and sound and message still follow.
        if (Store.Update(data) is { propType: (int)ItemType.Skin } outfit)
            Dress(outfit);
        AudioController.Instance.PlayUISound("gems", false, true);
        return Say(Bought);
    }

    /// <summary>A friend has been asked. Some have one to spare.</summary>
    private static bool ReceiveAskedHandle(CReadPacket packet)
    {
        if (!Succeeded(packet))
            return false;
        // Asking alone gives nothing: the hero is dressed only if the answer says that the player
        // now has the outfit.
        if (Store.Update(packet.data!) is { isHavedCommodity: 1 } outfit)
            Dress(outfit);
        return Say(Asked);
    }

    /// <summary>The hero wears it at once.</summary>
    private static void Dress(ShopMallCommodityData outfit)
    {
        if (playerData.GetInstance().GetHeroDataByID(outfit.modelId) is not { } hero)
            return;
        hero.haveSkinIDList.TryAdd(outfit.skinId, true);
        hero.skinId = outfit.skinId;
        // Any hero's data is changed above, but the figure in town and the portrait are redrawn
        // only for the main hero.
        if (hero.id != GameLibrary.mainPlayer)
            return;
        CharacterManager.instance.Alive()?.CreateTownPlayer();
        UIRole.Instance?.RefreshIconId((int)hero.id);
    }

    private static bool Say(int text)
    {
        Control.Tip(text);
        return true;
    }
}
