using System.Globalization;
using Orvin.Foundation.Core;

namespace Lumo;

public enum HttpMethodType { Get, Post }

/// <summary>The parameters of one request. It comes from a pool and belongs to the request it is handed to.</summary>
public class HttpParam : IBeAble
{
    public const int DefaultTimeOut = 10;

    /// <summary>The query of a GET or the form fields of a POST.</summary>
    public Dictionary<string, string> ParaDictionary { get; } = new(4);

    public Dictionary<string, string>? HeaderDictionary { get; set; }

    /// <summary>A whole form; the parameters follow its fields.</summary>
    public WwwForm? WwwForm { get; private set; }

    public int TimeOut { get; private set; } = DefaultTimeOut;

    /// <summary>A raw body in place of the form; its content type is the caller's header.</summary>
    public byte[]? UploadHandler { get; private set; }

    public static HttpParam Get() => GlobalPool.Get<HttpParam>();

    public static void Release(HttpParam para) => GlobalPool.Release(para);

    public HttpParam Set<T>(string key, T value)
    {
        ParaDictionary[key] = ToText(value);
        return this;
    }

    public HttpParam Set(WwwForm? form)
    {
        WwwForm = form;
        return this;
    }

    public HttpParam SetHeader(string key, string value)
    {
        (HeaderDictionary ??= new(4))[key] = value;
        return this;
    }

    public HttpParam SetTimeout(int seconds)
    {
        TimeOut = seconds;
        return this;
    }

    public HttpParam SetUploadHandler(byte[]? body)
    {
        UploadHandler = body;
        return this;
    }

    /// <summary>For the debugger; it may hold secrets and never goes to the log.</summary>
    public override string ToString()
    {
        var text = "";
        if (WwwForm != null) text += $"Paras:{WwwForm}";
        else if (ParaDictionary.Count > 0) text += $"Paras:{JsonText.Write(ParaDictionary)},";
        if (HeaderDictionary?.Count > 0) text += $"Request Header:{JsonText.Write(HeaderDictionary)},";
        if (TimeOut != DefaultTimeOut) text += $"TimeOut:{TimeOut},";
        if (UploadHandler != null) text += $"UploadHandler:{UploadHandler.Length} bytes,";
        return text;
    }

    void IBeAble.Enable()
    {
    }

    void IBeAble.Disable()
    {
        ParaDictionary.Clear();
        HeaderDictionary?.Clear();
        (WwwForm, UploadHandler, TimeOut) = (null, null, DefaultTimeOut);
    }

    /// <summary>Enumerations travel as their numbers.</summary>
    internal static string ToText<T>(T value) =>
        value is Enum number ? number.ToString("D") : Convert.ToString(value, CultureInfo.InvariantCulture) ?? "";
}
