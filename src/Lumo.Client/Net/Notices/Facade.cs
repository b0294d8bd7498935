namespace Lumo.App;

/// <summary>
/// Delivers notices by name to observers and commands, in the order of their registration and on the sender's
/// stack: an error of one reaches the sender. Main thread only.
/// </summary>
public abstract class Facade(string multitonKey)
{
    // The arrays are replaced, never changed, so that a handler may register and remove while a notice goes round.
    readonly Dictionary<string, Observer[]> _observers = [];
    readonly Dictionary<string, BaseCommand> _commands = [];

    public string MultitonKey => multitonKey;

    public void SendNotification(string name, object? body = null, object? type = null)
    {
        if (!_observers.TryGetValue(name, out var observers)) return;

        var notification = new Notification(name, body, type);
        foreach (var observer in observers) observer.Notify?.Invoke(notification);
    }

    public void RegisterObserver(string name, object context, Action<Notification> notify) =>
        _observers[name] = [.. _observers.GetValueOrDefault(name, []), new Observer(context) { Notify = notify }];

    /// <summary>The context hears nothing more under this name, not even a notice that is going round.</summary>
    public void RemoveObserver(string name, object context)
    {
        if (!_observers.TryGetValue(name, out var observers)) return;

        foreach (var observer in observers)
        {
            if (ReferenceEquals(observer.Context, context)) observer.Notify = null;
        }

        _observers[name] = Array.FindAll(observers, observer => observer.Notify != null);
    }

    /// <summary>A name has one command: the first.</summary>
    public void RegisterCommand(string name, BaseCommand command)
    {
        if (_commands.TryAdd(name, command)) RegisterObserver(name, command, command.Execute);
        else EngineLog.Error($"\"{name}\" starts {_commands[name]} already, so {command} is refused.");
    }

    public bool HasCommand(Type commandType) => _commands.Values.Any(command => command.GetType() == commandType);

    public void RemoveCommand(string name, Type commandType)
    {
        if (_commands.GetValueOrDefault(name) is not { } command || command.GetType() != commandType) return;

        command.OnRemove();
        _commands.Remove(name);
        RemoveObserver(name, command);
    }

    protected void ForgetObservers()
    {
        _observers.Clear();
        _commands.Clear();
    }

    sealed class Observer(object context)
    {
        public object Context => context;

        public Action<Notification>? Notify { get; set; }
    }
}
