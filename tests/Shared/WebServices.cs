using System.Net;

namespace Harbour.Tests;

/// <summary>Plays the web services: answers each path with a text, and keeps what was asked.</summary>
internal sealed class WebServices : HttpMessageHandler
{
    /// <summary>Answers by the last part of the path; a path without one can't be reached.</summary>
    public Dictionary<string, string> Answers { get; } = [];

    /// <summary>Path and query, and the form that was sent.</summary>
    public List<(string Address, string Form)> Asked { get; } = [];

    public int Count(string path) => Asked.Count(a => PathOf(a.Address) == path);

    protected override async Task<HttpResponseMessage> SendAsync(HttpRequestMessage request, CancellationToken end)
    {
        var address = request.RequestUri!.PathAndQuery;
        Asked.Add((address, request.Content == null ? "" : await request.Content.ReadAsStringAsync(end)));
        if (!Answers.TryGetValue(PathOf(address), out var answer))
            throw new HttpRequestException("connection refused");
        return new HttpResponseMessage(HttpStatusCode.OK) { Content = new StringContent(answer) };
    }

    private static string PathOf(string address) => address.Split('?')[0].Split('/')[^1];
}
