using Orvin.Foundation.FSM;

namespace Orvin.Foundation.Core;

public enum ActionState { None, Doing, Success, Failed }

/// <summary>An object whose initialisation may take time and may be tried again after it answered false.</summary>
public abstract class BaseNormAsyncObject : BaseObject
{
    readonly FSM_S<ActionState> _initFsm = new(ActionState.None);

    public ActionState InitState => _initFsm.CurrentState;

    public IStateObservable<ActionState> InitObservable => _initFsm;

    /// <summary>
    /// Does not wait, but an initialisation that does not wait either has ended on return. An exception goes to the log
    /// and leaves the state at <see cref="ActionState.Doing"/>.
    /// </summary>
    public virtual void Init()
    {
        if (InitState is ActionState.None or ActionState.Failed) RunInit().Forget();
    }

    protected abstract Task<bool> OnInit();

    async Task RunInit()
    {
        _initFsm.ChangeState(ActionState.Doing);
        _initFsm.ChangeState(await OnInit() ? ActionState.Success : ActionState.Failed);
    }
}
