namespace Lumo;

/// <summary>What happens when a state begins, in each of its frames, and when it ends.</summary>
public class ProduceState(Action? enterCallBack = null, Action? statingCallback = null, Action? exitCallback = null)
{
    public virtual void EnterState() => enterCallBack?.Invoke();

    public virtual void Stating() => statingCallback?.Invoke();

    public virtual void ExitState() => exitCallback?.Invoke();
}
