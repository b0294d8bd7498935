using System.Net;
using System.Text.Json.Nodes;

namespace Lumo.Server.Tests;

/// <summary>An answer, read as the client reads it.</summary>
internal sealed record Reply(HttpResponseMessage Message, byte[] Bytes)
{
    public int Status => (int)Message.StatusCode;
    public string Text => System.Text.Encoding.UTF8.GetString(Bytes);
    public JsonNode Json => JsonNode.Parse(Text)!;

    /// <summary>"0" for success, else the refusal's code from header or envelope, else the status.</summary>
    public string Code =>
        Status != 200 ? Header("lumo-code") ?? Status.ToString() : IsEnvelope ? (string)Json["code"]! : "0";

    public string Sentence => IsEnvelope ? (string)Json["desc"]! : WebUtility.UrlDecode(Header("lumo-msg") ?? "");

    /// <summary>What a successful answer holds, in an envelope or bare.</summary>
    public JsonNode Data => Ok().IsEnvelope ? Json["data"]! : Json;

    public long[] Ids => [.. Data.AsArray().Select(row => (long)row!["id"]!)];

    bool IsEnvelope => Text.StartsWith("{\"code\"");

    public string? Header(string name) => Message.Headers.TryGetValues(name, out var values) ? values.Single() : null;

    public Reply Ok()
    {
        Assert.True(Code == "0", $"{Message.RequestMessage!.RequestUri!.AbsolutePath}: {Code} {Sentence}");
        return this;
    }

    public void Refused(string words, string code = "A0100")
    {
        Assert.Equal(code, Code);
        Assert.Contains(words, Sentence);
    }
}
