namespace Lumo.App;

/// <summary>A module that listens: the pushes of its commands are handled exactly while it is loaded.</summary>
public abstract class ControllerModule : BaseModule
{
    public virtual void SetData(object?[]? parameters) => this.parameters = parameters;

    protected override void OnLoad()
    {
    }

    protected override void OnUnload()
    {
    }
}
