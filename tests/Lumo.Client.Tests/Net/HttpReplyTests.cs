/*
 * Checks rules that need no server: how reply bodies become results, how paths become addresses,
 * how versions compare and where the channel comes from. Each theory feeds rows to one of these
 * and compares exact values.
 */
namespace Lumo.Client.Tests;

public class HttpReplyTests : EngineTest
{
    /// <summary>
    /// The lenient reader hands on a bare object or array as data, while the strict one demands an
    /// envelope with a string code and a desc key, which may be null. Code "0" becomes "200". The
    /// long number is 2^53 + 1, which a double would round; the lenient reader keeps its digits and
    /// the strict one gives empty text.
    /// </summary>
    [Theory]
    [InlineData(""" [1, 2] """, "200", "[1, 2]", "E_1", null)]
    [InlineData("""{}""", "200", "{}", "E_1", null)]
    [InlineData("""{"code":"0","desc":"","data":{"a": "好<"}}""", "200", """{"a":"好<"}""", "200", """{"a":"好<"}""")]
    [InlineData("""{"code":"0","desc":null,"data":"text"}""", "200", "text", "200", "text")]
    [InlineData("""{"code":"0","desc":"","data":9007199254740993}""", "200", "9007199254740993", "200", "")]
    [InlineData("""{"code":"0","desc":"","data":null}""", "200", "null", "200", "")]
    [InlineData("""{"code":"0","desc":""}""", "200", "", "200", "")]
    [InlineData("""{"code":"A1207","desc":"No.","data":[3]}""", "A1207", null, "A1207", "[3]")]
    [InlineData("""{"code":0,"desc":""}""", "E_1", null, "E_1", null)]
    [InlineData("""{"code":"0"}""", "E_1", null, "E_1", null)]
    [InlineData("<html>", "E_1", null, "E_1", null)]
    [InlineData("12", "E_1", null, "E_1", null)]
    [InlineData("", "E_1", null, "E_1", null)]
    public void Both_readers_tell_every_body(string body, string code, string? data, string strictCode,
        string? strictData)
    {
        var (lenient, strict) =
            (HttpManager.GetDefaultResultWithString(body), HttpManager.ParseResultWithFallbackData(body));

        Assert.Equal((code, data, code == "200"), (lenient.code, lenient.data, lenient.success));
        Assert.Equal((strictCode, strictData, strictCode == "200"), (strict.code, strict.data, strict.success));
    }

    /// <summary>
    /// Only an address under the base is left alone; the look-alike host in the last row is treated
    /// as a relative path and so still goes to the base.
    /// </summary>
    [Theory]
    [InlineData("user/", "https://api.example/user/")]
    [InlineData("https://api.example/user", "https://api.example/user")]
    [InlineData("https://api.example.evil/user", "https://api.example/https://api.example.evil/user")]
    public void Every_path_leads_to_the_application_server(string path, string url)
    {
        HttpManager.Instance.SetBaseUrl(" https://api.example/ \n");
        // An empty base is ignored, so the one set before, trimmed of its blanks, stays in force.
        HttpManager.Instance.SetBaseUrl("");
        Assert.Equal(url, HttpManager.Instance.GetPathUrl(path));
    }

    /// <summary>
    /// Parts compare as numbers, so 2 comes before 10; an additional part wins even if it is zero,
    /// and an empty part does not count. The result is a sign, not a difference.
    /// </summary>
    [Theory]
    [InlineData("1.0.0", "1.0", 1)]
    [InlineData("2", "10", -1)]
    [InlineData("1..2", "1.2", 0)]
    [InlineData("-2147483648", "0", -1)]
    public void Versions_compare_as_dotted_numbers(string a, string b, int order) =>
        Assert.Equal(order, VersionTool.compareVersion(a, b));

    /// <summary>
    /// In the first row the later channel line wins, blanks around the name are trimmed and the
    /// text after the second equals sign is dropped. Names are case-sensitive, so "google" falls
    /// back to the region.
    /// </summary>
    [Theory]
    [InlineData("channel=Google\r\n=x\nchannel = Huawei =more", ChannelCode.HuaweiAll)]
    [InlineData("channel=google", ChannelCode.China)]
    [InlineData("", ChannelCode.China)]
    public void The_channel_comes_from_the_package_else_from_the_region(string file, ChannelCode code)
    {
        Folder.Write("content/streaming/channelinfo", file);
        Assert.Equal(code, BuildInfo.GetAppChannelCode());
    }
}
