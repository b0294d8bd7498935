using Lumo.App.Net.TCP;

namespace Lumo.App;

/// <summary>Runs for each notice that its class names with <see cref="ReceiveNotiAttribute"/>.</summary>
public abstract class BaseCommand
{
    /// <summary>Set by the module manager before anything is called.</summary>
    public AppFacade appFacade = null!;

    /// <summary>None on a facade that is not a socket player's.</summary>
    public PlayerApp? App => appFacade as PlayerApp;

    public virtual void Execute(Notification notification)
    {
    }

    public virtual void OnRegistered()
    {
    }

    public virtual void OnRemove()
    {
    }

    protected void SendNotification(string name, object? body = null) => appFacade.SendNotification(name, body);

    /// <summary>A proxy that the command's module requires.</summary>
    protected T Proxy<T>() where T : BaseProxy => appFacade.RetrieveProxy<T>()
        ?? throw new InvalidOperationException($"The module of {GetType().Name} does not require {typeof(T).Name}.");
}
