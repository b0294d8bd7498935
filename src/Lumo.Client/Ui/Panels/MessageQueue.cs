using Lumo.App.Panel;

namespace Lumo.App;

/// <summary>
/// Runs work that changes screens, or must not be disturbed by them: one piece after another, and none while a screen
/// is still coming or going.
/// </summary>
public class MessageQueue : Singleton<MessageQueue>
{
    readonly Queue<LumoMessage> _messages = [];

    public bool IsIdle => _messages.Count == 0;

    /// <summary>When nothing else runs and no screen moves, the work has begun by the time this returns.</summary>
    public void RegisterMessage(LumoMessage message)
    {
        _messages.Enqueue(message);
        if (_messages.Count == 1) Perform().Forget();
    }

    public void Run(Func<Task> work) => RegisterMessage(new(work));

    /// <summary>For who waits for the outcome.</summary>
    public Task<T> Run<T>(Func<Task<T>> work)
    {
        var outcome = new TaskCompletionSource<T>();
        RegisterMessage(new(async () =>
        {
            try
            {
                outcome.SetResult(await work());
            }
            catch (Exception e)
            {
                outcome.SetException(e);
            }
        }));
        return outcome.Task;
    }

    async Task Perform()
    {
        while (_messages.TryPeek(out var message))
        {
            await message.Perform();
            _messages.Dequeue();
        }
    }
}

/// <summary>One piece of work for the <see cref="MessageQueue"/>.</summary>
public class LumoMessage(Func<Task> waitOperation)
{
    internal async Task Perform()
    {
        try
        {
            await WaitForPanelChange();
            await waitOperation();
            await WaitForPanelChange();
        }
        catch (Exception e)
        {
            EngineLog.Error("message error: " + e.Message);
            EngineLog.Exception(e);
        }
    }

    public static async Task WaitForPanelChange()
    {
        while (UIPanelManager.Instance.PanelChanging) await Wait.FrameEnd();
    }
}
