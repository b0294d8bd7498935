namespace Lumo.App.Panel;

/// <summary>
/// Panels announce no states: registering changes nothing, and presence is kept by <see cref="OnlineStatus"/>.
/// </summary>
public class PanelStateManager : Singleton<PanelStateManager>
{
    public readonly List<PanelState> stateList = [];

    public PanelState? CurrentState => stateList.FirstOrDefault();

    public void RegisterStatus(PanelState.PanelType type)
    {
    }

    public void UnRegisterStatus(PanelState.PanelType type)
    {
    }
}
