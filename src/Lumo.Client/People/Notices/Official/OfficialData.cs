namespace Lumo.App;

/// <summary>What the service tells everybody.</summary>
public class OfficialData
{
    public const int Text = 0;

    /// <summary>Stands for no link.</summary>
    const string NoLink = "Kuvo";

    public long id;

    /// <summary>0 a text, 1 with a picture.</summary>
    public int type;

    public string? title, subtitle, img, link, publishTime;

    public bool HasLink => !string.IsNullOrEmpty(link) && link != NoLink;
}
