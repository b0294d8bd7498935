namespace Lumo.App;

/// <summary>
/// A receiver that is attached to a module and leaves with it. Once removed it compares equal to null.
/// </summary>
public abstract class BaseMediator : EasyNotiReceiver
{
    /// <summary>None once removed.</summary>
    protected BaseModule? module;

    bool _isRegistered;

    public bool Destroyed { get; private set; }

    public object? Parameter
    {
        get;
        set
        {
            field = value;
            if (_isRegistered && value != null) OnParameterSet();
        }
    }

    public static bool operator ==(BaseMediator? a, BaseMediator? b) => a?.Equals(b) ?? b?.Destroyed ?? true;

    public static bool operator !=(BaseMediator? a, BaseMediator? b) => !(a == b);

    public override bool Equals(object? obj) => obj is null ? Destroyed : ReferenceEquals(this, obj);

    public override int GetHashCode() => base.GetHashCode();

    public void Register(BaseModule module)
    {
        this.module = module;
        RegisterNotification(GetType());
        OnPreRegister();
        OnRegister();
        _isRegistered = true;
    }

    public void Remove()
    {
        RemoveAllNotifications();
        OnRemove();
        module = null;
        OnAfterRemove();
        (_isRegistered, Destroyed) = (false, true);
    }

    public virtual void Show()
    {
    }

    public virtual void Hide()
    {
    }

    public virtual void SetViewPanelPosition(SceneObject view)
    {
    }

    protected virtual void OnPreRegister()
    {
    }

    protected abstract void OnRegister();

    protected abstract void OnRemove();

    protected virtual void OnAfterRemove()
    {
    }

    protected virtual void OnParameterSet()
    {
    }
}
