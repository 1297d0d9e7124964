using Harbour.Engine;

namespace Harbour.Game;

/// <summary>The way to the publisher: login, payment and the store.</summary>
public partial class SDKMgr : Component
{
    public static SDKMgr? Instance;

    /// <summary>Prices by the store's name of a product.</summary>
    public JsonMap? LocalizeSkusDic;

    public void Pay(string orderId, int rmb, int diamond, string productDes, string payUserInfo, string payType) =>
        NotYet.Built("SDKMgr.Pay");
}
