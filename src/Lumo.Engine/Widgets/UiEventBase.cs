namespace Lumo.Engine;

/// <summary>The part of a widget's event that templates store and copies carry.</summary>
public abstract class UiEventBase
{
    (EngineObject Target, Action<EngineObject, object?> Call)[] _bindings = [];

    private protected bool HasBindings => _bindings.Length > 0;

    /// <summary>The call gets the target, or its counterpart in a copy, and the value of the event.</summary>
    internal void Bind(EngineObject target, Action<EngineObject, object?> call) =>
        _bindings = [.. _bindings, (target, call)];

    internal void CopyBindings(UiEventBase from, Copier copier) =>
        _bindings = from.HasBindings
            ? [.. from._bindings.Select(binding => (copier.Counterpart(binding.Target), binding.Call))]
            : [];

    private protected void CallBindings(object? value)
    {
        foreach (var (target, call) in _bindings)
        {
            try
            {
                if (target.Alive) call(target, value);
            }
            catch (Exception e)
            {
                EngineLog.Exception(e, target);
            }
        }
    }
}
