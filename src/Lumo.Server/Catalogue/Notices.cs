using System.Text.Json;

namespace Lumo.Server.Catalogue;

internal sealed record AboutLink(int Id, int Type, Bilingual Title, string Link);

/// <summary>
/// A picture that leads somewhere: "address", "link" (inside the program), "topic", "nothing" or "goods".
/// </summary>
internal sealed record Promotion(int Id, string GoTo, JsonElement? Target = null)
{
    static readonly string[] Ways = ["address", "link", "topic", "nothing", "goods"];

    /// <summary>As the client counts them; -1 when unknown.</summary>
    public int GoToType => Array.IndexOf(Ways, GoTo);

    public bool HasAddress => GoTo is "address" or "link";
}

/// <summary>What the service says to everybody.</summary>
internal sealed record Notices(Bilingual Agreement, AboutLink[] About, Promotion[] Popups)
{
    const string File = "notices.json";

    public static Notices Read(CatalogueFiles files)
    {
        var notices = files.Json<Notices>(File);

        // One reader of the agreement URL-decodes it and another does not.
        string[] agreements = [notices.Agreement.En, notices.Agreement.Zh];
        if (agreements.Any(text => text == "" || text.AsSpan().ContainsAny('%', '+')))
        {
            throw CatalogueFiles.Broken(File, "the agreement must not be empty or hold % or +");
        }

        if (notices.Popups.FirstOrDefault(popup => popup.GoToType < 0) is { } lost)
        {
            throw CatalogueFiles.Broken(File, $"pop-up {lost.Id} leads nowhere");
        }

        var links = notices.About.Select(about => about.Link)
            .Concat(notices.Popups.Where(popup => popup.HasAddress).Select(popup => $"{popup.Target}"));
        if (links.FirstOrDefault(link => link.Split("://") is not ["http" or "https" or "kuvo", _, ..]) is { } odd)
        {
            throw CatalogueFiles.Broken(File, $"\"{odd}\" is no http, https or kuvo address");
        }

        return notices;
    }
}
