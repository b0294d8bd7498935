using System.Net;

namespace Lumo.Engine;

/// <summary>A request body that tells how many more of its bytes have gone out.</summary>
sealed class CountedContent(byte[] bytes, Action<int>? sent) : HttpContent
{
    const int Step = 32 << 10;

    protected override Task SerializeToStreamAsync(Stream stream, TransportContext? context) =>
        SerializeToStreamAsync(stream, context, CancellationToken.None);

    protected override async Task SerializeToStreamAsync(
        Stream stream, TransportContext? context, CancellationToken cancellationToken)
    {
        for (var at = 0; at < bytes.Length; at += Step)
        {
            var count = Math.Min(Step, bytes.Length - at);
            await stream.WriteAsync(bytes.AsMemory(at, count), cancellationToken);
            sent?.Invoke(count);
        }
    }

    protected override bool TryComputeLength(out long length)
    {
        length = bytes.Length;
        return true;
    }
}
