/*
 * Runs the client and its backend in one process, with the data of both in a temporary folder. The
 * constructor starts the server; then Start sets up the engine, links it to the server, signs in
 * if no token is stored, and steps the loop until the home screen is there. Restart replaces only
 * the engine, while server and data stay, so that the stored token makes a second sign-in
 * needless.
 */
using Lumo.App.Panel;
using Lumo.Desktop;
using Lumo.Server;
using Lumo.Testing;

namespace Lumo.Benchmarks;

/// <summary>The whole program of somebody who has signed in before, beside its own backend. It can end and start again.</summary>
sealed class AppBench : IDisposable
{
    const double Patience = 120;
    const string Phone = "13800000001", Outfit = "cf_toon_default_character_config.json";

    readonly TempFolder _data = new();
    readonly Output _output;
    readonly string _language;
    Bench? _engine;

    public AppBench(Output output, string language = "en")
    {
        (_output, _language) = (output, language);
        var options = new ServerOptions { DataFolder = _data["server"], Residents = ResidentMode.Quiet };
        // On the thread pool, so that no continuation of the start has to wait for this thread,
        // which is blocked here.
        Server = Task.Run(() => LumoServer.StartAsync(options)).GetAwaiter().GetResult();
        Start();
    }

    public LumoServer Server { get; }

    public static UIPanelManager Panels => UIPanelManager.Instance;

    public static bool IsHome => Panels.GetCurrentPanelName() == ScreenName.MainPanel && !Panels.PanelChanging;

    /// <summary>Ends the program as a power switch would, and starts it on the same data.</summary>
    public void Restart()
    {
        _engine!.Dispose();
        Start();
    }

    public void Dispose()
    {
        // The engine goes before the server that it talks to, and the folder last, since both keep
        // their data in it.
        _engine?.Dispose();
        Task.Run(Server.StopAsync).GetAwaiter().GetResult();
        _data.Dispose();
    }

    void Start()
    {
        _engine = new Bench(_output, options =>
        {
            (options.Content, options.Data) = (ContentFolders.Built, _data["client"]);
            options.ScreenHeight = DesktopRun.ScreenHeight;
            if (_output == Output.Offscreen) options.PictureHeight = 585;
            Profile.Prepare(ClientSetup.Apply(options).Data);
        });
        BackendLink.To(Server);
        Settings.Set("language", _language);
        if (!Prefs.Has(LocalDataStore.UserTokenKey)) SignIn();
        Scenes.Load(DesktopRun.StartScene);
        if (!Loop.StepUntil(() => IsHome, Patience)) throw new TimeoutException($"The home screen does not come, but {Panels.GetCurrentPanelName()}.");
    }

    void SignIn()
    {
        var avatar = File.ReadAllText(Path.Combine(ContentFolders.Source, "avatar", "outfits", Outfit));
        var (id, token) = Server.Switches.SignIn(Phone, "Mira", avatar);
        Prefs.Set("UserAgreement", "1");
        Prefs.Set(LocalDataStore.UserTokenKey, token);
        Prefs.Set(LocalDataStore.UserIdKey, $"{id}");
    }
}
