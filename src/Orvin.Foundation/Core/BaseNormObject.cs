namespace Orvin.Foundation.Core;

/// <summary>An object that is initialised once; a failed initialisation is not repeated.</summary>
public abstract class BaseNormObject : BaseObject, IInitable
{
    public bool IsInited { get; private set; }

    public virtual void Init()
    {
        if (IsInited) return;
        IsInited = true;
        OnInit();
    }

    protected abstract void OnInit();
}
