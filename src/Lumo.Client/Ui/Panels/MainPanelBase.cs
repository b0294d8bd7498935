namespace Lumo.App.Panel;

/// <summary>A tab or page inside the home screen.</summary>
public abstract class MainPanelBase : ScreenBase
{
    public static bool hasAlreadyLoadOver;

    public bool managedAnimation = true;

    static MainPanelBase() => Loop.OnReset(() => hasAlreadyLoadOver = false);

    /// <param name="parent">The home screen.</param>
    public abstract void OnLoad(object? parent);

    /// <summary>The tab has become the visible one.</summary>
    public virtual void OnPanelActivate()
    {
    }

    public virtual void OnPanelDeactivate()
    {
    }

    public virtual void StartEnterAnimation()
    {
    }

    public virtual void StartExitAnimation()
    {
    }

    public virtual string GetPanelDisplayName() => Name;

    /// <summary>Unlike a panel's, also replaces what the template has set.</summary>
    public void InitializeComponent() => FieldBinder.Bind(this, rebind: true);
}
