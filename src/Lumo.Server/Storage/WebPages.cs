using System.Net;
using System.Xml;
using System.Xml.Linq;
using Lumo.Server.Catalogue;
using Lumo.Server.Http;

namespace Lumo.Server.Storage;

/// <summary>What a page with gaps shows for the last part of its path; none when there is nothing.</summary>
internal delegate Dictionary<string, object>? PageFiller(Call call, string name, Language language);

/// <summary>The host "www": the articles of <c>data/pages</c> in their frame, and the probe for reachability.</summary>
internal sealed class WebPages(Backend backend) : IArea
{
    /// <summary>By their path. That of a page with a gap in it ends before the gap, with a slash.</summary>
    readonly Dictionary<string, XElement> _pages = Read(backend.Catalogue);

    readonly Dictionary<string, PageFiller> _fillers = [];
    readonly string _frame = backend.Catalogue.Text("pages/frame.html");

    public void Map(RouteTable routes) => routes.Sites["www"] = Serve;

    /// <summary>
    /// Serves a page with gaps. What fills them is text, or <see cref="Html"/> where it is markup.
    /// </summary>
    /// <param name="path">What stands before the gap in the page's path.</param>
    public void Fill(string path, PageFiller filler) => _fillers.Add(path, filler);

    /// <param name="body">Markup, with everything from outside escaped already.</param>
    public Html Frame(Language language, string title, string body) => new(_frame
        .Replace("{lang}", Tag(language)).Replace("{title}", WebUtility.HtmlEncode(title)).Replace("{body}", body));

    /// <summary>By "?lang=", else by the client's channel, else by what a browser prefers.</summary>
    public static Language LanguageOf(Call call)
    {
        var isBrowser = call.Header("lumo-app-channel") == "";
        var wish = call.Optional("lang") ?? (isBrowser ? call.Header("Accept-Language") : "");
        return wish == "" ? call.Language : Call.LanguageOf(wish);
    }

    /// <summary>An address of ours as the reader of the page can load it: a browser does not know our names.</summary>
    public static string Reach(Call call, string address) =>
        call.Http.Request.Path.StartsWithSegments("/@www." + new Uri(address).Host.Split('.', 2)[1])
            ? address.Replace("https://", "/@")
            : address;

    Task Serve(Call call)
    {
        if (call.Path is "/ping" or "/") return call.SendText("ok");

        var (language, end) = (LanguageOf(call), call.Path.LastIndexOf('/') + 1);
        var path = call.Path[..end];
        if (_fillers.TryGetValue(path, out var filler))
        {
            var values = end < call.Path.Length ? filler(call, call.Path[end..], language) : null;
            return values == null ? call.SendStatus(StatusCodes.Status404NotFound) : Send(call, path, language, values);
        }

        return _pages.ContainsKey(call.Path) && !call.Path.EndsWith('/')
            ? Send(call, call.Path, language, [])
            : call.SendStatus(StatusCodes.Status404NotFound);
    }

    Task Send(Call call, string path, Language language, Dictionary<string, object> values)
    {
        var article = _pages[path].Elements("article").First(one => (string?)one.Attribute("lang") == Tag(language));
        var title = (string)article.Attribute("title")!;
        var body = string.Join('\n',
            article.Elements().Select(element => element.ToString(SaveOptions.DisableFormatting)));
        foreach (var (gap, value) in values)
        {
            title = title.Replace($"{{{gap}}}", $"{value}");
            body = body.Replace($"{{{gap}}}", value is Html html ? html.Text : WebUtility.HtmlEncode($"{value}"));
        }

        return call.SendHtml(Frame(language, title, body));
    }

    static string Tag(Language language) => language == Language.English ? "en" : "zh";

    static Dictionary<string, XElement> Read(CatalogueFiles files) => files.List("pages", "*.xml")
        .Select(file => Parse(files, file)).ToDictionary(page => ((string)page.Attribute("path")!).Split('{')[0]);

    static XElement Parse(CatalogueFiles files, string file)
    {
        try
        {
            return XElement.Parse(files.Text(file), LoadOptions.PreserveWhitespace);
        }
        catch (XmlException failure)
        {
            throw CatalogueFiles.Broken(file, failure.Message);
        }
    }
}
