using System.Net.Http.Headers;
using System.Text;

namespace Harbour.Engine;

/// <summary>Requests over HTTP. None holds up the game: routines wait for the reply, others leave it.</summary>
public static class Web
{
    private static HttpClient client = new();

    /// <summary>Answers requests with a server in the same process. None: over the network.</summary>
    public static void Use(HttpMessageHandler? handler) =>
        client = handler is null ? new HttpClient() : new HttpClient(handler, disposeHandler: false);

    /// <param name="mostBytes">A longer reply is an error.</param>
    public static WebReply Get(string address, float limitSeconds = 10, int mostBytes = int.MaxValue) =>
        Send(() => new HttpRequestMessage(HttpMethod.Get, address), limitSeconds, mostBytes);

    /// <summary>Sends named values as a form.</summary>
    public static WebReply PostForm(string address, IEnumerable<KeyValuePair<string, string>> fields,
        float limitSeconds = 10) => Send(
        () => new HttpRequestMessage(HttpMethod.Post, address) { Content = new FormUrlEncodedContent(fields) },
        limitSeconds);

    /// <summary>Sends a text as it is, labelled as a form.</summary>
    public static WebReply PostText(string address, string text, float limitSeconds = 3)
    {
        var label = new MediaTypeHeaderValue("application/x-www-form-urlencoded");
        return Send(
            () => new HttpRequestMessage(HttpMethod.Post, address) { Content = new StringContent(text, Encoding.UTF8, label) },
            limitSeconds);
    }

    private static WebReply Send(Func<HttpRequestMessage> make, float limitSeconds, int mostBytes = int.MaxValue)
    {
        var reply = new WebReply();
        Jobs.Run(() => reply.Receive(client, make, TimeSpan.FromSeconds(limitSeconds), mostBytes), reply.End);
        return reply;
    }
}

/// <summary>The reply to a web request; routines can wait for it.</summary>
public sealed class WebReply : Progress
{
    private bool isDone;

    public override bool IsDone => isDone;

    /// <summary>What went wrong, or null.</summary>
    public string? Error { get; private set; }

    public byte[] Bytes { get; private set; } = [];

    public string Text => Encoding.UTF8.GetString(Bytes);

    /// <summary>Runs as a job. Whatever goes wrong is told to the asker.</summary>
    internal void Receive(HttpClient client, Func<HttpRequestMessage> make, TimeSpan limit, int mostBytes)
    {
        try
        {
            using var end = new CancellationTokenSource(limit);
            using var request = make();
            using var response = client.SendAsync(request, HttpCompletionOption.ResponseHeadersRead, end.Token).GetAwaiter()
                .GetResult();
            response.Content.LoadIntoBufferAsync(mostBytes, end.Token).GetAwaiter().GetResult();
            Bytes = response.Content.ReadAsByteArrayAsync(end.Token).GetAwaiter().GetResult();
            if (!response.IsSuccessStatusCode)
                Error = $"{(int)response.StatusCode} {response.ReasonPhrase}";
        }
        catch (OperationCanceledException)
        {
            Error = "no reply in time";
        }
        catch (Exception exception)
        {
            Error = exception.Message;
        }
    }

    internal void End() => isDone = true;
}
