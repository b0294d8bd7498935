/*
 * Gives the asset tests a real server, a content host in a temporary folder and a package that
 * starts empty. Host and Package write bundles into those two places, Begin starts a load, and
 * Load and Read wait for one to finish. The server reports each request to a queue, which Requests
 * drains, so a test can tell a download from a check or from no traffic.
 */
using System.Collections.Concurrent;
using System.Text;
using Lumo.AssetBundles;
using Lumo.Server;

namespace Lumo.Client.Tests;

/// <summary>The real backend over a content host and a package that the test fills itself.</summary>
public abstract class AssetTest : ClientTest
{
    /// <summary>
    /// Concurrent because the server may add a request on its own thread while the test takes some
    /// out.
    /// </summary>
    readonly ConcurrentQueue<string> _requests = [];

    protected AssetTest() : base(configure: WithEmptyPackage)
    {
        Directory.CreateDirectory(Folder["host/linux"]);
        StartServer(options => options.HostFolder = Folder["host"]).Switches.Requested += request =>
        {
            if (request.Path.StartsWith("/linux/", StringComparison.Ordinal)) _requests.Enqueue(request.Method);
        };
        // The manager fills in the platform, which is linux here; that matches the folder made
        // above and the path the filter lets through.
        Manager.contentUrl = "https://assets.lumo.test/<platform>/";
    }

    protected static AssetManager Manager => AssetManager.Instance;

    /// <summary>
    /// Looks at the disk anew on each use and follows searchPath[0], which can change during a
    /// test. A missing folder counts as an empty cache.
    /// </summary>
    protected static string[] Cache =>
        Directory.Exists(Manager.searchPath[0]) ? Directory.GetFiles(Manager.searchPath[0]) : [];

    protected static BundleEntry Text(string name, string text = "text") =>
        new(name, AssetKind.Text, ".txt", Encoding.UTF8.GetBytes(text));

    protected static BundleEntry Template(string name) =>
        new(name, AssetKind.Template, ".xml", "<Box><Box Name=\"child\"/></Box>"u8.ToArray());

    protected static void Package(BundleEntry asset, int version = 1) => Write(Folders.Packaged, version, [asset]);

    protected static Task<AssetLoadResult<TextAsset>> Begin(
        string name, AssetLoadMode mode = AssetLoadMode.Silent, CancellationToken? stop = null) =>
        Manager.LoadAssetAsync<TextAsset>(name, mode, stop ?? CancellationToken.None);

    protected static AssetLoadResult<T> Load<T>(string? name) where T : EngineObject =>
        Finish(Manager.LoadAssetAsync<T>(name, AssetLoadMode.Silent));

    /// <summary>Loads a text and gives it back; a failure reads as its code.</summary>
    protected static string Read(string name)
    {
        var result = Load<TextAsset>(name);
        var text = result.asset ? result.asset.Text : $"{result.code}";
        // Gives the hold back at once, so Read leaves a bundle loaded only if something else holds
        // it.
        Manager.DestroyInstance(result.asset);
        return text;
    }

    /// <summary>
    /// The asset goes last because Write names the file after the last entry; the others merely
    /// travel in the same bundle.
    /// </summary>
    protected void Host(BundleEntry asset, int version = 1, params BundleEntry[] others) =>
        Write(Folder["host/linux"], version, [.. others, asset]);

    protected IDisposable Fault(Outcome outcome, string value = "", string? method = null, int times = 0) =>
        Server.Switches.Add(new Rule("/linux/*", outcome, value) { Method = method, Times = times });

    /// <summary>The methods of the requests for bundles since the last call.</summary>
    protected string Requests()
    {
        List<string> seen = [];
        while (_requests.TryDequeue(out var method)) seen.Add(method);
        return string.Join(' ', seen);
    }

    static void Write(string folder, int version, BundleEntry[] entries)
    {
        // File.Create replaces an earlier file of that name, so hosting a name again is how a test
        // publishes a new version.
        using var file = new LumoAssetBundleStream(
            File.Create(Path.Combine(folder, AssetManager.GetFileName(entries[^1].Name))), version, 0);
        file.Write(BundleWriter.Write(entries));
    }

    /// <summary>
    /// Swaps the content folder for one with an empty streaming folder and a link to the real
    /// resources, so the engine finds its own resources but no packaged bundles. It is static
    /// because it is handed to the base constructor.
    /// </summary>
    static void WithEmptyPackage(EngineOptions options)
    {
        var content = options.Data + "-content";
        Directory.CreateDirectory(Path.Combine(content, "streaming"));
        Directory.CreateSymbolicLink(Path.Combine(content, "resources"), Path.Combine(options.Content, "resources"));
        options.Content = content;
    }
}
