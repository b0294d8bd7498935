namespace Lumo.Engine;

/// <summary>The hooks of a component, each named like its method without "On".</summary>
enum Hook { Step, Frame, Late, View, Started, Created, Enabled, Disabled, Destroyed, Paused, Focus, Quit }

/// <summary>Calls the hooks of a phase. Only components that override a hook are ever visited for it.</summary>
static class Hooks
{
    static readonly Roster<Component>[] _phases = [new(), new(), new(), new()];
    static readonly Roster<Component> _newcomers = new();

    public static void Join(Component component)
    {
        if (!component.Traits.NeedsStart) return;
        if (!component.HasStarted)
        {
            _newcomers.Add(component);
            return;
        }

        for (var phase = Hook.Step; phase <= Hook.View; phase++)
            if (component.Traits.Has(phase)) _phases[(int)phase].Add(component);
    }

    public static void StartNewcomers()
    {
        while (_newcomers.Count > 0)
        {
            foreach (var component in _newcomers)
            {
                _newcomers.Remove(component);
                component.HasStarted = true;
                component.Call(Hook.Started);
                Join(component);
            }
        }
    }

    public static void Run(Hook phase)
    {
        foreach (var component in _phases[(int)phase]) component.Call(phase);
    }

    /// <summary>Notices reach the components of all active objects, disabled ones too.</summary>
    public static void Notify(Hook notice, bool flag = false)
    {
        var all = new List<Component>();
        foreach (var root in Scenes.AllRoots) root.Collect(all, inactive: false);
        foreach (var component in all.Where(c => c.Traits.Has(notice)).OrderBy(c => (c.Traits.Order, c.Id)))
            if (component.Alive) component.Call(notice, flag);
    }
}
