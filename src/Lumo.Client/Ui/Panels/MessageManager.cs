namespace Lumo.App.UI;

public delegate void MessageHandler(string message, object? sender, object? data);

/// <summary>Named messages between screens that do not know each other.</summary>
public class MessageManager : Singleton<MessageManager>
{
    /// <summary>A room is about to be entered: lists drop their pictures.</summary>
    public const string MSG_REQUEST_FREE_MEMORY = "RequestFreeMemory";

    public const string MSG_ON_PANEL_LOAD = "OnPanelLoad";
    public const string MSG_ON_PANEL_UNLOAD = "OnPanelUnLoad";

    /// <summary>The data is the popup.</summary>
    public const string MSG_ON_POPPANEL_LOAD = "OnPopPanelLoad", MSG_ON_POPPANEL_UNLOAD = "OnPopPanelUnLoad";

    readonly Dictionary<string, List<MessageHandler>> _dict = [];

    public void SubscribeMessage(string? message, MessageHandler handler)
    {
        if (string.IsNullOrEmpty(message)) EngineLog.Info("Cannot subscribe empty message");
        else if (!_dict.TryGetValue(message, out var handlers)) _dict[message] = [handler];
        else if (!handlers.Contains(handler)) handlers.Add(handler);
    }

    public void UnsubscribeMessage(string message, MessageHandler handler) =>
        _dict.GetValueOrDefault(message)?.Remove(handler);

    /// <summary>
    /// Walks the live list: a handler added meanwhile is called too, and the one after a handler that removes itself is
    /// not.
    /// </summary>
    public void BroadcastMessage(string message, object? sender = null, object? data = null)
    {
        if (!_dict.TryGetValue(message, out var handlers)) return;
        for (var i = 0; i < handlers.Count; i++)
        {
            try
            {
                handlers[i](message, sender, data);
            }
            catch (Exception e)
            {
                EngineLog.Error($"Message Handler Error for message '{message}'");
                EngineLog.Exception(e);
            }
        }
    }
}
