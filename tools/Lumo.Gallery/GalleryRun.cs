namespace Lumo.Gallery;

/// <summary>
/// Starts the engine on the content's sources and shows screens, in a window or one after the other without one.
/// </summary>
sealed class GalleryRun(string content, string dataFolder)
{
    public static readonly int[] Heights = [2340, 1920];

    public bool Longest { get; init; }

    /// <summary>English only, and pictures of half the size.</summary>
    public bool Quick { get; init; }

    /// <summary>Until the window is closed.</summary>
    public void Browse(IReadOnlyList<GalleryScreen> screens, int height)
    {
        Start(Output.Window, height);
        new SceneObject("Browser").Add<Browser>().Open(screens, () => new SampleData(content) { Longest = Longest });
        Loop.Run();
    }

    /// <summary>
    /// What looks wrong in either language, and every error that was logged. With a folder, the pictures are saved
    /// there.
    /// </summary>
    public List<string> Inspect(IReadOnlyList<GalleryScreen> screens, int height, string? folder)
    {
        var findings = new List<string>();
        var picture = "";
        Start(folder == null ? Output.None : Output.Offscreen, height);
        EngineLog.Written += Note;
        try
        {
            var samples = new SampleData(content) { Longest = Longest };
            var languages = Quick ? [Language.English] : Enum.GetValues<Language>();
            var pictures = screens.SelectMany(_ => languages, (screen, language) => (screen, language));
            foreach (var (screen, language) in pictures)
            {
                picture = $"{screen.Name}_{(language == Language.English ? "en" : "zh")}_{height}";
                samples.Language = language;
                var (canvas, layers) = Show(screen, samples);
                Loop.Step();
                findings.AddRange(layers.SelectMany(PictureCheck.Findings).Select(finding => $"{picture}: {finding}"));
                if (folder != null) Save(Path.Combine(Directory.CreateDirectory(folder).FullName, picture + ".png"));
                EngineObject.DestroyNow(canvas);
            }
            return findings;
        }
        finally
        {
            EngineLog.Written -= Note;
            Loop.Stop();
        }

        void Note(LogKind kind, string text)
        {
            if (kind >= LogKind.Error) findings.Add($"{picture}: {text}");
        }
    }

    public static (SceneObject Canvas, List<TemplateElement> Layers) Show(GalleryScreen screen, SampleData samples)
    {
        var source = new SourceLine("samples", 1);
        var canvas = new SceneObject("Gallery", rect: true);
        canvas.Add<Canvas>();
        canvas.Add<CanvasScale>();
        canvas.Add<PointerGate>();
        Templates.Preview(new TemplateElement("Box", source) { ["At"] = "fill", ["Back"] = "page" }, canvas.Node);
        var layers = screen.Layers.Select(layer => new SampleLayer(samples).Show(layer, canvas.Node));
        return (canvas, [.. layers.OfType<TemplateElement>()]);
    }

    void Start(Output output, int height) => Loop.Start(ClientSetup.Apply(new EngineOptions
    {
        Output = output,
        ManualClock = output != Output.Window,
        PictureHeight = Quick ? height / 2 : height,
        Content = content,
        Data = dataFolder,
        WindowTitle = "Lumo gallery",
        Arguments = [$"--screen.height={height}"],
    }));

    static void Save(string file)
    {
        var picture = Screen.Capture();
        File.WriteAllBytes(file, picture.ToPng());
        EngineObject.DestroyNow(picture);
    }
}
