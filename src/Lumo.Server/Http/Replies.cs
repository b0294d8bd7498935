using System.Globalization;
using System.Text;
using System.Text.Encodings.Web;
using System.Text.Json;

namespace Lumo.Server.Http;

/// <summary>A web page as a handler's answer.</summary>
internal sealed record Html(string Text);

/// <summary>Writes answers, always with their length.</summary>
internal static class Replies
{
    const string JsonType = "application/json; charset=utf-8";
    const string PagePolicy =
        "default-src 'none'; style-src 'unsafe-inline'; img-src *; media-src *; frame-ancestors 'none'";

    static readonly JsonSerializerOptions Json =
        new(JsonSerializerDefaults.Web) { Encoder = JavaScriptEncoder.UnsafeRelaxedJsonEscaping };

    public static Task Send(this Call call, ReplyKind kind, object? value) => kind switch
    {
        _ when value is Html page => call.SendHtml(page),
        ReplyKind.Json => call.SendJson(value),
        ReplyKind.Envelope => call.SendJson(new Envelope("0", "", value)),
        ReplyKind.Status => call.SendText("ok"),
        _ when value is bool flag => call.SendText(flag ? "true" : "false"),
        _ => call.SendText(Convert.ToString(value, CultureInfo.InvariantCulture)!),
    };

    public static Task Refuse(this Call call, ReplyKind kind, string code, string sentence, object? payload = null)
    {
        if (kind == ReplyKind.Envelope) return call.SendJson(new Envelope(code, sentence, payload));

        return call.RefuseByHeader(StatusCodes.Status400BadRequest, code, sentence);
    }

    public static Task RefuseByHeader(this Call call, int status, string code, string sentence)
    {
        call.SetHeader("lumo-code", code);
        call.SetHeader("lumo-msg", Uri.EscapeDataString(sentence));
        return call.SendStatus(status);
    }

    public static Task SendStatus(this Call call, int status)
    {
        call.Http.Response.StatusCode = status;
        call.Http.Response.ContentLength = 0;
        return Task.CompletedTask;
    }

    public static string JsonText(object value) => JsonSerializer.Serialize(value, Json);

    public static Task SendJson(this Call call, object? value) =>
        call.SendBytes(JsonSerializer.SerializeToUtf8Bytes(value, Json), JsonType);

    public static Task SendText(this Call call, string text) =>
        call.SendBytes(Encoding.UTF8.GetBytes(text), "text/plain; charset=utf-8");

    public static Task SendHtml(this Call call, Html page)
    {
        call.SetHeader("Content-Security-Policy", PagePolicy);
        return call.SendBytes(Encoding.UTF8.GetBytes(page.Text), "text/html; charset=utf-8");
    }

    static async Task SendBytes(this Call call, byte[] body, string type)
    {
        var response = call.Http.Response;
        response.ContentType = type;
        response.ContentLength = body.Length;
        if (call.Method == "HEAD") return;

        var share = call.Share;
        try
        {
            if (share.Owe(body.Length)) await response.BodyWriter.WriteAsync(body);
            else call.Http.Abort();
        }
        finally
        {
            share.Settle(body.Length);
        }
    }

    sealed record Envelope(string Code, string Desc, object? Data);
}
