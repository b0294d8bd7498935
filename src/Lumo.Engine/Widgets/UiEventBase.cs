namespace Lumo.Engine;

/// <summary>The part of a widget's event that templates store and copies carry.</summary>
public abstract class UiEventBase
{
    Binding[] _bindings = [];
    Task _work = Task.CompletedTask;

    /// <summary>A handler still works on the last event, and takes no other.</summary>
    public bool IsBusy => !_work.IsCompleted;

    /// <summary>For a widget that stands for something else now, and takes events for that while the work goes on.</summary>
    internal void LetGo() => _work = Task.CompletedTask;

    private protected bool HasBindings => _bindings.Length > 0;

    /// <summary>
    /// The call gets the target, or its counterpart in a copy, and the value of the event. It answers what it waits
    /// for, if anything.
    /// </summary>
    internal void Bind(EngineObject target, Func<EngineObject, object?, Task?> call) =>
        _bindings = [.. _bindings, new(target, call)];

    internal void CopyBindings(UiEventBase from, Copier copier) =>
        _bindings = from.HasBindings
            ? [.. from._bindings.Select(binding => new Binding(copier.Counterpart(binding.Target), binding.Call))]
            : [];

    private protected void CallBindings(object? value)
    {
        foreach (var binding in _bindings)
        {
            // A click may be dropped while the last one is being served. A new value may not.
            if (value == null && IsBusy && binding.Last is { IsCompleted: false }) continue;
            try
            {
                if (!binding.Target.Alive) continue;
                binding.Last = binding.Call(binding.Target, value);
                Await(binding.Last);
            }
            catch (Exception e)
            {
                EngineLog.Exception(e, binding.Target);
            }
        }
    }

    private protected void Await(Task? work)
    {
        if (work == null) return;
        work.Forget();
        _work = IsBusy ? Task.WhenAll(_work, work) : work;
    }

    sealed class Binding(EngineObject target, Func<EngineObject, object?, Task?> call)
    {
        public readonly EngineObject Target = target;
        public readonly Func<EngineObject, object?, Task?> Call = call;
        public Task? Last;
    }
}
