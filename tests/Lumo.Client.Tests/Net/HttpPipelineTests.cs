/*
 * Exercises the client's HTTP layer against a test server, from address discovery to headers,
 * failures and timeouts. The constructor loads the demo data and queues each request the server
 * reports, so tests can check the host and headers as they arrived. Tests that need a special
 * reply map a route on Server.Switches, send through HttpManager and take the outcome from Finish.
 */
using System.Collections.Concurrent;
using Lumo.App.Net;
using Lumo.Server;
using Microsoft.AspNetCore.Http;
using AppMode = Lumo.App.App.AppMode;

namespace Lumo.Client.Tests;

public class HttpPipelineTests : ClientTest
{
    readonly ConcurrentQueue<SeenRequest> _seen = [];

    public HttpPipelineTests()
    {
        LoadDemo();
        Server.Switches.Requested += _seen.Enqueue;
    }

    static HttpManager Http => HttpManager.Instance;

    [Theory]
    [InlineData(ServerType.CN, AppMode.Development, "cn-dev.entry.lumo.test")]
    [InlineData(ServerType.OverSea, AppMode.Release, "sea.entry.lumo.test")]
    public void Discovery_leads_to_version_time_and_metadata(ServerType region, AppMode mode, string entrance)
    {
        // With the server three days ahead, the time check below fails if the client answers from
        // its own clock.
        Server.Switches.ClockOffset = TimeSpan.FromDays(3);

        Finish(ServerAddress.Init(region, mode));
        // The repeated call must not ask again, since only one server-info request may be in the
        // queue below.
        Finish(ServerAddress.Init(region, mode));
        Finish(AppVersionInfo.Init(mode, true, true));
        Finish(ServerMetaData.Init());
        Advance(100);

        Assert.StartsWith(entrance, Assert.Single(_seen, request => request.Path.EndsWith("server-info")).Host);
        Assert.Equal("https://assets.lumo.test/linux/", ServerAddress.Current!.BaseAssetAddress);
        Assert.Contains("aliyun_ImageCDN:img.lumo.test", ServerAddress.Current.ToString());
        Assert.True(AppVersionInfo.Current!.version <= BuildInfo.GetIntVersionCode());
        // The sum is the three days of offset plus the 100 seconds advanced. The 30-second
        // tolerance covers the run, yet is too small to hide a missing advance.
        Assert.Equal(DateTime.UtcNow.AddDays(3).AddSeconds(100),
            ServerMetaData.Current.GetCurrentServerDateTime(), TimeSpan.FromSeconds(30));
        Assert.Equal((1, true), (Finish(Http.IsConnectionWifi()), Finish(Http.GetRemoteAssetManifestVersion()) >= 0));
    }

    /// <summary>
    /// With a message, the code is passed on as sent, even when absent; without one, the status
    /// becomes the code, so 404 with A0103 yields "404". Messages are percent-decoded and a plus
    /// becomes a space.
    /// </summary>
    [Theory]
    [InlineData(400, "A0407", "%E4%BD%99%E9%A2%9D+low", "A0407", "余额 low")]
    [InlineData(500, null, "down", null, "down")]
    [InlineData(404, "A0103", null, "404", null)]
    [InlineData(204, null, null, "204", null)]
    public void Any_status_but_200_is_a_failure_with_the_servers_words(
        int status, string? code, string? message, string? expectedCode, string? expectedError)
    {
        Server.Switches.Map("GET", "/probe", context =>
        {
            (context.Response.StatusCode, context.Response.Headers["lumo-code"], context.Response.Headers["lumo-msg"]) =
                (status, code, message);
            return Task.CompletedTask;
        });

        var result = Finish(Http.HttpRequest_ProcessString("probe", null, HttpMethodType.Get));

        Assert.Equal((false, expectedCode, expectedError ?? LumoNetError.ConnectionUnstable),
            (result.success, result.code, result.error));
    }

    /// <summary>
    /// The text before the bar is the query, the text after it the body. GET keeps the comma and
    /// the empty value, while POST escapes the comma and drops the empty value; the enum travels as
    /// its number.
    /// </summary>
    [Theory]
    [InlineData(HttpMethodType.Get, "?ids=1,2&text=a%20%26%20b&empty=&kind=2|")]
    [InlineData(HttpMethodType.Post, "|ids=1%2C2&text=a+%26+b&kind=2")]
    public void Parameters_travel_encoded_with_the_common_headers_and_are_then_reset(HttpMethodType method, string sent)
    {
        Server.Switches.Map(method.ToString().ToUpperInvariant(), "/echo", async context =>
            await context.Response.WriteAsync($"{context.Request.QueryString}|{await BodyOf(context.Request.Body)}"));
        Prefs.Set("usertoken", "secret-token");
        var paras = HttpParam.Get().Set("ids", "1,2").Set("text", "a & b").Set("empty", "")
            .Set("kind", CurrencyType.DIAMOND).SetHeader("lumo-app-version", "999");

        using var reply = Finish(Http.HttpRequestCommon("/echo", paras.SetTimeout(30), method))!;

        var headers = Assert.Single(_seen).Headers;
        Assert.Equal((sent, "secret-token", "999", "0"),
            (reply.Text, headers["user-token"], headers["lumo-app-version"], headers["lumo-app-channel"]));
        // Sending empties the parameters, so a caller has to set them anew before another request.
        Assert.Equal("", paras.ToString());
        Assert.DoesNotContain(Logged, line => line.Contains("secret-token"));
    }

    [Fact]
    public void A_silent_server_is_an_unstable_connection()
    {
        // The route waits until the client hangs up; the continuation absorbs the cancellation so
        // that the handler ends without an error.
        Server.Switches.Map(
            "GET", "/silent", context => Task.Delay(Timeout.Infinite, context.RequestAborted).ContinueWith(_ => { }));
        var result = Finish(Http.HttpRequest_ProcessString(
            "silent", HttpParam.Get().SetTimeout(1), HttpMethodType.Get));
        Assert.Equal(("0", LumoNetError.ConnectionUnstable), (result.code, result.error));
    }

    /// <summary>
    /// The last two rows contain the own domain as text but not as a suffix after a dot, so a plain
    /// text search would wrongly accept them.
    /// </summary>
    [Theory]
    [InlineData("https://img.lumo.test/a.png", true)]
    [InlineData("http://127.0.0.1:9/a.png", false)]
    [InlineData("https://lumo.test.example.org/a.png", false)]
    [InlineData("https://notlumo.test/a.png", false)]
    public void Only_own_hosts_may_see_the_token(string address, bool own) =>
        Assert.Equal(own, ServerAddress.IsOwn(new Uri(address)));

    static Task<string> BodyOf(Stream body) => new StreamReader(body).ReadToEndAsync();
}
