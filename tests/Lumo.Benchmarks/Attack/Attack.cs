using System.Net.Sockets;

namespace Lumo.Benchmarks;

/// <summary>
/// What one account does, by hostile intent or a fault of its program. Every class that derives from this is found by
/// itself.
/// </summary>
abstract class Attack
{
    public abstract string About { get; }

    public virtual TimeSpan Length => TimeSpan.FromSeconds(10);

    /// <summary>The backend has a disk of 64 MB; needs the right to mount.</summary>
    public virtual bool WantsSmallDisk => false;

    /// <summary>What takes time and harms nobody, before anybody is watched.</summary>
    public virtual Task PrepareAsync(AttackedBackend backend) => Task.CompletedTask;

    /// <summary>Goes on until it is stopped, or does its harm at once. It may fail at any moment.</summary>
    public abstract Task StrikeAsync(AttackedBackend backend, CancellationToken stop);

    /// <summary>The same requests again and again on so many connections, without waiting for an answer.</summary>
    protected static Task Flood(AttackedBackend backend, int connections, byte[] requests, CancellationToken stop) =>
        Task.WhenAll(Enumerable.Range(0, connections).Select(async _ =>
        {
            // Gigabytes that wait within this machine would hold up everybody on it, and no attacker's line carries them.
            using var line = new TcpClient { SendBufferSize = 64 << 10 };
            await line.ConnectAsync(backend.Endpoints.Http);
            var stream = line.GetStream();
            var answers = stream.CopyToAsync(Stream.Null, stop);
            while (!answers.IsCompleted) await stream.WriteAsync(requests, stop);
        }));

    /// <summary>One of the attacker, for <see cref="Flood"/>.</summary>
    protected static string Request(AttackedBackend backend, string line, string body = "", string site = "api") => $"""
        {line} HTTP/1.1
        Host: {site}.lumo.test
        user-token: {backend.Attacker.SignIn.Token}
        Content-Length: {body.Length}


        """.ReplaceLineEndings("\r\n") + body;

    /// <summary>Again and again, on so many connections. Refusals are no reason to stop.</summary>
    protected static Task Repeat(CancellationToken stop, int connections, Func<int, Task> act) =>
        Task.WhenAll(Enumerable.Range(0, connections).Select(connection => Task.Run(async () =>
        {
            for (var turn = connection; !stop.IsCancellationRequested; turn += connections)
            {
                try
                {
                    await act(turn);
                }
                catch (HttpRequestException)
                {
                    // The next one, then.
                }
            }
        }, CancellationToken.None)));
}
