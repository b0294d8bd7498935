using System.Reflection;

namespace Lumo.App;

/// <summary>Work on data that several commands share. A facade has at most one of each class.</summary>
public abstract class BaseProxy
{
    EasyNotiReceiver? _notifiReceiver;

    public string ProxyName => GetType().Name;

    public AppFacade App { get; private set; } = null!;

    /// <summary>The unit that <see cref="RequireDUAttribute"/> names.</summary>
    public object? Data { get; protected set; }

    public void InitDU(AppFacade facade)
    {
        App = facade;
        if (facade.HasProxy(ProxyName)) throw new InvalidOperationException($"Proxy has existed: {ProxyName}");
        if (GetType().GetCustomAttribute<RequireDUAttribute>() is not { DUType: var type }) return;

        var duRoot = DURoot.GetInstance(facade.MultitonKey);
        if (!duRoot.HasDataUnit(type.Name)) duRoot.AddDataUnit((BaseDataUnit)Activator.CreateInstance(type)!);
        Data = duRoot.GetDataUnit(type.Name);
    }

    public virtual void OnRegister()
    {
        (Data as BaseDataUnit)?.Require();
        _notifiReceiver = new EasyNotiReceiver { App = App };
        _notifiReceiver.RegisterNotification(this);
    }

    public virtual void OnRemove()
    {
        (Data as BaseDataUnit)?.Release();
        _notifiReceiver?.RemoveAllNotifications();
        _notifiReceiver = null;
    }

    protected void SendNotification(string name, object? body = null) => App.SendNotification(name, body);
}
