using System.Net;
using System.Xml;
using System.Xml.Linq;
using Lumo.Server.Catalogue;
using Lumo.Server.Http;

namespace Lumo.Server.Storage;

/// <summary>The host "www": the articles of <c>data/pages</c> in their frame, and the probe for reachability.</summary>
internal sealed class WebPages(Backend backend) : IArea
{
    readonly Dictionary<string, XElement> _pages = Read(backend.Catalogue);
    readonly string _frame = backend.Catalogue.Text("pages/frame.html");

    public void Map(RouteTable routes) => routes.Sites["www"] = Serve;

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

    Task Serve(Call call)
    {
        if (call.Path is "/ping" or "/") return call.SendText("ok");
        if (!_pages.TryGetValue(call.Path, out var page)) return call.SendStatus(StatusCodes.Status404NotFound);

        var language = LanguageOf(call);
        var article = page.Elements("article").First(one => (string?)one.Attribute("lang") == Tag(language));
        var body = string.Join('\n',
            article.Elements().Select(element => element.ToString(SaveOptions.DisableFormatting)));
        return call.SendHtml(Frame(language, (string)article.Attribute("title")!, body));
    }

    static string Tag(Language language) => language == Language.English ? "en" : "zh";

    // A path with a mark in it belongs to a pattern, which is no page by itself.
    static Dictionary<string, XElement> Read(CatalogueFiles files) =>
        files.List("pages", "*.xml").Select(file => Parse(files, file)).Where(page => !PathOf(page).Contains('{'))
            .ToDictionary(PathOf);

    static string PathOf(XElement page) => (string)page.Attribute("path")!;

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
