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
