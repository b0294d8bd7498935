using System.Buffers.Binary;
using Lumo.Server.Http;

namespace Lumo.Server.Storage;

/// <summary>The host "assets": bundles, music and whatever else the content build put into the host folder.</summary>
internal sealed class ContentHost(Backend backend) : IArea
{
    const int VersionOffset = 4;
    const int PiecesPerSecond = 20;

    volatile Fault _fault;

    enum Fault { None, Missing, Short, Old, Cut }

    public void Map(RouteTable routes)
    {
        routes.Sites["assets"] = call => call.Path.StartsWith($"/{backend.Options.Platform}/", StringComparison.Ordinal)
            ? SendBundle(call)
            : call.SendFile(FileReplies.OpenInside(backend.Options.HostFolder, call.Path));

        routes.Actions["bundle"] = value => _fault = value switch
        {
            "" or "off" => Fault.None,
            "404" => Fault.Missing,
            _ => Enum.Parse<Fault>(value, ignoreCase: true),
        };
    }

    async Task SendBundle(Call call)
    {
        var fault = _fault;
        Stream? file = fault == Fault.Missing ? null : FileReplies.OpenInside(backend.Options.HostFolder, call.Path);
        if (file is { Length: >= VersionOffset + sizeof(int) })
        {
            // From the open file, so that version and bytes agree while the content build replaces it.
            var start = new byte[VersionOffset + sizeof(int)];
            await file.ReadExactlyAsync(start);
            var version = BinaryPrimitives.ReadInt32LittleEndian(start.AsSpan(VersionOffset));
            call.SetHeader("x-oss-meta-lumo-ver", version.ToString());
            if (fault is Fault.Short or Fault.Old && call.Method == "GET") file = Spoil(file, fault, version);
        }

        var rate = backend.Options.DownloadRate;
        if (fault == Fault.Cut && file != null)
        {
            await call.SendFile(file, (int)(file.Length / 2), CutOff);
        }
        else if (rate > 0)
        {
            await call.SendFile(file, rate / PiecesPerSecond, bytes => Pause(call, (double)bytes / rate));
        }
        else
        {
            await call.SendFile(file);
        }
    }

    static Task CutOff(int sent) => throw new OperationCanceledException();

    async Task Pause(Call call, double seconds)
    {
        await Task.Delay(TimeSpan.FromSeconds(seconds), backend.Options.Clock, backend.Stopping);
        call.Http.RequestAborted.ThrowIfCancellationRequested();
    }

    static MemoryStream Spoil(Stream file, Fault fault, int version)
    {
        using (file)
        {
            var bytes = new byte[fault == Fault.Short ? file.Length / 2 : file.Length];
            file.Position = 0;
            file.ReadExactly(bytes);
            if (fault == Fault.Old) BinaryPrimitives.WriteInt32LittleEndian(bytes.AsSpan(VersionOffset), version - 1);
            return new MemoryStream(bytes);
        }
    }
}
