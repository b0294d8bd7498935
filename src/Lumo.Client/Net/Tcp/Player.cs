namespace Lumo.App.Net.TCP;

/// <summary>
/// What outlasts the single connections to the world server: the facade with its modules, and the router.
/// </summary>
public sealed class Player : EasyNotiReceiver, IDisposable
{
    static int _localPlayerSelfAddingID;

    public readonly string playerName = $"Player{_localPlayerSelfAddingID++}";

    public Player() => App = PlayerApp = new PlayerApp(this);

    public PlayerApp PlayerApp { get; }

    public NetCommandRouter Router { get; } = new();

    /// <summary>The latest connection; none before the first and after the disposal.</summary>
    public SocketConnection? Socket { get; private set; }

    /// <summary>Closes the connection there is, without its callbacks, and begins a new one.</summary>
    public void Connect(Action connectedCallback, Action failedCallback, Action disconnectCallback)
    {
        Socket?.Close();
        Socket = new SocketConnection(this, connectedCallback, failedCallback, disconnectCallback);
    }

    public void Dispose()
    {
        Socket?.Close();
        Socket = null;
        PlayerApp.Dispose();
    }
}
