using System.Collections.Concurrent;
using System.Net;
using System.Net.Sockets;
using System.Text;

namespace Lumo.Engine.Tests;

public class WebCallTests : EngineTest
{
    readonly TcpListener _listener = new(IPAddress.Loopback, 0);
    readonly ConcurrentQueue<string> _requests = [];

    public WebCallTests()
    {
        _listener.Start();
        HostTable.Map("own.test", (IPEndPoint)_listener.LocalEndpoint);
        Task.Run(async () =>
        {
            while (true) _ = Answer(await _listener.AcceptTcpClientAsync());
        });
    }

    public override void Dispose()
    {
        _listener.Dispose();
        base.Dispose();
    }

    [Theory]
    [InlineData("https://api.own.test/ok", WebEnd.Ok, 200, "fine")]
    [InlineData("https://api.own.test/moved", WebEnd.Ok, 200, "fine")]
    [InlineData("https://api.own.test/missing", WebEnd.HttpError, 404, "nothing")]
    [InlineData("https://api.own.test/torn", WebEnd.NoReply, 0, "")]
    [InlineData("https://api.own.test/to-file", WebEnd.NoReply, 0, "")]
    [InlineData("http://127.0.0.1:1/refused", WebEnd.NoReply, 0, "")]
    [InlineData("no address", WebEnd.NoReply, 0, "")]
    public void Every_end_is_a_result(string address, WebEnd end, int status, string text)
    {
        using var call = Sent(new WebCall("GET", address));
        Assert.Equal((end, status, text, end != WebEnd.Ok), (call.End, call.Status, call.Text, call.Error != ""));
    }

    [Fact]
    public void A_silent_host_ends_by_limit_or_abort()
    {
        using var limited = new WebCall("GET", "https://own.test/silent").Limit(1);
        using var aborted = new WebCall("GET", "https://own.test/silent");
        var time = System.Diagnostics.Stopwatch.StartNew();
        var both = Task.WhenAll(limited.Send(), aborted.Send());
        aborted.Abort();
        Finish(both);

        Assert.True(Clock.Real < time.Elapsed.TotalSeconds + 0.1, "Frame time has run ahead of a call.");
        Assert.Equal((WebEnd.NoReply, true, WebEnd.Aborted), (limited.End, limited.TimedOut, aborted.End));
    }

    [Fact]
    public void Forms_and_headers_go_out_as_given_under_the_own_host_name()
    {
        using var call = Sent(new WebCall("POST", "https://api.own.test/ok").Header("Token", "old")
            .Header("token", "new").Form([new("b", "x y"), new("a", "好"), new("b", "&")]));

        var request = Assert.Single(_requests);
        Assert.Contains("Host: api.own.test\r\nToken: new\r\n", request);
        Assert.EndsWith("b=x+y&a=%E5%A5%BD&b=%26", request);
        Assert.Equal("yes", call.Reply("x-MARK"));
    }

    [Fact]
    public void Headers_do_not_follow_a_redirect_to_a_foreign_host()
    {
        using var call = Sent(new WebCall("GET", "https://api.own.test/away").Header("token", "secret"));
        Assert.Equal([true, false], _requests.Select(request => request.Contains("secret")));
    }

    [Theory]
    [InlineData("repeat", WebEnd.Ok, 2)]
    [InlineData("repeat-away", WebEnd.NoReply, 1)]
    [InlineData("away", WebEnd.Ok, 1)]
    public void A_body_is_sent_again_only_to_an_own_host(string path, WebEnd end, int sent)
    {
        using var call = Sent(new WebCall("POST", $"https://api.own.test/{path}").Form([new("word", "secret")]));
        Assert.Equal((end, sent), (call.End, _requests.Count(request => request.Contains("secret"))));
    }

    [Theory]
    [InlineData("ok", "fine")]
    [InlineData("torn", "old")]
    [InlineData("missing", "old")]
    public void A_file_is_replaced_only_by_a_whole_reply(string path, string content)
    {
        var file = Folder.Write("into/a #1", "old");
        Sent(new WebCall("GET", $"https://own.test/{path}").ToFile(file));

        Assert.Equal(content, Sent(new WebCall("GET", $"file://{file}")).Text);
        Assert.Single(Directory.GetFiles(Folder["into"]));
    }

    static WebCall Sent(WebCall call)
    {
        Finish(call.Send());
        return call;
    }

    async Task Answer(TcpClient client)
    {
        using var _ = client;
        var (stream, buffer, request) = (client.GetStream(), new byte[4096], "");
        while (!request.Contains("\r\n\r\n") || (request.StartsWith("POST") && request.EndsWith("\r\n")))
        {
            if (await stream.ReadAsync(buffer) is not (> 0 and var count)) return;
            request += Encoding.UTF8.GetString(buffer, 0, count);
        }
        _requests.Enqueue(request);

        var (status, header, body) = request.Split(' ')[1] switch
        {
            "/ok" => (200, "X-Mark: yes", "fine"),
            "/moved" => (302, "Location: https://www.own.test/ok", ""),
            "/away" => (302, $"Location: http://{_listener.LocalEndpoint}/ok", ""),
            "/repeat" => (308, "Location: https://www.own.test/ok", ""),
            "/repeat-away" => (307, $"Location: http://{_listener.LocalEndpoint}/ok", ""),
            "/to-file" => (302, "Location: file:///etc/hostname", ""),
            "/torn" => (200, "Content-Length: 100", "half"),
            "/silent" => (await stream.ReadAsync(buffer), "", ""),
            _ => (404, "X-Mark: no", "nothing")
        };
        await stream.WriteAsync(
            Encoding.UTF8.GetBytes($"HTTP/1.1 {status} X\r\nConnection: close\r\n{header}\r\n\r\n{body}"));
    }
}
