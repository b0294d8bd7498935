using System.Security.Cryptography;
using Lumo.AssetBundles;

namespace Lumo.Content.Building;

/// <summary>Writes the bundle files, then the manifest that lists them and the index of the content host.</summary>
sealed class BundlePublisher(OutputFolder output)
{
    const string Manifest = "manifest";
    const string HostFolder = "host/" + AssetManager.Platform;

    // Changes with the container's layout and with the cipher's keys, either of which makes every bundle stale.
    readonly string _format = Convert.ToHexString(
    [
        .. BundleWriter.Write([new("a", AssetKind.Text, ".txt", [0])]),
        .. Unwrap([.. "ORPK"u8, .. new byte[64]])!.Value.Container,
    ]);

    public void Publish(ContentPlan plan)
    {
        PlannedBundle[] bundles =
        [
            new(plan[""], Location.Packaged, [BundleItem.Json("preload_asset_list", plan.Preloaded)]),
            .. plan.Bundles.OrderBy(bundle => bundle.Name, StringComparer.Ordinal),
        ];
        var records = new AssetManager.AssetDescription[bundles.Length];
        Parallel.For(0, bundles.Length, i => plan.Try(bundles[i].Origin, () => records[i] = Put(bundles[i])));
        if (plan.Faults.Count > 0) return;

        var manifest = Put(new PlannedBundle(plan[""], Location.Packaged, [BundleItem.Json(Manifest, records)]));
        var manifestFile = AssetManager.GetFileName(Manifest);
        output.Put($"{HostFolder}/{manifestFile}", new Payload([], $"{manifest.version} {manifest.crc} {_format}",
            () => File.ReadAllBytes(output[$"streaming/{manifestFile}"])));

        // Last, because the backend takes a new index as the sign that a publication is whole.
        var hosted = records.Where(record => record.location == (int)Location.Host)
            .Select(record => AssetManager.GetFileName(record.assetName));
        var published = new DateTimeOffset(AssetManager.ConvertFromRefTimeDelta((uint)manifest.version));
        output.Put("host/index.json", Payload.Json(new
        {
            stamp = published.ToUnixTimeMilliseconds(),
            manifestVersion = manifest.version,
            files = hosted.Append(manifestFile),
        }));
    }

    AssetManager.AssetDescription Put(PlannedBundle bundle)
    {
        var folder = bundle.Location == Location.Packaged ? "streaming" : HostFolder;
        var path = $"{folder}/{AssetManager.GetFileName(bundle.Name)}";
        var record = new AssetManager.AssetDescription { assetName = bundle.Name, location = (int)bundle.Location };
        var fingerprint = BuildState.Hash(_format + string.Concat(bundle.Items.Select(Fingerprint)));

        byte[]? file = null;
        var note = output.State.Recall(output[path])?.Split(' ');
        if (note is [var madeFrom, var version, var crc] && madeFrom == fingerprint)
        {
            (record.version, record.crc) = (int.Parse(version), uint.Parse(crc));
        }
        else
        {
            var container = BundleWriter.Write([.. bundle.Items.Select(Entry)]);
            var old = File.Exists(output[path]) ? Unwrap(File.ReadAllBytes(output[path])) : null;
            var same = old != null && container.AsSpan().SequenceEqual(old.Value.Container);
            record.crc = BitConverter.ToUInt32(SHA256.HashData(container));
            record.version = same ? old!.Value.Version : NextVersion(old?.Version ?? 0);
            file = same ? null : Wrap(container, record.version);
        }
        output.Keep(path, $"{fingerprint} {record.version} {record.crc}", file);
        return record;
    }

    string Fingerprint(BundleItem item) =>
        $"\n{item.Name} {item.Kind} {item.Extension} {output.State.Fingerprint(item.Payload)}";

    static BundleEntry Entry(BundleItem item) => new(item.Name, item.Kind, item.Extension, item.Payload.Bytes());

    // Taken from the clock, so that versions still rise after the output was deleted and no cached copy passes for
    // current.
    static int NextVersion(int old) => Math.Max(old + 1, (int)AssetManager.ConvertToRefTimeDelta(DateTime.UtcNow));

    static byte[] Wrap(byte[] container, int version)
    {
        var file = new MemoryStream();
        using (var shell = new LumoAssetBundleStream(file, version, minAppVer: 0, AssetManager.encryptAssetBundle))
        {
            shell.Write(container, 0, container.Length);
        }
        return file.ToArray();
    }

    static (int Version, byte[] Container)? Unwrap(byte[] file)
    {
        var raw = new MemoryStream(file);
        if (file.Length < AssetManager.dataOffset || !AssetManager.CheckMagicNumber(raw)) return null;

        using var shell = new LumoAssetBundleStream(raw, AssetManager.encryptAssetBundle);
        var container = new byte[shell.Length];
        shell.ReadExactly(container);
        return (shell.version, container);
    }
}
