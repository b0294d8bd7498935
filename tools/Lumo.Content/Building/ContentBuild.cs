using System.Text;

namespace Lumo.Content.Building;

/// <summary>Paths are those below the output folder.</summary>
sealed record BuildResult(IReadOnlyList<ContentFault> Faults, IReadOnlyList<string> Written,
    IReadOnlyList<string> Removed);

/// <summary>Turns a source folder into built content. Without steps given, all steps of this tool take part.</summary>
sealed class ContentBuild(string source, string output, IEnumerable<IContentStep>? steps = null)
{
    static readonly TimeSpan LockPatience = TimeSpan.FromMinutes(2), LockRetry = TimeSpan.FromMilliseconds(50);
    static readonly string[] NotBuilt = ["art", "samples"];

    readonly string _source = Path.GetFullPath(source);
    readonly string _output = Path.GetFullPath(output);

    /// <summary>Makes what has changed. Faults found while planning leave the output as it was.</summary>
    public BuildResult Build()
    {
        Directory.CreateDirectory(_output);
        using var guard = TakeLock();
        var stampFile = Path.Combine(_output, ".stamp");
        var sources = SourcesLook();
        if (File.Exists(stampFile) && File.ReadAllText(stampFile) == sources + Look(_output)) return new([], [], []);

        var plan = MakePlan();
        if (plan.Faults.Count > 0) return new(Sorted(plan.Faults), [], []);

        var folder = new OutputFolder(_output);
        Parallel.ForEach(plan.Outputs, file =>
            plan.Try(file.Payload.Inputs.FirstOrDefault(_source), () => folder.Put(file.Path, file.Payload)));
        new BundlePublisher(folder).Publish(plan);
        folder.SaveState();
        if (plan.Faults.Count > 0) return new(Sorted(plan.Faults), folder.Written, []);

        var removed = folder.RemoveTheRest();
        File.WriteAllText(stampFile, sources + Look(_output));
        return new([], folder.Written, removed);
    }

    /// <summary>All checks, the slow ones too. Starts an engine of its own, so none may be running.</summary>
    public BuildResult Check()
    {
        var plan = MakePlan();
        EngineLog.Written += NoteErrors;
        try
        {
            Loop.Start(ClientSetup.Apply(new EngineOptions { ManualClock = true, Content = _source }));
            plan.RunChecks();
        }
        catch (StartFailure e)
        {
            plan.Fault(_source, e.Message);
        }
        finally
        {
            Loop.Stop();
            EngineLog.Written -= NoteErrors;
        }
        return new(Sorted(plan.Faults), [], []);

        // The style and the templates that others refer to are loaded on the way, and tell their faults to the log.
        void NoteErrors(LogKind kind, string text)
        {
            if (kind >= LogKind.Error) plan.EngineFaults(_source, [text]);
        }
    }

    ContentPlan MakePlan()
    {
        var plan = new ContentPlan(_source);
        plan.Gather(steps ?? typeof(ContentBuild).Assembly.GetTypes()
            .Where(type => type is { IsClass: true, IsAbstract: false } && type.IsAssignableTo(typeof(IContentStep)))
            .OrderBy(type => type.Name, StringComparer.Ordinal)
            .Select(type => (IContentStep)Activator.CreateInstance(type)!));
        return plan;
    }

    static List<ContentFault> Sorted(IEnumerable<ContentFault> faults) =>
        [.. faults.DistinctBy(fault => fault.Message).OrderBy(fault => fault.File, StringComparer.Ordinal)
            .ThenBy(fault => fault.Line)];

    // Changes with the time or size of any source and with the code that builds it.
    string SourcesLook()
    {
        Type[] builders = [typeof(ContentBuild), typeof(ContentFolders), typeof(TextTable)];
        return Look(_source) + string.Concat(builders.Select(type => type.Module.ModuleVersionId));
    }

    static string Look(string folder)
    {
        var look = new StringBuilder();
        var visible = new EnumerationOptions { RecurseSubdirectories = true };
        foreach (var entry in new DirectoryInfo(folder).EnumerateFileSystemInfos("*", new EnumerationOptions()))
        {
            if (NotBuilt.Contains(entry.Name)) continue;
            foreach (var file in entry is DirectoryInfo below ? below.EnumerateFiles("*", visible) : [(FileInfo)entry])
            {
                look.AppendLine(file.FullName).AppendLine(BuildState.Look(file));
            }
        }
        return BuildState.Hash(look.ToString());
    }

    // Two builds into one folder take turns.
    FileStream TakeLock()
    {
        var path = Path.Combine(_output, ".lock");
        var giveUp = DateTime.UtcNow + LockPatience;
        while (true)
        {
            try
            {
                return new FileStream(path, FileMode.OpenOrCreate, FileAccess.Write, FileShare.None);
            }
            catch (IOException) when (File.Exists(path) && DateTime.UtcNow < giveUp)
            {
                Thread.Sleep(LockRetry);
            }
        }
    }
}
