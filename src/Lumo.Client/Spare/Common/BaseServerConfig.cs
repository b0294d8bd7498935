namespace Lumo;

/// <summary>Fixed addresses of a build. Discovery has replaced them.</summary>
public class BaseServerConfig
{
    public string? StartURL, StaticURL, AnnouncementURL, ActivityAnnouncementURL, StatisticsAddress;
}
