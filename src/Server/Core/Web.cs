using System.Net;
using System.Text;

namespace Harbour.Server;

/// <summary>A web request.</summary>
/// <param name="Path">Begins with "/".</param>
/// <param name="Query">What stands behind the "?" of the address.</param>
/// <param name="Posted">The body, if it is a form.</param>
public sealed record PageRequest(string Path, string Query, string Posted);

/// <summary>The reply to a web request.</summary>
public sealed record PageReply(int Status, string Type, byte[] Bytes)
{
    public static readonly PageReply NotFound = new(404, "text/plain", "Not found"u8.ToArray());

    internal static PageReply Json(Body body) => new(200, "application/json", body.ToBytes());
}

/// <summary>
/// The values of a web request. Secrets count only when they were posted: addresses end up in logs and histories.
/// </summary>
internal sealed class Form(PageRequest request)
{
    private readonly Dictionary<string, string> query = Read(request.Query.TrimStart('?'));
    private readonly Dictionary<string, string> posted = Read(request.Posted);

    /// <summary>A value from the address or the body; an empty text if there is none.</summary>
    public string this[string name] => posted.GetValueOrDefault(name) ?? query.GetValueOrDefault(name, "");

    /// <summary>The posted text as it came.</summary>
    public string Whole { get; } = request.Posted;

    public string Secret(string name) => posted.GetValueOrDefault(name, "");

    private static Dictionary<string, string> Read(string text)
    {
        var values = new Dictionary<string, string>();
        foreach (var part in text.Split('&', StringSplitOptions.RemoveEmptyEntries))
        {
            var (name, value) = part.IndexOf('=') is >= 0 and var at ? (part[..at], part[(at + 1)..]) : (part, "");
            values[WebUtility.UrlDecode(name)] = WebUtility.UrlDecode(value);
        }

        return values;
    }
}

/// <summary>Answers the web requests of a game in the same process, without a network.</summary>
public sealed class WebInMemory(GameServer server) : HttpMessageHandler
{
    protected override HttpResponseMessage Send(HttpRequestMessage request, CancellationToken end)
    {
        using var posted = request.Content?.ReadAsStream(end) ?? Stream.Null;
        using var reader = new StreamReader(posted, Encoding.UTF8);
        var address = request.RequestUri!;
        var reply = server.Answer(new PageRequest(Uri.UnescapeDataString(address.AbsolutePath), address.Query,
            reader.ReadToEnd()));
        var content = new ByteArrayContent(reply.Bytes);
        content.Headers.ContentType = new(reply.Type);
        return new HttpResponseMessage((HttpStatusCode)reply.Status) { Content = content, RequestMessage = request };
    }

    protected override Task<HttpResponseMessage> SendAsync(HttpRequestMessage request, CancellationToken end) =>
        Task.FromResult(Send(request, end));
}
