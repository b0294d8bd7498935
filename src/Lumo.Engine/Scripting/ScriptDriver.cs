using System.Diagnostics;

namespace Lumo.Engine;

/// <summary>
/// Plays a user from lines of text (docs/scripts.md). Everything goes through <see cref="Input"/>, so a script can do
/// only what a person could. A failing line ends the script with a <see cref="ScriptException"/> that names file, line
/// and reason.
/// </summary>
public sealed class ScriptDriver
{
    const float FrameLength = 1f / 60;

    /// <summary>Engine seconds of each line that <see cref="Run"/> hurries through: enough for any animation.</summary>
    const double Hurried = 2;

    readonly Dictionary<string, Func<ScriptLine, Task>> _verbs = [];
    double _hurryUntil;

    public ScriptDriver() => new ScriptVerbs(this).AddAll();

    /// <summary>Where <c>picture</c> saves; without a folder that verb does nothing.</summary>
    public string? PictureFolder { get; set; }

    /// <summary>Seconds after which a wait fails.</summary>
    public double Patience { get; set; } = 10;

    /// <summary>Adds or replaces a verb. The next line begins when its task has ended.</summary>
    public void AddVerb(string verb, Func<ScriptLine, Task> run) => _verbs[verb] = run;

    /// <inheritdoc cref="AddVerb(string, Func{ScriptLine, Task})"/>
    public void AddVerb(string verb, Action<ScriptLine> run) => _verbs[verb] = line =>
    {
        run(line);
        return Task.CompletedTask;
    };

    /// <summary>Plays a file while somebody else runs the frames.</summary>
    public async Task PlayFile(string path)
    {
        string script;
        try
        {
            script = File.ReadAllText(path);
        }
        catch (Exception e) when (SafeFile.IsFileError(e))
        {
            throw new ScriptException($"{path}: the script cannot be read: {e.Message}", e);
        }

        await Play(script, path);
    }

    /// <summary>Plays a script while somebody else runs the frames.</summary>
    public async Task Play(string script, string file = "script")
    {
        var lines = script.Split('\n');
        for (var i = 0; i < lines.Length; i++)
        {
            try
            {
                if (ScriptLine.Parse(lines[i]) is { } line) await Play(line);
            }
            catch (Exception e)
            {
                throw new ScriptException($"{file}:{i + 1}: {lines[i].Trim()}: {e.Message}", e);
            }
        }
    }

    /// <summary>
    /// For tests: plays a script and steps the frames itself. A line that takes long leaves time for other threads.
    /// </summary>
    public void Run(string script)
    {
        var playing = Play(script);
        while (!playing.IsCompleted)
        {
            if (Clock.Real > _hurryUntil || ManualPace.OthersWork) ManualPace.Rest(FrameLength);
            Loop.Step(FrameLength);
        }

        playing.GetAwaiter().GetResult();
    }

    /// <summary>
    /// Waits, for <see cref="Patience"/> at most, until <paramref name="obstacle"/> names no reason to wait any longer.
    /// </summary>
    public async Task Until(Func<string?> obstacle)
    {
        var (began, beganOnWall) = (Clock.Real, Stopwatch.GetTimestamp());
        while (obstacle() is { } reason)
        {
            // Stepped frames may run ahead of the wall or behind it: both clocks get their time.
            if (Clock.Real - began >= Patience && Stopwatch.GetElapsedTime(beganOnWall).TotalSeconds >= Patience)
            {
                throw new ScriptException(reason);
            }

            await Wait.Frame();
        }
    }

    internal async Task Pass(float seconds)
    {
        var end = Clock.Real + seconds;
        _hurryUntil = end + Hurried;
        while (Clock.Real < end) await Wait.Frame();
    }

    async Task Play(ScriptLine line)
    {
        if (!_verbs.TryGetValue(line.Verb, out var run))
        {
            throw new ScriptException($"unknown verb; known are {string.Join(", ", _verbs.Keys.Order())}");
        }

        _hurryUntil = Clock.Real + Hurried;
        await run(line);
        if (!line.AtEnd) throw new ScriptException($"\"{line.Rest()}\" is not understood");
        while (Input.Waiting) await Wait.Frame();
    }
}
