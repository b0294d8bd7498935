using System.Buffers;
using Lumo.Server.Http;

namespace Lumo.Server.Storage;

/// <summary>Sends files as they are: exact length, no compression, one byte range if asked for.</summary>
internal static class FileReplies
{
    const int Chunk = 64 << 10;

    /// <summary>None when there is no such file, or the path leads out of the folder.</summary>
    public static FileStream? OpenInside(string folder, string path)
    {
        if (path.Contains('\0')) return null;

        var root = Path.TrimEndingDirectorySeparator(Path.GetFullPath(folder)) + Path.DirectorySeparatorChar;
        var full = Path.GetFullPath(path.TrimStart('/'), root);
        return full.StartsWith(root, StringComparison.Ordinal) ? Open(full) : null;
    }

    public static FileStream? Open(string path)
    {
        try
        {
            var sharing = FileShare.Read | FileShare.Delete;
            return File.Exists(path) ? new(path, FileMode.Open, FileAccess.Read, sharing, bufferSize: 0) : null;
        }
        catch (FileNotFoundException)
        {
            // The content build and housekeeping remove files while requests are served.
            return null;
        }
    }

    /// <summary>The media type that the first bytes show, if it is one that may be uploaded.</summary>
    public static string? MediaType(Stream file)
    {
        Span<byte> start = stackalloc byte[12];
        file.Position = 0;
        return start[..file.ReadAtLeast(start, start.Length, throwOnEndOfStream: false)] switch
        {
            [0xFF, 0xD8, 0xFF, ..] => "image/jpeg",
            [0x89, 0x50, 0x4E, 0x47, 0x0D, 0x0A, 0x1A, 0x0A, ..] => "image/png",
            [_, _, _, _, (byte)'f', (byte)'t', (byte)'y', (byte)'p', ..] => "video/mp4",
            _ => null,
        };
    }

    /// <summary>Sends and closes the file; 404 without one.</summary>
    /// <param name="pace">Runs after each piece with the number of bytes in it.</param>
    public static async Task SendFile(this Call call, Stream? file, int piece = Chunk, Func<int, Task>? pace = null)
    {
        await using var owned = file;
        var response = call.Http.Response;
        if (file == null || call.Method is not ("GET" or "HEAD"))
        {
            await call.SendStatus(file == null ? StatusCodes.Status404NotFound : StatusCodes.Status405MethodNotAllowed);
            return;
        }

        var (from, count) = ChooseRange(call, file.Length);
        response.Headers.AcceptRanges = "bytes";
        response.Headers.XContentTypeOptions = "nosniff";
        response.ContentLength = count;
        response.ContentType = MediaType(file) ?? TypeByEnding(call.Path);
        if (call.Method == "HEAD") return;

        file.Position = from;
        using var buffer = MemoryPool<byte>.Shared.Rent(Chunk);
        while (count > 0)
        {
            var bytes = buffer.Memory[..(int)Math.Min(count, Math.Clamp(piece, 1, Chunk))];
            await await call.InTurn(() =>
            {
                file.ReadExactly(bytes.Span);
                return response.Body.WriteAsync(bytes, call.Http.RequestAborted).AsTask();
            });
            count -= bytes.Length;
            if (pace != null && count > 0) await pace(bytes.Length);
        }
    }

    static string TypeByEnding(string path) => Path.GetExtension(path) switch
    {
        ".ogg" => "audio/ogg",
        ".mp3" => "audio/mpeg",
        ".wav" => "audio/wav",
        _ => "application/octet-stream",
    };

    static (long From, long Count) ChooseRange(Call call, long length)
    {
        if (call.Http.Request.GetTypedHeaders().Range is not { Ranges.Count: 1, Unit.Value: "bytes" } asked)
        {
            return (0, length);
        }

        var range = asked.Ranges.First();
        var from = range.From ?? Math.Max(0, length - range.To!.Value);
        var to = range.From == null ? length - 1 : Math.Min(range.To ?? long.MaxValue, length - 1);
        var response = call.Http.Response;
        if (from > to)
        {
            response.StatusCode = StatusCodes.Status416RangeNotSatisfiable;
            response.Headers.ContentRange = $"bytes */{length}";
            return (0, 0);
        }

        response.StatusCode = StatusCodes.Status206PartialContent;
        response.Headers.ContentRange = $"bytes {from}-{to}/{length}";
        return (from, to - from + 1);
    }
}
