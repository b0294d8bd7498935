using Lumo.App.Panel;

namespace Lumo;

/// <summary>A panel with nothing to do after loading.</summary>
public abstract class SamplePanel : BasePanel
{
    public override void OnBeforeEnter()
    {
    }

    public override void OnEnter()
    {
    }

    public override void OnBeforeExit()
    {
    }

    public override void OnExit()
    {
    }

    public override void OnUnload()
    {
    }
}
