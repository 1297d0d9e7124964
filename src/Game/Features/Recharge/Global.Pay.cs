using System.Globalization;
using Harbour.Engine;

namespace Harbour.Game;

// Begins a purchase for real money.
public static partial class Global
{
    /// <summary>Number of the last purchase that was begun.</summary>
    public static string orderID = "";

    /// <summary>A new number: the player, the moment and some chance.</summary>
    public static string GenerateOrderNo() => string.Create(CultureInfo.InvariantCulture,
        $"Or{playerData.GetInstance().selfData.playerId}{Time.UtcNow:yyyyMMddHHmmss}{Chance.Range(0, 9999)}");

    /// <summary>Hands a purchase to the publisher, or first lets the player choose how to pay.</summary>
    public static void Pay(int productId, float rmb, int diamondCount, string productDes)
    {
        orderID = GenerateOrderNo();
        productDes = productDes.Replace("?", "", StringComparison.Ordinal);
        var info = Jsontext.WriteData(PayInfo(productId, rmb, diamondCount, productDes)).ToString();
        if (DataDefine.platformType == PLATFOEMTYPE.OFFICIAL)
        {
            Control.ShowGUI(UIPanelID.UIChargeSelectPanel,
                [orderID, (int)rmb, diamondCount, productDes, info]);
        }
        else if (SDKMgr.Instance == null)
        {
            Log.Error("There is no publisher to pay with");
        }
        else
        {
            SDKMgr.Instance.Pay(orderID, (int)rmb, diamondCount, productDes, info, "");
        }
    }

    /// <summary>What travels with the purchase.</summary>
    internal static JsonMap PayInfo(int productId, float rmb, int diamondCount, string productDes)
    {
        var player = playerData.GetInstance();
        var info = new JsonMap
        {
            ["productId"] = productId,
            ["rmb"] = rmb,
            ["diamond"] = diamondCount,
            ["productDes"] = productDes,
            ["playerId"] = player.selfData.playerId,
            ["account"] = player.selfData.accountId,
            ["area"] = SelectedServer?.areaId ?? 0,
            ["mc"] = GetChannelMC((int)DataDefine.platformType),
            ["vip"] = player.selfData.vip,
            ["beforeDiamond"] = player.baginfo.diamond,
        };
        var usesStoreIds = DataDefine.platformType is >= PLATFOEMTYPE.Varnisk and not PLATFOEMTYPE.PellamyEditor;
        if (usesStoreIds && Tables.Row<ReChargeNode>(productId) is { } product)
            info["google_id"] = product.google_id;
        return info;
    }
}
