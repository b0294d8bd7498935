using System.Text.Json;
using System.Text.RegularExpressions;
using System.Xml;

namespace Lumo.Content.Building;

/// <summary>Everything that the steps want in the output folder, and the faults they met on the way.</summary>
sealed partial class ContentPlan(string source)
{
    static readonly EnumerationOptions Deep = new() { RecurseSubdirectories = true };

    readonly Dictionary<string, (Origin Origin, Payload Payload)> _files = [];
    readonly Dictionary<string, PlannedBundle> _bundles = new(StringComparer.OrdinalIgnoreCase);
    readonly List<(Origin Origin, string Asset)> _required = [];
    readonly List<string> _preloaded = [];
    readonly List<Action> _checks = [];
    readonly List<ContentFault> _faults = [];

    /// <summary>The full path of an entry of the source folder.</summary>
    public string this[string relative] => Path.Combine(source, relative);

    public IEnumerable<(string Path, Payload Payload)> Outputs => _files.Select(file => (file.Key, file.Value.Payload));

    public IReadOnlyCollection<PlannedBundle> Bundles => _bundles.Values;

    public IReadOnlyList<string> Preloaded => _preloaded;

    public IReadOnlyList<ContentFault> Faults => _faults;

    /// <summary>
    /// Full paths, sub-folders included, sorted; none when the folder is missing. Hidden files are left out.
    /// </summary>
    public IEnumerable<string> Files(string folder, string pattern = "*") => Directory.Exists(this[folder])
        ? Directory.EnumerateFiles(this[folder], pattern, Deep).Order(StringComparer.Ordinal)
        : [];

    /// <summary>Calls for each line of a table. A fault in one line does not hide those of the next.</summary>
    public void EachLine(string table, Action<TableLine> take)
    {
        foreach (var line in TextTable.ReadFile(this[table])) Try(line, () => take(line));
    }

    /// <summary>A file at this path of the output folder.</summary>
    public void Write(Origin origin, string path, Payload payload)
    {
        if (!_files.TryAdd(path, (origin, payload)))
        {
            Fault(origin, $"{path} is already made from {_files[path].Origin}");
        }
    }

    /// <summary>All files of a source folder, into a folder of the output.</summary>
    public void CopyFolder(string folder, string to, string pattern = "*")
    {
        foreach (var file in Files(folder, pattern))
        {
            Write(file, $"{to}/{Path.GetRelativePath(this[folder], file)}", Payload.File(file));
        }
    }

    /// <summary>
    /// A bundle with its manifest record. Items in load order; the last is the main asset and gives the name.
    /// </summary>
    public void Publish(Origin origin, Location location, params IReadOnlyList<BundleItem> items)
    {
        var bundle = new PlannedBundle(origin, location, items);
        var byName = items.GroupBy(item => item.Name, StringComparer.OrdinalIgnoreCase);
        if (byName.FirstOrDefault(name => name.Count() > 1) is { } twice)
        {
            Fault(origin, $"two assets of the bundle {bundle.Name} are named {twice.Key}");
        }
        else if (!_bundles.TryAdd(bundle.Name, bundle))
        {
            Fault(origin, $"the asset {bundle.Name} is already made from {_bundles[bundle.Name].Origin}");
        }
    }

    /// <summary>Some step must publish this asset.</summary>
    public void Require(Origin origin, string asset) => _required.Add((origin, asset));

    /// <summary>The program loads this asset at its start and holds it.</summary>
    public void Preload(Origin origin, string asset)
    {
        Require(origin, asset);
        if (!_preloaded.Contains(asset.ToLowerInvariant())) _preloaded.Add(asset.ToLowerInvariant());
    }

    /// <summary>
    /// A check too slow for every build. It runs under "check" only, on the main thread of a running engine.
    /// </summary>
    public void Check(Origin origin, Action check) => _checks.Add(() => Try(origin, check));

    /// <summary>Any thread.</summary>
    public void Fault(Origin origin, string reason)
    {
        lock (_faults) _faults.Add(origin.Fault(reason));
    }

    /// <summary>Takes over faults in the engine's form, "file:line: reason".</summary>
    public void EngineFaults(Origin fallback, IEnumerable<string> faults)
    {
        foreach (var fault in faults)
        {
            if (EngineFault().Match(fault) is not { Success: true, Groups: var parts }) Fault(fallback, fault);
            else Fault(new Origin(this[parts["file"].Value], int.Parse(parts["line"].Value)), parts["reason"].Value);
        }
    }

    /// <summary>Notes what bad content makes the work throw, and goes on. Any thread.</summary>
    public void Try(Origin origin, Action work)
    {
        try
        {
            work();
        }
        catch (ContentFault fault)
        {
            Fault(new Origin(fault.File, fault.Line), fault.Reason);
        }
        catch (XmlException e)
        {
            Fault(origin with { Line = Math.Max(1, e.LineNumber) }, e.Message);
        }
        catch (JsonException e)
        {
            Fault(origin with { Line = (int)(e.LineNumber ?? 0) + 1 }, e.Message);
        }
        catch (Exception e)
            when (e is FormatException or InvalidDataException or FileNotFoundException or DirectoryNotFoundException)
        {
            Fault(origin, e.Message);
        }
    }

    internal void Gather(IEnumerable<IContentStep> steps)
    {
        foreach (var step in steps) Try(source, () => step.Plan(this));
        foreach (var (origin, asset) in _required.Where(required => !_bundles.ContainsKey(required.Asset)))
        {
            Fault(origin, $"no file makes the asset {asset}");
        }
    }

    internal void RunChecks() => _checks.ForEach(check => check());

    [GeneratedRegex(@"^(?<file>[^:]+):(?<line>\d+): (?<reason>.*)", RegexOptions.Singleline)]
    private static partial Regex EngineFault();
}
