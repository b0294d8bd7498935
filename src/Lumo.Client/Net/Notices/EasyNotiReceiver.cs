using System.Reflection;

namespace Lumo.App;

/// <summary>Binds methods to notice names. It has one observer on the facade for each name with a binding.</summary>
public class EasyNotiReceiver
{
    readonly Dictionary<string, NotiInfo[]> _notiReceivers = [];
    object _notiTarget;

    public EasyNotiReceiver() => _notiTarget = this;

    /// <summary>Set by the owner before anything is bound.</summary>
    public AppFacade App { get; set; } = null!;

    public void SendNotification(string name, object? body = null, object? type = null) =>
        App.SendNotification(name, body, type);

    public void RegisterNotification(string name, MethodInfo method, object? filter = null, int priority = 0)
    {
        var bindings = _notiReceivers.GetValueOrDefault(name, []);
        if (bindings.Length == 0) App.RegisterObserver(name, this, HandleNotification);
        if (bindings.Any(binding => binding.Is(method, filter))) return;

        _notiReceivers[name] = [.. bindings, new NotiInfo(method, filter, priority)];
    }

    /// <summary>Binds what carries <see cref="ReceiveNotiAttribute"/>; of base classes, what is not private.</summary>
    public void RegisterNotification(Type type)
    {
        foreach (var method in type.GetMethods(NotiInfo.Handlers))
        {
            foreach (var declared in method.GetCustomAttributes<ReceiveNotiAttribute>(inherit: false))
            {
                RegisterNotification(declared.Noti, method, declared.Type, declared.Priority);
            }
        }

        foreach (var (name, bindings) in _notiReceivers.ToList())
        {
            _notiReceivers[name] = [.. bindings.OrderBy(binding => binding.Priority)];
        }
    }

    /// <summary>Binds the methods of another object, which is called from now on.</summary>
    public void RegisterNotification(object? target)
    {
        _notiTarget = target ?? throw new ArgumentException("EasyNotifier: notiTarget is null.");
        RegisterNotification(target.GetType());
    }

    public void RemoveNotification(string name)
    {
        if (_notiReceivers.Remove(name)) App.RemoveObserver(name, this);
    }

    public void RemoveNotification(string name, MethodInfo method, object? filter = null)
    {
        var rest = Array.FindAll(_notiReceivers.GetValueOrDefault(name, []), binding => !binding.Is(method, filter));
        if (rest.Length > 0) _notiReceivers[name] = rest;
        else RemoveNotification(name);
    }

    public void RemoveAllNotifications()
    {
        foreach (var name in _notiReceivers.Keys.ToList()) RemoveNotification(name);
    }

    public void HandleNotification(Notification notification)
    {
        foreach (var binding in _notiReceivers.GetValueOrDefault(notification.Name, []))
        {
            binding.Invoke(_notiTarget, notification);
        }
    }
}
