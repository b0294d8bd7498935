using Lumo.App;
using Lumo.App.Data;
using Lumo.App.Net.TCP;

namespace Lumo;

/// <summary>
/// The one client of the world server. Failures come back as results, never as exceptions, and every wait counts
/// frame time. Main thread only.
/// </summary>
public partial class LumoNetworkManager : MonoSingleton<LumoNetworkManager>
{
    /// <summary>Seconds.</summary>
    const int LoginPatience = 5;

    Player? _socketPlayer;

    /// <summary>None before the first connect and after <see cref="DisConnectedServer"/>.</summary>
    public Player? SocketPlayer => _socketPlayer;

    public bool IsSocketConnected => _socketPlayer?.Socket?.IsConnected == true;

    /// <summary>Signed in on the socket.</summary>
    public bool isLogin { get; private set; }

    ModuleManager? Modules => _socketPlayer?.PlayerApp.ModuleManager;

    /// <summary>Ends with the server's code, or with "C_001" (offline), "C_101", "E_1" or "-1" (link lost).</summary>
    public async Task<ResultWithCodeAndData<object>> SendRequest<T>(params object?[] parameters)
        where T : NetWorkModule
    {
        if (typeof(T) == typeof(GetMapInfoModule)) await WaitForLogin();
        if (!IsSocketConnected) return Offline();
        if (!isLogin && typeof(T) != typeof(HeartBeatModule) && typeof(T) != typeof(LumoLoginModule))
        {
            EngineLog.Error("Without login !");
            ReConnected();
            return Offline();
        }

        var module = Modules!.GetModule<T>();
        if (module != null) module.SendRequest(parameters);
        else module = Modules.LoadModule<T>(parameters);

        var result = await module.WaitResponse();
        await Wait.Frame();
        return result;
    }

    /// <summary>
    /// Waits up to five seconds for a sign-in that is under way: for what the user wants right after a start or a short loss.
    /// </summary>
    public async Task WaitForLogin()
    {
        for (var i = 0; i < LoginPatience && !(IsSocketConnected && isLogin); i++) await Wait.Seconds(1);
        DebugTool.Log(DebugTool.Format.message, nameof(WaitForLogin), $"[{IsSocketConnected}, {isLogin}]");
    }

    /// <summary>None while the socket is not connected.</summary>
    public T? GetModule<T>() where T : BaseModule => IsSocketConnected ? Modules!.GetModule<T>() : null;

    /// <summary>Begins to handle a module's pushes, or hands it new data. Does nothing while not connected.</summary>
    public void RegisterSocketListener<T>(params object?[] parameters) where T : ControllerModule
    {
        if (!IsSocketConnected) return;

        if (Modules!.GetModule<T>() is { } listener) listener.SetData(parameters);
        else Modules.LoadModule<T>(parameters);
    }

    public void UnLoadSocketListener<T>() where T : ControllerModule => Modules?.UnloadModule<T>();

    public void SendNotification(string name, object? body = null) => _socketPlayer?.SendNotification(name, body);

    /// <summary>
    /// The target's method gets the notice's body. Observers end with <see cref="DisConnectedServer"/>.
    /// </summary>
    public void RegisterNoticeObserver(string noticeName, string methodName, object target, Type bodyType) =>
        _socketPlayer?.PlayerApp.RegisterObserver(noticeName, methodName, target, bodyType);

    public void RemoveNoticeObserver(string noticeName, object target) =>
        _socketPlayer?.PlayerApp.RemoveObserver(noticeName, target);

    protected override void OnCreated()
    {
        _socketPlayer = new Player();
        HearRooms();
    }

    protected override void OnFrame()
    {
        if (_countReconnectTime) _nonsilentTimeout += Clock.Delta;
        RoomService.Pump();
    }

    protected override void OnQuit()
    {
        DisConnectedServer();
        base.OnQuit();
    }

    protected override void OnDestroyed()
    {
        RoomService.Disconnect();
        DisConnectedServer();
    }

    /// <summary>The rooms begin to listen to their service.</summary>
    private partial void HearRooms();

    static ResultWithCodeAndData<object> Offline() =>
        new() { code = LumoNetCode.SOCKET_DISCONNECTED, error = LumoNetError.ConnectionUnstable };
}
