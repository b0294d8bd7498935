using System.Text.Json;
using Lumo.Server.Data;

namespace Lumo.Server.Catalogue;

internal sealed record AboutLink(int Id, int Type, Bilingual Title, string Link);

/// <param name="Days">After the first day. It appears when the server starts next.</param>
internal sealed record LaterNotice(int Days, OfficialNotice Notice);

/// <summary>
/// A picture that leads somewhere: "address", "link" (inside the program), "topic", "nothing" or "goods".
/// </summary>
internal sealed record Promotion(int Id, string GoTo, JsonElement? Target = null)
{
    static readonly string[] Ways = ["address", "link", "topic", "nothing", "goods"];

    /// <summary>As the client counts them; -1 when unknown.</summary>
    public int GoToType => Array.IndexOf(Ways, GoTo);

    public bool HasAddress => GoTo is "address" or "link";
    public bool LeadsToTopic => GoTo == "topic";
}

/// <summary>What the service says to everybody.</summary>
/// <param name="Official">Oldest first.</param>
/// <param name="Later">What joins them in the weeks after the first day.</param>
internal sealed record Announcements(
    Bilingual Agreement, AboutLink[] About, Promotion[] Popups, Promotion[] Banners, OfficialNotice[] Official,
    LaterNotice[]? Later = null)
{
    const string File = "notices.json";

    /// <summary>With the later notices that are due by now.</summary>
    public Announcements DueBy(Sql sql, long now)
    {
        if (Later == null || Official is not [var first, ..]) return this;
        var published = sql.Number("SELECT published FROM official WHERE id = ?1", first.Id);
        if (published == 0) return this;
        var age = TimeSpan.FromMilliseconds(now - published) - TimeSpan.FromMinutes(first.Minutes);
        var due = Later.Where(later => later.Days <= age.TotalDays).Select(later => later.Notice);
        return this with { Official = [.. Official, .. due] };
    }

    public static Announcements Read(CatalogueFiles files)
    {
        var notices = files.Json<Announcements>(File);

        // One reader of the agreement URL-decodes it and another does not.
        string[] agreements = [notices.Agreement.En, notices.Agreement.Zh];
        if (agreements.Any(text => text == "" || text.AsSpan().ContainsAny('%', '+')))
        {
            throw CatalogueFiles.Broken(File, "the agreement must not be empty or hold % or +");
        }

        Promotion[] promotions = [.. notices.Banners, .. notices.Popups];
        if (promotions.FirstOrDefault(promotion => promotion.GoToType < 0) is { } lost)
        {
            throw CatalogueFiles.Broken(File, $"picture {lost.Id} leads nowhere");
        }

        string[] links =
        [
            .. notices.About.Select(about => about.Link),
            .. notices.Official.Select(notice => notice.Link).OfType<string>(),
            .. promotions.Where(promotion => promotion.HasAddress).Select(promotion => $"{promotion.Target}"),
        ];
        if (links.FirstOrDefault(link => link.Split("://") is not ["http" or "https" or "kuvo", _, ..]) is { } odd)
        {
            throw CatalogueFiles.Broken(File, $"\"{odd}\" is no http, https or kuvo address");
        }

        return notices;
    }
}
