using Lumo.App.Net;
using AppMode = Lumo.App.App.AppMode;

namespace Lumo;

/// <summary>The few addresses that a build knows before discovery. Each is a setting.</summary>
static class Addresses
{
    const int StagePort = 11004;

    public static string Api => Settings.Get("address.api", $"https://api.{Domain}");

    public static string Site => Settings.Get("address.site", $"https://www.{Domain}");

    public static string PublicProbe => Settings.Get("address.publicProbe", $"http://www.{Domain}/ping");

    public static string OwnProbe => Settings.Get("address.ownProbe", $"http://www.{Domain}/ping");

    /// <summary>What stands for a post that not everybody may see.</summary>
    public static string ShareLogo => Settings.Get("address.shareLogo", $"https://assets.{Domain}/kuvo/share/logo.png");

    /// <summary>What a portal shows to a map that has no picture.</summary>
    public static string PortalPicture => Settings.Get("address.portalPicture", ShareLogo);

    static string Domain => Settings.Get("address.domain", "lumo.test");

    public static string Entrance(ServerType region, AppMode mode)
    {
        var (stage, port) = mode switch
        {
            AppMode.Development => ("-dev", $":{StagePort}"),
            AppMode.Test => ("-test", $":{StagePort}"),
            _ => ("", "")
        };
        var name = (region == ServerType.CN ? "cn" : "sea") + stage;
        return Settings.Get($"address.entrance.{name}", $"https://{name}.entry.{Domain}{port}/");
    }

    /// <summary>A page outside the program, by default this path of the product's site.</summary>
    public static string Page(string setting, string path) => Settings.Get($"address.{setting}", $"{Site}/{path}");
}
