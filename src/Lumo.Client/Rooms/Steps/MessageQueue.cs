namespace Lumo.App;

/// <summary>Performs what changes panels, one after the other.</summary>
public class MessageQueue : Singleton<MessageQueue>
{
    readonly List<LumoMessage> messages = [];

    public void RegisterMessage(LumoMessage message)
    {
        messages.Add(message);
        Perform();
    }

    /// <summary>For work without data.</summary>
    public void Run(Func<Task> operation) => RegisterMessage(new(operation));

    void Perform() => messages.FirstOrDefault()?.Perform(OnMessageFinish);

    void OnMessageFinish(LumoMessage message)
    {
        messages.Remove(message);
        Perform();
    }
}
