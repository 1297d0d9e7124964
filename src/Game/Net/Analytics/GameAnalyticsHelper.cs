namespace Harbour.Game;

/// <summary>
/// Events for a service that counts what players do, buy and reach. This build has none: the calls are accepted, and nothing
/// happens.
/// </summary>
public static class GameAnalyticsHelper
{
    public static void SendNewDesignEvent(string armoryType, string itemRarity, string itemType, float event_value)
    {
    }

    public static void SendNewBusinessEventForAndroid(int amount, string itemType, string itemId, string receipt,
        string signature)
    {
    }

    public static void SendNewBusinessEventForiOS(int amount, string itemType, string itemId, string ReceiptPayload)
    {
    }

    public static void SendNewErrorEvent(string message)
    {
    }

    public static void AddNewProgressionEvent(string progression_01, string progression_02, string progression_03)
    {
    }

    public static void AddNewResourceEvent(string currency, float amountSpent, string itemType, string itemID)
    {
    }
}
