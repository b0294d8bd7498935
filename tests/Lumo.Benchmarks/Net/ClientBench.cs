using Lumo.App.Net;
using Lumo.Desktop;
using Lumo.Server;
using Lumo.Testing;
using Orvin.Foundation.Core;
using Orvin.Framework.Localization;

namespace Lumo.Benchmarks;

/// <summary>
/// The client without its start-up, beside a backend whose addresses it knows. Frame time stands still, unless it is told to pass.
/// </summary>
sealed class ClientBench : IDisposable
{
    static readonly TimeSpan Patience = TimeSpan.FromSeconds(60);

    readonly TempFolder _data = new();
    readonly Bench _engine;

    /// <param name="pictureHeight">Of the screen, in pixels.</param>
    public ClientBench(Output output = Output.None, int pictureHeight = 1170)
    {
        _engine = new Bench(output, options =>
        {
            (options.Content, options.PictureHeight) = (ContentFolders.Built, pictureHeight);
            Profile.Prepare(ClientSetup.Apply(options).Data);
        });
        var options = new ServerOptions { DataFolder = _data["server"], Residents = ResidentMode.Off };
        options.RequestRate = int.MaxValue;
        Server = LumoServer.StartAsync(options).GetAwaiter().GetResult();
        BackendLink.To(Server);
        Settings.Set("startUp", "false");
        var loading = Scenes.Load(DesktopRun.StartScene);
        Until(() => loading.Done && LocalizationManager.Instance.InitState == ActionState.Success);
        Finish(ServerAddress.Init(ServerType.CN, App.App.AppMode.Development));
    }

    public static LumoNetworkManager Network => LumoNetworkManager.Instance;

    public LumoServer Server { get; }

    /// <summary>Runs frames without a pause.</summary>
    /// <param name="seconds">That pass with each.</param>
    /// <exception cref="TimeoutException">Something hangs.</exception>
    public static void Until(Func<bool> done, float seconds = 0)
    {
        for (var start = TimeProvider.System.GetTimestamp(); !done(); Thread.Yield())
        {
            if (TimeProvider.System.GetElapsedTime(start) > Patience) throw new TimeoutException("Something hangs.");
            Loop.Step(seconds);
        }
    }

    public static void Finish(Task task)
    {
        Until(() => task.IsCompleted);
        task.GetAwaiter().GetResult();
    }

    /// <summary>Leads the world socket to the peer, on a new connection.</summary>
    public void ConnectTo(RawPeer peer)
    {
        HostTable.MapSocket($"world.{Server.Options.HostSuffix}", peer.EndPoint);
        Network.SocketPlayer?.Socket?.Close();
        Finish(Network.ConnectSocket());
        peer.Accept();
    }

    public void Dispose()
    {
        _engine.Dispose();
        Server.StopAsync().GetAwaiter().GetResult();
        _data.Dispose();
    }
}
