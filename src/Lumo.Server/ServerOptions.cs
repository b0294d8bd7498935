using System.Collections;
using System.Globalization;
using System.Reflection;
using System.Text.Json;

namespace Lumo.Server;

public enum ResidentMode { Off, Quiet, Full }

/// <summary>
/// Everything that can be set. The defaults suit a server inside another program: loopback, ports chosen by the system.
/// </summary>
public sealed class ServerOptions
{
    const string EnvironmentPrefix = "LUMO_";

    static readonly Dictionary<string, string> ShortNames = new(StringComparer.OrdinalIgnoreCase)
    {
        ["data"] = nameof(DataFolder),
        ["http"] = nameof(HttpPort),
        ["world"] = nameof(WorldPort),
        ["rooms"] = nameof(RoomPort),
    };

    public required string DataFolder { get; set; }

    /// <summary>Moves an existing data folder aside and begins anew.</summary>
    public bool Fresh { get; set; }

    /// <summary>
    /// What the content build made for the server to hand out: bundles, music, pictures and <c>index.json</c>.
    /// </summary>
    public string HostFolder { get; set; } = Path.GetFullPath("../../../content/host", AppContext.BaseDirectory);

    /// <summary>The records that the content build made.</summary>
    public string CatalogueFolder { get; set; } = Path.GetFullPath("../../../content/data", AppContext.BaseDirectory);

    public string Bind { get; set; } = "127.0.0.1";
    public int HttpPort { get; set; }
    public int WorldPort { get; set; }
    public int RoomPort { get; set; }
    public string HostSuffix { get; set; } = "lumo.test";
    public string Platform { get; set; } = "linux";

    /// <summary>Version code of the newest client; 0 when none is published.</summary>
    public int LatestVersion { get; set; }

    /// <summary>Older clients are held in the update dialog.</summary>
    public int MinClientVersion { get; set; }

    /// <summary>Graphics chips on which the client refuses to run.</summary>
    public string[] BlockedChips { get; set; } = [];

    public int SmsSeconds { get; set; } = 120;
    public int SmsTries { get; set; } = 5;
    public int SmsPerHour { get; set; } = 10;

    /// <summary>Windows of local time, ascending.</summary>
    public string[] MatchingOpen { get; set; } = ["00:00:00-23:59:59"];

    /// <summary>Coins, diamonds, leaves and gacha coins of a new account.</summary>
    public int[] StartBalance { get; set; } = [2000, 300, 50, 20];

    /// <summary>Coins, leaves and gacha coins for one diamond.</summary>
    public int[] Rates { get; set; } = [10, 5, 1];

    public int BodySlots { get; set; } = 3;
    public int OutfitSlots { get; set; } = 5;
    public int MaxOutfitSlots { get; set; } = 30;
    public int RenameDays { get; set; } = 7;
    public int DeactivateDays { get; set; } = 15;
    public int FeedBatch { get; set; } = 10;
    public int PageSize { get; set; } = 20;
    public bool HomePopups { get; set; }
    public ResidentMode Residents { get; set; } = ResidentMode.Full;

    /// <summary>Stretches the times after which residents do something.</summary>
    public double ResidentPace { get; set; } = 1;

    /// <summary>Bytes a second for bundles, to make progress screens visible; 0 is unlimited.</summary>
    public int DownloadRate { get; set; }

    /// <summary>Opens <c>/dev/rule</c> and <c>/dev/do</c> to this machine.</summary>
    public bool DeveloperRoutes { get; set; }

    /// <summary>Who signs in with this number is an operator.</summary>
    public string OperatorPhone { get; set; } = "";

    /// <summary>How long a place in the world waits for somebody whose connection has broken.</summary>
    public int PlaceHoldSeconds { get; set; } = 120;

    /// <summary>How many people one room of a map holds.</summary>
    public int WorldCapacity { get; set; } = 16;

    /// <summary>How long who gathers at a door or a clover waits for others.</summary>
    public int GatherSeconds { get; set; } = 20;

    /// <summary>How long an invitation counts down.</summary>
    public int InviteSeconds { get; set; } = 30;

    /// <summary>Seconds for which an invitation into a map is taken after its countdown.</summary>
    public int WorldInviteKeep { get; set; } = 1800;

    /// <summary>The same for one into a shooting room.</summary>
    public int RoomInviteKeep { get; set; } = 60;

    /// <summary>What every client of the room service shows, beside the session of its user.</summary>
    public string RoomToken { get; set; } = "lumoroomkey";

    /// <summary>Clients of other applications are not let into the rooms.</summary>
    public string RoomApp { get; set; } = "6d1f0c7e-52b4-4a3b-9e0d-8c41f7a2b95d";

    /// <summary>Requests a second of one account, or what takes up as much; further ones wait.</summary>
    public int RequestRate { get; set; } = 30;

    /// <summary>All times and timers of the server.</summary>
    public TimeProvider Clock { get; set; } = TimeProvider.System;

    /// <summary>Gets every line of the log file too, on any thread.</summary>
    public Action<string>? Log { get; set; }

    /// <summary>
    /// Lays <c>server.json</c> of the data folder, <c>LUMO_Name</c> variables and <c>--Name value</c> over these
    /// options, in rising force.
    /// </summary>
    public ServerOptions ReadSettings(params string[] args)
    {
        var given = FromEnvironment().Concat(FromArguments(args)).ToList();

        // Twice, because they also say where the file is.
        given.ForEach(Set);
        FromFile().ForEach(Set);
        given.ForEach(Set);
        return this;
    }

    internal void Check()
    {
        Require(StartBalance is { Length: 4 } && StartBalance.All(amount => amount >= 0),
            "StartBalance needs four amounts, none below 0.");
        Require(Rates is { Length: 3 } && Rates.All(rate => rate > 0), "Rates needs three numbers above 0.");
        Require(new[] { HttpPort, WorldPort, RoomPort }.All(port => port is >= 0 and <= ushort.MaxValue),
            "Ports lie between 0 and 65535.");
        Require(FeedBatch > 0 && PageSize > 0 && BodySlots > 0, "FeedBatch, PageSize and BodySlots must be above 0.");
        Require(PlaceHoldSeconds >= 0 && PlaceHoldSeconds <= TimeSpan.SecondsPerDay, "PlaceHoldSeconds is 0 to a day.");
        Require(ResidentPace is >= 0 and <= 1000, "ResidentPace is 0 to 1000.");
        Require(WorldCapacity > 0 && GatherSeconds > 0, "WorldCapacity and GatherSeconds must be above 0.");
        Require(InviteSeconds is > 0 and < 60, "InviteSeconds is 1 to 59.");
        Require(WorldInviteKeep >= 0 && RoomInviteKeep >= 0, "WorldInviteKeep and RoomInviteKeep are not below 0.");
        Require(RequestRate > 0, "RequestRate must be above 0.");
        Require(MatchingOpen.All(window => window.Split('-') is [var from, var to] && IsTime(from) && IsTime(to)),
            "MatchingOpen needs windows like 18:00:00-22:00:00.");

        static bool IsTime(string text) => TimeOnly.TryParseExact(text, "HH:mm:ss", out _);
    }

    static void Require(bool holds, string complaint)
    {
        if (!holds) throw new ServerStartException(complaint);
    }

    static IEnumerable<(string, string)> FromEnvironment() =>
        from DictionaryEntry variable in Environment.GetEnvironmentVariables()
        let name = (string)variable.Key
        where name.StartsWith(EnvironmentPrefix, StringComparison.Ordinal)
        let setting = name[EnvironmentPrefix.Length..]
        where Setting(setting) != null
        select (setting, (string)variable.Value!);

    static IEnumerable<(string, string)> FromArguments(string[] args)
    {
        for (var i = 0; i < args.Length; i++)
        {
            Require(args[i].StartsWith("--", StringComparison.Ordinal),
                $"Expected a setting like --data FOLDER, not \"{args[i]}\".");
            var name = args[i][2..];
            var hasValue = i + 1 < args.Length && !args[i + 1].StartsWith("--", StringComparison.Ordinal);
            var isSwitch = Setting(name)?.PropertyType == typeof(bool);
            Require(hasValue || isSwitch, $"--{name} is no switch: it needs a value.");
            yield return (ShortNames.GetValueOrDefault(name, name), hasValue ? args[++i] : "on");
        }
    }

    List<(string, string)> FromFile()
    {
        var path = Path.Combine(DataFolder, "server.json");
        if (!File.Exists(path)) return [];

        try
        {
            using var file = JsonDocument.Parse(File.ReadAllText(path),
                new() { CommentHandling = JsonCommentHandling.Skip, AllowTrailingCommas = true });
            return [.. file.RootElement.EnumerateObject().Select(line => (line.Name, TextOf(line.Value)))];
        }
        catch (Exception failure) when (failure is JsonException or InvalidOperationException or IOException)
        {
            throw new ServerStartException($"{path} cannot be read: {failure.Message}", failure);
        }

        static string TextOf(JsonElement value) =>
            value.ValueKind == JsonValueKind.Array ? string.Join(',', value.EnumerateArray()) : value.ToString();
    }

    static PropertyInfo? Setting(string name) =>
        typeof(ServerOptions).GetProperty(name, BindingFlags.Public | BindingFlags.Instance | BindingFlags.IgnoreCase);

    void Set((string Name, string Value) setting)
    {
        var property = Setting(setting.Name)
            ?? throw new ServerStartException($"There is no setting \"{setting.Name}\".");
        try
        {
            property.SetValue(this, Parse(setting.Value, property.PropertyType));
        }
        catch (Exception failure)
            when (failure is FormatException or ArgumentException or OverflowException or InvalidCastException)
        {
            throw new ServerStartException($"\"{setting.Value}\" is no value for {property.Name}.", failure);
        }
    }

    static object Parse(string text, Type type)
    {
        var items = text.Split(',', StringSplitOptions.TrimEntries | StringSplitOptions.RemoveEmptyEntries);
        if (type == typeof(string[])) return items;
        if (type == typeof(int[])) return Array.ConvertAll(items, int.Parse);
        if (type == typeof(bool) && text is ("on" or "off")) return text == "on";
        if (type.IsEnum) return ParseChoice(text, type);
        return Convert.ChangeType(text, type, CultureInfo.InvariantCulture);
    }

    // Enum.Parse takes any number.
    static object ParseChoice(string text, Type type)
    {
        var choice = Enum.Parse(type, text, ignoreCase: true);
        return Enum.IsDefined(type, choice) ? choice : throw new FormatException();
    }
}
