using System.Collections;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Brings records to the server, and fetches them. Nobody waits for long, and nothing comes from elsewhere.</summary>
public static class ReplayNetManager
{
    private const float Patience = 3;
    private const int MostBytes = 1 << 20;

    /// <summary>Tells the address of the record, or an empty text when it wasn't taken.</summary>
    public static IEnumerator Upload(string fileName, string recordData, Action<string> responseAction)
    {
        var envelope = new JsonMap { ["filename"] = fileName, ["extension"] = "json", ["basename"] = fileName + ".json" };
        var reply = Web.PostText(Global.replayNetUrl, recordData + "####" + Jsontext.WriteData(envelope), Patience);
        yield return reply;
        if (reply.Error is not null)
            GameDebug.Log("The replay wasn't sent: " + reply.Error, DebugLevel.None);
        responseAction(reply.Error is null
            ? AscertainUtil.TryGetString(Jsontext.ReadeData(reply.Text) as JsonMap, "url", "") : "");
    }

    /// <summary>Gives the reply; none when the address is none of the server's own.</summary>
    public static IEnumerator Download(string url, Action<WebReply?> downloadCallback)
    {
        var server = new Uri(Global.replayNetUrl);
        if (!Uri.TryCreate(server, url, out var address) || address.Scheme != server.Scheme
            || address.Authority != server.Authority)
        {
            downloadCallback(null);
            yield break;
        }

        var reply = Web.Get(address.AbsoluteUri, Patience, MostBytes);
        yield return reply;
        downloadCallback(reply);
    }
}
