using System.Threading.Channels;

namespace Lumo.Server.World;

/// <summary>
/// The one queue that owns the world's state. What runs in it needs no locks, and must not wait for anybody.
/// </summary>
internal sealed class WorldLoop : IAsyncDisposable
{
    readonly Channel<Action> _work = Channel.CreateUnbounded<Action>(new() { SingleReader = true });
    readonly Backend _backend;
    readonly Task _running;
    long _lastId;

    public WorldLoop(Backend backend)
    {
        (_backend, _lastId) = (backend, backend.Now);
        _running = RunAsync();
    }

    /// <summary>Something else waits. For what runs in the loop.</summary>
    public bool IsWanted => _work.Reader.TryPeek(out _);

    /// <summary>To whomever, since the start. Counted in the loop.</summary>
    public long BytesSent { get; set; }

    /// <summary>From any thread. After the stop it does nothing.</summary>
    public void Post(Action work) => _work.Writer.TryWrite(work);

    /// <summary>
    /// On the server's clock, unless the server stops before. Once the answer is disposed in the loop, the work does not
    /// run, even if it was due.
    /// </summary>
    public IDisposable After(TimeSpan delay, Action work) => new Delayed(this, delay, work);

    /// <summary>
    /// For rooms, events and invitations. After a restart none comes again that a client may still know.
    /// </summary>
    public ulong NewId() => (ulong)Interlocked.Increment(ref _lastId);

    public async ValueTask DisposeAsync()
    {
        _work.Writer.TryComplete();
        await _running;
    }

    async Task RunAsync()
    {
        await foreach (var work in _work.Reader.ReadAllAsync())
        {
            try
            {
                work();
            }
            catch (Exception failure)
            {
                _backend.Log.Write($"World: {failure}");
            }
        }
    }

    sealed class Delayed : IDisposable
    {
        readonly ITimer _timer;
        readonly CancellationTokenRegistration _stop;
        Action? _work;

        public Delayed(WorldLoop loop, TimeSpan delay, Action work)
        {
            _work = work;
            var backend = loop._backend;
            _timer = backend.Options.Clock.CreateTimer(_ => loop.Post(Run), null, delay, Timeout.InfiniteTimeSpan);
            _stop = backend.Stopping.Register(Dispose);
        }

        public void Dispose()
        {
            _work = null;
            _timer.Dispose();
            _stop.Unregister();
        }

        void Run()
        {
            var work = _work;
            Dispose();
            work?.Invoke();
        }
    }
}
