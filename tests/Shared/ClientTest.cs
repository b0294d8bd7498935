using Lumo.Desktop;
using Lumo.Server;
using Orvin.Foundation.Core;
using Orvin.Framework.Localization;

namespace Lumo.Client.Tests;

/// <summary>
/// An engine with the client's classes and the built content. Backend, start scene and graphics cost time, so each
/// comes only when a test asks for it. To look at a test, name a folder in LUMO_PICTURES: <see cref="Picture"/> and
/// scripts then save there.
/// </summary>
public abstract class ClientTest : EngineTest
{
    protected static readonly string? PictureFolder = Environment.GetEnvironmentVariable("LUMO_PICTURES");

    LumoServer? _server;

    /// <param name="graphics">For tests that read pixels or need the renderer.</param>
    /// <param name="configure">Further changes, such as <c>o => o.Arguments = ["--region=oversea"]</c>.</param>
    protected ClientTest(bool graphics = false, Action<EngineOptions>? configure = null) : base(options =>
    {
        options.Content = ContentFolders.Built;
        options.Output = graphics || PictureFolder != null ? Output.Offscreen : Output.None;
        ClientSetup.Apply(options);
        _ = new FrameTime(options);
        configure?.Invoke(options);
        Profile.Prepare(options.Data);
    })
    {
    }

    /// <summary>This test's own backend, started on first use.</summary>
    protected LumoServer Server => _server ?? StartServer();

    /// <summary>Plays a user (docs/scripts.md); takes further verbs.</summary>
    protected ScriptDriver Script { get; } = new ScriptDriver { PictureFolder = PictureFolder, Patience = 120 };

    public override void Dispose()
    {
        // The client closes its connections first, and the server lets go of its files before the folder is deleted.
        Loop.Reset();
        _server?.StopAsync().GetAwaiter().GetResult();
        base.Dispose();
    }

    /// <summary>Starts a backend without residents on fresh data and leads the program's host names to it.</summary>
    protected LumoServer StartServer(Action<ServerOptions>? configure = null)
    {
        if (_server != null) throw new InvalidOperationException("This test has its server already.");
        var options = SeededBackend.CopyTo(Folder["server"]);
        options.Clock = Options.Time;
        configure?.Invoke(options);
        _server = LumoServer.StartAsync(options).GetAwaiter().GetResult();
        BackendLink.To(_server);
        return _server;
    }

    /// <summary>
    /// The start scene with its canvases, cameras and texts, but without the program's start-up: for tests of one
    /// screen.
    /// </summary>
    protected static void LoadDemo(LanguageCode language = LanguageCode.English)
    {
        Settings.Set("startUp", "false");
        LoadStartScene();
        Until(() => LocalizationManager.Instance.InitState == ActionState.Success);
        LocalizationManager.Instance.SetLanguage(language);
        Frames();
    }

    /// <summary>The whole program, as the desktop runs it. Returns while the start-up is still under way.</summary>
    protected void StartApp()
    {
        _ = Server;
        LoadStartScene();
    }

    /// <summary>
    /// A copy of a template, such as "UICells/PostCellView", on the panels' canvas; no manager knows of it.
    /// </summary>
    protected static SceneObject Show(string path)
    {
        if (Scenes.Get(DesktopRun.StartScene) == null) LoadDemo();
        var template = Assets.Load<SceneObject>(path);
        Assert.True(template != null, $"There is no template {path}.");
        return EngineObject.Copy(template!, SceneObject.Find("PanelRoot")!.Node);
    }

    /// <summary>Has the backend serve a file, and answers its address.</summary>
    protected string HostPicture(string name, byte[] file, string type = "image/png")
    {
        foreach (var method in new[] { "HEAD", "GET" })
        {
            Server.Switches.Map(method, $"/{name}", context =>
            {
                (context.Response.ContentType, context.Response.ContentLength) = (type, file.Length);
                return method == "GET" ? context.Response.Body.WriteAsync(file).AsTask() : Task.CompletedTask;
            });
        }

        return $"https://img.lumo.test/{name}";
    }

    /// <summary>Plays lines of script to their end.</summary>
    protected void Play(string script) => Script.Run(script);

    /// <summary>Saves the screen as NAME.png when pictures are asked for; else nothing happens.</summary>
    protected void Picture(string name) => Play($"picture \"{name}\"");

    /// <summary>The backend and its data stay.</summary>
    protected override void Restart()
    {
        base.Restart();
        ClientSetup.Apply(Options);
        if (_server != null) BackendLink.To(_server);
    }

    static void LoadStartScene()
    {
        var loading = Scenes.Load(DesktopRun.StartScene);
        Until(() => loading.Done);
    }
}
