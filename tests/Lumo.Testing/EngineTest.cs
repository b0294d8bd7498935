using System.Collections.Concurrent;
using System.Runtime.CompilerServices;

namespace Lumo.Testing;

/// <summary>
/// A fresh engine with its own data folder and a clock stepped by hand. Tests are plain methods, never async: they step
/// frames until something has happened. An error in the log that the test did not expect fails it.
/// </summary>
public abstract class EngineTest : IDisposable
{
    const float FrameLength = 1f / 60;

    /// <summary>Seconds. Only a failing test waits so long.</summary>
    const double Patience = 120;

    const int MostErrorsShown = 10;

    readonly ConcurrentQueue<(LogKind Kind, string Text)> _log = [];
    readonly List<string> _expected = [];

    /// <param name="configure">Changes the options: output, content folder, further assemblies, settings.</param>
    protected EngineTest(Action<EngineOptions>? configure = null)
    {
        // The runtime would wait until the scenery of many tests has piled up.
        GC.Collect();

        Options = new EngineOptions
        {
            ManualClock = true,
            PictureHeight = 1170,
            Types = [GetType().Assembly],
            Content = Folder["content"],
            Style = Path.Combine(Repository.Root, "content", "style"),
            Data = Folder["data"]
        };
        configure?.Invoke(Options);
        EngineLog.Written += Record;
        Loop.Start(Options);
    }

    /// <summary>Holds "data" and, unless the options name another, an empty "content".</summary>
    protected TempFolder Folder { get; } = new();

    protected EngineOptions Options { get; }

    /// <summary>Every line logged since the test began.</summary>
    protected IEnumerable<string> Logged => _log.Select(line => line.Text);

    public virtual void Dispose()
    {
        Loop.Stop();
        EngineLog.Written -= Record;
        Folder.Dispose();
        GC.SuppressFinalize(this);

        var errors = _log.Where(IsUnexpectedError).Select(line => line.Text).Take(MostErrorsShown).ToList();
        if (errors.Count == 0) return;
        throw new InvalidOperationException($"Unexpected errors in the log:\n{string.Join('\n', errors)}");
    }

    protected static void Frames(int count = 1)
    {
        for (var i = 0; i < count; i++) Loop.Step(FrameLength);
    }

    /// <summary>
    /// Lets frame time pass as fast as the machine can. Other threads get no time: use <see cref="Until"/> for them.
    /// </summary>
    protected static void Advance(double seconds) => Frames((int)Math.Ceiling(seconds / FrameLength - 0.001));

    /// <summary>Runs frames, with time for other threads, until the condition holds; fails if it never does.</summary>
    protected static void Until(
        Func<bool> done, double seconds = Patience, [CallerArgumentExpression(nameof(done))] string condition = "")
    {
        if (!Loop.StepUntil(done, seconds)) throw new TimeoutException($"Not true after {seconds} s: {condition}");
    }

    /// <summary>Runs frames until the task has ended; throws what it threw.</summary>
    protected static void Finish(Task task, double seconds = Patience)
    {
        Until(() => task.IsCompleted, seconds);
        task.GetAwaiter().GetResult();
    }

    /// <inheritdoc cref="Finish(Task, double)"/>
    protected static T Finish<T>(Task<T> task, double seconds = Patience)
    {
        Finish((Task)task, seconds);
        return task.Result;
    }

    /// <summary>
    /// Bytes that the main thread allocates over so many frames, after the same frames once to warm up. What happens
    /// once, as when a queue grows, does not count: of a few rounds the best one is taken. All are always run, so that
    /// the frames are as many each time.
    /// </summary>
    protected static long AllocatedOver(int frames, Action? eachFrame = null)
    {
        const int Rounds = 3;
        Run();
        return Enumerable.Range(0, Rounds).Min(_ => Run());

        long Run()
        {
            var before = GC.GetAllocatedBytesForCurrentThread();
            for (var i = 0; i < frames; i++)
            {
                eachFrame?.Invoke();
                Frames();
            }

            return GC.GetAllocatedBytesForCurrentThread() - before;
        }
    }

    /// <summary>Fails unless a line with this text has been logged; such lines then do not fail the test.</summary>
    protected void ExpectLogged(string text)
    {
        AllowLogged(text);
        if (!Logged.Any(line => line.Contains(text)))
        {
            throw new InvalidOperationException($"\"{text}\" is not in the log:\n{string.Join('\n', Logged)}");
        }
    }

    /// <summary>Errors with this text may be logged, but need not.</summary>
    protected void AllowLogged(string text) => _expected.Add(text);

    /// <summary>Ends the run and starts another on the same data folder.</summary>
    protected virtual void Restart()
    {
        Loop.Stop();
        Loop.Start(Options);
    }

    bool IsUnexpectedError((LogKind Kind, string Text) line) =>
        line.Kind >= LogKind.Error && !_expected.Exists(line.Text.Contains);

    void Record(LogKind kind, string text) => _log.Enqueue((kind, text));
}
