using System.Buffers;
using System.Net;
using System.Text;
using System.Text.Unicode;

namespace Lumo.Server.Http;

/// <summary>
/// Reads queries and URL-encoded forms. The framework's reader would mend broken UTF-8 silently; this one refuses it.
/// </summary>
internal static class Forms
{
    const string FormType = "application/x-www-form-urlencoded";
    public const int MostBytes = 1 << 20;

    const int MostBytesOfStrangers = 16 << 10;
    const int MostFields = 100;

    public static void ReadQuery(Call call)
    {
        if (call.Http.Request.QueryString.Value is { Length: > 1 } query)
        {
            Parse(Encoding.UTF8.GetBytes(query[1..]), call.Fields);
        }
    }

    public static async Task ReadFormAsync(Call call)
    {
        var type = call.Http.Request.ContentType ?? FormType;
        if (call.Method != "POST" || !type.StartsWith(FormType, StringComparison.OrdinalIgnoreCase)) return;

        var most = call.Caller == null ? MostBytesOfStrangers : MostBytes;
        Parse(await ReadBodyAsync(call, most) ?? throw new Refusal("unreadable"), call.Fields);
    }

    /// <summary>None when it is longer than allowed.</summary>
    public static async Task<byte[]?> ReadBodyAsync(Call call, int most)
    {
        var body = call.Http.Request.BodyReader;
        while (true)
        {
            var read = await body.ReadAsync(call.Http.RequestAborted);
            if (read.IsCompleted || read.Buffer.Length > most)
            {
                var bytes = read.Buffer.Length > most ? null : read.Buffer.ToArray();
                body.AdvanceTo(read.Buffer.End);
                return bytes;
            }

            body.AdvanceTo(read.Buffer.Start, read.Buffer.End);
        }
    }

    static void Parse(byte[] form, Dictionary<string, string> fields)
    {
        var count = fields.Count;
        foreach (var range in form.AsSpan().Split((byte)'&'))
        {
            var (start, length) = range.GetOffsetAndLength(form.Length);
            if (length == 0) continue;

            Refusal.Unless(++count <= MostFields, "unreadable");
            var name = form.AsSpan(range).IndexOf((byte)'=');
            if (name < 0) fields[Decode(form, start, length)] = "";
            else fields[Decode(form, start, name)] = Decode(form, start + name + 1, length - name - 1);
        }
    }

    static string Decode(byte[] form, int start, int length)
    {
        var bytes = WebUtility.UrlDecodeToBytes(form, start, length);
        Refusal.Unless(Utf8.IsValid(bytes), "unreadable");
        return Encoding.UTF8.GetString(bytes);
    }
}
