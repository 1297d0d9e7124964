/*
 * Checks the web calls without a network: the constructor hands Web a message handler that answers
 * with what it was sent. A call returns its reply at once, and the reply is filled in when the
 * host runs a frame. The tests therefore ask, run one frame and compare.
 */
using System.Net;

namespace Harbour.Engine.Tests;

public class WebTests : IDisposable
{
    private readonly Host host = new();
    private readonly Answers answers = new();

    public WebTests() => Web.Use(answers);

    public void Dispose()
    {
        // The handler is shared by the whole program, so it is taken out again for those who come
        // later.
        Web.Use(null);
        host.Dispose();
    }

    [Fact]
    public void Replies_come_with_a_later_frame()
    {
        var reply = Web.Get("http://server/list?version=1");
        Assert.False(reply.IsDone);
        host.Frame();
        Assert.True(reply.IsDone);
        // The answer is method, path and body with spaces between; a GET has no body, so a space
        // is left at the end.
        Assert.Equal("GET /list?version=1 ", reply.Text);
        Assert.Null(reply.Error);
    }

    [Fact]
    public void What_is_posted_arrives_as_it_was_given()
    {
        var (form, text) = (Web.PostForm("http://server/a", [new("name", "a&b=c")]), Web.PostText("http://server/b", "a&b=c ü"));
        host.Frame();
        // In a form "&" and "=" within a value are escaped, or they would split it into further
        // fields. Plain text goes as it is.
        Assert.Equal("POST /a name=a%26b%3Dc", form.Text);
        Assert.Equal("POST /b a&b=c ü", text.Text);
    }

    [Fact]
    public void Failures_are_told_and_never_thrown()
    {
        // One fails by its status, one by an exception while sending, and one because its text is
        // no address.
        var (missing, broken, malformed) = (Web.Get("http://server/missing"), Web.Get("http://server/broken"), Web.Get("no address"));
        host.Frame();
        Assert.StartsWith("404", missing.Error);
        Assert.Equal("the line is cut", broken.Error);
        Assert.NotNull(malformed.Error);
        Assert.True(missing.IsDone && broken.IsDone && malformed.IsDone);
    }

    private sealed class Answers : HttpMessageHandler
    {
        /// <summary>
        /// As the method is async, its exception ends up in the task and not with whoever called
        /// it.
        /// </summary>
        protected override async Task<HttpResponseMessage> SendAsync(HttpRequestMessage request, CancellationToken end)
        {
            var path = request.RequestUri!.PathAndQuery;
            if (path == "/broken")
                throw new HttpRequestException("the line is cut");
            if (path == "/missing")
                return new HttpResponseMessage(HttpStatusCode.NotFound);
            var body = request.Content is null ? "" : await request.Content.ReadAsStringAsync(end);
            return new HttpResponseMessage { Content = new StringContent($"{request.Method} {path} {body}") };
        }
    }
}
